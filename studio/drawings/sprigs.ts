import type { Path2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { apart, blank, type Dot, disc, flow, mirroredLine, type Pen } from "../renderer/paint";
import { rowOfSigns } from "./signs";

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
  for (const index of range(count))
    apart(pen, [0, 0, 1, ((index + start) / count) * TURN], () => draw(index));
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

/** So large a sign in flat colours is drawn before it finds its place. */
const FINE = 512;

const flat =
  (sign: string): Sign =>
  (pen, tint) => {
    const whole = { left: 0, top: 0, wide: FINE, high: FINE };
    pen.drawImage(rowOfSigns([sign], blank(FINE, FINE).canvas, whole, tint), -1, -1, 2, 2);
  };

/** What grows and what is in the sky is drawn as it always is at edges, by what words call it. */
const signs: readonly (readonly [RegExp, Sign])[] = [
  [/雪花/, flat("❄️")],
  [/星/, flat("⭐")],
  [/月亮|弯月|明月/, flat("🌙")],
  [/太阳/, flat("☀️")],
  [/云/, flat("☁️")],
  [/[水雨]滴/, flat("💧")],
  [/枫/, flat("🍁")],
  [/彩虹/, flat("🌈")],
  [/音符/, flat("🎵")],
  [/树$/, flat("🌳")],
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
