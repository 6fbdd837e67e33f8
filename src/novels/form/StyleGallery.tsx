/*
 * Looks up the styles for the form's root, tab and mode in the catalog and lays them out as a row
 * of covers, with a choice of modes above it where the tab has several. Taps go to
 * story.chooseMode or story.edit. Nothing is kept here: the marks move when the store holds the
 * changed form, and a tap made before the draft has been read changes nothing.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { OrlimCover } from "@/ui/OrlimCover";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { novelConfig, novelTab } from "../novelForm";
import type { StoryPartProps } from "./storyParts";

/** How the pictures of the film are painted. */
export function StyleGallery({ story, isOneClick }: StoryPartProps) {
  const { root, insId, modeId, styleId } = useStore(story.store, ({ form }) => form);
  const { name, desc, styleList } = novelConfig({ root, insId, modeId });
  const tab = novelTab(root, insId);
  const { primary } = useTheme();
  const size = isOneClick ? large : small;
  // The row's key joins tab and mode, so a change of either mounts a new row and drops whatever
  // state the old one held.
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        {isOneClick && <Text kind="section">视频风格</Text>}
        <Text kind="small" style={styles.words}>
          {tab.name === "情感视频" && "❤️ "}
          {!isOneClick && `${name}模式 | `}
          {desc}
        </Text>
      </View>
      {tab.configList.length > 1 && (
        <View accessibilityRole="radiogroup" style={styles.modes}>
          {tab.configList.map((mode) => (
            <Choice
              key={mode.id}
              title={`${mode.name}模式`}
              isChosen={mode.id === modeId}
              style={styles.mode}
              onPress={() => story.chooseMode(mode.id)}
            />
          ))}
        </View>
      )}
      <ChoiceRow key={`${insId} ${modeId}`}>
        {styleList.map((style) => (
          <Touch
            key={style.id}
            accessibilityRole="radio"
            label={`画风 ${style.name}`}
            aria-checked={style.id === styleId}
            style={{ width: size.width, gap: 6 }}
            onPress={() => story.edit({ styleId: style.id })}
          >
            <View
              style={[
                styles.cover,
                { borderColor: style.id === styleId ? primary : "transparent" },
              ]}
            >
              <OrlimCover url={style.cover} height={size.height} />
            </View>
            <Text
              kind="note"
              tone={style.id === styleId ? "link" : "body"}
              numberOfLines={1}
              style={styles.name}
            >
              {style.name}
            </Text>
          </Touch>
        ))}
      </ChoiceRow>
    </View>
  );
}

/**
 * The width is that of the whole touch, the height that of the picture alone. The cover's border
 * of 2 lies inside the width, so a small picture is 88 wide, and its frame is 120 high.
 */
const small = { width: 92, height: 116 };
const large = { width: 124, height: 160 };

/**
 * The cover keeps its border when not chosen, merely transparent, so choosing a style doesn't
 * shift the row.
 */
const styles = StyleSheet.create({
  column: { gap: 12 },
  heading: { flexDirection: "row", alignItems: "center", gap: 10, paddingHorizontal: 16 },
  words: { flex: 1 },
  modes: { flexDirection: "row", gap: 8, paddingHorizontal: 12 },
  mode: { flex: 1 },
  cover: { overflow: "hidden", borderRadius: radii.card, borderWidth: 2 },
  name: { textAlign: "center" },
});
