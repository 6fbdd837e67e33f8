import { Path2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { type Dot, disc, flow, mirroredLine, oval, type Pen } from "../renderer/paint";

/** Draws itself around the middle of a pen, one unit to each side, in the colour that words give to it. */
export type Sign = (pen: Pen, tint?: Colour) => void;

const TURN = Math.PI * 2;
const gold = tone(0.84, 0.14, 88),
  green = tone(0.62, 0.11, 145);

/** An even line, from the one of its sides that ends on the axis both ways. */
const even = (side: readonly Dot[]) => mirroredLine(side).slice(0, -1);

/** Fills a closed line and goes round it with a fine pen. */
function shape(pen: Pen, path: Path2D, colour: Colour) {
  pen.fillStyle = css(colour);
  pen.strokeStyle = css(scale(colour, 0.42), 0.85);
  pen.lineWidth = 0.035;
  pen.lineJoin = "round";
  pen.fill(path);
  pen.stroke(path);
}

const around = (pen: Pen, count: number, draw: (index: number) => void, start = 0) => {
  for (const index of range(count)) {
    pen.save();
    pen.rotate(((index + start) / count) * TURN);
    draw(index);
    pen.restore();
  }
};

interface Bloom {
  petals: number;
  /** How broad each is beside its length, and how far its broadest place is out. */
  broad: number;
  out: number;
  /** Rings of petals, one within the other. */
  rings: number;
  colour: Colour;
  heart: Colour;
}

function bloom({ petals, broad, out, rings, colour, heart }: Bloom): Sign {
  return (pen, tint = colour) => {
    for (const ring of range(rings)) {
      const long = 1 - ring / (rings + 0.6);
      const half = broad * long;
      const side = dots`0 -0.06, ${half * 0.55} ${-long * out * 0.5}, ${half} ${-long * out}, ${half * 0.6} ${-long * 0.94}, 0 ${-long}`;
      const petal = flow(even(side), true);
      around(pen, petals, () => shape(pen, petal, mix(tint, white, 0.12 * ring)), ring / 2);
    }
    disc(pen, 0, 0, rings > 2 ? 0.1 : 0.2, heart);
  };
}

const rose = tone(0.62, 0.2, 15),
  pink = tone(0.82, 0.1, 5);
const five: Bloom = { petals: 5, broad: 0.46, out: 0.62, rings: 1, colour: pink, heart: gold };
const full: Bloom = { petals: 5, broad: 0.56, out: 0.6, rings: 3, colour: rose, heart: gold };
const rays: Bloom = { petals: 15, broad: 0.14, out: 0.6, rings: 2, colour: gold, heart: gold };

function leaf(long: number, half: number): Sign {
  return (pen, tint = green) => {
    const side = dots`0 ${-long}, ${half * 0.7} ${-long * 0.45}, ${half} 0, ${half * 0.6} ${long * 0.5}, 0 ${long * 0.9}`;
    shape(pen, flow(even(side), true), tint);
    pen.stroke(flow(dots`0 ${-long * 0.7}, 0 ${long * 1.1}`));
  };
}

/** A line whose corners lie far out and near in turn. */
const spiky = (count: number, near: number): Dot[] =>
  range(2 * count).map((index) => {
    const [far, angle] = [index % 2 ? near : 1, (index / count) * Math.PI];
    return [Math.sin(angle) * far, -Math.cos(angle) * far];
  });

function straight(corners: readonly Dot[]): Path2D {
  const path = new Path2D();
  for (const corner of corners) path.lineTo(...corner);
  return path;
}

function angular(corners: readonly Dot[]): Path2D {
  const path = straight(corners);
  path.closePath();
  return path;
}

const star: Sign = (pen, tint = gold) => shape(pen, angular(spiky(5, 0.48)), tint);

const moon: Sign = (pen, tint = gold) => {
  const path = new Path2D();
  path.arc(0, 0, 0.9, 0.7, TURN - 0.7);
  path.arc(0.45, 0, 0.62, TURN - 1.2, 1.2, true);
  path.closePath();
  shape(pen, path, tint);
};

const sun: Sign = (pen, tint = tone(0.78, 0.16, 60)) => {
  shape(pen, angular(spiky(12, 0.72)), mix(tint, gold, 0.6));
  disc(pen, 0, 0, 0.58, tint);
};

const flake: Sign = (pen, tint = tone(0.75, 0.08, 240)) => {
  pen.strokeStyle = css(tint);
  pen.lineWidth = 0.09;
  pen.lineCap = "round";
  around(pen, 6, () => {
    for (const line of [dots`0 0, 0 -0.95`, dots`-0.24 -0.85, 0 -0.6, 0.24 -0.85`])
      pen.stroke(straight(line));
  });
};

const cloud: Sign = (pen, tint = tone(0.9, 0.035, 240)) => {
  const path = new Path2D();
  path.moveTo(-0.7, 0.4);
  path.arc(-0.62, 0.08, 0.33, 1.9, 4.6);
  path.arc(-0.1, -0.16, 0.46, 3.6, 5.9);
  path.arc(0.55, 0.05, 0.36, 4.5, 1.4);
  path.closePath();
  shape(pen, path, tint);
};

const drop: Sign = (pen, tint = tone(0.72, 0.11, 235)) => {
  const side = dots`0 -0.95, 0.2 -0.45, 0.56 0.2, 0.4 0.72, 0 0.88`;
  shape(pen, flow(even(side), true), tint);
};

const maple: Sign = (pen, tint = tone(0.62, 0.18, 38)) => {
  const side = dots`0 -1, 0.16 -0.6, 0.42 -0.72, 0.36 -0.32, 0.95 -0.42, 0.7 -0.05, 0.82 0.1, 0.3 0.42, 0.06 0.4, 0 0.95`;
  shape(pen, angular(even(side)), tint);
};

const tree: Sign = (pen, tint = green) => {
  shape(pen, angular(dots`-0.12 0.2, 0.12 0.2, 0.17 0.95, -0.17 0.95`), tone(0.5, 0.07, 60));
  const side = dots`0 -0.95, 0.42 -0.8, 0.55 -0.5, 0.72 -0.15, 0.5 0.28, 0 0.36`;
  shape(pen, flow(even(side), true), tint);
};

const rainbow: Sign = (pen) => {
  pen.lineWidth = 0.13;
  range(5).forEach((index) => {
    pen.strokeStyle = css(tone(0.74, 0.15, 25 + index * 65));
    pen.beginPath();
    pen.arc(0, 0.45, 0.92 - index * 0.13, Math.PI, TURN);
    pen.stroke();
  });
};

const note: Sign = (pen, tint = tone(0.45, 0.09, 270)) => {
  pen.fillStyle = css(tint);
  pen.fill(angular(dots`-0.35 -0.85, 0.62 -0.95, 0.62 -0.65, -0.35 -0.55`));
  for (const [x, y] of dots`-0.35 0.6, 0.55 0.5`) {
    oval(pen, x - 0.2, y, 0.28, 0.2, -0.3);
    pen.fill(angular(dots`${x - 0.04} -0.8, ${x + 0.07} -0.8, ${x + 0.07} ${y}, ${x - 0.04} ${y}`));
  }
};

/** What grows and what is in the sky is drawn as it always is at edges, by what words call it. */
const signs: readonly (readonly [RegExp, Sign])[] = [
  [/雪花/, flake],
  [/星/, star],
  [/月亮|弯月|明月/, moon],
  [/太阳/, sun],
  [/云/, cloud],
  [/[水雨]滴/, drop],
  [/枫/, maple],
  [/彩虹/, rainbow],
  [/音符/, note],
  [/树$/, tree],
  [/梅/, bloom({ ...five, colour: tone(0.68, 0.17, 15) })],
  [/兰/, bloom({ ...five, broad: 0.24, colour: tone(0.72, 0.11, 305) })],
  [/牡丹|玫瑰|月季|蔷薇|芍药|山茶花|康乃馨|大红花/, bloom(full)],
  [/荷花|莲/, bloom({ ...full, petals: 8, broad: 0.26, out: 0.5, rings: 2, colour: pink })],
  [/雏菊/, bloom({ ...rays, colour: [0.97, 0.97, 0.94] })],
  [/菊|葵/, bloom(rays)],
  [/[竹柳]/, leaf(0.95, 0.16)],
  [/[叶草藤枝]/, leaf(0.95, 0.4)],
  // "花边" tells of no flower.
  [/花(?![边纹框])/, bloom(five)],
];

export const signFor = (name: string): Sign | undefined =>
  signs.find(([words]) => words.test(name))?.[1];

export const flower = bloom(five),
  foliage = leaf(0.95, 0.38);
