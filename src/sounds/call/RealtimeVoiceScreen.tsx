/*
 * Ties a call flow to the call page and to the budget sheet beside it. State runs from the flow's
 * store into both, and taps run back to the flow.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { useFlow } from "@/ui/useFlow";
import { ApkVoiceCallScreen } from "./ApkVoiceCallScreen";
import { BudgetSheet } from "./BudgetSheet";
import { createCallFlow } from "./callFlow";
import type { RealtimeTask } from "./callTask";

interface RealtimeVoiceScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
}

const useRealtimeVoice = (scope: { accountId: string; teamId: number }) =>
  useFlow(() => createCallFlow(scope));

/** A live voice call with the assistant, with its budget before it. Each call is a visit of its own. */
export function RealtimeVoiceScreen(props: RealtimeVoiceScreenProps) {
  // A new key makes React drop the old visit and mount another, so nothing kept in the old one
  // carries over.
  const [visit, setVisit] = useState(0);
  return <Visit key={visit} {...props} onAgain={() => setVisit(visit + 1)} />;
}

interface VisitProps extends RealtimeVoiceScreenProps {
  onAgain(): void;
}

function Visit({ accountId, teamId, onBack, onAgain }: VisitProps) {
  const flow = useRealtimeVoice({ accountId, teamId });
  const { muted, elapsed, error, phase, task, isOver } = useStore(flow.store);
  // Leaving doesn't wait for `stop` to finish: the page goes back at once.
  function leave() {
    flow.stop();
    onBack();
  }
  // An error hides phase and settlement. Otherwise they are joined, as in "通话已结束 · 已结算 2 普通算力", or
  // the phase stands alone while there is no task.
  const status = error || [phase, task && settlementOf(task)].filter(Boolean).join(" · ");
  const service = {
    muted,
    elapsed,
    status,
    onMute: flow.toggleMuted,
    onEnd: leave,
    onAgain: isOver ? onAgain : undefined,
  };
  return (
    <>
      <ApkVoiceCallScreen service={service} onBack={leave} />
      <BudgetSheet flow={flow} onLeave={leave} />
    </>
  );
}

/**
 * Any status but these two is told as still to be checked.
 */
function settlementOf({ settlementStatus, points }: RealtimeTask): string {
  if (settlementStatus === "settled") return `已结算 ${points} 普通算力`;
  return settlementStatus === "refunded" ? "原预算预占已退回" : "原预算预占待核对";
}
