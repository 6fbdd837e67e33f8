/*
 * Builds the pot from a turned metal shell, a painted disc of soup, a bent wall, floating morsels
 * and two handles. One curve, `middle`, divides the pot: the paint, the colours of the bubbles,
 * the wall and the places of the morsels all ask it, so they stay in step when it changes. Heights
 * are negative upwards.
 */
import { hex } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, disc, texture } from "../renderer/paint";
import { form, lathe, type Sheet, sheet } from "../renderer/sculpt";
import { orbit, setAt } from "../renderer/space";
import { built, each } from "./built";
import { hollow, type Make, pipe, white } from "./making";
import { browned, morsel } from "./plates";

/** Two soups with a wall between them, one of them hot. */
export const hotpot: Make = ({ random }) => {
  // Nearly straight at the rim: at z = 1.5 it gives only about 0.03, while near z = 0.77 the wall
  // bends out by the full 0.42.
  const middle = (z: number) => 0.42 * Math.sin(z * 2.05);
  // Painted in the pot's own x and z, from -1.5 to 1.5, so that `middle` fits without conversion;
  // the surface below maps x / 3 + 0.5 onto the same square.
  const soup = texture(512, [-1.5, -1.5], [3, 3], (pen) => {
    boxes(pen, "#b0200c")`-1.5 -1.5 3 3`;
    const edge = range(21).map((step) => [middle(step * 0.15 - 1.5), step * 0.15 - 1.5]);
    pen.fillStyle = "#f0dcae";
    pen.beginPath();
    for (const [x, z] of [[-1.5, -1.5], ...edge, [-1.5, 1.5]]) pen.lineTo(x!, z!);
    pen.fill();
    for (const _ of range(130)) {
      const [x, z] = [random.between(-1.4, 1.4), random.between(-1.4, 1.4)];
      const isHot = x > middle(z);
      const bubble = isHot ? "rgba(255,130,30,0.55)" : "rgba(255,250,225,0.6)";
      disc(pen, x, z, random.between(0.015, 0.06), bubble);
    }
  });
  const surface = sheet(
    24,
    60,
    (u, v) => orbit(u * Math.PI * 2, 1.46 * v, -0.86),
    ([x, , z]) => [x / 3 + 0.5, z / 3 + 0.5],
  );
  const inSoup = (side: number, count: number, bit: Sheet, colour: string) =>
    range(count).map((index) => {
      // Up to 0.95 there is room on either side: there the wall with its gap of 0.2 ends at about
      // 0.59 and the circle of 1.25 at about 0.81. Much farther out these limits would cross.
      const z = random.between(-0.95, 0.95);
      const out = Math.sqrt(1.25 ** 2 - z * z);
      const x =
        side > 0 ? random.between(middle(z) + 0.2, out) : random.between(-out, middle(z) - 0.2);
      const material = { colour: hex(colour), texture: browned, gloss: 0.5, soft: 0.4 };
      // Just above the soup at -0.86, at four heights 0.01 apart, so that neighbours that overlap
      // do not share one plane.
      return form(bit, material, setAt([x, -0.9 - 0.01 * (index % 4), z], random.next() * 6));
    });
  const chilli = morsel([0.22, 0.04, 0.05], 0.2, 0.3, 1),
    meat = morsel([0.3, 0.03, 0.2], 0.3, 0.9, 2),
    green = morsel([0.24, 0.03, 0.13], 0, 0.5, 3),
    pearl = morsel([0.14, 0.13, 0.14], 0, 0, 4),
    bean = morsel([0.05, 0.035, 0.035], 0, 0, 5);
  return [
    hollow(lathe(dots`1.46 -0.98, 1.56 -1.02, 1.6 -0.96, 1.56 -0.4, 1.3 -0.06, 1.2 0, 0 0`), {
      colour: hex("#b8bcc0"),
      gloss: 0.8,
      mirror: 0.6,
    }),
    hollow(surface, { colour: white, texture: soup, gloss: 0.8, mirror: 0.1 }),
    pipe(
      { colour: hex("#c4c8cc"), gloss: 0.8, mirror: 0.6 },
      range(15).map((step) => [middle(step * 0.2 - 1.4), -0.92, step * 0.2 - 1.4]),
      0.06,
      { rows: 40 },
    ),
    ...inSoup(1, 16, chilli, "#d8140c"),
    ...inSoup(1, 6, meat, "#9c4a34"),
    ...inSoup(1, 4, green, "#5c9a34"),
    ...inSoup(-1, 5, pearl, "#fbf3e4"),
    ...inSoup(-1, 6, green, "#6fae3c"),
    ...inSoup(-1, 9, bean, "#d8301c"),
    ...built(
      ...each([-1, 1], (side) => {
        const path = [side * 1.55, -0.85, -0.3, side * 1.95, -0.88, 0, side * 1.55, -0.85, 0.3];
        return ["metal", "pipe", 0.07, path];
      }),
    )({ main: white, accent: white, random }),
  ];
};
