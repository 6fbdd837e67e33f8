import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { copyOf, type Picture } from "../renderer/paint";
import { double } from "./double";

/** So many dots are doubled in some ten seconds. */
const most = 600_000;
/** No photo is smaller than this on its longer side afterwards, as far as that goes. */
const least = 800;

/** A small photo larger, a blurred one clear, and any photo with sharper edges. */
export async function sharpen(
  photo: Picture,
  tell: (done: number) => void = () => {},
): Promise<Canvas> {
  const { width, height } = photo;
  let picture = copyOf(photo);
  while (isBlurred(picture)) picture = crisp(crisp(resized(picture, picture.width / 2)));
  const isClear = picture.width === width;
  const wanted = Math.max(isClear ? 2 : 1, least / Math.max(width, height)) * width;
  for (let times = 0; times < 3 && picture.width < wanted; times++) {
    if (picture.width * picture.height > most) break;
    picture = await double(picture, tell);
  }
  return crisp(resized(picture, Math.max(picture.width, width)));
}

function resized(picture: Canvas, width: number): Canvas {
  if (width === picture.width) return picture;
  const canvas = createCanvas(
    Math.round(width),
    Math.max(1, Math.round((picture.height * width) / picture.width)),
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
  const again = resized(resized(picture, width / 2), width);
  const [one, other] = [picture, again].map(
    (canvas) => canvas.getContext("2d").getImageData(0, 0, width, again.height).data,
  ) as [Uint8ClampedArray, Uint8ClampedArray];
  let clear = 0;
  for (let at = 1; at < one.length; at += 4) if (Math.abs(one[at]! - other[at]!) > 8) clear++;
  return clear < 0.0025 * one.length;
}

/** Edges with more light on one side and more shade on the other. */
function crisp(picture: Canvas): Canvas {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const clear = keep(cv.matFromImageData(image));
    const soft = keep(new cv.Mat());
    cv.GaussianBlur(clear, soft, new cv.Size(0, 0), Math.max(1, Math.max(width, height) / 1000));
    cv.addWeighted(clear, 1.6, soft, -0.6, 0, clear);
    image.data.set(clear.data);
  });
  pen.putImageData(image, 0, 0);
  return picture;
}
