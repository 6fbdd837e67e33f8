import { type Canvas, createCanvas, loadImage } from "@napi-rs/canvas";
import { picturesOfPerformance } from "./dancing/performance";
import { pictureAt, picturesOf, tellingOf } from "./films/film";
import type { JobOf } from "./jobs";
import { family } from "./renderer/fonts";

/** When four pictures tell the most of a film, as parts of its length. */
const moments = [0.1, 0.4, 0.7, 0.95];

/** Four pictures of a film, or of those that it is made from, in the order of reading. */
export async function drawStrip({ of }: JobOf<"strip">): Promise<Canvas> {
  const pictures =
    "kind" in of
      ? await momentsOf(of)
      : await Promise.all(someOf(of).map((picture) => loadImage(picture)));
  const [{ width, height } = { width: 1, height: 1 }] = pictures;
  const across = pictures.length === 4 ? 2 : pictures.length;
  const strip = createCanvas(width * across, height * Math.ceil(pictures.length / across));
  const pen = strip.getContext("2d");
  pictures.forEach((picture, turn) => {
    const [x, y] = [turn % across, Math.floor(turn / across)];
    pen.drawImage(picture, x * width, y * height, width, height);
  });
  return strip;
}

const someOf = (pictures: readonly Uint8Array[]) =>
  pictures.length > 4
    ? moments.flatMap((part) => pictures[Math.floor(part * pictures.length)] ?? [])
    : pictures;

async function momentsOf(film: JobOf<"film" | "performance">): Promise<Canvas[]> {
  const pictures = await (film.kind === "film" ? picturesOf(film) : picturesOfPerformance(film));
  return tellingOf(pictures, moments.length).map((index) => pictureAt(pictures, index));
}

const longestSide = 1080;
const mark = "小样";

/** Good enough to choose by and too small to be used: what is bought comes large and without the marks. */
export async function drawProof({ picture }: JobOf<"proof">): Promise<Canvas> {
  const image = await loadImage(picture);
  const scale = Math.min(1, longestSide / Math.max(image.width, image.height));
  const canvas = createCanvas(image.width * scale, image.height * scale);
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  // What was cut out stands on white.
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, width, height);
  pen.drawImage(image, 0, 0, width, height);
  const size = Math.max(width, height) / 16;
  pen.font = `${size}px ${family("sans", mark)}`;
  pen.textAlign = "center";
  for (let y = size * 2; y < height; y += size * 5)
    for (let x = size * 2; x < width; x += size * 5) {
      pen.fillStyle = "#0003";
      pen.fillText(mark, x + 1, y + 1);
      pen.fillStyle = "#fff5";
      pen.fillText(mark, x, y);
    }
  return canvas;
}
