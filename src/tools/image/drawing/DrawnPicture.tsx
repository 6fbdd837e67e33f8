import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { Picture } from "@/platform/Picture";
import { SavedImage } from "@/tools/SavedImage";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { MakingPicture } from "@/ui/tool/MakingPicture";
import { ToolButton } from "@/ui/tool/ToolButton";
import { useHeld } from "@/ui/tool/toolControls";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio } from "./drawingProfile";

const height = 360;

interface DrawnPictureProps {
  flow: DrawingFlow;
  accountId: string;
}

/** One place for the picture: while it is made, as it was made, and as it was saved. */
export function DrawnPicture({ flow, accountId }: DrawnPictureProps) {
  const task = useStore(flow.store, (state) => state.task);
  const proportionId = useStore(flow.store, ({ form }) => form.proportionId);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  if (task?.status === "failed" || task?.status === "cancelled") return null;
  if (task?.status !== "completed") {
    return (
      <MakingPicture
        ratio={drawingRatio(proportionId).name}
        height={height}
        isMoving={!hasFailed && task?.status !== "unconfirmed"}
      />
    );
  }
  const { archive } = task;
  if (archive?.file) return <SavedImage accountId={accountId} file={archive.file} />;
  return <UnsavedPicture flow={flow} />;
}

function UnsavedPicture({ flow }: { flow: DrawingFlow }) {
  const task = useStore(flow.store, (state) => state.task);
  const held = useHeld(flow);
  if (!task) return null;
  const { id, imageUrl, archive } = task;
  const isGone = archive?.status === "removed" || archive?.status === "unavailable";
  return (
    <View style={styles.column}>
      {imageUrl && !isGone && (
        <Picture
          address={imageUrl}
          label="原生成图片"
          fit="contain"
          style={styles.picture}
          onError={() => flow.steps.setError(new Error("原图片链接暂时不可读，请核对原任务"))}
        />
      )}
      <Text style={sheet.note}>{archive?.message || "原图片已生成，正在核对保存结果"}</Text>
      {id && (!archive || archive.canRetry) && (
        <ToolButton {...held} title="核对并重试保存" onPress={flow.archive} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  picture: { width: "100%", height },
});
