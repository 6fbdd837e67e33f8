import { mix, tone } from "../renderer/colour";
import { spot } from "../renderer/paint";
import { mist } from "./air";
import { cover } from "./covers";
import { HORIZON, type Land } from "./land";
import { lit, type Scene, wash } from "./scenery";
import { grove, type TreeName, trees } from "./trees";

/** Anywhere but too close to a place. */
const beside =
  (place: number, free: number) =>
  ({ next }: Scene["random"]) => {
    const at = next(),
      way = at < place ? -1 : 1;
    return Math.abs(at - place) < free ? place + way * (free + next() * 0.2) : at;
  };

/** The woods behind what is built, from far to near. */
export function paintWoods(land: Land, kinds: readonly TreeName[], isBuilt: boolean) {
  const { scene, bank, isSnowy, place } = land;
  for (const kind of kinds) {
    const { tall } = trees[kind];
    const count = Math.ceil((kinds.length > 1 ? 26 : 46) * scene.wide);
    const feet = [HORIZON + 0.012, bank - 0.015] as const;
    grove(scene, { kind, count, feet, tall: [tall * 0.5, tall * 0.75], far: 0.32, isSnowy });
    grove(scene, {
      kind,
      count: count / 3,
      feet: [bank - 0.015, bank],
      tall: [tall * 0.8, tall],
      far: 0.1,
      isSnowy,
      across: beside(place, isBuilt ? 0.2 : 0),
    });
  }
}

/** The edge of a picture, and a little beyond. */
const atSides = ({ next, pick }: Scene["random"]) => pick([-0.02, 1.02]) + (next() - 0.5) * 0.12;

/** Within the woods: trees from far to near, and the light between them. */
export function paintForest(land: Land, kinds: readonly TreeName[]) {
  const { has, isSnowy, ground } = land,
    { mood, wide } = land.scene;
  const air = mix(mood.haze, mix(tone(0.8, 0.08, 125), mood.glow, 0.4), isSnowy ? 0 : 0.5);
  const light = lit(land.scene, air);
  // What is far fades into the light between the leaves.
  const scene = { ...land.scene, mood: { ...mood, haze: light } };
  wash(scene, [0, 1], mix(light, mood.sky[0], 0.25), light);
  cover(scene, ground, 0.62);
  spot(scene.pen, mood.sun[0] * wide, 0.4, 0.6, 0.5, mood.glow, 0.7 - 0.5 * mood.night);
  for (const far of [0.75, 0.55, 0.36, 0.18, 0]) {
    const near = 1 - far,
      foot = 0.63 + 0.3 * near ** 3;
    for (const kind of kinds)
      grove(scene, {
        kind,
        count: (far > 0 ? 5 + 14 * far : 4) * wide,
        feet: [foot, foot + 0.02 + 0.1 * near ** 4],
        tall: [0.42 + 0.5 * near, 0.5 + 0.75 * near],
        far: far * 0.85,
        isSnowy,
        across: far > 0.4 ? ({ next }) => next() : atSides,
      });
    if (far > 0.3) mist(scene, foot, has("fog") ? 0.7 : 0.3, 0.06);
  }
}

/** Trees at the sides frame the picture. */
export function frameWithTrees({ scene, isSnowy }: Land, kinds: readonly TreeName[]) {
  for (const kind of kinds) {
    const { tall } = trees[kind];
    const high = [tall * 2.2, tall * 3] as const;
    grove(scene, { kind, count: 4, feet: [0.92, 1.04], tall: high, isSnowy, across: atSides });
  }
}

/** One that stands alone. */
export function paintTree({ scene, isSnowy, bank }: Land, place: number) {
  const [foot, high] = [bank + 0.04, 0.5];
  const size = { feet: [foot, foot], tall: [high, high] } as const;
  grove(scene, { kind: "leafy", count: 1, ...size, isSnowy, across: () => place });
}
