import { ActivityIndicator, StyleSheet } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, spaces, useTheme } from "@/ui/theme";

interface ProjectButtonProps {
  label: string;
  /** The chosen project, or what there is to do. */
  title: string;
  disabled: boolean;
  isReading?: boolean;
  onPress(): void;
}

/** At the top of a form: in which project the desktop client works. */
export function ProjectButton({ label, title, isReading, ...touch }: ProjectButtonProps) {
  const { surface, muted } = useTheme();
  return (
    <Touch {...touch} label={label} style={[styles.project, { backgroundColor: surface }]}>
      <Text kind="entry" numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {isReading ? <ActivityIndicator color={muted} /> : <Text tone="muted">⌄</Text>}
    </Touch>
  );
}

const styles = StyleSheet.create({
  project: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: spaces.small,
    paddingHorizontal: spaces.large,
    borderRadius: radii.card,
  },
  title: { flex: 1 },
});
