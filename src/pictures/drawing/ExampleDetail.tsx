/*
 * Shows one example large, with its prompt below, and lets the user start a drawing from it. The
 * press hands the whole example to page.startFrom, and useLocked holds the button back as
 * elsewhere on the page.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { PictureFrame } from "@/paid/PictureFrame";
import { ToolNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { DrawingPartProps } from "./drawingPage";
import type { DrawingExample } from "./drawingProfile";

interface ExampleDetailProps extends DrawingPartProps {
  example: DrawingExample;
}

export const ExampleDetail = ({ flow, page, example }: ExampleDetailProps) => (
  <View style={styles.column}>
    <ToolNotice flow={flow} />
    <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
      <PictureFrame ratio={example.proportion.name} height={360}>
        <Picture
          address={example.imageUrl}
          label={example.title}
          fit="contain"
          style={styles.picture}
        />
      </PictureFrame>
      <Text>{example.prompt}</Text>
    </ScrollView>
    <Button
      kind="main"
      title="创作同款"
      disabled={useLocked(flow)}
      onPress={() => page.startFrom(example)}
    />
  </View>
);

/**
 * Column and scroller may both shrink, so a long prompt scrolls within the sheet and the button
 * below it stays in view. The picture fills its frame, whose height is set to 360.
 */
const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, padding: 16 },
  scroller: { flexShrink: 1 },
  content: { gap: 16 },
  picture: { width: "100%", height: "100%" },
});
