import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createRandom } from "../renderer/random";
import { guess, type Level, levelOf } from "./gaps";
import { sharesOf } from "./mask";
import { anywhere, type Cost, enlarge, inside, mix, search } from "./patches";

/** The longer side of the smallest copy on which gaps are filled, and of the largest. */
const coarse = 32,
  fine = 520;
/** A guess shows all that is large already, and what is known beside it counts so much more. */
const begun = 150,
  trust = 8;
/** So often light is evened out between the dots of a gap, and so much of it is lost from one to the next. */
const evening = 300,
  fading = 0.002;
/** Colours that differ by more than this are those of two things, and not of one in another light. */
const edge = 60;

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

/**
 * What fills a gap comes from several places, each in its own light: so much is added to each dot that they meet there
 * without an edge, and what lies around the gap as well.
 */
function tones({ width, colours, isGap, torn }: Level, places: Int32Array): Float32Array[] {
  const gap = torn.filter((dot) => isGap[dot]);
  const sides = [1, -1, width, -width];
  const areApart = (one: number, other: number) =>
    [0, 1, 2].some(
      (part) => Math.abs(colours[one * 3 + part]! - colours[other * 3 + part]!) > edge,
    );
  // Where two places differ in both of their dots, an edge lies between them, and stays one.
  const isLinked = Uint8Array.from({ length: 4 * gap.length }, (_, index) => {
    const [dot, side] = [gap[index >> 2]!, sides[index & 3]!];
    const [own, next] = [places[dot]!, places[dot + side]!];
    return next && !(areApart(next, own + side) && areApart(next - side, own)) ? 1 : 0;
  });
  return [0, 1, 2].map((part) => {
    const lightAt = (dot: number) => colours[dot * 3 + part]!;
    const added = new Float32Array(isGap.length);
    for (const dot of torn) if (!isGap[dot]) added[dot] = lightAt(dot) - lightAt(places[dot]!);
    // From dot to dot the light changes as it does in both of their places.
    const steps = Float32Array.from({ length: 4 * gap.length }, (_, index) => {
      const [dot, side] = [gap[index >> 2]!, sides[index & 3]!];
      const [own, next] = [places[dot]!, places[dot + side]!];
      if (!isLinked[index]) return 0;
      return (lightAt(next) + lightAt(next - side) - lightAt(own) - lightAt(own + side)) / 2;
    });
    for (let pass = 0; pass < evening; pass++)
      for (let index = 0; index < gap.length; index++) {
        const dot = gap[index]!;
        let [sum, count] = [0, fading];
        for (let at = 0; at < 4; at++) {
          if (!isLinked[4 * index + at]) continue;
          sum += added[dot + sides[at]!]! + steps[4 * index + at]!;
          count++;
        }
        added[dot]! += 1.9 * (sum / count - added[dot]!);
      }
    return added;
  });
}

/** Puts what was found into the picture itself, with all that it shows from near. */
function finish(picture: Canvas, gaps: Canvas, level: Level, places: Int32Array): Canvas {
  const added = tones(level, places);
  const { width, height } = picture;
  const size = width / level.width;
  const missing = sharesOf(gaps, picture);
  const pen = picture.getContext("2d");
  const old = pen.getImageData(0, 0, width, height).data;
  const canvas = createCanvas(width, height);
  const image = canvas.getContext("2d").createImageData(width, height);
  image.data.set(old);
  /** Red, green and blue, and how much there is of them. */
  const made = new Float32Array(4);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = (y * width + x) * 4;
      const share = missing[y * width + x]!;
      if (share === 0) continue;
      const column = x / size - 0.5,
        row = y / size - 0.5;
      made.fill(0);
      // Where what comes from two places meets, a little of both is seen.
      for (let near = 0; near < 16; near++) {
        const nearX = Math.round(column) + 2 * (near & 3) - 3,
          nearY = Math.round(row) + 2 * (near >> 2) - 3;
        const much = (4 - Math.abs(column - nearX)) * (4 - Math.abs(row - nearY));
        const dot = inside(nearX, level.width) + level.width * inside(nearY, level.height);
        if (!places[dot]) continue;
        const way = places[dot]! - dot;
        const down = Math.round(way / level.width);
        const fromX = Math.round(x + (way - down * level.width) * size),
          fromY = Math.round(y + down * size);
        if (fromX < 0 || fromY < 0 || fromX >= width || fromY >= height) continue;
        const from = fromY * width + fromX;
        if (missing[from]) continue;
        for (let part = 0; part < 3; part++)
          made[part]! += much * (old[4 * from + part]! + added[part]![dot]!);
        made[3]! += much;
      }
      image.data[at + 3] = 255;
      if (made[3] === 0) continue;
      for (let part = 0; part < 3; part++)
        image.data[at + part]! += (made[part]! / made[3]! - old[at + part]!) * share;
    }
  }
  canvas.getContext("2d").putImageData(image, 0, 0);
  return canvas;
}
