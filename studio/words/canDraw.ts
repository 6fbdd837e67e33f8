import { isBig, isLarge } from "../things/things";
import type { Kind } from "./meanings";
import type { Telling, Word } from "./readWish";

/** What nobody can draw, and what it is: a place, a feat, or who or what a wish is about. */
export interface Missing {
  name: string;
  kind?: Kind;
  /** The wish is about something else, and goes on without it. */
  isSide?: boolean;
}

/** Of a crowd only the place can be seen. */
const isDrawn = ({ kind, draws }: Word) =>
  kind === "person" ? !draws.isView : Object.keys(draws).length > 0;

/** What one would look for in a picture. The rest is told of it, or can't be seen anyway. */
const visible = new Set<Kind | undefined>([
  "animal",
  "plant",
  "food",
  "thing",
  "place",
  "clothing",
  undefined,
]);

/**
 * What a picture would lack: what someone does, who or what is there, or where that is. What only describes
 * another word may be missing.
 */
export function undrawable(telling: Telling): Missing | undefined {
  const { text, head, words } = telling;
  const told = words.filter(({ part, isDenied }) => part !== "like" && !isDenied);
  const missing = told.filter((word) =>
    isDeed(word)
      ? !isDone(word, telling) && !(word.kind === "act" && isDetail(word, telling, told))
      : isLacking(word, telling, told),
  );
  // What can't be done says more than where it would be done.
  const first = missing.find(({ kind }) => kind === "feat") ?? missing[0];
  const carrying = first ?? (head && !isDrawn(head) && !told.some(isSeen) ? head : undefined);
  if (carrying)
    return { name: nameOf(carrying, telling), kind: carrying.kind, isSide: carrying !== head };
  const [unread] = /^[^，。；！？“「《"\n]{1,12}/.exec(text) ?? [];
  return words.length === 0 && unread ? { name: unread } : undefined;
}

const isDeed = ({ kind }: Word) => kind === "act" || kind === "feat";

/** One place is enough. "裙子" may have been cut in two, and "红衣" only tells a colour. */
function isLacking(word: Word, telling: Telling, told: readonly Word[]): boolean {
  const { kind, part } = word;
  if (isDrawn(word) || !visible.has(kind) || part === "of") return false;
  if (part === "where") return !told.some(isPlace);
  const isWhole = (kind && kind !== "clothing") || nameOf(word, telling).length > 1;
  return isWhole && !isDetail(word, telling, told);
}

/**
 * What is only mentioned beside much else that can be seen, or lies in a dish. Four signs such as "炊烟袅袅" say how
 * it is there.
 */
function isDetail(word: Word, telling: Telling, told: readonly Word[]): boolean {
  const { head, text } = telling;
  const first = head?.kind ? head : told.find(isSeen);
  if (!isApart(telling, first, word)) return false;
  const isSaying = !word.kind && word.text.length === 4;
  const isMuch = text.length > LONG || told.filter(isTelling).length >= MUCH;
  return isSaying || isMuch || head?.kind === "food";
}

/** Whether one stands in another clause than the other. */
function isApart({ text }: Telling, one: Word | undefined, other: Word): boolean {
  const [from, to] = [one?.at ?? 0, other.at].sort((first, second) => first - second);
  return /[，。；！？\n]/.test(text.slice(from, to));
}
/** So much is told where nobody looks for every detail. */
const MUCH = 4,
  LONG = 44;
const isTelling = (word: Word) => isSeen(word) && !word.draws.isPlain;

const isPlace = ({ draws: { setting, thing } }: Word) => setting || (thing && isLarge(thing));
const isSeen = (word: Word) => isDrawn(word) && !/act|feeling|colour/.test(word.kind ?? "");

/** An act is seen by itself, or by what it is done to. People can't fly, and ride only what is there. */
function isDone(act: Word, telling: Telling): boolean {
  const { words, deeds } = telling;
  const { kind, draws } = act;
  const deed = deeds.find((one) => one.act === act);
  const isHuman = deed?.who?.kind === "person";
  const what =
    deed?.what ??
    words.find(
      (word) => word.at > act.at && word.part === "object" && !isApart(telling, act, word),
    );
  if (draws.isAfloat) return !isHuman || kind === "act";
  if (draws.pose === "ride" && deed?.who?.kind === "animal") return false;
  if (draws.pose === "ride") return words.some(({ draws: { thing } }) => thing && isLarge(thing));
  if (draws.lies && isHuman && !what) return words.some((word) => word.draws.sleeps);
  // A violinist who plays has the violin.
  if (isDrawn(act) || (isHuman && deed?.who?.draws.thing)) return true;
  // Nobody carries another one, or plays what is too large.
  if (kind === "feat") return what?.draws.thing !== undefined && !isBig(what.draws.thing);
  return what ? isDrawn(what) && !what.draws.isPlain : !/person|animal/.test(deed?.who?.kind ?? "");
}

/** A word as it was written, with all that it is a part of: "洪崖洞", "剥豆子". */
function nameOf(word: Word, { words, deeds }: Telling): string {
  if (isDeed(word)) return word.text + (deeds.find(({ act }) => act === word)?.what?.text ?? "");
  const isJoined = (one?: Word, next?: Word) => one && one.at + one.text.length === next?.at;
  let first = words.indexOf(word),
    last = first;
  while (!words[first - 1]?.kind && isJoined(words[first - 1], words[first])) first--;
  while (words[last]?.part === "of" && isJoined(words[last], words[last + 1])) last++;
  return words
    .slice(first, last + 1)
    .map(({ text }) => text)
    .join("");
}
