import { css, hex, mix } from "../renderer/colour";
import { boxes } from "../renderer/paint";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  moved,
  type Part,
  placed,
  range,
  setAt,
  sheet,
  stretched,
  tube,
  type Vec,
  within,
} from "../renderer/sculpt";
import { gold, lacquer, type Make, type Making, metal, painted, white } from "./making";
import { shapeToy } from "./toys";

/** Lies open on its back. */
function openBook({ main }: Pick<Making, "main">): Part[] {
  const lines = painted(256, "#fbf4e2", (pen) => {
    pen.fillStyle = "rgba(70, 60, 60, 0.6)";
    for (const line of range(11)) pen.fillRect(0.14, 0.14 + line * 0.07, 0.72, 0.014);
  });
  const page = (side: number) =>
    sheet(14, 20, (u, v) => [
      side * 1.15 * u,
      -0.1 - 0.2 * Math.sin(u * 2.6) ** 0.8,
      (v - 0.5) * 1.55,
    ]);
  return [
    form(box([0, -0.05, 0], [1.22, 0.05, 0.84], 0.04), lacquer(main)),
    form(box([0, -0.13, 0], [1.12, 0.06, 0.76], 0.04), { colour: hex("#efe4cc") }),
    ...[-1, 1].map((side) => ({
      ...form(page(side), { colour: white, texture: lines, soft: 0.3 }),
      open: true,
    })),
  ];
}

/** What designers show: for the desk, and to take home from a journey. */
export const crafts = {
  /** A lamp that bends over an open book. */
  lamp({ main }) {
    const shade = setAt([0.42, -2.2, 0.1], 0, 0.4, 0.42);
    const body = { ...metal, colour: mix(main, metal.colour, 0.6) };
    const elbow: Vec = [-1.3, -1.5, -0.4],
      head: Vec = [0.3, -2.5, 0.05];
    const arms = [[[-1.15, -0.1, -0.45], elbow] as const, [elbow, head] as const];
    return [
      form(lathe(dots`0 -0.14, 0.5 -0.14, 0.58 -0.1, 0.6 0, 0 0`), body, moved(-1.15, 0, -0.45)),
      ...arms.map((arm) => form(tube(arm, 0.055), body)),
      ...[elbow, head].map((joint) => form(ball(joint, [0.11, 0.11, 0.11]), gold)),
      { ...form(lathe(dots`0 -0.34, 0.18 -0.33, 0.26 -0.22, 0.62 0.2`), body, shade), open: true },
      form(ball([0, 0.06, 0], [0.3, 0.2, 0.3]), { colour: hex("#ffe2a0"), glow: 1 }, shade),
      ...placed(openBook({ main }), setAt([0.35, -0.02, 0.5], 0.2)),
    ];
  },

  book: openBook,

  /** Open, its screen towards whoever works on it. */
  laptop({ main, accent }) {
    const shell = { colour: hex("#c9ccd3"), gloss: 0.5, mirror: 0.2 };
    const windows = painted(256, css(mix(main, white, 0.7)), (pen) => {
      boxes(pen, css(accent))`0.06 0.1 0.3 0.8`;
      pen.fillStyle = "rgba(40, 44, 60, 0.6)";
      for (const line of range(7))
        pen.fillRect(0.44, 0.14 + line * 0.11, 0.48 - (line % 3) * 0.1, 0.045);
    });
    const keys = painted(256, "#9fa3ad", (pen) => {
      pen.fillStyle = "#2c2f38";
      for (const key of range(48))
        pen.fillRect(0.06 + (key % 12) * 0.075, 0.08 + Math.floor(key / 12) * 0.13, 0.06, 0.1);
    });
    const board = sheet(6, 10, (u, v) => [(u - 0.5) * 2.5, -0.115, (v - 0.5) * 1.6]);
    const lid = setAt([0, -0.1, -0.84], 0, 0.22);
    return [
      form(box([0, -0.055, 0], [1.32, 0.055, 0.88], 0.04), shell),
      { ...form(board, { colour: white, texture: keys }), open: true },
      form(box([0, -0.85, 0], [1.32, 0.85, 0.04], 0.03), shell, lid),
      form(
        box([0, -0.85, 0.05], [1.24, 0.77, 0.01], 0.02),
        { colour: white, texture: windows, glow: 0.35 },
        lid,
      ),
    ];
  },

  /** A fridge magnet: a pagoda in enamel, flat, before a gilded plate. */
  magnet: () => [
    ...placed(
      shapeToy("toy 🏯", gold.colour),
      within(moved(0, 0.06, -0.2), stretched(1.06, 1.06, 0.3)),
    ),
    ...placed(shapeToy("toy 🏯"), stretched(1, 1, 0.3)),
  ],
} satisfies Record<string, Make>;
