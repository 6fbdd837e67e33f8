/*
 * Heads the page with a strip of the profile's examples. A press passes the example along with the
 * sheet's name, because the detail sheet draws from that very object and not from an id.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { ExampleStrip } from "../ExampleStrip";
import type { DrawingPage } from "./drawingPage";
import { drawingProfile } from "./drawingProfile";

export const Inspiration = ({ page }: { page: DrawingPage }) => (
  <View>
    <View style={styles.heading}>
      <Text kind="tiny" style={styles.mark}>
        ✦ Inspiration Example
      </Text>
      <Text kind="section">灵感示例 »</Text>
    </View>
    <ExampleStrip
      examples={drawingProfile.examples}
      width={88}
      labelOf={({ title }) => `灵感示例 ${title}`}
      onChoose={(example) => page.show("example", example)}
    />
  </View>
);

const styles = StyleSheet.create({
  heading: { gap: 2, paddingHorizontal: 16, marginBottom: 10 },
  mark: { fontStyle: "italic" },
});
