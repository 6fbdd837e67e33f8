import { type Canvas, createCanvas, ImageData } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { playOn, voices } from "../films/soundtrack";
import { openEyes } from "../photos/openCv";
import { openPhoto } from "../photos/openPhoto";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { saveSound } from "../sounds/files";
import { MUSIC_RATE } from "../sounds/mix";
import { openSong } from "../sounds/music/song";
import { type ActName, findAct, isOfFace } from "./acts";
import { fromPhoto, painted } from "./cast";
import { animateFace, grimacing, singing } from "./faces";
import { headOn } from "./heads";
import { songFor } from "./songs";
import { createStage } from "./stage";

/** Someone dances, sings or goes through an effect. */
export interface Performance extends Wish {
  act: ActName;
  seconds: number;
  /** Whoever is on them takes the place of the painted figure that the words describe. */
  photos?: readonly Uint8Array[];
}

/** Painted figures are looked at like photos. */
async function photosOf({ photos = [] }: Performance) {
  await openEyes();
  return Promise.all(photos.map(openPhoto));
}

/** Whether an act can be played with these photos; fails in words for the user if not. */
export async function canPerform(order: Performance): Promise<true> {
  const photos = await photosOf(order);
  if (isOfFace(order.act)) animateFace(photos[0]!, order, grimacing(0));
  else for (const photo of photos) headOn(photo);
  return true;
}

/** The example's figure and a photo sing the same song, each in the voice of its kind. */
async function songOf({ text, seed, seconds }: Performance) {
  const { subject } = readBrief(text, seed);
  const voice = subject.kind === "person" ? voices[subject.person.age] : "萌";
  return (await openSong())(songFor(seed, seconds, voice));
}

/** On the photo itself, or on a painted picture in its place. */
async function facesOf(order: Performance): Promise<Pictures> {
  const { text, seed, act, width, height } = order;
  const [photo] = await photosOf(order);
  const play = act === "sing" ? singing((await songOf(order)).mouth, order) : grimacing(seed);
  return animateFace(photo ?? paint(readBrief(text, seed), width, height), order, play);
}

async function stageOf(order: Performance): Promise<Pictures> {
  const { text, seed, act, width, height, seconds } = order;
  const brief = readBrief(text, seed);
  const leads = (await photosOf(order)).map((photo) => fromPhoto(photo, brief));
  const cast = leads.length > 0 ? leads : [painted(text, brief)];
  const show = createStage(findAct(act), brief, cast, order);
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    show(pen, index / RATE);
    return pen.canvas.data();
  };
  return { width, height, count: Math.round(seconds * RATE), at };
}

export const picturesOfPerformance = (order: Performance): Promise<Pictures> =>
  isOfFace(order.act) ? facesOf(order) : stageOf(order);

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
