/*
 * Draws buildings, from a tent to a bridge for cars, and lists them in one table with their sizes.
 * Most painters work in a space of their own, with the ground at y = 0 and negative y upwards, and
 * `put` scales and moves such a drawing to its place. Those listed under `spread` take picture
 * coordinates instead and fill the width themselves. Wall colours pass through `lit` to suit the
 * hour, while lamp light keeps its raw colour so that it stands out at night. Parts are painted
 * from back to front throughout.
 */
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { apart, boxes, curved, fall, line, spot, straight, stroke, sweep } from "../renderer/paint";
import { write } from "../renderer/shapes";
import { lantern } from "./buildings";
import { lit, type Scene } from "./scenery";

/**
 * `warm` is used as it is, since light from within does not darken with the evening.
 */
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
  // The halo is larger than the window and goes under it; its strength runs from 0.25 by day to
  // 0.65 at full night.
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
  // The chimney comes before walls and roof, which hide its lower end.
  boxes(pen, scale(wood, 0.55))`0.2 -0.88 0.14 0.5`;
  // Three puffs of smoke that grow and drift to the right as they rise.
  for (const [x, y, size] of vecs`0.28 -0.97 0.07, 0.36 -1.1 0.1, 0.5 -1.24 0.14`)
    spot(pen, x, y, size, size * 0.8, white, 0.55);
  straight(pen, wood)`-0.5 0, -0.5 -0.42, 0 -0.88, 0.5 -0.42, 0.5 0`;
  pen.fillStyle = css(scale(wood, 0.5), 0.5);
  // Joints between the logs, 0.053 apart, in a half transparent dark; the door below is cut with
  // the same fill.
  for (const log of range(8)) pen.fillRect(-0.5, -log * 0.053, 1, 0.01);
  pen.fillRect(0.1, -0.34, 0.2, 0.34);
  glowing(scene, -0.34, -0.32, 0.2, 0.17);
  glowing(scene, -0.08, -0.64, 0.16, 0.13);
  // The roof reaches 0.14 past the walls on both sides. Its right half is a little darker, which
  // makes the two slopes readable.
  straight(pen, tiles)`0 -0.97, -0.64 -0.36, -0.6 -0.29, 0 -0.83`;
  straight(pen, scale(tiles, 0.86))`0 -0.97, 0.64 -0.36, 0.6 -0.29, 0 -0.83`;
}

/** A white house under dark tiles, 1 wide: in a town its foot stands in the canal. */
function tiledHouse(scene: Scene, floors: number, roof = slate, plaster = tone(0.9, 0.02, 80)) {
  const { pen, random, mood } = scene;
  // One floor takes 0.46, with 0.17 more under the roof: a house of two floors has its wall top at
  // -1.09, its windows begin at -0.94 and -0.48, and the roof adds another 0.25.
  const wall = lit(scene, plaster),
    top = -0.46 * floors - 0.17;
  boxes(pen, fall(pen, top, 0, wall, scale(wall, 0.78)))`0 ${top} 1 ${-top}`;
  const [frame, pane] = [tone(0.35, 0.06, 45), tone(0.5, 0.04, 60)].map((one) => lit(scene, one));
  for (const floor of range(floors))
    for (const left of [0.12, 0.4, 0.68]) {
      const y = top + 0.15 + floor * 0.46;
      boxes(pen, pane!)`${left} ${y} 0.19 0.23`;
      // A dark pane is always there, and light is laid over it in 20% of the windows by day and
      // 80% at full night. Bar and lintel follow, so they show against the light.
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
function courtyard(scene: Scene, tiles: Colour) {
  const { pen } = scene;
  // The two houses stand 0.1 higher, as they are farther away, and the wall painted after them
  // hides their feet.
  put(scene, -0.95, -0.1, 0.95, () => tiledHouse(scene, 1, tiles));
  put(scene, 0, -0.1, 0.95, () => tiledHouse(scene, 1, tiles));
  const wall = lit(scene, tone(0.84, 0.015, 80));
  boxes(pen, fall(pen, -0.36, 0, wall, scale(wall, 0.75)))`-1.25 -0.36 2.5 0.36`;
  boxes(pen, lit(scene, tiles))`-1.28 -0.4 2.56 0.06`;
  straight(pen, lit(scene, tiles))`-0.42 -0.52, -0.3 -0.68, 0.3 -0.68, 0.42 -0.52`;
  // The doors are 0.52 tall against a wall of 0.36, so the gate rises above it up to its own small
  // roof.
  for (const side of [-1, 1]) {
    boxes(pen, lit(scene, tone(0.5, 0.17, 28)))`${side > 0 ? 0.008 : -0.238} -0.52 0.23 0.52`;
    lantern(scene, side * 0.33, -0.38, 0.05);
  }
}

/** Half a circle of stone from one bank to the other. */
function bridge(scene: Scene) {
  const { pen } = scene;
  const stone = lit(scene, tone(0.6, 0.045, 60));
  const shade = fall(pen, -0.5, 0, stone, scale(stone, 0.7));
  // 21 points from -1 to 1: the back of the bridge is 0.48 high in the middle and still about 0.09
  // at the ends.
  const top = range(21).map((step) => [
    step / 10 - 1,
    -0.06 - 0.42 * Math.cos((step / 10 - 1) * 1.5),
  ]);
  const arch = range(21).map((step) => Math.PI * (step / 20));
  pen.fillStyle = shade;
  pen.beginPath();
  for (const [x = 0, y = 0] of top) pen.lineTo(x, y);
  pen.lineTo(1, 0);
  // The outline runs along the top to the right and returns beneath it, around the half circle
  // from right to left. That leaves the opening unpainted, and what lies behind shows through; the
  // stone over its crown is 0.12 thick.
  for (const way of arch) pen.lineTo(0.36 * Math.cos(way), -0.36 * Math.sin(way));
  pen.lineTo(-1, 0);
  pen.fill();
}

/** Floors of many windows on both sides of its stairs; what has a name has a flag, too. */
const block =
  (floors: number, walls: Colour, stairs: Colour, name = "") =>
  (scene: Scene) => {
    // The outer call fixes what kind of house it is, and the function it returns paints it in a
    // scene. With three floors the top lies at -0.86, with six at -1.67.
    const { pen } = scene;
    const top = floors * -0.27 - 0.05;
    const [wall, trim] = [lit(scene, walls), css(lit(scene, stairs))];
    boxes(pen, fall(pen, top, 0, wall, scale(wall, 0.85)))`-1.3 ${top} 2.6 ${-top}`;
    // A ledge along the roof and the staircase, which stands 0.14 higher and reaches down to the
    // ground.
    boxes(pen, trim)`-1.34 ${top - 0.04} 2.68 0.06, -0.24 ${top - 0.14} 0.48 ${0.14 - top}`;
    for (const floor of range(floors))
      for (const window of range(4))
        for (const side of [-1, 1])
          pane(scene, side * (0.4 + window * 0.24) - 0.08, top + 0.09 + floor * 0.27, 0.16, 0.15);
    pane(scene, -0.13, -0.28, 0.26, 0.28);
    // Also keeps the division by the name's length below from meeting an empty name.
    if (!name) return;
    boxes(pen, wall)`0.5 ${top - 0.6} 0.015 0.6`;
    boxes(pen, lit(scene, tone(0.58, 0.2, 27)))`0.515 ${top - 0.6} 0.3 0.2`;
    // Longer names get smaller type, 21 for two letters and 14 for three, so that either takes
    // about 0.42 of the 0.48 wide staircase.
    const type = { size: 42 / name.length, colour: "#fff", align: "center" } as const;
    apart(pen, [0, top - 0.04, 0.01], () => write({ pen }, name, 0, 0, type));
  };

/** Of a house in which not everybody is at home. */
function pane(scene: Scene, x: number, y: number, wide: number, tall: number) {
  const { pen, mood, random } = scene;
  // By day the first test fails and no random number is drawn, so the same seed places later
  // things differently by day and by night.
  const isLit = mood.night > 0.3 && random.chance(0.65);
  boxes(pen, isLit ? warm : lit(scene, tone(0.6, 0.05, 235)))`${x} ${y} ${wide} ${tall}`;
}

/** A tower that lifts what a house is made of, over its bare floors. */
function crane(scene: Scene) {
  const { pen } = scene;
  const [steel, concrete] = [tone(0.8, 0.16, 80), tone(0.66, 0.015, 80)].map((one) =>
    css(lit(scene, one)),
  );
  // Four slabs 0.2 apart, each on a row of five posts that reach down to the one below.
  for (const floor of range(4)) {
    boxes(pen, concrete!)`-0.1 ${floor * -0.2 - 0.2} 0.8 0.035`;
    for (const post of range(5)) pen.fillRect(post * 0.19 - 0.09, floor * -0.2 - 0.2, 0.025, 0.2);
  }
  // The tag is kept so that mast and arm can be drawn with it in a template of their own.
  const beams = boxes(pen, steel!);
  beams`-0.32 -1.3 0.012 1.3, -0.25 -1.3 0.012 1.3, -0.55 -1.13 1.2 0.015, -0.55 -1.07 1.2 0.015`;
  for (const bar of range(15))
    line(pen, dots`-0.32 ${-bar * 0.08}, -0.25 ${-bar * 0.08 - 0.08}`, 0.01, steel);
  // Twenty slanted bars of 0.06 fill the arm exactly, from -0.55 to 0.65.
  for (const bar of range(20))
    line(pen, dots`${bar * 0.06 - 0.55} -1.06, ${bar * 0.06 - 0.49} -1.12`, 0.01, steel);
  // The weight at the short end, then the rope and the load that hangs from it.
  boxes(pen, concrete!)`-0.56 -1.08 0.14 0.12, 0.5 -1.06 0.008 0.22, 0.43 -0.85 0.15 0.05`;
}

/** Pumps under a lit roof, with its name. */
function petrol(scene: Scene) {
  const { pen } = scene;
  const [red, post] = [tone(0.56, 0.2, 27), tone(0.9, 0.01, 250)].map((one) => lit(scene, one));
  boxes(pen, post!)`-0.85 -1 0.07 1, 0.78 -1 0.07 1`;
  for (const x of [-0.45, 0.25]) {
    boxes(pen, red!)`${x} -0.5 0.22 0.5`;
    glowing(scene, x + 0.04, -0.44, 0.14, 0.12);
  }
  boxes(pen, red!)`-1.15 -1.3 2.3 0.32`;
  // A strip of light under the roof, in the raw lamp colour, so it stays bright at night.
  boxes(pen, warm)`-1.15 -0.99 2.3 0.03`;
  const type = { size: 22, colour: "#fff", align: "center" } as const;
  for (const x of [-0.6, 0.6])
    apart(pen, [x, -1.14, 0.01], () => write({ pen }, "加油站", 0, 0, type));
}

/** A bridge for cars, which hangs on its towers from one side to the other. */
function span(scene: Scene, _: number, ground: number) {
  const { pen, wide, mood } = scene;
  // Works in picture units: the x it is given is ignored, and the deck runs across the full width,
  // 0.07 above the ground.
  const steel = lit(scene, tone(0.62, 0.12, 30)),
    deck = ground - 0.07;
  boxes(pen, steel)`0 ${deck} ${wide} 0.018`;
  for (const tower of [0.17, 0.83]) {
    const x = tower * wide;
    // From 0.3 above the deck to 0.01 below the ground line, so that no gap shows at the foot.
    boxes(pen, steel)`${x - 0.012} ${deck - 0.3} 0.024 ${ground - deck + 0.31}`;
    for (const rope of range(17)) {
      // Ropes reach 0.32 of the width to each side. From towers at 0.17 and 0.83 the inner ones
      // end at 0.49 and 0.51, so they almost meet in the middle.
      const foot = x + (rope - 8) * 0.04 * wide;
      stroke(pen, mix(steel, white, 0.4), 0.002)`${x} ${deck - 0.29}, ${foot} ${deck}`;
      if (mood.night > 0.3) spot(pen, foot, deck - 0.005, 0.02, 0.02, warm, 1);
    }
  }
}

/** A tent for one night, alight from within when it is dark. */
function tent(scene: Scene) {
  const { pen, mood } = scene;
  put(scene, 0.5, 0, 0.36, () => {
    // By day the cloth has its own colour; at full night three quarters of it is lamp light.
    const cloth = mix(lit(scene, tone(0.72, 0.16, 35)), warm, 0.75 * mood.night);
    if (mood.night > 0.3) spot(pen, 0, -0.4, 2, 1.4, warm, 0.5);
    const front = fall(pen, -1.2, 0, mix(cloth, white, 0.25), cloth);
    straight(pen, front)`-1 0, 0 -1.2, 0.5 0`;
    // The side turned away is darker than the front, and the entrance after it is darker still.
    straight(pen, scale(cloth, 0.62))`0.5 0, 0 -1.2, 1.25 -0.12`;
    straight(pen, scale(cloth, 0.25))`-0.42 0, -0.04 -0.8, 0.06 0`;
  });
}

/** Round white tents of felt. */
function yurts(scene: Scene) {
  const { pen } = scene;
  const felt = lit(scene, tone(0.95, 0.015, 80)),
    red = css(lit(scene, tone(0.55, 0.17, 28)));
  // The largest comes last because it stands in front of the other two.
  for (const [x, near] of dots`0.95 0.31, -0.85 0.35, 0 0.5`)
    put(scene, x, 0, near, () => {
      // One sweep of colour from -1 to 1 serves wall and roof, so the shade runs on from one to
      // the other.
      const paint = rounded(scene, 1, felt, 0.6);
      boxes(pen, paint)`-1 -0.64 2 0.64`;
      curved(pen, paint)`-1.06 -0.61, -0.55 -1.12, 0 -1.3, 0.55 -1.12, 1.06 -0.61`;
      boxes(pen, red)`-1 -0.64 2 0.09, -0.2 -0.5 0.4 0.5`;
    });
}

/** White houses of one or two floors, the nearer the larger. */
function village(scene: Scene, tiles: Colour) {
  const { random } = scene;
  const plaster = [tone(0.92, 0.02, 80), tone(0.85, 0.05, 80), tone(0.76, 0.06, 60)];
  // Five, four and three houses from back to front, twelve in all; each row stands 0.05 lower and
  // has a base size 0.1 larger than the last.
  for (const row of [0, 1, 2])
    for (const place of range(5 - row)) {
      // Half the number in the row is taken off to centre it, and a random shift of up to 0.2
      // breaks the even spacing.
      const x = (place - (5 - row) / 2 + random.between(-0.2, 0.2)) * 0.62,
        size = (0.3 + 0.1 * row) * random.between(0.85, 1.15),
        floors = random.pick([1, 1, 2]);
      put(scene, x, row * 0.05 - 0.05, size, () =>
        tiledHouse(scene, floors, tiles, random.pick(plaster)),
      );
    }
}

/** White houses under dark tiles on both sides of a bridge; nearer where nobody stands before them. */
function oldTown(scene: Scene, x: number, ground: number) {
  const { wide, random, isOpen } = scene;
  // Houses grow by half only if the scene is open and the picture is wider than it is tall.
  const size = isOpen && wide > 1 ? 1.5 : 1;
  const floors = wide > 1 ? [1, 2, 2, 3] : [2, 3, 3];
  // Rows grow outwards from the bridge until they pass the edge, so the last house may be cut off.
  for (const side of [-1, 1])
    for (let at = x + side * 0.17 * size; at > 0 && at < wide; ) {
      const long = size * random.between(0.19, 0.27);
      // On the left `at` is the right edge of the next house, but houses are drawn from their left
      // edge.
      const left = side < 0 ? at - long : at;
      put(scene, left, ground, long, () => tiledHouse(scene, random.pick(floors)));
      // The small overlap of 0.002 closes the seam between neighbours.
      at += side * (long - 0.002);
    }
  // Painted last, and with 0.2 to each side wider than the gap of 0.17, so its ends cover the
  // corners of the nearest houses.
  put(scene, x, ground + 0.005, 0.2 * size, () => bridge(scene));
}

/** Where people live, work and learn. */
export const dwellings = {
  oldTown: { size: 0.2, spread: oldTown },
  bridge: { size: 0.26, draw: bridge },
  village: { size: 0.42, draw: village },
  courtyard: { size: 0.36, draw: courtyard },
  cabin: { size: 0.34, draw: cabin, roof: tone(0.4, 0.07, 35) },
  school: { size: 0.36, draw: block(3, tone(0.92, 0.04, 80), tone(0.62, 0.11, 40), "学校") },
  nursery: { size: 0.38, draw: block(2, tone(0.9, 0.09, 95), tone(0.68, 0.14, 10), "幼儿园") },
  flats: { size: 0.32, draw: block(6, tone(0.86, 0.04, 65), tone(0.68, 0.07, 45)) },
  factory: { size: 0.4, draw: block(2, tone(0.78, 0.02, 240), tone(0.5, 0.1, 250), "工厂") },
  petrol: { size: 0.24, draw: petrol },
  crane: { size: 0.5, draw: crane },
  span: { size: 1, spread: span },
  tents: { size: 0.22, draw: tent },
  yurts: { size: 0.24, draw: yurts },
};
