import type { Canvas } from "@napi-rs/canvas";
import { findAllFaces } from "../photos/sight";
import { someoneOn } from "../photos/someone";
import { type Standing, standingOn } from "../photos/standing";
import { Impossible, isAllowed } from "../refusal";
import { blank, cropped } from "../renderer/paint";
import { numberOf } from "../words/cut";
import type { Word } from "../words/readWish";
import { isAlive } from "./cutOut";
import { isAnything, isCalled, namedIn } from "./named";
import { coverOf, facesIn, frameAround, isOn, overlap, seenIn, touch } from "./outlines";
import { blurBehind } from "./place";

/** Behind more than this part of a photo nobody knows what there is. */
const most = 0.35;

/** Those on a photo whom a phrase names, if they can go, and the others, who stay. */
export function meantBy(photo: Canvas, phrase: string) {
  const seen = standingOn(photo).map((one) => named(photo, one));
  const all = others.test(phrase) ? [...seen, ...passersBy(photo, seen)] : seen;
  const words = namedIn(phrase);
  if (words.length === 0) throw new Impossible(unknown(phrase));
  const chosen = [...new Set(words.flatMap((word) => chosenBy(photo, all, word, phrase)))];
  const name = words.map(({ text }) => text).join("和");
  const count = numberOf(/[两二三四五六七八九\d](?=[个位名只条])/.exec(phrase)?.[0] ?? "");
  if (count > 0 && count !== chosen.length) throw new Impossible(several(name));
  const staying = all.filter((one) => !chosen.includes(one));
  demandFree(photo, chosen, staying, name, /左|右|中间|其中/.test(phrase));
  return { chosen, staying };
}

/** Whether what is chosen can go by itself, and leaves enough to fill its place with. */
function demandFree(
  photo: Canvas,
  chosen: readonly Standing[],
  staying: readonly Standing[],
  name: string,
  isOne: boolean,
) {
  const isBeside = (one: Standing) =>
    one.isPerson && staying.some((other) => other.isPerson && touch(one, other));
  // From near only one of those who hang together is seen.
  const isSeveral = (one: Standing) => {
    const near = isOne && one.isPerson && seenNear(photo, one, staying);
    return near && overlap(near, one) < 0.7;
  };
  const allowed = ({ isPerson, name = "" }: Standing) =>
    isPerson && !isOne ? Number.POSITIVE_INFINITY : isPerson || /[猫狗]/.test(name) ? 1 : 0;
  if (chosen.some((one) => isBeside(one) || isSeveral(one) || facesIn(photo, one) > allowed(one)))
    throw new Impossible(besides(photo, name));
  if (chosen.reduce((sum, { share }) => sum + share, 0) > most)
    throw new Impossible(`“${name}”占了照片的一大半，去掉后补不出背景`);
}

const unknown = (name: string) => `还去不掉“${name}”，没有认出它在照片的哪里`;
const several = (name: string) => `照片里不止一个“${name}”，请说明是左边、中间还是右边的`;
const besides = (photo: Canvas, name: string) =>
  `“${name}”和旁边的人或宠物挨在一起，没办法单独去掉${canBlur(photo) ? "；后面的人可以用“虚化背景”遮住" : ""}`;

/** People in the dark and out of focus aren't told from what is around them. */
const nobody = (photo: Canvas, name: string) =>
  `没有看清能干净去掉的“${name}”${canBlur(photo) ? "，可以说“虚化背景”，后面的人就认不出来了" : ""}`;

/** All that a word means, if it is surely there: nothing else may go in its place. */
function chosenBy(photo: Canvas, all: readonly Standing[], word: Word, phrase: string) {
  const { text, kind } = word;
  const isPerson = kind === "person";
  const called = isPerson
    ? peopleCalled(text, all, phrase)
    : thingsCalled(photo, word, all, phrase);
  const found = onSide(called, phrase);
  const isHeld = (one: Standing) => one.isPerson && holds(photo, one, word);
  if (isPerson ? found.some(isHeld) : found.length === 0 && all.some(isHeld))
    throw new Impossible(besides(photo, text));
  if (found.length === 0 && isWorn(word) && findAllFaces(photo).length > 0)
    throw new Impossible(
      `戴着或穿着的“${text}”去不掉，被它挡住的地方照片里没有；请换一张没戴“${text}”的照片`,
    );
  if (found.length === 0)
    throw new Impossible(isPerson ? nobody(photo, text) : missing(photo, text));
  // Which of them is black or wears a hat nobody here can tell.
  const isToldApart = /[那这一][只个条位辆]|[穿戴黑白红橙黄绿蓝紫粉灰棕]/.test(phrase);
  if (isToldApart && found.length > 1) throw new Impossible(several(text));
  return found;
}

const isWorn = ({ kind, draws }: Word) =>
  kind === "clothing" || (draws.glasses ?? draws.headwear) !== undefined;

const sides: readonly (readonly [RegExp, from: number, to: number])[] = [
  [/左/, 0, 0.45],
  [/右/, 0.55, 1],
  [/中间/, 0.35, 0.65],
];

/** Those on the side that is told; one near the middle only if nobody else is meant. */
function onSide(all: readonly Standing[], phrase: string): readonly Standing[] {
  const [, from, to] = sides.find(([words]) => words.test(phrase)) ?? [/$/, 0, 1];
  const within = (room: number) => all.filter(({ x }) => x >= from - room && x <= to + room);
  const near = within(0);
  return near.length > 0 ? near : within(0.1);
}

const canBlur = (photo: Canvas) => isAllowed(() => blurBehind(photo));

/** What nobody finds, and what can be said instead. */
function missing(photo: Canvas, text: string): string {
  const refusal = `${unknown(text)}，请去掉这句`;
  return canBlur(photo)
    ? `${refusal}；背景太乱的话，可以说“${isAlive(photo) ? "虚化背景" : "背景换成白色"}”`
    : refusal;
}

/** People beside or behind somebody, who stays: "我旁边的人", but not "小狗旁边的人". */
const others =
  /(?:^|[我他她们人孩士生])(?:旁边|身边|后面|身后|背后|背景|周围|远处)|路人|行人|游客|别人|其他|人群|群众/;

/** Who covers more of a photo than this is no passer-by, and whoever is nearly as large as them isn't one either. */
const near = 0.06,
  far = 0.3;

/** If others are meant, those in front stay, however many they are. */
function peopleCalled(text: string, all: readonly Standing[], phrase: string) {
  const people = all.filter(({ isPerson }) => isPerson);
  if (!others.test(phrase)) return people;
  const largest = people[0]?.share ?? 0;
  const isAlone = largest < near;
  const passing = people.filter(({ share }) => isAlone || share < far * largest);
  if (people.length > 1 && passing.length === 0 && /旁边|身边/.test(phrase))
    throw new Impossible(several(text));
  return passing;
}

/** People far behind somebody, of whom only a jacket or the legs stood out: from near they are seen whole. */
function passersBy(photo: Canvas, all: readonly Standing[]): Standing[] {
  const front = all.find(({ isPerson }) => isPerson);
  if (!front) return [];
  return all
    .filter(({ isPerson, name, share }) => !isPerson && !name && share < far * front.share)
    .flatMap((piece) => seenNear(photo, piece, [front]) ?? []);
}

/** The person of whom a piece stands out, if from near it isn't one of the others who is seen. */
export function seenNear(photo: Canvas, piece: Standing, others: readonly Standing[]) {
  const { width, height } = piece.outline;
  // People are tall, and others stand beside them.
  const frame = frameAround(photo, piece, 0.6, 1.6);
  const someone = someoneOn(cropped(photo, frame), undefined, true);
  if (!someone) return undefined;
  const pen = blank(width, height);
  pen.scale(width / photo.width, height / photo.height);
  pen.drawImage(someone, frame.left, frame.top);
  const share = coverOf(pen.canvas).filter(Boolean).length / (width * height);
  const found: Standing = { outline: pen.canvas, isPerson: true, share, x: piece.x };
  return share === 0 || others.some((other) => overlap(other, found) > 0.1) ? undefined : found;
}

function thingsCalled(
  photo: Canvas,
  word: Word,
  all: readonly Standing[],
  phrase: string,
): readonly Standing[] {
  const things = all.filter(({ isPerson }) => !isPerson);
  if (isAnything(word)) return onSide(things, phrase).length === 1 ? things : [];
  // Cut out, a horse looks like a dog; with what is around it, it doesn't.
  return things.filter(
    (one) => one.name && isCalled(word, one.name) && seenIn(photo, one)?.name === one.name,
  );
}

/** Whether somebody is in one piece with a pet or a car, which is meant or would go with them. */
function holds(photo: Canvas, one: Standing, word: Word): boolean {
  const seen = seenIn(photo, one);
  if (!seen?.isClear) return false;
  return word.kind === "person" ? /[猫狗车]/.test(seen.name) : isCalled(word, seen.name);
}

/** Whoever has a face is no thing, whatever else of them was recognised. */
function named(photo: Canvas, one: Standing): Standing {
  const { name, ...rest } = one;
  const hasFace = findAllFaces(photo).some(({ mouth }) => isOn(photo, one, mouth));
  return hasFace ? { ...rest, isPerson: true } : one;
}
