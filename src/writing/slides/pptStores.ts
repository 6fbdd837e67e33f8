import { createOwnWriter, storedRecord } from "@/core/storage/storedRecord";
import { demandRoom, type PptChatEntry, readPptChat, readPptReceipt } from "./pptTask";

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
  const receipt = storedRecord(
    `tarvo.mobile.ppt-receipt.v1:${accountId}:${teamId}`,
    (value) => readPptReceipt(JSON.stringify(value), teamId),
    { name: "PPT回执", unsaved: "视频草稿尚未保存，请核对后重试" },
  );

  return {
    async read() {
      const { record: entries = [], notice } = await chat.readOrSetAside();
      const { record, notice: other } = await receipt.readOrSetAside();
      return { chat: entries, receipt: record, notice: notice || other };
    },
    writeReceipt: createOwnWriter(receipt, (stored) => stored?.requestId),
    /** Gives the chat as it is then: another window may have added to it. */
    addToChat: (entry: PptChatEntry) =>
      chat.change((entries = []) => {
        const others = entries.filter(({ requestId }) => requestId !== entry.requestId);
        demandRoom(others);
        return [...others, entry];
      }),
    clearChat: () => chat.write([]),
  };
}
