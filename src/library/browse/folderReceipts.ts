import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, reader, wholeNumber } from "@/core/records";
import { accountStorage } from "@/core/storage/accountStorage";

const unreadable = "原文件夹创建回执无法核验，请保留记录";

const readReceipt = reader(
  v.object({
    parentId: wholeNumber(),
    name: v.pipe(v.string(), v.regex(/\S/)),
    requestId: v.custom<string>(cacheUuid),
  }),
  unreadable,
);

/** A folder that was asked for and that the service has not confirmed yet. */
export type FolderReceipt = ReturnType<typeof readReceipt>;

const folderReceiptKey = (accountId: string, teamId: number, parentId: number) =>
  `tarvo.mobile.folder-receipt.v1:${accountId}:${teamId}:${parentId}`;

/** Each folder keeps the receipt of at most one new folder inside it. */
export function createFolderReceipts(accountId: string, teamId: number, parentId: number) {
  const key = folderReceiptKey(accountId, teamId, parentId);
  return {
    async read(): Promise<FolderReceipt | undefined> {
      const text = await accountStorage.getItem(key);
      if (text === null) return undefined;
      const receipt = readReceipt(JSON.parse(text));
      demand(receipt.parentId === parentId, unreadable);
      return receipt;
    },
    write: (receipt: FolderReceipt) => accountStorage.setItem(key, JSON.stringify(receipt)),
    remove: () => accountStorage.removeItem(key),
  };
}
