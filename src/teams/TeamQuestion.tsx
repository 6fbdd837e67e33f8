/*
 * Pairs a button with a confirmation dialog. The button only opens the dialog, and `onConfirm`
 * runs from the dialog's grave action. Confirming doesn't close it, so `ChangeDialog` can still
 * show progress and errors.
 */
import { useState } from "react";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { ChangeDialog } from "./ChangeDialog";
import type { TeamFlow } from "./teamFlow";
import { useBlocked } from "./useBlocked";

interface TeamQuestionProps {
  flow: TeamFlow;
  title: string;
  kind?: "link";
  /** What someone loses by it. */
  warning: string;
  confirmLabel: string;
  onConfirm(): void;
}

/** A button that asks once more before someone loses something. */
export function TeamQuestion({ flow, title, kind, ...question }: TeamQuestionProps) {
  const [isAsked, ask] = useState(false);
  const isBlocked = useBlocked(flow);
  const close = () => ask(false);
  // `flow.begin` comes first, so the flow is told of the new undertaking before the dialog and its
  // feedback are on screen.
  function open() {
    flow.begin();
    ask(true);
  }
  return (
    <>
      <Button kind={kind} title={title} disabled={isBlocked} onPress={open} />
      {isAsked && (
        <ChangeDialog
          flow={flow}
          title={title}
          action={{ kind: "grave", title: question.confirmLabel, onPress: question.onConfirm }}
          onClose={close}
        >
          <Text accessibilityRole="alert">{question.warning}</Text>
        </ChangeDialog>
      )}
    </>
  );
}
