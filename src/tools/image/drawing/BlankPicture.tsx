/*
 * Fills the drawing page with a still placeholder in the proportion that the form holds, so
 * choosing another proportion reshapes it at once.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { MakingPicture } from "@/ui/tool/MakingPicture";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio } from "./drawingProfile";

/** Where the next picture will stand. */
export function BlankPicture({ flow }: { flow: DrawingFlow }) {
  // Selecting the id alone spares a render when other form fields change.
  const proportionId = useStore(flow.store, ({ form }) => form.proportionId);
  return (
    <View style={styles.place}>
      <MakingPicture ratio={drawingRatio(proportionId).name} height={300} isMoving={false} />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, justifyContent: "center", paddingHorizontal: 16 },
});
