import type { Canvas } from "@napi-rs/canvas";
import { warp } from "../../dancing/warp";
import { hairOn } from "../../photos/hair";
import { marksOn } from "../../photos/marks";
import { sharesOf } from "../../photos/mask";
import { meansOf } from "../../photos/means";
import { partsWhere } from "../../photos/parts";
import { outlineOn, subjectOn } from "../../photos/subject";
import { Impossible } from "../../refusal";
import type { Colour } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { luma, partsOf, pixelsOf } from "../../renderer/pixels";
import { openSkyOn, skyOn } from "../../retouching/sky";
import type { Features } from "../../talking/features";
import { onFace, onPhoto, type Place } from "../../talking/place";

/** Moves what stirs in a picture to where it is at a second. */
export type Stir = (picture: Canvas, time: number) => void;

/** Lets a picture flow: `move` tells how far what is at a place has gone at a second. */
const flowing =
  (move: (x: number, y: number, time: number) => Dot): Stir =>
  (picture, time) =>
    warp(picture, (x, y) => move(x, y, time));

const turned = ({ cos, sin, unit }: Place, across: number, down: number): Dot => [
  (across * cos - down * sin) * unit,
  (across * sin + down * cos) * unit,
];

/** How much belongs to something at each place of a picture, with soft edges. */
function softly(shares: Float32Array, { width, height }: Canvas, edge: number) {
  const soft = meansOf(shares, width, height, Math.ceil(edge));
  return (x: number, y: number) => soft[Math.min(height - 1, y) * width + Math.min(width - 1, x)]!;
}

/** What is smaller than this part of a picture isn't what the wish is about. */
const LEAST = 0.08;
const isSmall = (shares: Float32Array) =>
  shares.reduce((sum, share) => sum + share, 0) < LEAST * shares.length;

/** Wind goes through loose hair in waves: its ends fly, its roots stay, and what is beside it gives way. */
export function blowing(picture: Canvas, features?: Features): Stir {
  if (!features) throw new Impossible("没有看清正脸");
  const { place } = features;
  const coverAt = softly(looseHairOn(picture, place), picture, 0.5 * place.unit);
  return flowing((x, y, time) => {
    const cover = coverAt(x, y);
    if (cover < 0.02) return [0, 0];
    const [a, b] = onFace(place, [x, y]);
    const gust = 0.6 + 0.4 * Math.sin(0.9 * time);
    // Nothing comes in from beyond the sides of a photo.
    const free = smooth(0, 0.6 * place.unit, Math.min(x, picture.width - x));
    const far = 0.3 * cover * free * gust;
    const wave = Math.sin(2.1 * time - 0.9 * b + 0.5 * a) + 0.5 * Math.sin(3.7 * time - 1.7 * b);
    return turned(place, far * (wave + 0.5), 0.3 * far * Math.cos(2.6 * time - 2 * b));
  });
}

/** Long hair covers so much beside the cheeks, in the measure of the face. Dark clothes below short hair don't. */
const LONG = 0.45;

/** How loose the hair is that hangs around a face. */
function looseHairOn(picture: Canvas, place: Place): Float32Array {
  const figure = subjectOn(picture);
  if (!figure) throw new Impossible("没有看清人物");
  const face = { eyes: onPhoto(place, [0, -1]), mouth: onPhoto(place, [0, 0]) };
  const { width, height } = picture;
  const frame = { left: 0, right: width, top: 0, foot: height };
  const near = { canvas: picture, face, marks: marksOn(picture, face), frame, size: 1 };
  let long = 0;
  const hair = hairOn(near, figure).map((share, dot) => {
    const [a, b] = onFace(place, [dot % width, Math.floor(dot / width)]);
    if (Math.abs(b) < 0.5) long += share;
    // The face beside it stays as it is.
    return share * smooth(-1.3, 1.2, b) * smooth(1, 1.4, Math.hypot(a, (b + 0.5) / 1.4));
  });
  if (long < LONG * place.unit ** 2) throw new Impossible("没有看清披着的长发");
  const contrasts = contrastsOn(picture, Math.ceil(0.1 * place.unit));
  const strands = hair.map((share, dot) => share * smooth(0.03, 0.08, contrasts[dot]!));
  // What is thin is the edge of an arm, and what begins below a chin the shade beside it.
  const around = meansOf(strands, width, height, Math.ceil(0.3 * place.unit));
  const { names } = partsWhere(around, width, (share) => share > 0.25);
  const chin = Math.floor(onPhoto(place, [0, 1])[1]) * width;
  const own = new Set(names.subarray(0, Math.max(0, chin)));
  return strands.map((share, dot) =>
    own.has(names[dot]!) ? share * smooth(0.25, 0.55, around[dot]!) : 0,
  );
}

/** How much light and shade alternate around each dot: hair has strands, a shoulder of the same colour is smooth. */
function contrastsOn(picture: Canvas, reach: number): Float32Array {
  const { width, height } = picture;
  const lights = Float32Array.from(pixelsOf(picture).data, (dot) => 8 + luma(dot));
  const means = meansOf(lights, width, height, reach);
  const apart = lights.map((light, dot) => Math.abs(light / means[dot]! - 1));
  return meansOf(apart, width, height, 2 * reach);
}

/** Clouds drift; those at the rim of the sky stay behind. */
export function drifting(picture: Canvas, seconds: number): Stir {
  const { width } = picture;
  const sky = sharesOf(openSkyOn(picture), picture);
  if (isSmall(sky)) throw new Impossible("没有看清天空");
  const freeAt = softly(sky, picture, width / 24);
  return flowing((x, y, time) => [
    0.05 * width * smooth(0.5, 1, freeAt(x, y)) * (time / seconds - 0.5),
    0,
  ]);
}

/** Waves run towards whoever looks, larger the nearer they are; sand and people stay. */
export function rolling(picture: Canvas): Stir {
  const { width, height } = picture;
  const water = waterOn(picture);
  if (isSmall(water))
    throw new Impossible("没有看到海面、湖面这样的水面，瀑布等落下的水还动不起来");
  const horizon = Math.floor(water.findIndex((share) => share > 0) / width);
  const coverAt = softly(water, picture, width / 60);
  return flowing((x, y, time) => {
    const cover = coverAt(x, y);
    const near = (y - horizon) / (height - horizon);
    if (cover < 0.02 || near <= 0) return [0, 0];
    // Far waves look as close together as they look small.
    const phase = 26 * Math.sqrt(near) + 1.5 * Math.sin((5 * x) / width) - 2.4 * time;
    const far = cover * (0.003 + 0.016 * near) * height;
    return [0.5 * far * Math.cos(phase), far * Math.sin(phase)];
  });
}

/** What is blue, green or grey below the middle of a view, or foam on it; no skin, sand or sky is. */
function waterOn(picture: Canvas): Float32Array {
  const { width, height } = picture;
  const sky = sharesOf(skyOn(picture), picture);
  const rows = Array.from({ length: height }, (_, y) => y);
  const open = (y: number) =>
    sky.subarray(y * width, (y + 1) * width).filter((share) => share > 0.5).length > 0.5 * width;
  const horizon = Math.max(0.25 * height, rows.findLast((y) => y < 0.6 * height && open(y)) ?? 0);
  return groundOn(
    picture,
    ([red, green, blue], dot) => dot > horizon * width && blue > red + 6 && blue > green - 40,
  );
}

/** What has certain colours and belongs to nobody who is there. */
function groundOn(picture: Canvas, isIt: (colour: Colour, dot: number) => boolean): Float32Array {
  const { data } = pixelsOf(picture);
  const outline = outlineOn(picture);
  const taken = outline && sharesOf(outline, picture);
  return Float32Array.from(data, (colour, dot) =>
    isIt(partsOf(colour), dot) ? 1 - (taken?.[dot] ?? 0) : 0,
  );
}

/** Wind goes over leaves and grass; whoever stands before them stays. */
export function swaying(picture: Canvas): Stir {
  const { width, height } = picture;
  const green = groundOn(picture, ([red, green, blue]) => green > red && green > blue + 12);
  if (isSmall(green)) throw new Impossible("没有看清花草树木");
  const coverAt = softly(green, picture, width / 40);
  return flowing((x, y, time) => {
    const [a, b] = [x / width, y / height];
    const gust = 0.6 + 0.4 * Math.sin(1.1 * time - 3 * a);
    const far = 0.009 * width * coverAt(x, y) * gust;
    return [far * Math.sin(2.3 * time - 11 * a + 5 * b), 0.4 * far * Math.cos(2.9 * time - 13 * a)];
  });
}
