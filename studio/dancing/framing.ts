import { builds } from "../figures/body";
import type { Camera } from "../renderer/camera";
import type { Dot } from "../renderer/paint";

/** From the middle of the head up above the hair, and down to the soles, in halves of a painted head. */
export const CROWN = -2.2,
  SOLES = builds.woman.soleY;

/** Where the soles are on a picture that shows all of someone. */
export const FLOOR = 0.95;

/** How a film shows people who are so `broad`, the outermost so far `aside` of the middle. From near, heads stay in the picture. */
export function frame(broad: number, aside: number, [width, height]: Dot, isNear: boolean): Camera {
  const wide = 7.3 + 1.5 * aside;
  const whole = Math.min((height * 0.9) / (SOLES - CROWN), width / wide);
  const near = Math.min(1.9 * whole, width / Math.max(wide - 1.9, broad + 0.6));
  const zoom = isNear ? near : whole;
  const low = height * FLOOR - SOLES * zoom;
  const y = isNear ? Math.max(height * 0.07 - CROWN * zoom, low) : low;
  return { zoom, x: width / 2, y, distance: 40 };
}
