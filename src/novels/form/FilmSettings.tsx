import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { novelConfig, novelMusic, novelVoice } from "../novelForm";
import type { StoryPartProps, StorySheet } from "./storyParts";

/** The settings of the film, each with a sheet of its own. */
export function FilmSettings({ story, open }: StoryPartProps) {
  const form = useStore(story.store, (state) => state.form);
  const proportion = novelConfig(form).proportionList.find(({ id }) => id === form.proportionId);
  const tiles: { title: string; value: string; sheet: StorySheet }[] = [
    { title: "视频比例", value: proportion?.name ?? "", sheet: "ratio" },
    { title: "文案配音", value: novelVoice(form.speakerId)?.name ?? "无", sheet: "voice" },
    { title: "字幕样式", value: "A", sheet: "subtitle" },
    { title: "背景音乐", value: novelMusic(form)?.title ?? "无", sheet: "music" },
  ];
  return (
    <View style={styles.column}>
      <Text kind="section">视频设置</Text>
      <View style={styles.tiles}>
        {tiles.map(({ title, value, sheet }) => (
          <Tile key={sheet} title={title} value={value} onPress={() => open(sheet)} />
        ))}
      </View>
    </View>
  );
}

function Tile({ title, value, onPress }: { title: string; value: string; onPress(): void }) {
  const { surface } = useTheme();
  return (
    <Touch label={title} style={[styles.tile, { backgroundColor: surface }]} onPress={onPress}>
      <Text
        kind={value === "A" ? "title" : "small"}
        tone="ink"
        numberOfLines={1}
        style={styles.value}
      >
        {value}
      </Text>
      <Text kind="note">{title}</Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  tiles: { flexDirection: "row", gap: 8 },
  tile: {
    flex: 1,
    minHeight: 68,
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 6,
    paddingVertical: 10,
    borderRadius: radii.card,
  },
  value: { fontWeight: "600", textAlign: "center" },
});
