import { assetOrigin } from "@/core/settings";
import { clothes, clothGroups, defaultModels, modelGroups, models } from "./fashionRows";
import { fashionTool, type MaterialKind, protection } from "./fashionTool";
import { modelPresets } from "./modelPresets";

const folder = `${assetOrigin}/fashion`;
const modelPicture = (name: string) => `${folder}/models/${name}.png`;

export interface FashionCatalogItem {
  id: number;
  name: string;
  url: string;
}

/** The catalog as the pages show it. */
export const fashionRegistry = {
  title: fashionTool.title,
  models: models.map((row): FashionCatalogItem => ({ ...row, url: modelPicture(row.name) })),
  clothes: clothes.map(
    ({ id, name, file }): FashionCatalogItem => ({ id, name, url: `${folder}/clothes/${file}` }),
  ),
  groups: modelGroups,
  clothGroups,
  defaults: defaultModels,
  protection,
  /** Boards of right and wrong pictures, with their size. */
  uploadGuides: {
    model: { url: `${folder}/model_popup_0715.png`, width: 1125, height: 926 },
    cloth: { url: `${folder}/clothe_popup_0715.png`, width: 1125, height: 927 },
  },
};

export const modelCreation = {
  title: "AI生成模特",
  heading: "案例预设",
  description: "点击下方模特,可以使用示例描述词生成同款模特",
  hint: "请输入你心中想要的模特形象描述,可参考上方案例描述进行修改。形象描述公式:人种+年龄阶段+...",
  presets: modelPresets.map(({ picture, ...preset }) => ({
    ...preset,
    url: modelPicture(picture),
  })),
};

export type ModelPreset = (typeof modelCreation.presets)[number];

const rows: Record<MaterialKind, FashionCatalogItem[]> = {
  model: fashionRegistry.models,
  cloth: fashionRegistry.clothes,
};

export const catalogItem = (kind: MaterialKind, id: number) =>
  rows[kind].find((row) => row.id === id);

/** The groups of one kind, each with its rows in the order in which they are shown. */
export const catalogGroups = (kind: MaterialKind) =>
  (kind === "model"
    ? modelGroups.map(({ models: ids, ...group }) => ({ ...group, ids }))
    : clothGroups.map(({ clothes: ids, ...group }) => ({ ...group, ids }))
  ).map(({ ids, ...group }) => ({
    ...group,
    items: ids.flatMap((id) => catalogItem(kind, id) ?? []),
  }));
