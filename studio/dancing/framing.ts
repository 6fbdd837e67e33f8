import type { Camera } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { type Extent, painted, SOLES } from "./dancers";

/** Where the soles are on a picture that shows all of someone. */
export const FLOOR = 0.95;

/** How a film shows those who lead, the outermost so far `aside` of the middle. From near, heads stay in the picture. */
export function frame(
  extents: readonly Extent[],
  aside: number,
  [width, height]: Dot,
  isNear: boolean,
): Camera {
  const top = Math.min(...extents.map((extent) => extent.top)),
    broad = Math.max(...extents.map(({ wide }) => wide));
  const wide = 7.3 + 1.5 * aside;
  const whole = Math.min((height * 0.9) / (SOLES - Math.min(painted.top, top)), width / wide);
  const near = Math.min(1.9 * whole, width / Math.max(wide - 1.9, broad + 0.6));
  const zoom = isNear ? near : whole;
  const low = height * FLOOR - SOLES * zoom;
  const y = isNear ? Math.max(height * 0.07 - top * zoom, low) : low;
  return { zoom, x: width / 2, y, distance: 40 };
}
