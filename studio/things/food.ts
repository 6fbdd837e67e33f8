import { css, hex, mix, scale, tone } from "../renderer/colour";
import { boxes, texture } from "../renderer/paint";
import {
  dots,
  form,
  lathe,
  type Material,
  moved,
  type Part,
  type Place,
  placed,
  range,
  rounded,
  setAt,
  sheet,
  tube,
  type Vec,
  vecs,
} from "../renderer/sculpt";
import { served } from "./dishes";
import { coin, glaze, labelled, leafy, type Make, painted, white } from "./making";
import { shapeToy } from "./toys";

/** Served in a vessel of its own, or wrapped by hand. */
export const food = {
  /** Braised until it shines. */
  meat: served("cubes #7a2c12 #8f3414 #a8481e #6a2410 #5c8f34"),

  /** Whole, in its sauce. */
  fish: (making) => [
    ...served("cubes #8a3a14 #5c8f34 #c8402c #8a3a14")(making).filter((_, index) => index < 12),
    ...placed(shapeToy("beast 🐟", hex("#b8682c")), setAt([0, -0.2, 0.3], -0.2, -0.2, 0, 0.62)),
  ],

  stirfry: served("cubes #b8742a #5f9f3a #d8402c #e8b04a #7cb04a #c8743a"),

  bottle(making) {
    const { main, accent } = making;
    const flask = dots`0.2 -2.7, 0.21 -2.2, 0.26 -2.0, 0.5 -1.75, 0.56 -1.5, 0.56 -0.12, 0.5 0, 0 0`;
    const place = [0.3, 0.45, 0.4, 0.32] as const;
    const glass = labelled(making, mix(main, white, 0.1), scale(main, 0.25), place, white);
    const cap = { colour: scale(accent, 0.8), gloss: 0.4 };
    return [
      form(lathe(flask), { ...glass, mirror: 0.8, glow: 0.08 }),
      form(lathe(dots`0 -2.95, 0.22 -2.93, 0.24 -2.88, 0.24 -2.62`), cap),
    ];
  },

  coffee({ main }) {
    const china = glaze(mix(main, white, 0.3));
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
    const cup = lathe(dots`0.66 -1.02, 0.7 -1.05, 0.72 -1.0, 0.68 -0.6, 0.5 -0.22, 0.36 -0.14`);
    const handle = vecs`0.66 -0.9 0, 1.0 -0.88 0, 1.02 -0.55 0, 0.6 -0.42 0`;
    return [
      form(lathe(dots`0 -0.08, 0.95 -0.14, 1.05 -0.2, 0.95 -0.1, 0.5 0, 0 0`), glaze(white)),
      { ...form(cup, china), open: true },
      form(tube(handle, 0.07), china),
      form(
        coin([0, 0, 0], 0.66),
        { colour: hex("#7a4a2a"), gloss: 0.2, texture: milk },
        setAt([0, -0.94], 0, Math.PI / 2),
      ),
    ];
  },

  /** A pot of clay with two cups. */
  tea({ main, random, tint }) {
    const clay = glaze(tint ?? hex("#7a3a26"));
    const spout = vecs`-0.7 -0.5 0, -1.05 -0.7 0, -1.25 -1.12 0`;
    const handle = vecs`0.7 -1.0 0, 1.2 -1.05 0, 1.18 -0.5 0, 0.72 -0.32 0`;
    const cup = (place: Place): Part[] => [
      {
        ...form(lathe(dots`0.34 -0.46, 0.36 -0.46, 0.32 -0.2, 0.2 -0.03, 0.16 0`), china, place),
        open: true,
      },
      form(lathe(dots`0 -0.38, 0.32 -0.38`), { colour: hex("#b8741e"), gloss: 0.5 }, place),
    ];
    const china = glaze(mix(main, white, 0.7));
    return [
      form(lathe(dots`0 -1.28, 0.4 -1.24, 0.78 -0.9, 0.84 -0.55, 0.66 -0.14, 0.4 0, 0 0`), clay),
      form(lathe(dots`0 -1.56, 0.09 -1.54, 0.1 -1.42, 0.05 -1.34, 0.42 -1.26, 0.44 -1.2`), clay),
      form(
        tube(spout, (at) => 0.17 - 0.08 * at),
        clay,
      ),
      form(tube(handle, 0.08), clay),
      ...cup(moved(-1.25, 0, 0.9)),
      ...cup(moved(1, 0, 1.05)),
      ...range(3).map((leaf) => {
        const way: Vec = [random.between(0.3, 0.7), -0.1 * leaf, random.between(-0.4, 0.5)];
        return leafy(tone(0.5, 0.12, 140), [1.4 + leaf * 0.1, -0.05, 0.3], way, 0.16);
      }),
    ];
  },

  /** A full glass between the fruit that it was pressed from. */
  juice: () => [
    form(lathe(dots`0.64 -2.2, 0.62 -1.9, 0.5 -0.08, 0.46 0, 0 0`), {
      colour: hex("#ff9a1a"),
      gloss: 0.7,
      mirror: 0.6,
      soft: 0.8,
      glow: 0.1,
    }),
    form(lathe(dots`0 -1.98, 0.61 -1.98`), { colour: hex("#ffb43a"), gloss: 0.5, glow: 0.1 }),
    form(tube(vecs`0.1 -1.6 0, 0.34 -2.6 0, 0.52 -3.0 0.02`, 0.06), {
      colour: hex("#3fae6a"),
      gloss: 0.4,
    }),
    ...placed(shapeToy("toy 🍊"), setAt([-1.15, 0, 0.1], 0.2, 0, 0, 0.5)),
    ...placed(shapeToy("toy 🍊"), setAt([1.1, 0, 0.4], -0.3, 0, 0, 0.42)),
  ],

  /** Steamed, in a basket of bamboo. */
  buns({ random }) {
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
        { colour: hex("#fbf1e2"), soft: 0.7, gloss: 0.15 },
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
      { ...form(lathe(dots`1.38 -0.62, 1.5 -0.62, 1.5 0, 1.4 0`), bamboo), open: true },
      form(lathe(dots`1.5 -0.56, 1.54 -0.5, 1.54 -0.4, 1.5 -0.34`), band),
      form(lathe(dots`0 -0.3, 1.4 -0.3`), { colour: hex("#e8cf9a") }),
      ...vecs`0 -0.62 0.75, -0.72 -0.62 -0.05, 0.72 -0.62 -0.05, 0 -0.62 -0.7, 0 -1.12 0.02`.map(
        bun,
      ),
    ];
  },

  /** Rice in bamboo leaves, for the Dragon Boat Festival. */
  zongzi({ random }) {
    const green = tone(0.5, 0.1, 135);
    const veins = painted(256, css(green), (pen) => {
      for (const line of range(70))
        boxes(pen, css(tone(line % 2 ? 0.4 : 0.6, 0.1, 130), 0.5))`0 ${random.next()} 1 0.006`;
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
