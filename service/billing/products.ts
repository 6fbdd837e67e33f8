import type { Bucket } from "@/billing/billingRecords";

/** What a team gets for its money. */
export interface Product {
  id: string;
  title: string;
  priceFen: number;
  kind?: "plan";
  bucket?: Bucket | "seats" | "storage";
  description?: string;
  /** How long a plan lasts. */
  days?: number;
  months?: number;
  /** Of a plan, how many people it lets in, and how much space it has; of the others, how much more. */
  memberLimit?: number;
  storageGb?: number;
  storeLimit?: number;
  basicPoints?: number;
  aigcPoints?: number;
  /** The points come each month for as long as the plan lasts. */
  grantCadence?: "monthly";
  /** What it costs on the days when it is on offer. */
  offerFen?: number;
  /** Everyone can have it once. */
  isOnce?: true;
  /** Why nobody can buy it here. */
  purchaseRestriction?: string;
}

const plans: Product[] = [
  {
    id: "plan-basic-30",
    title: "基础版",
    priceFen: 39_00,
    days: 30,
    memberLimit: 5,
    storageGb: 20,
    storeLimit: 20,
    basicPoints: 3000,
    aigcPoints: 1000,
    description: "适合一个人或一家小店，先把日常内容做起来。",
  },
  {
    id: "plan-pro-12",
    title: "专业版",
    priceFen: 999_00,
    months: 12,
    memberLimit: 20,
    storageGb: 80,
    storeLimit: 40,
    basicPoints: 6000,
    aigcPoints: 3000,
    grantCadence: "monthly",
    description: "适合固定更新的账号，每月都有新的算力。",
  },
  {
    id: "plan-flagship-12",
    title: "旗舰版",
    priceFen: 2999_00,
    months: 12,
    memberLimit: 60,
    storageGb: 150,
    storeLimit: 60,
    basicPoints: 20_000,
    aigcPoints: 12_000,
    grantCadence: "monthly",
    description: "适合多门店、多账号的团队。",
  },
  {
    id: "plan-enterprise",
    title: "企业版",
    priceFen: 12_800_00,
    months: 12,
    memberLimit: 300,
    storageGb: 1000,
    storeLimit: 500,
    purchaseRestriction: "企业版签约后开通，请联系客服。",
  },
];

const points: Product[] = [
  {
    id: "points-gift",
    title: "新人算力礼包",
    priceFen: 0,
    bucket: "basic",
    basicPoints: 500,
    isOnce: true,
    description: "每个账号可领一次。",
  },
  ...(
    [
      ["basic", "轻量包", 2000, 19_00, 15_00],
      ["basic", "标准包", 10_000, 89_00, 69_00],
      ["basic", "大容量包", 50_000, 399_00, 329_00],
      ["aigc", "轻量包", 1000, 29_00, 24_00],
      ["aigc", "标准包", 5000, 139_00, 109_00],
      ["aigc", "大容量包", 20_000, 499_00, 399_00],
    ] as const
  ).map(([bucket, name, count, priceFen, offerFen]) => {
    const title = `${bucket === "basic" ? "普通" : "AIGC "}算力${name}`;
    const given = bucket === "basic" ? { basicPoints: count } : { aigcPoints: count };
    return { id: `points-${bucket}-${count}`, title, priceFen, offerFen, bucket, ...given };
  }),
];

const lasting = "长期有效，更换套餐后仍保留。";
const room: Product[] = [
  { id: "seats-5", title: "5 个成员席位", priceFen: 199_00, bucket: "seats", memberLimit: 5 },
  { id: "seats-20", title: "20 个成员席位", priceFen: 699_00, bucket: "seats", memberLimit: 20 },
  { id: "storage-50", title: "50 GB 云空间", priceFen: 99_00, bucket: "storage", storageGb: 50 },
  {
    id: "storage-200",
    title: "200 GB 云空间",
    priceFen: 349_00,
    bucket: "storage",
    storageGb: 200,
  },
].map((product) => ({ ...product, description: lasting }) as Product);

/** Rows that were sold never go away: orders name them. */
export const products: Product[] = [
  ...plans.map((plan) => ({ ...plan, kind: "plan" }) as const),
  ...points,
  ...room,
];

export const rules = [
  "套餐、算力、空间与席位归购买时的团队所有，不能转到其他团队。",
  "付款到账后权益立即发放；请在支付截止前付款。",
  "算力按实际创作扣除，创作失败的算力会退回。",
  "升级套餐后立即使用新权益，原套餐剩余的时间在新套餐到期后继续，未发放的每月算力照常发放。",
  "套餐到期后，团队的素材与作品仍会保留。",
  "已发放的权益不支持无理由退款，遇到问题请联系客服。",
];
