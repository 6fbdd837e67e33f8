import type { Sound } from "../sound";
import { compareFormants } from "./formants";
import { HEARD_RATE, type Heard, listen } from "./listen";
import { join, speak } from "./speech";
import type { Voice } from "./voice";

/** Has every vowel, so that it sounds on the whole like whatever else is said. */
const sample =
  "今天的天气真好，适合出门走走。大家都说这家小店的面很好吃，下次再带朋友一起来。窗外下着小雨，屋里很暖和。";
const ROUNDS = 2;
/** How much less clear a voice gets when it is all breath. */
const BREATH = 0.08;

const within = (least: number, value: number, most: number) =>
  Math.max(least, Math.min(most, value));

/** Finds the voice that sounds like a recording: speaks, listens to itself, and mends what differs. */
export async function imitate(recording: Sound): Promise<Voice | undefined> {
  const wanted = listen(recording);
  if (!wanted) return;
  let voice: Voice = {
    pitch: wanted.pitch,
    range: 1,
    pace: 1.2,
    throat: within(0.88, 1 + 0.19 * Math.log2(wanted.pitch / 118), 1.32),
    breath: 0.2,
    rough: 0.04,
    bright: 0,
  };
  for (let round = 0; round < ROUNDS; round++) {
    const own = listen(join([...(await speak({ text: sample, voice })).play(HEARD_RATE)]));
    if (own) voice = mend(voice, own, wanted);
  }
  return voice;
}

function mend(voice: Voice, own: Heard, wanted: Heard): Voice {
  const { bands, formants, clear } = wanted.timbre;
  const missing = bands.map((loud, band) => loud - own.timbre.bands[band]!);
  const mean = missing.reduce((sum, one) => sum + one, 0) / missing.length;
  return {
    ...voice,
    pitch: (voice.pitch * wanted.pitch) / own.pitch,
    // A language without tones moves less, but Mandarin needs them.
    range: within(0.6, (voice.range * wanted.range) / own.range, 1.8),
    pace: within(0.85, (voice.pace * wanted.pace) / own.pace, 1.6),
    throat: within(0.8, voice.throat * compareFormants(formants, own.timbre.formants), 1.4),
    breath: within(0, voice.breath + (own.timbre.clear - clear) / BREATH, 1),
    colour: Array.from(missing, (loud, band) =>
      within(-15, (voice.colour?.[band] ?? 0) + loud - mean, 15),
    ),
  };
}
