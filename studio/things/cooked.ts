import { type Colour, hex, mix, scale } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { ball, form, lathe, type Material, type Part, type Sheet, tube } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, stretched, turned, within } from "../renderer/space";
import { hollow, type Make, pipe, white } from "./making";
import { bowl, browned, morsel, plate, strewn } from "./plates";
import { waters } from "./waters";

/** A dish by what it is in, its sauce, and each thing in it: "cooked pot #6a2a0c chunk#b5672c cap#6a4426". */
export type Cooked = `cooked ${string}`;

export const isCooked = (name = ""): name is Cooked => name.startsWith("cooked ");

/** How something is cut. */
const cuts: Record<string, Sheet> = {
  chunk: morsel([0.36, 0.2, 0.27], 0.35, 0, 1),
  cube: morsel([0.27, 0.2, 0.24], 0.75, 0, 2),
  lump: morsel([0.42, 0.08, 0.32], 0.2, 0.3, 3),
  wedge: ball([0, 0, 0], [0.27, 0.13, 0.16], 0.3),
  slice: morsel([0.36, 0.035, 0.26], 0.3, 0.6, 4),
  strip: tube(vecs`-0.42 0 0, -0.1 -0.09 0.06, 0.2 -0.04 -0.05, 0.42 0 0.03`, 0.075, { sides: 8 }),
  leaf: tube(vecs`-0.42 0 0, 0 -0.12 0.05, 0.4 0 0`, (at) => 0.24 * Math.sin(at * 3) + 0.02, {
    flat: 0.2,
  }),
  shell: lathe(dots`0.1 -0.12, 0.28 -0.17, 0.36 -0.22, 0.4 -0.2, 0.3 -0.06, 0.12 0, 0 0`, 22),
  bean: ball([0, 0, 0], [0.1, 0.07, 0.07]),
  leek: ball([0, 0, 0], [0.055, 0.03, 0.055], 0, 10),
  cap: lathe(dots`0.05 0.12, 0.07 -0.02, 0.26 0, 0.24 -0.1, 0.12 -0.17, 0 -0.18`, 20),
  shrimp: tube(
    range(9).map((at) => orbit(at * 0.55, 0.24, 0)),
    (at) => 0.14 * (1 - 0.75 * at) * Math.min(1, 6 * at + 0.3),
    { sides: 12 },
  ),
};

const clay: Material = { colour: hex("#2a2320"), gloss: 0.35, soft: 0.3 };

const handles = [-1, 1].map((side) =>
  pipe(
    clay,
    vecs`${side * 1.46} -0.74 -0.3, ${side * 1.86} -0.8 0, ${side * 1.46} -0.74 0.3`,
    0.09,
  ),
);
const pot = lathe(dots`1.36 -0.88, 1.5 -0.94, 1.54 -0.86, 1.46 -0.4, 1.1 -0.05, 0.9 0, 0 0`);

/** What it is in, and how wide and high its sauce stands there. */
const vessels: Record<string, { parts: Part[]; wide: number; high: number }> = {
  plate: { parts: [plate], wide: 1.12, high: 0.13 },
  bowl: { parts: [bowl], wide: 1.2, high: 0.86 },
  soup: { parts: [bowl], wide: 1.22, high: 0.94 },
  pot: { parts: [hollow(pot, clay), ...handles], wide: 1.3, high: 0.7 },
};

/** So many pieces lie in a dish, and so many small ones on top. */
const [PIECES, BITS, SWIMMING] = [34, 20, 11];

/** A dish as its name tells it. */
export const cooked =
  (name: Cooked): Make =>
  ({ random }) => {
    const [, vessel = "", sauce = "", ...inside] = name.split(" ");
    const { parts, wide, high } = vessels[vessel]!;
    const broth = hex(sauce);
    const foods = inside
      .map((one) => one.split("#"))
      .map(([cut = "", code]) => ({ cut, colour: hex(`#${code}`) }));
    const whole = foods.find(({ cut }) => cut === "fish");
    const pieces = foods.filter(({ cut }) => cut !== "fish" && cut !== "bean");
    const beans = foods.filter(({ cut }) => cut === "bean");
    const isThin = pieces.every(({ cut }) => /strip|shrimp|leaf/.test(cut));
    // What is in a soup swims, and one sees the soup between.
    const isSoup = vessel === "soup" && !whole;
    const many = isSoup ? SWIMMING : PIECES;
    const spread = wide * (isSoup ? 0.64 : 0.94);
    const heap = isSoup ? 0.04 : whole ? 0.2 : vessel === "plate" ? 0.55 : 0.26;
    const lay = (count: number, of: typeof foods, up: number): Part[] =>
      strewn(random, of.length > 0 ? count : 0, [spread, -high - up, heap], (index) => {
        const { cut, colour } = of[index % of.length]!;
        const own = scale(mix(colour, broth, isSoup ? 0.4 : 0.16), random.between(0.72, 1.12));
        return [cuts[cut]!, { colour: own, texture: browned, gloss: 0.5, soft: 0.45 }];
      });
    return [
      ...(whole ? placed(parts, long) : parts),
      form(ball([0, -high, 0], [whole ? wide * 1.3 : wide, 0.05, wide]), {
        colour: broth,
        gloss: 0.9,
        mirror: 0.1,
      }),
      ...lay(whole ? 16 : isThin ? 2 * many : many, pieces, isSoup ? -0.09 : 0),
      ...(whole ? wholeFish(mix(whole.colour, broth, 0.2), high, wide, random) : []),
      ...lay(BITS, beans, isSoup ? 0 : 0.12),
      ...lay(
        whole ? 0 : isSoup ? 45 : 14,
        [{ cut: isSoup ? "leek" : "bean", colour: hex("#4f9a2c") }],
        isSoup ? 0 : 0.16,
      ),
    ];
  };

/** What a whole fish is in. */
const long = stretched(1.32, 1, 1);

/** It lies on its side, with leeks on top. */
function wholeFish(
  colour: Colour,
  high: number,
  wide: number,
  random: Parameters<Make>[0]["random"],
): Part[] {
  const body = waters["beast 🐟"]({ main: white, accent: white, random, tint: colour });
  const lying = within(
    moved(0.05, -high - 0.3),
    within(turned(0, -Math.PI / 2, 0, wide * 1.2), moved(0, 1.3)),
  );
  const leek: Material = { colour: hex("#5c9a34"), gloss: 0.3 };
  const shreds = range(26).map(() =>
    form(
      cuts.strip!,
      leek,
      setAt(
        [random.between(-0.6, 0.6), -high - 0.62, random.between(-0.22, 0.22)],
        random.next() * 6,
        0,
        0,
        0.6,
      ),
    ),
  );
  return [...placed(body, lying), ...shreds];
}
