import { range } from "../../renderer/curves";
import { type Part, partsOf } from "../../renderer/sculpt";
import { moved, placed, setAt, stretched, turned, within } from "../../renderer/space";
import { isCooked } from "../../things/cooked";
import { heap, topped } from "../../things/filled";
import { holdOf, isYoung, pointsOf, reachOf } from "../../things/holding";
import type { Making } from "../../things/making";
import { posies } from "../../things/nature";
import { potPlants } from "../../things/potPlants";
import {
  isLarge,
  isLong,
  isVehicle,
  shapeServed,
  shapeThing,
  type ThingName,
} from "../../things/things";
import type { Shown } from "../subject";

/** On its side, in the middle of where it stood. */
function laid(parts: Part[]): Part[] {
  const { top, right } = reachOf(parts);
  return placed(parts, setAt([top / 2, -right], 0, 0, Math.PI / 2));
}

export interface Placed {
  name: ThingName;
  parts: readonly Part[];
  isSmall?: boolean;
  /** Of what lies on the first: how large it is there, and whether it is stuck into it. */
  size?: number;
  stands?: boolean;
}
const sizeOf = ({ name, isSmall }: Placed) => holdOf(name).size * (isSmall ? 0.55 : 1);

/** So many stand side by side on a table, and the others behind them. */
const ROW = 3;
/** What is broader than high hides little behind it. */
const isFlat = ({ parts }: Placed) => {
  const { left, right, top } = reachOf(parts);
  return -top < 0.85 * (right - left);
};

/** What is on a table: in a row where there is room for that, or else what is low before what is tall. */
export function setOut(things: readonly Placed[], isWide: boolean): Row {
  const scale = Math.max(...things.map(sizeOf));
  const [low = 0, high = 0] = things.map(heightOf).sort((one, other) => one - other);
  // Plates and bowls are close together, and seen from above.
  const isLow = things.every(isFlat);
  // One of two would hide the other that is as tall.
  const isPair = things.length === 2 && (isLow ? isWide : low > 0.6 * high);
  if (things.length === 1 || isPair || (isWide && !isLow && things.length <= ROW + 1))
    return lineUp(things, false, scale);
  const rising = things.toSorted((one, other) => heightOf(one) - heightOf(other));
  const half = Math.ceil(things.length / 2);
  const isRowed = isWide && !isLow;
  const near = lineUp(isRowed ? things.slice(0, ROW) : rising.slice(0, half), false, scale);
  const far = lineUp(isRowed ? things.slice(ROW) : rising.slice(half), false, scale);
  const apart = reachOf(near.parts).back - reachOf(far.parts).front - 0.1;
  // Of two, each is seen beside the other; more stand around one middle.
  const aside = things.length === 2 ? (isLow ? 0.55 : 0.3) * Math.min(near.right, far.right) : 0;
  const shifts = [near, far].map(({ left, right }, row) =>
    things.length === 2 ? aside * (2 * row - 1) : -(left + right) / 2,
  );
  return {
    parts: [near, far].flatMap(({ parts }, row) =>
      placed(parts, moved(shifts[row]!, 0, row * apart)),
    ),
    left: Math.min(near.left + shifts[0]!, far.left + shifts[1]!),
    right: Math.max(near.right + shifts[0]!, far.right + shifts[1]!),
    tall: Math.max(near.tall, far.tall),
  };
}

const heightOf = (one: Placed) => -reachOf(one.parts).top * sizeOf(one);
export type Row = ReturnType<typeof lineUp>;

/** Puts things side by side, the first or a mother in the middle, each as large as it is beside the others. */
export function lineUp(all: readonly Placed[], isLoose: boolean, scale: number) {
  const things = all.toSorted((one, other) => +isYoung(one.name) - +isYoung(other.name));
  const hasMother = things[0] !== undefined && !isYoung(things[0].name);
  const sizes = things.map(sizeOf);
  let left = 0,
    right = 0,
    tall = 0;
  const row = things.flatMap(({ name, parts }, index) => {
    const most = isLarge(name) ? 2.6 : 1.35;
    const size = Math.min(most, Math.max(0.3, sizes[index]! / scale));
    const { left: from, right: to, top } = reachOf(parts);
    const side = index % 2 ? 1 : -1;
    // The young are close to their mother, and before her.
    const [gap, far] = isYoung(name) ? [hasMother && index < 3 ? -0.5 : 0.05, 0.6] : [0.25, -0.9];
    const x = index === 0 ? 0 : side > 0 ? right + gap - from * size : left - gap - to * size;
    left = Math.min(left, x + from * size);
    right = Math.max(right, x + to * size);
    tall = Math.max(tall, -top * size);
    const back = index === 0 ? 0 : isLoose ? far * Math.ceil(index / 2) : 0.35 * side;
    return placed(parts, setAt([x, 0, back], index * -0.12 * side, 0, 0, size));
  });
  return { parts: row, left, right, tall };
}

/** A thing as it is on a table: long ones lie, and flowers stand in a vase without their paper. */
export function served(name: ThingName, making: Making, isLoose: boolean): Part[] {
  if (name in posies && !(name in potPlants))
    return partsOf(name, shapeThing(`${name} in toy 🏺`, { ...making, tint: undefined }));
  const parts = (isLoose ? shapeThing : shapeServed)(name, making);
  // Pans are seen from above.
  const isPan = /🥘/u.test(name);
  const flat = within(moved(0, -0.2, 1.3), within(turned(0, 1.35), stretched(1, 1, 0.5)));
  return isPan ? placed(parts, flat) : isLong(name) ? laid(parts) : parts;
}

/** So many cover the top of what something is strewn over, and so many heaps of what is cut small. */
const [COVER, HEAPS] = [34, 7];

/** Puts what words tell of onto the first of some things: on its back, where a cart is open, or on its top. */
export function laden(
  [bearer, ...others]: readonly Placed[],
  { loads = [], isStrewn }: Pick<Shown, "loads" | "isStrewn">,
): Placed[] {
  const on = others.filter(({ name }) => loads.includes(name)),
    beside = others.filter((one) => !on.includes(one));
  const [load] = on;
  if (!bearer || !load) return bearer ? [bearer, ...beside] : [];
  const withParts = (parts: readonly Part[]) => [
    { ...bearer, parts: [...bearer.parts, ...parts] },
    ...beside,
  ];
  if (!isCarrier(bearer.name)) {
    const own = holdOf(bearer.name).size;
    const all = isStrewn
      ? range(load.size === 1 ? HEAPS : COVER).map((index) => on[index % on.length]!)
      : on;
    const parts = all.map(({ parts, size = 1, stands = false }) => ({
      parts,
      stands,
      size: size === 1 ? 1 : (size * (isStrewn ? 0.6 : 1)) / own,
    }));
    return [
      { ...bearer, parts: topped(bearer.parts, parts, isCooked(bearer.name) ? 0.58 : 0.85) },
      ...beside,
    ];
  }
  // On the back of a horse, behind its neck, or where a cart is open.
  const middle = reachOf(bearer.parts).left * (isVehicle(bearer.name) ? 0.6 : 0.25);
  const back = pointsOf(bearer.parts).filter(([x]) => Math.abs(x - middle) < 0.2);
  const top = back.reduce((most, [, y]) => Math.min(most, y), 0);
  if (isVehicle(bearer.name)) return withParts(placed(heap([load], -top, 0.55), moved(middle, 0)));
  return withParts(
    on.flatMap(({ parts }, index) =>
      placed(parts, setAt([middle + index * 0.3, top + 0.15, index * 0.4], 0, 0, 0.1, 0.42)),
    ),
  );
}

/** Animals and carts have their loads on their back, and not on top. */
export const isCarrier = (name: ThingName) => isVehicle(name) || name.startsWith("beast ");
