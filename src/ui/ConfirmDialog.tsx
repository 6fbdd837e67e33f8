import { Pressable, StyleSheet, Text } from "react-native";
import { Dialog, DialogButton } from "./Dialog";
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
export function ConfirmDialog({ confirmLabel, disabled, ...props }: ConfirmDialogProps) {
  const { onConfirm, onCancel, ...question } = props;
  const close = () => {
    if (!disabled) onCancel();
  };
  return (
    <Dialog {...question} onClose={close}>
      <DialogButton text={confirmLabel} disabled={disabled} onPress={onConfirm} />
      <Pressable
        accessibilityRole="button"
        disabled={disabled}
        onPress={onCancel}
        style={[styles.cancel, disabled && styles.disabled]}
      >
        <Text style={styles.cancelText}>取消</Text>
      </Pressable>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  cancel: { height: 48, marginBottom: -12, alignItems: "center", justifyContent: "center" },
  disabled: { opacity: 0.45 },
  cancelText: { color: orlim.muted, fontSize: 15 },
});
