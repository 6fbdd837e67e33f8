import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { curve, range, rounded, vecs } from "../renderer/curves";
import { oval } from "../renderer/paint";
import { ball, form, type Material, type Part, tube } from "../renderer/sculpt";
import { add, type Vec } from "../renderer/space";
import { bead, type Make, painted, pipe, white } from "./making";

interface Bird {
  coat: string;
  /** Of neck and head, and of what is below, where they have another colour. */
  hood?: string;
  belly?: string;
  /** From the root of its tail through its breast to the middle of its head. */
  path: readonly Vec[];
  /** How thick it is on that way. */
  girth: (at: number) => number;
  /** Of beak and feet. */
  horn: string;
  /** How long, high and broad half of its beak is. */
  beak: Vec;
  /** How many long feathers stand up at its end, how long, and in which colour. */
  tail: readonly [count: number, long: number, colour: string];
  /** Where it hangs down behind. */
  trails?: true;
  /** Of its shoulders and of its wings, where they differ from its back. */
  wings?: readonly [string, string];
  /** How high half of the red comb is. */
  comb?: number;
}

/** Feathers that lie over each other, from the head, at 1, to the tail. */
const plumage = (coat: Colour, hood: Colour, belly = coat): Material => ({
  colour: coat,
  texture: painted(512, coat, (pen) => {
    for (const row of range(26))
      for (const place of range(18)) {
        const [x, y] = [(place + (row % 2) / 2) / 18, 1 - row / 26];
        const own = y > 0.72 ? hood : x > 0.02 && x < 0.46 ? belly : coat;
        pen.fillStyle = css(scale(own, 0.78));
        oval(pen, x, y, 0.034, 0.042);
        pen.fillStyle = css(mix(own, white, 0.06 + 0.05 * Math.sin(place * 7 + row * 3)));
        oval(pen, x, y + 0.007, 0.033, 0.041);
      }
  }),
  soft: 0.4,
  fuzz: 0.3,
});

const feather = (path: readonly Vec[], wide: number, colour: Colour): Part => {
  const width = (at: number) => wide * (0.55 + 0.6 * at) * rounded(at, 0.4);
  return pipe({ colour, fuzz: 0.3, soft: 0.3 }, path, width, { flat: 0.3, rows: 22 });
};

/** Raised, as wide as it gets. */
const spread = (shoulder: Vec, side: number, colour: Colour): Part[] =>
  range(9).map((index) => {
    const back = index / 8;
    const tip: Vec = [-0.3 - 1.1 * back, -2 + 1.5 * back ** 1.5, side * (1.5 - 0.6 * back)];
    const middle: Vec = [-0.05 - 0.4 * back, -0.9 + 0.5 * back, side * (0.75 - 0.2 * back)];
    const path = [shoulder, add(shoulder, middle), add(shoulder, tip)];
    return feather(path, 0.24, scale(colour, index % 2 ? 0.9 : 1));
  });

/** Stands there, or flies, and looks to the right. */
const bird =
  (own: Bird): Make =>
  ({ tint, isAloft }) => {
    const { coat, hood = coat, belly: below = coat, path, girth, horn, beak, tail } = own;
    const { trails, wings, comb } = own;
    const feathers = tint ?? hex(coat);
    const skin = { colour: hex(horn), gloss: 0.35, soft: 0.3 };
    const red = { colour: hex("#d02a20"), soft: 0.5, gloss: 0.2 };
    const [root, back, belly] = path as [Vec, Vec, Vec, ...Vec[]];
    const [head, broad] = [girth(1), girth(0.4)];
    const onHead = (x: number, y: number, z = 0) => add(path.at(-1)!, [x, y, z]);
    const [count, long, colour] = tail;
    const body = tube(path, (at) => girth(at) * rounded(1 - at, 0.12), { rows: 64, sides: 40 });
    /** Its wing, in two layers. */
    const folded = (side: number) =>
      [0, 0.13].map((low, layer) =>
        feather(
          [
            add(belly, [0.42, low - 0.08, side * broad * 0.86]),
            add(belly, [-0.1, low + 0.04, side * broad * 1.02]),
            add(back, [-0.42, low - 0.32, side * broad * 0.62]),
          ],
          0.3,
          wings && !tint ? hex(wings[layer]!) : scale(feathers, low ? 0.82 : 0.92),
        ),
      );
    const foot = (side: number) => [
      pipe(skin, [add(belly, [0, 0.2, side * 0.2]), [belly[0], -0.06, side * 0.22]], 0.055),
      ...[-0.1, 0, 0.1].map((z) =>
        form(ball([belly[0] + 0.16, -0.05, side * 0.22 + z], [0.2, 0.045, 0.06]), skin),
      ),
    ];
    return [
      form(body, plumage(feathers, tint ?? hex(hood), tint ?? hex(below))),
      form(ball(onHead(0, 0), [head * 1.1, head, head], 0), {
        colour: tint ?? hex(hood),
        soft: 0.4,
      }),
      form(ball(onHead(head + beak[0] * 0.6, 0.05), beak, 0), skin),
      ...range(count).map((index) => {
        const way = index / (count - 1) - 0.5;
        const end = add(root, [
          -long * (0.75 + 0.5 * way),
          long * (0.75 * way + (trails ? 0.8 : -0.5)),
          way * 0.25,
        ]);
        const arch = add(root, [-long * 0.4, Math.min(0, end[1] - root[1]) - long * 0.16, 0]);
        return feather(
          [add(root, [0.22, 0.12, 0]), arch, end],
          0.15,
          tint ? scale(tint, 0.7) : hex(colour),
        );
      }),
      ...[-1, 1].flatMap((side): Part[] => [
        ...(isAloft
          ? spread(add(belly, [0.25, -0.25, side * broad * 0.6]), side, feathers)
          : [...folded(side), ...foot(side)]),
        // A dark head would hide dark eyes.
        form(ball(onHead(head * 0.39, -head * 0.25, side * head * 0.8), [0.08, 0.085, 0.04]), {
          colour: mix(tint ?? hex(hood), white, 0.4),
        }),
        form(ball(onHead(head * 0.4, -head * 0.25, side * head * 0.84), [0.055, 0.06, 0.04]), bead),
      ]),
      ...(comb
        ? [
            ...[0.13, 0.02, -0.09, -0.2].map((x) =>
              form(ball(onHead(x, -head - comb * 0.4), [0.085, comb, 0.05]), red),
            ),
            form(ball(onHead(head * 0.9, head + 0.06), [0.07, comb * 0.8, 0.09]), red),
          ]
        : []),
    ];
  };

const fowl = {
  path: vecs`-0.85 -1.45 0, -0.45 -1.12 0, 0.05 -1.02 0, 0.5 -1.25 0, 0.68 -1.7 0, 0.78 -2.12 0`,
  girth: curve`0 0.2, 0.22 0.5, 0.45 0.6, 0.62 0.46, 0.8 0.24, 1 0.2`,
  horn: "#e0a030",
  beak: [0.14, 0.07, 0.07],
} as const;

const waterfowl = { coat: "#f3efe6", horn: "#f08a1c" };

/** As round as its egg still was. */
const fledgling = {
  coat: "#f4d04c",
  path: vecs`-0.6 -0.8 0, -0.3 -0.72 0, 0.06 -0.78 0, 0.3 -1.06 0, 0.4 -1.4 0`,
  girth: curve`0 0.16, 0.3 0.48, 0.55 0.5, 0.76 0.4, 1 0.4`,
  tail: [2, 0.16, "#e8c040"],
} as const;

/** What sings in trees, with a round breast and a short neck. */
const songbird = {
  path: vecs`-0.9 -0.95 0, -0.4 -0.85 0, 0.15 -0.92 0, 0.5 -1.28 0, 0.62 -1.68 0`,
  girth: curve`0 0.14, 0.3 0.46, 0.55 0.55, 0.78 0.4, 1 0.37`,
  horn: "#3a3230",
  beak: [0.15, 0.06, 0.06],
} as const;

const eagle = bird({
  ...songbird,
  coat: "#6e4428",
  hood: "#f6f1e6",
  horn: "#e8a82c",
  beak: [0.2, 0.11, 0.08],
  tail: [6, 0.6, "#f2ece0"],
});

/** Birds of farms, ponds and gardens. */
// biome-ignore format: one of them a line
export const birds = {
  "beast 🐦": bird({ ...songbird, coat: "#a27448", hood: "#84502c", belly: "#e6d8c2",
    tail: [4, 0.5, "#6a4a30"] }),
  "beast 🐦‍⬛": bird({ ...songbird, coat: "#23242c", tail: [5, 0.65, "#17181e"] }),
  "beast magpie": bird({ ...songbird, coat: "#1c2434", belly: "#f4f2ec", tail: [3, 1.45, "#1c4a78"],
    wings: ["#f4f2ec", "#1c4a88"] }),
  "beast 🦜": bird({ path: vecs`-0.55 -0.4 0, -0.28 -0.62 0, 0.12 -0.82 0, 0.3 -1.32 0, 0.42 -1.77 0`,
    girth: curve`0 0.14, 0.3 0.4, 0.55 0.46, 0.78 0.4, 1 0.42`, coat: "#d02a1c", horn: "#e8dcc0",
    beak: [0.13, 0.17, 0.1], tail: [3, 0.8, "#2058b0"], trails: true,
    wings: ["#f0b428", "#2060b8"] }),
  "beast swallow": bird({ ...songbird, coat: "#1e2c50", belly: "#f6f0e6",
    tail: [2, 1.15, "#18223c"] }),
  "beast 🕊": bird({ ...songbird, coat: "#e9ebee", horn: "#d88a7a", tail: [5, 0.6, "#d6dade"] }),
  /** Its wings spread. */
  "beast 🦅": (making) => eagle({ ...making, isAloft: true }),
  "beast 🐔": bird({ ...fowl, coat: "#b5672e", tail: [5, 0.5, "#7a4020"], comb: 0.09 }),
  "beast 🐓": bird({ ...fowl, coat: "#b04a1e", hood: "#e09030", tail: [8, 0.95, "#1f4a44"],
    comb: 0.15 }),
  /** Chicks and ducklings, all down. */
  "beast young 🐔": bird({ ...fledgling, horn: "#e0882a", beak: [0.1, 0.06, 0.06] }),
  "beast young 🦆": bird({ ...fledgling, horn: "#f08a1c", beak: [0.19, 0.05, 0.12] }),
  "beast 🦆": bird({ ...waterfowl,
    path: vecs`-1 -1.05 0, -0.5 -0.75 0, 0.1 -0.68 0, 0.55 -0.9 0, 0.62 -1.35 0, 0.75 -1.72 0`,
    girth: curve`0 0.12, 0.25 0.46, 0.48 0.55, 0.64 0.38, 0.8 0.2, 1 0.27`,
    beak: [0.24, 0.06, 0.14], tail: [3, 0.28, "#e6dfd0"] }),
  "beast 🪿": bird({ ...waterfowl,
    path: vecs`-1.05 -1.15 0, -0.5 -0.9 0, 0.1 -0.82 0, 0.55 -1.1 0, 0.6 -1.75 0, 0.72 -2.35 0`,
    girth: curve`0 0.12, 0.22 0.5, 0.42 0.58, 0.58 0.36, 0.74 0.15, 1 0.21`,
    beak: [0.22, 0.09, 0.11], tail: [3, 0.3, "#e6dfd0"] }),
  "beast 🦢": bird({ ...waterfowl,
    path: vecs`-1.25 -0.95 0, -0.6 -0.72 0, 0.1 -0.66 0, 0.7 -0.85 0, 0.85 -1.4 0, 0.55 -1.95 0, 0.7 -2.45 0, 0.98 -2.42 0`,
    girth: curve`0 0.12, 0.2 0.5, 0.34 0.58, 0.46 0.36, 0.6 0.14, 0.9 0.13, 1 0.17`,
    beak: [0.22, 0.06, 0.08], tail: [3, 0.35, "#f0eee8"] }),
} satisfies Record<string, Make>;
