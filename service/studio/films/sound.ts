import { createRandom, type Random } from "../renderer/random";
import { dots } from "../renderer/sculpt";

/** One channel of sound, −1 to 1. */
export type Sound = Float32Array;

/** Values in a second. */
const RATE = 32000;

export type Tune = {
  seed: number;
  seconds: number;
  /** In a minute. */
  beats: number;
  /** Plucked five-tone melodies, as for old costumes. */
  old?: boolean;
  sung?: boolean;
};

const note = (step: number) => 440 * 2 ** ((step - 69) / 12);

const scales = { old: [0, 2, 4, 7, 9, 12, 14, 16], new: [0, 2, 4, 7, 9, 11, 12, 14] };
/** Roots and thirds of four bars. */
const turns = dots`0 4, 9 3, 5 4, 7 4`;

/** Music from a seed: chords, a bass, a melody and, for newer tunes, drums; `beats` in a minute. */
export function compose({ seed, seconds, beats, old = false, sung = false }: Tune): Sound {
  const random = createRandom(seed);
  const sound = new Float32Array(Math.ceil(seconds * RATE));
  const beat = 60 / beats,
    root = 48 + Math.floor(random.between(0, 7)),
    scale = old ? scales.old : scales.new;
  const melody = Array.from({ length: 16 }, () =>
    random.chance(0.25) ? undefined : random.pick(scale),
  );
  const start = Math.floor(random.between(0, 4));
  for (let half = 0; half * beat * 0.5 < seconds; half++) {
    const at = half * beat * 0.5,
      [base, third] = turns[(Math.floor(half / 8) + start) % 4]!;
    if (half % 8 === 0)
      for (const tone of [base, base + third, base + 7])
        pad(sound, at, beat * 4, note(root + 12 + tone), 0.05);
    if (half % 4 === 0) pluck(sound, at, note(root - 12 + base), 0.32, 0.6, random);
    const step = melody[(half + (Math.floor(half / 16) % 2 ? 3 : 0)) % 16];
    if (step !== undefined && (half % 2 === 0 || random.chance(0.4))) {
      if (sung && half % 4 === 0)
        sing(sound, at, beat * 1.9, note(root + 12 + step), 0.2, random.pick(vowels));
      else pluck(sound, at, note(root + 24 + step), old ? 0.26 : 0.16, old ? 0.997 : 0.9, random);
    }
    if (old) continue;
    if (half % 2 === 0) kick(sound, at, half % 4 === 0 ? 0.7 : 0.4);
    if (half % 4 === 2) hiss(sound, at, 0.16, 0.22, random);
    hiss(sound, at, 0.03, 0.07, random);
  }
  return soften(sound);
}

function add(sound: Sound, at: number, seconds: number, wave: (time: number) => number) {
  const first = Math.floor(at * RATE),
    last = Math.min(sound.length, first + Math.floor(seconds * RATE));
  for (let index = Math.max(0, first); index < last; index++)
    sound[index]! += wave((index - first) / RATE);
}

function pad(sound: Sound, at: number, seconds: number, pitch: number, loud: number) {
  add(sound, at, seconds, (time) => {
    const swell = Math.min(1, time * 3, (seconds - time) * 3);
    return (
      loud *
      swell *
      (Math.sin(6.2832 * pitch * time) +
        0.5 * Math.sin(6.2832 * pitch * 1.004 * time) +
        0.25 * Math.sin(12.5664 * pitch * time))
    );
  });
}

/** A string: noise that runs round a loop and loses its edge. */
function pluck(
  sound: Sound,
  at: number,
  pitch: number,
  loud: number,
  ring: number,
  random: Random,
) {
  const loop = Float32Array.from({ length: Math.round(RATE / pitch) }, () => random.between(-1, 1));
  const hold = 0.985 + 0.0145 * ring;
  let place = 0;
  add(sound, at, 1.4, (time) => {
    const next = (place + 1) % loop.length,
      value = loop[place]!;
    loop[place] = (value + loop[next]!) * 0.5 * hold;
    place = next;
    return loud * value * Math.min(1, (1.4 - time) * 6);
  });
}

function kick(sound: Sound, at: number, loud: number) {
  add(
    sound,
    at,
    0.22,
    (time) =>
      loud * Math.sin(6.2832 * (52 * time + 6 * (1 - Math.exp(-time * 32)))) * Math.exp(-time * 13),
  );
}

function hiss(sound: Sound, at: number, seconds: number, loud: number, random: Random) {
  let last = 0;
  add(sound, at, seconds, (time) => {
    const value = random.between(-1, 1),
      high = value - last;
    last = value;
    return loud * high * Math.exp((-time * 5) / seconds);
  });
}

/** The two lowest resonances of a mouth that says a, o, e, i and u. */
const vowels = dots`800 1200, 450 800, 500 1700, 300 2300, 325 750`;
type Vowel = (typeof vowels)[number];

/** A voice: a buzz shaped by the resonances of a mouth. */
function sing(
  sound: Sound,
  at: number,
  seconds: number,
  pitch: number,
  loud: number,
  [low, high]: Vowel,
  slide = 0,
) {
  const filters = [low, high, 2900].map((centre, index) => resonance(centre, 90 + 50 * index));
  let phase = 0;
  add(sound, at, seconds, (time) => {
    const tone =
      pitch *
      (1 +
        slide * (time / seconds) +
        0.012 * Math.sin(6.2832 * 5.4 * time) * Math.min(1, time * 3));
    phase = (phase + tone / RATE) % 1;
    const buzz = (1 - 2 * phase) * Math.min(1, time * 14, (seconds - time) * 12);
    return (
      loud * filters.reduce((sum, filter, index) => sum + filter(buzz) * [1, 0.7, 0.25][index]!, 0)
    );
  });
}

function resonance(centre: number, width: number): (value: number) => number {
  const far = Math.exp((-Math.PI * width) / RATE),
    turn = 2 * far * Math.cos((2 * Math.PI * centre) / RATE),
    gain = (1 - far) * 2.2;
  let first = 0,
    second = 0;
  return (value) => {
    const next = gain * value + turn * first - far * far * second;
    second = first;
    first = next;
    return next;
  };
}

/** Syllables in a second, and the pitch of the voice in hertz. */
const PACE = 4.2,
  PITCH = 210;
const pause = /[\s，。！？、；：,.!?]/;

/** Speech without words: a syllable for each character, with its pauses. */
export function speak(text: string) {
  const length = 1 / PACE;
  const letters = [...text];
  return {
    seconds: (letters.length + 1) * length,
    /** How far the mouth stands open at a second. */
    mouth(time: number): number {
      const letter = letters[Math.floor(time / length)] ?? " ";
      if (pause.test(letter)) return 0;
      const wide = 0.45 + ((letter.codePointAt(0)! % 5) / 5) * 0.55;
      return wide * Math.abs(Math.sin((time / length) * Math.PI));
    },
    sound(): Sound {
      const sound = new Float32Array(Math.ceil((letters.length + 1) * length * RATE));
      for (const [index, letter] of letters.entries())
        if (!pause.test(letter)) say(sound, index * length, length, letter.codePointAt(0)!);
      return soften(sound);
    },
  };
}

/** A syllable; the code of its character chooses vowel, pitch and tone. */
function say(sound: Sound, at: number, length: number, code: number) {
  hiss(sound, at, 0.035, 0.05, createRandom(code));
  const pitch = PITCH * (0.9 + (code % 5) * 0.06),
    slide = [0, 0.16, -0.1, -0.22][code % 4]!;
  sing(sound, at + 0.02, length * 0.86, pitch, 0.15, vowels[code % 5]!, slide);
}

/** Keeps loud places from cracking, and fades the ends. */
function soften(sound: Sound): Sound {
  const fade = RATE * 0.25;
  return sound.map(
    (value, index) =>
      Math.tanh(value * 1.1) * Math.min(1, index / (RATE * 0.01), (sound.length - index) / fade),
  );
}

export function wav(sound: Sound): Buffer {
  const file = Buffer.alloc(44 + sound.length * 2);
  file.write("RIFF", 0);
  file.writeUInt32LE(36 + sound.length * 2, 4);
  file.write("WAVEfmt ", 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write("data", 36);
  file.writeUInt32LE(sound.length * 2, 40);
  for (const [index, value] of sound.entries()) {
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, value)) * 32767), 44 + index * 2);
  }
  return file;
}
