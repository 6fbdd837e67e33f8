import { hex, scale } from "../renderer/colour";
import { disc } from "../renderer/paint";
import { box, form, type Part, range, sheet } from "../renderer/sculpt";
import { gold, lacquer, type Make, painted, white } from "./making";

/** What people make music, speeches and plans with. */
export const props = {
  piano({ main }) {
    const wood = lacquer(scale(main, 0.5));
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
    const board = sheet(
      6,
      30,
      (u, v) => [(u - 0.5) * 2.72, -1.16 + 0.12 * v, 0.42 + 0.62 * v],
      (_, u, v) => [u, v],
    );
    return [
      form(box([0, -1.3, -0.1], [1.55, 1.3, 0.42], 0.05), wood),
      form(box([0, -2.62, -0.08], [1.62, 0.06, 0.5], 0.08), wood),
      form(box([0, -0.98, 0.62], [1.5, 0.11, 0.5], 0.06), wood),
      { open: true, sheet: board, material: { colour: white, texture: keys, gloss: 0.4 } },
      ...[-1, 1].flatMap((side): Part[] => [
        form(box([side * 1.46, -1.14, 0.62], [0.1, 0.16, 0.52], 0.08), wood),
        form(box([side * 1.42, -0.45, 0.98], [0.09, 0.45, 0.09], 0.08), wood),
      ]),
      form(box([0, -1.78, 0.4], [0.62, 0.42, 0.02], 0.04), { colour: white, texture: staves }),
      ...[-0.16, 0, 0.16].map((x) => form(box([x, -0.1, 0.4], [0.05, 0.03, 0.12], 0.1), gold)),
    ];
  },

  /** Strings over a long board. */
  zither: () => [
    form(box([0, -0.2, 0], [3.2, 0.2, 0.6], 0.1), lacquer(hex("#5a2c1a"))),
    ...range(9).map((string) =>
      form(box([0, -0.44, string * 0.11 - 0.44], [3, 0.02, 0.015]), gold),
    ),
  ],
} satisfies Record<string, Make>;
