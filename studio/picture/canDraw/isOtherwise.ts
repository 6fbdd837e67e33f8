import { isAtStreet } from "../../places/settings";
import { fish } from "../../things/sorts";
import { heapsOf, isBig, isLarge } from "../../things/things";
import { shop } from "../../words/placeWords";
import type { Telling, Word } from "../../words/readWish";
import { isSummary } from "../casting/still";
import { isPlaceAt } from "../scene";
import { isSwimming } from "../spots";
import { isInHands } from "./isShown";
import { isAnyoneOn, isCarried, type Plan } from "./plan";

/** Whether what is there is at another place than a wish tells, or in another number. */
export function isOtherwise(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, part, draws, at } = word;
  const { setting, room, isPlain, isWanted } = draws;
  if (part === "of" || isInHands(word, plan) || isSummary(word, telling.words)) return false;
  const next = telling.text.slice(at + word.text.length);
  // Nobody is drawn up there.
  if (/^(?:屋檐|墙头上?|树上|树枝上?|枝头)$/.test(word.text) && !next.startsWith("下"))
    return isAnyoneOn(plan) && !(plan.subject.kind === "thing" && plan.subject.isPerched);
  if (isOnBank(word, plan)) return true;
  // Of what is counted nobody is content with what a room has anyway.
  if (isPlain)
    return (
      isWanted === true || (kind === "thing" && part !== "where" && (word.isOne || word.count > 1))
    );
  if (part === "where" && kind !== "place" && isBesideOnly(word, next, plan)) return true;
  return /^(?:place|plant)$/.test(kind ?? "") && (setting || room)
    ? isElsewhere(word, next, plan, telling)
    : isMiscounted(word, plan, telling);
}

/** Beside whoever is at the water fish would lie on the ground, and so they would before a lake. */
function isOnBank(word: Word, { subject, aside, places }: Plan): boolean {
  const { thing } = word.draws;
  if (!thing) return false;
  if (subject.kind === "thing")
    return fish.test(thing) && ["lotus", "lake", "river"].some((name) => places.has(name));
  return isSwimming(word) && (subject.kind === "animal" || aside.has(thing));
}

/** Whether somebody is told to be on or in a thing that would only stand beside them. */
function isBesideOnly({ draws: { thing } }: Word, next: string, plan: Plan): boolean {
  const { subject } = plan;
  if (!thing || !/^背?[上里中内]/.test(next)) return false;
  // Animals lie on what has a stand for them, and before the rest.
  if (next.startsWith("上") && subject.kind === "animal" && !subject.on && subject.under !== thing)
    return true;
  if (/[📦🧺]/u.test(thing) && subject.kind === "animal")
    return !plan.things.has(thing === "toy 📦" ? "carton" : "basket");
  const isSeat = /sofa|[🪑🛏🦽🪨]/u.test(thing) || !isBig(thing);
  return plan.people > 0 && !isSeat && !isCarried(plan);
}

/** Whether a picture plays at another place. */
function isElsewhere(word: Word, next: string, plan: Plan, telling: Telling) {
  const { text, draws } = word;
  const { words } = telling;
  const { setting, room, land = [], thing } = draws;
  const { places, things } = plan;
  if (words.some((one) => isPlaceAt(one, word, telling)) || /^家里?的/.test(text + next))
    return false;
  // Chairs stand on the floor, and at no table.
  if (/桌子?$/.test(text) && plan.subject.kind === "thing" && isLarge(plan.subject.thing))
    return !next.startsWith("上");
  // There is a table outdoors too, streets are in a city, and shops at a street.
  if (/桌|台面/.test(text) && (isAnyoneOn(plan) || places.has("table"))) return false;
  const isStreet = places.has("street") || places.has("shopfront");
  if (isStreet && (land.includes("city") || isAtStreet(setting) || shop.test(text))) return false;
  // A counter is in its shop, and a tub where one washes.
  if (room && words.some((one) => one.draws.room && places.has(one.draws.room))) return false;
  const isThere =
    land.length > 0 ? land.some((name) => places.has(name)) : !room && setting !== "room";
  return !isThere && !places.has(room ?? setting) && !(thing && things.has(thing));
}

/** Whether there are fewer than a wish tells, or two of a kind where they differ. */
function isMiscounted(word: Word, plan: Plan, { text, words }: Telling): boolean {
  const { kind, count, at, draws } = word;
  const { thing, animal, land = [] } = draws;
  // Its candles are on the cake, however many.
  if (thing === "candle" && plan.things.has("toy 🎂")) return false;
  // A herd is as many as have room, and so is what a table is full of.
  const [said = ""] = /[^，。；！？\n]*$/.exec(text.slice(0, at)) ?? [];
  if (
    word.isHeap ||
    /[群队排堆满多]/.test(said.slice(-6)) ||
    /们/.test(text.slice(at + 1, at + word.text.length + 1))
  )
    return false;
  // "一杯草莓奶茶和一杯抹茶奶茶" would be two of a kind.
  const isSame = (one: Word) =>
    one.draws.thing === thing &&
    /^[^，。；！？\n]+[和与跟、][^，。；！？\n]*$/.test(text.slice(one.at, at));
  const isEach = plan.subject.kind === "thing" && plan.subject.each !== undefined;
  // A pot has its cups.
  if (thing && thing !== "tea" && !isEach && words.some(isSame)) return true;
  // Boats on a lake are as many as it has.
  if (count < 2 || land.some((name) => plan.places.has(name))) return false;
  // "三只小动物" are any three.
  if (animal) return plan.animals.filter((one) => draws.friends || one === animal).length < count;
  return (
    /^(?:thing|food|animal)$/.test(kind ?? "") &&
    thing !== undefined &&
    plan.all.filter((one) => one === thing).length < heapsOf(thing, count)
  );
}
