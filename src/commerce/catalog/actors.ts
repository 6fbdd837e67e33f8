import { assetOrigin } from "@/core/settings";

/** So many women and so many men can be seen in the templates. */
export const actorsOfEachSex = 12;

const women = ["女主", "女主形象", "新娘", "前女友"];
const men = ["男主", "男主形象", "新郎"];

/** Who plays a part in the example of a template: someone else in each part. */
export function actorPicture(role: string, templateId: number, index: number): string {
  const isWoman = women.includes(role) || (!men.includes(role) && (templateId + index) % 2 === 0);
  const number = (templateId * 5 + index) % actorsOfEachSex;
  return `${assetOrigin}/uploads/actors/${isWoman ? "woman" : "man"}-${number}.jpg`;
}
