/*
 * Joins a page-by-page list of a tool's texts with the actions on its rows. Replies come through
 * the scope's request, pass a reader from writingTask, and then reach the shared store by way of
 * the paged list. Loading, rereading, hiding and copying all run inside the same steps object.
 */
import { createStore } from "zustand/vanilla";
import { createPagedList, type ListState, unread } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { demandHidden } from "@/paid/taskHistory";
import { clipboard } from "@/platform/clipboard";
import { type WritingScope, writingRequest } from "./writingRequest";
import {
  historyReceipt,
  readWritingHistory,
  readWritingResult,
  type WritingResult,
} from "./writingTask";

interface HistoryState extends ListState<WritingResult> {
  /** The record whose text is on the clipboard. */
  copiedId?: string;
}

/** What was written with a tool, page by page. Each opening of the list is a new one. */
export function createWritingHistory(scope: WritingScope) {
  const { teamId, profileId } = scope;
  const request = writingRequest(scope);
  const steps = createSteps("文字记录读取待核对");
  const store = createStore<HistoryState>(() => unread);
  const list = createPagedList<WritingResult>(
    {
      idOf: ({ requestId }) => requestId,
      async read(page) {
        const { value } = await request.history(page);
        return readWritingHistory(value, teamId, profileId, page);
      },
    },
    store,
  );

  /** Reads a record again. A finished text never becomes another one. */
  const read = (row: WritingResult) =>
    steps.run(async () => {
      const { value } = await request.query(row);
      // No receipt is at hand here, so one is built from the row; the reply is then held to the
      // same request and order.
      const fresh = readWritingResult(value, historyReceipt(row));
      // Rows with another status may gain or change their text. A completed row with "a" that
      // comes back with "b" is refused before the list is touched.
      const isSame = row.status !== "completed" || fresh.content === row.content;
      demand(isSame, "原文字结果发生变化，已保留原记录");
      list.replace(fresh);
    });

  const hideHistory = (requestIds: string[]) =>
    steps.run(async () => {
      // The ids are copied before sorting, so the caller's array keeps its order and the same
      // selection gives the same request however it was picked.
      const { value } = await request.hide([...requestIds].sort());
      demandHidden({ teamId, profileId }, "文字记录删除结果待核对")(value, requestIds);
      list.remove(requestIds);
      await list.renew();
    });

  const copy = ({ requestId, content }: WritingResult) =>
    steps.run(async () => {
      demand(await clipboard.write(content), "复制未完成，请长按文字选择复制");
      // Set after the clipboard has confirmed the write, so a failed copy leaves the earlier mark.
      store.setState({ copiedId: requestId });
    });

  return {
    store,
    steps,
    open: () => steps.run(list.load, true),
    close() {},
    reload: () => steps.run(list.load),
    more: async () => store.getState().hasMore && steps.run(list.more, true),
    read,
    hideHistory,
    copy,
  };
}

export type WritingHistory = ReturnType<typeof createWritingHistory>;
