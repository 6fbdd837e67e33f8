import * as v from "valibot";
import { requestForAccount } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import { type QuoteFunds, type VideoQuote, videoQuoteFunds } from "../protocol/videoQuote";

export interface PricedVideo extends VideoQuote {
  /** What the team has to pay it with; none while that could not be read. */
  funds?: QuoteFunds;
}

export async function readFunds(accountId: string, quote: VideoQuote): Promise<QuoteFunds> {
  const { value } = await requestForAccount(accountId, "commerce/workspace", undefined, 30_000);
  return videoQuoteFunds(value, accountId, quote);
}

const readWallet = reader(
  v.object({ wallet: v.optional(v.unknown()) }),
  "报价与当前视频配置不一致",
);

/** The reply with a price may bring the team's wallet too. */
export async function withFunds(
  accountId: string,
  quote: VideoQuote,
  reply: unknown,
): Promise<PricedVideo> {
  const { wallet } = readWallet(reply);
  if (wallet !== undefined) return { ...quote, funds: videoQuoteFunds(wallet, accountId, quote) };
  // The price is good without them; the user is told that they are still to be read.
  const funds = await readFunds(accountId, quote).catch(() => undefined);
  return { ...quote, funds };
}
