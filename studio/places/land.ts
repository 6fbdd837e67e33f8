import { type CoverName, covers, isField } from "./covers";
import { type HouseName, houses } from "./houses";
import type { Scene } from "./scenery";
import type { ShipName } from "./ships";
import type { LightName } from "./skies";
import { type GroundName, heights } from "./terrain";
import { type TreeName, trees } from "./trees";

type Water = "lake" | "river" | "sea" | "lotus";

/** "tree" stands alone, and a "mirror" is water as still as glass. */
type Single =
  "balcony" | "city" | "falls" | "lamps" | "tree" | "plum" | "path" | "road" | "fog" | "mirror";

type Ground = Exclude<GroundName, "dunes" | "cliff"> | CoverName | TreeName;

/** A part of a landscape that words can name. */
export type LandName = Ground | Water | HouseName | ShipName | LightName | Single;

/** What tells only of the light, or of the way, is seen in any place. */
export const isAnywhere = (name: LandName) =>
  /^(?:stars|aurora|fog|mirror|rainbow|lightning|balloons|fireworks|skyLanterns|road)$/.test(name);

/** What a part stands in or before, unless something of that sort is named. */
// biome-ignore format: a short table
const needs: Partial<Record<LandName, LandName>> = {
  lighthouse: "sea", boats: "lake", sails: "sea", liner: "sea", fishers: "sea", quay: "sea", rocks: "sea", mirror: "lake", bridge: "river", span: "lake", oldTown: "river",
  karst: "river", sand: "sea", palms: "sea", falls: "green", lamps: "oldTown", terraces: "green", tea: "green",
  longWall: "green",
};

export const namesOf = <Name extends string>(table: Record<Name, unknown>) =>
  Object.keys(table) as Name[];

/** What words can give any colour to: what people built, and what grows there. */
const painted = new Set<string>([...namesOf(houses), ...namesOf(trees), ...covers.filter(isField)]);

/** The colours that the rest has by itself. */
// biome-ignore format: a short table
const natural: readonly (readonly [RegExp, readonly unknown[]])[] = [
  [/^(?:lake|river|sea|mirror|falls)$/, [250, 155]], [/^lotus$/, [5, 155]], [/^(?:green|hills|meadow|karst|terraces|tree)$/, [155]],
  [/^(?:sand|dunes|mesa)$/, [85, 70, 55, "white"]], [/^(?:snowy|snowfield|clouds|sails|liner)$/, ["white"]], [/^lamps$/, [25]], [/^plum$/, [25, 5]],
];

/** Whether a part of a landscape can be seen in such a colour. */
export const canHave = (name: LandName, tint: unknown) =>
  painted.has(name) || natural.some(([names, tints]) => names.test(name) && tints.includes(tint));

/** Where the sky ends, as a part of the height. */
export const HORIZON = 0.58;

export interface Land {
  scene: Scene;
  has(...names: LandName[]): boolean;
  /** Those of one sort that are there. */
  those<Name extends LandName>(sort: readonly Name[]): Name[];
  ground: CoverName;
  isSnowy: boolean;
  isSea: boolean;
  isWet: boolean;
  /** Where the far land ends, or what is built stands; and where the near shore begins. */
  bank: number;
  shore: number;
  /** The place of the main thing, in parts of the width: away from the sun and from whoever is there. */
  place: number;
}

/** All but snow, stone and sand, which go on to the water. */
export const isGrown = (name: CoverName) =>
  !/^(?:snowfield|paving|quay|roof|terrace|sand|dunes|clouds)$/.test(name);

const waters = ["lake", "river", "sea", "lotus"] as const;

/** Of each of these one is enough. */
const sorts: readonly (readonly LandName[])[] = [[...waters, "clouds"], heights, namesOf(houses)];

/** The parts that are named, and what they are never without. */
function complete(named: readonly LandName[], isOpen: boolean): Set<LandName> {
  const all = new Set(named);
  // Nothing but snow would be a white sheet, and it lies on the mountains as well.
  const isWoodless = !namesOf(trees).some((name) => all.has(name)) && !all.has("city");
  if (all.has("snowfield") && (all.size < 2 || (isOpen && isWoodless))) all.add("firs");
  // Behind fields stand the houses of a village, and no canals.
  if (named.some((name) => covers.some((cover) => cover === name && isField(cover))))
    if (all.delete("oldTown")) all.add("village");
  // From its bank a river reaches from side to side.
  if (!isOpen && all.delete("river")) all.add("lake");
  if (all.has("snowfield") && !all.has("clouds"))
    for (const name of ["green", "hills"] as const) if (all.delete(name)) all.add("snowy");
  for (const name of [...all]) {
    const need = needs[name];
    const isThere = sorts.some(
      (sort) => need && sort.includes(need) && sort.some((one) => all.has(one)),
    );
    if (need && !isThere) all.add(need);
  }
  // A city is seen from across its river.
  if (isOpen && all.has("city") && [...all].every((name) => name === "city" || isAnywhere(name)))
    all.add("river");
  const isFar = [...heights, "sea", "city", "dunes"] as const;
  if (!isFar.some((name) => all.has(name))) all.add(all.has("snowfield") ? "snowy" : "hills");
  return all;
}

/** Where everything lies; `isOpen` where nobody stands before it. */
export function survey(scene: Scene, named: readonly LandName[], isOpen: boolean): Land {
  const all = complete(named, isOpen);
  const has = (...names: LandName[]) => names.some((name) => all.has(name));
  const those = <Name extends LandName>(sort: readonly Name[]) =>
    sort.filter((name) => all.has(name));
  const isSnowy = has("snowfield"),
    isWet = has(...waters),
    isSea = has("sea") && !has("lake"),
    isBeach = has("sand", ...(isSea ? namesOf(houses) : []));
  const usual = has("city", "palace", "school", "nursery", "flats", "factory", "oldTown")
    ? "paving"
    : isSea
      ? "sand"
      : "meadow";
  const [ground = usual] = isSnowy ? ["snowfield" as const] : those(covers);
  return {
    scene,
    has,
    those,
    ground,
    isSnowy,
    isSea,
    isWet,
    bank: isSea ? HORIZON + 0.014 : HORIZON + (isWet ? 0.04 : 0.1),
    // Fields lead down to the water, and at the sea people build on the beach.
    shore:
      isGrown(ground) && ground !== "meadow"
        ? 0.74
        : isOpen && !isBeach && !has("path")
          ? 0.93
          : 0.83,
    place: 0.5 + (scene.mood.sun[0] < 0.5 ? 1 : -1) * (isOpen ? 0.12 : 0.27),
  };
}
