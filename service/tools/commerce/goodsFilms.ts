import * as v from "valibot";
import { allCommerceTools } from "@/commerce/catalog/commerceTools";
import { reader } from "@/core/records";
import { rhythmOf } from "../../films/cuts";
import { filmSize } from "../../films/filmSize";
import type { Order, Tool, Workshop } from "../../orders/family";
import { type Cast, castOf, demandFaces } from "./casting";
import { shootGoods } from "./goodsFilm";
import { type FilmSize, goodsFilmModel, pointsFor, sharpestOf } from "./goodsFilmModels";
import { nameIn } from "./goodsNames";
import { type GoodsOrder, readGoodsOrder } from "./goodsOrder";
import { planFilm } from "./goodsPlan";
import { goodsWish } from "./goodsWish";
import { mannerOf, serving } from "./manners";
import { clausesOf } from "./sellingText";
import { stage } from "./staging";
import { demandWearable, usualWearer } from "./wearing";

const readRequest = reader(v.object({ lumo: v.unknown() }), "电商创作内容无法读取，请重新报价");

/** Who plays has to be seen on their photo, and clothes have to fit somebody. Tells whether somebody puts them on. */
async function demandSeen({ request, place }: GoodsOrder, cast: Cast, draw: Workshop["draw"]) {
  if (place.tool.shows !== "clothes") {
    await demandFaces(cast, draw);
    return false;
  }
  const photos = await Promise.all(cast.goods.map(({ read }) => read()));
  return demandWearable(photos, (await cast.actor()) ?? usualWearer(request), draw);
}

/** Templates say themselves how long and how wide they are. */
function sizeOf({ request, place: { template, isTemplateTool } }: GoodsOrder): FilmSize {
  const { duration = 0, ratio = "", resolution = "" } = request;
  if (isTemplateTool && template)
    return { duration: template.duration, ratio: template.scale, resolution };
  return { duration, ratio, resolution };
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
  const asked = sizeOf(order);
  const model = goodsFilmModel(request.model, asked);
  const size = { ...asked, resolution: asked.resolution || sharpestOf(model) };
  const cast = await castOf(order, workshop);
  const fileName = cast.goods[0]?.file.record.name;
  const called = await nameIn(request.sellingPoint, fileName, request.toolId);
  const usual = mannerOf(place.toolId, request.sampleId);
  const manner =
    place.tool.shows === "product" ? serving(usual, called, request.sellingPoint) : usual;
  const plan = await planFilm(order, { manner, seconds: size.duration, called }, workshop);
  const isPutOn = await demandSeen(order, cast, workshop.draw);
  const input = inputOf(order, cast, goodsWish(order, plan, workshop, isPutOn), model.id, size);
  const [first] = clausesOf(request.sellingPoint);
  const name = place.isTemplateTool ? place.template?.name : called || first;
  return {
    prices: [{ points: pointsFor(model, size), bucket: "aigc" }],
    prompt: input.prompt,
    files: cast.files,
    quote: { lumo: value, lumoEntry: entry, binding: input, model: model.id },
    record: { input, lumoEntry: entry, ...(name && { name }) },
    proof: "varied",
    async make(seed, tell) {
      if (plan.isStory) {
        const pictures = await Promise.all(cast.goods.slice(0, 1).map(({ read }) => read()));
        const sells = place.tool.shows === "shop" ? "shop" : "goods";
        const story = { script: plan.script, sells, pictures } as const;
        const film = {
          text: "",
          seed,
          seconds: size.duration,
          ...filmSize(size.ratio, size.resolution),
          ...story,
        };
        const content = await workshop.draw({ kind: "film", ...film }, false, tell);
        return { file: { content, type: "mp4" } };
      }
      const { voice, at } = await stage(order, cast, plan, workshop);
      const rhythm = cast.film && (await rhythmOf(cast.film.path, size.duration));
      const film = {
        scenes: plan.scenes.map((scene, turn) => ({ ...scene, ...at(turn) })),
        called,
        sold: called || request.sellingPoint,
        manner: plan.manner,
        seconds: size.duration,
        ...filmSize(size.ratio, size.resolution),
        seed,
        ...(plan.isSpoken && { voice }),
        ...(rhythm && { cuts: rhythm.map((seconds, turn) => ({ seconds, ...at(turn) })) }),
      };
      return { file: { content: await shootGoods(film, workshop.draw, tell), type: "mp4" } };
    },
  };
}

/** Films that sell something, one tool for each way of doing it. */
export const goodsFilms = allCommerceTools.map(
  ({ id, name }): Tool => ({
    name: { toolId: id },
    title: name,
    readOrder: (fields, workshop) => orderFilm(readRequest(fields).lumo, workshop),
  }),
);
