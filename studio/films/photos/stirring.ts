import type { Canvas } from "@napi-rs/canvas";
import { marksOn } from "../../photos/marks";
import { canvasOf, sharesOf } from "../../photos/mask";
import { meansOf } from "../../photos/means";
import type { Face } from "../../photos/sight";
import { outlineOn } from "../../photos/subject";
import { Impossible } from "../../refusal";
import type { Colour } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { copyOf, type Dot } from "../../renderer/paint";
import { partsOf, pixelsOf } from "../../renderer/pixels";
import { demandHair } from "../../retouching/hair";
import { openSkyOn, skyOn } from "../../retouching/sky";
import { faceOn } from "../../talking/faces";
import type { Features } from "../../talking/features";
import { onFace, type Place, placeOf } from "../../talking/place";

/** Tells how far what is at a place of a picture has moved at a second. */
export type Stir = (x: number, y: number, time: number) => Dot;

/** So far a part of a face goes, and the skin around it ever less; in the measure of the face. */
type Pull = readonly [at: Dot, reach: number, by: Dot];

/** The cheeks swell below the eyes, and the lower lids follow. */
const pulls = [-1, 1].flatMap((side): Pull[] => [
  [[side * 0.58, -0.42], 0.42, [0.02 * side, -0.05]],
  [[side * 0.42, -0.82], 0.26, [0, -0.03]],
]);

/** All on a photo smile as far as `much` tells. */
export function smiling(
  picture: Canvas,
  { place, lips, others = [] }: Features,
  much: (time: number) => number,
): Stir[] {
  // Whoever pouts has a wider mouth when they smile.
  const half = Math.max(0.34, lips ? (lips.right - lips.left) / 2 : 0),
    middle = lips ? (lips.right + lips.left) / 2 : 0;
  return [
    smilingAt(place, half, middle, much),
    ...others.map((face) => smilingBeside(picture, face, much)),
  ];
}

/** Seen from afar, a mouth is only about where it seems to be, and half of it would smile. */
function smilingBeside(picture: Canvas, seen: Face, much: (time: number) => number): Stir {
  const face = faceOn(picture, seen) ?? seen;
  const place = placeOf(face);
  const across = marksOn(picture, face).lips.map((dot) => onFace(place, dot)[0]);
  const [left, right] = [Math.min(...across), Math.max(...across)];
  return smilingAt(place, Math.max(0.34, (right - left) / 2), (right + left) / 2, much);
}

function smilingAt(place: Place, half: number, middle: number, much: (time: number) => number) {
  return (x: number, y: number, time: number): Dot => {
    const [a, b] = onFace(place, [x, y]);
    if (Math.abs(a) > 1.3 || b > 0.7 || b < -1.3) return [0, 0];
    // A mouth becomes a bow that is higher and wider the farther from its middle, and beyond its corners fades away.
    const aside = Math.abs(a - middle) / half;
    const bow = Math.min(1.3, aside) ** 2 * smooth(2.7, 1.3, aside) * smooth(0.5, 0, Math.abs(b));
    let [across, down] = [0.06 * bow * Math.sign(a - middle), -0.1 * bow];
    for (const [[atA, atB], reach, by] of pulls) {
      const far = ((a - middle - atA) ** 2 + (b - atB) ** 2) / reach ** 2;
      if (far >= 1) continue;
      across += by[0] * (1 - far) ** 2;
      down += by[1] * (1 - far) ** 2;
    }
    return turned(place, across * much(time), down * much(time));
  };
}

const turned = ({ cos, sin, unit }: Place, across: number, down: number): Dot => [
  (across * cos - down * sin) * unit,
  (across * sin + down * cos) * unit,
];

/** How much belongs to something at each place of a picture, with soft edges. */
function softly(shares: Float32Array, { width, height }: Canvas, edge: number) {
  const soft = meansOf(shares, width, height, Math.ceil(edge));
  return (x: number, y: number) => soft[Math.min(height - 1, y) * width + Math.min(width - 1, x)]!;
}

/** What is smaller than this part of a picture isn't what the wish is about. */
const LEAST = 0.08;
const isSmall = (shares: Float32Array) =>
  shares.reduce((sum, share) => sum + share, 0) < LEAST * shares.length;

/** Wind goes through hair in waves: its ends fly, and its roots stay. */
export function blowing(picture: Canvas, features?: Features): Stir {
  if (!features) throw new Impossible("没有看清正脸");
  const { place } = features;
  const coverAt = softly(hairOn(picture, place), picture, 0.06 * place.unit);
  return (x, y, time) => {
    const cover = coverAt(x, y);
    if (cover < 0.02) return [0, 0];
    const [a, b] = onFace(place, [x, y]);
    // Whatever is short stands up a little above the head.
    const free = Math.max(smooth(-1.3, 1.2, b), 0.4 * smooth(-1.7, -2.4, b));
    const wave = Math.sin(2.1 * time - 1.5 * b + 0.8 * a) + 0.5 * Math.sin(3.7 * time - 2.6 * b);
    const gust = 0.6 + 0.4 * Math.sin(0.9 * time);
    const far = 0.2 * cover ** 2 * free * gust;
    return turned(place, far * (wave + 0.5), 0.3 * far * Math.cos(2.6 * time - 2 * b));
  };
}

/** Where hair is; of short hair, or such as its ground, what stands above the face. */
function hairOn(picture: Canvas, place: Place): Float32Array {
  const small = copyOf(picture, 1000);
  try {
    return sharesOf(canvasOf(demandHair(small), small), picture);
  } catch (error) {
    if (!(error instanceof Impossible)) throw error;
  }
  const outline = outlineOn(picture);
  if (!outline) throw new Impossible("头发分不清楚");
  return sharesOf(outline, picture).map((share, dot) => {
    const [a, b] = onFace(place, [dot % picture.width, Math.floor(dot / picture.width)]);
    return Math.abs(a) < 1.3 && b < -1.5 ? share : 0;
  });
}

/** Clouds drift; those at the rim of the sky stay behind. */
export function drifting(picture: Canvas, seconds: number): Stir {
  const { width } = picture;
  const sky = sharesOf(openSkyOn(picture), picture);
  if (isSmall(sky)) throw new Impossible("没有看清天空");
  const freeAt = softly(sky, picture, width / 24);
  return (x, y, time) => [0.05 * width * smooth(0.5, 1, freeAt(x, y)) * (time / seconds - 0.5), 0];
}

/** Waves run towards whoever looks, larger the nearer they are; sand and people stay. */
export function rolling(picture: Canvas): Stir {
  const { width, height } = picture;
  const water = waterOn(picture);
  if (isSmall(water)) throw new Impossible("没有看清水面");
  const horizon = Math.floor(water.findIndex((share) => share > 0) / width);
  const coverAt = softly(water, picture, width / 60);
  return (x, y, time) => {
    const cover = coverAt(x, y);
    const near = (y - horizon) / (height - horizon);
    if (cover < 0.02 || near <= 0) return [0, 0];
    // Far waves look as close together as they look small.
    const phase = 26 * Math.sqrt(near) + 1.5 * Math.sin((5 * x) / width) - 2.4 * time;
    const far = cover * (0.003 + 0.016 * near) * height;
    return [0.5 * far * Math.cos(phase), far * Math.sin(phase)];
  };
}

/** What is blue, green or grey below the middle of a view, or foam on it; no skin, sand or sky is. */
function waterOn(picture: Canvas): Float32Array {
  const { width, height } = picture;
  const sky = sharesOf(skyOn(picture), picture);
  const rows = Array.from({ length: height }, (_, y) => y);
  const open = (y: number) =>
    sky.subarray(y * width, (y + 1) * width).filter((share) => share > 0.5).length > 0.5 * width;
  const horizon = Math.max(0.25 * height, rows.findLast((y) => y < 0.6 * height && open(y)) ?? 0);
  return groundOn(
    picture,
    ([red, green, blue], dot) => dot > horizon * width && blue > red + 6 && blue > green - 40,
  );
}

/** What has certain colours and belongs to nobody who is there. */
function groundOn(picture: Canvas, isIt: (colour: Colour, dot: number) => boolean): Float32Array {
  const { data } = pixelsOf(picture);
  const outline = outlineOn(picture);
  const taken = outline && sharesOf(outline, picture);
  return Float32Array.from(data, (colour, dot) =>
    isIt(partsOf(colour), dot) ? 1 - (taken?.[dot] ?? 0) : 0,
  );
}

/** Wind goes over leaves and grass; whoever stands before them stays. */
export function swaying(picture: Canvas): Stir {
  const { width, height } = picture;
  const green = groundOn(picture, ([red, green, blue]) => green > red && green > blue + 12);
  if (isSmall(green)) throw new Impossible("没有看清花草树木");
  const coverAt = softly(green, picture, width / 40);
  return (x, y, time) => {
    const [a, b] = [x / width, y / height];
    const gust = 0.6 + 0.4 * Math.sin(1.1 * time - 3 * a);
    const far = 0.009 * width * coverAt(x, y) * gust;
    return [far * Math.sin(2.3 * time - 11 * a + 5 * b), 0.4 * far * Math.cos(2.9 * time - 13 * a)];
  };
}

/** A camera that goes round somebody sees them pass before their ground, which gives way around them. */
export function circling(picture: Canvas, seconds: number): Stir {
  const { width, height } = picture;
  const outline = outlineOn(picture);
  if (!outline) throw new Impossible("没有看清主体");
  const reach = Math.ceil(width / 18);
  const cover = sharesOf(outline, picture);
  // All of the figure moves as one; only what is around it stretches.
  const wide = meansOf(cover, width, height, reach).map((share) => (share > 0.02 ? 1 : 0));
  const frontAt = softly(wide, picture, reach);
  return (x, y, time) => {
    const atSide = smooth(0, 0.1 * width, Math.min(x, width - 1 - x));
    return [(time / seconds - 0.5) * width * (0.09 * frontAt(x, y) - 0.04) * atSide, 0];
  };
}
