import { assetOrigin } from "@/core/settings";
import type {
  LumoHomeEntry,
  LumoShoppingVideo,
  LumoTool,
  LumoToolConfiguration,
} from "./catalogRows";
import { type CommerceTool, commerceTools, templateTool } from "./commerceTools";
import { lumoModelCatalog, shoppingModel } from "./lumoModelCatalog";
import { clothesVideos, storyVideos, styleVideos } from "./shoppingVideos";
import { idsOfTool } from "./templateSources";

const modelsOf = (tool: CommerceTool) =>
  tool === templateTool ? lumoModelCatalog.data : [shoppingModel];

/** The form in which the catalog has always listed them. */
const rowOf = (tool: CommerceTool): LumoTool => ({
  id: tool.id,
  name: tool.name,
  code: tool.code,
  desc: tool.desc ?? "",
  created_by: null,
  enable: 1,
  ai_model_ids: modelsOf(tool).map(({ id }) => id),
  shopping_video_ids: tool === templateTool ? [] : (tool.styles ?? null),
  example_video_ids: tool.examples ?? idsOfTool(tool.id),
  sort: 0,
  is_try: 0,
});

function samplesOf({ follows, styles = [] }: CommerceTool): readonly LumoShoppingVideo[] {
  if (follows === "story") return storyVideos;
  if (follows === "clothes") return clothesVideos;
  return styles.flatMap((id) => styleVideos.filter((video) => video.id === id));
}

const configurations = commerceTools.map(
  (tool): LumoToolConfiguration => ({
    tool: rowOf(tool),
    models: modelsOf(tool),
    shoppingVideos: samplesOf(tool),
  }),
);

export const lumoCoreToolConfigs = { configurations: configurations.slice(0, 3) };
export const lumoToolConfigs = { configurations: configurations.slice(3) };

interface EntryRow {
  type: number;
  toolId?: number;
  desc?: string;
  sort?: number;
  minVersion?: string;
  subImage?: string;
}

const rows = [...configurations.map(({ tool }) => tool), rowOf(templateTool)];

const entryIcon = (id: number) => `${assetOrigin}/home/lumo/${id}.png`;

function entry(id: number, name: string, row: EntryRow): LumoHomeEntry {
  const { type, toolId, desc = "", sort = 0, minVersion = "", subImage = "" } = row;
  const isIcon = type === 1 || type === 2;
  return {
    id,
    name,
    image: isIcon ? entryIcon(id) : `${assetOrigin}/uploads/entries/banner.jpg`,
    sub_image: subImage,
    desc,
    redirect_type: toolId === undefined ? 2 : 1,
    redirect_to: toolId === undefined ? "" : String(toolId),
    min_version: minVersion,
    max_version: "",
    sort,
    enable: 1,
    type,
    show_type: 0,
    platform: 1,
    tool_info: rows.find((one) => one.id === toolId) ?? null,
  };
}

export const lumoHomeEntries: readonly LumoHomeEntry[] = [
  entry(15, "短剧带货", { type: 2, toolId: 3, sort: 99, subImage: entryIcon(15) }),
  entry(34, "带货模版", { type: 2, toolId: 11, sort: 98, minVersion: "v1.0.2" }),
  entry(19, "服装展示", { type: 2, toolId: 7, sort: 90 }),
  entry(18, "探店视频", { type: 2, toolId: 6, sort: 80 }),
  entry(16, "产品口播", { type: 2, toolId: 4, sort: 70 }),
  entry(17, "UGC种草", { type: 2, toolId: 5, sort: 50 }),
  entry(20, "零食百货", { type: 2, toolId: 8, sort: 40 }),
  entry(22, "美妆个护", { type: 2, toolId: 10, sort: 20 }),
  entry(13, "带货视频", { type: 1, toolId: 1, sort: 3, desc: "从商品开始创作" }),
  entry(30, "会员banner-4", { type: 3, toolId: 2 }),
  entry(29, "会员banner-3", { type: 3 }),
  entry(28, "会员banner2", { type: 3 }),
  entry(24, "会员-and", { type: 3, toolId: 1, desc: "会员-and" }),
  entry(14, "爆款复刻", { type: 1, toolId: 2, desc: "参考视频智能复刻" }),
  entry(12, "banner-android", { type: 0, toolId: 3 }),
];
