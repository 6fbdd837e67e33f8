import { hex } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, oval, texture } from "../renderer/paint";
import { ball, form, lathe, type Part, sheet } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, turned, within } from "../renderer/space";
import { bead, hollow, leafy, type Make, pipe, white } from "./making";
import { skewer } from "./meals";
import { onPlate, plate } from "./plates";
import type { Toy } from "./toys";

const shell = { colour: hex("#c4200c"), gloss: 0.8, mirror: 0.1, soft: 0.3 };

const crayfish = (): Part[] => [
  pipe(
    shell,
    vecs`0 -0.1 -0.62, 0 -0.3 -0.42, 0 -0.36 -0.05, 0 -0.28 0.32, 0 -0.2 0.5`,
    (at) => (0.1 + 0.11 * at) * (at < 0.6 ? 1 + 0.12 * Math.sin(at * 62) : 1) * rounded(at, 0.25),
    { rows: 60 },
  ),
  ...[-1, 1].flatMap((side) => [
    pipe(
      shell,
      vecs`${side * 0.12} -0.2 0.3, ${side * 0.38} -0.26 0.45, ${side * 0.3} -0.24 0.7`,
      0.05,
    ),
    ...[-0.05, 0.06].map((x) =>
      form(ball([side * 0.28 + x, -0.24, 0.84], [0.06, 0.07, 0.2]), shell),
    ),
    pipe(
      shell,
      vecs`${side * 0.05} -0.3 0.5, ${side * 0.25} -0.6 0.75, ${side * 0.6} -0.5 0.8`,
      0.012,
    ),
    form(ball([side * 0.1, -0.34, 0.45], [0.035, 0.04, 0.035]), bead),
  ]),
];

/** Breaded, with its bone. */
const drumstick = (): Part[] => {
  const crumbs = (at: number, around: number) =>
    (0.34 * Math.sin(Math.min(1, at * 1.25) * Math.PI) ** 0.6 * (1 - 0.3 * at) + 0.04) *
    (1 + 0.09 * Math.sin(at * 31 + Math.sin(around * 4) * 3) * Math.sin(around * 9 + at * 12));
  return [
    pipe(
      { colour: hex("#c4741c"), gloss: 0.35, soft: 0.4 },
      vecs`0 -0.3 0.5, 0 -0.34 0, 0 -0.26 -0.5`,
      crumbs,
      { rows: 50, sides: 44 },
    ),
    pipe({ colour: hex("#f4e8d0") }, vecs`0 -0.27 -0.4, 0 -0.24 -0.72`, 0.07, { rows: 4 }),
    form(ball([0, -0.24, -0.74], [0.12, 0.09, 0.08]), { colour: hex("#f4e8d0") }),
  ];
};

/** With cheese, salami and basil. */
const pizza: Make = ({ random }) => {
  const cheese = texture(512, [-1.5, -1.5], [3, 3], (pen) => {
    boxes(pen, "#e8a02c")`-1.5 -1.5 3 3`;
    for (const _ of range(160)) {
      pen.fillStyle = random.pick([
        "rgba(255,220,120,0.6)",
        "rgba(216,80,24,0.5)",
        "rgba(255,236,170,0.6)",
      ]);
      oval(
        pen,
        random.between(-1.3, 1.3),
        random.between(-1.3, 1.3),
        0.14,
        0.08,
        random.next() * 3,
      );
    }
  });
  const top = sheet(
    24,
    60,
    (u, v) => orbit(u * Math.PI * 2, 1.4 * v, -0.2),
    ([x, , z]) => [x / 3 + 0.5, z / 3 + 0.5],
  );
  const salami = lathe(dots`0 -0.04, 0.21 -0.04, 0.23 0`);
  return [
    form(lathe(dots`1.3 -0.2, 1.38 -0.32, 1.5 -0.34, 1.6 -0.26, 1.58 -0.06, 1.5 0, 0 0`, 60), {
      colour: hex("#cc8a44"),
      soft: 0.4,
    }),
    hollow(top, { colour: white, texture: cheese, gloss: 0.5, soft: 0.4 }),
    ...range(9).map((index) =>
      form(
        salami,
        { colour: hex("#b02c1c"), gloss: 0.5 },
        moved(...orbit(index * 2.4, 0.36 * Math.sqrt(index), -0.22)),
      ),
    ),
    ...range(7).map((leaf) =>
      leafy(
        hex("#3f8f2c"),
        orbit(leaf * 2.1 + 0.6, 0.4 + leaf * 0.11, -0.25),
        orbit(leaf * 1.3, 0.3, -0.06),
        0.1,
      ),
    ),
  ];
};

/** White above, golden where it lay in the pan, with sesame and chives. */
const friedBun = () => [
  form(ball([0, -0.26, 0], [0.44, 0.34, 0.44], 0.1), { colour: hex("#f6ead0"), soft: 0.8 }),
  form(ball([0, -0.1, 0], [0.46, 0.14, 0.46], 0.1), { colour: hex("#b8702a"), gloss: 0.35 }),
  ...range(9).map((bit) => {
    const [x, , z] = orbit(bit * 2.4, 0.06 + 0.025 * bit, 0);
    const colour = hex(bit % 3 ? "#5c8f34" : "#2a2018");
    return form(ball([x, -0.6 + 0.035 * bit * 0.6, z], [0.035, 0.02, 0.035], 0, 6), { colour });
  }),
];
export const friedBuns = onPlate(6, 0.88, friedBun);

/** What people have in their hands one by one, as it lies on a table. */
export const platters = {
  "toy 🍢": (making) => [
    plate,
    ...range(5).flatMap((row) => {
      const lying = setAt([-1.9, -0.34 - 0.05 * (row % 2), row * 0.36 - 0.72], 0, 0, Math.PI / 2);
      return placed(skewer(making), within(lying, turned(-Math.PI / 2)));
    }),
  ],
  "toy 🍕": pizza,
  "toy 🍗": onPlate(5, 0.72, drumstick),
  "toy 🦞": onPlate(6, 0.8, crayfish),
} satisfies Partial<Record<Toy, Make>>;
