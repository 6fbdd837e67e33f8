/*
 * Shows the history of films over the page, as a list or as one opened record. The records store
 * decides: once it holds an opened task, that task replaces the rows, and back goes through the
 * flow. Rows, paging and restoring are all requests to the flow; the components keep no state of
 * their own. Errors and progress come from the flow's steps and stand in the foot, below either
 * view.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { timeOf } from "@/paid/TaskCard";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import { canRestoreVideoHistory } from "../history/videoHistory";
import type { VideoTask } from "../protocol/videoTask";
import { RecordCover } from "./RecordCover";
import { taskLabel } from "./taskLabel";
import { VideoTaskView } from "./VideoTaskView";
import type { VideoFlow } from "./videoFlow";

/** The films that were made on the page: all of them, or one. */
export function VideoRecords({ flow }: { flow: VideoFlow }) {
  const { isShown, opened } = useStore(flow.records);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  // Offered beside an error only in the list; an opened record has its own query.
  const refresh = { title: "刷新创作记录", disabled: isWaiting, onPress: flow.refreshHistory };
  return (
    <PageOverlay
      visible={isShown}
      isEntry={opened !== undefined}
      title="视频生成记录"
      backLabel="返回视频生成"
      onBack={flow.back}
      foot={
        <View style={styles.foot}>
          <BusyLine flow={flow} />
          <Notice text={error} action={opened ? undefined : refresh} />
        </View>
      }
    >
      {opened ? <OpenedRecord flow={flow} task={opened} /> : <RecordRows flow={flow} />}
    </PageOverlay>
  );
}

function OpenedRecord({ flow, task }: { flow: VideoFlow; task: VideoTask }) {
  const { ready, receipt, quote } = useStore(flow.store);
  const origins = useStore(flow.records, (state) => state.origins);
  const error = useStore(flow.steps.state, (state) => state.error);
  // A receipt for another film blocks restoring, as the page is still bound to that one. No
  // receipt, or one with this task's requestId, leaves the way free.
  const isFree = !receipt || receipt.requestId === task.requestId;
  const { profileId, initialTemplate } = flow;
  // The store must be ready, with no quote open, and the record must suit this tool and its
  // template. If one condition fails, onNext is undefined.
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

function RecordRows({ flow }: { flow: VideoFlow }) {
  const { rows, page, hasMore } = useStore(flow.records);
  const isWaiting = useWaiting(flow);
  // Page 0 means that nothing has been read yet. No rows after page 1 with hasMore set still shows
  // the list, with a notice and the button for older records; without hasMore it is the empty
  // state.
  if (page === 0 || (rows.length === 0 && !hasMore))
    return <NoRecords flow={flow} isRead={page > 0} />;
  return (
    <View>
      {rows.length === 0 && (
        <Notice kind="info" text="已读取的记录中没有当前入口的任务，可继续查看更早记录。" />
      )}
      {rows.map((task) => (
        <Row
          key={task.requestId}
          title={task.input?.prompt ?? "视频生成"}
          note={[timeOf(task), ...(task.status === "failed" ? [task.message] : [])].join("\n")}
          value={taskLabel(task)}
          leading={<RecordCover accountId={flow.accountId} task={task} />}
          disabled={isWaiting}
          onPress={() => flow.openRecord(task)}
        />
      ))}
      {hasMore && (
        <View style={styles.more}>
          <Button title="加载更多记录" disabled={isWaiting} onPress={flow.moreHistory} />
        </View>
      )}
    </View>
  );
}

/**
 * Has three outcomes: the empty text after a read, a spinner during the first one, and a blank
 * space when nothing was read and nothing runs, as after a failed read, whose error stands in the
 * foot.
 */
function NoRecords({ flow, isRead }: { flow: VideoFlow; isRead: boolean }) {
  const isBusy = useStore(flow.steps.state, ({ busy }) => busy);
  const { muted } = useTheme();
  return (
    <View style={styles.empty}>
      {isRead && <EmptyList text="还没有视频生成记录。" width={76} height={76} />}
      {!isRead && isBusy && <ActivityIndicator color={muted} />}
    </View>
  );
}

/**
 * The minimum height keeps the spinner or the empty text centred in a visible space even where the
 * parent gives no height.
 */
const styles = StyleSheet.create({
  foot: { gap: 8, marginHorizontal: 12, marginBottom: 12 },
  more: { margin: 12 },
  empty: { flex: 1, minHeight: 320, justifyContent: "center" },
});
