/*
 * Shows a confirmation over a dimmed page, with wording from the caller and error and waiting
 * state from the flow. It holds no state and never closes itself: both buttons only call back, and
 * the caller changes `visible`. That is what lets a failed attempt show its error in the same
 * dialog.
 */
import { Modal, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/steps";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlim } from "@/ui/palettes";
import { ToolButton } from "@/ui/tool/ToolButton";
import { ToolError } from "@/ui/tool/ToolError";
import { useWaiting } from "@/ui/tool/toolControls";

/**
 * The two labels go to the buttons' `label`; the titles on them are fixed below.
 */
export interface HideQuestion {
  title: string;
  note: string;
  cancelLabel: string;
  confirmLabel: string;
}

interface HideDialogProps {
  flow: { steps: Steps };
  question: HideQuestion;
  visible: boolean;
  onCancel(): void;
  onConfirm(): void;
}

/** Asks once more before records go. It stays open, with the reason, if they could not be hidden. */
export function HideDialog({ flow, question, visible, onCancel, onConfirm }: HideDialogProps) {
  // Read from the flow's shared steps, so an error already there when the dialog opens shows too.
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  // The system's request to close, such as Android's back button, bypasses the disabled buttons,
  // so the wait is checked again here.
  const leave = () => {
    if (!disabled) onCancel();
  };
  return (
    <Modal transparent visible={visible} animationType="fade" onRequestClose={leave}>
      <View style={styles.shade}>
        <View style={styles.panel}>
          <Text accessibilityRole="header" style={styles.title}>
            {question.title}
          </Text>
          <Text style={[sheet.body, styles.note]}>{question.note}</Text>
          <ToolError text={error} />
          <View style={styles.row}>
            <View style={styles.button}>
              <ToolButton
                title="取消"
                label={question.cancelLabel}
                disabled={disabled}
                onPress={onCancel}
              />
            </View>
            <View style={styles.button}>
              <ToolButton
                kind="main"
                title="删除"
                label={question.confirmLabel}
                disabled={disabled}
                onPress={onConfirm}
              />
            </View>
          </View>
        </View>
      </View>
    </Modal>
  );
}

/**
 * `shade` fills the transparent modal and centres the panel. The last two hex digits of its colour
 * are the opacity: a8 is 168 of 255, about 66 percent.
 */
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
    gap: 12,
    padding: 20,
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  title: { color: orlim.ink, fontSize: 17, fontWeight: "600", textAlign: "center" },
  note: { textAlign: "center" },
  row: { flexDirection: "row", gap: 10, marginTop: 6 },
  button: { flex: 1 },
});
