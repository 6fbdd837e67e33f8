/*
 * Makes dishes as lists of parts, with the floor at y = 0 and food rising into negative y. Skewer,
 * roast, ham and steak place their parts by hand, while dumpling and sushi shape a single piece
 * that onPlate repeats, and other dishes are described in words to cooked. The record at the end
 * gathers them by name. Of the makes written out here, only skewer draws random numbers.
 */
import { hex } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { boxes, fall, texture } from "../renderer/paint";
import { ball, box, form, mantle, type Part } from "../renderer/sculpt";
import { moved, orbit, type Place, placed, stretched, turned } from "../renderer/space";
import { cooked } from "./cooked";
import { dumplingSheet } from "./cuts";
import { hotpot } from "./hotpot";
import { leafy, type Make, painted, pipe, white } from "./making";
import { browned, morsel, onPlate, plate } from "./plates";

/** Boiled, and not fried. */
const dough = hex("#f0dfbc");

/**
 * The shape is one sheet shared by the dumplings, so what sets one apart is its place. On the
 * plate below, the turn grows by 0.3 with the index, from 1.2 for the first to 3 for the seventh,
 * at 0.8 of the size.
 */
export const dumpling = (place: Place): Part =>
  form(dumplingSheet, { colour: dough, soft: 0.9, gloss: 0.45 }, place);

/** Grilled on a stick, with chilli. */
export const skewer: Make = ({ random }) => [
  pipe({ colour: hex("#c89a5c") }, vecs`0 0 0, 0 -3 0`, 0.03, { rows: 3 }),
  ...range(6).map((bit) =>
    form(
      morsel([0.17, 0.17, 0.14], 0.45, 0, bit),
      { colour: hex(bit % 3 === 1 ? "#c8864c" : "#84401c"), texture: browned, gloss: 0.45 },
      moved(0, -2.75 + bit * 0.31),
    ),
  ),
  ...range(30).map(() => {
    // Flakes are strewn over the front alone: z stays at 0.13, close to the face of pieces that
    // are 0.14 deep to each side. The heights cover the pieces, whose middles go from -2.75 to
    // -1.2. Each flake draws two numbers, so another count of flakes changes what later draws from
    // the same random give.
    const at = [random.between(-0.1, 0.1), random.between(-2.85, -1.1), 0.13] as const;
    return form(ball(at, [0.018, 0.03, 0.012], 0, 6), { colour: hex("#d8300c") });
  }),
];

/** A bird on a plate, roasted brown. */
const roast: Make = () => {
  // The browning lives in this texture, and the material below keeps white as its colour. Body,
  // legs and wings share the one skin.
  const crisp = painted(
    128,
    white,
    (pen) => boxes(pen, fall(pen, 0, 1, "#8a3810", "#b8601c", "#d08a38"))`0 0 1 1`,
  );
  const skin = { colour: white, texture: crisp, gloss: 0.85, mirror: 0.12, soft: 0.4 };
  // A leg with its bone and a folded wing. The side changes z alone, so -1 and 1 give mirrored
  // halves. The leg thins from about 0.40 to 0.09; the 1.05 keeps the base of the power above zero
  // up to the end, as a negative base would give NaN there.
  const limb = (side: number) => [
    pipe(
      skin,
      vecs`0.35 -0.5 ${side * 0.6}, 0.9 -0.62 ${side * 0.62}, 1.4 -0.85 ${side * 0.42}`,
      (at) => 0.34 * (1.05 - at) ** 0.7 + 0.05,
      { rows: 24 },
    ),
    form(ball([1.44, -0.87, side * 0.4], [0.11, 0.09, 0.09]), { colour: hex("#f0e4cc") }),
    pipe(
      skin,
      vecs`-0.6 -0.75 ${side * 0.62}, -0.1 -0.5 ${side * 0.82}, -0.6 -0.4 ${side * 0.8}`,
      0.14,
      { rows: 20 },
    ),
  ];
  // The legs reach x = 1.4, for which the plate is stretched lengthwise. Nine leaves at steps of
  // 0.7 go round it once, since 9 * 0.7 is nearly a full turn.
  return [
    ...placed([plate], stretched(1.2, 1, 1)),
    form(ball([-0.05, -0.66, 0], [1, 0.54, 0.72], 0, 34), skin),
    ...[-1, 1].flatMap(limb),
    ...range(9).map((leaf) =>
      leafy(hex("#5c9a34"), orbit(leaf * 0.7, 1.05, -0.14), orbit(leaf * 0.7, 0.42, -0.06), 0.17),
    ),
  ];
};

/** Cured in one piece, lean where it was cut from its bone. */
const ham: Make = () => [
  ...placed([plate], stretched(1.3, 1, 1)),
  ...placed(
    [
      pipe(
        { colour: hex("#c8743c"), gloss: 0.6, soft: 0.7 },
        vecs`-1.1 -0.72 0, -0.4 -0.78 0, 0.6 -0.52 0, 1.5 -0.4 0`,
        (at) => 0.72 * (1 - at) ** 0.7 + 0.14,
        { rows: 40 },
      ),
      form(ball([-1.1, -0.72, 0], [0.07, 0.82, 0.82]), { colour: hex("#f0d8b8"), soft: 0.5 }),
      form(ball([-1.14, -0.72, 0], [0.07, 0.7, 0.7]), { colour: hex("#b8301c"), gloss: 0.5 }),
      form(ball([-1.2, -0.75, 0.1], [0.04, 0.14, 0.14]), { colour: hex("#f0e4cc") }),
      form(ball([1.55, -0.4, 0], [0.14, 0.12, 0.12]), { colour: hex("#f0e4cc") }),
    ],
    turned(0.7),
  ),
];

/** Rice with a slice of fish. */
const sushi = (index: number): Part[] => {
  // Odd and even pieces take turns in colour, so a plate of six has three of each.
  const striped = painted(64, index % 2 ? "#f87a44" : "#d8303a", (pen) => {
    for (const line of range(6)) boxes(pen, "rgba(255,225,205,0.75)")`${line / 6} 0 0.04 1`;
  });
  // The rice ends at -0.37 and the fish begins at -0.34, so they overlap by 0.03 and no gap shows.
  // The fish is longer and hangs over both ends.
  return [
    form(box([0, -0.2, 0], [0.36, 0.17, 0.2], 0.2), { colour: hex("#f8f4ea"), soft: 0.7 }),
    form(box([0, -0.4, 0], [0.43, 0.06, 0.23], 0.16), {
      colour: white,
      texture: striped,
      gloss: 0.7,
      soft: 0.6,
    }),
  ];
};

/** From the grill, with vegetables. */
const steak: Make = () => {
  const grilled = texture(128, [-1, -1], [2, 2], (pen) => {
    boxes(pen, "#7a3a1c")`-1 -1 2 2`;
    for (const line of range(7)) boxes(pen, "#3a1408")`${line * 0.3 - 1} -1 0.08 2`;
  });
  // A closed slab: the sine is 0 at both ends of down, which draws the surface together above and
  // below, and its low power keeps the edge blunt. The waves hold the outline between 0.75 and
  // 1.15, and the height goes from -0.56 to -0.16.
  const slab = mantle(20, 60, (around, down) => {
    const wide =
      (0.95 + 0.12 * Math.cos(around * 2) + 0.08 * Math.sin(around * 3)) *
      Math.sin(down * Math.PI) ** 0.4;
    return orbit(around, wide, -0.36 - 0.2 * Math.cos(down * Math.PI), wide * 0.72);
  });
  // Lays the grill marks on from straight above by replacing the texture places. Places come in
  // pairs and points in threes, so even entries take x and odd ones z: entry 4 reads point number
  // 6 and entry 5 number 8, both of the third corner. Dividing by 2.4 and adding 0.5 brings the
  // widest 1.15 to 0.98, inside the texture.
  const printed = {
    ...slab,
    places: slab.places.map(
      (_, at) => slab.points[at % 2 ? Math.floor(at / 2) * 3 + 2 : (at / 2) * 3]! / 2.4 + 0.5,
    ),
  };
  return [
    plate,
    form(printed, { colour: white, texture: grilled, gloss: 0.7, soft: 0.3 }),
    ...[0, 1, 2].map((one) =>
      form(ball([0.75 - one * 0.36, -0.3, 0.86 + one * 0.1], [0.17, 0.17, 0.17]), {
        colour: hex("#d8281c"),
        gloss: 0.8,
      }),
    ),
    ...range(9).map((one) =>
      form(
        ball(
          [-0.75 + (one % 3) * 0.16, -0.34 - 0.1 * (one % 2), 0.78 + Math.floor(one / 3) * 0.13],
          [0.13, 0.13, 0.13],
          0,
          10,
        ),
        { colour: hex("#4f8f2c"), fuzz: 0.4 },
      ),
    ),
  ];
};

/** The meals that are ordered most. */
export const meals = {
  "toy 🍚": cooked("cooked rice #e8e0d0"),
  "toy 🥟": onPlate(7, 0.82, (index) => [dumpling(turned(1.2 + index * 0.3, 0, 0, 0.8))]),
  "toy 🍢": skewer,
  "toy 🥩": steak,
  sushi: onPlate(6, 0.82, sushi),
  "toy 🍳": cooked("cooked plate #f4ead0 egg#fbf6ec"),
  hotpot,
  noodles: cooked("cooked noodles #a8501c leaf#5c9a34"),
  meat: cooked("cooked plate #5a1c08 cube#9a4420 cube#7a2c14 cube#b06a3c"),
  roast,
  ham,
} satisfies Record<string, Make>;
