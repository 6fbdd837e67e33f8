import { useEffect, useEffectEvent, useRef } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { usePlayback } from "@/platform/playback";
import { mobile } from "@/ui/palettes";

interface PlayerProps {
  url: string;
  /** Called at most once. Without it the player tells of a failure itself. */
  onError?(): void;
  /** Also gives up on an address that brings nothing for a while: signed ones expire. */
  recoverStalledLink?: boolean;
}

const stallTime = 12_000;

export function Player(props: PlayerProps) {
  return <FilmPlayer key={props.url} {...props} />;
}

function FilmPlayer({ url, onError, recoverStalledLink = false }: PlayerProps) {
  const film = usePlayback(() => openFilm(url));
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
      <FilmView film={film} controls fit="contain" style={styles.film} />
      {status === "failed" && !onError && (
        <Text accessibilityRole="alert" style={styles.error}>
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
    height: 235,
    overflow: "hidden",
    borderRadius: 10,
    backgroundColor: "#000",
  },
  error: { color: mobile.muted, fontSize: 12, lineHeight: 18 },
});
