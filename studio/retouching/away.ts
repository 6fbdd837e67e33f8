import type { Canvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { alphaOf, widened } from "../photos/mask";
import type { Standing } from "../photos/standing";
import { Impossible } from "../refusal";
import { blank, copyOf } from "../renderer/paint";
import { meantBy, seenNear } from "./meant";
import { demandApart } from "./named";
import { facesIn, overlap, seenIn, wholeOf } from "./outlines";

/** What it costs to take something from the other end of a photo: a table goes on as it is beside a cup. */
const away = 147 * 60 ** 2,
  never = 1e7;

/** Takes away what a phrase names, such as "左边的黑狗", and shows what was behind it. */
export function takeAway(photo: Canvas, phrase: string): () => Canvas {
  demandApart(phrase);
  const { chosen, staying } = meantBy(photo, phrase);
  // Palms and blocks of ice stand like people, but nobody is seen there from near.
  const isSure = (one: Standing) =>
    !one.isPerson ||
    facesIn(photo, one) > 0 ||
    seenIn(photo, one)?.name === "人" ||
    seenNear(photo, one, staying);
  if (!chosen.every(isSure))
    throw new Impossible("没有看清要去掉的人在照片的哪里，请换一张人物清楚的照片");
  return () => {
    const { width, height } = photo;
    const gone = blank(width, height);
    for (const one of chosen) {
      gone.drawImage(wholeOf(one), 0, 0, width, height);
      // Trousers as pale as the beach don't stand out with the rest of somebody.
      const near = one.isPerson && seenNear(photo, one, staying);
      if (near && overlap(near, one) > 0.5 && overlap(one, near) < 0.8)
        gone.drawImage(near.outline, 0, 0, width, height);
    }
    // Around it its shade and its edge go, too.
    const room = Math.max(width, height) / 80;
    return fill(photo, widened(gone.canvas, room).canvas, costsOn(photo, staying));
  };
}

/** What is near goes on in a gap, and nothing that stays is there twice. */
export const costsOn = (photo: Canvas, staying: readonly Standing[]) => (size: number) => {
  const { width, height } = copyOf(photo, size);
  const pen = blank(width, height);
  for (const { outline } of staying) pen.drawImage(outline, 0, 0, width, height);
  const isTaken = alphaOf(pen);
  return (x: number, y: number, fromX: number, fromY: number) => {
    const [aside, down] = [(x - fromX) / size, (y - fromY) / size];
    return away * (aside ** 2 + 4 * down ** 2) + (isTaken[fromY * width + fromX] ? never : 0);
  };
};
