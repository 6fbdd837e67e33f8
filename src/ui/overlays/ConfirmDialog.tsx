import { View } from "react-native";
import { Button } from "../Button";
import { Dialog } from "./Dialog";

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
      <Button kind="main" title={confirmLabel} disabled={disabled} onPress={onConfirm} />
      <View style={{ marginBottom: -12 }}>
        <Button kind="link" title="取消" disabled={disabled} onPress={onCancel} />
      </View>
    </Dialog>
  );
}
