import * as v from "valibot";
import { type bucket, type Reader, type RecordOf, reader, wholeNumber } from "@/core/records";

const optionalText = v.nullish(v.string(), "");
const optionalNumber = v.nullish(v.number(), 0);
const right = v.fallback(v.boolean(), false);
/** Milliseconds, or a date as text. */
const time = v.nullish(v.union([v.number(), v.string()]));

const product = v.object({
  id: optionalText,
  title: optionalText,
  kind: optionalText,
  bucket: optionalText,
  /** What has none can't be bought. */
  priceFen: v.nullish(v.number()),
  /** Binds the product to this price. */
  quote: optionalText,
  days: optionalNumber,
  months: optionalNumber,
  memberLimit: optionalNumber,
  storageGb: optionalNumber,
  basicPoints: optionalNumber,
  aigcPoints: optionalNumber,
  grantCadence: optionalText,
  description: optionalText,
  /** Why it can't be bought. */
  purchaseRestriction: optionalText,
});
export type BillingProduct = v.InferOutput<typeof product>;

/** What a team can buy, and who may do so. */
export const readContext = (accountId: string, teamId: number) =>
  reader(
    v.object({
      accountId: v.literal(accountId),
      workspace: v.object({
        accountId: v.literal(accountId),
        teamId: v.literal(teamId),
        name: optionalText,
        membershipTitle: optionalText,
        membershipExpiresAt: time,
      }),
      catalog: v.object({
        currency: v.literal("CNY"),
        products: v.array(product),
        rules: v.array(v.string()),
      }),
      canPurchase: right,
      canManage: right,
      paymentReady: right,
    }),
    "商品目录与当前账号或团队不一致，请重新读取",
  );
export type BillingContext = RecordOf<ReturnType<typeof readContext>>;

const order = v.object({
  id: v.string(),
  status: v.string(),
  items: v.array(v.object({ id: v.string(), title: optionalText, quantity: v.number() })),
  amountFen: v.number(),
  createdAt: time,
  expiresAt: time,
  /** What WeChat pays it by, while it waits for that. */
  codeUrl: optionalText,
  /** When the team was given what it bought. */
  fulfilledAt: time,
});
export type BillingOrder = v.InferOutput<typeof order>;

export const unconfirmed = "结果尚未确认，请核对原订单";

const readHolder = reader(v.object({ order }), unconfirmed);
export const readOrder: Reader<BillingOrder> = (reply) => readHolder(reply).order;

const ledgerRow = v.object({
  id: v.union([v.string(), v.number()]),
  /** What was added, or taken where it is negative. */
  points: v.number(),
  label: v.string(),
  createdAt: time,
  requestId: optionalText,
});
export type PointsLedgerRow = v.InferOutput<typeof ledgerRow>;
export type Bucket = v.InferOutput<typeof bucket>;

const otherPage = "账单页或算力类型与当前选择不一致";

export const readOrderPage = (page: number, size: number) =>
  reader(
    v.object({
      page: v.literal(page),
      size: v.literal(size),
      total: wholeNumber(),
      orders: v.array(order),
    }),
    otherPage,
  );

export const readLedgerPage = (bucket: Bucket, page: number, size: number) =>
  reader(
    v.object({
      page: v.literal(page),
      size: v.literal(size),
      total: wholeNumber(),
      bucket: v.literal(bucket),
      rows: v.array(ledgerRow),
      /** "self" for members who see only what they moved themselves. */
      scope: optionalText,
    }),
    otherPage,
  );
