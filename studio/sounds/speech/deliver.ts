import type { Random } from "../../renderer/random";
import type { Syllable } from "./pronounce";
import { STEPS } from "./trace";
import type { Voice } from "./voice";
import type { Line } from "./voicebox";

/** Where a syllable of Mandarin begins to aim and where it ends, in semitones around the middle. */
const tones: Record<number, readonly [number, number]> = {
  1: [3.4, 3.2],
  2: [-4, 3.4],
  3: [-4.5, -7],
  4: [6.5, -6],
  5: [-1.5, -3],
};
/** A low tone comes up again where nothing follows. */
const lastLow = [-7.5, -1.5] as const;

/** How quickly a voice gets to where it aims, in parts of the way a second. */
const PULL = 44;

type Delivery = { voice: Voice; speed: number; asks: boolean; random: Random };

/** How a clause is spoken: how long its syllables are, and how the voice moves. */
export function deliver(syllables: readonly Syllable[], delivery: Delivery): Line {
  const { voice, speed, asks, random } = delivery;
  const source: number[] = [],
    aims: number[] = [],
    loud: number[] = [];
  const drift = random.between(-0.4, 0.4);
  for (const [index, syllable] of syllables.entries()) {
    const isLast = index === syllables.length - 1;
    const way = syllables.length > 1 ? index / (syllables.length - 1) : 0.5;
    const length =
      (isLast ? 1.22 : syllable.endsWord ? 1.02 : 0.94) *
      (syllable.tone === 5 ? 0.82 : 1) *
      random.between(0.95, 1.05);
    const pace = (voice.pace * speed) / length;
    // Consonants stay clear by giving way less than vowels.
    stretch(source, syllable.begins, syllable.vowel, pace ** 0.6);
    const vowel = source.length;
    stretch(source, syllable.vowel, syllable.ends, pace);
    const [from, to] = isLast && syllable.tone === 3 ? lastLow : tones[syllable.tone]!;
    const weight = random.between(0.85, 1.15) * (syllable.tone === 5 ? 0.7 : 1);
    const fall = drift + 1.4 - 3.4 * way + (asks && way > 0.6 ? 3.5 * (way - 0.4) : 0);
    for (let at = aims.length; at < source.length; at++) {
      const part = at < vowel ? 0 : (at - vowel) / (source.length - vowel);
      aims.push(fall + weight * (from + (to - from) * part));
      loud.push(1.12 - 0.25 * way - (syllable.tone === 5 ? 0.2 : 0) + 0.1 * (weight - 1));
    }
  }
  return { source, pitch: glide(aims, voice), loud };
}

/** Adds the steps that lead through a part of the trace. */
function stretch(source: number[], from: number, to: number, pace: number) {
  const count = Math.max(1, Math.round(((to - from) * STEPS) / pace));
  for (let step = 0; step < count; step++) source.push(from + ((to - from) * step) / count);
}

/** A voice can't leap: it is drawn to its aim, a little before the aim changes. */
function glide(aims: readonly number[], voice: Voice): number[] {
  const pull = PULL / STEPS,
    ahead = Math.round(2.2 / pull);
  let first = aims[0] ?? 0,
    second = first,
    third = first;
  return aims.map((_, at) => {
    const aim = aims[Math.min(aims.length - 1, at + ahead)]!;
    first += (aim - first) * pull;
    second += (first - second) * pull;
    third += (second - third) * pull;
    return voice.pitch * 2 ** ((third * voice.range) / 12);
  });
}
