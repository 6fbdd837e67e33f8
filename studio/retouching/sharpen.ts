import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { copyOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { double } from "./double";

/** So many dots are doubled in some ten seconds. */
const most = 320_000;
/** The network draws no photo larger than this on its longer side; edges are drawn up to the other. */
const rough = 800,
  fine = 2000;

/** A small photo larger, a blurred one clear, and any photo with sharper edges. */
export async function sharpen(
  photo: Picture,
  tell: (done: number) => void = () => {},
): Promise<Canvas> {
  let picture = copyOf(photo);
  while (isBlurred(picture)) picture = resized(picture, 0.5);
  const isSmall = picture.width * picture.height < most;
  // The network would take blocks and grain for something that was there.
  if (isSmall) calm(picture);
  do {
    if (picture.width * picture.height > most) break;
    // Edges keep their width in dots, so they need more contrast at each size.
    picture = crisp(await double(picture, tell), 1, 0);
  } while (Math.max(picture.width, picture.height) < rough);
  const longest = Math.max(picture.width, picture.height);
  const scale = Math.max(photo.width / picture.width, Math.min(2, fine / longest));
  return crisp(resized(picture, scale), Math.min(2, scale));
}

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

/** Whether a copy of half the size shows all that a picture does. */
function isBlurred(picture: Canvas): boolean {
  const { width, height } = picture;
  if (Math.min(width, height) < 200) return false;
  const again = createCanvas(width, height);
  again.getContext("2d").drawImage(resized(picture, 0.5), 0, 0, width, height);
  const [one, other] = [picture, again].map(
    (canvas) => canvas.getContext("2d").getImageData(0, 0, width, height).data,
  ) as [Uint8ClampedArray, Uint8ClampedArray];
  let clear = 0;
  for (let at = 1; at < one.length; at += 4) if (Math.abs(one[at]! - other[at]!) > 8) clear++;
  return clear < 0.0025 * one.length;
}

/** Takes grain and the blocks of files away; edges stay. */
function calm(picture: Canvas) {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const [colours, even] = [keep(cv.matFromImageData(image)), keep(new cv.Mat())];
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    cv.bilateralFilter(colours, even, 5, 14, 1.6);
    cv.cvtColor(even, even, cv.COLOR_RGB2RGBA);
    image.data.set(even.data);
  });
  pen.putImageData(image, 0, 0);
}

/** Clear light and shade, and edges narrowed so many times, on a picture that was made larger by `scale`. */
function crisp(picture: Canvas, scale: number, times = 2 * scale): Canvas {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const mat = () => keep(new cv.Mat());
    const colours = keep(cv.matFromImageData(image));
    const [light, soft, bend, most, least] = [mat(), mat(), mat(), mat(), mat()];
    cv.cvtColor(colours, light, cv.COLOR_RGBA2GRAY);
    const before = light.data.slice();
    light.convertTo(light, cv.CV_32F);
    const own = light.data32F;
    const blur = (reach: number) =>
      cv.GaussianBlur(light, soft, new cv.Size(0, 0), reach, reach, cv.BORDER_REPLICATE);
    const round = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(3, 3)));
    // On each side of an edge dots take more and more of the light that lies farther away from it.
    for (let time = 0; time < times; time++) {
      blur(1.7 * scale);
      cv.Laplacian(soft, bend, cv.CV_32F, 3);
      cv.dilate(light, most, round);
      cv.erode(light, least, round);
      const [way, upper, lower] = [bend.data32F, most.data32F, least.data32F];
      for (let dot = 0; dot < own.length; dot++) {
        const share = 0.4 * Math.min(1, Math.abs(way[dot]!) / 12);
        own[dot]! += share * ((way[dot]! < 0 ? upper : lower)[dot]! - own[dot]!);
      }
    }
    const random = createRandom(5);
    const add = (reach: number, much: number, calm: number) => {
      blur(reach);
      const around = soft.data32F;
      for (let dot = 0; dot < own.length; dot++) {
        const apart = own[dot]! - around[dot]!;
        own[dot]! += (much * apart) / (1 + Math.abs(apart) / calm);
      }
    };
    add(1.15 * scale, 0.8, 20);
    add(Math.max(width, height) / 60, 0.13, 40);
    for (let dot = 0; dot < own.length; dot++) {
      // A little grain looks like skin and cloth, where all would be as smooth as wax.
      const more = own[dot]! - before[dot]! + random.between(-1.5, 1.5) * scale;
      for (let at = dot * 4; at < dot * 4 + 3; at++) image.data[at] = image.data[at]! + more;
    }
  });
  pen.putImageData(image, 0, 0);
  return picture;
}
