/*
 * Shows the task's picture and, between completion and a saved file, a note on the saving with a
 * button to retry it. All of it follows from the task in the flow's store, and a picture that
 * can't be loaded is reported to the flow's steps.
 */
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { TaskPicture } from "@/paid/TaskPicture";
import { useHeld } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio } from "./drawingProfile";

interface DrawnPictureProps {
  flow: DrawingFlow;
  accountId: string;
}

/** The drawing, with what there is to say and do until it is in the library. */
export function DrawnPicture({ flow, accountId }: DrawnPictureProps) {
  const task = useStore(flow.store, (state) => state.task);
  const proportionId = useStore(flow.store, ({ form }) => form.proportionId);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const held = useHeld(flow);
  // Before there is a task all three are undefined, and neither note nor button shows. A completed
  // task without an archive gets both; one whose archive has no file and can't be retried gets the
  // note alone. As soon as the archive has a file, both go.
  const { id, status, archive } = task ?? {};
  return (
    <View style={styles.column}>
      <TaskPicture
        accountId={accountId}
        task={task}
        hasFailed={hasFailed}
        ratio={drawingRatio(proportionId).name}
        label="原生成图片"
        savedLabel="已生成图片"
        onError={() => flow.steps.setError(new Error("原图片链接暂时不可读，请核对原任务"))}
      />
      {status === "completed" && !archive?.file && (
        <>
          <Text style={[sheet.note, styles.note]}>
            {archive?.message || "原图片已生成，正在核对保存结果"}
          </Text>
          {id && (!archive || archive.canRetry) && (
            <Button {...held} title="核对并重试保存" onPress={flow.archive} />
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  note: { textAlign: "center" },
});
