import type { OperationKind } from "./projectOperation";
import type { QuestionWords } from "./Question";

interface StepWords {
  check: string;
  continue: string;
  /** The same again, when its answer was lost. */
  resend: string;
  stop: string;
  resendStop?: string;
}

/** What the page of one kind of operation says, and how it is laid out. */
export interface OperationWords<Intent, Status extends string> {
  kind: OperationKind<Status>;
  /** What its records are called. */
  noun: string;
  /** The pending operation takes the whole page, and so does a record that is opened. */
  fills?: {
    title: string;
    /** Where only records are looked at. */
    reviewTitle: string;
    /** Said while the state isn't known yet. */
    unknown: string;
    /** What else is said of some states, and of all others. */
    notes: { [status in Status]?: string };
    note: string;
    /** Where the question leads back to that is asked before it is stopped. */
    backToResult: string;
    /** Asked before a record takes the place of what can't be read. */
    replacing(intent: Intent): Pick<QuestionWords, "title" | "note">;
  };
  title: string;
  /** Where the page leads back to; another one leads back from one earlier record. */
  backLabel: string;
  backToRecords?: string;
  heading?(intent: Intent): string;
  states: { [status in Status]: string };
  steps: StepWords;
  stepsIn?: { [status in Status]?: Partial<StepWords> };
  stopping: QuestionWords;
  /** In these an earlier one can go on also where it is only looked at. */
  goesOnInReview?: readonly Status[];
  records: { title: string; note?: string; empty: string };
  /** Takes up again what isn't over yet, as these states of records say. */
  restoring?: { title: string; states: readonly string[] };
}
