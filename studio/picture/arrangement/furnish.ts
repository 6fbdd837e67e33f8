import { createBody, type Pose } from "../../figures/body";
import type { RoomName } from "../../places/rooms";
import {
  here,
  moved,
  type Place,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../../renderer/space";
import { holdOf } from "../../things/holding";
import { fish, fruit } from "../../things/sorts";
import { isLong, type ThingName } from "../../things/things";
import type { Arrangement, Board, Item, Member, Sitting } from "../arrangement";
import type { Figure } from "../subject";
import { sharedOut } from "./sharedOut";
import { inSky, isStanding, standing, treeWith } from "./standing";

/** They are never on a table. */
const walking = /^beast [🐓🐔🦆🪿🦢🐢🐿]/u;
export const isOnTable = (name: ThingName) => !isStanding(name) && !walking.test(name);

/** The tables at which they are, with all that nobody has in their hands. */
export function furnish(
  members: Arrangement["members"],
  figure: Figure,
  wide: number,
  sitting: Sitting,
  room?: RoomName,
): Pick<Arrangement, "boards" | "items"> {
  const { pose, perched = [], flying = [], hasTable, hasBasket } = figure;
  const [first] = members;
  const things = members.map(thingsOf);
  const [own = [], ...others] = things;
  // They eat from one pot.
  const served = [...own, ...others.flat().filter((name) => !own.includes(name))];
  const { each, all } = sitting ? sharedOut(first, pose, served) : { all: served };
  const hasChild = members.some(({ build }) => build.soleY < first.build.soleY * 0.9);
  const isBefore = isBehindTable(members, figure, all, hasChild);
  const isCommon = sitting !== undefined || isBefore;
  const boards = isCommon
    ? [boardOf(first, wide, sitting === "around")]
    : members.map((member) => {
        // Pupils have desks, unless their book would lie below it.
        const { pose, doing } = member;
        const isPupil =
          room === "class" && pose.on === "seat" && pose.grip !== "keys" && !doing.holds;
        return pose.at || isPupil ? ownBoard(member, members.length > 1) : undefined;
      });
  if (hasTable && !boards.some(Boolean)) boards[0] = boardBeside(first, all, wide);
  const isHidden =
    sitting !== "around" && ((hasChild && isCommon) || hasFullHands(first, isBefore));
  const written = members.flatMap((one, index) => {
    const board = boards[isCommon ? 0 : index];
    return board
      ? [...writtenOn(one, board), ...(each ? [ownOn(one, board, each, sitting)] : [])]
      : [];
  });
  const small = (isCommon || hasTable ? [all] : things).flatMap((told, index) => {
    const board = boards[index];
    const owner =
      members.find(({ pose }, own) => own === index && pose.brings && !sitting) ?? first;
    const floor = floorAt(owner, wide, sitting);
    const names = told
      .filter((name) => !isStanding(name) && !written.some((one) => one.name === name))
      .toSorted((one, other) => +walking.test(one) - +walking.test(other));
    return setDown(names, board, floor, sitting, isHidden);
  });
  const isBesidePet = figure.isPetUp || (figure.pet && /beast/.test(all.join()));
  return {
    boards: boards.filter((board) => board !== undefined),
    items: [
      ...written,
      ...(hasBasket ? inBasket(all, first) : small),
      // Between them there is room for their cat.
      ...standing(members, things, all, wide + (isBesidePet ? 3 : 0), figure.isAway),
      ...flying.map((name, index) => inSky(name, index, wide)),
      ...(perched.length > 0 ? treeWith(perched, first) : []),
    ],
  };
}

/** Whether those who stand there have a table before them: for a meal, or for what one sees from near. */
function isBehindTable(
  { length, 0: { pose, doing } }: Arrangement["members"],
  { shot, hasTable }: Figure,
  all: readonly ThingName[],
  hasChild: boolean,
): boolean {
  // Children would be hidden behind it.
  if (pose.at || pose.tends || (hasTable && hasChild)) return false;
  const isMeal = (length > 2 || !hasChild) && !pose.on && all.some(isServed);
  return isMeal || (shot === "half" && !doing.isLow && all.some(isOnTable));
}

/** Whether what someone has in their hands is over the middle of their table. */
const hasFullHands = ({ pose, doing: { holds } }: Member, isBefore: boolean) =>
  holds !== undefined && (isBefore || (pose.at !== undefined && !isOnBoard(pose, holds)));

/** Whoever stands has the table beside them, and whoever is on a sofa before it. */
const boardBeside = (
  { build: { soleY } }: Member,
  all: readonly ThingName[],
  wide: number,
): Board =>
  all.includes("sofa")
    ? { name: "table", place: moved(wide / 2, soleY, 5), top: 2.4, wide: 2.6 }
    : { name: "table", place: moved(-4.8, soleY, -1), top: 4.4, wide: 2.2 };

/** Behind a wide counter one wouldn't see who is next to it. */
function ownBoard(member: Member, isAmongOthers: boolean): Board {
  const board = boardOf(member);
  return isAmongOthers && board.name === "counter" ? { ...board, wide: 2.6 } : board;
}

/** Where each of the things lies on the ground that nobody has on a table. */
type Floor = (index: number) => Place;
function floorAt(member: Member, wide: number, sitting: Sitting): Floor {
  // Between two who sit there, nearer than their legs.
  if (sitting === "around")
    return (index) => moved(wide / 2 + ([0, 2.9, -2.9, 5.8][index] ?? 0), member.build.soleY, 4.5);
  // Whoever sits has their legs before them.
  const { on, grip } = member.pose;
  const sides = on === "seat" && grip !== "ground" ? [-3.6, 3.8, -5.6, 5.8] : [-1.7, 2.3, 0, 4.4];
  const middle = groundOf(member, wide, sides[0]!);
  return (index) => within(middle, moved(sides[index] ?? 0, 0));
}

function groundOf({ pose, build, place, way }: Member, wide: number, side: number): Place {
  const { on, grip, brings, facing = 0 } = pose;
  const { soleY, hipY } = build;
  // Whoever rides has it behind them, and who is fed stands behind the trough.
  if (on === "mount") return within(turned(facing), moved(1.7, hipY + 2.1, -2.5));
  if (grip === "ground") return within(turned(facing), moved(1.7, soleY, 5));
  if (!brings) return moved(wide / 2, soleY, on === "seat" ? 0.6 : 1.6);
  const ahead = moved(-side, soleY, soleY * (on === "seat" ? 0.22 : 0.3));
  return within(place, within(turned(facing * way), ahead));
}

/** The basket before the handlebars of whoever rides. */
export const basketOf = ({ build: { soleY }, pose: { facing = 0 } }: Member): Place =>
  within(turned(facing), moved(0, soleY * 0.68, soleY * 0.34));

const inBasket = (names: readonly ThingName[], rider: Member): Item[] => [
  { name: "basket", place: within(basketOf(rider), turned(0, 0, 0, 0.5)) },
  ...names
    .filter((name) => !isStanding(name))
    .map((name, index) => ({
      name,
      place: within(
        basketOf(rider),
        setAt([index * 0.5 - 0.2, -0.2, 0], -(rider.pose.facing ?? 0), 0, 0, holdOf(name).size),
      ),
    })),
];

/** Dishes and pots don't stand on the ground. */
const isServed = (name: ThingName) => isOnTable(name) && holdOf(name).grip === "table";
/** All that was caught is in one bucket. */
function inBucket(names: readonly ThingName[]): readonly ThingName[] {
  const caught = names.filter((name) => fish.test(name));
  const others = names.filter((name) => !fish.test(name) && name !== "toy 🪣");
  return caught.length > 0 ? [`${caught.join("+")} in toy 🪣`, ...others] : names;
}

const isSheet = (name: ThingName) => /^paper$|[📄📝📰🗺]/u.test(name);
/** Flat on a table, its head away from whoever reads it. */
const lying = within(moved(0, 0, 1.3), within(turned(0, 1.5), stretched(1, 1, 0.08)));

/** On a table, where somebody has a hand. */
function underHand({ pose, build, place, way }: Member, { top, place: foot }: Board, hand: 0 | 1) {
  const [x, , z] = createBody(build, pose).arms[hand][2];
  const under = moved(x - 0.3, foot[10] - top - place[10], z + 0.3);
  return within(place, within(turned((pose.facing ?? 0) * way), under));
}

/** What someone writes on lies under their hand. */
function writtenOn(member: Member, board: Board): Item[] {
  const name = thingsOf(member).find(isSheet);
  if (!name || !member.pose.brings) return [];
  const flat = within(turned(0, 0, 0, 0.75), lying);
  return [{ name, place: within(underHand(member, board, 1), flat) }];
}

/** Around a table a bowl is under one of their hands; behind a counter both hands are in a basin. */
function ownOn(member: Member, board: Board, name: ThingName, sitting: Sitting): Item {
  const before = moved(member.place[9], board.place[10] - board.top, board.place[11] - 0.5);
  const place = sitting === "around" ? underHand(member, board, 0) : before;
  return { name, place: within(place, turned(0, 0, 0, holdOf(name).size)) };
}

/** Small things on a table, or at their feet. */
function setDown(
  names: readonly ThingName[],
  table: Board | undefined,
  floor: Floor,
  sitting: Sitting,
  isHidden: boolean,
): Item[] {
  const isAround = sitting === "around";
  return (table ? names : inBucket(names)).map((name, index) => {
    const board = walking.test(name) ? undefined : table;
    const place = board
      ? within(board.place, moved(...onTop(index, names.length, board.top, isAround, isHidden)))
      : // Nobody walks behind the legs of a table.
        within(moved(0, 0, table ? 4 : 0), floor(index));
    const size = holdOf(name).size * (board || walking.test(name) ? 1.1 : 1.5);
    // Lanterns hang there.
    if (!board && /[🏮🎐]/u.test(name))
      return { name, place: within(floor(2), setAt([4.6, -8.5], 0, 0, 0, size)) };
    // Its screen is for whoever uses it.
    if (board && name === "laptop")
      return { name, place: within(place, turned(Math.PI, 0, 0, size)) };
    // Butterflies are in the air beside them.
    if (!board && /[🦋🐝]|dragonfly/u.test(name))
      return { name, place: within(floor(1), setAt([1.2, -5.6], 0, 0, 0, size)) };
    if (board && isLong(name))
      return { name, place: within(place, setAt([size, -0.12], 0, 0, Math.PI / 2, size)) };
    const flat = isSheet(name) ? lying : here;
    return { name, place: within(place, within(turned(0, 0, 0, size), flat)) };
  });
}

/** What someone uses may lie on their table. */
const isOnBoard = ({ grip }: Pick<Pose, "grip">, thing: ThingName) =>
  (grip ?? holdOf(thing).grip) === "table";

/** What lies and stands around someone, but for what is in their hands or carries them. */
function thingsOf({ pose: { grip, on, brings, tool }, doing: { holds, near, laid = [] } }: Member) {
  const isServed = holds && isOnBoard({ grip }, holds);
  const isUsed = grip === "keys" || /mount|deck|boat/.test(on ?? "");
  const isWriting = brings !== undefined && isSheet(brings);
  const all = [
    ...(isServed ? [holds] : []),
    ...(brings && !(isWriting && laid.some(isSheet)) ? [brings] : []),
    ...(near && !isUsed ? [near] : []),
    ...(holds && isHeaped(holds) && laid.some(isBasket) ? inBaskets(laid, holds) : laid),
  ];
  // A basin has its own tap, and the book of a lamp would lie on what they write.
  return all
    .filter((name) => name !== tool && !(name === "tap" && holds === "basin"))
    .map((name) => (isWriting && name === "lamp" ? "deskLamp" : name));
}

const isBasket = (name: ThingName) => /^basket$|🧺/u.test(name);
/** What one buys by the basket. */
const isHeaped = (name: ThingName) => fruit.test(name) || /[🥚🍅🥔🌽🍠🌰🥜🥕🍄]/u.test(name);

/** Whoever sells eggs has one in their hand, and all others in their baskets. */
const inBaskets = (laid: readonly ThingName[], sold: ThingName) =>
  laid
    .filter((name) => name !== sold)
    .map((name) => (isBasket(name) ? (`${sold} in basket` as const) : name));

/** How far apart two sit at a table. */
export const ACROSS = 7.4;

/** A table or whatever someone is at, its top below their hands; for several it is as wide as their row. */
function boardOf({ pose, build, place, way }: Member, row?: number, isAround = false): Board {
  const { at, facing = 0 } = pose;
  const { soleY, waistY, hipY } = build;
  const hand = at ? createBody(build, pose).arms[0][2][1] + 0.3 : (waistY + hipY) / 2 + 0.35;
  const top = soleY - hand;
  // They have it between them; whoever isn't at it stands behind it.
  if (row !== undefined) {
    const wide = row / 2 - 0.3 * build.arm;
    if (isAround) return { name: "table", place: moved(row / 2, soleY, 0.5), top, wide };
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
