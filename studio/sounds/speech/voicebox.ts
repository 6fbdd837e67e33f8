import { dots } from "../../renderer/curves";
import { createRandom } from "../../renderer/random";
import { createFourier } from "../fourier";
import type { Sound } from "../sound";
import { STEPS, TONE_WIDTH, TONES, type Trace } from "./trace";
import { BANDS, type Voice } from "./voice";

/** How something is said or sung: a value for each of its steps. */
export type Line = {
  /** Which second of the trace is heard. */
  source: readonly number[];
  /** In hertz. */
  pitch: readonly number[];
  loud: readonly number[];
};

const SIZE = 1024,
  HALF = SIZE / 2;
const fourier = createFourier(SIZE);

/** What one step of the trace sounds like from this throat: strength and turn of each tone. */
type Shape = { strength: Float32Array; turn: Float32Array; voiced: number };

/** Lets a voice say what was traced: pulses of its own pitch and breath, shaped by the mouth. */
export function createVoicebox(voice: Voice, rate: number) {
  const shapeOf = createThroat(voice, rate),
    burst = createBursts(voice, rate),
    gusts = createGusts(rate);
  return (trace: Trace, line: Line, seed: number): Sound => {
    const random = createRandom(seed);
    const sound = new Float32Array(Math.ceil((line.pitch.length / STEPS) * rate) + SIZE);
    const shapes: (Shape | undefined)[] = [];
    const shapeAt = (step: number) => {
      const known = Math.max(0, Math.min(trace.count - 1, step));
      shapes[known] ??= shapeOf(trace, known);
      return shapes[known];
    };

    /** Adds what the mouth makes of a pulse, or of a gust of breath, at a moment of the line. */
    function add(time: number, force: number, gust?: Gust) {
      const step = Math.min(line.pitch.length - 1, Math.floor(time * STEPS));
      const place = line.source[step]! * STEPS,
        part = place - Math.floor(place);
      const mouth = [shapeAt(Math.floor(place)), shapeAt(Math.floor(place) + 1)] as const;
      const start = Math.floor(time * rate);
      const heard = burst(mouth, part, line.loud[step]! * force, time * rate - start, gust);
      if (heard) for (let at = 0; at < SIZE; at++) sound[start + at]! += heard[at]! / SIZE;
    }

    const seconds = line.pitch.length / STEPS;
    for (let time = 0.001; time < seconds; ) {
      const pitch = line.pitch[Math.floor(time * STEPS)]!;
      const shake = 0.006 + 0.05 * voice.rough;
      add(time, Math.sqrt(rate / pitch) * (1 + 6 * shake * random.between(-1, 1)));
      time += (1 + shake * random.between(-1, 1)) / pitch;
    }
    for (let step = 0; step < line.pitch.length; step++) add(step / STEPS, 1, random.pick(gusts));
    return sound;
  };
}

/** Tells the shape of the mouth at a step of a trace. The turns follow from the strengths, as in a real throat. */
function createThroat(voice: Voice, rate: number) {
  const colour = colourOf(voice, rate);
  const highest = TONES - 1.01,
    width = rate / SIZE / voice.throat / TONE_WIDTH;
  return (trace: Trace, step: number): Shape => {
    const strength = new Float32Array(HALF + 1),
      real = new Float64Array(SIZE);
    for (let tone = 0; tone <= HALF; tone++) {
      const place = Math.min(highest, tone * width);
      const low = Math.floor(place),
        at = step * TONES + low;
      const value = trace.tones[at]! + (trace.tones[at + 1]! - trace.tones[at]!) * (place - low);
      strength[tone] = value + colour[tone]!;
      real[tone] = real[(SIZE - tone) % SIZE] = strength[tone]!;
    }
    fourier(real);
    for (let at = 0; at < SIZE; at++) {
      const fold = at === 0 || at === HALF ? 1 : at < HALF ? 2 : 0;
      real[at] = (real[at]! * fold) / SIZE;
    }
    return { strength, turn: Float32Array.from(fourier(real)), voiced: trace.voiced[step]! };
  };
}

/** What is heard of one pulse, or of a gust of breath, `late` after a value of the sound; nothing if too quiet. */
function createBursts(voice: Voice, rate: number) {
  const breathy = Float32Array.from({ length: HALF + 1 }, (_, tone) => {
    const hertz = (tone * rate) / SIZE;
    const aired = 0.4 * voice.breath * Math.min(1, hertz / 4000) ** 2;
    return Math.min(0.95, aired + Math.max(0, hertz - 3000) / 10000);
  });
  const real = new Float64Array(SIZE),
    imaginary = new Float64Array(SIZE);
  return (
    [before, after]: readonly [Shape, Shape],
    part: number,
    loud: number,
    late: number,
    gust?: Gust,
  ) => {
    const voiced = before.voiced + (after.voiced - before.voiced) * part;
    if (loud * (gust ? 1 : voiced) < 1e-4) return undefined;
    for (let tone = 0; tone <= HALF; tone++) {
      const strength =
        before.strength[tone]! + (after.strength[tone]! - before.strength[tone]!) * part;
      const pure = voiced * (1 - breathy[tone]!);
      const size = loud * Math.exp(strength) * Math.sqrt(gust ? 1 - pure : pure);
      const turn = before.turn[tone]! + (after.turn[tone]! - before.turn[tone]!) * part;
      const angle = turn - ((2 * Math.PI * late) / SIZE) * tone;
      const x = size * Math.cos(angle),
        y = size * Math.sin(angle);
      // The spectrum is turned over, so that the same transform leads back.
      real[tone] = gust ? x * gust[0][tone]! - y * gust[1][tone]! : x;
      imaginary[tone] = -(gust ? x * gust[1][tone]! + y * gust[0][tone]! : y);
      if (tone === 0 || tone === HALF) imaginary[tone] = 0;
      else {
        real[SIZE - tone] = real[tone]!;
        imaginary[SIZE - tone] = -imaginary[tone]!;
      }
    }
    fourier(real, imaginary);
    return real;
  };
}

/** How much louder than the traced mouth each tone is, as a logarithm. */
function colourOf({ bright, throat, colour = [] }: Voice, rate: number): Float32Array {
  const own = colour.map((decibels, band) => [BANDS[band]!, decibels] as const);
  return Float32Array.from({ length: HALF + 1 }, (_, tone) => {
    const hertz = Math.max(60, (tone * rate) / SIZE);
    // Nothing is known of what lies above the trace.
    const beyond = Math.max(0, hertz / throat / 10500 - 1) * 30;
    const decibels =
      bright * Math.log2(hertz / 1000) - beyond + between(natural, hertz) + between(own, hertz);
    return (decibels / 20) * Math.LN10;
  });
}

/** What the traced mouth lacks of real speech on average: hertz and decibels. */
const natural = dots`80 6, 150 4, 250 3, 500 3, 700 1, 1000 -6, 1300 -6, 1800 0, 2500 -4, 3300 -6, 4200 -3, 5000 2, 8000 6, 10000 11`;

/** The value at a tone of a curve that is told by some of its points. */
function between(curve: readonly (readonly number[])[], hertz: number): number {
  const next = curve.findIndex(([at = 0]) => at >= hertz);
  if (next <= 0) return curve.at(next)?.[1] ?? 0;
  const [low = 0, from = 0] = curve[next - 1]!,
    [high = 0, to = 0] = curve[next]!;
  return from + ((to - from) * Math.log(hertz / low)) / Math.log(high / low);
}

/** A short noise, as a spectrum. */
type Gust = readonly [real: Float32Array, imaginary: Float32Array];

/** Gusts that flow into each other. */
function createGusts(rate: number): Gust[] {
  const random = createRandom(7),
    length = Math.round((2 * rate) / STEPS);
  return Array.from({ length: 96 }, () => {
    const real = new Float64Array(SIZE);
    for (let at = 0; at < length; at++)
      real[at] = random.between(-1, 1) * Math.sqrt(3) * Math.sin((Math.PI * (at + 0.5)) / length);
    const imaginary = fourier(real);
    return [Float32Array.from(real), Float32Array.from(imaginary)];
  });
}
