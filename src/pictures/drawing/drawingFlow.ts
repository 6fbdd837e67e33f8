/*
 * Builds the flow of the drawing page on top of the general image task, which gets its readers,
 * its price request and its rules from here. A form is checked and priced, the price is compared
 * with the form, and a receipt holding both the request id and the form goes out with the submit.
 * Reference pictures come in through the photo input, whose results are adopted into the same
 * form. Moving to an example or giving up a receipt is refused while an earlier drawing could
 * still be unsettled.
 */
import { AccountConnectionError } from "@/core/net/accountClient";
import { ambiguousMediaSubmission } from "@/core/net/mediaFailures";
import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { imageModelsForRatios } from "@/paid/imageModels";
import { imageService } from "@/paid/imageService";
import { createImageTask } from "@/paid/imageTask";
import { whileOpen } from "@/paid/paidTool";
import { createPhotoInput } from "@/paid/photoInput";
import { isFinal, readPatiently } from "@/paid/taskStates";
import {
  canUse,
  type DrawingSeed,
  defaultImageForm,
  type ImageForm,
  type ImageQuote,
  readImageForm,
  readImageQuote,
  readReference,
  unboundModel,
  validateImageForm,
} from "./drawingForm";
import type { DrawingExample } from "./drawingProfile";
import { imageReceiptScope, imageReceipts, pendingDrawings } from "./drawingReceipts";
import { drawingStores } from "./drawingStores";
import { acceptImageTask, type ImageReceipt, type ImageTask, readImageTask } from "./drawingTask";
import { drawingRatio } from "./drawingTool";

/** A failed drawing that its user wants to edit again. */
export interface DrawingRestore {
  accountId: string;
  teamId: number;
  requestId: string;
  form: ImageForm;
  /** Of the reference picture that the failed drawing used. */
  referenceSha256?: string;
}

/**
 * A template and a restored drawing each open a page that is already begun; with neither it is the
 * plain page.
 */
export interface DrawingScope {
  accountId: string;
  teamId: number;
  initialTemplate?: DrawingSeed;
  restore?: DrawingRestore;
}

const words = {
  failed: "图片操作结果待核对",
  notReady: "请先核对当前绘图任务",
  pending: "请先核对当前绘图任务",
  notAgreed: "请核对并同意本次图片生成报价",
  noReceipt: "请保留原回执，先核对原生成结果",
  receiptChanged: "原图片提交回执已变化",
  fileRefused: "绘图页面已变化，请返回原草稿",
  fileLate: "已离开这次选图，原上传回执已保留",
  modelsUnread: "图像模型目录暂不可用",
  noneFits: "请选择支持当前描述、画幅和参考图的图像模型",
  modelGone: "当前模型不支持这组绘图参数，请选择其他模型",
};

export function createDrawingFlow(scope: DrawingScope) {
  const { accountId, teamId, initialTemplate, restore } = scope;
  const service = imageService(accountId, teamId, "图片");

  /** The price of a drawing that is edited again is one for the same reference picture. */
  function demandUnchanged({ reference }: ImageForm, { referenceSha256 }: ImageQuote) {
    // The check holds while the form keeps the failed drawing's own reference. Another picture, or
    // a restore without a fingerprint, passes; a known fingerprint that the price lacks is
    // refused.
    const isRestored = reference && reference.id === restore?.form.reference?.id;
    const before = isRestored ? restore?.referenceSha256 : undefined;
    demand(!before || before === referenceSha256, "原参考图片内容已变化，请重新选图后报价");
  }

  const task = createImageTask<ImageForm, ImageQuote, ImageReceipt, ImageTask>({
    service,
    teamId,
    noun: "图片",
    words,
    // Depends on the form as well as the list: a longer prompt, another proportion or a reference
    // can rule a model out.
    modelsFor: (models, form) =>
      imageModelsForRatios(models, [drawingRatio(form.proportionId).name]).filter((model) =>
        canUse(model, form),
      ),
    firstForm: defaultImageForm({ id: unboundModel }, initialTemplate),
    readForm: (value) => readImageForm(value, teamId),
    ...drawingStores(scope, service),
    async quote(form, model) {
      // Throws before anything is sent if an upload is pending, the prompt is blank or the model
      // does not fit.
      const { prompt, styleId, proportionId, reference, referenceMode, template } =
        validateImageForm(form, model, teamId);
      const reply = await service.quote({
        model: model.id,
        prompt,
        styleId,
        proportionId,
        ...(reference && { referenceId: reference.id, referenceMode }),
        ...(template && { template }),
      });
      // Read against the form that was sent, so a price for other settings never reaches the user.
      const priced = readImageQuote(reply.value, teamId, form);
      demandUnchanged(form, priced);
      return priced;
    },
    // The form is kept whole, because a later page shows it again and `templateOrders` takes the
    // template from it.
    receipt: ({ requestId, quoteToken, referenceSha256 }, form) => ({
      teamId,
      ...(referenceSha256 && { referenceSha256 }),
      requestId,
      quoteToken,
      form,
    }),
    submit: whileOpen((receipt) =>
      service.submit(receipt).catch((error: unknown) => {
        // A plain refusal passes unchanged. Just the errors that leave the outcome open become a
        // connection error, with a message that promises a lookup by the same id.
        if (!ambiguousMediaSubmission(error)) throw error;
        throw new AccountConnectionError("原提交结果待核对，将按原请求编号查询");
      }),
    ),
    readTask: (record, requestId) => readImageTask(record, teamId, requestId),
    acceptTask: acceptImageTask,
    nextRead: readPatiently,
    // Without a known task, or with one that still runs, the receipt stays, as it is the link to
    // what was ordered.
    release: (_, known) => demand(known && isFinal(known), words.noReceipt),
  });
  const { store, steps } = task;

  // The reference and the end of its pending upload go in as one change, so the form never shows
  // the new picture as still on its way.
  const selectReference = (file: CloudFile, isWanted?: () => boolean) =>
    task.adopt(
      { reference: readReference(file, teamId), pendingReferenceUpload: undefined },
      isWanted,
    );
  const photo = createPhotoInput(task, selectReference);

  /** A picture that is still on its way goes up first. */
  function generate() {
    // Either sign is enough: `picked` is a choice made on this page, while the id in the form also
    // survives a restart.
    const isOnItsWay =
      photo.store.getState().picked || store.getState().form.pendingReferenceUpload;
    return isOnItsWay ? photo.upload(task.getQuote) : task.getQuote();
  }

  /** Lets the user choose a picture, or goes on with the upload of one. */
  async function openReference() {
    const isPending = store.getState().form.pendingReferenceUpload !== undefined;
    // The upload is not awaited, so this ends while the picture is still going up.
    if (isPending || (await photo.choose())) photo.upload();
  }

  function dropReference() {
    const isPending = store.getState().form.pendingReferenceUpload !== undefined;
    // With picture A in the form and an upload pending, the first call drops the upload and keeps
    // A; a second call drops A.
    const change = isPending ? { pendingReferenceUpload: undefined } : { reference: undefined };
    // A refused edit leaves the photo input alone, so the two stay in step.
    if (task.edit(change)) photo.drop();
  }

  /** Starts from an example. That leaves the template, so the plain page has to be free. */
  async function chooseExample({ prompt, style, proportion }: DrawingExample): Promise<boolean> {
    const isFree = await steps.run(async () => {
      // The scope is built without a template, so this looks at the plain page's receipt,
      // whichever page is open.
      const pending = await imageReceipts.read(imageReceiptScope(accountId, teamId));
      demand(!pending, "AI绘图入口有待核对的原任务，请先返回该入口查看");
    });
    const { template } = store.getState().form;
    // The template and its pending upload leave together; on the plain page a pending upload
    // stays.
    const change = {
      prompt,
      styleId: style.id,
      proportionId: proportion.id,
      ...(template && { template: undefined, pendingReferenceUpload: undefined }),
    };
    if (!isFree || !task.edit(change)) return false;
    if (template) photo.drop();
    return true;
  }

  /** The templates on whose pages a drawing is pending. */
  async function templateOrders(): Promise<DrawingSeed[]> {
    if (initialTemplate || restore) return [];
    const pending = await pendingDrawings(accountId, teamId);
    // A pending drawing without a template belongs to the plain page and is left out.
    return pending.flatMap(({ form: { template, prompt, styleId, proportionId } }) =>
      template ? [{ ...template, prompt, styleId, proportionId }] : [],
    );
  }

  return {
    ...task,
    accountId,
    teamId,
    photo,
    selectReference,
    /** Notes the upload, so that it can be taken up again after a restart. */
    rememberUpload: (id: string, isWanted?: () => boolean) =>
      task.adopt({ pendingReferenceUpload: id }, isWanted),
    generate,
    openReference,
    dropReference,
    chooseExample,
    templateOrders,
  };
}

export type DrawingFlow = ReturnType<typeof createDrawingFlow>;
