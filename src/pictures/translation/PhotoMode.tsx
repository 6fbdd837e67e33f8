import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { ModelNotice } from "@/paid/ToolNotice";
import { isMoving } from "@/paid/taskStates";
import { useLocked, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Notice } from "@/ui/Notice";
import { caption, veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import type { EditFlow } from "../edits/editFlow";

const icons = {
  snapshot: require("../../../assets/orlim-apk/translate/snapshot.png"),
  gallery: require("../../../assets/orlim-apk/translate/gallery.png"),
};
const flashes = {
  自动: { icon: require("../../../assets/orlim-apk/translate/light_auto.png"), next: "开启" },
  开启: { icon: require("../../../assets/orlim-apk/translate/light_on.png"), next: "关闭" },
  关闭: { icon: require("../../../assets/orlim-apk/translate/light_off.png"), next: "自动" },
} as const;

interface PhotoModeProps {
  flow: EditFlow;
  onRecords(): void;
}

/** A photo of a menu or a sign, and then the same photo in another language. */
export function PhotoMode({ flow, onRecords }: PhotoModeProps) {
  const [flash, setFlash] = useState<keyof typeof flashes>("自动");
  const source = useStore(flow.store, ({ form }) => form.source);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const isWaiting = useWaiting(flow);
  const isLocked = useLocked(flow);

  /** The price follows by itself. What was ordered before has to be left behind first. */
  async function choose(take: () => Promise<boolean>) {
    if (isPending) return onRecords();
    if (await take()) flow.photo.upload(flow.getQuote);
  }

  return (
    <View style={styles.page}>
      <View style={styles.stage}>
        <Shown flow={flow} />
      </View>
      <View style={styles.notice}>
        <Outcome flow={flow} onRecords={onRecords} />
        <ModelNotice flow={flow} noun={flow.tool.noun} />
        {(source || isPicked) && !isPending && (
          <Button kind="main" title="翻译这张照片" disabled={isLocked} onPress={flow.generate} />
        )}
      </View>
      <View style={styles.controls}>
        <IconButton
          picture={flashes[flash].icon}
          label={`切换闪光灯：${flash}`}
          size={28}
          onPress={() => setFlash(flashes[flash].next)}
        />
        <IconButton
          picture={icons.snapshot}
          label="拍照翻译"
          size={76}
          disabled={isWaiting}
          onPress={() => choose(flow.photo.photograph)}
        />
        <IconButton
          picture={icons.gallery}
          label="从相册选择翻译图片"
          size={28}
          disabled={isWaiting}
          onPress={() => choose(flow.photo.choose)}
        />
      </View>
    </View>
  );
}

/** The translated picture once there is one, and the photo until then. */
function Shown({ flow }: { flow: EditFlow }) {
  const { accountId, teamId } = flow;
  const source = useStore(flow.store, ({ form }) => form.source);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const task = useStore(flow.store, (state) => state.task);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const result = task?.archive?.file;
  const isUnderway = !task || isMoving(task) || task.status === "unconfirmed";
  if (result)
    return (
      <CloudImagePreview
        accountId={accountId}
        teamId={teamId}
        fileId={result.id}
        file={result}
        label="翻译结果图片"
        fit="contain"
      />
    );
  return (
    <>
      <ChosenPhoto
        flow={flow}
        file={source}
        label="待翻译图片"
        fit="contain"
        gone={<Text>照片无法读取，请重新拍摄或选择</Text>}
        empty={<Text tone="muted">拍下要翻译的菜单或路标</Text>}
      />
      {isPending && isUnderway && !hasFailed && (
        <View accessibilityLabel="拍照翻译处理中" style={styles.busy}>
          <ActivityIndicator size="large" color={caption.ink} />
        </View>
      )}
    </>
  );
}

/** Without a picture to show, the page says what became of the order. */
function Outcome({ flow, onRecords }: PhotoModeProps) {
  const task = useStore(flow.store, (state) => state.task);
  if (!task || isMoving(task) || task.archive?.file) return null;
  const { status, archive, message } = task;
  const ended = archive?.message || message || "翻译未完成";
  return (
    <Notice
      text={status === "unconfirmed" ? "翻译结果待核对" : ended}
      action={{ title: "查看翻译记录", onPress: onRecords }}
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  stage: { flex: 1, alignItems: "center", justifyContent: "center" },
  busy: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: veils.dark,
  },
  notice: { gap: 10, paddingHorizontal: 12, paddingTop: 10 },
  controls: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 48,
    paddingVertical: 18,
  },
});
