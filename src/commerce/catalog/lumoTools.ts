import { assetOrigin } from "@/core/settings";
import type {
  LumoHomeEntry,
  LumoShoppingVideo,
  LumoTool,
  LumoToolConfiguration,
} from "./catalogRows";
import { shoppingModel } from "./lumoModelCatalog";
import { clothesVideos, storyVideos, styleVideos } from "./shoppingVideos";
import { idsOfTool } from "./templateSources";

/** These follow a sample of how a product can be shown. */
const styles: Record<number, readonly number[]> = {
  1: [54, 53, 52, 51, 1, 35, 55, 56],
  8: [1, 51, 53, 54, 56],
  9: [1, 35, 51, 55, 54],
  10: [35, 51, 53],
  12: [55, 54, 51, 35, 1],
};

const styleTools = [1, 7, 8, 9, 10, 12];

/** Whether the films of a tool follow a chosen sample of style. */
export const isLumoStyleTool = (toolId: unknown) => styleTools.some((id) => id === toolId);

function tool(id: number, name: string, code: string, desc = ""): LumoTool {
  return {
    id,
    name,
    code,
    desc,
    created_by: null,
    enable: 1,
    ai_model_ids: id === 11 ? [4, 5] : [shoppingModel.id],
    shopping_video_ids: id === 11 ? [] : (styles[id] ?? null),
    example_video_ids: examplesOf(id),
    sort: 0,
    is_try: 0,
  };
}

function examplesOf(toolId: number): readonly number[] {
  // Any film can be remade after a link: these are of many kinds.
  if (toolId === 2) return [69, 138, 271, 85, 293, 41, 141, 104];
  return toolId === 11 ? [] : idsOfTool(toolId);
}

const tools = [
  tool(1, "带货视频", "shopping_video", "适合商品卖点快速讲解与转化"),
  tool(3, "短剧带货", "short_drama_sales"),
  tool(2, "爆款复刻", "viral_replication", "依据样片结构生成同类内容。"),
  tool(4, "产品口播", "product_voiceover"),
  tool(5, "UGC种草", "grass_planting", "适合餐饮与本地生活门店推广。"),
  tool(6, "探店视频", "exploration_video"),
  tool(7, "服装展示", "fashion_show", "生成模特上身的服装展示内容。"),
  tool(8, "零食百货", "public"),
  tool(9, "日化用品", "public"),
  tool(10, "美妆个护", "public"),
  tool(12, "AI电商带货", "public"),
];
const templateTool = tool(11, "带货模版", "shopping_template");

function samplesOf(toolId: number): readonly LumoShoppingVideo[] {
  if (toolId === 3) return storyVideos;
  if (toolId === 7) return clothesVideos;
  return (styles[toolId] ?? []).flatMap((id) => styleVideos.filter((video) => video.id === id));
}

const configurations = tools.map(
  (row): LumoToolConfiguration => ({
    tool: row,
    models: [shoppingModel],
    shoppingVideos: samplesOf(row.id),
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
    tool_info: [...tools, templateTool].find((one) => one.id === toolId) ?? null,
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
