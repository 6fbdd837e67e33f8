import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, maskOf, sharesOf } from "../photos/mask";
import { cutAlong } from "../photos/matte";
import { largeParts, partsOf, partsWhere } from "../photos/parts";
import { outside, ratherInside, ratherOutside, sortDots } from "../photos/sorting";
import { tonesOf } from "../photos/tones";
import { dots } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";
import { evenlyLit } from "./evenlyLit";

/** The longer side at which a garment is told from its ground. */
const rough = 400;

/** Cuts out what lies in the middle of a photo, on ground that reaches its edges. */
export function cutFromGround(photo: Canvas): Canvas | undefined {
  const small = copyOf(photo, rough);
  const inside = divide(small);
  if (!inside) return undefined;
  const cut = cutAlong(photo, sharesOf(maskOf(inside, small.width), photo));
  return withoutEdge(cut, Math.max(photo.width, photo.height) * 0.0035);
}

/** Cuts out what has the colours of something, and not of its ground: a rough mask tells where it is. */
export function cutByColours(photo: Canvas, mask: Canvas): Canvas {
  const small = copyOf(photo, rough);
  const known = Uint8Array.from(sharesOf(mask, small), (share) =>
    share > 0.4 ? ratherInside : ratherOutside,
  );
  const cover = largeParts(sortDots(small, known), small.width, 0.25, 0.03);
  return cutAlong(photo, sharesOf(maskOf(cover, small.width), photo));
}

/** Each thing of a cut by itself. */
export function thingsOn(cut: Canvas): Canvas[] {
  const cover = alphaOf(cut.getContext("2d"));
  const { names, sizes } = partsWhere(cover, cut.width, (value) => value > 128);
  const things = [...sizes.keys()].filter((name) => sizes[name]! > 0.1 * Math.max(...sizes));
  return things.map((name) =>
    redraw(copyOf(cut), (data) => {
      for (const [dot, other] of names.entries())
        if (other > 0 && other !== name) data[dot * 4 + 3] = 0;
    }),
  );
}

/** At its edge a garment has the shade of the ground. */
function withoutEdge(cut: Canvas, by: number): Canvas {
  const canvas = copyOf(cut);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  for (const [x, y] of dots`1 0, -1 0, 0 1, 0 -1`) pen.drawImage(cut, x * by, y * by);
  return canvas;
}

/** Begins with what differs from the ground around it, and lets the colours decide. */
function divide(photo: Canvas): Uint8Array | undefined {
  const picture = evenlyLit(photo);
  const { width, height } = picture;
  const tones = tonesOf(picture, 5);
  const edge = Math.round(Math.min(width, height) * 0.018);
  const known = Uint8Array.from(apartFromGround(tones, width, height), (far, dot) => {
    const x = dot % width,
      y = Math.floor(dot / width);
    if (Math.min(x, y, width - 1 - x, height - 1 - y) < edge) return outside;
    return far > 2.2 ? ratherInside : ratherOutside;
  });
  const apart = known.map((part) => (part === ratherInside ? 255 : 0));
  const { names, sizes } = partsOf(apart, width);
  const things = [...sizes.keys()].filter((name) => sizes[name]! > 0.03 * known.length);
  if (things.length === 0) return undefined;
  // White cloth beside a dark one would be taken for ground, so each thing has its own colours.
  const covers = things.map((thing) =>
    sortDots(
      picture,
      known.map((part, dot) =>
        names[dot] && names[dot] !== thing && sizes[names[dot]]! > 0.03 * known.length
          ? outside
          : part,
      ),
    ),
  );
  const all = apart.map((_, dot) => Math.max(...covers.map((cover) => cover[dot]!)));
  // A print in the colour of the ground makes no hole.
  const cover = largeParts(all, width, 0.25, 0.03);
  return cover.filter((value) => value > 0).length < 0.04 * cover.length ? undefined : cover;
}

/** How much each dot differs from the ground that lies left and right, above and below it. */
function apartFromGround(tones: Uint8Array, width: number, height: number): Float32Array {
  const at = (x: number, y: number, part: number) => tones[(y * width + x) * 3 + part]!;
  const ring = Math.round(Math.min(width, height) * 0.03);
  const mean = (x: number, y: number, wide: number, tall: number, part: number) => {
    let sum = 0;
    for (let row = y; row < y + tall; row++)
      for (let column = x; column < x + wide; column++) sum += at(column, row, part);
    return sum / (wide * tall);
  };
  const sides = [0, 1, 2].map((part) => ({
    left: Float32Array.from({ length: height }, (_, y) => mean(0, y, ring, 1, part)),
    right: Float32Array.from({ length: height }, (_, y) => mean(width - ring, y, ring, 1, part)),
    top: Float32Array.from({ length: width }, (_, x) => mean(x, 0, 1, ring, part)),
    foot: Float32Array.from({ length: width }, (_, x) => mean(x, height - ring, 1, ring, part)),
  }));
  const far = new Float32Array(width * height);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const across = x / width,
        down = y / height;
      let sum = 0;
      for (const [part, { left, right, top, foot }] of sides.entries()) {
        const level = left[y]! * (1 - across) + right[y]! * across,
          upright = top[x]! * (1 - down) + foot[x]! * down;
        const own = at(x, y, part);
        const least = Math.min(Math.abs(own - level), Math.abs(own - upright));
        // Shadows are darker, and no cloth.
        const isDark = own < Math.min(level, upright);
        sum += (part > 0 ? 1.3 : isDark ? 0.4 : 1) * least;
      }
      far[y * width + x] = sum;
    }
  const edges = [...far].filter((_, dot) => {
    const x = dot % width,
      y = Math.floor(dot / width);
    return Math.min(x, y, width - 1 - x, height - 1 - y) < ring;
  });
  // Wood and folded sheets are not even either.
  const usual = edges.sort((one, other) => one - other)[Math.floor(edges.length * 0.9)] ?? 0;
  return far.map((value) => value / (usual + 3));
}
