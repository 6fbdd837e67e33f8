import { useState } from "react";
import { View } from "react-native";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import type { Command, CommandMode } from "./projectFields";
import { Question, QuestionSheet, type QuestionWords } from "./Question";

interface OperationStepsProps {
  command?: Command;
  canContinue: boolean;
  canStop: boolean;
  disabled: boolean;
  /** Something else is the next step. */
  isAside?: boolean;
  words: {
    check: string;
    continue: string;
    /** The same again, when its answer was lost. */
    resend: string;
    stop: string;
    resendStop?: string;
    question: QuestionWords;
  };
  /** For a question on a page of its own, where it doesn't stand among the buttons. */
  page?: { backLabel: string; steps: Steps };
  onCheck(): void;
  onCommand(mode: CommandMode): void;
}

/** What the user can do about an operation that is pending. */
export function OperationSteps({ command, words, disabled, page, ...props }: OperationStepsProps) {
  const { canContinue, canStop, isAside = false, onCheck, onCommand } = props;
  const [isAsking, setAsking] = useState(false);
  const isStopped = command?.mode === "cancel" && words.resendStop !== undefined;
  const close = () => setAsking(false);
  const stop = () => {
    close();
    onCommand("cancel");
  };
  const question = { ...words.question, disabled, onConfirm: stop, onCancel: close };
  if (isAsking && !page) return <Question {...question} />;
  return (
    <View style={{ gap: 10 }}>
      {canContinue && (
        <Button
          kind="main"
          title={command?.mode === "continue" ? words.resend : words.continue}
          disabled={disabled}
          onPress={() => onCommand("continue")}
        />
      )}
      <Button
        kind={canContinue || isAside ? "plain" : "main"}
        title={words.check}
        disabled={disabled}
        onPress={onCheck}
      />
      {canStop && (
        <Button
          kind="link"
          title={isStopped ? (words.resendStop ?? "") : words.stop}
          disabled={disabled}
          onPress={isStopped ? stop : () => setAsking(true)}
        />
      )}
      {isAsking && page && <QuestionSheet {...question} {...page} />}
    </View>
  );
}
