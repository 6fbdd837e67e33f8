import { Children, type ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Text } from "./Text";
import { Touch } from "./Touch";
import { useTheme } from "./theme";
import { UIIcon } from "./UIIcon";

interface ButtonProps {
  title: string;
  /** What the button is called, where that isn't its text. */
  label?: string;
  /** "main" is what the page is for, "link" leads elsewhere, "grave" takes something away for good. */
  kind?: "main" | "plain" | "link" | "grave";
  disabled?: boolean;
  /** One of the line icons, before the title. */
  icon?: string;
  /** Whether it looks disabled. A short pause need not show. */
  faded?: boolean;
  /** The user waits for what it has begun; until then it takes no other tap. */
  isAtWork?: boolean;
  onPress(): void;
}

export function Button({
  title,
  label = title,
  kind = "plain",
  icon,
  isAtWork,
  disabled,
  faded = disabled === true,
  ...touch
}: ButtonProps) {
  const { primary, onPrimary, raised, line, error, body, link } = useTheme();
  const isMain = kind === "main";
  const color = { main: onPrimary, plain: body, link, grave: error }[kind];
  const look = isMain
    ? { backgroundColor: primary }
    : { backgroundColor: raised, borderColor: line };
  return (
    <Touch
      {...touch}
      label={label}
      disabled={disabled || isAtWork}
      faded={faded}
      style={[styles.button, kind === "link" ? styles.link : look, !isMain && styles.edged]}
    >
      {isAtWork && <ActivityIndicator size="small" color={color} />}
      {icon && !isAtWork && <UIIcon name={icon} size={16} color={color} />}
      <Text
        kind={isMain ? "entry" : "body"}
        style={[styles.title, isMain && styles.main, { color }]}
      >
        {title}
      </Text>
    </Touch>
  );
}

/** Buttons side by side, each as wide as the others. */
export const ButtonRow = ({ children }: { children: ReactNode }) => (
  <View style={styles.row}>
    {Children.map(Children.toArray(children), (button) => (
      <View style={styles.cell}>{button}</View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    paddingVertical: 8,
    paddingHorizontal: 20,
    borderRadius: 24,
  },
  link: { minHeight: 44, borderColor: "transparent" },
  edged: { borderWidth: 1 },
  title: { textAlign: "center" },
  main: { fontWeight: "600" },
  row: { flexDirection: "row", gap: 10 },
  cell: { flex: 1 },
});
