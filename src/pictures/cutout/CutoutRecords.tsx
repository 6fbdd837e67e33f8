import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { MakingPicture } from "@/paid/MakingPicture";
import { PictureFrame } from "@/paid/PictureFrame";
import { RecordsOverlay } from "@/paid/records/RecordsOverlay";
import type { RecordsView } from "@/paid/records/useRecords";
import type { SavedStatus } from "@/paid/saved/savedStates";
import { savedRecordWords } from "@/paid/saved/savedWords";
import { isMoving } from "@/paid/taskStates";
import { useLasting, useWaiting } from "@/paid/toolControls";
import { unsentTitle } from "@/paid/toolWords";
import { UnsentNote } from "@/paid/UnsentNote";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import { Checker } from "../edits/Checker";
import type { CutoutFlow } from "./cutoutFlow";
import type { CutoutTask } from "./cutoutTask";
import { cutoutMode } from "./cutoutTool";

const titles: Record<SavedStatus, string> = {
  processing: "正在抠图",
  save_pending: "透明图片保存待核对",
  awaiting_resume: "原抠图待继续",
  unconfirmed: "原抠图待核对",
  blocked: "原抠图待核对",
  ready: "抠图已完成",
  removed: "原透明图片已移除",
  failed: "抠图未完成",
  cancelled: "原操作已关闭",
};

const words = { ...savedRecordWords("抠图", "抠图"), backLabel: "返回抠图编辑" };

const modeOf = ({ mode }: CutoutTask) => (mode ? cutoutMode(mode).name : "");

interface CutoutRecordsProps {
  flow: CutoutFlow;
  view: RecordsView;
}

/** The photos that were cut out. */
export const CutoutRecords = ({ flow, view }: CutoutRecordsProps) => (
  <RecordsOverlay
    flow={flow}
    words={words}
    view={view}
    describe={(task) => ({
      title: [titles[task.status], modeOf(task)].filter(Boolean).join(" · "),
      note: new Date(task.createdAt).toLocaleString("zh-CN"),
    })}
    cover={({ file }) =>
      file && (
        <CutoutPicture accountId={flow.accountId} file={file} style={{ width: 54, height: 72 }} />
      )
    }
    pending={<Pending flow={flow} />}
    show={(task) => <Card flow={flow} task={task} title={titles[task.status]} />}
  />
);

interface CutoutPictureProps {
  accountId: string;
  file: CloudFile;
  style: StyleProp<ViewStyle>;
}

/** A picture on a ground that shows where it is clear. */
const CutoutPicture = ({ accountId, file, style }: CutoutPictureProps) => (
  <View style={[styles.picture, style]}>
    <Checker />
    <CloudImagePreview
      accountId={accountId}
      teamId={file.workspaceId}
      fileId={file.id}
      file={file}
      label="透明图片"
      showsWaiting
    />
  </View>
);

interface CardProps {
  flow: CutoutFlow;
  /** None before the service was heard. */
  task?: CutoutTask;
  title: string;
  /** What can be done about it. */
  children?: ReactNode;
}

function Card({ flow, task, title, children }: CardProps) {
  const { accountId } = flow;
  const { source = { width: 3, height: 4 }, file, message } = task ?? {};
  const ratio = `${source.width}:${source.height}`;
  const isMade = task !== undefined && isMoving(task);
  return (
    <Group style={styles.card}>
      <View style={styles.texts}>
        <Text kind="title" accessibilityLiveRegion="polite">
          {title}
        </Text>
        {task?.source && <Text kind="note">{modeOf(task)} · 0 普通算力</Text>}
        {!!message && <Text>{message}</Text>}
      </View>
      {isMade && <MakingPicture ratio={ratio} height={360} isMoving />}
      {file && (
        <>
          <PictureFrame ratio={ratio} height={360}>
            <CutoutPicture accountId={accountId} file={file} style={StyleSheet.absoluteFill} />
          </PictureFrame>
          <MediaSaveActions accountId={accountId} file={file} />
        </>
      )}
      {children && <View style={styles.actions}>{children}</View>}
    </Group>
  );
}

/** The request that the page waits for. */
function Pending({ flow }: { flow: CutoutFlow }) {
  const { task, isUnsent } = useStore(flow.store);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const disabled = useWaiting(flow);
  // Mostly the first answer is there before anyone could want something else.
  const isUnheard = useLasting(!task, 5000) || (!task && hasFailed);
  const { status, inFlight } = task ?? {};
  const isResting = status === "awaiting_resume" || status === "blocked";
  const isDone = status === "ready" || status === "removed";
  const canClose = task ? !inFlight && !isMoving(task) : isUnheard;
  const unheard = isUnsent ? unsentTitle : isUnheard ? "原抠图待核对" : "正在核对，请稍候";
  return (
    <Card flow={flow} task={task} title={status ? titles[status] : unheard}>
      {isUnsent && <UnsentNote />}
      {!isDone && <Button title="核对原抠图" disabled={disabled} onPress={flow.query} />}
      {(isResting || isUnheard) && (
        <Button title="继续原抠图" disabled={disabled} onPress={flow.resume} />
      )}
      {canClose && (
        <Button
          kind={isDone ? "main" : "plain"}
          title={isDone ? "继续抠图" : "关闭原抠图操作"}
          disabled={disabled}
          onPress={() => flow.next()}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 14, marginHorizontal: 12, padding: 16 },
  texts: { gap: 6 },
  actions: { gap: 10 },
  picture: { borderRadius: radii.control, overflow: "hidden" },
});
