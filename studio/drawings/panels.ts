import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Brief, withShot } from "../picture/brief";
import type { MoodName } from "../picture/mood";
import { paint } from "../picture/picture";
import type { Shot } from "../picture/subject";

/** Across and down, by what a prompt calls it. */
const grids: [RegExp, number, number][] = [
  [/三宫?格/, 1, 3],
  [/四宫?格/, 2, 2],
  [/九宫格/, 3, 3],
];

const moments: [MoodName, Shot][] = [
  ["day", "half"],
  ["golden", "close"],
  ["dusk", "full"],
  ["dawn", "half"],
  ["lamp", "close"],
];

/**
 * The same subject at other hours and from other distances, each in a panel of its own. Only for prompts
 * that ask for panels.
 */
export function paintPanels(
  prompt: string,
  brief: Brief,
  width: number,
  height: number,
): Canvas | undefined {
  const [, across, down] = grids.find(([name]) => name.test(prompt)) ?? [];
  if (!across || !down) return undefined;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.fillStyle = "#fbfaf6";
  pen.fillRect(0, 0, width, height);
  const gap = Math.round(width * 0.014);
  const wide = Math.floor((width - gap) / across) - gap,
    high = Math.floor((height - gap) / down) - gap;
  for (let panel = 0; panel < across * down; panel++) {
    const left = gap + (panel % across) * (wide + gap),
      top = gap + Math.floor(panel / across) * (high + gap);
    pen.drawImage(paintMoment(brief, panel, wide, high), left, top);
  }
  return canvas;
}

function paintMoment(brief: Brief, panel: number, width: number, height: number): Canvas {
  const [mood, shot] = moments[panel % moments.length]!;
  const side = panel % 2 ? -brief.side : brief.side;
  return paint({ ...withShot(brief, shot), mood, side }, width, height);
}
