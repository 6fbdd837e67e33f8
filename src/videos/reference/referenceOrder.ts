/*
 * Sets up the paid task for one film by joining the stores, the catalogue of models, the prices
 * and the calls to the service. A form is read, prepared with a model and quoted; the agreed quote
 * becomes a receipt, which is submitted and then queried while the film moves. The film has to be
 * final and saved before next clears the receipt and returns to the stored form. Pictures and
 * history are built on the object returned here.
 */
import { demand } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import type { VideoTask } from "@/films/videoTask";
import { createPaidTask } from "@/paid/paidTask";
import type { Offered } from "@/paid/paidTool";
import { isFinal, isMoving, isSaved, readEvery } from "@/paid/taskStates";
import { bindModels } from "../bindModels";
import { UNBOUND_ORLIM_MODEL } from "../videoForm";
import { createVideoPayment } from "../videoPayment";
import type { PricedVideo } from "../videoQuote";
import type { VideoReceipt } from "../videoReceipts";
import { createReferenceCatalogue } from "./referenceCatalogue";
import {
  nativeReferenceForm,
  type ReferenceForm,
  readNativeReferenceForm,
  referenceProfile,
} from "./referenceForm";
import { createReferencePrices } from "./referencePrices";
import { type ReferenceScope, referenceStores } from "./referenceStores";
import { acceptNativeReferenceTask, readNativeReferenceTask } from "./referenceTask";

const words = {
  failed: "视频操作结果待核对",
  draftUnsaved: "草稿保存待核对",
  notReady: "原视频草稿尚未读取",
  notAgreed: "请核对并同意本次视频报价",
  fileLate: "原页面已变化，上传回执已保留",
};

/** The one film that a page orders, and the form that it is made from. */
export function createReferenceOrder(scope: ReferenceScope) {
  const { accountId, teamId, profileId, initialTemplate } = scope;
  const stores = referenceStores(scope);
  const catalogue = createReferenceCatalogue(scope);
  const prices = createReferencePrices(scope, catalogue);
  const calls = videoCalls(accountId, teamId);
  // Also what next falls back to when no draft is stored.
  const firstForm = nativeReferenceForm(profileId, initialTemplate);
  // Set while chooseModel waits for its price. Otherwise it is undefined, and prepare gets no
  // particular model.
  let chosenId: string | undefined;

  // Profile and template come from the quote and not from the form, so the receipt records what
  // was priced.
  const receiptOf = (quote: Offered<PricedVideo>, form: ReferenceForm): VideoReceipt => ({
    teamId,
    requestId: quote.requestId,
    quoteToken: quote.quoteToken,
    profileId: quote.binding.profileId,
    binding: quote.binding,
    form: { ...form, template: quote.template },
  });
  // All three must hold: a task is known, it is final and it is saved. A receipt whose task was
  // never heard of therefore can't be given up this way.
  const release = (_: VideoReceipt, known?: VideoTask) =>
    demand(known && isFinal(known) && isSaved(known), "请先核对并保存原视频结果");

  const task = createPaidTask<ReferenceForm, PricedVideo, VideoReceipt, VideoTask>({
    noun: "视频",
    words,
    firstForm,
    // Forms pass through the reader for this team and profile, so one made for another tool is
    // refused.
    readForm: (form) => readNativeReferenceForm(form, teamId, profileId),
    ...stores,
    prepare: (form) => prices.prepare(form, chosenId),
    quote: prices.quote,
    receipt: receiptOf,
    submit: calls.submit,
    query: calls.query,
    readTask: (record, requestId) => readNativeReferenceTask(record, teamId, profileId, requestId),
    acceptTask: acceptNativeReferenceTask,
    nextRead: readEvery(1800, isMoving),
    release,
  });
  // bindModels wraps the task's own open, and the returned object must offer this one; it
  // therefore stands after the spread of task below.
  const { open } = bindModels(task, {
    ...catalogue,
    onFailure: (error) => task.steps.setError(error, "模型目录暂不可用"),
  });

  return {
    ...task,
    ...createVideoPayment(task, accountId, receiptOf),
    accountId,
    teamId,
    profileId,
    catalogue,
    open,
    /** Another model is chosen for a price only, so a new one follows. */
    async chooseModel(modelId: string) {
      // Must be set before getQuote, because prepare reads it when the price is asked for.
      chosenId = modelId;
      // Where the user doesn't choose a quality, it is the model's own.
      const quality = referenceProfile(profileId).modes ? {} : { resolution: UNBOUND_ORLIM_MODEL };
      await task.getQuote({ modelId, ...quality });
      // Cleared afterwards, so that a later price isn't tied to this choice.
      chosenId = undefined;
    },
    cancel: task.ask(({ requestId }) => calls.post(`requests/${requestId}/cancel`, { profileId })),
    saveOriginal: task.ask(() => calls.archive(task.store.getState().task)),
    /** Goes back to the form as the user left it, which a film after a template may have lost. */
    next: () =>
      task.leave(async (receipt, known) => {
        // Checked first, so a refusal leaves both the draft and the receipt untouched.
        release(receipt, known);
        const { form = firstForm } = await stores.drafts.read();
        // The receipt goes only after the draft has been read. If that reading fails, the page
        // still has its film.
        await stores.receipts.clear(receipt);
        // A form without a model gets the first fitting one from the list; if none fits, it is
        // returned unchanged.
        return catalogue.bind(form);
      }),
  };
}

export type ReferenceOrder = ReturnType<typeof createReferenceOrder>;
