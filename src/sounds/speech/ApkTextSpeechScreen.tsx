import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { ApkTextLinkSheet } from "@/paid/links/ApkTextLinkSheet";
import type { LinkExtractionFlow } from "@/paid/links/linkFlow";
import { useLocked, useWaiting } from "@/paid/toolControls";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { IconButton } from "@/ui/IconButton";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { Text } from "@/ui/Text";
import type { SynthesisFlow } from "../synthesis/synthesisFlow";
import { TextSpeechConfigSheet } from "./TextSpeechConfigSheet";

interface ApkTextSpeechScreenProps {
  flow: SynthesisFlow;
  /** Reads the words of a film. */
  link: LinkExtractionFlow;
  onBack(): void;
  onOpenReceipt(): void;
}

/** What is to be spoken. */
export function ApkTextSpeechScreen(props: ApkTextSpeechScreenProps) {
  const { flow, link, onBack, onOpenReceipt } = props;
  const { title, longest } = flow.tool;
  const text = useStore(flow.store, ({ form }) => form.text);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isLocked = useLocked(flow);
  const isWaiting = useWaiting(flow);
  const [sheet, setSheet] = useState<"link" | "voices">();
  const closeSheet = () => setSheet(undefined);
  const say = (message: string) => flow.steps.setError(new Error(message));

  /** A text can be refused, however it comes in. */
  function write(written: string) {
    try {
      flow.write(written);
    } catch (error) {
      flow.steps.setError(error);
    }
  }

  const paste = () => clipboard.read().then(write, () => say("请手动粘贴内容"));

  function chooseVoice() {
    if (isPending) return onOpenReceipt();
    if (text.trim() === "") return say("请输入内容");
    flow.steps.clearError();
    setSheet("voices");
  }

  return (
    <>
      <Page title={title} backLabel="返回全部" onBack={onBack}>
        <View style={styles.column}>
          <Group style={styles.card}>
            <Field
              label="配音文本"
              placeholder="请输入或粘贴你要配音的文本"
              value={text}
              maxLength={longest}
              editable={!isLocked}
              multiline
              style={styles.field}
              onChangeText={write}
            />
            <View style={styles.tools}>
              <Button title="粘贴内容" disabled={isLocked} onPress={paste} />
              <Button
                title="粘贴链接"
                disabled={isLocked}
                onPress={() => link.showPending() || setSheet("link")}
              />
              <IconButton
                icon="trash"
                label="清空配音文本"
                disabled={isLocked}
                onPress={() => write("")}
              />
              <Text kind="note" style={styles.count}>
                {text.length}/{longest}
              </Text>
            </View>
          </Group>
          <BusyLine flow={flow} />
          <Notice text={error} />
          <Button kind="main" title="一键配音" disabled={isWaiting} onPress={chooseVoice} />
        </View>
      </Page>
      <ApkTextLinkSheet
        visible={sheet === "link"}
        inputLabel="配音视频链接"
        onClose={closeSheet}
        onExtract={(address) => link.begin(address).then(closeSheet)}
      />
      <TextSpeechConfigSheet flow={flow} visible={sheet === "voices"} onClose={closeSheet} />
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, paddingTop: 12, paddingHorizontal: 16 },
  card: { padding: 12, gap: 12 },
  field: { minHeight: 300, borderWidth: 0, backgroundColor: "transparent" },
  tools: { flexDirection: "row", alignItems: "center", gap: 8 },
  count: { flex: 1, textAlign: "right" },
});
