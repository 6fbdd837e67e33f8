import { createRandom } from "../../renderer/random";
import type { Sound } from "../sound";
import type { Sounding } from "./arrange";
import { beat } from "./drums";
import { instruments } from "./instruments";
import { hertzOf } from "./plan";

export type Stereo = readonly [left: Sound, right: Sound];

export type Stage = { seconds: number; rate: number; room: number; isLoop: boolean };

/** Plays everything together. What still rings at the end of a loop is heard at its beginning. */
export function playTogether(score: readonly Sounding[], stage: Stage): Stereo {
  const { seconds, rate, isLoop } = stage;
  const length = Math.round(seconds * rate);
  const sides = [new Float32Array(length), new Float32Array(length)] as const;
  const known = new Map<string, Sound>();
  const random = createRandom(score.length);
  for (const sounding of score) {
    const sound = soundOf(sounding);
    const start = Math.round(sounding.at * rate);
    const left = sounding.loud * Math.sqrt((1 - sounding.side) / 2),
      right = sounding.loud * Math.sqrt((1 + sounding.side) / 2);
    for (let from = 0; from < sound.length; ) {
      const at = isLoop ? (start + from) % length : start + from;
      const count = Math.min(sound.length - from, length - at);
      if (count <= 0) break;
      for (let index = 0; index < count; index++) {
        sides[0][at + index]! += sound[from + index]! * left;
        sides[1][at + index]! += sound[from + index]! * right;
      }
      from += count;
    }
  }
  const middle = sides[0].map((value, at) => value + sides[1][at]!);
  addRoom(sides, middle, stage);
  return sides;

  function soundOf(sounding: Sounding): Sound {
    if ("drum" in sounding) {
      const { drum } = sounding;
      return once(`${drum} ${random.pick([1, 2, 3])}`, () => beat(drum, rate, random));
    }
    const { instrument, key, seconds } = sounding;
    return once(`${instrument} ${key} ${seconds.toFixed(2)}`, () =>
      even(instruments[instrument](hertzOf(key), seconds, rate), rate),
    );
  }

  /** The same note sounds the same, and is made once. */
  function once(name: string, make: () => Sound): Sound {
    const made = known.get(name) ?? make();
    known.set(name, made);
    return made;
  }
}

/** All instruments are equally strong at first; who is to be heard more is for the arrangement. */
function even(sound: Sound, rate: number): Sound {
  const first = sound.subarray(0, Math.round(rate * 0.55));
  const power = first.reduce((sum, value) => sum + value * value, 0) / (first.length || 1);
  const gain = 0.25 / Math.sqrt(power + 1e-9);
  return sound.map((value) => value * gain);
}

/** Adds to both sides what a room makes of a sound in its middle. */
export function addRoom([left, right]: Stereo, middle: Sound, stage: Omit<Stage, "seconds">) {
  const { rate, room: size, isLoop } = stage;
  if (size === 0) return;
  const laps = isLoop ? 2 : 1;
  for (const [side, sound] of [left, right].entries()) {
    const echoes = [0.0297, 0.0371, 0.0411, 0.0437].map((time) => ({
      line: new Float32Array(Math.round((time + side * 0.0011) * (0.7 + 0.6 * size) * rate)),
      place: 0,
      dull: 0,
    }));
    const spread = [0.005, 0.0017].map((time) => ({
      line: new Float32Array(Math.round((time + side * 0.0003) * rate)),
      place: 0,
    }));
    const hold = 0.72 + 0.16 * size;
    // The first lap round a loop only fills the room.
    for (let lap = 1; lap <= laps; lap++)
      for (let at = 0; at < middle.length; at++) {
        let wet = 0;
        const value = middle[at]! * 0.12;
        for (const echo of echoes) {
          const heard = echo.line[echo.place]!;
          echo.dull += (heard - echo.dull) * 0.55;
          echo.line[echo.place] = value + echo.dull * hold;
          echo.place = echo.place + 1 === echo.line.length ? 0 : echo.place + 1;
          wet += heard;
        }
        for (const pass of spread) {
          const heard = pass.line[pass.place]!,
            next = wet + heard * 0.6;
          pass.line[pass.place] = next;
          pass.place = pass.place + 1 === pass.line.length ? 0 : pass.place + 1;
          wet = heard - next * 0.6;
        }
        if (lap === laps) sound[at]! += wet * size;
      }
  }
}
