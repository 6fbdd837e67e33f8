/*
 * Lets the user pick how the canvas grows: a slider for the equal mode, buttons with outlined
 * shapes for the free one. It holds no choice of its own. A press goes through change, which makes
 * a full set of options and hands it to onChange, and the screen shows the new choice once it
 * comes back in options.
 */
import { StyleSheet, View } from "react-native";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { Range } from "@/ui/Range";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { type OutpaintOptions, outpaintRatios } from "./outpaintOptions";

interface OutpaintChoicesProps {
  options: OutpaintOptions;
  /**
   * Locks the tabs, the slider and the ratios alike.
   */
  disabled: boolean;
  /**
   * Gets the complete options, not just the field that changed, so the receiver can store them as
   * they are.
   */
  onChange(options: OutpaintOptions): void;
}

/**
 * The const assertion keeps each mode a literal type; as a plain string it wouldn't fit the mode
 * of OutpaintOptions.
 */
const modes = [
  { mode: "equal", title: "等比例扩图" },
  { mode: "free", title: "自由扩图" },
] as const;

/** How much larger the canvas is, or which shape it has. */
export function OutpaintChoices({ options, disabled, onChange }: OutpaintChoicesProps) {
  /** On another canvas the photo lies in the middle again. */
  const change = (wanted: Partial<OutpaintOptions>) =>
    onChange({ ...options, ...wanted, offsetX: 0, offsetY: 0 });
  // The scale survives a visit to the free mode, and the ratio one to the equal mode, because
  // change overwrites only the wanted field and the offsets.
  return (
    <View style={styles.column}>
      <View accessibilityRole="tablist" style={styles.modes}>
        {modes.map(({ mode, title }) => (
          <Choice
            key={mode}
            role="tab"
            title={title}
            isChosen={mode === options.mode}
            disabled={disabled}
            style={styles.mode}
            onPress={() => change({ mode })}
          />
        ))}
      </View>
      <View style={styles.detail}>
        {options.mode === "equal" ? (
          <View style={styles.scale}>
            <Range
              label="扩图幅度"
              value={options.scale}
              min={100}
              max={200}
              stride={5}
              words={`${options.scale}%`}
              disabled={disabled}
              onChange={(scale) => change({ scale })}
            />
            <View style={styles.marks}>
              {["100%", "150%", "200%"].map((mark) => (
                <Text key={mark} kind="tiny" tone="muted">
                  {mark}
                </Text>
              ))}
            </View>
          </View>
        ) : (
          <ChoiceRow>
            {outpaintRatios.map((ratio) => (
              <Choice
                key={ratio}
                title={ratio}
                label={`扩图比例 ${ratio}`}
                isChosen={ratio === options.ratio}
                disabled={disabled}
                onPress={() => change({ ratio })}
              >
                <Outline ratio={ratio} isChosen={ratio === options.ratio} />
              </Choice>
            ))}
          </ChoiceRow>
        )}
      </View>
    </View>
  );
}

/** The shape of a ratio, as large as fits. */
function Outline({ ratio, isChosen }: { ratio: string; isChosen: boolean }) {
  const { link, muted } = useTheme();
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  // The longer side fills the 20 of styles.frame, so the two numbers must change together. For
  // 16:9 the unit is 1.25 and the outline 20 by 11.25; for 9:16 it is 11.25 by 20.
  const unit = 20 / Math.max(across, down);
  // React Native counts the border as part of the width and height, so the outline stays within
  // its frame.
  const size = { width: across * unit, height: down * unit };
  return (
    <View style={styles.frame}>
      <View style={[styles.outline, size, { borderColor: isChosen ? link : muted }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  modes: { flexDirection: "row", gap: 8, paddingHorizontal: 12 },
  mode: { flex: 1 },
  // Both kinds take as much room, so that the canvas keeps its size.
  detail: { height: 84, justifyContent: "center" },
  scale: { paddingHorizontal: 12 },
  marks: { flexDirection: "row", justifyContent: "space-between" },
  frame: { width: 20, height: 20, alignItems: "center", justifyContent: "center" },
  outline: { borderWidth: 1.5, borderRadius: 2 },
});
