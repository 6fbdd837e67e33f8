import type { ReactNode } from "react";
import { Modal, ScrollView, StyleSheet, Text, View } from "react-native";
import { orlim } from "../palettes";

interface DialogProps {
  visible?: boolean;
  title: string;
  note?: string;
  /** For the back button; the page behind takes no touches. */
  onClose(): void;
  /** The buttons, and what else there is to say. */
  children: ReactNode;
}

/** Says or asks something in the middle of the dimmed page. */
export const Dialog = ({ visible = true, title, note, onClose, children }: DialogProps) => (
  <Modal transparent visible={visible} animationType="fade" onRequestClose={onClose}>
    <View style={styles.shade}>
      <View style={styles.panel}>
        <ScrollView contentContainerStyle={styles.content}>
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          {note && (
            <Text accessibilityRole="alert" style={styles.note}>
              {note}
            </Text>
          )}
          {children}
        </ScrollView>
      </View>
    </View>
  </Modal>
);

const styles = StyleSheet.create({
  shade: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    padding: 22,
    backgroundColor: "#000000a6",
  },
  panel: {
    width: "100%",
    maxWidth: 390,
    maxHeight: "85%",
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  content: { padding: 20 },
  title: { color: orlim.ink, fontSize: 17, fontWeight: "600", textAlign: "center" },
  note: {
    marginTop: 10,
    marginBottom: 22,
    color: orlim.secondary,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "center",
  },
});
