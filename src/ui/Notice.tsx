import { StyleSheet, View } from "react-native";
import { Button } from "./Button";
import { Text } from "./Text";
import { useTheme } from "./theme";

interface NoticeProps {
  /** Nothing shows for an empty one. */
  text: string;
  /** What follows from it. */
  note?: string;
  kind?: "error" | "info";
  /** What the user can do about it. */
  action?: { title: string; label?: string; disabled?: boolean; onPress(): void };
}

/** Tells the user what went wrong, or what there is to know. */
export function Notice({ text, note, kind = "error", action }: NoticeProps) {
  const { errorFill, raised } = useTheme();
  if (text === "") return null;
  const isError = kind === "error";
  return (
    <View style={[styles.box, { backgroundColor: isError ? errorFill : raised }]}>
      <Text kind="small" accessibilityRole="alert" tone={isError ? "error" : "body"}>
        {text}
      </Text>
      {note && <Text kind="note">{note}</Text>}
      {action && <Button {...action} />}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: 6, paddingHorizontal: 14, paddingVertical: 10, borderRadius: 12 },
});
