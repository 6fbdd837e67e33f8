import { isCooked } from "../things/cooked";
import { fish, train } from "../things/sorts";
import { inCups } from "./context/inCups";
import { inVessels } from "./context/inVessels";
import { dishOf, servedIn } from "./cut/dishes";
import type { Draws } from "./meanings";
import { isAlive } from "./roles";
import { isAmongElders } from "./self";
import { HERD, isSubject, type Telling, type Word } from "./telling";
import { isListed, meaningOf } from "./vocabulary";

/** Lets some words of a wish mean what they do beside the others. */
type Context = (telling: Telling) => void;

const change = (word: Word, draws: Draws) => {
  word.draws = { ...word.draws, ...draws };
};

/** In old times nobody had a piano, or drank from glasses. */
const inOldTimes: Context = ({ words }) => {
  if (!words.some(({ draws }) => /hanfu|fairy/.test(draws.costume ?? ""))) return;
  for (const word of words) {
    if (word.text === "弹琴") word.draws = { thing: "zither", pose: "pluck" };
    if (word.draws.thing === "toy 🍷") change(word, { thing: "toy 🍶" });
  }
};

/** "剪纸，一条鲤鱼" tells how it is made, and "奶奶在剪纸" what she does. */
const ofManner: Context = ({ words, text: wish }) => {
  for (const word of words) {
    const { kind, text, at, by, what } = word;
    const craft = `${text}画`;
    const isCraft = kind === "act" && text.length > 1 && isListed(craft);
    const manner = isCraft ? meaningOf(craft) : undefined;
    if (manner?.kind !== "style") continue;
    // No sheep cuts paper.
    const isDeed = manner.draws.look ? by?.kind === "person" : by || what;
    if (wish[at - 1] !== "的" && isDeed) continue;
    Object.assign(word, manner);
    if (by) by.part = "subject";
  }
};

/** At school one runs and plays ball outside of the classroom; in a village that is a house like the others. */
const atSchool: Context = ({ words }) => {
  const isSport = words.some(({ draws }) =>
    /^(?:run|kick|skip|salute|stretch)$/.test(draws.pose ?? ""),
  );
  const isRural = words.some(({ draws }) =>
    draws.land?.some((name) => /village|courtyard/.test(name)),
  );
  for (const word of words) {
    const isClass = isSport && word.draws.room === "class" && !word.text.includes("室");
    if (isClass || (isRural && word.draws.land?.includes("school")))
      change(word, { room: undefined, setting: "meadow", land: [isRural ? "village" : "school"] });
  }
};

const peopleOf = (words: readonly Word[]) => words.filter(({ kind }) => kind === "person");

/** Of "大家围着桌子吃火锅" one sees some who do it. */
const ofCrowds: Context = ({ words, deeds }) => {
  const people = peopleOf(words);
  if (!people.every(({ draws }) => draws.isView)) return;
  for (const word of people)
    if (deeds.some(({ who, act }) => who === word && act.draws.pose))
      Object.assign(word, { count: HERD, draws: { people: ["man", "woman"] } });
};

const ofChildren: Context = ({ words, text }) => {
  if (!isAmongElders(text)) return;
  for (const word of words)
    if (/^[男女]孩子?$/.test(word.text))
      change(word, { people: [word.text.startsWith("男") ? "boy" : "girl"] });
};

const isBird = ({ draws }: Word) =>
  /^beast (?:magpie|swallow|[🐦🕊🦅🦢🪿])/u.test(draws.thing ?? "");

/** The friends of a bear are animals, and "小鸭子找妈妈" tells of two ducks. */
const ofAnimals: Context = ({ words, deeds }) => {
  for (const { act, who } of deeds) {
    if (who?.kind !== "animal") continue;
    // Flocks fly over those who are there.
    if (act.draws.isAfloat && isBird(who) && peopleOf(words).length > 0)
      Object.assign(who, meaningOf("飞鸟"));
    // Others of a flock are far away.
    else if (act.draws.isAfloat && isBird(who) && who.count >= HERD)
      change(who, { weather: "birds" });
    // Nobody but people cuts hair or gives injections: "泰迪在剪毛".
    if (!/[✂💉🩺]/u.test(act.draws.thing ?? "")) continue;
    who.part = "for";
    act.by = undefined;
  }
  const isFriend = ({ text }: Word) => /^(?:好?朋友|小?伙伴)/.test(text);
  if (words.some((word) => word.kind === "animal" && isSubject(word)))
    if (peopleOf(words).every(isFriend))
      for (const word of words.filter(isFriend)) Object.assign(word, meaningOf("小动物"));
};

/** One with wings plays and is played with, but a dinosaur alone is real, and so is one that somebody rides. */
const ofDinosaurs: Context = ({ words, deeds }) => {
  const [dinosaur, ...herd] = words.filter(({ text }) => text.endsWith("恐龙"));
  if (dinosaur && deeds.some(({ act, what }) => what === dinosaur && act.draws.pose === "ride"))
    dinosaur.draws = { thing: "beast 🦕" };
  const isPlaying =
    words.some(({ kind }) => kind === "clothing") ||
    deeds.some(
      ({ act, who, what }) => what === dinosaur || (who === dinosaur && !act.draws.isPlain),
    );
  if (dinosaur?.count === 1 && herd.length === 0 && !isPlaying)
    dinosaur.draws = { thing: "beast 🦖" };
};

/** On the mark of a shop one sees no shop: "奶茶店的logo". */
const ofMarks: Context = ({ words }) => {
  if (!words.some(({ draws }) => draws.look === "mark")) return;
  for (const word of words) if (word.kind === "place") word.part = "of";
};

const isDish = ({ draws }: Word) => isCooked(draws.thing);

/** More dishes than one can count are a feast, and what is cooked or in a pan lives no more. */
const ofMeals: Context = ({ words, text }) => {
  for (const [index, word] of words.entries()) {
    // "重庆小面" are eaten anywhere, and what lies on them is in their bowl.
    const next = words[index + 1];
    const isOrigin =
      word.kind === "place" &&
      next?.kind === "food" &&
      /^小?$/.test(text.slice(word.at + word.text.length, next.at));
    if (isOrigin) word.draws = { isPlain: true };
    if (isDish(word) && word.count > 5)
      Object.assign(word, { draws: { thing: "feast" }, count: 1 });
    // "酸辣土豆丝，家常菜" is one.
    if (/.菜$/.test(word.text) && words.some((one) => one !== word && isDish(one)))
      word.part = "of";
    const way = words.find(({ what }) => what === word)?.text.charAt(0) ?? "";
    const pan = /锅(?=[里中]$)/.exec(word.spot ?? "")?.[0];
    if (word.kind === "animal") Object.assign(word, dishOf((pan ?? way) + word.text));
    // "黄焖鸡米饭" are a dish and rice.
    if (word.part === "of" && isCooked(word.draws.thing)) word.part = "subject";
  }
};

const vessel = /^(?:.{0,2}[砂铁石瓦汤瓷陶])?[大小长圆]?(?:锅|盆|盘子?|碗|碟子?|煲)$/;

/** What food is in is seen with it: "黄焖鸡，砂锅里冒着热气", "小龙虾一大盆". */
const inPots: Context = ({ words }) => {
  const food = words.find(
    ({ kind, part, draws }) => kind === "food" && part !== "of" && draws.thing,
  );
  for (const word of words) {
    if (!food || word === food || word.count > 1 || !vessel.test(word.text)) continue;
    word.part = "of";
    const { thing = "" } = food.draws;
    if (isCooked(thing)) food.draws = { ...food.draws, thing: servedIn(thing, word.text) };
  }
};

/** A tree with persimmons on it is that tree: "挂满柿子的老树", "树上结着柿子". */
const inFruit: Context = ({ text, words, deeds }) => {
  const treeOf = (word: Word) => meaningOf(`${word.text}树`);
  const isOn = ({ spot = "" }: Word) => /[挂结长]满/.test(text) || /(?:树|枝头?)上?$/.test(spot);
  const fruits = words.filter(
    (word) =>
      word.kind === "food" &&
      treeOf(word)?.draws.thing === "fruitTree" &&
      isOn(word) &&
      !deeds.some(({ who, what }) => what === word && isAlive(who)),
  );
  const trees = words.filter((word) => word.kind === "plant" && word.text.endsWith("树"));
  if (trees.length === 0) return;
  for (const fruit of fruits) {
    for (const tree of trees)
      if (tree.draws.thing !== "fruitTree") Object.assign(tree, treeOf(fruit));
    fruit.part = "of";
  }
};

/** Whoever goes by train is seen in it. */
const onTrains: Context = ({ deeds }) => {
  for (const { act, what } of deeds)
    if (
      /^[坐乘搭]/.test(act.text) &&
      (train.test(what?.draws.thing ?? "") || what?.draws.thing === "toy 🚌")
    )
      Object.assign(what!, { kind: "place", part: "where", draws: meaningOf("车厢")?.draws });
};

/** Fish in the sea are seen below its surface, ships and swimmers on it. */
const belowWater: Context = ({ words }) => {
  const isBelow = ({ spot = "", draws }: Word) =>
    fish.test(draws.thing ?? "") && /[海水][里中底]$/.test(spot);
  if (!words.some(isBelow) || peopleOf(words).length > 0) return;
  for (const word of words)
    if (word.kind === "place" && /[海水]/.test(word.text)) word.draws = { setting: "reef" };
};

// biome-ignore format: one after the other
const contexts = [
  inOldTimes, ofManner, atSchool, ofCrowds, ofChildren,
  ofAnimals, ofMarks, ofDinosaurs, ofMeals, inPots, inCups, inVessels, inFruit, onTrains, belowWater,
];

export const settle = (telling: Telling) => {
  for (const context of contexts) context(telling);
};
