import { over } from "../figures/skull";
import { type Colour, hex, mix, tone } from "../renderer/colour";
import { range, rounded, vecs } from "../renderer/curves";
import { ball, form, type Material, sheet, tube } from "../renderer/sculpt";
import { add, loop, setAt, type Vec } from "../renderer/space";
import type { Make } from "../things/making";
import { cloth } from "./fabric";
import { white } from "./trimmings";

/** Polished, so that lamps show in it. */
export const silver: Material = { colour: [0.5, 0.52, 0.57], gloss: 0.85, mirror: 0.22 };

/** Around the head between two heights, 0 at the ears and π/2 at the crown; it swells a little. */
export const band = (low: number, high: number, out: number, swell = 0.04) =>
  sheet(8, 54, (u, v) =>
    over((u * 2 - 1) * Math.PI, high + (low - high) * v, out + swell * Math.sin(v * Math.PI)),
  );

/** All of the head above a height. */
export const dome = (low: number, out: number, bulge = 0) =>
  sheet(20, 54, (u, v) =>
    over((u * 2 - 1) * Math.PI, Math.PI / 2 + (low - Math.PI / 2) * v, out + bulge * (1 - v * v)),
  );

export function ring(up: number, out: number, thick: number, detail = 1) {
  const line = loop((turn) => over(turn + Math.PI, up, out));
  return tube(line, thick, { rows: 56 * detail, sides: 12 * detail });
}

export const bead = (at: Vec, size: number, material: Material) =>
  form(ball(at, [size, size, size], 0, 8), material);

/** Beads that hang one below the other. */
export const string = (from: Vec, long: number, size: number, ...materials: Material[]) =>
  range(Math.round(long / (size * 1.9))).map((index) =>
    bead(add(from, [0, index * size * 1.9, 0]), size, materials[index % materials.length]!),
  );

/** Petals around a middle, open towards the viewer. */
export function blossom(at: Vec, size: number, colour: Colour, heart = hex("#f6c945")) {
  const petals = range(5).map((petal) => {
    const angle = petal * 1.2566 + at[0] * 3;
    const middle = add(at, [Math.sin(angle) * size * 0.6, -Math.cos(angle) * size * 0.6, 0]);
    return form(
      ball([0, 0, 0], [size * 0.46, size * 0.6, size * 0.14], 0, 12),
      { colour: petal % 2 ? colour : mix(colour, white, 0.18), soft: 0.7 },
      setAt(middle, 0, 0.3 * Math.cos(angle), angle),
    );
  });
  return [...petals, bead(add(at, [0, 0, size * 0.14]), size * 0.26, cloth(heart))];
}

/** A hard helmet with a rim and a ridge. */
export const shell = (colour: Colour) => {
  const ridge = tube(vecs`0 -1 0.72, 0 -1.28 0.1, 0 -1.05 -0.7`, 0.07, { flat: 2 });
  return [dome(0.46, 0.2, 0.1), band(0.4, 0.5, 0.24, 0.14), ridge].map((piece) =>
    form(piece, { colour, gloss: 0.6 }),
  );
};

/** Those of an animal on a band, white and pink inside. */
export function ears(long: number, wide: number): Make {
  const ear = (side: number, colour: Colour, size: number, far: number) => {
    const path = vecs`${side * 0.5} -0.75 ${far}, ${side * 0.6} ${-0.8 - long * 0.5 * size} ${far}, ${side * 0.66} ${-0.8 - long * size} ${far * 0.5}`;
    const shape = tube(path, (part) => wide * size * (1 - part) ** 0.6 + 0.01, { flat: 0.4 });
    return form(shape, { colour, fuzz: 0.7, soft: 0.4 });
  };
  return () => [
    form(band(0.95, 1.02, 0.05), cloth(white)),
    ...[-1, 1].flatMap((side) => [ear(side, white, 1, 0), ear(side, hex("#f2a0ac"), 0.62, 0.1)]),
  ];
}

export const leaf = (at: Vec, turn: number, size: number) =>
  form(
    ball([0, -size * 0.6, 0], [size * 0.24, size * 0.6, size * 0.06], 0, 10),
    { colour: tone(0.52, 0.12, 140), soft: 0.5 },
    setAt(at, 0, 0, turn),
  );

/** A thin plate that stands on the head: its outline from left to right, seen from the front. */
export function plate(outline: readonly Vec[], wide: (at: number) => number, material: Material) {
  const shape = tube(outline, (at) => wide(at) * rounded(at, 0.15), { rows: 34, flat: 0.22 });
  return form(shape, material);
}

/** Over the eyes, from one side to the other at a height; its edge is so much broader, lower and further ahead. */
export function peak(half: number, high: number, [broad, low, ahead]: Vec, material: Material) {
  const shape = sheet(10, 24, (u, v) => {
    const around = (u * 2 - 1) * half;
    const [x, y, z] = over(around, high, 0.14);
    return [x * (1 + broad * v), y + low * v, z + ahead * v * Math.cos(around)];
  });
  return { ...form(shape, material), open: true };
}
