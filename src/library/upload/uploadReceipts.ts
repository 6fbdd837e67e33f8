import { createStore, type StoreApi } from "zustand/vanilla";
import { uploadReceiptKey } from "@/core/media/nativeCache";
import { storedRecord } from "@/core/storage/storedRecord";
import { readUploadReceipts, type UploadReceipt } from "./uploadReceipt";

interface UploadReceiptState {
  /** The stored list was read; without that no upload may begin. */
  isReady: boolean;
  /** The oldest first. */
  receipts: UploadReceipt[];
}

export interface UploadReceipts {
  store: StoreApi<UploadReceiptState>;
  /** Gives what to tell the user when the list had to begin anew, else nothing. */
  read(): Promise<string>;
  /** `admit` sees the stored receipts, and throws to keep the new one out. */
  add(receipt: UploadReceipt, admit: (receipts: UploadReceipt[]) => void): Promise<void>;
  /** Puts a receipt in the place of the one with its request id. */
  replace(receipt: UploadReceipt): Promise<void>;
  remove(requestId: string): Promise<void>;
}

const lists = new Map<string, UploadReceipts>();

/** The unfinished uploads into a team's library, the same for every screen that is open. */
export function uploadReceiptsOf(accountId: string, teamId: number): UploadReceipts {
  const key = uploadReceiptKey(accountId, teamId);
  const list = lists.get(key) ?? createUploadReceipts(key, teamId);
  lists.set(key, list);
  return list;
}

function createUploadReceipts(key: string, teamId: number): UploadReceipts {
  const store = createStore<UploadReceiptState>(() => ({ isReady: false, receipts: [] }));
  const list = storedRecord(key, (value) => readUploadReceipts(value, teamId), {
    name: "上传回执",
    unsaved: "上传回执尚未保存，请重试",
  });

  async function read(): Promise<string> {
    try {
      const { record: receipts = [], notice } = await list.readOrSetAside();
      store.setState({ receipts, isReady: true });
      return notice;
    } catch {
      store.setState({ isReady: false });
      throw new Error("上传回执读取失败，已暂停上传以保护原记录");
    }
  }

  /** Every change starts from what is stored, so that none undoes another. */
  async function change(edit: (receipts: UploadReceipt[]) => UploadReceipt[]) {
    try {
      await list.change((receipts = []) => edit(receipts));
    } finally {
      // A write that is said to have failed may still have been done.
      await read();
    }
  }

  return {
    store,
    read,
    add: (receipt, admit) =>
      change((receipts) => {
        admit(receipts);
        return [...receipts, receipt];
      }),
    replace: (receipt) =>
      change((receipts) =>
        receipts.map((other) => (other.requestId === receipt.requestId ? receipt : other)),
      ),
    remove: (requestId) =>
      change((receipts) => receipts.filter((other) => other.requestId !== requestId)),
  };
}
