import { isChild } from "../figures/person";
import { inHands } from "../picture/inHands";
import { tone } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import type { Material, Part } from "../renderer/sculpt";
import { about, placed, setAt, turned } from "../renderer/space";
import { isBig, shapeThing, type ThingName } from "../things/things";
import type { Figure } from "./figure";

/** Cars are grey where nothing is said of them. */
const grey = tone(0.62, 0.02, 250);

/** What stands behind a model, and what they have on their back. */
export function partsBehind({ brief, body, person }: Figure): Part[] {
  const { subject, colours, seed, side } = brief;
  if (subject.kind !== "person") return [];
  const { build, arms } = body;
  const { holds, near, laid = [], tints } = subject;
  const shape = (name: ThingName) => {
    const tint = tints?.get(name);
    return shapeThing(name, { ...colours, main: tint ?? grey, tint, random: createRandom(seed) });
  };
  const skin: Material = { colour: person.colours.main };
  const bag = holds && inHands(holds, shape(holds), {}, build, skin);
  const large = [near, ...laid].flatMap((name) => (name && isBig(name) ? [name] : []));
  return [
    // So large that it is seen beside their back; that of a child is no larger than the child.
    ...(bag?.grip === "back"
      ? placed(
          bag.at([arms[0][2], arms[1][2]]),
          about([0, build.shoulderY, 0], turned(0, 0, 0, isChild(person.age) ? 1.12 : 1.35)),
        )
      : []),
    ...large.flatMap((name, index) =>
      placed(
        shape(name === "cabrio" ? "car" : name),
        setAt([side * -1.6, build.soleY - 0.5, -6 - 3 * index], side * 0.5, 0, 0, 1.7),
      ),
    ),
  ];
}
