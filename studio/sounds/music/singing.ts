import type { Random } from "../../renderer/random";
import type { Syllable } from "../speech/pronounce";
import { STEPS } from "../speech/trace";
import type { Line } from "../speech/voicebox";

/** A note for a syllable. */
export type Sung = {
  syllable: Syllable;
  /** When its vowel is heard, in seconds, and when the next one is due. */
  at: number;
  ends: number;
  hertz: number;
};

/** No consonant takes longer than this; it comes before the beat, the vowel on it. */
const CONSONANT = 0.13;
/** How quickly a voice gets from note to note, in parts of the way a step. */
const GLIDE = 0.2;

const consonantOf = ({ begins, vowel }: Syllable) => Math.min(CONSONANT, vowel - begins);

/** Sings a line; it begins a consonant before its first note. */
export function singLine(notes: readonly Sung[], random: Random): Line & { begins: number } {
  const begins = notes[0]!.at - consonantOf(notes[0]!.syllable);
  const source: number[] = [],
    pitch: number[] = [],
    loud: number[] = [];
  let height = Math.log2(notes[0]!.hertz) - 0.06,
    drift = 0;
  for (const [index, { syllable, at, ends, hertz }] of notes.entries()) {
    const next = notes[index + 1];
    const until = next ? next.at - consonantOf(next.syllable) : ends;
    const start = begins + source.length / STEPS,
      length = Math.max(0.06, until - at);
    const hold = holdVowel(syllable.ends - syllable.vowel, length);
    for (let time = start; time < until - 0.5 / STEPS; time += 1 / STEPS) {
      const sung = time - at;
      source.push(
        sung < 0
          ? syllable.vowel +
              (sung / (consonantOf(syllable) || 1)) * (syllable.vowel - syllable.begins)
          : syllable.vowel + hold(sung),
      );
      height += (Math.log2(hertz) - height) * GLIDE;
      drift += (random.between(-0.004, 0.004) - drift) * 0.03;
      const shake = 0.022 * Math.max(0, Math.min(1, (sung - 0.22) * 3)) * Math.sin(35 * time);
      pitch.push(2 ** (height + drift + shake));
      const isOver = next ? 1 : Math.min(1, (until - time) / 0.16);
      loud.push(isOver * (0.92 + 0.16 * Math.min(1, Math.max(0, sung) * 3)));
    }
  }
  return { begins, source, pitch, loud };
}

/** Where in a vowel one is at a time of its note: its middle is held, its ends are as in speech. */
function holdVowel(spoken: number, sung: number): (time: number) => number {
  if (sung <= spoken) return (time) => (time * spoken) / sung;
  const first = Math.min(0.09, spoken * 0.35),
    last = Math.min(0.1, spoken * 0.35);
  return (time) => {
    if (time < first) return time;
    if (time > sung - last) return spoken - (sung - time);
    const way = (time - first) / (sung - first - last);
    return first + (spoken - first - last) * way ** 1.7;
  };
}
