import * as v from "valibot";
import { configurationOf } from "@/commerce/catalog/lumoCatalog";
import { plotFamily } from "@/commerce/catalog/templateTable";
import { reader } from "@/core/records";
import type { Order, Tool, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { isWrittenIn } from "../clones/languages";
import { rhythmOf } from "./filmCuts";
import { type Seller, type Staged, shootGoods } from "./goodsFilm";
import { goodsFilmModel, pointsFor } from "./goodsFilmModels";
import { type GoodsOrder, readGoodsOrder } from "./goodsOrder";
import { actorOf, shopFilm, shopPicture } from "./goodsPictures";
import { mannerOf } from "./manners";
import { leastSeconds, readScreenplay, type Scene, sell } from "./screenplay";

const readRequest = reader(v.object({ lumo: v.unknown() }), "电商创作内容无法读取，请重新报价");

const usualResolution = "720p";
const chinese = "1",
  english = "2",
  unspoken = "9";

/** What is said, as far as it is known before the film is made. */
function scenesOf({ request, place }: GoodsOrder, seconds: number, seed: number): Scene[] {
  const { toolId, fields } = place;
  const { sellingPoint, confirmedScript, sampleId } = request;
  if (place.isTemplateTool) {
    const lines = fields.flatMap(({ type, ai_key }) =>
      type === "text" ? String(request.fields[ai_key]) : [],
    );
    return lines.length > 0
      ? lines.map((said) => ({ said }))
      : sell("", mannerOf(toolId), seconds, seed);
  }
  if (toolId === 1) return readScreenplay(confirmedScript);
  return sell(sellingPoint, mannerOf(toolId, sampleId), seconds, seed);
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

/** The pictures of an order in their order, and who plays in it. */
async function castOf({ request, place }: GoodsOrder, workshop: Workshop) {
  const { images, fields, actorId, actorPreset, referenceId } = request;
  const filled = place.imageFields.flatMap(({ ai_key, name }) => {
    const id = fields[ai_key];
    return typeof id === "number"
      ? [{ id, isPerson: place.performerFields.some((one) => one.name === name) }]
      : [];
  });
  const parts = [...images.map((id) => ({ id, isPerson: false })), ...filled];
  const pictures = parts.map(({ id, isPerson }) => ({ isPerson, ...shopPicture(id, workshop) }));
  const own = actorId === undefined ? undefined : shopPicture(actorId, workshop);
  const stock = actorPreset && (await actorOf(actorPreset, workshop));
  const film = referenceId === undefined ? undefined : shopFilm(referenceId, workshop);
  return { pictures, own, stock, film };
}

async function orderFilm(value: unknown, workshop: Workshop): Promise<Order> {
  const order = readGoodsOrder(value);
  const { request, entry, place } = order;
  const { toolId, template } = place;
  const size = {
    duration: template && place.isTemplateTool ? template.duration : (request.duration ?? 0),
    ratio: template && place.isTemplateTool ? template.scale : (request.ratio ?? ""),
    resolution: request.resolution || usualResolution,
  };
  const model = goodsFilmModel(request.model, size);
  const language = request.targetLang || chinese;
  demandSpeakable(scenesOf(order, size.duration, 0), size.duration, language);
  const { pictures, own, stock, film } = await castOf(order, workshop);
  const sampleId = place.isTemplateTool ? entry.templateId : request.sampleId;
  const isSampled = place.isTemplateTool || place.samples.length > 0;
  const sample = { kind: "lumo-video", id: sampleId, index: toolId };
  const input = {
    model: model.id,
    prompt:
      request.confirmedScript ||
      request.sellingPoint ||
      template?.name ||
      "按参考视频的节奏展示商品",
    duration: size.duration,
    resolution: size.resolution,
    aspect_ratio: size.ratio,
    references: [
      ...pictures.map(({ record }) => record),
      ...(own ? [own.record] : []),
      ...(stock ? [stock.record] : []),
      ...(film ? [{ fileId: film.record.id, kind: "video", sha256: film.sha256 }] : []),
      ...(isSampled ? [{ fileId: sampleId, kind: "video", source: sample }] : []),
    ],
  };
  return {
    prices: [{ points: pointsFor(model, size), bucket: "aigc" }],
    prompt: input.prompt,
    files: [
      ...pictures.map(({ file }) => file),
      ...(own ? [own.file] : []),
      ...(film ? [film] : []),
    ],
    quote: { lumo: value, lumoEntry: entry, binding: input, model: model.id },
    record: { input, lumoEntry: entry },
    async make(seed, tell) {
      const manner = mannerOf(toolId, request.sampleId);
      const photos = await Promise.all(
        pictures.map(async ({ isPerson, read }) => ({ isPerson, photo: await read() })),
      );
      const actor = await (own ?? stock)?.read();
      const voice = stock?.isMan ? "温和男声" : "甜美女声";
      const people: Seller[] = [
        ...(actor ? [{ photo: actor, voice }] : []),
        ...photos.flatMap(({ isPerson, photo }) => (isPerson ? [{ photo, voice }] : [])),
      ];
      const goods = photos.filter(({ isPerson }) => !isPerson);
      const scenes = scenesOf(order, size.duration, seed).map(
        (scene, turn): Staged => ({
          ...scene,
          photo: goods[turn % goods.length]?.photo ?? refuse(409, "请先选择商品图片"),
          seller: manner.isTalk || turn % 2 === 0 ? people[turn % people.length] : undefined,
          isWhole: toolId === 6 && people.length === 0,
        }),
      );
      const content = await shootGoods(
        {
          scenes,
          manner,
          seconds: size.duration,
          ...sizeOf(size),
          seed,
          ...(language !== unspoken && { voice }),
          ...(film && { rhythm: await rhythmOf(film.path, size.duration) }),
        },
        workshop.draw,
        tell,
      );
      return { file: { content, type: "mp4" } };
    },
  };
}

/** The quality names the shorter side. Films are cut in whole pairs of dots. */
function sizeOf({ ratio, resolution }: { ratio: string; resolution: string }) {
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
