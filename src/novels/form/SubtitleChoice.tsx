/*
 * Shows how the subtitles will look, and below that the choices of their style, screen ratio,
 * place and size. Each control writes one change through the story, whose store then hands the new
 * form to both the controls and Preview. Preview and the style buttons share outlined, so a letter
 * on a button has the same colours as the words on the picture.
 */
import { StyleSheet, View, type ViewStyle } from "react-native";
import { useStore } from "zustand";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { OrlimCover } from "@/ui/OrlimCover";
import { Range } from "@/ui/Range";
import { Text } from "@/ui/Text";
import { type NovelForm, novelConfig } from "../novelForm";
import { RatioChoice } from "./RatioChoice";
import type { StoryForm } from "./storyForm";

/**
 * The const assertion keeps each position a literal instead of a plain string, which lets it be
 * given to story.edit as a subtitlePosition.
 */
const positions = [
  { position: "top", title: "顶部" },
  { position: "center", title: "中部" },
  { position: "bottom", title: "底部" },
] as const;

/** As the catalog has it: "0x", and then how solid, red, green and blue it is. */
const colour = (code = "0xFFFFFFFF") => `#${code.slice(-6)}`;

/** How the story is written on the film. */
export function SubtitleChoice({ story }: { story: StoryForm }) {
  const form = useStore(story.store, (state) => state.form);
  const { subTitleList } = novelConfig(form);
  // Id 0 means no subtitle. It isn't taken from the catalog's list but written out as the first
  // choice, and Preview leaves the words out for the same 0.
  return (
    <>
      <Preview form={form} />
      <Text kind="section">字幕样式</Text>
      <View style={styles.wide}>
        <ChoiceRow>
          <Choice
            title="无字幕"
            label="字幕 无字幕"
            isChosen={form.subtitleId === 0}
            onPress={() => story.edit({ subtitleId: 0 })}
          >
            <Text kind="title">⊘</Text>
          </Choice>
          {subTitleList.map(({ id, name, fontColor, borderColor }) => (
            <Choice
              key={id}
              title={name}
              label={`字幕 ${name}`}
              isChosen={id === form.subtitleId}
              onPress={() => story.edit({ subtitleId: id })}
            >
              <Text kind="title" style={outlined(fontColor, borderColor)}>
                A
              </Text>
            </Choice>
          ))}
        </ChoiceRow>
      </View>
      <Text kind="section">屏幕尺寸</Text>
      <RatioChoice story={story} kind="字幕屏幕尺寸" />
      <Text kind="section">字幕位置</Text>
      <View accessibilityRole="radiogroup" style={styles.row}>
        {positions.map(({ position, title }) => (
          <Choice
            key={position}
            title={title}
            label={`字幕位置 ${title}`}
            isChosen={position === form.subtitlePosition}
            style={styles.part}
            onPress={() => story.edit({ subtitlePosition: position })}
          />
        ))}
      </View>
      <Range
        label="字体大小"
        value={form.fontSize}
        min={5}
        max={40}
        onChange={(fontSize) => story.edit({ fontSize })}
      />
    </>
  );
}

/**
 * The last six digits alone are used, so "0x80FF0000" becomes "#FF0000" and how solid it was is
 * lost. Letters without a colour turn white. The outline has its own default of black, as colour's
 * white would leave white letters without an edge.
 */
const outlined = (fontColor?: string, borderColor?: string) => ({
  color: colour(fontColor),
  textShadowColor: colour(borderColor ?? "0xFF000000"),
  textShadowOffset: { width: 0, height: 0 },
  textShadowRadius: 3,
});

/**
 * Top and bottom are points from the edge. Center places the upper edge of the words, not their
 * middle, at 45%: 76.5 points down a picture 170 high.
 */
const places: Record<NovelForm["subtitlePosition"], ViewStyle> = {
  top: { top: 10 },
  center: { top: "45%" },
  bottom: { bottom: 10 },
};

const previewHeight = 170;

/** The letters on a picture of the chosen style, as large as they will be. */
function Preview({ form }: { form: NovelForm }) {
  const { styleList, subTitleList, proportionList, subtitleInfo } = novelConfig(form);
  const style = styleList.find(({ id }) => id === form.styleId);
  const letters = subTitleList.find(({ id }) => id === form.subtitleId);
  // The sizes of the chosen proportion, or 16 by 9 if its id isn't in the list. The height is
  // fixed and the width follows: 16 by 9 gives 170 * 16 / 9, about 302, and 9 by 16 about 96.
  const { width = 16, high = 9 } = proportionList.find(({ id }) => id === form.proportionId) ?? {};
  const size = { width: (previewHeight * width) / high, height: previewHeight };
  // The letters shrink by the same factor as the picture, previewHeight / high. If high is 340
  // that is a half, and a font size of 20 is drawn at 10.
  return (
    <View style={[styles.preview, size]}>
      <OrlimCover url={style?.cover} height={previewHeight} />
      {form.subtitleId !== 0 && (
        <Text
          style={[
            styles.letters,
            places[form.subtitlePosition],
            outlined(letters?.fontColor, letters?.borderColor),
            { fontSize: (form.fontSize * previewHeight) / high, lineHeight: undefined },
          ]}
        >
          {subtitleInfo}
        </Text>
      )}
    </View>
  );
}

/**
 * The negative margin lets the row of styles run 16 points past its parent on both sides. The
 * letters are pinned left and right, so that their centring is across the picture, and what
 * doesn't fit in the preview is cut off.
 */
const styles = StyleSheet.create({
  wide: { marginHorizontal: -16 },
  row: { flexDirection: "row", gap: 8 },
  part: { flex: 1 },
  preview: { alignSelf: "center", maxWidth: "100%", overflow: "hidden", borderRadius: 10 },
  letters: {
    position: "absolute",
    right: 4,
    left: 4,
    fontWeight: "700",
    textAlign: "center",
  },
});
