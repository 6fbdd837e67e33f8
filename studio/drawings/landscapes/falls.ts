/*
 * Paints a waterfall in layers along one winding course. Dark rock strokes go down first on both
 * sides, then a broad stroke in paper colour covers their inner parts, thin threads of ink run
 * down that bare band, and three pale spots dissolve the foot. Rocks, water and threads take their
 * width from the same function, so they stay in line.
 */
import { range } from "../../renderer/curves";
import { type Dot, spot } from "../../renderer/paint";
import { brush, type Scroll, wayThrough } from "./scroll";

/** Water that falls down a cliff in steps: bare paper between dark rocks. */
export function paintFalls(scroll: Scroll, [x, y]: Dot, foot: number, broad: number) {
  const { random, pen, paper } = scroll;
  const tall = foot - y;
  const course: Dot[] = [
    [x + broad * 0.2, y],
    [x, y + tall * 0.06],
    [x + broad * 0.05, y + tall * 0.38],
    [x - broad * 0.25, y + tall * 0.46],
    [x - broad * 0.2, y + tall * 0.78],
    [x, y + tall],
  ];
  const way = wayThrough(course);
  const wider = (part: number) => 0.5 + 0.7 * part;
  for (const index of range(130)) {
    const part = random.between(0, 0.88);
    const side = index % 2 === 0 ? 1 : -1;
    const [at, low] = way(part);
    const edge = at + side * broad * (0.5 * wider(part) + random.between(0, 0.3));
    const long = tall * random.between(0.04, 0.14);
    const dots: Dot[] = [
      [edge + side * long * 0.12, low],
      [edge, low + long * 0.4],
      [edge + side * long * 0.04, low + long],
    ];
    brush(scroll, dots, broad * random.between(0.04, 0.16), {
      dark: random.between(0.3, 0.85) * (1 - 0.6 * part),
    });
  }
  brush(scroll, course, broad, { colour: paper, press: wider });
  for (const _ of range(46)) {
    // The last of the four dots lies 3 * 0.06 further, so at most at 0.98, still on the way.
    const from = random.between(0, 0.8);
    const aside = random.between(-0.42, 0.42);
    const dots = range(4).map((step): Dot => {
      const part = from + step * 0.06;
      const [at, low] = way(part);
      return [at + aside * broad * wider(part), low];
    });
    brush(scroll, dots, 0.0016, { dark: random.between(0.12, 0.42) });
  }
  for (const away of [-1, 0, 1])
    spot(pen, x + away * broad, foot, broad * 2.2, broad * 1.2, paper, 0.9);
}
