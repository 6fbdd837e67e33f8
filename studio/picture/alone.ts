import { holdOf } from "../things/holding";
import { isBig, type ThingName } from "../things/things";
import type { Telling, Word } from "../words/readWish";
import { readBrief } from "./brief";
import { asMissing, type Missing, missingIn, undrawable } from "./canDraw";

/** What stands behind someone, or hangs on their back, is seen though they do nothing. */
const isBehind = (name: ThingName) => isBig(name) || holdOf(name).grip === "back";

const isSeen = /^(?:person|animal|food|thing|place|clothing|feat)$/;

/**
 * What a picture would lack of a wish that shows one person who only stands there: whoever and whatever is with them.
 * Where `isWhole`, things can stand behind them.
 */
export function undrawableAlone(telling: Telling, isWhole: boolean): Missing | undefined {
  const { subject } = readBrief(telling, 0);
  if (subject.kind !== "person") return undrawable(telling);
  // How someone looks and holds themselves is told in more words than anybody knows.
  const missing = missingIn(telling).find(
    ({ kind, part, draws }) =>
      isSeen.test(kind ?? (part === "where" ? "place" : "")) && !draws.isView,
  );
  if (missing) return asMissing(missing, telling);
  const { beside = [], baby, pet, holds, also, near, laid = [] } = subject;
  const lost = [holds, also, near, ...laid].filter((name) => name && !(isWhole && isBehind(name)));
  const told = telling.words.filter(({ part, isDenied }) => part !== "like" && !isDenied);
  const isGrowing = (word: Word) =>
    told.some(({ text, what }) => what === word && /^[开长盛]/.test(text));
  const isLost = (word: Word) =>
    // Nobody rides who stands before a horse.
    word.kind === "feat" ||
    (word.draws.animal && pet) ||
    (word.draws.thing && lost.includes(word.draws.thing) && !isGrowing(word));
  const others = beside.length > 0 || baby;
  const people = told.filter(({ kind, draws }) => kind === "person" && !draws.isView);
  const isSeveral = ({ count, draws }: Word) => count > 1 || draws.people?.[1] !== undefined;
  const word = told.find(isLost) ?? (others ? (people.find(isSeveral) ?? people[1]) : undefined);
  return word && asMissing(word, telling);
}
