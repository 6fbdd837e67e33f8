/*
 * Draws one row with a field's title, a star before it when the field is required, and a button at
 * the right when there is something to do.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";

interface HeadingProps {
  title: string;
  required?: boolean;
  /** What can be done for the field, at the right end. */
  action?: string;
  /**
   * Goes together with the action's words: if either is missing, no button is drawn.
   */
  onPress?(): void;
}

/** Stands above a field of a selling film's form. */
export function Heading({ title, required, action, onPress }: HeadingProps) {
  const { raised } = useTheme();
  return (
    <View style={styles.row}>
      <Text kind="section" style={styles.title}>
        {required && <Text tone="error">* </Text>}
        {title}
      </Text>
      {action && onPress && (
        <Touch
          label={action}
          hitSlop={8}
          style={[styles.action, { backgroundColor: raised }]}
          onPress={onPress}
        >
          <Text kind="small" tone="link">
            {action}
          </Text>
        </Touch>
      )}
    </View>
  );
}

/**
 * The title takes all the free width, which pushes the button to the right end. The minimum height
 * keeps a short row without a button at 32.
 */
const styles = StyleSheet.create({
  row: { minHeight: 32, flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1 },
  action: { paddingHorizontal: 12, paddingVertical: 5, borderRadius: 15 },
});
