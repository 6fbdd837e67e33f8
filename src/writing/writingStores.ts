import { accountStorage } from "@/core/storage/accountStorage";
import { formDrafts } from "@/core/storage/drafts";
import { keepScript, readScriptDrafts } from "@/core/storage/scriptDrafts";
import { sayLater } from "@/core/storage/setAside";
import { storeText } from "@/core/storage/storedRecord";
import { readWritingReceipt, type WritingReceipt, writingDraft } from "./writingRecords";
import type { WritingScope } from "./writingRequest";

/** What the phone keeps for a writing tool: its form, the last receipt, and the finished texts. */
export function writingStores({ accountId, teamId, profileId }: WritingScope) {
  const team = `${accountId}:${teamId}`;
  const receiptKey = `tarvo.mobile.writing-receipt.v1:${team}:${profileId}`;
  const scriptsKey = `tarvo.mobile.drafts.v2:${team}`;
  const scriptId = ({ requestId }: WritingReceipt) => `writing-${profileId}-${requestId}`;

  /** A damaged list must not keep new texts from being saved. */
  async function readScripts() {
    const { drafts, notice } = await readScriptDrafts(scriptsKey);
    if (notice) sayLater(notice);
    return drafts;
  }

  return {
    drafts: formDrafts(`tarvo.mobile.writing-form.v1:${team}:${profileId}`, (value) =>
      writingDraft(value, profileId),
    ),

    async readReceipt() {
      const text = await accountStorage.getItem(receiptKey);
      return text === null ? undefined : readWritingReceipt(text, teamId, profileId);
    },

    saveReceipt: (receipt: WritingReceipt) =>
      storeText(receiptKey, JSON.stringify(receipt), "原文字回执保存未确认，未发起新调用"),

    async hasScript(receipt: WritingReceipt) {
      return (await readScripts()).some(({ id }) => id === scriptId(receipt));
    },

    keepScript: (receipt: WritingReceipt, title: string, body: string) =>
      keepScript(scriptsKey, { id: scriptId(receipt), title, body }),
  };
}
