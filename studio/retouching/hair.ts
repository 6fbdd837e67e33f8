import type { Canvas } from "@napi-rs/canvas";
import { canvasOf, sharesOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import type { Face } from "../photos/sight";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { smooth } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { facesOn, seenFrom } from "./faces";
import { aboveFace, type Head, lookAtHead, never, surelyOn } from "./head";

/** On more dots than these hair is found no better. */
const enough = 1000;

/** How much of each dot is the hair of those on a photo, which has to show it. */
export function demandHair(photo: Canvas): Float32Array {
  const seen = copyOf(photo, enough);
  const faces = facesOn(seen);
  const figure = subjectOn(seen);
  const hair = figure && faces.map((face) => hairOf(seen, figure, face, faces));
  if (!hair?.every((found) => found !== undefined))
    throw new Impossible("这张照片里的头发分不清楚，请换一张照片再试");
  const all = hair.reduce((one, other) => one.map((share, dot) => Math.max(share, other[dot]!)));
  return sharesOf(canvasOf(all, seen), photo);
}

/** The hair of one of them, if it is surely found. */
function hairOf(
  seen: Canvas,
  figure: Canvas,
  face: Face,
  faces: readonly Face[],
): Float32Array | undefined {
  const { width, height } = seen;
  const own = sharesOf(figure, seen).map((share, dot) => {
    const farFrom = (one: Face) => seenFrom(one, dot % width, Math.floor(dot / width)).far;
    return faces.some((other) => farFrom(other) < farFrom(face)) ? 0 : share;
  });
  const head = lookAtHead(seen, own, face);
  const found = hairOfHead(head);
  if (!found || isHeld(head, found) || losesStrands(head, found)) return undefined;
  // It ends as finely as its wearer does, strand by strand.
  const mean = (cover: Float32Array) => meansOf(cover, width, height, 3);
  const [hair, all] = [mean(own.map((share, dot) => (found[dot] ? share : 0))), mean(own)];
  return own.map((share, dot) => share * smooth(0.3, 0.7, hair[dot]! / (all[dot]! + 0.001)));
}

/** The dots that show hair; nothing if they can't be told from skin and clothes. */
export function hairOfHead(head: Head): Uint8Array | undefined {
  const { seen, own, place, placeAt, isFace, brows } = head;
  const { likeHair, isClothed, isLong } = head;
  // Nobody sees where long hair ends on cloth of its colour.
  if (isLong && !isClothed) return undefined;
  const near = meansOf(isFace, seen.width, seen.height, Math.round(0.3 * place.unit));
  const odds = own.map((share, dot) => {
    if (share < 0.4) return 0;
    const [x, y] = placeAt(dot);
    if (isFace[dot]! > 0.5) return y > brows ? never : likeHair(dot) - 0.5;
    // Above the eyes there is nothing else but a high forehead.
    if (y < -1.1) return likeHair(dot) + 3 - 6 * near[dot]!;
    if (y < 0) return likeHair(dot) + (isLong ? 0.5 : -0.5);
    if (!isLong || Math.abs(x) < 0.7) return never;
    return likeHair(dot, y > 0.4) - 0.5 * y - 3 * Math.max(0, Math.abs(x) - 2.5);
  });
  return surelyOn(head, odds, aboveFace);
}

/** Whether strands that hang far down over the clothes were missed: they would keep their colour. */
function losesStrands({ own, placeAt, isFace, likeHair, isLong }: Head, hair: Uint8Array): boolean {
  const missed = own.filter((share, dot) => {
    const [x, y] = placeAt(dot);
    const isLow = share > 0.5 && !hair[dot] && y > 0 && Math.abs(x) < 4 && isFace[dot]! < 0.5;
    return isLow && likeHair(dot, true) > 1;
  });
  return isLong && missed.length > 0.3 * hair.filter(Boolean).length;
}

/** Whether a hand or the brim of a hat is so far beside a face, where otherwise there is nothing else than hair. */
function isHeld({ own, placeAt, isBeside }: Head, hair: Uint8Array): boolean {
  const others = own.filter((share, dot) => {
    const [x, y] = placeAt(dot);
    return share > 0.5 && (hair[dot] ? y < -1.2 && Math.abs(x) > 1.9 : isBeside(x, y));
  });
  return others.length > 0.03 * hair.filter(Boolean).length;
}
