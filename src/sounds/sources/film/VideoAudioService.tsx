import { ActivityIndicator, ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { DirectUpload } from "@/library/upload/DirectUpload";
import { BusyLine } from "@/paid/BusyLine";
import { FinishedMedia } from "@/paid/FinishedMedia";
import { useLasting, useWaiting } from "@/paid/toolControls";
import { ActionButtons } from "@/ui/ActionButtons";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import type { SelectSound } from "../soundPlace";
import { isOver, type VideoAudioFlow } from "./videoAudioFlow";
import type { VideoAudioStatus } from "./videoAudioTask";

interface VideoAudioServiceProps {
  flow: VideoAudioFlow;
  onSelect: SelectSound;
}

const titles: Record<VideoAudioStatus, string> = {
  processing: "正在提取完整音轨",
  save_pending: "原音频保存待核对",
  ready: "完整音频已保存",
  failed: "取音频未完成",
  blocked: "原取音频待继续",
  cancelled: "原操作已关闭",
  removed: "原音频已移除",
};

/** Comes up to choose a film, and with the sound that was taken out of it. */
export function VideoAudioService({ flow, onSelect }: VideoAudioServiceProps) {
  const { accountId, teamId, entry, leave } = flow;
  const shown = useStore(flow.store, (state) => state.shown);
  return (
    <>
      <VoiceSheet
        visible={shown === "picker"}
        title="选择视频文件"
        backLabel="返回音频来源"
        onClose={leave}
      >
        {shown === "picker" && (
          <DirectUpload
            accountId={accountId}
            teamId={teamId}
            entry={entry}
            onPickerCancelled={leave}
            onSelect={flow.take}
          />
        )}
      </VoiceSheet>
      <Sheet
        name={shown === "result" ? shown : undefined}
        closeLabel="收起取音频结果"
        onClose={leave}
      >
        <ScrollView style={styles.scroller} contentContainerStyle={styles.column}>
          <Outcome flow={flow} />
          <Actions flow={flow} onSelect={onSelect} />
          <Button kind="link" title="返回原音频来源" onPress={leave} />
        </ScrollView>
      </Sheet>
    </>
  );
}

function Outcome({ flow }: { flow: VideoAudioFlow }) {
  const { receipt, task } = useStore(flow.store);
  const isWaiting = useWaiting(flow);
  const { muted } = useTheme();
  const asked = isWaiting ? "正在核对，请稍候" : "原视频取音频结果待核对";
  const isMoving = task?.status === "processing" || task?.status === "save_pending";
  return (
    <View style={styles.outcome}>
      <Text kind="section">提取音频</Text>
      <BusyLine flow={flow} />
      {receipt && (
        <>
          <Text kind="note" numberOfLines={2}>
            {receipt.file.name}
          </Text>
          <View style={styles.status}>
            {isMoving && <ActivityIndicator size="small" color={muted} />}
            <Text kind="entry" accessibilityLiveRegion="polite">
              {task ? titles[task.status] : asked}
            </Text>
          </View>
        </>
      )}
      {!!task?.message && <Text kind="small">{task.message}</Text>}
      {task?.sound && <Text kind="small">完整音轨 {task.sound.duration.toFixed(1)}秒</Text>}
      <Text kind="note">
        保留完整声音，保存兼容数字人的WAV音频；不调用付费模型，不扣普通或AIGC算力。
      </Text>
    </View>
  );
}

/** What can be done about the sound, as it now stands. */
function Actions({ flow, onSelect }: VideoAudioServiceProps) {
  const { receipt, task } = useStore(flow.store);
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  const file = task && "file" in task ? task.file : undefined;
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  // Mostly the first answer is there before anyone could want something else.
  const isSlow = useLasting(receipt !== undefined && !task, 5000);
  const isUnheard = receipt !== undefined && !task && (isSlow || hasFailed);
  const actions = [
    { title: "选择其他视频", run: flow.chooseAnother, on: !receipt || !!file },
    { title: "核对原视频取音频结果", run: flow.query, on: receipt !== undefined && !file },
    {
      title: "继续原视频取音频",
      run: flow.submit,
      on: isUnheard || task?.status === "blocked",
    },
    { title: "关闭未提交的取音频操作", run: flow.finish, on: isUnheard },
    { title: "关闭本次取音频结果", run: flow.finish, on: isOver(task) },
  ];
  return (
    <>
      {file && (
        <>
          <FinishedMedia
            flow={flow}
            file={file}
            title="试听提取的完整音频"
            failure="原完整音轨暂不可播放"
          />
          <Button
            kind="main"
            title="使用此提取音频"
            disabled={disabled}
            onPress={() => flow.use(onSelect)}
          />
        </>
      )}
      <Notice text={error} />
      <ActionButtons actions={actions} disabled={disabled} />
    </>
  );
}

const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 8 },
  outcome: { gap: 6 },
  status: { flexDirection: "row", alignItems: "center", gap: 8 },
});
