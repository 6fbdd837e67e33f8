import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { differ, luma, pixelsOf } from "../renderer/pixels";
import { middleOf } from "../renderer/sculpt";
import { flood } from "./flood";

/** Where colours change less than this, and than three times what is usual at the edges, the ground goes on. */
const calm = 9;
/** Edges of things are sharper than those of shadows. */
const sharp = 30;

interface Aside {
  /** What can't be reached from the edges of a picture without a change of colour: 255, and 0 elsewhere. */
  cover: Uint8Array;
  /** Whether there is nothing but even ground along the edges. */
  isPlain: boolean;
}

/** Finds what stands apart from its ground. Shadows do so only where `isThing` says that they are none. */
export function asideOf(picture: Canvas, isThing: (dot: number) => boolean): Aside {
  const { width, height } = picture;
  const soft = createCanvas(width, height).getContext("2d");
  soft.drawImage(picture, 0, 0);
  soft.filter = "blur(1.2px)";
  soft.drawImage(picture, 0, 0);
  const pixels = pixelsOf(soft.canvas);
  const { data } = pixels;
  const far = 2;
  const change = data.map((_, dot) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    if (x < far || y < far || x >= width - far || y >= height - far) return 0;
    return Math.max(
      differ(data[dot - far]!, data[dot + far]!),
      differ(data[dot - far * width]!, data[dot + far * width]!),
    );
  });
  // What a photo is of may stand on its lower edge.
  const edge = Array.from({ length: width }, (_, x) => x);
  for (let y = 0; y < height * 0.7; y++) edge.push(y * width, y * width + width - 1);
  const changes = edge.map((dot) => change[inner(dot, width)]!).sort((one, other) => one - other);
  const limit = Math.max(calm, 3 * middleOf(changes));
  // Soft edges lead into what has other colours than the ground.
  const shades = new Set(edge.flatMap((dot) => shadesOf(data[dot]!)));
  const darker = darkerOn(data, width);
  const ground = flood(pixels, edge, (to) => {
    if (change[to]! < limit && shades.has(data[to]! & ROUGH)) return true;
    return change[to]! < sharp && darker(to) > -8 && !isThing(to);
  });
  // Through handles the same ground can be seen.
  const isBehind = (dot: number) => change[dot]! < limit && Math.abs(darker(dot)) < 8;
  const cover = ground.map((value, dot) => (value || isBehind(dot) ? 0 : 255));
  return { cover, isPlain: changes[Math.floor(changes.length * 0.9)]! < 1.5 * calm };
}

/** The dot a little further in from one at the edge. */
function inner(dot: number, width: number): number {
  const x = dot % width;
  return dot + (dot < width ? 4 * width : 0) + (x < 4 ? 4 : x > width - 5 ? -4 : 0);
}

/** Tells how much darker a dot is than the ground at its height, if it has the same colour: shadows have. */
function darkerOn(data: Uint32Array, width: number): (dot: number) => number {
  const height = data.length / width;
  const tint = (dot: number) => {
    const all = (dot & 255) + ((dot >>> 8) & 255) + ((dot >>> 16) & 255) + 1;
    return [(dot & 255) / all, ((dot >>> 16) & 255) / all] as const;
  };
  const bands = 14;
  const bandOf = (row: number) => Math.min(bands - 1, Math.floor((row * (bands + 6)) / height));
  const grounds = Array.from({ length: bands }, (): number[] => []);
  for (let row = 0; row < height * 0.7; row++)
    grounds[bandOf(row)]!.push(data[row * width]!, data[row * width + width - 1]!);
  const usual = grounds.map((dots) => ({
    light: middleOf(dots.map(luma)),
    red: middleOf(dots.map((dot) => tint(dot)[0])),
    blue: middleOf(dots.map((dot) => tint(dot)[1])),
  }));
  return (at) => {
    const { light, red, blue } = usual[bandOf(Math.floor(at / width))]!;
    const [ownRed, ownBlue] = tint(data[at]!);
    const isAlike = Math.abs(ownRed - red) + Math.abs(ownBlue - blue) < 0.02;
    return isAlike ? light - luma(data[at]!) : Number.NaN;
  };
}

/** The upper bits of a colour. */
const ROUGH = 0xe0e0e0;

/** A rough colour, and those that are a little lighter or darker in any part. */
function shadesOf(dot: number): number[] {
  const steps = [-0x40, -0x20, 0, 0x20, 0x40];
  const near = (at: number) =>
    steps.map((step) => Math.min(0xe0, Math.max(0, ((dot >>> at) & 0xe0) + step)) << at);
  return near(0).flatMap((red) =>
    near(8).flatMap((green) => near(16).map((blue) => red | green | blue)),
  );
}
