/*
 * Makes vegetables, singly or as a mixed harvest. Most long ones come from gourd, which bends a
 * tube along x and shapes its skin from a few numbers; tuber and root call it and keep only the
 * body. Rounder or leafier kinds build their own surfaces or come from the helpers for greens.
 * Each maker falls back to its natural colour when it gets no tint, and harvest relies on that.
 * Negative y is up, and things rest on 0.
 */
import { hex, mix, scale } from "../renderer/colour";
import { curve, dots, range, rounded, vecs } from "../renderer/curves";
import { ball, form, lathe, mantle, tube } from "../renderer/sculpt";
import { loop, orbit, placed, setAt, type Vec } from "../renderer/space";
import { fruits } from "./fruits";
import { bundle, head } from "./greens";
import { glaze, leafy, type Make, type Making, pipe, white } from "./making";
import { browned, morsel } from "./plates";

const green = hex("#4f8f3a");

/**
 * Lengths are in scene units, while ribs and warts are shares of the girth, so the same numbers
 * suit thin and thick kinds alike.
 */
interface Gourd {
  colour: string;
  /** How thick it is from its stalk to its tip. */
  girth: (at: number) => number;
  long?: number;
  /** How far its middle hangs down. */
  bend?: number;
  /** Ribs around it, and how deep they and its warts are. */
  ribs?: number;
  deep?: number;
  warts?: number;
}

/** Lies on its side, its stalk to the left. */
const gourd =
  ({ colour, girth, long = 3.4, bend = 0.15, ribs = 0, deep = 0.06, warts = 0 }: Gourd): Make =>
  ({ tint = hex(colour) }) => {
    // The greatest of nine samples of the girth sets the height of the axis, so that the thickest
    // part comes to rest near y 0. The ends are then raised by the bend.
    const half = long / 2,
      thick = Math.max(...range(9).map((at) => girth(at / 8)));
    const path: Vec[] = vecs`${-half} ${-thick - bend} 0, ${-half * 0.4} ${-thick} 0, ${half * 0.4} ${-thick} 0, ${half} ${-thick - bend * 0.7} 0`;
    const skin = (at: number, around: number) => {
      // With no ribs the cosine is 1 all around and would swell the whole body by deep, 6 percent
      // by default. The last factor switches that off.
      const rib = deep * Math.cos(around * ribs) * (ribs > 0 ? 1 : 0);
      // The product of two sines is 0 along lines both around and along the body, and squaring it
      // leaves separate bumps between them. They only add to the girth, by warts at the most.
      const wart = warts * Math.abs(Math.sin(around * 5 + at * 9) * Math.sin(at * 60)) ** 2;
      return girth(at) * rounded(at, 0.14) * rounded(1 - at, 0.1) * (1 + rib + wart);
    };
    // The body must stay first and the stalk second, since tuber and root pick the body by its
    // position.
    return [
      pipe({ ...glaze(tint), mirror: 0.1, soft: 0.4 }, path, skin, { rows: 72, sides: 48 }),
      pipe({ colour: hex("#7a8a3c") }, [path[0]!, [-half - 0.4, -thick - bend - 0.2, 0]], 0.07),
    ];
  };

/** The same without a stalk, three of them. */
const tuber =
  (shape: Gourd): Make =>
  (making) => {
    // The shape is spread after the bend, so a kind could set a bend of its own.
    const [body] = gourd({ bend: 0.1, ...shape })(making);
    // The material is copied with less shine, as earth would leave it, and the one body then
    // serves all three places.
    const earthy = { ...body!, material: { ...body!.material, gloss: 0.15, mirror: 0 } };
    // Each row holds x, y, z and a turn. The third piece is raised by 0.72 to lie on the other
    // two, whatever their girth.
    return [
      [0, 0, 0.55, 0.1],
      [0.3, 0, -0.5, -0.15],
      [0.1, -0.72, 0.05, 0.05],
    ].flatMap(([x = 0, y = 0, z = 0, turn = 0]) => placed([earthy], setAt([x, y, z], turn)));
  };

/**
 * The index sets the lump's form, its turn and its shade, from 1 down to 0.82, so no two look the
 * same. The fourth lies on top of the first three.
 */
const potatoes =
  (colour: string): Make =>
  ({ tint = hex(colour) }) =>
    vecs`-0.75 -0.62 0.1, 0.72 -0.58 -0.1, 0.05 -0.5 0.85, 0.05 -1.35 0.1`.map((at, index) =>
      form(
        morsel([0.82, 0.6, 0.64], 0, 0, index),
        { colour: scale(tint, 1 - 0.06 * index), texture: browned, fuzz: 0.2, soft: 0.3 },
        setAt(at, index * 0.9),
      ),
    );

/** Its kernels show between the leaves. */
const corn: Make = (making) => {
  // The sines cut the cob into 14 columns and nearly 20 rows of kernels. The power of 0.5 makes
  // the kernels broad and the grooves narrow, and such fine relief needs the many rows and sides
  // given to the tube.
  const kernels = (at: number, around: number) =>
    0.52 *
    rounded(at, 0.4) *
    (1 + 0.09 * Math.abs(Math.sin(around * 7) * Math.sin(at * 62)) ** 0.5);
  const cob = tube(vecs`0 0 0, 0 -2.8 0`, kernels, { rows: 120, sides: 100 });
  return [
    form(cob, { colour: making.tint ?? hex("#f4c02c"), gloss: 0.5, soft: 0.4 }),
    ...range(6).map((husk) =>
      leafy(
        mix(green, white, 0.16),
        orbit(husk * 1.05, 0.2, 0.05),
        orbit(husk * 1.05 + 0.2, 0.62, -1.5),
        0.42,
      ),
    ),
  ];
};

/**
 * The middle number of each triple is a size, not a height: all three stand at y 0, and they lean
 * further the further they are from the middle.
 */
const mushrooms: Make = ({ tint = hex("#9a6a44") }) =>
  vecs`0 1 0, -0.95 0.68 0.35, 0.85 0.75 0.2`.flatMap(([x, size, z]) =>
    placed(
      [
        pipe(
          { colour: white, soft: 0.5 },
          vecs`0 0 0, 0 -1.5 0`,
          (at) => 0.3 - 0.06 * Math.sin(at * 3),
        ),
        form(lathe(dots`0 -2.2, 0.4 -2.14, 0.75 -1.95, 1 -1.6, 1.02 -1.42, 0.92 -1.36, 0.3 -1.5`), {
          colour: tint,
          soft: 0.4,
          gloss: 0.15,
        }),
      ],
      setAt([x, 0, z], 0, 0, x * 0.14, size),
    ),
  );

/** Grows down from its leaves, which lie to the left. */
const root =
  (colour: string, girth: (at: number) => number): Make =>
  (making) => [
    ...gourd({ colour, girth, long: 3, bend: 0 })(making).slice(0, 1),
    ...range(9).map((leaf) => {
      // Three lengths, a rising height and steps of 2.4 radians spread the leaves without a
      // visible pattern. They begin at x -1.4, just inside the body's left end at -1.5.
      const way = [
        -1.1 - 0.2 * (leaf % 3),
        -0.1 - 0.11 * leaf,
        0.5 * Math.sin(leaf * 2.4),
      ] as const;
      return leafy(mix(green, white, 0.06 * (leaf % 4)), [-1.4, -0.55, 0], way, 0.12);
    }),
  ];

const cauliflower: Make = ({ tint = hex("#f6f0dc") }) => [
  ...range(60).map((bud) => {
    // This falls from 1 at the top to about -0.08, so the buds cover the upper half and reach just
    // past the widest line. It never leaves -1 to 1, which the square root below needs.
    const up = 1 - (bud / 60) * 1.1;
    const at = orbit(bud * 2.4, 0.92 * Math.sqrt(1 - up ** 2), -0.95 - 0.7 * up);
    const size = 0.22 + 0.05 * (bud % 3);
    return form(ball(at, [size, size, size], 0, 10), { colour: tint, fuzz: 0.4, soft: 0.5 });
  }),
  ...range(9).map((leaf) =>
    leafy(mix(green, white, 0.1), orbit(leaf * 0.7, 0.4, 0), orbit(leaf * 0.7, 0.85, -1.25), 0.42),
  ),
];

/** Ribbed all around, its stalk on top. */
const pumpkin: Make = ({ tint = hex("#e8822a") }) => [
  form(
    mantle(36, 90, (around, down) => {
      const turn = down * Math.PI;
      // Ten grooves, each a tenth deep; the sixth power keeps them narrow and the ribs between
      // them broad.
      const rib = 1 - 0.1 * Math.abs(Math.cos(around * 5)) ** 6;
      // The height takes the groove too, so that the grooves also dent the top and the foot, not
      // only the sides.
      return orbit(around, 1.25 * Math.sin(turn) ** 0.8 * rib, -0.88 - 0.88 * Math.cos(turn) * rib);
    }),
    { colour: tint, gloss: 0.35, soft: 0.4 },
  ),
  pipe({ colour: hex("#6f7a34") }, vecs`0 -1.6 0, 0.05 -1.95 0, 0.3 -2.2 0`, 0.13),
  leafy(green, [0.1, -1.8, 0], [0.9, -0.1, 0.3], 0.35),
];

/** Two balls, one on the other. */
const calabash: Make = ({ tint = hex("#d8a048") }) => [
  form(
    mantle(60, 40, (around, down) => {
      // The pairs are how far down and how wide: 0.6 at 0.26 is the upper ball, 0.4 at 0.48 the
      // waist and 1.02 at 0.74 the lower ball. Both ends are 0 and so closed. The red cord's
      // radius of 0.46 is chosen to lie just outside the waist.
      const wide = curve`0 0, 0.04 0.16, 0.1 0.2, 0.26 0.6, 0.4 0.42, 0.48 0.4, 0.74 1.02, 0.94 0.6, 1 0`;
      return orbit(around, wide(down), -2.7 + 2.7 * down);
    }),
    glaze(tint),
  ),
  pipe({ colour: hex("#6f7a34") }, vecs`0 -2.62 0, 0.1 -2.95 0, 0.35 -3.05 0`, 0.07),
  pipe(
    { colour: hex("#c8201c"), fuzz: 0.4 },
    loop((turn) => orbit(turn, 0.46, -1.48)),
    0.07,
  ),
];

/** Vegetables as they were picked. */
const single = {
  "toy 🥒": gourd({
    colour: "#3f7f34",
    girth: curve`0 0.3, 0.2 0.42, 0.8 0.42, 1 0.28`,
    warts: 0.08,
  }),
  "toy 🍆": gourd({ colour: "#4a2460", girth: curve`0 0.3, 0.4 0.45, 0.8 0.62, 1 0.5`, bend: 0.5 }),
  loofah: gourd({
    colour: "#6a9a44",
    girth: curve`0 0.25, 0.5 0.36, 0.85 0.46, 1 0.3`,
    ribs: 9,
    bend: 0.3,
  }),
  bitterMelon: gourd({
    colour: "#86b850",
    girth: curve`0 0.2, 0.5 0.52, 1 0.14`,
    ribs: 6,
    warts: 0.2,
  }),
  waxGourd: gourd({ colour: "#5c8a5a", girth: curve`0 0.8, 0.5 0.95, 1 0.8`, bend: 0 }),
  okra: gourd({ colour: "#6fa044", girth: curve`0 0.36, 0.2 0.4, 1 0.08`, ribs: 5, deep: 0.12 }),
  "toy 🌶": gourd({
    colour: "#c41c12",
    girth: curve`0 0.3, 0.12 0.36, 0.6 0.24, 1 0.03`,
    bend: 0.5,
  }),
  "toy 🥕": root("#ec7a24", curve`0 0.5, 0.15 0.56, 0.7 0.32, 1 0.08`),
  radish: root("#f6f3ea", curve`0 0.6, 0.15 0.7, 0.75 0.6, 1 0.1`),
  "toy 🥬": head({ high: 2.5, wide: 0.72, open: 0.35, leaf: "#6fa83e", rib: "#f4f4e6" }),
  cabbage: head({ high: 1.7, wide: 1, open: 0.3, leaf: "#8fbc5c", rib: "#dfe8bc" }),
  lettuce: head({ high: 1.6, wide: 0.85, open: 0.8, leaf: "#86c440", rib: "#d4e8a0" }),
  greens: bundle("#3f8a34", "#dfe8c0", 0.27),
  herbs: bundle("#4f9a3a", "#8cba5a", 0.13),
  "toy 🍠": tuber({ colour: "#a0453a", girth: curve`0 0.1, 0.3 0.55, 0.7 0.5, 1 0.08`, long: 2.6 }),
  yam: tuber({ colour: "#b08a5c", girth: curve`0 0.2, 0.3 0.32, 1 0.3`, long: 3.6 }),
  shoots: tuber({ colour: "#a8814e", girth: curve`0 0.5, 0.3 0.46, 1 0.05`, long: 2.6, ribs: 8 }),
  lotusRoot: tuber({
    colour: "#e8d4b0",
    // As 9.4 is close to three half waves, the root swells three times, from 0.24 at a neck to
    // 0.58, and the power of 0.5 keeps the necks short.
    girth: (at) => 0.24 + 0.34 * Math.abs(Math.sin(at * 9.4)) ** 0.5,
    long: 3.8,
  }),
  "toy 🥜": tuber({
    colour: "#d8b070",
    girth: curve`0 0.34, 0.25 0.52, 0.5 0.4, 0.75 0.5, 1 0.3`,
    long: 1.9,
    ribs: 9,
    deep: 0.04,
  }),
  "toy 🥔": potatoes("#d8b074"),
  taro: potatoes("#8a6448"),
  "toy 🌽": corn,
  "toy 🍄": mushrooms,
  cauliflower,
  "toy 🥦": ({ tint = hex("#3c7a34"), ...making }) => cauliflower({ ...making, tint }),
  pumpkin,
  calabash,
} satisfies Record<string, Make>;

type Lying = readonly [make: Make, place: Vec, size: number, turn?: number];

/** Some of all kinds, beside each other. */
const harvest: Make = (making: Making) => {
  // One tint would paint the whole heap in a single colour. Set to undefined, it makes every maker
  // use its own default, while the rest of making is passed on.
  const own = { ...making, tint: undefined };
  const lying: readonly Lying[] = [
    [single["toy 🥬"], [-0.9, 0, -0.7], 0.8],
    [single["toy 🍆"], [0.85, 0, -0.75], 0.5, 0.4],
    [single.pumpkin, [0.5, 0, -1.5], 0.6],
    [single["toy 🥕"], [-0.5, 0, 0.75], 0.42, -0.3],
    [single["toy 🥒"], [0.95, 0, 0.85], 0.4, 0.3],
    [fruits["toy 🍅"], [0.25, 0, 0], 0.42],
    [fruits["toy 🍅"], [-0.3, 0, 0.15], 0.36, 2],
  ];
  // A turn may be left out and is then 0. Placing happens after making, so each vegetable is
  // scaled about its own origin on the ground.
  return lying.flatMap(([make, place, size, turn = 0]) =>
    placed(make(own), setAt(place, turn, 0, 0, size)),
  );
};

/**
 * The harvest is added here and not in single, because it takes its vegetables from there.
 */
export const vegetables = { ...single, harvest } satisfies Record<string, Make>;
