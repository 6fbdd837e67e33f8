import { homeTools } from "@/home/tools";
/** The tool as the service knows it, and what it does, as its messages call it. */
export const fashionTool = { profileId: 312, noun: "换装", title: homeTools[312].title };

/** Pictures of people to dress, and of what they can wear. */
export type MaterialKind = "model" | "cloth";

export type GarmentCount = 1 | 2;
/** Where a picture belongs: a garment's place, or that of the model. */
export type PhotoSlot = 0 | 1 | 2;
export const modelSlot = 2;

/** What a try-on can leave as it is on the model's picture. */
export const protection = [
  { id: 0, title: "上装" },
  { id: 1, title: "下装" },
  { id: 2, title: "脚部" },
  { id: 3, title: "手部" },
] as const;
