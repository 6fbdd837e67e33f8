import { smooth } from "../renderer/curves";
import { type Material, type Part, sheet } from "../renderer/sculpt";
import { armpit, slopeTo } from "./cuts";
import { type Bulk, type Form, type Hanging, hang, waist } from "./hanging";
import type { Piece } from "./piece";
import { clothOf, placeOn } from "./print";
import { sleeveOf } from "./sleeves";
import { legsOf } from "./trousers";

/** The pieces that someone wears, the inner ones first. */
export function wear(body: Form, pieces: readonly Piece[]): Part[] {
  let inner: Bulk = { half: () => 0, ahead: () => 0 };
  return pieces.flatMap((piece) => {
    const material = clothOf(piece, body.colour);
    const shape = hang(body, piece, inner);
    inner = shape;
    if (piece.kind === "trousers") return legsOf(body, piece, shape, material);
    const { sleeves } = piece;
    const arms = sleeves
      ? sleeves.map((sleeve, side) => sleeveOf(body, piece, sleeve, side, material))
      : [];
    return [trunkOf(piece, shape, material), ...arms, ...hoodOf(body, piece, material)];
  });
}

/** It lies around the neck and on the back. */
function hoodOf({ skin, trunk, build }: Form, piece: Piece, material: Material): Part[] {
  if (!piece.hood) return [];
  let [around, turn] = [0, 0];
  const roll = sheet(
    60,
    24,
    (u, v) => {
      [around, turn] = [(u * 2 - 1) * Math.PI, v * 2 * Math.PI];
      const behind = 0.5 - 0.5 * Math.cos(around);
      const thick = 0.03 + 0.3 * behind ** 0.8 * (1 + 0.06 * Math.sin(around * 7));
      const low = build.shoulderY - 0.5 + 0.5 * (1 - behind) ** 2;
      const [x, y, z] = skin(around, low, thick * (0.8 + Math.cos(turn)));
      return trunk([x, y + 0.8 * thick * Math.sin(turn), z]);
    },
    // It is of the cloth of the breast.
    () => placeOn(piece, [13 * Math.sin(around / 2), 22 + 6 * Math.cos(turn)]),
  );
  return [{ sheet: roll, material: { ...material }, open: true }];
}

function trunkOf(piece: Piece, shape: Hanging, material: Material): Part {
  const isTop = piece.kind === "top" || piece.kind === "dress";
  const from = isTop ? 0 : waist;
  const top = isTop ? -11 : waist;
  const foot = from + piece.long;
  const yoke = slopeTo(piece.half(armpit[1]));
  let down = 0;
  const hanging = sheet(
    64,
    72,
    (u, v) => {
      down = top + (foot - top) * v;
      return shape.at((u * 2 - 1) * Math.PI, down);
    },
    (_, u) => {
      const around = (u * 2 - 1) * Math.PI;
      const s = Math.sin(around);
      const own = down - from;
      const wide = isTop && own < armpit[1] ? yoke(own) : piece.half(own);
      const share = Math.sign(s) * Math.abs(s) ** 0.9;
      // Prints keep their form in the middle; the rest goes around. What is tight is drawn out.
      const flat = Math.min(1, shape.half(down) / (wide * shape.centimetre));
      const behind = isTop ? smooth(0.1, 0.5, -Math.cos(around)) * smooth(-3, -1, own) : 0;
      const y = own + Math.max(0, 30 - own) * behind;
      return placeOn(piece, [
        share * (flat + (1 - flat) * share * share) * wide * 0.9,
        Math.min(y, piece.long - 0.2),
      ]);
    },
  );
  return { sheet: hanging, material, open: true };
}
