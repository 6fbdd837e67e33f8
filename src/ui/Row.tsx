import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "./Text";
import { Touch } from "./Touch";
import { useTheme } from "./theme";
import { UIIcon } from "./UIIcon";

interface RowProps {
  title: string;
  /** What the row is called, where that isn't its title. */
  label?: string;
  note?: string;
  /** The most that a long one takes; usually it is shown in full. */
  noteLines?: number;
  /** At the right: what is chosen, or how much there is. */
  value?: string;
  icon?: string;
  /** In place of the icon, as a picture. */
  leading?: ReactNode;
  /** In place of the arrow. */
  trailing?: ReactNode;
  /** For one of several choices: whether it is chosen. */
  selected?: boolean;
  /** More than one can be chosen at a time. */
  isTicked?: boolean;
  disabled?: boolean;
  onPress?(): void;
}

/** An entry of a menu, a list or a choice. */
export function Row({
  title,
  label = title,
  note,
  noteLines,
  value,
  icon,
  leading,
  trailing,
  ...row
}: RowProps) {
  const { selected, isTicked = false, disabled, onPress } = row;
  const { icon: iconColor, faint, link } = useTheme();
  const isChoice = selected !== undefined;
  const content = (
    <>
      {leading ?? (icon && <UIIcon name={icon} size={20} color={iconColor} />)}
      <View style={styles.names}>
        <Text kind="entry" numberOfLines={2} tone={selected ? "link" : "ink"}>
          {title}
        </Text>
        {note && (
          <Text kind="note" numberOfLines={noteLines}>
            {note}
          </Text>
        )}
      </View>
      {value !== undefined && (
        <Text kind="small" tone="muted" numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      )}
      {trailing}
      {isChoice && isTicked && <Tick isOn={selected} />}
      {isChoice && !isTicked && <UIIcon name={selected ? "check" : ""} size={18} color={link} />}
      {!isChoice && !trailing && onPress && <Chevron color={faint} />}
    </>
  );
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Touch
      accessibilityRole={isChoice ? (isTicked ? "checkbox" : "radio") : "button"}
      aria-checked={selected}
      label={label}
      disabled={disabled}
      style={styles.row}
      onPress={onPress}
    >
      {content}
    </Touch>
  );
}

const Chevron = ({ color }: { color: string }) => (
  <Text style={[styles.chevron, { color }]}>›</Text>
);

function Tick({ isOn }: { isOn: boolean }) {
  const { primary, onPrimary, faint } = useTheme();
  const look = { borderColor: isOn ? primary : faint, backgroundColor: isOn ? primary : undefined };
  return (
    <View style={[styles.tick, look]}>
      {isOn && <UIIcon name="check" size={14} color={onPrimary} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 54,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
  },
  names: { flex: 1, minWidth: 0, gap: 2 },
  value: { maxWidth: "36%" },
  tick: {
    width: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 11,
    borderWidth: 1,
  },
  chevron: { fontSize: 20, lineHeight: 24 },
});
