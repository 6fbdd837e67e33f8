/*
 * Grows branches and scatters what falls from them. A branch is drawn by a function that calls
 * itself for two thinner twigs at each end and notes the points it passes; only then are blossoms
 * set around these points, so that they cover the bark. The ring of petals is exported for other
 * flowers too, and it uses whatever fill the pen holds.
 */
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { type Dot, disc, flow, oval, type Pen, spot } from "../renderer/paint";
import type { Vec } from "../renderer/space";
import type { Scene } from "./scenery";

/** A branch with blossoms or leaves that grows from a point. */
export function branch(
  scene: Scene,
  from: Dot,
  angle: number,
  long: number,
  leaf: readonly Colour[],
  bark: Colour,
) {
  const { pen, random } = scene;
  const tips: Dot[] = [];
  const grow = ([x, y]: Dot, way: number, length: number, thick: number) => {
    const bend = way + random.between(-0.25, 0.25);
    // The middle follows the old direction and the end the bent one, which curves the twig.
    const to = [x + Math.cos(bend) * length, y + Math.sin(bend) * length] as const,
      middle = [x + Math.cos(way) * length * 0.5, y + Math.sin(way) * length * 0.5] as const;
    pen.strokeStyle = css(bark);
    pen.lineWidth = thick;
    pen.stroke(flow([[x, y], middle, to]));
    tips.push(middle, to);
    // The twig is already drawn and noted when this stops the growth. Lengths start at 0.36 of
    // `long` and shrink to 0.58 to 0.78 each time, so there are three to five generations, or 7 to
    // 31 twigs.
    if (length < long * 0.16) return;
    for (const side of [-1, 1]) {
      const turn = bend + side * random.between(0.2, 0.6);
      grow(to, turn, length * random.between(0.58, 0.78), thick * 0.6);
    }
  };
  grow(from, angle, long * 0.36, long * 0.035);
  const size = long * 0.05;
  for (const [x, y] of tips)
    for (let flower = 0; flower < 7; flower++) {
      const at: Dot = [x + random.between(-1.7, 1.7) * size, y + random.between(-1.4, 1.4) * size];
      blossom(scene, at, size * random.between(0.35, 0.75), random.pick(leaf));
    }
}

/** Around the middle of a flower: how far out they are, how long and how wide, in parts of its size. */
export function petals(
  pen: Pen,
  [x, y]: Dot,
  count: number,
  size: number,
  [far, long, wide]: Vec,
  turn = 0,
) {
  for (const petal of range(count)) {
    const angle = turn + (petal * Math.PI * 2) / count;
    // The ring is a little flatter than a circle, as if seen at a slant.
    const [across, down] = [Math.cos(angle) * far, Math.sin(angle) * far * 0.85];
    oval(pen, x + across * size, y + down * size, long * size, wide * size, angle);
  }
}

function blossom({ pen, random, mood }: Scene, [x, y]: Dot, size: number, colour: Colour) {
  const turn = random.between(0, 6);
  pen.fillStyle = css(mix(colour, random.chance(0.4) ? mood.glow : scale(colour, 0.6), 0.3), 0.95);
  // Petals centred at 0.5 with a half length of 0.48 reach from 0.02 to 0.98 of the size, so they
  // nearly meet in the middle.
  petals(pen, [x, y], 5, size, [0.5, 0.48, 0.32], turn);
  disc(pen, x, y, size * 0.16, css(scale(colour, 0.45), 0.7));
}

/** Leaves or petals in the air; the nearest are large and soft. */
export function drift({ pen, wide, random }: Scene, colour: Colour) {
  for (const _ of range(24)) {
    const near = random.next() ** 3;
    const x = random.next() * wide,
      y = random.next(),
      big = 0.004 + near * 0.0256;
    // The cube makes near ones rare: the draw must exceed about 0.77 to get here. They become soft
    // spots with twice the radii, which looks out of focus.
    if (near > 0.45) {
      spot(pen, x, y, big * 2.16, big * 1.2, colour, 0.65);
      continue;
    }
    pen.fillStyle = css(mix(colour, white, random.next() * 0.4), 0.9);
    oval(pen, x, y, big * 1.08, big * 0.6 * random.between(0.4, 1), random.between(0, 3));
  }
}
