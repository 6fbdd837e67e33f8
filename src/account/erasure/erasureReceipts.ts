/*
 * Keeps a phone's single erasure receipt in the device's secrets and guards every change to it. A
 * change queues up, reads the stored copy, checks that it is the caller's receipt and that the
 * step is allowed, then writes and reads back. Callers may therefore hold an outdated copy: the
 * stored one decides. A receipt leaves through clear, which needs a finished result, or through
 * discard, which needs none.
 */
import { createSerial } from "@/core/flow/serial";
import { demand } from "@/core/records";
import { erasureReceiptKey } from "@/core/storage/accountKeys";
import { deviceSecrets } from "@/core/storage/deviceRecords";
import { sayLater, setAside } from "@/core/storage/setAside";
import { randomBytes, randomUuid } from "@/platform/random";
import {
  type ErasureAction,
  type ErasurePlan,
  type ErasureReceipt,
  type ErasureResult,
  erasureActionOrder,
  erasureCanForget,
  erasurePlan,
  erasureReceipt,
  erasureResult,
  erasureSecret,
  sameErasureReceipt,
} from "./erasureRecords";

interface Entry {
  get(): Promise<string | null>;
  set(text: string): Promise<void>;
  remove(): Promise<void>;
}

export type ErasureReceiptStore = ReturnType<typeof createErasureReceiptStore>;

/**
 * Keeps the one receipt of a phone. Every step is written down and read back before it is taken, so
 * that a phone that dies can always tell what it had begun.
 */
export function createErasureReceiptStore({ get, set, remove }: Entry) {
  const serial = createSerial();
  // One key for all operations, so the reading, checking and writing of one step don't mix with
  // another's. The helpers stored, persist and removeOwn run inside such an operation and don't
  // queue themselves.
  const inOrder = <T>(operation: () => Promise<T>) => serial("receipt", operation);

  async function stored(): Promise<ErasureReceipt | null> {
    const text = await get();
    return text === null ? null : erasureReceipt(text);
  }

  async function persist(value: ErasureReceipt): Promise<ErasureReceipt> {
    const receipt = erasureReceipt(value);
    await set(JSON.stringify(receipt));
    const copy = await stored();
    // Action and send id are compared separately, because sameErasureReceipt also holds for copies
    // of a receipt that stand at different steps.
    const isSaved =
      copy &&
      sameErasureReceipt(copy, receipt) &&
      copy.action === receipt.action &&
      copy.sendRequestId === receipt.sendRequestId;
    demand(isSaved, "无法确认注销回执已安全保存，尚未发起新操作");
    return copy;
  }

  /** A step for the stored copy of the receipt that the caller holds. */
  const change = (value: ErasureReceipt, next: (held: ErasureReceipt) => ErasureReceipt) =>
    inOrder(async () => {
      const receipt = erasureReceipt(value);
      const held = await stored();
      const isSame = held && sameErasureReceipt(held, receipt);
      demand(isSame, "本机原注销回执已变化，请重新核对");
      const changed = next(held);
      // A step that returns the held object itself changes nothing and skips the write.
      return changed === held ? held : persist(changed);
    });

  const create = (value: ErasureReceipt) =>
    inOrder(async () => {
      const receipt = erasureReceipt(value);
      const held = await stored();
      if (held) {
        const isSame = sameErasureReceipt(held, receipt);
        demand(isSame, "本机已有注销结果待核对，请先查看原回执");
        // Returns the stored copy, whose action may be further on than the caller's.
        return held;
      }
      const isNew = receipt.action === "review" && receipt.sendRequestId === undefined;
      demand(isNew, "请先保存初始注销回执");
      return persist(receipt);
    });

  const action = (receipt: ErasureReceipt, next: ErasureAction) =>
    change(receipt, (held) => {
      // An equal rank passes too, so a step whose answer was lost can be repeated; only going back
      // is refused.
      const isForward = erasureActionOrder[next] >= erasureActionOrder[held.action];
      demand(isForward, "原注销操作已进入后续步骤，请先核对结果");
      return { ...held, action: next };
    });

  const send = (receipt: ErasureReceipt, id: string) =>
    change(receipt, (held) => {
      demand(held.action === "review", "最终确认或关闭结果待核对，不能重新发短信");
      // The same id may be sent again, in capitals or not. Another has to wait until the pending
      // one is acknowledged, or one request could cause two messages.
      const isOpen = held.sendRequestId === undefined || held.sendRequestId === id.toLowerCase();
      demand(isOpen, "原短信发送结果待核对，不能更换编号");
      return { ...held, sendRequestId: id };
    });

  const acknowledgeSend = (receipt: ErasureReceipt, id: string) =>
    change(receipt, (held) => {
      const { sendRequestId, ...rest } = held;
      // An id other than the pending one leaves the receipt untouched, so a late answer can't
      // clear a newer send.
      return sendRequestId === id ? rest : held;
    });

  const clear = (receipt: ErasureReceipt, value: ErasureResult) =>
    inOrder(async () => {
      // The result is checked against this receipt first, so the end of another request can't
      // remove it.
      const isOver = erasureCanForget(erasureResult(value, receipt));
      demand(isOver, "原注销或清理结果未结束，请保留恢复回执");
      await removeOwn(receipt);
    });

  /** For a request that was refused before it began, or that makes way for another account's. */
  const discard = (receipt: ErasureReceipt) => inOrder(() => removeOwn(receipt));

  async function removeOwn(receipt: ErasureReceipt) {
    const held = await stored();
    // Already gone counts as done, which lets a removal be retried after an interruption.
    if (!held) return;
    demand(sameErasureReceipt(held, receipt), "新的注销回执不能被旧结果移除");
    await remove();
    demand((await get()) === null, "本机注销回执清理尚未确认");
  }

  return { read: () => inOrder(stored), create, action, send, acknowledgeSend, clear, discard };
}

export const erasureReceiptStore = createErasureReceiptStore({
  get: readUsable,
  set: (text) => deviceSecrets.write(erasureReceiptKey, text),
  remove: () => deviceSecrets.remove(erasureReceiptKey),
});

/** The app reads it at every start, which a damaged receipt must not stop. */
async function readUsable(): Promise<string | null> {
  const text = await deviceSecrets.read(erasureReceiptKey);
  if (text === null) return null;
  try {
    erasureReceipt(text);
    return text;
  } catch {
    // The damaged text is put aside before null is returned, since null lets create write a new
    // receipt under the same key.
    sayLater(await setAside(erasureReceiptKey, text, "注销回执", deviceSecrets));
    return null;
  }
}

export const readErasureReceipt = erasureReceiptStore.read;

/** The receipt for a new request, or the one that the phone already holds for this account. */
export async function prepareErasureReceipt(
  accountId: string,
  reviewed: ErasurePlan,
): Promise<ErasureReceipt> {
  const { eligible, snapshot, policyVersion } = erasurePlan(reviewed, accountId);
  demand(eligible, "请先处理账号中未完成的业务");
  const held = await readErasureReceipt();
  if (held) {
    demand(held.accountId === accountId, "本机已有其他账号的注销结果待核对");
    // Returned as it stands, even if the plan has a newer snapshot: a retry then uses the same
    // request id and doesn't start a second request.
    return held;
  }
  // Reading and creating are two separate operations. If a different receipt is stored in between,
  // create refuses instead of overwriting it.
  return erasureReceiptStore.create({
    version: 1,
    accountId,
    requestId: randomUuid(),
    secret: erasureSecret(randomBytes(32)),
    snapshot,
    policyVersion,
    action: "review",
  });
}
