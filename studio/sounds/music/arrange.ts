import type { Random } from "../../renderer/random";
import type { DrumName } from "./drums";
import { homes, type InstrumentName, usualHome } from "./instruments";
import type { Note } from "./melody";
import { type Bar, HELD, keyAt, type Plan } from "./plan";

/** Something that is played: a key of an instrument, or a drum. */
export type Sounding = {
  /** In seconds. */
  at: number;
  loud: number;
  /** Where it stands, −1 left to 1 right. */
  side: number;
} & ({ instrument: InstrumentName; key: number; seconds: number } | { drum: DrumName });

/** Plays a key of an instrument some seconds into a bar. */
type Strike = (time: number, key: Omit<Extract<Sounding, { key: number }>, "at">) => void;

/** How loud the lead and the drums are, where one of them was asked for. */
const loudness = {
  all: { lead: 0.52, drums: 0.5 },
  lead: { lead: 1, drums: 0.22 },
  drums: { lead: 0.4, drums: 0.9 },
};

/** Everything that accompanies a melody. */
export function accompany(plan: Plan, random: Random): Sounding[] {
  const { beat, beats, bars } = plan;
  return bars.flatMap((bar, index) => {
    const at = index * beat * beats;
    const played: Sounding[] = [];
    const strike: Strike = (time, { loud, ...key }) => {
      const late = random.between(0, 0.007);
      played.push({ ...key, at: at + time + late, loud: loud * random.between(0.9, 1.1) });
    };
    const chord = chordAt(plan, bar.root);
    playHarmony(plan, bar, chord, strike);
    holdChord(plan, bar, chord, random, strike);
    playBass(plan, bar, strike);
    const isLast = bar.place === 3 && bars[index + 1]?.part !== bar.part;
    for (const { time, drum } of drumsIn(plan, bar, isLast))
      played.push({
        drum,
        at: at + time,
        loud: loudness[plan.style.named ?? "all"].drums * random.between(0.82, 1.05),
        side: drum === "hat" || drum === "shaker" ? 0.35 : 0,
      });
    return played;
  });
}

const secondsOf = ({ beat, beats }: Plan, { part }: Bar) =>
  beat * beats + (part === "end" ? HELD : 0);

/** Notes of the chord one by one, or all together. */
function playHarmony(plan: Plan, bar: Bar, chord: readonly number[], strike: Strike) {
  const [instrument, pattern] = plan.style.harmony;
  const isEnd = bar.part === "end";
  const signs = isEnd && pattern !== "." ? "*" : pattern;
  for (const { sign, time, seconds: long } of readPattern(signs, plan)) {
    const keys = sign === "*" ? chord : [chordKey(chord, Number(sign))];
    const loud = (sign === "*" ? 0.17 : 0.27) * (time === 0 ? 1.1 : 0.9);
    const seconds = isEnd ? secondsOf(plan, bar) : long * (sign === "*" ? 0.9 : 1.8);
    const apart = isEnd ? 0.05 : 0.008;
    for (const [string, key] of keys.entries())
      strike(time + string * apart, { instrument, key, seconds, loud, side: -0.3 });
  }
}

function holdChord(plan: Plan, bar: Bar, chord: readonly number[], random: Random, strike: Strike) {
  const { carpet: instrument } = plan.style;
  if (!instrument) return;
  for (const key of chord) {
    const side = random.between(-0.6, 0.6);
    strike(0, { instrument, key, seconds: secondsOf(plan, bar), loud: 0.07, side });
  }
}

function playBass(plan: Plan, { part, root }: Bar, strike: Strike) {
  const { bass } = plan.style;
  if (!bass || part === "opening") return;
  const [instrument, line] = bass;
  const low = 33 + ((keyAt(plan, root) - 33) % 12);
  for (const { sign, time, seconds } of readPattern(part === "end" ? "0" : line, plan)) {
    const key = low + [0, 7, 12][Number(sign)]!;
    strike(time, { instrument, key, seconds: seconds * 0.92, loud: 0.46, side: 0 });
  }
}

/** The drums come in after two bars, and lead over to the next part of a piece. */
function drumsIn(plan: Plan, { part, place }: Bar, leadsOver: boolean) {
  const { beats, style } = plan;
  if (part === "opening" && place < 2) return [];
  return Object.entries(style.drums ?? {}).flatMap(([drum, line]) => {
    const beaten = part === "end" ? "x" : leadsOver && drum === "snare" ? "....x.....x.xxxx" : line;
    return readPattern(fitted(beaten, beats), plan).map(({ time }) => ({
      time,
      drum: drum as DrumName,
    }));
  });
}

/** Three beats have three quarters of the signs. */
const fitted = (pattern: string, beats: number) =>
  pattern.slice(0, Math.ceil((pattern.length * beats) / 4));

/** Octaves that bring a melody to where its instrument is at home. */
const liftFor = (instrument: InstrumentName, middle: number) =>
  12 * Math.round(((homes[instrument] ?? usualHome) - middle) / 12);

/** The lead; when the theme returns, another instrument has it. */
export function playMelody(plan: Plan, notes: readonly Note[], random: Random): Sounding[] {
  const { style, beat, beats, bars } = plan;
  const middle = notes.reduce((sum, { step }) => sum + keyAt(plan, step), 0) / notes.length;
  return notes.map(({ bar, at, length, step }) => {
    const returns = bars.slice(0, bar).some(({ part }) => part === "contrast");
    const isAnswer = bars[bar]?.part === "contrast" || (returns && Math.floor(bar / 8) % 2 === 1);
    const instrument = isAnswer ? style.answer : style.lead;
    const key = keyAt(plan, step) + liftFor(instrument, middle);
    return {
      instrument,
      key,
      at: bar * beats * beat + swung(at, plan) + random.between(0, 0.01),
      seconds: (length * beat * 0.94) / 2 + (bars[bar]?.part === "end" ? HELD : 0),
      loud: loudness[style.named ?? "all"].lead * (at % 4 === 0 ? 1.08 : 0.94),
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
