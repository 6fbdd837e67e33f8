import type { Canvas } from "@napi-rs/canvas";
import { coversOn } from "../fashion/undressing";
import { flood } from "../photos/flood";
import { type Body, between } from "../photos/joints";
import { canvasOf, frameOf, maskOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { meansOf } from "../photos/means";
import { largeParts, partsOf as piecesOf } from "../photos/parts";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, type Dot } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { placeOn } from "./faces";
import type { Someone } from "./people";

/** What someone wears above the waist, on the legs, or in one piece. */
type Garment = "top" | "legs" | "dress";

/** The longer side at which the edges of clothes are found. */
const fine = 1000;
/** Colours of one cloth are nearer to each other than this. */
const alike = 45;

/** How much of each dot is such a garment; nothing if it can't be surely seen. */
export function garmentOf(
  photo: Canvas,
  { cover, face, body }: Someone,
  garment: Garment,
): Float32Array | undefined {
  if (!body) return undefined;
  const { width, height, ...seen } = coversOn(photo, canvasOf(cover, photo), body, face);
  const small = copyOf(photo, Math.max(width, height));
  const { data } = pixelsOf(small);
  const size = width / photo.width;
  const beside = sharesOf(besidesClothes(photo, body, seen.bareArms), small);
  const clothes = seen.clothes.map((share, dot) => share * (1 - beside[dot]!));
  const dotsAt = (places: readonly Dot[]) =>
    places
      .map(([x, y]) => [Math.round(x * size), Math.round(y * size)] as const)
      .filter(([x, y]) => x >= 0 && y >= 0 && x < width && y < height)
      .map(([x, y]) => y * width + x);
  const cheeks = [0.45, -0.45].map((aside) => placeOn(face, aside, 0.6));
  const bare = dotsAt(bareOf(body, cheeks)).map((dot) => data[dot]!);
  // A hand may be looked for where there is cloth beside it, or a sleeve over it.
  const isBare = (colour: number) =>
    bare.slice(0, cheeks.length).some((cheek) => apart(colour, cheek) < 1.5 * alike);
  const skin = bare.filter(isBare);
  const nearest = (dot: number, colours: readonly number[]) =>
    Math.min(...colours.map((colour) => apart(colour, data[dot]!)));
  const isWorn = (dot: number) => clothes[dot]! > 0.5 && nearest(dot, skin) > alike / 2;
  const places = placesOf(body, garment);
  const sides = [0, 1].map((side) =>
    dotsAt(places.filter((_, at) => at % 2 === side)).filter(isWorn),
  ) as [number[], number[]];
  const worn = sides.flat();
  const arms = sharesOf(armsOn(photo, body), small);
  // Where half of its places show something else, it isn't there, or too much hides it.
  if (worn.length < 5 || worn.length < 0.5 * dotsAt(places).length) {
    if (garment !== "dress") return undefined;
    const all = sharesOf(canvasOf(cover, photo), small);
    const own = all.map((share, dot) => share - beside[dot]! - seen.hair[dot]!);
    const trunk = dotsAt(trunkOf(body)).filter((dot) => arms[dot]! < 0.5);
    const dress = allWorn(small, clothes, own, bare.slice(0, cheeks.length), trunk);
    return dress && finelyOn(photo, dress, width);
  }
  const cloth = worn.map((dot) => data[dot]!);
  // What has nothing in common with the other side is an arm before it or a bare leg.
  const [left, right] = sides;
  const others = right.map((dot) => data[dot]!);
  if (left.length > 0 && others.length > 0 && !left.some((dot) => nearest(dot, others) < alike))
    return undefined;
  const isCloth = (dot: number) =>
    clothes[dot]! > 0.5 && nearest(dot, cloth) < Math.min(alike, nearest(dot, skin));
  const below = (part: number) =>
    width * Math.round(between(body.neck, body.waist, part)[1] * size);
  // Trousers end at the waist, where long hair may hang over them.
  const waist = below(0.8);
  const found = flood(small, worn, (dot) => (garment !== "legs" || dot >= waist) && isCloth(dot));
  if (garment !== "legs") {
    // Hands and straps part a shirt.
    const { top, foot } = frameOf(found, width, 0);
    // A skirt may be of the same cloth as what is worn above it.
    const first = Math.max(below(0), garment === "dress" ? width * top : 0);
    for (let dot = first; dot < width * foot; dot++)
      if (arms[dot]! < 0.5 && isCloth(dot)) found[dot] = 255;
    addLit(found, small, arms, Math.max(below(0.5), first));
    // Shoulders and collars lie in the brightest light, and nothing else is worn there.
    const high = below(0.35);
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
  if (!isSolid(found, clothes, width)) return undefined;
  // Collars and seams are easily taken for somebody's neck or for what is behind them.
  const own = sharesOf(canvasOf(cover, photo), small);
  const near = meansOf(Float32Array.from(found), width, height, Math.ceil(0.012 * width));
  const whole = found.map((value, dot) => {
    if (value || near[dot] === 0 || own[dot]! < 0.1 || beside[dot]! > 0.5) return value;
    return nearest(dot, cloth) < Math.min(alike / 2, 0.6 * nearest(dot, skin)) ? 255 : 0;
  });
  return finelyOn(photo, whole, width);
}

/** The edges that a garment has on the photo itself. */
function finelyOn(photo: Canvas, found: Uint8Array, width: number): Float32Array {
  const copy = copyOf(photo, fine);
  const edges = edged(copy, sharesOf(maskOf(found, width), copy));
  // What is half covered would keep a line of the old colour.
  return sharesOf(canvasOf(edges, copy), photo).map((share) => smooth(0.1, 0.8, share));
}

/** A dress is all that someone wears, where hands hide its skirt or the photo ends above it. */
function allWorn(
  small: Canvas,
  clothes: Float32Array,
  own: Float32Array,
  cheeks: readonly number[],
  trunk: readonly number[],
): Uint8Array | undefined {
  const { data, width } = pixelsOf(small);
  const worn = trunk.filter((dot) => clothes[dot]! > 0.5);
  if (worn.length < 5 || worn.length < 0.6 * trunk.length) return undefined;
  const isLike = (dots: readonly number[], dot: number) =>
    dots.some((colour) => isOfHue(colour, data[dot]!));
  const cloth = worn.map((dot) => data[dot]!);
  // In the sun skin is as bright as white cloth, but keeps its hue.
  const isSkin = (dot: number) => isLike(cheeks, dot) && !isLike(cloth, dot);
  // Even in the shade of a chin, white cloth has much less colour than skin.
  const pale = 0.47 * Math.max(...cheeks.map(strengthOf));
  const isSure = (dot: number) => clothes[dot]! > 0.5 && !isSkin(dot);
  const isPale = (dot: number) => own[dot]! > 0.5 && strengthOf(data[dot]!) < pale;
  const sure = [...clothes.keys()].filter(isSure);
  const found = flood(small, sure, (dot) => isSure(dot) || isPale(dot));
  return largeParts(found, width, 0.04, 0.002);
}

/** Covers shoes, and what bare arms before a body have around their wrists. */
function besidesClothes(photo: Canvas, body: Body, bareArms: readonly boolean[]): Canvas {
  const { ankles, shoulders, elbows, wrists, neck, metre } = body;
  const pen = blank(photo.width, photo.height);
  // Below the edge of a photo they are only guessed.
  if (ankles.every(([, , seen]) => seen > 0.7))
    pen.fillRect(0, Math.max(ankles[0][1], ankles[1][1]), photo.width, photo.height);
  pen.lineWidth = 0.1 * metre;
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

/** Whether most of what is worn there belongs to it. Black cloth in the dark comes in pieces. */
function isSolid(found: Uint8Array, clothes: Float32Array, width: number): boolean {
  const { left, right, top, foot } = frameOf(found, width, 0);
  let [own, all] = [0, 1];
  for (let y = top; y < foot; y++)
    for (let dot = y * width + left; dot < y * width + right; dot++) {
      if (clothes[dot]! > 0.5) all++;
      if (found[dot]) own++;
    }
  return own > 0.6 * all;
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

/** All over the trunk below the collar. */
const trunkOf = ({ shoulders, hips }: Body): Dot[] =>
  [0.25, 0.35, 0.45, 0.55, 0.65, 0.75, 0.85].flatMap((down) => {
    const [left, right] = [0, 1].map((side) => between(shoulders[side]!, hips[side]!, down));
    return [0.2, 0.35, 0.65, 0.8].map((across) => between(left!, right!, across));
  });

/** Hands, and what else is known to be bare. */
const bareOf = ({ elbows, wrists }: Body, known: readonly Dot[]): Dot[] => [
  ...known,
  ...([0, 1] as const)
    .filter((side) => wrists[side][2] > 0.7)
    .map((side) => between(elbows[side], wrists[side], 1.2)),
];

/** How much of a colour isn't white, from 0 to 1. */
function strengthOf(colour: number): number {
  const parts = partsOf(colour);
  return 1 - Math.min(...parts) / Math.max(1, ...parts);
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
