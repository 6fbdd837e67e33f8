import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount, serviceNow } from "@/core/net/accountClient";
import { demand, parseJson, reader } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { requestId as uuid } from "@/projects/projectFields";
import { analysisContinuation } from "../analysis/analysisContinuation";
import {
  budgetAnswerReader,
  type DesktopBudget,
  type DesktopBudgetQuote,
  isStoppedApproval,
  readBudgetQuote,
  readDesktopBudget,
  readPoints,
} from "./desktopBudget";
import {
  budgetReceiptKey,
  type DesktopReceipt,
  type DraftPlace,
  readDesktopReceipt,
  rememberBudgetReceipt,
  startDesktopReceipt,
} from "./desktopReceipts";
import type { DesktopTask } from "./desktopTask";

interface BudgetState {
  /** The ceilings as they are typed. */
  basic: string;
  aigc: string;
  quote?: DesktopBudgetQuote;
  budget?: DesktopBudget;
  receipt?: DesktopReceipt;
  /** What was stored has been read, and the service has told what became of it. */
  isReady: boolean;
  /** The user sets other ceilings in place of the budget that is shown. */
  isEditing: boolean;
  /** The desktop client is a simulated one. */
  isIsolated: boolean;
}

/** How much the desktop client may spend on one plan. Agreeing to it charges nothing and starts nothing. */
export function createBudgetFlow(place: DraftPlace) {
  const { accountId, teamId, draftRequestId } = place;
  const key = budgetReceiptKey(place);
  const store = createStore<BudgetState>(() => ({
    basic: "",
    aigc: "",
    isReady: false,
    isEditing: false,
    isIsolated: false,
  }));
  const { getState, setState } = store;
  const steps = createSteps("预算状态待确认，请核对原回执");
  const readAnswer = budgetAnswerReader(teamId);
  const readReceipt = receiptReader(place);
  /** Budgets that others have replaced. A task may go on naming the one that it was continued under. */
  const replaced = new Set<string>();
  /** How the task stood when it was last read what is spent. */
  let seen = "";

  async function call(path: string, body?: object): Promise<unknown> {
    const address = `mobile/desktop/budget/${path}`;
    const reply = await (body
      ? requestForAccount(accountId, address, { ...body, teamId })
      : requestForAccount(accountId, `${address}?teamId=${teamId}`));
    setState({ isIsolated: reply.environment === "isolated-fixture" });
    return readAnswer(reply.value);
  }

  /** Takes what the service tells of a confirmation. An older one makes room where it is named. */
  async function accept(value: unknown, requestId: string, replacedId?: string) {
    const isStopped = isStoppedApproval(value, requestId);
    const budget = isStopped ? undefined : readDesktopBudget(value);
    const kind = isStopped ? "stopped" : "accepted";
    const receipt: DesktopReceipt = { teamId, draftRequestId, requestId, kind };
    if (!(await rememberBudgetReceipt(key, receipt, replacedId))) return;
    setState({ receipt, budget, quote: undefined, isEditing: false, isReady: true });
  }

  function current(): DesktopReceipt {
    const { receipt } = getState();
    demand(receipt, "请核对原预算回执");
    return receipt;
  }

  async function query() {
    const { requestId } = current();
    await accept(await call(`requests/${requestId}`), requestId);
  }

  async function approve() {
    const { requestId, quoteToken } = current();
    demand(quoteToken, "请核对原预算回执");
    await accept(await call("approve", { requestId, quoteToken }), requestId);
  }

  async function confirm() {
    const { quote, receipt: earlier } = getState();
    demand(quote && quote.expiresAt > serviceNow(), "预算核验已到期，请重新核对");
    const { quoteToken } = quote;
    const requestId = randomUuid();
    const receipt = readReceipt({ teamId, draftRequestId, requestId, quoteToken, kind: "pending" });
    await startDesktopReceipt(key, receipt, earlier?.requestId);
    setState({ receipt, quote: undefined, budget: undefined });
    await approve();
  }

  /** An analysis goes on under a budget of its own, which takes the place of the shown one. */
  async function moveTo(budgetId: string, requestId: string) {
    const value = await call(budgetId);
    const budget = readDesktopBudget(value);
    demand(budget.id === budgetId, "原解析继续预算不一致");
    if (budget.state === "superseded") replaced.add(budgetId);
    else await accept(value, requestId, getState().receipt?.requestId);
  }

  /** Reads again how much is spent. What the user types meanwhile stays. */
  async function refresh({ id }: DesktopBudget) {
    const budget = readDesktopBudget(await call(id));
    if (getState().budget?.id === budget.id) setState({ budget });
  }

  /** Hears of every reading of the task that runs under the budget. */
  function follow(task: DesktopTask) {
    const { budget } = getState();
    if (!budget) return;
    const continuation = v.safeParse(analysisContinuation, task.analysisContinuation);
    const hasMoved = task.budgetId !== budget.id && !replaced.has(task.budgetId);
    if (hasMoved && continuation.success)
      return steps.run(() => moveTo(task.budgetId, continuation.output.requestId), true);
    const stand = `${task.status} ${task.job?.message}`;
    const isStopped = task.budgetStopped === true && budget.state === "active";
    if (stand === seen && !isStopped) return;
    return steps.run(async () => {
      await refresh(budget);
      seen = stand;
    }, true);
  }

  return {
    store,
    steps,
    open: () =>
      steps.run(async () => {
        const text = await readDesktopReceipt(key);
        if (text !== null) {
          setState({ receipt: readReceipt(parseJson(text)) });
          await query();
        }
        setState({ isReady: true });
      }),
    close() {},
    type: (ceilings: Partial<Pick<BudgetState, "basic" | "aigc">>) =>
      setState({ ...ceilings, quote: undefined }),
    edit: () => setState({ isEditing: true }),
    quote: () =>
      steps.run(async () => {
        const { basic, aigc } = getState();
        const basicMaxPoints = readPoints(basic);
        const aigcMaxPoints = readPoints(aigc);
        const wish = { draftRequestId, basicMaxPoints, aigcMaxPoints };
        const quote = readBudgetQuote(await call("quote", wish));
        const isSame = getState().basic === basic && getState().aigc === aigc;
        if (isSame) setState({ quote });
      }),
    confirm: () => steps.run(confirm),
    approveAgain: () => steps.run(approve),
    query: () => steps.run(query),
    stopApproval: () =>
      steps.run(async () => {
        const { requestId } = current();
        await accept(await call(`requests/${requestId}/cancel`, {}), requestId);
      }),
    stop: () =>
      steps.run(async () => {
        const { budget } = getState();
        demand(budget, "请核对原预算回执");
        await accept(await call(`${budget.id}/cancel`, {}), current().requestId);
      }),
    /** The task panel has stopped a budget. */
    noteStopped(budgetId: string) {
      const { budget } = getState();
      if (budget?.id === budgetId) setState({ budget: { ...budget, state: "cancelled" } });
    },
    follow,
  };
}
export type BudgetFlow = ReturnType<typeof createBudgetFlow>;

const receiptReader = ({ teamId, draftRequestId }: DraftPlace) => {
  const head = {
    teamId: v.literal(teamId),
    draftRequestId: v.literal(draftRequestId),
    requestId: uuid,
  };
  return reader(
    v.variant("kind", [
      v.object({ ...head, quoteToken: v.string(), kind: v.literal("pending") }),
      v.object({ ...head, kind: v.picklist(["accepted", "stopped"]) }),
    ]),
    "本地预算回执无效，已暂停新的确认",
  );
};
