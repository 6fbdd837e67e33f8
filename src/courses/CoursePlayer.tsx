import { useEffect, useEffectEvent } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { usePlayback } from "@/platform/playback";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import { courseResumePosition } from "./courseTime";

interface CoursePlayerProps {
  source: string;
  /** In seconds. */
  resumeAt: number;
  onPosition(seconds: number): void;
}

/** Plays a film from where its last player was left. Another link needs another key. */
export function CoursePlayer({ source, resumeAt, onPosition }: CoursePlayerProps) {
  const film = usePlayback(() => openFilm(source));
  const hasFailed = useStore(film.state, ({ status }) => status === "failed");
  const tell = useEffectEvent(onPosition);
  const goOn = useEffectEvent((duration: number) => {
    const position = courseResumePosition(resumeAt, duration);
    if (position > 0.05) film.seek(position);
  });
  useEffect(() => {
    let hasStarted = false;
    const follow = ({ status, position, duration } = film.state.getState()) => {
      if (status !== "ready") return;
      if (hasStarted) tell(position);
      else goOn(duration);
      hasStarted = true;
    };
    follow();
    return film.state.subscribe(follow);
  }, [film]);
  return (
    <View style={styles.column}>
      <FilmView film={film} controls fit="contain" style={styles.film} />
      {hasFailed && (
        <Text kind="small" tone="error" accessibilityRole="alert">
          课程暂时无法播放，请检查网络或重新获取播放链接。
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  film: {
    width: "100%",
    aspectRatio: 16 / 9,
    overflow: "hidden",
    borderRadius: radii.control,
    backgroundColor: "black",
  },
});
