import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { IconButton } from "@/ui/IconButton";
import { mediaViewport } from "@/ui/mediaViewport";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import { FullText } from "./FullText";
import { MusicChoice } from "./MusicChoice";
import { RatioChoice } from "./RatioChoice";
import { SubtitleChoice } from "./SubtitleChoice";
import type { StorySheet } from "./storyParts";
import { type AuditionProps, VoiceChoice } from "./VoiceChoice";

type Setting = Exclude<StorySheet, "story">;

const titles: Record<Setting, string> = {
  ratio: "选择屏幕尺寸",
  voice: "选择配音主播",
  subtitle: "字幕设置",
  music: "选择背景音乐",
  editor: "视频内容编辑",
};

interface SettingsSheetProps extends AuditionProps {
  /** None closes the sheet. */
  setting?: Setting;
  askForLink(): void;
  onClose(): void;
}

/** One setting of the film, or its text, over the page. What is changed counts at once. */
export function SettingsSheet({ setting, onClose, ...props }: SettingsSheetProps) {
  const { story, audition, askForLink } = props;
  const message = useStore(story.store, (state) => state.message);
  const { link } = useTheme();
  return (
    <Sheet name={setting} closeLabel="关闭故事设置" onClose={onClose}>
      {setting && (
        <View style={styles.column}>
          <View style={styles.heading}>
            <Text kind="section">{titles[setting]}</Text>
            {setting !== "music" && (
              <IconButton
                icon={setting === "editor" ? "expand" : "check"}
                label="确定故事设置"
                color={link}
                onPress={onClose}
              />
            )}
          </View>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.scroller}
            contentContainerStyle={styles.content}
            {...whileScrolling(mediaViewport.notify)}
          >
            {setting === "ratio" && <RatioChoice story={story} kind="屏幕尺寸" />}
            {setting === "voice" && <VoiceChoice story={story} audition={audition} />}
            {setting === "subtitle" && <SubtitleChoice story={story} />}
            {setting === "music" && (
              <MusicChoice story={story} audition={audition} onChosen={onClose} />
            )}
            {setting === "editor" && <FullText story={story} askForLink={askForLink} />}
          </ScrollView>
          <Notice text={message} />
        </View>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 8, padding: 16 },
  heading: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  scroller: { flexShrink: 1, marginHorizontal: -16 },
  content: { gap: 14, paddingHorizontal: 16, paddingBottom: 8 },
});
