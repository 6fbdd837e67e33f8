import type { Mood } from "../picture/mood";
import { css, mix, scale, tone } from "../renderer/colour";
import { type Pen, straight, sweep } from "../renderer/paint";
import { lantern, sign } from "./buildings";
import { lit, type Scene } from "./scenery";

const names = ["茶", "酒楼", "面馆", "夜市", "咖啡", "书店", "霓虹", "火锅", "花店", "唱片"];

/** Where the street meets the sky, as a part of the height. */
const END = 0.6;

type Paint = Pen["fillStyle"];

/** Fills a piece of a wall: from and to along the house, 0 to 1, and its height above the ground. */
type Fill = (from: number, to: number, top: number, bottom: number, colour: Paint) => void;

/** One house of a street that runs away from the viewer; `side` is −1 or 1, `index` 0 the nearest. */
export function townHouse(scene: Scene, side: number, index: number, isOld: boolean) {
  const { pen, wide, mood, random } = scene;
  const near = 0.55 ** index,
    far = 0.55 ** (index + 1);
  const x = (size: number) => wide * 0.5 + side * (0.05 + wide * 0.6 * size);
  const fill: Fill = (from, to, top, bottom, colour) => {
    const first = near + (far - near) * from,
      last = near + (far - near) * to;
    const [left, right] = [x(first), x(last)];
    const [low, foot] = [END - bottom * first, END - bottom * last];
    const [high, head] = [END - top * first, END - top * last];
    straight(pen, colour)`${left} ${high}, ${right} ${head}, ${right} ${foot}, ${left} ${low}`;
  };
  const tall = isOld ? random.between(0.42, 0.6) : random.between(0.85, 1.25);
  const modern = isBright(mood)
    ? [tone(0.82, 0.04, 70), tone(0.74, 0.07, 45), tone(0.8, 0.03, 220)]
    : [tone(0.24, 0.05, 280), tone(0.27, 0.06, 250), tone(0.26, 0.05, 320)];
  const painted = isOld ? lit(scene, tone(0.92, 0.015, 85)) : random.pick(modern);
  const wall = mix(painted, mood.haze, 0.1 * index);
  const bright = css(mix(wall, mood.glow, 0.18));
  fill(0, 1, tall, -0.42, sweep(pen, x(near), x(far), scale(wall, 0.6), bright));
  if (isOld) {
    oldFront(scene, fill, tall);
    return lantern(scene, x(far), END - 0.2 * far, 0.05 * far);
  }
  windows(fill, tall, scene);
  shopFront(fill, scene);
  // What nobody told of is read only where lights belong to the night.
  if (index < 4 && !isBright(mood)) hangSign(scene, x(far), side, near, far);
}

/** Dark tiles over white plaster, with wooden windows and doors. */
function oldFront(scene: Scene, fill: Fill, tall: number) {
  const tiles = lit(scene, tone(0.34, 0.02, 250)),
    wood = lit(scene, tone(0.4, 0.07, 45)),
    glow = mix(wood, tone(0.88, 0.13, 75), 0.85 * scene.mood.night);
  fill(-0.03, 1.03, tall + 0.13, tall - 0.02, css(tiles));
  fill(0, 1, tall * 0.45, tall * 0.45 - 0.03, css(scale(tiles, 1.2)));
  for (const from of [0.12, 0.42, 0.72]) {
    fill(from, from + 0.18, tall * 0.85, tall * 0.62, css(wood));
    fill(from + 0.02, from + 0.16, tall * 0.83, tall * 0.64, css(glow));
    fill(from, from + 0.2, tall * 0.34, -0.4, css(wood));
    fill(from + 0.09, from + 0.11, tall * 0.34, -0.4, css(scale(wood, 0.5)));
  }
}

/** By day nobody needs lamps. */
export const isBright = ({ night }: Mood) => night < 0.1;

function windows(fill: Fill, tall: number, { random, mood }: Scene) {
  const lamps = isBright(mood)
    ? [tone(0.55, 0.05, 235), tone(0.66, 0.05, 225)]
    : [tone(0.88, 0.12, 75), tone(0.82, 0.13, 55), tone(0.75, 0.1, 210)];
  for (let row = 0; row < 6; row++) {
    const up = tall * (0.92 - row * 0.13);
    for (const from of [0.083, 0.417, 0.75]) {
      if (random.chance(0.35)) continue;
      fill(from, from + 0.17, up, up - 0.07, css(random.pick(lamps), random.between(0.25, 0.9)));
    }
  }
}

/** A lit window under an awning. */
function shopFront(fill: Fill, { random }: Scene) {
  const lamps = [tone(0.92, 0.11, 80), tone(0.88, 0.13, 60), tone(0.86, 0.09, 200)];
  const awnings = [tone(0.55, 0.18, 25), tone(0.5, 0.1, 195), tone(0.55, 0.15, 330)];
  fill(0.08, 0.9, 0.07, -0.12, css(random.pick(lamps), 0.95));
  fill(0.02, 0.96, 0.12, 0.06, css(random.pick(awnings)));
}

function hangSign(scene: Scene, x: number, side: number, near: number, far: number) {
  const { random } = scene;
  const size = 0.055 * (near + far) + 0.01,
    y = END - random.between(0.3, 0.62) * far - size * 1.4;
  const lights = [tone(0.72, 0.22, 350), tone(0.82, 0.14, 200), tone(0.85, 0.16, 80)];
  const left = x - (side > 0 ? size : 0);
  sign(scene, left, y, size, random.pick(names), random.pick(lights));
}
