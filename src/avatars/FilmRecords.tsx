import type { ReactNode } from "react";
import { useStore } from "zustand";
import { type RecordsFlow, RecordsOverlay } from "@/paid/records/RecordsOverlay";
import type { RecordsView } from "@/paid/records/useRecords";
import { type Readable, useLasting, useWaiting } from "@/paid/toolControls";
import { type RecordWords, unsentTitle } from "@/paid/toolWords";
import { UnsentNote } from "@/paid/UnsentNote";
import { isOver, type SynthesisStatus } from "@/sounds/synthesis/synthesisTask";
import { Button } from "@/ui/Button";
import { FilmCard, type ShownFilm } from "./FilmCard";

interface FilmFlow<Film> extends RecordsFlow<Film> {
  accountId: string;
  teamId: number;
  store: Readable<{ receipt?: { requestId: string }; task?: Film; isUnsent: boolean }>;
  query(): unknown;
  resume(): unknown;
  next(): unknown;
}

interface FilmWords extends RecordWords {
  titles: Record<SynthesisStatus, string>;
  /** Of a request that the service has said nothing of. */
  unheard: string;
  play: string;
  query: string;
  resume: string;
  retry: string;
  close: string;
  next: string;
  /** Reads an earlier film again. */
  queryRecord: string;
}

interface FilmRecordsProps<Film> {
  flow: FilmFlow<Film>;
  view: RecordsView;
  words: FilmWords;
  /** What a row says of itself. */
  describe(film: Film): { title: string; note: string };
  /** Who speaks on it. */
  cover?(film: Film): ReactNode;
  /** What was ordered, in words and as width and height; nothing where the service never had it. */
  orderOf(film: Film): { note: string; ratio: string } | undefined;
  /** Closes a request that never arrived. */
  onCloseUnsent(): unknown;
}

/** The films that were made: opened one by one, or chosen to be taken off the list. */
export function FilmRecords<Film extends ShownFilm>(props: FilmRecordsProps<Film>) {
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
      show={(film) => (
        <FilmCard
          {...orderOf(film)}
          flow={flow}
          film={film}
          title={words.titles[film.status]}
          playLabel={words.play}
        >
          <Button
            title={words.queryRecord}
            disabled={disabled}
            onPress={() => flow.queryHistory(film)}
          />
        </FilmCard>
      )}
    />
  );
}

/** The request that the page waits for. */
function Pending<Film extends ShownFilm>(props: FilmRecordsProps<Film>) {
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
    <FilmCard
      {...(task && orderOf(task))}
      flow={flow}
      film={task}
      title={task ? words.titles[task.status] : unheard}
      playLabel={words.play}
    >
      {isRefused && <UnsentNote />}
      {actions.map(
        ({ title, run, on }) =>
          on && <Button key={title} title={title} disabled={disabled} onPress={run} />,
      )}
      {task && isOver(task) && !task.inFlight && (
        <Button
          kind={task.file ? "plain" : "main"}
          title={words.next}
          disabled={disabled}
          onPress={() => flow.next()}
        />
      )}
    </FilmCard>
  );
}
