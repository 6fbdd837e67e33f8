import type { Pose } from "../figures/body";
import { dances, type PoseName, poses } from "../figures/poses";
import type { Figure } from "../picture/subject";
import type { Part } from "../renderer/sculpt";
import {
  about,
  add,
  between,
  grow,
  moved,
  type Place,
  placed,
  turned,
  type Vec,
} from "../renderer/space";
import { extentOf } from "./handiwork/becoming";
import { blend } from "./plays";

/** What takes moving hands. */
const busy = new Set(
  `write chalk type paint cook craft pour serve knock wash sweep water plant feed bathe groom
  comb shave rub dab lips palm treat spoon dine toast strum drum pluck play clap wave
  raise swing push repair mend handle chop pick gather tie`.split(/\s+/),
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
  if (name === "pick") return picking(pose, time);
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
const KICK = 1.5;

function again(pose: Pose, time: number): Pose {
  const back = 0.35 - 0.35 * Math.cos((time / KICK) * 2 * Math.PI);
  const { hips, hands, feet } = blend(pose, poses.rest(0), back);
  return { ...pose, hips, feet, ...(pose.grip ? { isShared: true } : { hands }) };
}

/** What becomes of the thing that somebody has in their hands while they are busy with it. */
export function busyWith({ pose, holds }: Figure, time: number) {
  const moving = (place: (own: readonly Part[]) => Place) => (parts: Part[]) => {
    const own = parts.filter(({ of }) => of === holds);
    const rest = parts.filter(({ of }) => of !== holds);
    return own.length > 0 ? [...rest, ...placed(own, place(own))] : rest;
  };
  const way = (time / KICK) % 1;
  // A ball goes up from the foot that kicks it, and comes back there.
  if (pose === "kick") return moving(() => moved(0, -12 * way * (1 - way)));
  // A broom swings below their hands.
  if (pose === "sweep")
    return moving((own) => {
      const { middle, top } = extentOf(own);
      const hands: Vec = [middle[0], top + 0.4 * (middle[1] - top), middle[2]];
      return about(hands, turned(0, 0, 0.22 * Math.sin(4 * time)));
    });
  // What was picked lies in its basket.
  const isReaching = pose === "pick" && time % PICK > PICK / 2;
  return isReaching ? (parts: Part[]) => parts.filter(({ of }) => of !== holds) : undefined;
}

/** So many seconds it takes to pick something, put it down and reach up again. */
const PICK = 2.6;

function picking(pose: Pose, time: number): Pose {
  const down = 0.5 - 0.5 * Math.cos((time / PICK) * 2 * Math.PI);
  const [left, right] = pose.hands;
  return {
    ...pose,
    head: add(pose.head, [0, -0.5 * down, 0]),
    chest: add(pose.chest, [0, -0.22 * down, 0]),
    hands: [left, between(right, toBasket, down)],
  };
}
const toBasket: Vec = [-0.1, 0.75, 0.6];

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
  // Whoever has no table before them works with all of their body.
  const turn = pose.at || pose.tends ? 0.05 : 0.2;
  return {
    ...pose,
    chest: add(pose.chest, [turn * beat, 0.03 * beat, 0.02 * beat]),
    head: add(pose.head, [-0.03 * beat, -0.03 * beat, 0]),
    hands: [add(left, [0, rise(-1), 0]), add(right, [0, rise(1), 0])],
  };
}
