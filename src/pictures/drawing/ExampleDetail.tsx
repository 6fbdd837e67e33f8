import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { PictureFrame } from "@/paid/PictureFrame";
import { useLocked } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { orlim } from "@/ui/palettes";
import type { DrawingFlow } from "./drawingFlow";
import type { DrawingExample } from "./drawingProfile";

export function ExampleDetail({ flow, example }: { flow: DrawingFlow; example: DrawingExample }) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const isLocked = useLocked(flow);
  return (
    <View style={styles.column}>
      <Notice text={error} />
      <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
        <PictureFrame ratio={example.proportion.name} height={360}>
          <Picture
            address={example.imageUrl}
            label={example.title}
            fit="contain"
            style={styles.picture}
          />
        </PictureFrame>
        <Text style={styles.prompt}>{example.prompt}</Text>
      </ScrollView>
      <Button
        kind="main"
        title="创作同款"
        disabled={isLocked}
        onPress={() => flow.chooseExample(example)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, padding: 16 },
  scroller: { flexShrink: 1 },
  content: { gap: 16 },
  picture: { width: "100%", height: "100%" },
  prompt: { color: orlim.secondary, fontSize: 14, lineHeight: 23 },
});
