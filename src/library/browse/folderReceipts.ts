import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { type RecordOf, reader, wholeNumber } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";

const receiptOf = (parentId: number) =>
  reader(
    v.object({
      parentId: v.pipe(wholeNumber(), v.value(parentId)),
      name: v.pipe(v.string(), v.regex(/\S/)),
      requestId: v.custom<string>(cacheUuid),
    }),
    "原文件夹创建回执无法核验，请保留记录",
  );

/** A folder that was asked for and that the service has not confirmed yet. */
export type FolderReceipt = RecordOf<ReturnType<typeof receiptOf>>;

/** Each folder keeps the receipt of at most one new folder inside it. */
export const folderReceipt = (accountId: string, teamId: number, parentId: number) =>
  storedRecord(
    `tarvo.mobile.folder-receipt.v1:${accountId}:${teamId}:${parentId}`,
    receiptOf(parentId),
    { name: "文件夹创建回执", unsaved: "文件夹创建回执尚未保存，请重试" },
  );
