import { createRandom } from "../../renderer/random";
import { level } from "../levels";
import { accompany, playMelody } from "./arrange";
import { playTogether, type Stereo } from "./band";
import { inventMelody } from "./melody";
import { natureIn, scatter } from "./nature";
import { planMusic } from "./plan";
import { styleOf } from "./titles";

export type Tune = {
  /** A title, a mood, a style or a description; without one the seed decides. */
  text?: string;
  seed: number;
  seconds: number;
  /** Goes on from its end to its beginning without a seam, as backgrounds do. */
  isLoop?: boolean;
  /** Beats in a minute, where something else moves with them. */
  beats?: number;
};

/** Makes a piece up: the same words and seed always give the same one. */
export function playMusic(tune: Tune, rate: number): Stereo {
  const { text = "", seconds, isLoop = false } = tune;
  const nature = natureIn(text);
  const sound = nature?.isAlone ? silence(seconds * rate) : playBand(tune, rate);
  if (nature) scatter(level(sound, rate, false), nature.grains, rate);
  return level(sound, rate, !isLoop);
}

function silence(length: number): Stereo {
  return [new Float32Array(Math.round(length)), new Float32Array(Math.round(length))];
}

function playBand({ text = "", seed, seconds, isLoop = false, beats }: Tune, rate: number): Stereo {
  const random = createRandom(seed);
  const style = styleOf(text, random);
  const plan = planMusic(style, { seconds, isLoop, ...(beats && { tempo: beats }) }, random);
  const score = [
    ...playMelody(plan, inventMelody(plan, random), random),
    ...accompany(plan, random),
  ];
  return playTogether(score, { seconds, rate, room: style.room, isLoop });
}
