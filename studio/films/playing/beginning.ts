import type { Pose } from "../../figures/body";
import { type PoseName, poses } from "../../figures/poses";
import { type Brief, readBrief } from "../../picture/brief";
import { indoors } from "../../places/indoors";
import { isFire, isVehicle } from "../../things/things";
import { readWish, type Word } from "../../words/readWish";
import { drawn, seenIn } from "../../words/seen";
import { plainly } from "../scripts/plainWords";
import { readScreenplay } from "../scripts/screenplay";

/** So somebody was on the way until now; what comes then happens there. */
export const home =
  /(?<!路上[^，。]*)(?:回到?了?家(?!的路)|到家|进了?[家屋]|下班|[放下]学回|回来|推开门|进门)/;

/** What people do under the sky. */
const outdoors =
  /^(?:ride|drive|row|walk|run|swim|ski|surf|skate|kick|swing|rock|join|fish|upward|board|dunk)$/;

/** Animals that do as people do. */
export const isPlayed = ({ subject }: Brief) =>
  subject.kind === "person" && subject.person.species !== undefined;

/** In old times streets had no neon lights, and rooms no lamps. */
export function inOldTown(found: Brief): Brief {
  if (found.setting === "room" && /^(?:living|kitchen|restaurant|)$/.test(found.room ?? ""))
    return { ...found, room: "tavern" };
  if (/^(?:city|street)$/.test(found.setting))
    return { ...found, setting: "watertown", land: ["oldTown"] };
  return found;
}

/** From then on it rains, or snows. */
const changing = /[下刮飘]起|开始[下刮飘]|突然[下刮飘]/;

/** What happens later, at another time or place: "冬天孙女在雪地里转圈", "孩子在门口放鞭炮". */
function isLater(clause: string, index: number): boolean {
  const { words } = readWish(clause);
  const isNew = words.some(({ kind, part }) => kind === "person" && part === "subject");
  const isElsewhere = words.some(({ kind, part }) => kind === "place" && part === "where");
  const [first] = words;
  const isThen = first?.at === 0 && /^(?:season|hour)$/.test(first.kind ?? "");
  return index > 0 && (isThen || changing.test(clause) || (isNew && isElsewhere));
}

/** Where somebody only comes later: "把它抱回家", "走进教堂". */
const arrivals = /[，。！？；\n][^，。！？；\n]*(?:[回进]|来到|走在)[^，。！？；\n]{1,6}/g;

/** What people have with them under the sky; nobody holds an open umbrella in a room. */
const ofMeadows = /[🪁⚽🏐🎾🏸⛺🎣🛝]/u;

const isOpenAir = ({ kind, draws: { thing } }: Word) =>
  ofMeadows.test(thing ?? "") || (kind === "act" && thing === "umbrella");

/** What a script tells of where and when it begins. */
export const beginningOf = (whole: string) =>
  plainly(whole)
    .replace(arrivals, "")
    .split(/(?<=[，。！？；\n])/)
    .filter((clause, index) => !isLater(clause, index))
    .join("");

/** What is done under the sky only. */
export const outside = /^(?:ride|drive|row|swim|ski|surf|skate|kick|dunk)$/;

/** In old times streets were those of an old town, and a stall in a street is at hand. */
export const isWithin = (own: Brief["setting"] | undefined, place: Brief["setting"]) =>
  own === place ||
  (place === "watertown" && /^(?:city|street)$/.test(own ?? "")) ||
  (own === "shopfront" && /^(?:city|street|watertown|market)$/.test(place));

/** Flowers in somebody's hands are no field of them, and a wedding day is no wedding. */
export const isPlaced = (words: readonly Word[]) =>
  words.some(
    ({ kind = "", part, draws }) =>
      draws.setting && (part === "where" || !/plant|occasion/.test(kind)),
  );

/** Whether somebody has a table for what they do. */
export const isAtTable = (pose?: PoseName) =>
  pose !== undefined && (poses[pose](0) as Pose).at !== undefined;

/** Whoever writes or cooks is in a room, also at New Year. */
const isIndoors = (words: readonly Word[]) => words.some(({ draws }) => isAtTable(draws.pose));

const isNamed = (words: readonly Word[]) =>
  isIndoors(words)
    ? words.some(({ kind, draws }) => kind === "place" && draws.setting)
    : isPlaced(words);

const isNatural = ({ kind, draws: { land, weather } }: Word) =>
  Boolean(land) || (kind === "weather" && weather !== "steam");

/** Whether something is told that happens in no room. */
export const isOutside = (words: readonly Word[], scene: string) =>
  words.some((word) => isOpenAir(word) || outside.test(word.draws.pose ?? "")) ||
  /天[空上]|[雨雪][^，。；]{0,3}停/.test(scene);

/** Whether all of it is most likely done under the sky. */
function isUnderSky(words: readonly Word[], scene: string, isTalk: boolean): boolean {
  if (isOutside(words, scene)) return true;
  const isLikely =
    outdoors.test(drawn(words, "pose") ?? "") ||
    words.some((word) => isNatural(word) || isFire(word.draws.thing));
  return isLikely && !isTalk && !isIndoors(words);
}

/** The picture of a scene. What names no place plays where people or animals of its kind are. */
export function placeOf(scene: string, seed: number, isOld: boolean): Brief {
  const words = seenIn(readWish(scene));
  const told = readBrief(scene, seed);
  const found = isOld ? inOldTown(told) : told;
  if (isNamed(words)) return found;
  const people = words.filter(({ kind }) => kind === "person").length;
  const isTalk = readScreenplay(scene).shots.some(({ lines }) =>
    lines.some(({ isWritten }) => !isWritten),
  );
  const isRiding = words.some(({ draws: { thing } }) => isVehicle(thing));
  const isInside = found.setting in indoors;
  if (people > 0 && !isRiding && home.test(scene))
    return isInside ? found : { ...found, setting: "room", land: [], room: undefined };
  if (isUnderSky(words, scene, isTalk)) {
    // Boats have their water.
    const isOnRoad = isRiding && drawn(words, "pose") !== "row";
    return people > 0 && (isInside || isOnRoad)
      ? readBrief(`${isOnRoad ? "街上" : "公园里"}，${scene}`, seed)
      : found;
  }
  if (words.some(({ kind }) => kind === "animal") && told.mood !== "night") {
    const animals = new Set(words.flatMap(({ draws: { animal } }) => animal ?? []));
    const isTale = isPlayed(told) || animals.size > 1;
    return isTale ? { ...found, setting: "meadow", land: [], room: undefined } : found;
  }
  if (isOld || (people === 0 && !isTalk)) return found;
  // Goods are shown in a studio, and people meet at home.
  const { setting } = told;
  const isAtHome =
    setting === "stage" || setting === "studio"
      ? isTalk || (setting === "studio" && people > 1)
      : isRiding || !isInside;
  return isAtHome ? { ...found, setting: isRiding ? "street" : "room", room: undefined } : found;
}
