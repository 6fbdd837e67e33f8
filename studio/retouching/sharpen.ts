import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { findAllFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { copyOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { learned } from "./learned";

/** Doubles a picture, and takes blur, grain and the blocks of files off it. */
const seeClearly = learned({ file: "clear.onnx", times: 2, side: 256, rim: 16 });

/** So many dots are doubled in some ten seconds. */
const most = 1_500_000;
/** The longer side of what comes back: at least the one, and no more than the other unless it was. */
const small = 800,
  large = 2000;

/** From its eyes to its mouth a face has so many dots at least that show something, or nobody could tell it. */
const least = 13;

/** Says no to a photo on which nobody could tell whose face it shows. */
export function demandFeatures(photo: Picture) {
  if (!isBlurred(copyOf(photo))) return;
  const part = sharpest(photo).width / photo.width;
  const size = Math.max(0, ...findAllFaces(copyOf(photo)).map(sizeOf));
  if (size > 0 && size * part < least)
    throw new Impossible(
      "照片糊得看不清五官，变清晰后会不像本人，请找原图或换一张没有这么糊的照片",
    );
}

/** The smallest copy that shows all that a photo does. */
function sharpest(photo: Picture): Canvas {
  let picture = copyOf(photo);
  while (isBlurred(picture)) picture = resized(picture, 0.5);
  return picture;
}

/** A small photo larger, a blurred one clear, and any photo with sharper edges. */
export function sharpen(photo: Picture, tell: (done: number) => void = () => {}): Canvas {
  const own = copyOf(photo);
  const isSoft = isBlurred(own);
  const clear = clearer(sharpest(photo), photo, isSoft, tell);
  if (!isSoft) return clear;
  // What a blurred photo shows itself keeps eyes, skin and hair as they are.
  const pen = clear.getContext("2d");
  const scale = clear.width / photo.width;
  pen.globalAlpha = 0.5;
  pen.drawImage(crisp(resized(own, scale), scale), 0, 0, clear.width, clear.height);
  pen.globalAlpha = 1;
  return clear;
}

function clearer(whole: Canvas, photo: Picture, isSoft: boolean, tell: (done: number) => void) {
  const part = Math.sqrt(most / (whole.width * whole.height));
  let picture = part < 1 ? resized(whole, part) : whole;
  // One look takes only a part of the blur off.
  if (isSoft) picture = resized(double(picture, tell), 0.5);
  do picture = double(picture, tell);
  while (longestOf(picture) < small);
  const longest = Math.max(longestOf(photo), Math.min(large, longestOf(picture)));
  const clear = resized(picture, longest / longestOf(picture));
  if (part < 1 && whole.width === clear.width) addDetail(clear, detailOf(whole, part));
  return crisp(clear, clear.width / photo.width);
}

const longestOf = ({ width, height }: Picture) => Math.max(width, height);

function resized(picture: Canvas, scale: number): Canvas {
  const canvas = createCanvas(
    Math.max(1, Math.round(picture.width * scale)),
    Math.max(1, Math.round(picture.height * scale)),
  );
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

function double(picture: Canvas, tell: (done: number) => void): Canvas {
  const own = picture.getContext("2d").getImageData(0, 0, picture.width, picture.height);
  const { width, height, parts } = seeClearly(own, tell);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  for (let dot = 0; dot < width * height; dot++) {
    for (let part = 0; part < 3; part++) image.data[dot * 4 + part] = 255 * parts[part]![dot]!;
    image.data[dot * 4 + 3] = 255;
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** What a picture shows that a smaller copy of it can't. */
function detailOf(picture: Canvas, scale: number): Int16Array {
  const { width, height } = picture;
  const again = createCanvas(width, height);
  again.getContext("2d").drawImage(resized(picture, scale), 0, 0, width, height);
  const [own, rough] = [picture, again].map(
    (canvas) => canvas.getContext("2d").getImageData(0, 0, width, height).data,
  ) as [Uint8ClampedArray, Uint8ClampedArray];
  return new Int16Array(own).map((value, at) => value - rough[at]!);
}

/** Whether a copy of half the size shows all that a picture does. */
function isBlurred(picture: Canvas): boolean {
  if (Math.min(picture.width, picture.height) < 200) return false;
  const detail = detailOf(picture, 0.5);
  let clear = 0;
  for (let at = 1; at < detail.length; at += 4) if (Math.abs(detail[at]!) > 8) clear++;
  return clear < 0.0025 * detail.length;
}

/** Gives a picture the finest detail of its photo, without the grain. */
function addDetail(picture: Canvas, detail: Int16Array) {
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, picture.width, picture.height);
  for (const [at, apart] of detail.entries())
    if (Math.abs(apart) > 6) image.data[at]! += apart - 6 * Math.sign(apart);
  pen.putImageData(image, 0, 0);
}

/** Edges and forms stand out more on a picture that was made larger by `scale`. */
function crisp(picture: Canvas, scale: number): Canvas {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const [light, soft, busy] = [
      keep(cv.matFromImageData(image)),
      keep(new cv.Mat()),
      keep(new cv.Mat()),
    ];
    cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
    const more = new Float32Array(width * height);
    const add = (reach: number, much: number, most: number, harsh: number) => {
      cv.GaussianBlur(light, soft, new cv.Size(0, 0), reach);
      cv.absdiff(light, soft, busy);
      cv.blur(busy, busy, new cv.Size(31, 31));
      const [own, around, usual] = [light.data, soft.data, busy.data];
      for (let dot = 0; dot < more.length; dot++) {
        const apart = own[dot]! - around[dot]!;
        // Fur and leaves are full of edges already.
        const calm = 1 + (usual[dot]! / harsh) ** 2;
        more[dot]! += (much * apart) / (1 + Math.abs(apart) / most) / calm;
      }
    };
    add(0.9 * Math.min(2, scale), 0.75, 24, 5);
    add(Math.max(width, height) / 60, 0.12, 40, Number.POSITIVE_INFINITY);
    const random = createRandom(5);
    // A little grain looks like skin and cloth, where all would be as smooth as wax.
    for (const [dot, value] of more.entries())
      for (let at = dot * 4, grain = random.between(-1.8, 1.8); at < dot * 4 + 3; at++)
        image.data[at]! += value + grain;
  });
  pen.putImageData(image, 0, 0);
  return picture;
}
