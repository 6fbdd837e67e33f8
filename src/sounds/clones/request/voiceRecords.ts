import { createStore } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import type { Accept } from "@/paid/paidTool";
import { readTaskPage } from "@/paid/taskHistory";
import { sameVoiceTask } from "../records/voiceRequests";
import type { VoiceTask } from "./voiceRequest";
import type { VoiceService } from "./voiceService";

interface Row extends VoiceTask {
  voiceName?: string;
}

interface Request<Task> {
  steps: Steps;
  service: VoiceService;
  store: { getState(): { receipt?: { requestId: string } } };
  accept: Accept<Task>;
}

export interface RecordsState<Task> {
  rows: Task[];
  /** Until then nobody knows whether there are any. */
  isRead: boolean;
  hasMore: boolean;
  /** The one that is looked at. */
  opened?: Task;
}

const pageWords = { otherPage: "声音记录列表无效", repeated: "声音记录列表重复" };

/** The member's earlier requests, page by page, and the one of them that is looked at. */
export function createVoiceRecords<Task extends Row>(
  { steps, service, store, accept }: Request<Task>,
  teamId: number,
  readRow: (record: unknown, requestId?: string) => Task,
) {
  const records = createStore<RecordsState<Task>>(() => ({
    rows: [],
    isRead: false,
    hasMore: false,
  }));
  let lastPage = 0;

  async function load(page: number) {
    const { value } = await service.list(page);
    const { items, hasMore } = readTaskPage(
      value,
      { teamId, page },
      (row) => readRow(row),
      pageWords,
    );
    const rows = page === 1 ? [] : records.getState().rows;
    const listed = new Set(rows.map(({ requestId }) => requestId));
    const fresh = items.filter(({ requestId }) => !listed.has(requestId));
    records.setState({ rows: [...rows, ...fresh], isRead: true, hasMore });
    lastPage = page;
  }

  /** Asks how a request stands now, and shows it. */
  const look = (row: Task) =>
    steps.run(async () => {
      const { requestId, voiceName } = row;
      const { value } = await service.query(row);
      const read = readRow(value, requestId);
      // The voice may have another name by now.
      const fresh = sameVoiceTask(row, voiceName ? { ...read, voiceName } : read);
      if (store.getState().receipt?.requestId === requestId) await accept(value);
      const { rows } = records.getState();
      const renew = (old: Task) => (old.requestId === requestId ? fresh : old);
      records.setState({ rows: rows.map(renew), opened: fresh });
    });

  const leave = () => records.setState({ opened: undefined });

  return {
    records,
    openRecords() {
      leave();
      return steps.run(() => load(1));
    },
    moreRecords: () => steps.run(() => load(lastPage + 1)),
    look,
    leaveRecord: leave,
  };
}
