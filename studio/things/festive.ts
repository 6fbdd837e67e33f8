/*
 * Makes the things of feast days, most from rows for `built`, and flat papers from a thin box with
 * a painted texture. Helpers such as `tassel` and `lamps` return rows, not parts, so their results
 * are spread into the list of a larger thing. Papers go through `sheetOf`, whose pen measures both
 * sides of the paper from 0 to 1, and `sign` corrects for those that aren't square. The lion, the
 * dragons, the boat and the drum come ready from the parade module. Heights grow downwards from
 * the ground at 0.
 */
import { range } from "../renderer/curves";
import { boxes, disc, type Paint, type Pen } from "../renderer/paint";
import { box, form, type Part } from "../renderer/sculpt";
import { write } from "../renderer/shapes";
import { add, grow, orbit, setAt, type Vec } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { type Make, overBall, painted, white } from "./making";
import { dancingDragon, dancingLion, dragonBoat, drum, flyingDragon } from "./parade";

/** A flat piece of paper or card with something painted on its front. */
const sheetOf = (
  wide: number,
  tall: number,
  paper: Paint,
  draw: (pen: Pen) => void,
  thick = 0.03,
): Part =>
  form(box([0, -tall / 2, 0], [wide / 2, tall / 2, thick], 0.01), {
    colour: white,
    texture: painted(512, paper, draw),
    glow: 0.12,
  });

/** Signs in the middle of a piece of paper that is wider or higher than long. */
const sign = (
  pen: Pen,
  text: string,
  ratio: number,
  size: number,
  colour: string,
  y = 0.5,
  x = 0.5,
) => {
  pen.save();
  // The square picture is stretched over the paper, so the sign is squeezed beforehand. On the red
  // envelope the ratio is 1.7 / 2.4 = 0.71; y is divided by it because the scale multiplies it
  // again, and 0.66 stays 0.66.
  pen.scale(1, ratio);
  write({ pen }, text, x, y / ratio, { size, face: "brush", colour, align: "center" });
  pen.restore();
};

/** A wire that hangs from three hooks, 0 to 1. */
const onWire = (at: number): Vec => [at * 4.4 - 2.2, 0.6 * Math.abs(Math.sin(at * 6.28)) - 2.1, 0];

/** Around a tree or a table, from lamp to lamp. */
const lamps = (count: number): Piece[] =>
  each(count, (lamp) => {
    // `count` must be at least 2, or this divides 0 by 0. Thirteen lamps stand at twelfths, which
    // are every second one of the 25 points the wire is drawn through, so each sits exactly on it.
    const [x, y] = onWire(lamp / (count - 1));
    const light = (["sugar", "glow", "light", "carrot"] as const)[lamp % 4]!;
    return [
      ["leaf", "pipe", 0.07, x, y, 0, x, y + 0.18, 0],
      [light, "ball", x, y + 0.36, 0, 0.13, 0.22, 0.13],
    ];
  });

const tassel = (x: number, y: number, long: number): Piece[] => [
  ["gold", "ball", x, y, 0, 0.12, 0.1, 0.12],
  ...each(7, (thread) => {
    const [dx, , dz] = orbit(thread * 0.9, 0.09, 0);
    return ["scarlet", "pipe", [0.035, x + dx * 0.5, y, dz * 0.5], [x + dx, y + long, dz]];
  }),
];

/** Two cords that cross each other again and again. */
const knot = (size: number): Piece[] =>
  each(5, (cord) => {
    const away = (cord - 2) * 0.3;
    // Both ends move by the same amount from cord to cord, which keeps the five parallel. At size
    // 0.78 the middle one goes from -0.74 to 0.74.
    const [from, to] = [(away - 0.95) * size, (away + 0.95) * size];
    // The second set mirrors the first at y -1.7, which gives the lattice; the 0.06 before and
    // behind keeps crossing cords out of one plane.
    return [
      ["scarlet", "pipe", 0.1, from, to - 1.7, 0.06, to, from - 1.7, 0.06],
      ["scarlet", "pipe", 0.1, from, -1.7 - to, -0.06, to, -1.7 - from, -0.06],
    ];
  });

/** What hangs, stands and lies around on feast days. */
export const festive = {
  /** Of red silk, with gold at its ends. */
  "toy 🏮": built(
    ["silk", "ball", 0, -1.55, 0, 1.15, 0.9, 1.15, 0.05],
    ...each(12, (rib) => {
      const turn = (rib / 12) * Math.PI * 2;
      // `down` is the angle from the top of the ball. The wires run 0.02 outside the silk, or it
      // would cover them, and their ends hide inside the gold rims: at 0.45 they are 0.51 from the
      // axis at y -2.38, where the upper rim reaches 0.54.
      const at = (down: number) => {
        const [x, , z] = orbit(turn, 1.17 * Math.sin(down), 0);
        return [x, -1.55 - 0.92 * Math.cos(down), z];
      };
      return ["gold", "pipe", [0.022], at(0.45), at(0.95), at(1.57), at(2.2), at(2.7)];
    }),
    ["gold", "turned", 0, -2.55, 0.5, -2.55, 0.54, -2.5, 0.54, -2.3, 0.4, -2.28],
    ["gold", "turned", 0.4, -0.82, 0.54, -0.8, 0.54, -0.6, 0.5, -0.55, 0, -0.55],
    ["scarlet", "pipe", 0.03, 0, -2.5, 0, 0, -3, 0],
    ...tassel(0, -0.5, 0.5),
  ),
  /** In a string, as they are lit at the New Year. */
  "toy 🧨": built(
    ["sand", "pipe", 0.04, 0, -3, 0, 0, 0, 0],
    ...each(14, (row) =>
      each([-1, 1], (side) => {
        const y = -2.6 + row * 0.18;
        // Rows follow each other every 0.18, but a cracker is 0.26 thick. Odd rows come forward by
        // 0.22 so that neighbours don't run into each other.
        const [x, z] = [side * 0.16, row % 2 ? 0.14 : -0.08];
        return [
          ["sugar", "pipe", 0.13, x, y, z, x + side * 0.55, y + 0.3, z],
          ["gold", "pipe", 0.137, x + side * 0.44, y + 0.24, z, x + side * 0.5, y + 0.272, z],
        ];
      }),
    ),
    ["glow", "ball", 0, 0.02, 0.1, 0.14, 0.2, 0.14],
  ),
  "toy 🧧": ({ tint = "#c8141c" }) => [
    sheetOf(
      1.7,
      2.4,
      tint,
      (pen) => {
        boxes(pen, "#e0a83c")`0 0.3 1 0.008`;
        disc(pen, 0.5, 0.3, 0.11, "#f4c95a");
        sign(pen, "福", 1.7 / 2.4, 0.4, "#f4c95a", 0.66);
      },
      0.07,
    ),
  ],
  /** For weddings, on red paper. */
  doubleJoy: ({ tint = "#d01c20" }) => [
    sheetOf(2.4, 2.4, tint, (pen) => {
      // No brush has the sign of both.
      pen.scale(0.62, 1);
      // Under the scale of 0.62 the two signs stand at 0.29 and 0.71, on either side of the
      // middle, and are narrow enough to read as one.
      for (const x of [0.46, 1.15]) sign(pen, "喜", 1, 0.82, "#f8d268", 0.5, x);
    }),
  ],
  /** For luck, turned on its corner. */
  luck: ({ tint = "#c8141c" }) => [
    {
      ...sheetOf(2, 2, tint, (pen) => {
        // The pen turns about the middle of the paper, not its corner. The paper is turned the
        // other way by its place, so the sign ends upright; the shift in that place brings the
        // middle back to x 0 and the lowest corner to y 0.
        pen.translate(0.5, 0.5);
        pen.rotate(-Math.PI / 4);
        pen.translate(-0.5, -0.5);
        sign(pen, "福", 1, 0.62, "#f8d268");
      }),
      place: setAt([-Math.SQRT1_2, -Math.SQRT1_2], 0, 0, Math.PI / 4),
    },
  ],
  knot: built(
    ["scarlet", "pipe", 0.06, 0, -3, 0, 0, -2.7, 0],
    ...knot(0.78),
    ...each([-1, 1], (side) => [
      "scarlet",
      "pipe",
      [0.09, side * 0.5, -1.9, 0],
      [side * 1.3, -2.1, 0, side * 1.45, -1.7, 0],
      [side * 1.3, -1.3, 0, side * 0.5, -1.5, 0],
    ]),
    ...tassel(0, -0.55, 0.9),
  ),
  /** For presents. */
  stocking: built(
    ["scarlet", "pipe", 0.5, 0, -2.1, 0, 0, -1.2, 0, 0.1, -0.6, 0, 0.75, -0.42, 0],
    ["scarlet", "ball", 0.85, -0.45, 0, 0.5, 0.44, 0.48],
    ["foam", "ball", 0, -2.3, 0, 0.68, 0.34, 0.64, 0.3],
    ["gold", "ring", -2.75, 0, 0.1, 0.04],
  ),
  /** Baked, with icing. */
  gingerbread: built(
    ["wood", "ball", 0, -2.35, 0, 0.58, 0.56, 0.16, 0.1],
    ["wood", "ball", 0, -1.25, 0, 0.58, 0.75, 0.16, 0.2],
    ...each([-1, 1], (side) => [
      ["wood", "pipe", 0.25, side * 0.3, -1.6, 0, side * 1.05, -1.75, 0],
      ["wood", "ball", side * 1.05, -1.75, 0, 0.26, 0.26, 0.2, 0],
      ["wood", "pipe", 0.28, side * 0.25, -0.9, 0, side * 0.45, -0.25, 0],
      ["wood", "ball", side * 0.46, -0.25, 0, 0.29, 0.26, 0.22, 0],
      ["pane", "ball", side * 0.2, -2.45, 0.17, 0.07, 0.08, 0.04, 0],
      ["foam", "pipe", 0.045, side * 0.88, -1.98, 0.24, side * 0.94, -1.5, 0.24],
      ["foam", "pipe", 0.045, side * 0.2, -0.42, 0.26, side * 0.7, -0.5, 0.26],
    ]),
    ["foam", "pipe", 0.04, -0.24, -2.2, 0.17, 0, -2.1, 0.18, 0.24, -2.2, 0.17],
    ...each([-1.65, -1.3, -0.95], (y) => ["sugar", "ball", 0, y, 0.17, 0.09, 0.09, 0.05, 0]),
  ),
  candyCane: built(
    ...each(30, (stripe) => {
      // Eighteen steps go straight up by 0.11 each, then twelve of 0.262 radians make half a
      // circle with a radius of 0.55: step 18 is at x 0, step 24 at 0.55, and step 30 at 1.1, as
      // high as step 18.
      const at = (step: number) => {
        const turn = Math.max(0, step - 18) * 0.262;
        const y = -0.11 * Math.min(18, step) - 0.55 * Math.sin(turn) - 0.1;
        return [0.55 - 0.55 * Math.cos(turn), y, 0];
      };
      // Each stripe reaches 0.05 of a step into the next, which closes the gaps where the hook
      // bends.
      return [stripe % 2 ? "foam" : "sugar", "pipe", [0.2], at(stripe), at(stripe + 1.05)];
    }),
  ),
  /** Sugar as light as a cloud, on its stick. */
  candyFloss: built(
    ["sand", "pipe", 0.06, 0, 0, 0, 0, -1.4, 0],
    ...overBall(30).map((at, puff): Piece => {
      const [x, y, z] = add([0, -1.95, 0], grow(at, 0.72));
      return [puff % 3 ? "candy" : "foam", "ball", x, y, z, 0.42, 0.38, 0.42, 0];
    }),
  ),
  "toy 🥁": drum,
  wreath: built(
    ...each(70, (twig) => {
      // Sine for the distance and cosine for the depth wind the twigs around the ring, between
      // 0.85 and 1.25 from its middle.
      const out = 1.05 + 0.2 * Math.sin(twig * 2.4);
      const [x, , y] = orbit(twig * 0.0898, out, 0);
      return ["crown", "ball", x, -1.5 - y, 0.14 * Math.cos(twig * 2.4), 0.2, 0.2, 0.2];
    }),
    ...each(9, (berry) => {
      const [x, , y] = orbit(berry * 0.698 + 0.3, 1.08, 0);
      return [berry % 3 ? "sugar" : "gold", "ball", x, -1.5 - y, 0.34, 0.13, 0.13, 0.13];
    }),
    ...each([-1, 1], (side) => ["scarlet", "ball", side * 0.32, -0.42, 0.36, 0.32, 0.2, 0.12, 0.1]),
    ["scarlet", "ball", 0, -0.42, 0.42, 0.12, 0.13, 0.1],
  ),
  stringLights: built(
    ["leaf", "pipe", 0.03, ...range(25).map((step) => onWire(step / 24))],
    ...lamps(13),
  ),
  /** Of balloons, high enough to walk through. */
  balloonArch: built(
    ...each(64, (ball) => {
      const turn = (Math.floor(ball / 2) / 31) * Math.PI,
        out = 1.95 + (ball % 2 ? 0.2 : -0.18);
      const size = 0.25 + 0.07 * Math.sin(ball * 5);
      const [x, y] = [-Math.cos(turn) * out, -Math.sin(turn) * out * 1.35 - 0.25];
      // Balloons come in pairs at one angle, the odd one outside. So the outer row changes between
      // pastel and hood, and the inner one between bright and pearl.
      const paint = (["bright", "pastel", "pearl", "hood"] as const)[ball % 4]!;
      return [paint, "ball", x, y, 0.16 * Math.sin(ball * 3), size, size * 1.12, size, 0];
    }),
  ),
  /** Filled with herbs, against insects. */
  sachet: built(
    ["scarlet", "ball", 0, -1.2, 0, 0.85, 0.75, 0.34, 0.15],
    ["gold", "ball", 0, -1.2, 0.3, 0.34, 0.34, 0.06, 0],
    ["scarlet", "ball", 0, -1.95, 0, 0.42, 0.2, 0.24, 0.3],
    ["scarlet", "pipe", 0.04, 0, -2, 0, -0.3, -2.5, 0, 0, -2.95, 0, 0.3, -2.5, 0, 0, -2, 0],
    ...tassel(0, -0.42, 0.42),
  ),
  "beast lion": dancingLion,
  "beast dragonDance": dancingDragon,
  "beast 🐉": flyingDragon,
  "dragon 🛶": dragonBoat,
  /** In which brides were carried. */
  sedan: built(
    ["scarlet", "box", 0, -1.6, 0, 0.95, 1.15, 0.85, 0.04],
    ["gold", "box", 0, -0.48, 0, 1, 0.06, 0.9],
    ["gold", "box", 0, -2.72, 0, 1.08, 0.06, 0.98],
    ["sugar", "box", 0, -1.5, 0.86, 0.55, 0.85, 0.03, 0.03],
    ["gold", "disc", 0, -1.7, 0.92, 0.26],
    ["scarlet", "turned", 0, -3.5, 0.2, -3.3, 0.6, -2.95, 1.25, -2.74, 1.1, -2.7],
    ["gold", "ball", 0, -3.56, 0, 0.16, 0.18, 0.16],
    ...each([-0.98, 0.98], (x) => ["wood", "pipe", 0.07, x, -1.1, -2.2, x, -1.1, 0, x, -1.1, 2.2]),
    ...[-1, 1].flatMap((side) => tassel(side * 1.1, -2.6, 0.6)),
  ),
  /** With full marks. */
  paper: () => [
    sheetOf(2, 2.7, "#fdfbf4", (pen) => {
      sign(pen, "试卷", 2 / 2.7, 0.12, "#2c2a30", 0.11, 0.4);
      pen.fillStyle = "rgba(50, 50, 70, 0.75)";
      // Every third line stops short, as at the end of a paragraph. The last begins at 0.24 + 10 *
      // 0.066 = 0.9 and stays on the paper.
      for (const line of range(11))
        pen.fillRect(0.1, 0.24 + line * 0.066, line % 3 === 2 ? 0.45 : 0.74, 0.01);
      sign(pen, "100", 2 / 2.7, 0.17, "#d8201c", 0.12, 0.8);
    }),
  ],
} satisfies Record<string, Make>;
