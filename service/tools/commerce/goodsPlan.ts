import { languageIds } from "@/commerce/catalog/lumoDictionary";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { isWrittenIn } from "../languages";
import { read } from "../reading";
import { demandDrawable, demandFace, demandPossible } from "../wishes";
import { type Directions, readDirections } from "./directions";
import { durations } from "./goodsFilmModels";
import type { GoodsOrder } from "./goodsOrder";
import type { Manner } from "./manners";
import { demandSpoken, fromMarket } from "./markets";
import {
  isDirected,
  leastSeconds,
  readScreenplay,
  type Scene,
  type Script,
  scriptIn,
  sell,
} from "./screenplay";

const { chinese, english, none: unspoken } = languageIds;

interface Terms {
  manner: Manner;
  seconds: number;
  /** What the film calls its product; empty where it has no name. */
  called: string;
}

/** What is decided before there is a price, so that it can be read there. */
export interface Plan extends Pick<Terms, "called" | "manner"> {
  scenes: readonly Scene[];
  /** Who is seen besides whom the user has chosen, in the words that they are painted from. */
  people: readonly string[];
  isSpoken: boolean;
  /** What the user wrote as a script. */
  script: string;
  /** What was taken for an order, and isn't said. */
  unsaid: string;
  /** People act in it: it is a small play with the product in it. */
  isStory: boolean;
}

/** Refuses what can't be shown, or said in time. */
export async function planFilm(order: GoodsOrder, terms: Terms, workshop: Workshop): Promise<Plan> {
  const { sellingPoint, confirmedScript, targetLang, actorId, actorPreset } = order.request;
  const { seconds, called } = terms;
  const { said, unsaid: orders, ...wanted } = readDirections(sellingPoint);
  const manner = directed(terms.manner, wanted, order);
  if (wanted.speaker) await demandFace(wanted.speaker, workshop);
  if (wanted.place) await demandDrawable(wanted.place, workshop);
  const language = targetLang || chinese;
  const hasActor = (actorId ?? actorPreset) !== undefined;
  // Whoever says beside the selling points what is to be seen has written a script, too.
  const script = scriptIn(confirmedScript || (isDirected(said) ? said : ""));
  const told = script
    ? await readScreenplay(script, workshop)
    : soldIn(order, said, { ...terms, manner });
  const { scenes, speakers, actors } = told;
  // Clothes are always on somebody.
  const hasModel = hasActor || order.place.tool.shows === "clothes";
  demandCast(told, hasModel, language);
  demandSpeakable(scenes, seconds, language);
  const isStory = !hasModel && speakers.length + actors.length > 0;
  if (isStory) await demandPlayable(script, seconds, workshop);
  else for (const { place } of scenes) if (place) await demandDrawable(place, workshop);
  const people = isStory ? [] : peopleIn(order, manner, hasActor);
  const unsaid = confirmedScript ? "" : orders;
  const isSpoken = language !== unspoken;
  return { called, manner, scenes, people, isSpoken, script, unsaid, isStory };
}

/** The manner of a film as the shop wants it. */
function directed(manner: Manner, wanted: Directions, { place, request }: GoodsOrder): Manner {
  const { speaker, place: where, music } = wanted;
  if (speaker && place.tool.shows === "clothes")
    refuse(400, `谁来穿请用模特或照片来选，文案里请去掉「${speaker}」`);
  return {
    ...manner,
    ...(speaker && { people: [fromMarket(speaker, request.targetMarket)] }),
    ...(where && { places: [where] }),
    ...(music && { music }),
  };
}

/** What is said and shown. It follows from the order alone, so that the price shows what the film will say. */
function soldIn(order: GoodsOrder, told: string, terms: Terms): Script {
  const { fields } = order.place;
  const lines = fields.flatMap(({ type, ai_key }) =>
    type === "text" ? { said: String(order.request.fields[ai_key]) } : [],
  );
  const seed = Number.parseInt(sha256Of(JSON.stringify([order.request])).slice(0, 8), 16);
  const scenes = lines.length > 0 ? lines : sell(told, { ...terms, seed });
  return { scenes, speakers: [], actors: [] };
}

/** Whoever is chosen speaks alone. Others can only be painted where nobody is, and have to be heard. */
function demandCast({ scenes, speakers, actors }: Script, hasModel: boolean, language: string) {
  const [other] = [...actors, ...speakers.slice(1)];
  if (hasModel && other)
    refuse(400, `画面里有模特时，还不能再有「${other}」。请去掉其中一个，或让模特一个人说完`);
  const line = scenes.find(({ said }) => said !== "")?.said;
  if (language === unspoken && line && speakers.length + actors.length > 0)
    refuse(400, `纯音乐的视频里没有人说话，请去掉「${line}」，或选择有口播的语言`);
}

function demandSpeakable(scenes: readonly Scene[], seconds: number, language: string) {
  demandSpoken(language);
  const text = scenes.map(({ said }) => said).join("\n");
  if (text.trim() === "") refuse(400, "脚本里没有可以朗读的内容，请补充口播");
  if (language === english && isWrittenIn("中文", text))
    refuse(400, "英文口播需要英文文案，AI生成的卖点只有中文。请改写文案，或把目标语言改为中文");
  demandRoom(leastSeconds(scenes), seconds);
}

/** Nothing that was written is left out, so all of it has to fit. */
function demandRoom(least: number, seconds: number) {
  if (least <= seconds) return;
  const longer = Math.min(...durations.filter((duration) => duration >= least));
  const way = Number.isFinite(longer) ? `请把时长改为${longer}秒，或精简文案` : "请精简文案";
  refuse(400, `这段文案至少要${least}秒，${seconds}秒的视频放不下。${way}`);
}

/** A script in which people act is a small play with the product in it. */
async function demandPlayable(script: string, seconds: number, workshop: Workshop) {
  demandPossible(await read(workshop, "unplayable", script, true));
  demandRoom(Math.ceil(await read(workshop, "secondsToTell", script)), seconds);
}

/** Whom the film shows although the user hasn't chosen them. */
function peopleIn({ place }: GoodsOrder, { people = [] }: Manner, hasActor: boolean) {
  if (place.tool.shows === "clothes") return [];
  return hasActor ? people.slice(1) : people;
}
