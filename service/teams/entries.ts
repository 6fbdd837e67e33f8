import { assertEntry, type EntryTarget } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import type { Member } from "./teams";

/** What phones are told of a member's rights. */
export const rightsRecord = (member: Member) => ({
  accountId: member.accountId,
  teamId: member.teamId,
  isOwner: member.isOwner,
  canUseAI: member.canCreate,
  member: {
    download_material: Number(member.canDownload),
    publish_video: Number(member.canPublish),
    page_access_permission: member.pages,
  },
  permissionPolicyVersion: 1,
});

/** Why the app lets a member into none of these parts of it, by its own rules; nothing where it does. */
export function entryRefusal(member: Member, targets: EntryTarget[]): string | undefined {
  const refusals: string[] = [];
  for (const target of targets)
    try {
      assertEntry(rightsRecord(member), member.accountId, target);
      return undefined;
    } catch (error) {
      refusals.push(errorText(error));
    }
  return refusals[0];
}
