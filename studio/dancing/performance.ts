import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import { type Pictures, pictureAt } from "../films/film";
import { RATE } from "../films/reel";
import { playOn } from "../films/soundtrack";
import { openEyes } from "../photos/openCv";
import { openPhoto } from "../photos/openPhoto";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint, paintFigure } from "../picture/picture";
import { Impossible } from "../refusal";
import type { Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { saveSound } from "../sounds/files";
import { MUSIC_RATE, SPEECH_RATE } from "../sounds/mix";
import { beat } from "../sounds/music/instruments";
import type { Sound } from "../sounds/sound";
import { lipsOf } from "../talking/lips";
import type { Shape } from "../talking/mouth";
import { type ActName, isTrick, showsPhoto, type TrickName } from "./acts";
import { animateFace, singing } from "./faces";
import { grimacing, needsEyes } from "./grimaces";
import { danceInPlace } from "./inPlace";
import { type Movement, type MovementName, movements } from "./movements";
import { paintedAs } from "./painted";
import { petOn } from "./pets";
import { standIn } from "./photographed";
import { createScene } from "./scene";
import { homeOf, isOfHands } from "./signs";
import { personOn, type Someone, sitterOf } from "./sitters";
import { songOf } from "./songs";
import { createStage, type Show } from "./stage";
import { tricks } from "./tricks/tricks";

/** Someone dances, sings or goes through an effect. */
export interface Performance extends Wish {
  act: ActName;
  seconds: number;
  /** Of its example, such as the song that is sung. */
  title?: string;
  /** Which of the ways to dance it. */
  way?: number;
  /** Who dances beside the first one, in words. */
  companion?: string;
  /** Whoever is on them takes the place of the painted figures that the words describe. */
  photos?: readonly Uint8Array[];
}

function refuse(): never {
  throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
}

/** Painted pictures are looked at like photos. */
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
  const { text, title = "", seed, act, width, height } = order;
  const [photo] = await photosOf(order);
  const picture = photo ?? paint(readBrief(text, seed), width, height);
  const sings = act === "sing";
  const play = sings ? singing(mouth, order) : grimacing(title, seed);
  return animateFace(picture, order, play, sings) ?? refuse();
}

/** What happens on the photo itself; a painted picture takes its place in an example. */
async function trickOf(order: Performance) {
  const { text, seed, act, width, height } = order;
  if (!isTrick(act)) throw new Error(`${act} is no trick`);
  const [photo] = await photosOf(order);
  const { showsAll } = tricks[act];
  if (photo) return { ...tricks[act], scene: createScene(photo, order, undefined, showsAll) };
  const brief = readBrief(text, seed);
  const figure = paintFigure({ brief, mood: moodOf(brief), width, height });
  return { ...tricks[act], scene: createScene(paint(brief, width, height), order, figure) };
}

async function tricksOf(order: Performance): Promise<Pictures> {
  const { width, height, seconds } = order;
  const { play, scene } = await trickOf(order);
  const show = play(scene);
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    // A trick has twelve beats, however long the film is.
    show(pen, (12 * index) / (seconds * RATE));
    return pen.canvas.data();
  };
  return { width, height, count: Math.round(seconds * RATE), at };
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

const movementOf = (act: ActName): Movement =>
  movements[act in movements ? (act as MovementName) : "sway"];

/** Whether photos are taken in the place of the example, rather than danced in one's own. */
const isShooting = (act: ActName) => act === "posing" || act === "together";

/** Who dances, in the place that the title of the dance names, if it does. */
function briefOf({ text, seed, title = "", way = seed }: Performance): Brief {
  const brief = readBrief(text, way);
  const home = homeOf(title);
  const { subject, colours } = brief;
  return home ? { ...readBrief(home, way), subject, colours } : brief;
}

function showOf(order: Performance, photos: readonly Picture[]): Show {
  const { text, companion, seed, act, way = seed } = order;
  const movement = movementOf(act);
  const shown = companion ? [text, `${companion} 全身`] : [text];
  const sitters =
    photos.length > 0
      ? photos.map((photo) => sitterOf(personOn(photo) ?? petOn(photo) ?? refuse()))
      : shown.map((words) => paintedAs(words, seed, order));
  if (sitters[0] && !isShooting(act)) return danceInPlace(sitters[0], movement, { ...order, way });
  const brief = briefOf(order);
  return createStage(movement, brief, standIn(brief, sitters), order);
}

async function danceOf(order: Performance): Promise<Pictures> {
  const { width, height, seconds } = order;
  const show = showOf(order, await photosOf(order));
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    show(pen, index / RATE);
    return pen.canvas.data();
  };
  return { width, height, count: Math.round(seconds * RATE), at };
}

/** Whether a face has no room at all beside it. */
const isAtSide = ({ photo, face: [x], size }: Someone) => Math.min(x, photo.width - x) < 1.5 * size;

/** Whoever a photo cuts off may dance by themselves, but not beside someone else. */
function canDance(photo: Picture, { act, title = "" }: Performance, isAlone: boolean) {
  const person = personOn(photo);
  const { isCutAside, hips, photo: seen } = person ?? petOn(photo) ?? refuse();
  if (person && isAtSide(person))
    throw new Impossible("人物的脸太靠近照片边缘，一动就会出画，请换一张脸在中间的照片");
  if (!person && act === "together")
    throw new Impossible("宠物没法牵手，请换一张人物照片，或选择其他模版");
  const isFree = () => person && person.arms.length > 1 && sitterOf(person).arms.length > 1;
  if (isOfHands(title) && !isFree())
    throw new Impossible(
      "这支舞要用双手做动作，请换一张正面站立、双手自然垂在身体两侧的单人照片，或选择其他舞蹈",
    );
  if (!isAlone && hips[1] > 1.2 * seen.height)
    throw new Impossible("双人合影要看到腰部，请换一张拍到半身的照片");
  if (!isAlone && isCutAside)
    throw new Impossible("照片的左右边缘切掉了主角，请换一张左右都拍全的照片");
}

/**
 * Whether an act can be played with these photos; fails in words for the user if not. That is seen at one look:
 * whoever is on them is cut out when the film is made.
 */
export async function canPerform(order: Performance): Promise<true> {
  const { act, title = "" } = order;
  const photos = await photosOf(order);
  for (const photo of photos) {
    if (!showsPhoto(act)) {
      canDance(photo, order, photos.length === 1);
      continue;
    }
    const { head, speaks, blinks } = createScene(photo, order);
    const isOnLips = act === "sing" || act === "grimace";
    if (!head || (isOnLips && !speaks)) refuse();
    if (act === "grimace" && needsEyes(title) && !blinks)
      throw new Impossible("照片里没有看清双眼，请换一张睁着眼睛的正面照片");
  }
  return true;
}

export async function picturesOfPerformance(order: Performance): Promise<Pictures> {
  if (isTrick(order.act)) return tricksOf(order);
  if (!showsPhoto(order.act)) return danceOf(order);
  if (order.act !== "sing") return facesOf(order);
  // The lips follow what is heard of the singer alone.
  const { sing } = await songOf(order);
  return facesOf(order, lipsOf(sing(SPEECH_RATE), SPEECH_RATE));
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
