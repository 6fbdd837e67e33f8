import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { usePlayback } from "@/platform/playback";
import { MediaFailure } from "./MediaFailure";

interface ApkSampleVideoProps {
  url: string;
  height: number;
  /** Lets what lies behind the film show beside it. */
  transparent?: boolean;
  loop?: boolean;
  controls?: boolean;
  label?: string;
  /** Said where it can't be played. */
  failure?: string;
}

/** A sample film that plays at once. */
export const ApkSampleVideo = (props: ApkSampleVideoProps) => (
  <NativeVideo key={props.url} {...props} />
);

function NativeVideo({ height, transparent = false, ...film }: ApkSampleVideoProps) {
  const [attempt, setAttempt] = useState(0);
  return (
    <View style={[styles.frame, { height }, !transparent && styles.backing]}>
      <NativeAttempt key={attempt} {...film} onRetry={() => setAttempt(attempt + 1)} />
    </View>
  );
}

type AttemptProps = Omit<ApkSampleVideoProps, "height" | "transparent"> & { onRetry(): void };

function NativeAttempt({ url, loop = false, controls = true, label, ...props }: AttemptProps) {
  const { failure = "视频暂时无法播放", onRetry } = props;
  const film = usePlayback(() => openFilm(url, { loop }));
  useEffect(() => film.play(), [film]);
  const status = useStore(film.state, (state) => state.status);
  const isLoading = status === "loading";
  return (
    <View accessibilityLabel={label} style={styles.whole}>
      <FilmView film={film} controls={controls && !isLoading} fit="contain" style={styles.whole} />
      {isLoading && <ActivityIndicator color="#ffffff" style={styles.busy} />}
      {status === "failed" && (
        <MediaFailure text={failure} retryLabel="重试播放素材" onRetry={onRetry} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { width: "100%", overflow: "hidden" },
  backing: { backgroundColor: "#000000" },
  whole: { width: "100%", height: "100%" },
  busy: { ...StyleSheet.absoluteFill },
});
