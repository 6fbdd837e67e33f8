/*
 * Keeps one store for both the paged list of earlier requests and the record that is opened from
 * it. The paged list fills the rows through `service.list`; `look` asks for one row's present
 * state and writes it back to the list and to `opened`. All calls to the service run through the
 * flow's shared `steps`.
 */
import { createStore } from "zustand/vanilla";
import { createPagedList, type ListState, unread } from "@/core/flow/pagedList";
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

export interface RecordsState<Task> extends ListState<Task> {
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
  const records = createStore<RecordsState<Task>>(() => unread);
  const list = createPagedList<Task>(
    {
      idOf: ({ requestId }) => requestId,
      async read(page) {
        const { value } = await service.list(page);
        // The arrow passes on the row alone, so a further argument could not be mistaken for the
        // expected `requestId`.
        return readTaskPage(value, { teamId, page }, (row) => readRow(row), pageWords);
      },
    },
    records,
  );

  /** Asks how a request stands now, and shows it. */
  const look = (row: Task) =>
    steps.run(async () => {
      const { requestId, voiceName } = row;
      const { value } = await service.query(row);
      const read = readRow(value, requestId);
      // The voice may have another name by now.
      const fresh = sameVoiceTask(row, voiceName ? { ...read, voiceName } : read);
      // The looked-at row may also be the request the flow is waiting for, which then has to learn
      // the same news. It gets the raw reply and does its own reading. If it refuses, the list and
      // `opened` stay as they were.
      if (store.getState().receipt?.requestId === requestId) await accept(value);
      list.replace(fresh);
      records.setState({ opened: fresh });
    });

  const leave = () => records.setState({ opened: undefined });

  return {
    records,
    openRecords() {
      // Closes the opened record before loading, so it doesn't stand over a list that is being
      // read afresh.
      leave();
      return steps.run(list.load);
    },
    moreRecords: () => steps.run(list.more),
    look,
    leaveRecord: leave,
  };
}
