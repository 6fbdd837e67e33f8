import { serviceNow } from "@/core/net/accountClient";

/** Said with each price that takes the place of one that the user has seen. */
export const priceRenewed = "报价已更新，请重新核对";

/** A price that ran out before it was agreed to gives way to a new one, with a consent of its own. */
export async function renewExpired(
  { expiresAt }: { expiresAt: number },
  renew: () => Promise<unknown>,
) {
  if (expiresAt > serviceNow()) return;
  await renew();
  throw new Error(priceRenewed);
}
