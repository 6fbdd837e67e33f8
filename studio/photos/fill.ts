import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createRandom } from "../renderer/random";
import { guess, type Level, levelOf, spread } from "./gaps";
import { sharesOf } from "./mask";
import { anywhere, type Cost, enlarge, inside, mix, search, shown } from "./patches";

/** The longer side of the smallest copy on which gaps are filled, and of the largest. */
const coarse = 32,
  fine = 520;
/** A guess shows all that is large already, and what is known beside it counts so much more. */
const begun = 150,
  trust = 8;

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
  const missing = sharesOf(gaps, picture);
  const pen = picture.getContext("2d");
  const old = pen.getImageData(0, 0, width, height).data;
  const canvas = createCanvas(width, height);
  const image = canvas.getContext("2d").createImageData(width, height);
  image.data.set(old);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = (y * width + x) * 4;
      const share = missing[y * width + x]!;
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
        if (missing[from / 4]) continue;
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
