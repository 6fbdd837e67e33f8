import type { Build, Pose } from "../figures/body";
import type { Person } from "../figures/person";
import { poses } from "../figures/poses";
import type { StandName } from "../places/furniture";
import { about, here, moved, type Place, put, turned, within } from "../renderer/space";
import type { ThingName } from "../things/things";
import { isAtTable } from "./arrangement/beside";
import { furnish } from "./arrangement/furnish";
import { memberAt } from "./arrangement/memberAt";
import { onFloor, petAt } from "./arrangement/petAt";
import { poseOf, turnOf } from "./arrangement/poseOf";
import type { Brief } from "./brief";
import type { Doing } from "./doing";
import { joinHands, linkArms, lookAt, pour, shakeHands, tend } from "./reaching";
import type { Figure } from "./subject";

export { marksOf } from "./arrangement/marks";
export { poseOf, turnOf } from "./arrangement/poseOf";

/** Someone with where and how they are; `way` is −1 for who faces the others. */
export interface Member {
  person: Person;
  build: Build;
  place: Place;
  pose: Pose;
  way: 1 | -1;
  doing: Partial<Doing>;
}

export interface Item {
  name: ThingName;
  place: Place;
}

/** What people are at: how high its top is, and how wide it is if that isn't its own width. */
export interface Board {
  name: StandName;
  place: Place;
  top: number;
  wide?: number;
}

/** Everyone and everything of a picture, each at its place on the floor of the first. */
export interface Arrangement {
  members: readonly [Member, ...Member[]];
  items: Item[];
  boards: Board[];
  pet?: Place;
  /** Where others are while one is in someone's arms. */
  friends?: Place;
  /** How far one looks down on them. */
  tilt: Place;
}

/** How several are at one: around a table, or in a row behind a counter. */
export type Sitting = "around" | "row" | undefined;
function sittingAt({ at }: Pose, figure: Figure): Sitting {
  const { beside = [], acts } = figure;
  if (!at || (acts && at !== "table")) return undefined;
  const others = beside.filter((_, index) => isAtTable(index + 1, figure));
  if (others.length === 0) return undefined;
  return at === "table" ? "around" : "row";
}

/** Everyone and everything of a picture, where it belongs. */
export function arrange(brief: Pick<Brief, "side" | "room">, figure: Figure): Arrangement {
  const { person, beside = [] } = figure;
  const turn = turnOf(brief);
  const told = poseOf(figure, turn);
  // The ball goes to the other, animals are fed between them, and whoever waits looks at who comes.
  const isFeeding = figure.pose === "feed";
  const isWaiting = figure.acts && /^(?:aside|expect)$/.test(figure.pose);
  const isFacing = told.grip === "foot" || isFeeding || isWaiting;
  const own = isFacing && beside.length > 0 ? { ...told, facing: 0.95 } : told;
  const sitting = sittingAt(own, figure);
  const members = [person, ...beside].map((one, index) =>
    memberAt(one, index, { figure, own, turn, sitting }),
  ) as [Member, ...Member[]];
  const wide = Math.max(...members.map(({ place }) => place[9]));
  const { boards, items } = furnish(members, figure, wide, sitting, brief.room);
  reachOut(members, figure);
  const pot = items.find(({ name }) => name === "pouring");
  if (pot) pour(members, pot.place);
  const usual = onFloor(figure, own, wide);
  const pet = figure.pet && (petAt(figure, members[0], own, wide, boards[0]) ?? usual);
  // Whoever is there when animals are fed looks at them.
  const sees = isFeeding ? "beast" : figure.sees;
  const thing = items.find(({ name }) => sees && name.includes(sees));
  const seen = thing?.place ?? (isFeeding || sees === "pet" ? pet : undefined);
  if (seen) lookAt(members, put(seen, [0, 0, 0]));
  const isLow = boards.length > 0 || /bed|ground|rug/.test(own.on ?? "");
  return {
    members,
    boards,
    items,
    pet,
    friends: figure.hugs ? usual : undefined,
    tilt: isLow
      ? about([0, members[0].build.soleY, 0], turned(0, -0.14))
      : figure.isAway
        ? about([wide / 2, 0, 0], turned(Math.PI))
        : here,
  };
}

/** Lets those who do something with each other have their hands there. */
function reachOut(members: [Member, ...Member[]], { pose }: Figure) {
  const [first, other] = members;
  if (pose === "join") joinHands(members);
  if (pose === "link") linkArms(members);
  if (/shake|palm/.test(pose)) shakeHands(members);
  if (!other) return;
  if (first.pose.tends) tend(first, other, first.pose.tends);
  // Nobody embraces a child from above.
  const [small, tall] = first.build.soleY > other.build.soleY ? [other, first] : [first, other];
  if (/embrace|kiss/.test(pose) && small.build.soleY < tall.build.soleY - 2) {
    const { hips, feet } = poses.kneel(0);
    tall.pose = { ...tall.pose, hips, feet };
    // Heads of the same height would hide each other.
    other.place = within(moved(0.5, 0), other.place);
  }
}
