import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Dialog } from "@/ui/overlays/Dialog";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { WritingFlow } from "./writingFlow";

interface LinkSheetProps {
  flow: WritingFlow;
  visible: boolean;
  onClose(): void;
}

const closeLabel = "关闭链接输入";
const longest = 2000;

/** Takes the link of a short video whose words the user wants to work on. */
export function LinkSheet({ flow, visible, onClose }: LinkSheetProps) {
  const { steps } = flow;
  const [link, setLink] = useState("");
  const [isExplaining, setExplaining] = useState(false);
  const error = useStore(steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);

  const paste = () =>
    steps.run(async () => {
      const text = await clipboard.read().catch(() => {
        throw new Error("无法读取剪贴板，请长按输入框粘贴");
      });
      setLink(text.slice(0, longest));
    });

  const read = () =>
    steps.setError(
      new Error(
        link.trim() === ""
          ? "请先输入视频链接地址"
          : "短视频链接的文字提取接口仍在接入，本次未调用模型或扣费；可返回后直接输入已有文案。",
      ),
    );

  function close() {
    steps.clearError();
    onClose();
  }

  return (
    <Sheet name={visible ? "link" : undefined} closeLabel={closeLabel} onClose={close}>
      <View style={styles.column}>
        <View style={styles.heading}>
          <Text kind="section">输入链接</Text>
          <Touch label={closeLabel} style={styles.close} onPress={close}>
            <Text kind="heading" tone="muted">
              ×
            </Text>
          </Touch>
        </View>
        <Text kind="note">请输入独立且完整的视频链接，仅支持抖音、快手的视频链接</Text>
        <Field
          label="视频链接地址"
          placeholder="请输入视频链接地址"
          value={link}
          maxLength={longest}
          multiline
          onChangeText={setLink}
        />
        <Button title="粘贴内容" disabled={isWaiting} onPress={paste} />
        <Touch style={styles.hint} onPress={() => setExplaining(true)}>
          <Text kind="note" tone="link">
            提示：如何获取短视频链接？ 点击查看
          </Text>
        </Touch>
        <Notice text={error} />
        <Button kind="main" title="获取文字内容" onPress={read} />
      </View>
      <Dialog
        visible={isExplaining}
        title="如何获取短视频链接？"
        note="在抖音或快手打开视频，点击分享并复制链接，再粘贴到这里。"
        onClose={() => setExplaining(false)}
      >
        <Button kind="main" title="知道了" onPress={() => setExplaining(false)} />
      </Dialog>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  close: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  hint: { minHeight: 40, justifyContent: "center" },
});
