import type { UpgradeWebSocket } from "hono/ws";
import * as v from "valibot";
import { quoteToken, reader, uuid } from "@/core/records";
import { inputRate, outputRate, realtimeModel, socketProtocol } from "@/sounds/call/callTool";
import type { Painter } from "../../../studio/studio";
import type { Account } from "../../account/accounts";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import { forMembers } from "../../teams/forMembers";
import type { Teams } from "../../teams/teams";
import type { Calls } from "./calls";
import { openLine } from "./line";

interface Parts {
  calls: Calls;
  painter: Painter;
  teams: Teams;
  /** Without it nobody can call. */
  upgradeWebSocket?: UpgradeWebSocket;
}

const request = { teamId: idNumber, requestId: uuid };
const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队");
const readRequest = reader(v.object(request), "通话编号无效");
const readSubmit = reader(v.object({ ...request, quoteToken }), "通话报价无法读取，请重新进入");
const readNothing = reader(v.unknown(), "");

/** What phones ask for to call the assistant. */
export function addCalls({ get, post, openGet }: Operations, parts: Parts) {
  const { calls, painter, teams, upgradeWebSocket } = parts;
  const path = "mobile/realtime";

  const ofMember = forMembers(teams);
  const ofCreator = <Input extends { teamId: number }, Answer>(
    act: (account: Account, input: Input) => Answer,
  ) =>
    ofMember((account: Account, input: Input) => {
      teams.demandCreator(account.id, input.teamId, "not_applied");
      return act(account, input);
    });

  get(
    `${path}/options`,
    readTeam,
    ofMember(({ id: accountId }, { teamId }) => ({
      accountId,
      teamId,
      ready: upgradeWebSocket !== undefined,
      model: realtimeModel,
      inputRate,
      outputRate,
      format: "pcm",
      billing: "confirmed-reservation-budget",
    })),
  );
  post(
    `${path}/quote`,
    readTeam,
    ofCreator((account, { teamId }) => calls.quote(account, teamId)),
  );
  post(`${path}/submit`, readSubmit, ofCreator(calls.submit));
  get(`${path}/requests/:requestId`, readRequest, ofMember(calls.read));
  post(`${path}/requests/:requestId/ticket`, readRequest, ofMember(calls.giveTicket));
  post(`${path}/requests/:requestId/end`, readRequest, ofMember(calls.end));

  openGet(`${path}/stream`, readNothing, (_, context) => {
    if (!upgradeWebSocket) refuse(503, "当前服务不能接通语音通话");
    const [protocol, ticket = ""] = (context.req.header("Sec-WebSocket-Protocol") ?? "").split(
      /, */,
    );
    if (protocol !== socketProtocol) refuse(400, "通话连接方式无法识别");
    return upgradeWebSocket(context, openLine(ticket, calls, painter.draw));
  });
}
