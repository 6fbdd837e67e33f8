import { accountTexts } from "@/core/storage/accountStorage";
import { formDrafts } from "@/core/storage/drafts";
import { keepScript, readScripts } from "@/core/storage/scriptDrafts";
import { readOrSetAside } from "@/core/storage/setAside";
import { storeText } from "@/core/storage/storedRecord";
import type { WritingScope } from "./writingRequest";
import { readWritingReceipt, type WritingReceipt, writingDraft } from "./writingTask";

/** What the phone keeps for a writing tool: its form, the last receipt, and the finished texts. */
export function writingStores({ accountId, teamId, profileId }: WritingScope) {
  const team = `${accountId}:${teamId}`;
  const receiptKey = `tarvo.mobile.writing-receipt.v1:${team}:${profileId}`;
  const scriptsKey = `tarvo.mobile.drafts.v2:${team}`;
  const scriptId = ({ requestId }: WritingReceipt) => `writing-${profileId}-${requestId}`;

  return {
    drafts: formDrafts(`tarvo.mobile.writing-form.v1:${team}:${profileId}`, (value) =>
      writingDraft(value, profileId),
    ),

    async readReceipt(): Promise<{ record?: WritingReceipt; notice: string }> {
      const text = await accountTexts.read(receiptKey);
      if (text === null) return { notice: "" };
      const read = (stored: string) => readWritingReceipt(stored, teamId, profileId);
      return readOrSetAside(receiptKey, text, read, "文字回执", accountTexts);
    },

    writeReceipt: (receipt?: WritingReceipt) =>
      receipt
        ? storeText(receiptKey, JSON.stringify(receipt), "原文字回执保存未确认，未发起新调用")
        : accountTexts.remove(receiptKey),

    async hasScript(receipt: WritingReceipt) {
      return (await readScripts(scriptsKey)).some(({ id }) => id === scriptId(receipt));
    },

    keepScript: (receipt: WritingReceipt, title: string, body: string) =>
      keepScript(scriptsKey, { id: scriptId(receipt), title, body }),
  };
}
