import { Pressable, StyleSheet, Text } from "react-native";
import { orlim } from "@/ui/palettes";
import type { PortraitPage } from "./portraitPage";

export const RecordsButton = ({ page }: { page: PortraitPage }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="创作记录"
    style={styles.button}
    onPress={() => page.showRecords(true)}
  >
    <Text style={styles.text}>创作记录</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  button: { height: 44, justifyContent: "center" },
  text: { color: orlim.secondary, fontSize: 13 },
});
