import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { hairOn } from "../photos/hair";
import { marksOn } from "../photos/marks";
import { canvasOf, masked, sharesOf } from "../photos/mask";
import type { Face } from "../photos/sight";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { scale } from "../renderer/colour";
import { copyOf, type Dot } from "../renderer/paint";
import { differ, dotOf, luma, partsOf, pixelsOf } from "../renderer/pixels";
import { facesOn, placeOn, seenFrom } from "./faces";

/** On more dots than `enough` hair is found no better, and a `few` tell its colours. */
const enough = 1000,
  few = 420;

/** A dot is skin if it is so much nearer to the colours of a face than to those above it. In doubt both are tried. */
const doubts = [0.6, 1.1];
/** Hair is surely found if so much of it is the same both times. */
const sure = 0.82;
/** It covers at most this part of what is seen beside a chest. */
const hanging = 0.5;

/** How much of each dot is the hair of those on a photo, which has to show it. */
export function demandHair(photo: Canvas): Float32Array {
  const seen = copyOf(photo, enough);
  const faces = facesOn(seen);
  const figure = subjectOn(seen);
  const hair = figure && faces.map((face) => hairOf(seen, figure, face, faces));
  if (!hair?.every((found) => found !== undefined))
    throw new Impossible("照片里的头发分不清楚，请换一张头发露出较多、和皮肤、衣服颜色不同的照片");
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
  const frame = { left: 0, top: 0, right: width, foot: height };
  const near = { canvas: seen, face, marks: marksOn(seen, face), frame, size: 1 };
  const alone = withoutSkin(figure, face, faces);
  const [hair, less] = doubts.map((doubt) => fromCrown(hairOn(near, alone(doubt)), seen, face)) as [
    Float32Array,
    Float32Array,
  ];
  return isAlike(hair, less) && !isJacket(hair, figure, face) ? hair : undefined;
}

function isAlike(one: Float32Array, other: Float32Array): boolean {
  let [same, all] = [0, 0];
  for (const [dot, share] of one.entries()) {
    same += Math.min(share, other[dot]!);
    all += Math.max(share, other[dot]!);
  }
  return same > sure * all;
}

/** Hardly any hair hangs down beside a chest: what is worn there has its colour. */
function isJacket(hair: Float32Array, figure: Canvas, face: Face): boolean {
  const own = sharesOf(figure, figure);
  const chest = [...hair.keys()].filter((dot) => {
    const [x, y] = [dot % figure.width, Math.floor(dot / figure.width)];
    const { aside, below } = seenFrom(face, x, y);
    return own[dot]! > 0.5 && below > 3 && below < 7 && aside > 2.2 && aside < 3;
  });
  return chest.filter((dot) => hair[dot]! > 0.5).length > hanging * chest.length;
}

/** Without what lies apart from the hair above a face: shoulders may have its colour. */
function fromCrown(hair: Float32Array, seen: Canvas, face: Face): Float32Array {
  const top = aboveFace.map(([aside, below]) => placeOn(face, aside, below));
  const crown = top.map(([x, y]) => Math.round(y) * seen.width + Math.round(x));
  const own = flood(seen, crown, (dot) => hair[dot]! > 0);
  return hair.map((share, dot) => (own[dot] ? share : 0));
}

/** Leaves of a figure what belongs to one face and has the colour of its hair rather than that of its skin. */
function withoutSkin(figure: Canvas, face: Face, faces: readonly Face[]) {
  const small = copyOf(figure, few);
  const { data, width } = pixelsOf(small);
  const own = sharesOf(figure, small);
  const size = figure.width / width;
  const coloursAt = (places: readonly Dot[]) =>
    places
      .map(([aside, below]) => placeOn(face, aside, below))
      .map(([x, y]) => Math.round(y / size) * width + Math.round(x / size))
      .filter((dot) => own[dot]! > 0.9)
      .map((dot) => data[dot]!);
  const [bright, above] = [coloursAt(onFace), coloursAt(aboveFace)];
  // A lamp behind somebody has a colour that few of these places show.
  const isUsual = (colour: number) =>
    above.filter((other) => differ(other, colour) < alike).length > 0.2 * above.length;
  const crown = above.filter(isUsual);
  const skin = [...bright, ...coloursAt(onNeck).filter((colour) => isInShade(colour, bright))];
  return (doubt: number) => {
    const cover = own.map((share, dot) => {
      const [x, y] = [(dot % width) * size, Math.floor(dot / width) * size];
      const { far } = seenFrom(face, x, y);
      const isOthers = faces.some((other) => seenFrom(other, x, y).far < far);
      const isSkin = leastApart(data[dot]!, skin) < doubt * leastApart(data[dot]!, crown);
      return isOthers || isSkin ? 0 : share;
    });
    return masked(figure, canvasOf(cover, small));
  };
}

/** Whether a colour may be that of the same skin below a chin: a collar has another tint, or hardly any light. */
function isInShade(colour: number, skin: readonly number[]): boolean {
  return skin.some((own) => {
    const light = luma(colour) / luma(own);
    return light > 0.4 && light < 1.2 && differ(dotOf(scale(partsOf(own), light)), colour) < 40;
  });
}

/** Colours of the same hair are nearer to each other. */
const alike = 150;

const leastApart = (colour: number, others: readonly number[]) =>
  Math.min(...others.map((other) => differ(other, colour)));

const grid = (columns: readonly number[], rows: readonly number[]) =>
  rows.flatMap((row) => columns.map((column): Dot => [column, row]));

/** Places that show skin, in the measure of a face, and places in three arcs above it. */
const onFace = [
  ...grid([-0.7, -0.55, -0.4, 0.4, 0.55, 0.7], [0.4, 0.55, 0.7, 0.85]),
  ...grid([-0.3, 0, 0.3], [-0.4]),
  ...grid([0], [0.2, 0.3, 0.5, 1.4]),
];
const onNeck = grid([-0.5, -0.25, 0, 0.25, 0.5], [1.8, 2.1]);
const aboveFace = [1.5, 1.65, 1.8].flatMap((far) =>
  Array.from({ length: 20 }, (_, at): Dot => {
    const turn = Math.PI * (0.1 + (0.8 * at) / 19);
    return [1.05 * far * Math.cos(turn), 0.45 - 1.15 * far * Math.sin(turn)];
  }),
);
