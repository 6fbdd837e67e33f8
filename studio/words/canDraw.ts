import { isBig, isLarge, isVehicle } from "../things/things";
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
  const first =
    missing.find(({ kind }) => kind === "feat") ??
    missing.find(({ part }) => part !== "where") ??
    missing[0];
  const carrying = first ?? (head && !isDrawn(head) && !told.some(isSeen) ? head : undefined);
  if (carrying)
    return {
      name: nameOf(carrying, telling),
      kind: carrying.part === "where" ? "place" : carrying.kind,
      isSide: carrying !== head,
    };
  const [unread] = /^[^，。；！？“「《"\n]{1,12}/.exec(text) ?? [];
  return words.length === 0 && unread ? { name: unread } : undefined;
}

const isDeed = ({ kind }: Word) => kind === "act" || kind === "feat";

/** One place is enough. "裙子" may have been cut in two, and "红衣" only tells a colour. */
function isLacking(word: Word, telling: Telling, told: readonly Word[]): boolean {
  const { kind, part } = word;
  if (isAboard(word, telling)) return !isDetail(word, telling, told);
  if (isDrawn(word) || !visible.has(kind) || part === "of") return false;
  if (part === "where") return !told.some(isPlace);
  const isWhole = (kind && kind !== "clothing") || nameOf(word, telling).length > 1;
  return isWhole && !isDetail(word, telling, told);
}

/** Nobody is drawn in a car, on a ship or on a bridge, and no animal on a sofa, but only beside it. */
function isAboard({ text, at, kind, draws: { thing } }: Word, telling: Telling): boolean {
  if (!/^[上里中内]/.test(telling.text.slice(at + text.length))) return false;
  const someone = telling.words.filter(isAlive);
  const isHuman = someone.some((word) => word.kind === "person");
  const isSeat = kind === "thing" && thing && isLarge(thing) && !isHuman;
  const isCarrying = isSeat || (thing && isVehicle(thing)) || text.endsWith("桥");
  return someone.length > 0 && Boolean(isCarrying);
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

/** Feats that a thing shows which was made for them: a schoolbag is worn, apples are not. */
const shownBy = [
  { feat: /^背/, things: /[🎒👜]/u },
  { feat: /^(?:弹|吹奏|拉琴)/, things: /piano|[🎸🎻🎺🎷🪈🪗]/u },
];
/** Whoever does this with a vehicle sits in it, where nobody is drawn. */
const riding = /^(?:自驾|[开驾乘坐])/;

const isAlive = (word?: Word) => /person|animal/.test(word?.kind ?? "");
const isChild = ({ draws }: Word) => draws.people?.some((age) => /girl|boy/.test(age));

/** An act is seen by how someone stands or by what they hold. People can't fly, and ride only what is there. */
function isDone(act: Word, telling: Telling): boolean {
  const { words, deeds } = telling;
  const { kind, draws } = act;
  const deed = deeds.find((one) => one.act === act);
  const who = deed?.who;
  const isHuman = who?.kind === "person";
  const what =
    deed?.what ??
    words.find(
      (word) => word.at > act.at && word.part === "object" && !isApart(telling, act, word),
    );
  // How a product was made is told of it, and not seen: "自家熬的秋梨膏", "妈妈做的菜".
  const made = who?.part === "of" ? what : who;
  if (kind === "act" && made && !isAlive(made) && act.at < made.at) return true;
  if (draws.isAfloat) return !isHuman || kind === "act";
  if (draws.pose === "ride" && who?.kind === "animal") return false;
  if (draws.pose === "ride") return words.some(({ draws: { thing } }) => thing && isLarge(thing));
  if (draws.lies && isHuman && !what) return words.some((word) => word.draws.sleeps);
  const thing = what?.draws.thing ?? draws.thing;
  if (isAlive(who) && riding.test(act.text) && thing && isVehicle(thing)) return false;
  if (kind === "feat") {
    const used = thing ?? who?.draws.thing ?? "";
    return shownBy.some(({ feat, things }) => feat.test(act.text) && things.test(used));
  }
  // An arm that holds a phone would hide the child beside it.
  if (/[📱📷]/u.test(draws.thing ?? "") && words.some((word) => word !== who && isChild(word)))
    return false;
  // Whoever eats or carries something has it in their hands.
  if (draws.isHeld) return thing !== undefined && !isBig(thing);
  // A violinist who plays has the violin.
  if (isDrawn(act) || (isHuman && who.draws.thing && !what)) return true;
  if (isAlive(who)) return false;
  return what ? isDrawn(what) && !what.draws.isPlain : words.some(isSeen);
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
