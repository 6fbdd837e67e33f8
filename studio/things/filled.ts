import { tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { form, lathe, type Part } from "../renderer/sculpt";
import { here, moved, orbit, placed, setAt } from "../renderer/space";
import { boundsOf, pointsOf, reachOf } from "./holding";

/** What can hold something: how high its rim is, how wide it is open there, and how far before it that lies. */
const rims = {
  "toy 🏺": [2.15, 0.42],
  glassVase: [2.1, 0.45],
  "toy 🪣": [1.75, 0.95],
  "toy 🫙": [1.9, 0.72],
  basket: [1.35, 1.6],
  carton: [1.35, 1.5],
  pouch: [0.62, 1.15, 1.5],
  crock: [1.95, 1.05],
  holder: [1.5, 0.5],
  "toy 🪴": [1.35, 0.6],
} as const satisfies Record<string, readonly [high: number, wide: number, before?: number]>;

export type Vessel = keyof typeof rims;
export const isVessel = (name: string): name is Vessel => name in rims;

/** What is in a vessel is seen above its rim, wherever that stands: "sunflowers in toy 🏺", "toy 🥚+greens in basket". */
export type FilledName = `${string} in ${Vessel}`;

export const isFilled = (name: string): name is FilledName => name.includes(" in ");

/** What a vessel is full of, and the vessel. */
export function contentOf(name: FilledName): { inside: string[]; vessel: Vessel } {
  const [inside = "", vessel = ""] = name.split(" in ");
  return { inside: inside.split("+"), vessel: isVessel(vessel) ? vessel : "basket" };
}

/** One of the things in a vessel; flowers of a bunch have their stems, and fish their water. */
export interface Content {
  parts: readonly Part[];
  isPosy?: boolean;
  swims?: boolean;
}

/** So many lie in an open vessel, one on top of the others. */
const HEAP = 14;

/** It stands there, and doesn't lie. */
const isUpright = ({ parts, isPosy }: Content) => {
  const { left, right, top } = reachOf(parts);
  return isPosy || -top > 1.8 * (right - left);
};

/** A vessel with all that is in it: flowers and pens stand, the rest is heaped. */
export function filled(vessel: Vessel, body: readonly Part[], inside: readonly Content[]): Part[] {
  const [high, wide, before = 0] = rims[vessel];
  const swimming = inside.filter(({ swims }) => swims),
    standing = inside.filter((one) => !one.swims && isUpright(one)),
    lying = inside.filter((one) => !one.swims && !standing.includes(one));
  const stems = standing.flatMap(({ parts, isPosy }, index) => {
    const far = standing.length > 1 ? 0.5 : 0;
    const [x, , z] = orbit((index / standing.length) * Math.PI * 2 + 0.9, far, 0);
    const size = isPosy ? (0.6 + 0.4 * wide) / standing.length ** 0.3 : 0.8;
    return placed(
      parts,
      setAt([x * wide, 0.5 * size - high, z * wide], 0, -z * 0.7, x * 0.8, size),
    );
  });
  // Through glass one sees all of it.
  const levels = vessel === "toy 🫙" ? [0.2, 0.42, 0.64, 0.86] : [1];
  return [
    ...body.map((part) => ({ ...part, open: true })),
    ...stems,
    ...(swimming.length > 0 ? pond(swimming, high, wide) : []),
    ...(lying.length > 0
      ? levels.flatMap((part) => placed(heap(lying, high * part, wide / 1.6), moved(0, 0, before)))
      : []),
  ];
}

/** Water up to the rim, and one behind the other in it. */
const pond = (fish: readonly Content[], high: number, wide: number): Part[] => [
  form(lathe(dots`0 ${-high}, ${wide} ${-high}`), { colour: tone(0.8, 0.06, 230), gloss: 0.9 }),
  ...fish.flatMap(({ parts }, index) => {
    const { left, right } = reachOf(parts);
    const size = (1.3 * wide) / (right - left);
    const back = wide * (0.35 - (0.8 * index) / fish.length);
    return placed(
      parts,
      setAt([0, 0.3 * size - high, back], index % 2 ? Math.PI + 0.3 : -0.2, 0, 0, size),
    );
  }),
];

/** What is put onto something else, and how large it is beside that. */
export interface Load {
  parts: readonly Part[];
  size: number;
  /** It is stuck in there, as candles are. */
  stands: boolean;
}

/** How close a point is to what lies there. */
const NEAR = 0.28;

/** Puts things on top of another, each as high as that is there: a few in a ring, and many so far all over it. */
export function topped(ground: readonly Part[], loads: readonly Load[], spread: number): Part[] {
  const points = pointsOf(ground);
  const { top } = boundsOf(points);
  const { right: wide } = boundsOf(points.filter(([, y]) => y < top * 0.7));
  const isFull = loads.length > 9;
  const things = loads.flatMap(({ parts, size, stands }, index) => {
    const part = (index + 0.5) / loads.length;
    const far = wide * (isFull ? spread * Math.sqrt(part) : loads.length > 1 ? 0.46 : 0);
    const [x, , z] = orbit(isFull ? index * 2.4 : (part + 0.25) * Math.PI * 2, far, 0);
    const below = points.filter((point) => Math.hypot(point[0] - x, point[2] - z) < NEAR);
    const high = below.length > 0 ? boundsOf(below).top : top;
    const { left, right, top: own } = reachOf(parts);
    const room = (1.9 * wide) / (1 + Math.sqrt(loads.length) / 3);
    const most = Math.min(size, room / Math.max(right - left, stands ? 0 : -own));
    const lies = !stands && -own > 1.8 * (right - left);
    const lying = lies ? setAt([(own / 2) * most, 0], 0, 0, Math.PI / 2) : here;
    return placed(placed(parts, lying), setAt([x, high + 0.03, z], index * 0.3, 0, 0, most));
  });
  return [...ground, ...things];
}

/** One on top, five around it, and the others at the rim. */
export const heap = (things: readonly Content[], high: number, size: number) =>
  range(HEAP).flatMap((index) => {
    const [far, up] = index === 0 ? [0, 0.15] : index < 6 ? [0.62, 0.33] : [1.22, 0.57];
    const [x, , z] = orbit(index * (index < 6 ? 1.257 : 0.785), far * size, 0);
    const place = setAt([x, up * size - high, z], 0, 0, 0.35 * Math.sin(index * 2), 0.4 * size);
    return placed(things[index % things.length]!.parts, place);
  });
