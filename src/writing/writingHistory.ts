import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { demand, exactly, reader } from "@/core/records";
import { clipboard } from "@/platform/clipboard";
import { type WritingScope, writingRequest } from "./writingRequest";
import {
  historyReceipt,
  readWritingHistory,
  readWritingResult,
  type WritingResult,
} from "./writingTask";

interface HistoryState {
  rows: WritingResult[];
  /** The first page was read. */
  ready: boolean;
  hasMore: boolean;
  /** The record whose text is on the clipboard. */
  copiedId?: string;
}

/** What was written with a tool, page by page. Each opening of the list is a new one. */
export function createWritingHistory(scope: WritingScope) {
  const { teamId, profileId } = scope;
  const request = writingRequest(scope);
  const steps = createSteps("文字记录读取待核对");
  const store = createStore<HistoryState>(() => ({ rows: [], ready: false, hasMore: false }));
  let lastPage = 0;

  async function load(page: number) {
    const { value } = await request.history(page);
    const { items, hasMore } = readWritingHistory(value, teamId, profileId, page);
    const rows = page === 1 ? [] : store.getState().rows;
    const listed = new Set(rows.map(({ requestId }) => requestId));
    const fresh = items.filter(({ requestId }) => !listed.has(requestId));
    store.setState({ rows: [...rows, ...fresh], ready: true, hasMore });
    lastPage = page;
  }

  /** Reads a record again. A finished text never becomes another one. */
  const read = (row: WritingResult) =>
    steps.run(async () => {
      const { value } = await request.query(row);
      const fresh = readWritingResult(value, historyReceipt(row));
      const isSame = row.status !== "completed" || fresh.content === row.content;
      demand(isSame, "原文字结果发生变化，已保留原记录");
      const { rows } = store.getState();
      store.setState({
        rows: rows.map((old) => (old.requestId === row.requestId ? fresh : old)),
      });
    });

  /** Page 1 is read again afterwards, because the later pages have moved up. */
  const hideHistory = (requestIds: string[]) =>
    steps.run(async () => {
      const sorted = [...requestIds].sort();
      const { value } = await request.hide(sorted);
      const hidden = v.object({
        teamId: v.literal(teamId),
        profileId: v.literal(profileId),
        removedFromHistory: v.literal(true),
        requestIds: exactly(sorted),
      });
      reader(hidden, "文字记录删除结果待核对")(value);
      await load(1);
    });

  const copy = ({ requestId, content }: WritingResult) =>
    steps.run(async () => {
      demand(await clipboard.write(content), "复制未完成，请长按文字选择复制");
      store.setState({ copiedId: requestId });
    });

  return {
    store,
    steps,
    open: () => steps.run(() => load(1), true),
    close() {},
    reload: () => steps.run(() => load(1)),
    more: async () => {
      if (store.getState().hasMore) await steps.run(() => load(lastPage + 1), true);
    },
    read,
    hideHistory,
    copy,
  };
}

export type WritingHistory = ReturnType<typeof createWritingHistory>;
