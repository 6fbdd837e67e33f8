import type { Pose } from "../figures/body";
import type { Age } from "../figures/person";
import { type PoseName, poses as ways } from "../figures/poses";
import { heapsOf, isBig, isFurniture, type ThingName } from "../things/things";
import type { Kind } from "../words/meanings";
import type { Telling, Word } from "../words/readWish";
import words from "../words/unseen.json";
import { known, meaningOf } from "../words/vocabulary";
import { type Brief, readBrief } from "./brief";
import { type Doing, isDriven } from "./doing";
import { pageIn } from "./writing";

/** What nobody can draw, and what it is: a place, a feat, or who or what a wish is about. */
export interface Missing {
  name: string;
  /** Where it stands in the wish. */
  at: number;
  kind?: Kind;
  /** The wish is about something else, and goes on without it. */
  isSide?: boolean;
}

/** What can only be thought or said: 19,000 words by what a dictionary tells of them. */
const unseen = new Set(words.flatMap((line) => line.split(" ")));

/** What one would look for in a picture. The rest is told of it, or can't be seen anyway. */
const isVisible = (kind = "thing") =>
  /^(?:person|animal|plant|food|thing|place|clothing|act|feat)$/.test(kind);

/**
 * What the picture of a wish would lack: what someone does, who or what is there, or where that is. In a film that
 * tells a whole `scene`, small things may be missing.
 */
export function undrawable(telling: Telling, scene?: Brief): Missing | undefined {
  const { text, head, words } = telling;
  if (pageIn(text)) return undefined;
  const plan = planOf(scene ?? readBrief(telling, 0));
  const told = words.filter(({ part, isDenied }) => part !== "like" && !isDenied);
  const lacks = (word: Word) =>
    scene
      ? !isShown(word, plan, telling) && !isDetail(word, telling, told)
      : !isSaying(word) && (!isShown(word, plan, telling) || isOtherwise(word, plan, telling));
  const missing = told.filter((word) => isVisible(word.kind) && lacks(word));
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
    all: ThingName[] = [],
    poses = new Set<PoseName | undefined>(),
    animals: string[] = [],
    worn = new Set<string | undefined | true>();
  const add = ({ pose, holds, also, near, laid = [], legs }: Partial<Doing>) => {
    const { brings }: Pose = ways[pose ?? "rest"](0);
    for (const thing of [brings, holds, also, near === "cabrio" ? "car" : near, ...laid])
      if (thing) all.push(thing);
    // Nobody pushes a car alone.
    if (pose === "push") things.add("car");
    for (const thing of all) things.add(thing);
    // A boat is a boat, with a sail or an oar.
    if (things.has("toy 🛶")) for (const boat of ["toy ⛵", "toy 🚤"] as const) things.add(boat);
    // Nobody rides on nothing.
    for (const name of [pose === "ride" && !near ? undefined : pose, legs]) poses.add(name);
  };
  let people = 0;
  if (subject.kind === "person") {
    const {
      person,
      beside = [],
      baby,
      pet,
      friends = [],
      acts = [],
      takes = {},
      hugs,
      dozes,
      isAway,
    } = subject;
    for (const doing of [subject, ...acts, takes]) add(doing);
    for (const one of [person, ...beside, ...(baby ? [baby] : [])]) {
      if (one.species) animals.push(one.species);
      else people++;
      for (const piece of [one.costume, one.headwear, one.glasses]) worn.add(piece);
    }
    if (worn.has("headphones")) things.add("toy 🎧");
    if (worn.has("hardhat")) worn.add("helmet");
    if (pet) animals.push(pet, ...friends);
    if (baby || hugs) poses.add("hug");
    if (isAway) poses.add("away");
    if (dozes || baby) poses.add("sleep");
  }
  if (subject.kind === "animal") {
    const { animal, friends = [], beside = [], hat, outfit, lies, on } = subject;
    animals.push(animal, ...friends);
    all.push(...beside, ...(on === "sofa" ? [on] : []));
    for (const piece of [hat, outfit]) worn.add(piece);
    if (lies) poses.add("sleep");
    if (subject.holds === "mouth") poses.add("bite");
  }
  if (subject.kind === "thing") all.push(subject.thing, ...(subject.others ?? []));
  for (const thing of all) things.add(thing);
  if (things.has("can")) things.add("thermos");
  if (things.has("toy 🍵")) things.add("tea");
  // Animals sit in them.
  if (things.has("carton")) things.add("toy 📦");
  if (things.has("basket")) things.add("toy 🧺");
  if (subject.kind === "garment") worn.add(subject.costume);
  const places = new Set<string | undefined>([setting, room, ...land]);
  const ages =
    people > 0 &&
    animals.length === 0 &&
    subject.kind === "person" &&
    [subject.person, ...(subject.beside ?? []), ...(subject.baby ? [subject.baby] : [])].map(
      ({ age }) => stageOf(age),
    );
  return { subject, people, ages, animals, things, all, poses, worn, places };
}
type Plan = ReturnType<typeof planOf>;

/** Children and grandparents are told from others at once. */
const stageOf = (age?: Age) =>
  /grand/.test(age ?? "") ? "old" : /boy|girl/.test(age ?? "") ? "young" : "grown";

/** How people are anyway, or so little that nobody misses it beside what else they do. */
const faint =
  /^(?:walk|show|cover|aside|lowered|upward|think|glance|hip|crossed|rest|wave|clasp|raise|speak|chat|sing)$/;

/** The same act looks different alone or with others, at a table or on the way. */
const alike: Partial<Record<PoseName, RegExp>> = {
  bite: /bite|dine|meet/,
  comb: /comb|treat/,
  craft: /craft|handle/,
  give: /give|join/,
  dine: /dine|spoon/,
  drive: /drive|ride|row/,
  feed: /feed|spoon/,
  lips: /lips|shave/,
  hug: /hug|carry|dangle|embrace|show|strum|drum|sleep|sing/,
  join: /join|lead|skate|walk|run/,
  leap: /leap|ski|surf|skate|board|lift/,
  write: /write|doze|chalk/,
  type: /type|doze|nod|sleep/,
  spoon: /spoon|hug|sleep/,
  stretch: /stretch|meditate|lift|run/,
  sit: /sit|rock|meet|read|type|write|dine|play|row|drive|ride|strum/,
};

/** Whether a picture shows what a word tells. */
function isShown(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, draws, part, count } = word;
  if (kind === "act" || kind === "feat") return isDone(word, plan, telling);
  // A door or a bowl alone would leave an empty room.
  if (draws.isPlain && word === telling.head && kind === "thing")
    return !/view|room/.test(plan.subject.kind) || telling.words.some(isEarlier(word));
  if (draws.isPlain || part === "of") return true;
  // "裙子" may have been cut in two; of a place that nobody knows another one is enough.
  if (!kind && unseen.has(word.text)) return true;
  if (!kind && !isDrawn(word)) return part === "where" && hasPlace(plan, telling);
  if (draws.land?.some((name) => plan.places.has(name))) return true;
  // Old streets have their lanterns, and rooms their furniture.
  if (draws.land?.includes("lamps") && plan.places.has("alley")) return true;
  if (plan.subject.kind === "room" && isFurniture(draws.thing)) return true;
  // Whoever waters has a plant before them.
  if (kind === "plant" && plan.poses.has("water")) return true;
  // Nobody is drawn in a wheel or a balloon, but only beside it.
  const isInside =
    !/coffee|[🏺🧺📦🎁🍽]/u.test(draws.thing ?? "") &&
    /^[里内中]/.test(telling.text.slice(word.at + word.text.length));
  switch (kind) {
    case "person":
      if (Object.keys(draws).length === 0) return count <= MOST;
      // Whoever has their hands full needs no tools of their trade.
      if (draws.thing && plan.things.size === 0) return false;
      if (plan.ages && isMissed(stageOf(draws.people?.[0]), plan.ages)) return false;
      return draws.isView || plan.people + plan.animals.length >= Math.min(count, MOST + 1);
    case "animal":
      if (!draws.animal) break;
      // "寻猫：橘猫" is about one cat.
      if (telling.text[word.at - 1] === "寻" && plan.animals.length > 0) return true;
      return plan.animals.includes(draws.animal) && count <= MOST;
    case "clothing": {
      const { costume, headwear, outfit, glasses } = draws;
      const pieces = [costume, headwear, outfit, glasses].filter((piece) => piece !== undefined);
      if (pieces.length > 0) return isBare(plan) || pieces.some((piece) => plan.worn.has(piece));
      return nameOf(word, telling).length === 1;
    }
    case "place":
    case "plant":
      // Of a "魔法学院" we only know that it is a room.
      if (draws.setting === "room" && !draws.room && isUnknown(word)) return false;
      // Of two places one may be missing.
      if (draws.setting || draws.room) return !isInside || !/[🎡🎢🎠🏰]/u.test(draws.thing ?? "");
  }
  if (draws.thing && part === "where" && isInside && !plan.poses.has("drive")) return false;
  // So small that nobody misses them at ears, wrists and feet.
  if (/^(?:earrings|bangle)$|[👟👠🥾👢]/u.test(draws.thing ?? "") && plan.people > 0) return true;
  // Whoever sits has a seat.
  if (draws.thing === "toy 🪑" && plan.poses.has("sit")) return true;
  return draws.thing ? plan.things.has(draws.thing) : isDrawn(word);
}

const isUnknown = ({ text }: Word) => /[院馆室]$/.test(text) && !known.includes(text);

/** Whether what is there is at another place than a wish tells, or in another number. */
function isOtherwise(word: Word, plan: Plan, telling: Telling): boolean {
  const { text, words } = telling;
  const { kind, part, count, draws, at } = word;
  const { setting, room, land = [], thing, animal, isPlain, isWanted } = draws;
  if (part === "of") return false;
  // Herbs and red oil are on noodles anyway.
  if (isPlain) return isWanted === true && !(kind === "food" && plan.things.has("noodles"));
  const isAnyoneThere = plan.people + plan.animals.length > 0;
  // Nobody is drawn up there.
  if (/^(?:[屋房瓦]顶上?|屋檐|墙头|树上)$/.test(word.text)) return isAnyoneThere;
  const next = text.slice(at + word.text.length);
  if (thing && part === "where" && /^[上里中内]/.test(next)) {
    const isIn = /[📦🧺]/u.test(thing) && plan.subject.kind === "animal";
    if (isIn) return !plan.things.has(thing === "toy 📦" ? "carton" : "basket");
    // Nobody sits on what only stands beside them.
    const isSeat = /sofa|[🪑🛏🦽]/u.test(thing) || !isBig(thing);
    if (plan.people > 0 && !isSeat && !/ride|drive|row|rock/.test([...plan.poses].join()))
      return true;
  }
  if (/^(?:place|plant)$/.test(kind ?? "") && (setting || room)) {
    const isThere = land.length > 0 ? land.some((name) => plan.places.has(name)) : !room;
    // A counter is in its shop, and a tub where one washes.
    const isInside = room && words.some(({ draws }) => draws.room && plan.places.has(draws.room));
    return (
      !isThere &&
      !isInside &&
      !plan.places.has(room ?? setting) &&
      !(thing && plan.things.has(thing))
    );
  }
  // A herd is as many as have room.
  if (count < 2 || /[群队排堆]/.test(text.slice(Math.max(0, at - 4), at))) return false;
  if (animal) return plan.animals.filter((one) => one === animal).length < count;
  const isEveryones = plan.people > 1;
  return (
    /^(?:thing|food|animal)$/.test(kind ?? "") &&
    thing !== undefined &&
    !isEveryones &&
    plan.all.filter((one) => one === thing).length < heapsOf(thing, count)
  );
}

/** Where a place is named first, the rest only tells of it. */
const isEarlier =
  ({ at }: Word) =>
  ({ kind, part, at: place }: Word) =>
    kind === "place" && part === "subject" && place < at;

const isMissed = (stage: string, ages: readonly string[]) =>
  stage !== "grown" && !ages.includes(stage);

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
  // Crowds are only heard, and machines do what they are made for.
  if (by?.draws.isView || (/^(?:thing|food)$/.test(by?.kind ?? "") && by && isDrawn(by)))
    return true;
  // Whoever hung it up is gone.
  if (/^[贴挂]/.test(act.text) && thing && plan.things.has(thing)) return true;
  if (/^[背驮扛骑坐]/.test(act.text) && (plan.poses.has("bear") || plan.poses.has("shoulder")))
    return true;
  // Nobody stands on shoulders.
  const isCarried = ({ kind, text, at: place }: Word) =>
    kind === "body" && /[肩背腿头]/.test(text) && place > at && place - at < 8;
  if (/^[坐骑趴站举]/.test(act.text) && words.some(isCarried)) return false;
  // Whoever hides isn't seen.
  const fromRain = words.some((word) => word.kind === "weather" && word.at === at + 1);
  if (/^[躲藏]在?$/.test(act.text) && by?.kind === "person") return fromRain;
  // Sofas are too heavy for one.
  if (/^[抬搬扛背]/.test(act.text) && what?.draws.thing && isBig(what.draws.thing)) return false;
  // One of them would have to sit in the chair or on the swing that the other pushes.
  const isPushed = plan.things.has("toy 🦽") || plan.poses.has("rock");
  if (/^推/.test(act.text) && plan.people > 1 && isPushed) return false;
  if (isDriven(act.text, what)) return plan.poses.has("drive") || plan.poses.has("row");
  if (draws.isPlain || unseen.has(act.text)) return true;
  // Hands on an empty table tell nothing.
  if (pose === "craft" && plan.subject.kind === "person" && plan.things.size === 0) return false;
  if (by?.kind === "animal" && act.text.startsWith("爬")) return true;
  // Whatever an animal does with it, it is there.
  if (by?.kind === "animal" && what?.draws.thing && plan.things.has(what.draws.thing)) return true;
  if (draws.isAfloat) return by?.kind !== "person" || kind === "act";
  // Only a bed, a floor or a meadow has room for people who lie.
  if (draws.lies && /^趴/.test(act.text) && by?.kind === "person" && !words.some(isGround))
    return false;
  if (draws.lies) return [...plan.poses].some((own) => /sleep|lie|doze|nod|write/.test(own ?? ""));
  // Only what has a strap is carried so.
  if (/^[背扛驮](?![影对书诵单])/.test(act.text))
    return /sword|[🎒👜🧺📦🎸🎻🏹]/u.test(what?.draws.thing ?? "");
  // Nobody rides what isn't there.
  if (pose === "ride" || pose === "drive")
    return [...plan.poses].some((own) => own && alike.drive?.test(own)) && !isMissing(what, plan);
  // "送孙子上学" tells of the way there.
  if ((pose && faint.test(pose)) || (pose === "give" && what?.kind === "person")) return true;
  // Whoever works has their coffee beside them.
  const had = what?.draws.thing ?? thing;
  const isEating = plan.subject.kind === "animal" && plan.poses.has("bite");
  if (pose === "bite" && (isEating || (had && plan.things.has(had)))) return true;
  if (pose && plan.subject.kind === "person")
    return [...plan.poses].some((own) => own === pose || (own && alike[pose]?.test(own)));
  if (thing) return plan.things.has(thing) || plan.poses.size > 1;
  if (isDrawn(act)) return true;
  // Whoever has it in their hands may do with it what no dictionary of ours knows.
  const isHeld = what?.draws.thing && plan.things.has(what.draws.thing) && !isBig(what.draws.thing);
  if (isAlive(by)) return Boolean(isHeld) && !meaningOf(act.text);
  return what ? isDrawn(what) && !what.draws.isPlain : words.some(isSeen);
}

const isGround = ({ text }: Word) => /[床地滩坪垫]/.test(text);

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
  const isMuch = text.length > LONG || told.filter(isTelling).length >= MUCH;
  return isSaying(word) || isMuch || head?.kind === "food";
}
const isSaying = ({ kind, text }: Word) => !kind && text.length === 4;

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
