import { randomUUID } from "node:crypto";
import type { Database, Fields } from "../../database";
import { refusalOf, refuse } from "../../refusal";
import type { Price, Wallet } from "../../teams/wallet";

export type Budgets = ReturnType<typeof createBudgets>;

/** A plan, by the request that it answers. */
export interface DraftPlace {
  accountId: string;
  teamId: number;
  draftRequestId: string;
}

interface Budget extends DraftPlace {
  id: string;
  /** Under which the phone has agreed to it. */
  requestId: string;
  state: "active" | "cancelled" | "superseded" | "expired";
  basicMax: number;
  aigcMax: number;
  expiresAt: number;
}

type Ceilings = Pick<Budget, "basicMax" | "aigcMax">;

/** A step of a task, as the team pays for it. */
export interface PaidStep extends DraftPlace {
  /** Of the task. */
  requestId: string;
  name: string;
  label: string;
  price: Price;
}

/** The work can't go on now, but may later: the message says what that takes. */
export class Paused extends Error {}

const quoteLife = 10 * 60_000;
const budgetLife = 7 * 24 * 3600_000;
const bucketNames = { basic: "普通算力", aigc: "AIGC 算力" };

interface Parts {
  database: Database;
  wallet: Wallet;
  now(): number;
}

/**
 * What the steps of a plan may cost. A plan has one budget at a time; what was spent under earlier ones
 * counts. A confirmation that came to nothing is remembered without a budget, so it never takes effect.
 */
export function createBudgets({ database, wallet, now }: Parts) {
  database.define(`
    create table if not exists desktop_budget_quotes (
      token text primary key, account_id text not null references accounts,
      team_id integer not null references teams, draft_request_id text not null,
      basic_max real not null, aigc_max real not null, expires_at integer not null
    );
    create table if not exists desktop_budgets (
      account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, draft_request_id text, id text unique,
      state text not null, basic_max real not null default 0, aigc_max real not null default 0,
      expires_at integer not null default 0, primary key (account_id, request_id)
    );
    create index if not exists budgets_of_draft on desktop_budgets (draft_request_id);
    create table if not exists desktop_paid_steps (
      account_id text not null references accounts, draft_request_id text not null,
      name text not null, bucket text not null, points real not null, state text not null,
      primary key (account_id, draft_request_id, name)
    )`);

  /** A confirmation that came to nothing has no id. */
  function select(fields: Fields): Budget | undefined {
    const budget = database.find<Budget>("desktop_budgets", fields);
    if (!budget?.id) return undefined;
    const isOver = budget.state === "active" && budget.expiresAt <= now();
    return isOver ? { ...budget, state: "expired" } : budget;
  }

  const ofDraft = ({ accountId, teamId, draftRequestId }: DraftPlace) =>
    select({ accountId, teamId, draftRequestId });
  const find = (accountId: string, id: string) => select({ accountId, id });

  const isKnown = (accountId: string, requestId: string) =>
    database.find("desktop_budgets", { accountId, requestId }) !== undefined;

  /** With what is set aside for steps that are under way. */
  function spent({ accountId, draftRequestId }: DraftPlace) {
    const steps = database.rows<Price & { state: string }>(
      `select bucket, points, state from desktop_paid_steps
       where account_id = ? and draft_request_id = ? and state <> 'returned'`,
      accountId,
      draftRequestId,
    );
    const of = (bucket: Price["bucket"]) =>
      round(steps.reduce((sum, step) => (step.bucket === bucket ? sum + step.points : sum), 0));
    const open = steps.filter(({ state }) => state === "open").length;
    return { basic: of("basic"), aigc: of("aigc"), open };
  }

  /** In the place of the one before. */
  const add = (place: DraftPlace, requestId: string, { basicMax, aigcMax }: Ceilings) =>
    database.whole(() => {
      const former = ofDraft(place);
      if (former?.state === "active") setState(former, "superseded");
      database.insert("desktop_budgets", {
        ...place,
        ...{ requestId, id: randomUUID(), state: "active" },
        ...{ basicMax, aigcMax, expiresAt: now() + budgetLife },
      });
    });

  const setState = ({ accountId, id }: Budget, state: Budget["state"]) =>
    database.update("desktop_budgets", { accountId, id }, { state });

  function quote(place: DraftPlace, { basicMax, aigcMax }: Ceilings) {
    const used = spent(place);
    if (basicMax < used.basic || aigcMax < used.aigc)
      refuse(400, "上限不能低于本方案已用和预占的算力，请调整后重试");
    const token = randomUUID();
    const expiresAt = now() + quoteLife;
    database.insert("desktop_budget_quotes", { ...place, token, basicMax, aigcMax, expiresAt });
    return { token, expiresAt };
  }

  /** Notes that a confirmation never leads to a budget. */
  function close(accountId: string, teamId: number, requestId: string) {
    database.insertOnce("desktop_budgets", { accountId, requestId, teamId, state: "cancelled" });
  }

  /** A quote that can't be agreed to any more ends the confirmation: the phone asks for another one. */
  function approve(accountId: string, teamId: number, requestId: string, token: string) {
    if (isKnown(accountId, requestId)) return;
    const quoted = database.row<Ceilings & { draftRequestId: string }>(
      `select draft_request_id, basic_max, aigc_max from desktop_budget_quotes
       where token = ? and account_id = ? and team_id = ? and expires_at > ?`,
      token,
      accountId,
      teamId,
      now(),
    );
    if (!quoted) return close(accountId, teamId, requestId);
    add({ accountId, teamId, draftRequestId: quoted.draftRequestId }, requestId, quoted);
  }

  /** Sets the price of a step aside. One that was begun before is not paid again. */
  function begin({ price, name, label, requestId, ...place }: PaidStep) {
    const { accountId, teamId, draftRequestId } = place;
    const isBegun = database.row(
      `select 1 from desktop_paid_steps
       where account_id = ? and draft_request_id = ? and name = ? and state <> 'returned'`,
      accountId,
      draftRequestId,
      name,
    );
    if (isBegun) return;
    const { bucket, points } = price;
    const budget = ofDraft(place);
    if (budget?.state !== "active") throw new Paused("预算已停止或到期，重新确认预算上限后继续。");
    const most = bucket === "basic" ? budget.basicMax : budget.aigcMax;
    if (round(spent(place)[bucket] + points) > most)
      throw new Paused(
        `下一步需要${bucketNames[bucket]} ${points}，将超过本次上限。调整预算上限后自动继续。`,
      );
    database.whole(() => {
      reserve({ ...price, teamId, accountId, label, requestId: `${requestId}-${name}` });
      database.replace("desktop_paid_steps", {
        accountId,
        draftRequestId,
        name,
        bucket,
        points,
        state: "open",
      });
    });
  }

  function reserve(hold: Parameters<Wallet["reserve"]>[0]) {
    try {
      wallet.reserve(hold);
    } catch (error) {
      const refusal = refusalOf(error);
      throw refusal ? new Paused(`${refusal.message}。充值后自动继续。`) : error;
    }
  }

  /** Charges for a step that is done. */
  const end = (step: PaidStep) => settle(step, step.name, "paid");

  /** Gives back what is set aside for steps that nobody will finish. */
  const release = (place: DraftPlace & Pick<PaidStep, "requestId">) =>
    database.whole(() => {
      const { accountId, draftRequestId } = place;
      const open = database.newest<{ name: string }>("desktop_paid_steps", {
        accountId,
        draftRequestId,
        state: "open",
      });
      for (const { name } of open) settle(place, name, "returned");
    });

  function settle(
    { accountId, teamId, draftRequestId, requestId }: DraftPlace & Pick<PaidStep, "requestId">,
    name: string,
    state: "paid" | "returned",
  ) {
    const settleHold = state === "paid" ? wallet.charge : wallet.giveBack;
    settleHold(teamId, `${requestId}-${name}`);
    database.update(
      "desktop_paid_steps",
      { accountId, draftRequestId, name, state: "open" },
      { state },
    );
  }

  /** As phones are told of it. */
  function record(budget: Budget) {
    const { basic, aigc, open } = spent(budget);
    return {
      id: budget.id,
      teamId: budget.teamId,
      state: budget.state,
      basicMaxPoints: budget.basicMax,
      aigcMaxPoints: budget.aigcMax,
      basicUsedPoints: basic,
      aigcUsedPoints: aigc,
      unconfirmedCalls: open,
      expiresAt: budget.expiresAt,
    };
  }

  return {
    find,
    ofDraft,
    /** The one that a confirmation has led to. */
    byRequest: (accountId: string, requestId: string) => select({ accountId, requestId }),
    isKnown,
    quote,
    approve,
    close,
    stop(budget: Budget) {
      if (budget.state === "active") setState(budget, "cancelled");
    },
    begin,
    end,
    release,
    record,
  };
}

/** Points have three decimals. */
const round = (points: number) => Math.round(points * 1000) / 1000;
