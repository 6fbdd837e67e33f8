import { acts } from "../../figures/acts";
import { type Pose, type Sides, same, standing } from "../../figures/body";
import { calm } from "../../figures/face";
import { createActor, isChild, type Person } from "../../figures/person";
import type { PoseName } from "../../figures/poses";
import { type Colour, mix, scale, tone, white } from "../../renderer/colour";
import { vecs } from "../../renderer/curves";
import { ball, form, type Part, tube } from "../../renderer/sculpt";
import { between, moved, type Place, placed, setAt, turned, within } from "../../renderer/space";

/** How a child sits on someone's back or shoulders. */
const loads: Partial<Record<PoseName, Partial<Pose> & { place: Place }>> = {
  bear: {
    hands: same([-0.15, 0.25, 0.95]),
    feet: same([1.9, 1.4, 2.3]),
    place: setAt([1.15, -0.35, -1], 0, 0, 0.22, 0.84),
  },
  hoist: {
    hands: same([0.9, 0, 0.2]),
    feet: same([0.6, 0.3, 0.4]),
    place: setAt([0, -3.9, -0.3], 0, 0, 0, 0.62),
  },
  shoulder: {
    hands: same([0, 0.75, 0.6]),
    feet: same([1.5, 0.1, 1.5]),
    place: setAt([0, -2.9, -0.55], 0, 0, 0, 0.72),
  },
};

const jeans = tone(0.66, 0.08, 240);

/** A cloth around the head and the body of a baby, narrow at its feet, one edge laid over the other. */
function swaddled(main: Colour): Part[] {
  const wool = { colour: main, fuzz: 0.6, soft: 0.4 };
  const hem = { ...wool, colour: scale(main, 0.7) };
  const wide = (at: number) => 1.75 - 0.85 * at ** 1.6 - 0.5 * Math.max(0, 0.15 - at) * 4;
  const body = tube(vecs`0 0.8 0.1, 0 2.6 0.3, 0 4.6 0.3, 0 6 0.2`, wide, { rows: 30, flat: 0.85 });
  return [
    form(body, wool),
    form(ball([0, 5.9, 0.2], [0.9, 0.5, 0.75]), wool),
    form(ball([0, -0.15, -0.5], [1.25, 1.35, 1], 0.1, 30), wool),
    form(tube(vecs`-1.5 1.1 0.9, -0.4 2.2 1.75, 0.7 3.4 1.5, 1.3 4.4 0.5`, 0.14), hem),
    form(tube(vecs`1.5 1.1 0.9, 0.7 1.7 1.6, -0.2 2.4 1.8`, 0.14), hem),
  ];
}

/** A child on someone's back, or held before the chest; a small one is wrapped in a cloth. */
export function carried(
  someone: Person,
  zoom: number,
  by: PoseName = "hug",
  isOnLap = false,
  isAsleep = someone.isBaby,
) {
  const face = { ...calm, smile: 0.8, ...someone.feels, blink: isAsleep ? 1 : 0 };
  // Nobody sits on a back in a long coat; and dark legs beside a face would be taken for hair.
  const colours = { ...someone.colours, second: jeans };
  // Knees may show through a cloth.
  const cloth = mix(someone.colours.main, white, 0.55);
  const wrapped = { ...colours, main: cloth, second: cloth };
  const child: Person = loads[by]
    ? { ...someone, costume: "tee", colours }
    : someone.isBaby
      ? { ...someone, costume: "tee", colours: wrapped }
      : someone;
  const { pose } = createActor(child, zoom, false);
  const load = loads[by];
  if (load) {
    const { parts } = pose({ ...standing, ...load }, face);
    const size = turned(0, 0, 0, isChild(child.age) ? 1 : 1.25);
    return () => placed(parts, within(load.place, size));
  }
  const { isBaby } = child;
  // The smallest draw up their legs.
  const curled = { ...standing, feet: same([0, 3.5, 0]) };
  const own = { ...(isBaby ? curled : acts.sit(0)), hands: same([-0.1, 0.4, 0.4]) };
  const { parts } = pose(own, face);
  if (isBaby) parts.push(...swaddled(cloth));
  const held = isBaby
    ? setAt([0.9, -0.7, 0.25], -0.2, 0.1, 1.05, 0.46)
    : isOnLap
      ? setAt([0.3, -3.4, -0.2], -0.3, 0, 0, 0.62)
      : setAt([1, -3.6, 0.5], -0.5, 0, 0.08, 0.62);
  return ([left, right]: Sides): Part[] =>
    placed(parts, within(moved(...between(left, right, 0.5)), held));
}
