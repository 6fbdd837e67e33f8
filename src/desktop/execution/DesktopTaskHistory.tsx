/*
 * Lists the tasks already submitted, a page at a time, and opens a selected one in the task panel,
 * either below the list or on a page of its own. The history flow holds the entries, the page
 * number and the selection, and the buttons and rows only call it. Each reading that the opened
 * panel makes goes back to the history and on to the control that changes the ceilings.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { StepError } from "@/projects/StepError";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { BudgetChange } from "./BudgetChange";
import { DesktopTaskPanel } from "./DesktopTaskPanel";
import {
  type DesktopTask,
  type DesktopTaskState,
  desktopTaskStateLabels,
  isSpending,
} from "./desktopTask";
import { createTaskHistory, type HistoryPlace } from "./taskHistory";

interface DesktopTaskHistoryProps extends HistoryPlace {
  flat?: boolean;
  /** An opened task has a page of its own. */
  separateDetails?: boolean;
}

/** Earlier tasks. Here they are looked at, stopped and given other ceilings, never started. */
export function DesktopTaskHistory(props: DesktopTaskHistoryProps) {
  // The remaining `place` makes the history flow and is also spread into the opened task, so
  // display props are split off first.
  const { flat = false, separateDetails = false, ...place } = props;
  const history = useFlow(() => createTaskHistory(place));
  const { entries, page, hasMore, selected } = useStore(history.store);
  // Tells an empty answer from one still under way: with no entries, the text says it is reading
  // while busy and that there are no tasks otherwise. It also locks reloading and paging, while
  // rows can still be opened.
  const busy = useStore(history.steps.state, (state) => state.busy);
  const isAnalysis = place.capabilityId === "intelligent_analysis";
  // Built once and placed in one of two spots further down, depending on `separateDetails`. The
  // key makes React mount a new panel when a task of another plan is selected, so the flow and the
  // local state of the earlier one are not carried over.
  const panel = selected && (
    <OpenedTask
      key={selected.draftRequestId}
      {...place}
      flat={flat}
      entry={selected}
      onRead={history.update}
    />
  );
  const kind = isAnalysis ? "解析" : "成片";
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="section">{isAnalysis ? "全部解析" : "任务记录"}</Text>
        <Button
          kind="link"
          title="读取任务记录"
          disabled={busy}
          onPress={() => history.load(page)}
        />
      </View>
      <StepError steps={history.steps} />
      {entries.length === 0 && (
        <Text kind="small" tone="muted">
          {busy ? "正在读取…" : `当前团队暂无本人已提交的${kind}任务。`}
        </Text>
      )}
      {entries.length > 0 && (
        <Group>
          {entries.map((entry) => (
            <Row
              key={entry.requestId}
              title={entry.job?.title ?? `${kind}原任务`}
              note={`${desktopTaskStateLabels[entry.status]} · 点开核对`}
              onPress={() => history.select(entry)}
            />
          ))}
        </Group>
      )}
      {(page > 1 || hasMore) && (
        <View style={styles.heading}>
          <Button
            kind="link"
            title="上一页"
            disabled={busy || page === 1}
            onPress={() => history.load(page - 1)}
          />
          <Text kind="small">第 {page} 页</Text>
          <Button
            kind="link"
            title="下一页"
            disabled={busy || !hasMore}
            onPress={() => history.load(page + 1)}
          />
        </View>
      )}
      {selected && !separateDetails && <Arrival key={selected.requestId}>{panel}</Arrival>}
      {selected && separateDetails && (
        <PageOverlay
          visible
          title={selected.job?.title ?? `${kind}原任务`}
          backLabel={`返回${kind}记录`}
          onBack={() => history.select()}
        >
          <View style={styles.opened}>{panel}</View>
        </PageOverlay>
      )}
    </View>
  );
}

interface OpenedTaskProps extends HistoryPlace {
  /**
   * Names just the fields that are read here, so whatever the history has selected fits if it has
   * these three.
   */
  entry: { draftRequestId: string; budgetId: string; status: DesktopTaskState };
  flat: boolean;
  /** The task was read again. */
  onRead(task: DesktopTask): void;
}

function OpenedTask({ entry, flat, onRead, ...place }: OpenedTaskProps) {
  const { draftRequestId, budgetId, status } = entry;
  // Stays undefined until the panel first reports a reading, so `BudgetChange` can be on screen
  // before it is given a task.
  const [task, setTask] = useState<DesktopTask>();
  return (
    <View style={styles.column}>
      <DesktopTaskPanel
        {...place}
        flat={flat}
        draftRequestId={draftRequestId}
        budgetId={budgetId}
        canStart={false}
        onBudgetStopped={() => {}}
        onTaskChanged={(fresh) => {
          // The history has to hear of it as well: whether `BudgetChange` is shown follows from
          // the entry's status, not from the copy kept in this component.
          onRead(fresh);
          setTask(fresh);
        }}
      />
      {isSpending(status) && (
        <BudgetChange {...place} draftRequestId={draftRequestId} task={task} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.large },
  opened: { paddingHorizontal: 12 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
