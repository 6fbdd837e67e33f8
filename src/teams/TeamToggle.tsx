/*
 * Offers two controls with the same props, a switch row and a compact checkbox. Neither keeps
 * state: `checked` comes from the parent, and a tap only calls `onPress`, so nothing moves until
 * the parent passes a new value. Both put role, checked state and label on the touch target, so a
 * screen reader meets one control rather than its drawn parts.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";

interface TeamToggleProps {
  label: string;
  checked: boolean;
  disabled?: boolean;
  onPress(): void;
}

/** A row with a switch at its end. */
export function TeamToggle({ label, checked, disabled, onPress }: TeamToggleProps) {
  const { primary, onPrimary, faint } = useTheme();
  return (
    <Touch
      accessibilityRole="switch"
      aria-checked={checked}
      label={label}
      disabled={disabled}
      style={styles.row}
      onPress={onPress}
    >
      <Text style={styles.label}>{label}</Text>
      <View style={[styles.track, { backgroundColor: checked ? primary : faint }]}>
        <View style={[styles.knob, checked && styles.on, { backgroundColor: onPrimary }]} />
      </View>
    </Touch>
  );
}

/** One of several that can be ticked, side by side with the others. */
export function TeamCheck({ label, checked, disabled, onPress }: TeamToggleProps) {
  const { primary, onPrimary, faint } = useTheme();
  // Border and fill share the primary colour when ticked. Unticked, only the border colour is set,
  // so the surface behind shows through.
  const box = checked ? { backgroundColor: primary, borderColor: primary } : { borderColor: faint };
  return (
    <Touch
      accessibilityRole="checkbox"
      aria-checked={checked}
      label={label}
      disabled={disabled}
      style={styles.check}
      onPress={onPress}
    >
      <View style={[styles.box, box]}>
        {checked && <UIIcon name="check" size={12} color={onPrimary} />}
      </View>
      <Text kind="small" style={styles.name}>
        {label}
      </Text>
    </Touch>
  );
}

/**
 * The track is 44 wide with a padding of 3, which leaves 38 for a knob of 20, so it travels 18.
 * Children stack in a column by default, which is why `alignSelf` moves the knob sideways. For the
 * checkboxes, two bases of 44% fit a wrapping row and three would need 132%, so the third wraps;
 * `flexGrow` fills the rest.
 */
const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: 12 },
  label: { flex: 1 },
  track: { width: 44, height: 26, justifyContent: "center", padding: 3, borderRadius: 13 },
  knob: { width: 20, height: 20, borderRadius: 10 },
  on: { alignSelf: "flex-end" },
  check: {
    // Two stand side by side.
    flexBasis: "44%",
    flexGrow: 1,
    minHeight: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
  },
  name: { flex: 1 },
  box: {
    width: 18,
    height: 18,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 5,
    borderWidth: 1,
  },
});
