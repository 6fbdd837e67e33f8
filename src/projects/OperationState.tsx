/*
 * Puts the standing of an operation into words and offers the steps that are open to the user.
 * OperationState reads pending and outcome from the flow's store, looks up its texts by status,
 * and places the caller's result element between those texts and the buttons. NextSteps reads the
 * same store to choose and title the buttons, and hands each press back to the flow through
 * control or check. Neither keeps a copy of the operation; the only local state is whether the
 * question about stopping is open.
 */
import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { OperationPageProps } from "./OperationPage";
import type { CommandMode } from "./projectFields";
import { commandsFor } from "./projectOperation";
import { Question, QuestionSheet } from "./Question";
import type { OperationRecord } from "./recordList";

/** How the pending operation stands, and what the user can do about it. */
export function OperationState<Row extends OperationRecord, Status extends string>(
  props: OperationPageProps<Row, Status>,
) {
  const { flow, words } = props;
  const { pending, outcome } = useStore(flow.store);
  const { kind, fills, heading, states, stepsIn } = words;
  const status = outcome?.status;
  // Until an outcome is known there is no status, and only words with fills have a line for that,
  // their unknown text.
  const state = status ? states[status] : fills?.unknown;
  // A status without a note of its own falls back to the general one. Without fills both are
  // undefined and the line is left out.
  const note = (status && fills?.notes[status]) ?? fills?.note;
  // With fills, an ended operation loses its buttons altogether. Without them the buttons stay,
  // but checking is no longer the main one.
  const hasEnded = status !== undefined && kind.ends.includes(status);
  return (
    <>
      {heading && pending && <Text kind="heading">{heading(pending)}</Text>}
      {state && <Text kind="section">{state}</Text>}
      {note && <Text kind="small">{note}</Text>}
      {props.result}
      {!(fills && hasEnded) && (
        // Whether to stop one thing is another question than whether to stop the next.
        <NextSteps key={status && stepsIn?.[status]?.stop} {...props} isAside={hasEnded} />
      )}
    </>
  );
}

function NextSteps<Row extends OperationRecord, Status extends string>(
  props: OperationPageProps<Row, Status> & { isAside: boolean },
) {
  const { flow, words, reviewOnly, isAside } = props;
  const { pending, outcome, unreadable } = useStore(flow.store);
  const disabled = useStore(flow.steps.state, isUserBusy) || unreadable !== "";
  const [isAsking, setAsking] = useState(false);
  const status = outcome?.status;
  const mode = pending?.command?.mode;
  const commands = commandsFor(words.kind, status, pending?.command);
  // A review may check and stop, but it continues only in the statuses that the words list for it.
  const mayGoOn = !reviewOnly || (status && words.goesOnInReview?.includes(status));
  const canContinue = commands.canContinue && mayGoOn;
  // The later spread wins, so a status replaces just the titles it names and the others keep their
  // general wording.
  const said = { ...words.steps, ...(status && words.stepsIn?.[status]) };
  // Set only when a stop was already sent and there are words for sending it again. That press
  // then skips the question, which was answered the first time.
  const stopAgain = mode === "cancel" ? said.resendStop : undefined;

  function send(command: CommandMode) {
    setAsking(false);
    flow.control(command);
  }
  const question = {
    ...words.stopping,
    disabled,
    onConfirm: () => send("cancel"),
    onCancel: () => setAsking(false),
  };
  // Without fills the question takes the place of the buttons. With fills they stay, and the
  // question opens as a sheet of its own further down.
  if (isAsking && !words.fills) return <Question {...question} />;
  return (
    <View style={{ gap: 10 }}>
      {canContinue && (
        <Button
          kind="main"
          title={mode === "continue" ? said.resend : said.continue}
          disabled={disabled}
          onPress={() => send("continue")}
        />
      )}
      <Button
        kind={canContinue || isAside ? "plain" : "main"}
        title={said.check}
        disabled={disabled}
        onPress={flow.check}
      />
      {commands.canStop && (
        <Button
          kind="link"
          title={stopAgain ?? said.stop}
          disabled={disabled}
          onPress={() => (stopAgain ? send("cancel") : setAsking(true))}
        />
      )}
      {isAsking && words.fills && (
        <QuestionSheet {...question} backLabel={words.fills.backToResult} steps={flow.steps} />
      )}
    </View>
  );
}
