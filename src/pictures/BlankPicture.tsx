import { StyleSheet, View } from "react-native";
import { MakingPicture } from "@/paid/MakingPicture";

/** Where the next picture will stand, in its shape. */
export const BlankPicture = ({ ratio }: { ratio: string }) => (
  <View style={styles.place}>
    <MakingPicture ratio={ratio} height={300} isMoving={false} />
  </View>
);

const styles = StyleSheet.create({
  place: { flex: 1, justifyContent: "center", paddingHorizontal: 16 },
});
