import { over } from "../figures/skull";
import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { texture } from "../renderer/paint";
import {
  add,
  ball,
  box,
  bump,
  dots,
  form,
  furry,
  lathe,
  type Material,
  moved,
  type Part,
  range,
  rounded,
  type Sheet,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { gold, lacquer, type Make, type Making, white } from "../things/making";
import { type Fabric, lay } from "./fabric";
import { cloth, coral, turquoise } from "./tailor";

/** Polished, so that lamps show in it. */
const silver: Material = { colour: [0.5, 0.52, 0.57], gloss: 0.85, mirror: 0.22 };
const pearl: Material = { colour: white, gloss: 0.8 };

const woven = ({ random }: Making, fabric: Fabric, [wide, tall]: readonly [number, number]) =>
  texture(320, [0, 0], [wide, tall], (pen) => lay(pen, fabric, [0, 0], [wide, tall], random));

/** Around the head between two heights, 0 at the ears and π/2 at the crown; it swells a little. */
function band(low: number, high: number, out: number, swell = 0.04): Sheet {
  return sheet(8, 54, (u, v) =>
    over((u * 2 - 1) * Math.PI, high + (low - high) * v, out + swell * Math.sin(v * Math.PI)),
  );
}

/** All of the head above a height. */
const dome = (low: number, out: number, bulge = 0) =>
  sheet(20, 54, (u, v) =>
    over((u * 2 - 1) * Math.PI, Math.PI / 2 + (low - Math.PI / 2) * v, out + bulge * (1 - v * v)),
  );

const ring = (up: number, out: number, thick: number, detail = 1) =>
  tube(
    range(40).map((step) => over((step / 39) * Math.PI * 2 + Math.PI, up, out)),
    () => thick,
    { rows: 56 * detail, sides: 12 * detail },
  );

const bead = (at: Vec, size: number, material: Material) =>
  form(ball(at, [size, size, size], 0, 8), material);

/** Beads that hang one below the other. */
const string = ([x, y, z]: Vec, long: number, size: number, materials: readonly Material[]) =>
  range(Math.round(long / (size * 1.9))).map((index) =>
    bead([x, y + index * size * 1.9, z], size, materials[index % materials.length]!),
  );

/** Petals around a middle, open towards the viewer. */
function blossom(at: Vec, size: number, colour: Colour, heart = hex("#f6c945")): Part[] {
  const petals = range(5).map((petal) => {
    const angle = petal * 1.2566 + at[0] * 3;
    const place = within(
      moved(at[0] + Math.sin(angle) * size * 0.6, at[1] - Math.cos(angle) * size * 0.6, at[2]),
      turned(0, 0.3 * Math.cos(angle), angle),
    );
    return form(
      ball([0, 0, 0], [size * 0.46, size * 0.6, size * 0.14], 0, 12),
      { colour: petal % 2 ? colour : mix(colour, white, 0.18), soft: 0.7 },
      place,
    );
  });
  return [...petals, bead(add(at, [0, 0, size * 0.14]), size * 0.26, cloth(heart))];
}

const leaf = (at: Vec, turn: number, size: number) =>
  form(
    ball([0, -size * 0.6, 0], [size * 0.24, size * 0.6, size * 0.06], 0, 10),
    { colour: tone(0.52, 0.12, 140), soft: 0.5 },
    within(moved(...at), turned(0, 0, turn)),
  );

/** A thin plate that stands on the head: its outline from left to right, seen from the front. */
const plate = (outline: readonly Vec[], wide: (at: number) => number, material: Material) =>
  form(
    tube(outline, (at) => wide(at) * rounded(at, 0.15), { rows: 34, flat: 0.22 }),
    material,
  );

/** What is worn on the head, in the head's own coordinates. */
export const headwear = {
  /** Horns, flowers and a fringe of silver, as in the hills of Guizhou. */
  silver({ accent }) {
    const horn = (side: number) =>
      plate(
        vecs`${side * 0.1} -1.02 0.3, ${side * 0.55} -1.32 0.28, ${side * 0.9} -1.7 0.2, ${side * 0.8} -2.18 0.16`,
        (at) => 0.17 - 0.1 * at,
        silver,
      );
    const fringe = range(15).flatMap((index) => {
      const [x, y, z] = over((index / 7 - 1) * 1.05, 0.42, 0.22);
      return string([x, y, z + 0.02], 0.16 + 0.05 * (index % 2), 0.034, [silver]);
    });
    const flowers = range(7).flatMap((index) =>
      blossom(
        over((index / 3 - 1) * 0.95, 0.84 + 0.1 * (index % 2), 0.24),
        0.15,
        silver.colour,
        accent,
      ),
    );
    return [
      form(band(0.42, 0.72, 0.2), silver),
      form(dome(0.7, 0.18, 0.05), silver),
      ...[-1, 1].map(horn),
      ...flowers,
      ...fringe,
      ...[-1, 1].flatMap((side) => string(over(side * 1.35, 0.3, 0.2), 0.75, 0.045, [silver])),
    ];
  },

  /** A thick rim of fox fur around brocade. */
  fur(making) {
    const { main, accent } = making;
    const fabric: Fabric = { weave: "medallions", base: main, figure: accent, size: 0.3 };
    return [
      form(dome(0.6, 0.2, 0.1), { ...cloth(main), texture: woven(making, fabric, [3, 1]) }),
      form(furry(ring(0.62, 0.2, 0.27, 4), 0.13, 3), {
        colour: hex("#a5672f"),
        fuzz: 0.9,
        soft: 0.4,
      }),
      bead([0, -1.36, 0], 0.09, coral),
    ];
  },

  /** Strings of coral and turquoise on both sides of the face. */
  beads({ main }) {
    const jewels = range(11).flatMap((index) => {
      const at = over((index / 5 - 1) * 1.25, 0.55, 0.24);
      return [bead(at, 0.085, index % 2 ? turquoise : coral)];
    });
    const sides = [-1, 1].flatMap((side) =>
      [1.12, 1.27, 1.42].flatMap((around, row) => {
        const [x, y, z] = over(side * around, 0.4, 0.2);
        return string([x * 1.03, y, z], 1.15 + 0.14 * row, 0.052, [
          coral,
          coral,
          turquoise,
          coral,
          pearl,
        ]);
      }),
    );
    return [
      form(band(0.42, 0.68, 0.19), cloth(scale(main, 0.5))),
      form(dome(0.66, 0.2, 0.03), cloth(scale(main, 0.7))),
      ...jewels,
      ...sides,
    ];
  },

  /** Fresh flowers behind one ear. */
  blossoms({ accent }) {
    const flowers: [number, number, number][] = [
      [1.02, 0.45, 0.28],
      [0.7, 0.84, 0.23],
      [1.3, 0.85, 0.2],
    ];
    return [
      ...flowers.map(([around, up], index) => leaf(over(around, up, 0.16), 0.7 + index, 0.34)),
      ...flowers.flatMap(([around, up, size], index) =>
        blossom(over(around, up, 0.22), size, index ? mix(accent, white, 0.5) : white),
      ),
    ];
  },

  wreath({ main, accent, random }) {
    return range(17).flatMap((index) => {
      const around = (index / 16) * 5 - 2.5;
      const at = over(around, 0.74 + 0.05 * Math.sin(index * 2), 0.17);
      const colour = random.pick([main, accent, white, tone(0.8, 0.11, 5)]);
      return [leaf(at, around + random.between(-1, 1), 0.26), ...blossom(at, 0.13, colour)];
    });
  },

  /** Cloth wound around the head, its end hanging down at one side. */
  turban(making) {
    const { main, accent } = making;
    const fabric: Fabric = { weave: "stripes", base: scale(main, 0.6), figure: accent, size: 0.3 };
    const striped = { ...cloth(main), texture: woven(making, fabric, [1.2, 3]) };
    const coils = range(4).map((coil) =>
      form(ring(0.52 + coil * 0.17, 0.2 - 0.02 * coil, 0.15), striped),
    );
    const [x, y, z] = over(1.45, 0.5, 0.28);
    const end = tube(
      [
        [x, y, z],
        [x + 0.08, y + 0.6, z],
        [x, y + 1.4, z + 0.1],
      ],
      (at) => 0.12 + 0.05 * at,
      { flat: 0.3 },
    );
    return [
      form(dome(0.9, 0.16), cloth(scale(main, 0.4))),
      ...coils,
      form(end, striped),
      ...string(add([x, y, z], [0, 1.42, 0.1]), 0.2, 0.04, [coral]),
    ];
  },

  /** Four corners and much embroidery. */
  doppa(making) {
    const { main, accent } = making;
    const fabric: Fabric = {
      weave: "flowers",
      base: scale(main, 0.45),
      figure: accent,
      size: 0.26,
    };
    const sewn = { ...cloth(main), texture: woven(making, fabric, [4, 1]) };
    const cap = sheet(18, 60, (u, v) => {
      const around = (u * 2 - 1) * Math.PI;
      const corner = 0.1 * Math.abs(Math.cos(2 * around)) ** 6 * (1 - v);
      const [x, y, z] = over(around, Math.PI / 2 + (0.66 - Math.PI / 2) * v ** 0.7, 0.17 + corner);
      return [x, Math.min(y, -0.72) - 0.12 * (1 - v), z];
    });
    return [form(cap, sewn), form(ring(0.68, 0.17, 0.035), gold)];
  },

  /** A bride's or empress's crown: gold that trembles with each step. */
  phoenix({ accent }) {
    const rays = range(9).flatMap((index) => {
      const lean = (index / 4 - 1) * 1.15;
      const high = 0.72 - 0.24 * Math.abs(lean);
      const root = over(lean * 0.75, 0.84, 0.14);
      const tip: Vec = [root[0] + Math.sin(lean) * high, root[1] - Math.cos(lean) * high, root[2]];
      const jewel = index % 2 ? pearl : { colour: accent, gloss: 0.8 };
      return [
        plate(
          [root, add(root, [0, -0.03, 0.1]), tip],
          (at) => 0.05 + 0.09 * bump(at - 0.7, 0.25),
          gold,
        ),
        bead(add(tip, [0, 0.08, 0.08]), 0.07, jewel),
      ];
    });
    const swings = [-1, 1].flatMap((side) =>
      [1.05, 1.25].flatMap((around, row) => {
        const at = over(side * around, 0.62, 0.24);
        return [bead(at, 0.1, gold), ...string(at, 0.85 - 0.2 * row, 0.036, [gold, pearl, pearl])];
      }),
    );
    return [
      form(band(0.64, 0.84, 0.17), gold),
      ...rays,
      ...blossom(over(0, 0.74, 0.24), 0.13, [0.75, 0.45, 0.12], tone(0.5, 0.2, 25)),
      ...swings,
    ];
  },

  /** A wide cone of woven bamboo. */
  bamboo(making) {
    const straw = tone(0.72, 0.08, 80);
    const fabric: Fabric = { weave: "checks", base: straw, figure: scale(straw, 0.5), size: 0.05 };
    const cone = lathe(dots`0 -1.62, 0.12 -1.6, 0.9 -1.06, 1.62 -0.66, 1.66 -0.62`, 48);
    const material = { ...cloth(straw), texture: woven(making, fabric, [3, 1]) };
    return [{ ...form(cone, material, turned(0, 0.12)), open: true }];
  },

  /** An official's cap with two wings. */
  official({ accent }) {
    const black = { colour: hex("#17151a"), gloss: 0.25, fuzz: 0.3 };
    return [
      form(dome(0.5, 0.14), black),
      form(ball([0, -1.12, -0.36], [0.56, 0.42, 0.36], 0.3), black),
      ...[-1, 1].map((side) =>
        form(ball([side * 1.28, -0.72, -0.42], [0.6, 0.13, 0.03], 0.1), black),
      ),
      form(box([0, -0.82, 0.72], [0.1, 0.12, 0.03]), { colour: accent, gloss: 0.7 }),
      form(ring(0.5, 0.14, 0.03), gold),
    ];
  },

  /** Tulle that falls from a small crown. */
  veil() {
    const fall = sheet(24, 50, (u, v) => {
      const around = 1.2 + u * (Math.PI * 2 - 2.4);
      const [x, y, z] = over(around, 0.95 - 1.1 * Math.min(1, v * 2.2), 0.22 + 0.3 * v);
      const low = Math.max(0, v - 0.45) * 5.4;
      const fold = 1 + 0.06 * Math.sin(around * 11) * v + 0.22 * low;
      return [x * fold, y + low, z * (1 + 0.05 * Math.sin(around * 11) * v) - 0.1 * low];
    });
    return [
      { sheet: fall, open: true, material: { colour: [0.9, 0.9, 0.92], soft: 1, glow: 0.12 } },
      ...range(11).flatMap((index) => {
        const lean = index / 5 - 1;
        const [x, y, z] = over(lean * 0.95, 0.92, 0.16);
        return [
          bead([x, y, z], 0.055, pearl),
          bead([x, y - 0.11 * (1 - lean * lean), z], 0.045, silver),
        ];
      }),
    ];
  },

  /** A summer hat with a ribbon. */
  straw(making) {
    const straw = tone(0.86, 0.07, 85);
    const fabric: Fabric = { weave: "checks", base: straw, figure: scale(straw, 0.7), size: 0.06 };
    const material = { ...cloth(straw), texture: woven(making, fabric, [3, 1]) };
    const brim = sheet(8, 60, (u, v) => {
      const around = (u * 2 - 1) * Math.PI,
        wide = 0.78 + 0.72 * v;
      return [
        Math.sin(around) * wide,
        -0.72 + 0.1 * v * v + 0.06 * v * Math.sin(around * 3),
        Math.cos(around) * wide * 1.05,
      ];
    });
    const back = turned(0, 0.16);
    return [
      { ...form(brim, material, back), open: true },
      form(lathe(dots`0 -1.36, 0.5 -1.34, 0.72 -1.2, 0.8 -0.7`), material, back),
      form(lathe(dots`0.78 -0.95, 0.83 -0.93, 0.86 -0.74, 0.82 -0.7`), cloth(making.accent), back),
    ];
  },

  beret({ accent }) {
    const wool = cloth(mix(accent, scale(accent, 0.5), 0.4));
    return [
      form(ball([0.14, -0.92, -0.16], [0.98, 0.3, 0.95], 0, 34), wool, turned(0, -0.1, 0.14)),
      form(
        tube(vecs`0.2 -1.2 -0.1, 0.23 -1.34 -0.1`, () => 0.035, { rows: 4 }),
        wool,
      ),
    ];
  },

  /** Knitted, with a bobble. */
  beanie(making) {
    const { accent } = making;
    const ribs: Fabric = { weave: "stripes", base: accent, figure: scale(accent, 0.6), size: 0.07 };
    const knit = { ...cloth(accent), texture: woven(making, ribs, [4, 1]) };
    return [
      form(dome(0.56, 0.17, 0.09), knit),
      form(band(0.44, 0.7, 0.2, 0.05), knit),
      form(furry(ball([0, -1.42, -0.05], [0.26, 0.26, 0.26], 0, 30), 0.12, 5), cloth(white)),
    ];
  },

  cap({ accent }) {
    const cotton = cloth(accent);
    const visor = sheet(10, 24, (u, v) => {
      const around = (u * 2 - 1) * 0.95;
      const [x, y, z] = over(around, 0.52, 0.14);
      return [x * (1 + 0.1 * v), y + 0.1 * v, z + 0.62 * v * Math.cos(around)];
    });
    return [
      form(dome(0.5, 0.15, 0.05), cotton),
      { ...form(visor, cloth(scale(accent, 0.7))), open: true },
      bead([0, -1.21, -0.05], 0.05, cotton),
    ];
  },

  /** A builder's helmet. */
  hardhat() {
    const shell: Material = { colour: tone(0.84, 0.16, 88), gloss: 0.6 };
    return [
      form(dome(0.46, 0.2, 0.1), shell),
      form(band(0.4, 0.5, 0.24, 0.14), shell),
      form(
        tube(vecs`0 -1 0.72, 0 -1.28 0.1, 0 -1.05 -0.7`, () => 0.07, { flat: 2 }),
        { ...shell, colour: scale(shell.colour, 0.85) },
      ),
    ];
  },

  /** An astronaut's, with its visor up. */
  visor() {
    const shell: Material = { colour: white, gloss: 0.7, mirror: 0.15 };
    const opening = (up: number) => 1.02 * Math.sqrt(Math.max(0, 1 - ((up + 0.08) / 0.86) ** 2));
    const rim = range(49).map((step): Vec => {
      const way = (step / 48) * Math.PI * 2,
        up = -0.08 + 0.86 * Math.cos(way);
      return over(Math.sign(Math.sin(way)) * opening(up), up, 0.34);
    });
    return [
      form(
        sheet(40, 60, (u, v) => {
          const up = Math.PI / 2 - v * (Math.PI / 2 + 1),
            free = opening(up);
          return over(free + u * (Math.PI * 2 - 2 * free), up, 0.32);
        }),
        shell,
      ),
      form(
        tube(rim, () => 0.07, { rows: 90, sides: 10 }),
        gold,
      ),
    ];
  },

  /** Flat and square, with a tassel, for the last day of school. */
  mortarboard() {
    const black = { colour: hex("#1b1a22"), fuzz: 0.3 };
    const board = within(moved(0, -1.2), turned(0.5, -0.16));
    return [
      form(dome(0.55, 0.14), black),
      form(box([0, 0, 0], [0.98, 0.045, 0.98], 0.02), black, board),
      form(
        tube(vecs`0 -1.26 0, 0.7 -1.2 0.5, 0.84 -0.6 0.56`, () => 0.026),
        gold,
      ),
      form(lathe(dots`0.03 -0.62, 0.07 -0.56, 0.1 -0.25, 0 -0.24`), gold, moved(0.84, 0, 0.56)),
    ];
  },

  chef() {
    const linen = cloth(white);
    return [
      form(lathe(dots`0.79 -1.25, 0.8 -0.7, 0.78 -0.66`), linen),
      ...range(9).map((puff) => {
        const turn = (puff / 9) * Math.PI * 2;
        return form(
          ball([Math.sin(turn) * 0.55, -1.5, Math.cos(turn) * 0.55], [0.5, 0.42, 0.5]),
          linen,
        );
      }),
    ];
  },

  /** As in fairy tales: points with a stone on each. */
  crown({ accent }) {
    const wall = sheet(10, 91, (u, v) => {
      const around = (u * 2 - 1) * Math.PI,
        point = Math.abs((((u * 10) % 1) - 0.5) * 2);
      const wide = 0.66 + 0.08 * (1 - v);
      return [
        Math.sin(around) * wide,
        -0.86 - (1 - v) * (0.2 + 0.34 * point),
        Math.cos(around) * wide,
      ];
    });
    return [
      { ...form(wall, gold), open: true },
      ...range(10).map((index) => {
        const turn = (index / 10) * Math.PI * 2;
        return bead([Math.sin(turn) * 0.75, -1.44, Math.cos(turn) * 0.75], 0.065, pearl);
      }),
      ...[-0.4, 0, 0.4].map((turn) =>
        bead([Math.sin(turn) * 0.7, -0.98, Math.cos(turn) * 0.7], 0.09, lacquer(accent)),
      ),
    ];
  },

  /** A general's, with a red plume. */
  helmet() {
    const steel: Material = { colour: [0.2, 0.21, 0.25], gloss: 0.8, mirror: 0.3 };
    const plume = range(9).map((index) =>
      form(
        tube(
          vecs`0 -1.5 0, ${(index - 4) * 0.05} -2 -0.1, ${(index - 4) * 0.12} -1.9 -0.55, ${(index - 4) * 0.15} -1.3 -0.8`,
          (at) => 0.09 * rounded(at, 0.4),
        ),
        cloth(tone(0.5, 0.2, 27)),
      ),
    );
    const cheeks = [-1, 1].map((side) =>
      form(
        sheet(12, 12, (u, v) => {
          const way = side > 0 ? u : 1 - u;
          return over(side * (1.12 + way * 0.85), 0.4 - 1.05 * v, 0.18);
        }),
        steel,
      ),
    );
    return [
      form(dome(0.42, 0.17, 0.1), steel),
      ...cheeks,
      form(ring(0.44, 0.19, 0.05), gold),
      form(lathe(dots`0.03 -1.62, 0.1 -1.5, 0.2 -1.2, 0.3 -1.12`), gold),
      plate(vecs`0 -0.62 0.86, 0 -0.9 0.84, 0 -1.2 0.7`, (at) => 0.16 - 0.1 * at, gold),
      ...plume,
    ];
  },

  /** A paper cone for a birthday. */
  party({ main, accent }) {
    const paper = texture(200, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = css(main);
      pen.fillRect(0, 0, 1, 1);
      pen.fillStyle = css(accent);
      for (const stripe of range(6)) pen.fillRect(stripe / 6, 0, 1 / 12, 1);
    });
    return [
      form(lathe(dots`0.02 -2.05, 0.55 -0.95`), { colour: main, texture: paper, gloss: 0.2 }),
      form(furry(ball([0, -2.08, 0], [0.16, 0.16, 0.16], 0, 20), 0.1, 2), cloth(white)),
    ];
  },

  /** Of a young deer, with a few flowers between them. */
  antlers({ accent }) {
    const horn: Material = { colour: tone(0.62, 0.07, 60), gloss: 0.25 };
    const branch = (path: Vec[], thick: number) =>
      form(
        tube(path, (at) => thick * (1 - 0.7 * at) * rounded(at, 0.2)),
        horn,
      );
    return [-1, 1].flatMap((side) => [
      branch(
        vecs`${side * 0.34} -0.92 0.1, ${side * 0.6} -1.4 0.08, ${side * 0.56} -1.85 0.1, ${side * 0.78} -2.2 0.12`,
        0.075,
      ),
      branch(
        vecs`${side * 0.58} -1.35 0.08, ${side * 0.9} -1.55 0.1, ${side * 1} -1.85 0.12`,
        0.055,
      ),
      branch(
        vecs`${side * 0.56} -1.75 0.1, ${side * 0.38} -1.95 0.12, ${side * 0.36} -2.15 0.12`,
        0.045,
      ),
      ...blossom([side * 0.4, -0.92, 0.34], 0.14, accent),
      ...blossom([side * 0.58, -0.78, 0.28], 0.1, white),
    ]);
  },
} satisfies Record<string, Make>;

export type HeadwearName = keyof typeof headwear;

/** These need room above them. */
export const tallHats = new Set<HeadwearName>(["silver", "antlers", "helmet", "party"]);
