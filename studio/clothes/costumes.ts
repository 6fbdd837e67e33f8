import type { Part } from "../renderer/sculpt";
import type { Costume, Fitting } from "./fitting";
import { modern } from "./modern";
import { trades } from "./trades";
import { traditional } from "./traditional";

/** Every costume that a person can wear. */
const costumes = { ...traditional, ...modern, ...trades };

export type CostumeName = keyof typeof costumes;

/** Makes all pieces of a costume for someone. */
export function sew(name: CostumeName, fit: Fitting): Part[] {
  const costume: Costume = costumes[name];
  return costume(fit, fit.colours);
}
