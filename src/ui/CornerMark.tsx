import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { PlayMark } from "./PlayMark";
import { veils } from "./palettes";

/** In the corner of a picture: it stands for a film, or for what the sign inside says. */
export const CornerMark = ({ children }: { children?: ReactNode }) => (
  <View style={styles.disc}>{children || <PlayMark size={9} />}</View>
);

const styles = StyleSheet.create({
  disc: {
    position: "absolute",
    top: 8,
    right: 8,
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: veils.dark,
  },
});
