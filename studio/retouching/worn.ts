import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, maskOf } from "../photos/mask";
import { cutAlong } from "../photos/matte";
import { type Face, sizeOf } from "../photos/sight";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "../photos/sorting";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import type { Colour } from "../renderer/colour";
import { middleOf } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { differ, luma, partsOf, pixelsOf } from "../renderer/pixels";
import { facesOn, skinOn } from "./faces";

/** Parts of someone that can have another colour. */
export type Worn = "hair" | "clothes";

const unseen = {
  hair: "照片里没有看清头发，请换一张头发露出较多的照片",
  clothes: "照片里没有看清衣服，请换一张上半身完整的照片",
} satisfies Record<Worn, string>;

/** The hair or the clothes of all on a photo, which has to show them. */
export function demandPart(photo: Canvas, worn: Worn): Float32Array {
  const part = partOf(photo, worn, facesOn(photo));
  if (!part) throw new Impossible(unseen[worn]);
  return part;
}

/** How much of each dot belongs to the hair or the clothes of those with these faces, if they can be seen. */
export function partOf(
  photo: Canvas,
  worn: Worn,
  faces: readonly Face[],
  outline = outlineOn(photo),
): Float32Array | undefined {
  if (!outline) return undefined;
  const small = copyOf(photo, Math.max(outline.width, outline.height));
  const someone = alphaOf(outline.getContext("2d"));
  const isSkin = skinOn(photo, faces, true);
  const size = photo.width / small.width;
  const onPhoto = (dot: number) =>
    Math.floor(Math.floor(dot / small.width) * size) * photo.width +
    Math.floor((dot % small.width) * size);
  const known = someone.map((cover, dot) => {
    if (cover < 128) return outside;
    const x = (dot % small.width) * size,
      y = Math.floor(dot / small.width) * size;
    const places = faces.map((face) => seenFrom(face, x, y));
    const { aside, below } = places.reduce((one, other) => (other.far < one.far ? other : one));
    const skin = isSkin(onPhoto(dot));
    return worn === "hair" ? hairAt(aside, below, skin) : clothesAt(aside, below, skin);
  });
  if (!known.includes(inside)) return undefined;
  const roots = Array.from(known.keys()).filter((dot) => known[dot] === inside);
  const cover = sortDots(small, known);
  if (worn === "hair") fallDown(small, known, cover, roots);
  else {
    const { data } = pixelsOf(small);
    const hair = partOf(photo, "hair", faces, outline);
    const isHair = (dot: number) => hair !== undefined && hair[onPhoto(dot)]! > 0.5;
    // Long hair that hides a chest would get the colour of the clothes.
    const hidden = roots.filter(isHair).length;
    if (hidden > 0.3 * roots.length) return undefined;
    const usual = roots.filter((_, at) => at % 40 === 0).map((dot) => data[dot]!);
    for (const dot of cover.keys())
      if (cover[dot] && (isHair(dot) || !usual.some((one) => isOneCloth(one, data[dot]!))))
        cover[dot] = 0;
  }
  return edged(
    photo,
    small,
    flood(small, roots, (dot) => cover[dot] === 255),
  );
}

/** Long hair goes on over shoulders and clothes, as far as it has the colours that it has above. */
function fallDown(small: Canvas, known: Uint8Array, cover: Uint8Array, roots: readonly number[]) {
  const { data } = pixelsOf(small);
  const colours = roots.filter((_, at) => at % 40 === 0).map((dot) => data[dot]!);
  // What is in shade has the colour of any dark cloth.
  const dark = 0.35 * middleOf(colours.map(luma));
  const usual = colours.filter((colour) => luma(colour) > dark);
  for (const [dot, part] of known.entries())
    if (part !== outside && usual.some((one) => differ(one, data[dot]!) < 30)) cover[dot] = 255;
}

/** Folds of one cloth differ in their light more than in their colour. */
function isOneCloth(one: number, other: number): boolean {
  const [first, second] = [one, other].map((dot) => {
    const [red, green, blue] = partsOf(dot);
    const light = red + green + blue + 40;
    return [red / light, green / light, light / 3] as const;
  }) as [Colour, Colour];
  const apart = Math.hypot(first[0] - second[0], first[1] - second[1]);
  return 500 * apart + 0.25 * Math.abs(first[2] - second[2]) < 45;
}

/** Where a place is from a face: aside of its eyes and below them, by the way from eyes to mouth. */
function seenFrom(face: Face, x: number, y: number) {
  const { eyes, mouth } = face;
  const long = sizeOf(face) ** 2;
  const [across, down] = [mouth[0] - eyes[0], mouth[1] - eyes[1]];
  const aside = Math.abs((x - eyes[0]) * down - (y - eyes[1]) * across) / long,
    below = ((x - eyes[0]) * across + (y - eyes[1]) * down) / long;
  return { aside, below, far: Math.hypot(aside, below) };
}

/** A face is an oval; hair begins around its upper half and may fall far down beside it. */
function hairAt(aside: number, below: number, skin: number): number {
  const round = Math.hypot(aside / 1.05, (below - 0.45) / 1.3);
  const isNeck = aside < 1 && below > 1 && below < 3.4;
  if (round < 0.95 || isNeck || aside > 3 || below > 8) return outside;
  if (skin > 0.5) return below > 1 ? outside : ratherOutside;
  if (round > 1.12 && round < 1.4 && below < -0.3) return inside;
  return below < 1.2 && round < 2 ? ratherInside : ratherOutside;
}

function clothesAt(aside: number, below: number, skin: number): number {
  // Shoulders are higher than the end of a neck.
  if (below < (aside > 1.1 ? 1.3 : 1.7) || aside > 9) return outside;
  if (skin > 0.6) return skin > 0.8 ? outside : ratherOutside;
  return aside < 1.3 && below > 2.9 && below < 5 && skin < 0.15 ? inside : ratherInside;
}

/** The same for each dot of the photo itself; its edge follows the colours. */
function edged(photo: Canvas, small: Canvas, found: Uint8Array): Float32Array {
  const { width, height } = photo;
  const mask = maskOf(found, small.width);
  const scaled = (picture: Canvas, wide: number, high: number) => {
    const pen = createCanvas(wide, high).getContext("2d");
    pen.imageSmoothingQuality = "high";
    pen.drawImage(picture, 0, 0, wide, high);
    return Float32Array.from(alphaOf(pen), (cover) => cover / 255);
  };
  const fine = copyOf(photo, 1000);
  return scaled(cutAlong(fine, scaled(mask, fine.width, fine.height)), width, height);
}
