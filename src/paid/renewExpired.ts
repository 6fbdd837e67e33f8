import { serviceNow } from "@/core/net/accountClient";

/** A price that ran out before it was agreed to gives way to a new one, with a consent of its own. */
export async function renewExpired(
  { expiresAt }: { expiresAt: number },
  renew: () => Promise<unknown>,
  message: string,
) {
  if (expiresAt > serviceNow()) return;
  await renew();
  throw new Error(message);
}
