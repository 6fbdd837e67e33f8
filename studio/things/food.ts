import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, type Dot, texture } from "../renderer/paint";
import { ball, form, lathe, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { moved, orbit, type Place, placed, setAt, type Vec } from "../renderer/space";
import { built, type Piece } from "./built";
import { cooked } from "./cooked";
import { coin, glaze, hollow, type Make, type Making, painted, pipe, white } from "./making";
import { browned } from "./plates";

const cup = built(
  ["pale", "turned", 0, -0.08, 0.95, -0.14, 1.05, -0.2, 0.95, -0.1, 0.5, 0, 0, 0],
  ["pale", "turned", 0.66, -1.02, 0.7, -1.05, 0.72, -1, 0.68, -0.6, 0.5, -0.22, 0.36, -0.14],
  ["pale", "pipe", 0.07, 0.66, -0.9, 0, 1, -0.88, 0, 1.02, -0.55, 0, 0.6, -0.42, 0],
);

/** Full to its brim. */
const cupOf =
  (drink: Material): Make =>
  (making) => [
    ...cup(making),
    form(coin([0, 0, 0], 0.66), drink, setAt([0, -0.94], 0, Math.PI / 2)),
  ];

export const teapot: readonly Piece[] = [
  ["clay", "turned", 0, -1.28, 0.4, -1.24, 0.78, -0.9, 0.84, -0.55, 0.66, -0.14, 0.4, 0, 0, 0],
  ["clay", "turned", 0, -1.56, 0.09, -1.54, 0.1, -1.42, 0.05, -1.34, 0.42, -1.26, 0.44, -1.2],
  ["clay", "spout", 0.09, -0.66, -0.4, 0, -0.98, -0.56, 0, -1.07, -0.9, 0, -1.25, -1.12, 0],
  ["clay", "pipe", 0.08, 0.7, -1, 0, 1.2, -1.05, 0, 1.18, -0.5, 0, 0.72, -0.32, 0],
];
export const teacup = (x: number, z: number): readonly Piece[] => [
  ["pale", "round", x, z, 0.31, -0.36, 0.34, -0.46, 0.37, -0.46, 0.32, -0.2, 0.2, -0.03, 0.16, 0],
  ["brew", "round", x, z, 0, -0.38, 0.32, -0.38],
];

/** Thin white china on its saucer, with the lid that holds the leaves back. */
const liddedBowl: readonly Piece[] = [
  ["pearl", "turned", 0, -0.1, 0.55, -0.12, 1, -0.26, 1.04, -0.24, 0.66, 0, 0, 0],
  ["pearl", "turned", 0.78, -1.1, 0.9, -1.16, 0.76, -0.74, 0.5, -0.38, 0.36, -0.28, 0.4, -0.12],
  ["pearl", "turned", 0, -1.46, 0.2, -1.56, 0.24, -1.54, 0.18, -1.4, 0.52, -1.3, 0.78, -1.06],
];
export const teaForGuests: Make = built(...liddedBowl, ...teacup(-1.25, 0.9), ...teacup(1, 1.05));

/** A drink, and the rim of the glass above it. */
const poured = (colour: Colour, drink: readonly Dot[], rim: readonly Dot[]): Part[] => [
  form(lathe(drink), { colour, gloss: 0.9, mirror: 0.35, soft: 0.4 }),
  hollow(lathe(rim), glaze(hex("#dfeaf0"))),
];

/** In a tall glass. */
const tumbler = (colour: Colour): Part[] =>
  poured(
    colour,
    dots`0 -2.02, 0.7 -2.02, 0.56 -0.16, 0 -0.16`,
    dots`0.74 -2.2, 0.71 -2.2, 0.7 -2.04`,
  );
const foot: Piece = ["pearl", "turned", 0, -0.16, 0.57, -0.16, 0.58, 0, 0, 0];

const glassOf =
  (drink: string): Make =>
  (making) => [
    ...tumbler(making.tint ?? hex(drink)),
    ...built(foot)({ ...making, tint: undefined }),
  ];

/** Over ice. */
const iced =
  (colour: string): Make =>
  (making) => [
    ...tumbler(making.tint ?? hex(colour)),
    ...built(
      foot,
      ["water", "box", -0.24, -2.08, 0.2, 0.21, 0.19, 0.21, 0.1],
      ["water", "box", 0.26, -2.04, 0.24, 0.2, 0.2, 0.2, 0.1],
      ["water", "box", 0.04, -2.12, -0.24, 0.22, 0.2, 0.2, 0.1],
      ["scarlet", "pipe", 0.055, 0.1, -1.5, -0.1, 0.42, -2.95, -0.2],
    )({ ...making, tint: undefined }),
  ];

/** So many, white at the foot up to a height, green at the top, and tied in the middle. */
const stalks =
  (count: number, thick: number, pale: number): Make =>
  ({ random }) => {
    const tied = range(count).flatMap((index) => {
      const [x, , z] = orbit(index * 2.4, thick * Math.sqrt(index), 0);
      const [aside, back] = [x * 4 + random.between(-0.1, 0.1), z * 3];
      const green = tone(random.between(0.46, 0.6), 0.13, 138);
      return [
        pipe({ colour: white, gloss: 0.3 }, vecs`${x} 0 ${z}, ${x} ${-pale} ${z}`, thick),
        pipe(
          { colour: green, gloss: 0.3 },
          vecs`${x} ${0.1 - pale} ${z}, ${x} -1.5 ${z}, ${aside} -2.9 ${back}`,
          (at) => thick * (1.1 - 0.6 * at),
        ),
      ];
    });
    const string = lathe(dots`0.33 -1.02, 0.35 -0.98, 0.33 -0.94`);
    return [...tied, form(string, { colour: hex("#c8402c") })];
  };

/** So many buns in a basket of bamboo. */
function steamed({ random, tint = hex("#fbf1e2") }: Making, count: number): Part[] {
  const bun = ([x, y, z]: Vec): Part =>
    form(
      sheet(26, 48, (u, v) => {
        const around = u * Math.PI * 2,
          down = v * Math.PI;
        const pleat = 1 + 0.055 * Math.sin(around * 14 + (1 - v) * 3) * Math.max(0, 1 - v * 2.2);
        const wide = 0.52 * Math.sin(down) ** 0.8 * pleat;
        return [
          x + wide * Math.sin(around),
          y - 0.36 * Math.cos(down) - 0.09 * Math.exp(-((v / 0.1) ** 2)),
          z + wide * Math.cos(around),
        ];
      }),
      { colour: tint, soft: 0.7, gloss: 0.15 },
    );
  const bamboo: Material = {
    colour: hex("#d9a962"),
    gloss: 0.2,
    texture: texture(256, [0, 0], [1, 1], (pen) => {
      for (const line of range(60)) {
        pen.fillStyle = line % 2 ? "rgba(120,70,20,0.25)" : "rgba(255,230,170,0.25)";
        pen.fillRect(random.next(), 0, 0.006, 1);
      }
    }),
  };
  const band = { ...bamboo, colour: hex("#b8823e") };
  return [
    hollow(lathe(dots`1.38 -0.62, 1.5 -0.62, 1.5 0, 1.4 0`), bamboo),
    form(lathe(dots`1.5 -0.56, 1.54 -0.5, 1.54 -0.4, 1.5 -0.34`), band),
    form(lathe(dots`0 -0.3, 1.4 -0.3`), { colour: hex("#e8cf9a") }),
    ...vecs`0 -0.62 0.75, -0.72 -0.62 -0.05, 0.72 -0.62 -0.05, 0 -0.62 -0.7, 0 -1.12 0.02`
      .slice(0, count)
      .map(bun),
  ];
}

/** Served in a vessel of its own, or wrapped by hand. */
const emptyBowl: Make = built([
  "white",
  "turned",
  ...dots`0 -0.14, 0.45 -0.17, 0.8 -0.32, 1.08 -0.6, 1.27 -0.92, 1.36 -1.2, 1.43 -1.2`,
  ...dots`1.33 -0.85, 1.1 -0.48, 0.8 -0.22, 0.62 -0.12, 0.6 0`,
]);

export const food = {
  /** Without milk. */
  americano: cupOf({ colour: hex("#24120a"), gloss: 0.8 }),
  /** Of water. */
  cup: cupOf({ colour: hex("#9fb8bd"), gloss: 0.9, mirror: 0.4 }),

  coffee(making) {
    const milk = texture(256, [-1, -1], [2, 2], (pen) => {
      pen.fillStyle = "#f3e3cd";
      pen.strokeStyle = "#7a4a2a";
      pen.lineWidth = 0.04;
      for (const [y, size] of dots`0.35 0.42, 0.02 0.32, -0.26 0.2`) {
        pen.beginPath();
        pen.moveTo(0, y + size * 0.9);
        pen.bezierCurveTo(-size * 1.7, y, -size, y - size, 0, y - size * 0.25);
        pen.bezierCurveTo(size, y - size, size * 1.7, y, 0, y + size * 0.9);
        pen.fill();
        pen.stroke();
      }
    });
    return cupOf({ colour: hex("#7a4a2a"), gloss: 0.2, texture: milk })(making);
  },

  "toy 🍲": cooked("cooked pot #b8481c leaf#5c8f34 cube#e8d4a8 slice#c87a4c cap#8a5a34"),

  "toy 🥛": glassOf("#f8f2e4"),
  glass: glassOf("#c4dce4"),
  "toy 🍷": (making) => [
    ...poured(
      making.tint ?? hex("#5c0a18"),
      dots`0 -2.15, 0.72 -2.15, 0.74 -1.9, 0.55 -1.5, 0 -1.32`,
      dots`0.56 -2.95, 0.53 -2.95, 0.66 -2.5, 0.74 -2.15`,
    ),
    ...built(["pearl", "turned", 0.1, -1.36, 0.05, -1.2, 0.05, -0.2, 0.6, -0.04, 0.6, 0, 0, 0])({
      ...making,
      tint: undefined,
    }),
  ],
  icedCoffee: iced("#4a2412"),
  plumJuice: iced("#4a1018"),
  lemonade: iced("#f0e4a0"),
  /** With a slice of lemon. */
  juice: (making) => [
    ...iced("#f2a024")(making),
    form(ball([0.62, -2.2, 0.1], [0.06, 0.36, 0.36], 0.3), { colour: hex("#f6d430"), gloss: 0.5 }),
  ],

  emptyBowl,
  /** Whisked until it foams. */
  matcha: (making) => [
    ...emptyBowl({ ...making, tint: making.tint ?? hex("#3a3430") }),
    form(lathe(dots`0 -0.96, 1.3 -0.96`), { colour: hex("#8fb03c"), texture: browned, soft: 0.5 }),
  ],
  /** One in the other. */
  bowls: (making) => range(4).flatMap((up) => placed(emptyBowl(making), moved(0, -0.42 * up))),

  /** Porridge of rice, dates, nuts and beans. */
  "toy 🥣": cooked("cooked porridge #c89a5c bean#8a2a20 bean#e8c890 bean#5a3420 grain#f0dcb0"),

  /** One cup, on its saucer. */
  "toy 🍵": built(
    ["pale", "round", 0, 0, 0.88, -1.1, 0.95, -1.35, 1, -1.35, 0.92, -0.7, 0.6, -0.2, 0.45, -0.1],
    ["brew", "round", 0, 0, 0, -1.15, 0.9, -1.15],
    ["pale", "round", 0, 0, 0, -0.06, 0.9, -0.08, 1.5, -0.2, 1.54, -0.18, 0.8, 0, 0, 0],
  ),

  /** A pot of clay with two cups. */
  tea: built(...teapot, ...teacup(-1.25, 0.9), ...teacup(1, 1.05)),

  liddedBowl: built(...liddedBowl),

  buns: (making) => steamed(making, 5),
  bun: (making) => steamed(making, making.count ?? 1),

  leeks: stalks(13, 0.075, 0.9),
  chives: stalks(48, 0.036, 0.3),

  /** Rice in bamboo leaves, for the Dragon Boat Festival. */
  zongzi({ random, tint: green = tone(0.5, 0.1, 135) }) {
    const veins = painted(256, green, (pen) => {
      for (const line of range(70))
        boxes(
          pen,
          css(line % 2 ? scale(green, 0.5) : mix(green, white, 0.2), 0.5),
        )`0 ${random.next()} 1 0.006`;
    });
    /** Three corners at the foot, one at the top. */
    const wrap = (around: number, down: number): Vec => {
      const edge = 0.8 * Math.sin(down * 1.45) * (1 + 0.2 * Math.cos(around * 3) * down);
      const wide = edge * rounded(down, 0.16);
      return [wide * Math.sin(around), -1.3 * (1 - down), wide * Math.cos(around)];
    };
    const leaf = sheet(30, 49, (u, v) => wrap(u * Math.PI * 2, v));
    const strings = [0.42, 0.56].map((down) => {
      const path = range(33).map((step) => wrap((step / 16) * Math.PI, down));
      return tube(path, 0.035, { rows: 60, sides: 6 });
    });
    const wrapped = (place: Place) => [
      form(leaf, { colour: green, gloss: 0.35, texture: veins }, place),
      ...strings.map((string) => form(string, { colour: hex("#c8402c") }, place)),
    ];
    return [
      form(lathe(dots`0 -0.1, 1.28 -0.1, 1.6 -0.2, 1.63 -0.17, 1.12 0, 0 0`), glaze(white)),
      ...wrapped(setAt([-0.68, -0.1, 0.25], 0.4, 0, 0, 0.95)),
      ...wrapped(setAt([0.72, -0.1, 0.3], 1.3, 0, 0, 0.9)),
      ...wrapped(setAt([0.05, -0.1, -0.75], 2.2)),
    ];
  },
} satisfies Record<string, Make>;
