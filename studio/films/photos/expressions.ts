import { smooth } from "../../renderer/curves";
import type { Shape } from "../../talking/mouth";
import { added, type Bearing } from "../../talking/sway";
import type { Film } from "../order";
import type { Happening } from "./happenings";

/** Whoever speaks without a sound opens their mouth about five times in a second, and never twice alike. */
const murmur = (time: number): Shape => ({
  open:
    Math.max(0, Math.sin(30 * time + 2 * Math.sin(2.3 * time))) * (0.65 + 0.3 * Math.sin(4 * time)),
  wide: 0.7 * Math.sin(9 * time + Math.sin(3.1 * time)),
});

/** How a head is held, by the part of a film that has passed and the seconds since its middle. */
type Hold = (part: number, since: number, side: -1 | 1) => Partial<Bearing>;

/** Goes to and fro so many times, from shortly before the middle of the film. */
const times = (count: number, since: number) =>
  since > -0.35 && since < 0.7 * count - 0.35 ? Math.sin(((since + 0.35) * Math.PI) / 0.7) : 0;

const lowered = (much: number) => ({ nod: 0.15 * much, down: 0.09 * much });

/** Photos look at their viewer: whoever turns or raises their head does so from elsewhere. */
const heads: Partial<Record<Happening, Hold>> = {
  nod: (_, since) => lowered(Math.abs(times(3, since))),
  shake: (_, since) => ({ turn: 0.16 * times(4, since) }),
  lean: (part) => ({ lean: 0.18 * smooth(0.2, 0.4, part) }),
  turn: (part) => ({ turn: 0.25 * smooth(0.4, 0.1, part), lean: 0.05 * smooth(0.4, 0.1, part) }),
  away: (part, _, side) => ({ turn: -0.16 * side * smooth(0.4, 0.1, part) }),
  raise: (part) => lowered(smooth(0.45, 0.1, part)),
  lower: (part) => lowered(smooth(0.2, 0.5, part)),
};

/** Whatever has a head can do that, pets too. */
export const isOfHead = (name: Happening) => name in heads;

/** Plays what is to happen in a face, in its order. Each is seen by the middle of the film, and a smile stays. */
export function createExpressions(
  happenings: readonly Happening[],
  { seconds }: Film,
  side: -1 | 1 = 1,
) {
  const has = (name: Happening) => happenings.includes(name);
  const isJoyful = has("smile") || has("laugh");
  // "说着说着笑了" ends with the smile.
  const talksFirst = has("talk") && isJoyful;
  const joy = (talksFirst ? 0.45 : 0.12) * seconds;
  const silence = talksFirst ? joy + 0.3 : seconds - 0.2;
  const middle = 0.4 * seconds;
  const holding = happenings.flatMap((name) => heads[name] ?? []);
  return (time: number) => {
    const smile = isJoyful ? smooth(joy, joy + 1.1, time) : 0;
    const speech = has("talk") ? smooth(silence + 0.1, silence - 0.2, time) : 0;
    const said = murmur(time);
    const laugh = has("laugh") ? smile * (0.55 + 0.2 * Math.sin(9 * time)) : 0;
    const shut = has("blink") ? smooth(0.16, 0.05, Math.abs(time - middle)) : 0;
    return {
      smile,
      mouth: {
        open: Math.max(said.open * speech, laugh),
        wide: said.wide * speech,
      },
      // Whoever smiles narrows their eyes.
      shut: Math.max(shut, 0.1 * smile + 0.15 * laugh),
      hold: (held: Bearing) =>
        holding.reduce((all, hold) => added(all, hold(time / seconds, time - middle, side)), held),
    };
  };
}
