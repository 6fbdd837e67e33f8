/*
 * Takes the text that is to be spoken, typed, pasted or read from a linked film, and leads on to
 * the choice of a voice. The text lives in the synthesis flow and not here, so this page and the
 * voice sheet work on the same form. Messages of the page and failures of the flow share one
 * error, shown above the main button. The link sheet closes only when the extraction could begin.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ApkTextLinkSheet } from "@/links/ApkTextLinkSheet";
import type { LinkExtractionFlow } from "@/links/linkFlow";
import { BusyLine } from "@/paid/BusyLine";
import { useLocked, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import type { SynthesisFlow } from "../synthesis/synthesisFlow";
import { ScriptField } from "../writing/ScriptField";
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
  // A lock closes the text field and its link button; waiting closes only the main button.
  const isLocked = useLocked(flow);
  const isWaiting = useWaiting(flow);
  // One state for both sheets, so opening one can't leave the other up.
  const [sheet, setSheet] = useState<"link" | "voices">();
  const closeSheet = () => setSheet(undefined);
  const say = (message: string) => flow.steps.setError(new Error(message));

  /** A text can be refused, however it comes in. */
  function write(written: string) {
    try {
      // Throws when the text is refused; caught here, the reason appears in the notice.
      flow.write(written);
    } catch (error) {
      flow.steps.setError(error);
    }
  }

  function chooseVoice() {
    // An existing receipt comes before anything new: the button then opens it, whatever the text
    // is.
    if (isPending) return onOpenReceipt();
    // Spaces and line breaks alone count as no text.
    if (text.trim() === "") return say("请输入内容");
    // Otherwise an earlier refusal, such as that of an empty text, would still stand there after
    // the sheet closes.
    flow.steps.clearError();
    setSheet("voices");
  }

  return (
    <>
      <Page title={title} backLabel="返回全部" onBack={onBack}>
        <View style={styles.column}>
          <ScriptField
            label="配音文本"
            placeholder="请输入或粘贴你要配音的文本"
            text={text}
            longest={longest}
            minHeight={300}
            disabled={isLocked}
            paste={{ title: "粘贴内容" }}
            link={{
              title: "粘贴链接",
              disabled: isLocked,
              // The sheet for a new link opens only if `showPending` gives nothing truthy.
              onPress: () => link.showPending() || setSheet("link"),
            }}
            clearLabel="清空配音文本"
            onText={write}
            say={say}
          />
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
});
