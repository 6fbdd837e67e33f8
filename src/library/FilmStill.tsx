import { StyleSheet, View } from "react-native";
import { FilmView, openFilm } from "@/platform/films";
import { usePlayback } from "@/platform/playback";

/** Fills its parent with how a film begins. Another address is another still, so give it as the key. */
export function FilmStill({ url }: { url: string }) {
  const film = usePlayback(() => openFilm(url, { muted: true, isStill: true }));
  return (
    <View style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}>
      <FilmView film={film} controls={false} fit="cover" style={StyleSheet.absoluteFill} />
    </View>
  );
}
