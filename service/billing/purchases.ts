import { randomBytes } from "node:crypto";
import type { CheckoutRecord } from "@/billing/checkout";
import { sameJson } from "@/core/records";
import type { Account } from "../account/accounts";
import type { Database } from "../database";
import type { Faults } from "../faults";
import { Refusal, refusalOf, refuse } from "../refusal";
import { sha256Of } from "../sha256";
import type { Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
import { catalogFor } from "./catalog";
import { createGrants } from "./grants";
import { type Product, products } from "./products";

export type Purchases = ReturnType<typeof createPurchases>;

export interface Purchase {
  id: string;
  teamId: number;
  accountId: string;
  requestId: string;
  productId: string;
  amountFen: number;
  createdAt: number;
  expiresAt: number;
  /** What WeChat pays it by. Empty until WeChat has given it. */
  codeUrl: string;
  /** Someone has paid, but WeChat doesn't say yet whether that worked. */
  payingAt: number | null;
  paidAt: number | null;
  closedAt: number | null;
}

export interface PurchaseParts {
  database: Database;
  faults: Faults;
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

/** How long a code can be paid. */
const codeLife = 30 * 60_000;

/**
 * What teams have ordered. A request makes one order or none, however often it comes. An order is paid
 * once, also when the money comes late, and in that moment the team has what it bought.
 */
export function createPurchases(parts: PurchaseParts) {
  const { database, faults, teams, now } = parts;
  database.define(`
    create table if not exists purchases (
      id text primary key, team_id integer not null references teams,
      account_id text not null references accounts, request_id text not null,
      product_id text not null, amount integer not null, created_at integer not null,
      expires_at integer not null, code_url text not null default '', paying_at integer,
      paid_at integer, closed_at integer
    );
    create index if not exists purchases_of_team on purchases (team_id, created_at);
    create table if not exists barred_purchases (id text primary key)`);
  const grants = createGrants(parts);

  const find = (id: string) =>
    database.row<Purchase>(`select ${columns} from purchases where id = ?`, id);

  function add(purchase: Purchase) {
    const { amountFen: amount, ...order } = purchase;
    database.insert("purchases", { ...order, amount });
  }

  const set = (id: string, field: "payingAt" | "paidAt" | "closedAt") =>
    database.update("purchases", { id }, { [field]: now() });

  /** States follow from what has happened and from the time. */
  function statusOf({ closedAt, paidAt, payingAt, expiresAt, codeUrl }: Purchase) {
    if (closedAt) return "closed";
    if (paidAt) return "paid";
    if (payingAt) return "uncertain";
    if (expiresAt < now()) return "expired";
    return codeUrl === "" ? "creating" : "pending";
  }

  function catalog(accountId: string, teamId: number) {
    const had = database.rows<{ id: string }>(
      "select product_id as id from purchases where account_id = ? and paid_at is not null",
      accountId,
    );
    return catalogFor({
      team: teams.read(teamId),
      now: now(),
      seats: teams.plans.seatsOf(teamId),
      had: new Set(had.map(({ id }) => id)),
    });
  }

  /** Until WeChat has given a code there is nothing to pay by; each look asks for it again. */
  function withCode(purchase: Purchase): Purchase {
    if (statusOf(purchase) !== "creating" || faults.take("POST", "payments/code")) return purchase;
    const codeUrl = `weixin://wxpay/bizpayurl?pr=${randomBytes(6).toString("base64url")}`;
    database.update("purchases", { id: purchase.id }, { codeUrl });
    return { ...purchase, codeUrl };
  }

  /** What was agreed to must be what is sold now, to the letter. */
  function offerOf({ id: accountId }: Account, checkout: CheckoutRecord) {
    const { teamId, productIds, productQuotes, expectedTotal } = checkout;
    if (!teams.memberOf(accountId, teamId).isOwner) refuse(403, "请由主团队创建者购买");
    const [productId = "", ...others] = productIds;
    const product = catalog(accountId, teamId).find(({ id }) => id === productId);
    if (!product || others.length > 0) refuse(409, "商品已下架，请重新选择");
    if (product.purchaseRestriction) refuse(409, product.purchaseRestriction);
    const { quote, priceFen } = product;
    if (productQuotes[productId] !== quote || expectedTotal !== priceFen)
      refuse(409, "商品价格已变化，请重新选择");
    return { productId, amountFen: priceFen };
  }

  function create(account: Account, checkout: CheckoutRecord): Purchase {
    const { teamId, requestId } = checkout;
    const purchase: Purchase = {
      id: purchaseId(account.id, requestId),
      teamId,
      accountId: account.id,
      requestId,
      ...offerOf(account, checkout),
      createdAt: now(),
      expiresAt: now() + codeLife,
      codeUrl: "",
      payingAt: null,
      paidAt: null,
      closedAt: null,
    };
    add(purchase);
    return purchase.amountFen === 0 ? pay(purchase.id) : purchase;
  }

  const bar = (id: string) => database.insertOnce("barred_purchases", { id });
  const isBarred = (id: string) => database.find("barred_purchases", { id }) !== undefined;

  /** What was refused once never becomes an order later. */
  function order(account: Account, checkout: CheckoutRecord): Purchase {
    const id = purchaseId(account.id, checkout.requestId);
    const known = find(id);
    if (known) {
      const { teamId, productId, amountFen } = known;
      const { productIds, expectedTotal } = checkout;
      const agreed = [checkout.teamId, productIds, expectedTotal];
      if (!sameJson(agreed, [teamId, [productId], amountFen]))
        refuse(409, "该请求编号已用于另一份订单，请重新选择商品");
      return withCode(known);
    }
    if (isBarred(id)) refuse(409, "原订单请求已关闭，请重新选择商品", "cancelled");
    try {
      return withCode(database.whole(() => create(account, checkout)));
    } catch (error) {
      const refusal = refusalOf(error);
      if (!refusal) throw error;
      bar(id);
      throw new Refusal(refusal.status, refusal.message, "not_applied");
    }
  }

  /** The money has come. Whatever the order's code was good for, the team gets what it paid. */
  function pay(id: string): Purchase {
    const purchase = find(id) ?? refuse(404, "没有这份订单");
    if (purchase.closedAt) refuse(409, "订单已关闭，付款会原路退回");
    if (purchase.paidAt) return purchase;
    return database.whole(() => {
      set(id, "paidAt");
      grants.give(purchase, productOf(purchase));
      return find(id) ?? purchase;
    });
  }

  /** Someone has paid, and WeChat doesn't say yet whether that worked. */
  function leaveInDoubt(id: string) {
    if (find(id)?.paidAt === null) set(id, "payingAt");
  }

  function close(purchase: Purchase): Purchase {
    const status = statusOf(purchase);
    if (status === "uncertain") refuse(409, "付款结果正在确认，暂时不能关闭，请稍后查询");
    if (status !== "paid" && status !== "closed") set(purchase.id, "closedAt");
    return find(purchase.id) ?? purchase;
  }

  /** The order of a request, if it made one. */
  const byRequest = (accountId: string, requestId: string) =>
    find(purchaseId(accountId, requestId));

  function page(teamId: number, page: number, size: number) {
    const rows = database.rows<Purchase>(
      `select ${columns} from purchases where team_id = ?
       order by created_at desc, id limit ? offset ?`,
      teamId,
      size,
      (page - 1) * size,
    );
    const total = database.row<{ count: number }>(
      "select count(*) as count from purchases where team_id = ?",
      teamId,
    );
    return { rows, total: total?.count ?? 0 };
  }

  /** What someone could pay at this moment, as the control page shows it. */
  const payable = () =>
    database
      .rows<Purchase>(
        `select ${columns} from purchases where paid_at is null and closed_at is null
         order by created_at desc limit 20`,
      )
      .map((purchase) => ({
        id: purchase.id,
        title: productOf(purchase).title,
        team: teams.read(purchase.teamId).name,
        amountFen: purchase.amountFen,
        status: statusOf(purchase),
      }));

  return {
    add,
    find,
    byRequest,
    catalog,
    order,
    page,
    payable,
    pay,
    leaveInDoubt,
    close,
    withCode,
    statusOf,
    /** Bars a request that made no order yet. */
    stop: (accountId: string, requestId: string) => bar(purchaseId(accountId, requestId)),
    isStopped: (accountId: string, requestId: string) => isBarred(purchaseId(accountId, requestId)),
    giveDue: grants.giveDue,
  };
}

const columns = "*, amount as amount_fen";

/** The same request always has the same order. */
export const purchaseId = (accountId: string, requestId: string) =>
  `TR${sha256Of(`${accountId}:${requestId}`).slice(0, 28)}`;

export const productOf = ({ productId }: Purchase): Product =>
  products.find(({ id }) => id === productId) ?? refuse(404, "商品已下架，请联系客服");
