/*
 * Paints a stand of bamboo as single brush strokes: canes from pale to dark, each built up joint
 * by joint, with twigs on its upper joints that end in leaves. Lengths are shares of a cane's
 * height, so everything scales with `tall`. All strokes draw from the one random generator of the
 * scroll, so one more or one fewer random call changes all that is painted later.
 */
import { mix } from "../../renderer/colour";
import { dots, range } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { brush, type Scroll } from "./scroll";

/** Bamboo from the foot of the scroll: pale canes behind, dark ones before them. */
export function paintBamboo(scroll: Scroll, [x, y]: Dot, tall: number, canes = 9) {
  const { random, paper, high } = scroll;
  for (const index of range(canes)) {
    // Runs up to 1 for the last cane: of nine, the first takes about 0.33 of the ink and the last
    // 0.95, so darker canes cover paler ones.
    const near = (index + 1) / canes;
    const own = { ...scroll, ink: mix(paper, scroll.ink, 0.25 + 0.7 * near) };
    // Their feet are never seen, but on another bank.
    const foot: Dot = [x + random.between(-0.24, 0.24) * tall, y > high - 0.1 ? high + 0.02 : y];
    paintCane(own, foot, tall * random.between(0.7, 1.05), tall * (0.009 + 0.012 * near));
  }
}

function paintCane(scroll: Scroll, [x, y]: Dot, tall: number, broad: number) {
  const { random } = scroll;
  const lean = random.between(-0.1, 0.14) * tall;
  const joints = 11;
  // The lean grows with the square of the height, so a cane leaves the ground upright: halfway up
  // it has only a quarter of its lean.
  const at = (part: number): Dot => [x + lean * part ** 2, y - tall * part];
  for (const joint of range(joints)) {
    const [from, to] = [joint / joints, (joint + 0.93) / joints];
    // Each stroke ends at 0.93 of its joint, which leaves a gap before the next. The press is 1.15
    // at both ends and 0.85 in the middle, which thickens the knots.
    brush(scroll, [at(from), at((from + to) / 2), at(to)], broad * (1 - 0.5 * from), {
      press: (part) => 0.85 + 0.3 * Math.abs(2 * part - 1) ** 4,
      dark: 0.82,
    });
    if (joint < 4) continue;
    for (const side of [-1, 1]) {
      if (random.chance(0.3)) continue;
      const [left, high] = at(to);
      const long = tall * random.between(0.06, 0.16);
      const tip: Dot = [left + side * long, high - long * random.between(0.2, 0.7)];
      brush(
        scroll,
        [[left, high], [left + side * long * 0.5, high - long * 0.3], tip],
        broad * 0.22,
      );
      paintLeaves(scroll, tip, tall * 0.085, side);
    }
  }
}

/** Leaves that hang from one place like the strokes of a sign. */
function paintLeaves(scroll: Scroll, [x, y]: Dot, long: number, side: number) {
  const { random } = scroll;
  for (const turn of [0.15, 0.55, 0.95, 1.4, 1.9]) {
    const angle = turn + random.between(-0.18, 0.18);
    const reach = long * random.between(0.7, 1.25);
    // Angles count downwards from the horizontal. The last turn, 1.9, is past a right angle, so
    // that leaf points back towards the cane.
    const [across, down] = [Math.cos(angle) * reach * side, Math.sin(angle) * reach];
    brush(
      scroll,
      dots`${x} ${y}, ${x + across * 0.5} ${y + down * 0.42}, ${x + across} ${y + down}`,
      long * 0.17,
      {
        press: (part) => Math.sin(Math.PI * part ** 0.7) + 0.03,
        dark: random.between(0.7, 0.95),
      },
    );
  }
}
