import { Pressable, StyleSheet, Text } from "react-native";
import { orlim } from "../palettes";

/** In the corner of a tool: the way to what was made with it. */
export const RecordsButton = ({ onPress }: { onPress(): void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="创作记录"
    style={styles.button}
    onPress={onPress}
  >
    <Text style={styles.text}>创作记录</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  button: { height: 44, justifyContent: "center" },
  text: { color: orlim.secondary, fontSize: 13 },
});
