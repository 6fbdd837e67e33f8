import type { Camera } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { type Extent, painted, SOLES } from "./dancers";

/** Where the soles are on a picture that shows all of someone. */
export const FLOOR = 0.95;
/** The least that is seen across around one head. */
const HEAD_ROOM = 3.2;
/** The least that two heads side by side have each. */
const HEAD = 1.55;

/** Heads that end at the edge of their photo end so far outside of the film. */
const SOFT = 0.22;

/** How a film shows those who lead. */
export interface Framing {
  /** How far apart people stand, compared to those who are wholly seen. */
  room: number;
  /** Where all of them end below. */
  floor: number;
  /** `aside` is how far the outermost stand from the middle. */
  camera(isNear: boolean, aside: number): Camera;
}

/** `above` is kept free over their heads. */
export function frame(extents: readonly Extent[], above: number, size: Dot): Framing {
  if (extents.every(({ ends }) => ends === "ground")) return onGround(extents, size);
  const floor = Math.min(...extents.map(({ foot }) => foot));
  const [first = painted, ...others] = extents;
  const top = Math.min(...extents.map(({ top }) => top));
  const isHeadCut = extents.some((extent) => extent.isHeadCut);
  const group: Extent = { ...painted, top, foot: floor, ends: "below", isHeadCut };
  const most = others.length > 0 ? size[0] / (HEAD * extents.length) : Number.POSITIVE_INFINITY;
  const camera = (isNear: boolean) =>
    closeUp(others.length > 0 ? group : first, size, { isNear, above, most });
  return { floor, camera, room: Math.min(1, size[0] / camera(false).zoom / 8.6) };
}

/** Whoever is wholly seen stands on the ground. From near, heads stay in the picture. */
function onGround(extents: readonly Extent[], [width, height]: Dot): Framing {
  const top = Math.min(...extents.map((extent) => extent.top)),
    broad = Math.max(...extents.map(({ wide }) => wide));
  return {
    room: 1,
    floor: SOLES,
    camera(isNear, aside) {
      const wide = 7.3 + 1.5 * aside;
      const whole = Math.min(
        (height * 0.9) / (SOLES + 1 - Math.max(1 + painted.top, top)),
        width / wide,
      );
      const near = Math.min(1.9 * whole, width / Math.max(wide - 1.9, broad + 0.6));
      const zoom = isNear ? near : whole;
      const low = height * FLOOR - SOLES * zoom;
      const y = isNear ? Math.max(height * 0.07 - top * zoom, low) : low;
      return { zoom, x: width / 2, y, distance: 40 };
    },
  };
}

interface Wish {
  isNear: boolean;
  above: number;
  most: number;
}

/** Whoever is cut off by their photo is cut off by the film as well. */
function closeUp(extent: Extent, [width, height]: Dot, { isNear, above, most }: Wish): Camera {
  const { top, chin, face, foot, wide, left, right, ends } = extent;
  const isFull = ends === "around";
  const isCut = extent.isHeadCut && !isFull;
  const least = Math.max(
    left !== undefined && right !== undefined ? width / (right - left) : 0,
    isCut ? height / (foot - top - SOFT) : 0,
  );
  const fitting = isFull ? (height + 6) / (foot - top) : (0.93 * height) / (foot - top + above);
  // Most of their width is seen.
  const broad = isFull || wide === 0 ? Number.POSITIVE_INFINITY : (1.4 * width) / wide;
  const far = Math.min(most, Math.max(least, Math.min(fitting, broad)));
  // Chins stay in the picture.
  const near = Math.min(
    most,
    far * (isFull ? 1.1 : 1.3),
    (0.85 * height) / (chin - top),
    width / HEAD_ROOM,
  );
  const zoom = isNear ? Math.min(most, Math.max(1.12 * far, near)) : far;
  // A little below the edge, so that nothing shines through.
  const low = height + 3 - foot * zoom;
  const over = isCut ? -SOFT * zoom : 0.05 * height;
  const y = isFull ? (low - 3 - top * zoom) / 2 : Math.max(over - top * zoom, low);
  // Edges at which the photo ended stay outside, as long as the face doesn't.
  const middle = Math.max(width / 2, right === undefined ? 0 : width - right * zoom);
  const x = left === undefined ? middle : Math.min(middle, -left * zoom);
  const aside = face * zoom;
  const seen = Math.max(0.29 * width, Math.min(0.71 * width, x + aside));
  return { zoom, x: seen - aside, y, distance: 40 };
}
