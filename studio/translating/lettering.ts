import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { family } from "../renderer/fonts";
import { middleOf } from "../renderer/sculpt";
import type { Writing } from "./textOn";

/** Other words for what stands somewhere; none if the place stays empty. */
export interface Lettering {
  writing: Writing;
  words: string;
}

/** Puts words where others stood, in their colour and size. They keep clear of what stays. */
export function letter(
  photo: Canvas,
  letterings: readonly Lettering[],
  staying: readonly Writing[] = [],
) {
  const inks = erase(
    photo,
    letterings.map(({ writing }) => writing),
  );
  const pen = photo.getContext("2d");
  for (const [index, { writing, words }] of letterings.entries()) {
    const others = letterings
      .filter((other) => other.writing !== writing)
      .map((one) => one.writing);
    write(pen, writing, words, inks[index]!, others, staying);
  }
}

/** Takes writings away and tells the colour of each. */
export function erase(photo: Canvas, writings: readonly Writing[]): string[] {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const covered = new Uint8Array(width * height);
  const inks = writings.map((writing) => {
    const { left, top, right, foot } = writing;
    const room = Math.round((foot - top) * 0.1);
    const place = { ...writing, left: left - room, right: right + room };
    const rows = (from: number, to: number) =>
      dotsOf({ ...place, top: from, foot: to }, width, height);
    const dots = rows(top - room, foot + room);
    const edge = [...rows(top - room, top - room + 1), ...rows(foot + room - 1, foot + room)];
    const ground = [0, 1, 2].map((part) => middleOf(edge.map((dot) => data[dot * 4 + part]!)));
    const apart = (dot: number) =>
      ground.reduce((sum, value, part) => sum + Math.abs(value - data[dot * 4 + part]!), 0);
    const strong = dots.map(apart).sort((one, other) => other - one)[Math.floor(dots.length / 20)]!;
    for (const dot of dots) if (apart(dot) > 0.18 * strong) covered[dot] = 255;
    const inked = dots.filter((dot) => apart(dot) > 0.8 * strong);
    const ink = [0, 1, 2].map((part) => middleOf(inked.map((dot) => data[dot * 4 + part]!)));
    return `rgb(${ink.map(Math.round).join()})`;
  });
  withOpenCv((cv, keep) => {
    const [colours, clean] = [keep(cv.matFromImageData(image)), keep(new cv.Mat())];
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const mask = keep(new cv.Mat(height, width, cv.CV_8U));
    mask.data.set(covered);
    const size = 3 + 2 * Math.round(Math.max(width, height) / 600);
    cv.dilate(
      mask,
      mask,
      keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size))),
    );
    cv.inpaint(colours, mask, clean, 4, cv.INPAINT_TELEA);
    cv.cvtColor(clean, clean, cv.COLOR_RGB2RGBA);
    data.set(clean.data);
  });
  pen.putImageData(image, 0, 0);
  return inks;
}

/** The place of a writing, which may fall or rise to the right. */
function dotsOf({ left, top, right, foot, fall }: Writing, width: number, height: number) {
  const dots: number[] = [];
  for (let x = Math.max(0, left); x < Math.min(width, right); x++) {
    const lower = Math.round(fall * (x - (left + right) / 2));
    for (let y = Math.max(0, top + lower); y < Math.min(height, foot + lower); y++)
      dots.push(y * width + x);
  }
  return dots;
}

function write(
  pen: SKRSContext2D,
  { left, top, right, foot, fall }: Writing,
  words: string,
  ink: string,
  others: readonly Writing[],
  staying: readonly Writing[],
) {
  // Lines of one size differ by the signs that they hold.
  const highs = [{ top, foot }, ...others].map((one) => one.foot - one.top);
  const high = middleOf(highs.filter((other) => Math.abs(other / (foot - top) - 1) < 0.35));
  const beside = [...others, ...staying].filter((other) => other.top < foot && other.foot > top);
  const least = Math.max(
    0.02 * pen.canvas.width,
    ...beside.map((other) => other.right + high / 2).filter((end) => end < left),
  );
  const most = Math.min(
    0.98 * pen.canvas.width,
    ...beside.map((other) => other.left - high / 2).filter((start) => start > right),
  );
  const isLike = (edge: (writing: Writing) => number) =>
    others.some(
      (other) =>
        Math.abs(edge(other) - edge({ left, top, right, foot, fall, text: "" })) < high / 2,
    );
  const align = isLike((one) => one.left)
    ? "left"
    : isLike((one) => one.right)
      ? "right"
      : "center";
  const x = { left, right, center: (left + right) / 2 }[align];
  const room = {
    left: most - left,
    right: right - least,
    center: Math.min(2 * (x - least), 2 * (most - x), 1.8 * (right - left)),
  }[align];

  pen.save();
  pen.translate(x, (top + foot) / 2);
  pen.rotate(Math.atan(fall));
  pen.fillStyle = ink;
  pen.textAlign = align;
  pen.textBaseline = "middle";
  const font = (size: number) => `600 ${size}px ${family("sans", words)}`;
  pen.font = font(high);
  const wide = pen.measureText(words).width;
  const lines = wide > 1.7 * room ? halves(words) : [words];
  const widest = Math.max(...lines.map((line) => pen.measureText(line).width));
  const size = high * Math.min(0.8 / lines.length ** 0.5, room / widest);
  pen.font = font(size);
  for (const [index, line] of lines.entries())
    pen.fillText(line, 0, (index - (lines.length - 1) / 2) * size * 1.1);
  pen.restore();
}

/** Cuts a long line at the space that is next to its middle. */
function halves(words: string): string[] {
  const spaces = [...words.matchAll(/ /g)].map(({ index }) => index);
  const far = (space: number) => Math.abs(space - words.length / 2);
  const [middle] = spaces.sort((one, other) => far(one) - far(other));
  return middle ? [words.slice(0, middle), words.slice(middle + 1)] : [words];
}
