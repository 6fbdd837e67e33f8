/*
 * Chooses which part of a phone number change to show from what the flow holds: a spinner until it
 * has loaded, then the ending, the verification or the start. The parts share one flow and the
 * same messages, so an error stays visible when the part changes.
 */
import { ActivityIndicator, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { StepButton } from "../StepButton";
import { StepMessages } from "../StepMessages";
import { PhoneChangeEnd } from "./PhoneChangeEnd";
import { PhoneChangeStart } from "./PhoneChangeStart";
import { PhoneVerification } from "./PhoneVerification";
import { createPhoneChangeFlow } from "./phoneChangeFlow";
import { phoneChangeTerminal } from "./phoneChangeRecords";

interface PhoneChangeScreenProps {
  accountId: string;
  onBack(): void;
  onChanged(): Promise<unknown>;
}

export function PhoneChangeScreen({ accountId, onBack, onChanged }: PhoneChangeScreenProps) {
  const flow = useFlow(() => createPhoneChangeFlow(accountId, onChanged));
  const { isLoaded, pending, outcome, notice } = useStore(flow.store);
  const { error } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  // An outcome alone isn't an end, since a change that is underway has one too.
  const isEnded = outcome !== undefined && phoneChangeTerminal(outcome);
  const { muted } = useTheme();
  const messages = <StepMessages error={error} notice={notice} />;

  if (!isLoaded) return <ActivityIndicator color={muted} style={{ padding: 60 }} />;
  // Comes before the check for a pending change, so an ended one shows its ending even while its
  // receipt is held.
  if (isEnded) {
    return <PhoneChangeEnd flow={flow} change={outcome} messages={messages} onBack={onBack} />;
  }
  if (pending) return <PhoneVerification flow={flow} messages={messages} />;
  return (
    <View style={{ gap: 12 }}>
      <PhoneChangeStart flow={flow} messages={messages} />
      <StepButton title="重新读取账号状态" disabled={busy} onPress={flow.reload} />
    </View>
  );
}
