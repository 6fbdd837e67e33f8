import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { between, findBody } from "../photos/joints";
import { faceIn, marksOn } from "../photos/marks";
import { alphaOf, canvasOf, maskOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { type Face, sizeOf } from "../photos/sight";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "../photos/sorting";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { middleOf } from "../renderer/curves";
import { blank, copyOf } from "../renderer/paint";
import { differ, luma, pixelsOf } from "../renderer/pixels";
import { facesOn, seenFrom, skinOn } from "./faces";

/** Hair hides at most this part of a chest. */
const hanging = 0.3;
/** Hair is fair from this light on, and too much of it was missed if so great a part of the temples lacks it. */
const fair = 100,
  missed = 0.16;

/** On more dots than this hair is found no better, and small things look like faces. */
const enough = 1000;

/** How much of each dot is the hair of those on a photo, which has to show it. */
export function demandHair(photo: Canvas): Float32Array {
  const seen = copyOf(photo, enough);
  const faces = facesOn(seen);
  const outline = outlineOn(seen);
  const hair = outline && faces.map((face) => hairOf(seen, outline, face, faces));
  if (!hair?.every((found) => found !== undefined))
    throw new Impossible("照片里的头发分不清楚，请换一张头发露出较多、和衣服颜色不同的照片");
  const all = hair.reduce((one, other) => one.map((value, dot) => value || other[dot]!));
  // Its edge follows the colours.
  const fine = copyOf(photo, enough);
  return sharesOf(canvasOf(edged(fine, sharesOf(maskOf(all, outline!.width), fine)), fine), photo);
}

/** The hair of one of them, on the small copy that has their outline. */
function hairOf(
  photo: Canvas,
  outline: Canvas,
  face: Face,
  faces: readonly Face[],
): Uint8Array | undefined {
  const small = copyOf(photo, Math.max(outline.width, outline.height));
  const { data } = pixelsOf(small);
  const { known, zones } = guessHair(photo, outline, face, faces);
  const { forehead, hairline, above, beside, jaw, neck, chest, low, temples, hands } = zones;
  // A high forehead is no hair.
  const [bare, usual] = [thinned(data, forehead), thinned(data, above)];
  const isBare = (dot: number) =>
    usual.length > 0 && leastApart(data[dot]!, bare) < leastApart(data[dot]!, usual);
  for (const dot of hairline) if (isBare(dot)) known[dot] = outside;
  for (const dot of above) known[dot] = inside;
  const roots = [...hairline, ...above].filter((dot) => known[dot] === inside);
  if (roots.length === 0) return undefined;
  const cover = sortDots(small, known);
  // Long hair goes on over shoulders and clothes. Short hair ends there, whatever is worn below it.
  const isHairLike = likeHair(data, roots, forehead);
  const isLong = neck.filter((dot) => known[dot] && isHairLike(dot, 30)).length > 0.2 * neck.length;
  // Beside a cheek it lies in the shade.
  for (const dot of isLong ? jaw : []) if (known[dot] && isHairLike(dot, 30)) cover[dot] = 255;
  for (const dot of low)
    if (!isLong) cover[dot] = 0;
    else if (known[dot] && isHairLike(dot, 60)) cover[dot] = 255;
  // A hand or the face itself can part the hair on one side from the top of the head.
  const hair = flood(
    small,
    [...roots, ...beside, ...(isLong ? jaw : [])],
    // Strands part it, and shine.
    (dot, before) => cover[dot] === 255 || (isLong && cover[before] === 255 && known[dot]! > 0),
  );
  // Fingers in hair are told by their colour.
  const isSkinLike = likeHair(data, forehead, roots);
  for (const dot of hands) if (isSkinLike(dot, 150)) hair[dot] = 0;
  // Hardly any hair hangs all over chest and shoulders: what is worn has its colour.
  const isClothed = chest.filter((dot) => hair[dot]).length > hanging * chest.length;
  // Of fair curls before a light only a part is found; beside short hair there is skin.
  const isFair = middleOf(roots.map((dot) => luma(data[dot]!))) > fair;
  // Dark hair before a dark ground is known by its colour, and fair hair isn't.
  const lost = temples.filter(
    (dot) => known[dot] && !hair[dot] && (isFair ? !isBare(dot) : isHairLike(dot, 60)),
  );
  const isLost =
    lost.length > missed * temples.length || (!isLong && goesOn(data, hair, outline) > missed);
  // Fair hair and skin have the same colours: on a neck nobody tells them apart.
  const locks = low.filter((dot) => hair[dot]);
  const isBareToo =
    isFair && locks.filter((dot) => isSkinLike(dot, 150)).length > 0.1 * locks.length;
  return isClothed || isLost || isBareToo ? undefined : hair;
}

/** How much of the edge of found hair has more of its colour beyond it, which belongs to somebody as well. */
function goesOn(data: Uint32Array, hair: Uint8Array, outline: Canvas): number {
  const own = alphaOf(outline.getContext("2d"));
  const beyond = [4 * outline.width, 4, -4].flatMap((step) =>
    [...hair.keys()]
      .filter((dot) => hair[dot] && hair[dot + step] === 0)
      .map((dot) => own[dot + step]! > 128 && differ(data[dot]!, data[dot + step]!) < 45),
  );
  return beyond.filter(Boolean).length / beyond.length;
}

/** What is known of each dot by its place, and the dots of some places that tell more by their colours. */
function guessHair(photo: Canvas, outline: Canvas, face: Face, faces: readonly Face[]) {
  const isSkin = skinOn(photo, [face], true);
  const size = photo.width / outline.width;
  const arms = raisedArms(photo, face, outline),
    reach = raisedArms(photo, face, outline, true);
  const marks = marksOn(photo, face);
  const inner = faceIn(marks, outline, 1 / size);
  const [chinX, chinY] = marks.heights[3]!;
  const zones: Record<Zone | "jaw" | "neck" | "low" | "temples" | "hands", number[]> = {
    forehead: [],
    hairline: [],
    above: [],
    beside: [],
    jaw: [],
    neck: [],
    chest: [],
    low: [],
    temples: [],
    hands: [],
  };
  const known = alphaOf(outline.getContext("2d")).map((cover, dot) => {
    const x = Math.floor((dot % outline.width) * size),
      y = Math.floor(Math.floor(dot / outline.width) * size);
    const { aside, below, far } = seenFrom(face, x, y);
    if (aside > 1 && aside < 1.5 && below > 0.9 && below < 1.4) zones.neck.push(dot);
    if (aside > 1.15 && aside < 1.5 && below > -0.8 && below < 0) zones.temples.push(dot);
    const isOthers = faces.some((other) => seenFrom(other, x, y).far < far);
    if (cover < 128 || arms[dot] || isOthers) return outside;
    if (reach[dot]) zones.hands.push(dot);
    const skin = isSkin(y * photo.width + x);
    const zone = zoneAt(aside, below, skin);
    if (zone) zones[zone].push(dot);
    if (below > 0.8) zones.low.push(dot);
    if (aside > 0.6 && aside < 1.5 && below > 0.1 && below < 2.2) zones.jaw.push(dot);
    // Beards and throats lie below a chin.
    const isBelow =
      Math.abs(x - chinX) < 0.3 * sizeOf(face) && y > chinY && y < chinY + sizeOf(face);
    return (inner[dot] && roundOf(aside, below) < 0.8) || isBelow
      ? outside
      : hairAt(aside, below, skin);
  });
  return { known, zones };
}

type Zone = "forehead" | "hairline" | "above" | "beside" | "chest";

function zoneAt(aside: number, below: number, skin: number): Zone | undefined {
  const round = roundOf(aside, below);
  if (aside < 0.5 && below < -0.4 && round < 1) return skin > 0.5 ? "forehead" : undefined;
  if (isHairline(aside, below)) return "hairline";
  if (aside < 0.9 && below < -0.3 && round > 1.5) return "above";
  if (aside < 2 && below < 1.6 && round > 1.12) return "beside";
  // An open jacket shows a shirt in the middle.
  const isWorn = skin < 0.5 && (aside < 0.5 || (aside > 2.2 && aside < 3));
  return isWorn && below > 3 && below < 7 ? "chest" : undefined;
}

/** Some colours of many dots, from all over them. */
const thinned = (data: Uint32Array, dots: readonly number[]) =>
  dots.filter((_, at) => at % Math.ceil(dots.length / 100) === 0).map((dot) => data[dot]!);

const leastApart = (colour: number, others: readonly number[]) =>
  Math.min(...others.map((other) => differ(other, colour)));

/** Covers arms that are held to a head: in the shade of hair they have its colour. Or all that their hands may reach. */
function raisedArms(photo: Canvas, face: Face, small: Canvas, isReach = false): Uint8Array {
  const pen = blank(small.width, small.height);
  pen.scale(small.width / photo.width, small.height / photo.height);
  pen.lineCap = pen.lineJoin = "round";
  const body = findBody(photo, face);
  if (!body) return alphaOf(pen);
  const { shoulders, elbows, wrists, metre } = body;
  pen.lineWidth = (isReach ? 0.3 : 0.1) * metre;
  for (const side of [0, 1] as const) {
    // Hidden ones are only guessed.
    if (wrists[side][2] < 0.85 || wrists[side][1] > shoulders[side][1]) continue;
    pen.beginPath();
    const end = between(elbows[side], wrists[side], isReach ? 1.7 : 1.3);
    for (const [x, y] of [elbows[side], wrists[side], end]) pen.lineTo(x, y);
    pen.stroke();
  }
  return alphaOf(pen);
}

/** Tells which dots have a colour of the hair above, and surely not of the skin. */
function likeHair(data: Uint32Array, roots: readonly number[], skin: readonly number[]) {
  const colours = thinned(data, roots);
  // What is in shade has the colour of any dark cloth.
  const dark = 0.35 * middleOf(colours.map(luma));
  const usual = colours.filter((colour) => luma(colour) > dark),
    bare = thinned(data, skin);
  return (dot: number, most: number) => {
    const apart = leastApart(data[dot]!, usual);
    return apart < 30 || (apart < most && apart < 0.4 * leastApart(data[dot]!, bare));
  };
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
  if (round < 0.6 || aside > 3 || below > 8) return outside;
  if (skin > 0.5) return below > 1 ? outside : ratherOutside;
  if (round < 0.95 || (aside < 1 && below > 1 && below < 3.4)) return ratherOutside;
  if (isHairline(aside, below)) return inside;
  return below < 1.2 && round < 2 ? ratherInside : ratherOutside;
}
