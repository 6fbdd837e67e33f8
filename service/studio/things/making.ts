import { type Colour, mix, scale } from "../renderer/colour";
import type { Random } from "../renderer/random";
import type { Material, Part } from "../renderer/sculpt";

/** Things stand on the floor at y = 0 and are 2 to 3 high. */
export type Making = { main: Colour; accent: Colour; random: Random };
export type Make = (making: Making) => Part[];

export const white: Colour = [0.86, 0.85, 0.83];
export const dark: Colour = [0.02, 0.02, 0.025];
export const metal: Material = { colour: [0.6, 0.58, 0.56], gloss: 0.8, mirror: 0.9 };
export const gold: Material = { colour: [0.72, 0.42, 0.13], gloss: 0.8, mirror: 0.7 };
export const glaze = (colour: Colour): Material => ({ colour, gloss: 0.6, mirror: 0.35 });
export const lacquer = (colour: Colour): Material => ({
  colour: mix(colour, scale(colour, 0.4), 0.3),
  gloss: 0.7,
  mirror: 0.45,
});
export const range = (count: number) => Array.from({ length: count }, (_, index) => index);
