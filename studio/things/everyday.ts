/*
 * Makes small household things, each as a function that takes a making with its colours and
 * returns the parts to draw. Simple shapes are written as rows for `built`, many of them right in
 * the record at the end, while those that need a loop or a formula have their own function above
 * it. Heights grow downwards: 0 is the ground, and what stands higher has a more negative y. The
 * horn and the feathers are made once when the module loads and are shared by all calls, so
 * nothing may change them in place.
 */
import { hex, mix } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { createRandom } from "../renderer/random";
import { ball, form, lathe, type Part, sheet, tube } from "../renderer/sculpt";
import { orbit, placed, setAt } from "../renderer/space";
import { around, built, each } from "./built";
import { hollow, leafy, type Make, white } from "./making";
import { plate } from "./plates";

/** Its scales lie over each other, from its tip down. */
const pinecone: Make = ({ tint = hex("#8a5c34") }) =>
  range(84).map((index): Part => {
    // The angle under the sine runs from 0.45 to just below 2.95 and so stays under pi; a negative
    // sine to the power of 0.8 would be NaN. The cone reaches 0.42 from its axis at the foot, 0.82
    // a little below the middle and 0.24 at the tip.
    const up = index / 84,
      wide = 0.82 * Math.sin(0.45 + up * 2.5) ** 0.8;
    // 2.4 radians is close to the golden angle, so no scale lies straight above those just below
    // it.
    const [x, y, z] = orbit(index * 2.4, wide, -0.2 - up * 2.2);
    const colour = mix(tint, white, 0.1 * (index % 3));
    return form(
      ball([0, 0, 0], [0.27, 0.09, 0.27], 0, 10),
      { colour, soft: 0.2 },
      setAt([x, y, z], 0, -0.5 * z, 0.5 * x),
    );
  });

const grip = built(
  ["white", "ball", -0.95, -1.42, 0, 0.42, 0.42, 0.42, 0.2],
  ["steel", "pipe", 0.13, -0.85, -1.15, 0, -0.9, -0.55, 0, -0.85, 0, 0],
  ["white", "pipe", 0.07, -1.1, -1.7, 0, -0.9, -2.1, 0, -0.1, -2.25, 0, 0.1, -1.95, 0],
);

/** Wide at its mouth, and hollow. */
const horn = lathe(
  dots`0.38 0, 0.46 0.5, 0.68 1.15, 1.1 1.8, 1.2 1.86, 1.12 1.9, 0.7 1.3, 0.2 0.9`,
  48,
);
const megaphone: Make = ({ tint = hex("#d8281c") }) => [
  ...placed(
    [form(horn, { colour: tint, gloss: 0.5, mirror: 0.2 })],
    setAt([-0.7, -1.45], 0, 0, -1.72),
  ),
  ...grip({ main: white, accent: tint, random: createRandom(1) }),
];

/** With pieces of chocolate, on their plate. */
const cookies: Make = ({ tint = hex("#d8a05c") }) => [
  plate,
  ...range(6).flatMap((index): Part[] => {
    const at = index < 5 ? orbit(index * 1.257, 0.72, -0.24) : ([0, -0.42, 0.1] as const);
    const cookie = [
      form(ball([0, 0, 0], [0.52, 0.11, 0.52], 0.15, 24), { colour: tint, fuzz: 0.2 }),
      ...range(7).map((chip) => {
        // The root spreads the chips evenly: the first lies 0.04 from the middle, the seventh 0.14
        // * 2.45 + 0.04 = 0.38, still within the cookie's 0.52.
        const [x, , z] = orbit(chip * 2.4, 0.14 * Math.sqrt(chip) + 0.04, 0);
        return form(ball([x, -0.1, z], [0.07, 0.05, 0.07], 0, 8), {
          colour: hex("#3c2014"),
          gloss: 0.4,
        });
      }),
    ];
    // All six have their chips in the same places; a turn of `index` radians hides that.
    return placed(cookie, setAt(at, index, 0.16, 0.08));
  }),
];

const disk = built(
  ["steel", "turned", 0, -0.14, 0.5, -0.14, 0.52, -0.07, 0.5, 0, 0, 0],
  ["scarlet", "turned", 0, -0.34, 0.24, -0.32, 0.3, -0.14],
);
/**
 * Eleven steps of 0.57 go once around. The last feather gets colour 10 % 4 = 2 and its neighbour,
 * the first, colour 0, so no two of the same colour meet.
 */
const feathers = range(11).map((feather) => {
  const colour = hex(["#d8281c", "#f0b428", "#3f9a4a", "#3a6ac0"][feather % 4]!);
  return leafy(colour, [0, -0.28, 0], orbit(feather * 0.57, 0.85, -2), 0.24);
});

/** Long loaves beside each other, cut before they were baked. */
const baguettes: Make = ({ tint = hex("#c8842f") }) =>
  [-0.62, 0, 0.62].flatMap((z, loaf) => {
    const crust = tube(
      vecs`-1.9 -0.34 0, 0 -0.38 0, 1.9 -0.34 0`,
      (at) => 0.38 * rounded(at, 0.2) * rounded(1 - at, 0.2),
      { rows: 40, sides: 24 },
    );
    const cuts = range(5).map((cut) =>
      form(
        ball([0, 0, 0], [0.4, 0.06, 0.1], 0),
        { colour: hex("#ecc680"), fuzz: 0.2 },
        setAt([cut * 0.66 - 1.32, -0.68, 0.08], 0.55, 0.2),
      ),
    );
    const bread = [
      form(crust, { colour: mix(tint, white, loaf * 0.05), soft: 0.3, gloss: 0.15 }),
      ...cuts,
    ];
    return placed(bread, setAt([loaf * 0.12, 0, z], 0.06 * (loaf - 1)));
  });

/** A ribbed fan, leaning back. */
const seashell: Make = ({ tint = hex("#f2b8a0") }) => {
  const fan = sheet(26, 120, (u, v) => {
    // The fan opens over 2.5 radians, and the cosine over 22.5, which gives seven ridges; the 120
    // columns keep them round.
    const turn = (u - 0.5) * 2.5,
      rib = Math.abs(Math.cos(turn * 9));
    const far = 1.9 * v * (1 - 0.04 * rib);
    // `rib * v` lets the ridges grow from nothing at the hinge, where v is 0 and all columns meet
    // in one point. The ball below covers that point.
    return [
      far * Math.sin(turn),
      -0.15 - far * Math.cos(turn),
      0.55 * Math.sin(v * 3) + 0.09 * rib * v,
    ];
  });
  return [
    hollow(fan, { colour: tint, gloss: 0.4, soft: 0.5 }),
    form(ball([0, -0.2, 0.05], [0.46, 0.2, 0.18], 0.2), { colour: mix(tint, white, 0.3) }),
  ];
};

/** Small things that everybody has at home. */
export const everyday = {
  pinecone,
  seashell,
  "toy 🍪": cookies,
  "toy 🥖": baguettes,
  popsicle: built(
    ["bright", "box", 0, -1.85, 0, 0.62, 1.05, 0.24, 0.2],
    ...each([-0.24, 0.24], (x) => ["pastel", "box", x, -1.9, 0.2, 0.07, 0.72, 0.06, 0.3]),
    ["sand", "box", 0, -0.5, 0, 0.13, 0.5, 0.06, 0.2],
  ),
  toothpaste: built(
    ["white", "ball", 0, -1.7, 0, 0.6, 1.25, 0.34, 0.35],
    ["lens", "box", 0, -1.7, 0.28, 0.4, 0.62, 0.06, 0.1],
    ["steel", "box", 0, -2.85, 0, 0.62, 0.12, 0.05, 0.05],
    ["lens", "turned", 0, -0.62, 0.2, -0.62, 0.26, 0, 0, 0],
  ),
  /** Of silk, in its frame. */
  roundFan: built(
    ["pearl", "disc", 0, -2.05, 0, 0.95],
    ["wood", "ring", -2.05, 0, 0.93, 0.09],
    ["wood", "pipe", 0.06, 0, -2.95, 0.03, 0, 0, 0.03],
    ...around(5, [0.3, -2.2, 0.04], 0.17, (at) => ["hood", "ball", at, [0.12, 0.12, 0.02], 0]),
    ["gold", "ball", 0.3, -2.2, 0.06, 0.07, 0.07, 0.02, 0],
    ["leaf", "pipe", 0.025, 0.25, -2.1, 0.04, -0.1, -1.8, 0.04, -0.45, -1.75, 0.04],
    ["scarlet", "pipe", 0.05, 0, 0, 0.03, 0.05, 0.6, 0.03],
  ),
  /** To be kicked. */
  featherBall: (making) => [...disk(making), ...feathers],
  /** To be heard by all. */
  "toy 📢": megaphone,
  /** For sweets and dried fruit, which lie before it. */
  pouch: built(
    ["linen", "box", 0, -1.45, 0, 1.15, 1.4, 0.3, 0.24],
    ["linen", "box", 0, -2.84, 0, 0.92, 0.12, 0.05, 0.02],
    ["scarlet", "box", 0, -1.75, 0.31, 0.62, 0.5, 0.02, 0.01],
    ["white", "ball", 0, -1.75, 0.33, 0.34, 0.34, 0.03],
  ),
} satisfies Record<string, Make>;
