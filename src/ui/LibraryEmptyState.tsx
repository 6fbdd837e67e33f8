/*
 * Draws a small picture with a title and a description below it, centred in a column. The kind
 * picks which card lies over the outlined sheet at the back: a folder for material, a film card
 * otherwise. Shapes are painted in the order they are written, so the card has to come after that
 * sheet. Colours are fixed or come from the mobile palette, not from the current theme.
 */
import { StyleSheet, Text, View } from "react-native";
import { Circle, G, Path, Rect, Svg } from "@/platform/svg";
import { mobile } from "./palettes";
import { largestLetters } from "./theme";

interface LibraryEmptyStateProps {
  title?: string;
  description?: string;
  kind?: "work" | "material";
}

/**
 * The words don't follow the kind: material without a title and description of its own gets the
 * same ones as work.
 */
export function LibraryEmptyState({
  title = "还没有成片哦",
  description = "开始一次创作，让灵感变成作品",
  kind = "work",
}: LibraryEmptyStateProps) {
  return (
    <View style={styles.column}>
      <Svg width={142} height={112} viewBox="0 0 142 112" fill="none">
        <Rect x={22} y={15} width={69} height={51} rx={7} stroke="#e1e9f5" strokeWidth={2} />
        {kind === "material" ? <Folder /> : <FilmCard />}
        <G stroke="#dce6f4" strokeWidth={2} strokeLinecap="round">
          <Path d="M14 98h114" />
          <Path d="M13 73v10M8 78h10" />
        </G>
        <Circle cx={122} cy={20} r={4} fill="#dbe8ff" />
        <Path
          d="M122 88l6-6 6 6"
          stroke={mobile.primary}
          strokeWidth={3}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
      <Text maxFontSizeMultiplier={largestLetters} style={styles.title}>
        {title}
      </Text>
      <Text maxFontSizeMultiplier={largestLetters} style={styles.description}>
        {description}
      </Text>
    </View>
  );
}

/**
 * Shared by both cards; the folder sets it once on a group, whose paths inherit it.
 */
const front = { fill: "#f0f5fd", stroke: "#d9e5f7", strokeWidth: 2 };

function FilmCard() {
  return (
    <>
      <Rect x={41} y={34} width={71} height={53} rx={7} {...front} />
      <Path
        d="M71 51.5v18a1.5 1.5 0 0 0 2.3 1.3l14-9a1.5 1.5 0 0 0 0-2.6l-14-9a1.5 1.5 0 0 0-2.3 1.3Z"
        fill="#759fee"
      />
    </>
  );
}

/**
 * The badge comes last so that it lies over the folder's corner. Its plus spans 95 to 107 across
 * and 73 to 85 down, which centres it on the circle at 101, 79.
 */
function Folder() {
  return (
    <>
      <G {...front} strokeLinejoin="round">
        <Path d="M41 80V41a6 6 0 0 1 6-6h17l7 8h31a6 6 0 0 1 6 6v31a7 7 0 0 1-7 7H48a7 7 0 0 1-7-7Z" />
        <Path d="M43 86l9.5-26a6 6 0 0 1 5.6-4h53a5 5 0 0 1 4.7 6.7l-7.5 20a6 6 0 0 1-5.6 4.300H45Z" />
      </G>
      <Circle cx={101} cy={79} r={13} fill={mobile.primary} />
      <Path d="M101 73v12M95 79h12" stroke="#ffffff" strokeWidth={2.5} strokeLinecap="round" />
    </>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: "center", gap: 8, paddingVertical: 35 },
  title: { color: mobile.muted, fontSize: 13 },
  description: { color: "#98a1af", fontSize: 11, lineHeight: 18, textAlign: "center" },
});
