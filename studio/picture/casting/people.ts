import type { Kind } from "../../animals/breeds";
import type { CostumeName } from "../../clothes/costumes";
import { type Age, isChild, isMale, isOld } from "../../figures/person";
import type { Random } from "../../renderer/random";
import { aged } from "../../words/ages";
import { withSex } from "../../words/identities";
import type { Word } from "../../words/readWish";
import { drawn } from "../../words/seen";
import { forMen } from "../wardrobe";
import { animalsIn, isAwaited } from "./creatures";
import { matesOf, tellerIn } from "./unnamed";

/** Someone in the picture, and the words that name them. */
export interface Named {
  age: Age;
  names: Word[];
  species?: Kind;
}

/** Whoever suits the clothes. */
export const anyone = (random: Random, costume?: CostumeName): Named[] => [
  { age: random.chance(0.65) || (costume && costume in forMen) ? "woman" : "man", names: [] },
];

/** "性别：男" tells of someone who may be called anything else. */
const sexIn = (words: readonly Word[]) =>
  words.find((_, index) => words[index - 1]?.text === "性别")?.draws.people;

/** Whoever is told of in one breath with somebody: "儿子女儿", "爸爸和戴帽子的妈妈", "老师和三个学生". */
export function togetherWith(one: Word, words: readonly Word[]): readonly Word[] {
  const people = words.filter(({ kind, part }) => kind === "person" && part === "subject");
  const first = people.indexOf(one);
  if (first < 0) return [one];
  const isNext = (word: Word, { at, text }: Word) =>
    word.isAlso ||
    (word.at - at - text.length < 10 &&
      !words.some((one) => isAct(one) && (one.by === word || (one.at > at && one.at < word.at))));
  const end = people.findIndex((word, at) => at > first && !isNext(word, people[at - 1]!));
  return people.slice(first, end < 0 ? undefined : end);
}
export const isAct = ({ kind }: Word) => kind === "act" || kind === "feat";

/** What tells whether somebody is a woman or a man: "老公", "姐姐", "小伙子". */
export const sexed =
  /[男女哥爷叔伯爸弟公娘妃后姐妹妇嫂婆奶妈姨姑婶舅儿夫兵]|太太|先生|小姐|美人|帅|小伙|老头|汉|和尚/;

/** Several of whom nothing tells that they are women or men: "四个同事", "一群孩子". */
const isMixed = ({ count, text, draws: { people, costume } }: Word) =>
  count > 1 &&
  people?.length === 1 &&
  !/hanfu|armour|fairy|sport/.test(costume ?? "") &&
  !sexed.test(text);
const mixed = ([age = "woman"]: readonly Age[]): Age[] => [age, withSex(age, isMale(age))];

/** "新娘坐着，化妆师给她涂口红" are two. */
const isHelping = (word: Word, words: readonly Word[]) =>
  words.some(({ by }) => by === word) &&
  words.some(({ part, text, at }) => part === "for" && /^[他她]$/.test(text) && at > word.at);

const isOfTrade = ({ costume, room }: Word["draws"]) => Boolean(costume || room);
/** Of a family, where the others aren't told of so. */
const isKin = ({ text }: Word, names: readonly Word[]) =>
  [text, ...names.map((one) => one.text)].some((name) => /[爸妈爷奶婆公姥父母]$/.test(name));

/** Whoever does something dressed for another trade is somebody else. */
const isOtherTrade = ({ costume, headwear }: Word["draws"], { part, draws }: Word) =>
  part === "subject" &&
  costume !== undefined &&
  draws.costume !== undefined &&
  (costume !== draws.costume || headwear !== draws.headwear);

const countIn = (words: readonly Word[]) =>
  words.reduce((sum, { count, draws: { people = [] } }) => sum + Math.max(count, people.length), 0);

/** Who is there, grown-ups first. "女生" and "主播" are the same one, a mother and her daughter are two. */
export function peopleIn(words: readonly Word[], random: Random): Named[] {
  const told = words.filter(
    (word) =>
      (word.kind === "person" || word.draws.people) &&
      word.part !== "of" &&
      !isAwaited(word, words),
  );
  // "一家人，爸爸妈妈和两个孩子" are four.
  const named = told.filter(
    ({ draws: { people = [] } }, index) =>
      people.length < 3 || countIn(told.slice(index + 1)) < people.length,
  );
  const [sex] = sexIn(words) ?? [];
  const years = drawn(words, "years");
  if (sex) return [{ age: aged(sex, years), names: named }];
  const found: Named[] = tellerIn(named, words);
  // The bride has her groom already.
  const isTold = named.some(({ kind, draws }) => kind === "person" && draws.people);
  for (const word of named)
    if (!(isTold && word.kind === "occasion") && !isNamedBefore(word, found, words))
      meet(word, found, words);
  const [first, ...others] = found;
  const isPet = animalsIn(words).length > 0;
  // A portrait shows someone, unless it is that of a cat.
  if (!first) return !isPet && named.some(({ draws }) => !draws.isView) ? anyone(random) : [];
  // Whoever gets something stands beside who gives it.
  const order = ({ age, names: [word] }: Named) =>
    word?.part === "for" ? 2 : Number(isChild(age));
  if (others.length > 0)
    return found.sort((one, other) => order(one) - order(other)).slice(0, MOST);
  const mates = isPet ? [] : matesOf(first, words);
  return mates.length > 0 ? [first, ...mates] : [{ ...first, age: aged(first.age, years) }];
}

/** "她" is whoever was named, and gets what is given to her; "两个人都戴头盔" tells of those who were named, too. */
function isNamedBefore(word: Word, found: readonly Named[], words: readonly Word[]): boolean {
  if (found.length === 0) return false;
  if (/^[他她]$/.test(word.text) && !word.isAlso) {
    const isMan = word.text === "他";
    const isGiver = ({ names }: Named) =>
      words.some(({ by, whom }) => by && whom === word && names.includes(by));
    const isSelf = ({ names }: Named) => names.some(({ text }) => text === "我");
    const others = found.filter((one) => !isGiver(one) && !isSelf(one));
    const same = others.find(({ age }) => isMale(age) === isMan) ?? others[0];
    same?.names.push(word);
    if (same || word.part !== "for") return true;
  }
  // "爸妈结婚三十年，他们俩牵着手" are two.
  const isAll = /^(?:[他她]们|大家|大伙)$/.test(word.text) && found.length > 1;
  if (isAll) for (const { names } of found) names.push(word);
  const isAnybody = Object.keys(word.draws).length === 0 && word.count <= found.length;
  return isAll || (isAnybody && !isAside(word, words));
}

/** "两个女儿，姐姐十五岁，妹妹八岁": each of them is one who is there already. */
function meetSibling(word: Word, found: readonly Named[]): boolean {
  if (word.count > 1 || !/^(?:[姐哥妹弟]{1,2}|[大小]的|老[大二三])$/.test(word.text)) return false;
  const isMan = /[哥弟]/.test(word.text);
  const own = found.find(
    ({ names: [first, ...others], age }) =>
      first &&
      others.length === 0 &&
      !isKin(first, []) &&
      (first.count > 1 || first.draws.people?.[1]) &&
      isMale(age) === isMan,
  );
  if (!own) return false;
  own.names.push(word);
  return true;
}

/** Those who were told of together: "双胞胎宝宝" are two babies, and "一家五口吃饭，爷爷举杯" tells of one of the five. */
function meetMembers(word: Word, found: readonly Named[]): boolean {
  const [age, other] = word.draws.people ?? [];
  if (!age || other || word.count > 1) return false;
  const twins = found.filter(({ names }) =>
    names.some(({ at, text, draws }) => at + text.length === word.at && draws.people?.[1]),
  );
  const isMeant = ({ age: own, names: [one, more] }: Named) =>
    !more &&
    (one?.draws.people?.length ?? 0) > 2 &&
    isChild(own) === isChild(age) &&
    isOld(own) === isOld(age);
  const own = found.filter((one) => one.age === age);
  const isOwnChild = /^.?(?:儿子|女儿|孙[子女]|[娃孩宝].?)$/.test(word.text);
  const isThere = !(isKin(word, []) || isOwnChild) || (own.length > 0 && !own.some(isMeant));
  const members = own.some(isMeant) ? own : found;
  const meant = twins.length > 1 ? twins : isThere ? [] : members.filter(isMeant).slice(0, 1);
  for (const one of meant) {
    one.age = age;
    one.names.push(word);
  }
  return meant.length > 0;
}

/** "旁边一个人看着" */
const isAside = (word: Word, words: readonly Word[]) =>
  words.some(
    ({ text, at }) => /^(?:旁边|身[旁边后]|对面)$/.test(text) && at < word.at && word.at - at < 6,
  );

/** "门口有人买早饭" tells of somebody new; "人" alone is anybody. */
const isSome = ({ text, draws }: Word) => text === "人" && draws.people !== undefined;

/** "爸爸是公交车司机" tells of one man. */
function meetCalling(word: Word, found: readonly Named[], words: readonly Word[]): boolean {
  const by = words.find(({ text, what }) => /^(?:是|当|成为)了?$/.test(text) && what === word)?.by;
  const own = word.count === 1 && by && found.find(({ names }) => names.includes(by));
  if (own) own.names.push(word);
  return Boolean(own);
}

/** Adds those of whom a word tells, unless they are there already. */
function meet(word: Word, found: Named[], words: readonly Word[]) {
  if (meetCalling(word, found, words)) return;
  if (meetSibling(word, found) || meetMembers(word, found)) return;
  // "闺蜜三人" are three of them.
  const last = found.at(-1);
  if (word.text === "人" && last?.names.some(({ at, text }) => word.at - at - text.length < 2)) {
    while (found.length < Math.min(MOST, word.count)) found.push({ ...last });
    return;
  }
  // "一群人" are women and men.
  const isAnybody =
    Object.keys(word.draws).length === 0 && (word.count > 1 || isAside(word, words));
  const told =
    word.draws.people ?? (isAnybody ? (["woman", "man"] as const).slice(-word.count) : []);
  // "我和闺蜜" are two.
  const isFriend =
    word.isAlso && word.count === 1 && found.length > 0 && /友|伴|闺蜜|姐妹|兄弟/.test(word.text);
  const people = isMixed(word) ? mixed(told) : isFriend ? told.slice(0, 1) : told;
  const count = people.length && Math.min(MOST, Math.max(word.count, people.length));
  const group = Array.from({ length: count }, (_, index) => ({
    age: people[index % people.length] ?? ("man" as const),
    names: [word],
  }));
  // Whom something is done for is somebody else.
  const isOther =
    word.part === "for" || word.part === "object" || isAside(word, words) || isSome(word);
  // "递给老奶奶，老奶奶送他一把伞" tells of one.
  const isAgain = ({ names }: Named) =>
    word.text === "我"
      ? names.some(({ text }) => text === "我")
      : !word.isOne && !word.isAlso && word.text.length > 1 && names.at(-1)?.text === word.text;
  const isOne = people.length === 1 && !isOther && !isHelping(word, words);
  const known =
    found.find(isAgain) ??
    (isOne ? found.find((one) => isSame(one, word, people[0], words)) : undefined);
  if (known) {
    known.names.push(word);
    // "网红店里的两个女生" are two.
    const more = word.count - Math.max(1, found.filter(({ age }) => age === people[0]).length);
    found.push(...group.slice(0, Math.max(0, more)));
    return;
  }
  // "爸爸给全家做饭" tells of one father, "摄影师给一家三口拍照" of four people.
  const isOwn = word.text.includes("家") && found.some(({ names }) => isKin(word, names));
  const isNew = ({ age }: Named) =>
    people.length < 2 ||
    word.count > 1 ||
    (isOther && !isOwn) ||
    !found.some((other) => other.age === age || (isChild(other.age) && isChild(age)));
  found.push(...group.filter(isNew));
}

/** What tells only how old somebody is, and whether they are a woman or a man. */
const isAnyone = ({ text }: Word) =>
  /^(?:[他她人]|.{0,2}[男女](?:孩子?|人|子|[生士性童娃])?|.{0,2}(?:孩子?|姑娘|少[年女]|青年|小伙子?|[美老]人|美女|帅哥|先生|小姐|老者|主角|人物|模特))$/.test(
    text,
  );

/** Whether a word may tell of someone who was named before. */
function isSame({ age, names }: Named, word: Word, own: Age | undefined, words: readonly Word[]) {
  const { text, count, isAlso, draws } = word;
  const isDoing = (one: Word) => !one.draws.people?.[1] && words.some(({ by }) => by === one);
  const isBusy = (one: Word) => one.count === 1 && one.part === "subject" && !one.draws.people?.[1];
  if (age !== own && !(/^(?:孩子|小孩|宝宝)$/.test(text) && isChild(age))) return false;
  // "前面坐着一个女孩，后面坐着一个女孩" are two.
  if (word.isOne && names.some((one) => one.isOne && one.text === text)) return false;
  // "戴帽子的女孩和穿裙子的女孩" are two, and so are "情侣，男生和女生".
  const last = words.findLast(({ kind, at }) => kind === "person" && at < word.at);
  if (isAlso && last?.text === text && names.includes(last)) return false;
  if (isAlso && !names.some((one) => one.draws.people?.[1] || one.text === text)) return false;
  return !names.some(
    (one) =>
      // Nobody plays two instruments, or is three and seven years old.
      (draws.thing && one.draws.thing) ||
      (draws.years && one.draws.years && draws.years !== one.draws.years) ||
      // "护士给女孩打针，妈妈抱着她": she is no nurse.
      (isKin(word, names) && isOfTrade(one.draws) !== isOfTrade(draws)) ||
      // "姐姐弹琴，妈妈唱歌" and "师傅在刨木头，徒弟看着" are two.
      (one.text !== text && isDoing(word) && isDoing(one) && ![one, word].some(isAnyone)) ||
      // "老师讲课，学生举手" are two, and "老板在烤串，两个客人喝啤酒" three.
      isOtherTrade(one.draws, word) ||
      (count > 1 && isBusy(one)),
  );
}

/** Something is done for them, or given to them. */
export const isGetter = ({ names }: Named) => names.some(({ part }) => part === "for");

/** So many people have room beside each other. */
export const MOST = 6;
