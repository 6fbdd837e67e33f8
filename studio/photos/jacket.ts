import { type Canvas, createCanvas, Path2D } from "@napi-rs/canvas";
import { isMale, type Person } from "../figures/person";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import {
  blank,
  boxes,
  curved,
  type Dot,
  disc,
  fall,
  flow,
  line,
  type Pen,
  ramp,
  straight,
  stroke,
  sweep,
} from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { between } from "./joints";

/** What is worn over the trunk, and what shows in its opening. Seen from near, such clothes are flat and sharp. */
const cuts = {
  suit: ["jacket", "shirt"],
  blazer: ["jacket", "knit"],
  coat: ["jacket", "knit"],
  doctor: ["jacket", "knit"],
  shirt: ["shirt", "shirt"],
  knit: ["knit", "knit"],
} as const;

export const cutOf = ({ costume }: Person) =>
  costume in cuts ? cuts[costume as keyof typeof cuts] : undefined;

export const linen: Colour = [0.84, 0.85, 0.88];

/** Where someone has their chin, how far their eyes are from their mouth, and half of how wide their neck is. */
interface Wearer {
  chin: Dot;
  size: number;
  neck: number;
}

/** The measures and the cloths of one garment; heights and widths count from the chin. */
interface Pattern {
  isJacket: boolean;
  wool: Colour;
  /** What is worn below it, or the same. */
  inner: Colour;
  /** Half of how wide the collar and the shoulders are. */
  collar: number;
  wide: number;
}

/** Suits are dark and a doctor's coat is white, whatever colours someone wears otherwise. */
function woolOf({ costume, colours: { main } }: Person, isJacket: boolean): Colour {
  if (costume === "doctor") return linen;
  if (costume === "suit") return mix(main, [0.012, 0.014, 0.022], 0.55);
  return mix(main, white, isJacket ? 0.015 : 0.03);
}

/** Draws tailored clothes: what lies behind the neck, and what lies before it. */
export function tailor(width: number, height: number, wearer: Wearer, person: Person) {
  const { size, chin, neck } = wearer;
  const { colours, age } = person;
  const [outer, under] = cutOf(person) ?? cuts.suit;
  const isJacket = outer === "jacket";
  const wool = woolOf(person, isJacket);
  const below = under === "shirt" ? linen : mix(colours.second, white, 0.04);
  const inner = isJacket ? below : wool;
  const collar = neck + 0.06;
  const pattern = { isJacket, wool, inner, collar, wide: age === "woman" ? 0.95 : 1.04 };
  const begin = () => {
    const pen = blank(width, height);
    pen.translate(...chin);
    pen.scale(size, size);
    pen.lineCap = "round";
    return pen;
  };
  const [behind, before, cloth] = [begin(), begin(), begin()];
  const nape = fall(behind, 0.05, 0.8, scale(inner, 0.3), scale(inner, 0.55));
  curved(behind, nape)`${-collar} 0.16, 0 0.02, ${collar} 0.16, ${collar} 0.9, ${-collar} 0.9`;
  twice(cloth, (lit) => {
    drawHalf(cloth, pattern, isJacket ? lit : 1 + 0.3 * (lit - 1), size);
    if (isJacket) drawLapel(cloth, pattern, lit, size);
  });
  weave(cloth, outer === "knit" ? 0.1 : 0);
  if (isJacket) drawFront(before, pattern);
  else lay(before.canvas, cloth.canvas, 0);
  if (!isJacket && under === "shirt") openNeck(before, collar);
  if (under === "knit") drawRoll(before, inner, collar, size);
  else {
    if (isJacket && isMale(age)) drawTie(before, colours.accent, size);
    else drawButtons(before, inner);
    drawCollar(before, inner, collar, size);
  }
  if (isJacket) lay(before.canvas, cloth.canvas, 0.4 * size);
  return { behind: behind.canvas, before: before.canvas };
}

/** One half of the trunk with its sleeve and its folds. */
function drawHalf(pen: Pen, { isJacket, wool, collar, wide }: Pattern, lit: number, size: number) {
  const tones = [isJacket ? 0.8 * lit : 1, 1.25 * lit, lit, 0.5].map((part) => scale(wool, part));
  pen.fillStyle = ramp(
    pen,
    [isJacket ? 0.6 : 0, 0.6],
    [3.6 * wide, 3.4],
    ...([0, 0.35, 0.7, 1] as const).map((at, index) => [at, tones[index]!] as const),
  );
  const side = dots`${collar} 0.2, ${collar + 0.22} 0.5, ${1.55 * wide} 0.82, ${2.5 * wide} 1.16, ${3 * wide} 1.5, ${3.3 * wide} 2.4, ${3.6 * wide} 5, 2 5.4`;
  const middle = isJacket
    ? dots`0 5.2, 0.2 4.6, 0.5 3, 0.72 1.5, ${collar - 0.04} 0.8`
    : dots`-0.1 5.2, -0.1 0.8`;
  pen.fill(flow([...side, ...middle], true));
  pen.filter = `blur(${0.06 * size}px)`;
  // Folds are hardly seen in white cloth.
  const fold = (deep: number) => css(scale(wool, 0.25 + 0.4 * wool[1]), deep);
  const sleeve = dots`2.55 1.22, 2.36 2, 2.36 3, 2.5 5`.map(([x, y]): Dot => [x * wide, y]);
  line(pen, sleeve, 0.07, fold(0.8));
  stroke(pen, fold(0.35), 0.12)`${1.2 * wide} 0.95, ${1.5 * wide} 1.5, ${1.6 * wide} 2.2`;
  stroke(pen, fold(0.6), 0.1)`${2.3 * wide} 2.5, ${1.9 * wide} 2.95, ${1.5 * wide} 3.4`;
  stroke(pen, fold(0.45), 0.08)`${2.8 * wide} 2.2, ${3 * wide} 2.8, ${2.9 * wide} 3.6`;
  pen.filter = "none";
}

/** The lapel of a jacket, and its collar above it, which goes on behind the neck. */
function drawLapel(pen: Pen, { wool, collar: n }: Pattern, lit: number, size: number) {
  const [light, dark] = [scale(wool, 1.45 * lit), scale(wool, 1.1 * lit)];
  const facing = ramp(pen, [0.9, 0.6], [1.6, 2.8], [0, light], [1, dark]);
  const leaf = (dots: readonly Dot[]) => {
    const edge = rounded(dots, 0.04);
    raised(pen, 0.07 * size);
    pen.fillStyle = facing;
    pen.fill(edge);
    pen.shadowColor = "#0000";
    pen.lineWidth = 0.012;
    pen.strokeStyle = css(scale(wool, 1.9 * lit), 0.35);
    pen.stroke(edge);
  };
  leaf(
    dots`0.86 1.06, 1.2 1.5, 1.68 1.44, 1.62 2.1, 1.1 3.5, 0.3 5.2, 0.05 5.2, 0.4 3.1, 0.66 1.7`,
  );
  leaf(
    dots`${n} 0.24, ${n + 0.16} 0.4, ${n + 0.36} 0.58, 1.42 0.98, 1.44 1.34, 1.2 1.5, 0.8 1.18, ${n + 0.04} 0.6`,
  );
}

/** A form whose corners are round, as those of thick cloth are. */
function rounded(dots: readonly Dot[], radius: number): Path2D {
  const path = new Path2D();
  const [x, y] = between(dots.at(-1)!, dots[0]!);
  path.moveTo(x, y);
  for (const [at, dot] of dots.entries()) {
    const next = between(dot, dots[(at + 1) % dots.length]!);
    path.arcTo(...dot, ...next, radius);
    path.lineTo(...next);
  }
  path.closePath();
  return path;
}

/** What shows between the lapels. */
function drawFront(pen: Pen, { inner, collar: n }: Pattern) {
  const shades = [0.45, 1, 0.95, 0.45].map((part) => scale(inner, part));
  const cloth = sweep(pen, -1.1, 1.1, ...shades);
  straight(pen, cloth)`${-n} 0.6, 0 0.92, ${n} 0.6, 1.1 1, 0.9 5, -0.9 5, -1.1 1`;
}

/** Draws on both sides of the middle, one of which has more light. */
function twice(pen: Pen, draw: (lit: number) => void) {
  for (const side of [1, -1]) {
    pen.save();
    pen.scale(side, 1);
    draw(side < 0 ? 1.12 : 0.92);
    pen.restore();
  }
}

/** What is drawn from now on casts a soft shadow on what lies below it. */
export function raised(pen: Pen, far: number) {
  pen.shadowColor = "rgba(0,0,0,0.55)";
  pen.shadowBlur = 1.6 * far;
  pen.shadowOffsetY = 0.5 * far;
}

function drawTie(pen: Pen, colour: Colour, size: number) {
  const shades = [
    scale(colour, 0.3),
    scale(colour, 0.9),
    mix(colour, white, 0.12),
    scale(colour, 0.35),
  ];
  const silk = sweep(pen, -0.36, 0.36, ...shades);
  pen.save();
  raised(pen, 0.08 * size);
  straight(pen, silk)`-0.14 1.25, 0.14 1.25, 0.38 4.6, -0.38 4.6`;
  pen.clip();
  pen.shadowColor = "#0000";
  for (const step of range(12))
    stroke(
      pen,
      css(mix(colour, white, 0.5), 0.4),
      0.035,
    )`-0.5 ${1.9 + 0.3 * step}, 0.5 ${1.4 + 0.3 * step}`;
  pen.restore();
  pen.save();
  raised(pen, 0.05 * size);
  straight(pen, silk)`-0.24 0.82, 0.24 0.82, 0.15 1.32, -0.15 1.32`;
  pen.restore();
}

function drawButtons(pen: Pen, colour: Colour) {
  for (const side of [-0.17, 0.17])
    stroke(pen, css(scale(colour, 0.45), 0.3), 0.014)`${side} 0.9, ${side} 5`;
  for (const low of [1.5, 2.3, 3.1]) {
    disc(pen, 0.008, low + 0.015, 0.052, css(scale(colour, 0.3), 0.5));
    disc(pen, 0, low, 0.045, mix(colour, white, 0.4));
  }
}

/** Between the leaves of a collar there is no cloth. */
function openNeck(pen: Pen, n: number) {
  pen.globalCompositeOperation = "destination-out";
  straight(pen, "#000")`${-n} -0.2, ${0.1 - n} 0.4, 0 0.92, ${n - 0.1} 0.4, ${n} -0.2`;
  pen.globalCompositeOperation = "source-over";
}

/** The two leaves of a turned-down collar, close around the neck. */
const drawCollar = (pen: Pen, colour: Colour, n: number, size: number) =>
  twice(pen, (lit) => {
    const leaf = ramp(
      pen,
      [1, 0.3],
      [0.3, 1.7],
      [0, scale(colour, 0.7 * lit)],
      [0.5, scale(colour, 0.95)],
      [1, mix(colour, white, 0.4)],
    );
    raised(pen, 0.07 * size);
    pen.fillStyle = leaf;
    pen.fill(
      rounded(
        dots`${n - 0.06} 0.14, ${n - 0.16} 0.42, 0.34 0.74, 0.02 0.9, 0.12 1.1, 0.46 1.46, 0.8 1.12, ${n + 0.08} 0.6, ${n + 0.02} 0.26`,
        0.05,
      ),
    );
  });

/** A high collar of wool. */
function drawRoll(pen: Pen, colour: Colour, n: number, size: number) {
  const shades = [scale(colour, 0.4), colour, mix(colour, white, 0.08), scale(colour, 0.4)];
  pen.save();
  raised(pen, 0.05 * size);
  curved(
    pen,
    sweep(pen, -n, n, ...shades),
  )`${-n} 0.16, 0 0.4, ${n} 0.16, ${n + 0.06} 0.8, 0 1.1, ${-n - 0.06} 0.8`;
  pen.restore();
  for (let at = -n; at < n; at += 0.07) {
    const bow = (at / n) ** 2;
    stroke(
      pen,
      css(scale(colour, 0.4), 0.35),
      0.014,
    )`${at} ${0.38 - 0.22 * bow}, ${at * 1.05} ${1.02 - 0.25 * bow}`;
  }
}

/** Fine threads, and stripes so far from each other, if there are any. */
function weave(pen: Pen, stripes: number) {
  const tile = createCanvas(64, 64);
  const thread = tile.getContext("2d");
  const random = createRandom(3);
  for (const dot of range(64 * 64)) {
    const [x, y] = [dot % 64, Math.floor(dot / 64)];
    const deep = ((x + y) % 4 < 2 ? 0.03 : 0) + 0.06 * random.next();
    const isLight = random.next() < 0.5;
    boxes(
      thread,
      isLight ? `rgba(255,255,255,${deep / 2})` : `rgba(0,0,0,${1.2 * deep})`,
    )`${x} ${y} 1 1`;
  }
  const { width, height } = pen.canvas;
  pen.save();
  pen.globalCompositeOperation = "source-atop";
  if (stripes > 0)
    for (let at = -4; at < 4; at += stripes) boxes(pen, "rgba(255,255,255,0.13)")`${at} 0 0.02 6`;
  pen.resetTransform();
  boxes(pen, pen.createPattern(tile, "repeat")!)`0 0 ${width} ${height}`;
  pen.restore();
}

/** Lays something over a figure, which takes its shade; what is behind the figure doesn't. */
export function lay(figure: Canvas, over: Canvas, zoom: number) {
  const pen = figure.getContext("2d");
  pen.save();
  pen.resetTransform();
  pen.globalCompositeOperation = "source-atop";
  pen.shadowColor = "rgba(30,10,5,0.5)";
  pen.shadowBlur = zoom * 0.25;
  pen.shadowOffsetY = zoom * 0.1;
  pen.drawImage(over, 0, 0);
  pen.globalCompositeOperation = "source-over";
  pen.shadowColor = "#0000";
  pen.drawImage(over, 0, 0);
  pen.restore();
}
