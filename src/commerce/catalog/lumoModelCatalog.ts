import type { LumoCatalogModel } from "./catalogRows";

const ratios = (list: string) => list.split(" ").map((val) => ({ val, name: val, multiple: 1 }));

const resolutions = (finer: number) => [
  { val: "480p", name: "480p", multiple: 1 },
  { val: "720p", name: "720p(更清晰)", multiple: finer },
];

const model = { integral: 5, enable: 1 };

/** Serves every tool but the one with the templates. */
export const shoppingModel: LumoCatalogModel = {
  ...model,
  id: 1,
  name: "带货1.0大模型",
  code: "ai_mid",
  ability: "图生视频",
  remark: "",
  duration: [10, 15].map((val) => ({ val, name: `${val}s`, multiple: val })),
  scale: ratios("9:16 3:4 1:1 4:3 16:9"),
  resolution: null,
};

/** The models of the tool with the templates. */
export const lumoModelCatalog: { code: number; message: string; data: LumoCatalogModel[] } = {
  code: 0,
  message: "success",
  data: [
    {
      ...model,
      id: 4,
      name: "带货-mid-h3",
      code: "ai_mid_template_h3",
      ability: "带货模版h3",
      remark: "带货模版h3",
      duration: [{ val: 15, name: "15", multiple: 1 }],
      scale: ratios("9:16 16:9 1:1"),
      resolution: resolutions(2),
    },
    {
      ...model,
      id: 5,
      name: "带货-mid-sd",
      code: "ai_mid_template_sd",
      ability: "带货模版sd",
      remark: null,
      duration: [],
      scale: ratios("9:16 16:9 1:1"),
      resolution: resolutions(1),
    },
  ],
};
