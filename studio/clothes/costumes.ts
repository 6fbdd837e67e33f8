import type { Part } from "../renderer/sculpt";
import { classical } from "./classical";
import { modern } from "./modern";
import { regional } from "./regional";
import type { Costume, Fitting } from "./tailor";

/** Every costume that a person can wear. */
const costumes = { ...classical, ...modern, ...regional };

export type CostumeName = keyof typeof costumes;

/** Makes all pieces of a costume for someone. */
export function sew(name: CostumeName, fit: Fitting): Part[] {
  const costume: Costume = costumes[name];
  return costume(fit, fit.colours, fit.body.build);
}
