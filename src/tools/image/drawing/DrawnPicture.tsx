/*
 * Decides what stands in the picture's place from the task's status and its archive. Without a
 * task, or before completion, it is a placeholder; after completion it is the saved file, or the
 * original picture with a way to retry while no file exists. A failed or cancelled task leaves the
 * place empty.
 */
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { Picture } from "@/platform/Picture";
import { SavedImage } from "@/tools/SavedImage";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { MakingPicture } from "@/ui/tool/MakingPicture";
import { PictureFrame } from "@/ui/tool/PictureFrame";
import { ToolButton } from "@/ui/tool/ToolButton";
import { useHeld } from "@/ui/tool/toolControls";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio } from "./drawingProfile";

/**
 * Shared by the placeholder and the unsaved picture, so the frame keeps its height from one to the
 * other.
 */
const height = 360;

interface DrawnPictureProps {
  flow: DrawingFlow;
  accountId: string;
}

/** One place for the picture: while it is made, as it was made, and as it was saved. */
export function DrawnPicture({ flow, accountId }: DrawnPictureProps) {
  const task = useStore(flow.store, (state) => state.task);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const ratio = useRatio(flow);
  const { status, archive } = task ?? {};
  if (status === "failed" || status === "cancelled") return null;
  if (status !== "completed") {
    // The placeholder stands still when a step has failed or the task is unconfirmed, so that it
    // doesn't suggest progress.
    const isMoving = !hasFailed && status !== "unconfirmed";
    return <MakingPicture ratio={ratio} height={height} isMoving={isMoving} />;
  }
  if (!archive?.file) return <UnsavedPicture flow={flow} />;
  return (
    <SavedImage
      key={archive.file.id}
      accountId={accountId}
      file={archive.file}
      ratio={ratio}
      original={task?.imageUrl}
    />
  );
}

/**
 * A hook in spite of its short form: it reads the form's proportion, so call it before any early
 * return.
 */
const useRatio = (flow: DrawingFlow): string =>
  drawingRatio(useStore(flow.store, ({ form }) => form.proportionId)).name;

/**
 * Covers a completed task without a saved file.
 */
function UnsavedPicture({ flow }: { flow: DrawingFlow }) {
  const task = useStore(flow.store, (state) => state.task);
  const held = useHeld(flow);
  const ratio = useRatio(flow);
  if (!task) return null;
  const { id, imageUrl, archive } = task;
  // Either status hides the original picture, even if its address is still known; the message
  // below remains.
  const isGone = archive?.status === "removed" || archive?.status === "unavailable";
  // An empty archive message also gets the default text, because of the || operator. The retry
  // button needs a task id, and either no archive at all or one that allows a retry.
  return (
    <View style={styles.column}>
      {imageUrl && !isGone && (
        <PictureFrame ratio={ratio} height={height}>
          <Picture
            address={imageUrl}
            label="原生成图片"
            fit="contain"
            style={styles.picture}
            onError={() => flow.steps.setError(new Error("原图片链接暂时不可读，请核对原任务"))}
          />
        </PictureFrame>
      )}
      <Text style={[sheet.note, styles.note]}>
        {archive?.message || "原图片已生成，正在核对保存结果"}
      </Text>
      {id && (!archive || archive.canRetry) && (
        <ToolButton {...held} title="核对并重试保存" onPress={flow.archive} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  picture: { width: "100%", height: "100%" },
  note: { textAlign: "center" },
});
