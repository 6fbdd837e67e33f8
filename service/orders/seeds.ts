import { randomInt } from "node:crypto";

/** Whoever has seen a proof and wants another one gets a seed from here on. */
export const otherSeeds = 2 ** 31;

export const firstSeed = () => randomInt(otherSeeds);
export const otherSeed = () => randomInt(otherSeeds, 2 * otherSeeds);
