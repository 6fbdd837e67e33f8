import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { range } from "../renderer/curves";
import { straight, stroke } from "../renderer/paint";
import { ball, form, type Part, sheet } from "../renderer/sculpt";
import { loop, orbit, type Vec } from "../renderer/space";
import { hollow, leafy, type Make, painted, pipe, white } from "./making";

interface Head {
  high: number;
  wide: number;
  /** How far its outer leaves stand off at their tips. */
  open: number;
  leaf: string;
  rib: string;
}

/** Leaves that lie around each other, each with its pale rib. */
export const head =
  ({ high, wide, open, leaf, rib }: Head): Make =>
  ({ tint = hex(leaf) }) => {
    const pale = mix(tint, hex("#f6f4c8"), 0.6);
    const blade = (colour: Colour) =>
      painted(256, colour, (pen) => {
        straight(pen, hex(rib))`0.34 1, 0.66 1, 0.54 0.35, 0.5 0.1, 0.46 0.35`;
        for (const vein of range(7))
          for (const side of [-1, 1])
            stroke(
              pen,
              css(hex(rib), 0.55),
              0.012,
            )`0.5 ${0.9 - vein * 0.11}, ${0.5 + side * 0.25} ${0.78 - vein * 0.12}, ${0.5 + side * 0.46} ${0.6 - vein * 0.11}`;
      });
    const [inner, outer] = [blade(mix(tint, pale, 0.5)), blade(tint)];
    return [
      form(ball([0, -high * 0.52, 0], [wide * 0.96, high * 0.52, wide * 0.96], 0.1), {
        colour: pale,
        soft: 0.5,
      }),
      ...range(11).map((index): Part => {
        const out = index / 10,
          turn = index * 2.4,
          up = high * (1.04 - 0.3 * out);
        const shell = sheet(18, 17, (u, v) => {
          const side = 2 * u - 1,
            at = 1 - v;
          const body = wide * (0.94 + 0.12 * out) * Math.sin(0.5 + 2.25 * at) ** 0.6;
          const frill = 0.05 * Math.sin(u * 25) * at ** 3;
          const far = body + open * out * at ** 4 + frill;
          return orbit(
            turn + side * (0.45 + 0.55 * Math.sin(at * 2.6)),
            far,
            -up * at + 0.1 * up * at ** 3 * side ** 2,
          );
        });
        const texture = index < 5 ? inner : outer;
        return hollow(shell, { colour: white, texture, soft: 0.5, gloss: 0.2 });
      }),
    ];
  };

/** Stems with their leaves, tied together. */
export const bundle =
  (leaf: string, stem: string, wide: number): Make =>
  ({ tint = hex(leaf) }) => [
    ...range(17).flatMap((index): Part[] => {
      const [x, , z] = orbit(index * 2.4, 0.11 * Math.sqrt(index), 0);
      const top: Vec = [x * 2.1, -1.7 - 0.1 * (index % 4), z * 2];
      const way: Vec = [x * 1.6, -0.85, z * 1.4 + 0.1];
      return [
        pipe({ colour: hex(stem), gloss: 0.3 }, [[x * 1.2, 0, z], [x, -0.8, z], top], 0.055),
        leafy(scale(tint, 0.85 + 0.08 * (index % 4)), top, way, wide),
        leafy(scale(tint, 0.9), [x * 1.4, -1.2, z], [x * 1.8 + 0.05, -0.75, z + 0.1], wide * 0.8),
      ];
    }),
    pipe(
      { colour: hex("#c8402c") },
      loop((turn) => orbit(turn, 0.46, -0.8)),
      0.05,
    ),
  ];
