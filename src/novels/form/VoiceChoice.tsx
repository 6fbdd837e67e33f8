/*
 * Sets the pitch, the speed and the speaker of the story, and plays a sample of the speaker that
 * was tapped. The choice lives in the story's form and the sound in the audition that the parent
 * passes in, so a face can be chosen without playing. Choose is where the two meet.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { useNativeAudition } from "@/paid/voices/useNativeAudition";
import { OrlimCover } from "@/ui/OrlimCover";
import { Range } from "@/ui/Range";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { novelVoices } from "../novelForm";
import type { StoryForm } from "./storyForm";

export interface AuditionProps {
  story: StoryForm;
  /**
   * What the hook returned in the parent. The hook is imported here as a type and isn't run again.
   */
  audition: ReturnType<typeof useNativeAudition>;
}

/**
 * Stands first in the grid, before the catalog's voices, and gives choose the type of its
 * argument. Choosing it stores 0 as the speaker.
 */
const nobody = { id: 0, name: "无", avatar: "", tryUrl: "" };

/** Who tells the story, and how. Whoever is chosen is heard at once. */
export function VoiceChoice({ story, audition }: AuditionProps) {
  const { speakerId, pitchRate, speechRate } = useStore(story.store, ({ form }) => form);

  function choose(voice: typeof nobody) {
    story.edit({ speakerId: voice.id });
    // A voice that has no sample stops the one still playing; otherwise the user would go on
    // hearing an earlier choice.
    if (voice.tryUrl) audition.audition(voice);
    else audition.stop();
  }

  // Steps of 0.1 can add up to something like 1.2000000000000002, so the speed is written with one
  // decimal: "1.2X".
  return (
    <>
      <Range
        label="语调设置"
        value={pitchRate}
        min={-500}
        max={500}
        onChange={(value) => story.edit({ pitchRate: value })}
      />
      <Range
        label="语速设置"
        value={speechRate}
        min={0.5}
        max={2}
        step={0.1}
        words={`${speechRate.toFixed(1)}X`}
        onChange={(value) => story.edit({ speechRate: value })}
      />
      <View accessibilityRole="radiogroup" style={styles.grid}>
        {[nobody, ...novelVoices].map((voice) => (
          <Speaker
            key={voice.id}
            name={voice.name}
            avatar={voice.avatar}
            isChosen={voice.id === speakerId}
            isPlaying={voice.id === audition.playing}
            onPress={() => choose(voice)}
          />
        ))}
      </View>
    </>
  );
}

interface SpeakerProps {
  name: string;
  avatar: string;
  isChosen: boolean;
  isPlaying: boolean;
  onPress(): void;
}

/**
 * A voice without a picture gets a note sign instead. While its sample plays, a bar with a
 * microphone covers the lowest 18 points of the face.
 */
function Speaker({ name, avatar, isChosen, isPlaying, onPress }: SpeakerProps) {
  const { primary, raised, onPrimary } = useTheme();
  return (
    <Touch
      accessibilityRole="radio"
      label={`配音 ${name}`}
      aria-checked={isChosen}
      style={styles.speaker}
      onPress={onPress}
    >
      <View
        style={[
          styles.face,
          { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" },
        ]}
      >
        {avatar ? <OrlimCover url={avatar} height={52} /> : <Text kind="title">♩</Text>}
        {isPlaying && (
          <View style={[styles.playing, { backgroundColor: primary }]}>
            <UIIcon name="microphone" size={12} color={onPrimary} />
          </View>
        )}
      </View>
      <Text kind="note" tone={isChosen ? "link" : "body"} numberOfLines={1}>
        {name}
      </Text>
    </Touch>
  );
}

/**
 * Five speakers of 20% fill a row exactly, so there is a gap between rows but none between
 * columns: that would push the fifth to the next line. The face is 56 wide with a border of 2,
 * which leaves 52 for the picture.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", rowGap: 14 },
  speaker: { width: "20%", alignItems: "center", gap: 6 },
  face: {
    width: 56,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
    borderRadius: 28,
    borderWidth: 2,
  },
  playing: {
    position: "absolute",
    right: 0,
    bottom: 0,
    left: 0,
    height: 18,
    alignItems: "center",
    justifyContent: "center",
  },
});
