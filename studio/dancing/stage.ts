import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Pose } from "../figures/body";
import { BEATS } from "../films/acting";
import { createAir } from "../picture/air/air";
import type { Brief } from "../picture/brief";
import { lens, spill } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { floor } from "../places/buildings";
import { lit } from "../places/scenery";
import { type Camera, onPicture } from "../renderer/camera";
import { tone } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { copyOf, type Dot, type Pen, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { moved, type Place } from "../renderer/space";
import { FLOOR, frame, SOLES } from "./framing";
import type { Size } from "./living";
import type { Movement } from "./movements";
import { signOf } from "./signs";
import { beside } from "./tricks/pieces";

/** Draws a film as it is at any of its seconds. */
export type Show = (pen: Pen, time: number) => void;

interface View {
  width: number;
  height: number;
  camera: Camera;
}

export interface Dancer {
  /** How much room they take, in the measure of painted figures. */
  wide: number;
  /** Where their eyes are on the picture. */
  eyes(camera: Camera, place: Place): Dot;
  draw(pose: Pose, shut: number, view: View, place: Place): Canvas;
}

/** After so many beats the camera comes near, for so many others. */
const FAR = 8,
  NEAR = 4;

/** Who dances where. */
interface Part {
  dancer: Dancer;
  place: Place;
  isMirrored: boolean;
}

/** How far two dancers are from each other, at least. */
const APART = 3.8;

/** Each of several dancers has a place of their own beside the others. */
const partsOf = (leads: readonly Dancer[], apart: number): Part[] =>
  leads.map((dancer, index) => ({
    dancer,
    place: moved((index - (leads.length - 1) / 2) * apart, 0),
    isMirrored: index % 2 === 1,
  }));

/** People dance in a place. */
export function createStage(
  movement: Movement,
  brief: Brief,
  leads: readonly Dancer[],
  { width, height, title = "" }: Size & { title?: string },
): Show {
  const broad = Math.max(...leads.map(({ wide }) => wide));
  // Those who are seen from near stand shoulder to shoulder.
  const parts = partsOf(leads, Math.max(APART, 0.85 * broad));
  const sign = signOf(title);
  const { back, front } = sceneOf(brief, width, height);
  const air = createAir(brief, moodOf(brief), width, height);
  const darken = lens(width, height);
  const aside = Math.max(...parts.map(({ place }) => Math.abs(place[9] ?? 0)));
  const views = [false, true].map((isNear): View => {
    return { width, height, camera: frame(broad, aside, [width, height], isNear) };
  });
  const fronts = views.map((view) => front && clearedOf(front, parts, view));

  return (pen, time) => {
    const beat = (time * BEATS) / 60;
    const isNear = beat % (FAR + NEAR) >= FAR;
    const view = views[isNear ? 1 : 0]!;
    // The camera comes nearer before each bar, and is back at its first beat.
    const push = 0.055 * smooth(2.4, 4, beat % 4);
    const pulse = 1 + push + 0.015 * Math.max(0, Math.cos(beat * Math.PI * 2)) ** 6;
    const scenery = (isNear ? 1.3 : 1.04) * pulse;
    layOver(pen, back, [scenery, scenery]);
    air(pen, time, false);
    if (sign) beside(pen, sign, 0.88, beat);
    layOver(pen, drawDancers(movement, parts, beat, view), [pulse, pulse], FLOOR);
    const before = fronts[isNear ? 1 : 0];
    if (before) layOver(pen, before, [scenery, scenery]);
    pen.globalCompositeOperation = "multiply";
    pen.drawImage(darken, 0, 0);
    pen.globalCompositeOperation = "source-over";
  };
}

/** What is in front of all doesn't veil the faces. */
function clearedOf(front: Canvas, parts: readonly Part[], { camera }: View): Canvas {
  const clear = copyOf(front);
  const pen = clear.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  for (const { dancer, place } of parts) {
    const [x, y] = dancer.eyes(camera, place);
    const wide = 3.6 * camera.zoom;
    for (let layer = 0; layer < 3; layer++) spot(pen, x, y, wide, wide, [0, 0, 0], 1);
  }
  return clear;
}

/** All of them as they are at a beat, with nothing around them. */
function drawDancers(
  { beats, pose }: Movement,
  parts: readonly Part[],
  beat: number,
  view: View,
): Canvas {
  const canvas = createCanvas(view.width, view.height);
  const pen = canvas.getContext("2d");
  const shut = beat % 5 > 4.75 ? 1 : 0;
  for (const { dancer, place } of parts) shadow(pen, view, place, dancer.wide);
  for (const { dancer, place, isMirrored } of parts) {
    const stance = pose((isMirrored ? beat + beats / 2 : beat) % beats);
    pen.drawImage(dancer.draw(stance, shut, view, place), 0, 0);
  }
  return canvas;
}

/** Where pictures end in water, dancers get a quay of stone. */
const isWet = /^(?:watertown|lanterns|lotus)$/;

function sceneOf(brief: Brief, width: number, height: number) {
  const { back, front } = paintScene(brief, width, height);
  const pen = back.getContext("2d"),
    mood = moodOf(brief);
  if (isWet.test(brief.setting)) {
    pen.save();
    pen.scale(back.height, back.height);
    const [near, far, joints] = [0.62, 0.5, 0.2].map((light) =>
      lit({ mood }, tone(light, 0.03, 70)),
    );
    const scene = { pen, wide: back.width / back.height, mood, random: createRandom(brief.seed) };
    floor(scene, 0.82, near!, far!, joints);
    pen.restore();
  }
  spill(pen, back.width, back.height, mood);
  return { back, front };
}

function shadow(pen: Pen, { camera }: View, place: Place, wide: number) {
  const [x, y] = onPicture(camera, [place[9] ?? 0, SOLES, place[11] ?? 0]);
  spot(pen, x, y, camera.zoom * Math.max(2.1, 0.55 * wide), camera.zoom * 0.4, [0, 0, 0], 0.6);
}

/** A layer over all of the picture, larger or smaller from a height that stays. */
function layOver(pen: Pen, layer: Canvas, [across, down]: Dot, still = 0.5) {
  const { width, height } = pen.canvas;
  const wide = width * across,
    high = height * down;
  pen.drawImage(layer, (width - wide) / 2, (height - high) * still, wide, high);
}
