import { createSerial } from "@/core/flow/serial";
import { demand } from "@/core/records";
import { accountStorage } from "@/core/storage/accountStorage";

/** The local record of one paid operation. It is there before the operation is sent. */
export interface OperationReceipt {
  requestId: string;
  quoteToken: string;
  /** The service's task, once it has named one. */
  id?: string;
}

type ReceiptReader<Receipt> = (text: string) => Receipt;

const serial = createSerial();

const readVoiceReceipt = (key: string) => serial(key, () => accountStorage.getItem(key));

/** Gives the receipt that is stored afterwards; another operation's receipt is never replaced. */
const createVoiceReceipt = <Receipt extends OperationReceipt>(
  key: string,
  receipt: Receipt,
  read: ReceiptReader<Receipt>,
  label: string,
) =>
  serial(key, async () => {
    const fresh = read(JSON.stringify(receipt));
    const text = await accountStorage.getItem(key);
    if (text === null) {
      await accountStorage.setItem(key, JSON.stringify(fresh));
      return fresh;
    }
    const stored = read(text);
    const isSame = stored.requestId === fresh.requestId && stored.quoteToken === fresh.quoteToken;
    demand(isSame, `已有${label}操作待核对，请重新进入查看原记录`);
    return stored;
  });

/** Notes the task's id once. Gives nothing if the receipt of this request is no longer there. */
const rememberVoiceCall = <Receipt extends OperationReceipt>(
  key: string,
  requestId: string,
  taskId: string | undefined,
  read: ReceiptReader<Receipt>,
  label: string,
) =>
  serial(key, async () => {
    const text = await accountStorage.getItem(key);
    const stored = text === null ? undefined : read(text);
    if (stored?.requestId !== requestId) return undefined;
    if (!taskId || stored.id === taskId) return stored;
    demand(!stored.id, `原${label}提交返回了不同任务`);
    const known = read(JSON.stringify({ ...stored, id: taskId }));
    await accountStorage.setItem(key, JSON.stringify(known));
    return known;
  });

const clearVoiceReceipt = (key: string, requestId: string, label: string) =>
  serial(key, async () => {
    const text = await accountStorage.getItem(key);
    const isOwn = text === null || JSON.parse(text).requestId === requestId;
    demand(isOwn, `${label}回执已经更新，请重新进入核对`);
    await accountStorage.removeItem(key);
  });

/**
 * What is pending on the pages of a tool whose keys begin alike, each with the rest of its key. One that can't be
 * read is theirs to tell.
 */
export async function receiptsUnder<Receipt>(
  prefix: string,
  read: (text: string, page: string) => Receipt,
): Promise<Receipt[]> {
  const keys = (await accountStorage.getAllKeys()).filter((key) => key.startsWith(prefix));
  const entries = await accountStorage.multiGet(keys);
  return entries.flatMap(([key, text]) => {
    try {
      return text === null ? [] : [read(text, key.slice(prefix.length))];
    } catch {
      return [];
    }
  });
}

/** Where a paid task keeps the receipt of its pending operation. */
export interface Receipts<Receipt> {
  read(): Promise<Receipt | undefined>;
  create(receipt: Receipt): Promise<Receipt>;
  /** Notes the task's id. Gives nothing if this receipt is no longer there. */
  remember(receipt: Receipt, taskId?: string): Promise<Receipt | undefined>;
  clear(receipt: Receipt): Promise<void>;
}

export const operationReceipts = <Receipt extends OperationReceipt>(
  key: string,
  label: string,
  read: ReceiptReader<Receipt>,
): Receipts<Receipt> => ({
  async read() {
    const text = await readVoiceReceipt(key);
    return text === null ? undefined : read(text);
  },
  create: (receipt) => createVoiceReceipt(key, receipt, read, label),
  remember: ({ requestId }, taskId) => rememberVoiceCall(key, requestId, taskId, read, label),
  clear: ({ requestId }) => clearVoiceReceipt(key, requestId, label),
});
