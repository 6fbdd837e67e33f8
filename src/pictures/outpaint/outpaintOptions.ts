import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";

/** The shapes that a photo can be extended to, as width and height. */
export const outpaintRatios = ["3:4", "4:3", "9:16", "16:9", "1:1", "3:2", "2:3"] as const;

const offset = v.pipe(v.number(), v.minValue(-1), v.maxValue(1));

const outpaintOptions = v.pipe(
  v.strictObject({
    /** The same border all around, or another shape in which the photo lies anywhere. */
    mode: v.picklist(["equal", "free"]),
    /** Percent of the photo's own size. */
    scale: wholeNumber(100, 200),
    ratio: v.picklist(outpaintRatios),
    /** Where the photo lies, from one edge to the other. */
    offsetX: offset,
    offsetY: offset,
  }),
  v.check(({ mode, offsetX, offsetY }) => mode === "free" || (offsetX === 0 && offsetY === 0)),
);
export type OutpaintOptions = v.InferOutput<typeof outpaintOptions>;

export const readOutpaintOptions = reader(outpaintOptions, "原扩图模式、幅度、比例或原图位置无效");

export const defaultOutpaintOptions = (): OutpaintOptions => ({
  mode: "equal",
  scale: 120,
  ratio: "3:4",
  offsetX: 0,
  offsetY: 0,
});

/** Both sides write the instruction by themselves and compare it, so every character counts. */
export function outpaintDescription(options: unknown): string {
  const { mode, scale, ratio, offsetX, offsetY } = readOutpaintOptions(options);
  if (mode === "equal") return `等比例扩图 · 幅度${scale}%`;
  return `自由扩图 · ${ratio} · 原图位置(${offsetX},${offsetY})`;
}

interface Size {
  width: number;
  height: number;
}

const longestSide = 8192;
const mostPixels = 32_000_000;
const readSide = reader(wholeNumber(1, longestSide), "原扩图图片尺寸无效");

/** The larger canvas, and where the photo lies on it, in pixels. */
export function outpaintGeometry(photo: Size, given: unknown) {
  const options = readOutpaintOptions(given);
  const sourceWidth = readSide(photo.width);
  const sourceHeight = readSide(photo.height);
  const { width, height } = canvasOf({ width: sourceWidth, height: sourceHeight }, options);
  const isPossible = width <= longestSide && height <= longestSide && width * height <= mostPixels;
  demand(isPossible, "扩图画布超过可处理范围");
  const place = (room: number, offset: number) => Math.round((room * (offset + 1)) / 2);
  return {
    width,
    height,
    sourceWidth,
    sourceHeight,
    left: place(width - sourceWidth, options.offsetX),
    top: place(height - sourceHeight, options.offsetY),
  };
}

/** Refuses a canvas other than the one that the photo and the options make. */
export function readOutpaintGeometry(given: unknown, photo: Size, options: unknown) {
  const geometry = outpaintGeometry(photo, options);
  const fields = Object.entries(geometry).map(([name, side]) => [name, v.literal(side)]);
  reader(v.strictObject(Object.fromEntries(fields)), "原扩图画布或原图位置已变化")(given);
  return geometry;
}

function canvasOf({ width, height }: Size, { mode, scale, ratio }: OutpaintOptions): Size {
  if (mode === "equal")
    return {
      width: Math.round((width * scale) / 100),
      height: Math.round((height * scale) / 100),
    };
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  if (width * down >= height * across) return { width, height: Math.ceil((down * width) / across) };
  return { width: Math.ceil((across * height) / down), height };
}
