/*
 * Keeps the receipt of a pending drawing in account storage, apart for account, team and template.
 * The operations first locate the stored receipt under its own or the legacy key; those that are
 * handed a receipt compare the two before they change anything, and changes go through `confirm`.
 * All of them run through `serial` under the legacy key, which the scopes of one team share.
 */
import { createSerial } from "@/core/flow/serial";
import { demand, sameJson } from "@/core/records";
import { accountStorage } from "@/core/storage/accountStorage";
import { receiptsUnder } from "@/paid/operationReceipts";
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
  // Template 95001 of team 7 ends in `:7:template-95001`, the plain page in `:7:drawing`.
  // `pendingDrawings` looks for template receipts by this same prefix, so the two must change
  // together.
  const key = `${legacy}:${templateId ? `template-${templateId}` : "drawing"}`;
  return { key, legacy, teamId, templateId };
}

/**
 * Leaves out the task id, so a receipt still matches after `remember` has added one.
 */
const isSame = (one: ImageReceipt, other: ImageReceipt) =>
  one.requestId === other.requestId &&
  one.quoteToken === other.quoteToken &&
  one.referenceSha256 === other.referenceSha256 &&
  sameJson(one.form, other.form);

/** Every write is read back; a second, different drawing is refused until the first is left behind. */
function createImageReceiptStorage(
  storage: Pick<typeof accountStorage, "getItem" | "setItem" | "removeItem">,
) {
  const serial = createSerial();

  async function readAt(key: string, teamId: number): Promise<ImageReceipt | undefined> {
    const text = await storage.getItem(key);
    return text === null ? undefined : readImageReceipt(text, teamId);
  }

  async function locate({ key, legacy, teamId, templateId }: ImageReceiptScope) {
    // Both places are read and parsed even if the first holds a receipt, so an unreadable legacy
    // receipt stops the operations of all scopes of the team.
    const [own, old] = [await readAt(key, teamId), await readAt(legacy, teamId)];
    demand(!own || own.form.template?.id === templateId, "绘图回执与当前模板不同");
    // A legacy receipt of another template is left alone and doesn't block this scope.
    if (!old || old.form.template?.id !== templateId) return { key, receipt: own };
    demand(!own, "该模板有两条绘图回执待核对");
    return { key: legacy, receipt: old };
  }

  /** A change that reported a failure may still have happened: what is there afterwards decides. */
  async function confirm(change: Promise<void>, key: string, text: string | null, doubt: string) {
    // Thrown if the change reports success but the storage holds something else; a reported
    // failure takes its place.
    let failure: unknown = new Error(doubt);
    await change.catch((error: unknown) => {
      failure = error;
    });
    if ((await storage.getItem(key)) !== text) throw failure;
  }

  function write(key: string, receipt: ImageReceipt) {
    const text = JSON.stringify(receipt);
    return confirm(storage.setItem(key, text), key, text, "原图片回执保存待核对");
  }

  const read = (scope: ImageReceiptScope) =>
    serial(scope.legacy, async () => (await locate(scope)).receipt);

  const create = (scope: ImageReceiptScope, receipt: ImageReceipt) =>
    serial(scope.legacy, async () => {
      // Goes through text and back, so the caller gets the shape that a later read would give, and
      // an invalid receipt is refused before anything is written.
      const fresh = readImageReceipt(JSON.stringify(receipt), scope.teamId);
      const { receipt: stored } = await locate(scope);
      const isOfScope = fresh.form.template?.id === scope.templateId;
      demand(isOfScope, "图片报价与当前模板不一致");
      demand(!stored || isSame(stored, fresh), "该模板已有图片任务，请先核对原任务");
      if (!stored) await write(scope.key, fresh);
      return stored ?? fresh;
    });

  /** Notes the id of the service's task, once. */
  const remember = (scope: ImageReceiptScope, receipt: ImageReceipt, taskId?: string) =>
    serial(scope.legacy, async () => {
      const { key, receipt: stored } = await locate(scope);
      const isOurs = stored && isSame(stored, receipt);
      // Without a task id this only checks that the receipt is still there; with one, a stored id
      // must be equal or missing.
      demand(isOurs && (!stored.id || !taskId || stored.id === taskId), "原图片提交回执已变化");
      if (!taskId || stored.id) return stored;
      const known = readImageReceipt(JSON.stringify({ ...stored, id: taskId }), scope.teamId);
      await write(key, known);
      return known;
    });

  const clear = (scope: ImageReceiptScope, receipt: ImageReceipt) =>
    serial(scope.legacy, async () => {
      const { key, receipt: stored } = await locate(scope);
      // Clearing what is already gone succeeds, so the call can be repeated.
      if (!stored) return;
      demand(isSame(stored, receipt), "原图片回执已经更新，请重新核对");
      await confirm(storage.removeItem(key), key, null, "原图片回执清理待核对");
    });

  return { read, create, remember, clear };
}

export const imageReceipts = createImageReceiptStorage(accountStorage);

/** Those of all templates. */
export const pendingDrawings = (accountId: string, teamId: number) =>
  receiptsUnder(`${imageReceiptScope(accountId, teamId).legacy}:template-`, (text) =>
    readImageReceipt(text, teamId),
  );
