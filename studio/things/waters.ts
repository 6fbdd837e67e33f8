/*
 * Models a crab, a prawn and a fish from balls, bent pipes and leaf shapes, in one tint from which
 * the paler and darker shades are mixed. What comes in pairs is built by a loop over -1 and 1,
 * whose value is multiplied into x for the crab, seen from the front, and into z for the prawn and
 * the fish, seen from the side. Painted pictures add the prawn's rings and the fish's scales.
 * Negative y is up.
 */
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { range, rounded, vecs } from "../renderer/curves";
import { boxes, fall } from "../renderer/paint";
import { ball, form, type Part } from "../renderer/sculpt";
import type { Vec } from "../renderer/space";
import { bead, leafy, type Make, painted, pipe, white } from "./making";
import { browned } from "./plates";

/** Flat and wide, its claws raised before it, and its legs spread like a fan. */
const crab: Make = ({ tint = hex("#d8481c") }) => {
  const shell = { colour: tint, texture: browned, gloss: 0.55, soft: 0.4 };
  const pale = { colour: mix(tint, white, 0.6), gloss: 0.4, soft: 0.5 };
  // The pale ball is a little smaller than the shell and lies 0.14 lower, so it shows only from
  // below, as a belly.
  return [
    form(ball([0, -0.82, 0], [1.12, 0.4, 0.78], 0.05, 34), shell),
    form(ball([0, -0.68, 0.04], [1.02, 0.32, 0.76], 0.05, 28), pale),
    ...[-1, 1].flatMap((side): Part[] => [
      ...range(4).map((leg) => {
        // The four legs point from 0.5 to -0.76 radians, the first towards the claws in front and
        // the last to the back.
        const turn = 0.5 - leg * 0.42;
        const at = (far: number, high: number): Vec => [
          side * (0.55 + far * Math.cos(turn)),
          high,
          far * Math.sin(turn),
        ];
        // A leg starts inside the shell, so no gap shows, rises to a knee at -1.12 and ends on the
        // ground at 0.
        const path = [at(0.4, -0.7), at(1, -1.12), at(1.55, -0.62), at(1.72, 0)];
        return pipe(shell, path, (along) => 0.13 * (1.1 - along), { rows: 30 });
      }),
      pipe(
        shell,
        vecs`${side * 0.7} -0.75 0.5, ${side * 1.4} -0.95 0.85, ${side * 1.25} -1.5 1.05`,
        0.15,
      ),
      form(ball([side * 1.15, -1.75, 1.08], [0.34, 0.4, 0.24], 0, 22), shell),
      ...[-1, 1].map((finger) => {
        const x = side * (1.08 + finger * 0.2);
        const path = vecs`${x} -1.95 1.08, ${x + finger * 0.12} -2.3 1.1, ${side * 1.04 + finger * 0.03} -2.62 1.12`;
        // The two halves of a claw start 0.4 apart and end 0.06 apart, so they nearly close. One
        // is pale, to tell them from each other.
        return pipe(finger > 0 ? shell : pale, path, (along) => 0.17 * (1.12 - along));
      }),
      pipe(shell, vecs`${side * 0.25} -1 0.6, ${side * 0.3} -1.4 0.75`, 0.05),
      form(ball([side * 0.3, -1.46, 0.77], [0.13, 0.14, 0.13]), bead),
    ]),
  ];
};

/** Bent, in rings that the light shines through, with long feelers. */
const prawn: Make = ({ tint = hex("#f0835a") }) => {
  const rings = painted(256, tint, (pen) => {
    // Each ninth gets a light band with a thin dark line right under it, which reads as the edge
    // of a ring.
    for (const ring of range(9)) {
      boxes(pen, css(mix(tint, white, 0.7), 0.6))`0 ${ring / 9} 1 0.05`;
      boxes(pen, css(scale(tint, 0.55), 0.5))`0 ${ring / 9 + 0.05} 1 0.012`;
    }
  });
  const shell = { colour: tint, texture: rings, gloss: 0.6, soft: 0.8 };
  const thin = { colour: scale(tint, 0.85), gloss: 0.4 };
  const back = vecs`1.25 -1.35 0, 0.75 -1.72 0, 0.05 -1.85 0, -0.62 -1.6 0, -1 -1.05 0, -0.85 -0.5 0`;
  // The body narrows to about a third at the tail. The ripple has almost nine waves along it, to
  // go with the nine painted rings; change both together.
  const wide = (at: number) =>
    0.42 * (1 - 0.68 * at) * rounded(at, 0.25) * (1 + 0.05 * Math.sin(at * 56));
  // In the feelers a minus sign stands in the text before a value, so those values have to stay
  // positive.
  return [
    pipe(shell, back, wide, { rows: 90, sides: 24 }),
    pipe(thin, vecs`1 -1.68 0, 1.4 -1.78 0, 1.85 -1.98 0`, (at) => 0.08 * (1.05 - at)),
    ...[-1, 1].flatMap((side) => [
      form(ball([1.12, -1.5, side * 0.26], [0.09, 0.1, 0.08]), bead),
      ...[0.5, 1].map((long) =>
        pipe(
          thin,
          vecs`1.3 -1.45 ${side * 0.12}, 2 -${1.6 + long} ${side * 0.3}, ${1.4 - long} -${2.2 + long * 0.8} ${side * 0.5}`,
          0.022,
          { rows: 40 },
        ),
      ),
      ...range(8).map((leg) => {
        // Eight legs on each side, from x 0.95 back to -0.59, follow the belly from the head
        // towards the tail.
        const x = 0.95 - leg * 0.22;
        const path = vecs`${x} -1.35 ${side * 0.1}, ${x + 0.12} -1 ${side * 0.26}, ${x - 0.08} -0.72 ${side * 0.22}`;
        return pipe(thin, path, 0.035);
      }),
      ...[0.1, 0.3].map((out) =>
        leafy(tint, [-0.86, -0.52, 0], [0.5 - out, 0.45, side * out], 0.13),
      ),
    ]),
  ];
};

/** Scales, on a ball that is seen from its side: darker on the back, pale below. */
const scaly = (colour: Colour) =>
  painted(512, colour, (pen) => {
    boxes(
      pen,
      fall(pen, 0, 1, css(scale(colour, 0.7)), css(colour), css(mix(colour, white, 0.75))),
    )`0 0 1 1`;
    pen.strokeStyle = css(scale(colour, 0.62), 0.55);
    pen.lineWidth = 0.004;
    for (const row of range(17))
      for (const column of range(34)) {
        // Every second row is shifted by half a column, as tiles are laid. The rows run from 0.1
        // to 0.9 and leave the uppermost and lowest edge plain.
        const [x, y] = [(column + (row % 2) / 2) / 34, 0.1 + row * 0.05];
        // Without a new path each stroke would draw the earlier scales again, and at an opacity of
        // 0.55 they would grow darker and darker.
        pen.beginPath();
        // From 1.6 to 4.7 is about half a turn, the left side of the ellipse. At 0.03 it is taller
        // than half the row step of 0.05, so the rows overlap.
        pen.ellipse(x, y, 0.015, 0.03, 0, 1.6, 4.7);
        pen.stroke();
      }
  });

const fish: Make = ({ tint = hex("#9db4c4") }) => {
  const fin = scale(mix(tint, white, 0.25), 0.95);
  const skin = { colour: tint, texture: scaly(tint), gloss: 0.5, mirror: 0.15, soft: 0.4 };
  // The fins start within the body, which hides their roots. The dark bead reaches 0.37 to the
  // side and the white of the eye 0.34, so the pupil stands out from it.
  return [
    form(ball([0, -1.3, 0], [1.22, 0.55, 0.38], 0, 40), skin),
    ...vecs`-0.95 -0.75 0, -1.15 -0.25 0.1, -1.1 0.3 0.1, -0.9 0.75 0`.map((way) =>
      leafy(fin, [-0.95, -1.3, 0], way, 0.24),
    ),
    ...vecs`-0.25 -0.5 0, -0.5 -0.42 0, -0.7 -0.3 0`.map((way) =>
      leafy(fin, [0.2, -1.74, 0], way, 0.2),
    ),
    ...[-1, 1].flatMap((side) => [
      leafy(fin, [0.35, -1.05, side * 0.36], [-0.4, 0.42, side * 0.25], 0.15),
      form(ball([0.78, -1.42, side * 0.27], [0.14, 0.14, 0.07]), { colour: white, gloss: 0.6 }),
      form(ball([0.8, -1.42, side * 0.32], [0.08, 0.08, 0.05]), bead),
    ]),
  ];
};

/** What lives in water. */
export const waters = {
  "beast 🦀": crab,
  "toy 🦀": crab,
  "beast 🦐": prawn,
  "beast 🐟": fish,
} satisfies Record<string, Make>;
