import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { queryOf } from "@/projects/projectFields";
import type { RelayPlace } from "../relay/relayRecords";
import { type DesktopTask, desktopTaskStates } from "./desktopTask";

export interface HistoryPlace extends RelayPlace {
  /** Without one, the tasks of all tools are listed. */
  capabilityId?: ProjectCapability;
}

const onPage = 20;
const id = v.pipe(v.string(), v.minLength(1));

const pageReader = ({ teamId, capabilityId }: HistoryPlace) => {
  const entry = v.object({
    teamId: v.literal(teamId),
    requestId: id,
    draftRequestId: id,
    budgetId: id,
    status: v.picklist(desktopTaskStates),
    capabilityId: capabilityId ? v.literal(capabilityId) : v.nullish(v.string()),
    job: v.nullish(v.object({ title: v.nullish(v.string()) })),
  });
  return reader(
    v.object({
      teamId: v.literal(teamId),
      items: v.array(entry),
      hasMore: v.optional(v.unknown()),
    }),
    "原任务列表无效",
  );
};
type TaskEntry = ReturnType<ReturnType<typeof pageReader>>["items"][number];

interface HistoryState {
  entries: TaskEntry[];
  page: number;
  hasMore: boolean;
  selected?: TaskEntry;
}

/** The tasks that the user has started in the team, page by page. */
export function createTaskHistory(place: HistoryPlace) {
  const { accountId, teamId, capabilityId } = place;
  const store = createStore<HistoryState>(() => ({ entries: [], page: 1, hasMore: false }));
  const steps = createSteps("原任务列表暂不可用");
  const readPage = pageReader(place);

  const load = (page = 1) =>
    steps.run(async () => {
      const query = queryOf({ teamId, page, size: onPage, capabilityId });
      const { value } = await requestForAccount(accountId, `mobile/desktop/tasks?${query}`);
      const { items, hasMore } = readPage(value);
      store.setState({ entries: items, page, hasMore: hasMore === true });
    });

  return {
    store,
    steps,
    open: () => load(),
    close() {},
    load,
    select: (selected?: TaskEntry) => store.setState({ selected }),
    /** The panel of a task has read it again. */
    update: ({ requestId, status }: DesktopTask) =>
      store.setState(({ entries, selected }) => {
        const isSame = (entry?: TaskEntry) => entry?.requestId === requestId;
        return {
          entries: entries.map((entry) => (isSame(entry) ? { ...entry, status } : entry)),
          selected: selected && isSame(selected) ? { ...selected, status } : selected,
        };
      }),
  };
}
