import { demand } from "@/core/records";

/** The ratios that the catalogs name by number. */
export const ratioOfProportion: Record<number, string | undefined> = {
  1016: "9:16",
  1017: "16:9",
  1022: "1:1",
  1067: "16:9",
  1068: "9:16",
  1071: "4:3",
  1072: "3:4",
  1073: "1:1",
};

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
