import type { Canvas } from "@napi-rs/canvas";
import type { Body } from "../figures/body";
import { shoe } from "../figures/limbs";
import { type Colour, css, scale, tone } from "../renderer/colour";
import { steps } from "../renderer/curves";
import { blank, boxes, fall, oval, type Pen, spot, sweep } from "../renderer/paint";
import { form, type Part } from "../renderer/sculpt";
import { drawDressed, figureOf, type Model } from "./figure";
import { levelOn, waist } from "./hanging";
import { layers, type Outfit } from "./outfit";
import type { Piece } from "./piece";

/** Painted linen, and the wood that closes the neck. */
const linen: Colour = [0.74, 0.72, 0.68],
  wood: Colour = [0.42, 0.25, 0.13];

/** Where the neck ends, in halves of a head below the middle of one. */
const NECK = 0.72;

/** Clothes from a photo on a mannequin as tall and as broad as a model, from near and before an even wall. */
export function drawOnMannequin(model: Model, worn: Outfit): Canvas {
  const { width, height } = model;
  const figure = figureOf(model);
  const { body, person } = figure;
  const pieces = layers(worn);
  const { top, foot, wide } = frameOf(body, pieces);
  const zoom = Math.min(height / (foot - top), width / wide);
  const y = (height - (foot - top) * zoom) / 2 - top * zoom;
  const camera = { zoom, x: width / 2, y, distance: 40 };
  const shown = { ...figure, camera, person: { ...person, skin: linen, worn: () => {} } };
  const pen = blank(width, height);
  const wall = fall(pen, 0, height, tone(0.9, 0.004, 80), tone(0.83, 0.005, 80));
  boxes(pen, wall)`0 0 ${width} ${height}`;
  const floor = y + body.build.soleY * zoom;
  spot(pen, width / 2, floor, 1.9 * zoom, 0.3 * zoom, [0.1, 0.09, 0.08], 0.5);
  const end = y + NECK * zoom;
  pen.save();
  pen.rect(0, end, width, height - end);
  pen.clip();
  pen.drawImage(drawDressed(shown, pieces, feetOf(body)), 0, 0);
  pen.restore();
  const [x] = body.trunk([0, NECK, 0]);
  closeNeck(pen, width / 2 + x * zoom, end, 1.06 * body.skin(Math.PI / 2, NECK)[0] * zoom);
  return pen.canvas;
}

/** What is to be seen: the clothes and a little around them, in the measure of the body. */
function frameOf(body: Body, pieces: readonly Piece[]) {
  const levelAt = levelOn(body);
  const isUpper = ({ kind }: Piece) => kind === "top" || kind === "dress";
  const ends = pieces.map((piece) => (isUpper(piece) ? 0 : waist) + piece.long);
  const halves = pieces.flatMap(({ half, long }) => steps(0, long, 10).map(half));
  const centimetre = body.build.shoulderX / 19;
  return {
    top: pieces.some(isUpper) ? NECK - 0.6 : levelAt(waist - 16),
    foot: Math.min(body.build.soleY + 0.4, levelAt(Math.max(...ends)) + 1.1),
    wide: Math.max(4.7, 2.5 * Math.max(...halves) * centimetre),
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
