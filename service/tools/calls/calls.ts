import { randomInt, randomUUID } from "node:crypto";
import { longestCall, realtimeModel, socketPath, socketProtocol } from "@/sounds/call/callTool";
import type { Account } from "../../account/accounts";
import type { Database } from "../../database";
import type { Quotes } from "../../orders/quotes";
import type { TaskStore } from "../../orders/taskStore";
import { demandOwn } from "../../orders/tasks";
import { refusalIn, refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Wallet } from "../../teams/wallet";
import { type Call, type CallRequest, createCallStore } from "./callStore";
import { createTickets } from "./tickets";

export type Calls = ReturnType<typeof createCalls>;

interface Parts {
  database: Database;
  quotes: Quotes;
  store: TaskStore;
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

/** Tells the phone how a call ended, and closes its socket. */
type HangUp = (record: object) => void;

const path = "mobile/realtime";
const tool = "{}";
/** For each second that someone was heard. */
const price = 0.1;
/** A call that was agreed to waits so long for its socket. */
const patience = 120_000;
/** Nobody has to ask for a call to end. */
const round = 10_000;

const states = { completed: "ended", failed: "failed", cancelled: "cancelled" };
const settlements = { completed: "settled", failed: "refunded", cancelled: "refunded" };

/** Calls, from their budget to what they came to. One in which nobody was heard costs nothing. */
export function createCalls({ database, quotes, store, teams, wallet, now }: Parts) {
  const calls = createCallStore(database, store, now);
  const tickets = createTickets<CallRequest>(now);
  /** The calls whose sockets are open, by their own ids. */
  const lines = new Map<Call["id"], HangUp>();

  function recordOf(call: Call) {
    const { accountId, teamId, requestId, id, end, openedAt, createdAt, changedAt } = call;
    const { reserved, charged } = wallet.accountOf(teamId, requestId);
    return {
      accountId,
      teamId,
      requestId,
      callId: id,
      state: end ? states[end] : openedAt === null ? "accepted" : "opening",
      bucket: "basic",
      reservedPoints: reserved,
      points: charged,
      settlementStatus: end ? settlements[end] : "reserved",
      createdAt,
      updatedAt: changedAt,
    };
  }

  /** Its time is up, or a restart of the service has cut it off. */
  function isOver({ id, createdAt, openedAt }: Call): boolean {
    if (openedAt === null) return now() >= createdAt + patience;
    return !lines.has(id) || now() >= openedAt + longestCall * 1000;
  }

  /** However often a call is ended, it is settled once. */
  function finish({ teamId, requestId }: CallRequest) {
    const call = calls.find({ teamId, requestId });
    if (!call || call.end) return;
    database.whole(() => {
      store.change(call, { end: call.talked > 0 ? "completed" : "cancelled" });
      wallet.charge(teamId, requestId, Math.ceil(call.talked / 1000) * price);
      calls.change(call, call.openedAt);
    });
    const hangUp = lines.get(call.id);
    lines.delete(call.id);
    const settled = calls.find(call);
    if (settled) hangUp?.(recordOf(settled));
  }

  /** Members see their own calls only. */
  function find(account: Account, request: CallRequest): Call | undefined {
    demandOwn(store, account, request.teamId, request.requestId);
    const call = calls.find(request);
    if (call && !call.end && isOver(call)) finish(call);
    return calls.find(request);
  }

  const open = (account: Account, request: CallRequest) =>
    find(account, request) ?? refuse(404, "未找到当前账号和团队的原通话");

  function quote({ id: accountId }: Account, teamId: number) {
    teams.demandEntry(accountId, teamId, ["AIGC"]);
    const budget = { points: longestCall * price, bucket: "basic" } as const;
    const order = { path, tool, request: {}, record: {}, fileIds: [], prices: [budget] };
    return {
      accountId,
      teamId,
      model: realtimeModel,
      region: "cn-beijing",
      ...budget,
      kind: "reservation-budget",
      maximumSessionSeconds: longestCall,
      ...quotes.keep(accountId, teamId, order),
      message: "",
    };
  }

  function submit(account: Account, request: CallRequest & { quoteToken: string }) {
    const { teamId, requestId, quoteToken } = request;
    const known = find(account, request);
    if (known?.quoteToken === quoteToken) return recordOf(known);
    teams.demandEntry(account.id, teamId, ["AIGC"], "not_applied");
    // The phone may have given up a call before it arrived.
    if (store.find(teamId, requestId)) refuse(409, "此通话已取消，请重新进入后再拨", "not_applied");
    const quoted = quotes.own(account, teamId, path, quoteToken);
    if (quotes.isExpired(quoted) || store.isPaid(quoteToken))
      refuse(409, "通话报价已失效，请重新进入后再拨", "not_applied");
    const order = { teamId, requestId, accountId: account.id };
    database.whole(() => {
      for (const budget of quoted.prices)
        wallet.reserve({ ...order, label: "AI语音通话", ...budget });
      const seed = randomInt(2 ** 31);
      const task = store.add({ ...order, path, tool, quoteToken, seed, preparedAt: now() });
      store.change(task, { id: randomUUID() });
      calls.add(order);
    });
    return recordOf(open(account, request));
  }

  /** A call that never arrived is closed as well, so that it can't be taken when it comes late. */
  function end(account: Account, request: CallRequest) {
    const { teamId, requestId } = request;
    if (find(account, request)) {
      finish(request);
      return recordOf(open(account, request));
    }
    if (!store.find(teamId, requestId)) {
      const unsent = { teamId, requestId, accountId: account.id, path, tool, quoteToken: null };
      store.change(store.add({ ...unsent, seed: 0, preparedAt: now() }), { end: "cancelled" });
    }
    return { notApplied: true, accountId: account.id, teamId, requestId };
  }

  const canConnect = ({ end, openedAt }: Call) => !end && openedAt === null;
  const mayCall = ({ accountId, teamId }: Call) =>
    refusalIn(() => teams.demandEntry(accountId, teamId, ["AIGC"])) === undefined;

  function giveTicket(account: Account, request: CallRequest) {
    const call = open(account, request);
    if (!canConnect(call)) refuse(409, "原通话已使用，不会重新连接");
    const { accountId, teamId, requestId } = call;
    const { secret, expiresAt } = tickets.give({ teamId, requestId });
    const protocols = [socketProtocol, secret];
    return { accountId, teamId, requestId, path: socketPath, expiresAt, protocols };
  }

  /** Lets in one socket for each call. */
  function connect(ticket: string, hangUp: HangUp): Call {
    const request = tickets.take(ticket);
    const call = request && calls.find(request);
    if (!call || !canConnect(call) || !mayCall(call)) refuse(401, "通话凭证已失效");
    lines.set(call.id, hangUp);
    calls.change(call, now());
    return call;
  }

  /** Who has lost the right to call meanwhile spends nothing more of the team's. */
  function countTalk(call: Call, seconds: number) {
    if (mayCall(call)) calls.addTalk(call, seconds);
    else finish(call);
  }

  function endOverdue() {
    for (const task of store.unfinished(path)) {
      const call = calls.find(task);
      if (call && isOver(call)) finish(call);
    }
  }
  setInterval(endOverdue, round).unref();

  return {
    quote,
    submit,
    end,
    giveTicket,
    connect,
    countTalk,
    finish,
    read: (account: Account, request: CallRequest) => recordOf(open(account, request)),
  };
}
