import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createSteps } from "@/core/flow/steps";
import { cameToNothing, RequestError, requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { clipboard } from "@/platform/clipboard";
import { randomUuid } from "@/platform/random";
import { createTeamData } from "./teamData";
import {
  operationRow,
  type TeamChanges,
  type TeamListName,
  type TeamOperation,
} from "./teamOperations";
import { type InviteCode, readTeamAnswer, readTeamList, type TeamAnswer } from "./teamRecords";
import { type TeamRequest, TeamRequestJournal, unreadableRequest } from "./teamRequestJournal";

export interface TeamScope {
  accountId: string;
  teamId: number;
  /** The user's teams are others now, or another one is the current. */
  onChanged(): unknown;
}

type TeamDialogName = "create" | "join" | "invite";

interface TeamState extends OperationState<TeamRequest, TeamAnswer> {
  /** What was sent, for as long as this screen knows it: only then can it be sent again. */
  sent?: { requestId: string };
  /** The stored request makes no sense, and nothing is sent until the user has decided. */
  isUnreadable: boolean;
  /** What was done last. */
  notice: string;
  /** The code that is shown to be handed on. */
  invited?: InviteCode;
  dialog?: TeamDialogName;
  /** The teams that are listed. */
  list: TeamListName;
  /** Moves with every answer: the pages of the team are read anew. */
  reading: number;
}

const path = "mobile/teams";
const alreadyPending = "请先查询或停止原团队操作，再提交新的修改";
const readOperation = v.object({ operation: v.string() });

/** Changes teams, one change at a time. None is lost or made twice, whatever happens to its answer. */
export function createTeamFlow({ accountId, teamId, onChanged }: TeamScope) {
  const steps = createSteps("团队操作待确认，请核对原回执");
  const store = createStore<TeamState>(() => ({
    isReady: false,
    isUnreadable: false,
    notice: "",
    list: "created",
    reading: 0,
  }));
  const { getState, setState } = store;
  const record = TeamRequestJournal(accountId);
  const teams = createTeamData(accountId, readTeamList(accountId));

  /** What a refusal says of another request is no word about this one. */
  async function call(request: TeamRequest, place = "", body?: object): Promise<TeamAnswer> {
    try {
      const { value } = await requestForAccount(accountId, `${path}${place}`, body);
      return readTeamAnswer(value, request);
    } catch (error) {
      const isOfAnother = error instanceof RequestError && error.requestId !== request.requestId;
      throw isOfAnother ? new Error(error.message) : error;
    }
  }

  const journal = createJournaledOperation(store, {
    record,
    words: { other: alreadyPending, changed: alreadyPending },
    query: (request) => call(request, `/requests/${request.requestId}`),
    isOver: () => true,
    onAnswer: show,
  });

  async function show({ operation, state, invited }: TeamAnswer) {
    const { done, changesTeams, list: place } = operationRow(operation);
    const isDone = state === "confirmed";
    // Several invitations can be refused, one after another.
    const staysOpen = !isDone || operation === "reject";
    setState(({ reading, dialog, list }) => ({
      dialog: staysOpen ? dialog : undefined,
      list: (isDone && place) || list,
      notice: isDone ? done : "待确认操作已停止",
      sent: undefined,
      // The code of another team is found again among that team's invitations.
      invited: invited?.teamId === teamId ? invited : undefined,
      reading: reading + 1,
    }));
    teams.load();
    if (isDone && changesTeams) await onChanged();
  }

  const run = (step: () => Promise<unknown>) =>
    steps.run(async () => {
      setState({ notice: "" });
      try {
        await step();
      } catch (error) {
        const { pending } = getState();
        if (pending && cameToNothing(error)) await journal.finish(pending);
        throw error;
      }
    });

  async function restore() {
    try {
      await record.read();
      await journal.restore();
    } catch (error) {
      setState({ isUnreadable: errorText(error) === unreadableRequest });
      throw error;
    }
  }

  async function send<Operation extends TeamOperation>(
    operation: Operation,
    fields: TeamChanges[Operation],
  ) {
    const { isReady, pending } = getState();
    demand(isReady, "原操作记录尚未读取");
    demand(!pending, alreadyPending);
    const requestId = randomUuid();
    const team = "teamId" in fields ? { teamId: fields.teamId } : {};
    const body = { requestId, operation, ...fields };
    setState({ sent: body });
    const request = { requestId, operation, accountId, ...team };
    await journal.send(request, () => call(request, "", body));
  }

  async function resend() {
    const { pending, sent } = getState();
    if (!pending || sent?.requestId !== pending.requestId) return;
    await journal.send(pending, () => call(pending, "", sent));
  }

  /** Shows what came of an earlier change, such as the code of an invitation. */
  async function recover(requestId: string) {
    if (getState().pending?.requestId === requestId) return journal.ask();
    const { value } = await requestForAccount(accountId, `${path}/requests/${requestId}`);
    const operation = v.is(readOperation, value) ? value.operation : "";
    await show(readTeamAnswer(value, { requestId, operation, teamId }));
  }

  async function copyCode() {
    const { invited } = getState();
    if (!invited) return;
    const isCopied = await clipboard.write(invited.code).catch(() => false);
    demand(isCopied, "系统未确认复制，请长按上方邀请码复制");
    setState({ notice: "邀请码已复制" });
  }

  /** Before something else is looked at. What the user still has to decide stays. */
  function begin() {
    const { isReady, pending } = getState();
    if (!isReady || pending) return;
    steps.clearError();
    setState({ notice: "" });
  }

  return {
    store,
    steps,
    teams,
    async open() {
      teams.load(path);
      await run(restore);
    },
    close: teams.leave,
    /** Puts a request that makes no sense out of the way, and lets the user go on. */
    setAside: () =>
      run(async () => {
        const notice = await journal.restore();
        setState({ isUnreadable: false, notice });
      }),
    readAgain: () => run(restore),
    /** True when the change is settled. */
    execute: <Operation extends TeamOperation>(
      operation: Operation,
      fields: TeamChanges[Operation],
    ) => run(() => send(operation, fields)),
    recover: (requestId: string) => run(() => recover(requestId)),
    check: () => run(journal.ask),
    resend: () => run(resend),
    stop: () =>
      run(() =>
        journal.tell((pending) => {
          const { requestId, operation, teamId } = pending;
          return call(pending, `/requests/${requestId}/stop`, { operation, teamId });
        }),
      ),
    copyCode: () => run(copyCode),
    closeCode: () => setState({ invited: undefined }),
    begin,
    openDialog(dialog: TeamDialogName) {
      begin();
      setState({ dialog });
    },
    closeDialog: () => setState({ dialog: undefined }),
    showList: (list: TeamListName) => setState({ list }),
  };
}

export type TeamFlow = ReturnType<typeof createTeamFlow>;
