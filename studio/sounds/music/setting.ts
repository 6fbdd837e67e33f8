import type { Random } from "../../renderer/random";
import type { Pronounced, Syllable } from "../speech/pronounce";
import type { Voice } from "../speech/voice";
import type { Verse } from "./lyrics";
import { inventMotif, settle } from "./melody";
import { hertzOf, keyAt, type Part, type Plan } from "./plan";
import type { Sung } from "./singing";
import type { Style } from "./styles";

/** A verse on its bars. */
type Sheet = { verse: Verse; said: Pronounced; bar: number; bars: number };

export type SungLine = { verse: Verse; said: Pronounced; notes: readonly Sung[] };

/**
 * The verses on their bars. What is left of the time that is wanted goes to whole rounds, then to the chorus,
 * and the last of it to the band.
 */
export function layOut(verses: readonly Omit<Sheet, "bar">[], wanted: number) {
  const sheets: Sheet[] = [],
    parts: Part[] = [];
  const play = (bars: number) => parts.push(...new Array<Part>(bars).fill("theme"));
  const left = () => Math.floor(wanted) - parts.length - 1;
  const sing = (verse: Omit<Sheet, "bar">) => {
    sheets.push({ ...verse, bar: parts.length });
    parts.push(...new Array<Part>(verse.bars).fill(verse.verse.isChorus ? "contrast" : "theme"));
  };
  const once = verses.reduce((sum, { bars }) => sum + bars, 0);
  play(Math.max(once, wanted) < 12 ? 0 : left() < once + 2 && wanted > 0 ? 2 : 4);
  verses.forEach(sing);
  while (left() >= 4 + once) {
    play(4);
    verses.forEach(sing);
  }
  const chorus = verses.filter(({ verse }) => verse.isChorus);
  for (const verse of chorus.length > 0 ? chorus : verses) if (verse.bars <= left()) sing(verse);
  play(Math.max(0, left()));
  parts.push("end");
  return { parts, sheets };
}

/** Higher and lower tones of speech, which a melody had better not contradict. */
const heights: Record<number, number> = { 1: 2, 2: 0, 3: -2, 4: 1, 5: -1 };

/** A note for each syllable. Lines of one part of the song share their idea. */
export function setToMusic(plan: Plan, sheets: readonly Sheet[], voice: Voice, random: Random) {
  const { beat, beats, bars, style } = plan;
  const inventIdea = (first: number) => ({
    ...inventMotif(style, first + random.pick([0, 2]), random),
    round: random.pick(rounds),
  });
  const ideas = { theme: inventIdea(7), contrast: inventIdea(9) };
  const octave = voice.pitch < 165 ? -12 : 0;
  return sheets.map((sheet, index): SungLine => {
    const { said, verse } = sheet;
    const { syllables } = said;
    const idea = verse.isChorus ? ideas.contrast : ideas.theme;
    const eighths = sheet.bars * beats * 2,
      last = eighths - beats;
    const line = index % 4;
    const closes = line === 3 || sheets[index + 1]?.verse.isChorus !== verse.isChorus;
    let step = idea.first + (line === 1 ? 2 : line === 2 ? 1 : 0);
    const placeOf = (note: number) =>
      syllables.length === 1 ? 0 : idea.round((note * last) / (syllables.length - 1));
    const notes = syllables.map((syllable, note): Sung => {
      const at = placeOf(note),
        until = note === syllables.length - 1 ? eighths - 1 : placeOf(note + 1);
      const { root } = bars[sheet.bar + Math.floor(at / (beats * 2))]!;
      const before = syllables[note - 1];
      const wish = before ? heights[syllable.tone]! - heights[before.tone]! : 0;
      const move = note === 0 ? 0 : idea.moves[note % 12]!;
      step = settle(step + (move * wish < 0 ? 0 : move), at % (beats * 2), style, root);
      if (closes && note === syllables.length - 1) step = step > 10 ? 14 : 7;
      const seconds = (eighth: number) => (sheet.bar * beats + eighth / 2) * beat;
      return {
        syllable,
        at: seconds(at),
        ends: seconds(until),
        hertz: pitchOf(style, voice, syllable) ?? hertzOf(keyAt(plan, step) + octave),
      };
    });
    return { verse, said, notes };
  });
}

/** Notes between two eighths are drawn to the earlier, the later or the nearer one. */
const rounds = [Math.round, Math.floor, (place: number) => Math.ceil(place - 0.25)];

/** Rap is spoken on the beat. */
const pitchOf = (style: Style, { pitch }: Voice, { tone }: Syllable) =>
  style.isSpoken ? pitch * 2 ** ((heights[tone]! * 1.5) / 12) : undefined;
