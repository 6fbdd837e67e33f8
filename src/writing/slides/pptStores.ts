import { accountTexts } from "@/core/storage/accountStorage";
import { readVideoDraft, saveVideoDraft } from "@/core/storage/drafts";
import { readOrSetAside } from "@/core/storage/setAside";
import { storedRecord } from "@/core/storage/storedRecord";
import { type PptChatEntry, type PptReceipt, readPptChat, readPptReceipt } from "./pptTask";

export interface PptScope {
  accountId: string;
  teamId: number;
}

/** What the phone keeps of a team's presentations: the finished ones, and the request under way. */
export function pptStores({ accountId, teamId }: PptScope) {
  const chat = storedRecord(`tarvo.mobile.ppt-chat.v1:${accountId}:${teamId}`, readPptChat, {
    name: "PPT对话",
    unsaved: "PPT对话保存尚未确认",
  });
  const receiptKey = `tarvo.mobile.ppt-receipt.v1:${accountId}:${teamId}`;
  /** The receipt as this page knows it. What another has written since is never overwritten. */
  let known: string | null = null;
  /** What was to be written last: a write that failed may have happened all the same. */
  let tried: string | undefined;

  async function readReceipt(): Promise<{ receipt?: PptReceipt; notice: string }> {
    known = await readVideoDraft(receiptKey);
    if (!known) return { notice: "" };
    const read = (text: string) => readPptReceipt(text, teamId);
    const { record: receipt, notice } = await readOrSetAside(
      receiptKey,
      known,
      read,
      "PPT回执",
      accountTexts,
    );
    if (notice) known = await readVideoDraft(receiptKey);
    return { receipt, notice };
  }

  /** An empty text stands for none. */
  async function writeReceipt(receipt?: PptReceipt) {
    const text = receipt ? JSON.stringify(receipt) : "";
    if ((await readVideoDraft(receiptKey)) === tried) known = tried;
    tried = text;
    await saveVideoDraft(receiptKey, text, known);
    known = text;
  }

  return {
    async read() {
      const { record: entries = [], notice } = await chat.readOrSetAside();
      const { receipt, notice: other } = await readReceipt();
      return { chat: entries, receipt, notice: notice || other };
    },
    writeReceipt,
    saveChat: (entries: PptChatEntry[]) => chat.write(entries),
  };
}
