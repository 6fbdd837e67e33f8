import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { OrlimCover } from "@/ui/OrlimCover";
import { PictureCaption } from "@/ui/PictureCaption";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { MuscleFlow } from "./muscleFlow";
import { muscleStyles } from "./muscleStyles";

const sexes = [
  { sex: 1, name: "男" },
  { sex: 2, name: "女" },
] as const;

/** Whose body it is, and how strong it becomes. */
export function StrengthChoice({ flow }: { flow: MuscleFlow }) {
  const { sex, strengthId } = useStore(flow.store, ({ form }) => form);
  const unit = useDesignScale();
  const { surface, primary } = useTheme();
  const disabled = useLocked(flow);
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="section" style={{ fontSize: 43 * unit }}>
          选择增肌强度
        </Text>
        <View accessibilityRole="radiogroup" style={[styles.switch, { backgroundColor: surface }]}>
          {sexes.map((choice) => (
            <Touch
              key={choice.sex}
              accessibilityRole="radio"
              label={choice.name}
              aria-checked={choice.sex === sex}
              disabled={disabled}
              style={[styles.side, choice.sex === sex && { backgroundColor: primary }]}
              onPress={() => flow.chooseSex(choice.sex)}
            >
              <Text kind="small" tone={choice.sex === sex ? "onPrimary" : "body"}>
                {choice.name}
              </Text>
            </Touch>
          ))}
        </View>
      </View>
      <View accessibilityRole="radiogroup" style={[styles.tiles, { gap: 21 * unit }]}>
        {muscleStyles[sex].map(({ id, name, url }) => (
          <Touch
            key={url}
            accessibilityRole="radio"
            label={name}
            aria-checked={id === strengthId}
            disabled={disabled}
            faded={false}
            style={styles.tile}
            onPress={() => flow.edit({ strengthId: id })}
          >
            <OrlimCover url={url} height={315 * unit} />
            <PictureCaption size={29 * unit}>{name}</PictureCaption>
            {id === strengthId && <View style={[styles.outline, { borderColor: primary }]} />}
          </Touch>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  switch: { flexDirection: "row", padding: 3, borderRadius: radii.round },
  side: {
    width: 52,
    height: 34,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
  },
  tiles: { flexDirection: "row" },
  tile: { flex: 1, borderRadius: radii.control, overflow: "hidden" },
  outline: { ...StyleSheet.absoluteFill, borderWidth: 2, borderRadius: radii.control },
});
