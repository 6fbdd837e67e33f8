import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import type { TaskState } from "./taskStates";
import { useJustSent, useWaiting } from "./toolControls";
import type { TaskWords } from "./toolWords";

/** A task as far as its card shows it. */
export interface ShownTask extends TaskState {
  createdAt: number;
  /** For tools that tell whether a running task was just heard of. */
  providerStatusVerified?: boolean;
  message: string;
}

export const timeOf = ({ createdAt }: { createdAt: number }) =>
  new Date(createdAt).toLocaleString("zh-CN");

export interface TaskCardProps {
  flow: { steps: Steps };
  words: TaskWords;
  /** None before the service was heard. */
  task?: ShownTask;
  title?: string;
  /** Of a request that nobody can tell anything else of at the moment. */
  requestId?: string;
  /** What was made. */
  name: string;
  /** What the user had asked for. */
  prompt?: string;
  /** What came of it, or stands in its place. */
  result: ReactNode;
  onQuery(): void;
  onArchive?(): void;
  /** More that can be done. */
  children?: ReactNode;
}

/** Something that was ordered, from its submission to its place in the library. */
export function TaskCard({ flow, words, task, name, prompt, result, ...props }: TaskCardProps) {
  const { title, requestId, onQuery, onArchive, children } = props;
  const isWaiting = useWaiting(flow);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const quiet = useJustSent(flow, task !== undefined) && styles.quiet;
  const { status = "unconfirmed", archive, message, providerStatusVerified } = task ?? {};
  const isUnsaved = archive?.canRetry ?? status === "completed";
  const isUnsure = status === "processing" && (hasFailed || providerStatusVerified === false);
  return (
    <Group style={styles.card}>
      <View style={[styles.texts, quiet]}>
        <Text kind="title" accessibilityLiveRegion="polite">
          {title ?? (isUnsure ? words.unverified : words.titles[status])}
        </Text>
        {task && (
          <Text kind="note">
            {name} · {timeOf(task)}
          </Text>
        )}
        {requestId && (
          <Text kind="note" selectable>
            请求编号 {requestId}
          </Text>
        )}
        {prompt && <Text numberOfLines={2}>{prompt}</Text>}
        {!!message && <Text>{message}</Text>}
      </View>
      {result}
      <View style={[styles.actions, quiet]}>
        <Button title={words.query} disabled={isWaiting} onPress={onQuery} />
        {isUnsaved && onArchive && (
          <Button title={words.retryArchive} disabled={isWaiting} onPress={onArchive} />
        )}
        {children}
      </View>
    </Group>
  );
}

const styles = StyleSheet.create({
  card: { gap: 14, marginHorizontal: 12, padding: 16 },
  texts: { gap: 6 },
  quiet: { opacity: 0 },
  actions: { gap: 10 },
});
