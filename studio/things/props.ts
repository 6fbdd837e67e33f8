import { hex } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { disc } from "../renderer/paint";
import { box, form, sheet } from "../renderer/sculpt";
import { write } from "../renderer/shapes";
import { moved } from "../renderer/space";
import { built, each } from "./built";
import { gold, hollow, type Make, painted, pipe, white } from "./making";

const cabinet = built(
  ["iron", "box", 0, -1.3, -0.1, 1.55, 1.3, 0.42],
  ["iron", "box", 0, -2.62, -0.08, 1.62, 0.06, 0.5, 0.08],
  ["iron", "box", 0, -0.98, 0.62, 1.5, 0.11, 0.5, 0.06],
  ...each([-1, 1], (side) => [
    ["iron", "box", side * 1.46, -1.14, 0.62, 0.1, 0.16, 0.52, 0.08],
    ["iron", "box", side * 1.42, -0.45, 0.98, 0.09, 0.45, 0.09, 0.08],
  ]),
  ...each([-0.16, 0, 0.16], (x) => ["gold", "box", x, -0.1, 0.4, 0.05, 0.03, 0.12, 0.1]),
);

/** What people make music, speeches and plans with. */
export const props = {
  /** A basket for balls, on its pole. */
  hoop: built(
    ["steel", "pipe", 0.13, 0, 0, -1.3, 0, -5.8, -1.3, 0, -6.9, -0.4],
    ["white", "box", 0, -7.2, -0.2, 1.5, 1, 0.06],
    ["scarlet", "box", 0, -7, -0.13, 0.5, 0.4, 0.01],
    ["white", "box", 0, -7, -0.12, 0.42, 0.32, 0.01],
    ["scarlet", "round", 0, 0.5, 0.52, -6.56, 0.62, -6.5, 0.52, -6.44, 0.52, -6.56],
    ...each(12, (cord) => {
      const [x, z] = [Math.sin(cord * 0.5236), Math.cos(cord * 0.5236)];
      const foot = [x * 0.34, -5.6, 0.5 + z * 0.34];
      return ["foam", "pipe", 0.025, [x * 0.56, -6.5, 0.5 + z * 0.56], foot];
    }),
  ),

  piano(making) {
    const keys = painted(512, "#f6f2ea", (pen) => {
      pen.fillStyle = "#15131a";
      for (const key of range(21)) {
        pen.fillRect(key / 21 - 0.0015, 0, 0.003, 1);
        if (key % 7 !== 2 && key % 7 !== 6) pen.fillRect((key + 0.68) / 21, 0, 0.62 / 21, 0.62);
      }
    });
    const staves = painted(200, "#fbf7ee", (pen) => {
      pen.fillStyle = "#3a3238";
      for (const line of range(20))
        pen.fillRect(0.08, 0.12 + Math.floor(line / 5) * 0.21 + (line % 5) * 0.022, 0.84, 0.004);
      for (const note of range(24))
        disc(pen, 0.12 + (note % 6) * 0.15, 0.14 + Math.floor(note / 6) * 0.21, 0.017);
    });
    const board = sheet(6, 30, (u, v) => [(u - 0.5) * 2.72, -1.16 + 0.12 * v, 0.42 + 0.62 * v]);
    return [
      ...cabinet(making),
      hollow(board, { colour: white, texture: keys, gloss: 0.4 }),
      form(box([0, -1.78, 0.4], [0.62, 0.42, 0.02], 0.04), { colour: white, texture: staves }),
    ];
  },

  /** Of paper, with a flame that lifts it. */
  skyLantern: built(
    ["wood", "pipe", 0.05, 0, 0, 0, 0, -1, 0],
    ["gold", "pipe", 0.03, -0.6, -0.95, 0, 0.6, -0.95, 0],
    ["glow", "ball", 0, -1.15, 0, 0.16, 0.22, 0.16],
    ["paper", "turned", 0, -3.5, 0.5, -3.46, 0.86, -3.1, 0.94, -2.7, 0.62, -0.95],
  ),

  /** Strings over a long board. */
  zither: built(
    ["iron", "box", 0, -0.2, 0, 3.2, 0.2, 0.6, 0.1],
    ...each(9, (string) => ["gold", "box", 0, -0.44, string * 0.11 - 0.44, 3, 0.02, 0.015]),
  ),

  /** Loud, at weddings and feasts. */
  suona: built(
    ["gold", "turned", 0.12, -1.1, 0.2, -0.8, 0.42, -0.35, 0.8, 0, 0.74, 0],
    ["bark", "turned", 0.1, -2.5, 0.15, -1.7, 0.2, -1],
    ["gold", "pipe", 0.04, 0, -2.95, 0, 0, -2.45, 0],
    ["gold", "turned", 0, -2.62, 0.2, -2.6, 0, -2.56],
    ...each(6, (hole) => ["tyre", "ball", 0, -2.25 + hole * 0.2, 0.14, 0.05, 0.05, 0.05]),
    ["scarlet", "pipe", 0.05, 0.1, -1.1, 0.1, 0.35, -0.7, 0.3, 0.32, -0.1, 0.3],
  ),
  /** Two strings, and the bow between them. */
  erhu: built(
    ["bark", "wheel", 0, -0.42, 0, 0.42, 0.42, 0.5],
    ["sand", "disc", 0, -0.42, 0.52, 0.36],
    ["bark", "pipe", 0.06, 0, -0.4, 0, 0, -2.95, 0, 0.06, -3.1, -0.2],
    ["bark", "pipe", 0.06, 0, -2.55, 0, 0, -2.6, 0.5],
    ["bark", "pipe", 0.06, 0, -2.25, 0, 0, -2.3, 0.5],
    ["metal", "pipe", 0.012, -0.03, -0.6, 0.4, -0.02, -2.55, 0.12],
    ["metal", "pipe", 0.012, 0.05, -0.6, 0.4, 0.04, -2.25, 0.12],
    ["bamboo", "pipe", 0.035, -1.3, -0.82, 0.35, 0, -1.1, 0.35, 1.35, -0.86, 0.35],
    ["white", "pipe", 0.02, -1.3, -0.82, 0.35, 1.35, -0.86, 0.35],
  ),

  /** Red, with five stars. */
  flag() {
    const stars = vecs`0.17 0.17 0.27, 0.34 0.07 0.09, 0.4 0.13 0.09, 0.4 0.22 0.09, 0.34 0.28 0.09`;
    const texture = painted(512, "#de2910", (pen) => {
      pen.scale(1, 1.5);
      for (const [x, y, size] of stars)
        write({ pen }, "★", x, y, { size, weight: 400, colour: "#ffde00", align: "center" });
    });
    return [
      pipe(gold, vecs`0 0 0, 0 -3 0`, 0.045),
      form(box([1.02, -2.3, 0], [1, 0.66, 0.02], 0.01), { colour: white, texture, glow: 0.2 }),
    ];
  },

  /** Lines for the New Year on red paper, and a wish for luck between them. */
  couplets({ tint = hex("#c8201c") }) {
    const paper = (text: string, wide: number, tall: number) =>
      painted(512, tint, (pen) => {
        pen.scale(1 / wide, 1 / tall);
        const long = tall / text.length,
          size = Math.min(wide, long) * 0.78;
        const type = { size, face: "brush", colour: "#f4c95a", align: "center" } as const;
        for (const [index, sign] of [...text].entries())
          write({ pen }, sign, wide / 2, long * (index + 0.52), type);
      });
    const strip = (text: string, x: number, tall: number, wide: number) =>
      form(
        box([0, 0, 0], [wide, tall, 0.03], 0.01),
        { colour: white, texture: paper(text, wide, tall), glow: 0.15 },
        moved(x, -1.5),
      );
    return [
      strip("春满人间福满门", -1.15, 1.5, 0.26),
      strip("喜盈四海财盈户", 1.15, 1.5, 0.26),
      strip("福", 0, 0.56, 0.56),
    ];
  },
} satisfies Record<string, Make>;
