import { type Build, handOf, seatOf } from "../../figures/body";
import { about, moved, type Place, setAt, stretched, turned, within } from "../../renderer/space";
import { isYoung } from "../../things/holding";
import { aloft, great, isBig, isFire, isInSky, type ThingName } from "../../things/things";
import type { Arrangement, Item, Member } from "../arrangement";

/** What is too large for a table. */
export const isStanding = (name: ThingName) => isBig(name) || isFire(name);

export const standing = (
  members: Arrangement["members"],
  things: readonly ThingName[][],
  all: readonly ThingName[],
  wide: number,
  isAway?: boolean,
): Item[] =>
  all.filter(isStanding).map((name, index) => {
    const [first] = members;
    // Whoever has a sofa of their own sits on it.
    const owner = members[things.findIndex((own) => own.includes(name))] ?? first;
    const place =
      name === "sofa" && owner !== first
        ? within(owner.place, largePlace(name, index, owner, 0))
        : largePlace(name, index, first, wide);
    // Whoever turns their back to the viewer looks at it.
    const turn = about([wide / 2, 0, 0], turned(Math.PI));
    return { name, place: isAway ? within(turn, place) : place };
  });

/** A sofa is under them, a fire before them, and what else is large beside or behind them. */
function largePlace(name: ThingName, index: number, { build, pose }: Member, wide: number): Place {
  // In the pan, or on the ground before them.
  if (isFire(name)) {
    if (pose.at) return setAt([0, handOf(build, pose) - 0.5, 1.9], 0, 0, 0, 0.75);
    const aside = (pose.facing ?? -1) > 0 ? wide + 3.4 : -3.4;
    return setAt(pose.on ? [wide / 2, build.soleY, 3] : [aside, build.soleY, 1], 0, 0, 0, 1.1);
  }
  // Whoever is fed stands behind the trough.
  const { soleY } = build;
  if (pose.grip === "ground" && name.startsWith("beast")) {
    const { facing = 0 } = pose;
    const way = (facing > 0 ? Math.PI : 0) - facing;
    return within(turned(facing), setAt([0, soleY, 7.3], way, 0, 0, soleY * 0.2));
  }
  // Whoever picks its fruit has their hands in it.
  if (name === "fruitTree" && pose.brings === name)
    return setAt([2 + wide / 2, build.soleY, -5.6], 0, 0, 0, 4 + wide / 8);
  // So have they who hang something up.
  if (/^(?:couplets|laundry)$/.test(name) && pose.facing)
    return setAt([-5.8, build.soleY, -1.2], -0.2, 0, 0, 3.4);
  if (name === "fence") return setAt([wide / 2, build.soleY, -2.6], 0, 0, 0, 3.6);
  if (name === "sofa" && pose.on === "seat") return sofaUnder(build, seatOf(build, pose), wide);
  // It is where they look.
  const isLeft = index % 2 === 1 || ((pose.facing ?? 0) < 0 && !pose.on && !pose.isMet);
  // More of them stand further out.
  const out = 4.6 * Math.floor(index / 2);
  return within(moved(isLeft ? -2 * BEHIND - out : wide + out, 0), behind(build, name));
}

/** Under all who sit on it. */
const sofaUnder = ({ soleY }: Build, seat: number, wide: number): Place => {
  const size = (soleY - seat - 0.5) / 0.95;
  const long = Math.max(1, (wide / 2 + 2.2) / (1.45 * size));
  return within(moved(wide / 2, soleY, -0.9), stretched(size * long, size, size * 1.3));
};

/** How far to the side it stands. */
const BEHIND = 3.8;

/** Where something large stands at their side, by what it is: the first row counts. */
const sides: readonly (readonly [name: RegExp, place: (soleY: number) => Place])[] = [
  [/🏗/u, (soleY) => setAt([-8, soleY, -22], 0.2, 0, 0, 5.5)],
  // Far off, and still higher than they are.
  [/[🎡🎢🎠🏰🎪]/u, (soleY) => setAt([soleY * 0.4, soleY, -22], 0, 0, 0, soleY * 0.54)],
  // A whole street has room for it.
  [/Dance$/, (soleY) => setAt([-3, soleY, -12], 0, 0, 0, 2.7)],
  // Its head is beside them, and above.
  [great, (soleY) => setAt([BEHIND + 3, soleY, -6], -0.4, 0, 0, 0.42 * soleY)],
  // Nobody looks down on a car.
  [/^car$/, (soleY) => setAt([BEHIND + 1, soleY, -6], -0.75, 0, 0, 3.7)],
  [/[🚒🚑]/u, (soleY) => setAt([BEHIND + 1, soleY, -6], -0.75, 0, 0, 4.6)],
  [/^toy|couplets|laundry|Tree/, (soleY) => setAt([BEHIND, soleY, -5], -0.2, 0, 0, 3.4)],
];

function behind({ soleY }: Build, name: ThingName): Place {
  if (isInSky(name)) return setAt([3, 1.7, -6], 0, 0, 0, 1.3);
  const [, place] = sides.find(([names]) => names.test(name)) ?? [];
  const size = soleY * (isYoung(name) ? 0.12 : 0.21);
  return place?.(soleY) ?? setAt([soleY * 0.36, soleY, -1.8], -0.5, 0, 0, size);
}

export const inSky = (name: ThingName, index: number, wide: number): Item => ({
  name: aloft(name),
  place: setAt([wide / 2 + [3.6, -3.4, 0][index % 3]!, -1.6 - index * 0.5, -6], 0, 0, 0, 1.1),
});

/** A tree behind them: fruit grows on it, and animals sit in it. */
export function treeWith(names: readonly ThingName[], { build: { soleY } }: Member): Item[] {
  const tree = setAt([-5.2, soleY, -5], 0, 0, 0, 4.6);
  const animals = names.filter((name) => name.startsWith("beast"));
  const boughs = [0.55, -0.5, 0];
  return [
    { name: animals.length > 0 ? "tree" : "fruitTree", place: tree },
    ...animals.map((name, index) => {
      const bough = setAt([boughs[index] ?? 0, -2 - index * 0.2, 1.1], 0, 0, 0, 0.15);
      return { name, place: within(tree, bough) };
    }),
  ];
}
