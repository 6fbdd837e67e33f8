import { FOOT } from "../animals/pets";
import { type Build, createBody, type Pose, same } from "../figures/body";
import { buildOf, isChild, type Person } from "../figures/person";
import { type PoseName, poses } from "../figures/poses";
import type { StandName } from "../places/furniture";
import { vecs } from "../renderer/curves";
import {
  about,
  add,
  here,
  moved,
  type Place,
  put,
  setAt,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { holdOf } from "../things/holding";
import { isOnWheels, type ThingName } from "../things/things";
import { ASIDE, besideThem, gaps, halfOf, inFront } from "./beside";
import type { Brief } from "./brief";
import { type Doing, isSeated } from "./doing";
import {
  ACROSS,
  basketOf,
  furnish,
  handOf,
  inArms,
  isOnTable,
  lyingOn,
  petPlace,
  seatOf,
} from "./furnish";
import { joinHands, shakeHands, tending } from "./reaching";
import type { Subject } from "./subject";

export type Figure = Extract<Subject, { kind: "person" }>;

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

/** How far people in a picture are turned, from −1 to 1. */
export const turnOf = ({ side }: Pick<Brief, "side">) => side * -0.55;

/** Whoever is on the way is seen from the side, and looks half back to the viewer. */
function facingUs(name: PoseName, turn: number): Pose {
  const pose: Pose = poses[name](turn);
  const { facing = 0, head } = pose;
  return /^(?:run|ride|pedal|drive|row|roll|push)$/.test(name)
    ? { ...pose, head: [-0.45 * facing, head[1], head[2]] }
    : pose;
}

/** How someone is who does that; whoever sits and has something before them has a table. */
export function poseOf({ pose, legs, near, holds, laid = [], isLow }: Doing, turn: number): Pose {
  const usual = facingUs(pose === "ride" && near === "toy 🚲" ? "pedal" : pose, turn);
  // Between the wheels there is room for both feet.
  const own =
    pose === "ride" && /[🛵🏍]/u.test(near ?? "")
      ? { ...usual, feet: same([0.45, 1.2, 1.3]), hands: same([0.06, 0.74, 0.61]) }
      : // Whoever holds an umbrella is below it, whatever else they do.
        holds === "umbrella" && (!usual.grip || pose === "give")
        ? { ...usual, hands: [usual.hands[0], pose === "give" ? OVER : SHADE] as const }
        : usual;
  if (pose === "row") return { ...own, tool: "oar" };
  if (pose === "feed") {
    const { hips, feet, on } = poses.sit(turn);
    return { ...own, hips, feet, on };
  }
  // Legs under a skirt are only told from the side.
  const aside = near === "sofa" || turn === 0 ? undefined : turn < 0 ? 0.6 : -0.6;
  const isAtTable =
    isSeated({ pose, legs }) &&
    near !== "sofa" &&
    !isLow &&
    !own.tends &&
    !/keys|rod|strap/.test(own.grip ?? "") &&
    laid.some(isOnTable);
  // Who is told to sit doesn't stand at a counter.
  if (legs === "sit" && own.at === "counter") {
    const { hips, feet, on, at, facing } = poses.meet(turn);
    return { ...own, hips, feet, on, at, facing };
  }
  // However they came, they face each other.
  if (own.isMet && /walk|run/.test(legs ?? "")) return own;
  if ((!legs && !isAtTable) || own.at || (own.on && own.on !== "seat"))
    return own.on === "seat" ? { ...own, facing: own.facing ?? aside } : own;
  const below: Pose = poses[isAtTable ? "meet" : (legs ?? "sit")](turn);
  const { hips, feet, on, at } = below;
  // Whoever is cared for does nothing else.
  const isShared = own.tends ? undefined : (below.isShared ?? own.isShared);
  const facing = below.facing ?? own.facing ?? (on === "seat" ? aside : undefined);
  return { ...own, hips, feet, on, at, facing, isShared };
}

/** What everyone has: a drink where they drink, and a bicycle of their own. */
function sharedIn({ pose, holds, also, near }: Figure): Partial<Doing> {
  const { isShared, isMet, on }: Pose = poses[pose](0);
  // Who fight have a sword each.
  if (pose === "lunge") return { holds };
  // Of two who hold hands one carries the bag.
  const other = pose === "join" ? undefined : also;
  return isShared && !isMet ? { holds, also: other, ...(on !== "seat" && { near }) } : {};
}

export function arrange(brief: Pick<Brief, "side">, figure: Figure): Arrangement {
  const { person, beside = [], pet } = figure;
  const told = poseOf(figure, turnOf(brief));
  // The ball goes to the other.
  const own = told.grip === "foot" && beside.length > 0 ? { ...told, facing: 0.95 } : told;
  const sitting = sittingAt(own, figure);
  const members = [person, ...beside].map((one, index) =>
    memberAt(one, index, figure, own, turnOf(brief), sitting),
  ) as [Member, ...Member[]];
  if (figure.pose === "join") joinHands(members);
  if (figure.pose === "shake") shakeHands(members);
  const [first, other] = members;
  if (own.tends && other)
    first.pose = { ...first.pose, hands: tending(first, other, own.tends.hands) };
  // Nobody embraces a child from above.
  const [small, tall] = [first, other ?? first].sort((a, b) => a.build.soleY - b.build.soleY);
  if (/embrace|kiss/.test(figure.pose) && small!.build.soleY < tall!.build.soleY - 2) {
    const { hips, feet } = poses.kneel(0);
    tall!.pose = { ...tall!.pose, hips, feet };
  }
  const wide = sitting === "across" ? ASIDE : Math.max(...members.map(({ place }) => place[9]));
  const { boards, items } = furnish(members, figure, wide, sitting);
  const row = sitting === "across" ? ACROSS : wide;
  const { build } = first;
  const isLow = boards.length > 0 || /bed|ground|rug/.test(own.on ?? "");
  return {
    members,
    boards,
    items,
    pet:
      pet &&
      (figure.isAboard
        ? within(
            basketOf(first),
            setAt([0, -FOOT * 0.5 - 0.2, 0], 0.3 - (own.facing ?? 0), 0, 0, 0.5),
          )
        : figure.isPetUp && boards[0]
          ? within(
              boards[0].place,
              setAt([(boards[0].wide ?? 2) - 0.8, -boards[0].top - FOOT * 0.62, 0], 0, 0, 0, 0.62),
            )
          : own.grip === "ground"
            ? inFront(own, build.soleY - 2.5, own.tool ? 4.4 : 2.3, 0.66)
            : figure.hugs
              ? inArms(first)
              : petPlace(figure, own, row, boards.length > 0)),
    friends: figure.hugs ? petPlace(figure, own, row, boards.length > 0) : undefined,
    tilt: isLow
      ? about([0, build.soleY, 0], turned(0, -0.14))
      : figure.isAway
        ? about([wide / 2, 0, 0], turned(Math.PI))
        : here,
  };
}

/** How several are at one table: two face each other, more sit in a row behind it. */
export type Sitting = "across" | "row" | undefined;
const sittingAt = ({ at }: Pose, { beside = [], acts }: Figure): Sitting =>
  !at || acts || beside.length === 0
    ? undefined
    : at === "table" && beside.length === 1
      ? "across"
      : "row";

/** "给女朋友戴项链": she has it then. */
const isForNeck = ({ holds }: Figure) => holds !== undefined && holdOf(holds).grip === "neck";

/** Of a child and a grown-up who hold hands, the child has the satchel. */
const withoutSatchel = (figure: Figure): Partial<Doing> => {
  const { pose, holds, beside = [] } = figure;
  const isSatchel = holds !== undefined && holdOf(holds).grip === "back";
  const isChilds = pose === "join" && isSatchel && beside.some(({ age }) => isChild(age));
  return isChilds ? { ...figure, holds: undefined } : figure;
};

/** What somebody else does: what they are told to, the same as the first, or nothing. */
function companion(
  { age }: Person,
  told: Partial<Doing> | undefined,
  figure: Figure,
  own: Pose,
  turn: number,
  isFirst: boolean,
): { doing: Partial<Doing>; usual: Pose } {
  if (figure.pose === "bathe") return { doing: {}, usual: poses.meditate(0) };
  if (figure.takes) return { doing: figure.takes, usual: own };
  // Whoever pushes somebody looks where they go.
  if (told?.pose === "shove")
    return { doing: told, usual: { ...poses.shove(0), facing: -Math.abs(own.facing ?? 0) } };
  // Whoever is at a sofa sits on it.
  const legs = told?.legs ?? (figure.near === "sofa" && own.on === "seat" ? "sit" : undefined);
  // Whoever only looks on does so towards the first.
  const way = told?.pose === "rest" ? 0.6 : turn;
  const usual =
    told?.pose && poseOf({ ...told, pose: told.pose, legs, near: told.near ?? figure.near }, way);
  // Whoever is cared for has no table, and others look on.
  if (own.tends && isFirst && (!usual || told?.pose === "rest" || usual.at || usual.on))
    return {
      doing: isForNeck(figure) ? { holds: figure.holds } : {},
      // Who is behind them sees the top of their head.
      usual:
        own.tends.at[0] < 1
          ? { ...poses.sit(0), facing: 0 }
          : // Whose shoes are tied may stand.
            poses[own.tends.isUp || (isChild(age) && own.tends.hands[1][1] > 3) ? "rest" : "sit"](
              -0.6,
            ),
    };
  // Whoever is given something holds out their hands.
  const taking = { ...own, hands: same([-0.02, 0.5, 0.52]), grip: undefined };
  const alike = own.isShared
    ? own
    : figure.pose === "give"
      ? taking
      : poses.rest(own.isMet ? -0.6 : 0.6);
  return { doing: told ?? sharedIn(figure), usual: usual || alike };
}

/** One of them, the first at the left. */
function memberAt(
  one: Person,
  index: number,
  figure: Figure,
  own: Pose,
  turn: number,
  sitting: Sitting,
): Member {
  const { person, acts } = figure;
  const { doing, usual } =
    index === 0
      ? { doing: own.tends && isForNeck(figure) ? {} : withoutSatchel(figure), usual: own }
      : own.isMet && index > 1 && !acts
        ? // Two embrace, and others look on.
          { doing: {}, usual: poses.rest(-0.6) }
        : companion(one, acts?.[index - 1], figure, own, turn, index === 1);
  const { also } = doing;
  const isInHand = also !== undefined && holdOf(also).grip !== "neck";
  const [left, right] = usual.hands;
  // Whoever kneels does so before the first.
  const isBefore = index > 0 && doing.pose === "kneel";
  const away =
    acts && usual.facing && figure.pose !== "give" && doing.pose !== "shove"
      ? Math.abs(usual.facing) * (index && !isBefore ? 1 : -1)
      : usual.facing;
  const isPulling = figure.pose === "tug";
  const facing =
    sitting === "row"
      ? 0
      : sitting === "across"
        ? 1.2
        : isPulling && index >= halfOf(figure)
          ? -(usual.facing ?? 0)
          : away;
  const build = buildOf(one),
    first = buildOf(person);
  // The legs of children are too short to sink as low.
  const [x, low, z] = usual.hips.move;
  const hips = { ...usual.hips, move: [x, low > 2 ? (build.soleY * low) / 9.9 : low, z] } as const;
  // Neither do they reach as far.
  const isBound = /hanfu|fairy|qipao|gown|robe|sarong/.test(one.costume);
  const isSmall = isChild(one.age);
  // Those who walk or run together all take the steps of the first.
  const isFree = !usual.on && !usual.at && (acts !== undefined || !usual.isShared);
  const isSitting = /seat|swing/.test(usual.on ?? "");
  const stride = isSmall && isSitting ? 0.7 : (isSmall || isBound) && isFree ? 0.6 : 1;
  const [back, ahead] = usual.feet.map(([x, y, z]): Vec => [x, y * stride, z * stride]);
  // The heads of children are as broad as their shoulders, and behind no stick.
  const isBroad = isSmall && doing.holds === "umbrella" && right === SHADE;
  const pose = {
    ...usual,
    hips,
    feet: [back!, ahead!],
    hands: [
      isInHand ? (isAloft(also) ? ABOVE : SECOND) : left,
      isBroad ? add(right, [0.4, 0, 0]) : right,
    ],
    facing,
  } as const;
  const standing = index === 0 ? here : besideThem(one, index - 1, figure, own, sitting);
  // A small one sits so high that their hands are on the table too, and swims at the same height.
  const isCounter = own.at === "counter" && usual.at === "counter";
  const isLifted = sitting !== undefined || isCounter || own.on === "water";
  const isOnSofa = usual.on === "seat" && figure.near === "sofa";
  // Before a hairdresser a child sits so high that their head is below the other's.
  const isOnChair =
    index > 0 &&
    own.tends &&
    usual.on === "seat" &&
    own.hips.move[1] < 2 &&
    !isChild(person.age) &&
    (isSmall || own.tends.hands[1][1] < 3);
  const lift = isOnChair
    ? (isSmall ? HAIR : 2.4) - first.soleY + build.soleY - hips.move[1]
    : isOnSofa
      ? seatOf(first, own) - seatOf(build, pose) - first.soleY + build.soleY
      : isLifted
        ? handOf(first, own) - handOf(build, pose) - first.soleY + build.soleY
        : 0;
  const isTurned = index > 0 && !acts && (sitting === "across" || own.isMet);
  const place = within(moved(0, lift), standing);
  // The ladder that they are on stands nowhere else, nor does what they carry.
  const isTheirs = pose.on === "ladder" || figure.pose === "haul";
  const had = isTheirs ? { ...doing, near: undefined } : doing;
  return { person: one, build, place, pose, way: isTurned ? -1 : 1, doing: had };
}

/** How far the head of a child is below that of whoever does their hair. */
const HAIR = 3.1;
/** Where a hand holds an umbrella. */
const SHADE: Vec = [-0.06, 0.22, 0.6];
/** The same over two. */
const OVER: Vec = [-0.05, -0.02, 0.56];
/** Where the other hand holds something. */
const SECOND: Vec = [0.12, 0.52, 0.5];
/** The same for what is above them. */
const ABOVE: Vec = [0.3, 0.2, 0.5];
const isAloft = (thing: ThingName) => /^umbrella|[🪁🎈]/u.test(thing);

/** What is seen of the ground below those who don't stand on it. */
function footing(
  { on, at, hips, feet }: Pose,
  { soleY, hipY }: Build,
  isAway = false,
): Vec[] | undefined {
  if (on === "bed" || on === "ground")
    return vecs`${-soleY * 0.64} ${soleY} 0, ${soleY * 0.64} ${soleY} 0`;
  // Crossed legs are nearer than the rest.
  if (!on && !at && hips.move[1] > 0.42 * soleY && !isAway && feet[0][2] < 2)
    return vecs`-3 ${soleY + 0.9} 0, 3 ${soleY + 0.9} 0`;
  if (on === "boat") return vecs`-4 ${soleY + 0.8} 0, 4 ${soleY + 0.8} 0`;
  if (on === "water") return vecs`-3 ${hipY + 1.6} 0, 3 ${hipY + 1.6} 0`;
  return on === "seat" || at ? vecs`-2 ${soleY} 0, 2 ${soleY} 0` : undefined;
}

/** Where the head, the hands and the feet of someone are. */
function joints({ build, pose, place, way, doing }: Member, isAway?: boolean) {
  const { head, arms, legs } = createBody(build, pose);
  const whole = within(place, within(turned((pose.facing ?? 0) * way), lyingOn(pose, build)));
  const on = (point: Vec) => put(whole, point);
  // A sword reaches further than what else one holds.
  const far = doing.holds ? (holdOf(doing.holds).grip === "blade" ? 2.2 : 0.8) : 0;
  return {
    face: on([head[9], head[10], head[11]]),
    crown: vecs`-1 -1.3 -0.2, 1 -1.3 -0.2`.map((point) => on(put(head, point))),
    // With what they hold.
    hands: arms.flatMap(([, , [x, y, z]]) => [
      on([x, y, z]),
      on([x + Math.sign(x) * far, y - (doing.holds && y < 0 ? 1.5 : 0.8), z]),
    ]),
    feet:
      footing(pose, build, isAway)?.map((point) => put(place, point)) ??
      legs.map(([, , [x, , z]]) => on([x, build.soleY, z])),
  };
}

/** All points that are to be seen on a picture, and the middles of the faces. */
export function marksOf({ members, items, boards, pet, tilt }: Arrangement, figure: Figure) {
  const { holds, also, pose, baby } = figure;
  const people = members.map((member) => joints(member, figure.isAway));
  // What is far away is behind them.
  const near = items.filter(({ place }) => place[11] > -10);
  const things = near.flatMap(({ name, place }) => {
    const half = isOnWheels(name) ? 2 : 1.3;
    return vecs`${-half} 0 0, ${half} 0 0, -1.2 -2.6 0, 1.2 -2.6 0`.map((point) =>
      put(place, point),
    );
  });
  // A table at their side is seen, too.
  const aside = boards.flatMap(({ place, wide = 2, top }) =>
    place[9] < -4 || (members.length === 1 && Math.abs(place[9]) > 1)
      ? vecs`${-wide} ${-top} 0, ${wide} 0 0`.map((point) => put(place, point))
      : [],
  );
  const animal = pet
    ? vecs`-1.4 -1.2 0, 2.2 -1.2 0, -1.4 2.8 0, 2.2 2.8 0`.map((point) => put(pet, point))
    : [];
  const { soleY } = members[0].build;
  const isHigh = [holds, also].some((thing) => thing && isAloft(thing));
  const own = members[0].pose;
  const above = [
    // What they are at is before them.
    ...(own.grip === "ground"
      ? vecs`0 ${soleY + 0.1} -2, 0 ${soleY + 0.5} 4.4`.flatMap((point) => {
          const [x, y, z] = put(turned(own.facing ?? 0), point);
          return [
            [x, y, z] as const,
            [x + (gaps[pose] ?? ASIDE) * (members.length - 1), y, z] as const,
          ];
        })
      : []),
    // A ball and a piano are before whoever has them.
    ...members.flatMap(({ pose: { grip, facing = 0 }, place, way, build: { soleY: sole } }) =>
      (grip === "foot"
        ? vecs`0 ${sole} 5.6`
        : grip === "keys"
          ? vecs`0 ${sole} 6, 0 ${sole - 7} 6`
          : []
      ).map((point) => put(within(place, turned(facing * way)), point)),
    ),
    ...(own.grip === "push"
      ? vecs`0 ${soleY} 7.4, 0 ${soleY - 6} 5`.map((point) => put(turned(own.facing ?? 0), point))
      : []),
    ...(isHigh ? vecs`-1.6 -4 0, 3.4 ${holds?.endsWith("🪁") ? -6 : -4} 0` : []),
    ...members.flatMap(({ pose: { on = "" }, doing, place, build }) =>
      (doing.near ?? figure.near) && /mount|deck|boat/.test(on)
        ? // The bicycle of a child is small.
          vecs`${-0.57 * build.soleY} ${build.soleY} 0, ${0.57 * build.soleY} ${build.soleY} 0`.map(
            (point) => put(place, point),
          )
        : [],
    ),
  ];
  const seen = (points: readonly Vec[]) => points.map((point) => put(tilt, point));
  return {
    faces: seen(people.map(({ face }) => face)),
    heads: seen([
      ...people.flatMap(({ crown }) => crown),
      ...(baby && /shoulder|hoist/.test(pose) ? vecs`0 ${pose === "hoist" ? -4.6 : -4} 0` : []),
    ]),
    bodies: seen([
      ...people.flatMap(({ hands }) => hands),
      ...things,
      ...aside,
      ...animal,
      ...above,
    ]),
    feet: seen(people.flatMap(({ feet }) => feet)),
  };
}
