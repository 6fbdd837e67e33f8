import { hex, mix } from "../renderer/colour";
import { fall, texture } from "../renderer/paint";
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
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { glaze, gold, lacquer, type Make, metal, white } from "./making";

/** One side of an open book, its lines of print on it. */
const leaf = (side: -1 | 1): Part => ({
  open: true,
  sheet: sheet(
    12,
    16,
    (u, v) => [side * u * 1.15, -0.12 - 0.2 * Math.sin(u * 2.4), (v - 0.5) * 1.5],
    ([x, , z]) => [Math.abs(x) / 1.15, z / 1.5 + 0.5],
  ),
  material: {
    colour: hex("#fbf2dc"),
    soft: 0.4,
    glow: 0.35,
    texture: texture(256, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = "#fbf2dc";
      pen.fillRect(0, 0, 1, 1);
      pen.fillStyle = "rgba(70,52,40,0.55)";
      for (const line of range(11)) pen.fillRect(0.14, 0.12 + line * 0.07, 0.72, 0.018);
    }),
  },
});

/** A round hall with three eaves, one above the other, on steps of marble. */
function hall(): Part[] {
  const tiles = lacquer(hex("#1f4fa8"));
  const wall = texture(512, [0, 0], [1, 1], (pen) => {
    pen.fillStyle = "#1c6a5c";
    pen.fillRect(0, 0, 1, 1);
    pen.fillStyle = "#e0b04a";
    pen.fillRect(0, 0.24, 1, 0.05);
    for (const column of range(24)) {
      pen.fillStyle = fall(pen, 0, 1, "#d8382a", "#9c1c16");
      pen.fillRect(column / 24, 0.1, 0.022, 0.9);
    }
  });
  const floor = (wide: number, top: number, foot: number) =>
    form(
      lathe(
        [
          [wide, top],
          [wide, foot],
        ],
        60,
      ),
      { colour: white, texture: wall, gloss: 0.3 },
    );
  const roof = (wide: number, top: number, foot: number, ridge: number): Part[] => [
    form(
      lathe([
        [ridge, top],
        [ridge + (wide - ridge) * 0.35, top + (foot - top) * 0.55],
        [wide * 0.97, foot - 0.05],
        [wide, foot],
        [wide * 0.8, foot + 0.02],
      ]),
      tiles,
    ),
    form(
      lathe([
        [wide * 0.99, foot - 0.03],
        [wide * 1.02, foot],
        [wide * 0.98, foot + 0.04],
      ]),
      gold,
    ),
  ];
  return [
    form(ball([0, -3.02, 0], [0.13, 0.17, 0.13]), gold),
    ...roof(0.86, -2.9, -2.22, 0.06),
    floor(0.62, -2.24, -1.95),
    ...roof(1.08, -2.0, -1.6, 0.62),
    floor(0.82, -1.62, -1.32),
    ...roof(1.32, -1.36, -0.98, 0.82),
    floor(1.02, -1.0, -0.42),
    form(lathe(dots`0 -0.42, 1.3 -0.42, 1.3 -0.24, 1.5 -0.24, 1.5 0, 0 0`), glaze(white)),
  ];
}

/** What designers show: for the desk, and to take home from a journey. */
export const crafts = {
  /** A lamp that bends over an open book. */
  lamp({ main }) {
    const shade = within(moved(0.42, -2.2, 0.1), turned(0, 0.4, 0.42));
    const body = { ...metal, colour: mix(main, metal.colour, 0.6) };
    const joint = (at: Vec) => form(ball(at, [0.11, 0.11, 0.11]), gold);
    return [
      form(lathe(dots`0 -0.14, 0.5 -0.14, 0.58 -0.1, 0.6 0, 0 0`), body, moved(-1.15, 0, -0.45)),
      form(
        tube(vecs`-1.15 -0.1 -0.45, -1.3 -1.5 -0.4`, () => 0.055, { rows: 4 }),
        body,
      ),
      form(
        tube(vecs`-1.3 -1.5 -0.4, 0.3 -2.5 0.05`, () => 0.05, { rows: 4 }),
        body,
      ),
      joint([-1.3, -1.5, -0.4]),
      joint([0.3, -2.5, 0.05]),
      {
        open: true,
        sheet: lathe(dots`0 -0.34, 0.18 -0.33, 0.26 -0.22, 0.62 0.2`),
        material: body,
        place: shade,
      },
      form(ball([0, 0.06, 0], [0.3, 0.2, 0.3]), { colour: hex("#ffe2a0"), glow: 1 }, shade),
      ...placed(
        [form(box([0, -0.04, 0], [1.22, 0.05, 0.8], 0.06), lacquer(main)), leaf(-1), leaf(1)],
        within(moved(0.35, -0.02, 0.5), turned(0.2)),
      ),
    ];
  },

  /** A fridge magnet: a famous hall in enamel, flat, before a gilded plate. */
  magnet() {
    const flat = (deep: number, size = 1) => [size, 0, 0, 0, size, 0, 0, 0, deep, 0, 0, 0];
    const plate = hall().map((part) => ({ ...part, material: gold }));
    return [
      ...placed(plate, within(moved(0, 0.06, -0.3), flat(0.1, 1.06))),
      ...placed(hall(), flat(0.3)),
    ];
  },
} satisfies Record<string, Make>;
