/*
 * Opens a session for a new phone number, reads its account and team, and redeems a desktop ticket
 * for that phone in the same team.
 */
import type { createService } from "@service/service";
import { caller, control, openSession } from "@service/testing/signIn";
import { signedInDevice } from "@/library/testing/member";

let people = 0;

/** Someone new whose desktop client is on and paired with their phone. */
export async function pairedMember(service: ReturnType<typeof createService>) {
  // The counter is shared by the whole module, so no two calls get the same number: 1 becomes 135
  // followed by 00000001.
  const phone = `135${String(++people).padStart(8, "0")}`;
  const token = await openSession(service, phone);
  const call = caller(service, token);
  const { accountId, teamId } = (await call("commerce/workspace")).value;
  const { ticket } = await control(service, `desktop/ticket?phone=${phone}`);
  await call("mobile/desktop/pair", { teamId, ticket });
  return { phone, call, accountId, teamId, device: signedInDevice(service, token) };
}
export type PairedMember = Awaited<ReturnType<typeof pairedMember>>;
