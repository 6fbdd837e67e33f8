import { isMale } from "../../figures/person";
import { isFurniture, type ThingName } from "../../things/things";
import { unseen } from "../../words/cut/dictionary";
import type { Telling, Word } from "../../words/readWish";
import { known, meaningOf } from "../../words/vocabulary";
import { isAwaited } from "../casting/creatures";
import { MOST as ROOM, sexed } from "../casting/people";
import { accessoryOf, BOWL, isSummary, PLATE } from "../casting/still";
import { isDone, isDrawn, isSeen } from "./isDone";
import { nameOf } from "./nameOf";
import { type Plan, stageOf } from "./plan";

/** A word that a picture may show, and what stands right behind it in the wish. */
interface Asked {
  word: Word;
  next: string;
  plan: Plan;
  telling: Telling;
}

/** Whether a picture shows what a word tells, as far as one thing about it decides that. */
type Verdict = (asked: Asked) => boolean | undefined;

/** What looks otherwise than its name says, or is there only with somebody. */
const misleading: Verdict = ({ word, plan, telling }) => {
  const { kind, at, part, of } = word;
  // "兔子灯笼" would be any lantern, "小熊饼干" any cookies; fish and hens are what food is made of.
  const isShape = of?.kind === "thing" || (of?.kind === "food" && word.draws.animal);
  // "恐龙睡衣" would be plain.
  const isOnCloth = of?.kind === "clothing" && (word.draws.animal || kind === "food");
  if (part === "of" && (isOnCloth || (kind === "animal" && isShape))) return false;
  // Nothing is printed on cups and shirts; what is on the picture is there.
  const isPrinted =
    /(?<!图|画面|卡片?|海报|封面|纸)上面?[还都]?[印画绣刻]着?[有了]?[^，。；！？\n]{0,4}$/;
  if (isSeen(word) && isPrinted.test(telling.text.slice(0, at))) return false;
  // "她的长发被风吹起" tells of her.
  const isBody = kind === "person" && /^(?:body|hair)$/.test(of?.kind ?? "");
  return isBody && plan.people + plan.animals.length === 0 ? false : undefined;
};

/** What nobody looks for, and what nobody knows. */
const plain: Verdict = ({ word, plan, telling }) => {
  const { kind, draws, part, text } = word;
  if (draws.isPlain || part === "of" || isSummary(word, telling.words)) return true;
  if (kind) return undefined;
  // "裙子" may have been cut in two; of a place that nobody knows another one is enough.
  if (unseen.has(text)) return true;
  return isDrawn(word) ? undefined : part === "where" && hasPlace(plan, telling);
};

/** What is a part of the place. */
const around: Verdict = ({ word, plan }) => {
  const { kind, draws, part } = word;
  const { land, thing } = draws;
  if (land?.some((name) => plan.places.has(name))) return true;
  // Old streets have their lanterns, and rooms their furniture.
  if (land?.includes("lamps") && plan.places.has("alley")) return true;
  const isRoom = /room|thing/.test(plan.subject.kind) && plan.places.has("room");
  if ((isRoom && isFurniture(thing)) || isInHands(word, plan)) return true;
  if (kind !== "plant" || !land) return undefined;
  // What grows is no place of its own that another could stand for.
  return !thing && part !== "where" ? false : undefined;
};

const alive: Verdict = ({ word, plan, telling }) => {
  const { kind, draws, count, at } = word;
  if (kind === "person") return isSomeoneThere(word, plan, telling);
  if (kind !== "animal" || !draws.animal) return undefined;
  // "寻猫：橘猫" is about one cat.
  const isSought = telling.text[at - 1] === "寻" && plan.animals.length > 0;
  const isThere = plan.animals.includes(draws.animal) && count <= MOST;
  return isSought || isThere || isAwaited(word, telling.words);
};

/** Of two places one may be missing, but nobody is drawn in a wheel or a castle. */
const place: Verdict = ({ word, next, plan, telling }) => {
  const { kind, draws, part, at } = word;
  const { thing = "", setting, room } = draws;
  const isInside = /^[里内中]/.test(next);
  if ((kind === "place" || kind === "plant") && (setting || room)) {
    // Of a "魔法学院" we only know that it is a room.
    if (setting === "room" && !room && isUnknown(word)) return false;
    return !isInside || !/[🎡🎢🎠🏰]/u.test(thing);
  }
  // Nobody is in a balloon, but only beside it.
  const isVessel = /coffee|americano|crock|jar|[🪣🫙🏺🧺📦🎁🍽👜🎒👛💼🧳🛍]/u.test(thing);
  // "从冰箱里拿出牛奶"
  if (telling.text[at - 1] === "从") return plan.things.has(thing as ThingName) || undefined;
  return thing && part === "where" && isInside && !isVessel && !plan.poses.has("drive")
    ? false
    : undefined;
};

const thing: Verdict = ({ word, plan, telling }) => {
  const { thing: name = "" } = word.draws;
  // So small that nobody misses them at ears, wrists and feet.
  if (/^(?:earrings|bangle)$|[👟👠👞🥾👢]/u.test(name) && plan.people > 0) return true;
  // A pot or a plate is told by what is in it.
  const isOfDish = name === PLATE || name === BOWL || /[🍳🥘]/u.test(name);
  if (isOfDish && telling.words.some((one) => one !== word && one.kind === "food")) return true;
  // Whoever sits has a seat.
  if (/[🪑🪨]/u.test(name) && plan.poses.has("sit")) return true;
  return word.draws.thing ? plan.things.has(word.draws.thing) : isDrawn(word);
};

const worn: Verdict = ({ word, plan, telling }) => {
  if (word.kind !== "clothing") return undefined;
  const { costume, headwear, outfit, glasses, weave } = word.draws;
  // Trousers alone have no form, and nobody is asked for who wears them.
  const isSomeone = telling.words.some(({ kind = "" }) => /person|animal|act/.test(kind));
  if ((weave || word.text.endsWith("裤")) && !isSomeone) return false;
  if (weave) return true;
  const pieces = [costume, headwear, outfit, glasses].filter((piece) => piece !== undefined);
  // Of a diver's dress nobody knows how it looks.
  if (pieces.length === 0) return nameOf(word, telling).length === 1;
  // "水手服校服裙" is one garment, known by the first that is told of it.
  const isTold = telling.words.some(({ kind, of }) => kind === "clothing" && of === word);
  const isSeen = pieces.some((piece) => plan.worn.has(piece));
  // Nothing fits an elephant; its hat would lie beside it.
  const isForBeast =
    isBare(plan) && word.part === "object" && telling.words.some(({ kind }) => kind === "animal");
  // Beside things clothes are things, too.
  if (!isForBeast && plan.subject.kind === "thing")
    return plan.things.has(accessoryOf(word.draws) ?? PLATE);
  return !isForBeast && (isTold || isSeen || isBare(plan) || isBelow(word, plan));
};

const verdicts = [misleading, plain, around, alive, worn, place, thing];

/** Whether a picture shows what a word tells. */
export function isShown(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, draws, at, text } = word;
  if (kind === "act" || kind === "feat") return isDone(word, plan, telling);
  // A door or a bowl alone would leave an empty room; on a wall there is something.
  if (draws.isPlain && word === telling.head && kind === "thing")
    return (
      !/view|room/.test(plan.subject.kind) ||
      plan.all.length > 0 ||
      telling.words.some(isEarlier(word))
    );
  const asked = { word, plan, telling, next: telling.text.slice(at + text.length) };
  for (const verdict of verdicts) {
    const own = verdict(asked);
    if (own !== undefined) return own;
  }
  return false;
}

function isSomeoneThere(word: Word, plan: Plan, { words }: Telling): boolean {
  const { text, draws, count } = word;
  if (Object.keys(draws).length === 0) return count <= ROOM;
  // Whoever looks at the stage would be on it.
  if (word.spot?.endsWith("台下")) return false;
  // They were named before, or aren't there yet.
  if (/^[他她]$/.test(text) && plan.people > 1) return true;
  if (isAwaited(word, words)) return true;
  // Whoever has their hands full needs no tools of their trade.
  if (draws.thing && plan.things.size === 0) return false;
  return draws.isView === true || alikeOn(plan, word) >= count;
}

/** Whoever waters or plants has a plant before them, and who sells flowers a bunch of them. */
export const isInHands = ({ kind, text }: Word, { poses, things }: Plan) =>
  kind === "plant" &&
  (poses.has("water") || poses.has("plant") || (text.endsWith("花") && things.has("bouquet")));

/** Trousers and shirts are below what else someone wears. */
const isBelow = ({ text, draws: { costume } }: Word, { worn }: Plan) =>
  text.endsWith("裤") ||
  (/^(?:tee|shirt|knit)$/.test(costume ?? "") &&
    ["coat", "blazer", "suit"].some((one) => worn.has(one)));

const isUnknown = ({ text }: Word) =>
  /[院馆室]$/.test(text) &&
  !known.includes(text) &&
  // At a "饺子馆" one eats.
  meaningOf(text.slice(0, -1))?.kind !== "food";

/** Where a place is named first, the rest only tells of it. */
const isEarlier =
  ({ at }: Word) =>
  ({ kind, part, at: place }: Word) =>
    kind === "place" && part === "subject" && place < at;

/** How many are there of whom a word could tell: "四个孩子" are no grown-ups. */
function alikeOn({ people, ages, animals }: Plan, { text, draws }: Word): number {
  const [age, other] = draws.people ?? [];
  if (!age || other || !ages) return people + animals.length;
  const isSexed = sexed.test(text) && !text.includes("儿");
  return ages.filter(
    (one) => stageOf(one) === stageOf(age) && (!isSexed || isMale(one) === isMale(age)),
  ).length;
}

const hasPlace = ({ places }: Plan, { words }: Telling) =>
  words.some(({ draws: { setting, room, land = [] } }) =>
    [setting, room, ...land].some((name) => name && places.has(name)),
  );

/** So many animals of a kind have room. */
const MOST = 4;

/** There is nobody who could wear anything. */
const isBare = ({ subject }: Plan) => subject.kind !== "person" && subject.kind !== "animal";
