import type { Canvas } from "@napi-rs/canvas";
import { type Body, createBody, type Pose } from "../figures/body";
import { shoe } from "../figures/limbs";
import { buildOf, isChild } from "../figures/person";
import { type Colour, css, hex, scale } from "../renderer/colour";
import { steps } from "../renderer/curves";
import { blank, boxes, fall, oval, type Pen, spot, sweep } from "../renderer/paint";
import { form, type Part } from "../renderer/sculpt";
import type { Vec } from "../renderer/space";
import { drawDressed, type Figure, figureOf, type Model } from "./figure";
import { levelOn, waist } from "./hanging";
import { layers, type Outfit, wornBy } from "./outfit";
import type { Piece } from "./piece";

/** Painted linen, and the wood that closes the neck. */
const linen: Colour = [0.74, 0.72, 0.68],
  wood: Colour = [0.42, 0.25, 0.13];

/** So far below the neck hands hang, and where they are beside a wide skirt. */
const hand = 72;
const aside: Pose["hands"] = [
  [0.34, 0.89, 0.1],
  [0.34, 0.89, 0.1],
];

const lampAt: Vec = [-0.3, -0.3, 0.9];

const walls = ["#dcdbd7", "#d5dbe0", "#e4dcd2", "#d8ddd3", "#e3d8d6"].map((wall) => hex(wall));

/** Where the neck ends, in halves of a head below the middle of one. */
const NECK = 0.72;

/**
 * A mannequin as tall and as broad as someone, in their clothes, before an even wall: all of it, or from near only what
 * it is given to wear.
 */
export function drawMannequin(model: Model, worn: Outfit = {}, isNear = false): Canvas {
  const { width, height, seed, text } = model;
  const someone = figureOf({ ...model, place: "影棚" });
  const pieces = layers(wornBy(someone.person, text, worn));
  const figure = formOf(someone, pieces);
  const { body } = figure;
  const { top, foot, wide } = frameOf(body, isNear ? layers(worn) : []);
  const zoom = Math.min(height / (foot - top), width / wide);
  const y = (height - (foot - top) * zoom) / 2 - top * zoom;
  const camera = { zoom, x: width / 2, y, distance: 40 };
  const pen = blank(width, height);
  const wall = walls[seed % walls.length]!;
  boxes(pen, fall(pen, 0, height, scale(wall, 1.08), scale(wall, 0.86)))`0 0 ${width} ${height}`;
  const floor = y + body.build.soleY * zoom;
  spot(pen, width / 2, floor, 1.9 * zoom, 0.3 * zoom, [0.1, 0.09, 0.08], 0.5);
  const end = y + NECK * zoom;
  pen.save();
  pen.rect(0, end, width, height - end);
  pen.clip();
  pen.drawImage(drawDressed({ ...figure, camera }, pieces, feetOf(body)), 0, 0);
  pen.restore();
  const [x] = body.trunk([0, NECK, 0]);
  closeNeck(pen, width / 2 + x * zoom, end, 1.06 * body.skin(Math.PI / 2, NECK)[0] * zoom);
  return pen.canvas;
}

/** Without its large head a child is built as one of fourteen years. */
function formOf(figure: Figure, pieces: readonly Piece[]): Figure {
  const { mood } = figure;
  const isWide = pieces.some(({ kind, half }) => half(hand - (kind === "skirt" ? waist : 0)) > 27);
  const pose = isWide ? { ...figure.pose, hands: aside } : figure.pose;
  const person = {
    ...figure.person,
    ...(isChild(figure.person.age) && { years: 14 }),
    skin: linen,
    worn: () => {},
  };
  const { light } = mood;
  // A large lamp beside the camera: the shadows of hands lie behind them.
  const lamp = { key: lampAt, keyColour: scale(light.keyColour, 0.8) };
  return {
    ...figure,
    person,
    pose,
    body: createBody(buildOf(person), pose),
    mood: { ...mood, light: { ...light, ...lamp } },
  };
}

/** What is to be seen: new clothes and a little around them, or all of it, in the measure of the body. */
function frameOf(body: Body, pieces: readonly Piece[]) {
  const levelAt = levelOn(body);
  const isUpper = ({ kind }: Piece) => kind === "top" || kind === "dress";
  const ends = pieces.map((piece) => (isUpper(piece) ? 0 : waist) + piece.long);
  const halves = pieces.flatMap(({ half, long }) => steps(0, long, 10).map(half));
  const centimetre = body.build.shoulderX / 19;
  const isWhole = pieces.length === 0;
  return {
    top: isWhole || pieces.some(isUpper) ? NECK - 0.6 : levelAt(waist - 16),
    foot: Math.min(
      body.build.soleY + 0.4,
      isWhole ? Number.POSITIVE_INFINITY : levelAt(Math.max(...ends)) + 1.1,
    ),
    wide: Math.max(4.7, ...halves.map((half) => 2.5 * half * centimetre)),
  };
}

const feetOf = ({ legs }: Body): Part[] =>
  legs.map((limb, side) =>
    form(shoe(limb, side === 0 ? -1 : 1, 0.05, 0.9, 0.92), { colour: linen, soft: 0.5 }),
  );

/** A low lid of wood. */
function closeNeck(pen: Pen, x: number, y: number, half: number) {
  const tones = [0.45, 1.1, 1.5, 0.9, 0.4].map((part) => css(scale(wood, part)));
  pen.fillStyle = sweep(pen, x - half, x + half, ...tones);
  oval(pen, x, y, half, 0.3 * half);
  pen.fillStyle = css(scale(wood, 1.6));
  oval(pen, x, y - 0.1 * half, 0.96 * half, 0.24 * half);
}
