import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { demand, reader } from "@/core/records";
import type { RelayPlace } from "@/desktop/relay/relayRecords";
import { matrixCalls } from "./matrixCalls";
import { type MatrixTask, matrixLatestTask, readMatrixTask } from "./matrixTask";

/** What the team has published before, with one of them opened. */
export function createMatrixHistory(place: RelayPlace) {
  const { teamId } = place;
  const calls = matrixCalls(place);
  const steps = createSteps("发布记录待核对");
  const opened = createStore<{ task?: MatrixTask }>(() => ({}));

  const list = createPagedList<MatrixTask>({
    idOf: ({ requestId }) => requestId,
    merge: matrixLatestTask,
    async read(page) {
      const { value } = await calls.list(page);
      const { items, hasMore } = reader(
        v.object({
          teamId: v.literal(teamId),
          page: v.literal(page),
          items: v.array(v.unknown()),
          hasMore: v.boolean(),
        }),
        "发布记录不属于当前团队",
      )(value);
      return { items: items.map((item) => readMatrixTask(item, teamId)), hasMore };
    },
  });

  function show(fresh: MatrixTask) {
    opened.setState(({ task }) => ({ task: matrixLatestTask(task, fresh) }));
    list.replace(fresh);
  }

  /** One that was stopped before it began has no configuration to compare. */
  const take = (known: MatrixTask, value: unknown) => {
    const task = readMatrixTask(value, teamId, known.notSubmitted ? undefined : known);
    const isSame =
      task.requestId === known.requestId && task.draftRequestId === known.draftRequestId;
    demand(isSame, "发布记录编号不一致");
    show(task);
  };

  return {
    list: list.store,
    opened,
    steps,
    open: () => steps.run(() => list.load(), true),
    close: list.leave,
    reload: () => steps.run(() => list.load()),
    more: () => steps.run(() => list.more()),
    read: (task: MatrixTask) =>
      steps.run(async () => take(task, (await calls.read(task.requestId)).value)),
    stop: (task: MatrixTask) => steps.run(async () => take(task, (await calls.cancel(task)).value)),
    show,
    /** Back to the list; false when it is there already. */
    back(): boolean {
      const isOpen = opened.getState().task !== undefined;
      opened.setState({ task: undefined });
      steps.clearError();
      return isOpen;
    },
  };
}

export type MatrixHistoryFlow = ReturnType<typeof createMatrixHistory>;
