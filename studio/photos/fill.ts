import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { copyOf } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { meansOf } from "./means";

/** What surrounds a dot is compared in squares that reach so far. */
const reach = 3;
/** The longer side of the smallest copy on which gaps are filled, and of the largest. */
const coarse = 32,
  fine = 520;
/** A guess shows all that is large already, and what is known beside it counts so much more. */
const begun = 150,
  trust = 8;

interface Level {
  width: number;
  height: number;
  /** Red, green and blue of each dot. */
  colours: Float32Array;
  isGap: Uint8Array;
  /** The dots around which a square touches a gap, and those around which one doesn't. */
  torn: Int32Array;
  whole: Int32Array;
  isWhole: Uint8Array;
}

/** What it costs to take something for a dot from another: the columns and rows of both. */
export type Cost = (x: number, y: number, fromX: number, fromY: number) => number;

/**
 * Fills gaps with what the rest of a picture shows, as it would go on there: first on a small copy, then on
 * larger ones. `gaps` covers what is missing; `costFor` knows the cost on a copy of that size. The picture may
 * hold a guess in its gaps.
 */
export function fill(
  picture: Canvas,
  gaps: Canvas,
  costFor: (size: number) => Cost = () => () => 0,
  isGuessed = false,
): Canvas {
  const longest = Math.min(fine, Math.max(picture.width, picture.height));
  const sizes = [longest];
  while (sizes[0]! > 1.5 * (isGuessed ? begun : coarse)) sizes.unshift(Math.round(sizes[0]! / 1.5));
  const random = createRandom(7);
  let done: { level: Level; places: Int32Array } | undefined;
  for (const size of sizes) {
    const level = levelOf(picture, gaps, size);
    if (level.whole.length === 0) continue;
    if (level.torn.length === 0) return picture;
    if (!done && !isGuessed) guess(level);
    const places = done ? enlarge(done, level, random) : anywhere(level, random);
    const passes = size < 100 ? 10 : size < 250 ? 5 : 2;
    const known = isGuessed ? trust : 1;
    for (let pass = 0; pass < passes; pass++)
      mix(level, places, search(level, places, costFor(size), known, random, pass % 2 === 0));
    done = { level, places };
  }
  return done ? finish(picture, gaps, done.level, done.places) : picture;
}

const alphaOf = (canvas: Canvas, width: number, height: number) => {
  const pen = createCanvas(width, height).getContext("2d");
  pen.drawImage(canvas, 0, 0, width, height);
  return pen.getImageData(0, 0, width, height).data;
};

function levelOf(picture: Canvas, gaps: Canvas, size: number): Level {
  const small = copyOf(picture, size);
  const { width, height } = small;
  const { data } = small.getContext("2d").getImageData(0, 0, width, height);
  const missing = alphaOf(gaps, width, height);
  const colours = new Float32Array(width * height * 3);
  const isGap = new Uint8Array(width * height);
  for (let dot = 0; dot < isGap.length; dot++) {
    for (let part = 0; part < 3; part++) colours[dot * 3 + part] = data[dot * 4 + part]!;
    isGap[dot] = missing[dot * 4 + 3]! > 8 ? 1 : 0;
  }
  const torn: number[] = [],
    whole: number[] = [];
  const isWhole = new Uint8Array(isGap.length);
  for (let y = reach; y < height - reach; y++) {
    for (let x = reach; x < width - reach; x++) {
      const dot = y * width + x;
      isWhole[dot] = touches(isGap, dot, width) ? 0 : 1;
      (isWhole[dot] ? whole : torn).push(dot);
    }
  }
  return {
    width,
    height,
    colours,
    isGap,
    torn: Int32Array.from(torn),
    whole: Int32Array.from(whole),
    isWhole,
  };
}

function touches(mask: Uint8Array, dot: number, width: number): boolean {
  for (let row = -reach; row <= reach; row++)
    for (let at = dot + row * width - reach, end = at + 2 * reach; at <= end; at++)
      if (mask[at]) return true;
  return false;
}

/** The mean of all values that are known, for each dot; the nearer ones count more. With `calm` it fades. */
function spread(
  { width, height }: Level,
  isKnown: Float32Array,
  value: (dot: number) => number,
  calm = 1e-9,
): Float32Array {
  const gather = (values: Float32Array) => {
    const sums = new Float32Array(values.length);
    for (let far = 3, share = 1; far < width + height; far *= 3, share /= 20)
      meansOf(meansOf(values, width, height, far), width, height, far).forEach((mean, dot) => {
        sums[dot]! += share * mean;
      });
    return sums;
  };
  const near = gather(isKnown);
  const found = gather(isKnown.map((known, dot) => (known ? value(dot) : 0)));
  return found.map((sum, dot) => sum / (near[dot]! + calm));
}

/** Begins with the colours around the gaps. */
function guess(level: Level) {
  const { colours, isGap } = level;
  const isKnown = new Float32Array(isGap.map((gap) => 1 - gap));
  for (let part = 0; part < 3; part++)
    spread(level, isKnown, (dot) => colours[dot * 3 + part]!).forEach((colour, dot) => {
      if (isGap[dot]) colours[dot * 3 + part] = colour;
    });
}

const anywhere = ({ isGap, whole }: Level, random: Random) =>
  new Int32Array(isGap.length).map(() => anyOf(whole, random));

const anyOf = (dots: Int32Array, random: Random) => dots[Math.floor(random.next() * dots.length)]!;

/** Takes the places over to a larger copy, and what they showed. */
function enlarge(
  { level: small, places }: { level: Level; places: Int32Array },
  level: Level,
  random: Random,
): Int32Array {
  const { width, height, isWhole, whole, torn } = level;
  const size = width / small.width;
  const larger = new Int32Array(width * height);
  for (const dot of torn) {
    const x = dot % width,
      y = (dot - x) / width;
    const column = inside(Math.floor(x / size), small.width),
      row = inside(Math.floor(y / size), small.height);
    const from = places[row * small.width + column]!;
    const fromX = from % small.width,
      fromY = (from - fromX) / small.width;
    const place =
      inside(Math.round(x + (fromX - column) * size), width) +
      width * inside(Math.round(y + (fromY - row) * size), height);
    larger[dot] = isWhole[place] ? place : anyOf(whole, random);
  }
  mix(level, larger, new Float32Array(torn.length).fill(1));
  return larger;
}

/** Squares around the outermost dots would lie outside. */
const inside = (value: number, size: number) => Math.min(size - 1 - reach, Math.max(reach, value));

/**
 * Looks for places that show the same as what surrounds each dot; tells how well they fit. Dots outside of the
 * gaps count `known` times.
 */
function search(
  { width, height, colours, isGap, torn, isWhole, whole }: Level,
  places: Int32Array,
  cost: Cost,
  known: number,
  random: Random,
  isForward: boolean,
): Float32Array {
  const misfits = new Float32Array(torn.length);
  /** How far two squares are apart; more than `most` need not be known exactly. */
  function compare(dot: number, from: number, most: number): number {
    const x = dot % width,
      fromX = from % width;
    let sum = cost(x, (dot - x) / width, fromX, (from - fromX) / width);
    for (let row = -reach; row <= reach && sum < most; row++) {
      const way = 3 * (from - dot);
      for (let at = dot + row * width - reach, end = at + 2 * reach; at <= end; at++) {
        const red = colours[3 * at]! - colours[3 * at + way]!,
          green = colours[3 * at + 1]! - colours[3 * at + 1 + way]!,
          blue = colours[3 * at + 2]! - colours[3 * at + 2 + way]!;
        sum += (isGap[at] ? 1 : known) * (red * red + green * green + blue * blue);
      }
    }
    return sum;
  }
  const step = isForward ? 1 : -1;
  for (let count = 0; count < torn.length; count++) {
    const index = isForward ? count : torn.length - 1 - count;
    const dot = torn[index]!;
    let best = places[dot]!,
      least = compare(dot, best, Number.POSITIVE_INFINITY);
    const consider = (from: number) => {
      if (!isWhole[from]) return;
      const misfit = compare(dot, from, least);
      if (misfit < least) [best, least] = [from, misfit];
    };
    // What fits the dots beside it goes on here.
    if (places[dot - step]) consider(places[dot - step]! + step);
    if (places[dot - step * width]) consider(places[dot - step * width]! + step * width);
    for (let far = Math.max(width, height) / 2; far >= 1; far /= 2) {
      const x = best % width,
        y = (best - x) / width;
      consider(
        inside(Math.round(x + random.between(-far, far)), width) +
          width * inside(Math.round(y + random.between(-far, far)), height),
      );
    }
    if (least > 2e5) consider(anyOf(whole, random));
    places[dot] = best;
    misfits[index] = least;
  }
  return misfits;
}

/** What the squares over each dot show there, the best fitting before all. */
function shown({ width, colours, isGap, torn }: Level, places: Int32Array, misfits: Float32Array) {
  const sums = new Float32Array(colours.length),
    shares = new Float32Array(isGap.length);
  for (const [index, dot] of torn.entries()) {
    const share = 1 / (misfits[index]! + 300);
    const way = places[dot]! - dot;
    for (let row = -reach; row <= reach; row++) {
      const start = dot + row * width - reach;
      for (let at = start; at <= start + 2 * reach; at++) {
        shares[at]! += share;
        for (let part = 0; part < 3; part++)
          sums[at * 3 + part]! += share * colours[(at + way) * 3 + part]!;
      }
    }
  }
  return sums.map((sum, at) => sum / shares[Math.floor(at / 3)]!);
}

function mix(level: Level, places: Int32Array, misfits: Float32Array) {
  const { colours, isGap } = level;
  const made = shown(level, places, misfits);
  for (let at = 0; at < made.length; at++)
    if (isGap[Math.floor(at / 3)] && made[at]! >= 0) colours[at] = made[at]!;
}

/** Around a gap the picture is lighter or darker than what was put there: so much is added within. */
function tones(level: Level, places: Int32Array): Float32Array[] {
  const { colours, isGap, torn } = level;
  const made = shown(level, places, new Float32Array(torn.length));
  const isEdge = new Float32Array(isGap.map((gap, dot) => (!gap && made[dot * 3]! >= 0 ? 1 : 0)));
  return [0, 1, 2].map((part) =>
    spread(level, isEdge, (dot) => colours[dot * 3 + part]! - made[dot * 3 + part]!, 2e-4),
  );
}

/** Puts what was found into the picture itself, with all that it shows from near. */
function finish(picture: Canvas, gaps: Canvas, level: Level, places: Int32Array): Canvas {
  const [redder, greener, bluer] = tones(level, places) as [
    Float32Array,
    Float32Array,
    Float32Array,
  ];
  const { width, height } = picture;
  const size = width / level.width;
  const missing = alphaOf(gaps, width, height);
  const pen = picture.getContext("2d");
  const old = pen.getImageData(0, 0, width, height).data;
  const canvas = createCanvas(width, height);
  const image = canvas.getContext("2d").createImageData(width, height);
  image.data.set(old);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = (y * width + x) * 4;
      const share = missing[at + 3]! / 255;
      if (share === 0) continue;
      const column = x / size - 0.5,
        row = y / size - 0.5;
      const left = Math.floor(column),
        top = Math.floor(row);
      let [red, green, blue, all] = [0, 0, 0, 0];
      for (let corner = 0; corner < 4; corner++) {
        const nearX = left + (corner & 1),
          nearY = top + (corner >> 1);
        const part = (1 - Math.abs(column - nearX)) * (1 - Math.abs(row - nearY));
        const dot = inside(nearX, level.width) + level.width * inside(nearY, level.height);
        const way = places[dot]! - dot;
        const down = Math.round(way / level.width);
        const fromX = Math.round(x + (way - down * level.width) * size),
          fromY = Math.round(y + down * size);
        if (fromX < 0 || fromY < 0 || fromX >= width || fromY >= height) continue;
        const from = (fromY * width + fromX) * 4;
        if (missing[from + 3]) continue;
        red += part * (old[from]! + redder[dot]!);
        green += part * (old[from + 1]! + greener[dot]!);
        blue += part * (old[from + 2]! + bluer[dot]!);
        all += part;
      }
      const seen =
        (inside(Math.round(column), level.width) +
          level.width * inside(Math.round(row), level.height)) *
        3;
      const made =
        all > 0.01 ? [red / all, green / all, blue / all] : level.colours.subarray(seen, seen + 3);
      for (let part = 0; part < 3; part++)
        image.data[at + part] = old[at + part]! * (1 - share) + made[part]! * share;
      image.data[at + 3] = 255;
    }
  }
  canvas.getContext("2d").putImageData(image, 0, 0);
  return canvas;
}
