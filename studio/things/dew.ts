import { createCanvas } from "@napi-rs/canvas";
import { range } from "../renderer/curves";
import { apart, disc, fall, type Pen, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { areaOf, type Part, type Sheet, type Texture } from "../renderer/sculpt";

/** How many drops there are on a square, and how fine they are painted. */
const DENSE = 26,
  FINE = 768;

/** Water in a drop: dark where the light enters, bright where it gathers, with a spark. */
function drop(pen: Pen) {
  spot(pen, 0.2, 0.35, 1.4, 1.4, [0, 0, 0], 0.45);
  const water = fall(
    pen,
    -1,
    1,
    "rgba(20,0,0,0.4)",
    "rgba(255,235,220,0.1)",
    "rgba(255,246,235,0.7)",
  );
  disc(pen, 0, 0, 1, water);
  disc(pen, -0.35, -0.42, 0.22, "#fff");
}

/** How long the middle row and the middle column of a surface are. */
function spansOf({ rows, columns, points }: Sheet): readonly [number, number] {
  const long = (from: number, step: number, count: number) =>
    range(count - 1).reduce((sum, index) => {
      const [one, other] = [from + index * step, from + (index + 1) * step];
      const way = [0, 1, 2].map((part) => points[3 * other + part]! - points[3 * one + part]!);
      return sum + Math.hypot(...way);
    }, 0);
  return [
    long(Math.floor(rows / 2) * columns, 1, columns),
    long(Math.floor(columns / 2), columns, rows),
  ];
}

function withDrops(sheet: Sheet, below?: Texture): Texture {
  const random = createRandom(11);
  const [wide, high] = spansOf(sheet);
  const canvas = createCanvas(FINE, FINE);
  const pen = canvas.getContext("2d");
  if (below) {
    const { width, height, data } = below;
    const own = createCanvas(width, height);
    const image = own.getContext("2d").createImageData(width, height);
    image.data.set(data);
    own.getContext("2d").putImageData(image, 0, 0);
    pen.drawImage(own, 0, 0, FINE, FINE);
  }
  for (const _ of range(Math.ceil(areaOf(sheet) * DENSE))) {
    const size = 0.016 + 0.05 * random.next() ** 3;
    apart(pen, [random.next() * FINE, random.next() * FINE], () => {
      pen.scale((FINE * size) / wide, (FINE * size) / high);
      drop(pen);
    });
  }
  return { width: FINE, height: FINE, data: pen.getImageData(0, 0, FINE, FINE).data };
}

/** The same thing with drops of water on it. */
export const inDew = (parts: readonly Part[]): Part[] =>
  parts.map((part) => {
    const { sheet, material } = part;
    if (areaOf(sheet) < 0.6) return part;
    return { ...part, material: { ...material, texture: withDrops(sheet, material.texture) } };
  });
