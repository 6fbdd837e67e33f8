import { breeds, type Kind } from "../../animals/breeds";
import type { Creature } from "../../animals/pets";
import { trickIn } from "../../animals/tricks";
import { isMale } from "../../figures/person";
import type { StandName } from "../../places/furniture";
import type { Random } from "../../renderer/random";
import { holdOf } from "../../things/holding";
import { isFire, isFurniture, isLarge, type ThingName } from "../../things/things";
import type { Word } from "../../words/readWish";
import { drawn } from "../../words/seen";
import { doingOf, oneOfEach } from "../doing";
import { isDriven } from "../doing/carrying";
import { dyed, toneOf } from "../schemes";
import type { Animal } from "../subject";
import { modernHat } from "../wardrobe";

export const isBreed = (animal: Creature): animal is Kind => animal in breeds;

/** Where animals have what they eat or carry. */
function gripOf({ text, draws: { pose = "rest" } }: Pick<Word, "text" | "draws">) {
  if (isSip(text)) return undefined;
  if (text.startsWith("叼") || pose === "bite") return "mouth";
  if (/^[背驮顶]/.test(text)) return "back";
  return /^(?:hug|show|carry)$/.test(pose) ? "paws" : undefined;
}

/** What animals drink stands before them. */
const isSip = (text: string) => text.startsWith("喝");

/** "扑蝴蝶" and "追萤火虫" are for all fours. */
const isChase = (text: string) => /^(?:扑(?!克)|捉|追(?!剧)|转圈|玩.*球)/.test(text);

/** So animals are by themselves, too. */
const natural =
  /^(?:hide|sit|squat|doze|walk|run|leap|glance|aside|away|upward|lowered|wave|raise|think)$/;

/** What animals do only in tales, where they stand on two legs. */
export function isHuman({ kind, text, by, what, draws }: Word): boolean {
  const { pose, thing, lies } = draws;
  if ((kind !== "act" && kind !== "feat") || !by || lies || isChase(text) || trickIn(text))
    return false;
  if (pose === "bathe" || pose === "embrace" || isSip(text) || isFire(thing)) return false;
  const hasUmbrella = (thing ?? what?.draws.thing) === "umbrella";
  if (!hasUmbrella && !what?.isHeap && gripOf({ text, draws })) return false;
  if (thing || hasUmbrella || isDriven(text, what)) return true;
  return pose !== undefined && !natural.test(pose);
}

/** "腿上趴着一只猫", "猫趴在我肚子上". */
export const isLap = ({ kind, part, text }: Word) =>
  kind === "body" && part === "where" && /[腿怀膝肚胸]/.test(text);

const sexOf = ({ draws }: Word) => draws.people && isMale(draws.people[0]);

/** "我等老公下班，他走过来" tells of him, and not of whoever waits. */
const hasCome = (word: Word, waiting: Word, words: readonly Word[]) =>
  (waiting.text === "我" || sexOf(word) !== sexOf(waiting)) &&
  words.some(
    (one) =>
      /^[他她]$/.test(one.text) &&
      one.part === "subject" &&
      one.at > word.at &&
      sexOf(one) === sexOf(word),
  );

/** Whether somebody waits for them or is on the way to them, so that they aren't there. */
export const isAwaited = (word: Word, words: readonly Word[]) =>
  words.some(
    ({ text, by, what }) =>
      by &&
      what === word &&
      !hasCome(word, by, words) &&
      (/^(?:等|盼|想念|思念)/.test(text) ||
        // Whoever looks at the picture is the guest.
        (/^(?:欢迎|迎接|恭迎|招呼)/.test(text) &&
          /^(?:客人|顾客|客户|贵宾|来宾|大家)/.test(word.text))),
  );

/** "寻猫：橘猫" is about one cat, and "两只猫，一只橘猫一只狸花猫" about two. */
export const isToldAgain = (word: Word, words: readonly Word[]) =>
  word.text.length === 1 &&
  !coatsIn(words).some(({ of }) => of === word) &&
  words.some(({ text }) => text !== word.text && text.endsWith(word.text));

/** Each kind once, or as many of one kind as are counted; there is room for three. */
export function animalsIn(words: readonly Word[]): Creature[] {
  // "喂两只兔子，兔子在吃草" tells of two.
  const isSame = ({ count, isOne, isAlso, draws }: Word, index: number) =>
    count === 1 &&
    !isOne &&
    !isAlso &&
    words.slice(0, index).some((word) => word.draws.animal === draws.animal && word.count > 1);
  const named = words.flatMap((word, index) => {
    const { animal, friends } = word.draws;
    if (!animal || isToldAgain(word, words) || isSame(word, index) || isAwaited(word, words))
      return [];
    return friends
      ? [animal, ...friends]
      : Array.from({ length: Math.min(3, word.count) }, () => animal);
  });
  const isCounted =
    coatsIn(words).length > 1 ||
    words.some(({ draws, count, isAlso }) => draws.animal && (count > 1 || isAlso));
  return (isCounted ? oneOfEach(named) : [...new Set(named)]).slice(0, 3);
}

/** What an animal is on, in or above: "沙发上", "纸箱里", "键盘上". */
function spotsIn(words: readonly Word[], isAlone: boolean) {
  const within = words.find((word) => isVessel(word) && !words.some(isIn(word)));
  const isBelow = ({ kind, part, isBeside, draws: { thing } }: Word) =>
    kind === "thing" && part === "where" && !isBeside && thing && !isLarge(thing);
  const below = words.find((word) => isBelow(word) && !isVessel(word));
  return {
    on: standIn(words),
    within: isAlone ? within?.draws.thing : undefined,
    under: below?.draws.thing,
  };
}

/** What an animal has, or has beside it. */
function thingsBy(
  words: readonly Word[],
  { on, under, within }: ReturnType<typeof spotsIn>,
  isHeld: boolean,
) {
  // Animals drink without a cup.
  const own = words.filter(({ kind, text }) => kind !== "act" || !text.startsWith("喝"));
  const { near, holds, also, laid = [] } = doingOf(own, true);
  // Water is in a bowl.
  const isThirsty = !holds && words.some(({ text, by }) => by?.draws.animal && isSip(text));
  const had = [isThirsty ? ("trough" as const) : holds, also, ...laid];
  const isBeside = (name: ThingName) =>
    name !== on &&
    name !== under &&
    name !== "kerchief" &&
    !(on && isFurniture(name) && name !== "toy 🪴");
  const opened = (name: ThingName) =>
    name !== within || /[🏺🪣]/u.test(name) ? name : name === "toy 📦" ? "carton" : "basket";
  const all = (isHeld ? [...had, near] : [near, ...had]).flatMap((name) => name ?? []);
  return {
    beside: oneOfEach(all.filter(isBeside).map(opened)).slice(0, 3),
    // Nobody has a house in their mouth, nor a bowl.
    canHold: had.some((name) => name && !isLarge(name) && holdOf(name).grip !== "table"),
  };
}

export function choosePet(
  words: readonly Word[],
  animal: Animal["animal"],
  friends: readonly Creature[],
  random: Random,
): Animal {
  const isAlone = friends.length === 0;
  const spots = spotsIn(words, isAlone);
  const { on, under, within } = spots;
  const seatTint = words.find(({ kind, of }) => kind === "colour" && of && isSeat(of))?.draws.tint;
  const grip = words.flatMap((word) => (word.by?.draws.animal && gripOf(word)) || []).at(0);
  const { beside, canHold } = thingsBy(words, spots, grip !== undefined);
  const isBusy = ({ kind, draws }: Word) =>
    /act|feat|clothing|view/.test(kind ?? "") || draws.thing || draws.headwear || draws.shot;
  const [trick, ...others] = words.flatMap(
    ({ by, text, what }) => (by?.draws.animal && trickIn(text + (what?.text ?? ""))) || [],
  );
  // One that does nothing sits or lies there.
  const isIdle = isBreed(animal) && isAlone && !on && !under && !words.some(isBusy);
  return {
    kind: "animal",
    animal,
    friends: isAlone ? undefined : friends,
    hat: modernHat(drawn(words, "headwear")),
    outfit: drawn(words, "outfit"),
    beside,
    shot: drawn(words, "shot", "view"),
    isAside: words.some(({ draws }) => draws.pose === "aside"),
    coats: coatsOf([animal, ...friends], words),
    runs: words.some(
      ({ text, by, draws: { pose } }) =>
        (!by || by.draws.animal) &&
        (isChase(text) || pose === "walk" || pose === "run" || (pose === "leap" && !on)),
    ),
    ...(trick && { does: [trick, ...others] }),
    swims: words.some(
      ({ text, draws }) => text.startsWith("游") && (draws.isAfloat || draws.pose === "swim"),
    ),
    // What lies in a basket isn't seen.
    lies: within
      ? undefined
      : (drawn(words, "lies") ??
        (words.some(({ text, by }) => by?.draws.animal && text.startsWith("趴")) || undefined) ??
        ((isIdle && random.chance(0.35)) || undefined)),
    sleeps: drawn(words, "sleeps"),
    watches:
      (isAlone &&
        !(canHold && grip) &&
        words.some(
          ({ text, by, what }) =>
            by?.draws.animal && (isSip(text) || isAmong(beside, what?.draws.thing)),
        )) ||
      undefined,
    holds: canHold ? grip : undefined,
    on,
    under: on ? undefined : under,
    seat: seatTint === undefined ? undefined : dyed(seatTint),
  };
}

const isAmong = (all: readonly ThingName[], thing?: ThingName) =>
  thing !== undefined && all.includes(thing);

/** The colours of animals: "一只白猫和一只黑猫" are two. */
const coatsIn = (words: readonly Word[]) =>
  words.filter(({ kind, of }) => kind === "colour" && of?.draws.animal);

export function coatsOf(animals: readonly Creature[], words: readonly Word[]) {
  const named = words.flatMap((word) =>
    Array.from({ length: word.draws.animal ? Math.min(3, word.count) : 0 }, () => word),
  );
  return animals.map((animal, index) => {
    const [own] = named.splice(
      named.findIndex(({ draws }) => draws.animal === animal),
      1,
    );
    // "我家小狗，白色比熊" is one dog, and "两只猫，一只黑的一只白的" are two cats.
    const alike = coatsIn(words).filter(({ of }) => of?.draws.animal === animal);
    const isEach = alike.length === animals.length;
    return toneOf(isEach ? alike[index] : alike.find(({ of }) => of === own));
  });
}

/** "花瓶里插着向日葵": no cat is in there. */
const isIn =
  (vessel: Word) =>
  ({ draws, spot }: Word) =>
    !draws.animal && spot?.startsWith(vessel.text);

/** What something is in: "从纸箱里探出头", "插在花瓶里". */
export const isVessel = ({ part, isBeside, draws: { thing } }: Word) =>
  part === "where" && !isBeside && vessels.test(thing ?? "");
export const vessels = /[📦🧺🏺🪣]/u;

/** What an animal is on: "沙发上", "窗台". */
function standIn(words: readonly Word[]): StandName | "rock" | undefined {
  const { text = "" } = words.find(isSeat) ?? {};
  return text ? stands.find(([sign]) => text.includes(sign))?.[1] : undefined;
}
const isSeat = ({ text }: Word) =>
  /沙发|窗台|石头|(?:[柜吧灶讲]台|台子|[桌床椅凳架柜]子?)上?$/.test(text);
// biome-ignore format: a short table
const stands = [["窗", "sill"], ["台", "table"], ["架", "shelf"], ["柜", "shelf"], ["沙", "sofa"], ["石", "rock"], ["桌", "table"], ["床", "bed"], ["", "bench"]] as const;
