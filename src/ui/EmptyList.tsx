import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Text } from "./Text";

const picture = require("../../assets/orlim-apk/video/ic_empty.png");

interface EmptyListProps {
  text: string;
  /** Of the picture. */
  width: number;
  height: number;
}

/** Fills the room of a list that has nothing to show, and says why. */
export const EmptyList = ({ text, width, height }: EmptyListProps) => (
  <View style={styles.room}>
    <ShippedPicture picture={picture} style={{ width, height }} />
    <Text kind="small" tone="muted" style={styles.text}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  room: { flex: 1, alignItems: "center", justifyContent: "center", gap: 14, padding: 16 },
  text: { textAlign: "center" },
});
