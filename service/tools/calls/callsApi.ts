import * as v from "valibot";
import { quoteToken, reader, uuid } from "@/core/records";
import { inputRate, outputRate, realtimeModel, socketProtocol } from "@/sounds/call/callTool";
import { idNumber, type Operations } from "../../operations";
import type { OwnOperations, ToolParts } from "../../orders/toolRow";
import { refuse } from "../../refusal";
import { forMembers } from "../../teams/forMembers";
import { type Calls, createCalls } from "./calls";
import { openLine } from "./line";

const request = { teamId: idNumber, requestId: uuid };
const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队");
const readRequest = reader(v.object(request), "通话编号无效");
const readSubmit = reader(v.object({ ...request, quoteToken }), "通话报价无法读取，请重新进入");
const readNothing = reader(v.unknown(), "");

/** Calls with the assistant. */
export function callTool(parts: ToolParts): OwnOperations {
  const calls = createCalls(parts);
  return (operations) => addCalls(operations, calls, parts);
}

/** What phones ask for to call the assistant. */
function addCalls({ get, post, openGet }: Operations, calls: Calls, parts: ToolParts) {
  const { painter, teams, upgradeWebSocket } = parts;
  const path = "mobile/realtime";

  const ofMember = forMembers(teams);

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
    ofMember((account, { teamId }) => calls.quote(account, teamId)),
  );
  post(`${path}/submit`, readSubmit, ofMember(calls.submit));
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
