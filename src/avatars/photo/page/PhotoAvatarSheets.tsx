/*
 * Shows the sheet that the page's store names, one at a time, so the user can fill the form from
 * it. Most sheets share a single Sheet frame, while the two link sheets bring their own and are
 * switched by the same value. Closing goes through page.closeSheet, which also stops a playing
 * sample and empties the message. What the user picks is handed to the service.
 */
import { ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { ApkTextLinkSheet } from "@/links/ApkTextLinkSheet";
import { AudioLinkSheet } from "@/sounds/sources/AudioLinkSheet";
import { useWritingWish, WritingWish } from "@/sounds/writing/WritingWish";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { AddCharacter, PhotoGuide } from "./AddCharacter";
import { CharacterSheet } from "./CharacterSheet";
import type { PhotoAvatarPartProps } from "./photoAvatarPage";
import { SpeakerSheet } from "./SpeakerSheet";

/** What comes up over the page to fill the form. */
export function PhotoAvatarSheets({ page, service }: PhotoAvatarPartProps) {
  const sheet = useStore(page.store, (state) => state.sheet);
  // The hook runs here and not in Writing, which is unmounted when its sheet goes. What it holds
  // therefore stays when the writing sheet is closed and opened again.
  const wish = useWritingWish();
  // For these two values the shared Sheet gets no name, so it doesn't come up beneath a link sheet
  // that has a frame of its own.
  const isLink = sheet === "link" || sheet === "audioLink";
  const part = { page, service };

  // The sheet closes only when the service answers true. After false it stays, so the link can be
  // tried again.
  async function extract(link: string) {
    if (await service.onExtractText(link)) page.closeSheet();
  }

  async function extractAudio(link: string) {
    if (await service.onExtractAudio(link)) page.closeSheet();
  }

  return (
    <>
      <Sheet
        name={isLink ? undefined : sheet}
        closeLabel="关闭数字人选项"
        onClose={page.closeSheet}
      >
        {sheet === "characters" && <CharacterSheet {...part} />}
        {sheet === "add" && <AddCharacter {...part} />}
        {sheet === "photoGuide" && <PhotoGuide {...part} />}
        {sheet === "writing" && <Writing {...part} wish={wish} />}
        {sheet === "speakers" && <SpeakerSheet {...part} />}
        {sheet === "audio" && <SoundWays {...part} />}
      </Sheet>
      <ApkTextLinkSheet visible={sheet === "link"} onClose={page.closeSheet} onExtract={extract} />
      <AudioLinkSheet
        visible={sheet === "audioLink"}
        onClose={() => page.openSheet("audio")}
        onExtract={extractAudio}
      />
    </>
  );
}

interface WritingProps extends PhotoAvatarPartProps {
  wish: ReturnType<typeof useWritingWish>;
}

function Writing({ page, service, wish }: WritingProps) {
  const message = useStore(page.store, (state) => state.message);
  function write() {
    // The first item of the wish is its current value, the same one that the field below edits.
    const [{ requirement, limit }] = wish;
    // A requirement of spaces alone counts as empty. The sheet stays open, and the message reaches
    // it through the page's store.
    if (requirement.trim() === "") return page.say("请输入文案主题和要求");
    // Closing comes first because closeSheet clears both sheet and message. In the other order it
    // would wipe whatever onWriting puts there at once.
    page.closeSheet();
    service.onWriting(requirement, limit);
  }
  return (
    <ScrollView contentContainerStyle={styles.column} keyboardShouldPersistTaps="handled">
      <Text kind="title">AI创作文案</Text>
      <WritingWish label="口播文案主题和要求" wish={wish} message={message} onStart={write} />
    </ScrollView>
  );
}

/** The ways to a sound that is already spoken. */
function SoundWays({ page, service }: PhotoAvatarPartProps) {
  const { disabled, error, showAudioLink } = service;
  // Wraps a way so that the sheet is gone before the way begins. The order matters for anything
  // that sets the sheet itself, as a later close would undo it.
  const after = (begin: () => void) => () => {
    page.closeSheet();
    begin();
  };
  // If nothing was recorded, the callback brings the user back to this list.
  const record = () => service.onRecording(() => page.openSheet("audio"));
  // True means that an extraction still on its way is now shown, so this sheet steps aside. False
  // means there is none, and a new link is asked for.
  const askForLink = () => (showAudioLink() ? page.closeSheet() : page.openSheet("audioLink"));
  return (
    <ScrollView contentContainerStyle={styles.ways}>
      <Row icon="folder" title="我的音频" disabled={disabled} onPress={after(service.onMyAudio)} />
      <Row icon="globe" title="通过链接提取" onPress={askForLink} />
      <Row icon="microphone" title="通过录音添加" disabled={disabled} onPress={after(record)} />
      <Row
        icon="file"
        title="选择音频文件"
        disabled={disabled}
        onPress={after(service.onPickAudio)}
      />
      <Notice text={error} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16, paddingTop: 20 },
  ways: { paddingVertical: 16 },
});
