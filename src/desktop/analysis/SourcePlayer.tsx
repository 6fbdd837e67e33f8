import { useEffect, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { usePlayback } from "@/platform/playback";
import { Text } from "@/ui/Text";

interface SourcePlayerProps {
  url: string;
  /** Where the scene begins that is to be seen. */
  startMs: number;
  /** Counts how often something was to be played; until then the film rests. */
  playRequest: number;
}

/** A film that jumps to a scene whenever one is asked for. Another address needs another key. */
export function SourcePlayer({ url, startMs, playRequest }: SourcePlayerProps) {
  const film = usePlayback(() => openFilm(url));
  const hasFailed = useStore(film.state, ({ status }) => status === "failed");
  const applied = useRef("");
  useEffect(() => {
    const wish = `${startMs} ${playRequest}`;
    const follow = ({ status, duration } = film.state.getState()) => {
      if (status === "loading" || status === "failed" || applied.current === wish) return;
      applied.current = wish;
      // At its very end a film would be over before it is seen.
      const latest = duration > 0 ? Math.max(0, duration - 0.05) : Number.POSITIVE_INFINITY;
      film.seek(Math.min(startMs / 1000, latest));
      if (playRequest > 0) film.play();
      else film.pause();
    };
    follow();
    return film.state.subscribe(follow);
  }, [film, startMs, playRequest]);
  return (
    <View style={styles.column}>
      <FilmView film={film} controls fit="contain" style={styles.film} />
      {hasFailed && (
        <Text kind="small" tone="error" accessibilityRole="alert">
          视频暂时无法播放，请重新获取播放链接。
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  film: { width: "100%", height: 260, backgroundColor: "black" },
});
