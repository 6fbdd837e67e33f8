import { cloth } from "../clothes/fabric";
import { smooth } from "../renderer/curves";
import { type Material, type Part, sheet } from "../renderer/sculpt";
import { armpit, slopeTo } from "./cuts";
import { type Bulk, type Form, type Hanging, hang, waist } from "./hanging";
import type { Piece } from "./piece";
import { clothOf, dyeOf, placeOn } from "./print";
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
    return [trunkOf(piece, shape, material), ...arms, ...hoodOf(body, piece)];
  });
}

/** It lies around the neck and on the back. */
function hoodOf({ skin, trunk, build }: Form, { hood }: Piece): Part[] {
  if (!hood) return [];
  const shape = sheet(20, 48, (u, v) => {
    const around = (u * 2 - 1) * Math.PI;
    const behind = 0.5 - 0.5 * Math.cos(around);
    const out = 0.05 + 0.42 * Math.sin(v * 2.8 + 0.25) * behind ** 1.1;
    // In front it opens down to the neckline; behind it stands up a little.
    const low = (0.25 + 0.25 * behind) * v + 0.5 * (1 - behind) ** 2 - 0.22 * behind;
    return trunk(skin(around, build.shoulderY - 0.72 + low, out));
  });
  return [{ sheet: shape, material: cloth(dyeOf(hood)), open: true }];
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
