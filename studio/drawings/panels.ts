import { createCanvas } from "@napi-rs/canvas";
import { type Brief, withShot } from "../picture/brief";
import type { MoodName } from "../picture/mood";
import { paint } from "../picture/picture";
import type { Shot } from "../picture/subject";
import { range } from "../renderer/curves";
import { boxes } from "../renderer/paint";

/** Across and down, by what a prompt calls it. */
// biome-ignore format: a short table
const grids: [RegExp, number, number][] = [
  [/三宫?格/, 1, 3], [/四宫?格/, 2, 2], [/九宫格/, 3, 3],
];

// biome-ignore format: a short table
const moments: [MoodName, Shot][] = [
  ["day", "half"], ["golden", "close"], ["dusk", "full"], ["dawn", "half"], ["lamp", "close"],
];

/**
 * The same subject at other hours and from other distances, each in a panel of its own. Only for prompts
 * that ask for panels.
 */
export function paintPanels(prompt: string, brief: Brief, width: number, height: number) {
  const [, across, down] = grids.find(([name]) => name.test(prompt)) ?? [];
  if (!across || !down) return undefined;
  const pen = createCanvas(width, height).getContext("2d");
  boxes(pen, "#fbfaf6")`0 0 ${width} ${height}`;
  const gap = Math.round(width * 0.014);
  const wide = Math.floor((width - gap) / across) - gap,
    high = Math.floor((height - gap) / down) - gap;
  for (const panel of range(across * down)) {
    const [mood, shot] = moments[panel % moments.length]!;
    const moment = { ...withShot(brief, shot), mood, side: panel % 2 ? -brief.side : brief.side };
    const left = gap + (panel % across) * (wide + gap),
      top = gap + Math.floor(panel / across) * (high + gap);
    pen.drawImage(paint(moment, wide, high), left, top);
  }
  return pen.canvas;
}
