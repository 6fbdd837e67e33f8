import { hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { boxes, spot } from "../renderer/paint";
import { box, form, lathe, type Part, sheet } from "../renderer/sculpt";
import { write } from "../renderer/shapes";
import { add, loop, moved, orbit, placed, setAt } from "../renderer/space";
import { around, built, each, type Piece } from "./built";
import { glaze, hollow, leafy, type Make, type Making, painted, pipe, white } from "./making";

const simple = {
  /** Low, behind those who are there. */
  fence: built(
    ...each(9, (post) => ["wood", "box", post * 0.75 - 3, -0.65, 0, 0.08, 0.65, 0.05]),
    ["wood", "box", 0, -0.35, 0.06, 3.2, 0.06, 0.03],
    ["wood", "box", 0, -1, 0.06, 3.2, 0.06, 0.03],
  ),
  "toy 🪑": built(
    ["wood", "box", 0, -1.4, 0, 0.72, 0.08, 0.68, 0.05],
    ["wood", "box", 0, -2.5, -0.62, 0.7, 0.34, 0.05, 0.08],
    ...each([-1, 1], (side) => [
      ["wood", "pipe", 0.07, side * 0.62, 0, 0.6, side * 0.6, -1.4, 0.56],
      ["wood", "pipe", 0.07, ...vecs`${side * 0.66} 0 -0.7, ${side * 0.62} -2.85 -0.66`],
    ]),
  ),
  /** For a wall. */
  wallClock: (making: Making) => {
    const { clock = 10 + 1 / 6 } = making;
    const hand = (turns: number, long: number, thick: number): Piece => {
      const [x, y] = [Math.sin(turns * 2 * Math.PI), Math.cos(turns * 2 * Math.PI)];
      return ["hair", "pipe", thick, 0, -1.3, 0.08, x * long, -1.3 - y * long, 0.08];
    };
    return built(
      ["white", "disc", 0, -1.3, 0, 1.2],
      ["wood", "ring", -1.3, 0, 1.15, 0.16],
      ...around(12, [0, -1.3, 0.05], 0.98, ([x, y, z]) => [
        "hair",
        "ball",
        x,
        y,
        z,
        0.06,
        0.06,
        0.02,
      ]),
      hand(clock % 1, 0.85, 0.055),
      hand(clock / 12, 0.55, 0.075),
    )(making);
  },
  /** Of red velvet, as patients give it to their doctor. */
  pennant: built(
    ["scarlet", "box", 0, -1.5, 0, 0.95, 1.3, 0.04],
    ["gold", "box", 0, -0.12, 0, 0.95, 0.14, 0.05],
    ["gold", "pipe", 0.07, -1.1, -2.85, 0, 1.1, -2.85, 0],
    ...each([-2.2, -1.7, -1.2, -0.7], (y) => ["gold", "box", 0, y, 0.05, 0.16, 0.17, 0.01]),
  ),
  "toy 🥢": built(
    ["wood", "pipe", 0.055, -0.12, 0, 0, -0.16, -2.9, 0],
    ["wood", "pipe", 0.055, 0.1, 0, 0.05, 0.2, -2.9, 0.05],
  ),
  /** To roll out dough. */
  rollingPin: built(
    ["wood", "pipe", 0.22, 0, -0.6, 0, 0, -2.2, 0],
    ["wood", "pipe", 0.09, 0, 0, 0, 0, -2.8, 0],
  ),
  /** For ink, its hair below. */
  brush: built(
    ["wood", "turned", 0, -3.2, 0.1, -3.18, 0.12, -0.7, 0.17, -0.5],
    ["hair", "turned", 0.15, -0.52, 0.2, -0.36, 0.1, -0.08, 0, 0],
  ),
  /** With a pool of ink, and the stick that it is rubbed from. */
  inkstone: built(
    ["hair", "box", 0, -0.24, 0, 1.35, 0.24, 0.95, 0.12],
    ["pane", "ball", -0.2, -0.46, 0, 0.85, 0.08, 0.62],
    ["pane", "box", 0.85, -0.85, 0, 0.15, 0.5, 0.15, 0.03],
    ["gold", "box", 0.85, -0.95, 0.14, 0.07, 0.25, 0.02, 0.01],
  ),
  /** On its hilt, with a tassel. */
  sword: built(
    ["metal", "box", 0, -1.72, 0, 0.075, 1.15, 0.02, 0.04],
    ["metal", "ball", 0, -2.86, 0, 0.07, 0.14, 0.02],
    ["gold", "box", 0, -0.56, 0, 0.24, 0.06, 0.08, 0.1],
    ["lacquer", "pipe", 0.06, 0, 0, 0, 0, -0.52, 0],
    ["tassel", "pipe", 0.035, 0, 0, 0, 0.08, 0.4, 0.05, 0.02, 0.8, 0.1],
  ),
  /** With gold at both ends. */
  staff: built(
    ["lacquer", "pipe", 0.045, 0, 0, 0, 0, -2.9, 0],
    ["gold", "pipe", 0.055, 0, 0, 0, 0, -0.35, 0],
    ["gold", "pipe", 0.055, 0, -2.6, 0, 0, -2.95, 0],
  ),
  pole: built(["bamboo", "pipe", 0.035, 0, 0, 0, 0, -2.9, 0]),
  spear: built(
    ["lacquer", "pipe", 0.035, 0, 0, 0, 0, -2.6, 0],
    ["tassel", "ball", 0, -2.52, 0, 0.1, 0.14, 0.1],
    ["steel", "ball", 0, -2.82, 0, 0.07, 0.26, 0.02, 0.1],
  ),
  cane: built([
    "wood",
    "pipe",
    0.05,
    ...vecs`0 0 0, 0 -1.3 0, 0 -2.4 0, 0.16 -2.6 0, 0.36 -2.45 0`,
  ]),
  kerchief: built(
    ["scarlet", "pipe", 0.13, ...vecs`-1.1 -2.5 -0.6, -0.6 -1.7 0.3, 0 -1.2 0.5`],
    ["scarlet", "pipe", 0.13, ...vecs`0 -1.2 0.5, 0.6 -1.7 0.3, 1.1 -2.5 -0.6`],
    ["scarlet", "pipe", 0.15, 0, -1.2, 0.5, -0.35, 0.1, 0.6],
    ["scarlet", "pipe", 0.15, 0, -1.2, 0.5, 0.35, 0.1, 0.6],
  ),
  /** Of wool, once around a neck, with one end before the chest. */
  scarf: built(
    [
      "cloth",
      "pipe",
      0.42,
      ...loop((turn) => add([0, -2.25, -0.45], orbit(turn, 1.15, 0.55 * Math.cos(turn), 1.05))),
    ],
    ["cloth", "pipe", 0.36, 0.45, -1.7, 0.75, 0.6, -0.6, 1, 0.65, 1.2, 1],
  ),
  /** Half out of its sleeve. */
  "toy 💿": built(
    ["bright", "box", 0.4, -1.2, -0.08, 1.15, 1.15, 0.05, 0.02],
    ["pane", "disc", -0.45, -1.2, 0.02, 1.08],
    ...each([0.95, 0.75, 0.55], (size) => ["tyre", "disc", -0.45, -1.2, 0.05 - size * 0.02, size]),
    ["scarlet", "disc", -0.45, -1.2, 0.06, 0.4],
    ["gold", "disc", -0.45, -1.2, 0.08, 0.07],
  ),
  /** For flowers, with a rose on its spout. */
  can: built(
    ["bright", "turned", 0, -1.35, 0.5, -1.3, 0.66, -1.15, 0.72, 0, 0, 0],
    ["bright", "spout", 0.11, -0.5, -0.3, 0, -1.3, -1, 0, -1.9, -1.75, 0],
    ["gold", "ball", -1.95, -1.82, 0, 0.3, 0.13, 0.3],
    ["gold", "pipe", 0.08, ...vecs`-0.3 -1.2 0, -0.3 -2.3 0, 0.3 -2.5 0, 1.2 -1.9 0, 0.65 -0.4 0`],
  ),
  /** What falls from it while it is tipped. */
  shower: built(
    ...each(9, (jet) => {
      const [x, z] = [(jet % 3) * 0.16, Math.floor(jet / 3) * 0.18 - 0.18];
      return [
        "water",
        "pipe",
        [0.028, -1.9 - x, -1.85, z],
        [-2.5 - x, -1, z],
        [-4.2 - x, 2.3, 2 * z],
      ];
    }),
  ),
  /** Hawthorn on a stick, in sugar. */
  tanghulu: built(
    ["wood", "pipe", 0.035, 0, 0, 0, 0, -2.6, 0],
    ...each(6, (berry) => ["sugar", "ball", 0, -1 - berry * 0.29, 0, 0.19, 0.17, 0.19, 0]),
  ),
  /** For fishing, with its line and float. */
  rod: built(
    ["wood", "pipe", 0.025, 0, 0.3, 0, 0, -1.4, 0, 0.12, -2.9, 0],
    ["white", "pipe", 0.006, 0.12, -2.9, 0, 1.5, -1.9, 0],
    ["lacquer", "ball", 1.5, -1.9, 0, 0.06, 0.06, 0.06],
  ),
  /** From hand to hand, once round. */
  rope: built([
    "lacquer",
    "pipe",
    0.035,
    ...range(17).map((step) => {
      const turn = (step / 16) * Math.PI;
      return [-Math.cos(turn), Math.sin(turn), 0.4 * Math.sin(turn)];
    }),
  ]),
  /** Of bamboo, with a red tassel. */
  flute: built(
    ["bamboo", "pipe", 0.1, -2.1, -0.12, 0, 2.1, -0.12, 0],
    ...each([-0.4, 0, 0.4, 0.8, 1.2], (x) => ["tyre", "ball", x, -0.16, 0.09, 0.06, 0.05, 0.03]),
    ["scarlet", "pipe", 0.05, 1.9, -0.12, 0.1, 2, -0.05, 1],
  ),
  oar: built(
    ["wood", "pipe", 0.05, 0, -0.2, 0, 0, -2.7, 0],
    ["wood", "ball", 0, -0.4, 0, 0.17, 0.42, 0.05, 0.3],
  ),
  dumbbell: built(
    ["metal", "pipe", 0.12, -1.2, -0.62, 0, 1.2, -0.62, 0],
    ...each([-1, 1], (side) => [
      ["iron", "box", side * 1.05, -0.62, 0, 0.17, 0.62, 0.62, 0.42],
      ["iron", "box", side * 1.45, -0.62, 0, 0.17, 0.62, 0.62, 0.42],
    ]),
  ),
};

const trestle = built(
  ["wood", "pipe", 0.045, -0.75, 0, 0.2, -0.11, -2.9, 0],
  ["wood", "pipe", 0.045, 0.75, 0, 0.2, 0.11, -2.9, 0],
  ["wood", "pipe", 0.045, 0, 0, -0.8, 0, -2.9, 0],
  ["wood", "box", 0, -0.95, 0.18, 0.95, 0.05, 0.09],
);

/** Round, with its sign on top: red before the river, black behind it. */
function chessman(sign: string, piece: number): Part[] {
  const isRed = piece % 2 === 0;
  const face = painted(96, "#f0d6a4", (pen) =>
    write({ pen }, sign, 0.5, 0.52, {
      size: 0.72,
      colour: isRed ? "#c01810" : "#1c1a18",
      align: "center",
    }),
  );
  const top = sheet(4, 4, (u, v) => [0.26 * u - 0.13, -0.151, 0.26 * v - 0.13]);
  const [x, z] = [((piece * 5) % 9) - 4, ((piece * 7) % 4) + 0.5];
  return placed(
    [
      form(lathe(dots`0 -0.15, 0.14 -0.15, 0.16 -0.12, 0.16 0, 0 0`), { colour: hex("#d8ae70") }),
      hollow(top, { colour: white, texture: face }),
    ],
    moved(x * 0.28, -0.2, (isRed ? z : -z) * 0.22),
  );
}

/** What people work with. */
export const tools = {
  ...simple,

  /** With a landscape that is half done. */
  easel({ main, accent, random, tint }) {
    const picture = painted(256, "#fbf7ee", (pen) => {
      boxes(pen, mix(main, white, 0.6))`0.06 0.06 0.88 0.5`;
      for (const blob of range(16))
        spot(
          pen,
          random.between(0.15, 0.85),
          random.between(0.45, 0.8),
          0.12,
          0.07,
          blob % 3 ? tone(random.between(0.5, 0.75), 0.13, random.between(110, 160)) : accent,
          0.9,
        );
      spot(pen, 0.72, 0.24, 0.1, 0.1, hex("#ffcf5a"), 1);
    });
    return [
      ...trestle({ main, accent, random, tint }),
      form(
        box([0, -0.72, 0], [0.88, 0.72, 0.04], 0.02),
        { colour: white, texture: picture },
        setAt([0, -0.98, 0.32], 0, 0.12),
      ),
    ];
  },

  /** A game of chess that has begun. */
  chess(making) {
    const board = painted(256, "#e2b878", (pen) => {
      pen.fillStyle = "#6a3a1c";
      for (const line of range(9)) {
        pen.fillRect(0.08, 0.08 + line * 0.105, 0.84, 0.008);
        if (line !== 4) pen.fillRect(0.08 + line * 0.105, 0.08, 0.008, 0.84);
      }
    });
    const top = sheet(6, 6, (u, v) => [(u - 0.5) * 2.6, -0.2, (v - 0.5) * 2]);
    return [
      ...built(["wood", "box", 0, -0.1, 0, 1.4, 0.095, 1.1, 0.04])(making),
      hollow(top, { colour: white, texture: board }),
      ...[..."车炮马兵相将士卒车马炮象兵士卒帅"].flatMap(chessman),
    ];
  },

  /** Some canes with their leaves. */
  bamboo({ random, tint: green = tone(0.62, 0.14, 130) }) {
    return vecs`-0.28 0 0, 0.05 0 0.1, 0.34 0 -0.05`.flatMap(([x, , z], cane): Part[] => [
      pipe(
        { ...glaze(green), soft: 0.3 },
        vecs`${x} 0 ${z}, ${x * 1.3} ${-2.5 - cane * 0.15} ${z}`,
        (at) => 0.1 + 0.015 * Math.cos(at * 44),
        { rows: 60, sides: 10 },
      ),
      ...range(5).map((leaf) => {
        const side = (leaf + cane) % 2 ? 1 : -1;
        const way = [side * random.between(0.5, 0.9), random.between(-0.5, 0.2), 0.1] as const;
        return leafy(scale(green, 0.8), [x * 1.2, -1 - leaf * 0.38, z], way, 0.12);
      }),
    ]);
  },
} satisfies Record<string, Make>;
