import { Pressable, StyleSheet, Text } from "react-native";
import { orlim } from "./palettes";

interface HeaderButtonProps {
  title: string;
  /** What the button is called, where that isn't its text. */
  label?: string;
  disabled?: boolean;
  faded?: boolean;
  onPress(): void;
}

/** In the corner of a page, beside its title. */
export const HeaderButton = ({ title, label = title, ...props }: HeaderButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={props.disabled}
    style={[styles.button, props.faded && styles.faded]}
    onPress={props.onPress}
  >
    <Text style={styles.title}>{title}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  button: { height: 44, justifyContent: "center" },
  faded: { opacity: 0.45 },
  title: { color: orlim.secondary, fontSize: 14 },
});
