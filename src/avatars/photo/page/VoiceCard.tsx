/*
 * Lays out one voice as a row with two touch areas: the left one plays it, the right one chooses
 * it. The card keeps no state, so its caller says what is used, playing or disabled and puts extra
 * controls below as children. VoiceFace fills the picture's place and also works alone.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface VoiceCardProps {
  name: string;
  /** Without one the name's first letter stands there. */
  avatar?: ReactNode;
  /** Whether the voice is being heard. */
  sign?: ReactNode;
  /**
   * Should name the voice, as the button itself reads the same on each card.
   */
  useLabel: string;
  isUsed: boolean;
  /**
   * Blocks only the choosing. A voice can still be heard while the form is held.
   */
  disabled: boolean;
  /**
   * Without it the left side is disabled and has no label, as with the team's voices.
   */
  onHear?(): void;
  onUse(): void;
  /** Below the voice. */
  children?: ReactNode;
}

/** A voice that can be heard and chosen. */
export function VoiceCard({ name, avatar, sign, children, ...props }: VoiceCardProps) {
  const { useLabel, isUsed, disabled, onHear, onUse } = props;
  const { raised, primary, onPrimary } = useTheme();
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Touch
          label={onHear && `试听并展开 ${name}`}
          disabled={!onHear}
          faded={false}
          style={styles.identity}
          onPress={onHear}
        >
          <VoiceFace name={name}>{avatar}</VoiceFace>
          <Text kind="entry" numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          {sign}
        </Touch>
        <Touch
          label={useLabel}
          aria-selected={isUsed}
          disabled={disabled}
          style={[styles.use, { backgroundColor: isUsed ? primary : raised }]}
          onPress={onUse}
        >
          <Text kind="small" style={isUsed && { color: onPrimary }}>
            {isUsed ? "使用中" : "使用"}
          </Text>
        </Touch>
      </View>
      {children}
    </View>
  );
}

/** The picture of a voice, or the first letter of its name. */
export function VoiceFace({ name, children }: { name: string; children?: ReactNode }) {
  // Array.from splits by code point, so a name that begins with an emoji outside the basic plane
  // doesn't show half a surrogate pair. An empty name leaves the square blank.
  const { raised } = useTheme();
  return (
    <View style={[styles.face, { backgroundColor: raised }]}>
      {children || <Text kind="section">{Array.from(name)[0]}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: 6 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  identity: { flex: 1, minHeight: 48, flexDirection: "row", alignItems: "center", gap: 12 },
  name: { flexShrink: 1 },
  face: {
    width: 42,
    height: 42,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.control,
    overflow: "hidden",
  },
  use: {
    minWidth: 68,
    minHeight: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 18,
  },
});
