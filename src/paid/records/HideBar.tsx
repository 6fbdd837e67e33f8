import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Dialog } from "@/ui/overlays/Dialog";
import { useWaiting } from "../toolControls";
import type { RecordWords } from "../toolWords";

export interface HidingFlow {
  steps: Steps;
  hideHistory(requestIds: string[]): Promise<boolean>;
}

interface HideBarProps {
  flow: HidingFlow;
  words: RecordWords;
  chosen: string[];
  onDone(): void;
}

/** Takes the chosen records out of the list. */
export function HideBar({ flow, words, chosen, onDone }: HideBarProps) {
  const isWaiting = useWaiting(flow);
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
        disabled={isWaiting || chosen.length === 0}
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
  flow: HidingFlow;
  question: NonNullable<RecordWords["question"]>;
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
      <View style={{ gap: 12 }}>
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
