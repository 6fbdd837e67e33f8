import { createRandom, type Random } from "../../renderer/random";
import { level } from "../levels";
import { accompany, playMelody } from "./arrange";
import { playTogether, type Stage, type Stereo } from "./band";
import { inventMelody } from "./melody";
import { natureIn, scatter } from "./nature";
import { type Plan, planMusic } from "./plan";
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
  return perform(plan, { seconds, rate, isLoop }, random);
}

/** The band plays a plan; in the bars that are `sung` nobody of them has the melody. */
export function perform(
  plan: Plan,
  stage: Omit<Stage, "room">,
  random: Random,
  sung: ReadonlySet<number> = new Set(),
): Stereo {
  const solo = inventMelody(plan, random).filter(({ bar }) => !sung.has(bar));
  const score = [...playMelody(plan, solo, random), ...accompany(plan, random)];
  return playTogether(score, { ...stage, room: plan.style.room });
}
