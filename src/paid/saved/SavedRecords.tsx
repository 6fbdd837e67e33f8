import type { ReactNode } from "react";
import { useStore } from "zustand";
import { ActionButtons } from "@/ui/ActionButtons";
import { Button } from "@/ui/Button";
import { type RecordsFlow, RecordsOverlay } from "../records/RecordsOverlay";
import type { RecordsView } from "../records/useRecords";
import { isFinal } from "../taskStates";
import { type Readable, useLasting, useWaiting } from "../toolControls";
import { unsentTitle } from "../toolWords";
import { UnsentNote } from "../UnsentNote";
import { SavedCard, type ShownTask } from "./SavedCard";
import type { SavedStatus } from "./savedStates";
import type { savedRecordWords } from "./savedWords";

interface SavedFlow<Task> extends RecordsFlow<Task> {
  accountId: string;
  teamId: number;
  store: Readable<{ receipt?: { requestId: string }; task?: Task; isUnsent: boolean }>;
  query(): unknown;
  resume(): unknown;
  next(): unknown;
}

interface SavedRecordsWords extends ReturnType<typeof savedRecordWords> {
  titles: Record<SavedStatus, string>;
  play: string;
  unplayable: string;
  /** Of what waits half-way, and of an order without an answer. */
  resume: string;
  retry: string;
}

interface SavedRecordsProps<Task> {
  flow: SavedFlow<Task>;
  view: RecordsView;
  words: SavedRecordsWords;
  /** What a row says of itself. */
  describe(task: Task): { title: string; note: string };
  /** What a row shows, where that isn't its finished picture. */
  cover?(task: Task): ReactNode;
  /** What was ordered, in words and as width and height; nothing where the service never had it. */
  orderOf(task: Task): { note: string; ratio: string } | undefined;
  /** Closes a request that never arrived. */
  onCloseUnsent(): unknown;
}

/** What was made with a tool: opened one by one, or chosen to be taken off the list. */
export function SavedRecords<Task extends ShownTask>(props: SavedRecordsProps<Task>) {
  const { flow, view, words, describe, cover, orderOf } = props;
  const disabled = useWaiting(flow);
  return (
    <RecordsOverlay
      flow={flow}
      words={words}
      view={view}
      describe={describe}
      cover={cover}
      pending={<Pending {...props} />}
      show={(task) => (
        <SavedCard
          {...orderOf(task)}
          flow={flow}
          task={task}
          title={words.titles[task.status]}
          words={words}
        >
          <Button
            title={words.queryRecord}
            disabled={disabled}
            onPress={() => flow.queryHistory(task)}
          />
        </SavedCard>
      )}
    />
  );
}

/** The request that the page waits for. */
function Pending<Task extends ShownTask>(props: SavedRecordsProps<Task>) {
  const { flow, words, orderOf, onCloseUnsent } = props;
  const { receipt, task, isUnsent } = useStore(flow.store);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const disabled = useWaiting(flow);
  // Mostly the first answer is there before anyone could want something else.
  const isUnheard = useLasting(!task, 5000) || (!task && hasFailed);
  if (!receipt) return null;
  const isRefused = isUnsent && !task && !disabled;
  const asked = isUnheard ? words.unheard : "正在核对，请稍候";
  const unheard = isRefused ? unsentTitle : asked;
  const isResting = task?.status === "awaiting_resume" || task?.status === "blocked";
  const actions = [
    { title: words.query, run: flow.query, on: true },
    { title: words.resume, run: flow.resume, on: isResting },
    { title: words.retry, run: flow.resume, on: isUnheard },
    { title: words.close, run: onCloseUnsent, on: isUnheard },
  ];
  return (
    <SavedCard
      {...(task && orderOf(task))}
      flow={flow}
      task={task}
      title={task ? words.titles[task.status] : unheard}
      words={words}
    >
      {isRefused && <UnsentNote />}
      <ActionButtons actions={actions} disabled={disabled} />
      {task && isFinal(task) && !task.inFlight && (
        <Button
          kind={task.file ? "plain" : "main"}
          title={words.next}
          disabled={disabled}
          onPress={() => flow.next()}
        />
      )}
    </SavedCard>
  );
}
