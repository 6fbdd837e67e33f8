import type { Canvas } from "@napi-rs/canvas";
import { light } from "../photos/sitter";
import type { Mood } from "../picture/mood";
import { smooth } from "../renderer/curves";
import { blank, type Dot, type Pen, spot } from "../renderer/paint";
import { createBlinks } from "../talking/bearing";
import { fingersOf } from "./arms";
import { type Dancer, handAt, standsWhole } from "./dancers";
import { lay } from "./lay";
import { type Movement, movements } from "./movements";
import { createPuppet } from "./puppet";
import { type Bearing, plus, takeOver, way } from "./rig";
import { createSkin } from "./skin";

/** Where people are together, and its light. */
interface Place {
  back: Canvas;
  mood: Mood;
  /** What falls or flies behind them. */
  air?(pen: Pen, time: number): void;
}

interface Manner {
  movement?: Movement;
  /** The first holds the hand of the second, who stands on the right. */
  isHandInHand?: boolean;
}

/** All here is told in heads: from the eyes to the mouth it is one. Up to above the hair, and past both shoulders. */
const HAIR = 3.4,
  SHOULDERS = 6;

/** How far people are from each other: side by side, hand in hand, and in two rows; so far heads are above others. */
const BESIDE = 4.8,
  HANDS = 6,
  BETWEEN = 2.9,
  ABOVE = 2.5;

/** How much is to be seen of whom a photo cuts off below, and of whom a table hides, whose edge is uneven. */
const CUT = 0.95,
  HIDDEN = 0.64;

/** From a face down to where someone may end on a film. */
function depthOf(dancer: Dancer): number {
  const { photo, reach, face, size } = dancer;
  const foot = (reach.foot - face[1]) / size;
  if (standsWhole(dancer)) return Number.POSITIVE_INFINITY;
  return foot * (reach.foot > 0.97 * photo.height ? CUT : HIDDEN);
}

/** Below the feet of people who stand there whole. */
const GROUND = 1.6;

/** Where the faces of people are, with heads of one size; of all as much is seen as of whom a photo shows least. */
function lineUp(dancers: readonly Dancer[], { width, height }: Canvas, isHandInHand: boolean) {
  const depths = dancers.map(depthOf);
  const least = Math.min(...depths);
  const feet = dancers.map(({ reach, face, size }) => (reach.foot - face[1]) / size);
  const depth = Number.isFinite(least) ? least : Math.max(...feet) + GROUND;
  // On upright films every second one stands behind the others, if enough is seen of them.
  const isTight = dancers.length > 2 && height > width;
  const order = isTight ? inRows(depths) : dancers.map((_, at) => at);
  const step = isTight ? BETWEEN : isHandInHand ? HANDS : BESIDE;
  const places = dancers.map((_, index) => {
    const at = order.indexOf(index);
    const up = isTight && at % 2 === 1 ? Math.min(ABOVE, depths[index]! - depth) : 0;
    return { x: (at - (dancers.length - 1) / 2) * step, up };
  });
  const tall = depth + HAIR + Math.max(...places.map(({ up }) => up));
  // Arms that hang free need more room than shoulders.
  const sides = isHandInHand ? 1.6 * SHOULDERS : SHOULDERS;
  const unit = Math.min(width / ((dancers.length - 1) * step + sides), (0.93 * height) / tall);
  const isCut = Number.isFinite(least);
  return places.map(
    ({ x, up }, at): Seat => ({
      face: [
        width / 2 + x * unit,
        height - (standsWhole(dancers[at]!) && !isCut ? feet[at]! + GROUND : depth + up) * unit,
      ],
      unit,
      isBehind: up > 0,
    }),
  );
}

interface Seat {
  face: Dot;
  /** How large a head is there. */
  unit: number;
  isBehind: boolean;
}

/** Whoever is seen farthest down can stand behind the others: they take turns with those before them. */
function inRows(depths: readonly number[]): number[] {
  const far = depths.map((_, at) => at).sort((one, other) => depths[other]! - depths[one]!);
  const behind = far.slice(0, Math.floor(depths.length / 2)),
    before = depths.map((_, at) => at).filter((at) => !behind.includes(at));
  return before.flatMap((at, turn) => [at, ...behind.slice(turn, turn + 1)]);
}

/** They stand and look at the viewer: nobody dances. */
const calm = (bearing: Bearing): Bearing => ({
  ...bearing,
  shift: [0.35 * bearing.shift[0], 0.3 * bearing.shift[1]],
  chest: 0.5 * bearing.chest,
  turn: 0.5 * bearing.turn,
});

/** People from photos in one place, as they are at any second. */
export function createCompany(
  { back, mood, air }: Place,
  dancers: readonly Dancer[],
  { movement = movements.together, isHandInHand = false }: Manner = {},
): (time: number) => Canvas {
  const { width, height } = back;
  const seats = lineUp(dancers, back, isHandInHand);
  const ground = groundFor(back, seats, dancers.every(standsWhole));
  const members = dancers.map((dancer, at) => {
    const { face, unit } = seats[at]!;
    const zoom = unit / dancer.size;
    const place = (dot: Dot) => plus(face, way(dancer.face, dot), zoom);
    const hand = isHandInHand && handAt(dancer, at === 0 ? 1 : -1);
    // Arms that hang stay as they are.
    const still = { ...dancer, arms: [] };
    const fingers = hand && createSkin(still, [fingersOf(hand)]);
    return {
      ...seats[at]!,
      draw: createPuppet({ ...still, picture: light(dancer.picture, mood) }),
      // Whoever is led by the hand goes to where it is, and the other comes as near.
      placed: (apart: Dot) => (dot: Dot) => plus(place(dot), apart, at - 0.5),
      handIn: (bearing: Bearing) => fingers && place(fingers(bearing)[0]!),
      blinks: createBlinks(at + 3, 60),
      foot: standsWhole(dancer) && ([dancer.hips[0], dancer.reach.foot] as const),
    };
  });
  const order = [...members].sort((one, other) => Number(other.isBehind) - Number(one.isBehind));
  const pen = blank(width, height);
  return (time) => {
    const bearing = calm(takeOver(movement.pose((1.2 * time) % movement.beats)));
    const [one, other] = members.map(({ handIn }) => handIn(bearing));
    const apart: Dot = one && other ? way(other, one) : [0, 0];
    pen.drawImage(ground, 0, 0);
    air?.(pen, time);
    for (const { foot, unit, placed } of members) {
      if (!foot) continue;
      const [x, y] = placed(apart)(foot);
      spot(pen, x, y - 0.3 * unit, 3 * unit, 0.5 * unit, [0, 0, 0], 0.5);
    }
    for (const { draw, placed, blinks } of order)
      draw(pen.canvas, { bearing, shut: blinks(time % 60) }, placed(apart));
    return pen.canvas;
  };
}

/** Where painted places have their horizon, from the foot of the picture. */
const HORIZON = 0.3;

/** A place as it is seen from so near: the horizon is as high as the eyes, and out of focus. */
function groundFor(back: Canvas, seats: readonly Seat[], isWhole: boolean): Canvas {
  const { width, height } = back;
  const eyes = Math.max(...seats.map(({ face }) => 1 - face[1] / height));
  const size = isWhole ? 1.04 : 1.04 + 0.56 * smooth(HORIZON, 1.6 * HORIZON, eyes);
  const pen = blank(width, height);
  const filter = `blur(${((size - 1) * width) / 200}px)`;
  lay(pen, back, [width / 2, height], { size, by: [0, 0.01 * height], filter });
  return pen.canvas;
}
