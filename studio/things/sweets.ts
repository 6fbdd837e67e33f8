import { hex, mix, scale, tone } from "../renderer/colour";
import { bump, dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, disc, fall, spot, stroke, sweep } from "../renderer/paint";
import { ball, box, form, lathe, type Material, mantle, type Part, tube } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, type Vec } from "../renderer/space";
import { fruits } from "./fruits";
import { hollow, leafy, type Make, painted, pipe, white } from "./making";
import { china, onPlate, plate } from "./plates";
import type { Toy } from "./toys";

/** Thin and alight. */
export const cakeCandle: Make = ({ random }) => [
  pipe(
    { colour: hex(random.pick(["#f4708c", "#58a8e8", "#f8c83c", "#6cc070"])), gloss: 0.5 },
    vecs`0 0.03 0, 0 -0.62 0`,
    0.045,
    {
      rows: 3,
    },
  ),
  form(ball([0, -0.76, 0], [0.055, 0.12, 0.055]), { colour: hex("#ffc860"), glow: 1 }),
];

/** Two layers with cream, strawberries around its top, and candles for a birthday. */
const cake: Make = ({ random, tint: told, accent, isBirthday }) => {
  const tint = told ?? hex("#fdf6ea");
  const cream: Material = { colour: tint, soft: 0.7, gloss: 0.3 };
  const glaze: Material = { colour: mix(tint, hex("#e8607c"), 0.75), gloss: 0.8, soft: 0.5 };
  const drip = mantle(14, 90, (around, down) => {
    const long = 0.22 + 0.13 * Math.sin(around * 9) + 0.07 * Math.sin(around * 5 + 1);
    return down < 0.5
      ? orbit(around, 2.6 * down, -1.53)
      : orbit(around, 1.33, -1.53 + (down - 0.5) * 2 * long);
  });
  const swirl = tube(
    range(26).map((step) => orbit(step * 0.95, 0.19 * (1 - step / 26), -step * 0.013)),
    (at) => 0.085 * (1.05 - 0.75 * at),
    { rows: 70, sides: 10 },
  );
  const around = (
    count: number,
    far: number,
    y: number,
    make: (place: Vec, index: number) => Part[],
  ) => range(count).flatMap((index) => make(orbit((index * 2 * Math.PI) / count, far, y), index));
  const own = { main: white, accent, random };
  // On one of blueberries or mangos there are no strawberries.
  const isRed = tint[0] >= tint[1] * 1.7 && tint[0] >= tint[2] * 1.3;
  return [
    form(lathe(dots`0 -0.1, 1.7 -0.1, 1.74 -0.06, 1.7 0, 0 0`), china),
    form(lathe(dots`0 -1.52, 1.26 -1.52, 1.32 -1.46, 1.32 -0.1, 0 -0.1`, 60), cream),
    hollow(drip, glaze),
    ...around(22, 1.34, -0.16, (place) => [form(ball(place, [0.13, 0.12, 0.13], 0, 10), cream)]),
    ...around(8, 1, -1.56, (place, index) =>
      index % 2
        ? [form(swirl, cream, moved(...place))]
        : placed(
            !told || isRed
              ? fruits["toy 🍓"](own)
              : [form(ball([0, -0.8, 0], [0.8, 0.8, 0.8]), cream)],
            setAt([place[0], place[1] + 0.05, place[2]], index, 0, 0, 0.2),
          ),
    ),
    ...around(isBirthday ? 3 : 0, 0.42, -1.52, (place) => placed(cakeCandle(own), moved(...place))),
  ];
};

/** In a clear cup, with pearls at its bottom and a wide straw. */
const milkTea: Make = ({ random, tint = hex("#c08a58"), accent }) => {
  const drink = painted(
    256,
    white,
    (pen) =>
      boxes(
        pen,
        fall(pen, 0, 1, mix(tint, white, 0.55), mix(tint, white, 0.12), scale(tint, 0.7)),
      )`0 0 1 1`,
  );
  const wide = (y: number) => 0.62 - y * 0.115;
  const pearls = range(46).map((index) => {
    const y = -0.14 - (index % 4) * 0.14;
    return orbit(index * 0.56, wide(y) - 0.07, y + random.between(-0.04, 0.04));
  });
  const pearl = ball([0, 0, 0], [0.095, 0.095, 0.095], 0, 10);
  return [
    form(lathe(dots`0 -2, ${wide(-2)} -2, ${wide(0)} -0.04, 0.56 0, 0 0`, 60), {
      colour: white,
      texture: drink,
      gloss: 0.8,
      mirror: 0.3,
      soft: 0.4,
    }),
    ...pearls.map((place) => form(pearl, { colour: hex("#24120c"), gloss: 0.9 }, moved(...place))),
    form(
      lathe(dots`0 -2.62, 0.3 -2.58, 0.62 -2.42, 0.84 -2.14, 0.9 -2.12, 0.9 -2.02, 0.84 -2`, 60),
      { colour: hex("#eef2f4"), gloss: 0.9, mirror: 0.5, soft: 0.6 },
    ),
    pipe(
      { colour: mix(accent, white, 0.2), gloss: 0.5 },
      vecs`0.1 -2.3 0, 0.32 -3.35 -0.05`,
      0.09,
      { rows: 4 },
    ),
  ];
};

/** With a flower pressed into its top. */
const mooncake = (): Part[] => {
  const side = mantle(16, 96, (around, down) => {
    const edge = 0.66 + 0.045 * Math.abs(Math.cos(around * 7)) * Math.min(1, down * 4);
    return down < 0.3
      ? orbit(around, (edge * down) / 0.3, -0.5)
      : orbit(around, edge, -0.5 + (down - 0.3) / 1.4);
  });
  const crust = hex("#c8803a");
  const petals = range(8).map((index) =>
    pipe(
      { colour: hex("#a8602a"), gloss: 0.4 },
      range(9).map((step) => {
        const turn = index * 0.785 + 0.3 * Math.sin((step * Math.PI) / 4);
        return orbit(turn, 0.18 + 0.36 * Math.sin((step * Math.PI) / 8), -0.51);
      }),
      0.028,
      { rows: 20, sides: 8 },
    ),
  );
  return [
    form(side, { colour: crust, gloss: 0.45, soft: 0.4 }),
    form(ball([0, -0.5, 0], [0.12, 0.05, 0.12]), { colour: hex("#a8602a") }),
    ...petals,
  ];
};

/** A ring with icing and sprinkles. */
const doughnut = (index: number): Part[] => {
  const ring = (from: number, to: number, wide: number) =>
    mantle(20, 44, (around, down) => {
      const turn = (from + (to - from) * down) * Math.PI;
      return orbit(around, 0.44 + wide * Math.cos(turn), -0.26 - wide * Math.sin(turn));
    });
  const icing = hex(["#e87a9c", "#5a2c18", "#f4ead8"][index % 3]!);
  const sprinkles = range(26).map((at) => {
    const far = 0.44 + 0.15 * Math.sin(at * 5);
    return form(
      ball([0, 0, 0], [0.045, 0.014, 0.014], 0, 6),
      { colour: hex(["#ffd84a", "#5fc8e8", "#ffffff", "#ff7a5a"][at % 4]!), gloss: 0.4 },
      setAt(orbit(at * 2.4, far, -0.55), at * 1.7),
    );
  });
  return [
    form(ring(1, -1, 0.26), { colour: hex("#d0904c"), soft: 0.5 }),
    form(ring(0.92, 0.08, 0.285), { colour: icing, gloss: 0.8, soft: 0.4 }),
    ...sprinkles,
  ];
};

const croissant = (): Part[] => {
  const path = vecs`-0.62 -0.12 0.4, -0.4 -0.22 0.05, 0 -0.28 -0.1, 0.4 -0.22 0.05, 0.62 -0.12 0.4`;
  const folds = (at: number) =>
    (0.07 + 0.26 * Math.sin(at * Math.PI)) * (1 + 0.13 * Math.abs(Math.sin(at * 22)));
  const baked = { colour: hex("#c8802c"), gloss: 0.5, soft: 0.4 };
  return [pipe(baked, path, folds, { rows: 80, sides: 24 })];
};

/** Egg custard in puff pastry, browned on top. */
const tart = (): Part[] => {
  const crust = mantle(14, 60, (around, down) =>
    orbit(around, 0.58 - 0.2 * down + 0.025 * Math.cos(around * 18), -0.42 * (1 - down)),
  );
  const spots = range(5).map((at) =>
    form(ball(orbit(at * 2.4, 0.1 + 0.06 * at, -0.375), [0.1, 0.012, 0.07], 0, 8), {
      colour: hex("#b8641c"),
      gloss: 0.6,
    }),
  );
  return [
    hollow(crust, { colour: hex("#d89a4c"), gloss: 0.2, soft: 0.4 }),
    form(ball([0, -0.33, 0], [0.53, 0.055, 0.53]), {
      colour: hex("#f8c030"),
      gloss: 0.8,
      soft: 0.6,
    }),
    ...spots,
  ];
};

/** Cream between sponges, under cocoa. */
const cakeSlice: Make = ({ tint = hex("#4a2814") }) => {
  const layers = painted(256, "#f6e8cc", (pen) => {
    for (const top of [0.2, 0.62]) boxes(pen, "#9a6234")`0 ${top} 1 0.18`;
    boxes(pen, tint)`0 0 1 0.07`;
  });
  return [
    plate,
    form(box([0, -0.68, 0], [0.92, 0.56, 0.6], 0.03), {
      colour: white,
      texture: layers,
      soft: 0.5,
    }),
    form(box([0, -1.26, 0], [0.92, 0.03, 0.6], 0.03), { colour: tint, fuzz: 0.4 }),
    ...range(3).map((leaf) =>
      leafy(hex("#4f9a3a"), [0.3, -1.28, 0], orbit(leaf * 2, 0.3, -0.16), 0.1),
    ),
  ];
};

const macaron = (index: number): Part[] => {
  const shape = { colour: tone(0.8, 0.1, index * 60 + 10), soft: 0.6, gloss: 0.2 };
  const shell = lathe(dots`0 -0.17, 0.2 -0.165, 0.33 -0.12, 0.38 -0.04, 0.36 0, 0 0`);
  return [
    form(shell, shape, moved(0, -0.22)),
    form(lathe(dots`0.34 -0.22, 0.35 -0.17, 0.34 -0.12`), { colour: white, soft: 0.7 }),
    form(lathe(dots`0.36 -0.12, 0.38 -0.08, 0.3 0, 0 0`), shape),
  ];
};

/** In its paper, under a swirl of cream. */
const cupcake: Make = ({ random, accent, tint = mix(accent, white, 0.65) }) => {
  const paper = mantle(6, 90, (around, down) =>
    orbit(around, (0.95 - 0.25 * down) * (1 + 0.03 * Math.sin(around * 26)), -1.05 * (1 - down)),
  );
  const swirl = range(60).map((step) =>
    orbit(step * 0.36, 0.72 * (1 - step / 62), -1.12 - step * 0.019),
  );
  const cream = tube(swirl, (at) => 0.27 * (1.05 - 0.7 * at), { rows: 150, sides: 12 });
  return [
    hollow(paper, { colour: mix(accent, white, 0.2), soft: 0.3 }),
    form(ball([0, -1.02, 0], [0.96, 0.26, 0.96]), { colour: hex("#c88a4c"), soft: 0.4 }),
    form(cream, { colour: tint, soft: 0.7, gloss: 0.3 }),
    ...placed(fruits["toy 🍓"]({ main: white, accent, random }), setAt([0, -2.2], 0, 0, 0, 0.22)),
  ];
};

/** A loaf from the oven: a dark crust with flour on it, torn open where it was cut. */
const loaf: Make = ({ random, tint = hex("#a8642c") }) => {
  const cuts = [0.26, 0.42, 0.58, 0.74];
  /** How deep a place lies in one of the slanting cuts, up to 1. */
  const cutAt = (at: number, around: number) =>
    Math.max(...cuts.map((cut) => bump(at - cut - 0.05 * around, 0.022))) * bump(around, 0.5);
  const [dark, pale] = [scale(tint, 0.45), mix(tint, white, 0.4)];
  const crust = painted(768, tint, (pen) => {
    boxes(pen, sweep(pen, 0, 1, pale, tint, scale(tint, 0.65), tint, pale))`0 0 1 1`;
    for (const _ of range(260)) {
      spot(pen, random.next(), random.next(), 0.05, 0.04, random.pick([dark, tint, pale]), 0.3);
    }
    for (const cut of cuts)
      for (const [broad, colour] of [
        [0.05, dark],
        [0.036, mix(tint, pale, 0.4)],
        [0.02, pale],
      ] as const)
        stroke(
          pen,
          colour,
          broad,
        )`0.39 ${cut - 0.035}, 0.45 ${cut - 0.016}, 0.55 ${cut + 0.016}, 0.61 ${cut + 0.035}`;
    for (const _ of range(2600)) {
      const across = 0.5 + random.between(-0.3, 0.3) * random.next();
      disc(pen, across, random.next(), 0.0016, "rgba(255,248,236,0.5)");
    }
  });
  const shape = (at: number, around: number) =>
    0.72 * rounded(at, 0.3) * rounded(1 - at, 0.3) + 0.05 * cutAt(at, around);
  const body = tube(vecs`-1.5 -0.52 0, -0.5 -0.6 0, 0.5 -0.6 0, 1.5 -0.52 0`, shape, {
    rows: 90,
    sides: 60,
    flat: 0.82,
    front: [0, -1, 0],
  });
  return [form(body, { colour: white, texture: crust, soft: 0.3, gloss: 0.12 })];
};

/** What cafés sell. */
export const sweets = {
  "toy 🎂": cake,
  "toy 🍞": loaf,
  "toy 🧋": milkTea,
  "toy 🧁": cupcake,
  cakeSlice,
  macarons: onPlate(6, 0.78, macaron),
} satisfies Record<string, Make>;

/** What people have in their hands one by one, as it lies on a table. */
export const pastries = {
  "toy 🥮": onPlate(3, 0.62, mooncake),
  "toy 🍩": onPlate(3, 0.68, doughnut),
  "toy 🥐": onPlate(4, 0.72, croissant),
  "toy 🥧": onPlate(5, 0.78, tart),
} satisfies Partial<Record<Toy, Make>>;
