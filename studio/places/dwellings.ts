import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { apart, boxes, curved, fall, spot, straight, sweep } from "../renderer/paint";
import { lantern } from "./buildings";
import { lit, type Scene } from "./scenery";

export const warm = tone(0.88, 0.13, 75),
  slate = tone(0.36, 0.02, 250);

/** Puts what is drawn around 0 0, on the ground and 1 high or wide, at its place. */
export const put = ({ pen }: Scene, x: number, y: number, size: number, draw: () => void) =>
  apart(pen, [x, y, size], draw);

/** Light on one side of something round, shade on the other. */
export const rounded = ({ pen }: Scene, half: number, colour: Colour, dark = 0.5) =>
  sweep(pen, -half, half, mix(colour, white, 0.1), scale(colour, dark));

/** A window or a door that someone has lit. */
export function glowing({ pen, mood }: Scene, x: number, y: number, wide: number, tall: number) {
  spot(pen, x + wide / 2, y + tall / 2, wide * 2.4, tall * 1.8, warm, 0.25 + 0.4 * mood.night);
  boxes(pen, fall(pen, y, y + tall, mix(warm, white, 0.4), warm))`${x} ${y} ${wide} ${tall}`;
}

const logs = tone(0.5, 0.08, 55);

/** A hut of logs or a plastered house, perhaps with snow on its roof. */
export function cabin(scene: Scene, roof: Colour, walls: Colour = logs) {
  const { pen } = scene;
  const wood = lit(scene, walls),
    tiles = lit(scene, roof);
  spot(pen, 0, 0, 0.8, 0.1, scale(wood, 0.2), 0.6);
  boxes(pen, scale(wood, 0.55))`0.2 -0.88 0.14 0.5`;
  for (const [x, y, size] of vecs`0.28 -0.97 0.07, 0.36 -1.1 0.1, 0.5 -1.24 0.14`)
    spot(pen, x, y, size, size * 0.8, white, 0.55);
  straight(pen, wood)`-0.5 0, -0.5 -0.42, 0 -0.88, 0.5 -0.42, 0.5 0`;
  pen.fillStyle = css(scale(wood, 0.5), 0.5);
  for (const log of range(8)) pen.fillRect(-0.5, -log * 0.053, 1, 0.01);
  pen.fillRect(0.1, -0.34, 0.2, 0.34);
  glowing(scene, -0.34, -0.32, 0.2, 0.17);
  glowing(scene, -0.08, -0.64, 0.16, 0.13);
  straight(pen, tiles)`0 -0.97, -0.64 -0.36, -0.6 -0.29, 0 -0.83`;
  straight(pen, scale(tiles, 0.86))`0 -0.97, 0.64 -0.36, 0.6 -0.29, 0 -0.83`;
}

/** A white house under dark tiles, 1 wide: in a town its foot stands in the canal. */
function tiledHouse(scene: Scene, floors: number, roof = slate, plaster = tone(0.9, 0.02, 80)) {
  const { pen, random, mood } = scene;
  const wall = lit(scene, plaster),
    top = -0.46 * floors - 0.17;
  boxes(pen, fall(pen, top, 0, wall, scale(wall, 0.78)))`0 ${top} 1 ${-top}`;
  const [frame, pane] = [tone(0.35, 0.06, 45), tone(0.5, 0.04, 60)].map((one) => lit(scene, one));
  for (const floor of range(floors))
    for (const left of [0.12, 0.4, 0.68]) {
      const y = top + 0.15 + floor * 0.46;
      boxes(pen, pane!)`${left} ${y} 0.19 0.23`;
      if (random.chance(0.2 + 0.6 * mood.night)) glowing(scene, left, y, 0.19, 0.23);
      boxes(pen, frame!)`${left - 0.012} ${y - 0.016} 0.214 0.02`;
      pen.fillRect(left + 0.09, y, 0.012, 0.23);
    }
  const eaves = top + 0.05;
  const [tiles, ledge] = [css(lit(scene, roof)), top - 0.25];
  straight(pen, tiles)`-0.07 ${eaves}, 0.05 ${ledge}, 0.95 ${ledge}, 1.07 ${eaves}`;
  lantern(scene, 0.06, top + 0.31, 0.045);
}

/** A house behind its wall, with red doors under a roof of their own. */
export function courtyard(scene: Scene, tiles: Colour) {
  const { pen } = scene;
  put(scene, -0.95, -0.1, 0.95, () => tiledHouse(scene, 1, tiles));
  put(scene, 0, -0.1, 0.95, () => tiledHouse(scene, 1, tiles));
  const wall = lit(scene, tone(0.84, 0.015, 80));
  boxes(pen, fall(pen, -0.36, 0, wall, scale(wall, 0.75)))`-1.25 -0.36 2.5 0.36`;
  boxes(pen, lit(scene, tiles))`-1.28 -0.4 2.56 0.06`;
  straight(pen, lit(scene, tiles))`-0.42 -0.52, -0.3 -0.68, 0.3 -0.68, 0.42 -0.52`;
  for (const side of [-1, 1]) {
    boxes(pen, lit(scene, tone(0.5, 0.17, 28)))`${side > 0 ? 0.008 : -0.238} -0.52 0.23 0.52`;
    lantern(scene, side * 0.33, -0.38, 0.05);
  }
}

/** Half a circle of stone from one bank to the other. */
export function bridge(scene: Scene) {
  const { pen } = scene;
  const stone = lit(scene, tone(0.68, 0.02, 85));
  const shade = fall(pen, -0.5, 0, stone, scale(stone, 0.7));
  const top = range(21).map((step) => [
    step / 10 - 1,
    -0.06 - 0.42 * Math.cos((step / 10 - 1) * 1.5),
  ]);
  const arch = range(21).map((step) => Math.PI * (step / 20));
  pen.fillStyle = shade;
  pen.beginPath();
  for (const [x = 0, y = 0] of top) pen.lineTo(x, y);
  pen.lineTo(1, 0);
  for (const way of arch) pen.lineTo(0.36 * Math.cos(way), -0.36 * Math.sin(way));
  pen.lineTo(-1, 0);
  pen.fill();
}

/** Three floors of classrooms, and a flag before them. */
export function school(scene: Scene) {
  const { pen } = scene;
  const [wall, brick, red] = [tone(0.92, 0.04, 80), tone(0.62, 0.11, 40), tone(0.58, 0.2, 27)].map(
    (colour) => css(lit(scene, colour)),
  );
  boxes(pen, wall!)`-1.3 -0.86 2.6 0.86`;
  boxes(pen, brick!)`-1.34 -0.9 2.68 0.06, -0.24 -1 0.48 1`;
  for (const floor of range(3))
    for (const window of range(4))
      for (const side of [-1, 1])
        glowing(scene, side * (0.4 + window * 0.24) - 0.08, -0.77 + floor * 0.27, 0.16, 0.15);
  glowing(scene, -0.13, -0.28, 0.26, 0.28);
  boxes(pen, wall!)`0.68 -1.3 0.015 1.3`;
  boxes(pen, red!)`0.695 -1.3 0.26 0.17`;
}

/** A tent for one night, alight from within when it is dark. */
export function tent(scene: Scene) {
  const { pen, mood } = scene;
  put(scene, 0.5, 0, 0.36, () => {
    const cloth = mix(lit(scene, tone(0.72, 0.16, 35)), warm, 0.75 * mood.night);
    if (mood.night > 0.3) spot(pen, 0, -0.4, 2, 1.4, warm, 0.5);
    const front = fall(pen, -1.2, 0, mix(cloth, white, 0.25), cloth);
    straight(pen, front)`-1 0, 0 -1.2, 0.5 0`;
    straight(pen, scale(cloth, 0.62))`0.5 0, 0 -1.2, 1.25 -0.12`;
    straight(pen, scale(cloth, 0.25))`-0.42 0, -0.04 -0.8, 0.06 0`;
  });
}

/** Round white tents of felt. */
export function yurts(scene: Scene) {
  const { pen } = scene;
  const felt = lit(scene, tone(0.95, 0.015, 80)),
    red = css(lit(scene, tone(0.55, 0.17, 28)));
  for (const [x, near] of dots`0.95 0.31, -0.85 0.35, 0 0.5`)
    put(scene, x, 0, near, () => {
      const paint = rounded(scene, 1, felt, 0.6);
      boxes(pen, paint)`-1 -0.64 2 0.64`;
      curved(pen, paint)`-1.06 -0.61, -0.55 -1.12, 0 -1.3, 0.55 -1.12, 1.06 -0.61`;
      boxes(pen, red)`-1 -0.64 2 0.09, -0.2 -0.5 0.4 0.5`;
    });
}

/** White houses of one or two floors, the nearer the larger. */
export function village(scene: Scene, tiles: Colour) {
  const { random } = scene;
  const plaster = [tone(0.92, 0.02, 80), tone(0.85, 0.05, 80), tone(0.76, 0.06, 60)];
  for (const row of [0, 1, 2])
    for (const place of range(5 - row)) {
      const x = (place - (5 - row) / 2 + random.between(-0.2, 0.2)) * 0.62,
        size = (0.3 + 0.1 * row) * random.between(0.85, 1.15),
        floors = random.pick([1, 1, 2]);
      put(scene, x, row * 0.05 - 0.05, size, () =>
        tiledHouse(scene, floors, tiles, random.pick(plaster)),
      );
    }
}

/** White houses under dark tiles on both sides of a bridge; nearer where nobody stands before them. */
export function oldTown(scene: Scene, x: number, ground: number) {
  const { wide, random, isOpen } = scene;
  const size = isOpen && wide > 1 ? 1.5 : 1;
  const floors = wide > 1 ? [1, 2, 2, 3] : [2, 3, 3];
  for (const side of [-1, 1])
    for (let at = x + side * 0.17 * size; at > 0 && at < wide; ) {
      const long = size * random.between(0.19, 0.27);
      const left = side < 0 ? at - long : at;
      put(scene, left, ground, long, () => tiledHouse(scene, random.pick(floors)));
      at += side * (long - 0.002);
    }
  put(scene, x, ground + 0.005, 0.2 * size, () => bridge(scene));
}
