/*
 * Gathers the drawing tool's styles, ratios, reference modes and examples into one object for the
 * page. Rows other than the ratios also get a picture address built from their kind and id, such
 * as `/drawing/styles/1057.jpg` under the asset origin.
 */
import { assetOrigin } from "@/core/settings";
import { drawingExamples } from "./drawingExamples";
import { drawingRatios, drawingStyles, drawingTool, referenceModes } from "./drawingTool";

const picture = (kind: string, id: number) => `${assetOrigin}/drawing/${kind}/${id}.jpg`;

/** What the drawing page shows. */
export const drawingProfile = {
  insId: drawingTool.profileId,
  title: drawingTool.title,
  defaultStyle: 1057,
  defaultProportion: 1034,
  styles: drawingStyles.map((style) => ({ ...style, cover: picture("styles", style.id) })),
  ratios: drawingRatios,
  referenceModes: referenceModes.map((mode) => ({ ...mode, imageUrl: picture("modes", mode.id) })),
  examples: drawingExamples.map((row) => ({ ...row, imageUrl: picture("examples", row.id) })),
};

export type DrawingExample = (typeof drawingProfile.examples)[number];
