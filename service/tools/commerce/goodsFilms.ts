import * as v from "valibot";
import { configurationOf } from "@/commerce/catalog/lumoCatalog";
import { plotFamily } from "@/commerce/catalog/templateTable";
import { reader } from "@/core/records";
import type { Order, Tool, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { isWrittenIn } from "../clones/languages";
import { type Cast, castOf, demandFaces } from "./casting";
import { rhythmOf } from "./filmCuts";
import { shootGoods } from "./goodsFilm";
import { goodsFilmModel, pointsFor } from "./goodsFilmModels";
import { nameIn } from "./goodsNames";
import { type GoodsOrder, readGoodsOrder } from "./goodsOrder";
import { goodsWish } from "./goodsWish";
import { mannerOf } from "./manners";
import { leastSeconds, readScreenplay, type Scene, sell } from "./screenplay";
import { clothing, stage } from "./staging";
import { demandWearable, usualWearer } from "./wearing";

const readRequest = reader(v.object({ lumo: v.unknown() }), "电商创作内容无法读取，请重新报价");

const usualResolution = "720p";
const chinese = "1",
  english = "2",
  unspoken = "9";

/** What is said. Where the user writes nothing, there is little more to say than the name. */
function scenesOf(order: GoodsOrder, seconds: number, seed: number, called?: string): Scene[] {
  const { toolId, fields } = order.place;
  const { sellingPoint, confirmedScript, sampleId } = order.request;
  if (toolId === 1) return readScreenplay(confirmedScript);
  const lines = fields.flatMap(({ type, ai_key }) =>
    type === "text" ? { said: String(order.request.fields[ai_key]) } : [],
  );
  if (lines.length > 0) return lines;
  return sell(sellingPoint, { manner: mannerOf(toolId, sampleId), seconds, seed, called });
}

function demandSpeakable(scenes: readonly Scene[], seconds: number, language: string) {
  if (![chinese, english, unspoken].includes(language))
    refuse(400, "目前可以生成中文、英文口播或纯音乐视频，请更换目标语言");
  const text = scenes.map(({ said }) => said).join("\n");
  if (text.trim() === "") refuse(400, "脚本里没有可以朗读的内容，请补充口播");
  if (language === english && isWrittenIn("中文", text))
    refuse(400, "英文口播需要英文文案，请改写文案，或把目标语言改为中文");
  const least = leastSeconds(scenes);
  if (least > seconds)
    refuse(400, `这段文案至少要说${least}秒，超过${seconds}秒的视频，请精简文案或加长时长`);
}

/** Who plays has to be seen on their photo, and clothes have to fit somebody. */
async function demandSeen({ request, place }: GoodsOrder, cast: Cast, draw: Workshop["draw"]) {
  if (place.toolId !== clothing) return demandFaces(cast, draw);
  const photos = await Promise.all(cast.goods.map(({ read }) => read()));
  await demandWearable(photos, (await cast.actor()) ?? usualWearer(request.sampleId), draw);
}

interface FilmSize {
  duration: number;
  ratio: string;
  resolution: string;
}

/** Templates say themselves how long and how wide they are. */
function sizeOf({ request, place: { template, isTemplateTool } }: GoodsOrder): FilmSize {
  const { duration = 0, ratio = "", resolution } = request;
  const asked =
    isTemplateTool && template
      ? { duration: template.duration, ratio: template.scale }
      : { duration, ratio };
  return { ...asked, resolution: resolution || usualResolution };
}

/** What phones compare with the order, as long as the film is known. */
function inputOf(order: GoodsOrder, cast: Cast, prompt: string, model: string, size: FilmSize) {
  const { toolId, templateId, isTemplateTool, samples } = order.place;
  const sampleId = isTemplateTool ? templateId : order.request.sampleId;
  const source = { kind: "lumo-video", id: sampleId, index: toolId };
  const isSampled = isTemplateTool || samples.length > 0;
  return {
    model,
    prompt,
    duration: size.duration,
    resolution: size.resolution,
    aspect_ratio: size.ratio,
    references: [
      ...cast.records,
      ...(isSampled ? [{ fileId: sampleId, kind: "video", source }] : []),
    ],
  };
}

async function orderFilm(value: unknown, workshop: Workshop): Promise<Order> {
  const order = readGoodsOrder(value);
  const { request, entry, place } = order;
  const size = sizeOf(order);
  const model = goodsFilmModel(request.model, size);
  const language = request.targetLang || chinese;
  demandSpeakable(scenesOf(order, size.duration, 0), size.duration, language);
  const cast = await castOf(order, workshop);
  await demandSeen(order, cast, workshop.draw);
  const called = await nameIn(request.sellingPoint, cast.goods, workshop, request.toolId);
  const input = inputOf(order, cast, goodsWish(order, called, workshop), model.id, size);
  const name = place.isTemplateTool ? place.template?.name : called;
  return {
    prices: [{ points: pointsFor(model, size), bucket: "aigc" }],
    prompt: input.prompt,
    files: cast.files,
    quote: { lumo: value, lumoEntry: entry, binding: input, model: model.id },
    record: { input, lumoEntry: entry, ...(name && { name }) },
    async make(seed, tell) {
      const manner = mannerOf(place.toolId, request.sampleId);
      const { voice, at } = await stage(order, cast, manner, workshop);
      const scenes = scenesOf(order, size.duration, seed, called);
      const rhythm = cast.film && (await rhythmOf(cast.film.path, size.duration));
      const film = {
        scenes: scenes.map((scene, turn) => ({ ...scene, ...at(turn) })),
        manner,
        seconds: size.duration,
        ...dotsOf(size),
        seed,
        ...(language !== unspoken && { voice }),
        ...(rhythm && { cuts: rhythm.map((seconds, turn) => ({ seconds, ...at(turn) })) }),
      };
      return { file: { content: await shootGoods(film, workshop.draw, tell), type: "mp4" } };
    },
  };
}

/** The quality names the shorter side. Films are cut in whole pairs of dots. */
function dotsOf({ ratio, resolution }: FilmSize) {
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const part = Number.parseInt(resolution, 10) / Math.min(across, down);
  const even = (side: number) => Math.round((side * part) / 2) * 2;
  return { width: even(across), height: even(down) };
}

const toolIds = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, plotFamily.toolId, 12];

/** Films that sell something, one tool for each way of doing it. */
export const goodsFilms = toolIds.map(
  (toolId): Tool => ({
    name: { toolId },
    title: configurationOf(toolId)?.tool.name ?? "带货模版",
    readOrder: (fields, workshop) => orderFilm(readRequest(fields).lumo, workshop),
  }),
);
