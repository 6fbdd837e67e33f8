import { smooth } from "../../renderer/curves";
import { createRandom } from "../../renderer/random";
import type { Shape } from "../../talking/mouth";
import type { Film } from "../order";
import type { Happening } from "./happenings";

/** Whoever speaks without a sound opens their mouth for one syllable after the other, with a breath now and then. */
function createMurmur(seed: number, seconds: number): (time: number) => Shape {
  const random = createRandom(seed + 3);
  const syllables: { at: number; open: number; wide: number }[] = [];
  for (let at = 0.15; at < seconds; at += random.between(0.17, 0.27)) {
    syllables.push({ at, open: random.between(0.35, 0.95), wide: random.between(-0.6, 0.8) });
    if (random.chance(0.13)) at += 0.35;
  }
  return (time) => {
    const near = syllables.filter(({ at }) => Math.abs(at - time) < 0.2);
    const sum = (part: "open" | "wide") =>
      near.reduce(
        (all, one) => all + (1 - smooth(0, 0.16, Math.abs(one.at - time))) * one[part],
        0,
      );
    return { open: Math.min(1, sum("open")), wide: Math.max(-1, Math.min(1, sum("wide"))) };
  };
}

/** Plays what is to happen in a face, in its order. Each is seen by the middle of the film, and a smile stays. */
export function createExpressions(happenings: readonly Happening[], { seed, seconds }: Film) {
  const has = (name: Happening) => happenings.includes(name);
  const isJoyful = has("smile") || has("laugh");
  const murmur = createMurmur(seed, seconds);
  // "说着说着笑了" ends with the smile.
  const talksFirst = has("talk") && isJoyful;
  const joy = (talksFirst ? 0.45 : 0.12) * seconds;
  const silence = talksFirst ? joy + 0.3 : seconds - 0.2;
  const middle = 0.4 * seconds;
  return (time: number) => {
    const smile = isJoyful ? smooth(joy, joy + 1.1, time) : 0;
    const speech = has("talk") ? smooth(silence + 0.1, silence - 0.2, time) : 0;
    const said = murmur(time);
    const laugh = has("laugh") ? smile * (0.55 + 0.2 * Math.sin(9 * time)) : 0;
    const nod = has("nod")
      ? Math.max(0, Math.sin(((time - middle + 0.35) * Math.PI) / 0.7)) *
        smooth(middle - 0.4, middle - 0.3, time) *
        smooth(middle + 1.8, middle + 1.7, time)
      : 0;
    const tilt = has("lean") ? smooth(0.2 * seconds, middle, time) : 0;
    // From the other side one sees more of the other cheek.
    const round = has("circle") ? 0.24 * (0.5 - time / seconds) : 0;
    const shut = has("blink") ? smooth(0.16, 0.05, Math.abs(time - middle)) : 0;
    return {
      smile,
      mouth: {
        open: Math.max(said.open * speech, laugh),
        wide: said.wide * speech + 0.45 * smile * (1 - speech),
      },
      // Whoever smiles narrows their eyes.
      shut: Math.max(shut, 0.1 * smile + 0.15 * laugh),
      bearing: { lean: 0.13 * tilt, nod: 0.15 * nod, down: 0.09 * nod, turn: 0.04 * smile + round },
    };
  };
}
