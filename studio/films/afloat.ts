import type { Canvas } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { settingOf } from "../places/settings";
import { blank } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** The ships and balloons of a view, which go on while a film shows it. */
export function createAfloat(
  brief: Brief,
  width: number,
  height: number,
): ((time: number) => Canvas) | undefined {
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
