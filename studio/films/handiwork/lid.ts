import type { Member } from "../../picture/arrangement";
import { tipOf } from "../../picture/reaching";
import { hex } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { ball, form, lathe, type Part } from "../../renderer/sculpt";
import { add, moved, placed, type Vec } from "../../renderer/space";
import { metal } from "../../things/making";
import { extentOf } from "./becoming";
import type { Bench } from "./bench";

/** How wide a lid is at each height, in parts of what it lies on. */
const profile = [
  [0.05, -0.25],
  [0.2, -0.24],
  [0.42, -0.17],
  [0.52, -0.04],
  [0.52, 0],
] as const;

/** Somebody takes the lid off a steamer or a pot, and holds it beside that. */
export function liftLid(
  [cook]: readonly [Member, ...Member[]],
  about: readonly Part[],
  own: readonly Part[],
): Bench {
  const { middle, wide, top } = extentOf(own);
  const rim = top + 0.6 * (middle[1] - top);
  const material = own[0]?.of === "buns" ? { colour: hex("#c99a55"), gloss: 0.2 } : metal;
  const knob: Vec = [middle[0], rim - 0.3 * wide, middle[2]];
  const lid = [
    ...placed(
      [form(lathe(profile.map(([across, up]) => [across * wide, up * wide])), material)],
      moved(middle[0], rim, middle[2]),
    ),
    form(ball(knob, [0.06 * wide, 0.05 * wide, 0.06 * wide]), material),
  ];
  const side = Math.sign(tipOf(cook)[0] - middle[0]) || 1;
  return {
    middle,
    wide,
    at(done) {
      const far = smooth(0.12, 0.4, done);
      const way: Vec = [0.75 * side * wide * far, -0.45 * wide * smooth(0.1, 0.25, done), 0];
      return {
        still: [...about, ...placed(lid, moved(...way))],
        touches: [{ point: add(knob, way), reach: 1 }],
      };
    },
  };
}
