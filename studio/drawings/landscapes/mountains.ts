import { type Colour, css, fromLight } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import { roughness } from "../../renderer/noise";
import { blank, type Dot, oval } from "../../renderer/paint";
import type { Random } from "../../renderer/random";
import type { Scroll } from "./scroll";

interface Peak {
  top: Dot;
  /** How far its slopes reach to each side, and how far they fall on that way. */
  reach: number;
  tall: number;
  /** 1 for a tent, 3 for a pillar. */
  steep: number;
  /** How dark it is, from 0 for what is far. */
  ink: number;
  /** How far below its line it is lost in mist. */
  mist: number;
  /** How much of its rock is seen. */
  rock?: number;
  /** It leans on the one behind it, which is seen again below. */
  isJoined?: boolean;
  /** Where it ends in still water. */
  foot?: number;
}

/** The height of a mountain's line at each place. */
type Crest = (x: number) => number;

/** What is painted on a mountain, and how far around it no other stands before it. */
interface Open {
  on: number;
  reach: number;
  paint(): void;
}

/** A mountain with lower ones that lean on it. */
export function paintMassif(scroll: Scroll, main: Peak, open?: Open) {
  const { random } = scroll;
  const { top, reach, tall, steep, ink, mist, foot } = main;
  const others = range(9).map((index): Peak => {
    const side = index % 2 === 0 ? 1 : -1;
    const away = side * reach * random.between(0.1, 1.15);
    const low = tall * (0.16 + 0.6 * Math.abs(away / reach)) * random.between(0.85, 1.4);
    const part = random.between(0.22, 0.42);
    return {
      top: [top[0] + away, top[1] + low],
      reach: reach * part,
      tall: tall * part * 1.25,
      steep: steep * random.between(0.9, 1.5),
      ink: Math.min(1, ink * (1 + 0.25 * (low / tall))),
      mist: mist * random.between(0.35, 0.6),
      isJoined: true,
      ...(foot && { foot }),
    };
  });
  paintPeak(scroll, main);
  open?.paint();
  const isClear = ({ top: [x], reach }: Peak) =>
    !open || Math.abs(x - open.on) > open.reach + 0.6 * reach;
  for (const peak of others.filter(isClear).sort((one, other) => one.top[1] - other.top[1]))
    paintPeak(scroll, peak);
}

const bytesOf = ([red, green, blue]: Colour): Colour => [
  255 * fromLight(red),
  255 * fromLight(green),
  255 * fromLight(blue),
];

/** A mountain: a line of the brush, folds of rock running down from it, and mist at its foot. */
export function paintPeak(scroll: Scroll, peak: Peak) {
  const { pen, unit, random } = scroll;
  const { mist, isJoined, foot } = peak;
  const { width, height } = pen.canvas;
  const line = roughness(random, { sharp: 0.5, grit: 0.62, levels: 6 });
  const clouds = roughness(random, { levels: 3 });
  // Deep down it is never seen, whatever the clouds do.
  const lostAt = (x: number, y: number, deep: number) =>
    deep > 1.5 * mist ? 1 : deep / mist + (clouds(x * 3, y * 7) - 0.5) * 0.9;
  const rock = rockOf(peak, random);
  const colour = coloursOf(scroll, peak);
  const crest = crestOf(peak, line);
  const highest = Math.min(...range(width).map((column) => crest(column / unit)));
  const above = Math.max(0, Math.floor(highest * unit) - 6);
  if (above >= height) return;
  const sheet = blank(width, height - above);
  const image = sheet.createImageData(width, height - above);
  const { data } = image;
  for (let column = 0; column < width; column++) {
    const x = column / unit;
    const top = crest(x);
    // Water is level, but no bank is.
    const end = foot ? Math.min(height, (foot + 0.012 * (line(x * 5, 3) - 0.5)) * unit) : height;
    if (top * unit > end) continue;
    const fall = ((crest(x + 1 / unit) - crest(x - 1 / unit)) * unit) / 2;
    // Steep lines are as broad as level ones.
    const lean = Math.min(12, Math.hypot(1, fall));
    const press = 0.3 + 0.7 * smooth(0.35, 0.65, line(x * 9, 7));
    for (let row = Math.max(above, Math.floor(top * unit - lean / 2)); row < end; row++) {
      const deep = row / unit - top;
      if (isJoined && deep > 1.5 * mist) break;
      const lost = lostAt(x, row / unit, deep);
      const veil = 1 - smooth(0.1, 1, lost);
      const edge = Math.min(1, (deep * unit) / lean + 0.5);
      const cover = isJoined ? edge * (1 - smooth(0.3, 1, lost)) : edge;
      if (cover <= 0) continue;
      const outline = press * Math.exp(-((deep / lean / 0.002) ** 2)) * (0.3 + 0.7 * veil);
      const dark = veil > 0 ? outline + veil * rock(x, deep) : outline;
      colour(data, ((row - above) * width + column) * 4, { dark, veil, deep, cover });
    }
  }
  sheet.putImageData(image, 0, 0);
  pen.drawImage(sheet.canvas, 0, above / unit, width / unit, (height - above) / unit);
  if (peak.ink > 0.5) dot(scroll, peak, crest);
}

const crestOf =
  ({ top, reach, tall, steep }: Peak, line: Rough): Crest =>
  (x) => {
    const away = Math.abs(x - top[0]) / reach;
    const slope = away ** steep / (1 + 0.3 * away);
    const rough = (line((x * 2) / reach, 1) - 0.5) * Math.min(1, 0.3 + away);
    return top[1] + tall * (slope + 0.5 * rough);
  };

type Rough = ReturnType<typeof roughness>;

/** How dark the rock of a mountain is so deep below its line: folds spread from its summit, in dry strokes. */
function rockOf({ top: [middle], rock = 1 }: Peak, random: Random) {
  const folds = roughness(random, { sharp: 0.8, grit: 0.55, levels: 4 });
  const fibres = roughness(random, { grit: 0.9, levels: 3 });
  return (x: number, deep: number) => {
    const across = (x - middle) / (0.7 + 1.6 * deep) + middle * 3;
    const fold = folds(across * 9, deep * 4);
    const shade = smooth(0, 0.15, folds(across * 9 + 0.12, deep * 4) - fold);
    const fibre = smooth(0.42, 0.56, fibres(across * 110, deep * 26));
    const crease = smooth(0.6, 0.8, fold) * fibre;
    const wash = 0.12 + 0.35 * Math.exp(-deep / 0.03);
    return wash + rock * (shade * (0.15 + 0.55 * fibre) + 0.4 * crease);
  };
}

interface Spot {
  dark: number;
  veil: number;
  deep: number;
  cover: number;
}

/** Lays ink and pigment on one dot of a picture. */
function coloursOf(scroll: Scroll, { ink: strength, mist }: Peak) {
  const [paper, ink] = [bytesOf(scroll.paper), bytesOf(scroll.ink)];
  const [above, below] = scroll.pigments.map(bytesOf);
  return (data: Uint8ClampedArray, at: number, { dark, veil, deep, cover }: Spot) => {
    const low = smooth(0.1, 0.7, deep / mist);
    const full = Math.min(0.95, dark) * strength;
    for (let part = 0; part < 3; part++) {
      const tint = above![part]! * (1 - low) + below![part]! * low;
      const bare = paper[part]! + (tint - paper[part]!) * veil * 0.6;
      const light = bare + (ink[part]! - bare) * full;
      data[at + part] = light;
    }
    data[at + 3] = 255 * cover;
  };
}

/** Moss and small trees on the line of a mountain, in dots of the brush. */
function dot(
  { pen, random, ink }: Scroll,
  { top: [x], reach, ink: dark, foot }: Peak,
  crest: Crest,
) {
  const grown = roughness(random, { levels: 2 });
  for (let at = x - reach; at < x + reach; at += 0.0022) {
    if (grown(at * 24, 0) < 0.52) continue;
    const y = crest(at) + random.between(-0.002, 0.012) * random.next();
    if (foot && y > foot) continue;
    const size = random.between(0.0012, 0.0032);
    pen.fillStyle = css(ink, dark * random.between(0.35, 0.85));
    oval(pen, at, y, size, size * random.between(0.6, 1.1));
  }
}
