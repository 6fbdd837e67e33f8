import { demand } from "@/core/records";
import { type ImageRequest, imageRequest } from "@/paid/imageRequests";
import { createPaidTask, whileOpen } from "@/paid/paidTask";
import { isFinal } from "@/paid/taskStates";
import { createDrawingCalls } from "./drawingCalls";
import {
  type DrawingSeed,
  defaultImageForm,
  type ImageForm,
  type ImageQuote,
  readImageForm,
  readImageQuote,
  unboundModel,
  validateImageForm,
} from "./drawingForm";
import { createDrawingModels } from "./drawingModels";
import type { DrawingExample } from "./drawingProfile";
import { imageReceiptScope, imageReceipts } from "./drawingReceipts";
import { createDrawingReference } from "./drawingReference";
import { drawingDrafts, receiptsOfPage } from "./drawingStores";
import { acceptImageTask, type ImageReceipt, type ImageTask, readImageTask } from "./drawingTask";
import { createDrawingView, type DrawingSheet } from "./drawingView";

/** A failed drawing that its user wants to edit again. */
export interface DrawingRestore {
  accountId: string;
  teamId: number;
  requestId: string;
  form: ImageForm;
  /** Of the reference picture that the failed drawing used. */
  referenceSha256?: string;
}

export interface DrawingPage {
  accountId: string;
  teamId: number;
  initialTemplate?: DrawingSeed;
  restore?: DrawingRestore;
}

const words = {
  failed: "图片操作结果待核对",
  draftUnsaved: "图片草稿保存待核对",
  notReady: "请先核对当前绘图任务",
  pending: "请先核对当前绘图任务",
  notAgreed: "请核对并同意本次图片生成报价",
  expired: "报价已到期，请重新核对",
  noReceipt: "请保留原回执，先核对原生成结果",
  receiptChanged: "原图片提交回执已变化",
  fileRefused: "绘图页面已变化，请返回原草稿",
  fileLate: "已离开这次选图，原上传回执已保留",
};

export function createDrawingFlow(page: DrawingPage) {
  const { accountId, teamId, initialTemplate, restore } = page;
  const isOpen = (): boolean => task.isOpen();
  const request: ImageRequest = (operation, fields) =>
    imageRequest(accountId, teamId, operation, fields);
  const view = createDrawingView();
  const calls = createDrawingCalls(request, view);
  const { models, load, modelOf, fitting } = createDrawingModels(request, teamId, view);

  async function prepare(form: ImageForm): Promise<ImageForm | undefined> {
    if (view.getState().picked || form.pendingReferenceUpload) {
      reference.openUpload();
      return undefined;
    }
    const model = await fitting(form);
    return validateImageForm({ ...form, modelId: model.id }, model, teamId);
  }

  async function quote(form: ImageForm): Promise<ImageQuote> {
    const { modelId, prompt, styleId, proportionId, reference, referenceMode, template } = form;
    const reply = await request("quote", {
      model: modelId,
      prompt,
      styleId,
      proportionId,
      ...(reference && { referenceId: reference.id, referenceMode }),
      ...(template && { template }),
    });
    const priced = readImageQuote(reply.value, teamId, form);
    const isRestored = reference && reference.id === restore?.form.reference?.id;
    const before = isRestored ? restore?.referenceSha256 : undefined;
    const isUnchanged = !before || before === priced.referenceSha256;
    demand(isUnchanged, "原参考图片内容已变化，请重新选图后报价");
    return priced;
  }

  const task = createPaidTask<ImageForm, ImageQuote, ImageReceipt, ImageTask>({
    words,
    firstForm: defaultImageForm({ id: unboundModel }, initialTemplate),
    readForm: (value) => readImageForm(value, teamId),
    drafts: drawingDrafts(page),
    receipts: receiptsOfPage(page, request, isOpen),
    prepare,
    quote,
    receipt: ({ requestId, quoteToken, referenceSha256 }, form) => ({
      teamId,
      ...(referenceSha256 && { referenceSha256 }),
      requestId,
      quoteToken,
      form,
    }),
    submit: whileOpen(calls.submit),
    query: calls.query,
    readTask: (record, requestId) => readImageTask(record, teamId, requestId),
    acceptTask: acceptImageTask,
    nextRead: calls.nextRead,
    release: (_, known) => demand(known && isFinal(known), words.noReceipt),
  });
  const { store, steps } = task;
  const reference = createDrawingReference(task, view, teamId);
  calls.countFor(steps);
  steps.state.subscribe(({ failed }) => {
    if (failed) forgetVerified();
  });

  /** After a failed read nobody knows any more whether the generation still runs. */
  function forgetVerified() {
    const { task: known } = store.getState();
    if (!known?.providerStatusVerified) return;
    const { providerStatusVerified: _, ...unverified } = known;
    store.setState({ task: unverified });
  }

  async function open() {
    const listing = load();
    // A pending drawing needs no list, so then it does not matter whether there is one.
    listing.catch(() => {});
    await task.open();
    const { ready, receipt } = store.getState();
    if (!ready || receipt) return;
    if (initialTemplate || restore) view.setState({ sheet: "composer" });
    await listing.then(bindModel, (error) => steps.setError(error, "图像模型目录暂不可用"));
  }

  /** Not an edit: a quote that is being fetched stays good. */
  function bindModel() {
    const { form, quote, receipt } = store.getState();
    const model = modelOf(form);
    if (model && !quote && !receipt) store.setState({ form: { ...form, modelId: model.id } });
  }

  /** Starts from an example. That leaves the template, so the plain page has to be free. */
  async function chooseExample({ prompt, style, proportion }: DrawingExample) {
    const isFree = await steps.run(async () => {
      const pending = await imageReceipts.read(imageReceiptScope(accountId, teamId));
      demand(!pending, "AI绘图入口有待核对的原任务，请先返回该入口查看");
    });
    const { template } = store.getState().form;
    const change = {
      prompt,
      styleId: style.id,
      proportionId: proportion.id,
      ...(template && { template: undefined, pendingReferenceUpload: undefined }),
    };
    if (!isFree || !task.edit(change)) return;
    if (template) view.setState({ picked: undefined });
    view.setState({ sheet: "composer", example: undefined });
  }

  async function getQuote() {
    await task.getQuote();
    if (store.getState().quote) view.setState({ sheet: undefined });
  }

  function changeQuoted() {
    task.cancelQuote();
    view.setState({ sheet: "composer" });
  }

  async function next() {
    if (await task.next()) view.setState({ sheet: "composer" });
  }

  return {
    store,
    steps,
    view,
    models,
    open,
    close: task.close,
    edit: task.edit,
    setConsent: task.setConsent,
    confirm: task.confirm,
    query: task.query,
    retrySubmit: task.retrySubmit,
    cancel: task.ask(calls.cancel),
    archive: task.ask(calls.archive),
    getQuote,
    changeQuoted,
    next,
    openReference: reference.openReference,
    closeUpload: reference.closeUpload,
    uploader: reference.uploader,
    dropReference: reference.dropReference,
    chooseExample,
    show: (sheet?: DrawingSheet, example?: DrawingExample) => view.setState({ sheet, example }),
  };
}

export type DrawingFlow = ReturnType<typeof createDrawingFlow>;
