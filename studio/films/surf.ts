import type { Canvas } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { css, white } from "../renderer/colour";
import { blank, type Dot, flow } from "../renderer/paint";

/** How the shore winds from one side of a picture to the other. */
const coast = [0.02, -0.015, 0.025, -0.03];
const WAVES = 3;
/** So many seconds each wave takes to come in. */
const COMING = 5;

/** Waves that come in over a picture of the sea, and run out on its sand. */
export function createSurf(
  { setting, land = [], subject }: Brief,
  width: number,
  height: number,
): ((time: number) => Canvas) | undefined {
  // Where there is a road, the shore is behind it.
  if (setting !== "sea" || land.includes("road")) return undefined;
  const shore = land.includes("sand") || subject.kind !== "view" ? 0.84 : 0.94;
  const pen = blank(width, height);
  return (time) => {
    pen.clearRect(0, 0, width, height);
    for (let wave = 0; wave < WAVES; wave++) {
      const way = (time / COMING + wave / WAVES) % 1;
      const line = coast.map((wind, index): Dot => {
        const y = shore - 0.16 * (1 - way) ** 1.5 + wind * way;
        return [((index / 3) * 1.1 - 0.05) * width, y * height];
      });
      pen.strokeStyle = css(white, 0.75 * Math.sin(way * Math.PI));
      pen.lineWidth = height * (0.004 + 0.02 * way);
      pen.stroke(flow(line));
    }
    return pen.canvas;
  };
}
