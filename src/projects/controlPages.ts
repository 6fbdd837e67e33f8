import type { QuestionWords } from "./Question";

interface ResultWords {
  title: string;
  backLabel: string;
  /** Nobody knows yet what became of it. */
  unknown: string;
  notStarted: string;
  check: string;
  resend: string;
  stop: string;
  question: QuestionWords;
  leave: string;
}

/** A change of one project, as it is stored and listed. */
export interface ProjectChange {
  requestId: string;
  projectName: string;
}

/** How changes of one kind are told of. */
export interface ControlPages<Intent, Result> {
  words: {
    pending: string;
    check: string;
    reloadStored: string;
    history: string;
    historyNote?: string;
    leaveHistory: string;
    view: string;
    restore: string;
    /** The same, while the stored change can't be read. */
    keepAndRestore: string;
    empty: string;
    more: string;
    reload: string;
    result: ResultWords;
  };
  /** What a change is about, beside its project. Lists show the first line. */
  about(intent: Intent): string[];
  /** What has come of it; nothing while that isn't known. */
  outcome(result: Result): { title: string; notes: string[] } | undefined;
}
