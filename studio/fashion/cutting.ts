import type { Canvas } from "@napi-rs/canvas";
import { expectForeground, foregroundOn } from "../photos/foreground";
import { alphaOf, frameOf, masked, maskOf, putBehind, sharesOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { once } from "../photos/once";
import { largeParts } from "../photos/parts";
import { findFace } from "../photos/sight";
import { Impossible } from "../refusal";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { byDaylight } from "./daylight";
import { withoutGaps } from "./gaps";
import { layAnew } from "./laying/layAnew";
import { lookAtNeck } from "./laying/neck";
import { isLower } from "./outfit";
import { cutByColours, cutFromGround, thingsOn } from "./outline";
import type { Piece } from "./piece";
import { withoutShade } from "./shade";
import { type Look, lookAt, surenessOf } from "./tailor";
import { withoutThreads } from "./threads";

/** The longer side at which a garment is worn. */
const fine = 1600;

/** From here on a thing is worn as what it seems to be. */
const sure = 0.8;

/** From here on it is no garment. Loose ones have outlines of their own, so whoever brings one is believed before. */
const strange = 0.9;

/** More square centimetres than this of a hanger, a label or lining in a neckline would be seen on whoever wears it. */
const ODD = 15;

/** Cuts the garments out of a photo on which they lie or hang. */
export function garmentsOn(photo: Picture): Piece[] {
  const picture = copyOf(photo, fine);
  if (findFace(picture)) throw new Impossible("服装照片里有人物，请换一张平铺或挂拍的单件服装照片");
  const { things } = surestOn(picture);
  const found =
    surenessOfAll(things) > sure
      ? things
      : thingsSeen(cutByColours(picture, foregroundOn(picture)));
  if (found.length === 0 || found.some(({ look }) => look.kinds.other > strange))
    throw new Impossible(
      "照片里没有找到服装，请换一张单件平铺或挂拍的照片；浅色服装请放在深色背景上",
    );
  const pieces = found.map(({ thing, look }) =>
    layAnew(byDaylight(withoutGaps(thing, picture, look), picture), look),
  );
  if (!pieces.every(hasCleanNeck))
    throw new Impossible(
      "服装的领口里露出了衣架、吊牌或里衬，请取下衣架，把领口合上、平铺好再拍一张",
    );
  return pieces;
}

/** Whether nothing but cloth would be seen around the neck of whoever wears it. */
export const hasCleanNeck = (piece: Piece) => isLower(piece) || lookAtNeck(piece).odd <= ODD;

/** A garment without its ground and its hanger, as large as on its photo; nothing if it isn't surely one. */
export function wholeGarmentOn(photo: Picture): Canvas | undefined {
  const picture = copyOf(photo, fine);
  const cut = clothOn(picture);
  if (!cut) return undefined;
  const best = withoutShade(cut, picture);
  const pen = blank(photo.width, photo.height);
  pen.drawImage(best, 0, 0, photo.width, photo.height);
  putBehind(pen.canvas, innerOf(photo, best));
  return evenCut(copyOf(photo), pen.canvas);
}

/** Cloth ends in even lines, where its shade or a small photo made steps. */
export function evenCut(photo: Canvas, cut: Canvas): Canvas {
  const { width, height } = photo;
  const mean = (values: Float32Array) => meansOf(values, width, height, Math.round(0.0035 * width));
  const even = mean(mean(sharesOf(cut, photo))).map((share) => 255 * smooth(0.5, 0.6, share));
  return masked(photo, maskOf(even, width));
}

function clothOn(picture: Canvas): Canvas | undefined {
  const { things, isPrint, apart, front } = surestOn(picture);
  const [{ thing } = {}, ...others] = things;
  if (!thing || surenessOfAll(things) < sure) return paleOn(picture);
  const hung = front && apart && covers(front, apart) ? withoutHanger(front, apart) : undefined;
  if (hung || isPrint) return hung ?? apart;
  return front && others.length === 0 ? thing : undefined;
}

/** What lies within cloth is cloth: folds in the shade may look like what is below it. */
function innerOf(photo: Picture, cloth: Canvas): Canvas {
  const { width, height } = cloth;
  const cover = alphaOf(cloth.getContext("2d")).map((value) => (value > 128 ? 255 : 0));
  const whole = Float32Array.from(largeParts(cover, width, 0, smallHole));
  const inner = meansOf(whole, width, height, 2).map((value) => (value > 254 ? 255 : 0));
  return masked(photo, maskOf(inner, width));
}

/** Between a sleeve and its shirt there is a larger one. */
const smallHole = 0.02;

/** The longer side at which two cuts are compared. */
const rough = 400;

const coverOf = (cut: Canvas) => alphaOf(copyOf(cut, rough).getContext("2d"));

/** Whether nearly all of the second cut is on the first: a print in the colour of the wall tears holes into cloth. */
function covers(one: Canvas, other: Canvas): boolean {
  const [cover, own] = [coverOf(one), coverOf(other)];
  const dots = [...own.keys()].filter((dot) => own[dot]! > 128);
  return dots.filter((dot) => cover[dot]! > 128).length > 0.95 * dots.length;
}

/** Between the shoulders cloth begins where it stands apart from the wall; above that is a hanger, if anything. */
function withoutHanger(front: Canvas, apart: Canvas): Canvas | undefined {
  const { width, height } = copyOf(apart, rough);
  const [all, cloth] = [coverOf(front), coverOf(apart)];
  const { left, right } = frameOf(cloth, width, 128);
  const topOf = (cover: Uint8Array, x: number) =>
    range(height).find((y) => cover[y * width + x]! > 128) ?? 0;
  const columns = range(width).filter(
    (x) => Math.abs(x - (left + right) / 2) < 0.28 * (right - left),
  );
  const above = columns.map((x) => Math.max(0, topOf(cloth, x) - topOf(all, x)));
  if (Math.max(...above) < 0.05 * height) return undefined;
  const pen = copyOf(front).getContext("2d");
  pen.scale(front.width / width, front.height / height);
  pen.globalCompositeOperation = "destination-out";
  // Where next to nothing is above cloth, its edge stays as it was seen.
  for (const [at, x] of columns.entries())
    pen.lineTo(x + 0.5, above[at]! > 2 ? topOf(cloth, x) + 0.5 : 0);
  pen.lineTo(columns.at(-1)!, 0);
  pen.lineTo(columns[0]!, 0);
  pen.fill();
  return withoutThreads(pen.canvas);
}

/** Pale cloth before a pale door is only half seen: there its colours tell more. */
function paleOn(picture: Canvas): Canvas | undefined {
  const front = foregroundOn(picture);
  const cover = alphaOf(copyOf(front, rough).getContext("2d")).filter((value) => value > 30);
  if (cover.filter((value) => value < 225).length < 0.4 * cover.length) return undefined;
  const things = thingsSeen(cutByColours(picture, front));
  return things.some(({ look }) => look.kinds.other > strange) ? undefined : things[0]?.thing;
}

/** What stands in front has the cleaner edges, but it may be only the print of a shirt. */
const surestOn = once((picture: Picture) => {
  expectForeground(picture);
  const [apart, front] = [cutFromGround, inFront].map((cutOn) => {
    const cut = cutOn(copyOf(picture));
    return { cut, things: thingsSeen(cut) };
  });
  const isPrint = surenessOfAll(apart!.things) > surenessOfAll(front!.things) + 0.05;
  const { things } = isPrint ? apart! : front!;
  return { things, isPrint, apart: apart!.cut, front: front!.cut };
});

interface Seen {
  thing: Canvas;
  look: Look;
}

const thingsSeen = (cut?: Canvas): Seen[] =>
  (cut ? thingsOn(cut) : []).map((whole) => {
    const thing = withoutThreads(whole);
    return { thing, look: lookAt(thing) };
  });

const surenessOfAll = (things: readonly Seen[]) =>
  things.length > 0 ? Math.min(...things.map(({ look }) => surenessOf(look))) : 0;

const inFront = (picture: Canvas) => masked(picture, foregroundOn(picture));
