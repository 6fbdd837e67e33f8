import { loadImage } from "@napi-rs/canvas";
import { type Brief, readBrief } from "../picture/brief";
import { dots } from "../renderer/curves";
import { filled } from "../renderer/paint";
import { readSound } from "../sounds/files";
import { MUSIC_RATE } from "../sounds/mix";
import { type Caption, inTurn } from "./captions";
import type { Narration, Told } from "./order";
import { recordOver } from "./soundtrack";
import type { Production, Take } from "./take";

/** Shows the pictures of a story, each for as long as its part is told. */
export async function narrate(narration: Narration, seed: number): Promise<Production> {
  const { parts, letters } = narration;
  const pictures = await Promise.all(parts.map(({ picture }) => loadImage(picture)));
  const begins = parts.map((_, index) => lengthOf(parts.slice(0, index)));
  const view: Brief = { ...readBrief("", seed), subject: { kind: "view" } };
  const takes = () =>
    parts.map(({ text, seconds }, index): Take => {
      const [near = [1, 1.1], drift] = moves[index % moves.length]!;
      return {
        brief: view,
        seconds,
        act: { play: "muse" },
        near,
        drift,
        enters: index === 0 ? "cut" : "fade",
        weather: readBrief(text, seed).weather ?? "clear",
        layers: (...size) => ({ back: filled(pictures[index]!, ...size) }),
      };
    });
  const inFilm = (captionsOf: (part: Told) => readonly Caption[]) =>
    parts.flatMap((part, index) =>
      captionsOf(part).map((caption) => ({
        ...caption,
        begins: begins[index]! + caption.begins,
        ends: begins[index]! + caption.ends,
      })),
    );
  return {
    takes,
    seen: inTurn(parts),
    said: inFilm(({ said, captions }) => said ?? captions),
    seconds: lengthOf(parts),
    mouth: () => 0,
    record: () => record(narration, begins),
    captions: inFilm(({ captions }) => captions),
    letters,
  };
}

const lengthOf = (parts: readonly Told[]) => parts.reduce((sum, { seconds }) => sum + seconds, 0);

/** How near the camera is, and where it drifts, over one picture after the other. */
const moves = [
  dots`1 1.16, 0.02 0`,
  dots`1.18 1.03, 0 0.02`,
  dots`1.1 1.14, 0.07 0`,
  dots`1.04 1.2, 0 -0.03`,
  dots`1.12 1.1, -0.07 0`,
];

/** Every part begins with its picture; the music lies under all of them. */
async function record(narration: Narration, begins: readonly number[]): Promise<Buffer> {
  const { parts } = narration;
  const cues = parts.map(async ({ sound }, index) => ({
    begins: begins[index]!,
    pieces: sound ? await readSound(sound, MUSIC_RATE) : [],
  }));
  return recordOver(narration, await Promise.all(cues), MUSIC_RATE, lengthOf(parts));
}
