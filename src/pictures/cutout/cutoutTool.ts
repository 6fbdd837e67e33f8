import { homeTools } from "@/home/tools";
export const cutoutTool = { profileId: 316, noun: "抠图", title: homeTools[316].title };

/** What a photo is cut out for, and who does it. Records name a mode, so none changes. */
export const cutoutModes = [
  {
    mode: "human",
    name: "人像抠图",
    icon: "face",
    models: ["clipseg-rd64-refined", "modnet-photographic"],
  },
  {
    mode: "product",
    name: "商品抠图",
    icon: "store",
    models: ["clipseg-rd64-refined", "isnet-general-use"],
  },
  { mode: "general", name: "其他抠图", icon: "layers", models: ["u2netp"] },
] as const;

export type CutoutMode = (typeof cutoutModes)[number]["mode"];

export const cutoutMode = (wanted: CutoutMode) =>
  cutoutModes.find(({ mode }) => mode === wanted) ?? cutoutModes[0];
