import { demand } from "@/core/records";
import { goodsRatios } from "./profiles/profileRow";
import { storyRatios } from "./profiles/references/referenceTool";

/** The ratio that the catalogs name by this number. */
export const ratioOfProportion = (proportion?: number) =>
  [...goodsRatios, ...storyRatios].find(({ id }) => id === proportion)?.name;

const aspectOf = (ratio: string) => {
  const [across = 0, down = 1] = ratio.split(":").map(Number);
  return across / down;
};

/** The ratio that is nearest to the shape of a picture; of two that are equally near, the first. */
export function imageVideoRatio(width: number, height: number, ratios: string[]): string {
  const [first] = ratios;
  const isMeasured = [width, height].every((side) => Number.isFinite(side) && side > 0);
  demand(first && isMeasured, "图片比例无法核验");
  const distance = (ratio: string) => Math.abs(Math.log(aspectOf(ratio) / (width / height)));
  return ratios.reduce((nearest, next) => (distance(next) < distance(nearest) ? next : nearest));
}

export const frameAspect = (aspect: number) =>
  imageVideoRatio(aspect, 1, ["9:16", "16:9", "3:4", "4:3", "1:1"]);
