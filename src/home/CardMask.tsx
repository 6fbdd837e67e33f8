import { StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";

/** Lettering over a whole card. Touches go through it, so that a failed cover can be tried again. */
export const CardMask = ({ address }: { address: string }) => (
  <View style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}>
    <Picture address={address} fit="fill" style={StyleSheet.absoluteFill} />
  </View>
);
