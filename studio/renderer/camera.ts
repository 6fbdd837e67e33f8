import type { Colour } from "./colour";
import type { Dot } from "./paint";
import type { Vec } from "./space";

export type Light = {
  /** Towards the main light. */
  key: Vec;
  keyColour: Colour;
  sky: Colour;
  ground: Colour;
  /** Towards the light from behind that draws the edges. */
  rim: Vec;
  rimColour: Colour;
  /** Reaches everything alike, as in drawings that have no shade. */
  even?: Colour;
  /** It falls on steel, whatever things are made of elsewhere. */
  isOnSteel?: boolean;
};

export type Camera = {
  /** Pixels for one unit at depth 0. */
  zoom: number;
  /** Where the origin stands, in pixels. */
  x: number;
  y: number;
  /** Units from the origin to the eye. */
  distance: number;
};

/** Where a point in space lies on the picture. */
export function onPicture({ zoom, x, y, distance }: Camera, [atX, atY, atZ]: Vec): Dot {
  const size = (zoom * distance) / (distance - atZ);
  return [x + atX * size, y + atY * size];
}
