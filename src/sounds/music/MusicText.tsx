/*
 * Draws the text part of the music page: one field for the topic or the lyrics, and a list of
 * examples that fill it. Both write to the same text in the flow's form.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Field } from "@/ui/Field";
import { useDesignScale } from "@/ui/pageWidth";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import type { MusicFlow } from "./musicFlow";
import { singsIn } from "./musicTool";

/**
 * Each text is also the key of its row, so no two may be alike, and each has to fit the 500
 * characters of the field.
 */
const examples = [
  "关于星空的背景纯音乐,时长80秒，乐器为钢琴加吉他",
  "古风音乐，舒缓欢快的曲调，仙侠剧配乐，120秒，乐器为洞箫、古琴、琵琶、笛子。",
  "乡村早晨，舒缓，平静，时长110秒，鸟叫声、水流声、牛叫声，描述一片祥和的农家田园景象",
];

/** What the music is about, or what is sung. */
export function MusicText({ flow }: { flow: MusicFlow }) {
  // The field keeps no copy of its own, so an example that is tapped shows up in it through the
  // store.
  const text = useStore(flow.store, ({ form }) => form.text);
  const isLocked = useLocked(flow);
  const unit = useDesignScale();
  const isLyrics = singsIn(flow.profileId) === "own words";
  // Grows with the page but not below 200: a unit of 0.5 gives 350, while 0.25 would give 175 and
  // so gives 200.
  const height = Math.max(200, 700 * unit);
  return (
    <Section title={isLyrics ? "歌词" : "歌曲主题要求"}>
      <Field
        label={isLyrics ? "歌词内容" : "歌曲主题"}
        placeholder={isLyrics ? "请输入歌词内容" : "请输入歌曲主题"}
        value={text}
        maxLength={500}
        isCounted
        multiline
        editable={!isLocked}
        style={{ minHeight: height }}
        onChangeText={flow.write}
      />
    </Section>
  );
}

/** Descriptions to begin with. */
export function MusicExamples({ flow }: { flow: MusicFlow }) {
  // A tap replaces the whole text, so the examples are locked together with the field.
  const disabled = useLocked(flow);
  return (
    <Section title="试一试">
      <View style={styles.examples}>
        {examples.map((example, index) => (
          <Row
            key={example}
            title={example}
            label={`纯音乐示例${index + 1}`}
            leading={<Text tone="link">✦</Text>}
            disabled={disabled}
            onPress={() => flow.write(example)}
          />
        ))}
      </View>
    </Section>
  );
}

const styles = StyleSheet.create({ examples: { marginHorizontal: -16 } });
