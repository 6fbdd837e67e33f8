import type { Colour } from "../renderer/colour";
import { bump, curve, smooth, vecs } from "../renderer/curves";
import { ball, form, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { loop, setAt, type Vec } from "../renderer/space";

/** What makes one face differ from another. Lengths are halves of a head's height, from the eyes. */
export type Features = {
  /** From 0, slim, to 1, broad. */ jaw: number;
  /** From 0, adult, to 1, a small child: round, features low, eyes large. */
  young: number;
  /** From 0, soft, to 1, strong: nose, brows, cheekbones. */
  strong: number;
  /** The rest differs around the middle, from −1 to 1. */
  eyes: number;
  /** How far the eyes stand apart. */
  apart: number;
  /** Outer corners of the eyes, from low to high. */
  tilt: number;
  /** From small to long and broad. */
  nose: number;
  lips: number;
  /** From fine and arched to thick and straight. */
  brows: number;
  /** The length of the face below the eyes. */
  long: number;
  /** From 0, young, to 1, after a long life. */
  old: number;
  /** From hollow cheeks, −1, to a round face, 1. */
  full: number;
};

export type Head = ReturnType<typeof createHead>;

const ROUND = 0.95;

const sides = curve`-1 0.02, -0.95 0.28, -0.8 0.52, -0.5 0.69, 0.1 0.695, 0.6 0.5, 0.88 0.27, 0.97 0.14, 1 0.015`;
const front = curve`-1 0, -0.95 0.3, -0.8 0.56, -0.5 0.75, -0.2 0.785, 0.8 0.755, 0.93 0.685, 1 0.555`;
const back = curve`-1 0, -0.95 0.35, -0.8 0.62, -0.5 0.85, -0.2 0.9, 0.1 0.8, 0.35 0.5, 0.6 0.1, 1 -0.5`;

export function createHead(features: Features) {
  const { jaw, young, strong, apart, nose: size, long, old, full } = features;
  /** Where the features lie. */
  const marks = {
    eyeX: 0.3 + 0.035 * young + 0.036 * apart,
    eyeY: 0.055 + 0.15 * young,
    eyeSize: 1.3 + 0.13 * features.eyes + 0.16 * young - 0.12 * strong - 0.3 * old,
    browY: -0.2 + 0.135 * young + 0.045 * strong,
    noseY: 0.405 + 0.1 * young + 0.035 * strong + 0.05 * long + 0.02 * old,
    mouthY: 0.655 + 0.045 * young + 0.045 * long,
  };
  const half = (y: number) =>
    sides(y) *
      (1 +
        (0.22 * jaw + 0.2 * young + 0.2 * full) * smooth(0.25, 0.75, y) +
        0.1 * strong * bump(y - 0.72, 0.18)) +
    (0.07 * young + 0.075 * full) * bump(y - 0.45, 0.35);

  /** The point at the height `y` and the angle `around`, 0 in front, lifted by `out`. */
  const skull = (around: number, y: number, out = 0): Vec => {
    const before = front(y) + out,
      behind = back(y) + out;
    const s = Math.sin(around),
      c = Math.cos(around);
    return [
      (half(y) + out) * Math.sign(s) * Math.abs(s) ** ROUND,
      y,
      (before - behind) / 2 + ((before + behind) / 2) * Math.sign(c) * Math.abs(c) ** 0.85,
    ];
  };

  const relief = (x: number, y: number): number => {
    const side = Math.abs(x);
    const { eyeX, eyeY, eyeSize, browY, noseY, mouthY } = marks;
    const nose = smooth(eyeY - 0.22, noseY - 0.03, y) * (1 - smooth(noseY - 0.02, noseY + 0.07, y));
    const lips = 1 - 0.35 * strong;
    return (
      -0.055 * bump(side - eyeX + 0.02, 0.17) * bump(y - eyeY + 0.02, 0.13) +
      0.04 * bump(side - eyeX, 0.13 * eyeSize) * bump(y - eyeY, 0.08 * eyeSize) +
      (0.008 + 0.028 * strong) * bump(side - 0.25, 0.2) * bump(y - browY, 0.08) +
      nose *
        (0.17 + 0.04 * strong - 0.07 * young + 0.03 * size) *
        bump(x, 0.085 + 0.015 * strong + (0.022 + 0.014 * size) * smooth(eyeY, noseY, y)) +
      (0.045 + 0.02 * strong) * bump(side - 0.08 - 0.015 * strong, 0.045) * bump(y - noseY, 0.045) +
      0.042 * lips * bump(x, 0.14) * bump(y - mouthY + 0.042, 0.042) +
      0.052 * lips * bump(x, 0.11) * bump(y - mouthY - 0.045, 0.045) -
      0.02 * bump(x, 0.18) * bump(y - mouthY, 0.018) -
      0.022 * bump(x, 0.13) * bump(y - mouthY - 0.125, 0.045) +
      (0.035 + 0.02 * strong) * bump(x, 0.15) * bump(y - 0.89, 0.09) +
      (0.028 + 0.05 * young) * bump(side - 0.4, 0.18) * bump(y - 0.25 - 0.12 * young, 0.18) +
      // Cheeks sink beside the mouth, and the skin swells below the eyes.
      0.045 * old * bump(side - 0.4, 0.13) * bump(y - mouthY - 0.03, 0.13) +
      0.018 * old * bump(side - eyeX, 0.13) * bump(y - eyeY - 0.17, 0.05)
    );
  };

  /** The point of the face in front of (x, y). */
  const surface = (x: number, y: number): Vec => {
    const around = Math.asin(Math.min(1, (Math.abs(x) / half(y)) ** (1 / ROUND))) * Math.sign(x);
    return [x, y, skull(around, y)[2] + relief(x, y)];
  };

  const point = (u: number, v: number): Vec => {
    const around = (u * 2 - 1) * Math.PI * 0.8;
    const [x, y, z] = skull(around, -Math.cos(v * Math.PI));
    return [x, y, z + relief(x, y) * smooth(0, 0.3, Math.cos(around))];
  };
  const shape = sheet(84, 76, point, ([x, y]) => [(x + 1) / 2, (y + 1) / 2]);
  return { features, marks, skull, surface, sheet: shape };
}

/** The two ears, in the head's own coordinates. */
export function ears(head: Head, skin: Material): Part[] {
  const y = head.marks.eyeY + 0.14;
  return [-1, 1].map((side) => {
    const x = head.skull((side * Math.PI) / 2, y)[0] + side * 0.02;
    const shell = setAt([x, y, -0.06], side * -0.55, 0, side * 0.1);
    return form(ball([0, 0, 0], [0.055, 0.2, 0.125]), skin, shell);
  });
}

const pearl: Material = { colour: [0.85, 0.82, 0.78], gloss: 0.8 };

/** Pearls that sit on the ear, or hang below it. */
export function earrings(head: Head, long: boolean): Part[] {
  const y = head.marks.eyeY + (long ? 0.5 : 0.38);
  return [-1, 1].map((side) => {
    const x = head.skull((side * Math.PI) / 2, y)[0] + side * 0.06;
    return form(ball([x, y, 0.02], [0.045, long ? 0.12 : 0.05, 0.045], 0, 10), pearl);
  });
}

/** Over nose and mouth, from ear to ear. */
export function mask({ marks: { noseY }, skull }: Head, colour: Colour): Part {
  const cloth = sheet(16, 30, (u, v) => {
    const side = (u * 2 - 1) * 1.35;
    const ahead = Math.cos(side) ** 2;
    const y = noseY - 0.16 + 0.16 * (1 - ahead) + v * (0.62 * ahead + 0.14);
    return skull(side, y, 0.05 + 0.16 * ahead * Math.sin(v * 2.6 + 0.4));
  });
  return { ...form(cloth, { colour, fuzz: 0.3, soft: 0.3 }), open: true };
}

export function glasses({ marks: { eyeX, eyeY }, surface }: Head, isDark: boolean): Part[] {
  const depth = surface(eyeX * 0.5, eyeY - 0.05)[2] + 0.08;
  const arm = vecs`${eyeX + 0.2} -0.02 ${depth - 0.03}, 0.71 -0.01 0.3, 0.76 0.02 0`;
  const wires = [-1, 1].flatMap((side) => [
    loop((turn) => {
      const x = side * eyeX + Math.sin(turn) * 0.205;
      return [x, eyeY + 0.03 - Math.cos(turn) * 0.175, depth - 0.1 * x ** 2];
    }),
    arm.map(([x, y, z]): Vec => [side * x, eyeY + y, z]),
  ]);
  const bridge = vecs`${0.2 - eyeX} ${eyeY} ${depth}, 0 ${eyeY - 0.035} ${depth + 0.02}, ${eyeX - 0.2} ${eyeY} ${depth}`;
  const black: Material = { colour: [0.03, 0.025, 0.025], gloss: 0.6 };
  const frame = [...wires, bridge].map((wire) =>
    form(tube(wire, isDark ? 0.026 : 0.022, { rows: 40, sides: 6 }), black),
  );
  if (!isDark) return frame;
  const glass: Material = { ...black, colour: [0.01, 0.01, 0.014], mirror: 0.25 };
  const lenses = [-1, 1].map((side) => {
    const place = setAt([side * eyeX, eyeY + 0.03, depth - 0.1 * eyeX ** 2], side * 0.08);
    return form(ball([0, 0, 0], [0.215, 0.18, 0.02], 0.15), glass, place);
  });
  return [...lenses, ...frame];
}
