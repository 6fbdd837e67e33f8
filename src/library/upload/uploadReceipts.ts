import { createStore, type StoreApi } from "zustand/vanilla";
import { createSerial } from "@/core/flow/serial";
import { uploadReceiptKey } from "@/core/media/nativeCache";
import { accountStorage } from "@/core/storage/accountStorage";
import { readUploadReceipts, type UploadReceipt } from "../cloudRecords";

interface UploadReceiptState {
  /** The stored list could be read; without that no upload may begin. */
  isReady: boolean;
  /** The oldest first. */
  receipts: UploadReceipt[];
}

interface UploadReceipts {
  store: StoreApi<UploadReceiptState>;
  read(): Promise<void>;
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
  const serial = createSerial();

  async function readStored(): Promise<UploadReceipt[]> {
    try {
      return readUploadReceipts(await accountStorage.getItem(key), teamId);
    } catch {
      store.setState({ isReady: false });
      throw new Error("上传回执读取失败，已暂停上传以保护原记录");
    }
  }

  /** Every change starts from what is stored, so that none undoes another. */
  const change = (edit: (receipts: UploadReceipt[]) => UploadReceipt[]) =>
    serial(key, async () => {
      const text = JSON.stringify(edit(await readStored()));
      // A list that could not be read again would bar all further uploads.
      readUploadReceipts(text, teamId);
      try {
        await accountStorage.setItem(key, text);
      } finally {
        // A write that is said to have failed may still have been done.
        store.setState({ receipts: await readStored() });
      }
    });

  return {
    store,
    read: () =>
      serial(key, async () => store.setState({ receipts: await readStored(), isReady: true })),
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
