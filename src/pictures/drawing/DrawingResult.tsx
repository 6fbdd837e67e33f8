import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { isFinal } from "@/paid/taskStates";
import { useHeld, useJustSent } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { DrawnPicture } from "./DrawnPicture";
import type { DrawingFlow } from "./drawingFlow";
import type { ImageTask } from "./drawingTask";

const titles = {
  preparing: "正在准备参考图片",
  processing: "图片生成中",
  completed: "生成完成",
  failed: "生成未完成",
  unconfirmed: "原提交结果待核对",
  cancelled: "未提交操作已关闭",
};

function titleOf(task: ImageTask | undefined): string {
  if (!task) return titles.unconfirmed;
  const isUnverified = task.status === "processing" && !task.providerStatusVerified;
  return isUnverified ? "已提交，最新状态待核对" : titles[task.status];
}

interface DrawingResultProps {
  flow: DrawingFlow;
  accountId: string;
}

/** The drawing that was paid for, from its submission to its place in the library. */
export function DrawingResult({ flow, accountId }: DrawingResultProps) {
  const isAnswered = useStore(flow.store, ({ task }) => task !== undefined);
  const isQuiet = useJustSent(flow, isAnswered);
  return (
    <View style={styles.section}>
      <View style={[styles.texts, isQuiet && styles.quiet]}>
        <ResultTexts flow={flow} />
      </View>
      <DrawnPicture flow={flow} accountId={accountId} />
      <View style={[styles.actions, isQuiet && styles.quiet]}>
        <ResultActions flow={flow} />
      </View>
    </View>
  );
}

function ResultTexts({ flow }: { flow: DrawingFlow }) {
  const requestId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  const task = useStore(flow.store, (state) => state.task);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const { input, message } = task ?? {};
  return (
    <>
      <Text accessibilityRole="header" accessibilityLiveRegion="polite" style={styles.title}>
        {titleOf(task)}
      </Text>
      {(!task || hasFailed) && (
        <Text selectable style={sheet.note}>
          请求编号 {requestId}
        </Text>
      )}
      {input && (
        <>
          <Text numberOfLines={5} style={sheet.body}>
            {input.prompt}
          </Text>
          <Text style={sheet.note}>
            {input.style.name} · {input.aspect_ratio}
          </Text>
        </>
      )}
      {!!message && <Text style={sheet.body}>{message}</Text>}
    </>
  );
}

function ResultActions({ flow }: { flow: DrawingFlow }) {
  const receipt = useStore(flow.store, (state) => state.receipt);
  const task = useStore(flow.store, (state) => state.task);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const missing = useStore(flow.view, (view) => view.missing);
  const held = useHeld(flow);
  if (!receipt) return null;
  const isOver = task !== undefined && isFinal(task);
  const isPreparing = task?.status === "preparing";
  const mayBeginAnew = !hasFailed && isPreparing && task.canCancel;
  return (
    <>
      <Button
        {...held}
        kind={isOver ? "link" : "plain"}
        title="核对原图片任务"
        onPress={flow.query}
      />
      {!receipt.id && (missing === receipt.requestId || mayBeginAnew) && (
        <Button
          {...held}
          title={isPreparing ? "按原编号继续准备" : "按原编号重新提交"}
          onPress={flow.retrySubmit}
        />
      )}
      {(!task || task.canCancel) && (
        <Button {...held} title="关闭未提交操作" onPress={flow.cancel} />
      )}
      {task?.notSubmitted && (
        <Text style={[sheet.note, styles.centred]}>此操作未提交生成，也没有扣除算力。</Text>
      )}
      {task?.status === "unconfirmed" && (
        <Text style={[sheet.note, styles.centred]}>
          保留原编号核对受理结果，未重新生成或再次扣费。
        </Text>
      )}
      {isOver && <Button {...held} kind="main" title="继续创作" onPress={flow.next} />}
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: 14, paddingHorizontal: 16 },
  title: { color: orlim.ink, fontSize: 20, fontWeight: "600" },
  texts: { gap: 8 },
  quiet: { opacity: 0 },
  actions: { gap: 10 },
  centred: { textAlign: "center" },
});
