import { type Canvas, createCanvas, ImageData } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { playOn } from "../films/soundtrack";
import { openEyes } from "../photos/openCv";
import { openPhoto } from "../photos/openPhoto";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { Impossible } from "../refusal";
import { saveSound } from "../sounds/files";
import { MUSIC_RATE, SPEECH_RATE } from "../sounds/mix";
import { lipsOf } from "../talking/lips";
import type { Shape } from "../talking/mouth";
import { type ActName, findAct, isOfFace } from "./acts";
import { paintedAs } from "./cast";
import { animateFace, grimacing, singing } from "./faces";
import { fromPhoto } from "./photographed";
import { songOf } from "./songs";
import { createStage } from "./stage";

/** Someone dances, sings or goes through an effect. */
export interface Performance extends Wish {
  act: ActName;
  seconds: number;
  /** Of the song, where one is sung. */
  title?: string;
  /** Who dances beside the first one, in words. */
  companion?: string;
  /** Whoever is on them takes the place of the painted figures that the words describe. */
  photos?: readonly Uint8Array[];
}

function refuse(): never {
  throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
}

/** Painted figures are looked at like photos. */
async function photosOf({ photos = [] }: Performance) {
  await openEyes();
  return Promise.all(photos.map(openPhoto));
}

const shut: Shape = { open: 0, wide: 0 };

/** On the photo itself, or on a painted picture in its place. */
async function facesOf(
  order: Performance,
  mouth: (time: number) => Shape = () => shut,
): Promise<Pictures> {
  const { text, seed, act, width, height } = order;
  const [photo] = await photosOf(order);
  const picture = photo ?? paint(readBrief(text, seed), width, height);
  const play = act === "sing" ? singing(mouth, order) : grimacing(seed);
  return animateFace(picture, order, play) ?? refuse();
}

/** So far below the chin a body can be seen to change, in halves of a head. */
const CHEST = 1.6;

/** Each photo's own figure, dressed as the one of the example in its place. */
async function membersOf(order: Performance, brief: Brief) {
  const { act, companion, seed } = order;
  const briefs = companion ? [brief, readBrief(companion, seed)] : [brief];
  const photos = await photosOf(order);
  const members = photos.map((photo, at) => fromPhoto(photo, briefs[at] ?? brief));
  const { guise } = findAct(act);
  const isSeen = members.every((member) => {
    const { foot, chin } = member().extent;
    return foot - chin > CHEST;
  });
  if ((guise?.build || guise?.isBare) && !isSeen)
    throw new Impossible("照片里看不到身体，请换一张露出上半身的照片");
  return members;
}

async function stageOf(order: Performance): Promise<Pictures> {
  const { text, companion, seed, act, width, height, seconds } = order;
  const brief = readBrief(text, seed);
  const leads = await membersOf(order, brief);
  const shown = companion ? [text, companion] : [text];
  const cast = leads.length > 0 ? leads : shown.map((words) => paintedAs(words, brief));
  const show = createStage(findAct(act), brief, cast, order);
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    show(pen, index / RATE);
    return pen.canvas.data();
  };
  return { width, height, count: Math.round(seconds * RATE), at };
}

/** Whether an act can be played with these photos; fails in words for the user if not. */
export async function canPerform(order: Performance): Promise<true> {
  if (isOfFace(order.act)) await facesOf(order);
  else await membersOf(order, readBrief(order.text, order.seed));
  return true;
}

export async function picturesOfPerformance(order: Performance): Promise<Pictures> {
  if (!isOfFace(order.act)) return stageOf(order);
  if (order.act !== "sing") return facesOf(order);
  // The lips follow what is heard of the singer alone.
  const { sing } = await songOf(order);
  return facesOf(order, lipsOf(sing(SPEECH_RATE), SPEECH_RATE));
}

export async function momentOf(order: Performance, second: number): Promise<Canvas> {
  const { width, height, at } = await picturesOfPerformance(order);
  const canvas = createCanvas(width, height);
  const content = new Uint8ClampedArray(at(Math.round(second * RATE)));
  canvas.getContext("2d").putImageData(new ImageData(content, width, height), 0, 0);
  return canvas;
}

export async function soundOfPerformance(order: Performance): Promise<Uint8Array> {
  const { text, seed, seconds, act } = order;
  if (act !== "sing") return playOn({ text, seed, seconds, beats: BEATS });
  return saveSound([(await songOf(order)).play(MUSIC_RATE)], MUSIC_RATE);
}
