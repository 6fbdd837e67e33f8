import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { range, smooth } from "../renderer/curves";
import { copyOf, type Picture } from "../renderer/paint";
import { luma, type Pixels, partsOf, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";

/** A canvas, and where on it a photo lies. */
export interface Expansion {
  width: number;
  height: number;
  left: number;
  top: number;
}

/** The longer side of the copy whose edges go on. */
const rough = 700;
/** So many dots inwards from an edge tell in which direction it goes on, and how evenly. */
const deep = 24;
/** How much neighbouring dots differ on soft ground, as a sky, and on ground with a pattern. */
const soft = 1.1,
  patterned = 2.2;
/** Light that changes towards an edge goes on so for about as many dots beyond it, at most so much in each. */
const fading = 50,
  steepest = 0.35;
/** A subject that takes less of the edge than this part ends there. */
const few = 0.03;

/**
 * What lies at the edges of a photo goes on straight along its lines, and gets calmer the farther away it is.
 * `even` covers where nothing more is to be seen: a sky, a wall, a sleeve. Elsewhere there is a pattern too.
 */
export function goStraightOn(
  photo: Picture,
  { width, height, left, top }: Expansion,
  isSubject: (x: number, y: number) => boolean,
): { around: Canvas; even: Canvas; isCut: (x: number, y: number) => boolean } {
  const small = pixelsOf(copyOf(photo, rough));
  const size = small.width / photo.width;
  const beyond = beyondOf(small, (x, y) => isSubject(x / size, y / size));
  const scale = Math.min(1, (1.5 * rough) / Math.max(width, height));
  const around = createCanvas(Math.round(width * scale), Math.round(height * scale)),
    even = createCanvas(around.width, around.height);
  const colours = around.getContext("2d").createImageData(around.width, around.height),
    cover = even.getContext("2d").createImageData(around.width, around.height);
  const random = createRandom(5);
  for (let dot = 0; dot < around.width * around.height; dot++) {
    const x = (dot % around.width) / scale - left,
      y = Math.floor(dot / around.width) / scale - top;
    const isWithin = Math.min(x, y, photo.width - x, photo.height - y) > 4 / scale;
    if (isWithin) continue;
    const seen = beyond.seen(x * size, y * size);
    const light = seen.grain * random.between(-1, 1);
    colours.data.set([...seen.colour.map((part) => part + light), 255], 4 * dot);
    cover.data[4 * dot + 3] = 255 * seen.even;
  }
  around.getContext("2d").putImageData(colours, 0, 0);
  even.getContext("2d").putImageData(cover, 0, 0);
  return { around, even, isCut: (x, y) => beyond.isCut(x * size, y * size) };
}

/** What is seen at a place: its colour, how grainy it is, and whether that is all. */
interface Seen {
  colour: number[];
  grain: number;
  even: number;
}

/** The edge of a photo as one closed line, clockwise from the upper left corner. */
function edgeOf({ data, width, height }: Pixels) {
  const length = 2 * (width + height);
  const inside = (value: number, size: number) => Math.min(size - 1, Math.max(0, value));
  /** The place of the dot that lies so far inwards. */
  const inwards = (at: number, depth: number): [number, number] => {
    const along = (at + length) % length;
    const [x, y] =
      along < width
        ? [along, depth]
        : along < width + height
          ? [width - 1 - depth, along - width]
          : along < length - height
            ? [length - height - 1 - along, height - 1 - depth]
            : [depth, length - 1 - along];
    return [inside(x, width), inside(y, height)];
  };
  const dotAt = (at: number, depth: number) => {
    const [x, y] = inwards(at, depth);
    return data[y * width + x]!;
  };
  return { length, inwards, dotAt };
}
type Edge = ReturnType<typeof edgeOf>;

/** Adds up values along a closed line, so that the sum of any part of it is known at once. */
function sumsOf(values: readonly number[]) {
  const { length } = values;
  const sums = new Float64Array(3 * length + 1);
  for (let at = 0; at < 3 * length; at++) sums[at + 1] = sums[at]! + values[at % length]!;
  const upTo = (at: number) => {
    const place = at + length;
    const whole = Math.floor(place);
    return sums[whole]! + (place - whole) * (sums[whole + 1]! - sums[whole]!);
  };
  return (from: number, to: number) => upTo(to + 1) - upTo(from);
}

/** What one part of the edge shows, the subject or the ground: its colours, lines and patterns. */
function groundOf({ length, dotAt }: Edge, isOn: (at: number) => boolean) {
  const all = range(length);
  const sums = (value: (at: number) => number) =>
    sumsOf(all.map((at) => (isOn(at) ? value(at) : 0)));
  const lightOf = (at: number, depth: number) => luma(dotAt(at, depth));
  /** How the light changes along the edge and inwards. */
  const changes = all.map((at) =>
    range(deep).map((depth) => ({
      along: lightOf(at + 1, depth + 1) - lightOf(at - 1, depth + 1),
      inwards: lightOf(at, depth + 2) - lightOf(at, depth),
    })),
  );
  const total = (at: number, value: (along: number, inwards: number) => number) =>
    changes[at]!.reduce((sum, { along, inwards }) => sum + value(along, inwards), 0) / deep;
  const slanting = sums((at) => total(at, (along, inwards) => along * inwards)),
    lines = sums((at) => total(at, (along) => along ** 2 + 10));
  const reach = few * length;
  const drifts = all.map((at) => {
    const drift = slanting(at - reach, at + reach) / (lines(at - reach, at + reach) || 1);
    return Math.max(-1, Math.min(1, drift));
  });
  return {
    drifts,
    lines,
    count: sums(() => 1),
    // A sky that gets lighter evenly has none.
    pattern: sums((at) => {
      const slope = total(at, (_, inwards) => inwards);
      return total(at, (along, inwards) => Math.abs(inwards - slope - drifts[at]! * along));
    }),
    colours: [0, 1, 2].map((part) =>
      sums((at) => [1, 2, 3].reduce((sum, depth) => sum + partsOf(dotAt(at, depth))[part]! / 3, 0)),
    ),
    slope: sums((at) => (lightOf(at, 2) - lightOf(at, deep)) / (deep - 2)),
  };
}

type Ground = ReturnType<typeof groundOf>;

/** One of the four sides of an edge: where it begins there, and how long it is. */
interface Side {
  first: number;
  size: number;
  isBeside: boolean;
}

/** What goes on so far from a place on a side. */
function onward(
  { drifts, count, lines, pattern, colours, slope }: Ground,
  isHeld: boolean,
  { first, size, isBeside }: Side,
  start: number,
  far: number,
): Seen {
  const inside = (at: number) => Math.min(first + size - 1, Math.max(first, at));
  const at = inside(start - drifts[start]! * far);
  const around = (sum: typeof count, reach: number) => sum(inside(at - reach), inside(at + reach));
  // Colours of skies and walls run into each other, horizons stay.
  const hasLines = isBeside && around(lines, size) > 15 * around(count, size);
  let wide = 0.5 + (isHeld ? 0.03 : hasLines ? 0.08 : 0.45) * far;
  while (around(count, wide) < 0.5 && wide < size) wide *= 1.5;
  const mean = (sum: typeof count, reach: number) => around(sum, reach) / around(count, reach) || 0;
  // One line that ends at an edge makes no pattern of a wall.
  const grain = Math.min(
    mean(pattern, Math.max(20, wide)),
    mean(pattern, Math.max(0.2 * size, wide)),
  );
  const patterns = isHeld
    ? smooth(6.5, 8, grain)
    : smooth(soft, patterned, grain / (1 + (4 * far) / size));
  const steep = Math.max(-steepest, Math.min(steepest, mean(slope, Math.max(0.25 * size, wide))));
  const lighter = isHeld ? 0 : steep * fading * (1 - Math.exp(-far / fading));
  return {
    colour: colours.map((colour) => mean(colour, wide) + lighter),
    grain: Math.min(4, grain),
    even: isHeld && isBeside ? 0 : 1 - patterns,
  };
}

/** Tells what is seen at a place outside of a photo, and whether the subject goes on from the edge there. */
function beyondOf(pixels: Pixels, isSubject: (x: number, y: number) => boolean) {
  const { width, height } = pixels;
  const edge = edgeOf(pixels);
  const held = range(edge.length).map((at) => isSubject(...edge.inwards(at, 1)));
  const holding = sumsOf(held.map(Number));
  const reach = few * edge.length;
  const isLarge = held.map((isHeld, at) => isHeld && holding(at - reach, at + reach) > reach / 2);
  const subject = groundOf(edge, (at) => isLarge[at]!),
    ground = groundOf(edge, (at) => !held[at]);
  const placeOn = ({ first, size, isBeside }: Side, x: number, y: number) => {
    const along = isBeside ? (first === width ? y : height - 1 - y) : first ? width - 1 - x : x;
    return first + Math.min(size - 1, Math.max(0, Math.round(along)));
  };
  const nearest = (x: number, y: number) => ({
    over: { first: y < height / 2 ? 0 : width + height, size: width, isBeside: false },
    beside: { first: x < width / 2 ? 2 * width + height : width, size: height, isBeside: true },
    down: Math.max(-y, y - height),
    aside: Math.max(-x, x - width),
  });
  return {
    seen(x: number, y: number): Seen {
      const { over, beside, down, aside } = nearest(x, y);
      const from = (side: Side, far: number) => {
        const start = placeOn(side, x, y);
        const isHeld = isLarge[start]!;
        return onward(isHeld ? subject : ground, isHeld, side, start, Math.max(0, far));
      };
      if (Math.min(aside, down) <= 0) return down > aside ? from(over, down) : from(beside, aside);
      const [one, other] = [from(beside, aside), from(over, down)];
      const part = down ** 2 / (aside ** 2 + down ** 2);
      const mix = (from: number, to: number) => from + part * (to - from);
      return {
        colour: one.colour.map((value, index) => mix(value, other.colour[index]!)),
        grain: mix(one.grain, other.grain),
        even: mix(one.even, other.even),
      };
    },
    isCut(x: number, y: number): boolean {
      const { over, beside, down, aside } = nearest(x, y);
      return isLarge[placeOn(down > aside ? over : beside, x, y)]!;
    },
  };
}
