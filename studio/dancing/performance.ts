import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import { type Pictures, pictureAt } from "../films/film";
import { RATE } from "../films/reel";
import { playOn } from "../films/soundtrack";
import { readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint, paintFigure } from "../picture/picture";
import { createRandom } from "../renderer/random";
import { saveSound } from "../sounds/files";
import { MUSIC_RATE, SPEECH_RATE } from "../sounds/mix";
import { beat } from "../sounds/music/drums";
import type { Sound } from "../sounds/sound";
import { lipsOf } from "../talking/lips";
import { isTrick, type TrickName } from "./acts";
import { dance, type Show } from "./dance";
import { animateFace, type Play, singing } from "./faces";
import { grimacing } from "./grimaces";
import { type Performance, photosOf, refuse } from "./order";
import { createScene } from "./scene";
import { songOf } from "./songs";
import { tricks } from "./tricks/tricks";

/** On the photo itself, or on a painted picture in its place. */
async function playFace(order: Performance, play: Play): Promise<Show> {
  const { text, seed, act, width, height } = order;
  const [photo] = await photosOf(order);
  const picture = photo ?? paint(readBrief(text, seed), width, height);
  return animateFace(picture, order, play, act === "sing") ?? refuse();
}

/** What happens on the photo itself; a painted picture takes its place in an example. */
async function sceneOf(order: Performance, showsAll?: boolean) {
  const { text, seed, width, height } = order;
  const [photo] = await photosOf(order);
  if (photo) return createScene(photo, order, undefined, showsAll);
  const brief = readBrief(text, seed);
  const figure = paintFigure({ brief, mood: moodOf(brief), width, height });
  return createScene(paint(brief, width, height), order, figure);
}

/** Drums that underline what happens. */
function hitsOf(act: TrickName, seconds: number): Sound[] {
  const sound = new Float32Array(Math.round(seconds * MUSIC_RATE));
  const random = createRandom(3);
  for (const [at, drum] of tricks[act].hits ?? []) {
    const start = Math.round((at / 12) * sound.length);
    for (const [index, value] of beat(drum, MUSIC_RATE, random).entries())
      if (start + index < sound.length) sound[start + index]! += 0.5 * value;
  }
  return [sound, sound.slice()];
}

async function showOf(order: Performance): Promise<Show> {
  const { act, title = "", seed, seconds } = order;
  if (act === "grimace") return playFace(order, grimacing(title, seed));
  if (act === "sing") {
    // The lips follow what is heard of the singer alone.
    const { sing } = await songOf(order);
    return playFace(order, singing(lipsOf(sing(SPEECH_RATE), SPEECH_RATE), order));
  }
  if (!isTrick(act)) return dance(order, act);
  const { play, showsAll } = tricks[act];
  const show = play(await sceneOf(order, showsAll));
  // A trick has twelve beats, however long the film is.
  return (pen, time) => show(pen, (12 * time) / seconds);
}

export async function picturesOfPerformance(order: Performance): Promise<Pictures> {
  const { width, height, seconds } = order;
  const show = await showOf(order);
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    show(pen, index / RATE);
    return pen.canvas.data();
  };
  return { width, height, count: Math.round(seconds * RATE), at };
}

export async function momentOf(order: Performance, second: number): Promise<Canvas> {
  return pictureAt(await picturesOfPerformance(order), Math.round(second * RATE));
}

export async function soundOfPerformance(order: Performance): Promise<Uint8Array> {
  const { text, seed, seconds, act } = order;
  if (act === "sing") return saveSound([(await songOf(order)).play(MUSIC_RATE)], MUSIC_RATE);
  const tune = { text, seed, seconds, beats: BEATS };
  if (!isTrick(act)) return playOn(tune);
  return playOn({ ...tune, text: tricks[act].music }, hitsOf(act, seconds));
}
