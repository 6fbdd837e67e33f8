import type { ReactNode } from "react";
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { mediaViewport } from "./mediaViewport";
import { Text } from "./Text";
import { Touch } from "./Touch";
import { radii, useTheme } from "./theme";
import { whileScrolling } from "./whileScrolling";

interface ChoiceProps {
  title: string;
  label?: string;
  isChosen: boolean;
  role?: "radio" | "tab";
  disabled?: boolean;
  /** Above the title. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

/** One of several that stand side by side. */
export function Choice({ title, label = title, isChosen, role = "radio", ...props }: ChoiceProps) {
  const { raised, primary } = useTheme();
  const look = { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" };
  return (
    <Touch
      accessibilityRole={role}
      label={label}
      aria-checked={role === "radio" ? isChosen : undefined}
      aria-selected={role === "tab" ? isChosen : undefined}
      disabled={props.disabled}
      style={[styles.choice, look, props.style]}
      onPress={props.onPress}
    >
      {props.children}
      <Text kind="small" tone={isChosen ? "link" : "ink"} numberOfLines={1}>
        {title}
      </Text>
    </Touch>
  );
}

/** More than there is room for. */
export const ChoiceRow = ({ children }: { children: ReactNode }) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    style={styles.row}
    contentContainerStyle={styles.content}
    {...whileScrolling(mediaViewport.notify)}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  choice: {
    minHeight: 40,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: radii.card,
    borderWidth: 1.5,
  },
  row: { flexGrow: 0 },
  content: { gap: 8, paddingHorizontal: 12 },
});
