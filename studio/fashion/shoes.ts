import type { Body } from "../figures/body";
import { shoe } from "../figures/limbs";
import { type Colour, css } from "../renderer/colour";
import { oval, texture } from "../renderer/paint";
import { form, type Material, type Part } from "../renderer/sculpt";
import type { Piece } from "./piece";

const black: Colour = [0.02, 0.018, 0.02],
  grey: Colour = [0.16, 0.17, 0.19];

/** It leaves the instep free. */
function pump(skin: Material, colour: Colour): Material {
  return {
    ...skin,
    gloss: 0.4,
    // From the sole over the top, and from the heel to the toe.
    texture: texture(160, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = css(colour);
      pen.fillRect(0, 0, 1, 1);
      pen.globalCompositeOperation = "destination-out";
      oval(pen, 0.5, 0.3, 0.21, 0.34);
    }),
  };
}

/** Shoes that go with what is worn, in the colour that they were told to have. */
export function shoesFor(
  { legs }: Pick<Body, "legs">,
  pieces: readonly Piece[],
  skin: Material,
  colour?: Colour,
) {
  const hasSkirt = pieces.some(({ kind }) => kind === "dress" || kind === "skirt");
  const usual = hasSkirt || pieces.some((piece) => piece.isFormal) ? black : grey;
  const own = { colour: colour ?? usual, gloss: 0.3 };
  const material = hasSkirt ? pump(skin, own.colour) : own;
  return legs.map((limb, side): Part => {
    const sign = side === 0 ? -1 : 1;
    return form(hasSkirt ? shoe(limb, sign, 0.12, 0.9, 0.92) : shoe(limb, sign, 0), material);
  });
}
