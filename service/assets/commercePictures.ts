import { actorsOfEachSex } from "@/commerce/catalog/actors";
import type { LumoShoppingVideo } from "@/commerce/catalog/catalogRows";
import { commerceTool } from "@/commerce/catalog/commerceTools";
import { type GoodsKey, salesTalk, sellingPointAbroad } from "@/commerce/catalog/goods";
import { plotOf } from "@/commerce/catalog/plots";
import { clothesVideos, storyVideos, styleVideos } from "@/commerce/catalog/shoppingVideos";
import { rowsOf, type TemplateSource, templateSources } from "@/commerce/catalog/templateSources";
import type { Job, JobOf } from "../../studio/studio";
import {
  actorLooks,
  clothesLooks,
  goodsLooks,
  plotLooks,
  productStages,
  salesPlaces,
  sampleClothes,
  sellers,
  storyLooks,
  toolManners,
  wearers,
} from "./samples/commerce";
import { sized } from "./videoPictures";

/** What a film shows one after the other, and what can be read in it. */
interface Script {
  scenes: readonly string[];
  lines: readonly string[];
  /** Said by whoever is seen. */
  speech?: string;
}

const nth = (list: readonly string[], index: number) => list[index % list.length] ?? "";

/** Goods are named by their first word; the others say what they look like. */
const nounOf = (goods: GoodsKey) => goodsLooks[goods].split(" ")[0] ?? "";

const wear = (clothes: string, sample: number) =>
  `${wearers[sample] ?? "女生 长发"} ${clothes} ${clothesLooks[sample] ?? "棚拍"} 全身`;

/** A shop is people who eat there, and what they eat. */
const shopHours = ["街 黄昏", "街 夜", "街 白天"];

function firstScene({ id, goods, toolId, sampleId, plot }: TemplateSource): string {
  const { follows, shows } = commerceTool(toolId);
  const seller = nth(sellers, id);
  const place = nth(salesPlaces, id * 5);
  const held = nounOf(goods);
  if (follows === "story") return `${nth(storyLooks[sampleId] ?? [], id)} ${held} 半身`;
  if (shows === "clothes") return wear(goodsLooks[goods], sampleId);
  if (shows === "shop") return `${seller} ${held} ${nth(shopHours, id)} 半身`;
  const cast = plot && plotLooks[plot];
  if (cast) return `${nth(cast, id)} ${held} 半身`;
  // Nobody can hold a sofa.
  const isAlone = sampleId === 53 || sampleId === 1 || goods === "sofa";
  return isAlone
    ? `${goodsLooks[goods]} ${nth(productStages, id)}`
    : `${seller} ${held} ${place} 半身`;
}

const linesOf = ({ goods, plot, market = 1 }: TemplateSource) => {
  const abroad = market === 1 ? undefined : sellingPointAbroad(goods);
  if (abroad) return [...abroad.matchAll(/^-(.+)$/gm)].map(([, line = ""]) => line);
  const { name, main, more } = salesTalk(goods);
  const said = plot ? plotOf(plot).lines.map((line) => line.replace("{}", name)) : [];
  return said.length > 0 ? said : [...main.split("，"), ...more];
};

function scriptOf(source: TemplateSource): Script {
  const { id, goods, toolId, sampleId } = source;
  const { shows } = commerceTool(toolId);
  const lines = linesOf(source);
  const look = goodsLooks[goods];
  if (shows === "clothes") {
    const others = clothesVideos.map((sample) => clothesLooks[sample.id] ?? "");
    return { lines, scenes: [id, id + 7].map((at) => `${look} ${nth(others, at)} 全身`) };
  }
  const alone = `${look} ${nth(productStages, id + 3)}`;
  const scenes = [alone, `${nounOf(goods)} ${nth(salesPlaces, id + 4)} 半身`];
  const isSpoken = toolManners[toolId] === "talk" || sampleId === 54;
  return { lines, scenes, ...(isSpoken && { speech: lines.join("，") }) };
}

const filmSize = sized(480, 9 / 16);

const film = (text: string, seed: number, seconds: number, script: Script): JobOf<"film"> => ({
  kind: "film",
  text,
  seed,
  seconds: script.speech ? 0 : seconds,
  ...filmSize,
  ...script,
});

/** What announces a template: a poster for a story, words for a speech, a card with the goods, or just a picture. */
function coverOf(source: TemplateSource, size: { width: number; height: number }): Job {
  const { id, goods, toolId, title, plot, sampleId } = source;
  const { follows, shows } = commerceTool(toolId);
  const wish = { text: firstScene(source), seed: id, ...size };
  const { main } = salesTalk(goods);
  if (shows === "shop")
    return {
      kind: "page",
      layout: "shopfront",
      ...wish,
      title: salesTalk(goods).name,
      text: nth(shopHours, id),
    };
  if (follows === "story" || plot === "wedding" || plot === "chase" || plot === "queen")
    return { kind: "bill", design: "drama", title, line: main, ...wish };
  if (toolManners[toolId] === "talk" || sampleId === 54 || plot === "talk")
    return { kind: "bill", design: "talk", title, line: main, ...wish };
  if (shows === "clothes") return { kind: "picture", ...wish };
  return { kind: "bill", design: "offer", title, line: main, prints: [nounOf(goods)], ...wish };
}

const coverWidth = 400;

function templateFiles(source: TemplateSource): [string, Job][] {
  const [row] = rowsOf([source.id]);
  if (!row) return [];
  const { cover_size: size, duration } = row;
  const height = Math.round((coverWidth * size.h) / size.w);
  return [
    [`videos/${row.id}.jpg`, coverOf(source, { width: coverWidth, height })],
    [`videos/${row.id}.mp4`, film(firstScene(source), row.id, duration, scriptOf(source))],
  ];
}

/** Each style shows something else, in its own way. */
const styleGoods: Record<number, GoodsKey> = {
  54: "coffee",
  53: "perfume",
  52: "umbrella",
  51: "candle",
  1: "sneaker",
  35: "lipstick",
  55: "headphones",
  56: "gift",
};

const sampleSeconds = 8;

function sampleFiles(sample: LumoShoppingVideo): [string, Job][] {
  const { id, cover, cover_size, video } = sample;
  const { text, script } = sampleLook(sample);
  const nameOf = (address: string) => new URL(address).pathname.replace("/uploads/", "");
  const size = { width: cover_size.w, height: cover_size.h };
  // A low picture of a whole person would lose their head.
  const near = text.replace("全身", "半身");
  return [
    [nameOf(cover), { kind: "picture", text: near, seed: id, ...size }],
    [nameOf(video), film(text, id, sampleSeconds, script)],
  ];
}

function sampleLook({ id, type }: LumoShoppingVideo): { text: string; script: Script } {
  if (type === 2) {
    const text = wear(nth(sampleClothes, id), id);
    return { text, script: { scenes: [`${nth(sampleClothes, id)} 棚拍 全身`], lines: [] } };
  }
  if (type === 3) {
    const [text = "", ...scenes] = storyLooks[id] ?? [];
    return { text: `${text} 半身`, script: { scenes, lines: [] } };
  }
  const source = {
    id,
    title: "",
    goods: styleGoods[id] ?? "gift",
    category: 0,
    toolId: 1,
    sampleId: id,
  };
  return { text: firstScene(source), script: scriptOf(source) };
}

const picture = (text: string, seed: number): Job => ({
  kind: "picture",
  text,
  seed,
  width: 480,
  height: 640,
});

/** Laid out flat: on a stand one would see the shirt below it, which nobody is to put on. */
const cardigan = {
  kind: "top",
  neck: "deep",
  sleeve: 1,
  length: 62,
  loose: 1.15,
  ribs: true,
  front: "buttons",
  colour: "#d6b184",
} as const;

const soldAlone = new Set(templateSources.map(({ goods }) => goods));

/** Every picture and film of the commerce edition, by its address below "/uploads/". */
export const commercePictures = new Map<string, Job>([
  ...templateSources.flatMap(templateFiles),
  ...[...styleVideos, ...storyVideos, ...clothesVideos].flatMap(sampleFiles),
  ...[...soldAlone].map((goods): [string, Job] => [
    `goods/${goods}.jpg`,
    picture(`${goodsLooks[goods]} 棚拍`, 3),
  ]),
  ["goods/cardigan.jpg", { kind: "garments", garments: [cardigan], width: 480, height: 640 }],
  ...(["woman", "man"] as const).flatMap((sex) =>
    Array.from({ length: actorsOfEachSex }, (_, index): [string, Job] => [
      `actors/${sex}-${index}.jpg`,
      picture(`${nth(actorLooks[sex], index)} 棚拍 特写`, index + 40),
    ]),
  ),
  [
    "entries/banner.jpg",
    {
      kind: "bill",
      design: "drama",
      title: "一张图 一部带货短剧",
      line: "选个剧情，主角就是你的商品",
      text: "女生 礼服 红色 城市 夜 半身",
      seed: 12,
      width: 1080,
      height: 608,
    },
  ],
]);
