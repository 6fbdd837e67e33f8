import type { PoseName } from "../figures/poses";
import { type Brief, readBrief } from "../picture/brief";
import { type Doing, isDriven } from "../picture/doing";
import type { ThingName } from "../things/things";
import type { Kind } from "./meanings";
import type { Telling, Word } from "./readWish";

/** What nobody can draw, and what it is: a place, a feat, or who or what a wish is about. */
export interface Missing {
  name: string;
  /** Where it stands in the wish. */
  at: number;
  kind?: Kind;
  /** The wish is about something else, and goes on without it. */
  isSide?: boolean;
}

/** What one would look for in a picture. The rest is told of it, or can't be seen anyway. */
const isVisible = (kind = "thing") =>
  /^(?:person|animal|plant|food|thing|place|clothing|act|feat)$/.test(kind);

/** What the picture of a wish would lack: what someone does, who or what is there, or where that is. */
export function undrawable(telling: Telling): Missing | undefined {
  const { text, head, words } = telling;
  const plan = planOf(readBrief(telling, 0));
  const told = words.filter(({ part, isDenied }) => part !== "like" && !isDenied);
  const missing = told.filter(
    (word) =>
      isVisible(word.kind) && !isShown(word, plan, telling) && !isDetail(word, telling, told),
  );
  // What can't be done says more than where it would be done.
  const first =
    missing.find(({ kind }) => kind === "feat") ??
    missing.find(({ part }) => part !== "where") ??
    missing[0];
  const isEmpty = head && !isDrawn(head) && !words.some(isSeen);
  const carrying = first ?? (isEmpty ? head : undefined);
  if (carrying)
    return {
      name: nameOf(carrying, telling),
      at: carrying.at,
      kind: carrying.part === "where" ? "place" : carrying.kind,
      isSide: carrying !== head,
    };
  const [unread] = /^[^，。；！？“「《"\n]{1,12}/.exec(text) ?? [];
  return words.length === 0 && unread ? { name: unread, at: 0 } : undefined;
}

/** All that a picture will show. */
function planOf({ subject, setting, land = [], room }: Brief) {
  const things = new Set<ThingName>(),
    poses = new Set<PoseName | undefined>(),
    animals: string[] = [],
    worn = new Set<string | undefined | true>();
  const add = ({ pose, holds, also, near, laid = [], legs }: Partial<Doing>) => {
    for (const thing of [holds, also, near === "cabrio" ? "car" : near, ...laid])
      if (thing) things.add(thing);
    // Nobody rides on nothing.
    for (const name of [pose === "ride" && !near ? undefined : pose, legs]) poses.add(name);
  };
  let people = 0;
  if (subject.kind === "person") {
    const { person, beside = [], baby, pet, acts = [], hugs, dozes } = subject;
    for (const doing of [subject, ...acts]) add(doing);
    for (const one of [person, ...beside, ...(baby ? [baby] : [])]) {
      if (one.species) animals.push(one.species);
      else people++;
      for (const piece of [one.costume, one.headwear, one.glasses]) worn.add(piece);
    }
    if (worn.has("headphones")) things.add("toy 🎧");
    if (pet) animals.push(pet);
    if (baby || hugs) poses.add("hug");
    if (dozes || baby) poses.add("sleep");
  }
  if (subject.kind === "animal") {
    const { animal, friends = [], beside = [], hat, outfit, lies, on } = subject;
    animals.push(animal, ...friends);
    for (const thing of [...beside, ...(on === "sofa" ? [on] : [])]) things.add(thing);
    for (const piece of [hat, outfit]) worn.add(piece);
    if (lies) poses.add("sleep");
  }
  if (subject.kind === "thing")
    for (const thing of [subject.thing, ...(subject.others ?? [])]) things.add(thing);
  if (subject.kind === "garment") worn.add(subject.costume);
  const places = new Set<string | undefined>([setting, room, ...land]);
  return { subject, people, animals, things, poses, worn, places };
}
type Plan = ReturnType<typeof planOf>;

/** How people are anyway, or so little that nobody misses it beside what else they do. */
const faint =
  /^(?:walk|show|aside|lowered|upward|think|glance|hip|crossed|rest|wave|clasp|raise|speak|chat|sing)$/;

/** The same act looks different alone or with others, at a table or on the way. */
const alike: Partial<Record<PoseName, RegExp>> = {
  bite: /bite|dine|meet/,
  drive: /drive|ride|row/,
  hug: /hug|carry|embrace|show|strum|drum|sleep/,
  sit: /sit|meet|read|type|write|dine|play|row|drive|ride|strum/,
};

/** Whether a picture shows what a word tells. */
function isShown(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, draws, part, count } = word;
  if (kind === "act" || kind === "feat") return isDone(word, plan, telling);
  // A door or a bowl alone would leave an empty room.
  if (draws.isPlain && word === telling.head && kind === "thing")
    return !/view|room/.test(plan.subject.kind);
  if (draws.isPlain || part === "of") return true;
  // "裙子" may have been cut in two; of a place that nobody knows another one is enough.
  if (!kind && !isDrawn(word)) return part === "where" && hasPlace(plan, telling);
  if (draws.land?.some((name) => plan.places.has(name))) return true;
  switch (kind) {
    case "person":
      if (Object.keys(draws).length === 0) return true;
      if (draws.thing && !plan.things.has(draws.thing)) return false;
      return draws.isView || plan.people + plan.animals.length >= Math.min(count, MOST + 1);
    case "animal":
      if (!draws.animal) break;
      return plan.animals.includes(draws.animal) && count <= MOST;
    case "clothing": {
      const { costume, headwear, outfit, glasses } = draws;
      const pieces = [costume, headwear, outfit, glasses].filter((piece) => piece !== undefined);
      if (pieces.length > 0) return isBare(plan) || pieces.some((piece) => plan.worn.has(piece));
      return nameOf(word, telling).length === 1;
    }
    case "place":
    case "plant":
      // Of two places one may be missing.
      if (draws.setting || draws.room) return true;
  }
  // Nobody is drawn in a wheel or a balloon, but only beside it.
  const isInside = /^[里内中]/.test(telling.text.slice(word.at + word.text.length));
  if (draws.thing && part === "where" && isInside && !plan.poses.has("drive")) return false;
  // Whoever sits has a seat.
  if (draws.thing === "toy 🪑" && plan.poses.has("sit")) return true;
  return draws.thing ? plan.things.has(draws.thing) : isDrawn(word);
}

const hasPlace = ({ places }: Plan, { words }: Telling) =>
  words.some(({ draws: { setting, room, land = [] } }) =>
    [setting, room, ...land].some((name) => name && places.has(name)),
  );

/** So many of a kind have room. */
const MOST = 4;

/** There is nobody who could wear anything. */
const isBare = ({ subject }: Plan) => subject.kind !== "person" && subject.kind !== "animal";

const isDrawn = ({ kind, draws }: Word) =>
  kind === "person" ? !draws.isView : Object.keys(draws).length > 0;
const isSeen = (word: Word) =>
  isDrawn(word) && (word.draws.thing !== undefined || !/act|feeling|colour/.test(word.kind ?? ""));
const isAlive = (word?: Word) => /person|animal/.test(word?.kind ?? "");

/** An act is seen by how someone is or by what they have. */
function isDone(act: Word, plan: Plan, { words }: Telling): boolean {
  const { draws, by, what, kind, at } = act;
  const { pose, thing } = draws;
  // How a product was made is told of it, and not seen: "自家熬的秋梨膏", "妈妈做的菜".
  const made = by?.part === "of" ? what : by;
  if (made && !isAlive(made) && at < made.at) return true;
  if (isDriven(act.text, what)) return plan.poses.has("drive") || plan.poses.has("row");
  if (draws.isPlain) return true;
  if (draws.isAfloat) return by?.kind !== "person" || kind === "act";
  if (draws.lies) return [...plan.poses].some((own) => /sleep|lie|doze|write/.test(own ?? ""));
  // Only what has a strap is carried so.
  if (/^[背扛驮]/.test(act.text)) return /sword|[🎒👜📦🎸🎻🏹]/u.test(what?.draws.thing ?? "");
  // Nobody rides what isn't there.
  if (pose === "ride" || pose === "drive")
    return [...plan.poses].some((own) => own && alike.drive?.test(own)) && !isMissing(what, plan);
  if (pose && faint.test(pose)) return true;
  // Whoever works has their coffee beside them.
  const had = what?.draws.thing ?? thing;
  if (pose === "bite" && had && plan.things.has(had)) return true;
  if (pose && plan.subject.kind === "person")
    return [...plan.poses].some((own) => own === pose || (own && alike[pose]?.test(own)));
  if (thing) return plan.things.has(thing) || plan.poses.size > 1;
  if (isDrawn(act)) return true;
  if (isAlive(by)) return false;
  return what ? isDrawn(what) && !what.draws.isPlain : words.some(isSeen);
}

const isMissing = (what: Word | undefined, { things }: Plan) =>
  what !== undefined &&
  what.kind !== "person" &&
  !(what.draws.thing && things.has(what.draws.thing));

/**
 * What is only mentioned beside much else that can be seen, or lies in a dish. Four signs such as "炊烟袅袅" say how
 * it is there.
 */
function isDetail(word: Word, telling: Telling, told: readonly Word[]): boolean {
  const { head, text } = telling;
  const first = head?.kind ? head : told.find(isSeen);
  if (word.kind === "feat" || !isApart(telling, first, word)) return false;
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

/** A word as it was written, with all that it is a part of: "洪崖洞", "剥豆子". */
function nameOf(word: Word, { words }: Telling): string {
  if (word.kind === "act" || word.kind === "feat") return word.text + (word.what?.text ?? "");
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
