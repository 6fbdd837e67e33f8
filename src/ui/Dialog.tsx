import type { ReactNode } from "react";
import { Modal, Pressable, StyleSheet, Text, View } from "react-native";
import { orlim } from "./palettes";

interface DialogProps {
  visible?: boolean;
  title: string;
  note: string;
  /** For the back button; the page behind takes no touches. */
  onClose(): void;
  /** The buttons. */
  children: ReactNode;
}

/** Says or asks something in the middle of the dimmed page. */
export const Dialog = ({ visible = true, title, note, onClose, children }: DialogProps) => (
  <Modal transparent visible={visible} animationType="fade" onRequestClose={onClose}>
    <View style={styles.shade}>
      <View style={styles.panel}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <Text accessibilityRole="alert" style={styles.note}>
          {note}
        </Text>
        {children}
      </View>
    </View>
  </Modal>
);

interface DialogButtonProps {
  text: string;
  label?: string;
  disabled?: boolean;
  onPress(): void;
}

export const DialogButton = ({ text, label, disabled, onPress }: DialogButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={onPress}
    style={[styles.button, disabled && styles.disabled]}
  >
    <Text style={styles.buttonText}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  shade: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    padding: 32,
    backgroundColor: "#000000a8",
  },
  panel: {
    width: "100%",
    maxWidth: 320,
    padding: 20,
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  title: { color: orlim.ink, fontSize: 17, fontWeight: "600", textAlign: "center" },
  note: {
    marginTop: 10,
    marginBottom: 22,
    color: orlim.secondary,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "center",
  },
  button: {
    height: 46,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 23,
    backgroundColor: orlim.primary,
  },
  buttonText: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
  disabled: { opacity: 0.45 },
});
