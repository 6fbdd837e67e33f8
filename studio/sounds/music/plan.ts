import type { Random } from "../../renderer/random";
import { type Style, scales } from "./styles";

/** Which part of a piece a bar belongs to. */
export type Part = "opening" | "theme" | "contrast" | "end";

export type Bar = {
  part: Part;
  /** Its place in a phrase of four. */
  place: number;
  /** The step that its chord stands on, from 0. */
  root: number;
};

/** What all who play a piece agree on. */
export type Plan = {
  style: Style;
  /** Seconds of a beat, and beats of a bar. */
  beat: number;
  beats: number;
  /** The lowest note of the key, as the number of its key on a keyboard. */
  key: number;
  bars: readonly Bar[];
};

/** Time in which the last chord rings, and for how long of it the chord is held. */
export const RINGING = 2.4,
  HELD = 1.3;

type Wish = { seconds: number; isLoop: boolean; tempo?: number };

/** Bars that fill the time exactly; the tempo gives way a little. */
export function planMusic(style: Style, wish: Wish, random: Random): Plan {
  const beats = style.bar ?? 4;
  const [slow, quick] = style.beats;
  const tempo = wish.tempo ?? random.between(slow, quick);
  const time = wish.seconds - (wish.isLoop ? 0 : Math.min(RINGING, wish.seconds * 0.3));
  const count = Math.max(wish.isLoop ? 1 : 2, Math.round((time * tempo) / 60 / beats));
  const beat = wish.tempo ? 60 / wish.tempo : time / (count * beats);
  const opening = wish.isLoop || style.named || count < 14 ? 0 : count >= 26 ? 4 : 2;
  const parts = partsOf(count, opening, wish.isLoop);
  return { style, beat, beats, key: keyOf(random), bars: harmonise(parts, style, random) };
}

/** Between G and F, so that no instrument gets too high. */
const keyOf = (random: Random) => 43 + Math.floor(random.between(0, 11));

/** Phrases of four bars: the theme twice, something else, and the theme again. The last bar is the last chord. */
function partsOf(count: number, opening: number, isLoop: boolean): Part[] {
  const last = isLoop ? 0 : 1;
  const phrases = Math.floor((count - opening - last) / 4);
  return Array.from({ length: count }, (_, index) => {
    if (index < opening) return "opening";
    if (last && index === count - 1) return "end";
    const phrase = Math.floor((index - opening) / 4);
    const isContrast = phrases < 4 ? phrases > 1 && phrase === 1 : phrase % 4 === 2;
    return isContrast ? "contrast" : "theme";
  });
}

export function harmonise(parts: readonly Part[], style: Style, random: Random): Bar[] {
  const [theme, contrast] = style.chords.map((choice) => random.pick(choice.split(" ")));
  let place = 0;
  return parts.map((part, index) => {
    place = part === parts[index - 1] ? (place + 1) % 4 : 0;
    const step = part === "end" ? 1 : (part === "contrast" ? contrast : theme)?.[place];
    return { part, place, root: Number(step) - 1 };
  });
}

/** The key on a keyboard of a step, which may lie above or below the octave. */
export function keyAt({ style, key }: Plan, step: number): number {
  const { steps } = scales[style.scale];
  return key + steps[((step % 7) + 7) % 7]! + 12 * Math.floor(step / 7);
}

export const hertzOf = (key: number) => 440 * 2 ** ((key - 69) / 12);
