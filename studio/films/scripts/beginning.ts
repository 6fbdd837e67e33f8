import type { Pose } from "../../figures/body";
import { poses } from "../../figures/poses";
import { type Brief, readBrief } from "../../picture/brief";
import { indoors } from "../../places/indoors";
import { isFire, isVehicle, type ThingName } from "../../things/things";
import { readWish, type Word } from "../../words/readWish";
import { drawn, seenIn } from "../../words/seen";
import { plainly } from "./clauses";
import { readScreenplay } from "./screenplay";

/** What people do under the sky. */
const outdoors =
  /^(?:ride|drive|row|walk|run|swim|ski|surf|skate|kick|swing|rock|join|fish|upward|board|dunk)$/;

/** Between home and school or work there are streets. */
const onTheStreet = /街|[上放]学|[上下]班|回家/;

const farm = /^beast .*[🐔🐓🐖🐷🐄🐂🐃🐑🐐🦆🪿🐴🐎]$/u;

const boats = /^(?:dragon|toy) [⛵🚤🛶🚢]$/u;

/** Animals that do as people do. */
export const isPlayed = ({ subject }: Brief) =>
  subject.kind === "person" && subject.person.species !== undefined;

/** In old times streets had no neon lights, rooms no lamps, and officials no computers. */
export function inOldTown(found: Brief): Brief {
  if (found.setting === "room" && /^(?:living|kitchen|restaurant|)$/.test(found.room ?? ""))
    return { ...found, room: "tavern" };
  if (/^(?:city|street)$/.test(found.setting))
    return { ...found, setting: "watertown", land: ["oldTown"] };
  return found.room === "office"
    ? { ...found, setting: "palace", land: ["palace"], room: undefined }
    : found;
}

/** From then on it rains, or snows. */
export const turning = /[下刮飘]起|开始[下刮飘]|突然[下刮飘]/;

/** What happens later, at another time or place: "冬天孙女在雪地里转圈", "孩子在门口放鞭炮". */
function isLater(clause: string, index: number): boolean {
  const { words } = readWish(clause);
  const isNew = words.some(({ kind, part }) => kind === "person" && part === "subject");
  const isElsewhere = words.some(({ kind, part }) => kind === "place" && part === "where");
  const [first] = words;
  const isThen = first?.at === 0 && /^(?:season|hour)$/.test(first.kind ?? "");
  return index > 0 && (isThen || turning.test(clause) || (isNew && isElsewhere));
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

/** Flowers in somebody's hands are no field of them, and a wedding day is no wedding. */
export const isPlaced = (words: readonly Word[]) =>
  words.some(
    ({ kind = "", part, draws }) =>
      draws.setting && (part === "where" || !/plant|occasion/.test(kind)),
  );

/** Where a script begins. People of today are at home, if it names no place and nothing that is done outside. */
export function placeOf(whole: string, seed: number, isOld: boolean): Brief {
  const scene = beginningOf(whole);
  const words = seenIn(readWish(scene));
  const found = readBrief(scene, seed);
  const isOnTheWay = words.some(({ draws: { thing } }) => thing && isVehicle(thing));
  const isGoing = outdoors.test(drawn(words, "pose") ?? "");
  const isOutside =
    isGoing ||
    words.some(
      ({ kind, draws: { land, thing = "" } }) =>
        kind === "weather" || (land && kind !== "occasion") || isFire(thing as ThingName),
    );
  const isUnderSky =
    words.some(isOpenAir) ||
    words.some(({ draws: { pose } }) => outside.test(pose ?? "")) ||
    /天[空上]/.test(scene);
  const isTalk = readScreenplay(scene).shots.some(({ lines }) =>
    lines.some((line) => !line.isWritten),
  );
  const [isPeopled, isMany] = words.filter(({ kind }) => kind === "person");
  // Whoever writes or cooks is in a room, also at New Year.
  const isAtTable = words.some(({ draws: { pose } }) => pose && (poses[pose](0) as Pose).at);
  const isNamed = isAtTable
    ? words.some(({ kind, draws: { setting } }) => kind === "place" && setting)
    : isPlaced(words);
  const isHome =
    !isOld &&
    (!(found.setting in indoors) ||
      isOnTheWay ||
      (isTalk && found.setting === "stage") ||
      ((isTalk || isMany) && found.setting === "studio")) &&
    !isNamed &&
    (isTalk || isPeopled) &&
    // Animals are at home outside, but for the night.
    (found.mood === "night" || words.every(({ kind }) => kind !== "animal")) &&
    !(isUnderSky || (isOutside && !isTalk && !isAtTable));
  // Hens and cows are in no kitchen, whatever they are given there.
  const isFarm = words.some(
    ({ kind, draws: { thing } }) => kind === "animal" && farm.test(thing ?? ""),
  );
  if (isFarm && !isNamed && found.setting in indoors) return readBrief("农家院子", seed);
  const isAfloat = words.some(({ draws: { thing } }) => boats.test(thing ?? ""));
  if (isAfloat && !isNamed && !isOld) return readBrief("大海", seed);
  if (isHome) return { ...found, setting: isOnTheWay ? "street" : "room", room: undefined };
  const isAnywhere = !words.some(({ kind, draws: { land } }) => land || kind === "weather");
  const isWet = /^(?:row|swim|surf)$/.test(drawn(words, "pose") ?? "");
  if ((isUnderSky || (isGoing && isAnywhere)) && isPeopled && !isWet && !isPlaced(words))
    return readBrief(
      `${isOnTheWay || onTheStreet.test(scene) ? "街上" : "公园里"}，${scene}`,
      seed,
    );
  // Tales about animals play outside.
  const animals = new Set(words.flatMap(({ draws: { animal } }) => animal ?? []));
  const isAlone = words.every(
    ({ kind, part }) => (kind !== "person" || part === "of") && part !== "where",
  );
  const isTale = !isPlaced(words) && (isPlayed(found) || (animals.size > 1 && isAlone));
  if (isTale) return { ...found, setting: "meadow", land: [], room: undefined };
  return isOld ? inOldTown(found) : found;
}
