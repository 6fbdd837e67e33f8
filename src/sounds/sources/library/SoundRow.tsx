/*
 * Draws one sound with two separate touches: the round sign plays or ends its sample, the rest of
 * the row chooses it. What plays and what is awaited comes straight from the flow's stores, while
 * selection and disabling come from the list.
 */
import { memo } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { Row } from "@/ui/Row";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { PlaySign } from "../../PlaySign";
import type { SoundLibraryFlow } from "./soundLibraryFlow";

interface SoundRowProps {
  flow: SoundLibraryFlow;
  file: CloudFile;
  isSelected: boolean;
  /**
   * Reaches only the choosing part; the sample can still be played or ended meanwhile.
   */
  disabled: boolean;
  onPress(file: CloudFile): void;
}

/** A sound that can be heard before it is chosen. */
export const SoundRow = memo(function SoundRow({ flow, file, ...row }: SoundRowProps) {
  const { id, name } = file;
  // The selector gives a boolean, so when the sample moves from sound 4 to sound 7 it makes only
  // those two rows render again.
  const isPlaying = useStore(flow.playing, ({ playing }) => playing === id);
  // True from the tap until the sample has been started, given up or has failed.
  const isAwaited = useStore(flow.store, ({ awaitedId }) => awaitedId === id);
  const { primary, onPrimary } = useTheme();
  return (
    <View style={styles.row}>
      <Touch
        label={`${isPlaying ? "暂停" : "试听"}音频 ${name}`}
        style={styles.touch}
        onPress={() => flow.listen(file)}
      >
        <View style={[styles.sign, { backgroundColor: primary }]}>
          {isAwaited ? (
            <ActivityIndicator size="small" color={onPrimary} />
          ) : (
            <PlaySign isPlaying={isPlaying} size={12} />
          )}
        </View>
      </Touch>
      <View style={styles.name}>
        <Row
          title={name}
          label={`选择音频 ${name}`}
          selected={row.isSelected}
          disabled={row.disabled}
          onPress={() => row.onPress(file)}
        />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", paddingLeft: 8 },
  touch: { width: 48, height: 48, alignItems: "center", justifyContent: "center" },
  sign: { width: 32, height: 32, alignItems: "center", justifyContent: "center", borderRadius: 16 },
  name: { flex: 1, marginLeft: -8 },
});
