import * as v from "valibot";
import { RequestError, requestForAccount } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import { type BillingOrder, readOrder } from "./billingRecords";
import { type CheckoutRecord, checkCheckoutOrder } from "./checkout";

/** What became of a purchase: an order, or a request that will never make one. */
export interface CheckoutOutcome {
  order?: BillingOrder;
  isClosed: boolean;
  /** What to tell the user of it. */
  notice: string;
}

type BillingCall = ReturnType<typeof billingCall>;

/** Asks for the bills of one team, and believes no answer about another. */
export function billingCall(accountId: string, teamId: number) {
  const readTeam = reader(
    v.looseObject({ teamId: v.literal(teamId) }),
    "团队账单状态不一致，请重新进入",
  );
  return async (path: string, body?: object) => {
    const place = body ? path : `${path}${path.includes("?") ? "&" : "?"}teamId=${teamId}`;
    const fields = body && { ...body, teamId };
    return readTeam((await requestForAccount(accountId, `mobile/billing/${place}`, fields)).value);
  };
}

type Answer = Record<string, unknown>;

const hasOrder = ({ order }: Answer) => order !== undefined && order !== null;

/** An answer about another order than the one that was agreed to is no answer. */
function orderFor(record: CheckoutRecord, reply: Answer): CheckoutOutcome {
  const order = hasOrder(reply) ? readOrder(reply) : undefined;
  checkCheckoutOrder(order, record);
  return { order, isClosed: false, notice: "" };
}

const readFound = ({ requestId }: CheckoutRecord) =>
  reader(
    v.pipe(
      v.looseObject({ requestId: v.literal(requestId), cancelled: v.boolean() }),
      v.check((reply) => !(reply.cancelled && hasOrder(reply))),
    ),
    "订单查询回执与原请求不一致",
  );

/** The three things that can be asked about a purchase under its id. */
export const checkoutCalls = (call: BillingCall) => ({
  submit: async (record: CheckoutRecord) => orderFor(record, await call("orders", record)),

  async query(record: CheckoutRecord): Promise<CheckoutOutcome> {
    const reply = await call(`requests/${record.requestId}`).catch((error: unknown) => {
      const isUnknown =
        error instanceof RequestError && (error.status === 404 || error.status === 405);
      demand(!isUnknown, "当前服务还不支持按编号查询，可查看订单列表，或按原编号重试创建。");
      throw error;
    });
    const found = readFound(record)(reply);
    if (hasOrder(found)) return orderFor(record, found);
    demand(found.order === null, "订单查询结果不完整");
    const isClosed = found.cancelled;
    const notice = isClosed ? "原订单请求已关闭。" : "未查到原编号的订单，可按原编号重试创建。";
    return { isClosed, notice };
  },

  /** Bars a request that made no order. One that did is shown, to be paid or closed. */
  async stop(record: CheckoutRecord): Promise<CheckoutOutcome> {
    const reply = await call(`requests/${record.requestId}/cancel`, {});
    if (hasOrder(reply)) {
      const notice = "原请求已经生成订单，请在此查询或关闭。";
      return { ...orderFor(record, reply), notice };
    }
    demand(reply.cancelled === true, "原请求状态尚未确认");
    return { isClosed: true, notice: "原请求已停止，可重新选择商品。" };
  },
});
