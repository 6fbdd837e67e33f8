/*
 * Shows the history of films over the page, as a list or with one film opened. The records store
 * says what is visible and the history store holds the rows, while presses go back to the flow,
 * which does the reading. Busy state and errors come from the steps that the history shares with
 * the order, so work on either side disables the rows.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { VideoTask } from "@/films/videoTask";
import { BusyLine } from "@/paid/BusyLine";
import { MoreRows, NoRows } from "@/paid/records/RecordList";
import { timeOf } from "@/paid/TaskCard";
import { useWaiting } from "@/paid/toolControls";
import { Notice } from "@/ui/Notice";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { RecordCover } from "../../page/RecordCover";
import { taskLabel } from "../../page/taskLabel";
import { VideoTaskView } from "../../page/VideoTaskView";
import type { VideoFlow } from "../videoFlow";
import { canRestoreVideoHistory } from "./videoHistory";

/** The films that were made on the page: all of them, or one. */
export function VideoRecords({ flow }: { flow: VideoFlow }) {
  const { isShown, opened } = useStore(flow.records);
  const { rows, isRead, hasMore } = useStore(flow.history);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  // Refreshing clears the list and closes an opened film, so the notice offers it just while the
  // list is showing.
  const refresh = { title: "刷新创作记录", disabled: isWaiting, onPress: flow.refreshHistory };
  // An empty list has two meanings: with hasMore the pages read so far held nothing for this entry
  // and older ones may, so the user is told to go on; otherwise NoRows speaks, guided by isRead.
  return (
    <ListOverlay
      visible={isShown}
      title="视频生成记录"
      backLabel="返回视频生成"
      onBack={flow.back}
      foot={
        <View style={styles.foot}>
          <BusyLine flow={flow} />
          <Notice text={error} action={opened ? undefined : refresh} />
        </View>
      }
      opened={opened && <OpenedRecord flow={flow} task={opened} />}
      entries={rows}
      keyOf={({ requestId }) => requestId}
      show={(task) => (
        <Row
          title={task.input?.prompt ?? "视频生成"}
          note={[timeOf(task), ...(task.status === "failed" ? [task.message] : [])].join("\n")}
          value={taskLabel(task)}
          leading={<RecordCover accountId={flow.accountId} task={task} />}
          disabled={isWaiting}
          onPress={() => flow.openRecord(task)}
        />
      )}
      empty={
        hasMore ? (
          <Notice kind="info" text="已读取的记录中没有当前入口的任务，可继续查看更早记录。" />
        ) : (
          <NoRows flow={flow} isRead={isRead} text="还没有视频生成记录。" />
        )
      }
      end={hasMore ? <MoreRows flow={flow} title="加载更多记录" /> : undefined}
    />
  );
}

/**
 * One opened film with its actions. Querying and archiving go to the history, while onNext leads
 * back to the form through nextVideo.
 */
function OpenedRecord({ flow, task }: { flow: VideoFlow; task: VideoTask }) {
  const { ready, receipt, quote } = useStore(flow.store);
  const origins = useStore(flow.records, (state) => state.origins);
  const error = useStore(flow.steps.state, (state) => state.error);
  // A receipt for another film blocks the way to the next one, since nextVideo would refuse a task
  // that does not belong to the waiting receipt.
  const isFree = !receipt || receipt.requestId === task.requestId;
  const { profileId, initialTemplate } = flow;
  // The store must be ready and no quote open, and the film must suit this profile and template.
  // Otherwise onNext is left undefined.
  const canRestore =
    ready &&
    !quote &&
    isFree &&
    canRestoreVideoHistory(task, profileId, initialTemplate?.id, origins);
  return (
    <VideoTaskView
      accountId={flow.accountId}
      task={task}
      busy={useWaiting(flow)}
      queryUnavailable={error !== ""}
      onQuery={() => flow.queryRecord(task)}
      onArchive={() => flow.archiveRecord(task)}
      onNext={canRestore ? () => flow.nextVideo(task) : undefined}
    />
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, marginHorizontal: 12, marginBottom: 12 },
});
