import { isAt } from "../picture/spots";
import type { Random } from "../renderer/random";
import { isInSky, type ThingName } from "../things/things";
import type { Telling, Word } from "../words/readWish";
import { fronts } from "./fronts";
import { indoors } from "./indoors";
import { isAnywhere, type LandName } from "./land";
import { landscape } from "./landscape";
import type { Setting } from "./scenery";
import { towns } from "./towns";
import { wilds } from "./wilds";

/** Landscapes by what there is in them when words name no parts. */
// biome-ignore format: a short table
const lands = {
  mountains: ["green", "lake", "boats"], sea: ["sea", "sand"], snow: ["snowy", "firs", "snowfield"],
  meadow: ["hills", "meadow"], blossom: ["flowers"], terraces: ["green", "terraces"], desert: ["dunes"],
  hut: ["cabin", "lake", "leafy"], snowhut: ["cabin", "firs", "snowfield"], watertown: ["oldTown", "river", "boats"],
  city: ["city"], garden: ["pavilion", "lake", "cherry"], palace: ["palace", "green"], lotus: ["lotus"],
  woods: ["leafy"], forest: ["bamboo"], autumn: ["autumn"], plum: ["plum", "snowfield"],
  heaven: ["clouds", "pagoda", "karst"], orchard: ["orchard", "meadow"], school: ["school"],
  lanterns: ["skyLanterns", "lake"],
} satisfies Record<string, readonly LandName[]>;

/** What else there may be, where words tell of nothing special. */
// biome-ignore format: a short table
const extras: Partial<Record<keyof typeof lands, readonly LandName[]>> = {
  meadow: ["tree", "leafy", "village", "lake"], sea: ["sails", "palms", "rocks"], snow: ["cabin", "firs"],
  mountains: ["firs", "leafy"],
};

/** Every other place that a picture can play in. */
const wholes = { ...wilds, ...towns, ...fronts, ...indoors };

export type SettingName = keyof typeof wholes | keyof typeof lands;

export const isWhole = (name: SettingName): name is keyof typeof wholes => name in wholes;

/** A thing that is painted in a place anyway. */
export function shownAt(name: SettingName): ThingName | undefined {
  if (name === "orchard") return "toy 🍎";
  const whole: Setting | undefined = isWhole(name) ? wholes[name] : undefined;
  return whole?.shows;
}

/** Whether a word tells of a place, and not only of something there. */
const isOfPlace = ({ kind, part, of, isDenied }: Word) =>
  !isDenied &&
  part !== "like" &&
  (part !== "of" ||
    kind === "act" ||
    /^(?:place|plant)$/.test(of?.kind ?? "") ||
    (kind === "place" && !of?.kind));

/** Whether someone has with them what a word names, so that it is no part of the land. */
function isWith(word: Word, words: readonly Word[]): boolean {
  const { kind = "", draws, spot } = word;
  if (!draws.thing || isInSky(draws.thing) || isAt("far")({ spot })) return false;
  // Snowmen are built in the snow, wherever that is.
  if (/place|act/.test(kind) || draws.land?.every(isLight)) return false;
  // Roses grow around whoever has none in their hands.
  const isHeld = () => words.some(({ draws, what }) => draws.pose !== undefined && what === word);
  return kind !== "plant" || isHeld();
}

/** The parts of a landscape that words name, where a place has any. What someone has with them is no part of it. */
export function landOf(setting: SettingName, { words }: Telling, isTheirs: boolean): LandName[] {
  if (isWhole(setting)) return [];
  const told = words.filter((word) => isOfPlace(word) && !(isTheirs && isWith(word, words)));
  const names = new Set(told.flatMap(({ draws }) => draws.land ?? []));
  // Below bridges and on lakes there are boats without sails.
  const isInland = setting !== "sea" && /bridge|oldTown|river|lake/.test([...names].join());
  if (isInland && names.delete("sails")) names.add("boats");
  return [...names];
}

/** The same with something that chance adds, so that no two meadows are alike. */
export function enriched(setting: SettingName, land: readonly LandName[], random: Random) {
  if (isWhole(setting)) return land;
  const usual: readonly LandName[] = lands[setting];
  const isUsual = land.every((name) => usual.includes(name));
  return isUsual ? [...usual, random.pick(extras[setting] ?? usual)] : land;
}

/** Where a house is seen from the street. */
export const isAtStreet = (name?: SettingName) =>
  /^(?:street|alley|shopfront|doorway)$/.test(name ?? "");

/** What is in the sky of a landscape, and not over a street or a stage. */
export const isLight = (name: LandName) => isAnywhere(name) && name !== "road";

/** What is around a subject: `land` are the parts that words name, and without a subject it is `isOpen`. */
export function settingOf(
  { setting, land = [] }: { setting: SettingName; land?: readonly LandName[] | undefined },
  isOpen = false,
): Setting {
  if (isWhole(setting)) return wholes[setting];
  const isNamed = land.some((name) => !isAnywhere(name));
  return landscape(isNamed ? land : [...lands[setting], ...land], isOpen);
}
