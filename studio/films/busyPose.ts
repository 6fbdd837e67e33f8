import type { Pose } from "../figures/body";
import { dances, type PoseName, poses } from "../figures/poses";
import { add, grow, type Vec } from "../renderer/space";
import { blend } from "./plays";

/** What takes moving hands. */
const busy = new Set(
  `write chalk type paint cook craft pour serve knock wash sweep water plant feed bathe groom
  comb shave rub dab lips palm treat spoon dine toast strum drum pluck play clap wave
  raise swing push repair mend handle chop pick tie`.split(/\s+/),
);

/** What is done with the whole body, time after time. */
const repeated = new Set<PoseName>([
  "kick",
  "leap",
  "skip",
  "lift",
  "lunge",
  "stretch",
  "dunk",
  "splash",
]);

/** Somebody who does what they are told to, at a second of it. */
export function busyPose(name: PoseName, pose: Pose, time: number): Pose {
  if (name === "dance") return dances.sway.pose(2 * time);
  if (name === "bite") return biting(pose, time);
  if (repeated.has(name)) return again(pose, time);
  if (busy.has(name)) return working(pose, time);
  return pose.isMet || pose.tends ? pose : attentive(pose, time);
}

/** Looks about, now with more weight on one leg and now on the other. */
function attentive(pose: Pose, time: number): Pose {
  const look = Math.sin(0.9 * time) ** 3;
  return {
    ...pose,
    chest: add(pose.chest, [0.05 * look, 0, 0.02 * look]),
    head: add(pose.head, [0.16 * look, 0.03 * Math.sin(0.6 * time), -0.04 * look]),
  };
}

/** So many seconds one kick comes after the other, as does all that is done so. */
export const KICK = 1.5;

function again(pose: Pose, time: number): Pose {
  const back = 0.35 - 0.35 * Math.cos((time / KICK) * 2 * Math.PI);
  const { hips, hands, feet } = blend(pose, poses.rest(0), back);
  return { ...pose, hips, feet, ...(pose.grip ? { isShared: true } : { hands }) };
}

/** Between two bites one sees the face. */
function biting(pose: Pose, time: number): Pose {
  const [left, right] = pose.hands;
  const high = Math.max(0, -Math.cos(time * 2.2));
  // A hand that holds something goes a small part of the way that it is told.
  return { ...pose, hands: [left, add(right, grow(toMouth, high))] };
}
const toMouth: Vec = [-0.8, -4.8, -1.2];

/** Both hands rise in turn, and never sink into a table; those that are on something do so less than they are told. */
function working(pose: Pose, time: number): Pose {
  const isFast = pose.on || pose.at || pose.grip || pose.isMet;
  const isLow = pose.hips.move[1] > 2;
  // A cup has its saucer below it; keys have nothing.
  const least = pose.grip === "keys" ? 0 : 0.3;
  // Nobody works like a clock.
  const phase = 5 * time + 1.4 * Math.sin(0.9 * time);
  const rise = (side: number) =>
    (isLow && !isFast ? -2.4 : isFast ? -1.1 : -0.16) * Math.max(least, side * Math.sin(phase));
  const [left, right] = pose.hands;
  const beat = Math.sin(phase);
  return {
    ...pose,
    chest: add(pose.chest, [0.05 * beat, 0.03 * beat, 0.02 * beat]),
    head: add(pose.head, [-0.03 * beat, -0.03 * beat, 0]),
    hands: [add(left, [0, rise(-1), 0]), add(right, [0, rise(1), 0])],
  };
}
