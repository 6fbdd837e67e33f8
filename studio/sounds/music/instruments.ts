import { vecs } from "../../renderer/curves";
import { createRandom } from "../../renderer/random";
import type { Vec } from "../../renderer/space";
import type { Sound } from "../sound";

/** A note as an instrument plays it; it may ring longer than it is held. */
type Play = (hertz: number, seconds: number, rate: number) => Sound;

/** Adds a tone that dies away: `ring` is the time in which it loses most of its strength. */
function ringInto(sound: Sound, rate: number, hertz: number, loud: number, ring: number) {
  if (hertz > rate * 0.45) return;
  const turn = (2 * Math.PI * hertz) / rate,
    hold = Math.exp(-4 / (ring * rate));
  const next = 2 * hold * Math.cos(turn),
    back = hold * hold;
  let last = 0,
    value = loud * Math.sin(turn);
  for (let at = 0; at < sound.length; at++) {
    sound[at]! += value;
    const following = next * value - back * last;
    last = value;
    value = following;
  }
}

/** Lets a sound begin within `attack` seconds and end without a click. */
export function shape(sound: Sound, rate: number, attack: number, release: number): Sound {
  const rising = Math.max(1, attack * rate),
    falling = Math.max(1, release * rate);
  for (let at = 0; at < Math.min(rising, sound.length); at++) sound[at]! *= at / rising;
  for (let at = 0; at < Math.min(falling, sound.length); at++)
    sound[sound.length - 1 - at]! *= at / falling;
  return sound;
}

/**
 * Each tone is told by its height over the lowest, how loud it is and how long it rings in seconds. `knock` is how
 * much of the hammer is heard; what is damped stops when the key is let go.
 */
function struck(tones: readonly Vec[], knock: number, isDamped = false): Play {
  return (hertz, seconds, rate) => {
    // High strings are short.
    const short = Math.min(1.6, (330 / hertz) ** 0.5);
    const longest = Math.max(...tones.map(([, , ring]) => ring)) * short;
    const length = Math.min(longest, isDamped ? seconds + 0.25 : longest);
    const sound = new Float32Array(Math.ceil(length * rate));
    for (const [height, loud, ring] of tones) {
      ringInto(sound, rate, hertz * height, loud, ring * short);
      ringInto(sound, rate, hertz * height * 1.0013, loud * 0.4, ring * short * 0.8);
    }
    const random = createRandom(hertz);
    for (let at = 0; at < Math.min(sound.length, rate * 0.012); at++)
      sound[at]! += knock * random.between(-1, 1) * (1 - at / (rate * 0.012));
    return shape(sound, rate, 0.002, isDamped ? 0.2 : longest * 0.4);
  };
}

/** A string: noise that runs round a loop and loses its edge. */
function plucked(soft: number, ring: number, bend = 0): Play {
  return (hertz, _, rate) => {
    const random = createRandom(hertz);
    const sound = new Float32Array(Math.ceil(ring * rate));
    const period = rate / hertz - 0.5,
      size = Math.floor(period),
      part = period - size;
    const loop = new Float32Array(size + 1);
    let edge = 0;
    for (let at = 0; at < loop.length; at++) {
      edge += (random.between(-1, 1) - edge) * (1 - soft);
      loop[at] = edge;
    }
    // Plucked near one end, where some tones have no strength.
    const pick = Math.floor(size * 0.17);
    const start = loop.map((value, at) => value - loop[(at + pick) % loop.length]! * 0.8);
    loop.set(start);
    const hold = 0.001 ** (1 / (hertz * ring));
    let place = 0,
      last = 0;
    for (let at = 0; at < sound.length; at++) {
      const next = (place + 1) % loop.length,
        value = loop[place]! + (loop[next]! - loop[place]!) * (1 - part);
      sound[at] = value;
      loop[place] = (value * 0.5 + last * 0.5) * hold;
      last = value;
      place = next;
    }
    return shape(bend ? bendUp(sound, bend, rate) : sound, rate, 0.001, ring * 0.3);
  };
}

/** Begins a little too low, as when a string is pressed after it was plucked. */
function bendUp(sound: Sound, semitones: number, rate: number): Sound {
  let place = 0;
  return sound.map((_, at) => {
    const value = sound[Math.floor(place)] ?? 0;
    place += 2 ** ((-semitones * Math.exp((-at * 9) / rate)) / 12);
    return value;
  });
}

type Held = {
  /** How much of a saw and of a square there is; the rest is a plain tone. */
  saw?: number;
  square?: number;
  /** Several players, this far apart in hundredths of a semitone. */
  spread?: number;
  /** Up to which multiple of the tone it sounds clear. */
  clear: number;
  attack: number;
  release: number;
  vibrato?: number;
  breath?: number;
  /** Its overtones are stronger than its lowest tone. */
  isReed?: true;
  /** How many semitones too low a note begins. */
  slide?: number;
  /** Long notes begin with a short one above them. */
  hasGrace?: true;
  /** How far it is driven out of its shape. */
  drive?: number;
};

/** In seconds. */
const LONG = 0.35;

function held(kind: Held): Play {
  const { saw = 0, square = 0, spread = 0, vibrato = 0, breath = 0, drive = 0, slide = 0 } = kind;
  return (hertz, seconds, rate) => {
    const random = createRandom(hertz + 1);
    const sound = new Float32Array(Math.ceil((seconds + kind.release) * rate));
    const players = spread ? [-1, 0.1, 0.9] : [0];
    const smooth = 1 - Math.exp((-2 * Math.PI * Math.min(rate * 0.4, hertz * kind.clear)) / rate);
    const bright = kind.isReed ? Math.min(1, (2 * Math.PI * hertz * 3) / rate) : 0;
    const grace = kind.hasGrace && seconds > LONG ? 0.06 : 0;
    for (const player of players) {
      let phase = random.next(),
        first = 0,
        second = 0,
        dark = 0;
      const own = hertz * 2 ** ((player * spread) / 1200);
      for (let at = 0; at < sound.length; at++) {
        const time = at / rate;
        const shake = vibrato * Math.sin(34 * time + player) * Math.min(1, time * 2.5);
        const aside = time < grace ? 2 : -slide * Math.exp(22 * (grace - time));
        const step = (own * 2 ** (aside / 12) * (1 + shake)) / rate;
        phase = (phase + step) % 1;
        const plain = Math.sin(2 * Math.PI * phase);
        const edge = 2 * phase - 1 - corner(phase, step);
        const half = (phase + 0.5) % 1;
        const box = edge - (2 * half - 1 - corner(half, step));
        const value =
          saw * edge + square * box + (1 - saw - square) * plain + breath * random.between(-1, 1);
        dark += (value - dark) * bright;
        first += (value - dark - first) * smooth;
        second += (first - second) * smooth;
        sound[at]! += second / players.length ** 0.6;
      }
    }
    if (drive) for (let at = 0; at < sound.length; at++) sound[at] = Math.tanh(sound[at]! * drive);
    return shape(sound, rate, Math.min(kind.attack, seconds * 0.5), kind.release);
  };
}

/** Rounds the jump of a saw, which would ring at tones that are not there. */
function corner(phase: number, step: number): number {
  if (phase < step) {
    const near = phase / step;
    return near + near - near * near - 1;
  }
  if (phase > 1 - step) {
    const near = (phase - 1) / step;
    return near * near + near + near + 1;
  }
  return 0;
}

export const instruments = {
  piano: struck(
    vecs`1 0.5 3.4, 2.002 0.24 2.4, 3.006 0.13 1.7, 4.014 0.07 1.2, 5.03 0.045 0.9, 6.05 0.025 0.6, 7.08 0.018 0.5`,
    0.05,
    true,
  ),
  softPiano: struck(vecs`1 0.6 3, 2.002 0.16 1.8, 3.006 0.05 1, 4.01 0.02 0.6`, 0.03),
  electricPiano: struck(vecs`1 0.55 2.6, 2 0.12 1.4, 3 0.07 0.8, 14 0.03 0.15`, 0.01, true),
  musicBox: struck(vecs`1 0.5 1.8, 3.01 0.12 0.7, 5.4 0.06 0.3`, 0.02),
  bell: struck(vecs`1 0.4 3, 2.76 0.2 1.8, 5.4 0.12 0.9, 0.5 0.12 3`, 0.02),
  marimba: struck(vecs`1 0.6 0.7, 3.95 0.2 0.2, 9.6 0.05 0.08`, 0.05),
  harp: plucked(0.5, 2.2),
  guitar: plucked(0.35, 1.9),
  guzheng: plucked(0.12, 2.4, 0.5),
  guqin: plucked(0.6, 3.2, 0.5),
  pipa: plucked(0.05, 0.9),
  strings: held({ saw: 0.9, spread: 14, clear: 5, attack: 0.22, release: 0.4, vibrato: 0.002 }),
  staccato: held({ saw: 0.9, spread: 12, clear: 6, attack: 0.02, release: 0.12 }),
  pad: held({ saw: 0.6, spread: 18, clear: 2.4, attack: 0.5, release: 0.9 }),
  brass: held({ saw: 0.95, spread: 6, clear: 4, attack: 0.07, release: 0.16, vibrato: 0.002 }),
  flute: held({
    saw: 0.08,
    clear: 5,
    attack: 0.04,
    release: 0.12,
    vibrato: 0.005,
    breath: 0.05,
    hasGrace: true,
  }),
  xiao: held({ saw: 0.04, clear: 3, attack: 0.1, release: 0.2, vibrato: 0.006, breath: 0.09 }),
  reedPipe: held({ square: 0.8, clear: 3.5, attack: 0.05, release: 0.1, vibrato: 0.005, slide: 1 }),
  violin: held({ saw: 0.85, clear: 6, attack: 0.07, release: 0.16, vibrato: 0.006 }),
  cello: held({ saw: 0.8, spread: 4, clear: 7, attack: 0.1, release: 0.22, vibrato: 0.004 }),
  saxophone: held({
    square: 0.35,
    saw: 0.4,
    clear: 5,
    attack: 0.04,
    release: 0.1,
    vibrato: 0.005,
    breath: 0.08,
  }),
  suona: held({
    saw: 1,
    clear: 7,
    isReed: true,
    attack: 0.015,
    release: 0.05,
    vibrato: 0.012,
    slide: 1.5,
    hasGrace: true,
  }),
  accordion: held({ square: 0.6, saw: 0.3, spread: 11, clear: 7, attack: 0.03, release: 0.07 }),
  erhu: held({ saw: 0.8, clear: 5, attack: 0.07, release: 0.14, vibrato: 0.01, slide: 1.2 }),
  horseFiddle: held({ saw: 0.9, clear: 5, attack: 0.09, release: 0.2, vibrato: 0.008, slide: 1 }),
  organ: held({ square: 0.25, spread: 4, clear: 4, attack: 0.02, release: 0.08, vibrato: 0.002 }),
  synth: held({ saw: 0.85, spread: 16, clear: 7, attack: 0.008, release: 0.15 }),
  chip: held({ square: 0.9, clear: 16, attack: 0.003, release: 0.03 }),
  electricGuitar: held({ saw: 0.9, spread: 7, clear: 5, attack: 0.008, release: 0.1, drive: 3.5 }),
  softBass: held({ saw: 0.1, clear: 2, attack: 0.012, release: 0.1 }),
  electricBass: held({ saw: 0.6, clear: 3, attack: 0.006, release: 0.06, drive: 1.4 }),
  synthBass: held({ saw: 0.5, square: 0.4, clear: 4, attack: 0.004, release: 0.05 }),
} satisfies Record<string, Play>;

export type InstrumentName = keyof typeof instruments;

/** The key in the middle of what is usually played on an instrument. */
export const homes: Partial<Record<InstrumentName, number>> = {
  suona: 80,
  flute: 80,
  xiao: 67,
  reedPipe: 69,
  erhu: 69,
  horseFiddle: 57,
  violin: 75,
  cello: 52,
  saxophone: 62,
  guzheng: 67,
  guqin: 55,
  pipa: 67,
  guitar: 64,
};
export const usualHome = 71;
