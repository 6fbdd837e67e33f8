import type { Canvas } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { settingOf } from "../places/settings";
import { css, white } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import { blank, type Dot, flow } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** A part of a view that goes on while a film shows it. */
type Moving = ((time: number) => Canvas) | undefined;

/** Its ships and balloons. */
export function createAfloat(brief: Brief, width: number, height: number): Moving {
  const isView = brief.subject.kind === "view";
  const isSeen = isView || brief.land?.includes("fireworks");
  const { afloat } = isSeen ? settingOf(brief, isView) : {};
  if (!afloat) return undefined;
  const pen = blank(width, height);
  const wide = width / height;
  const scene = { pen, wide, mood: moodOf(brief), random: createRandom(brief.seed) };
  return (time) => {
    pen.resetTransform();
    pen.clearRect(0, 0, width, height);
    pen.scale(height, height);
    afloat(scene, time);
    return pen.canvas;
  };
}

/** How the shore winds from one side of a picture to the other. */
const coast = [0.02, -0.015, 0.025, -0.03];
const WAVES = 3;
/** How far behind its edge, how thick and how white a wave is. */
const foam = vecs`0.035 0.06 0.16, 0.02 0.035 0.3, 0 0.014 0.9`;
/** So many seconds each wave takes to come in. */
const COMING = 5;

/** Waves that come in over a picture of the sea, and run out on its sand. */
export function createSurf(
  { setting, land = [], subject }: Brief,
  width: number,
  height: number,
): Moving {
  // Where there is a road, the shore is behind it.
  if (setting !== "sea" || land.includes("road")) return undefined;
  const shore = land.includes("sand") || subject.kind !== "view" ? 0.84 : 0.94;
  const pen = blank(width, height);
  return (time) => {
    pen.clearRect(0, 0, width, height);
    for (let wave = 0; wave < WAVES; wave++) {
      const way = (time / COMING + wave / WAVES) % 1;
      const edgeAt = (behind: number) =>
        coast.map((wind, index): Dot => {
          const y = shore + 0.07 * way - 0.28 * (1 - way) ** 1.5 - behind + 2 * wind * way;
          return [((index / 3) * 1.1 - 0.05) * width, y * height];
        });
      const strength = Math.sin(way * Math.PI) ** 0.6;
      // Foam behind its crest grows thinner.
      for (const [behind, thick, alpha] of foam) {
        pen.strokeStyle = css(white, alpha * strength);
        pen.lineWidth = height * thick * (0.3 + way);
        pen.stroke(flow(edgeAt(behind * (0.3 + way))));
      }
    }
    return pen.canvas;
  };
}
