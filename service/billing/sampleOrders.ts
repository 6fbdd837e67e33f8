import { randomUUID } from "node:crypto";
import type { Accounts } from "../account/accounts";
import { products } from "./products";
import { createPurchases, type PurchaseParts, purchaseId } from "./purchases";

const day = 24 * 3600_000;
const hour = 3600_000;

/** What the tea shop's team has ordered in half a year, the newest first, and how many days ago. */
const ordered: [product: string, daysAgo: number, end: "paid" | "closed" | "expired" | "doubt"][] =
  [
    ["points-aigc-5000", 1, "doubt"],
    ["points-basic-10000", 2, "expired"],
    ["points-basic-10000", 2, "paid"],
    ["points-aigc-1000", 9, "paid"],
    ["seats-20", 14, "closed"],
    ["points-basic-2000", 17, "paid"],
    ["points-aigc-5000", 23, "paid"],
    ["storage-200", 30, "expired"],
    ["points-basic-10000", 34, "paid"],
    ["points-aigc-20000", 41, "closed"],
    ["points-aigc-5000", 41, "paid"],
    ["points-basic-2000", 52, "paid"],
    ["storage-50", 60, "paid"],
    ["points-aigc-1000", 66, "paid"],
    ["points-basic-50000", 73, "closed"],
    ["points-basic-10000", 73, "paid"],
    ["seats-20", 85, "paid"],
    ["seats-5", 85, "closed"],
    ["points-aigc-5000", 97, "paid"],
    ["points-basic-10000", 110, "paid"],
    ["points-aigc-1000", 124, "paid"],
    ["points-basic-2000", 139, "paid"],
    ["points-aigc-1000", 150, "expired"],
    ["points-gift", 165, "paid"],
    ["plan-flagship-12", 166, "paid"],
  ];

/** What the points went into, and what it cost. */
const spent = {
  basic: [
    ["文案配音", 18.5],
    ["AI修图", 24],
    ["推广文案", 6.25],
    ["智能PPT", 60],
    ["AI翻译", 3.125],
    ["音色试听", 2],
  ],
  aigc: [
    ["文生视频", 240],
    ["AI绘图", 14],
    ["口播数字人", 186.4],
    ["服装商拍", 36],
    ["创意海报", 28],
    ["主题写歌", 45.375],
  ],
} as const;

const movements = 45;

/**
 * Orders and a ledger that take several pages, for the account to try the app with. What was paid was
 * given to the team then, as it is today.
 */
export function addSampleOrders(teamId: number, parts: PurchaseParts & { accounts: Accounts }) {
  const { accounts, wallet, now } = parts;
  const accountId = accounts.byPhone("13800000001")?.id;
  if (accountId === undefined) return;
  let time = 0;
  const past = createPurchases({ ...parts, now: () => time });

  for (const [productId, daysAgo, end] of [...ordered].reverse()) {
    const product = products.find(({ id }) => id === productId);
    if (!product) continue;
    const requestId = randomUUID();
    const id = purchaseId(accountId, requestId);
    const createdAt = now() - daysAgo * day - hour;
    time = createdAt + 90_000;
    past.add({
      id,
      teamId,
      accountId,
      requestId,
      productId,
      amountFen: product.priceFen,
      createdAt,
      expiresAt: createdAt + hour / 2,
      codeUrl: "weixin://wxpay/bizpayurl?pr=sample",
      payingAt: null,
      paidAt: null,
      closedAt: end === "closed" ? time : null,
    });
    if (end === "paid") past.pay(id);
    if (end === "doubt") past.leaveInDoubt(id);
  }
  time = now();
  past.giveDue();

  for (const bucket of ["basic", "aigc"] as const) {
    const count = movements - wallet.movements(teamId, { bucket, page: 1, size: 1 }).total;
    for (let index = 0; index < count; index += 1) {
      const [label, price] = spent[bucket][index % spent[bucket].length] ?? ["", 0];
      const points = -price * (1 + (index % 3));
      const createdAt = now() - Math.round(((index + 0.4) * 160 * day) / count);
      wallet.add({ teamId, bucket, points, label, requestId: randomUUID(), accountId, createdAt });
    }
  }
}
