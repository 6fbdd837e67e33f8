import * as v from "valibot";
import { configurationOf } from "@/commerce/catalog/lumoCatalog";
import { plotFamily } from "@/commerce/catalog/templateTable";
import { reader } from "@/core/records";
import { secondsToTell, unplayable } from "../../../studio/studio";
import type { Order, Tool, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { isWrittenIn } from "../clones/languages";
import { fingerprint } from "../speech/recording";
import { demandPossible } from "../wishes";
import { type Cast, castOf, demandFaces } from "./casting";
import { rhythmOf } from "./filmCuts";
import { shootGoods } from "./goodsFilm";
import { durations, goodsFilmModel, pointsFor } from "./goodsFilmModels";
import { nameIn } from "./goodsNames";
import { type GoodsOrder, readGoodsOrder } from "./goodsOrder";
import { goodsWish } from "./goodsWish";
import { type Manner, mannerOf } from "./manners";
import { demandPlaces, leastSeconds, readScreenplay, type Scene, sell } from "./screenplay";
import { clausesOf } from "./sellingText";
import { clothing, stage } from "./staging";
import { demandWearable, usualWearer } from "./wearing";

const readRequest = reader(v.object({ lumo: v.unknown() }), "电商创作内容无法读取，请重新报价");

const usualResolution = "720p";
const chinese = "1",
  english = "2",
  unspoken = "9";

type Script = ReturnType<typeof readScreenplay>;

interface Terms {
  size: FilmSize;
  language: string;
  called: string;
  hasActor: boolean;
}

/** What is said and shown. It follows from the order alone, so that the price shows what the film will say. */
function planOf(order: GoodsOrder, { size, language, called, hasActor }: Terms): Script {
  const { toolId, fields } = order.place;
  const { sellingPoint, confirmedScript, sampleId } = order.request;
  if (toolId === 1) {
    const script = readScreenplay(confirmedScript);
    demandCast(script, hasActor, language);
    return script;
  }
  const lines = fields.flatMap(({ type, ai_key }) =>
    type === "text" ? { said: String(order.request.fields[ai_key]) } : [],
  );
  const manner = mannerOf(toolId, sampleId);
  const seed = Number.parseInt(fingerprint([order.request]).slice(0, 8), 16);
  const sale = { manner, seconds: size.duration, seed, called };
  const scenes = lines.length > 0 ? lines : sell(sellingPoint, sale);
  return { scenes, speakers: [], actors: [] };
}

/** Whoever is chosen speaks alone. Others can only be painted where nobody is, and have to be heard. */
function demandCast({ speakers, actors }: Script, hasActor: boolean, language: string) {
  const [other] = [...actors, ...speakers.slice(1)];
  if (hasActor && other)
    refuse(400, `选了模特后，画面里还不能再有「${other}」。请去掉模特，或让模特一个人说完`);
  if (language === unspoken && speakers[0])
    refuse(400, `纯音乐的视频里没有人说话，请去掉「${speakers[0]}」的台词，或选择有口播的语言`);
}

const isPlayed = ({ speakers, actors }: Script, hasActor: boolean) =>
  !hasActor && speakers.length + actors.length > 0;

function demandSpeakable(scenes: readonly Scene[], seconds: number, language: string) {
  if (![chinese, english, unspoken].includes(language))
    refuse(400, "目前可以生成中文、英文口播或纯音乐视频，请更换目标语言");
  const text = scenes.map(({ said }) => said).join("\n");
  if (text.trim() === "") refuse(400, "脚本里没有可以朗读的内容，请补充口播");
  if (language === english && isWrittenIn("中文", text))
    refuse(400, "英文口播需要英文文案，请改写文案，或把目标语言改为中文");
  demandRoom(leastSeconds(scenes), seconds);
}

/** Nothing that was written is left out, so all of it has to fit. */
function demandRoom(least: number, seconds: number) {
  if (least <= seconds) return;
  const longer = Math.min(...durations.filter((duration) => duration >= least));
  const way = Number.isFinite(longer) ? `请把时长改为${longer}秒，或精简文案` : "请精简文案";
  refuse(400, `这段文案至少要${least}秒，${seconds}秒的视频放不下。${way}`);
}

/** Who plays has to be seen on their photo, and clothes have to fit somebody. */
async function demandSeen({ request, place }: GoodsOrder, cast: Cast, draw: Workshop["draw"]) {
  if (place.toolId !== clothing) return demandFaces(cast, draw);
  const photos = await Promise.all(cast.goods.map(({ read }) => read()));
  await demandWearable(photos, (await cast.actor()) ?? usualWearer(request.sampleId), draw);
}

/** A script in which people act is a small play with the product in it. */
function demandPlayable(script: string, seconds: number) {
  demandPossible(unplayable(script, true));
  demandRoom(Math.ceil(secondsToTell(script)), seconds);
}

/** Whom the film shows although the user hasn't chosen them. */
function peopleIn({ request, place }: GoodsOrder, manner: Manner, hasActor: boolean) {
  const { people = [] } = manner;
  if (place.toolId === clothing) {
    const wearer = usualWearer(request.sampleId);
    return hasActor || !("text" in wearer) ? [] : [wearer.text];
  }
  return hasActor ? people.slice(1) : people;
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
  const cast = await castOf(order, workshop);
  const called = await nameIn(request.sellingPoint, cast.goods, workshop, request.toolId);
  const hasActor = (request.actorId ?? request.actorPreset) !== undefined;
  const script = planOf(order, { size, language, called, hasActor });
  const { scenes } = script;
  demandSpeakable(scenes, size.duration, language);
  const isStory = isPlayed(script, hasActor);
  if (isStory) demandPlayable(request.confirmedScript, size.duration);
  else demandPlaces(scenes);
  await demandSeen(order, cast, workshop.draw);
  const manner = mannerOf(place.toolId, request.sampleId);
  const people = isStory ? [] : peopleIn(order, manner, hasActor);
  const plan = { called, scenes, people, isSpoken: language !== unspoken };
  const input = inputOf(order, cast, goodsWish(order, plan, workshop), model.id, size);
  const [first] = clausesOf(request.sellingPoint);
  const name = place.isTemplateTool ? place.template?.name : called || first;
  return {
    prices: [{ points: pointsFor(model, size), bucket: "aigc" }],
    prompt: input.prompt,
    files: cast.files,
    quote: { lumo: value, lumoEntry: entry, binding: input, model: model.id },
    record: { input, lumoEntry: entry, ...(name && { name }) },
    async make(seed, tell) {
      if (isStory) {
        const pictures = await Promise.all(cast.goods.slice(0, 1).map(({ read }) => read()));
        const story = { script: request.confirmedScript, sells: "goods", pictures } as const;
        const film = { text: "", seed, seconds: size.duration, ...dotsOf(size), ...story };
        const content = await workshop.draw({ kind: "film", ...film }, false, tell);
        return { file: { content, type: "mp4" } };
      }
      const { voice, at } = await stage(order, cast, manner, workshop);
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
