import { dyed } from "../../picture/schemes";
import type { Colour } from "../../renderer/colour";
import { range } from "../../renderer/curves";

const plants = [
  "pine",
  "plum",
  "bamboo",
  "willows",
  "cherry",
  "autumn",
  "leafy",
  "peonies",
] as const;
const buildings = ["pavilion", "houses", "temple", "pagoda"] as const;
const boats = ["covered", "sailing", "raft", "open"] as const;

export type Plant = (typeof plants)[number];
export type Building = (typeof buildings)[number];
export type Boat = (typeof boats)[number];

// biome-ignore format: what belongs together
export type Part =
  | Plant | Building | Boat
  | "mountains" | "water" | "karst" | "falls" | "clouds" | "lotus" | "bridge"
  | "fisher" | "rower" | "peaches" | "cranes" | "birds" | "sun" | "moon" | "snow" | "rain";

export interface Landscape {
  /** What it shows, and how often. What isn't to be there has a 0. */
  parts: ReadonlyMap<Part, number>;
  /** The hues of its mountains and of its sun, where words name them. */
  tint?: number;
  sun?: number;
  /** Somebody stands before it, on bare ground. */
  isBehind?: boolean;
}

/** All that a landscape shows, each as often as it is there. */
export interface Plan {
  has(part: Part): boolean;
  plants: readonly Plant[];
  buildings: readonly Building[];
  boats: readonly Boat[];
  /** Words tell of its buildings. */
  isSettled: boolean;
  cranes: number;
  lotus: number;
  crew?: "fisher" | "rower" | undefined;
  /** The colour of the sun or the moon, where words name it. */
  sun: Colour | undefined;
  /** Plants are its subject, and mountains only a breath behind them. */
  isClose: boolean;
}

type Parts = Landscape["parts"];
const countOf = (parts: Parts, ...names: Part[]) =>
  names.reduce((sum, name) => sum + (parts.get(name) ?? 0), 0);

/** Whether something in the middle of a land is to be seen. */
export const isDeep = (parts: Parts) =>
  countOf(parts, "water", "falls", "bridge", "fisher", ...buildings, ...boats) > 0;

/** Whether one sees far into a land, and not only what grows in front. */
const isWide = (parts: Parts) => countOf(parts, "mountains") > 0 || isDeep(parts);

/** Whether these are a landscape, and there is a place for all of them. */
export function isLandscape(parts: Parts): boolean {
  const land = countOf(parts, "mountains", "bridge", "lotus", ...plants, ...buildings, ...boats);
  const isFull = [plants, buildings, boats].some((names) => countOf(parts, ...names) > 3);
  // Birds on a branch are another picture than birds over a lake.
  const isOther = !isWide(parts) && countOf(parts, "birds") > 0;
  const isCrowded =
    countOf(parts, "cranes") > (isWide(parts) ? 9 : 3) || countOf(parts, "lotus") > 5;
  return land > 0 && !isFull && !isOther && !isCrowded && countOf(parts, "sun", "moon") < 2;
}

/** What words leave open is filled in: nobody hangs up an empty shore. */
export function planOf({ parts, sun, isBehind = false }: Landscape): Plan {
  const count = (part: Part) => countOf(parts, part);
  const has = (part: Part) => count(part) > 0;
  const each = <Name extends Part>(names: readonly Name[], usual?: Name): Name[] => {
    const named = names.flatMap((name) => range(count(name)).map(() => name));
    return named.length === 0 && usual && !parts.has(usual) ? [usual] : named;
  };
  const isClose = isBehind || !isWide(parts);
  const fleet = each(boats, has("fisher") ? "open" : undefined);
  return {
    has,
    isClose,
    plants: each(plants, has("lotus") ? undefined : "pine"),
    buildings: each(buildings, isClose || fleet.length > 0 ? undefined : "pavilion"),
    boats: fleet,
    isSettled: countOf(parts, ...buildings) > 0,
    cranes: count("cranes"),
    lotus: count("lotus"),
    crew: has("fisher") ? "fisher" : parts.has("rower") ? undefined : "rower",
    sun: sun === undefined ? undefined : dyed(sun),
  };
}
