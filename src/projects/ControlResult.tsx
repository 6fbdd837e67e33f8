/*
 * Shows one change in a sheet and offers what fits its state. Without a result the state is
 * unknown; a result for which pages.outcome gives nothing means not started; an outcome means that
 * the user can leave. Until there is an outcome the user can check again and, unless it is a
 * review, stop the change after a second question. The actions themselves belong to the flow,
 * whose store then brings the new state.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { ControlPages, ProjectChange } from "./controlPages";
import { ProjectSheet } from "./ProjectSheet";
import type { ControlOutcome, ProjectControl } from "./projectControl";
import { Question } from "./Question";

interface ControlResultProps<
  Intent extends ProjectChange,
  Result extends ControlOutcome,
  Done extends Result,
> {
  flow: Omit<ProjectControl<Intent, Result, Done>, "open">;
  pages: ControlPages<Intent, Result>;
  intent: Intent;
  /** It is an earlier one, which is only looked at. */
  isReview: boolean;
  /**
   * Missing for as long as nothing is known about the change; resending is offered only once there
   * is a result.
   */
  result?: Result;
  onLeave(): void;
}

/** What has become of a change that the service makes by itself. */
export function ControlResult<
  Intent extends ProjectChange,
  Result extends ControlOutcome,
  Done extends Result,
>({ flow, pages, intent, isReview, result, onLeave }: ControlResultProps<Intent, Result, Done>) {
  const words = pages.words.result;
  const busy = useStore(flow.steps.state, isUserBusy);
  // This locks leaving, resending and stopping, but not checking, which waits only while the flow
  // is busy.
  const isUnreadable = useStore(flow.store, ({ unreadable }) => unreadable !== "");
  const [isAsking, setAsking] = useState(false);
  // Stays undefined both without a result and for a result that has no outcome yet, so the heading
  // below looks at result again to tell the two apart.
  const outcome = result && pages.outcome(result);
  /** Nothing can be done about it before the stored one can be read. */
  const isLocked = busy || (isUnreadable && !isReview);
  return (
    <ProjectSheet
      title={words.title}
      backLabel={words.backLabel}
      steps={flow.steps}
      onClose={() => !busy && flow.hide()}
    >
      <Text kind="heading">{intent.projectName}</Text>
      {pages.about(intent).map((line) => (
        <Text key={line} kind="note">
          {line}
        </Text>
      ))}
      <Text kind="section">{outcome?.title ?? (result ? words.notStarted : words.unknown)}</Text>
      {outcome?.notes.map((note) => (
        <Text key={note} kind="small">
          {note}
        </Text>
      ))}
      {outcome ? (
        <Button kind="main" title={words.leave} disabled={isLocked} onPress={onLeave} />
      ) : (
        <Button kind="main" title={words.check} disabled={busy} onPress={flow.check} />
      )}
      {!outcome && !isReview && (
        <>
          {result && <Button title={words.resend} disabled={isLocked} onPress={flow.resend} />}
          {isAsking ? (
            <Question
              {...words.question}
              disabled={isLocked}
              onConfirm={() => {
                // Closes the question before the stop begins, so that it can't be confirmed twice
                // and isn't still open if stopping fails.
                setAsking(false);
                void flow.stop();
              }}
              onCancel={() => setAsking(false)}
            />
          ) : (
            <Button
              kind="link"
              title={words.stop}
              disabled={isLocked}
              onPress={() => setAsking(true)}
            />
          )}
        </>
      )}
    </ProjectSheet>
  );
}
