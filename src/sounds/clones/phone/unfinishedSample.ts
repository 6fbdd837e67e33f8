import { soundWords, type UploadEntry } from "@/library/upload/directUploadSource";
import { hasUnfinishedUpload } from "@/library/upload/unfinishedUpload";
import type { TeamMember } from "@/library/upload/uploadSource";
import { nativeProfile } from "./phoneCloneTask";

/** Where recordings get into the team's library, to be cloned from. */
export const sampleEntry: UploadEntry = {
  ...soundWords,
  mark: { voiceSampleProfile: nativeProfile },
  voiceSample: true,
  allowedMediaKinds: ["audio", "video"],
  foreign: "原录音上传不属于此复刻音色入口，请保留原回执核对",
};

/** Whether a recording that was made earlier is still on its way into the team's library. */
export const hasUnfinishedSample = ({ accountId, teamId }: TeamMember) =>
  hasUnfinishedUpload({ accountId, teamId, entry: sampleEntry });
