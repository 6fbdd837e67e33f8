import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { OrlimCover } from "@/ui/OrlimCover";
import { useDesignScale } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import type { MuscleFlow } from "./muscleFlow";
import type { MusclePage } from "./musclePage";
import { muscleStyles } from "./muscleStyles";

interface StrengthChoiceProps {
  flow: MuscleFlow;
  page: MusclePage;
}

const sexes = [
  { sex: 1, name: "男" },
  { sex: 2, name: "女" },
] as const;

/** Whose body it is, and how strong it becomes. */
export function StrengthChoice({ flow, page }: StrengthChoiceProps) {
  const { sex, strengthId } = useStore(flow.store, ({ form }) => form);
  const unit = useDesignScale();
  const disabled = useLocked(flow);
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={[styles.title, { fontSize: 43 * unit }]}>
          选择增肌强度
        </Text>
        <View accessibilityRole="radiogroup" style={styles.switch}>
          {sexes.map((choice) => (
            <Pressable
              key={choice.sex}
              accessibilityRole="radio"
              accessibilityLabel={choice.name}
              aria-checked={choice.sex === sex}
              disabled={disabled}
              style={[styles.side, choice.sex === sex && styles.chosenSide]}
              onPress={() => {
                page.clearError();
                flow.chooseSex(choice.sex);
              }}
            >
              <Text style={[styles.sideText, choice.sex === sex && styles.chosenText]}>
                {choice.name}
              </Text>
            </Pressable>
          ))}
        </View>
      </View>
      <View accessibilityRole="radiogroup" style={[styles.tiles, { gap: 21 * unit }]}>
        {muscleStyles[sex].map(({ id, name, url }) => (
          <Pressable
            key={url}
            accessibilityRole="radio"
            accessibilityLabel={name}
            aria-checked={id === strengthId}
            disabled={disabled}
            style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
            onPress={() => {
              page.clearError();
              flow.edit({ strengthId: id });
            }}
          >
            <OrlimCover url={url} height={315 * unit} />
            <View style={styles.caption}>
              <Text numberOfLines={1} style={[styles.name, { fontSize: 29 * unit }]}>
                {name}
              </Text>
            </View>
            {id === strengthId && <View style={styles.outline} />}
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  title: { color: orlim.ink, fontWeight: "600" },
  switch: { flexDirection: "row", padding: 3, borderRadius: 18, backgroundColor: orlim.surface },
  side: { width: 52, height: 34, alignItems: "center", justifyContent: "center", borderRadius: 17 },
  chosenSide: { backgroundColor: orlim.primary },
  sideText: { color: orlim.secondary, fontSize: 13 },
  chosenText: { color: orlim.onPrimary, fontWeight: "600" },
  tiles: { flexDirection: "row" },
  tile: { flex: 1, borderRadius: 10, overflow: "hidden" },
  pressed: { opacity: 0.75 },
  caption: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    paddingVertical: 5,
    backgroundColor: "#00000080",
  },
  name: { color: "#ffffff", textAlign: "center" },
  outline: {
    ...StyleSheet.absoluteFill,
    borderWidth: 2,
    borderColor: orlim.primary,
    borderRadius: 10,
  },
});
