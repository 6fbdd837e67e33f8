import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { OrlimCover } from "@/ui/OrlimCover";
import { PlayMark } from "@/ui/PlayMark";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { novelTab } from "../novelForm";
import type { AuditionProps } from "./VoiceChoice";

const silence = { id: 0, title: "无背景音乐", url: "", imageUrl: "", duration: 0 };
type Track = typeof silence;

/** What is heard under the story. */
export function MusicChoice({ story, audition, onChosen }: AuditionProps & { onChosen(): void }) {
  const { root, insId, bgmId } = useStore(story.store, ({ form }) => form);
  const { music } = novelTab(root, insId);
  const [categoryId, setCategory] = useState(music[0]?.id);
  const tracks = music.find(({ id }) => id === categoryId)?.bgmList ?? [];

  /** Tracks and voices are numbered alike. */
  function hear({ id, url }: Track) {
    if (url) audition.audition({ id: -id, tryUrl: url });
    else audition.stop();
  }

  function use(track: Track) {
    story.edit({ bgmId: track.id });
    onChosen();
  }

  return (
    <>
      <View accessibilityRole="tablist" style={styles.wide}>
        <ChoiceRow>
          {music.map(({ id, name }) => (
            <Choice
              key={id}
              role="tab"
              title={name}
              label={`配乐分类 ${name}`}
              isChosen={id === categoryId}
              onPress={() => setCategory(id)}
            />
          ))}
        </ChoiceRow>
      </View>
      {[silence, ...tracks].map((track) => (
        <TrackRow
          key={track.id}
          track={track}
          isUsed={track.id === bgmId}
          isPlaying={track.id !== 0 && audition.playing === -track.id}
          onHear={() => hear(track)}
          onUse={() => use(track)}
        />
      ))}
    </>
  );
}

interface TrackRowProps {
  track: Track;
  isUsed: boolean;
  isPlaying: boolean;
  onHear(): void;
  onUse(): void;
}

function TrackRow({ track, isUsed, isPlaying, onHear, onUse }: TrackRowProps) {
  const { title, imageUrl, duration } = track;
  const { raised, primary, onPrimary, shade } = useTheme();
  return (
    <View style={styles.track}>
      <Touch
        label={`试听 ${title}`}
        style={[styles.cover, { backgroundColor: raised }]}
        onPress={onHear}
      >
        {imageUrl ? <OrlimCover url={imageUrl} height={48} /> : <Text kind="title">⊘</Text>}
        {imageUrl !== "" && (
          <View style={styles.mark}>
            <View style={[styles.veil, { backgroundColor: shade }]} />
            {isPlaying ? <Text tone="onPrimary">Ⅱ</Text> : <PlayMark size={14} />}
          </View>
        )}
      </Touch>
      <View style={styles.names}>
        <Text kind="entry">{title}</Text>
        {duration > 0 && <Text kind="note">{clock(duration)}</Text>}
      </View>
      <Touch
        label={`使用 ${title}`}
        style={[styles.use, { backgroundColor: isUsed ? primary : raised }]}
        onPress={onUse}
      >
        <Text kind="small" style={isUsed && { color: onPrimary }}>
          {isUsed ? "使用中" : "使用"}
        </Text>
      </Touch>
    </View>
  );
}

const twoDigits = (count: number) => String(count).padStart(2, "0");
const clock = (seconds: number) =>
  `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`;

const styles = StyleSheet.create({
  wide: { marginHorizontal: -16 },
  track: { flexDirection: "row", alignItems: "center", gap: 12 },
  cover: {
    width: 48,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
    borderRadius: radii.control,
  },
  mark: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
  },
  veil: { ...StyleSheet.absoluteFill, opacity: 0.4 },
  names: { flex: 1, gap: 2 },
  use: {
    minWidth: 68,
    minHeight: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 18,
  },
});
