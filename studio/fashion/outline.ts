import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { alphaOf, maskOf } from "../photos/mask";
import { cutAlong } from "../photos/matte";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { copyOf } from "../renderer/paint";

/** The longer side at which a garment is told from its ground. */
const rough = 400;

/** Cuts out what lies in the middle of a photo, on ground that reaches its edges. */
export function cutFromGround(photo: Canvas): Canvas | undefined {
  const small = copyOf(photo, rough);
  const inside = withOpenCv((cv, keep) => divide(cv, keep, small));
  if (!inside) return undefined;
  const { width, height } = photo;
  const large = createCanvas(width, height).getContext("2d");
  large.imageSmoothingQuality = "high";
  large.drawImage(maskOf(inside, small.width), 0, 0, width, height);
  return cutAlong(
    photo,
    Float32Array.from(alphaOf(large), (cover) => cover / 255),
  );
}

/** Begins with what differs from the ground around it, and lets the colours decide. */
function divide(cv: OpenCv, keep: Keep, picture: Canvas): Uint8Array | undefined {
  const { width, height } = picture;
  const seen = keep(
    cv.matFromImageData(picture.getContext("2d").getImageData(0, 0, width, height)),
  );
  cv.cvtColor(seen, seen, cv.COLOR_RGBA2RGB);
  const tones = keep(new cv.Mat());
  cv.GaussianBlur(seen, tones, new cv.Size(5, 5), 0);
  cv.cvtColor(tones, tones, cv.COLOR_RGB2Lab);
  const apart = apartFromGround(tones.data, width, height);
  const edge = Math.round(Math.min(width, height) * 0.018);
  const parts = keep(new cv.Mat(height, width, cv.CV_8U));
  parts.data.set(
    apart.map((far, dot) => {
      const x = dot % width,
        y = Math.floor(dot / width);
      const isEdge = Math.min(x, y, width - 1 - x, height - 1 - y) < edge;
      if (isEdge) return cv.GC_BGD;
      return far > 2.2 ? cv.GC_PR_FGD : cv.GC_PR_BGD;
    }),
  );
  const share = parts.data.filter((value) => value === cv.GC_PR_FGD).length / parts.data.length;
  if (share < 0.04) return undefined;
  const [ground, figure] = [keep(new cv.Mat()), keep(new cv.Mat())];
  cv.grabCut(seen, parts, new cv.Rect(0, 0, 1, 1), ground, figure, 4, cv.GC_INIT_WITH_MASK);
  const mask = keep(new cv.Mat(height, width, cv.CV_8U));
  mask.data.set(parts.data.map((value) => (value % 2) * 255));
  const round = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(5, 5)));
  cv.morphologyEx(mask, mask, cv.MORPH_OPEN, round);
  cv.morphologyEx(mask, mask, cv.MORPH_CLOSE, round);
  return filled(cv, keep, mask.data.slice(), width, height);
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
        sum += (part === 0 ? 0.6 : 1.3) * least;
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
  return far.map((value) => value / (usual + 6));
}

/** The large parts, without the holes that a print of the ground's colour makes. */
function filled(cv: OpenCv, keep: Keep, mask: Uint8Array, width: number, height: number) {
  const parts = (isWanted: (value: number) => boolean) => {
    const seen = keep(new cv.Mat(height, width, cv.CV_8U));
    seen.data.set(mask.map((value) => (isWanted(value) ? 255 : 0)));
    const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
    cv.connectedComponentsWithStats(seen, names, facts, middles, 4);
    const sizes = Array.from({ length: facts.rows }, (_, name) =>
      name === 0 ? 0 : facts.intAt(name, cv.CC_STAT_AREA),
    );
    return { names: names.data32S.slice(), sizes };
  };
  const figures = parts((value) => value > 0);
  const largest = Math.max(0, ...figures.sizes);
  if (largest < mask.length * 0.04) return undefined;
  const holes = parts((value) => value === 0);
  return mask.map((_, dot) => {
    const figure = figures.names[dot]!,
      hole = holes.names[dot]!;
    if (figure > 0) return figures.sizes[figure]! > largest * 0.25 ? 255 : 0;
    return holes.sizes[hole]! < largest * 0.03 ? 255 : 0;
  });
}
