import type { Random } from "../../renderer/random";
import type { Plan } from "./plan";
import { type Style, scales } from "./styles";

/** A note of a melody: when it begins and how long it is, in eighths of its bar. */
export type Note = { bar: number; at: number; length: number; step: number };

/** How a bar may be divided, in eighths, from calm to lively. */
const rhythms = {
  4: ["44 62 422 332 8", "3122 224 2114 332 2222 31211", "111122 211211 112112 1111211 332"],
  3: ["42 222 6 33", "222 3111 42 2211", "2211 1122 111111 222"],
} as const;

/** A short idea: how two bars are divided, and how the melody moves from note to note. */
type Motif = { bars: readonly (readonly number[])[]; moves: readonly number[]; first: number };

export function inventMotif({ flow, bar }: Style, first: number, random: Random): Motif {
  const choice = rhythms[bar ?? 4][flow].split(" ");
  const bars = [random.pick(choice), random.pick(choice)].map((text) => [...text].map(Number));
  // A leap is followed by steps the other way.
  let lean = random.chance(0.5) ? 1 : -1;
  const moves = Array.from({ length: 12 }, () => {
    const leaps = random.chance(0.22);
    const move = lean * (leaps ? random.pick([2, 3]) : random.pick([1, 1, 1, 0]));
    if (leaps || random.chance(0.35)) lean = -lean;
    return move;
  });
  return { bars, moves, first };
}

/** The theme, its contrast, and the theme again: four bars each time, and the fourth comes to rest. */
export function inventMelody(plan: Plan, random: Random): Note[] {
  const { style, beats, bars } = plan;
  const motifs = {
    theme: inventMotif(style, 7 + random.pick([0, 2, 4]), random),
    contrast: inventMotif(style, 7 + random.pick([4, 5, 7]), random),
  };
  return bars.flatMap(({ part, place, root }, bar) => {
    if (part === "end") return [{ bar, at: 0, length: beats * 2, step: 7 }];
    if (part === "opening") return [];
    const motif = motifs[part];
    const isRest = place === 3;
    const rhythm = isRest ? restOf(motif.bars[1]!, beats * 2) : motif.bars[place % 2]!;
    const closes = isRest && bars[bar + 1]?.part !== part;
    let step = motif.first + (place === 1 ? (motif.moves[8] ?? 0) : 0),
      at = 0;
    const isKnown = bars.slice(0, bar - place).some((before) => before.part === part);
    return rhythm.flatMap((length, index) => {
      step += index === 0 ? 0 : motif.moves[(index + place * 3 * (place % 2)) % 12]!;
      const isLast = isRest && index === rhythm.length - 1;
      const sounding = isLast && closes ? nearest(step, [root]) : settle(step, at, style, root);
      const note = { bar, at, length, step: sounding };
      at += length;
      step = sounding;
      if (!isKnown || isLast || length < 3 || random.chance(0.4)) return [note];
      // What was heard before comes back with a small turn.
      const turn = settle(sounding + random.pick([-1, 1]), 1, style, root);
      return [
        { ...note, length: length - 1 },
        { bar, at: at - 1, length: 1, step: turn },
      ];
    });
  });
}

/** The same beginning, then one long note. */
function restOf(rhythm: readonly number[], eighths: number): number[] {
  const first = rhythm[0]!;
  return first >= eighths / 2 + 1 ? [eighths] : [first, eighths - first];
}

/** On strong beats a melody agrees with the chord; elsewhere it only stays in its scale and range. */
export function settle(step: number, at: number, style: Style, root: number) {
  const inRange = step > 15 ? step - 4 : step < 4 ? step + 4 : step;
  const missing: readonly number[] = style.hasFiveTones ? scales[style.scale].missing : [];
  const chord = [root, root + 2, root + 4].filter((step) => !missing.includes(step % 7));
  if (at % 4 === 0) return nearest(inRange, chord);
  return missing.includes(inRange % 7) ? inRange - 1 : inRange;
}

/** The nearest step that is one of these in any octave. */
function nearest(step: number, wanted: readonly number[]): number {
  const names = wanted.map((one) => one % 7);
  for (let far = 0; far < 7; far++) {
    if (names.includes((((step - far) % 7) + 7) % 7)) return step - far;
    if (names.includes((step + far) % 7)) return step + far;
  }
  return step;
}
