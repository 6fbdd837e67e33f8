import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { pageWide } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { orlimStyles } from "./orlimStyles";

interface ChannelSheetProps {
  channels: { id: number; name: string }[];
  labels: { shade: string; close: string; channel(name: string): string };
  isOpen: boolean;
  chosen: number;
  onChoose(id: number): void;
  onClose(): void;
}

/** All channels at a glance, from the top of the screen. */
export const ChannelSheet = ({
  channels,
  labels,
  isOpen,
  chosen,
  onChoose,
  onClose,
}: ChannelSheetProps) => (
  <Modal
    transparent
    statusBarTranslucent
    navigationBarTranslucent
    animationType="fade"
    visible={isOpen}
    onRequestClose={onClose}
  >
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={labels.shade}
      style={styles.shade}
      onPress={onClose}
    />
    <SafeAreaView edges={["top"]} style={styles.sheet}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          全部频道
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={labels.close}
          style={styles.close}
          onPress={onClose}
        >
          <Text style={styles.closeMark}>⌃</Text>
        </Pressable>
      </View>
      <ScrollView contentContainerStyle={styles.chips}>
        {channels.map(({ id, name }) => (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityLabel={labels.channel(name)}
            aria-selected={id === chosen}
            style={[styles.chip, id === chosen && styles.chosenChip]}
            onPress={() => onChoose(id)}
          >
            <Text style={[styles.name, id === chosen && styles.chosenName]}>{name}</Text>
          </Pressable>
        ))}
      </ScrollView>
    </SafeAreaView>
  </Modal>
);

const styles = StyleSheet.create({
  shade: { ...StyleSheet.absoluteFill, backgroundColor: "#000000a6" },
  sheet: {
    ...pageWide,
    maxHeight: "85%",
    borderBottomLeftRadius: 20,
    borderBottomRightRadius: 20,
    backgroundColor: orlimStyles.surface,
  },
  heading: { height: 52, flexDirection: "row", alignItems: "center", paddingLeft: 16 },
  title: { flex: 1, color: orlimStyles.text, fontSize: 16, fontWeight: "600" },
  close: { width: 52, height: 52, alignItems: "center", justifyContent: "center" },
  closeMark: { marginTop: 8, color: orlimStyles.text, fontSize: 20 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 10, padding: 16, paddingTop: 4 },
  chip: {
    minHeight: 40,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: orlim.raised,
  },
  chosenChip: { backgroundColor: orlimStyles.accent },
  name: { color: orlim.secondary, fontSize: 13 },
  chosenName: { color: orlimStyles.text, fontWeight: "600" },
});
