import * as v from "valibot";
import { bucket, reader, sha256, wholeNumber } from "@/core/records";
import type { Account } from "../account/accounts";
import { idNumber, type Operations } from "../operations";
import { refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
import { rules } from "./products";
import { type Purchase, type Purchases, productOf } from "./purchases";

interface Parts {
  purchases: Purchases;
  teams: Teams;
  wallet: Wallet;
}

const requestId = v.pipe(v.string(), v.regex(/^[A-Za-z0-9-]{16,100}$/));
const readTeamId = reader(v.object({ teamId: idNumber }), "请选择团队后重试");
const readOrderId = reader(v.object({ teamId: idNumber, id: v.string() }), "订单编号无效");
const readRequest = reader(v.object({ teamId: idNumber, requestId }), "订单请求编号无效");
const readCheckout = reader(
  v.object({
    teamId: idNumber,
    requestId,
    productIds: v.pipe(v.array(v.string()), v.minLength(1), v.maxLength(20)),
    productQuotes: v.record(v.string(), sha256),
    acceptedRules: v.literal(true),
    expectedTotal: wholeNumber(),
  }),
  "请阅读并同意购买规则后重新下单",
);
const place = { teamId: idNumber, page: v.optional(idNumber, 1), size: idNumber };
const size = v.pipe(idNumber, v.maxValue(50));
const readPage = reader(v.object({ ...place, size }), "订单查询条件无效");
const readLedgerPage = reader(v.object({ ...place, size, bucket }), "算力明细查询条件无效");

const path = "mobile/billing";

/** What teams buy, have bought, and where their points went. */
export function addBilling({ get, post }: Operations, { purchases, teams, wallet }: Parts) {
  const record = (purchase: Purchase) => {
    const { id, amountFen, createdAt, expiresAt, codeUrl, paidAt } = purchase;
    const { title } = productOf(purchase);
    const status = purchases.statusOf(purchase);
    return {
      id,
      status,
      items: [{ id: purchase.productId, title, quantity: 1 }],
      amountFen,
      createdAt,
      expiresAt,
      ...(status === "pending" && { codeUrl }),
      ...(paidAt && { fulfilledAt: paidAt }),
    };
  };

  /** An order is for those who look after the team, and for whoever made it. */
  function open({ id: accountId }: Account, teamId: number, id: string): Purchase {
    const { canManage } = teams.memberOf(accountId, teamId);
    const purchase = purchases.find(id);
    const isTheirs = purchase?.teamId === teamId && (canManage || purchase.accountId === accountId);
    return isTheirs ? purchase : refuse(404, "没有找到这份订单，请刷新订单列表");
  }

  get(`${path}/catalog`, readTeamId, ({ teamId }, { id: accountId }) => {
    const { isOwner, canManage } = teams.memberOf(accountId, teamId);
    const team = teams.read(teamId);
    const { name, planEndsAt } = team;
    return {
      teamId,
      accountId,
      workspace: {
        teamId,
        accountId,
        name,
        membershipTitle: teams.plans.nameOf(teamId),
        ...(planEndsAt > 0 && { membershipExpiresAt: planEndsAt }),
      },
      catalog: { currency: "CNY", products: purchases.catalog(accountId, teamId), rules },
      canPurchase: isOwner,
      canManage,
      paymentReady: true,
    };
  });

  get(`${path}/orders`, readPage, ({ teamId, page, size }, { id }) => {
    const { canManage } = teams.memberOf(id, teamId);
    const { rows, total } = canManage ? purchases.page(teamId, page, size) : { rows: [], total: 0 };
    return { teamId, page, size, total, orders: rows.map(record) };
  });

  post(`${path}/orders`, readCheckout, (checkout, account) => ({
    teamId: checkout.teamId,
    order: record(purchases.order(account, checkout)),
  }));

  get(`${path}/orders/:id`, readOrderId, ({ teamId, id }, account) => ({
    teamId,
    order: record(open(account, teamId, id)),
  }));

  post(`${path}/orders/:id/refresh`, readOrderId, ({ teamId, id }, account) => ({
    teamId,
    order: record(purchases.withCode(open(account, teamId, id))),
  }));

  post(`${path}/orders/:id/close`, readOrderId, ({ teamId, id }, account) => ({
    teamId,
    order: record(purchases.close(open(account, teamId, id))),
  }));

  /** The order that a request made in this team, whoever may look after it now. */
  function madeBy({ id }: Account, teamId: number, requestId: string) {
    teams.memberOf(id, teamId);
    const purchase = purchases.byRequest(id, requestId);
    if (purchase && purchase.teamId !== teamId) refuse(409, "这份订单属于另一个团队，请切换团队");
    return purchase ? record(purchase) : null;
  }

  get(`${path}/requests/:requestId`, readRequest, ({ teamId, requestId }, account) => ({
    teamId,
    requestId,
    cancelled: purchases.isStopped(account.id, requestId),
    order: madeBy(account, teamId, requestId),
  }));

  post(`${path}/requests/:requestId/cancel`, readRequest, ({ teamId, requestId }, account) => {
    const order = madeBy(account, teamId, requestId);
    if (order) return { teamId, cancelled: false, order };
    purchases.stop(account.id, requestId);
    return { teamId, cancelled: true };
  });

  get(`${path}/ledger`, readLedgerPage, ({ teamId, bucket, page, size }, { id: accountId }) => {
    const { canManage } = teams.memberOf(accountId, teamId);
    const own = canManage ? {} : { accountId };
    const { rows, total } = wallet.movements(teamId, { bucket, page, size, ...own });
    return { teamId, page, size, total, bucket, rows, ...(!canManage && { scope: "self" }) };
  });
}
