/*
 * Places marks on a photo that is turned by 0.2 radians, moved and enlarged five times, and
 * expects markSleeves to find their centimetres again through placeAt alone. Each of its steps
 * leaves about a fifth of the error, so twelve are plenty despite the slant.
 */
import type { Dot } from "../../renderer/paint";
import type { Places } from "../tailor";
import { markSleeves } from "./markSleeves";

test("sleeves are found in centimetres on a garment that lies aslant", () => {
  const [across, down] = [Math.cos(0.2), Math.sin(0.2)];
  const placeAt = (x: number, y: number): Dot => [
    300 + 5 * (across * x - down * y),
    80 + 5 * (down * x + across * y),
  ];
  const pair = (x: number, y: number) => [placeAt(-x, y), placeAt(x, y)] as const;
  // These marks only complete the type; markSleeves reads the shoulders, armpits and sleeve ends.
  const none = pair(0, 0);
  const places: Places = {
    ...{ neck: none, hem: none, waist: none, crotch: none[0], inside: none },
    ...{ shoulder: pair(19, 3), armpit: pair(25, 24), sleeve: pair(42, 20) },
  };
  const [left, right] = markSleeves(places, placeAt, 5);
  for (const [found, told] of [
    [left.end, [-42, 20]],
    [right.end, [42, 20]],
    [right.shoulder, [19, 3]],
    [left.armpit, [-25, 24]],
  ] as const)
    for (const at of [0, 1] as const) expect(found[at]).toBeCloseTo(told[at], 1);
});
