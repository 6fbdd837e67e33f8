import { lantern } from "../places/buildings";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import {
  apart,
  boxes,
  type Dot,
  disc,
  even,
  halo,
  oval,
  type Pen,
  stroke,
} from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { board, facet, write } from "../renderer/shapes";
import { cream, gold } from "./emblemMaking";
import type { Sheet } from "./posterPicture";

/** Light from the middle of what stands there, from one colour to the other. */
function glow({ pen, width, height }: Sheet, top: number, from: Colour, to: Colour) {
  const far = Math.max(width, height) * 0.75;
  const middle = [width / 2, (top + height) / 2] as const;
  boxes(pen, halo(pen, middle, 0, far, [0, css(from)], [1, css(to)]))`0 0 ${width} ${height}`;
}

/** What posters are painted on by themselves; the title ends at `top`. */
export const grounds = {
  /** Paper in the colours of what it shows, pale or bold, with a few rings, as on still water. */
  paper(sheet, top) {
    const { pen, width, height, brief } = sheet;
    const { main } = brief.colours;
    const [light, shade] = brief.seed % 2 ? ([0.8, 0.35] as const) : ([0.62, 0] as const);
    glow(sheet, top, mix(main, cream, light), mix(main, cream, shade));
    const size = Math.min(width, height - top);
    for (const ring of range(4))
      disc(pen, width / 2, (top + height) / 2, size * (0.3 + ring * 0.14), css(white, 0.16));
  },

  /** Red paper with waves as on old robes, and lanterns at both sides. */
  lanterns(sheet, top) {
    const { pen, width, height, mood, brief } = sheet;
    glow(sheet, top, tone(0.58, 0.22, 28), tone(0.36, 0.15, 26));
    waves(pen);
    const random = createRandom(brief.seed);
    const size = Math.min(width * 0.07, (height - top) * 0.13);
    for (const [across, far] of dots`0.1 1.1, 0.245 0.72, 0.755 0.72, 0.9 1.1`) {
      const down = size * (1.6 + random.between(0, 0.5)) * far;
      lantern({ pen, mood }, width * across, top + down, size * far);
    }
  },

  /** Flags below the title, balloons at both sides, and paper snow. */
  balloons(sheet, top) {
    const { pen, width, height, brief } = sheet;
    const { main } = brief.colours;
    glow(sheet, top, mix(main, white, 0.85), mix(main, white, 0.4));
    const random = createRandom(brief.seed);
    for (const piece of range(70)) {
      const at = [width * random.next(), height * random.next(), 1, random.between(0, 3)] as const;
      apart(pen, at, () => boxes(pen, bright[piece % 5]!)`0 0 ${width * 0.013} ${width * 0.007}`);
    }
    hangFlags(pen, top);
    const size = Math.min(width * 0.085, (height - top) * 0.15);
    for (const [index, [across, down]] of strings.entries())
      balloon(pen, [width * across, top + (height - top) * down], size, bright[index % 5]!);
  },

  /** Yellow between black stripes, as people know it from danger. */
  stripes(sheet, top) {
    const { pen, width, height } = sheet;
    glow(sheet, top, mix(yellow, white, 0.35), yellow);
    const high = width * 0.035;
    for (const y of [0, height - high]) {
      boxes(pen, "#191919")`0 ${y} ${width} ${high}`;
      pen.fillStyle = css(yellow);
      for (const stripe of range(16)) {
        const x = width * (stripe / 14 - 0.05);
        facet(
          pen,
          dots`${x} ${y + high}, ${x + high} ${y}, ${x + 2 * high} ${y}, ${x + high} ${y + high}`,
        );
      }
    }
  },
} satisfies Record<string, (sheet: Sheet, top: number) => void>;

export type Ground = keyof typeof grounds;

const yellow = tone(0.86, 0.17, 90);

const bright = [5, 85, 235, 150, 45].map((hue) => tone(0.76, 0.14, hue));

/** Where balloons fly, in parts of the free room. */
const strings = dots`0.1 0.3, 0.2 0.2, 0.07 0.56, 0.9 0.27, 0.8 0.18, 0.94 0.53`;

const balloon = (pen: Pen, [x, y]: Dot, size: number, colour: Colour) =>
  apart(pen, [x, y, size], () => {
    stroke(pen, scale(colour, 0.6), 0.03)`0 1.2, 0.12 2, -0.05 3`;
    const shades = [mix(colour, white, 0.6), colour, scale(colour, 0.45)].map((one) => css(one));
    pen.fillStyle = halo(pen, [-0.35, -0.45], 0, 1.7, ...even(shades));
    oval(pen, 0, 0, 1, 1.2);
    facet(pen, dots`0 1.15, -0.12 1.34, 0.12 1.34`);
  });

/** A string of flags in two bows. */
function hangFlags(pen: Pen, top: number) {
  const { width } = pen.canvas;
  const flags = 14,
    wide = width / flags;
  for (const flag of range(flags)) {
    const sag = (x: number) => top + width * 0.05 * Math.abs(Math.sin((x / width) * 2 * Math.PI));
    const [from, to] = [flag * wide, (flag + 0.94) * wide];
    pen.fillStyle = css(bright[flag % 5]!);
    const tip = sag(from) + wide * 1.1;
    facet(pen, dots`${from} ${sag(from)}, ${to} ${sag(to)}, ${(from + to) / 2} ${tip}`);
  }
}

function waves(pen: Pen) {
  const { width, height } = pen.canvas;
  const size = width * 0.07;
  pen.strokeStyle = css(gold, 0.16);
  pen.lineWidth = width * 0.002;
  for (const row of range(Math.ceil(height / size) + 2))
    for (const column of range(Math.ceil(width / size / 2) + 2))
      for (const part of [1, 0.7, 0.4]) {
        pen.beginPath();
        pen.arc((column * 2 + (row % 2)) * size, row * size, size * part, Math.PI, 0);
        pen.stroke();
      }
}

/** A sign on red paper that stands on its corner, as it hangs on doors. */
export function hangSign(pen: Pen, sign: string, top: number) {
  const { width, height } = pen.canvas;
  const half = Math.min(width * 0.24, (height - top) * 0.29);
  const [x, y] = [width / 2, top + (height - top) * 0.54];
  pen.save();
  pen.shadowColor = "rgba(60,0,0,0.5)";
  pen.shadowBlur = half * 0.2;
  pen.shadowOffsetY = half * 0.06;
  apart(pen, [x, y, 1, Math.PI / 4], () => {
    pen.fillStyle = css(gold);
    board(pen, [-half, -half], [half * 2, half * 2], half * 0.08);
    pen.shadowColor = "transparent";
    pen.fillStyle = css(scale(tone(0.52, 0.21, 27), 0.92));
    board(pen, [-half * 0.92, -half * 0.92], [half * 1.84, half * 1.84], half * 0.05);
    pen.strokeStyle = css(gold);
    pen.lineWidth = half * 0.025;
    pen.strokeRect(-half * 0.82, -half * 0.82, half * 1.64, half * 1.64);
  });
  pen.restore();
  const colour = css(mix(gold, [1, 0.95, 0.75], 0.3));
  const type = { size: half * 1.5, face: "brush", weight: 900, colour, align: "center" } as const;
  write({ pen }, sign, x, y + half * 0.02, type);
}

/** The sign that people know from roads, where a warning names nothing to be seen. */
export function warn(pen: Pen, top: number) {
  const { width, height } = pen.canvas;
  const size = Math.min(width * 0.3, (height - top) * 0.36);
  apart(pen, [width / 2, (top + height) / 2 + size * 0.2, size], () => {
    pen.lineJoin = "round";
    pen.lineWidth = 0.2;
    pen.strokeStyle = pen.fillStyle = "#191919";
    facet(pen, dots`0 -1, 1.05 0.8, -1.05 0.8`);
    pen.stroke();
    pen.fillStyle = css(yellow);
    facet(pen, dots`0 -0.82, 0.88 0.7, -0.88 0.7`);
    const type = { size: 1.15, weight: 900, colour: "#191919", align: "center" } as const;
    write({ pen }, "!", 0, 0.12, type);
  });
}

/** What nobody is to do or to bring, crossed out in red. */
export function crossOut(pen: Pen, top: number) {
  const { width, height } = pen.canvas;
  const size = Math.min(width * 0.4, (height - top) * 0.42);
  pen.strokeStyle = css(tone(0.55, 0.22, 27));
  pen.lineWidth = size * 0.14;
  apart(pen, [width / 2, (top + height) / 2, 1, Math.PI / 4], () => {
    pen.beginPath();
    pen.arc(0, 0, size, 0, 7);
    pen.moveTo(-size, 0);
    pen.lineTo(size, 0);
    pen.stroke();
  });
}
