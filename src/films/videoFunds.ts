import * as v from "valibot";
import { requestForAccount } from "@/core/net/accountClient";
import { amount, demand, type RecordOf, reader } from "@/core/records";

/** What a price says of who pays it. */
interface Price {
  teamId: number;
  bucket: "basic" | "aigc";
  points: number;
}

const readOwner = reader(
  v.object({
    accountId: v.unknown(),
    teamId: v.unknown(),
    fundingType: v.optional(v.unknown()),
    fundingTeamId: v.optional(v.unknown()),
  }),
  "当前报价的账号或团队已变化，请返回原团队核对",
);
const balance = v.nullish(v.unknown());
const readBalances = reader(
  v.object({ aigcBalance: balance, basicBalance: balance, balance }),
  "暂时无法读取本次报价对应的算力余额",
);

const toMilli = (points: number) => Math.round(points * 1000);

/** What the team has in the bucket that pays, and how much of the price it lacks. */
export function videoQuoteFunds(wallet: unknown, accountId: string, price: Price) {
  const owner = readOwner(wallet);
  const isOfTeam =
    owner.fundingType !== "team" ||
    owner.fundingTeamId === undefined ||
    owner.fundingTeamId === price.teamId;
  const isOurs = owner.accountId === accountId && owner.teamId === price.teamId && isOfTeam;
  demand(isOurs, "当前报价的账号或团队已变化，请返回原团队核对");
  const { aigcBalance, basicBalance, balance: whole } = readBalances(wallet);
  const available = price.bucket === "aigc" ? aigcBalance : (basicBalance ?? whole);
  const isKnown =
    v.is(amount, available) && [available, price.points].map(toMilli).every(Number.isSafeInteger);
  demand(isKnown, "暂时无法读取本次报价对应的算力余额");
  const shortfall = Math.max(0, toMilli(price.points) - toMilli(available)) / 1000;
  return { available, shortfall };
}

export type QuoteFunds = RecordOf<typeof videoQuoteFunds>;

export async function readFunds(accountId: string, price: Price): Promise<QuoteFunds> {
  const { value } = await requestForAccount(accountId, "commerce/workspace", undefined, 30_000);
  return videoQuoteFunds(value, accountId, price);
}

const readWallet = reader(
  v.object({ wallet: v.optional(v.unknown()) }),
  "报价与当前视频配置不一致",
);

/** The reply with a price may bring the team's wallet too. */
export async function withFunds<Quote extends Price>(
  accountId: string,
  quote: Quote,
  reply: unknown,
): Promise<Quote & { funds?: QuoteFunds }> {
  const { wallet } = readWallet(reply);
  if (wallet !== undefined) return { ...quote, funds: videoQuoteFunds(wallet, accountId, quote) };
  // The price is good without them; the user is told that they are still to be read.
  const funds = await readFunds(accountId, quote).catch(() => undefined);
  return { ...quote, funds };
}
