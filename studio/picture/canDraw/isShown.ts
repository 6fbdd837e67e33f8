import { isMale } from "../../figures/person";
import { heapsOf, isVehicle } from "../../things/things";
import { unseen } from "../../words/cut/dictionary";
import type { Kind } from "../../words/meanings";
import type { Telling, Word } from "../../words/readWish";
import { isAwaited, isToldAgain } from "../casting/creatures";
import { MOST as ROOM, sexed } from "../casting/people";
import { accessoryOf, isSummary, PLATE } from "../casting/still";
import { isPlaceAt, isTable } from "../scene";
import { isSwimming } from "../spots";
import { bears } from "./bears";
import { isAsTold } from "./isAsTold";
import { isDone, isSeen } from "./isDone";
import { doingsOf, heldIn, isAnyoneOn, type Plan, stageOf } from "./plan";

/** A word that a picture may show, and what stands right behind it in the wish. */
interface Asked {
  word: Word;
  next: string;
  plan: Plan;
  telling: Telling;
}
type Look = (asked: Asked) => boolean;

/** Somebody of that age and sex for each who is told of. */
const isSomeone: Look = ({ word, plan, telling }) => {
  const { text, draws, count, part, spot = "", of } = word;
  // "她的长发被风吹起" tells of her.
  if (part === "of") return !/^(?:body|hair)$/.test(of?.kind ?? "") || isAnyoneOn(plan);
  // Of a crowd nobody is drawn, and whoever looks at a stage would be on it.
  if (draws.isView || spot.endsWith("台下")) return false;
  const [age, other] = draws.people ?? [];
  // They were named before, or aren't there yet.
  if (!age || isAwaited(word, telling.words)) return count <= ROOM;
  const { ages, people } = plan;
  if (other) return people >= count;
  const isSexed = sexed.test(text) && !text.includes("儿");
  const isLike = (one: typeof age) =>
    stageOf(one) === stageOf(age) && (!isSexed || isMale(one) === isMale(age));
  return ages.filter(isLike).length >= count;
};

/** So many animals of a kind have room. */
const MOST = 3;

/** Of these a landscape has one. */
const alone = /^(?:boats|sails|liner|cabin|tents|lighthouse|windmill|church|castle)$/;

/** As many of them as are told of, and where they are told to be. */
const isThere: Look = ({ word, plan, telling }) => {
  const { draws, isHeap, at, text } = word;
  const { thing, animal, land = [], weather } = draws;
  const { marks, animals, all, people } = plan;
  // A herd is as many as have room.
  const isHerd = /[群队们]/.test(telling.text.slice(Math.max(0, at - 3), at + text.length));
  const count = isHerd ? Math.min(word.count, MOST) : word.count;
  const isAround = land.some((name) => marks.has(name) && (count < 2 || !alone.test(name)));
  if (isAround || (weather && marks.has(weather)) || isInHands(word, plan)) return true;
  if (animal)
    return (
      animals.filter((one) => draws.friends || one === animal).length >= count ||
      isAwaited(word, telling.words) ||
      isToldAgain(word, telling.words)
    );
  if (!thing || !marks.has(thing)) return false;
  // Beside whoever is at the water fish would lie on the ground.
  const isHeld = doingsOf(undefined, plan).some((doing) => heldIn(doing).includes(thing));
  if (isSwimming(word) && (plan.subject.kind === "animal" || (people > 0 && !isHeld))) return false;
  const number = all.filter((one) => one === thing).length;
  return isHeap || count < 2 || number === 0 || number >= heapsOf(thing, count);
};

/** Whoever waters or plants has a plant before them, and who sells flowers a bunch of them. */
const isInHands = ({ kind, text }: Word, { poses, marks }: Plan) =>
  kind === "plant" &&
  (poses.has("water") || poses.has("plant") || (text.endsWith("花") && marks.has("bouquet")));

const water = /^(?:lake|river|sea|lotus)$/;
/** People stand before these, and never in them. */
const towers = /^(?:pavilion|pagoda|castle|church|lighthouse|windmill)$/;

/** The very place, and nobody in a castle. */
const isAround: Look = ({ word, next, plan, telling }) => {
  const { text, draws } = word;
  const { setting, room, land = [], thing } = draws;
  const { marks } = plan;
  if (thing && marks.has(thing)) return !/^[里内中]/.test(next) || !isAnyoneOn(plan);
  // "面包店的橱窗" is a part of it.
  if (telling.words.some((one) => isPlaceAt(one, word, telling))) return true;
  // Nobody stands in water.
  const isInWater = /[里中]$/.test(text + next.charAt(0)) && land.some((name) => water.test(name));
  if (isInWater && plan.people > 0) return /swim|surf|row/.test([...plan.poses].join());
  const isInTower =
    /^[里内中]/.test(next) && land.length > 0 && land.every((name) => towers.test(name));
  if (isInTower && plan.people > 0) return false;
  if (land.length > 0) return land.some((name) => marks.has(name));
  // There is a table outdoors, too.
  if (isTable(word) && (isAnyoneOn(plan) || marks.has("table"))) return true;
  return marks.has(room ?? setting ?? "");
};

const isWorn: Look = ({ word, plan, telling }) => {
  const { costume, headwear, outfit, glasses, weave } = word.draws;
  const { subject, marks } = plan;
  // Beside things clothes are things, too, but no elephant has a hat on.
  if (subject.kind === "thing")
    return !subject.thing.startsWith("beast") && marks.has(accessoryOf(word.draws) ?? PLATE);
  // Nobody is asked for who wears them.
  const isSomeone = telling.words.some(({ kind = "" }) => /person|animal|act|hair/.test(kind));
  if (subject.kind === "person" && !isSomeone) return false;
  // Trousers and shirts are below what else someone wears.
  const isBelow =
    /^(?:tee|shirt|knit)$/.test(costume ?? "") &&
    ["coat", "blazer", "suit"].some((one) => marks.has(one));
  // Trousers hang nowhere alone.
  if (/裤子?$/.test(word.text)) return subject.kind === "person";
  if (weave || isBelow) return /person|garment/.test(subject.kind);
  return [costume, headwear, outfit, glasses && "glasses"].some(
    (piece) => piece && marks.has(piece),
  );
};

const looks: Partial<Record<Kind, Look>> = {
  person: isSomeone,
  animal: isThere,
  plant: (asked) => isThere(asked) || isAround(asked),
  food: isThere,
  thing: isThere,
  place: isAround,
  clothing: isWorn,
};

/** Nothing is printed on cups and shirts; what is on the picture is there. */
const printed =
  /(?<!图|画面|卡片?|海报|封面|纸)上面?[还都]?[印画绣刻]着?[有了]?[^，。；！？\n]{0,4}$/;

/** Whether a picture shows what a word tells. What only tells of another word is seen with it. */
export function isShown(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, draws, part, at, text, of } = word;
  if (kind === "act" || kind === "feat") return isDone(word, plan, telling);
  // "兔子灯笼" would be any lantern, "恐龙睡衣" plain.
  if (part === "of" && kind === "animal")
    return !/^(?:thing|food|clothing|person)$/.test(of?.kind ?? "");
  if (isSeen(word) && printed.test(telling.text.slice(0, at))) return false;
  // A door alone would leave an empty room.
  if (draws.isPlain && word === telling.head && kind === "thing" && plan.all.length === 0)
    return !/view|room/.test(plan.subject.kind);
  if (draws.isPlain || isSummary(word, telling.words)) return true;
  if ((part === "where" || kind === "place") && !bears(word, plan, telling)) return false;
  const look = kind && looks[kind];
  if (!look) return kind ? isAsTold(word, plan, telling) : part === "of" || unseen.has(text);
  // "一车橙子" fills a cart.
  if (part === "of" && /^[一两三几半满]/.test(text) && isVehicle(draws.thing)) return false;
  const next = telling.text.slice(at + text.length);
  return (part === "of" && kind !== "person") || look({ word, next, plan, telling });
}
