import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { errorText } from "@/core/errorText";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { SheetHead } from "@/ui/overlays/SheetHead";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { ApkLinkHelp } from "./ApkLinkHelp";

interface ApkTextLinkSheetProps {
  visible: boolean;
  title?: string;
  inputLabel?: string;
  maxLength?: number;
  /** Of the button that begins. */
  action?: string;
  /** Shows how to come by a link. */
  Help?: typeof ApkLinkHelp;
  onClose(): void;
  /** Begins to read the film; its failure is shown here. */
  onExtract?(link: string): Promise<unknown>;
}

/** Takes the link of a short film whose words or sound the user wants to work on. */
export const ApkTextLinkSheet = ({ visible, ...props }: ApkTextLinkSheetProps) => (
  <Sheet name={visible ? "link" : undefined} closeLabel="关闭文案链接" onClose={props.onClose}>
    <LinkForm {...props} />
  </Sheet>
);

/** Other apps share a link amid words. Nobody has to cut it out. */
function linkIn(text: string): string {
  const [link, ...others] = text.match(/https:\/\/[!-~]+/g) ?? [];
  return link && others.length === 0 ? link : text;
}

function LinkForm(props: Omit<ApkTextLinkSheetProps, "visible">) {
  const { title = "输入链接", inputLabel = "故事视频链接", action = "获取文字内容" } = props;
  const { maxLength, Help = ApkLinkHelp, onClose, onExtract } = props;
  const [link, setLink] = useState("");
  const [error, setError] = useState("");
  const [isRunning, setRunning] = useState(false);
  const [isHelping, setHelping] = useState(false);

  async function paste() {
    try {
      setLink((await clipboard.read()).slice(0, maxLength));
      setError("");
    } catch {
      setError("请手动粘贴内容");
    }
  }

  async function extract() {
    if (!onExtract) {
      const isBlank = link.trim() === "";
      return setError(isBlank ? "请输入视频链接地址" : "当前文案提取服务暂不可用，请稍后再试");
    }
    setRunning(true);
    setError("");
    await onExtract(linkIn(link)).catch((failure) =>
      setError(errorText(failure, "原链接结果待核对")),
    );
    setRunning(false);
  }

  return (
    <View style={styles.column}>
      <SheetHead title={title} closeLabel="关闭链接输入" onClose={onClose} />
      <Text kind="note">请输入独立且完整的视频链接，仅支持抖音、快手的视频链接</Text>
      <Field
        label={inputLabel}
        placeholder="请输入视频链接地址"
        value={link}
        maxLength={maxLength}
        editable={!isRunning}
        multiline
        onChangeText={setLink}
      />
      <Button title="粘贴内容" disabled={isRunning} onPress={paste} />
      <Touch label="点击查看获取链接说明" style={styles.hint} onPress={() => setHelping(true)}>
        <Text kind="note">
          提示：如何获取短视频链接？
          <Text kind="note" tone="link">
            点击查看
          </Text>
        </Text>
      </Touch>
      <Notice text={error} />
      <Button
        kind="main"
        title={action}
        disabled={isRunning}
        isAtWork={isRunning}
        onPress={extract}
      />
      <Help visible={isHelping} onBack={() => setHelping(false)} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16 },
  hint: { minHeight: 40, justifyContent: "center" },
});
