import { useEffect, useEffectEvent, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { type PlaybackState, usePlayback } from "@/platform/playback";
import { openSound, openSpeaker } from "@/platform/sounds";
import { mobile } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { mediaLook } from "./mediaLook";

export interface SoundWords {
  play: string;
  /** The accessibility labels of the main button, where they differ from its text. */
  labels?: { play: string; pause: string };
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
  dark?: boolean;
}

const patience = 20_000;

/** Another address needs another key. */
export function SoundPlayer({ address, words, dark }: SoundPlayerProps) {
  const sound = usePlayback(() => openSound(address));
  const state = useStore(sound.state);
  const [error, setError] = useState("");
  const isLate = useIsLate();
  const look = mediaLook(dark);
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
  return (
    <View style={styles.column}>
      <TimeLine state={state} dark={dark} />
      <View style={styles.buttons}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={isPlaying ? words.labels?.pause : words.labels?.play}
          disabled={!isLoaded}
          style={[styles.button, styles.main, !isLoaded && styles.disabled]}
          onPress={() => toggle()}
        >
          {!isPlaying && <UIIcon name="play" size={16} color="#ffffff" />}
          <Text style={styles.mainTitle}>{titleOf(state, words.play)}</Text>
        </Pressable>
        {words.replay !== undefined && (
          <Pressable
            accessibilityRole="button"
            disabled={!isLoaded}
            style={[styles.button, { backgroundColor: look.control }, !isLoaded && styles.disabled]}
            onPress={() => toggle(true)}
          >
            <Text style={[styles.title, { color: look.ink }]}>{words.replay}</Text>
          </Pressable>
        )}
      </View>
      {status === "loading" && (
        <Text style={[styles.note, { color: look.muted }]}>
          {(isLate && words.late) || words.loading}
        </Text>
      )}
      {problem !== "" && (
        <Text accessibilityRole="alert" style={[styles.note, { color: look.error }]}>
          {problem}
        </Text>
      )}
    </View>
  );
}

function TimeLine({ state, dark }: { state: PlaybackState; dark?: boolean }) {
  const { position, duration } = state;
  const look = mediaLook(dark);
  const share = duration > 0 ? Math.min(100, (position / duration) * 100) : 0;
  return (
    <View style={styles.timeLine}>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityValue={{ min: 0, max: 100, now: Math.round(share) }}
        style={[styles.track, { backgroundColor: look.control }]}
      >
        <View style={[styles.played, { width: `${share}%` }]} />
      </View>
      <Text style={[styles.time, { color: look.muted }]}>
        {clock(position)} / {clock(duration)}
      </Text>
    </View>
  );
}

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

function titleOf({ status, isPlaying }: PlaybackState, play: string): string {
  if (isPlaying) return "暂停";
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
  track: { flex: 1, height: 4, overflow: "hidden", borderRadius: 2 },
  played: { height: 4, borderRadius: 2, backgroundColor: mobile.primary },
  time: { fontSize: 12, fontVariant: ["tabular-nums"] },
  buttons: { flexDirection: "row", gap: 10 },
  button: {
    flex: 1,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    borderRadius: 10,
  },
  main: { backgroundColor: mobile.primary },
  disabled: { opacity: 0.45 },
  mainTitle: { color: "#ffffff", fontSize: 14, fontWeight: "600" },
  title: { fontSize: 14, fontWeight: "500" },
  note: { fontSize: 12, lineHeight: 18 },
});
