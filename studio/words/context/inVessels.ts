import { isVessel, type Vessel } from "../../things/filled";
import { holdOf } from "../../things/holding";
import type { ThingName } from "../../things/things";
import type { Telling, Word } from "../telling";

/** What one can look into, where a word means it closed or with its handle up. */
const open: Partial<Record<ThingName, Vessel>> = { "toy 📦": "carton", "toy 🧺": "basket" };

const vesselOf = ({ kind, draws: { thing = "bouquet" } }: Word): Vessel | undefined =>
  kind !== "thing" ? undefined : isVessel(thing) ? thing : open[thing];

/** What is seen of a word above a rim: of plants that are no bunch by themselves a few twigs. */
function shownOf({ kind, draws, count }: Word): string[] {
  const { thing, setting, land = [] } = draws;
  const twigs = land.some((name) => /plum|cherry/.test(name)) ? "twigs" : undefined;
  const usual = setting === "blossom" ? "camellias" : twigs;
  const name = (thing ?? (kind === "plant" ? usual : undefined))?.replace(/^beast /, "toy ");
  const isEach = thing !== undefined && count < 4 && !/s$|bouquet/.test(thing);
  return name ? Array.from({ length: isEach ? count : 1 }, () => name) : [];
}

/** Whether words put one thing into another: "花瓶里插着花", "装满花的桶", "一桶桶鲜花". */
function isIn(word: Word, vessel: Word, { text }: Telling): boolean {
  const { spot = "", at, kind } = word;
  if (word === vessel || word.isDenied || word.draws.animal) return false;
  if (!/^(?:plant|food|thing|animal)$/.test(kind ?? "")) return false;
  const [, side] = spot.split(vessel.text);
  if (side !== undefined) return /^[里中内]?面?$/.test(side);
  // "牛角包和吐司，放在篮子里" and "鸡蛋，一篮子"
  const before = text.slice(at + word.text.length, vessel.at);
  if (/^[^。；！？\n]{0,9}?[放装插盛][在进]$|^[，,]?一[大小]?$/.test(before))
    return !vessel.isBeside;
  const between = text.slice(vessel.at + vessel.text.length, at);
  return vessel.part === "where" && at > vessel.at && /^(?:[^，。；！？\n]{1,3}的)?$/.test(between);
}

/** Of "一桶桶向日葵和绣球花" both are in there. */
const withNext = (inside: readonly Word[], words: readonly Word[]) =>
  words.filter(
    (word, index) =>
      inside.includes(word) ||
      (word.isAlso && word.kind === inside[0]?.kind && inside.includes(words[index - 1]!)),
  );

const isAgain = ({ text }: Word, before: Word, name: Vessel) =>
  before.text.endsWith(text) &&
  (vesselOf(before) === name || String(before.draws.thing).endsWith(` in ${name}`));

/** White by its name: "栀子花". */
const colourOf = (word: Word): Word[] =>
  word.draws.tint === undefined
    ? []
    : [{ ...word, kind: "colour", part: "of", of: word, draws: { tint: word.draws.tint } }];

/** Nobody has meatballs in their bare hands: "手里提着一袋牛肉丸". */
const isBagged = (word: Word, { text, deeds }: Telling) =>
  word.kind === "food" &&
  ((word.draws.thing && holdOf(word.draws.thing).grip === "table") ||
    /袋$/.test(text.slice(0, word.at))) &&
  deeds.some(({ who, act, what }) => who && what === word && /^手?[提拎]/.test(act.text));

/** A vessel and what is in it are one thing, wherever that stands; what people hold is in their hands. */
export function inVessels(telling: Telling) {
  const { words, deeds } = telling;
  const isPeopled = words.some(({ kind }) => kind === "person");
  for (const vessel of [...words]) {
    const name = vesselOf(vessel);
    if (!name) continue;
    // "一个红水桶，桶里两条鱼" tells of one.
    const named = words.find((word) => word.at < vessel.at && isAgain(vessel, word, name));
    if (named) vessel.part = "of";
    const isApart = (word: Word) =>
      word.spot?.includes(vessel.text) &&
      !deeds.some(({ who, what }) => who?.kind === "person" && what === word);
    const found = words.filter(
      (word) =>
        isIn(word, vessel, telling) && (word.kind === "plant" || !isPeopled || isApart(word)),
    );
    const inside = withNext(found, words).filter((word) => shownOf(word).length > 0);
    const shown = inside.flatMap(shownOf);
    if (shown.length === 0) continue;
    const whole = named ?? vessel;
    whole.draws = { thing: `${shown.join("+")} in ${name}` };
    whole.part = "subject";
    if (inside.some(({ kind }) => kind === "food")) whole.kind = "food";
    for (const word of inside) word.part = "of";
    words.push(...inside.flatMap(colourOf));
  }
  for (const word of words.filter((one) => isBagged(one, telling)))
    Object.assign(word, { count: 1, isHeap: undefined, draws: { thing: "toy 🛍" } });
  if (isPeopled) return;
  // "旁边一筐苹果" and "一袋芒果干"
  for (const word of words.filter(({ isHeap, part }) => isHeap && part !== "of")) {
    const { thing = "" } = word.draws;
    word.draws = { thing: `${thing} in ${thing.includes("#") ? "pouch" : "basket"}` as const };
    Object.assign(word, { count: 1, isHeap: undefined });
  }
}
