/*
 * Builds the two stores that the drawing page's task works with: drafts of its form and receipts
 * of its paid requests. Both take the account, team, template and a possible record to restore
 * from one scope. What is read must fit the page's template, while what is saved goes where the
 * template of the form or receipt itself says.
 */
import { demand, sameJson } from "@/core/records";
import { type FormDrafts, formDrafts } from "@/core/storage/drafts";
import type { ImageService } from "@/paid/imageService";
import type { Receipts } from "@/paid/operationReceipts";
import type { ToolStores } from "@/paid/toolStores";
import type { DrawingRestore, DrawingScope } from "./drawingFlow";
import { type ImageForm, readImageForm } from "./drawingForm";
import { imageReceiptScope, imageReceipts } from "./drawingReceipts";
import { acceptImageTask, type ImageReceipt, readImageTask } from "./drawingTask";
import { drawingTool } from "./drawingTool";

export const drawingStores = (
  scope: DrawingScope,
  service: ImageService,
): ToolStores<ImageForm, ImageReceipt> => ({
  drafts: draftsOfPage(scope),
  receipts: receiptsOfPage(scope, service),
});

/** Each template has its own draft, and so has each failed drawing that is edited again. */
function draftsOfPage(scope: DrawingScope): FormDrafts<ImageForm> {
  const { accountId, teamId, initialTemplate, restore } = scope;

  const readForm = (value: unknown) => readImageForm(value, teamId);

  function readFormOfPage(value: unknown): ImageForm {
    const form = readForm(value);
    const { id, title, kind } = initialTemplate ?? {};
    // On the plain page both sides are undefined. On a template page id, title and kind must all
    // match, so a draft made under an earlier title is refused.
    const isOfPage = sameJson(form.template, initialTemplate && { id, title, kind });
    demand(isOfPage, "原图片草稿与当前模板不一致");
    return form;
  }

  // The plain page uses the tool's id 306 in place of a template id. Restoring adds `:record-` and
  // the request id, which keeps that draft apart from the page's usual one.
  const keyOf = (templateId: number = drawingTool.profileId) => {
    const key = `tarvo.mobile.image-form.v1:${accountId}:${teamId}:${templateId}`;
    return restore ? `${key}:record-${restore.requestId}` : key;
  };
  return {
    async read() {
      const draft = await formDrafts(keyOf(initialTemplate?.id), readFormOfPage).read();
      // A draft already saved for the restored record wins; the record's own form fills in only
      // when there is none.
      return draft.form || !restore ? draft : { ...draft, form: readFormOfPage(restore.form) };
    },
    // A form that has left its template is the plain page's.
    save: (form) => formDrafts(keyOf(form.template?.id), readForm).save(form),
  };
}

/** Receipts lie where the template of their form says. */
function receiptsOfPage(scope: DrawingScope, service: ImageService): Receipts<ImageReceipt> {
  const { accountId, teamId, initialTemplate, restore } = scope;
  const placeOf = ({ form }: ImageReceipt) =>
    imageReceiptScope(accountId, teamId, form.template?.id);

  /** A drawing that failed for certain makes way for its new edition. */
  async function makeWay(receipt: ImageReceipt, { requestId }: DrawingRestore) {
    const isSame = receipt.requestId === requestId;
    demand(isSame, "此创作页还有另一笔生成回执，请先回到原页面核对");
    const { value } = await service.query(receipt);
    // The reading must fit the receipt, and only the status `failed` lets the receipt be cleared:
    // while the outcome is open, clearing would allow a second request beside the first.
    const task = acceptImageTask(undefined, readImageTask(value, teamId, requestId), receipt);
    demand(task.status === "failed", "原任务尚未确认失败，请先核对");
    await imageReceipts.clear(placeOf(receipt), receipt);
  }

  return {
    async read() {
      const isOfPage =
        !restore ||
        (restore.accountId === accountId &&
          restore.teamId === teamId &&
          restore.form.template?.id === initialTemplate?.id);
      demand(isOfPage, "原绘图记录所属账号、团队或同款已变化");
      const place = imageReceiptScope(accountId, teamId, initialTemplate?.id);
      const receipt = await imageReceipts.read(place);
      if (!receipt || !restore) return receipt;
      // Throws unless the old request is confirmed as failed; after that the page starts as if it
      // had no receipt.
      await makeWay(receipt, restore);
      return undefined;
    },
    create: (receipt) => imageReceipts.create(placeOf(receipt), receipt),
    remember: (receipt, taskId) => imageReceipts.remember(placeOf(receipt), receipt, taskId),
    clear: (receipt) => imageReceipts.clear(placeOf(receipt), receipt),
  };
}
