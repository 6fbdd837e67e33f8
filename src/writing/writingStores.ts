/*
 * Gathers the phone's storage for one writing tool. Drafts and the receipt are kept under keys
 * made from account, team and tool, and what is read back goes through the readers of writingTask.
 * Finished texts go to the script store under an id taken from their receipt.
 */
import { formDrafts } from "@/core/storage/drafts";
import { keepScript, readScripts } from "@/core/storage/scriptDrafts";
import { createOwnWriter, storedRecord } from "@/core/storage/storedRecord";
import type { WritingScope } from "./writingRequest";
import { readWritingReceipt, type WritingReceipt, writingDraft } from "./writingTask";

/** What the phone keeps for a writing tool: its form, the last receipt, and the finished texts. */
export function writingStores(scope: WritingScope) {
  const { accountId, teamId, profileId } = scope;
  const team = `${accountId}:${teamId}`;
  // Built from the receipt alone: tool 140 and request "r1" give "writing-140-r1" each time.
  // hasScript finds a kept text by this same id, so changing the format would hide the texts
  // already kept.
  const scriptId = ({ requestId }: WritingReceipt) => `writing-${profileId}-${requestId}`;
  const receipt = storedRecord(
    `tarvo.mobile.writing-receipt.v1:${team}:${profileId}`,
    (value) => readWritingReceipt(JSON.stringify(value), teamId, profileId),
    { name: "文字回执", unsaved: "原文字回执保存未确认，未发起新调用" },
  );

  return {
    drafts: formDrafts(`tarvo.mobile.writing-form.v1:${team}:${profileId}`, (value) =>
      writingDraft(value, profileId),
    ),

    readReceipt: receipt.readOrSetAside,
    writeReceipt: createOwnWriter(receipt, (stored) => stored?.requestId),

    async hasScript(receipt: WritingReceipt) {
      return (await readScripts(scope)).some(({ id }) => id === scriptId(receipt));
    },

    keepScript: (receipt: WritingReceipt, title: string, body: string) =>
      keepScript(scope, { id: scriptId(receipt), title, body }),
  };
}
