/*
 * Holds the fixed rules of the five kinds of operation that can be continued or stopped: where
 * each is stored and sent, and which statuses count as ended, running or continuable. The status
 * names come from the return types of the result readers, so they follow those readers. The
 * imports are types only and load nothing at run time.
 */
import type { copyResult } from "./copyRecords";
import type { OperationKind } from "./projectOperation";
import type { projectResult } from "./projectRecords";
import type { receiveResult } from "./receiveRecords";
import type { renameResult } from "./renameRecords";
import type { shareResult } from "./shareRecords";

/**
 * Parameters of type never[] let a reader with any parameters fit, as only its result matters.
 */
type StatusOf<Read extends (...args: never[]) => { status: string }> = ReturnType<Read>["status"];

/**
 * A creation that was stopped is "cancelled", where the other four kinds say "stopped".
 */
export const creating: OperationKind<StatusOf<typeof projectResult>> = {
  journal: "project-create",
  path: "projects",
  fallback: "原项目结果待核对",
  ends: ["ready", "cancelled", "removed"],
  continuable: ["not_started", "retry"],
  running: ["creating"],
  pause: 1000,
  waitsAfterFailure: false,
  outOfTimeIn: ["retry", "not_started", "ready"],
  forgetsAtEnd: true,
  sendsWhenClosed: true,
};

export const renaming: OperationKind<StatusOf<typeof renameResult>> = {
  journal: "project-rename",
  path: "project-renames",
  fallback: "原改名结果待核对",
  ends: ["ready", "completed", "stopped"],
  continuable: ["not_started", "retry", "unconfirmed"],
  running: ["pending"],
  pause: 1000,
  waitsAfterFailure: false,
  outOfTimeIn: ["retry", "conflict", "not_started"],
  forgetsAtEnd: true,
  sendsWhenClosed: true,
};

/**
 * The only kind with a revocable status: "ready" is an end, yet a ready share can still be
 * withdrawn.
 */
export const sharing: OperationKind<StatusOf<typeof shareResult>> = {
  journal: "project-share",
  path: "project-shares",
  fallback: "原工程共享待核对",
  ends: ["ready", "stopped", "expired", "superseded", "completed"],
  continuable: ["not_started", "retry", "unconfirmed"],
  revocable: ["ready"],
  running: ["pending"],
  pause: 1200,
  waitsAfterFailure: true,
  outOfTimeIn: ["retry", "not_started"],
  forgetsAtEnd: false,
  sendsWhenClosed: false,
};

/**
 * Unlike in the other kinds, "not_started" is not continuable here.
 */
export const receiving: OperationKind<StatusOf<typeof receiveResult>> = {
  journal: "project-receive",
  path: "project-receives",
  fallback: "原工程接收待核对",
  ends: ["ready", "stopped", "removed"],
  continuable: ["retry", "unconfirmed"],
  running: ["pending"],
  pause: 1200,
  waitsAfterFailure: true,
  outOfTimeIn: ["retry", "not_started"],
  forgetsAtEnd: false,
  sendsWhenClosed: false,
};

/**
 * "archived" is no end: it counts as running and can be continued, but not stopped. In the journal
 * tests a copy that is archived because the computer is offline becomes "ready" after going on.
 */
export const copying: OperationKind<StatusOf<typeof copyResult>> = {
  journal: "project-copy",
  path: "project-copies",
  fallback: "原可编辑副本待核对",
  ends: ["ready", "stopped", "completed"],
  continuable: ["not_started", "retry", "unconfirmed", "conflict", "archived"],
  running: ["pending", "archived"],
  pause: 1200,
  waitsAfterFailure: true,
  outOfTimeIn: ["retry", "not_started", "archived", "conflict"],
  unstoppableIn: ["archived"],
  forgetsAtEnd: true,
  sendsWhenClosed: true,
};
