import { petals } from "../places/branch";
import { hex, mix } from "../renderer/colour";
import { curve, dots, range, vecs } from "../renderer/curves";
import { boxes, oval } from "../renderer/paint";
import { ball, box, form, lathe, type Material, type Part, sheet } from "../renderer/sculpt";
import { loop, moved, placed, setAt, stretched, turned, within } from "../renderer/space";
import { built, each } from "./built";
import {
  glaze,
  gold,
  hollow,
  lacquer,
  type Make,
  type Making,
  painted,
  pipe,
  white,
} from "./making";
import { shapeToy } from "./toys";

/** Lies open on its back. */
function openBook({ accent, tint = accent }: Pick<Making, "accent" | "tint">): Part[] {
  const lines = painted(256, "#fbf4e2", (pen) => {
    pen.fillStyle = "rgba(70, 60, 60, 0.6)";
    for (const line of range(11)) pen.fillRect(0.14, 0.14 + line * 0.07, 0.72, 0.014);
  });
  const page = (side: number) =>
    sheet(14, 20, (u, v) => {
      // Both are printed from left to right, and lie in the same light.
      const out = side < 0 ? 1 - u : u;
      return [side * 1.15 * out, -0.1 - 0.2 * Math.sin(out * 2.6) ** 0.8, (v - 0.5) * 1.55];
    });
  return [-1, 1].flatMap((side) =>
    placed(
      [
        form(box([side * 0.66, -0.05, 0], [0.66, 0.05, 0.94], 0.04), lacquer(tint)),
        form(box([side * 0.58, -0.13, 0], [0.55, 0.06, 0.76], 0.04), { colour: hex("#efe4cc") }),
        hollow(page(side), { colour: white, texture: lines, soft: 0.3 }),
      ],
      turned(0, 0, side * -0.3),
    ),
  );
}

const stand = built(
  ["pale", "round", -1.15, -0.45, 0, -0.14, 0.5, -0.14, 0.6, 0, 0, 0],
  ["pale", "pipe", 0.055, -1.15, -0.1, -0.45, -1.3, -1.5, -0.4],
  ["pale", "pipe", 0.055, -1.3, -1.5, -0.4, 0.3, -2.5, 0.05],
  ["gold", "ball", -1.3, -1.5, -0.4, 0.11, 0.11, 0.11],
  ["pale", "round", 0.42, 0.1, 0, -2.6, 0.2, -2.55, 0.62, -2, 0.6, -1.98],
  ["glow", "ball", 0.42, -2.02, 0.1, 0.34, 0.16, 0.34],
);

/** Half its width, from its mouth to its foot. */
const vase = curve`0 0.46, 0.05 0.44, 0.16 0.34, 0.28 0.36, 0.55 0.74, 0.7 0.78, 0.88 0.58, 1 0.46`;

/** Bands at neck and foot, and peonies between their leaves. */
const blue = painted(1024, white, (pen) => {
  boxes(pen, "#2c4f9c")`0 0.03 1 0.015, 0 0.2 1 0.012, 0 0.9 1 0.012, 0 0.95 1 0.025`;
  for (const flower of range(6)) {
    const [x, y] = [(flower + 0.5) / 6, flower % 2 ? 0.5 : 0.66];
    for (const leaf of range(7)) {
      pen.fillStyle = "#5a7cc0";
      oval(
        pen,
        x + 0.05 * Math.sin(leaf * 0.9),
        y + 0.11 * Math.cos(leaf * 0.9),
        0.02,
        0.016,
        leaf,
      );
    }
    pen.fillStyle = "#24458f";
    petals(pen, [x, y], 8, 0.06, [0.5, 0.42, 0.24]);
    pen.fillStyle = "#dfe6f4";
    oval(pen, x, y, 0.01, 0.018);
  }
});

/** Two round rims, and dark glasses in them if any are to be seen. */
const spectacles =
  (glass?: Material): Make =>
  ({ tint = hex("#3a2a24") }) => {
    const frame = { colour: tint, gloss: 0.5 };
    return [-1, 1].flatMap((side) => [
      pipe(
        frame,
        loop((turn) => [side * 0.78 + 0.62 * Math.sin(turn), -0.62 - 0.56 * Math.cos(turn), 0]),
        0.06,
      ),
      ...(glass ? [form(ball([side * 0.78, -0.62, 0], [0.6, 0.54, 0.02], 0), glass)] : []),
      pipe(frame, vecs`${side * 0.18} -0.72 0, 0 -0.8 0.03`, 0.05),
      pipe(
        frame,
        vecs`${side * 1.38} -0.75 0, ${side * 1.42} -0.75 -1.5, ${side * 1.4} -0.4 -2`,
        0.05,
      ),
    ]);
  };

const news = painted(512, "#f1ece0", (pen) => {
  boxes(pen, "#2c2c30")`0.06 0.06 0.4 0.08, 0.54 0.06 0.4 0.05, 0.06 0.17 0.4 0.01`;
  boxes(pen, "#8a9298")`0.06 0.2 0.4 0.26, 0.54 0.62 0.4 0.28`;
  pen.fillStyle = "rgba(50, 50, 56, 0.55)";
  for (const line of range(18))
    for (const column of [0.06, 0.27, 0.54, 0.75]) {
      const y = 0.15 + line * 0.045;
      if (column < 0.5 ? y > 0.48 : y < 0.6) pen.fillRect(column, y, 0.18, 0.014);
    }
});

/** What designers show: for the desk, and to take home from a journey. */
export const crafts = {
  /** Ears of grain, bound in the middle. */
  "toy 🌾": built(
    ...each([-0.9, -0.55, -0.2, 0.15, 0.5, 0.85], (x, index) => {
      const [top, z] = [-2.1 - 0.25 * (index % 3), 0.12 * (index % 2)];
      return [
        ["sand", "pipe", 0.035, x * 0.5, 0, z, 0, -0.9, z, x, top, z],
        ["sand", "ball", x * 1.12, top - 0.3, z, 0.1, 0.36, 0.1, 0],
      ];
    }),
    ["hood", "ball", 0, -0.9, 0.05, 0.2, 0.09, 0.16],
  ),

  /** In its frame. */
  "toy 🚪": built(
    ["wood", "box", 0, -1.45, 0, 0.7, 1.45, 0.06],
    ["white", "box", -0.76, -1.48, 0, 0.08, 1.48, 0.12],
    ["white", "box", 0.76, -1.48, 0, 0.08, 1.48, 0.12],
    ["white", "box", 0, -2.98, 0, 0.84, 0.08, 0.12],
    ["bark", "box", 0, -2.1, 0.06, 0.46, 0.52, 0.02],
    ["bark", "box", 0, -0.72, 0.06, 0.46, 0.52, 0.02],
    ["gold", "ball", 0.54, -1.4, 0.14, 0.07, 0.07, 0.07],
  ),

  /** White china, painted with blue flowers. */
  "toy 🏺": ({ tint }) => {
    const body = lathe(
      [...range(22).map((step) => [vase(step / 21), (step / 21 - 1) * 2.2] as const), [0, 0]],
      60,
    );
    return [
      form(body, { ...glaze(tint ?? white), soft: 0.5, ...(!tint && { texture: blue }) }),
      hollow(lathe(dots`0.46 -2.2, 0.3 -2.1`), glaze(tint ?? white)),
    ];
  },

  "toy 👓": spectacles(),
  "toy 🕶": spectacles({ colour: hex("#1c2026"), gloss: 0.9, mirror: 0.5 }),

  /** Wide open. */
  "toy 📰": () => [
    hollow(
      sheet(
        4,
        40,
        (u, v) => [(v - 0.5) * 3.2, -2 + 2 * u, 0.35 * Math.abs(v - 0.5) ** 0.7],
        (_, u, v) => [v, u],
      ),
      { colour: white, texture: news, soft: 0.3, glow: 0.1 },
    ),
  ],

  /** A globe that turns on its foot. */
  "toy 🌏": () => [
    ...placed(shapeToy("toy 🌏"), setAt([0, -0.5, 0], 0, 0, 0, 0.8)),
    pipe(
      gold,
      loop((turn) => [
        1.12 * Math.sin(turn / 2 + 0.3),
        -1.45 - 1.12 * Math.cos(turn / 2 + 0.3),
        0,
      ]).slice(0, -1),
      0.06,
    ),
    form(lathe(dots`0.08 -0.4, 0.1 -0.15, 0.6 -0.08, 0.66 0, 0 0`), gold),
  ],

  /** What "灯" is at home, and what stands on a desk. */
  lamp: stand,
  deskLamp: stand,

  book: openBook,

  /** Closed, and leaning back a little: so one sees the colour of its cover. */
  volume({ accent, tint = accent }) {
    const cover = painted(256, tint, (pen) => {
      boxes(
        pen,
        gold.colour,
      )`0.16 0.2 0.68 0.012, 0.16 0.62 0.68 0.012, 0.3 0.36 0.4 0.03, 0.38 0.44 0.24 0.02`;
    });
    const parts = [
      form(box([0, -1.3, 0.2], [0.95, 1.3, 0.04], 0.02), { ...lacquer(tint), texture: cover }),
      form(box([0, -1.3, -0.2], [0.95, 1.3, 0.04], 0.02), lacquer(tint)),
      form(box([-0.93, -1.3, 0], [0.05, 1.3, 0.22], 0.04), lacquer(tint)),
      form(box([0.02, -1.3, 0], [0.88, 1.24, 0.17], 0.02), { colour: hex("#efe4cc") }),
    ];
    return placed(parts, turned(0.35, 0.12));
  },

  /** Open, its screen towards whoever works on it. */
  laptop({ main, accent, tint = hex("#c9ccd3") }) {
    const shell = { colour: tint, gloss: 0.5, mirror: 0.2 };
    const windows = painted(256, mix(main, white, 0.7), (pen) => {
      boxes(pen, accent)`0.06 0.1 0.3 0.8`;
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
    const lid = setAt([0, -0.1, -0.84], 0, 0.22),
      screen = { colour: white, texture: windows, glow: 0.35 };
    return [
      form(box([0, -0.055, 0], [1.32, 0.055, 0.88], 0.04), shell),
      hollow(board, { colour: white, texture: keys }),
      form(box([0, -0.85, 0], [1.32, 0.85, 0.04], 0.03), shell, lid),
      form(box([0, -0.85, 0.05], [1.24, 0.77, 0.01], 0.02), screen, lid),
    ];
  },

  /** A fridge magnet: a pagoda in enamel, flat, before a gilded plate. */
  magnet: ({ tint }) => [
    ...placed(
      shapeToy("toy 🏯", gold.colour),
      within(moved(0, 0.06, -0.2), stretched(1.06, 1.06, 0.3)),
    ),
    ...placed(shapeToy("toy 🏯", tint), stretched(1, 1, 0.3)),
  ],
} satisfies Record<string, Make>;
