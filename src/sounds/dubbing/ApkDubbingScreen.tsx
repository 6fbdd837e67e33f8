/*
 * Draws the page on which a dubbing is put together: the script, the voices and the button that
 * asks for the sound, with sheets for an AI script, a link and the recording notice. Text and
 * speaker come from the service's form, or from state kept here when there is no service. Actions
 * go to the service, and several of those it lacks end in a message instead. Quotes and results
 * are left to whoever passes the service in.
 */
import { type ReactNode, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { ApkTextLinkSheet } from "@/links/ApkTextLinkSheet";
import { useNativeAudition } from "@/paid/voices/useNativeAudition";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { SheetHead } from "@/ui/overlays/SheetHead";
import { Page } from "@/ui/Page";
import { Section } from "@/ui/Section";
import { ScriptEditor } from "../writing/ScriptEditor";
import { useWritingWish, WritingWish } from "../writing/WritingWish";
import { AnchorVoices } from "./AnchorVoices";
import { CloneNotice } from "./CloneNotice";
import type { DubbingPageService } from "./dubbingPageService";
import { defaultDubbingConfig } from "./dubbingTool";
import { OwnVoices } from "./OwnVoices";

interface ApkDubbingScreenProps {
  /** Whether the user's own voices speak, and not the anchors. */
  clone: boolean;
  /** Without it the page is a form that leads nowhere yet. */
  service?: DubbingPageService;
  onBack(): void;
}

const titles = { writing: "AI创作文案", notice: "声音复刻须知" };
const scriptWords = { field: "配音文案", placeholder: "请输入配音文案", clear: "清空配音文案" };

/** What is to be said, and by whom. */
export function ApkDubbingScreen({ clone, service, onBack }: ApkDubbingScreenProps) {
  const [ownText, setOwnText] = useState("");
  const [ownSpeaker, setOwnSpeaker] = useState(defaultDubbingConfig().speakerId);
  // Holds one name, so two sheets can't be open together. The buttons for writing and links ask
  // the service's showWriting or showLink first, and a sheet opens only if that is absent or
  // answers with a falsy value.
  const [sheet, setSheet] = useState<"writing" | "notice" | "link">();
  const [message, setMessage] = useState("");
  const wish = useWritingWish();
  const audition = useNativeAudition(setMessage);
  // Without a service all of these are undefined: nothing is locked, and the link sheet gets no
  // onExtract.
  const { form, disabled, hasReceipt, onExtractText } = service ?? {};
  // An empty text in the form is kept, since ?? falls back only on a missing one: a form with ""
  // shows "" and not ownText.
  const text = form?.text ?? ownText;

  /** What went wrong before has nothing to do with what comes. */
  function openSheet(name: typeof sheet) {
    // Closing runs through here as well, so a message has to be set after closeSheet or it is
    // wiped at once.
    setMessage("");
    setSheet(name);
  }
  const closeSheet = () => openSheet(undefined);

  function generate() {
    audition.stop();
    setMessage("");
    // With a receipt there is a speech to look at, so an empty text doesn't matter and the service
    // is called.
    if (!hasReceipt && text.trim() === "") setMessage("请输入配音文案");
    else if (service) service.onGenerate();
    else setMessage("当前配音服务暂不可用，请稍后再试");
  }

  function write() {
    const [{ requirement, limit }] = wish;
    // Both messages leave the sheet open, which shows them itself, so the user can correct the
    // wish without typing it again. It closes only when the writing is about to start.
    if (requirement.trim() === "") return setMessage("请输入文案主题和要求");
    if (!service?.onWriting) return setMessage("当前文案生成服务暂不可用，请稍后再试");
    closeSheet();
    service.onWriting(requirement, limit);
  }

  function createVoice() {
    // Closes first, because closing clears the message that may be set below.
    closeSheet();
    if (service?.onCreateVoice) service.onCreateVoice();
    else setMessage("当前录音与音色复刻服务暂不可用，请稍后再试");
  }

  async function extract(link: string) {
    // The sheet goes only when the service reports success; otherwise it stays open with the link.
    if (await onExtractText?.(link)) closeSheet();
  }

  return (
    <>
      <Page
        title={clone ? "复刻音色配音" : "AI主播配音"}
        backLabel="返回数字人制作"
        onBack={onBack}
        foot={
          <View style={styles.foot}>
            <Notice text={message || service?.error || ""} />
            <Button
              kind="main"
              title="合成音频"
              disabled={disabled && !hasReceipt}
              isAtWork={service?.isAtWork}
              onPress={generate}
            />
          </View>
        }
      >
        <View style={styles.column}>
          <ScriptEditor
            words={scriptWords}
            text={text}
            disabled={disabled}
            onText={service?.onText ?? setOwnText}
            onWrite={() => service?.showWriting?.() || openSheet("writing")}
            onLink={() => service?.showLink?.() || openSheet("link")}
            say={setMessage}
          />
          <Section title={clone ? "我的声音" : "AI配音主播"}>
            {clone ? (
              <OwnVoices
                service={service}
                onCreate={service?.hasCloneReceipt ? createVoice : () => openSheet("notice")}
              />
            ) : (
              <AnchorVoices
                speakerId={form?.speakerId ?? ownSpeaker}
                audition={audition}
                disabled={disabled}
                onChoose={service?.onSpeaker ?? setOwnSpeaker}
              />
            )}
          </Section>
        </View>
      </Page>
      <OptionSheet name={sheet === "link" ? undefined : sheet} onClose={closeSheet}>
        {sheet === "writing" && (
          <WritingWish
            label="配音文案要求"
            wish={wish}
            disabled={disabled}
            message={message}
            onStart={write}
          />
        )}
        {sheet === "notice" && (
          <CloneNotice disabled={disabled} message={message} onAccept={createVoice} />
        )}
      </OptionSheet>
      <ApkTextLinkSheet
        visible={sheet === "link"}
        onClose={closeSheet}
        onExtract={onExtractText && extract}
      />
    </>
  );
}

interface OptionSheetProps {
  name?: keyof typeof titles;
  onClose(): void;
  children: ReactNode;
}

/**
 * The frame that the writing wish and the notice share; the link has a sheet of its own and leaves
 * name undefined here. Taps are "handled" so that a button works at the first press while the
 * keyboard is up, instead of that press only hiding the keyboard.
 */
const OptionSheet = ({ name, onClose, children }: OptionSheetProps) => (
  <Sheet name={name} closeLabel="关闭配音选项" onClose={onClose}>
    <ScrollView contentContainerStyle={styles.options} keyboardShouldPersistTaps="handled">
      <SheetHead title={name && titles[name]} closeLabel="关闭配音弹窗" onClose={onClose} />
      {children}
    </ScrollView>
  </Sheet>
);

const styles = StyleSheet.create({
  column: { gap: 24, paddingHorizontal: 16 },
  foot: { gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  options: { gap: 12, padding: 16 },
});
