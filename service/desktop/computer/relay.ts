import * as v from "valibot";
import { label, reader, uuid } from "@/core/records";
import { projectCapabilities } from "@/projects/projectCapabilities";
import type { Account } from "../../account/accounts";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import type { Planner } from "../tasks/planner";
import { createCatalogue } from "./catalogue";

const readRequest = reader(
  v.object({
    teamId: idNumber,
    requestId: uuid,
    action: v.picklist(["catalogue", "draft"]),
    capabilityId: v.picklist(projectCapabilities),
    projectId: v.optional(label(180)),
    /** What a plan is to be made of. */
    input: v.optional(v.record(v.string(), v.unknown())),
  }),
  "电脑请求格式无效",
);
export type RelayedRequest = ReturnType<typeof readRequest>;

const readQuery = reader(v.object({ teamId: idNumber, requestId: uuid }), "电脑请求编号无效");
const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队后重试");
const readPairing = reader(
  v.object({ teamId: idNumber, ticket: label(400) }),
  "请粘贴电脑客户端显示的连接链接",
);

interface SentRequest {
  request: string;
  createdAt: number;
  /** What the desktop client has answered, as JSON. */
  answer: string | null;
}

const answerTime = 700;
const longestWait = 60_000;

interface Parts {
  database: Database;
  desktop: Desktop;
  /** Makes the plans. */
  planner: Planner;
  now(): number;
}

/** What phones ask of the desktop client: whether it is there, and what it has. */
export function addRelay({ get, post }: Operations, { database, desktop, planner, now }: Parts) {
  database.define(`
    create table if not exists desktop_requests (
      account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, request text not null,
      created_at integer not null, answer text, primary key (account_id, request_id)
    )`);
  const { computer, pairing, forMembers } = desktop;

  /** Every action that the desktop client knows, and what it answers. */
  const answers = { catalogue: createCatalogue(desktop), draft: planner };

  const find = (accountId: string, teamId: number, requestId: string) =>
    database.find<SentRequest>("desktop_requests", { accountId, teamId, requestId });

  /** Answered once. What it said first stays, however often it is read. */
  async function answerOf(account: Account, sent: SentRequest): Promise<string | null> {
    const request = readRequest(JSON.parse(sent.request));
    const place = { accountId: account.id, teamId: request.teamId };
    if (sent.answer !== null || pairing.expiryOf(place) === undefined) return sent.answer;
    const end = Math.min(now(), sent.createdAt + longestWait);
    if (computer.timeOn(sent.createdAt, end) < answerTime) return null;
    database.run(
      `update desktop_requests set answer = ?
       where account_id = ? and request_id = ? and answer is null`,
      JSON.stringify(await answers[request.action](account, request)),
      account.id,
      request.requestId,
    );
    return find(account.id, request.teamId, request.requestId)?.answer ?? null;
  }

  async function state(account: Account, teamId: number, requestId: string) {
    const sent = find(account.id, teamId, requestId) ?? refuse(404, "未找到这项电脑请求");
    const answer = await answerOf(account, sent);
    if (answer !== null)
      return { teamId, requestId, status: "completed", value: JSON.parse(answer) };
    const isOver =
      now() >= sent.createdAt + longestWait ||
      pairing.expiryOf({ accountId: account.id, teamId }) === undefined;
    return { teamId, requestId, status: isOver ? "expired" : "pending" };
  }

  post(
    "mobile/desktop/requests",
    readRequest,
    forMembers((account, request) => {
      const { teamId, requestId } = request;
      database.insertOnce("desktop_requests", {
        accountId: account.id,
        requestId,
        teamId,
        request: JSON.stringify(request),
        createdAt: now(),
      });
      return state(account, teamId, requestId);
    }),
  );

  get(
    "mobile/desktop/requests/:requestId",
    readQuery,
    forMembers((account, { teamId, requestId }) => state(account, teamId, requestId)),
  );

  function connection({ id: accountId }: Account, { teamId }: { teamId: number }) {
    const expiresAt = pairing.expiryOf({ accountId, teamId });
    const device = { name: "本机模拟电脑", online: computer.isOn() };
    const isPaired = expiresAt !== undefined;
    return { teamId, accountId, connected: isPaired, ...(isPaired && { device, expiresAt }) };
  }

  get("mobile/desktop/connection", readTeam, forMembers(connection));

  post(
    "mobile/desktop/pair",
    readPairing,
    forMembers((account, { teamId, ticket }) => {
      pairing.pair({ accountId: account.id, teamId }, ticket);
      return connection(account, { teamId });
    }),
  );

  post(
    "mobile/desktop/disconnect",
    readTeam,
    forMembers(({ id: accountId }, { teamId }) => {
      pairing.disconnect({ accountId, teamId });
      return { teamId };
    }),
  );
}
