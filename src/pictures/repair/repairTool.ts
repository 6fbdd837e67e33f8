import { demand } from "@/core/records";
import { homeTools } from "@/home/tools";

/** What the two tools do with a photo. Records name every field, so none changes. */
const photoRepairProfiles = [
  {
    profileId: 309,
    title: homeTools[309].title,
    effectTitle: "老照片修复",
    originalModelId: 29964,
    effectId: 30205,
  },
  {
    profileId: 310,
    title: homeTools[310].title,
    effectTitle: "图片画质增强",
    originalModelId: 29972,
    effectId: 30207,
  },
] as const;

export type PhotoRepairOperation = (typeof photoRepairProfiles)[number];

export function photoOperation(profileId: number): PhotoRepairOperation {
  const operation = photoRepairProfiles.find((profile) => profile.profileId === profileId);
  demand(operation, "原修复功能编号尚未核验");
  return operation;
}

/** The example picture that shows what comes of it. */
export const repairExample = (profileId: number) => ({
  kind: "photo-effect",
  id: profileId,
  index: 0,
});
