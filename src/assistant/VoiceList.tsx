import { Pressable, StyleSheet, Text, View } from "react-native";
import { Group } from "@/ui/Group";
import { PlayMark } from "@/ui/PlayMark";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { assistantVoices } from "./assistantCatalog";
import type { AssistantPage } from "./assistantPage";
import type { PreferencesHolder } from "./useAssistantPreferences";

interface VoiceListProps {
  page: AssistantPage;
  settings: PreferencesHolder;
}

export const VoiceList = ({ page, settings }: VoiceListProps) => (
  <Group accessibilityRole="radiogroup">
    {assistantVoices.map(({ name, description }) => {
      const isChosen = name === settings.preferences.voice;
      return (
        <View key={name} style={styles.row}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`试听${name}`}
            style={({ pressed }) => [styles.preview, pressed && styles.pressed]}
            onPress={() => page.say("当前声音试听服务暂不可用，请稍后再试")}
          >
            <View style={[styles.disc, isChosen && styles.chosenDisc]}>
              <PlayMark size={12} />
            </View>
          </Pressable>
          <Pressable
            accessibilityRole="radio"
            accessibilityLabel={name}
            aria-checked={isChosen}
            style={({ pressed }) => [styles.choice, pressed && styles.pressed]}
            onPress={() => settings.change({ voice: name })}
          >
            <View style={styles.names}>
              <Text style={styles.name}>{name}</Text>
              <Text numberOfLines={1} style={styles.description}>
                {description}
              </Text>
            </View>
            {isChosen && <Text style={sheet.chosen}>✓</Text>}
          </Pressable>
        </View>
      );
    })}
  </Group>
);

const styles = StyleSheet.create({
  row: { minHeight: 68, flexDirection: "row" },
  pressed: { opacity: 0.6 },
  preview: { width: 66, alignItems: "center", justifyContent: "center" },
  disc: {
    width: 38,
    height: 38,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 19,
    backgroundColor: orlim.raised,
  },
  chosenDisc: { backgroundColor: orlim.primary },
  choice: { flex: 1, flexDirection: "row", alignItems: "center", gap: 12, paddingRight: 16 },
  names: { flex: 1, gap: 3 },
  name: { color: orlim.ink, fontSize: 15 },
  description: { color: orlim.muted, fontSize: 12 },
});
