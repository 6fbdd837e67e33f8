import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { radii, useTheme } from "@/ui/theme";

interface PictureFrameProps {
  /** Width and height, as in "3:4". */
  ratio: string;
  /** At most; a wide picture is lower. */
  height: number;
  children: ReactNode;
}

/** As large as the shape of its picture allows. What is in it fills it. */
export function PictureFrame({ ratio, height, children }: PictureFrameProps) {
  const { surface } = useTheme();
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const aspectRatio = across / down;
  const size = { aspectRatio, maxWidth: height * aspectRatio };
  return (
    <View style={styles.place}>
      <View style={[styles.frame, size, { backgroundColor: surface }]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: "center" },
  frame: { width: "100%", borderRadius: radii.card, overflow: "hidden" },
});
