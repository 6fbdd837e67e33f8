import { createStore } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { type CommandedName, journalWords, type OperationJournal } from "./operationJournal";
import type { CapabilityPlace, Command, CommandMode, OperationResult } from "./projectFields";

/** How one kind of operation on projects differs from the others. */
export interface OperationKind<Status extends string> {
  journal: CommandedName;
  /** Where the service has it, under "mobile/desktop/". */
  path: string;
  /** What a failure without words of its own is called. */
  fallback: string;
  /** Nothing more comes after these. */
  ends: readonly Status[];
  /** In these the user can have it go on. */
  continuable: readonly Status[];
  /** In these it can still be taken back, although it has ended. */
  revocable?: readonly Status[];
  /** In these it is asked about again by itself, after so many milliseconds. */
  running: readonly Status[];
  pause: number;
  /** After an automatic question that failed the user has to ask. */
  waitsAfterFailure: boolean;
  /** A command that ran out is forgotten in these alone: in others it may still take effect. */
  outOfTimeIn: readonly Status[];
  /** In these nothing can be stopped any more, so that a stop that never arrived is forgotten. */
  unstoppableIn?: readonly Status[];
  /** Commands are forgotten also when the operation is over. */
  forgetsAtEnd: boolean;
  /** What was stored is sent also when its sheet was closed at that moment. */
  sendsWhenClosed: boolean;
}

interface Intent {
  teamId: number;
  requestId: string;
  command?: Command;
}

interface ProjectOperationState<Wish, Result, Source> extends OperationState<Wish, Result> {
  /** Why the stored operation can't be shown: it makes no sense. */
  unreadable: string;
  /** What a new operation would begin from. */
  source?: Source;
}

interface OperationParts<Wish extends Intent, Status extends string, Result, Source> {
  kind: OperationKind<Status>;
  journal: OperationJournal<Wish>;
  readResult(value: unknown, accountId: string, intent: Wish): Result;
  /** What is sent of an operation, beside its place and its id. */
  bodyOf(intent: Wish): object;
  /** Reads what a new operation would begin from, where that can be asked for. */
  readSource?(value: unknown): Source;
  /** What that is about, as a part of the address. */
  filter?: string;
  /** Commands stay with what is only looked at. */
  keepsCommands?: boolean;
}

const mostQuestions = 30;

/** What the user can have done about an operation that stands so. */
export function commandsFor<Status extends string>(
  kind: OperationKind<Status>,
  status: Status | undefined,
  command: Command | undefined,
) {
  const isIn = (statuses: readonly Status[] = []) => !!status && statuses.includes(status);
  const isOpen = !isIn(kind.ends);
  const isAsked = command?.mode === "continue" || isIn(kind.continuable);
  return {
    canContinue: isOpen && command?.mode !== "cancel" && isAsked,
    canStop: isIn(kind.revocable) || (isOpen && !isIn(kind.unstoppableIn)),
  };
}

/**
 * One operation that the desktop client carries out on projects: stored, sent, then asked about until it
 * has ended. It can be continued or stopped by commands with ids of their own.
 */
export function createProjectOperation<
  Wish extends Intent,
  Status extends string,
  Result extends OperationResult<Status>,
  Source = undefined,
>(place: CapabilityPlace, parts: OperationParts<Wish, Status, Result, Source>) {
  const { accountId, teamId, capabilityId } = place;
  const { kind, journal: record, readResult, bodyOf, readSource, filter = "" } = parts;
  const words = journalWords[kind.journal];
  const steps = createSteps(kind.fallback);
  const store = createStore<ProjectOperationState<Wish, Result, Source>>(() => ({
    isReady: false,
    unreadable: "",
  }));
  const { getState, setState } = store;
  const root = `mobile/desktop/${kind.path}`;
  let isOpen = false;
  let stopAsking = () => {};

  async function post(intent: Wish, requestId: string, fields: object, path = "") {
    demand(isOpen || kind.sendsWhenClosed, "页面已关闭，原操作记录保留");
    const body = { teamId, capabilityId, requestId, ...fields };
    const { value } = await requestForAccount(accountId, root + path, body);
    return readResult(value, accountId, intent);
  }

  const journal = createJournaledOperation<Wish, Result>(store, {
    record,
    words: { other: words.other, changed: words.changed },
    async query(intent) {
      const { requestId, command } = intent;
      const about = command ? `&commandId=${command.requestId}` : "";
      const path = `${root}/${requestId}?teamId=${teamId}&capabilityId=${capabilityId}${about}`;
      const { value } = await requestForAccount(accountId, path);
      return readResult(value, accountId, intent);
    },
    isOpen: () => isOpen,
    onAnswer: forgetCommand,
  });

  function demandEnd(refusal: string) {
    const { outcome } = getState();
    demand(outcome && kind.ends.includes(outcome.status), refusal);
  }

  /** Once a command has taken effect, or can't any more, another one may follow. */
  async function forgetCommand({ status, commandState }: Result, { command }: Wish) {
    const { pending } = getState();
    if (
      parts.keepsCommands ||
      !pending ||
      !command ||
      (kind.ends.includes(status) && !kind.forgetsAtEnd)
    )
      return;
    const isLost = commandState === "not_found" && command.mode === "cancel";
    const isOver =
      commandState === "completed" ||
      (commandState === "expired" && kind.outOfTimeIn.includes(status)) ||
      (isLost && kind.unstoppableIn?.includes(status));
    if (isOver) await journal.note(pending, (stored) => ({ ...stored, command: undefined }));
  }

  /** The same command goes out again under its own id. A stop is never taken back. */
  const withCommand =
    (mode: CommandMode) =>
    (stored: Wish): Wish => {
      if (stored.command?.mode === mode) return stored;
      demand(stored.command?.mode !== "cancel", words.command);
      return { ...stored, command: { mode, requestId: randomUuid() } };
    };

  /** Puts an operation that the service knows in the place of what was shown. */
  async function take(intent: Wish) {
    if (getState().unreadable) await record.replace(intent);
    setState({ unreadable: "", outcome: undefined });
    await journal.adopt(intent);
  }

  /** Forgets what has ended. What hasn't stays. */
  async function finish(unfinished: string = words.unfinished) {
    const { pending } = getState();
    if (!pending) return;
    demandEnd(unfinished);
    await journal.finish(pending);
    setState({ outcome: undefined });
  }

  return {
    store,
    steps,
    /** With fields it is asked by what they say. */
    async readSource(fields?: object) {
      const query = `?teamId=${teamId}&capabilityId=${capabilityId}${filter}`;
      const { value } = fields
        ? await requestForAccount(accountId, `${root}/preflight`, {
            teamId,
            capabilityId,
            ...fields,
          })
        : await requestForAccount(accountId, `${root}/preflight${query}`);
      setState({ source: readSource?.(value) });
    },
    demandEnd,
    finish,
    take,
    ask: journal.ask,
    isOpen: () => isOpen,
    /** Reads what is stored, and goes on with that as the sheet wants. */
    open(next: () => Promise<unknown>) {
      isOpen = true;
      stopAsking();
      stopAsking = journal.follow(steps, (result, asked) => {
        const waits = kind.waitsAfterFailure && steps.state.getState().failed;
        const isRunning = !!result && kind.running.includes(result.status);
        return isRunning && !waits && asked < mostQuestions ? kind.pause : undefined;
      });
      return steps.run(async () => {
        setState({ unreadable: await journal.restore() });
        if (getState().pending) await journal.ask();
        await next();
      }, true);
    },
    close() {
      isOpen = false;
      stopAsking();
    },
    async send(intent: Wish, fields = bodyOf(intent)) {
      setState({ outcome: undefined });
      await journal.send(intent, (stored) => post(stored, stored.requestId, fields));
    },
    check: () => steps.run(journal.ask),
    control: (mode: CommandMode) =>
      steps.run(() =>
        journal.tell((noted) => {
          const { requestId, command } = noted;
          return post(noted, command?.requestId ?? "", bodyOf(noted), `/${requestId}/${mode}`);
        }, withCommand(mode)),
      ),
    setAside: () =>
      steps.run(async () => {
        await record.setAside();
        setState({ unreadable: "" });
      }),
    /** Makes room for another operation, if what is shown has ended. */
    async makeRoom(refusal: string) {
      await journal.ask();
      await finish(refusal);
    },
    /**
     * Forgets what has ended, and shows it until whoever opened the sheet has taken it over. Where that
     * fails it stays, to be handed over again.
     */
    async handOver(take: () => unknown) {
      const { pending, outcome } = getState();
      await finish();
      if (!isOpen) return;
      setState({ pending, outcome });
      await take();
    },
  };
}
