import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { smooth } from "../renderer/curves";
import type { Pen, Picture } from "../renderer/paint";
import { createBlinks } from "../talking/bearing";
import type { Shape } from "../talking/mouth";
import { onPhoto } from "../talking/place";
import type { Bearing } from "../talking/sway";
import { bringToLife, type Mien, type Size, sitting } from "./living";
import { lens, warp } from "./warp";

/** A part of a face that swells: so far aside of the mouth and below it, how far it reaches, and how strongly. */
type Swell = readonly [aside: number, below: number, reach: number, strength: number];

type Play = (time: number) => Mien & { swell?: Swell };

/** So large, compared to the film, lips can be read. */
const CLOSE = 0.15;

/** Whoever looks out of a picture sings or makes faces there; nothing if nobody does, or no lips are seen to sing with. */
export function animateFace(
  picture: Picture,
  size: Size,
  play: Play,
  sings: boolean,
): Pictures | undefined {
  const { width, height, seconds } = size;
  const { canvas, features } = sitting(picture, size, CLOSE);
  if (!features || (sings && !features.lips)) return undefined;
  const live = bringToLife(canvas, features);
  const { place } = features;
  const swollen = (frame: Canvas, [aside, below, reach, strength]: Swell) =>
    warp(frame, lens(onPhoto(place, [aside, below]), reach * place.unit, strength));
  const pen = createCanvas(width, height).getContext("2d");
  return {
    width,
    height,
    count: Math.round(seconds * RATE),
    at(index) {
      const time = index / RATE;
      const mien = play(time);
      const frame = live(mien);
      if (mien.swell) swollen(frame, mien.swell);
      follow(pen, frame, beatAt(time));
      return pen.canvas.data();
    },
  };
}

/** The camera leans and nods along, and shows nearly all of the photo. */
export function follow(pen: Pen, frame: Canvas, beat: number) {
  const { width, height } = frame;
  const size = 1.03 + 0.01 * Math.cos(beat * Math.PI * 2);
  pen.resetTransform();
  pen.translate(width / 2, height * 0.6);
  pen.rotate(0.01 * Math.sin((beat * Math.PI) / 2));
  pen.scale(size, size);
  pen.drawImage(frame, -width / 2, -height * 0.6);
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

export const calm: Bearing = { lean: 0, turn: 0, nod: 0, aside: 0, down: 0, breath: 0 };

/** The head leans and nods along as one, so that what it wears can follow. */
export function nodding(beat: number, strong = 1): Bearing {
  const { lean, aside, down } = swaying(beat, 0);
  return { ...calm, lean: strong * lean, aside: strong * aside, down: strong * down };
}

/** One face after the other, two beats each. */
// biome-ignore format: one face a line
const miens: readonly { mouth: Shape; eyes: readonly [number, number]; bearing: Partial<Bearing>; swell: Swell }[] = [
  { mouth: { open: 1, wide: -0.7 }, eyes: [0, 0], bearing: { nod: -0.1, down: -0.05 }, swell: [0, 0.1, 1.3, 0.42] },
  { mouth: { open: 0.2, wide: 1 }, eyes: [1, 0], bearing: { lean: 0.13, aside: 0.05 }, swell: [0.45, -1, 0.85, 0.5] },
  { mouth: { open: 0.2, wide: 1 }, eyes: [0, 1], bearing: { lean: -0.13, aside: -0.05 }, swell: [-0.45, -1, 0.85, 0.5] },
  { mouth: { open: 0.9, wide: 1 }, eyes: [0.8, 0.8], bearing: { down: 0.07, nod: 0.08 }, swell: [0, 0, 1.8, 0.34] },
  { mouth: { open: 0.45, wide: -1 }, eyes: [0, 0], bearing: { turn: 0.13, aside: 0.04 }, swell: [0, -0.4, 0.9, 0.5] },
  { mouth: { open: 0.45, wide: -1 }, eyes: [0, 0], bearing: { turn: -0.13, aside: -0.04 }, swell: [0, -0.5, 1.9, -0.5] },
];

/** Makes faces to the music. Each example begins with another one. */
export function grimacing(seed: number): Play {
  return (time) => {
    const beat = beatAt(time) / 2;
    const index = Math.floor(beat) + (seed % miens.length);
    const now = miens[index % miens.length]!;
    const strength = smooth(0, 0.22, beat % 1) * smooth(1, 0.85, beat % 1);
    const shake = 0.03 * Math.sin(time * 26) * strength;
    const bearing = Object.entries({ ...calm, ...now.bearing }).map(([way, far]) => [
      way,
      far * strength + (way === "lean" ? shake : 0),
    ]);
    const { open, wide } = now.mouth;
    const [aside, below, reach, far] = now.swell;
    return {
      swell: [aside, below, reach, far * strength],
      mouth: { open: open * strength, wide: wide * strength },
      eyes: [now.eyes[0] * strength, now.eyes[1] * strength],
      bearing: { ...calm, ...Object.fromEntries(bearing) },
    };
  };
}
