import { assetOrigin } from "@/core/settings";
import { type HomeTool, homeTools } from "./tools";

/** What a tap on the front asks for: a tool, or the full list of a category. */
export interface FeatureRequest {
  id: number;
  title: string;
  otherSupport?: number;
}

export interface CatalogEntry extends FeatureRequest {
  insId?: number;
  categoryId?: number;
  icon: string;
  /** The badge of a popular tool. */
  hotIcon?: string;
  cover?: string;
  /** Lies over the cover and carries the tool's name in lettering. */
  mask?: string;
  largeCover?: string;
  largeMask?: string;
  /** On the large cards at the top only. */
  name?: string;
  desc?: string;
  imageUrl?: string;
  supportQuality?: boolean;
  chooseId?: number;
}

export interface CatalogCategory {
  id: number;
  name: string;
  insList: CatalogEntry[];
}

type ToolId = keyof typeof homeTools;

const picture = (path: string) => `${assetOrigin}/home/${path}`;

const toolEntry = (categoryId: number) => (id: ToolId) => {
  const tool: HomeTool = homeTools[id];
  const { title, otherSupport, chooseId, supportQuality = false, badge } = tool;
  const entry: CatalogEntry = {
    id,
    title,
    otherSupport,
    categoryId,
    supportQuality,
    icon: picture(`${id}/icon.png`),
    cover: picture(`${id}/cover.jpg`),
    mask: picture(`${id}/mask.png`),
    largeCover: picture(`${id}/large-cover.jpg`),
    largeMask: picture(`${id}/large-mask.png`),
  };
  if (id !== 401) entry.insId = id;
  if (chooseId !== undefined) entry.chooseId = chooseId;
  if (badge !== undefined) entry.hotIcon = badge && picture(`${badge}.png`);
  return entry;
};

const heroEntry = (id: ToolId, name: string, desc: string): CatalogEntry => ({
  ...toolEntry(8)(id),
  name,
  desc,
  imageUrl: picture(`${id}/hero.jpg`),
});

const category = (id: number, name: string, ids: ToolId[]): CatalogCategory => ({
  id,
  name,
  insList: ids.map(toolEntry(id)),
});

/** Stands for the list of all tools, not for a tool. */
const all: CatalogEntry = { id: -1, title: "全部", icon: picture("all/icon.png"), insId: -1 };

export const orlimHomeCatalog = {
  headInsList: [
    heroEntry(405, "短剧创作", "AI漫剧•真人剧"),
    heroEntry(428, "主角是我", "上传照片就能演"),
  ],
  iconList: [...([348, 427, 347, 404] as const).map(toolEntry(9)), all],
  categoryList: [
    category(23, "AI视频", [418, 339, 408, 301, 347, 305, 302, 303, 347, 348, 405, 417, 427, 422]),
    category(42, "AI精选", [417, 327, 419, 346, 404, 329, 331, 330]),
    category(43, "AI设计", [420, 338, 306, 311, 307, 308, 309, 310]),
    category(11, "AI电商", [348, 312, 314, 315, 316]),
    category(12, "AI写歌", [318, 319, 320, 317]),
    category(14, "AI生活办公", [323, 324, 334, 401]),
  ],
};

/** The analysis tool goes by another name than in its pictures, so its cards show words instead. */
export const isAnalysis = ({ id }: CatalogEntry) => id === 422;

export const entryLabel = (entry: CatalogEntry) => (isAnalysis(entry) ? "智能解析" : entry.title);
