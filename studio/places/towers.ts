import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, disc, fall, flow, stroke } from "../renderer/paint";
import { glowing, put, rounded, slate, warm } from "./dwellings";
import { lit, type Scene } from "./scenery";

/** A building of several storeys, each below its own eaves. */
interface Tower {
  storeys: number;
  /** Half its width at its foot and on top, how high its walls are, and its roof above them. */
  size: readonly [foot: number, top: number, tall: number, peak: number];
  /** How far eaves reach beyond the wall, and how far their corners bend up. */
  eaves: readonly [far: number, lift: number];
  wall: Colour;
  roof: Colour;
  /** How much of the roof is a level ridge. */
  ridge?: number;
  /** What it stands on, how high and half how wide; with so many gates. */
  base?: readonly [colour: Colour, high: number, half: number, gates: number];
}

const [red, brick, gold, green] = [
  tone(0.52, 0.16, 29),
  tone(0.74, 0.055, 72),
  tone(0.8, 0.14, 82),
  tone(0.5, 0.09, 165),
];
const [stone, grey] = [tone(0.9, 0.012, 90), tone(0.58, 0.015, 80)];

/** Those that everybody knows by their looks. */
// biome-ignore format: a table
const towers = {
  yellowCrane: { storeys: 5, size: [0.42, 0.27, 1, 0.22], eaves: [0.15, 0.07], wall: red, roof: gold, base: [stone, 0.08, 0.62, 0] },
  yueyang: { storeys: 3, size: [0.42, 0.28, 0.66, 0.26], eaves: [0.14, 0.1], wall: red, roof: gold, base: [stone, 0.08, 0.6, 0] },
  tengwang: { storeys: 4, size: [0.58, 0.32, 0.78, 0.2], eaves: [0.13, 0.06], wall: red, roof: tone(0.55, 0.09, 190), ridge: 0.4, base: [grey, 0.16, 0.82, 0] },
  leifeng: { storeys: 5, size: [0.31, 0.21, 1, 0.26], eaves: [0.12, 0.05], wall: tone(0.55, 0.1, 40), roof: tone(0.4, 0.04, 190), base: [stone, 0.07, 0.5, 0] },
  wildGoose: { storeys: 7, size: [0.3, 0.13, 1.1, 0.12], eaves: [0.025, 0], wall: brick, roof: scale(brick, 0.75), base: [brick, 0.1, 0.46, 1] },
  bellTower: { storeys: 2, size: [0.36, 0.3, 0.44, 0.28], eaves: [0.14, 0.06], wall: red, roof: green, base: [grey, 0.34, 0.6, 1] },
  heavenHall: { storeys: 3, size: [0.42, 0.2, 0.62, 0.2], eaves: [0.1, 0], wall: red, roof: tone(0.42, 0.13, 262), base: [stone, 0.16, 0.8, 0] },
  heavenGate: { storeys: 2, size: [0.78, 0.64, 0.36, 0.14], eaves: [0.09, 0.03], wall: red, roof: gold, ridge: 0.8, base: [red, 0.36, 1.05, 5] },
  pagoda: { storeys: 5, size: [0.3, 0.15, 1.5, 0.2], eaves: [0.18, 0.05], wall: red, roof: slate, ridge: 0.3 },
  pavilion: { storeys: 1, size: [0.36, 0.36, 0.34, 0.14], eaves: [0.24, 0.05], wall: red, roof: slate, ridge: 0.7 },
  hall: { storeys: 2, size: [0.4, 0.3, 0.7, 0.14], eaves: [0.24, 0.05], wall: red, roof: gold, ridge: 0.7 },
} satisfies Record<string, Tower>;

/** Rounded gates in a wall, the middle one the highest. */
function gatesIn({ pen }: Scene, high: number, half: number, count: number) {
  pen.fillStyle = css(tone(0.16, 0.03, 40));
  for (const gate of range(count)) {
    const aside = gate - (count - 1) / 2;
    const [x, wide] = [aside * half * 0.3, half * 0.085 * (aside === 0 ? 1.25 : 1)];
    pen.fillRect(x - wide, -high * 0.45, 2 * wide, high * 0.45);
    disc(pen, x, -high * 0.45, wide);
  }
}

function drawTower(scene: Scene, tower: Tower, tiles = tower.roof) {
  const { pen, mood } = scene;
  const { storeys, size, eaves, base, ridge = 0 } = tower;
  const [wall, roof] = [lit(scene, tower.wall), lit(scene, tiles)];
  const [foot, top, tall, peak] = size;
  const [far, lift] = eaves;
  const [ground, floor, broad, gates] = base ?? [stone, 0, foot, 0];
  const own = lit(scene, ground);
  boxes(pen, rounded(scene, broad, own, 0.7))`${-broad} ${-floor} ${2 * broad} ${floor}`;
  boxes(pen, mix(own, white, 0.4))`${-broad} ${-floor - 0.012} ${2 * broad} 0.02`;
  gatesIn(scene, floor, broad, gates);
  const high = tall / storeys;
  for (const storey of range(storeys)) {
    const half = foot + (top - foot) * (storey / Math.max(1, storeys - 1));
    const y = -floor - high * storey,
      edge = y - high * 0.66,
      isTop = storey === storeys - 1,
      up = high * (isTop ? 0.7 : 1),
      next = half * (isTop ? ridge : 0.94);
    boxes(pen, rounded(scene, half, wall))`${-half} ${y - up} ${2 * half} ${up}`;
    // Pillars between the windows, which are lit at night.
    for (const bay of range(5)) {
      const x = (bay - 2) * half * 0.38 - half * 0.1;
      if (mood.night > 0.3) glowing(scene, x, y - high * 0.55, half * 0.2, high * 0.4);
      else boxes(pen, scale(wall, 0.35))`${x} ${y - high * 0.52} ${half * 0.2} ${high * 0.36}`;
    }
    const end = isTop ? y - high * 0.8 - peak : y - high;
    const [out, bend] = [half + far, half + far * 0.4];
    // Their edge sags between corners that bend up, and so does the slope above it.
    const edges = flow(
      dots`${-out} ${edge - lift}, ${-bend} ${edge}, ${bend} ${edge}, ${out} ${edge - lift}`,
    );
    edges.quadraticCurveTo(next + (out - next) * 0.4, edge - lift, next, end);
    edges.lineTo(-next, end);
    edges.quadraticCurveTo(-next - (out - next) * 0.4, edge - lift, -out, edge - lift);
    pen.fillStyle = fall(pen, end, edge, mix(roof, mood.glow, 0.25), scale(roof, 0.6));
    pen.fill(edges);
  }
  if (ridge === 0) disc(pen, 0, -floor - tall * 0.98 - peak + high * 0.18, 0.022, lit(scene, gold));
}

/** Pink balls on pillars, one above the other below a needle. */
function pearlTower(scene: Scene) {
  const { pen, mood } = scene;
  const steel = lit(scene, tone(0.75, 0.02, 250));
  const pink = mix(lit(scene, tone(0.62, 0.17, 5)), warm, 0.25 * mood.night);
  stroke(pen, steel, 0.03)`-0.2 0, -0.05 -0.4`;
  stroke(pen, steel, 0.03)`0.2 0, 0.05 -0.4`;
  for (const x of [-0.045, 0, 0.045]) boxes(pen, steel)`${x - 0.014} -0.95 0.028 0.95`;
  boxes(pen, steel)`-0.009 -1.42 0.018 0.5`;
  for (const [y, size] of dots`-0.36 0.125, -0.88 0.085, -1.08 0.035`) {
    pen.save();
    pen.translate(0, y);
    disc(pen, 0, 0, size, rounded(scene, size, pink));
    pen.restore();
  }
}

/** A house of the table, in the colour of its own roof or of snow. */
const built = (tower: Tower, size: number) => ({
  size,
  roof: tower.roof,
  draw: (scene: Scene, roof: Colour) => drawTower(scene, tower, roof),
});

/** A hall between two smaller ones. */
function palace(scene: Scene, roof: Colour) {
  for (const side of [-0.9, 0.9])
    put(scene, side, 0, 0.62, () => drawTower(scene, towers.pavilion, roof));
  drawTower(scene, towers.hall, roof);
}

export const sights = {
  palace: { size: 0.44, draw: palace, roof: gold },
  pagoda: built(towers.pagoda, 0.2),
  pavilion: built(towers.pavilion, 0.36),
  yellowCrane: built(towers.yellowCrane, 0.42),
  yueyang: built(towers.yueyang, 0.44),
  tengwang: built(towers.tengwang, 0.42),
  leifeng: built(towers.leifeng, 0.4),
  wildGoose: built(towers.wildGoose, 0.42),
  bellTower: built(towers.bellTower, 0.44),
  heavenHall: built(towers.heavenHall, 0.46),
  heavenGate: built(towers.heavenGate, 0.42),
  pearlTower: { size: 0.4, draw: pearlTower },
};
