import type { Canvas } from "@napi-rs/canvas";
import { readBrief } from "../../picture/brief";
import { moodOf } from "../../picture/mood";
import type { Colour } from "../../renderer/colour";
import { apart, type Dot, type Pen } from "../../renderer/paint";
import { render } from "../../renderer/render";
import type { Part } from "../../renderer/sculpt";
import { cheekOf } from "../cheeks";
import { crowned } from "../crowned";
import { chinOf } from "../head";
import { lay } from "../lay";
import { neckOf } from "../neck";
import type { Scene } from "../scene";
import { type Arms, type Stance, stanceAt } from "./stances";

/** Forms of a body for a stance. */
export type Sculpt = (stance: Stance, skin: Colour, beat: number) => Part[];

/** Each beat is drawn so often, and smaller than it is shown: these forms are soft. */
const STEPS = 8,
  SMALL = 0.7;
/** It goes on below the film, from where it hops up. */
const ROOM = 1.1;

/** Heads are shown larger than bodies: whose they are has to be seen at once. */
const LARGE = 1.55;

/** The head from a photo on a sculpted body that dances; what it gives back draws on that head. */
export function embodied(scene: Scene, sculpt: Sculpt, way: readonly Arms[]) {
  const { width, height } = scene;
  const own = crowned(scene);
  const { head } = own;
  const neck = neckOf(own);
  const [chin, below, back] = chinOf(head);
  const zoom = Math.min(height / 8.2, width / 6.5);
  const low = Math.min(0.48 * height, 4.2 * zoom),
    unit = LARGE * 0.6 * zoom;
  const bodyAt = dancing(scene, sculpt, way, { zoom, x: width / 2, y: low - 0.95 * zoom });
  return (pen: Pen, beat: number) => {
    const { up, aside } = stanceAt(way, beat);
    pen.save();
    pen.translate(width / 2 + aside * zoom, height - up * zoom);
    pen.rotate(0.03 * aside);
    pen.imageSmoothingQuality = "high";
    pen.drawImage(bodyAt(beat), -width / 2, -height, width, ROOM * height);
    pen.restore();
    const to: Dot = [width / 2 + 1.15 * aside * zoom, low - 1.25 * up * zoom];
    const turn = 0.35 * aside;
    const mouth = { open: 0.25 + 0.25 * Math.sin(beat * Math.PI), wide: 0.8 };
    const by: Dot = [to[0] - chin[0], to[1] - chin[1]];
    const size = unit / head.unit;
    lay(pen, own.figure(beat, { mouth }, neck), chin, { size, by, turn: turn - head.lean });
    return (draw: (pen: Pen, back: number) => void) => {
      apart(pen, [...to, unit, turn], () => {
        pen.translate(0, -below);
        draw(pen, back);
      });
    };
  };
}

/** Draws the body at each step of its dance once. */
function dancing(
  scene: Scene,
  sculpt: Sculpt,
  way: readonly Arms[],
  { zoom, x, y }: Record<"zoom" | "x" | "y", number>,
) {
  const { light } = moodOf(readBrief("棚拍", 3));
  const skin = cheekOf(scene);
  const camera = { zoom: SMALL * zoom, x: SMALL * x, y: SMALL * y, distance: 30 };
  const size = [Math.round(SMALL * scene.width), Math.round(SMALL * ROOM * scene.height)] as const;
  const drawn = new Map<number, Canvas>();
  return (beat: number): Canvas => {
    const step = Math.floor((beat % way.length) * STEPS + 0.01);
    const at = step / STEPS;
    const body =
      drawn.get(step) ?? render(...size, camera, light, sculpt(stanceAt(way, at), skin, at));
    drawn.set(step, body);
    return body;
  };
}
