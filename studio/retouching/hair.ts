import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { between, findBody } from "../photos/joints";
import { alphaOf, maskOf } from "../photos/mask";
import { cutAlong } from "../photos/matte";
import { type Face, sizeOf } from "../photos/sight";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "../photos/sorting";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { middleOf } from "../renderer/curves";
import { blank, copyOf } from "../renderer/paint";
import { differ, luma, pixelsOf } from "../renderer/pixels";
import { facesOn, skinOn } from "./faces";

/** How much of each dot is the hair of those on a photo, which has to show it. */
export function demandHair(photo: Canvas): Float32Array {
  const hair = hairOn(photo, facesOn(photo));
  if (!hair) throw new Impossible("照片里没有看清头发，请换一张头发露出较多的照片");
  return hair;
}

function hairOn(photo: Canvas, faces: readonly Face[]): Float32Array | undefined {
  const outline = outlineOn(photo);
  if (!outline) return undefined;
  const small = copyOf(photo, Math.max(outline.width, outline.height));
  const someone = alphaOf(outline.getContext("2d"));
  const isSkin = skinOn(photo, faces, true);
  const size = photo.width / small.width;
  const arms = raisedArms(photo, faces, small);
  const beside = new Uint8Array(someone.length);
  const { data } = pixelsOf(small);
  const hairline = { bare: 0, lights: [] as number[], above: [] as number[] };
  const known = someone.map((cover, dot) => {
    if (cover < 128 || arms[dot]) return outside;
    const x = Math.floor((dot % small.width) * size),
      y = Math.floor(Math.floor(dot / small.width) * size);
    const places = faces.map((face) => seenFrom(face, x, y));
    const { aside, below } = places.reduce((one, other) => (other.far < one.far ? other : one));
    beside[dot] = below < 2 && aside < 2 && roundOf(aside, below) > 1.12 ? 1 : 0;
    const skin = isSkin(y * photo.width + x);
    if (isHairline(aside, below)) {
      hairline.lights.push(luma(data[dot]!));
      if (skin > 0.5) hairline.bare++;
    } else if (aside < 0.9 && below < -0.3 && roundOf(aside, below) > 1.5)
      hairline.above.push(luma(data[dot]!));
    return hairAt(aside, below, skin);
  });
  if (!known.includes(inside)) return undefined;
  // A high forehead, lighter than what is above it, would be taken for hair. Of fair hair only a part would be found.
  const { bare, lights, above } = hairline;
  const isBare = bare > 0.5 * lights.length;
  if (isBare || (above.length > 0 && middleOf(lights) > middleOf(above) + 28)) return undefined;
  const dots = Array.from(known.keys());
  const roots = dots.filter((dot) => known[dot] === inside);
  const cover = sortDots(small, known);
  fallDown(small, known, cover, roots);
  // A hand or the face itself can part the hair on one side from the top of the head.
  const starts = dots.filter((dot) => known[dot] === inside || beside[dot]);
  return edged(
    photo,
    small,
    flood(small, starts, (dot) => cover[dot] === 255),
  );
}

/** Covers arms that are held to a head: in the shade of hair they have its colour. */
function raisedArms(photo: Canvas, faces: readonly Face[], small: Canvas): Uint8Array {
  const pen = blank(small.width, small.height);
  pen.scale(small.width / photo.width, small.height / photo.height);
  pen.lineCap = pen.lineJoin = "round";
  for (const body of faces.flatMap((face) => findBody(photo, face) ?? [])) {
    const { shoulders, elbows, wrists, metre } = body;
    pen.lineWidth = 0.1 * metre;
    for (const side of [0, 1] as const) {
      if (wrists[side][1] > shoulders[side][1]) continue;
      pen.beginPath();
      for (const [x, y] of [elbows[side], wrists[side], between(elbows[side], wrists[side], 1.3)])
        pen.lineTo(x, y);
      pen.stroke();
    }
  }
  return alphaOf(pen);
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

/** Where a place is from a face: aside of its eyes and below them, by the way from eyes to mouth. */
function seenFrom(face: Face, x: number, y: number) {
  const { eyes, mouth } = face;
  const long = sizeOf(face) ** 2;
  const [across, down] = [mouth[0] - eyes[0], mouth[1] - eyes[1]];
  const aside = Math.abs((x - eyes[0]) * down - (y - eyes[1]) * across) / long,
    below = ((x - eyes[0]) * across + (y - eyes[1]) * down) / long;
  return { aside, below, far: Math.hypot(aside, below) };
}

/** A face is an oval, and its edge is at about 1. */
const roundOf = (aside: number, below: number) => Math.hypot(aside / 1.05, (below - 0.45) / 1.3);

/** Where the hair of most people is, whatever they wear it like. */
function isHairline(aside: number, below: number): boolean {
  const round = roundOf(aside, below);
  return round > 1.12 && round < 1.4 && below < -0.3;
}

/** Hair begins around the upper half of a face and may fall far down beside it, and over its edge and the neck. */
function hairAt(aside: number, below: number, skin: number): number {
  const round = roundOf(aside, below);
  const isBeard = below > 0.9 && (round < 0.95 || (aside < 0.6 && below < 2.2));
  if (round < 0.78 || isBeard || aside > 3 || below > 8) return outside;
  if (skin > 0.5) return below > 1 ? outside : ratherOutside;
  if (round < 0.95 || (aside < 1 && below > 1 && below < 3.4)) return ratherOutside;
  if (isHairline(aside, below)) return inside;
  return below < 1.2 && round < 2 ? ratherInside : ratherOutside;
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
