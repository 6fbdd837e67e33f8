/*
 * Turns the parts of a thing into a figure with face, arms and legs. `upright` first brings the
 * thing to a common size, centred with its foot at 0; everything after relies on that, as face and
 * shoulders are fractions of its height and features are set on its front by looking up nearby
 * points. Legs are added below 0, and at the end all is lifted by their length.
 */
import type { AnimalPose } from "../animals/pose";
import { hex, white } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import { ball, form, type Material, type Part } from "../renderer/sculpt";
import { moved, placed, turned, type Vec, within } from "../renderer/space";
import { pointsOf, reachOf } from "./holding";
import { bead, pipe } from "./making";

/** So large it is, whatever it is, on legs so long. */
const SIZE = 2.3,
  LEGS = 0.42;

const gloves = { colour: white, soft: 0.6, gloss: 0.2 };
const mouth = { colour: hex("#7a2430") };
const limb: Material = { colour: hex("#3a2a26"), soft: 0.3 };

/** In the middle, standing on the floor. */
function upright(parts: readonly Part[]): Part[] {
  // Starts beyond the expected points, unlike `reachOf`, which starts at 0 and so counts the
  // origin in. A thing that lies wholly off the origin is thus still measured by itself.
  const low = [9, 9, 9],
    high = [-9, -9, -9];
  for (const point of pointsOf(parts))
    for (const [axis, at] of point.entries()) {
      low[axis] = Math.min(low[axis]!, at);
      high[axis] = Math.max(high[axis]!, at);
    }
  const [[left, top, back], [right, foot, front]] = [low, high] as unknown as [Vec, Vec];
  // The larger of width and height becomes 2.3; depth is not asked. Something 2 wide and 4.6 high
  // is halved, to 1 by 2.3.
  const size = SIZE / Math.max(right - left, foot - top);
  const middle = moved(-(left + right) / 2, -foot, -(back + front) / 2);
  return placed(parts, within(turned(0, 0, 0, size), middle));
}

const waving: AnimalPose = { head: [0, 0, 0], wave: 0.9, blink: 0 };

/** A thing as the mascot of a shop: it has a face, waves and stands on its own feet. */
export function enlivened(
  thing: readonly Part[],
  { wave, blink, open = 0 }: AnimalPose = waving,
): Part[] {
  const body = upright(thing);
  const points = pointsOf(body);
  const { top } = reachOf(body);
  const face = top * 0.52,
    shoulder = top * 0.42;
  // How wide the body is at the shoulders, from points within 0.15 of that height; it serves both
  // sides, as the body is centred.
  const out = Math.max(...points.map(([x, y]) => (Math.abs(y - shoulder) < 0.15 ? x : 0)));
  /** On its skin, as seen from the front. */
  const onSkin = (x: number, y: number): Vec => {
    // The foremost of the points nearby, or 0.1 where there are none or they lie farther back.
    const near = points.filter((at) => Math.hypot(at[0] - x, at[1] - y) < 0.16);
    return [x, y, Math.max(0.1, ...near.map(([, , z]) => z))];
  };
  const dot = (x: number, y: number, size: Vec, material: Material) =>
    form(ball(onSkin(x, y), size), material);
  const smile = [-0.16, -0.08, 0, 0.08, 0.16].map((x) => {
    // Up is negative, so subtracting lifts the corners: 0.27 below the eyes in the middle, about
    // 0.19 at the ends.
    const [, y, z] = onSkin(x, face + 0.27 - x * x * 3);
    return [x, y, z + 0.03] as const;
  });
  const parts = [
    ...body,
    pipe(limb, smile, 0.03),
    ...(open > 0.1 ? [dot(0, face + 0.3, [0.1, 0.05 + 0.1 * open, 0.04], mouth)] : []),
    ...[-1, 1].flatMap((side) => {
      const [x, y, z] = onSkin(side * 0.3, face);
      // Only the right hand waves: at 0.9 it is 0.55 above the shoulder, while the left hangs 0.35
      // below.
      const lift = 0.35 - (side > 0 ? wave : 0);
      const arm = vecs`${side * out * 0.92} ${shoulder} 0, ${side * (out + 0.3)} ${shoulder + 0.12} 0.15, ${side * (out + 0.45)} ${shoulder + lift} 0.25`;
      return [
        form(ball([x, y, z], [0.13, 0.17 * (1 - 0.85 * blink), 0.07]), bead),
        form(ball([x + 0.04, y - 0.06, z + 0.06], [0.045, 0.05, 0.03]), {
          colour: white,
          glow: 0.6,
        }),
        dot(side * 0.5, face + 0.2, [0.12, 0.07, 0.03], { colour: hex("#f08a90"), soft: 0.6 }),
        pipe(limb, arm, 0.06),
        form(ball(arm[2]!, [0.15, 0.15, 0.14]), gloves),
        pipe(limb, vecs`${side * 0.34} -0.2 0, ${side * 0.34} ${LEGS} 0`, 0.07),
        form(ball([side * 0.36, LEGS - 0.08, 0.1], [0.2, 0.12, 0.28]), gloves),
      ];
    }),
  ];
  return placed(parts, moved(0, -LEGS));
}
