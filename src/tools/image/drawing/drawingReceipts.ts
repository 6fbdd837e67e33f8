/*
 * Keeps at most one pending drawing receipt per template, or for the plain page, in the account's
 * storage. All four operations first locate the stored receipt, under its own key or the older
 * shared one, and then compare it with the one they were given.
 */
import { accountStorage } from "@/core/accountStorage";
import { storeText } from "@/core/drafts";
import type { Receipts } from "@/core/operationReceipts";
import { demand, sameJson } from "@/core/records";
import { createSerial } from "@/core/serial";
import { type ImageReceipt, readImageReceipt } from "./drawingTask";

/** Where the one pending drawing of a template, or of the plain page, is kept. */
interface ImageReceiptScope {
  key: string;
  /** Once held the one receipt of all drawings; a receipt found there stays there. */
  legacy: string;
  teamId: number;
  templateId?: number;
}

export function imageReceiptScope(
  accountId: string,
  teamId: number,
  templateId?: number,
): ImageReceiptScope {
  const legacy = `tarvo.mobile.image-receipt.v1:${accountId}:${teamId}`;
  // For template 3 the key is the legacy key plus ":template-3"; without a template it ends in
  // ":drawing".
  const key = `${legacy}:${templateId ? `template-${templateId}` : "drawing"}`;
  return { key, legacy, teamId, templateId };
}

/**
 * One queue for the whole module. Operations are queued by the legacy key, which all templates of
 * an account and team share, so a check and the write after it aren't interleaved.
 */
const serial = createSerial();

/**
 * Leaves out the id, since remember adds it later to the same receipt.
 */
const isSame = (one: ImageReceipt, other: ImageReceipt) =>
  one.requestId === other.requestId &&
  one.quoteToken === other.quoteToken &&
  one.referenceSha256 === other.referenceSha256 &&
  sameJson(one.form, other.form);

async function readAt(key: string, teamId: number): Promise<ImageReceipt | undefined> {
  const text = await accountStorage.getItem(key);
  return text === null ? undefined : readImageReceipt(text, teamId);
}

/**
 * A legacy receipt counts only if it belongs to this template. The returned key says where later
 * writes and removals must go.
 */
async function locate({ key, legacy, teamId, templateId }: ImageReceiptScope) {
  const [own, old] = [await readAt(key, teamId), await readAt(legacy, teamId)];
  demand(!own || own.form.template?.id === templateId, "绘图回执与当前模板不同");
  if (!old || old.form.template?.id !== templateId) return { key, receipt: own };
  demand(!own, "该模板有两条绘图回执待核对");
  return { key: legacy, receipt: old };
}

/**
 * The reading afterwards decides: a rejected removal is no failure if the entry is gone.
 */
async function remove(key: string) {
  let failure: unknown = new Error("原图片回执清理待核对");
  await accountStorage.removeItem(key).catch((error: unknown) => {
    failure = error;
  });
  if ((await accountStorage.getItem(key)) !== null) throw failure;
}

const write = (key: string, receipt: ImageReceipt) =>
  storeText(key, JSON.stringify(receipt), "原图片回执保存待核对");

/** Every write is read back; a second, different drawing is refused until the first is left behind. */
export function drawingReceipts(scope: ImageReceiptScope): Receipts<ImageReceipt> {
  const inOrder = <T>(operation: () => Promise<T>) => serial(scope.legacy, operation);
  return {
    read: () => inOrder(async () => (await locate(scope)).receipt),
    create: (receipt) =>
      inOrder(async () => {
        // The round trip through JSON gives the receipt the form that a stored one has, so the
        // comparison is fair.
        const fresh = readImageReceipt(JSON.stringify(receipt), scope.teamId);
        const { receipt: stored } = await locate(scope);
        const isOfScope = fresh.form.template?.id === scope.templateId;
        demand(isOfScope, "图片报价与当前模板不一致");
        demand(!stored || isSame(stored, fresh), "该模板已有图片任务，请先核对原任务");
        if (!stored) await write(scope.key, fresh);
        return stored ?? fresh;
      }),
    remember: (receipt, taskId) =>
      inOrder(async () => {
        const { key, receipt: stored } = await locate(scope);
        const isOurs = stored && isSame(stored, receipt);
        // An id, once stored, can be confirmed but not replaced: with "a" stored, "a" or no id
        // passes and "b" is refused.
        demand(isOurs && (!stored.id || !taskId || stored.id === taskId), "原图片提交回执已变化");
        if (!taskId || stored.id) return stored;
        const known = readImageReceipt(JSON.stringify({ ...stored, id: taskId }), scope.teamId);
        await write(key, known);
        return known;
      }),
    clear: (receipt) =>
      inOrder(async () => {
        const { key, receipt: stored } = await locate(scope);
        if (!stored) return;
        demand(isSame(stored, receipt), "原图片回执已经更新，请重新核对");
        await remove(key);
      }),
  };
}
