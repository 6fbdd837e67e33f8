/*
 * Sets up the generic paid task for films: which form it starts from, how prices, receipts and
 * submissions are made, and when the task is read again. An order runs from form to quote, from
 * quote to receipt and from receipt to submission, and the task is then read until it is final.
 * The catalogue is made first because prices and edits both choose models through it. What is
 * returned is the paid task with payment, stores and calls beside it, on which the page's other
 * parts build.
 */
import { AccountConnectionError } from "@/core/net/accountClient";
import { ambiguousMediaSubmission } from "@/core/net/mediaFailures";
import { demand } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import { readVideoTask, type VideoTask } from "@/films/videoTask";
import { createPaidTask } from "@/paid/paidTask";
import type { Offered } from "@/paid/paidTool";
import { isFinal, readPatiently } from "@/paid/taskStates";
import { readVideoForm, UNBOUND_ORLIM_MODEL, type VideoForm } from "../videoForm";
import { createVideoPayment } from "../videoPayment";
import type { PricedVideo } from "../videoQuote";
import type { VideoReceipt } from "../videoReceipts";
import { acceptOrderedVideo } from "./acceptOrderedVideo";
import { editVideoForm } from "./editVideoForm";
import { leavePending } from "./leavePending";
import type { RecordsStore } from "./records/recordsStore";
import { orlimVideoLayoutForm } from "./rules/orlimForms";
import { createVideoCatalogue } from "./videoCatalogue";
import { createVideoPrices } from "./videoPrices";
import { type VideoScope, videoStores } from "./videoStores";

const words = {
  failed: "视频操作结果待核对",
  draftUnsaved: "原草稿保存待核对",
  notReady: "请先打开视频创作表单",
  notAgreed: "请核对并同意本次生成报价",
  fileRefused: "原图片选择已结束，请保留上传回执核对",
  fileLate: "原页面已变化，上传回执已保留",
  unfinished: "请保留原提交，先核对生成结果",
};

/** Until a model is known, which brings settings of its own. */
const blankForm: VideoForm = {
  modelId: UNBOUND_ORLIM_MODEL,
  prompt: "",
  duration: 5,
  resolution: "720p",
  ratio: "9:16",
  mode: "text",
  references: [],
};

/** An order without an answer is asked about by itself. */
function announceReading(error: unknown): never {
  // Only a failure that leaves open whether the order arrived is renamed; a plain refusal goes on
  // unchanged. Treating the first as a refusal could lead to a second paid order.
  if (!ambiguousMediaSubmission(error)) throw error;
  throw new AccountConnectionError("原提交结果待核对，将按原请求编号查询");
}

/** The one film that a page orders, and the form that it is made from. */
export function createVideoOrder(scope: VideoScope, records: RecordsStore) {
  const { accountId, teamId, profileId, initialTemplate } = scope;
  const stores = videoStores(scope);
  const catalogue = createVideoCatalogue(scope);
  const prices = createVideoPrices(scope, catalogue);
  const calls = videoCalls(accountId, teamId);

  // Keeps the request number and the form with the quote, so the order can be asked about later
  // and its template is still known. Ids that are missing are left out altogether.
  const receiptOf = (quote: Offered<PricedVideo>, form: VideoForm): VideoReceipt => ({
    teamId,
    requestId: quote.requestId,
    quoteToken: quote.quoteToken,
    ...(profileId && { profileId }),
    binding: quote.binding,
    ...(quote.entryProfileId && { entryProfileId: quote.entryProfileId }),
    form,
  });

  /** A form that has left its template is ordered on the tool's own page, where a film may wait. */
  async function create(receipt: VideoReceipt) {
    // On a template's page the ids differ once an example has removed the template. On the tool's
    // own page both are undefined, so nothing has been left.
    const hasLeft = receipt.form?.template?.id !== initialTemplate?.id;
    // Must come before the new receipt is created, since an earlier film may still hold the place
    // it goes to.
    if (hasLeft) await leavePending(stores.scopeOf(receipt), calls);
    return stores.receipts.create(receipt);
  }

  const task = createPaidTask<VideoForm, PricedVideo, VideoReceipt, VideoTask>({
    noun: "视频",
    words,
    firstForm: profileId ? orlimVideoLayoutForm(profileId, initialTemplate) : blankForm,
    readForm: (form) => readVideoForm(form, teamId),
    edited: (form, change) => editVideoForm(form, change, catalogue),
    drafts: stores.drafts,
    receipts: { ...stores.receipts, create },
    prepare: prices.prepare,
    quote: prices.quote,
    receipt: receiptOf,
    // The receipt exists before this call, so after a lost answer the film can be looked up by its
    // request number.
    submit: (receipt) => calls.submit(receipt).catch(announceReading),
    query: calls.query,
    readTask: (record, requestId) => readVideoTask(record, teamId, requestId),
    acceptTask: acceptOrderedVideo,
    // The records lie over the page and are read by themselves.
    nextRead: (known, failures) =>
      records.getState().isShown ? undefined : readPatiently(known, failures),
    // A film that is unknown or still running can't be let go here, or the page would lose track
    // of a paid order.
    release: (_, known) => demand(known && isFinal(known), words.unfinished),
  });
  const { store } = task;

  return {
    ...task,
    ...createVideoPayment(task, accountId, receiptOf),
    accountId,
    teamId,
    profileId,
    initialTemplate,
    stores,
    catalogue,
    calls,
    cancel: task.ask(calls.cancel),
    saveOriginal: task.ask(() => calls.archive(store.getState().task)),
  };
}

export type VideoOrder = ReturnType<typeof createVideoOrder>;
