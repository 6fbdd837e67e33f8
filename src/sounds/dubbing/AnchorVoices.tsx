/*
 * Shows the anchors as a radio group in which each row has a play button beside it. Neither the
 * choice nor the sound is kept here: speakerId says which row is selected, and the audition passed
 * in says which voice is playing. A press on a row goes out through onChoose, and a press on the
 * button goes to the audition, so the page that owns both can also stop the sound.
 */
import { StyleSheet, View } from "react-native";
import { nativeDubbingVoices } from "@/paid/voices/nativeDubbingVoices";
import type { useNativeAudition } from "@/paid/voices/useNativeAudition";
import { Group } from "@/ui/Group";
import { OrlimCover } from "@/ui/OrlimCover";
import { Row } from "@/ui/Row";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { PlaySign } from "../PlaySign";

interface AnchorVoicesProps {
  speakerId: number;
  audition: ReturnType<typeof useNativeAudition>;
  /**
   * Locks the rows only; the play buttons can still be pressed.
   */
  disabled?: boolean;
  onChoose(speakerId: number): void;
}

/** The anchors, each of whom can be heard without being chosen. */
export function AnchorVoices({ speakerId, audition, disabled, onChoose }: AnchorVoicesProps) {
  const { raised } = useTheme();
  function choose(id: number) {
    // Another anchor silences whatever is playing, while a press on the chosen one lets it go on.
    // onChoose is called either way, so it has to bear an id that hasn't changed.
    if (id !== speakerId) audition.stop();
    onChoose(id);
  }
  return (
    <Group accessibilityRole="radiogroup">
      {nativeDubbingVoices.map((voice) => {
        const { id, name, avatar } = voice;
        // The audition names one voice at a time, so at most one button shows the sign for
        // pausing.
        const isPlaying = audition.playing === id;
        return (
          <View key={id} style={styles.row}>
            <View style={styles.voice}>
              <Row
                title={name}
                leading={
                  <View style={styles.face}>
                    <OrlimCover url={avatar} height={44} />
                  </View>
                }
                selected={id === speakerId}
                disabled={disabled}
                onPress={() => choose(id)}
              />
            </View>
            <Touch
              label={`${isPlaying ? "暂停试听" : "试听"}${name}`}
              style={[styles.sound, { backgroundColor: raised }]}
              onPress={() => audition.audition(voice)}
            >
              <PlaySign isPlaying={isPlaying} size={12} />
            </Touch>
          </View>
        );
      })}
    </Group>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  voice: { flex: 1 },
  face: { width: 44 },
  sound: {
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
    marginRight: 12,
    borderRadius: 22,
  },
});
