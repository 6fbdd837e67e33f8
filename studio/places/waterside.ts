import { css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { apart, boxes, type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { floor } from "./buildings";
import { type CoverName, cover } from "./covers";
import { put } from "./dwellings";
import { HORIZON, type Land, type LandName, namesOf } from "./land";
import { lamppost } from "./landmarks";
import { below, lit, paintPart, type Scene } from "./scenery";
import { ships } from "./ships";
import { relief } from "./terrain";
import { water, waves } from "./water";

/** A way that winds from a height of the picture to the viewer. */
function winding({ wide, mood }: Scene, top: number, broad: number) {
  const lean = mood.sun[0] < 0.5 ? 1 : -1;
  const edge = (side: number) =>
    range(17).map((step): Dot => {
      const near = (step / 16) ** 1.7;
      const x = wide * (0.5 + lean * 0.2 * Math.sin(near * 4.4) * (0.3 + near));
      return [x + side * (0.006 + broad * near), top + (1.04 - top) * near];
    });
  return flow([...edge(-1), ...edge(1).reverse()], true);
}

/** White water that falls from a cliff into its mist. */
export function paintFalls({ scene, bank, place }: Land) {
  const { pen, wide, mood, random } = scene;
  const x = wide * place,
    top = bank - 0.36,
    half = 0.045;
  const sunny: Scene = { ...scene, mood: { ...mood, sun: [1 - place, 0.2] } };
  relief(sunny, "cliff", { y: bank, rise: 0.44, far: 0.08 });
  // Strand by strand, some of them in the shade of others.
  for (const strand of range(110)) {
    const at = x + random.between(-1, 1) * half,
      from = top + 0.5 * Math.abs(at - x) + random.between(0, 0.012),
      spread = x + (at - x) * random.between(1.1, 1.7);
    pen.strokeStyle = css(mix(white, mood.sky[0], strand % 3 ? 0.1 : 0.8), 0.7);
    pen.lineWidth = random.between(0.001, 0.005);
    pen.stroke(flow(dots`${at} ${from}, ${at} ${top + 0.06}, ${spread} ${bank + 0.012}`));
  }
  for (const _ of range(18)) {
    const at = [x + random.between(-0.12, 0.12), bank - random.next() * 0.05] as const;
    spot(pen, ...at, 0.09, 0.035, white, 0.35);
  }
}

function lotusLeaf({ pen, mood }: Scene, x: number, y: number, size: number) {
  const green = tone(0.52, 0.1, 150),
    low = size * 0.3;
  const shade = [css(mix(green, mood.glow, 0.4)), css(scale(green, 0.5))] as const;
  pen.fillStyle = ramp(pen, [x - size, y - low], [x + size, y + low], [0, shade[0]], [1, shade[1]]);
  oval(pen, x, y, size, size * 0.34);
  pen.strokeStyle = css(scale(green, 0.5), 0.5);
  pen.lineWidth = size * 0.02;
  for (const vein of range(9)) {
    const tip = [x + Math.cos(vein * 0.7) * size * 0.9, y + Math.sin(vein * 0.7) * low] as const;
    pen.stroke(flow([[x, y], tip]));
  }
}

function lotus({ pen }: Scene, x: number, y: number, size: number) {
  const pink = tone(0.8, 0.12, 0);
  pen.fillStyle = fall(pen, -size, 0, pink, mix(pink, white, 0.75));
  for (const lean of [-1.15, 1.15, -0.75, 0.75, -0.35, 0.35, 0]) {
    apart(pen, [x, y, 1, lean], () => {
      const half = size * (0.55 - 0.12 * Math.abs(lean));
      oval(pen, 0, -half, size * 0.22, half);
    });
  }
}

/** Leaves on still water, and flowers among them. */
function lotuses(scene: Scene, top: number) {
  const { wide, random } = scene;
  for (const row of range(60)) {
    const near = (row / 59) ** 1.4,
      x = random.next() * wide,
      y = top + (1.01 - top) * near,
      size = 0.025 + 0.11 * near;
    lotusLeaf(scene, x, y, size);
    if (row % 2 === 0)
      lotus(scene, x + size * random.between(-0.6, 0.6), y - size * 0.4, size * 0.75);
  }
}

/** Water mirrors all that is painted so far; the near shore hides its end. */
export function paintWater(land: Land, isOpen: boolean) {
  const { scene, has, isSea, bank, ground, shore } = land;
  const { pen, wide, mood } = scene;
  const blue = isSea ? tone(0.52, 0.11, 225) : tone(0.42, 0.08, 215);
  const colour = mix(lit(scene, blue), mood.sky[0], 0.4),
    clear = has("mirror") ? 1 : isSea ? 0.3 : 0.5;
  if (
    has("river") &&
    !has("lake", "sea", "oldTown", "karst", "city", "bridge", ...namesOf(ships))
  ) {
    pen.save();
    pen.clip(winding(scene, bank - 0.012, 0.34));
    water(scene, bank - 0.012, colour, clear);
    pen.restore();
    return;
  }
  water(scene, isSea ? HORIZON : bank, colour, clear);
  if (isSea && clear < 1) waves(scene, HORIZON, colour);
  if (has("lotus")) lotuses(scene, bank + 0.03);
  // Nearer than what is built there, and beside it.
  if (has("rocks")) ships.rocks(scene, wide * (1 - land.place), HORIZON + 0.17);
  if (!scene.isMoving) paintShips(land, isOpen);
  // Nobody stands on water.
  if (!isOpen || !has("oldTown", "lotus", "city")) paintCoast(scene, ground, shore);
}

const sailing = namesOf(ships).filter((name) => name !== "rocks");
export const isSailing = (name: LandName) => sailing.some((ship) => ship === name);

/** So far a ship gets in a second. */
const SPEED = 0.028;

/** They lie at their place, or pass the middle so many seconds ago. */
export function paintShips({ scene, has, those, place }: Land, isOpen: boolean, time?: number) {
  const x = time === undefined ? scene.wide * place : scene.wide / 2 + SPEED * time;
  // Whoever is on a bridge sees them over its rail.
  const y = HORIZON + (has("bridge") && !isOpen ? 0.055 : 0.09);
  for (const name of those(sailing))
    paintPart(scene, name, () => ships[name](scene, x, y + 0.002 * Math.sin((time ?? 0) * 2)));
}

/** The shore on this side, where people stand. */
function paintCoast(scene: Scene, ground: CoverName, y: number) {
  const { pen, wide, mood } = scene;
  const wave = ground === "quay" ? 0 : 1;
  const line = dots`-0.05 ${y + wave * 0.02}, ${wide * 0.3} ${y - wave * 0.015}, ${wide * 0.65} ${y + wave * 0.025}, ${wide + 0.05} ${y - wave * 0.03}`;
  pen.save();
  pen.clip(below(line));
  cover(scene, ground, y - 0.04 * wave);
  pen.restore();
  if (ground !== "sand") return;
  const foam = mix(white, mood.sky[1], 0.2 + 0.4 * mood.night);
  for (const [back, thick, alpha] of vecs`0.03 0.004 0.4, 0.014 0.006 0.6, 0 0.011 0.9`) {
    pen.strokeStyle = css(foam, alpha);
    pen.lineWidth = thick;
    pen.stroke(flow(line.map(([x, at]) => [x, at - back])));
  }
}

/** The bridge that people stand on: its stones, and its arched rail before the river. */
export function paintBridge({ scene }: Land) {
  const { pen, wide } = scene;
  const stone = lit(scene, tone(0.74, 0.02, 85));
  floor(scene, 0.82, stone, scale(stone, 0.8), scale(stone, 0.3));
  const top = (x: number) => 0.655 + 0.08 * ((2 * x) / wide - 1) ** 2;
  for (let x = 0; x < wide; x += 0.005) {
    boxes(pen, stone)`${x} ${top(x)} 0.006 0.03, ${x} ${top(x) + 0.11} 0.006 0.1`;
    const gap = boxes(pen, scale(stone, 0.3));
    gap`${x} ${top(x) + 0.03} 0.006 0.007, ${x} ${top(x) + 0.2} 0.006 0.01`;
  }
  for (let x = 0.03; x < wide; x += 0.11) {
    boxes(pen, scale(stone, 0.75))`${x} ${top(x) - 0.02} 0.026 0.15`;
    disc(pen, x + 0.013, top(x) - 0.03, 0.019, scale(stone, 0.6));
  }
  for (const x of [0.085, 0.305, 0.695, 0.915])
    put(scene, x * wide, top(x * wide), 0.34, () => lamppost(scene));
}

export function paintPath({ scene, isWet, isSnowy, bank, shore }: Land) {
  const top = isWet ? shore : bank;
  const sand = lit(scene, isSnowy ? tone(0.84, 0.02, 250) : tone(0.82, 0.05, 75));
  const colours = [mix(sand, scene.mood.haze, 0.4), sand, scale(sand, 0.8)];
  scene.pen.fillStyle = fall(scene.pen, top, 1, ...colours);
  scene.pen.fill(winding(scene, top, 0.13));
}

/** Asphalt with its white line: it leads away from the viewer, or past them behind whoever stands on it. */
export function paintRoad({ scene, isWet, bank, shore }: Land, isOpen: boolean) {
  const { pen, wide, mood } = scene;
  const grey = mix(lit(scene, tone(0.5, 0.012, 250)), mood.haze, 0.12),
    line = css(mix(lit(scene, tone(0.97, 0.01, 90)), grey, 0.15));
  const colours = [mix(grey, mood.haze, 0.3), grey, scale(grey, 0.75)];
  if (!isOpen) {
    const top = 0.8;
    boxes(pen, fall(pen, top, 1, ...colours))`0 ${top} ${wide} ${1 - top}`;
    boxes(pen, line)`0 ${top + 0.008} ${wide} 0.004`;
    for (let x = 0.03; x < wide; x += 0.2) boxes(pen, line)`${x} 0.925 0.11 0.008`;
    return;
  }
  const top = isWet ? shore : bank;
  pen.save();
  pen.fillStyle = fall(pen, top, 1, ...colours);
  pen.fill(winding(scene, top, 0.24));
  // Its dashes grow towards the viewer.
  for (const dash of range(7)) {
    const [from, to] = [dash / 7, (dash + 0.5) / 7].map((at) => top + (1.04 - top) * at ** 1.7);
    pen.save();
    pen.beginPath();
    pen.rect(0, from!, wide, to! - from!);
    pen.clip();
    pen.fillStyle = line;
    pen.fill(winding(scene, top, 0.01));
    pen.restore();
  }
  pen.restore();
}
