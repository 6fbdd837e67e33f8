import { type Build, type Pose, same } from "../../figures/body";
import { type PoseName, poses } from "../../figures/poses";
import { here, type Place, setAt, type Vec } from "../../renderer/space";
import { holdOf, toolFor } from "../../things/holding";
import type { Brief } from "../brief";
import { type Doing, isSeated } from "../doing";
import { isOnTable } from "./furnish";

/** How far people in a picture are turned, from −1 to 1. */
export const turnOf = ({ side }: Pick<Brief, "side">) => side * -0.55;

/** Where a hand holds an umbrella. */
export const SHADE: Vec = [-0.06, 0.22, 0.6];
/** The same over two. */
const OVER: Vec = [-0.05, -0.02, 0.56];

/** Where a hand holds what is on a shoulder. */
const PARCEL: Vec = [0.12, -0.12, 0.42];

/** Whoever is on the way is seen from the side, and looks half back to the viewer. */
function facingUs(name: PoseName, turn: number): Pose {
  const pose: Pose = poses[name](turn);
  const { facing = 0, head } = pose;
  // The cheek lies on an arm.
  if (name === "doze") return { ...pose, head: [-1.6 * facing, head[1], 0] };
  return /^(?:run|ride|pedal|drive|row|punt|roll|push|expect)$/.test(name)
    ? { ...pose, head: [-0.45 * facing, head[1], head[2]] }
    : pose;
}

/** The pose by itself, with what they ride and hold. */
function usualPose({ pose, legs, near, holds, laid = [] }: Doing, turn: number): Pose {
  const isPunting = pose === "row" && legs === "rest";
  const name = pose === "ride" && near === "toy 🚲" ? "pedal" : isPunting ? "punt" : pose;
  const own = facingUs(name, turn);
  // Whoever has a spoon eats with it.
  const tool = [holds, ...laid].find((thing) => /[🥄🔧🔨🪛]/u.test(thing ?? "")) ?? toolFor(holds);
  const usual = tool && /dine|mend/.test(name) ? { ...own, tool } : own;
  // A parcel on a shoulder is held at its side.
  if (pose === "heave" && holds && holdOf(holds).grip !== "long")
    return { ...own, hands: [PARCEL, own.hands[1]] };
  // Between the wheels there is room for both feet.
  if (pose === "ride" && /[🛵🏍]/u.test(near ?? ""))
    return { ...usual, feet: same([0.45, 1.2, 1.3]), hands: same([0.06, 0.74, 0.61]) };
  // Whoever holds an umbrella is below it, whatever else they do.
  const isShaded = holds === "umbrella" && (!usual.grip || pose === "give");
  return isShaded
    ? { ...usual, hands: [usual.hands[0], pose === "give" ? OVER : SHADE] as const }
    : usual;
}

/** How someone is who does that, from where they are to be seen. */
export function poseOf(doing: Doing, turn: number): Pose {
  const own = postureOf(doing, turn);
  const [yaw, , roll] = own.head;
  const pose: Pose = doing.isLookingUp ? { ...own, head: [yaw, 0.34, roll] } : own;
  if (!doing.isAside || pose.isMet || pose.tends || Math.abs(pose.facing ?? 0) > 1) return pose;
  return { ...pose, facing: turn < 0 ? -SIDE : SIDE, head: [0, pose.head[1], 0] };
}
const SIDE = 1.35;

/** Whoever sits and has something before them has a table. */
function postureOf(doing: Doing, turn: number): Pose {
  const { pose, legs, near, laid = [], isLow } = doing;
  const own = usualPose(doing, turn);
  if (pose === "row") return { tool: "oar", ...own };
  // Who is told to sit doesn't stand at a counter.
  if (legs === "sit" && own.at === "counter") {
    const { hips, feet, on, at, facing } = poses.meet(turn);
    return { ...own, hips, feet, on, at, facing };
  }
  // However they came, they face each other.
  if (own.isMet && /walk|run/.test(legs ?? "")) return own;
  const isAtTable =
    isSeated(doing) &&
    near !== "sofa" &&
    !isLow &&
    !own.tends &&
    !/keys|rod|strap|ground/.test(own.grip ?? "") &&
    laid.some(isOnTable);
  // Legs under a skirt are only told from the side.
  const aside = near === "sofa" || turn === 0 ? undefined : turn < 0 ? 0.6 : -0.6;
  if ((!legs && !isAtTable) || own.at || (own.on && own.on !== "seat"))
    return own.on === "seat" ? { ...own, facing: own.facing ?? aside } : own;
  const below: Pose = poses[isAtTable ? "meet" : (legs ?? "sit")](turn);
  const { hips, feet, on, at } = below;
  // Whoever is cared for does nothing else.
  const isShared = own.tends ? undefined : (below.isShared ?? own.isShared);
  const facing =
    (own.isMet ? own.facing : (below.facing ?? own.facing)) ?? (on === "seat" ? aside : undefined);
  return { ...own, hips, feet, on, at, facing, isShared };
}

/** Where the upright body of someone is who lies there, the face towards the viewer. */
export function lyingOn({ on }: Pose, { soleY }: Build): Place {
  if (on !== "bed" && on !== "ground") return here;
  const high = on === "bed" ? BED : 0.1;
  return setAt([soleY / 2 - 0.6, soleY - high - 0.95], 0, 0, Math.PI / 2);
}
/** How high a bed is. */
export const BED = 3;
