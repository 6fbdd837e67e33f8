import { useState } from "react";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { TeamDialog } from "./TeamDialog";
import { TeamFeedback } from "./TeamFeedback";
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
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isBlocked = useBlocked(flow);
  const close = () => ask(false);
  function open() {
    flow.begin();
    ask(true);
  }
  return (
    <>
      <Button kind={kind} title={title} disabled={isBlocked} onPress={open} />
      {isAsked && (
        <TeamDialog
          title={title}
          busy={busy}
          onClose={close}
          footer={
            <ButtonRow>
              <Button title="取消" disabled={busy} onPress={close} />
              <Button
                kind="grave"
                title={question.confirmLabel}
                disabled={isBlocked}
                onPress={question.onConfirm}
              />
            </ButtonRow>
          }
        >
          <TeamFeedback flow={flow} />
          <Text accessibilityRole="alert">{question.warning}</Text>
        </TeamDialog>
      )}
    </>
  );
}
