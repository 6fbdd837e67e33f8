import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, frameOf, maskOf } from "../photos/mask";
import { outlineOn } from "../photos/subject";
import { type MoodName, moodOf } from "../picture/mood";
import { Impossible } from "../refusal";
import { css, fromLight } from "../renderer/colour";
import { copyOf, meanOf, ramp } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { relight, tune } from "./light";

/** What is light or blue and hangs together with the upper edge. */
export function skyOn(photo: Canvas): Canvas {
  const { width, data } = pixelsOf(photo);
  const isSky = (dot: number) => {
    const [red, green, blue] = partsOf(data[dot]!);
    const isBlue = blue > 95 && blue >= red - 6 && blue > green - 14,
      isCloud = Math.min(red, green, blue) > 195;
    return isBlue || isCloud;
  };
  const top = Array.from({ length: width }, (_, x) => x + 2 * width);
  return maskOf(flood(photo, top, isSky), width);
}

/** The same without whoever stands before it: a blue jacket is no sky. */
export function openSkyOn(photo: Canvas): Canvas {
  const sky = skyOn(photo);
  const pen = sky.getContext("2d");
  const outline = outlineOn(photo);
  pen.globalCompositeOperation = "destination-out";
  if (outline) pen.drawImage(outline, 0, 0, photo.width, photo.height);
  return sky;
}

/** The sky of another hour, and its light on all that lies below. */
export function replaceSky(photo: Canvas, name: MoodName): () => void {
  const { width, height } = photo;
  const sky = openSkyOn(photo);
  const pen = sky.getContext("2d");
  const cover = alphaOf(pen);
  if (cover.filter(Boolean).length < 0.06 * cover.length)
    throw new Impossible("照片里没有看清天空，换不了天空");
  const { foot } = frameOf(cover, width, 0);
  return () => {
    const { sky: colours, night } = moodOf({ mood: name, side: 1 });
    const [top, middle, low] = colours.map((colour) => css(colour)) as [string, string, string];
    const light = copyOf(photo);
    tune(light, { colour: 0 });
    pen.globalCompositeOperation = "source-atop";
    pen.fillStyle = ramp(pen, [0, 0], [0, foot], [0, top], [0.6, middle], [1, low]);
    pen.fillRect(0, 0, width, height);
    keepClouds(sky, light, night);
    // Towards the horizon there is haze, or water that goes over into the sky.
    pen.globalCompositeOperation = "destination-out";
    pen.fillStyle = ramp(pen, [0, 0.6 * foot], [0, foot], [0, "#0000"], [1, "#000a"]);
    pen.fillRect(0, 0, width, height);
    pen.globalCompositeOperation = "source-atop";
    const random = createRandom(11);
    for (let star = 0; star < (night > 0.9 ? 420 : 0); star++) {
      pen.globalAlpha = random.between(0.3, 1);
      pen.fillStyle = "#fff";
      const size = (width / 1000) * random.between(0.7, 2.4);
      pen.fillRect(random.next() * width, random.next() ** 1.4 * foot, size, size);
    }
    relight(photo, name);
    const target = photo.getContext("2d");
    target.save();
    target.filter = `blur(${width / 1200}px)`;
    target.drawImage(sky, 0, 0);
    target.restore();
  };
}

/** The clouds of a photo in the colours of its new sky. By night there are fewer. */
function keepClouds(sky: Canvas, light: Canvas, night: number) {
  const { width, height } = sky;
  const layer = copyOf(sky);
  const pen = layer.getContext("2d");
  pen.globalCompositeOperation = "overlay";
  pen.globalAlpha = 0.75 - 0.4 * night;
  // Only what is lighter or darker than most of the sky is a cloud.
  const usual = fromLight(meanOf(light, 0, 0, width, 0.3 * height)[1]);
  pen.filter = `brightness(${0.5 / usual}) contrast(1.5)`;
  pen.drawImage(light, 0, 0, width, height);
  const target = sky.getContext("2d");
  target.globalCompositeOperation = "source-in";
  target.drawImage(layer, 0, 0);
  target.globalCompositeOperation = "source-atop";
}
