import { demand } from "@/core/records";
import { homeTools } from "@/home/tools";
import { portraitStyles } from "./portraitStyles";

export const portraitTool = { profileId: 307, noun: "写真", title: homeTools[307].title };

/** What the service does with a photo. Both sides compare it as text, so the order counts. */
export function portraitOperation(templateId: number) {
  const row = portraitStyles.find(({ id }) => id === templateId);
  demand(row, "原写真模板编号尚未核验");
  return {
    profileId: portraitTool.profileId,
    title: portraitTool.title,
    originalModelId: row.id,
    originalTitle: row.title,
    categoryIds: row.categoryIds,
    reconstruction: true,
    privatePromptAvailable: false,
    originalProfileTrained: false,
  };
}

/** The example picture of a style. */
export const portraitExample = ({ originalModelId }: { originalModelId: number }) => ({
  kind: "portrait-template",
  id: originalModelId,
  index: 0,
});
