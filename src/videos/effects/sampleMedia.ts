import { assetOrigin } from "@/core/settings";

/** What a template shows of itself. Ids of all tools that work after whole films differ. */
export const sampleMedia = (id: number) => ({
  imageUrl: `${assetOrigin}/samples/${id}.jpg`,
  videoUrl: `${assetOrigin}/samples/${id}.mp4`,
});
