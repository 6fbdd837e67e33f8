import type { Body } from "../figures/body";
import { shoe } from "../figures/limbs";
import { type Colour, css, scale } from "../renderer/colour";
import { oval, texture } from "../renderer/paint";
import { form, type Material, type Part } from "../renderer/sculpt";
import type { Piece } from "./piece";

const black: Colour = [0.02, 0.018, 0.02],
  pale: Colour = [0.8, 0.8, 0.78];

/** Around the shoe from the sole over the top, and from the heel to the toe. */
const around = (draw: Parameters<typeof texture>[3]) => texture(160, [0, 0], [1, 1], draw);

function sneaker(): Material {
  return {
    colour: pale,
    soft: 0.15,
    texture: around((pen) => {
      pen.fillStyle = css(scale(pale, 0.55));
      for (const side of [0.24, 0.74]) pen.fillRect(side, 0, 0.02, 1);
      pen.lineWidth = 0.014;
      pen.strokeStyle = css(scale(pale, 0.5));
      for (let lace = 0; lace < 4; lace++) pen.strokeRect(0.43, 0.36 + lace * 0.075, 0.14, 0.001);
    }),
  };
}

/** It leaves the instep free. */
function pump(skin: Material, colour: Colour): Material {
  return {
    ...skin,
    gloss: 0.4,
    texture: around((pen) => {
      pen.fillStyle = css(colour);
      pen.fillRect(0, 0, 1, 1);
      pen.globalCompositeOperation = "destination-out";
      oval(pen, 0.5, 0.3, 0.21, 0.34);
    }),
  };
}

/** Shoes that go with what is worn. */
export function shoesFor({ legs }: Pick<Body, "legs">, pieces: readonly Piece[], skin: Material) {
  const hasSkirt = pieces.some(({ kind }) => kind === "dress" || kind === "skirt");
  const isFormal = pieces.some((piece) => piece.isFormal);
  const material = hasSkirt
    ? pump(skin, black)
    : isFormal
      ? { colour: black, gloss: 0.5 }
      : sneaker();
  return legs.map((limb, side): Part => {
    const sign = side === 0 ? -1 : 1;
    return form(hasSkirt ? shoe(limb, sign, 0.12, 0.9, 0.92) : shoe(limb, sign, 0), material);
  });
}
