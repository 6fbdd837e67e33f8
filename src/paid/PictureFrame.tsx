import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { orlim } from "@/ui/palettes";

interface PictureFrameProps {
  /** Width and height, as in "3:4". */
  ratio: string;
  height: number;
  children: ReactNode;
}

/** As large as the shape of its picture allows. What is in it fills it. */
export function PictureFrame({ ratio, height, children }: PictureFrameProps) {
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const aspectRatio = across / down;
  return (
    <View style={[styles.place, { height }]}>
      <View style={[styles.frame, { aspectRatio, maxWidth: height * aspectRatio }]}>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: "center", justifyContent: "center" },
  frame: {
    width: "100%",
    borderRadius: 16,
    overflow: "hidden",
    backgroundColor: orlim.surface,
  },
});
