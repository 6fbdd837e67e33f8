import type { ReactNode } from "react";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { TeamDialog } from "./TeamDialog";
import { TeamFeedback } from "./TeamFeedback";
import type { TeamFlow } from "./teamFlow";
import { useBlocked } from "./useBlocked";

interface ChangeDialogProps {
  flow: TeamFlow;
  title: string;
  /** The button that makes the change. */
  action: { title: string; kind?: "main" | "grave"; disabled?: boolean; onPress(): void };
  onClose?(): void;
  /** What the change needs, and what comes of it. */
  children: ReactNode;
}

/** Asks before a change, and says how it went. */
export function ChangeDialog({ flow, title, action, children, ...props }: ChangeDialogProps) {
  const { onClose = flow.closeDialog } = props;
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isBlocked = useBlocked(flow);
  return (
    <TeamDialog
      title={title}
      busy={busy}
      onClose={onClose}
      footer={
        <ButtonRow>
          <Button title="取消" disabled={busy} onPress={onClose} />
          <Button kind="main" {...action} disabled={isBlocked || action.disabled} />
        </ButtonRow>
      }
    >
      <TeamFeedback flow={flow} />
      {children}
    </TeamDialog>
  );
}
