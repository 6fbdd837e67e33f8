import type { Random } from "../../renderer/random";
import type { DrumName, InstrumentName } from "./instruments";
import type { Note } from "./melody";
import { HELD, keyAt, type Plan } from "./plan";

/** Something that is played: a key of an instrument, or a drum. */
export type Sounding = {
  /** In seconds. */
  at: number;
  loud: number;
  /** Where it stands, −1 left to 1 right. */
  side: number;
} & ({ instrument: InstrumentName; key: number; seconds: number } | { drum: DrumName });

/** A key that is struck at some time of a bar. */
type Struck = Omit<Extract<Sounding, { key: number }>, "at">;

/** Everything that accompanies a melody. */
export function accompany(plan: Plan, random: Random): Sounding[] {
  const { style, beat, beats, bars } = plan;
  const length = beat * beats;
  return bars.flatMap(({ part, place, root }, index) => {
    const at = index * length,
      isEnd = part === "end";
    const chord = chordAt(plan, root);
    const played: Sounding[] = [];
    const strike = (time: number, { loud, ...key }: Struck) => {
      const late = random.between(0, 0.007);
      played.push({ ...key, at: at + time + late, loud: loud * random.between(0.9, 1.1) });
    };

    const whole = isEnd ? length + HELD : length;
    const [instrument, pattern] = style.harmony;
    const signs = isEnd && pattern !== "." ? "*" : pattern;
    for (const { sign, time, seconds: long } of readPattern(signs, plan)) {
      const keys = sign === "*" ? chord : [chordKey(chord, Number(sign))];
      const loud = (sign === "*" ? 0.17 : 0.27) * (time === 0 ? 1.1 : 0.9);
      const seconds = isEnd ? whole : long * (sign === "*" ? 0.9 : 1.8);
      const apart = isEnd ? 0.05 : 0.008;
      for (const [string, key] of keys.entries())
        strike(time + string * apart, { instrument, key, seconds, loud, side: -0.3 });
    }
    for (const key of chord) {
      if (!style.carpet) break;
      const side = random.between(-0.6, 0.6);
      strike(0, { instrument: style.carpet, key, seconds: whole, loud: 0.07, side });
    }
    if (style.bass && part !== "opening") {
      const [instrument, line] = style.bass;
      const low = 33 + ((keyAt(plan, root) - 33) % 12);
      for (const { sign, time, seconds } of readPattern(isEnd ? "0" : line, plan)) {
        const key = low + [0, 7, 12][Number(sign)]!;
        strike(time, { instrument, key, seconds: seconds * 0.92, loud: 0.46, side: 0 });
      }
    }
    const fills = place === 3 && bars[index + 1]?.part !== part;
    for (const [drum, line] of Object.entries(style.drums ?? {})) {
      if (part === "opening" && place < 2) continue;
      const beaten = isEnd ? "x" : fills && drum === "snare" ? "....x.....x.xxxx" : line;
      for (const { time } of readPattern(fitted(beaten, beats, isEnd), plan))
        played.push({
          drum: drum as DrumName,
          at: at + time,
          loud: 0.5 * random.between(0.82, 1.05),
          side: drum === "hat" || drum === "shaker" ? 0.35 : 0,
        });
    }
    return played;
  });
}

/** Three beats have three quarters of the signs. */
const fitted = (pattern: string, beats: number, isEnd: boolean) =>
  isEnd || beats === 4 ? pattern : pattern.slice(0, (pattern.length * beats) / 4);

/** The lead; when the theme returns, another instrument has it. */
export function playMelody(plan: Plan, notes: readonly Note[], random: Random): Sounding[] {
  const { style, beat, beats, bars } = plan;
  const lift = plan.key < 50 ? 12 : 0;
  return notes.map(({ bar, at, length, step }) => {
    const returns = bars.slice(0, bar).some(({ part }) => part === "contrast");
    const isAnswer = bars[bar]?.part === "contrast" || (returns && Math.floor(bar / 8) % 2 === 1);
    const instrument = isAnswer ? style.answer : style.lead;
    const key = keyAt(plan, step) + lift;
    return {
      instrument,
      key,
      at: bar * beats * beat + swung(at, plan) + random.between(0, 0.01),
      seconds: (length * beat * 0.94) / 2 + (bars[bar]?.part === "end" ? HELD : 0),
      loud: 0.52 * (at % 4 === 0 ? 1.08 : 0.94),
      side: 0.12,
    };
  });
}

/** The notes of a chord from the G below middle C up, so that one leads to the next without leaps. */
function chordAt(plan: Plan, root: number): number[] {
  const keys = [0, 2, 4].map((part) => {
    const key = keyAt(plan, root + part);
    return 55 + ((((key - 55) % 12) + 12) % 12);
  });
  return keys.sort((one, other) => one - other);
}

/** The notes go on upwards in the next octave. */
const chordKey = (chord: readonly number[], place: number) =>
  chord[place % 3]! + 12 * Math.floor(place / 3);

/** Each sign of a pattern, and how long it is until the next one. */
function readPattern(pattern: string, plan: Plan) {
  const part = (plan.beat * plan.beats) / pattern.length;
  return [...pattern].flatMap((sign, index) => {
    if (sign === ".") return [];
    const rest = pattern.slice(index + 1).search(/[^.]/);
    const parts = rest < 0 ? pattern.length - index : rest + 1;
    const eighths = (index * part * 2) / plan.beat;
    return [{ sign, time: swung(eighths, plan), seconds: parts * part }];
  });
}

/** Seconds into the bar of an eighth; every second one may come late. */
function swung(eighths: number, { beat, style }: Plan): number {
  const late = Math.floor(eighths) % 2 === 1 ? (style.swing ?? 0) : 0;
  return ((eighths + late) * beat) / 2;
}
