import * as v from "valibot";
import { demand, reader, sameJson } from "@/core/records";
import { assetOrigin } from "@/core/settings";
import { tools } from "@/home/tools";
import { creators } from "./creators";
import { orlimTemplateData } from "./orlimTemplateData";
import type { TemplateSource } from "./templateFamily";
import { loadTemplateTexts, templateText } from "./templateTexts";

/** A finished work that a user can start a creation of the same style from. */
export interface OrlimTemplate {
  id: number;
  title: string;
  nickname: string;
  avatarUrl: string;
  imageUrl: string;
  /** The sample itself: a film or a large picture. */
  detailUrl: string;
  videoCover: string;
  /** How often it was used. */
  tips?: string;
  /** How many people keep it as a favourite. */
  tipsV2: string;
  favorite: boolean;
  /** 1 for a film. */
  mediaType: number;
  insId: number;
  insTitle: string;
  /** Width by height of the sample. */
  ratio: number;
  /** The kind of creation that it starts. */
  otherSupport: number;
  sourceCategoryIds: number[];
  /** The pictures that a creation starts with. */
  imageList?: string[];
  duration?: number;
  proportion?: number;
  mode?: number;
  cfg?: string;
  styleId?: number;
  modelId?: number;
  paramList?: string[];
  templateId?: number;
}

export const popularChannel = 63;
const media = (path: string) => `${assetOrigin}/templates/${path}`;

function complete(source: TemplateSource): OrlimTemplate {
  const { categories, isFilm = false, hot, references = 0, ...row } = source;
  const { id, insId } = row;
  const { title: insTitle = "", otherSupport = 0 } = { ...tools[insId] };
  const imageUrl = media(`${id}/cover.jpg`);
  const imageList = Array.from({ length: references }, (_, index) =>
    media(`${id}/reference-${index}.jpg`),
  );
  return {
    otherSupport,
    ...row,
    insTitle,
    ...credits(id, hot),
    imageUrl,
    detailUrl: media(isFilm ? `${id}/film.mp4` : `${id}/picture.jpg`),
    videoCover: isFilm ? imageUrl : "",
    mediaType: isFilm ? 1 : 0,
    favorite: false,
    sourceCategoryIds: hot ? [...categories, popularChannel] : categories,
    ...(references > 0 && { imageList }),
  };
}

/** Who made a template, and how well it is liked. */
function credits(id: number, hot = false) {
  const creator = id % creators.length;
  const likes = (hot ? 2000 : 60) + ((id * 7919) % 1800);
  return {
    nickname: creators[creator] ?? "",
    avatarUrl: media(`creators/${creator}.jpg`),
    tips: `${(likes / 900).toFixed(1)} 万次`,
    tipsV2: String(likes),
  };
}

export const orlimCategories = orlimTemplateData.categories;
export const orlimTemplates = orlimTemplateData.rows.map(complete);
export const findTemplate = (id?: number) => orlimTemplates.find((template) => template.id === id);

export const pageSize = 12;

/** One page of a category, or of all templates for category 0, whose titles hold the search text. */
export function selectOrlimTemplates(categoryId = 0, title = "", page = 1) {
  const search = title.trim().toLocaleLowerCase();
  demand(Number.isSafeInteger(page) && page >= 1, "模板分页无效");
  const matches = orlimTemplates.filter(
    (template) =>
      (categoryId === 0 || template.sourceCategoryIds.includes(categoryId)) &&
      template.title.toLocaleLowerCase().includes(search),
  );
  return {
    items: matches.slice((page - 1) * pageSize, page * pageSize),
    hasMore: matches.length > page * pageSize,
    total: matches.length,
  };
}

/** The text that a template was made from, or the empty text. */
export async function orlimTemplateText(id: number): Promise<string> {
  await loadTemplateTexts();
  return templateText(id);
}

type TemplateKind = "image-video" | "text-video";

const kindOf = ({ otherSupport }: OrlimTemplate): TemplateKind | undefined => kinds[otherSupport];
const kinds: Record<number, TemplateKind | undefined> = {
  1001: "image-video",
  1002: "text-video",
  1003: "image-video",
  1004: "image-video",
};

/** What a video form starts with. Seeds are compared as text, so their fields always come in this order. */
export interface TemplateSeed {
  id: number;
  title: string;
  prompt: string;
  kind: TemplateKind;
  referenceImages: string[];
}

const scriptless = 405;

export async function orlimTemplateSeed(template: OrlimTemplate): Promise<TemplateSeed> {
  const { id, title, insId, imageList: referenceImages = [] } = template;
  const row = findTemplate(id);
  demand(sameJson(row, template), "原版模板身份无法核验");
  const kind = kindOf(template);
  demand(kind, `“${title}”的原版创作流程仍在接入，暂不提交生成或扣算力。`);
  const prompt = await orlimTemplateText(id);
  demand(prompt || insId === scriptless, "原版未公开此模板提示词，暂不能生成同款。");
  return { id, title, prompt, kind, referenceImages };
}

/** The note on a video form, quote or task of which template it came from. */
type TemplateOrigin = Pick<TemplateSeed, "id" | "title" | "kind">;

const unknownOrigin = "原模板编号、名称或创作类型无法核验";
const readOriginFields = reader(
  v.strictObject({ id: v.number(), title: v.string(), kind: v.string() }),
  unknownOrigin,
);

export function readOrlimTemplateOrigin(value: unknown): TemplateOrigin {
  const origin = readOriginFields(value);
  const template = findTemplate(origin.id);
  const kind = template && kindOf(template);
  demand(
    template && kind && kind === origin.kind && template.title === origin.title,
    unknownOrigin,
  );
  return { id: template.id, title: template.title, kind };
}
