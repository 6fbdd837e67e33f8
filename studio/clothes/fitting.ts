import type { Body } from "../figures/body";
import type { Colour } from "../renderer/colour";
import { dots } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Random } from "../renderer/random";
import type { Part, Texture } from "../renderer/sculpt";
import type { Weave } from "./fabric";

export type Colours = {
  main: Colour;
  second: Colour;
  accent: Colour;
  skin: Colour;
  /** The pattern of the main cloth, if one was asked for. */
  weave?: Weave | undefined;
};

/** Whom the clothes are made for; `detail` is the width of a texture for the trunk. */
export type Fitting = {
  body: Body;
  colours: Colours;
  random: Random;
  detail: number;
  /** A close picture ends above the waist; a tailor's dummy has no arms and legs. */
  shows: "whole" | "bust" | "dummy";
  isBarefoot?: boolean;
  /** Their colour, if that isn't one of the clothes. */
  shoes?: Colour;
  /** Paints a piece of cloth once, however often its wearer moves. */
  paint(name: string, draw: (random: Random) => Texture): Texture;
};

/** The pieces that make up what someone wears. The order is free: depth sorts itself out. */
export type Costume = (fit: Fitting, colours: Colours) => Part[];

/** Patterns are drawn for a woman: heights count from the shoulders down to her waist, and on. */
export const WAIST = 1.75;

/** The same height on someone else. */
export function heightOn({ build: { shoulderY, waistY } }: Body, y: number): number {
  return shoulderY + (y < 0 ? y : (y * (waistY - shoulderY)) / WAIST);
}

/** An edge from the neck down to the middle, as the left half of the neckline. */
export type Neckline = readonly Dot[];

/** Closed up to the throat. */
export const highNeck: Neckline = dots`-0.6 -0.62, -0.3 -0.5, 0 -0.46`;
export const roundNeck: Neckline = dots`-0.8 -0.42, -0.55 0.2, 0 0.42`;
