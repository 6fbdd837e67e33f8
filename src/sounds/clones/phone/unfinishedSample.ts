import { hasUnfinishedUpload } from "@/library/upload/unfinishedUpload";
import type { TeamMember } from "@/library/upload/uploadSource";
import { nativeProfile } from "./phoneCloneTask";

/** Whether a recording that was made earlier is still on its way into the team's library. */
export const hasUnfinishedSample = ({ accountId, teamId }: TeamMember) =>
  hasUnfinishedUpload({
    accountId,
    teamId,
    voiceSample: true,
    directVoiceSampleProfile: nativeProfile,
  });
