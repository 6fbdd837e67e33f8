import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { dye } from "../renderer/dye";
import { apart, blank, boxes, curved, fall, ramp, spot, straight, sweep } from "../renderer/paint";
import { along } from "../renderer/space";
import { lantern, pavilion } from "./buildings";
import { lit, type Scene } from "./scenery";

const warm = tone(0.88, 0.13, 75),
  slate = tone(0.36, 0.02, 250);

/** Puts what is drawn around 0 0, on the ground and 1 high or wide, at its place. */
const put = ({ pen }: Scene, x: number, y: number, size: number, draw: () => void) =>
  apart(pen, [x, y, size], draw);

/** Light on one side of something round, shade on the other. */
const rounded = ({ pen }: Scene, half: number, colour: Colour, dark = 0.5) =>
  sweep(pen, -half, half, mix(colour, white, 0.1), scale(colour, dark));

/** A window or a door that someone has lit. */
function glowing({ pen, mood }: Scene, x: number, y: number, wide: number, tall: number) {
  spot(pen, x + wide / 2, y + tall / 2, wide * 2.4, tall * 1.8, warm, 0.25 + 0.4 * mood.night);
  boxes(pen, fall(pen, y, y + tall, mix(warm, white, 0.4), warm))`${x} ${y} ${wide} ${tall}`;
}

const logs = tone(0.5, 0.08, 55);

/** A hut of logs or a plastered house, perhaps with snow on its roof. */
function cabin(scene: Scene, roof: Colour, walls: Colour = logs) {
  const { pen } = scene;
  const wood = lit(scene, walls),
    tiles = lit(scene, roof);
  spot(pen, 0, 0, 0.8, 0.1, scale(wood, 0.2), 0.6);
  boxes(pen, scale(wood, 0.55))`0.2 -0.88 0.14 0.5`;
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
function courtyard(scene: Scene, isSnowy: boolean) {
  const { pen } = scene;
  const tiles = isSnowy ? white : slate;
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
function bridge(scene: Scene) {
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

/** A white tower whose light turns over the sea, on its rock. */
function lighthouse(scene: Scene) {
  const { pen, mood } = scene;
  const [wall, red, rock] = [tone(0.95, 0.01, 80), tone(0.58, 0.19, 27), tone(0.45, 0.03, 60)].map(
    (colour) => lit(scene, colour),
  ) as [Colour, Colour, Colour];
  const rocks = vecs`-0.42 0.2 0.07, 0.44 0.22 0.06, -0.2 0.26 0.11, 0.22 0.26 0.1, 0 0.3 0.13`;
  for (const [x, wide, tall] of rocks)
    put(scene, x, 0.004, 1, () => {
      pen.scale(wide, tall);
      straight(pen, rounded(scene, 1, rock, 0.4))`-1 0, -0.7 -0.7, -0.1 -1, 0.55 -0.8, 1 0`;
    });
  const half = (high: number) => 0.11 - 0.045 * high;
  for (const ring of range(6)) {
    const [low, high] = [half(ring / 6), half((ring + 1) / 6)],
      [foot, top] = [-0.08 - ring * 0.13, -0.21 - ring * 0.13];
    const paint = rounded(scene, 0.11, ring % 2 ? red : wall);
    straight(pen, paint)`${-low} ${foot}, ${-high} ${top}, ${high} ${top}, ${low} ${foot}`;
  }
  if (mood.night > 0.3)
    for (const side of [-2.2, 2.2]) {
      const beam = ramp(pen, [0, 0], [side, 0], [0, css(warm, 0.55)], [1, css(warm, 0)]);
      straight(pen, beam)`0 -0.95, ${side} -1.2, ${side} -0.72`;
    }
  boxes(pen, scale(red, 0.5))`-0.085 -0.87 0.17 0.02`;
  glowing(scene, -0.045, -0.95, 0.09, 0.08);
  straight(pen, red)`-0.065 -0.95, 0 -1.03, 0.065 -0.95`;
}

function windmill(scene: Scene) {
  const { pen } = scene;
  const wall = lit(scene, tone(0.9, 0.03, 75)),
    wood = css(lit(scene, tone(0.4, 0.06, 45)));
  straight(pen, rounded(scene, 0.17, wall))`-0.17 0, -0.1 -0.62, 0.1 -0.62, 0.17 0`;
  straight(pen, lit(scene, tone(0.5, 0.13, 35)))`-0.13 -0.62, 0 -0.78, 0.13 -0.62`;
  boxes(pen, wood)`-0.035 -0.15 0.07 0.15`;
  glowing(scene, -0.025, -0.38, 0.05, 0.07);
  for (const wing of range(4))
    put(scene, 0, -0.64, 1, () => {
      pen.rotate(0.5 + (wing * Math.PI) / 2);
      boxes(pen, css(mix(wall, white, 0.4), 0.9))`0.01 0.1 0.09 0.38`;
      boxes(pen, wood)`-0.01 0 0.02 0.5`;
      for (const bar of range(6)) pen.fillRect(0, 0.1 + bar * 0.075, 0.1, 0.008);
    });
}

/** Where the long wall turns as it climbs over the hills, and how high it is there. */
const climb = vecs`1.06 1.08 0.2, 0.62 0.87 0.13, 0.2 0.77 0.085, 0.3 0.66 0.06, 0.66 0.6 0.045, 0.74 0.52 0.034, 0.5 0.45 0.026, 0.44 0.36 0.02, 0.6 0.3 0.015`;

function longWall(scene: Scene) {
  const { pen, wide, mood } = scene;
  const stone = lit(scene, tone(0.74, 0.045, 75)),
    count = 150;
  const veiled = (colour: Colour, tall: number) =>
    mix(colour, mood.haze, 0.45 * (1 - Math.min(1, tall / 0.12)));
  const way = range(count + 1).map((step) => along(climb, 1 - step / count));
  for (const step of range(count)) {
    const [at, y, tall] = way[step]!,
      [to, next, high] = way[step + 1]!;
    const [left, right] = [at * wide, to * wide];
    const side = css(veiled(scale(stone, 0.62), tall)),
      walk = css(veiled(mix(stone, mood.glow, 0.25), tall));
    const [top, end] = [y - tall, next - high];
    straight(pen, side)`${left} ${y}, ${left} ${top}, ${right} ${end}, ${right} ${next}`;
    const [near, far] = [y - tall * 1.34, next - high * 1.34];
    straight(pen, walk)`${left} ${top}, ${left} ${near}, ${right} ${far}, ${right} ${end}`;
    pen.fillStyle = side;
    const long = Math.abs(right - left) + 0.001;
    if (step % 2) pen.fillRect(Math.min(left, right), y - tall * 1.2, long, tall * 0.24);
  }
  for (const [x, y, tall] of climb.slice(1, -1).toReversed())
    put(scene, x * wide, y, tall, () => {
      boxes(pen, rounded(scene, 1, veiled(stone, tall), 0.55))`-0.8 -2.1 1.6 2.15`;
      for (const tooth of range(4)) pen.fillRect(tooth * 0.5 - 0.88, -2.35, 0.28, 0.3);
      pen.fillStyle = css(veiled(scale(stone, 0.22), tall));
      for (const gate of [-0.5, -0.12, 0.26]) pen.fillRect(gate, -1.6, 0.24, 0.42);
    });
}

/** A round tower under its pointed roof; 1 is half its width. */
function turret(scene: Scene, tall: number) {
  const { pen, mood } = scene;
  const stone = mix(lit(scene, tone(0.82, 0.025, 75)), mood.haze, 0.1);
  boxes(pen, rounded(scene, 1, stone))`-1 ${-tall} 2 ${tall}`;
  pen.fillStyle = css(scale(stone, 0.25));
  if (mood.night > 0.3) glowing(scene, -0.22, 0.7 - tall, 0.44, 0.8);
  else pen.fillRect(-0.22, 0.7 - tall, 0.44, 0.8);
  const tiles = rounded(scene, 1.2, lit(scene, spires));
  straight(pen, tiles)`-1.25 ${-tall}, 0 ${-tall - 3.2}, 1.25 ${-tall}`;
}

const spires = tone(0.42, 0.1, 262);

function castle(scene: Scene) {
  const towers = vecs`-0.36 0.075 0.53, 0.36 0.075 0.47, -0.1 0.07 0.73, 0.16 0.06 0.61, -0.22 0.15 0.34, 0.2 0.17 0.3, 0 0.13 0.39, -0.47 0.06 0.3, 0.47 0.06 0.32`;
  for (const [x, half, tall] of towers) put(scene, x, 0, half, () => turret(scene, tall / half));
  const gate = css(lit(scene, tone(0.3, 0.05, 45)));
  curved(scene.pen, gate)`-0.06 0, -0.05 -0.12, 0 -0.16, 0.05 -0.12, 0.06 0`;
}

function church(scene: Scene) {
  const { pen } = scene;
  put(scene, 0.2, 0, 0.62, () => cabin(scene, spires, tone(0.95, 0.01, 80)));
  put(scene, -0.14, 0, 0.1, () => turret(scene, 6.6));
  boxes(pen, lit(scene, tone(0.8, 0.12, 85)))`-0.146 -1.07 0.012 0.1, -0.17 -1.04 0.06 0.012`;
}

/** Of iron beams, wide below and thin above. */
function ironTower({ pen, mood }: Scene) {
  const iron = mix(lit({ mood }, tone(0.5, 0.05, 55)), warm, 0.6 * mood.night);
  const half = (high: number) => 0.02 + 0.19 * (1 - high) ** 2.6;
  pen.strokeStyle = css(iron);
  pen.lineWidth = 0.012;
  pen.beginPath();
  for (const side of [-1, 1])
    for (const step of range(25)) {
      const [low, high] = [step / 25, (step + 1) / 25];
      pen.moveTo(side * half(low), -low);
      pen.lineTo(side * half(high), -high);
      pen.lineTo(side * half(low) * (step > 5 ? -1 : 0.45), -low);
      pen.lineTo(side * half(high) * (step > 5 ? -1 : 0.45), -high);
    }
  pen.stroke();
  pen.fillStyle = css(iron);
  for (const high of [0.24, 0.45, 0.9])
    pen.fillRect(-half(high) * 1.25, -high, half(high) * 2.5, 0.022);
  pen.fillRect(-0.006, -1.08, 0.012, 0.1);
}

/** Three floors of classrooms, and a flag before them. */
function school(scene: Scene) {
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
function tent(scene: Scene) {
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
function yurts(scene: Scene) {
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

/** What people built in a landscape, and how large it is there; most is drawn around 0 0. */
interface House {
  size: number;
  draw?(scene: Scene, isSnowy: boolean): void;
  /** What reaches across the picture. */
  spread?(scene: Scene, x: number, ground: number, isSnowy: boolean): void;
}

const golden = tone(0.72, 0.13, 75),
  thatch = tone(0.4, 0.07, 35);

export const houses = {
  longWall: { size: 1, spread: longWall },
  palace: {
    size: 0.44,
    draw(scene, isSnowy) {
      const tiles = isSnowy ? white : golden;
      for (const side of [-0.9, 0.9]) pavilion(scene, side, 0.62, 0.22, 1, tiles);
      pavilion(scene, 0, 1, 0.08, 2, tiles);
    },
  },
  pagoda: {
    size: 0.2,
    draw: (scene, isSnowy) => pavilion(scene, 0, 1, 0.08, 5, isSnowy ? white : slate),
  },
  pavilion: {
    size: 0.24,
    draw: (scene, isSnowy) => pavilion(scene, 0, 1, 0.05, 1, isSnowy ? white : slate),
  },
  /** White houses under dark tiles on both sides of a bridge. */
  oldTown: {
    size: 0.2,
    spread(scene, x, ground) {
      const { wide, random } = scene;
      for (let left = -0.04; left < wide; ) {
        const long = random.between(0.19, 0.27);
        put(scene, left, ground, long, () => tiledHouse(scene, random.pick([1, 2, 2, 3])));
        left += long - 0.002;
      }
      put(scene, x, ground + 0.005, 0.2, () => bridge(scene));
    },
  },
  bridge: { size: 0.26, draw: bridge },
  village: {
    size: 0.3,
    draw(scene, isSnowy) {
      const { random } = scene;
      const plaster = [tone(0.92, 0.02, 80), tone(0.85, 0.05, 80), tone(0.76, 0.06, 60)];
      for (const row of [0, 1, 2])
        for (const place of range(5 - row)) {
          const x = (place - (5 - row) / 2 + random.between(-0.2, 0.2)) * 0.62,
            size = (0.3 + 0.1 * row) * random.between(0.85, 1.15),
            floors = random.pick([1, 1, 2]);
          put(scene, x, row * 0.05 - 0.05, size, () =>
            tiledHouse(scene, floors, isSnowy ? white : slate, random.pick(plaster)),
          );
        }
    },
  },
  courtyard: { size: 0.3, draw: courtyard },
  cabin: { size: 0.27, draw: (scene, isSnowy) => cabin(scene, isSnowy ? white : thatch) },
  castle: { size: 0.44, draw: castle },
  church: { size: 0.36, draw: church },
  ironTower: { size: 0.48, draw: ironTower },
  school: { size: 0.3, draw: school },
  tents: { size: 0.22, draw: tent },
  yurts: { size: 0.24, draw: yurts },
  lighthouse: { size: 0.42, draw: lighthouse },
  windmill: { size: 0.36, draw: windmill },
} satisfies Record<string, House>;

export type HouseName = keyof typeof houses;

export function build(scene: Scene, name: HouseName, x: number, ground: number, isSnowy: boolean) {
  const { size, draw, spread }: House = houses[name];
  const paint = scene.paints?.get(name);
  const own = paint ? { ...scene, pen: above(scene.pen) } : scene;
  if (draw) put(own, x, ground, size, () => draw(own, isSnowy));
  spread?.(own, x, ground, isSnowy);
  if (paint) layDyed(scene.pen, own.pen, paint);
}

/** A clear sheet over what is painted, for what gets a colour of its own. */
function above(pen: Scene["pen"]): Scene["pen"] {
  const sheet = blank(pen.canvas.width, pen.canvas.height);
  sheet.setTransform(pen.getTransform());
  sheet.lineCap = sheet.lineJoin = "round";
  return sheet;
}

function layDyed(pen: Scene["pen"], { canvas }: Scene["pen"], paint: Colour) {
  const { width, height } = canvas;
  const brush = canvas.getContext("2d");
  const image = brush.getImageData(0, 0, width, height);
  dye(image.data, paint);
  brush.putImageData(image, 0, 0);
  pen.save();
  pen.resetTransform();
  pen.drawImage(canvas, 0, 0);
  pen.restore();
}
