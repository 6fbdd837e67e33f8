import { type ReactNode, useState } from "react";
import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { ProjectSheet } from "./ProjectSheet";
import { Question, type QuestionWords } from "./Question";

interface ControlResultProps {
  title: string;
  backLabel: string;
  steps: Steps;
  /** It is an earlier one, which is only looked at. */
  isReview: boolean;
  /** Nothing while nobody knows. */
  status?: "not_started" | "done";
  /** Nothing can be done about it before the stored one can be read. */
  isLocked: boolean;
  words: {
    unknown: string;
    notStarted: string;
    check: string;
    resend: string;
    stop: string;
    question: QuestionWords;
    leave: string;
  };
  /** What it was about. */
  about: ReactNode;
  /** What has become of it. */
  outcome: ReactNode;
  onCheck(): void;
  onResend(): void;
  onStop(): void;
  onLeave(): void;
  onClose(): void;
}

/** What has become of a change that the service makes by itself. */
export function ControlResult(props: ControlResultProps) {
  const { steps, isReview, status, isLocked, words, onStop } = props;
  const busy = useStore(steps.state, isUserBusy);
  const [isAsking, setAsking] = useState(false);
  const isDisabled = busy || isLocked;
  return (
    <ProjectSheet
      title={props.title}
      backLabel={props.backLabel}
      steps={steps}
      onClose={() => !busy && props.onClose()}
    >
      {props.about}
      {status === "done" ? (
        <>
          {props.outcome}
          <Button
            kind="main"
            title={words.leave}
            disabled={isReview ? busy : isDisabled}
            onPress={props.onLeave}
          />
        </>
      ) : (
        <>
          <Text kind="section">{status ? words.notStarted : words.unknown}</Text>
          <Button kind="main" title={words.check} disabled={busy} onPress={props.onCheck} />
          {!isReview && status && (
            <Button title={words.resend} disabled={isDisabled} onPress={props.onResend} />
          )}
          {!isReview && !isAsking && (
            <Button
              kind="link"
              title={words.stop}
              disabled={isDisabled}
              onPress={() => setAsking(true)}
            />
          )}
          {isAsking && (
            <Question
              {...words.question}
              disabled={isDisabled}
              onConfirm={() => {
                setAsking(false);
                onStop();
              }}
              onCancel={() => setAsking(false)}
            />
          )}
        </>
      )}
    </ProjectSheet>
  );
}
