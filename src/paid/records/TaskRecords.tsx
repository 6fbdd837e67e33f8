import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { PendingCard, type PendingFlow } from "../PendingCard";
import { type ShownTask, TaskCard, timeOf } from "../TaskCard";
import type { TaskState } from "../taskStates";
import { type Readable, useWaiting } from "../toolControls";
import type { RecordWords, TaskWords } from "../toolWords";
import { HideBar, type HidingFlow } from "./HideBar";
import { type ListedFlow, type ListedTask, RecordList } from "./RecordList";
import { type RecordsView, useFreshRows } from "./useRecords";

type Shown = ShownTask & ListedTask;

interface RecordsFlow<Task> extends Omit<PendingFlow, "store">, HidingFlow {
  store: Readable<{
    receipt?: { requestId: string; id?: string };
    task?: Task;
    isUnsent: boolean;
  }>;
  history: ListedFlow<Task>["history"];
  refreshHistory(): unknown;
  moreHistory(): unknown;
  queryHistory(task: Task, archive?: boolean): unknown;
}

interface TaskRecordsProps<Task> {
  flow: RecordsFlow<Task>;
  words: RecordWords;
  taskWords: TaskWords;
  view: RecordsView;
  /** What was made, also before the service has said so. */
  nameOf(task?: Task): string;
  /** What came of it, or stands in its place. */
  show(task?: Task): ReactNode;
  /** What a row says of itself. */
  describe?(task: Task): { title: string; note: string };
}

const outcomes: Partial<Record<TaskState["status"], string>> = {
  completed: "已完成",
  failed: "未完成",
  cancelled: "已关闭",
};

/** What was made with a tool: opened one by one, or chosen to be hidden. */
export function TaskRecords<Task extends Shown>(props: TaskRecordsProps<Task>) {
  const { flow, words, taskWords, view, nameOf, show } = props;
  const [openedId, setOpened] = useState<string>();
  const [chosen, choose] = useState<string[]>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const pending = useStore(flow.store, ({ task }) => task);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  useFreshRows(flow, view.isShown);

  const describe = (task: Task) => ({
    title: nameOf(task),
    note: `${timeOf(task)} · ${outcomes[task.status] ?? "待核对"}`,
  });

  const back = () => setOpened(undefined);
  function close() {
    back();
    choose(undefined);
    view.close();
  }

  function press(task: Task) {
    const { requestId } = task;
    if (!chosen) {
      setOpened(requestId);
      flow.queryHistory(task);
    } else if (chosen.includes(requestId)) choose(chosen.filter((id) => id !== requestId));
    else choose([...chosen, requestId]);
  }

  return (
    <PageOverlay
      visible={view.isShown}
      title={opened ? nameOf(opened) : words.title}
      backLabel={opened ? words.back : words.backLabel}
      onBack={opened ? back : close}
      corner={
        !opened && (
          <HeaderButton
            title={chosen ? "× 取消" : "♢ 管理"}
            label={chosen ? "取消管理" : words.manage}
            disabled={isWaiting}
            onPress={() => choose(chosen ? undefined : [])}
          />
        )
      }
      foot={
        <View style={styles.foot}>
          <Notice text={error} />
          {chosen && (
            <HideBar flow={flow} words={words} chosen={chosen} onDone={() => choose(undefined)} />
          )}
        </View>
      }
    >
      {opened ? (
        <TaskCard
          flow={flow}
          words={taskWords}
          task={opened}
          name={nameOf(opened)}
          result={show(opened)}
          onQuery={() => flow.queryHistory(opened)}
          onArchive={() => flow.queryHistory(opened, true)}
        />
      ) : (
        <>
          <PendingCard
            flow={flow}
            words={taskWords}
            name={nameOf(pending)}
            result={show(pending)}
          />
          <RecordList
            flow={flow}
            words={words}
            describe={props.describe ?? describe}
            chosen={chosen}
            onPress={press}
          />
        </>
      )}
    </PageOverlay>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 12, marginHorizontal: 12, marginBottom: 12 },
});
