import type { Build, Pose, Sides } from "../../figures/body";
import { type Colour, hex } from "../../renderer/colour";
import { curve, vecs } from "../../renderer/curves";
import { ball, form, mantle, type Part, tube } from "../../renderer/sculpt";
import { add, along, between, type Vec } from "../../renderer/space";
import type { ThingName } from "../../things/things";

/** Hangs a little between its ends. */
const cord = (from: Vec, to: Vec, wide: number, colour: Colour) =>
  form(tube([from, add(between(from, to, 0.5), [0, 0.6, 0]), to], wide), { colour, gloss: 0.2 });

/** Where an animal has its collar. */
export const COLLAR: Vec = [0, 1.05, 0.5];
export const leash = (hand: Vec, collar: Vec) => cord(hand, collar, 0.05, hex("#c8201c"));

const tape = hex("#f2c230");

/** What is long and soft goes from one hand to the other, or from the ears to somebody's chest. */
export const cords: Partial<Record<ThingName, (hands: Sides, build: Build) => Part[]>> = {
  "toy 📏": ([left, right]) => {
    const end = add(right, [0.1, 2, 0.2]);
    return [cord(left, right, 0.1, tape), form(tube([right, end], 0.1), { colour: tape })];
  },
  "toy 🩺": ([, right], { shoulderY }) => {
    const tip = add(right, [0, 0.1, 0.75]);
    return [
      cord([0, shoulderY + 0.5, 0.7], tip, 0.07, hex("#20242c")),
      form(ball(tip, [0.2, 0.2, 0.12]), { colour: hex("#c8ccd4"), gloss: 0.8 }),
    ];
  },
};

/** The cloth around whoever has their hair cut, from the neck over the knees. */
export function cape(
  { shoulderX, shoulderY, waistY, hipY }: Build,
  { hips }: Pose,
  colour: Colour,
) {
  const [neck, lap] = [shoulderY - 0.25, hipY - 0.3];
  const middles = vecs`0 ${neck} -0.1, 0 ${shoulderY - 0.05} -0.1, 0 ${waistY - 0.2} 0.4, 0 ${lap} 1.3, 0 ${lap + 1.5} 1.35`;
  const wide = curve`0 0.4, 0.25 ${shoulderX + 0.55}, 0.5 ${shoulderX + 1.1}, 0.75 2.2, 1 2.3`;
  const deep = curve`0 0.45, 0.25 0.9, 0.5 1.5, 0.75 2.3, 1 2.4`;
  const cloth = mantle(30, 60, (around, v) => {
    const fold = 1 + 0.04 * v * Math.sin(around * 11);
    const out: Vec = [Math.sin(around) * wide(v) * fold, 0, Math.cos(around) * deep(v) * fold];
    return add(add(along(middles, v), out), hips.move);
  });
  return { ...form(cloth, { colour, soft: 0.3, gloss: 0.15 }), open: true };
}
