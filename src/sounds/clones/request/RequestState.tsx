import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { isFinal } from "@/paid/taskStates";
import { type Readable, type ToolFlow, useWaiting } from "@/paid/toolControls";
import { UnsentNote } from "@/paid/UnsentNote";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { useUnheard } from "../../useUnheard";
import { isUnsent, type VoiceTask } from "./voiceRequest";

interface RequestWords {
  /** By the state of the request. */
  titles: Record<string, string>;
  /** While nobody knows anything of it. */
  unknown: string;
  query: string;
  submit: string;
  close: string;
  next: string;
  /** What asking again does, and what it doesn't. */
  note?: string;
}

interface PendingFlow extends Pick<ToolFlow, "steps"> {
  store: Readable<{ isUnsent: boolean }>;
  retrySubmit(): unknown;
  closeUnsent(): unknown;
  next(): unknown;
}

interface RequestStateProps {
  flow: PendingFlow;
  task?: VoiceTask;
  words: RequestWords;
  /** It is the one that the page waits for, not one of the earlier ones. */
  isPending: boolean;
  /** There is something better to do with the result than to go on with the next. */
  isNextPlain?: boolean;
  onQuery(): void;
  /** What was ordered, and what came of it. */
  children: ReactNode;
}

/** A request that was agreed to, with all that can be done about it. */
export function RequestState(props: RequestStateProps) {
  const { flow, task, words, children } = props;
  const isAsking = useWaiting(flow) && !task;
  const unheard = useUnheard(flow, words.unknown);
  return (
    <View style={styles.card}>
      <Text kind="title" accessibilityLiveRegion="polite">
        {task ? words.titles[task.status] : unheard.title}
      </Text>
      {children}
      {!task && unheard.isUnsent && <UnsentNote />}
      {!isAsking && <Actions {...props} />}
      {words.note && <Text kind="note">{words.note}</Text>}
    </View>
  );
}

function Actions({ flow, task, words, isPending, isNextPlain, onQuery }: RequestStateProps) {
  const disabled = useWaiting(flow);
  return (
    <View style={styles.actions}>
      {isPending && task && isFinal(task) && (
        <Button
          kind={isNextPlain ? "plain" : "main"}
          title={words.next}
          disabled={disabled}
          onPress={flow.next}
        />
      )}
      <Button title={words.query} disabled={disabled} onPress={onQuery} />
      {isPending && isUnsent(task) && (
        <>
          <Button title={words.submit} disabled={disabled} onPress={flow.retrySubmit} />
          <Button title={words.close} disabled={disabled} onPress={flow.closeUnsent} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  actions: { gap: 10 },
});
