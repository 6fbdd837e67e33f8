import type { Canvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { blank, copyOf } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import type { Ground } from "../retouching/ground";
import { outOfFocus } from "../retouching/lens";
import { before, fine, opening, standingOn } from "../retouching/place";
import { readWish } from "../words/readWish";

/** Where painted land begins, in parts of a picture's height. */
const horizon = 0.58;

/** So much of what a lens would do far away makes paint look like a photo. */
const soft = 0.35;

/** A painted place, as a lens shows it behind someone. */
export const paintedPlace =
  (place: string, seed: number): Ground =>
  (photo) => {
    const standing = standingOn(photo);
    const { scene, mood } = sceneOf(place, copyOf(photo, fine), seed);
    const size = scene.height / photo.height;
    const radius = soft * opening * standing.metre * size;
    const [end, begin] = [standing.foot * size, horizon * scene.height];
    const shown = outOfFocus(
      scene,
      (_, row) => radius * Math.min(1, Math.max(0.8, (end - row) / Math.max(1, end - begin))),
      5 * mood.night,
    );
    return before(shown, photo, standing);
  };

/**
 * What is behind someone at a place, and its light. Skies and seas have little that chance could place: it also chooses
 * how near to them one stands. The side with the sun is left out: nobody takes a photo into it, and out of focus it
 * would be a plate.
 */
function sceneOf(place: string, { width, height }: Canvas, seed: number) {
  const isTold = readWish(place).words.some(({ draws }) => draws.mood);
  const brief = readBrief(`女孩全身站在${place}${isTold ? "" : "，白天"}`, seed);
  const mood = moodOf(brief);
  const [sunny] = mood.sun;
  const { back } = paintScene(brief, width, height);
  const near = createRandom(seed).between(1.12, 1.25) / Math.max(sunny, 1 - sunny);
  const left = sunny > 0.5 ? 0 : near - 1;
  // Snowy mountains would rise out of the picture.
  const low = brief.setting === "snow" ? horizon : 1;
  const pen = blank(width, height);
  pen.filter = "saturate(0.7)";
  pen.drawImage(back, -left * width, (1 - near) * low * height, near * width, near * height);
  return { scene: pen.canvas, mood };
}
