import { Modal, Pressable, StyleSheet, Text, View } from "react-native";
import { orlim } from "./palettes";

interface ConfirmDialogProps {
  visible: boolean;
  title: string;
  note: string;
  /** What the main button does, in words. */
  confirmLabel: string;
  disabled?: boolean;
  onConfirm(): void;
  onCancel(): void;
}

/** Asks once more before something that can't be taken back. */
export function ConfirmDialog({
  visible,
  title,
  note,
  confirmLabel,
  ...props
}: ConfirmDialogProps) {
  const { disabled = false, onConfirm, onCancel } = props;
  return (
    <Modal
      transparent
      visible={visible}
      animationType="fade"
      onRequestClose={() => {
        if (!disabled) onCancel();
      }}
    >
      <View style={styles.shade}>
        <View style={styles.panel}>
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          <Text style={styles.note}>{note}</Text>
          <Pressable
            accessibilityRole="button"
            disabled={disabled}
            onPress={onConfirm}
            style={[styles.confirm, disabled && styles.disabled]}
          >
            <Text style={styles.confirmText}>{confirmLabel}</Text>
          </Pressable>
          <Pressable
            accessibilityRole="button"
            disabled={disabled}
            onPress={onCancel}
            style={[styles.cancel, disabled && styles.disabled]}
          >
            <Text style={styles.cancelText}>取消</Text>
          </Pressable>
        </View>
      </View>
    </Modal>
  );
}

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
    paddingBottom: 8,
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
  confirm: {
    height: 46,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 23,
    backgroundColor: orlim.primary,
  },
  confirmText: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
  cancel: { height: 48, alignItems: "center", justifyContent: "center" },
  cancelText: { color: orlim.muted, fontSize: 15 },
  disabled: { opacity: 0.45 },
});
