import { css, hex } from "../renderer/colour";
import {
  ball,
  box,
  curve,
  form,
  type Material,
  type Part,
  placed,
  range,
  rounded,
  setAt,
  sheet,
  tube,
  turned,
  vecs,
} from "../renderer/sculpt";
import { dark, glaze, lacquer, type Make, type Making, metal, painted, white } from "./making";

const glass: Material = { colour: hex("#22303c"), gloss: 0.9, mirror: 0.8 };
const lamp: Material = { colour: hex("#fff4d0"), glow: 0.8 };

/** A tyre with its rim, on the side of a body that is `deep` from its middle. */
const carWheel = (x: number, size: number, deep: number): Part[] => [
  form(
    tube(
      vecs`${x} ${-size} ${deep - 0.3}, ${x} ${-size} ${deep}, ${x} ${-size} ${deep + 0.12}`,
      (at) => size * rounded(at, 0.2),
      { front: [0, -1, 0], sides: 30, rows: 14 },
    ),
    { colour: dark, fuzz: 0.2 },
  ),
  form(ball([x, -size, deep + 0.08], [size * 0.62, size * 0.62, 0.06]), metal),
  form(ball([x, -size, deep + 0.13], [size * 0.16, size * 0.16, 0.04]), { colour: dark }),
];

/** A body along x whose upper edge, width and lower edge change on the way, 0 to 1. */
const hull = (
  from: number,
  to: number,
  top: (at: number) => number,
  foot: number,
  deep: (at: number) => number,
) =>
  sheet(60, 40, (u, v) => {
    const around = -u * Math.PI * 2,
      high = top(v) - foot;
    const bend = (value: number) => Math.sign(value) * Math.abs(value) ** 0.55;
    return [
      from + (to - from) * v,
      -(foot + (high * (1 + bend(Math.cos(around)))) / 2),
      deep(v) * bend(Math.sin(around)),
    ];
  });

/** A car up to its doors. */
function bodywork({ main }: Pick<Making, "main">): Part[] {
  const paint = lacquer(main);
  const line = curve([0, 0.5], [0.06, 0.74], [0.35, 0.8], [0.7, 0.76], [0.94, 0.6], [1, 0.42]);
  const broad = curve([0, 0.5], [0.05, 0.74], [0.5, 0.78], [0.95, 0.7], [1, 0.45]);
  return [
    form(hull(-2, 2.05, line, 0.18, broad), paint),
    ...[-1.22, 1.25].flatMap((x) => [
      ...carWheel(x, 0.4, 0.68),
      ...placed(carWheel(x, 0.4, 0.68), turned(Math.PI)),
    ]),
    ...[-0.46, 0.46].flatMap((z): Part[] => [
      form(ball([1.86, -0.6, z], [0.12, 0.07, 0.14]), lamp),
      form(ball([-1.94, -0.66, z], [0.06, 0.06, 0.17]), { colour: hex("#d8231d"), glow: 0.6 }),
    ]),
    form(box([0, -0.2, 0], [1.75, 0.06, 0.76], 0.08), { colour: dark, gloss: 0.3 }),
  ];
}

/** What people travel in. */
export const travel = {
  /** Low and fast. */
  car(making) {
    const paint = lacquer(making.main);
    const roof = curve([0, 0.7], [0.2, 1.02], [0.5, 1.22], [0.75, 1.08], [1, 0.72]);
    const inside = curve([0, 0.45], [0.2, 0.6], [0.8, 0.6], [1, 0.5]);
    return [
      ...bodywork(making),
      form(hull(-1.3, 0.95, roof, 0.5, inside), glass),
      form(
        hull(-0.95, 0.4, curve([0, 1.1], [0.5, 1.27], [1, 1.18]), 1.06, () => 0.5),
        paint,
      ),
    ];
  },

  /** Without a roof: whoever drives it is seen. */
  cabrio: (making) => [
    ...bodywork(making),
    form(tube(vecs`0.98 -0.76 -0.56, 0.8 -1.15 -0.5, 0.8 -1.15 0.5, 0.98 -0.76 0.56`, 0.03), metal),
    form(box([-0.62, -0.95, 0], [0.12, 0.24, 0.55], 0.2), { colour: hex("#6a4630"), gloss: 0.3 }),
  ],

  /** It has just taken off. */
  plane({ main }) {
    const shell = glaze(white),
      paint = lacquer(main);
    const windows = painted(512, css(white), (pen) => {
      pen.fillStyle = css(glass.colour);
      for (const window of range(16))
        for (const side of [0.28, 0.7]) pen.fillRect(side, 0.2 + window * 0.036, 0.025, 0.016);
    });
    const wing = (side: number, x: number, y: number, long: number) =>
      form(
        tube(
          vecs`${x} ${y} 0, ${x - long * 0.45} ${y - long * 0.06} ${side * long}`,
          (at) => 0.34 * long ** 0.5 * (1 - 0.6 * at) * rounded(at, 0.1),
          { flat: 0.12, front: [0, -1, 0], rows: 14 },
        ),
        shell,
      );
    const parts = [
      form(
        tube(
          vecs`-2.1 0.16 0, -1.2 0 0, 1.2 0 0, 2 0.08 0`,
          (at) => 0.36 * Math.min(1, 0.25 + at * 2.4) * rounded(at, 0.24),
          { front: [0, -1, 0], rows: 50, sides: 30 },
        ),
        { ...shell, texture: windows },
      ),
      ...[-1, 1].flatMap((side) => [
        wing(side, 0.35, 0.14, 2),
        wing(side, -1.75, 0.05, 0.8),
        form(ball([0.1, 0.34, side * 0.85], [0.3, 0.14, 0.14], 0.2), paint),
      ]),
      form(
        tube(vecs`-1.6 0 0, -2.15 -0.95 0`, (at) => 0.34 - 0.14 * at, { flat: 0.14 }),
        paint,
      ),
      form(ball([1.82, -0.1, 0], [0.14, 0.07, 0.2]), glass),
    ];
    return placed(parts, setAt([0, -1.5], 0.1, 0, -0.16));
  },

  /** The first two cars of a fast train. */
  train({ main }) {
    const side = painted(900, css(white), (pen) => {
      pen.fillStyle = css(main);
      for (const from of [0.1, 0.72]) pen.fillRect(from, 0, 0.05, 1);
      pen.fillStyle = css(glass.colour);
      for (const window of range(11))
        for (const from of [0.185, 0.77]) pen.fillRect(from, 0.04 + window * 0.058, 0.045, 0.042);
    });
    const nose = curve([0, 1.55], [0.6, 1.55], [0.75, 1.5], [0.9, 1.05], [1, 0.45]);
    const broad = curve([0, 0.62], [0.7, 0.62], [0.9, 0.5], [1, 0.22]);
    return [
      form(hull(-2.1, 2.2, nose, 0.2, broad), { colour: white, texture: side, gloss: 0.6 }),
      form(ball([1.5, -1.24, 0], [0.3, 0.16, 0.34], 0.1, 22), glass),
      form(box([0, -0.14, 0], [2.05, 0.09, 0.56], 0.1), { colour: dark }),
      ...[-0.3, 0.3].map((z) => form(ball([2, -0.7, z], [0.1, 0.05, 0.08]), lamp)),
      ...[-0.4, 0.4].map((z) => form(box([0, -0.02, z], [2.6, 0.03, 0.05], 0.1), metal)),
    ];
  },
} satisfies Record<string, Make>;
