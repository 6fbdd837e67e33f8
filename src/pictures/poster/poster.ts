/*
 * Adds to each example the address of its picture, which follows from the id alone: id 7 gives
 * /poster/7.jpg under the asset origin.
 */
import { assetOrigin } from "@/core/settings";
import { posterExamples, posterProportions } from "./posterExamples";

/** What the poster tool offers. */
export const poster = {
  proportions: posterProportions,
  examples: posterExamples.map((example) => ({
    ...example,
    imageUrl: `${assetOrigin}/poster/${example.id}.jpg`,
  })),
};

export type PosterExample = (typeof poster.examples)[number];
