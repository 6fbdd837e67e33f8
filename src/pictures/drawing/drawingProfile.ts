import { demand } from "@/core/records";
import { assetOrigin } from "@/core/settings";
import { drawingExamples } from "./drawingExamples";
import { drawingRatios, drawingStyles, referenceModes } from "./drawingOptions";

interface DrawingStyle {
  id: number;
  name: string;
}
/** Named as image models list their ratios. */
type DrawingRatio = DrawingStyle;

const picture = (kind: string, id: number) => `${assetOrigin}/drawing/${kind}/${id}.jpg`;

export const drawingProfile = {
  insId: 306,
  title: "AI绘图",
  defaultStyle: 1057,
  defaultProportion: 1034,
  styles: drawingStyles.map((style) => ({ ...style, cover: picture("styles", style.id) })),
  ratios: drawingRatios,
  referenceModes: referenceModes.map((mode) => ({ ...mode, imageUrl: picture("modes", mode.id) })),
  examples: drawingExamples.map((row) => ({ ...row, imageUrl: picture("examples", row.id) })),
};

export type DrawingExample = (typeof drawingProfile.examples)[number];

const find = (rows: DrawingStyle[], id: unknown) => rows.find((row) => row.id === id);

/** Also knows the ids that only examples use; two ids may then share one name. */
export function drawingStyle(id: unknown): DrawingStyle {
  const style =
    find(drawingStyles, id) ??
    find(
      drawingExamples.map((row) => row.style),
      id,
    );
  demand(style, "原绘图风格尚未核验");
  return style;
}

export function drawingRatio(id: unknown): DrawingRatio {
  const ratio =
    find(drawingRatios, id) ??
    find(
      drawingExamples.map((row) => row.proportion),
      id,
    );
  demand(ratio, "原绘图比例尚未核验");
  return ratio;
}
