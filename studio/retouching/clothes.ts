import type { Canvas } from "@napi-rs/canvas";
import { coversOn } from "../fashion/undressing";
import { trimmed } from "../photos/edges";
import { flood } from "../photos/flood";
import { type Body, between } from "../photos/joints";
import { canvasOf, frameOf, maskOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { meansOf } from "../photos/means";
import { partsOf as piecesOf } from "../photos/parts";
import { type Face, sizeOf } from "../photos/sight";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, oval } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { placeOn } from "./faces";
import { hairOfHead } from "./hair";
import { apartFrom, below, lookAtHead, never, surelyOn } from "./head";
import type { Someone } from "./people";

/** What someone wears above the waist, on the legs, or in one piece. */
type Garment = "top" | "legs" | "dress";

/** The longer side at which the edges of clothes are found, and the one that tells what is worn. */
const fine = 1000,
  rough = 640;
/** Colours of one cloth are nearer to each other than this. */
const alike = 45;

/** Cloth is looked for twice: first in little doubt about what belongs to it, then in much. */
const doubts: readonly Doubt[] = [
  { least: 0.6, wide: 0.65 },
  { least: 0.25, wide: 1.5 },
];
/** It is surely found if so much of it is the same both times. */
const sure = 0.93;

interface Doubt {
  /** How likely a dot has to be worn. */
  least: number;
  /** How much farther apart colours of one cloth may be. */
  wide: number;
}

/** How much of each dot is such a garment; nothing if it can't be surely seen. */
export function garmentOf(
  photo: Canvas,
  someone: Someone,
  garment: Garment,
): Float32Array | undefined {
  // On a photo that ends above the hips, all that is worn is the top.
  const isBust = someone.body && someone.body.waist[1] > photo.height;
  if (!someone.body || (isBust && garment !== "top")) return undefined;
  if (isBust) return wornOn(photo, someone, someone.body);
  const look = lookAt(photo, someone, someone.body);
  const [less, more] = doubts.map((doubt) => clothOn(look, garment, doubt));
  if (!less || !more || !isAlike(less, more, look.small)) return undefined;
  return finelyOn(photo, less, look.small.width, someone.cover);
}

/** The top that someone changes for another: its edges needn't be sure, because the new one comes over them. */
export function oldTopOf(photo: Canvas, someone: Someone): Float32Array | undefined {
  const look = someone.body && lookAt(photo, someone, someone.body);
  const found = look && clothOn(look, "top", { least: 0.5, wide: 1 });
  return found && finelyOn(photo, found, look.small.width, someone.cover);
}

/** Whether most is the same down to where the first one ends: trousers may be as dark as a shirt. */
function isAlike(one: Uint8Array, other: Uint8Array, { width }: Canvas): boolean {
  const end = width * frameOf(one, width, 0).foot;
  const count = (isIn: (dot: number) => unknown) =>
    one.subarray(0, end).filter((_, dot) => isIn(dot)).length;
  return count((dot) => one[dot] && other[dot]) > sure * count((dot) => one[dot] || other[dot]);
}

type Look = ReturnType<typeof lookAt>;

/** What is seen of someone on a small copy of a photo. */
function lookAt(photo: Canvas, { cover, face }: Someone, body: Body) {
  const { width, height, ...seen } = coversOn(photo, canvasOf(cover, photo), body, face);
  const small = copyOf(photo, Math.max(width, height));
  const { data } = pixelsOf(small);
  const size = width / photo.width;
  const dotsAt = (places: readonly Dot[]) =>
    places
      .map(([x, y]) => [Math.round(x * size), Math.round(y * size)] as const)
      .filter(([x, y]) => x >= 0 && y >= 0 && x < width && y < height)
      .map(([x, y]) => y * width + x);
  const coloursAt = (places: readonly Dot[]) => dotsAt(places).map((dot) => data[dot]!);
  const cheeks = coloursAt([0.45, -0.45].map((aside) => placeOn(face, aside, 0.6)));
  // A hand may be looked for where there is cloth beside it, or a sleeve over it.
  const hands = coloursAt(handsOf(body)).filter((colour) =>
    cheeks.some((cheek) => apart(colour, cheek) < 1.5 * alike),
  );
  const beside = sharesOf(besidesClothes(photo, face, body, seen.bareArms), small);
  return {
    small,
    body,
    dotsAt,
    skin: [...cheeks, ...hands],
    beside,
    clothes: seen.clothes.map((share, dot) => share * (1 - beside[dot]!)),
    own: sharesOf(canvasOf(cover, photo), small),
    arms: sharesOf(armsOn(photo, body), small),
    /** The row of a place so far down a trunk, as its first dot. */
    rowAt: (part: number) => width * Math.round(between(body.neck, body.waist, part)[1] * size),
    nearest: (dot: number, colours: readonly number[]) =>
      Math.min(...colours.map((colour) => apart(colour, data[dot]!))),
  };
}

/** All that someone wears on a photo that ends above the hips: what is neither skin nor hair. */
function wornOn(photo: Canvas, { cover, face }: Someone, body: Body): Float32Array | undefined {
  const seen = copyOf(photo, rough);
  const { width } = seen;
  const small = ([x, y]: Dot): Dot => [(x * width) / photo.width, (y * width) / photo.width];
  const own = sharesOf(canvasOf(cover, photo), seen);
  const here = { eyes: small(face.eyes), mouth: small(face.mouth) };
  const head = lookAtHead(seen, own, here, limbsOf(body).map(small));
  const { placeAt, isFace, skin, toneAt } = head;
  const hair = hairOfHead(head);
  // Long hair hangs over them.
  if (head.isLong && !hair) return undefined;
  const odds = own.map((share, dot) => {
    if (share < 0.4) return 0;
    const [x, y] = placeAt(dot);
    if (isFace[dot]! > 0.5 || y < -0.6 || hair?.[dot]) return never;
    const likely = (apartFrom(toneAt(dot), skin, 0.3) - 10) / 1.5;
    const isNeck = Math.abs(x) < 0.9 ? 1.5 * (1 - smooth(1, 1.6, y)) : 0;
    return Math.max(-4, Math.min(4, likely)) + smooth(0.6, 1.8, y) * 1.5 - 1 - isNeck;
  });
  const found = surelyOn(head, odds, below);
  // Bare arms may be taken along with the sleeves beside them.
  const near = meansOf(odds, width, seen.height, 4);
  const isBare = found?.filter((value, dot) => value && near[dot]! < 0);
  if (!found || isBare!.length > 0.015 * found.filter(Boolean).length) return undefined;
  return finelyOn(photo, found, width, cover);
}

/** What has the colours of a garment where it has to be, and hangs together with that. */
function clothOn(look: Look, garment: Garment, doubt: Doubt): Uint8Array | undefined {
  const { small, body, clothes, skin, nearest, arms, dotsAt, rowAt } = look;
  const { data, width } = pixelsOf(small);
  const isWorn = (dot: number) => clothes[dot]! > 0.5 && nearest(dot, skin) > alike / 2;
  const places = dotsAt(placesOf(body, garment));
  const worn = places.filter(isWorn);
  // Where half of its places show something else, it isn't there, or too much hides it.
  if (worn.length < 5 || worn.length < 0.5 * places.length) return undefined;
  const cloth = worn.map((dot) => data[dot]!);
  const isCloth = (dot: number) =>
    clothes[dot]! > doubt.least &&
    nearest(dot, cloth) < doubt.wide * Math.min(alike, nearest(dot, skin));
  // Trousers end at the waist, where long hair may hang over them.
  const waist = rowAt(0.8);
  const found = flood(small, worn, (dot) => (garment !== "legs" || dot >= waist) && isCloth(dot));
  if (garment !== "legs") {
    // Hands and straps part a shirt.
    const { top, foot } = frameOf(found, width, 0);
    // A skirt may be of the same cloth as what is worn above it.
    const first = Math.max(rowAt(0), garment === "dress" ? width * top : 0);
    for (let dot = first; dot < width * foot; dot++)
      if (arms[dot]! < 0.5 && isCloth(dot)) found[dot] = 255;
    addLit(found, small, arms, Math.max(rowAt(0.5), first));
    addHigh(found, look, cloth);
  }
  return withSeams(found, look, cloth);
}

/** Adds shoulders and collars: they lie in the brightest light, and nothing else is worn there. */
function addHigh(
  found: Uint8Array,
  { small, clothes, skin, nearest, rowAt }: Look,
  cloth: readonly number[],
) {
  const { data } = pixelsOf(small);
  const high = rowAt(0.35);
  const isLike = (dot: number) => {
    const far = nearest(dot, cloth);
    const isDyed = clothes[dot]! > 0.9 && cloth.some((colour) => isOfHue(colour, data[dot]!));
    return isDyed || (clothes[dot]! > 0.4 && far < 2 * alike && far < 0.9 * nearest(dot, skin));
  };
  const worn = [...found.keys()].filter((dot) => found[dot] && dot < high);
  found.set(
    flood(small, worn, (dot) => dot < high && (found[dot]! > 0 || isLike(dot))).subarray(0, high),
  );
}

/** Collars and seams are easily taken for somebody's neck or for what is behind them. */
function withSeams(
  found: Uint8Array,
  { small: { width, height }, own, beside, skin, nearest }: Look,
  cloth: readonly number[],
): Uint8Array {
  const near = meansOf(Float32Array.from(found), width, height, Math.ceil(0.012 * width));
  return found.map((value, dot) => {
    if (value || near[dot] === 0 || own[dot]! < 0.1 || beside[dot]! > 0.5) return value;
    return nearest(dot, cloth) < Math.min(alike / 2, 0.6 * nearest(dot, skin)) ? 255 : 0;
  });
}

/** The edges that a garment has on the photo itself. */
function finelyOn(
  photo: Canvas,
  found: Uint8Array,
  width: number,
  cover: Float32Array,
): Float32Array {
  const copy = copyOf(photo, fine);
  const own = trimmed(copy, sharesOf(canvasOf(cover, photo), copy));
  // Cloth ends where its wearer does.
  const edges = edged(copy, sharesOf(maskOf(found, width), copy)).map((share, dot) =>
    Math.min(share, own[dot]!),
  );
  // What is half covered would keep a line of the old colour.
  return sharesOf(canvasOf(edges, copy), photo).map((share) => smooth(0.1, 0.8, share));
}

/** Covers a face with its beard, shoes, and what bare arms before a body have around their wrists. */
function besidesClothes(
  photo: Canvas,
  face: Face,
  body: Body,
  bareArms: readonly boolean[],
): Canvas {
  const { ankles, shoulders, elbows, wrists, neck, metre } = body;
  const pen = blank(photo.width, photo.height);
  oval(pen, ...placeOn(face, 0, 0.45), 1.1 * sizeOf(face), 1.25 * sizeOf(face));
  // Below the edge of a photo they are only guessed.
  if (ankles.every(([, , seen]) => seen > 0.7))
    pen.fillRect(0, Math.max(ankles[0][1], ankles[1][1]), photo.width, photo.height);
  pen.lineWidth = 0.075 * metre;
  for (const side of [0, 1] as const) {
    const [elbow, wrist] = [elbows[side], wrists[side]];
    const isBare = bareArms[shoulders[side][0] < neck[0] ? 0 : 1];
    const isBefore = Math.abs(wrist[0] - elbow[0]) > 0.5 * Math.abs(wrist[1] - elbow[1]);
    if (!isBare || !isBefore || wrist[2] < 0.7) continue;
    pen.beginPath();
    for (const part of [0.4, 1.05]) pen.lineTo(...between(elbow, wrist, part));
    pen.stroke();
  }
  return pen.canvas;
}

/** Covers forearms and hands. */
function armsOn(photo: Canvas, { elbows, wrists, metre }: Body): Canvas {
  const pen = blank(photo.width, photo.height);
  pen.lineWidth = 0.12 * metre;
  pen.lineCap = "round";
  for (const side of [0, 1] as const) {
    pen.beginPath();
    for (const part of [0, 1.5]) pen.lineTo(...between(elbows[side], wrists[side], part));
    pen.stroke();
  }
  return pen.canvas;
}

/** Where the sun falls on cloth, it loses its colour. What lies between two parts of a row is such a place. */
function addLit(found: Uint8Array, { width }: Canvas, arms: Float32Array, from: number) {
  const gaps = new Uint8Array(found.length);
  for (let row = from; row < found.length; row += width) {
    const worn = found.subarray(row, row + width);
    const [first, last] = [worn.indexOf(255), worn.lastIndexOf(255)];
    for (let x = first + 1; x < last; x++) if (!worn[x]) gaps[row + x] = 255;
  }
  const { names, sizes } = piecesOf(gaps, width);
  const size = found.filter(Boolean).length;
  const isOther = sizes.map((own) => own > 0.1 * size);
  // A shirt shows in an open jacket, and hands may lie before it.
  for (const [dot, name] of names.entries())
    if (arms[dot]! > 0.5 || dot < from + width) isOther[name] = true;
  for (const [dot, name] of names.entries()) if (name > 0 && !isOther[name]) found[dot] = 255;
}

/** Whether a garment ends around each leg by itself, as trousers do and skirts don't. */
export function isParted(
  cover: Float32Array,
  { width }: Pick<Canvas, "width">,
  { hips, knees, ankles }: Pick<Body, "hips" | "knees" | "ankles">,
): boolean {
  const isWorn = ([x, y]: Dot) => cover[Math.round(y) * width + Math.round(x)]! > 0.5;
  const ends = range(18)
    .map((step) => {
      const down = 0.2 + step / 10;
      const [from, to] = down < 1 ? [hips, knees] : [knees, ankles];
      return [0, 1].map((side) => between(from[side]!, to[side]!, down % 1)) as [Dot, Dot];
    })
    .filter((legs) => legs.every(isWorn))
    .slice(-3);
  const isOpen = ([left, right]: [Dot, Dot]) =>
    [0.3, 0.4, 0.5, 0.6, 0.7].some((part) => !isWorn(between(left, right, part)));
  return ends.length === 3 && ends.every(isOpen);
}

/** Where a garment has to be, in parts of the way from the shoulders to the hips, or from there to the knees. */
const heights: Record<Garment, readonly number[]> = {
  top: [0.02, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6],
  // Shirts hang over them.
  legs: [0.22, 0.28, 0.34, 0.4, 0.46, 0.52],
  dress: [0.08, 0.14, 0.2, 0.26, 0.32, 0.38],
};

function placesOf({ shoulders, hips, knees }: Body, garment: Garment): Dot[] {
  const [from, to] = garment === "top" ? [shoulders, hips] : [hips, knees];
  return heights[garment].flatMap((part) => {
    const [left, right] = [0, 1].map((side) => between(from[side]!, to[side]!, part)) as [Dot, Dot];
    // Joints lie near the edges of a body, and in the middle of a jacket a shirt may show.
    return [between(left, right, 0.12), between(left, right, 0.88)];
  });
}

/** Along the arms, which may be bare. */
const limbsOf = ({ shoulders, elbows, wrists }: Body): Dot[] =>
  ([0, 1] as const).flatMap((side) =>
    [0.3, 0.5, 0.7, 0.9, 1.1].flatMap((part) => [
      between(shoulders[side], elbows[side], part),
      between(elbows[side], wrists[side], part),
    ]),
  );

const handsOf = ({ elbows, wrists }: Body): Dot[] =>
  ([0, 1] as const)
    .filter((side) => wrists[side][2] > 0.7)
    .map((side) => between(elbows[side], wrists[side], 1.2));

/**
 * Whether a hand lies before cloth without a colour: most phones and cups have none either, and would get that of the
 * cloth.
 */
export function mayHideThings(photo: Canvas, cloth: Float32Array, body: Body): boolean {
  const { data, width, height } = pixelsOf(photo);
  const isHueless = (dot: number) => {
    const parts = partsOf(data[dot]!);
    return Math.max(...parts) - Math.min(...parts) < 40;
  };
  const reach = 0.08 * body.metre;
  return handsOf(body).some(([x, y]) => {
    const around = range(24).map((step): Dot => {
      const turn = (step * Math.PI) / 12;
      return [Math.round(x + reach * Math.cos(turn)), Math.round(y + reach * Math.sin(turn))];
    });
    const covered = around.filter(([x, y]) => {
      const dot = y * width + x;
      return x >= 0 && x < width && y >= 0 && y < height && cloth[dot]! > 0.5 && isHueless(dot);
    });
    return covered.length > around.length / 2;
  });
}

/** Whether two colours are one in more or less light: red cloth is pink in the sun, and grey is like nothing. */
function isOfHue(one: number, other: number): boolean {
  const [first, second] = [one, other].map((dot) => {
    const parts = partsOf(dot);
    const mean = (parts[0] + parts[1] + parts[2]) / 3;
    return parts.map((part) => part - mean);
  }) as [number[], number[]];
  const [strong, weak] = [Math.hypot(...first), Math.hypot(...second)];
  const along = first.reduce((sum, part, at) => sum + part * second[at]!, 0);
  return Math.min(strong, weak) > 30 && along > 0.8 * strong * weak;
}

/** How far two colours are from being one cloth: folds differ in their light more than in their colour. */
function apart(one: number, other: number): number {
  const [first, second] = [one, other].map((dot) => {
    const [red, green, blue] = partsOf(dot);
    const light = red + green + blue + 40;
    return [red / light, green / light, light / 3] as const;
  }) as [readonly [number, number, number], readonly [number, number, number]];
  const colour = Math.hypot(first[0] - second[0], first[1] - second[1]);
  // In deep shade any cloth is grey.
  const trust = Math.min(1, Math.min(first[2], second[2]) / 60);
  return 500 * trust * colour + 0.25 * Math.abs(first[2] - second[2]);
}
