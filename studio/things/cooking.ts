/*
 * Puts together scenes of cooking from two sources: short tuples that are built into parts, and
 * finished food that is moved, turned and scaled into place. The entries are makers, and those
 * made of several others hand the same making to each in turn. Its random numbers are thus drawn
 * in the order of the parts, and changing that order can change how the food falls. Up is negative
 * y, so the pan's floor is at -0.4 and its rim at -1.08.
 */
import { dots, vecs } from "../renderer/curves";
import { moved, placed, setAt } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { cooked } from "./cooked";
import { type Dish, dished } from "./dishes";
import { teacup, teapot } from "./food";
import { hotpot } from "./hotpot";
import type { Make } from "./making";
import { dumpling } from "./meals";

/** A wok on its flame. */
const pan: Make = built(
  ["steel", "box", 0, -0.16, 0, 1.3, 0.16, 0.85],
  ["light", "ring", -0.38, 0, 0.6, 0.12],
  ["iron", "round", 0, 0, 1.25, -1.05, 1.3, -1.08, 1.05, -0.6, 0.5, -0.4, 0, -0.4],
  ["wood", "pipe", 0.1, -1.25, -1, 0.1, -2, -1.25, 0.3],
);

/** Broth that boils: whatever is in it, leeks swim on top. */
const soup: Make = built(
  ["steel", "round", 0, 0, 1.15, -1.25, 1.2, -1.28, 1.1, 0, 0, 0],
  ["foam", "round", 0, 0, 0, -1.12, 1.13, -1.12],
  ["metal", "pipe", 0.08, -1.1, -0.9, 0, -1.5, -0.9, 0, -1.5, -0.6, 0, -1.1, -0.6, 0],
  ["metal", "pipe", 0.08, 1.1, -0.9, 0, 1.5, -0.9, 0, 1.5, -0.6, 0, 1.1, -0.6, 0],
  ...each(22, (bit) => {
    // The square root spreads the bits evenly over the area instead of crowding them in the
    // middle. The first lies 0.14 from the centre and the last 0.94, inside the broth's radius of
    // 1.13.
    const far = 0.95 * Math.sqrt((bit + 0.5) / 22);
    // Turning by 2.4 radians, close to the golden angle, keeps the bits from lining up in spokes.
    const [x, z] = [Math.sin(bit * 2.4) * far, Math.cos(bit * 2.4) * far];
    // Every fourth bit, beginning with the first, is a carrot: 6 of the 22. They reach from 1.11
    // to 1.19 high, so they just dip into broth that stands at 1.12.
    return [bit % 4 ? "leaf" : "carrot", "ball", x, -1.15, z, 0.1, 0.04, 0.08];
  }),
);

/** A pot with dishes around it. */
const banquet =
  (pot: Make, ...dishes: readonly Dish[]): Make =>
  (making) => [
    ...placed(pot(making), setAt([0, 0, -0.6], 0, 0, 0, 0.8)),
    ...dots`-2.3 -0.4, 2.3 -0.4, -1.1 0.8, 1.1 0.8, -3.2 0.85, 3.2 0.85`.flatMap(
      ([x, z], index) => {
        // Dishes repeat when there are fewer than the six places: with four, the last two places
        // get the first and second again. At least one is needed, as a remainder by 0 finds no
        // dish.
        const dish = dishes[index % dishes.length]!;
        return placed(dished(dish)(making), setAt([x, 0, z], 0, 0, 0, 0.72));
      },
    ),
  ];

/** Of tea, into a cup. */
const stream: Piece = ["brew", "pipe", 0.05, -0.75, -1.75, 0, -0.95, -1.5, 0, -1, -0.3, 0];

/** What people cook, on its board or its fire, together with the tool that is in it. */
export const cooking = {
  /** A knife on a board, in a cucumber between carrots. */
  cutting: built(
    ["wood", "box", 0, -0.08, 0, 1.5, 0.08, 0.85],
    ["leaf", "ball", -0.3, -0.4, 0, 0.26, 0.26, 0.95],
    ...each(4, (slice) => [
      "leaf",
      "ball",
      [0.25 + slice * 0.3, -0.22, 0.6 - 0.15 * (slice % 2)],
      [0.2, 0.05, 0.2],
    ]),
    ...each([-1.2, -0.8], (x) => ["carrot", "ball", x, -0.34, 0, 0.18, 0.18, 0.7]),
    ["steel", "box", 0.1, -0.75, 0.2, 0.72, 0.36, 0.03],
    ["wood", "pipe", 0.1, 0.8, -0.95, 0.2, 1.5, -1, 0.25],
  ),
  /** Dough and what rolls it out. */
  kneading: built(
    ["white", "box", 0, -0.04, 0, 1.7, 0.04, 0.9],
    ["foam", "ball", -0.1, -0.4, 0.1, 0.95, 0.42, 0.7],
    ["wood", "pipe", 0.17, 0.75, -0.25, 0.85, 1.75, -0.25, 0.3],
  ),
  // The wok dish brings no vessel of its own, so the pan supplies it. Raised by 0.7, its sauce
  // stands at 0.8, between the pan's floor and rim, where its radius of 1.1 still fits.
  wok: (making) => [
    ...pan(making),
    ...placed(
      cooked("cooked wok #b8742a slice#a8552c wedge#d8402c strip#4f8f2c")(making),
      moved(0, -0.7),
    ),
  ],
  // The yolks are centred at 1.08, the very top of the white, so their lower halves are sunk in it
  // and the upper halves stand out by 0.14.
  friedEgg: (making) => [
    ...pan(making),
    ...built(
      ["white", "ball", 0, -0.98, 0, 1.05, 0.1, 1],
      ["carrot", "ball", -0.4, -1.08, 0.3, 0.28, 0.14, 0.28],
      ["carrot", "ball", 0.4, -1.08, 0, 0.28, 0.14, 0.28],
    )(making),
  ],
  /** Dough swims in hot oil. */
  fryer: (making) => [
    ...pan(making),
    ...built(
      ["gold", "round", 0, 0, 0, -0.92, 1.17, -0.92],
      ...each(3, (row) =>
        each([-0.07, 0.07], (side) => {
          // Three rows of two strands each. The first pair lies at z -0.57 and -0.43; with a
          // radius of 0.13 the two run into each other and look like one twisted piece.
          const z = 0.5 * (row - 1) + side;
          // The oil stands at 0.92 and the middle of the dough at 0.97, so it floats with more
          // than half of it showing.
          return ["carrot", "pipe", 0.13, -0.7, -0.97, z, 0.7, -0.97, z + 0.08];
        }),
      ),
    )(making),
  ],
  soup,
  feast: banquet(
    soup,
    "cooked plate #6a2a0c belly#96482a",
    "cooked plate #ecdcae fish#b98a5a",
    "cooked plate #c8481c shrimp#e8703a",
    "cooked plate #ecdcae leaf#4f8f2c leaf#7ab04a",
    "cooked plate #ecdcae lump#f2cc5c wedge#d8361c",
    "cooked plate #c8842c chunk#b5672c",
  ),
  /** What is cooked in it lies around it. */
  hotpotFeast: banquet(
    hotpot,
    "slices #c8504a #e8a8a0 #b83a38",
    "sticks #5c9a34 #8fc050 #f4ecd0",
    "balls #f4ead6 #e8b890",
    "cubes #f6ecd8 #fbf3e4",
  ),
  /** Skewers over glowing coal. */
  grill: built(
    ["iron", "box", 0, -0.3, 0, 1.7, 0.3, 0.7],
    ["glow", "box", 0, -0.6, 0, 1.55, 0.03, 0.55],
    ...each(7, (skewer) => [
      ["wood", "pipe", 0.035, skewer * 0.44 - 1.32, -0.75, -0.7, skewer * 0.44 - 1.32, -0.68, 1.2],
      ...each(4, (bit) => [
        bit === 2 ? "leaf" : "clay",
        "ball",
        [skewer * 0.44 - 1.32, -0.8, bit * 0.32 - 0.5],
        [0.15, 0.12, 0.14],
      ]),
    ]),
  ),
  /** Tea that runs from its pot into a cup. */
  pouring: (making) => [
    ...placed(built(...teapot)(making), setAt([0.55, -1.75], 0, 0, -0.6, 0.85)),
    ...built(...teacup(-1, 0), stream)(making),
  ],
  /** On a floured board. */
  dumplings: (making) => [
    ...built(
      ["wood", "box", 0, -0.06, 0, 1.7, 0.06, 0.85],
      ["foam", "ball", 0, -0.15, 0.45, 0.36, 0.05, 0.36],
    )(making),
    ...vecs`-1.15 -0.1 0.3, -0.65 -0.1 -0.4, 0.1 -0.1 -0.5, 0.8 -0.1 -0.35, 1.1 -0.1 0.4`.map(
      (place, index) => dumpling(setAt(place, index - 2, 0, 0, 0.5)),
    ),
  ],
} satisfies Record<string, Make>;
