import { isVehicle } from "../../things/things";
import type { Telling, Word } from "../../words/readWish";
import { isAlive, isGoods } from "../../words/roles";
import { isAt } from "../spots";
import type { Subject } from "../subject";
import { isTooLarge, type Plan } from "./plan";

/** What follows a noun that something is on or in: "树上", "牛背上", "车里". */
const within = /^(?:背|枝|枝头)?[上里中内]/;

/** Who or what words put on or into something: "喜鹊" of "喜鹊站在树上". */
export const bornBy = (bearer: Word, { text, words }: Telling): Word[] =>
  words.filter(
    (word) =>
      word !== bearer &&
      !word.isDenied &&
      word.part !== "of" &&
      (isAlive(word) || isGoods(word)) &&
      word.spot?.includes(bearer.text) &&
      !/[，。；！？\n]/.test(
        text.slice(Math.min(word.at, bearer.at), Math.max(word.at, bearer.at)),
      ),
  );

/** Whether words put someone up there, and not on the ground. */
const isUp = (word: Word) => isAlive(word) && (isAt("tree")(word) || isAt("ledge")(word));

/** Birds sit in trees, cats on window sills, and beside people both do. */
const isPerched = (subject: Subject): boolean =>
  (subject.kind === "thing" && subject.isPerched) ||
  (subject.kind === "animal" && subject.on !== undefined) ||
  (subject.kind === "person" && (subject.perched !== undefined || subject.isPetUp === true));

/** Whether a picture has on or in something what words put there, and not beside it. */
export function bears(bearer: Word, plan: Plan, telling: Telling): boolean {
  const { subject, marks } = plan;
  const next = telling.text.slice(bearer.at + bearer.text.length);
  const born = bornBy(bearer, telling);
  if (born.some(isUp)) return isPerched(subject) && !born.some(({ kind }) => kind === "person");
  const { thing } = bearer.draws;
  if (bearer.kind === "place" || !thing || !marks.has(thing) || !within.test(next)) return true;
  if (subject.kind === "thing") return !born.some((word) => isApart(word, bearer, plan));
  if (subject.kind === "person") {
    // Nobody stands on a cake, and whoever rides has no dog with them.
    const isBeside = born.some(({ draws }) => draws.animal && draws.animal === subject.pet);
    const isStoodOn = bearer.kind === "food" && next.startsWith("上");
    return !isTooLarge(thing, plan) && !isStoodOn && !(isBeside && isVehicle(thing));
  }
  if (subject.kind !== "animal") return true;
  return /[📦🧺]/u.test(thing)
    ? marks.has(thing === "toy 📦" ? "carton" : "basket")
    : !next.startsWith("上") || subject.on !== undefined || subject.under === thing;
}

/** Whether two things stand side by side, and neither is a load of the other. */
export function isApart(load: Word, bearer: Word, { subject, all }: Plan): boolean {
  const [one, other] = [load.draws.thing, bearer.draws.thing];
  if (!one || !other || one === other || !all.includes(one) || !all.includes(other)) return false;
  return !(subject.kind === "thing" && subject.isLaden && subject.thing === other);
}
