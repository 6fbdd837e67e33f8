/*
 * Makes two paired members, has the owner invite the guest by code, and lets the guest join,
 * switch to the owner's team and pair a desktop client there. What comes back changes the guest's
 * rights or removes them, both through calls that the owner makes.
 */
import { randomUUID } from "node:crypto";
import type { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { type PairedMember, pairedMember } from "./pairedMember";

/** Someone who works in another's team, and how its owner takes rights from them, or their place. */
export async function guestMember(service: ReturnType<typeof createService>) {
  const [owner, guest] = [await pairedMember(service), await pairedMember(service)];
  const { teamId } = owner;
  const change = async ({ call }: PairedMember, operation: string, fields: object) =>
    (await call("mobile/teams", { requestId: randomUUID(), operation, ...fields })).value;
  const pages = { page_access_permission: [1, 3, 12, 22] };
  const rights = { roleId: 3, creator_auth: 1, download_material: 1, publish_video: 1, ...pages };
  const scope = { scope: "all", projectIds: [] };
  const { result } = await change(owner, "invite", { teamId, account: "", ...rights, ...scope });
  await change(guest, "join", { code: result.code });
  await change(guest, "switch", { teamId });
  const { ticket } = await control(service, `desktop/ticket?phone=${guest.phone}`);
  await guest.call("mobile/desktop/pair", { teamId, ticket });
  const named = { teamId, uid: guest.accountId };
  return {
    owner,
    guest: { ...guest, teamId },
    // Sends the whole set of rights each time, so a right left out of changes is asked for at its
    // first value: after allow({ publish_video: 0 }), allow({}) sends publish_video 1 again.
    allow: (changes: Partial<typeof rights>) =>
      change(owner, "memberUpdate", { ...named, remark: "", ...rights, ...changes }),
    dismiss: () => change(owner, "removeMember", named),
  };
}
