import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { type PictureTask, TaskPicture } from "./TaskPicture";
import { isFinal, type TaskState } from "./taskStates";
import { type Readable, useHeld, useJustSent } from "./toolControls";

export interface TaskWords {
  titles: Record<TaskState["status"], string>;
  /** The title of a task that may have ended meanwhile, for tools that tell that apart. */
  unverified?: string;
  picture: string;
  query: string;
  retryArchive: string;
  retrySubmit: string;
  close: string;
  /** What these two are for. */
  unregistered: string;
  next: string;
}

/** A task of a picture tool, as far as its card shows it. */
export interface ShownTask extends PictureTask {
  createdAt: number;
  providerStatusVerified?: boolean;
  message: string;
  archive?: NonNullable<PictureTask["archive"]> & { message: string };
}

export const timeOf = ({ createdAt }: { createdAt: number }) =>
  new Date(createdAt).toLocaleString("zh-CN");

interface TaskCardProps {
  flow: { steps: Steps };
  accountId: string;
  words: TaskWords;
  /** None before the service was heard. */
  task?: ShownTask;
  /** What was made. */
  name: string;
  /** What the user had asked for. */
  prompt?: string;
  /** The shape of the picture, as in "3:4". */
  ratio: string;
  onQuery(): void;
  onArchive?(): void;
  /** More that can be done. */
  children?: ReactNode;
}

/** One picture that was ordered, from its submission to its place in the library. */
export function TaskCard({ flow, words, task, name, ...props }: TaskCardProps) {
  const { accountId, prompt, ratio, onQuery, onArchive, children } = props;
  const held = useHeld(flow);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const isQuiet = useJustSent(flow, task !== undefined);
  const { status = "unconfirmed", archive, message } = task ?? {};
  const isUnsure = status === "processing" && (hasFailed || !task?.providerStatusVerified);
  return (
    <View style={styles.card}>
      <View style={[styles.texts, isQuiet && styles.quiet]}>
        <Text accessibilityRole="header" accessibilityLiveRegion="polite" style={styles.title}>
          {(isUnsure && words.unverified) || words.titles[status]}
        </Text>
        {task && (
          <Text style={sheet.note}>
            {name} · {timeOf(task)}
          </Text>
        )}
        {prompt && (
          <Text numberOfLines={2} style={sheet.body}>
            {prompt}
          </Text>
        )}
        {!!message && <Text style={sheet.body}>{message}</Text>}
      </View>
      <TaskPicture
        accountId={accountId}
        task={task}
        hasFailed={hasFailed}
        ratio={ratio}
        label={words.picture}
      />
      {!!archive?.message && <Text style={[sheet.note, styles.centred]}>{archive.message}</Text>}
      <View style={[styles.actions, isQuiet && styles.quiet]}>
        <Button {...held} title={words.query} onPress={onQuery} />
        {archive?.canRetry && onArchive && (
          <Button {...held} title={words.retryArchive} onPress={onArchive} />
        )}
        {children}
      </View>
    </View>
  );
}

export interface PendingFlow {
  steps: Steps;
  store: Readable<{ receipt?: { id?: string }; task?: ShownTask }>;
  query(): unknown;
  retrySubmit(): unknown;
  closeUnregistered(): unknown;
  retryArchive(): unknown;
  next(): unknown;
}

interface PendingCardProps
  extends Pick<TaskCardProps, "accountId" | "words" | "name" | "prompt" | "ratio"> {
  flow: PendingFlow;
}

/** The request that the tool waits for, with all that can be done about it. */
export function PendingCard({ flow, words, ...card }: PendingCardProps) {
  const { receipt, task } = useStore(flow.store);
  const held = useHeld(flow);
  if (!receipt) return null;
  const isUnregistered = !receipt.id && (!task || task.status === "preparing");
  const isSaved = task?.archive?.status === "ready" || task?.archive?.status === "removed";
  const isDone = task?.status !== "completed" || isSaved;
  return (
    <TaskCard
      {...card}
      flow={flow}
      words={words}
      task={task}
      onQuery={flow.query}
      onArchive={flow.retryArchive}
    >
      {isUnregistered && (
        <>
          <Text style={sheet.note}>{words.unregistered}</Text>
          <Button {...held} title={words.retrySubmit} onPress={flow.retrySubmit} />
          <Button {...held} title={words.close} onPress={flow.closeUnregistered} />
        </>
      )}
      {task && isFinal(task) && (
        <Button
          kind="main"
          title={words.next}
          disabled={held.disabled || !isDone}
          faded={held.faded || !isDone}
          onPress={() => flow.next()}
        />
      )}
    </TaskCard>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 14,
    marginHorizontal: 12,
    padding: 16,
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  texts: { gap: 6 },
  title: { color: orlim.ink, fontSize: 18, fontWeight: "600" },
  quiet: { opacity: 0 },
  actions: { gap: 10 },
  centred: { textAlign: "center" },
});
