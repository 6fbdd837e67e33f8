import { bump, dots, range, vecs } from "../renderer/curves";
import { boxes, disc, texture } from "../renderer/paint";
import { ball, lathe, type Sheet, type Texture, tube } from "../renderer/sculpt";
import { orbit } from "../renderer/space";
import { browned, morsel } from "./plates";

/** How something is cut, and how it looks there. */
interface Cut {
  sheet: Sheet;
  texture?: Texture;
  /** So many lie there, where it isn't a heap of them. */
  few?: number;
}

const rough = (sheet: Sheet): Cut => ({ sheet, texture: browned });

/** The yolk of an egg, so wide, in its white. */
const yolk = (wide: number) =>
  texture(128, [-1, -1], [2, 2], (pen) => {
    disc(pen, 0.02, -0.06, wide + 0.03, "rgba(250,200,100,0.6)");
    disc(pen, 0.02, -0.06, wide, "#f0941a");
    disc(pen, -0.05, -0.13, wide * 0.35, "rgba(255,225,140,0.5)");
  });

/** Its lean parts between those that are fat. */
const streaky = texture(128, [0, 0], [1, 1], (pen) => {
  for (const band of range(7))
    boxes(pen, band % 2 ? "rgba(255,206,140,0.16)" : "rgba(50,10,0,0.22)")`0 ${band / 7} 1 0.11`;
});

/** Folded around its filling, its pleats on top. */
export const dumplingSheet = tube(
  vecs`-0.72 -0.2 0.2, -0.4 -0.3 0, 0 -0.33 -0.08, 0.4 -0.3 0, 0.72 -0.2 0.2`,
  (at, around) => {
    const hem = bump(around, 0.3) * (0.2 + 0.035 * Math.sin(at * 44));
    return Math.sin(at * Math.PI) ** 0.55 * (0.33 + hem) + 0.01;
  },
  { rows: 44, sides: 44, front: [0, -1, 0] },
);

const cuts = {
  chunk: rough(morsel([0.32, 0.2, 0.25], 0.3, 0, 1)),
  cube: rough(morsel([0.24, 0.19, 0.22], 0.6, 0, 2)),
  /** Pork with its fat. */
  belly: { sheet: morsel([0.25, 0.2, 0.22], 0.62, 0, 2), texture: streaky },
  lump: rough(morsel([0.32, 0.1, 0.25], 0.1, 0.35, 3)),
  wedge: rough(morsel([0.25, 0.12, 0.14], 0.2, 0.2, 6)),
  slice: rough(morsel([0.33, 0.035, 0.25], 0.3, 0.6, 4)),
  strip: rough(
    tube(vecs`-0.42 0 0, -0.1 -0.09 0.06, 0.2 -0.04 -0.05, 0.42 0 0.03`, 0.06, { sides: 8 }),
  ),
  leaf: rough(
    tube(vecs`-0.42 0 0, 0 -0.12 0.05, 0.4 0 0`, (at) => 0.22 * Math.sin(at * 3) + 0.02, {
      flat: 0.2,
    }),
  ),
  shell: rough(
    lathe(dots`0.1 -0.12, 0.28 -0.17, 0.36 -0.22, 0.4 -0.2, 0.3 -0.06, 0.12 0, 0 0`, 22),
  ),
  bean: rough(ball([0, 0, 0], [0.09, 0.06, 0.065])),
  grain: { sheet: ball([0, 0, 0], [0.09, 0.045, 0.05], 0, 8), few: 130 },
  leek: rough(ball([0, 0, 0], [0.055, 0.03, 0.055], 0, 10)),
  cap: rough(lathe(dots`0.05 0.12, 0.07 -0.02, 0.26 0, 0.24 -0.1, 0.12 -0.17, 0 -0.18`, 20)),
  /** In its shell, with its tail. */
  shrimp: {
    sheet: tube(
      range(9).map((at) => orbit(at * 0.5, 0.34, 0)),
      (at) =>
        0.2 *
          (1 - 0.72 * at) *
          Math.min(1, 5 * at + 0.35) *
          (1 + 0.1 * Math.abs(Math.sin(at * 22))) +
        0.16 * Math.max(0, at - 0.9) * 10,
      { rows: 40, sides: 14 },
    ),
    texture: browned,
    few: 15,
  },
  ball: { sheet: ball([0, 0, 0], [0.24, 0.22, 0.24]), few: 11 },
  dumpling: {
    sheet: { ...dumplingSheet, points: dumplingSheet.points.map((at) => at * 0.58) },
    few: 10,
  },
  /** Fried on one side. */
  egg: { sheet: morsel([0.56, 0.07, 0.5], 0, 0.1, 5), texture: yolk(0.26), few: 1 },
  /** Boiled, and cut in two. */
  half: { sheet: morsel([0.34, 0.16, 0.26], 0.06, 0, 0), texture: yolk(0.34), few: 2 },
  sausage: { sheet: morsel([0.95, 0.14, 0.14], 0.4, 0.06, 1), texture: browned, few: 1 },
} satisfies Record<string, Cut>;

const all = new Map<string, Cut>(Object.entries(cuts));
export const cutOf = (name: string): Cut => all.get(name) ?? cuts.chunk;
