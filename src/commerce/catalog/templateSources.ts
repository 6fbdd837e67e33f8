import { assetOrigin } from "@/core/settings";
import { creators } from "@/templates/creators";
import { actorPicture } from "./actors";
import type { LumoTemplate, LumoTemplateField } from "./catalogRows";
import { type GoodsKey, salesTalk, sellingPointAbroad, sellingPointOf } from "./goods";
import { languageIds } from "./lumoDictionary";
import { type PlotKey, plotOf } from "./plots";
import { plotFamily, plotRows, toolFamilies } from "./templateTable";

export interface TemplateSource {
  id: number;
  title: string;
  goods: GoodsKey;
  category: number;
  toolId: number;
  /** The sample of the tool that it follows, or 0. */
  sampleId: number;
  plot?: PlotKey;
  market?: number;
}

/** What each template is made from. The service draws its cover and its film from the same. */
export const templateSources: readonly TemplateSource[] = [
  ...toolFamilies.flatMap(({ rows, ...family }) =>
    rows.map(([id, goods, sampleId, title]) => ({ id, title, goods, sampleId, ...family })),
  ),
  ...plotRows.map(([id, goods, plot, title]) => ({
    id,
    title,
    goods,
    plot,
    sampleId: 0,
    ...plotFamily,
  })),
];

const uploads = `${assetOrigin}/uploads`;
const digits = (value: number, length: number) => value.toString(16).padStart(length, "0");

/** Stored orders name the fields by these keys. */
const fieldKey = (id: number, index: number) =>
  `${digits(id, 8)}-0000-4000-8000-${digits(index, 12)}`;

function fieldsOf({ id, goods, plot }: TemplateSource): LumoTemplateField[] {
  if (!plot) return [];
  const { pictures, lines } = plotOf(plot);
  const field = (name: string, index: number) => ({
    name,
    ai_key: fieldKey(id, index),
    ai_title: name,
  });
  return [
    ...pictures.map((name, index) => ({
      ...field(name, index),
      type: "image" as const,
      example: name === "产品" ? `${uploads}/goods/${goods}.jpg` : actorPicture(name, id, index),
      hint: "图片比例为3:4或9:16最佳",
      max_length: 0,
    })),
    ...lines.map((line, index) => ({
      ...field(`台词${index + 1}`, pictures.length + index),
      type: "text" as const,
      example: line.replace("{}", salesTalk(goods).name),
      hint: "请输入台词内容",
      max_length: 20,
    })),
  ];
}

/** Covers of different heights keep a feed from looking like a table. */
const coverHeights = [853, 720, 853, 640];

function templateOf(source: TemplateSource): LumoTemplate {
  const { id, title, goods, toolId, sampleId, plot, market = 1 } = source;
  const author = (id * 7) % creators.length;
  const fields = fieldsOf(source);
  const foreign = market === 1 ? undefined : sellingPointAbroad(goods);
  const isLong = !plot || fields.some(({ type }) => type === "text");
  const made = `2026-0${1 + (id % 8)}-${10 + (id % 18)}T10:00:00+08:00`;
  return {
    id,
    name: title,
    desc: "",
    tool_id: toolId,
    cover: `${uploads}/videos/${id}.jpg`,
    cover_size: { w: 480, h: coverHeights[id % coverHeights.length] ?? 853 },
    cover_webp: "",
    product_images: plot ? null : [`${uploads}/goods/${goods}.jpg`],
    video: `${uploads}/videos/${id}.mp4`,
    like_counts: (id * 37 + 190) % 1000,
    enable: 1,
    ai_model_id: plot ? 5 : 1,
    ai_template_id: plot ? digits(id, 24) : null,
    shopping_video_id: sampleId,
    scale: "9:16",
    resolution: plot ? "720p" : null,
    min_version: "",
    max_version: "",
    target_market: plot ? "" : String(market),
    target_lang: plot ? "" : languageIds[foreign ? "english" : "chinese"],
    duration: isLong ? 15 : 8,
    selling_point: plot ? "" : (foreign ?? sellingPointOf(goods)),
    author_id: author + 1,
    author_name: creators[author] ?? "",
    author_avatar: `${assetOrigin}/templates/creators/${author}.jpg`,
    created_at: made,
    updated_at: made,
    is_like: 0,
    config_items: fields,
  };
}

/** The row of each template, by its id. */
export const templateRows = new Map(
  templateSources.map((source) => [source.id, templateOf(source)]),
);

/** Those of a list of ids, in its order. */
export const rowsOf = (ids: readonly number[]) => ids.flatMap((id) => templateRows.get(id) ?? []);

export const idsOfCategory = (category: number) =>
  templateSources.filter((source) => source.category === category).map(({ id }) => id);

export const idsOfTool = (toolId: number) =>
  templateSources.filter((source) => source.toolId === toolId).map(({ id }) => id);
