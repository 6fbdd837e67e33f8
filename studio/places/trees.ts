import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { boxes, disc, flow, oval, spot, stroke } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { type Scene, shadesOf } from "./scenery";

/** A tree of height 1 that stands at 0 0. */
type Grow = (scene: Scene, colours: readonly Colour[], isSnowy: boolean) => void;

/** A stem and its boughs under clumps of leaves. */
const crowned: Grow = ({ pen, random, mood }, leaves, isSnowy) => {
  pen.strokeStyle = css(tone(0.32, 0.035, 55));
  pen.lineCap = "butt";
  const boughs = vecs`0 -0.62 0.045, -0.2 -0.66 0.02, 0.22 -0.7 0.02, 0.05 -0.86 0.016`;
  for (const [x, y, thick] of boughs) {
    pen.lineWidth = thick;
    pen.stroke(flow(dots`0 0, ${x * 0.1 + 0.01} -0.34, ${x} ${y}`));
  }
  // From near one sees finer leaves.
  const [count, size] = pen.canvas.height > 400 ? [90, 0.008] : [34, 0.013];
  const sunny = mood.sun[0] > 0.5 ? 1 : -1;
  const clumps = range(24).map((): [number, number] => {
    const around = random.between(0, 6.28),
      out = random.next() ** 0.6;
    return [Math.cos(around) * out * 0.31, -0.67 - Math.sin(around) * out * 0.25];
  });
  // The lower ones lie in the shade of the others.
  for (const [x, y] of clumps.sort(([, one], [, other]) => other - one))
    for (const leaf of range(count)) {
      const [aside, up] = [random.between(-1, 1), random.between(-1, 1)];
      const light = leaf / count + aside * sunny * 0.25 + up * 0.35 - (y + 0.67) * 1.2;
      const colour = mix(
        scale(random.pick(leaves), Math.max(0.34, 0.5 + 0.5 * light)),
        mood.glow,
        Math.max(0, 0.2 * light),
      );
      pen.fillStyle = css(isSnowy && light > 0.85 ? white : colour, 0.92);
      const at = [x + aside * 0.1, y - up * 0.075] as const;
      oval(pen, ...at, size * random.between(0.9, 2.1), size, random.between(0, 3));
    }
};

/** A willow, whose long twigs hang down to the water. */
const weeping: Grow = (scene, leaves) => {
  const { pen, random, mood } = scene;
  stroke(pen, tone(0.32, 0.035, 55), 0.045)`0 0, 0.04 -0.35, -0.02 -0.75`;
  for (const _ of range(230)) {
    const way = random.between(-1, 1),
      x = way * 0.34,
      top = -0.93 + 0.28 * way * way + random.between(0, 0.12);
    const light = random.between(0.55, 1) + (way * (mood.sun[0] - 0.5) > 0 ? 0.15 : 0);
    pen.strokeStyle = css(mix(scale(random.pick(leaves), light), mood.glow, 0.1), 0.85);
    pen.lineWidth = random.between(0.005, 0.011);
    const foot = top + random.between(0.25, 0.68);
    pen.stroke(flow(dots`${x * 0.3} -0.88, ${x} ${top}, ${x * 1.15} ${Math.min(-0.06, foot)}`));
  }
};

/** A fir: boughs that hang, shorter towards its head. */
const tiered: Grow = ({ pen, random, mood }, leaves, isSnowy) => {
  boxes(pen, tone(0.28, 0.03, 50))`-0.016 -0.5 0.032 0.5`;
  const leaf = random.pick(leaves),
    snow = mix(white, mood.sky[0], 0.1 + 0.5 * mood.night),
    sunny = mood.sun[0] > 0.5 ? 1 : -1;
  const rows = 30;
  for (const row of range(rows)) {
    const high = 0.07 + (row / rows) * 0.9,
      half = 0.2 * (1 - row / rows) ** 0.85 + 0.008;
    for (const bough of range(11)) {
      const way = bough / 5 - 1 + random.between(-0.1, 0.1),
        x = way * half * random.between(0.8, 1.08);
      const light = 0.75 + way * sunny * 0.4 + random.between(-0.18, 0.18);
      const isWhite = isSnowy && random.chance(0.42);
      const colour = isWhite ? scale(snow, 0.7 + 0.3 * light) : scale(leaf, light);
      pen.strokeStyle = css(isWhite ? colour : mix(colour, mood.glow, 0.12 * light));
      pen.lineWidth = 0.016 * (1 - 0.5 * (row / rows));
      const drop = 0.025 + 0.05 * Math.abs(way) * (1 - row / rows);
      pen.stroke(flow(dots`0 ${-high - 0.015}, ${x * 0.6} ${-high}, ${x} ${-high + drop}`));
    }
  }
};

/** Long leaves on a bent stem. */
const fanned: Grow = ({ pen, random, mood }, leaves) => {
  const lean = random.between(-0.16, 0.16);
  stroke(pen, tone(0.45, 0.05, 60), 0.028)`0 0, ${lean * 0.3} -0.4, ${lean} -0.8`;
  for (const leaf of range(11)) {
    const way = (leaf / 10) * Math.PI,
      [x, y] = [Math.cos(way) * 0.34, -Math.sin(way) * 0.16];
    pen.strokeStyle = css(mix(random.pick(leaves), mood.glow, leaf % 3 === 0 ? 0.25 : 0));
    pen.lineWidth = 0.03;
    pen.stroke(
      flow(dots`${lean} -0.8, ${lean + x * 0.6} ${-0.84 + y}, ${lean + x} ${-0.7 + y * 0.4}`),
    );
  }
};

/** A clump of bamboo. */
const jointed: Grow = ({ pen, random, mood }, leaves) => {
  for (const stem of range(7)) {
    const x = (stem - 3) * 0.055 + random.between(-0.02, 0.02),
      lean = x * 0.9 + random.between(-0.06, 0.06),
      high = random.between(0.75, 0.98);
    pen.strokeStyle = css(mix(random.pick(leaves), mood.glow, random.between(0, 0.25)));
    pen.lineWidth = 0.013;
    pen.stroke(flow(dots`${x} 0, ${x + lean * 0.3} ${-high * 0.5}, ${x + lean} ${-high}`));
    for (const _ of range(46)) {
      const up = random.between(0.35, 1.02),
        way = random.pick([-1, 1]);
      const at = [x + lean * up ** 1.6 + way * random.between(0, 0.085), -high * up] as const;
      pen.fillStyle = css(mix(scale(random.pick(leaves), 0.6 + 0.5 * up), mood.glow, 0.12), 0.92);
      oval(pen, ...at, 0.04, 0.008, way * random.between(0.3, 0.9));
    }
  }
};

const greens = [tone(0.54, 0.14, 138), tone(0.64, 0.15, 126), tone(0.47, 0.12, 146)];

/** Green leaves, and fruits all over them. */
const laden: Grow = (scene, fruits, isSnowy) => {
  const { pen, random, mood } = scene;
  const leaves = greens.map((leaf) => mix(scale(leaf, 1 - 0.7 * mood.night), mood.haze, 0.1));
  crowned(scene, leaves, isSnowy);
  for (const _ of range(46)) {
    const [around, out] = [random.between(0, 6.28), random.next() ** 0.6];
    const [x, y] = [Math.cos(around) * out * 0.36, -0.66 - Math.sin(around) * out * 0.28];
    disc(pen, x, y, 0.019, css(random.pick(fruits)));
  }
};

/** `tall` is how high they stand at the far shore. */
// biome-ignore format: one tree a line
export const trees = {
  leafy: { tall: 0.2, grow: crowned, leaves: greens },
  firs: { tall: 0.25, grow: tiered, leaves: [tone(0.42, 0.07, 158), tone(0.38, 0.06, 168)] },
  orchard: { tall: 0.16, grow: laden, leaves: [tone(0.62, 0.21, 27), tone(0.56, 0.2, 25)] },
  autumn: { tall: 0.2, grow: crowned, leaves: [tone(0.82, 0.15, 85), tone(0.74, 0.16, 65), tone(0.62, 0.17, 45)] },
  cherry: { tall: 0.18, grow: crowned, leaves: [tone(0.86, 0.09, 5), tone(0.93, 0.05, 10), tone(0.79, 0.13, 0)] },
  willows: { tall: 0.24, grow: weeping, leaves: [tone(0.66, 0.14, 122), tone(0.58, 0.13, 130)] },
  palms: { tall: 0.2, grow: fanned, leaves: greens },
  bamboo: { tall: 0.28, grow: jointed, leaves: greens },
} satisfies Record<string, { tall: number; grow: Grow; leaves: readonly Colour[] }>;

export type TreeName = keyof typeof trees;

interface Grove {
  kind: TreeName;
  count: number;
  /** Between which heights their feet stand, and how tall they are there. */
  feet: readonly [number, number];
  tall: readonly [number, number];
  /** 0 near to 1 at the horizon. */
  far?: number;
  isSnowy: boolean;
  /** Where one stands across the picture. */
  across?(random: Random, index: number): number;
}

const SORTS = 4;

/** Many trees, painted from a few; the nearer stand before the others. */
export function grove(scene: Scene, all: Grove) {
  const { kind, count, feet, tall, far = 0, isSnowy, across = ({ next }) => next() } = all;
  const { pen, wide, mood, random } = scene;
  // Where snow lies, woods are of firs.
  const { grow, leaves: own } = trees[isSnowy && kind === "leafy" ? "firs" : kind];
  const leaves = shadesOf(scene, kind) ?? own;
  const shade = 1 - 0.7 * mood.night;
  const colours = leaves.map((leaf) => mix(scale(leaf, shade), mood.haze, far));
  // As many dots as the tallest shows, but no more than a soft one needs.
  const fine = Math.round(Math.min(640, Math.max(60, tall[1] * pen.canvas.height * 1.1)));
  const sorts = range(SORTS).map((): Canvas => {
    const canvas = createCanvas(fine, fine);
    const brush = canvas.getContext("2d");
    brush.lineCap = brush.lineJoin = "round";
    brush.translate(fine / 2, fine * 0.98);
    brush.scale(fine * 0.93, fine * 0.93);
    grow({ ...scene, pen: brush }, colours, isSnowy);
    return canvas;
  });
  const places = range(count).map((index) => [across(random, index), random.next()] as const);
  for (const [x, near] of places.sort(([, one], [, other]) => one - other)) {
    const foot = feet[0] + (feet[1] - feet[0]) * near,
      size = (tall[0] + (tall[1] - tall[0]) * near) * random.between(0.75, 1.15) * 1.075;
    spot(pen, x * wide, foot, size * 0.24, size * 0.03, [0.02, 0.03, 0.04], 0.4 * (1 - far));
    pen.drawImage(random.pick(sorts), x * wide - size / 2, foot - size * 0.98, size, size);
  }
}
