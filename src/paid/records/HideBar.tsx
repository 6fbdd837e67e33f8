import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Dialog } from "@/ui/overlays/Dialog";
import { useHeld, useWaiting } from "../toolControls";

interface HideQuestion {
  title: string;
  note: string;
  cancelLabel: string;
  confirmLabel: string;
}

export interface HideWords {
  hide: { title: string; label: string };
  /** Asked before rows are hidden. Without a question they go at once. */
  question?: HideQuestion;
}

export interface HidingFlow {
  steps: Steps;
  hideHistory(requestIds: string[]): Promise<boolean>;
}

interface HideBarProps {
  flow: HidingFlow;
  words: HideWords;
  chosen: string[];
  onDone(): void;
}

/** Takes the chosen records out of the list. */
export function HideBar({ flow, words, chosen, onDone }: HideBarProps) {
  const held = useHeld(flow);
  const isEmpty = chosen.length === 0;
  const [isAsking, setAsking] = useState(false);
  const hide = async () => {
    if (await flow.hideHistory(chosen)) onDone();
  };
  function ask() {
    flow.steps.clearError();
    setAsking(true);
  }
  return (
    <>
      <Button
        kind="main"
        {...words.hide}
        disabled={held.disabled || isEmpty}
        faded={held.faded || isEmpty}
        onPress={words.question ? ask : hide}
      />
      {words.question && (
        <HideDialog
          flow={flow}
          question={words.question}
          visible={isAsking}
          onCancel={() => setAsking(false)}
          onConfirm={hide}
        />
      )}
    </>
  );
}

interface HideDialogProps {
  flow: Pick<HidingFlow, "steps">;
  question: HideQuestion;
  visible: boolean;
  onCancel(): void;
  onConfirm(): void;
}

/** Asks once more before records go. It stays open, with the reason, if they could not be hidden. */
function HideDialog({ flow, question, visible, onCancel, onConfirm }: HideDialogProps) {
  const { title, note, cancelLabel, confirmLabel } = question;
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  const leave = () => {
    if (!disabled) onCancel();
  };
  return (
    <Dialog visible={visible} title={title} note={note} onClose={leave}>
      <View style={styles.answer}>
        <Notice text={error} />
        <ButtonRow>
          <Button title="取消" label={cancelLabel} disabled={disabled} onPress={onCancel} />
          <Button
            kind="main"
            title="删除"
            label={confirmLabel}
            disabled={disabled}
            onPress={onConfirm}
          />
        </ButtonRow>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ answer: { gap: 12 } });
