import type { Body, Limb } from "../figures/body";
import type { Colour } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import { along, between, type Vec } from "../renderer/space";
import type { Piece } from "./piece";

/** Whoever wears clothes, as far as these need to know. */
export type Form = Pick<Body, "trunk" | "skin" | "arms" | "legs"> & {
  build: Pick<Body["build"], "shoulderX" | "shoulderY" | "hipY" | "arms" | "legs">;
  colour: Colour;
};

/** Centimetres below the place where clothes lie on the neck. */
export const shoulder = 8.5,
  chest = 24,
  waist = 46.5,
  hip = 58.5,
  ankle = 142.5;

/** Half the width and the depth of someone in their clothes, by the centimetres from the neck. */
export interface Bulk {
  half(down: number): number;
  ahead(down: number): number;
}

/** How a garment hangs on someone: its surface by the angle around them and the centimetres from the neck. */
export interface Hanging extends Bulk {
  centimetre: number;
  at(around: number, down: number): Vec;
}

/** The larger of two lengths, without a crease where one takes over. */
const over = (one: number, other: number) =>
  (one + other + Math.sqrt((one - other) ** 2 + 0.002)) / 2;

/** How far down a body a place lies, by the centimetres from its neck. */
export const levelOn = ({ build, legs }: Pick<Form, "build" | "legs">) => {
  const { shoulderY, hipY } = build;
  const feet = (legs[0][2][1] + legs[1][2][1]) / 2;
  return (down: number) =>
    down < hip
      ? hipY + ((down - hip) * (hipY - shoulderY)) / (hip - shoulder)
      : hipY + ((down - hip) * (feet - hipY)) / (ankle - hip);
};

/** Of how wide a skirt lies flat so much is seen when it goes round somebody. */
const WIDE = 0.75;

/** What is much tighter below than at the chest gives way there. */
const STRETCH = 1.3;

export function hang(body: Form, piece: Piece, inner: Bulk): Hanging {
  const { build, legs } = body;
  const isTop = piece.kind === "top" || piece.kind === "dress";
  const from = isTop ? 0 : waist;
  const heightOf = levelOn(body);
  const low = build.hipY - 0.2;
  const centimetre = build.shoulderX / 19;
  const skin = (around: number, y: number) => body.skin(around, Math.min(y, low));
  /** Half of what both legs take of the width, and how far they come forward. */
  const stance = (down: number) => {
    const at = Math.max(0, (down - hip) / (ankle - hip));
    const [left, right] = [onLimb(legs[0], at), onLimb(legs[1], at)];
    const thick = 0.52 * build.legs * (1 - 0.55 * at);
    return [Math.abs(right[0] - left[0]) / 2 + thick, Math.max(left[2], right[2]) + thick] as const;
  };
  const ease = (down: number) => (isTop ? 0.09 : 0.05) * smooth(-4, 10, down);
  const cutAt = (down: number) =>
    range(5).reduce(
      (sum, step) => sum + piece.half(Math.min(piece.long - 2, down + 2.5 * (step - 2))),
      0,
    ) / 5;
  // It sits where it is tightest, and falls from there as it was cut: a straight jacket has no waist on anybody.
  const fitAt = (down: number) =>
    (skin(Math.PI / 2, heightOf(down))[0] + 0.06) / cutAt(down - from);
  const held = fitAt(isTop ? chest : waist + 2);
  const tightest = Math.max(held, fitAt(Math.min(hip, from + piece.long - 3)));
  const fit = isTop ? Math.min(STRETCH * held, tightest) : held;
  const isLoose = piece.kind === "dress" || piece.kind === "skirt";
  const sizeAt = (down: number) =>
    isLoose ? fit + Math.max(0, WIDE * centimetre - fit) * smooth(waist - 10, 75, down) : fit;
  const half = (down: number) => {
    const y = heightOf(down);
    const side = skin(Math.PI / 2, y)[0];
    // Trousers go over into their legs below the hips; what hangs doesn't go in again.
    const legs = stance(down)[0];
    const own =
      piece.kind === "trousers"
        ? side + Math.min(0, legs - side) * smooth(hip, hip + 20, down)
        : y < low
          ? side
          : Math.max(legs, side);
    // Cloth that is held nowhere falls inwards between the chest and the hips.
    const fallen = isTop ? 1 - 0.05 * Math.exp(-(((down - waist + 4) / 13) ** 2)) : 1;
    const cut = piece.kind === "trousers" ? 0 : cutAt(down - from) * sizeAt(down) * fallen;
    return over(over(own + ease(down), cut * smooth(10, chest, down)), inner.half(down) + 0.04);
  };
  /** What hangs goes on as far ahead as it was above, and before the legs. */
  const ahead = (down: number) => {
    const y = heightOf(down);
    const wide = half(down) / skin(Math.PI / 2, y)[0];
    const own = (skin(0, y)[2] + 0.1) * (1 + (wide - 1) * 0.85) + ease(down);
    const legs = (stance(down)[1] + 0.32) * smooth(hip - 34, hip + 6, down);
    return over(over(own, legs), inner.ahead(down) + 0.05);
  };
  return {
    centimetre: heightOf(1) - heightOf(0),
    half,
    ahead,
    at(around, down) {
      const y = heightOf(down);
      const [side] = skin(Math.PI / 2, y);
      const [x, , z] = skin(around, y);
      const wide = half(down) / side;
      const drop = smooth(hip - 12, hip + 40, down) * (isLoose ? 1 : 0.2);
      const pleat = 1 + 0.05 * drop * (Math.sin(around * 9 + 1) + 0.6 * Math.sin(around * 5));
      const deep = ((z + 0.1) * ahead(down) * pleat) / (skin(0, y)[2] + 0.1);
      // Seen from above its end, a hem is a bow, and no two parts of it fall alike.
      const near = piece.kind === "trousers" ? 0 : smooth(0.75, 1, (down - from) / piece.long);
      const bow = 0.11 * Math.cos(around) + 0.025 * Math.sin(around * 5 + 1);
      return body.trunk([
        x * wide * (1 + (pleat - 1) * 0.4),
        y + near * bow,
        -0.1 + deep + 0.03 * Math.cos(around) * creases(x, down) * (1 - drop),
      ]);
    },
  };
}

/** Soft folds, that come from under the arms and gather at the waist. */
function creases(x: number, down: number): number {
  const near = smooth(14, 40, down);
  return (
    near * (1 - Math.abs(Math.sin(4.2 * x * (1.6 - 0.5 * near) + 0.9 * Math.sin(down * 0.13 + x))))
  );
}

/** A place along a limb, which bends softly. */
export const onLimb = ([from, joint, end]: Limb, at: number): Vec =>
  along([from, between(from, joint, 0.5), joint, between(joint, end, 0.5), end], at);
