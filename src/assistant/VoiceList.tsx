/*
 * Offers the catalog's voices as a radio group, with a preview button beside each. Choosing a row
 * sends the voice's name to settings.change, and the mark follows from the preferences that come
 * back. The preview button doesn't choose the voice; it just raises a notice on the page.
 */
import { StyleSheet, View } from "react-native";
import { Group } from "@/ui/Group";
import { PlayMark } from "@/ui/PlayMark";
import { Row } from "@/ui/Row";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { assistantVoices } from "./assistantCatalog";
import type { AssistantParts } from "./useAssistantPreferences";

export function VoiceList({ page, settings }: AssistantParts) {
  const { primary, raised } = useTheme();
  return (
    <Group accessibilityRole="radiogroup">
      {assistantVoices.map(({ name, description }) => {
        // A voice is known by its name alone, which is also its key in the list, so names must be
        // unique.
        const isChosen = name === settings.preferences.voice;
        return (
          <View key={name} style={styles.row}>
            <Touch
              label={`试听${name}`}
              style={styles.preview}
              onPress={() => page.say("当前声音试听服务暂不可用，请稍后再试")}
            >
              <View style={[styles.disc, { backgroundColor: isChosen ? primary : raised }]}>
                <PlayMark size={12} />
              </View>
            </Touch>
            <View style={styles.choice}>
              <Row
                title={name}
                note={description}
                selected={isChosen}
                onPress={() => settings.change({ voice: name })}
              />
            </View>
          </View>
        );
      })}
    </Group>
  );
}

/**
 * A radius of 19 is half of 38, which makes the disc a circle.
 */
const styles = StyleSheet.create({
  row: { minHeight: 68, flexDirection: "row", alignItems: "center" },
  preview: { height: 68, justifyContent: "center", paddingLeft: 14 },
  disc: { width: 38, height: 38, alignItems: "center", justifyContent: "center", borderRadius: 19 },
  choice: { flex: 1 },
});
