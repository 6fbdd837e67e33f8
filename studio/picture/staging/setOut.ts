import { range } from "../../renderer/curves";
import { type Part, partsOf } from "../../renderer/sculpt";
import { moved, orbit, placed, setAt, stretched, turned, within } from "../../renderer/space";
import { heap } from "../../things/filled";
import { holdOf, isYoung, pointsOf, reachOf } from "../../things/holding";
import type { Making } from "../../things/making";
import { posies } from "../../things/nature";
import {
  isLarge,
  isLong,
  isVehicle,
  shapeServed,
  shapeThing,
  type ThingName,
} from "../../things/things";

/** On its side, in the middle of where it stood. */
function laid(parts: Part[]): Part[] {
  const { top, right } = reachOf(parts);
  return placed(parts, setAt([top / 2, -right], 0, 0, Math.PI / 2));
}

export interface Placed {
  name: ThingName;
  parts: Part[];
  isSmall?: boolean;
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

/** Puts things side by side, the first in the middle, each as large as it is beside the others. */
export function lineUp(things: readonly Placed[], isLoose: boolean, scale: number) {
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
    const [gap, far] = isYoung(name) ? [index < 3 ? -0.5 : 0.05, 0.6] : [0.25, -0.9];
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
  if (name in posies)
    return partsOf(name, shapeThing(`${name} in toy 🏺`, { ...making, tint: undefined }));
  const parts = (isLoose ? shapeThing : shapeServed)(name, making);
  // Pans are seen from above.
  const isPan = /[🍳🥘]/u.test(name);
  const flat = within(moved(0, -0.2, 1.3), within(turned(0, 1.35), stretched(1, 1, 0.5)));
  return isPan ? placed(parts, flat) : isLong(name) ? laid(parts) : parts;
}

/** Covers the top of the first of some things with so many of the second. */
export function strewn([ground, bit, ...rest]: readonly Placed[], count = 34): Placed[] {
  if (!ground || !bit) return ground ? [ground] : [];
  const high = reachOf(ground.parts).top;
  const { right: wide } = reachOf(ground.parts, (y) => y < high * 0.6);
  const size = (0.2 * wide) / reachOf(bit.parts).right;
  const { top } = reachOf(ground.parts, (y) => y > high * 0.8);
  const cover = range(count).flatMap((index) => {
    const far = wide * 0.92 * Math.sqrt((index + 0.5) / count);
    return placed(bit.parts, setAt(orbit(index * 2.4, far, top), index, 0, 0, size));
  });
  return [{ ...ground, parts: [...ground.parts, ...cover] }, ...rest];
}

/** Puts the second of some things on the back of the first, and all others of its kind beside it. */
export function laden([bearer, load, ...rest]: readonly Placed[]): Placed[] {
  if (!bearer || !load) return bearer ? [bearer] : [];
  // On the back of a horse, behind its neck, or where a cart is open.
  const middle = reachOf(bearer.parts).left * (isVehicle(bearer.name) ? 0.6 : 0.25);
  const back = pointsOf(bearer.parts).filter(([x]) => Math.abs(x - middle) < 0.2);
  const top = back.reduce((most, [, y]) => Math.min(most, y), 0);
  const isLoad = ({ name }: Placed) => name === load.name;
  if (isVehicle(bearer.name)) {
    const full = placed(heap([load], -top, 0.55), moved(middle, 0));
    return [
      { ...bearer, parts: [...bearer.parts, ...full] },
      ...rest.filter((one) => !isLoad(one)),
    ];
  }
  const bags = [load, ...rest.filter(isLoad)].flatMap(({ parts }, index) =>
    placed(parts, setAt([middle + index * 0.3, top + 0.15, index * 0.4], 0, 0, 0.1, 0.42)),
  );
  const others = rest.filter((one) => !isLoad(one));
  return [{ ...bearer, parts: [...bearer.parts, ...bags] }, ...others];
}
