import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { type Standing, standingOn } from "../photos/standing";
import { Impossible } from "../refusal";

/** Takes away what stands on a photo, and shows what was behind it. */
export function takeAway(
  photo: Canvas,
  name: string,
  choose: (all: readonly Standing[]) => readonly Standing[],
): () => Canvas {
  const chosen = choose(standingOn(photo));
  if (chosen.length === 0) throw new Impossible(`照片里没有找到可以去掉的“${name}”`);
  return () => {
    const { width, height } = photo;
    const gaps = createCanvas(width, height);
    const pen = gaps.getContext("2d");
    const room = Math.max(width, height) / 90;
    // Around it its shade and its edge go, too.
    for (const { outline } of chosen)
      for (let turn = 0; turn < 16; turn++)
        pen.drawImage(
          outline,
          room * Math.cos((turn / 8) * Math.PI),
          room * Math.sin((turn / 8) * Math.PI) + room / 2,
          width,
          height,
        );
    return fill(photo, gaps);
  };
}
