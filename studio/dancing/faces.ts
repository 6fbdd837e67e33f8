import type { Canvas } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import { smooth } from "../renderer/curves";
import type { Dot, Pen, Picture } from "../renderer/paint";
import { createBlinks } from "../talking/bearing";
import type { Mien } from "../talking/enliven";
import type { Shape } from "../talking/mouth";
import { onFace, onPhoto, type Place } from "../talking/place";
import type { Bearing } from "../talking/sway";
import type { Show } from "./dance";
import { lay } from "./lay";
import { bringToLife, type Size, sitting } from "./living";
import { lens, warp } from "./warp";

/** A part of a face that swells: so far aside of the mouth and below it, how far it reaches, and how strongly. */
export type Swell = readonly [aside: number, below: number, reach: number, strength: number];

/** How a face is at a second of a film; brows are lifted from 0 to 1. */
export type Play = (time: number) => Mien & { swells?: readonly Swell[]; brows?: Dot };

/** So large, compared to the film, lips can be read. */
const CLOSE = 0.15;

/** Whoever looks out of a picture sings or makes faces there; nothing if nobody does, or no lips are seen. */
export function animateFace(
  picture: Picture,
  size: Size,
  play: Play,
  sings: boolean,
): Show | undefined {
  const { canvas, features } = sitting(picture, size, CLOSE);
  if (!features || (sings && !features.lips)) return undefined;
  const live = bringToLife(canvas, features);
  const { place } = features;
  return (pen, time) => {
    const mien = play(time);
    const frame = live(mien);
    pull(frame, place, mien);
    follow(pen, frame, beatAt(time));
  };
}

/** Lifts brows, and lets parts of a face swell. */
function pull(frame: Canvas, place: Place, { swells = [], brows = [0, 0] }: ReturnType<Play>) {
  const moves = swells
    .filter(([, , , strength]) => strength !== 0)
    .map(([aside, below, reach, strength]) =>
      lens(onPhoto(place, [aside, below]), reach * place.unit, strength),
    );
  if (brows.some((far) => far !== 0)) moves.push(lifting(place, brows));
  warp(frame, ...moves);
}

/** How far the highest brow goes, in the measure of a face. */
const LIFT = 0.1;

/** Brows take the forehead along; the eyes below them stay. */
const lifting =
  (place: Place, [left, right]: Dot) =>
  (x: number, y: number): Dot => {
    const [aside, below] = onFace(place, [x, y]);
    const far =
      (left + (right - left) * smooth(-0.15, 0.15, aside)) * smooth(1.25, 0.85, Math.abs(aside));
    const up = -LIFT * place.unit * far * smooth(-1.12, -1.38, below) * smooth(-2.2, -1.55, below);
    return [-up * place.sin, up * place.cos];
  };

/** The camera leans and nods along, and shows nearly all of the photo. */
function follow(pen: Pen, frame: Canvas, beat: number) {
  const { width, height } = frame;
  const size = 1.03 + 0.01 * Math.cos(beat * Math.PI * 2);
  const turn = 0.01 * Math.sin((beat * Math.PI) / 2);
  lay(pen, frame, [width / 2, 0.6 * height], { size, turn });
}

export const beatAt = (time: number) => (time * BEATS) / 60;

/** The head goes with the music. */
export function swaying(beat: number, open: number): Bearing {
  const side = Math.sin((beat * Math.PI) / 2),
    bob = Math.abs(Math.sin((beat * Math.PI) / 2));
  return {
    lean: 0.08 * side,
    turn: 0.06 * Math.sin((beat * Math.PI) / 4),
    nod: 0.05 * bob - 0.04 * open,
    aside: 0.06 * side,
    down: 0.05 * bob,
    breath: 0.03 * bob,
  };
}

/** Sings: `mouth` tells how it stands at a second of the song. */
export function singing(mouth: (time: number) => Shape, { seconds }: Size): Play {
  const shut = createBlinks(7, seconds);
  return (time) => {
    const eyes = shut(time),
      shape = mouth(time);
    return { mouth: shape, eyes: [eyes, eyes], bearing: swaying(beatAt(time), shape.open) };
  };
}

export const upright: Bearing = { lean: 0, turn: 0, nod: 0, aside: 0, down: 0, breath: 0 };

/** The head leans and nods along as one, so that what it wears can follow. */
export function nodding(beat: number, strong = 1): Bearing {
  const { lean, aside, down } = swaying(beat, 0);
  return { ...upright, lean: strong * lean, aside: strong * aside, down: strong * down };
}
