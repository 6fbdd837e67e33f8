import { avatarReceiptKey } from "@/core/storage/accountKeys";
import { storedRecord } from "@/core/storage/storedRecord";
import { avatarReceipt } from "./avatarRecords";

/** The one save of an account's picture whose end is not known yet. */
export const storedAvatarReceipt = (accountId: string) =>
  storedRecord(avatarReceiptKey(accountId), (value) => avatarReceipt(value, accountId), {
    name: "头像保存回执",
    unsaved: "头像保存回执尚未保存，请重试",
  });
