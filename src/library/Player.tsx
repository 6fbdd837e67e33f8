import { useEffect, useEffectEvent, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { usePlayback } from "@/platform/playback";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";

interface PlayerProps {
  url: string;
  /** Called at most once. Without it the player tells of a failure itself. */
  onError?(): void;
  /** Also gives up on an address that brings nothing for a while: signed ones expire. */
  recoverStalledLink?: boolean;
  height?: number;
  playsAtOnce?: boolean;
}

const stallTime = 12_000;

export function Player(props: PlayerProps) {
  return <FilmPlayer key={props.url} {...props} />;
}

function FilmPlayer({ url, onError, height = 235, ...props }: PlayerProps) {
  const { recoverStalledLink = false, playsAtOnce } = props;
  const film = usePlayback(() => openFilm(url), playsAtOnce);
  const status = useStore(film.state, (state) => state.status);
  const hasFailed = useRef(false);
  const fail = useEffectEvent(() => {
    if (hasFailed.current) return;
    hasFailed.current = true;
    onError?.();
  });
  useEffect(() => {
    if (status === "failed") fail();
    if (!recoverStalledLink || (status !== "loading" && status !== "buffering")) return;
    const timer = setTimeout(() => fail(), stallTime);
    return () => clearTimeout(timer);
  }, [status, recoverStalledLink]);
  return (
    <View style={styles.column}>
      <FilmView film={film} controls fit="contain" style={[styles.film, { height }]} />
      {status === "failed" && !onError && (
        <Text kind="note" accessibilityRole="alert">
          暂时无法播放，请重新核对原任务或稍后重试。
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  film: {
    width: "100%",
    overflow: "hidden",
    borderRadius: radii.control,
    backgroundColor: "black",
  },
});
