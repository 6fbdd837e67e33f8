import { FOOT } from "../../animals/pets";
import { type Build, createBody, type Pose } from "../../figures/body";
import { buildOf } from "../../figures/person";
import {
  about,
  add,
  between,
  grow,
  here,
  moved,
  type Place,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../../renderer/space";
import { holdOf, isYoung } from "../../things/holding";
import { fruit } from "../../things/sorts";
import { aloft, great, isBig, isFire, isInSky, isLong, type ThingName } from "../../things/things";
import type { Arrangement, Board, Item, Member, Sitting } from "../arrangement";
import type { Figure } from "../subject";
import { isClose } from "../subject";

/** A fire is on the ground, whoever sits around it. */
export const isOnTable = (name: ThingName) => !isBig(name) && !isFire(name);

/** The tables at which they are, with all that nobody has in their hands. */
export function furnish(
  members: Arrangement["members"],
  { pose, shot, perched = [], flying = [], hasTable, isAboard, isAway }: Figure,
  wide: number,
  sitting: Sitting,
): Pick<Arrangement, "boards" | "items"> {
  const [first] = members;
  const things = members.map(thingsOf);
  const [own = [], ...others] = things;
  // They eat from one pot.
  const all = [...own, ...others.flat().filter((name) => !own.includes(name))];
  const hasChild = members.some(({ build }) => build.soleY < first.build.soleY * 0.9);
  const isMeal = (members.length > 2 || !hasChild) && !first.pose.on && all.some(isServed);
  // Children would be hidden behind a table.
  const isLow = hasTable && hasChild;
  const isBefore =
    !first.pose.at &&
    !first.pose.tends &&
    !isLow &&
    (isMeal || (shot === "half" && !first.doing.isLow && all.some(isOnTable)));
  const isCommon = sitting !== undefined || isBefore;
  const boards = isCommon
    ? [boardOf(first, sitting === "across" ? undefined : wide)]
    : members.map((member) => (member.pose.at ? ownBoard(member, members.length > 1) : undefined));
  // Whoever stands has the table beside them.
  const { soleY: ground } = first.build;
  if (hasTable && !boards.some(Boolean))
    boards[0] = all.includes("sofa")
      ? { name: "table", place: moved(wide / 2, ground, 5), top: 2.4, wide: 2.6 }
      : { name: "table", place: moved(-4.8, ground, -1), top: 4.4, wide: 2.2 };
  const floor = floorAt(first, wide);
  const { holds } = first.doing;
  // What someone has in their hands is in the middle.
  const isHidden =
    (holds !== undefined &&
      (isBefore || (first.pose.at !== undefined && !isOnBoard(first.pose, holds)))) ||
    hasChild;
  // Each has their own work before them.
  const isEach = pose === "craft" && sitting === "row";
  const small = (!isEach && (isCommon || hasTable) ? [all] : things).flatMap((names, index) => {
    if (isAboard) return inBasket(names, first);
    const board = isEach ? before(members[index]!, boards[0]!) : boards[index];
    // Hens walk around below.
    const [alive, still] = [true, false].map((isAlive) =>
      names.filter((name) => isOnTable(name) && /^beast [🐓🐔🦆🪿🦢🐢🐿]/u.test(name) === isAlive),
    ) as [ThingName[], ThingName[]];
    return [
      ...setDown(still, board, floor, sitting, isHidden && !isEach),
      ...setDown(alive, undefined, floor, sitting, isHidden),
    ];
  });
  const large = all
    .filter((name) => !isOnTable(name))
    .map((name, index) => {
      // Whoever has a sofa of their own sits on it.
      const owner = members[things.findIndex((own) => own.includes(name))] ?? first;
      const isOwn = name === "sofa" && owner !== first;
      const place = isOwn
        ? within(owner.place, largePlace(name, index, owner, 0))
        : largePlace(name, index, first, wide);
      // Whoever turns their back to the viewer looks at it.
      return {
        name,
        place: isAway ? within(about([wide / 2, 0, 0], turned(Math.PI)), place) : place,
      };
    });
  const above = flying.map((name, index) => ({
    name: aloft(name),
    place: setAt([wide / 2 + [3.6, -3.4, 0][index % 3]!, -1.6 - index * 0.5, -6], 0, 0, 0, 1.1),
  }));
  const tree = perched.length > 0 ? treeWith(perched, first) : [];
  const items = [...small, ...large, ...above, ...tree];
  return { boards: boards.filter((board) => board !== undefined), items };
}

/** Behind a wide counter one wouldn't see who is next to it. */
function ownBoard(member: Member, isAmongOthers: boolean): Board {
  const board = boardOf(member);
  return isAmongOthers && board.name === "counter" ? { ...board, wide: 2.6 } : board;
}

/** The part of a table that somebody is at. */
const before = ({ place }: Member, board: Board): Board => ({
  ...board,
  place: within(board.place, moved(place[9] - board.place[9], 0)),
});

/** Where things lie on the ground that nobody has on a table. */
function floorAt({ pose: { on, grip, facing = 0 }, build: { soleY, hipY } }: Member, wide: number) {
  // Whoever rides has it behind them, and who is fed stands behind the trough.
  if (on === "mount") return within(turned(facing), moved(1.7, hipY + 2.1, -2.5));
  if (grip === "ground") return within(turned(facing), moved(1.7, soleY, 5));
  return moved(wide / 2, soleY, 1.6);
}

/** The basket before the handlebars of whoever rides. */
export const basketOf = ({ build: { soleY }, pose: { facing = 0 } }: Member): Place =>
  within(turned(facing), moved(0, soleY * 0.68, soleY * 0.34));

const inBasket = (names: readonly ThingName[], rider: Member): Item[] => [
  { name: "basket", place: within(basketOf(rider), turned(0, 0, 0, 0.5)) },
  ...names.filter(isOnTable).map((name, index) => ({
    name,
    place: within(
      basketOf(rider),
      setAt([index * 0.5 - 0.2, -0.2, 0], -(rider.pose.facing ?? 0), 0, 0, holdOf(name).size),
    ),
  })),
];

/** A tree behind them: fruit grows on it, and animals sit in it. */
function treeWith(names: readonly ThingName[], { build: { soleY } }: Member): Item[] {
  const tree = setAt([-5.2, soleY, -5], 0, 0, 0, 4.6);
  const animals = names.filter((name) => name.startsWith("beast"));
  return [
    { name: animals.length > 0 ? "tree" : "fruitTree", place: tree },
    ...animals.map((name, index) => ({
      name,
      place: within(
        tree,
        setAt([[0.55, -0.5, 0][index] ?? 0, -2 - index * 0.2, 1.1], 0, 0, 0, 0.15),
      ),
    })),
  ];
}

/** Dishes and pots don't stand on the ground. */
const isServed = (name: ThingName) => isOnTable(name) && holdOf(name).grip === "table";

/** Small things on a table, or at their feet. */
function setDown(
  names: readonly ThingName[],
  board: Board | undefined,
  floor: Place,
  sitting: Sitting,
  isHidden: boolean,
): Item[] {
  const isCaught = (name: ThingName) => !board && /^beast [🐟🐠]/u.test(name);
  const isFull = names.some(isCaught);
  return names.flatMap((name, index) => {
    if (isFull && name === "toy 🪣") return [];
    const place = board
      ? within(
          board.place,
          moved(...onTop(index, names.length, board.top, sitting === "across", isHidden)),
        )
      : within(floor, moved([-1.7, 2.3, 0, 4.4][index] ?? 0, 0));
    const size = holdOf(name).size * (board ? 1.1 : 1.5);
    // The tail of a fish is seen above its bucket.
    if (isCaught(name))
      return [
        { name: "toy 🪣", place: within(place, turned(0, 0, 0, 1.1)) },
        { name, place: within(place, setAt([-1.05, -2.1], 0, 0, Math.PI / 2, 0.8)) },
      ];
    // Lanterns hang there.
    if (!board && /[🏮🎐]/u.test(name))
      return { name, place: within(floor, setAt([4.6, -8.5], 0, 0, 0, size)) };
    const lies = /[📄📝📰🗺]/u.test(name);
    // Its screen is for whoever uses it.
    if (board && name === "laptop")
      return { name, place: within(place, turned(Math.PI, 0, 0, size)) };
    if (board && isLong(name))
      return { name, place: within(place, setAt([size, -0.12], 0, 0, Math.PI / 2, size)) };
    const flat = lies
      ? within(moved(0, 0, 1.3), within(turned(0, 1.5), stretched(1, 1, 0.08)))
      : here;
    return { name, place: within(place, within(turned(0, 0, 0, size), flat)) };
  });
}

/** A sofa is under them, a fire before them, and what else is large beside or behind them. */
function largePlace(name: ThingName, index: number, { build, pose }: Member, wide: number): Place {
  // In the pan, or on the ground before them.
  if (isFire(name))
    return pose.at
      ? setAt([0, handOf(build, pose) - 0.5, 1.9], 0, 0, 0, 0.75)
      : setAt(pose.on ? [wide / 2, build.soleY, 3] : [-3.4, build.soleY, 1], 0, 0, 0, 1.1);
  if (name === "fence") return setAt([wide / 2, build.soleY, -2.6], 0, 0, 0, 3.6);
  if (name === "sofa" && pose.on === "seat") return sofaUnder(build, seatOf(build, pose), wide);
  // It is where they look.
  const isLeft = index % 2 === 1 || ((pose.facing ?? 0) < 0 && !pose.on && !pose.isMet);
  return within(moved(isLeft ? -2 * BEHIND : wide, 0), behind(build, name));
}

/** Under all who sit on it. */
const sofaUnder = ({ soleY }: Build, seat: number, wide: number): Place => {
  const size = (soleY - seat - 0.5) / 0.95;
  const long = Math.max(1, (wide / 2 + 2.2) / (1.45 * size));
  return within(moved(wide / 2, soleY, -0.9), stretched(size * long, size, size * 1.3));
};

/** What someone uses may lie on their table. */
const isOnBoard = ({ grip }: Pick<Pose, "grip">, thing: ThingName) =>
  (grip ?? holdOf(thing).grip) === "table";

/** What lies and stands around someone, but for what is in their hands or carries them. */
function thingsOf({ pose: { grip, on, brings }, doing: { holds, near, laid = [] } }: Member) {
  const isServed = holds && isOnBoard({ grip }, holds);
  const isUsed = grip === "keys" || /mount|deck|boat/.test(on ?? "");
  return [
    ...(isServed ? [holds] : []),
    ...(brings ? [brings] : []),
    ...(near && !isUsed ? [near] : []),
    ...(holds && isHeaped(holds) && laid.some(isBasket) ? inBaskets(laid, holds) : laid),
  ];
}

const isBasket = (name: ThingName) => /^basket$|🧺/u.test(name);
/** What one buys by the basket. */
const isHeaped = (name: ThingName) => fruit.test(name) || /[🥚🍅🥔🌽🍠🌰🥜🥕🍄]/u.test(name);

/** Whoever sells eggs has one in their hand, and all others in their baskets. */
const inBaskets = (laid: readonly ThingName[], sold: ThingName) =>
  laid
    .filter((name) => name !== sold)
    .map((name) => (isBasket(name) ? (`full ${sold}` as ThingName) : name));

/** How high the hands of someone are. */
export const handOf = ({ shoulderY, arm }: Build, { hips, hands }: Pose) =>
  shoulderY + hips.move[1] + hands[0][1] * arm;

/** How high the hips of someone are. */
export const seatOf = ({ hipY }: Build, { hips }: Pose) => hipY + hips.move[1];

/** How far apart two sit at a table. */
export const ACROSS = 7.4;

/** A table or whatever someone is at, its top below their hands; for several it is as wide as their row. */
function boardOf({ pose, build, place, way }: Member, row?: number): Board {
  const { at, facing = 0 } = pose;
  const { soleY, waistY, hipY } = build;
  const hand = at ? handOf(build, pose) + 0.3 : (waistY + hipY) / 2 + 0.35;
  const top = soleY - hand;
  // Two have it between them.
  if (Math.abs(facing) > 1)
    return { name: "schooldesk", place: moved(ACROSS / 2, soleY, 0.4), top };
  // Whoever isn't at it stands behind it.
  if (row !== undefined) {
    const place = moved(row / 2, soleY, at ? 2.5 : 3.4);
    return { name: "table", place, top, wide: 3 + row / 2 };
  }
  const name = at === "table" || !at ? "schooldesk" : at;
  return {
    name,
    place: within(place, within(turned(facing * way), moved(0, soleY, 0.8 * build.arm))),
    top,
  };
}

/** Where something stands on a table: the first in the middle, unless a child would be hidden behind it. */
function onTop(index: number, count: number, top: number, isMeal: boolean, isHidden: boolean): Vec {
  const places = isHidden ? [-1.9, 1.9, -3.1, 3.1] : count === 1 ? [0] : [0, -1.7, 1.7, -2.6];
  const x = places[index] ?? 0;
  return [x * (isMeal ? 0.8 : 1), -top, index === 0 && !isMeal ? -0.5 : 0.2];
}

/** How far to the side it stands. */
const BEHIND = 3.8;

/** Where something large stands at their side, by what it is: the first row counts. */
const sides: readonly (readonly [name: RegExp, place: (soleY: number) => Place])[] = [
  [/🏗/u, (soleY) => setAt([-8, soleY, -22], 0.2, 0, 0, 5.5)],
  // Far off, and still higher than they are.
  [/[🎡🎢🎠🏰🎪]/u, (soleY) => setAt([soleY * 0.4, soleY, -22], 0, 0, 0, soleY * 0.54)],
  // It looks at them, from above.
  [great, (soleY) => setAt([BEHIND - 0.2, soleY, -6], Math.PI + 0.5, 0, 0, 2.7)],
  // Nobody looks down on a car.
  [/^car$/, (soleY) => setAt([BEHIND + 1, soleY, -6], -0.75, 0, 0, 3.7)],
  [/[🚒🚑]/u, (soleY) => setAt([BEHIND + 1, soleY, -6], -0.75, 0, 0, 4.6)],
  [/[🛺🚜]/u, (soleY) => setAt([BEHIND, soleY, -5], -0.2, 0, 0, 2.6)],
  [/^toy|couplets|laundry|Tree/, (soleY) => setAt([BEHIND, soleY, -5], -0.2, 0, 0, 3.4)],
];

function behind({ soleY }: Build, name: ThingName): Place {
  if (isInSky(name)) return setAt([3, 1.7, -6], 0, 0, 0, 1.3);
  const [, place] = sides.find(([names]) => names.test(name)) ?? [];
  const size = soleY * (isYoung(name) ? 0.12 : 0.21);
  return place?.(soleY) ?? setAt([soleY * 0.36, soleY, -1.8], -0.5, 0, 0, size);
}

/** Where the upright body of someone is who lies there, the face towards the viewer. */
export function lyingOn({ on }: Pose, { soleY }: Build): Place {
  if (on !== "bed" && on !== "ground") return here;
  const high = on === "bed" ? BED : 0.1;
  return setAt([soleY / 2 - 0.6, soleY - high - 0.95], 0, 0, Math.PI / 2);
}
/** How high a bed is. */
export const BED = 3;

/** An animal between the hands of who has it in their arms. */
export function inArms({ build, pose }: Member): Place {
  const { arms } = createBody(build, pose);
  const reach = build.arm / 3.4,
    size = Math.max(0.45, 0.6 * reach);
  const [x, y, z] = add(between(arms[0][2], arms[1][2], 0.5), grow([0.3, -0.76, -0.5], reach));
  // Of who sits it is on the lap, and not between the knees.
  const high = Math.min(y, seatOf(build, pose) - 0.35 - FOOT * size);
  const { facing = 0 } = pose;
  const held = setAt([x, high, z], -facing, 0, 0, size);
  return within(lyingOn(pose, build), within(turned(facing), held));
}

/** On a table or on the floor. */
export function petPlace(
  { person, shot, pet }: Figure,
  own: Pose,
  row: number,
  hasTable: boolean,
): Place {
  const [, low] = own.hips.move;
  if (isClose(shot)) return setAt([1.5, 1.3 + low, 0.5], 0, 0, 0, 0.72);
  if (shot === "half")
    return setAt([row + 1.95, hasTable ? 2.4 : 3.5, hasTable ? 0 : 1], 0, 0, 0, 1.05);
  const size = /^(?:chick|hamster)$/.test(pet ?? "") ? 0.5 : 0.9;
  const floor = buildOf(person).soleY - FOOT * size;
  const aside =
    own.on === "mount"
      ? 5.8
      : /bed|ground/.test(own.on ?? "") || (own.at === "counter" && row === 0)
        ? 7
        : own.on || own.at
          ? 3.6
          : // Whoever runs takes long steps, and a broom needs room.
            own.feet[0][2] < -2 || own.grip === "long"
            ? 4.4
            : 2.4;
  // Their table would hide it.
  const way = own.at && row === 0 && (own.facing ?? 0) > 0 ? -1 : 1;
  return setAt([way * (row + aside), floor, 0.6], 0, 0, 0, size);
}
