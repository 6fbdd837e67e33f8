import { Animated, ScrollView, StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { Overlay } from "@/ui/overlays/Overlay";
import { pageWide } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";

interface ChannelSheetProps {
  channels: { id: number; name: string }[];
  labels: { shade: string; close: string; channel(name: string): string };
  isOpen: boolean;
  chosen: number;
  onChoose(id: number): void;
  onClose(): void;
}

/** All channels at a glance, from the top of the screen. */
export function ChannelSheet(props: ChannelSheetProps) {
  const { channels, labels, isOpen, chosen, onChoose, onClose } = props;
  const { surface, raised, primary } = useTheme();
  return (
    <Overlay visible={isOpen} closeLabel={labels.shade} onClose={onClose}>
      {(openness) => (
        <Animated.View style={[styles.sheet, { opacity: openness, backgroundColor: surface }]}>
          <SafeAreaView edges={["top"]} style={styles.content}>
            <View style={styles.heading}>
              <Text kind="section" style={styles.title}>
                全部频道
              </Text>
              <Touch label={labels.close} style={styles.close} onPress={onClose}>
                <Text tone="ink" style={styles.closeMark}>
                  ⌃
                </Text>
              </Touch>
            </View>
            <ScrollView contentContainerStyle={styles.chips}>
              {channels.map(({ id, name }) => (
                <Touch
                  key={id}
                  label={labels.channel(name)}
                  aria-selected={id === chosen}
                  style={[styles.chip, { backgroundColor: id === chosen ? primary : raised }]}
                  onPress={() => onChoose(id)}
                >
                  <Text kind="small" tone={id === chosen ? "onPrimary" : "body"}>
                    {name}
                  </Text>
                </Touch>
              ))}
            </ScrollView>
          </SafeAreaView>
        </Animated.View>
      )}
    </Overlay>
  );
}

const styles = StyleSheet.create({
  sheet: {
    ...pageWide,
    maxHeight: "85%",
    borderBottomLeftRadius: 20,
    borderBottomRightRadius: 20,
  },
  content: { flexShrink: 1 },
  heading: { height: 52, flexDirection: "row", alignItems: "center", paddingLeft: 16 },
  title: { flex: 1 },
  close: { width: 52, height: 52, alignItems: "center", justifyContent: "center" },
  closeMark: { marginTop: 8, fontSize: 20 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 10, padding: 16, paddingTop: 4 },
  chip: { minHeight: 40, justifyContent: "center", paddingHorizontal: 14, borderRadius: 20 },
});
