import { type Colour, hex, mix, scale } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { ball, form, lathe, type Part } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, type Vec } from "../renderer/space";
import { bloom } from "./flowers";
import { hollow, leafy, type Make, pipe, white } from "./making";

const green = hex("#4c8a3a");

/** Clay and earth; what grows there begins at 0 0 0. */
export const potted =
  (grows: Make): Make =>
  (making) => [
    hollow(lathe(dots`0.7 -1, 0.82 -1.06, 0.86 -1, 0.84 -0.82, 0.74 -0.8, 0.56 0, 0 0`, 60), {
      colour: hex("#c8693c"),
      soft: 0.3,
    }),
    form(lathe(dots`0 -0.98, 0.78 -0.98`), { colour: hex("#4a3020"), fuzz: 0.4 }),
    ...placed(grows(making), moved(0, -0.95)),
  ];

/** No leaf is as dark as the next. */
const shadeOf = (leaf: number, colour: Colour = green) =>
  mix(scale(colour, 0.8), white, 0.05 * (leaf % 4));

/** So many broad ones all around, those in the middle upright. */
const rosette =
  (count: number, long: number, size: number): Make =>
  ({ tint }) =>
    range(count).map((leaf) => {
      const out = Math.sqrt((leaf + 0.5) / count);
      const way = orbit(leaf * 2.4, 0.95 * out * long, (-1.75 + 1.05 * out) * long);
      return leafy(shadeOf(leaf, tint), [0, 0, 0], way, size);
    });
export const foliage = rosette(19, 1, 0.24);
/** The same below flowers, which have the middle. */
export const flowerpot = potted((making) => foliage(making).slice(4));

/** Long leaves that rise and then hang over: how long, how broad, and how far out they end. */
const blades = (count: number, long: number, broad: number, far: number, tint?: Colour): Part[] =>
  range(count).map((leaf) => {
    const turn = leaf * 2.4,
      out = far * (0.45 + 0.55 * ((leaf * 0.37) % 1));
    const path: Vec[] = [
      orbit(turn, 0.08, 0.05),
      orbit(turn, out * 0.35, -long * 0.7),
      orbit(turn, out * 0.75, -long),
      orbit(turn, out, -long + out * 0.45),
    ];
    const wide = (at: number) => broad * Math.min(1, 0.5 + 2 * at) * (1 - at ** 5) + 0.01;
    const leaves = { colour: shadeOf(leaf, tint), soft: 0.5, gloss: 0.35 };
    return pipe(leaves, path, wide, {
      flat: 0.14,
      rows: 24,
      sides: 10,
      front: orbit(turn, 1, 0.3),
    });
  });

/** Flowers in a ball on one stem. */
const umbel = (colour: Colour): Part[] => [
  pipe({ colour: green }, vecs`0 0 0, 0 -1.6 0`, 0.07, { rows: 4 }),
  ...range(11).flatMap((flower) => {
    const up = 1 - (flower / 11) * 1.3,
      out = Math.sqrt(1 - up ** 2);
    const [x, , z] = orbit(flower * 2.4, 1, 0);
    const lean = Math.acos(up) * 0.9;
    const place = setAt(
      [x * out * 0.5, -1.75 - 0.4 * up, z * out * 0.5],
      0,
      -z * lean,
      x * lean,
      0.55,
    );
    return placed(bloom("lily", colour), place);
  }),
];

/** Two stems that bend under their flowers. */
const sprays = (colour: Colour): Part[] =>
  [-1, 1].flatMap((side) => {
    const path = vecs`0 0 0, ${side * 0.12} -1.6 0, ${side * 0.5} -2.35 0.15, ${side * 1.25} -2.2 0.35`;
    return [
      pipe({ colour: scale(green, 0.8) }, path, 0.04),
      ...range(6).flatMap((flower) => {
        const at = flower / 5;
        const place = [
          side * (0.22 + 1.02 * at),
          -2.05 - 0.42 * Math.sin(at * 2.6),
          0.2 + 0.22 * at,
        ];
        const [x = 0, y = 0, z = 0] = place;
        return placed(bloom("camellia", colour), setAt([x, y, z], flower, -1.25, side * 0.2, 0.62));
      }),
    ];
  });

/** Heart-shaped leaves, some of them on stems that hang down over the pot. */
const trailing: Make = ({ tint = green }) => {
  const leafAt = ([x, y, z]: Vec, turn: number, index: number) =>
    leafy(shadeOf(index, tint), [x, y, z], orbit(turn, 0.42, 0.16), 0.2);
  return [
    ...range(30).map((leaf) => {
      const out = Math.sqrt((leaf + 0.5) / 30);
      return leafAt(orbit(leaf * 2.4, 0.72 * out, -0.85 * (1 - out ** 2) - 0.12), leaf * 2.4, leaf);
    }),
    ...range(7).flatMap((vine) => {
      const turn = vine * 0.9 - 2.6,
        long = 0.75 + 0.5 * ((vine * 0.6) % 1);
      const way = (at: number) => orbit(turn, 0.86 + 0.16 * Math.sin(at * 3), -0.2 + long * at);
      return [
        pipe(
          { colour: scale(tint, 0.8) },
          [[0, -0.1, 0], ...range(5).map((at) => way(at / 4))],
          0.025,
        ),
        ...range(6).map((leaf) => leafAt(way(leaf / 5), turn + (leaf % 2 ? 0.8 : -0.8), leaf)),
      ];
    }),
  ];
};

/** What is grown for its leaves, or has leaves of its own below its flowers. */
export const growing = {
  vines: trailing,
  succulents: ({ tint = hex("#8ab890"), ...making }) =>
    rosette(36, 0.86, 0.27)({ ...making, tint }),
  swords: ({ tint }) =>
    range(12).map((leaf) => {
      const [x, , z] = orbit(leaf * 2.4, 0.13 * Math.sqrt(leaf), 0);
      const path: Vec[] = [
        [x, 0.1, z],
        [x * 1.3, -1.1, z * 1.3],
        [x * 1.7, -2.3 + leaf * 0.08, z * 1.7],
      ];
      const broad = (at: number) => 0.17 * (1 - at ** 4) + 0.01;
      const striped = { colour: shadeOf(leaf, tint), soft: 0.4, gloss: 0.3 };
      return pipe(striped, path, broad, { flat: 0.2, rows: 24, front: orbit(leaf * 0.7, 1, 0) });
    }),
  grasses: ({ tint }) => blades(34, 1.15, 0.07, 1.5, tint),
  /** Full of small fruit. */
  kumquats: ({ tint = hex("#f08a1c") }) => [
    ...range(70).map((leaf) => {
      const [x, y, z] = orbit(leaf * 2.4, Math.sin((leaf / 70) * Math.PI) ** 0.7, -0.6 - leaf / 42);
      return leafy(shadeOf(leaf), [x * 0.6, y, z * 0.6], [x * 0.45, -0.2, z * 0.45], 0.15);
    }),
    ...range(30).map((one) => {
      const at = orbit(
        one * 2.4 + 1,
        0.98 * Math.sin(((one + 1) / 32) * Math.PI) ** 0.6,
        -0.62 - one / 18,
      );
      return form(ball(at, [0.13, 0.14, 0.13], 0, 12), { colour: tint, gloss: 0.5, soft: 0.4 });
    }),
    pipe({ colour: hex("#6a4a24") }, vecs`0 0 0, 0 -1 0`, 0.07),
  ],
  clivias: ({ tint = hex("#f0702c") }) => [...blades(12, 1.15, 0.19, 1.5), ...umbel(tint)],
  orchids: ({ tint = hex("#c83c98") }) => [...blades(6, 0.5, 0.22, 1.05), ...sprays(tint)],
  daffodils: ({ tint = white }) => [
    ...blades(14, 1.7, 0.08, 0.6),
    ...range(7).flatMap((flower) => {
      const [x, , z] = orbit(flower * 2.4, 0.2 + 0.09 * flower, 0);
      const top: Vec = [x, -1.95 + 0.06 * flower, z];
      return [
        pipe({ colour: green }, [[0, 0, 0], top], 0.03, { rows: 4 }),
        ...placed(bloom("camellia", tint), setAt(top, flower, -0.9, x * 0.6, 0.6)),
      ];
    }),
  ],
} satisfies Record<string, Make>;

export const potPlants = {
  vines: potted(growing.vines),
  succulents: potted(growing.succulents),
  swords: potted(growing.swords),
  grasses: potted(growing.grasses),
  kumquats: potted(growing.kumquats),
  clivias: potted(growing.clivias),
  orchids: potted(growing.orchids),
  daffodils: potted(growing.daffodils),
};
