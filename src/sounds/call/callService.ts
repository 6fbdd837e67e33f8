/*
 * Sends the requests of a voice call for one fixed account and team. Quotes and tickets are
 * checked here, while the replies to `submit`, `end` and `query` go back raw, since
 * `readRealtimeTask` judges them together with what is already known.
 */
import * as v from "valibot";
import { RequestError, requestForAccount } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import { type RealtimeReceipt, readRealtimeQuote, readRealtimeTicket } from "./callTask";
import { inputRate, outputRate, realtimeModel } from "./callTool";

const deadline = 30_000;

/** The calls of the account service around a voice call. */
export function callService({ accountId, teamId }: { accountId: string; teamId: number }) {
  const path = "mobile/realtime";
  // The team travels in the address here, and among the fields in `post`.
  const get = (operation: string) =>
    requestForAccount(accountId, `${path}/${operation}?teamId=${teamId}`, undefined, deadline);
  const post = (operation: string, fields: object = {}) =>
    requestForAccount(accountId, `${path}/${operation}`, { teamId, ...fields }, deadline);

  // Literals tie a reply to this owner: one for another account or team doesn't match.
  const owner = { accountId: v.literal(accountId), teamId: v.literal(teamId) };
  const readOptions = reader(
    v.object({
      ...owner,
      ready: v.literal(true),
      model: v.literal(realtimeModel),
      inputRate: v.literal(inputRate),
      outputRate: v.literal(outputRate),
      format: v.literal("pcm"),
      billing: v.literal("confirmed-reservation-budget"),
    }),
    "实时语音模型或音频服务尚未就绪，未开始通话",
  );

  return {
    // Returns nothing and throws unless the model, both sample rates and the billing are just what
    // this app works with.
    async demandReady() {
      readOptions((await get("options")).value);
    },
    quote: async () => readRealtimeQuote((await post("quote")).value, accountId, teamId),
    submit: async ({ requestId, quoteToken }: RealtimeReceipt) =>
      (await post("submit", { requestId, quoteToken })).value,
    async ticket(receipt: RealtimeReceipt) {
      // The time comes with the same reply, so the ticket's life is measured by the service's
      // clock and a wrong phone clock doesn't matter.
      const { value, serverTime } = await post(`requests/${receipt.requestId}/ticket`);
      return readRealtimeTicket(value, receipt, serverTime);
    },
    /** Gives the state of the call, or nothing when the service never took it and now never will. */
    async end({ requestId }: RealtimeReceipt): Promise<unknown> {
      const { value } = await post(`requests/${requestId}/end`);
      // The reply must name this very request to count as never taken. Anything else is passed on
      // as the state of a call.
      const unsent = { ...owner, requestId: v.literal(requestId), notApplied: v.literal(true) };
      return v.is(v.object(unsent), value) ? undefined : value;
    },
    query: async ({ requestId }: RealtimeReceipt) => (await get(`requests/${requestId}`)).value,
  };
}

/** The service never took the call. */
export const isUnknown = (error: unknown) =>
  error instanceof RequestError &&
  error.status === 404 &&
  error.message === "未找到当前账号和团队的原通话";
