import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { type PlaybackState, usePlayback } from "@/platform/playback";
import { openSound, openSpeaker } from "@/platform/sounds";
import { Button, ButtonRow } from "@/ui/Button";
import { ProgressBar } from "@/ui/ProgressBar";
import { Text } from "@/ui/Text";

export interface SoundWords {
  play: string;
  /** The accessibility labels of the main button, where they differ from its text. */
  labels?: { play: string; pause: string };
  /** The main button while it plays. */
  pause?: string;
  replay?: string;
  loading: string;
  /** Takes the place of `loading` when that takes too long. */
  late?: string;
  noSession: string;
  notPlayed: string;
  broken: string;
}

interface SoundPlayerProps {
  address: string;
  words: SoundWords;
  playsAtOnce?: boolean;
}

const patience = 20_000;

/** Another address needs another key. */
export function SoundPlayer({ address, words, playsAtOnce }: SoundPlayerProps) {
  const sound = usePlayback(() => openSound(address), playsAtOnce);
  const state = useStore(sound.state);
  const [error, setError] = useState("");
  const isLate = useIsLate();
  const refuseSession = useEffectEvent(() => setError(words.noSession));
  useEffect(() => {
    openSpeaker().catch(() => refuseSession());
  }, []);

  const { status, isPlaying } = state;
  const isLoaded = status !== "loading" && status !== "failed";

  function toggle(fromStart = false) {
    setError("");
    try {
      if (fromStart || isAtEnd(state)) sound.seek(0);
      if (fromStart || !isPlaying) sound.play();
      else sound.pause();
    } catch {
      setError(words.notPlayed);
    }
  }

  const problem = error || (status === "failed" ? words.broken : "");
  const title = titleOf(state, words);
  return (
    <View style={styles.column}>
      <TimeLine state={state} />
      <ButtonRow>
        <Button
          kind="main"
          icon={isPlaying ? undefined : "play"}
          title={title}
          label={isPlaying ? words.labels?.pause : words.labels?.play}
          disabled={!isLoaded}
          onPress={() => toggle()}
        />
        {words.replay !== undefined && (
          <Button title={words.replay} disabled={!isLoaded} onPress={() => toggle(true)} />
        )}
      </ButtonRow>
      {status === "loading" && <Text kind="note">{(isLate && words.late) || words.loading}</Text>}
      {problem !== "" && (
        <Text kind="note" tone="error" accessibilityRole="alert">
          {problem}
        </Text>
      )}
    </View>
  );
}

const TimeLine = ({ state: { position, duration } }: { state: PlaybackState }) => (
  <View style={styles.timeLine}>
    <View style={styles.played}>
      <ProgressBar share={duration > 0 ? position / duration : 0} />
    </View>
    <Text kind="note" style={styles.time}>
      {clock(position)} / {clock(duration)}
    </Text>
  </View>
);

function useIsLate(): boolean {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), patience);
    return () => clearTimeout(timer);
  }, []);
  return isLate;
}

const isAtEnd = ({ status, position, duration }: PlaybackState) =>
  status === "ended" || (duration > 0 && position >= duration);

function titleOf({ status, isPlaying }: PlaybackState, { play, pause = "暂停" }: SoundWords) {
  if (isPlaying) return pause;
  return status === "buffering" ? "缓冲中…" : play;
}

/** Minutes and seconds, such as "1:05". */
function clock(time: number): string {
  const seconds = Number.isFinite(time) ? Math.floor(time) : 0;
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  timeLine: { flexDirection: "row", alignItems: "center", gap: 12 },
  played: { flex: 1 },
  time: { fontVariant: ["tabular-nums"] },
});
