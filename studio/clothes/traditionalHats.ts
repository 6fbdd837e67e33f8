import { over } from "../figures/skull";
import { hex, mix, scale, tone } from "../renderer/colour";
import { bump, dots, range, vecs } from "../renderer/curves";
import { ball, box, form, furry, lathe } from "../renderer/sculpt";
import { add, turned } from "../renderer/space";
import { gold, lacquer, type Make } from "../things/making";
import { cloth, coral, sewn, turquoise, woven } from "./fabric";
import { band, bead, blossom, dome, leaf, plate, ring, silver, string } from "./headParts";
import { pearl, white } from "./trimmings";

/** As they are worn in the mountains, on the steppe and on the stage. */
export const traditional = {
  /** Horns and a fringe of silver, as in the hills of Guizhou. */
  silver() {
    const sides = [-1, 1].flatMap((side) => [
      plate(
        vecs`${side * 0.1} -1.02 0.3, ${side * 0.55} -1.32 0.28, ${side * 0.9} -1.7 0.2, ${side * 0.8} -2.18 0.16`,
        (at) => 0.17 - 0.1 * at,
        silver,
      ),
      ...string(over(side * 1.35, 0.3, 0.2), 0.75, 0.045, silver),
    ]);
    const fringe = range(15).flatMap((index) =>
      string(over((index / 7 - 1) * 1.05, 0.42, 0.24), 0.16 + 0.05 * (index % 2), 0.034, silver),
    );
    const cap = [form(band(0.42, 0.72, 0.2), silver), form(dome(0.7, 0.18, 0.05), silver)];
    return [...cap, ...sides, ...fringe];
  },

  /** A thick rim of fox fur around brocade. */
  fur({ main, accent, random }) {
    const brocade = sewn(woven("medallions", main, accent), [3, 1], random);
    const fox = { colour: hex("#a5672f"), fuzz: 0.9, soft: 0.4 };
    return [
      form(dome(0.6, 0.2, 0.1), brocade),
      form(furry(ring(0.62, 0.2, 0.27, 4), 0.13, 3), fox),
      bead([0, -1.36, 0], 0.09, coral),
    ];
  },

  /** Strings of coral and turquoise on both sides of the face. */
  beads({ main }) {
    const jewels = range(11).map((index) =>
      bead(over((index / 5 - 1) * 1.25, 0.55, 0.24), 0.085, index % 2 ? turquoise : coral),
    );
    const sides = [-1, 1].flatMap((side) =>
      range(3).flatMap((row) => {
        const at = over(side * (1.12 + 0.15 * row), 0.4, 0.23);
        return string(at, 1.15 + 0.14 * row, 0.052, coral, coral, turquoise, coral, pearl);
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
    return vecs`1.02 0.45 0.28, 0.7 0.84 0.23, 1.3 0.85 0.2`.flatMap(
      ([around, up, size], index) => [
        leaf(over(around, up, 0.16), 0.7 + index, 0.34),
        ...blossom(over(around, up, 0.22), size, index ? mix(accent, white, 0.5) : white),
      ],
    );
  },

  wreath({ main, accent, random }) {
    return range(17).flatMap((index) => {
      const around = (index / 16) * 5 - 2.5;
      const at = over(around, 0.74 + 0.05 * Math.sin(index * 2), 0.17);
      const colour = random.pick([main, accent, white, tone(0.8, 0.11, 5)]);
      return [leaf(at, around + random.between(-1, 1), 0.26), ...blossom(at, 0.13, colour)];
    });
  },

  /** Cloth wound around the head. */
  turban({ main, accent, random }) {
    const striped = sewn(woven("stripes", scale(main, 0.6), accent), [1.2, 3], random);
    const coils = range(4).map((coil) => ring(0.52 + coil * 0.17, 0.2 - 0.02 * coil, 0.15));
    return [
      form(dome(0.9, 0.16), cloth(scale(main, 0.4))),
      ...coils.map((piece) => form(piece, striped)),
    ];
  },

  /** Four corners and much embroidery. */
  doppa({ main, accent, random }) {
    const velvet = sewn(woven("flowers", scale(main, 0.45), accent, 0.26), [4, 1], random);
    const cap = lathe(dots`0 -1.46, 0.36 -1.4, 0.66 -1.16, 0.8 -0.8`, 5);
    return [form(cap, velvet), form(ring(0.68, 0.17, 0.035), gold)];
  },

  /** A bride's or empress's crown: gold that trembles with each step. */
  phoenix({ accent }) {
    const rays = range(9).flatMap((index) => {
      const lean = (index / 4 - 1) * 1.15;
      const high = 0.72 - 0.24 * Math.abs(lean);
      const root = over(lean * 0.75, 0.84, 0.14),
        bend = add(root, [0, -0.03, 0.1]),
        tip = add(root, [Math.sin(lean) * high, -Math.cos(lean) * high, 0]);
      return [
        plate([root, bend, tip], (at) => 0.05 + 0.09 * bump(at - 0.7, 0.25), gold),
        bead(add(tip, [0, 0.08, 0.08]), 0.07, index % 2 ? pearl : lacquer(accent)),
      ];
    });
    const swings = [-1, 1].flatMap((side) =>
      [1.05, 1.25].flatMap((around, row) => {
        const at = over(side * around, 0.62, 0.24);
        return [bead(at, 0.1, gold), ...string(at, 0.85 - 0.2 * row, 0.036, gold, pearl, pearl)];
      }),
    );
    const flower = blossom(over(0, 0.74, 0.24), 0.13, gold.colour, tone(0.5, 0.2, 25));
    return [form(band(0.64, 0.84, 0.17), gold), ...rays, ...flower, ...swings];
  },

  /** A wide cone of woven bamboo. */
  bamboo({ random }) {
    const straw = tone(0.72, 0.08, 80);
    const cone = lathe(dots`0 -1.62, 0.12 -1.6, 0.9 -1.06, 1.62 -0.66, 1.66 -0.62`, 48);
    const material = sewn(woven("checks", straw, scale(straw, 0.5), 0.05), [3, 1], random);
    return [{ ...form(cone, material, turned(0, 0.12)), open: true }];
  },

  /** An official's cap with two wings. */
  official({ accent }) {
    const black = cloth(hex("#17151a"), 0.25);
    const wings = [-1, 1].map((side) => ball([side * 1.28, -0.72, -0.42], [0.6, 0.13, 0.03], 0.1));
    const back = ball([0, -1.12, -0.36], [0.56, 0.42, 0.36], 0.3);
    return [
      ...[dome(0.5, 0.14), back, ...wings].map((piece) => form(piece, black)),
      form(box([0, -0.82, 0.72], [0.1, 0.12, 0.03]), lacquer(accent)),
      form(ring(0.5, 0.14, 0.03), gold),
    ];
  },
} satisfies Record<string, Make>;
