import { StyleSheet, Text } from "react-native";
import { PlayMark } from "@/ui/PlayMark";
import { caption } from "@/ui/palettes";

/** On what can be heard: a tap plays it, or ends it. */
export const PlaySign = ({ isPlaying, size }: { isPlaying: boolean; size: number }) =>
  isPlaying ? <Text style={[styles.pause, { fontSize: size }]}>Ⅱ</Text> : <PlayMark size={size} />;

const styles = StyleSheet.create({ pause: { color: caption.ink, fontWeight: "700" } });
