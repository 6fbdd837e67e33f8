import type { ReactNode } from "react";
import { Modal, ScrollView, StyleSheet, View } from "react-native";
import { windowAnimation } from "@/platform/windowAnimation";
import { Text } from "../Text";
import { radii, useTheme } from "../theme";
import { useGoneWindow } from "./goneWindows";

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
export function Dialog({ visible = true, title, note, onClose, children }: DialogProps) {
  const { shade, surface } = useTheme();
  useGoneWindow(visible);
  return (
    <Modal
      transparent
      visible={visible}
      animationType={windowAnimation("fade", visible)}
      onRequestClose={onClose}
    >
      <View style={[styles.shade, { backgroundColor: shade }]}>
        <View style={[styles.panel, { backgroundColor: surface }]}>
          <ScrollView contentContainerStyle={styles.content}>
            <Text kind="title" style={styles.title}>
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
}

const styles = StyleSheet.create({
  shade: { flex: 1, alignItems: "center", justifyContent: "center", padding: 22 },
  panel: { width: "100%", maxWidth: 390, maxHeight: "85%", borderRadius: radii.group },
  content: { padding: 20 },
  title: { textAlign: "center" },
  note: { marginTop: 10, marginBottom: 22, textAlign: "center" },
});
