import type { ReactNode } from "react";
import { useStore } from "zustand";
import { PendingCard, type PendingFlow } from "../PendingCard";
import { type ShownTask, TaskCard, timeOf } from "../TaskCard";
import type { TaskState } from "../taskStates";
import type { Readable } from "../toolControls";
import type { RecordWords, TaskWords } from "../toolWords";
import type { ListedTask, RowWords } from "./RecordList";
import { type RecordsFlow, RecordsOverlay } from "./RecordsOverlay";
import type { RecordsView } from "./useRecords";

type Shown = ShownTask & ListedTask;

interface OrderingFlow<Task> extends Omit<PendingFlow, "store">, RecordsFlow<Task> {
  store: Readable<{
    receipt?: { requestId: string; id?: string };
    task?: Task;
    isUnsent: boolean;
  }>;
  queryHistory(task: Task, archive?: boolean): unknown;
}

interface TaskRecordsProps<Task> {
  flow: OrderingFlow<Task>;
  words: RecordWords;
  taskWords: TaskWords;
  view: RecordsView;
  /** What was made, also before the service has said so. */
  nameOf(task?: Task): string;
  /** What came of it, or stands in its place. */
  show(task?: Task): ReactNode;
  /** What a row says of itself. */
  describe?(task: Task): RowWords;
}

const outcomes: Partial<Record<TaskState["status"], string>> = {
  completed: "已完成",
  failed: "未完成",
  cancelled: "已关闭",
};

/** What has become of an earlier task. */
export const outcomeOf = ({ status }: Pick<TaskState, "status">) => outcomes[status] ?? "待核对";

/** The records of a tool whose tasks are shown by the common cards. */
export function TaskRecords<Task extends Shown>(props: TaskRecordsProps<Task>) {
  const { flow, words, taskWords, view, nameOf, show } = props;
  const pending = useStore(flow.store, ({ task }) => task);
  const describe = (task: Task) => ({
    title: nameOf(task),
    note: `${timeOf(task)} · ${outcomeOf(task)}`,
  });
  return (
    <RecordsOverlay<Task>
      flow={flow}
      words={words}
      view={view}
      titleOf={nameOf}
      describe={props.describe ?? describe}
      pending={
        <PendingCard flow={flow} words={taskWords} name={nameOf(pending)} result={show(pending)} />
      }
      show={(task) => (
        <TaskCard
          flow={flow}
          words={{ ...taskWords, query: taskWords.queryRecord ?? taskWords.query }}
          task={task}
          name={nameOf(task)}
          result={show(task)}
          onQuery={() => flow.queryHistory(task)}
          onArchive={() => flow.queryHistory(task, true)}
        />
      )}
    />
  );
}
