import { demand, sameJson } from "@/core/records";
import { type FormDrafts, formDrafts } from "@/core/storage/drafts";
import { type ImageRequest, queryOriginalImage } from "@/paid/imageRequests";
import type { Receipts } from "@/paid/operationReceipts";
import type { DrawingPage, DrawingRestore } from "./drawingFlow";
import { type ImageForm, readImageForm } from "./drawingForm";
import { drawingProfile } from "./drawingProfile";
import { imageReceiptScope, imageReceipts } from "./drawingReceipts";
import { acceptImageTask, type ImageReceipt, readImageTask } from "./drawingTask";

/** Each template has its own draft, and so has each failed drawing that is edited again. */
export function drawingDrafts(page: DrawingPage): FormDrafts<ImageForm> {
  const { accountId, teamId, initialTemplate, restore } = page;
  const readForm = (value: unknown) => readImageForm(value, teamId);
  const draftOf = (templateId: number = drawingProfile.insId) => {
    const key = `tarvo.mobile.image-form.v1:${accountId}:${teamId}:${templateId}`;
    return formDrafts(restore ? `${key}:record-${restore.requestId}` : key, readForm);
  };
  return {
    async read() {
      const form =
        (await draftOf(initialTemplate?.id).read()) ?? (restore && readForm(restore.form));
      const { id, title, kind } = initialTemplate ?? {};
      const isOfPage = !form || sameJson(form.template, initialTemplate && { id, title, kind });
      demand(isOfPage, "原图片草稿与当前模板不一致");
      return form;
    },
    save: (form) => draftOf(form.template?.id).save(form),
  };
}

/** Receipts lie where the template of their form says. */
export function receiptsOfPage(
  page: DrawingPage,
  request: ImageRequest,
  isOpen: () => boolean,
): Receipts<ImageReceipt> {
  const { accountId, teamId, initialTemplate, restore } = page;
  const placeOf = ({ form }: ImageReceipt) =>
    imageReceiptScope(accountId, teamId, form.template?.id);

  /** A drawing that failed for certain makes way for its new edition. */
  async function makeWay(receipt: ImageReceipt, { requestId }: DrawingRestore) {
    const isSame = receipt.requestId === requestId;
    demand(isSame, "此创作页还有另一笔生成回执，请先回到原页面核对");
    const { value } = await queryOriginalImage(receipt, request);
    const task = acceptImageTask(undefined, readImageTask(value, teamId, requestId), receipt);
    demand(task.status === "failed", "原任务尚未确认失败，请先核对");
    demand(isOpen(), "绘图页面已变化，请返回原草稿");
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
      const scope = imageReceiptScope(accountId, teamId, initialTemplate?.id);
      const receipt = await imageReceipts.read(scope);
      if (!receipt || !restore) return receipt;
      await makeWay(receipt, restore);
      return undefined;
    },
    create: (receipt) => imageReceipts.create(placeOf(receipt), receipt),
    remember: (receipt, taskId) => imageReceipts.remember(placeOf(receipt), receipt, taskId),
    clear: (receipt) => imageReceipts.clear(placeOf(receipt), receipt),
  };
}
