import { StyleSheet, View } from "react-native";
import { FirstPicture } from "@/platform/films";

/** Fills its parent with how a film begins. Another address is another still, so give it as the key. */
export const FilmStill = ({ url }: { url: string }) => (
  <View style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}>
    <FirstPicture address={url} />
  </View>
);
