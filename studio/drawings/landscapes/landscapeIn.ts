import type { Tint } from "../../words/meanings";
import { readWish, type Word } from "../../words/readWish";
import { isDeep, isLandscape, type Landscape, type Part } from "./plan";

/** What is painted for all that words put into a place. There is always water before mountains, and mist. */
const painted: Record<string, readonly Part[]> = {
  green: ["mountains"],
  river: ["mountains", "water"],
  lake: ["mountains", "water"],
  karst: ["mountains", "karst"],
  falls: ["mountains", "falls"],
  clouds: ["mountains", "clouds"],
  heaven: ["mountains", "clouds"],
  fog: [],
  firs: ["pine"],
  leafy: ["leafy"],
  tree: ["leafy"],
  willows: ["willows"],
  bamboo: ["bamboo"],
  cherry: ["cherry"],
  plum: ["plum"],
  autumn: ["autumn"],
  lotus: ["lotus"],
  peonies: ["peonies"],
  peachBuns: ["peaches"],
  bridge: ["bridge"],
  pavilion: ["pavilion"],
  village: ["houses"],
  oldTown: ["houses", "bridge"],
  cabin: ["houses"],
  snowy: ["mountains", "snow"],
  snowfield: ["snow"],
  snow: ["snow"],
  rain: ["rain"],
  birds: ["birds"],
  crane: ["cranes"],
  "beast 🐦": ["birds"],
  "toy 🪨": [],
  sails: ["open"],
  boats: ["open"],
  sun: ["sun"],
  moon: ["moon"],
  rod: ["fisher"],
  "toy 🎣": ["fisher"],
};

/** What these signs tell of a word, whatever else is drawn for it elsewhere. */
const signs: readonly (readonly [RegExp, readonly Part[] | undefined])[] = [
  [/^山水/, ["mountains"]],
  // Where it is, is told beside a house.
  [/门[前口]$/, []],
  [/^松鹤/, ["pine", "cranes"]],
  [/^[荷莲][花叶]/, ["lotus"]],
  [/云$/, ["clouds"]],
  [/塔$/, ["pagoda"]],
  [/[寺庙庵]/, ["temple"]],
  [/帆/, ["sailing"]],
  [/筏/, ["raft"]],
  [/篷/, ["covered"]],
  [/[浪涛霞]/, undefined],
];

/** What a word adds to a landscape; nothing if that isn't painted in ink. */
function partsOf({ text, kind = "idea", draws }: Word): readonly Part[] | undefined {
  const sign = signs.find(([one]) => one.test(text));
  if (sign) return sign[1];
  // Of a town nobody sees more than what else is told.
  if (kind === "style" || (kind === "place" && draws.isPlain)) return [];
  const { land = [], thing, weather, setting, mood, headwear, people, animal, room } = draws;
  const isStranger = people && !thing && headwear !== "straw";
  if (animal || room || isStranger) return undefined;
  const named: string[] = [...land, weather].filter((name) => name !== undefined);
  // A hut is both a place and a thing.
  if (thing && land.length === 0) named.push(thing);
  if (named.length === 0 && setting) named.push(setting);
  if (mood === "night") named.push("moon");
  else if (kind === "hour" && /[日阳]/.test(text)) named.push("sun");
  const isVisible = /^(?:animal|plant|food|thing|clothing|place|person)$/.test(kind);
  const found = named.map((name) => painted[name]);
  if (found.includes(undefined) || (isVisible && named.length === 0)) return undefined;
  return found.flatMap((parts) => parts ?? []);
}

const isSingle = (part: Part) => /^(?:mountains|falls|bridge|sun|moon|fisher)$/.test(part);

/** Cranes and lotus are never alone, unless words say "一只". */
const countOf = (part: Part, { count, isOne }: Word) =>
  count === 1 && !isOne && /^(?:cranes|lotus)$/.test(part) ? 3 : count;

/** Whether something has that colour anyway. */
function isUsual(part: Part, tint: Tint): boolean {
  if (typeof tint === "string")
    return tint === "white" && /^(?:falls|clouds|cranes|snow)$/.test(part);
  if (/^(?:plum|cherry|autumn|lotus|peonies)$/.test(part)) return tint < 100 || tint > 330;
  return /^(?:pine|bamboo|willows|leafy)$/.test(part) && tint > 100 && tint < 200;
}

type Hues = Pick<Landscape, "tint" | "sun">;

/** What colours words give to mountains and the sky; nothing if something else has one that it isn't painted in. */
function huesIn(colours: readonly Word[]): Hues | undefined {
  const hues: Hues = {};
  for (const { of, draws } of colours) {
    const { tint = "black" } = draws;
    // Nobody knows the colour of what nobody knows.
    const parts = of ? of.kind && partsOf(of) : (["mountains"] as const);
    if (!parts) return undefined;
    const isSky = parts.some((part) => part === "sun" || part === "moon");
    const isLand = parts.length === 0 || parts.includes("mountains");
    if (!isSky && !isLand && !parts.every((part) => isUsual(part, tint))) return undefined;
    if (typeof tint === "number" && isSky) hues.sun ??= tint;
    if (typeof tint === "number" && isLand) hues.tint ??= tint;
  }
  return hues;
}

/** The landscape that a wish describes, if all of it can be painted in ink; nothing for all other wishes. */
export function landscapeIn(text: string): Landscape | undefined {
  const { words } = readWish(text);
  const tint = text.includes("浅绛") ? { tint: 60 } : {};
  const found = landscapeOf(words);
  return found && { ...found, ...tint };
}

/** What belongs to whoever stands before a landscape. Who climbs a mountain tells of it, too. */
const isTheirs = ({ kind = "idea", draws }: Word) =>
  /^(?:person|animal|clothing|hair|body|feeling)$/.test(kind) ||
  (/^(?:act|feat)$/.test(kind) && !draws.land);

/** What grows behind people or animals that a wish tells of, if all of that can be painted in ink. */
export function backdropIn(text: string): Landscape | undefined {
  const { words } = readWish(text);
  const others = words.filter(
    (word) => !isTheirs(word) && !(word.kind === "colour" && word.of && isTheirs(word.of)),
  );
  const found = others.length < words.length && landscapeOf(others);
  return found && !isDeep(found.parts) ? { ...found, isBehind: true } : undefined;
}

/** What is painted, without the room or the feast that it is for: "爸妈家客厅，一幅山水". */
function withoutUse(words: readonly Word[]): readonly Word[] {
  const isUse = ({ kind, draws }: Word) => kind === "occasion" || draws.setting === "room";
  const start = words.findLastIndex(isUse) + 1;
  return words.slice(0, start).some((word) => partsOf(word)?.length) ? words : words.slice(start);
}

function landscapeOf(all: readonly Word[]): Landscape | undefined {
  const words = withoutUse(all).filter(({ part }) => part !== "for" && part !== "like");
  const parts = new Map<Part, number>();
  for (const word of words.filter(({ isDenied }) => isDenied))
    for (const part of word.kind === "person" ? ["rower" as const] : (partsOf(word) ?? []))
      parts.set(part, 0);
  const seen = words.filter(({ isDenied }) => !isDenied);
  const colours = seen.filter(({ kind }) => kind === "colour");
  for (const word of seen.filter((one) => !colours.includes(one))) {
    const own = partsOf(word);
    if (!own || (word.count > 1 && own.some(isSingle))) return undefined;
    for (const part of own) parts.set(part, Math.max(countOf(part, word), parts.get(part) ?? 0));
  }
  const hues = huesIn(colours);
  if (!hues || !isLandscape(parts)) return undefined;
  return { parts, ...hues };
}
