import { cut, type Names, near, numberOf, type Piece, shop } from "./cut";
import { grown } from "./identities";
import type { Draws, Kind, Meaning } from "./meanings";
import { withPeople } from "./names";
import type { Part } from "./partReader";
import { purposesIn } from "./purposes";
import {
  asKnown,
  asking,
  asMeant,
  describes,
  isAct,
  isAlive,
  isGetter,
  isMaker,
  receiving,
  using,
} from "./roles";
import { isListed, meaningOf } from "./vocabulary";
import { unwritten } from "./written";

/** A word of a wish that tells something. */
export interface Word {
  /** As it stands in the wish, and where. */ text: string;
  at: number;
  /** Nouns that the studio has never heard of have none. */
  kind?: Kind;
  /** What the studio draws for it; nobody can draw a word without anything. */
  draws: Draws;
  /** How many of them there are: 2 for "两只猫". */
  count: number;
  /** A basket is full of them: "一筐苹果". */
  isHeap?: true;
  /** Not more than "一个". */
  isOne?: true;
  /** It is not to be seen: "不要人物", "没有云". */
  isDenied: boolean;
  /**
   * The part that it has in its clause: whom or what it tells of, what is done to, where that is, what is
   * only likened to it or gets it, or what describes the word after it.
   */
  part: "subject" | "object" | "where" | "like" | "for" | "of";
  /** What a colour or another word of the same clause describes. */
  of?: Word;
  /** Something else is there, and not on or in it. */
  isBeside?: true;
  /** What it is on, in or under: "墙上", "车筐里". */
  spot?: string;
  /** Named beside others: "医生和护士". */
  isAlso?: true;
  /** Who does it, what it is done to, and for whom, where this is an act. */
  by?: Word;
  what?: Word;
  whom?: Word;
}

/** Who does what, and for whom or to whom: "女孩抱着猫", "妈妈把糖递给女儿", "给女儿扎辫子". */
export interface Deed {
  who?: Word;
  act: Word;
  what?: Word;
  whom?: Word;
}

/** What a wish tells, word by word. */
export interface Telling {
  text: string;
  words: Word[];
  /** The noun that the wish is about; "秋天" if it names nothing but an hour, a season or a place. */
  head?: Word;
  deeds: Deed[];
}

/** What can stand before the eyes by itself. */
const bodies = new Set<Kind | undefined>(["person", "animal", "plant", "food", "thing", undefined]);
/** Nouns that a noun before them describes; of "小狗特写" the dog is what one sees. */
const named = new Set<Kind | undefined>([...bodies, "place", "clothing", "hair", "body"]);

const isNoun = ({ meaning, tag, text }: Piece) =>
  meaning
    ? !/act|feat|feeling/.test(meaning.kind)
    : /^[nl]/.test(tag) || (tag === "i" && text.length < 4);
const roof = /^[屋房瓦楼][顶脊檐]$/;
/** Whether a noun is what the one before it only describes. A bear in a word that nobody knows stays a bear. */
const isHeadOf = (piece: Piece | undefined, { meaning }: Piece) =>
  piece !== undefined &&
  isNoun(piece) &&
  !roof.test(piece.text) &&
  // Of "老奶奶的肖像" one sees her.
  !piece.meaning?.draws.shot &&
  named.has(piece.meaning?.kind) &&
  (piece.meaning !== undefined || !/person|animal/.test(meaning?.kind ?? ""));

const ends = /^[，。；！？：,;!?:\s]+$/;
const denials = /^(?:不要|没有|没|无|不|别|去掉|避免|不带|不含)$/;
/** What is called after something fair: a name tells nothing of what is there. */
const estate = /^(?:小区|社区|花园|家园|公寓|大厦|广场|幼儿园|[小中大]学|公司|超市|物业)/;
const toward = /(?<!骑)在$|^(?:从|到|向|往|于|沿|沿着|朝|来到|走进|进|穿过|位于)$/;
const likeness = /^(?:像|如|似|如同|仿佛|宛如|好像|好似|犹如|好比)$/;
const alike = /^(?:般|一般|一样|似的|般的|风格|风|式|感|味|形|状)$/;

const elder = /爸|妈(?!的)|父亲|母亲|爷爷|奶奶|外[公婆]|姥[姥爷]|老师/;

/** Beside their parents and teachers girls and boys are children. */
export const isAmongElders = (text: string) => elder.test(text) && !grown.test(text);

/** Reads a wish in Chinese. `names` tells of people whom no dictionary knows: they have a story, and no purpose. */
export function readWish(text: string, names?: Names): Telling {
  const whole = names ? readAll(text, names) : withoutAge(readAll(text));
  const parts = names ? [] : purposesIn(unwritten(text));
  const isInside = (word: Word) => parts.some((part) => isWithin(part, word));
  const others = whole.words.filter((word) => !isInside(word));
  const seen = others.filter(isShowable);
  // "我女儿五岁，在公园里" is about her, but a logo with "一只手" isn't about its shop.
  const isHand = ({ kind, at }: Word) =>
    kind === "body" && /(?:^|[，。；\s])[一两几][只双个颗张]$/.test(text.slice(0, at));
  if (seen.length === 0 && !others.some(isHand)) return whole;
  const vain = parts.filter((part) => {
    const named = whole.words.filter((word) => isWithin(part, word));
    // "外婆在喂鸡" happens before one's eyes.
    const isSeen = named.some(
      ({ by, at, text: act }) => by && (text[at - 1] === "在" || act.endsWith("着")),
    );
    // "我要照着画到黑板上" is still to come.
    const isPlan = /^我们?(?:要|想|会|准备|打算)/.test(part.text);
    return (
      named.some(isNamed) && (isPlan || !isSeen) && isAside(part, seen) && !isGoingOn(named, others)
    );
  });
  return vain.length > 0 ? readAll(vain.reduce(withoutPart, whole.text)) : whole;
}

/** How old someone is whom nothing else is told of, and in which animal's year they were born. */
const aged = /[，。；][他她][^，。；]{1,5}岁[半多了]*(?=$|[，。；])/g,
  born = /[，。；][^，。；]{1,5}属[鼠牛虎兔龙蛇马羊猴鸡狗猪]的?(?=$|[，。；])/g;

/** "给儿子画一辆车，他五岁" and "一头牛，奶奶属牛" tell nobody who is on that picture. */
function withoutAge(telling: Telling): Telling {
  const { text, words } = telling;
  const isAnyone = words.some(
    ({ part, kind, text: name }) => kind === "person" && part !== "for" && !pronoun.test(name),
  );
  const blank = (clause: string) => " ".repeat(clause.length);
  const years = text.replace(born, blank);
  const left = isAnyone ? years : years.replace(aged, blank);
  if (left === text) return telling;
  const rest = readAll(left);
  return rest.words.some(isShowable) ? rest : telling;
}

type Place = Pick<Part<string>, "at" | "text">;
const isWithin = ({ at, text }: Place, word: Word) => word.at >= at && word.at < at + text.length;

const isNamed = ({ kind = "thing" }: Word) =>
  /^(?:person|animal|plant|food|thing|clothing|place|occasion)$/.test(kind);
const isShowable = (word: Word) => word.part === "subject" && !word.isDenied && isNamed(word);

/** Whether a part stands before or after all that is to be seen. */
const isAside = ({ at }: Place, seen: readonly Word[]) =>
  seen.every((word) => word.at > at || word.kind === "place") || seen.every((word) => word.at < at);

/** Whether somebody is told of elsewhere, too: "我儿子六岁，在草地上踢球", "画我女儿，她在笑", "来了一位医生，她叫李青". */
function isGoingOn(named: readonly Word[], others: readonly Word[]): boolean {
  const isAnyone = others.some(({ kind, text }) => kind === "person" && !pronoun.test(text));
  const isMeant = ({ text }: Word) => pronoun.test(text.replace("们", ""));
  return (
    others.some((word) => word.by && named.includes(word.by)) ||
    (isAnyone ? isMeant(named[0]!) : others.some(isMeant))
  );
}

/** Blanks in place of a part, but for what it tells of the manner: "头像", "壁纸", "绘本", "新年". */
function withoutPart(whole: string, { at, text }: Place): string {
  const left = cut(text).map(({ text: word, meaning }) =>
    meaning && isManner(meaning) ? word : " ".repeat(word.length),
  );
  return whole.slice(0, at) + left.join("") + whole.slice(at + text.length);
}

const isManner = ({ kind, draws }: Meaning) =>
  /^(?:view|style)$/.test(kind) ||
  draws.isView ||
  (kind === "occasion" && !draws.people && !draws.thing);

function readAll(text: string, names?: Names): Telling {
  const pieces = cut(unwritten(text), names);
  const clauses = divide(names ? pieces : withPeople(pieces));
  const all: Word[] = [];
  const deeds: Deed[] = [];
  for (const clause of clauses) readClause(clause, all, deeds);
  const start = orderIn(text, all);
  // "给女儿画一张贺卡" doesn't ask for her, but for a portrait she is needed.
  const isPortrait =
    /[像照]/.test(text.slice(0, start)) &&
    !all.some(({ at, kind }) => at >= start && /person|animal/.test(kind ?? ""));
  const heading = headingIn(text, all);
  const isThing = ({ kind, part }: Word) =>
    part === "subject" && /^(?:animal|plant|food|thing)$/.test(kind ?? "");
  // "给儿子画个消防车"
  const isOrder = (behind: string) =>
    purpose.test(behind) || (ordered.test(behind) && all.some(isThing));
  const isTold = ({ at, kind, part }: Word) =>
    !(part === "for" && kind === "person" && isOrder(text.slice(at))) &&
    !(at < heading && kind === "act") &&
    (at >= start || !(ordering.has(kind) || (part === "for" && !isPortrait)));
  const words = all.filter(isTold);
  settle(text, words, deeds);
  return { text, words, head: headOf(words), deeds: deeds.filter(({ act }) => isTold(act)) };
}

/** Lets words mean what they do beside each other. */
function settle(text: string, words: readonly Word[], deeds: readonly Deed[]) {
  const isOld = words.some(({ draws }) => /hanfu|fairy/.test(draws.costume ?? ""));
  const isPlay = words.some(({ draws }) => /^(?:run|kick|skip|salute)$/.test(draws.pose ?? ""));
  const isOver = words.some(({ kind, isDenied }) => kind === "weather" && isDenied);
  const isSoup = words.some(({ draws }) => draws.thing === "noodles");
  const isBlooming = words.some(
    (act) => /^(?:[开种]满|开着|盛开|绽放)/.test(act.text) && act.what?.draws.thing === "bouquet",
  );
  for (const word of words) {
    const { thing, room } = word.draws;
    // "雨停了，孩子们踩水"
    if (isOver && word.kind === "act")
      word.draws = { ...word.draws, weather: undefined, mood: undefined };
    // In old times nobody had a piano, or drank from glasses.
    if (isOld && word.text === "弹琴") word.draws = { thing: "zither", pose: "pluck" };
    if (isOld && thing === "toy 🍷") word.draws = { ...word.draws, thing: "toy 🍶" };
    // "一个扎辫子" tells how hair is worn, and "给女儿扎辫子" what is done.
    const isFor = words.some(({ part }) => part === "for");
    if (word.kind === "act" && /^扎.*[辫尾]/.test(word.text) && !isFor)
      Object.assign(word, meaningOf(word.text.slice(1)));
    // "剪纸，一条鲤鱼" tells how it is made, and "奶奶在剪纸" what she does.
    const craft = `${word.text}画`;
    const isCraft = word.kind === "act" && word.text.length > 1 && isListed(craft);
    const isManner = text[word.at - 1] === "的" || (!word.by && !word.what);
    if (isCraft && isManner && meaningOf(craft)?.kind === "style")
      Object.assign(word, meaningOf(craft));
    // At school one runs and plays ball outside of the classroom.
    if (isPlay && room === "class" && !word.text.includes("室"))
      word.draws = { ...word.draws, room: undefined, setting: "meadow", land: ["school"] };
    // Beef that lies on noodles has no plate of its own.
    if (isSoup && word.spot === "上面" && thing?.startsWith("slices"))
      word.draws = { isPlain: true };
    // What blooms on a tree or around someone is in no bunch.
    if (thing === "bouquet" && /树的?$/.test(text.slice(0, word.at)))
      word.draws = { setting: "garden", land: ["cherry"] };
    else if (thing === "bouquet" && isBlooming)
      word.draws = { setting: "blossom", land: ["flowers"] };
  }
  const people = words.filter(({ kind }) => kind === "person");
  // Of "地铁里看书的人们" one sees some who do it.
  const isBusy = (word: Word) => deeds.some(({ who, act }) => who === word && act.draws.pose);
  if (people.every(({ draws }) => draws.isView))
    for (const word of people.filter(isBusy))
      Object.assign(word, { count: HERD, draws: { people: ["man", "woman"] } });
  if (isAmongElders(text))
    for (const word of words)
      if (/^[男女]孩子?$/.test(word.text))
        word.draws = { ...word.draws, people: [word.text.startsWith("男") ? "boy" : "girl"] };
  // The friends of a bear are animals.
  const isFriend = ({ text }: Word) => /^(?:好?朋友|小?伙伴)/.test(text);
  if (words.some((word) => word.kind === "animal" && isSubject(word)) && people.every(isFriend))
    for (const word of words.filter(isFriend)) Object.assign(word, meaningOf("小动物"));
  // "小鸭子找妈妈" tells of two ducks.
  for (const { act, who, what } of deeds)
    if (act.text.startsWith("找") && who?.kind === "animal" && /[爸妈]$/.test(what?.text ?? ""))
      Object.assign(what!, { kind: "animal", draws: who.draws, isAlso: true });
  // One with wings plays and is played with, but a dinosaur by itself is a real one.
  const [dinosaur, ...herd] = words.filter(({ text }) => text.endsWith("恐龙"));
  const isPlaying =
    words.some(({ kind }) => kind === "clothing") ||
    deeds.some(
      ({ act, who, what }) => what === dinosaur || (who === dinosaur && !act.draws.isPlain),
    );
  if (dinosaur?.count === 1 && herd.length === 0 && !isPlaying)
    dinosaur.draws = { thing: "beast 🦖" };
  // Whoever goes by train is seen in it.
  for (const { act, what } of deeds)
    if (/^[坐乘搭]/.test(act.text) && /[🚂🚆🚇🚄🚃🚋🚌]/u.test(what?.draws.thing ?? ""))
      Object.assign(what!, { kind: "place", part: "where", draws: meaningOf("车厢")?.draws });
  // Fish in the sea are seen below its surface, ships and swimmers on it.
  const isBelow = ({ spot = "", draws }: Word) => fish.test(draws.thing ?? "") && water.test(spot);
  if (words.some(isBelow) && words.every(({ kind }) => kind !== "person"))
    for (const word of words)
      if (word.kind === "place" && /[海水]/.test(word.text)) word.draws = { setting: "reef" };
}

/** What lives in water, and where that is told. */
export const fish = /beast [🐟🐠🐡🦈🐋🐬🐢🐙🪼🦑🦐]/u;
const water = /[海水][里中底]$/;

/** "给孩子做睡前故事封面" tells what the picture is for. */
const purpose =
  /^[^，。；！？：\n]*(?:封面|海报|插[图画]|配图|贺卡|绘本|壁纸|挂图|课件|传单|朋友圈|公众号)[^，。；！？：\n]{0,2}(?:$|[，。；！？\n])/;

/** Somebody gets a picture of something else. */
const ordered =
  /^[^，。；！？\n]{1,4}(?:画|来|做|弄|整|搞|设计)一?[个张幅只条台辆匹头](?![^，。]*[像照她他])/;

/** What an order tells of, and no picture shows. Whose portrait it is to be is seen. */
const ordering = new Set<Kind | undefined>(["place", "plant", "food", "thing", "act", undefined]);

/** How long the part of a wish is that only tells who orders it, or what for. */
function orderIn(text: string, words: readonly Word[]): number {
  // "公司团建：四个人站在山顶": a heading tells no place where another one follows.
  const heading = headingIn(text, words);
  if (heading && words.some(({ at, kind }) => at >= heading && kind === "place")) return heading;
  // "公司团建，四个人站在山顶" and "女装店，一位女生站在街边": whoever is elsewhere isn't in that shop.
  const [name = ""] = /^[^，。；：！？\s]+(?=，)/.exec(text) ?? [];
  const isElsewhere = ({ at, kind, draws: { setting = "room" } }: Word) =>
    kind === "place" &&
    setting !== "room" &&
    /^[^。！？\n]+，[^。！？\n]*在$/.test(text.slice(0, at));
  const isRoom = words.some(
    ({ at, kind, draws }) => at === 0 && kind === "place" && draws.setting === "room",
  );
  return (isRoom || shop.test(name)) && words.some(isElsewhere) ? name.length : 0;
}

/** How long the title of a wish is that names nobody: "高考加油！", "露营海报背景，". */
function headingIn(text: string, words: readonly Word[]): number {
  const [heading = ""] =
    /^[^，。；！？：:\n]{2,14}(?:[：:！]|(?<=[图画卡]|海报|封面|背景|头像|宣传)，)/.exec(text) ??
    [];
  const isAnyone = ({ at, kind }: Word) => at < heading.length && /person|animal/.test(kind ?? "");
  const isAfter = (word: Word) =>
    word.at >= heading.length && (isSubject(word) || word.kind === "place");
  return words.some(isAfter) && !words.some(isAnyone) ? heading.length : 0;
}

/** Nobody tells more in one breath, and to read on would take ever longer. */
const longest = 100;

function divide(pieces: Piece[]): Piece[][] {
  const clauses: Piece[][] = [[]];
  for (const piece of pieces) {
    const isEnd = ends.test(piece.text);
    if (isEnd || clauses.at(-1)!.length === longest) clauses.push([]);
    if (!isEnd) clauses.at(-1)!.push(piece);
  }
  return clauses;
}

/** What a clause has told so far. */
interface Reading {
  clause: Piece[];
  /** All words of the wish, and where those of the clause begin. */
  words: Word[];
  first: number;
  deeds: Deed[];
  deed?: Deed;
  /** Whom or what the wish was about before, and what the clause itself is about. */
  earlier?: Word;
  own?: Word;
  /** "把" or "被", until its noun comes, and how many deeds were told before it. */
  sign?: string;
  signed: number;
  /** What is taken, who does it, and for whom. */
  taken?: Word;
  doer?: Word;
  whom?: Word;
}

function readClause(pieces: Piece[], words: Word[], deeds: Deed[]) {
  const clause = pieces.map(asMeant);
  const [first, earlier] = [words.length, words.findLast(isSubject)];
  const reading: Reading = { clause, words, first, deeds: [], earlier, signed: 0 };
  let isDenied = false;
  for (const [index, piece] of clause.entries()) {
    const { text, at } = piece;
    if (denials.test(text)) isDenied = true;
    if (text === "的") isDenied = false;
    if (/^[把将被]$/.test(text))
      Object.assign(reading, { sign: text, signed: reading.deeds.length });
    const put = hungAt(clause, index, reading.own);
    if (put) words.push({ text, at, kind: "thing", count: 1, isDenied, part: "subject", ...put });
    if (put || isSilent(clause, index, reading.own)) continue;
    const word = { ...wordAt(clause, index), isDenied };
    words.push(word);
    if (isAct(piece)) tellDeed(reading, word, index);
    else tellNoun(reading, word, index);
    tellLikeness(reading, word, index);
    // "墙上" does nothing, and of "小狗和女孩" she does what only people do.
    const { own, doer } = reading;
    if (isSubject(word) && !isNear(piece) && word !== doer)
      reading.own = own?.kind === "animal" && word.isAlso ? word : (own ?? word);
  }
  // "旁边坐着一个姑娘": she does.
  const there = reading.deeds.flatMap(({ who, what }) => who ?? what ?? []).find(isAlive);
  for (const deed of reading.deeds) {
    asKnown(deed);
    if (!deed.who && there && staying.test(deed.act.text))
      Object.assign(deed, { who: there, what: undefined });
    const { who: by, what, whom } = deed;
    Object.assign(deed.act, { by, what, whom });
  }
  deeds.push(...reading.deeds);
  describe(words.slice(first), earlier);
}

/** Whether a piece tells nothing by itself. */
function isSilent(clause: Piece[], index: number, own?: Word): boolean {
  const piece = clause[index]!;
  const { text, meaning } = piece;
  const [last, next] = [clause[index - 1], clause[index + 1]];
  const after = next?.text ?? "";
  return (
    (asking.test(text) && !own) ||
    // "给我家小狗画个头像" asks for it too.
    (/^[画做拍]$/.test(text) && /^[一个张幅]/.test(after) && clause[0]?.text === "给") ||
    // It doesn't snow in "瑞雪小区".
    (meaning?.kind === "weather" && estate.test(after)) ||
    // The roof of a temple is no other place.
    (roof.test(text) && last?.meaning?.kind === "place") ||
    // "叼来" and "端到" are one act, and "做深蹲" tells no more than "深蹲".
    (/^[来去回走到]$/.test(text) && isAct(last)) ||
    (/^(?:做|进行)$/.test(text) && isAct(next)) ||
    // "二十五岁到三十岁" leads nowhere.
    (text === "到" && last?.meaning?.draws.years !== undefined) ||
    !(meaning || isAct(piece) || isNoun(piece))
  );
}

function wordAt(clause: Piece[], index: number): Omit<Word, "isDenied"> {
  const piece = clause[index]!;
  const { text, at, meaning } = piece;
  const next = clause[index + 1]?.text ?? "";
  return {
    text,
    at,
    kind: meaning?.kind ?? (isAct(piece) ? "act" : undefined),
    draws: drawsOf(clause, index),
    count: countBefore(clause, index),
    isHeap: isInBasket(clause, index) || undefined,
    isOne: isSingle(clause, index) || undefined,
    spot: isNoun(piece) ? spotOf(clause, index) : undefined,
    part: isNoun(piece) ? placeOf(clause, index) : "of",
    isBeside: /^[前后旁外下边]/.test(next) || undefined,
    // Of "机械师和他的猫" the cat is the other one.
    isAlso: (isJoined(clause, index) && !(pronoun.test(text) && next === "的")) || undefined,
  };
}

/** "女孩和戴帽子的男孩" are two, but of "妈妈和女儿的猫" the cat is hers. */
function isJoined(clause: Piece[], index: number): boolean {
  const sign = clause.findLastIndex(({ text }, at) => at < index && /^[和与跟、]$/.test(text));
  const between = clause.slice(sign + 1, index);
  const isTold = between.at(-1)?.text === "的" && !between.some(isAliveThere);
  return sign >= 0 && (between.length === 0 || isTold);
}
const isAliveThere = ({ text, meaning }: Piece) => isAlive(meaning) || pronoun.test(text);

/** Takes up who does it, what it is done to, and for whom. */
function tellDeed(reading: Reading, act: Word, index: number) {
  const { clause, words, first, deeds, earlier, own, deed, doer, whom } = reading;
  const { text } = act;
  // Nobody queues alone, or stands around someone.
  const isCrowd = /^(?:排(?:着|起)?(?:长)?队|围[着住坐在成]|簇拥着?)$/.test(text);
  const isWorn = clause.some(({ meaning }) => meaning?.kind === "clothing");
  if (own && isCrowd && !isWorn && !own.draws.people?.[1])
    own.count = Math.max(own.count, HERD - 1);
  // "雨停了" tells of none.
  const last = words.at(-2);
  if (text.startsWith("停") && last?.kind === "weather") last.isDenied = true;
  // "手里拿着" tells of whoever was named before.
  const isInHand = [1, 2].some((back) => /[手怀嘴]/.test(clause[index - back]?.text ?? ""));
  const isThere =
    !isInHand &&
    (isNear(clause[index - 1]) ||
      words.slice(first).some((word) => word.part === "where" || near.test(word.text)));
  // "看蚂蚁搬家" tells what the ants do, and "教儿子骑车" what he does.
  const isSeen =
    deed?.what === last && /^(?:看|听|望|等|盯|教|辅导)着?$/.test(deed?.act.text ?? "");
  const usual = isSeen ? last : (own ?? (isThere ? undefined : earlier));
  // "橘猫被女孩抱着" tells what she does, and "包粽子给孙女吃" what the child does.
  const isPassive = doer !== undefined || reading.sign === "被";
  const isTheirs = whom !== undefined && whom === deed?.whom && using.test(text);
  reading.deed = {
    act,
    who: isPassive ? doer : isTheirs ? whom : usual,
    what: isPassive ? (own ?? earlier) : reading.taken,
    whom: isTheirs ? undefined : whom,
  };
  deeds.push(reading.deed);
  if (isPassive) Object.assign(reading, { doer: undefined, sign: undefined });
}

/** Finds what a noun has to do with the deeds before it. */
function tellNoun(reading: Reading, word: Word, index: number) {
  const { clause, deeds, deed, sign } = reading;
  if (sign && word.part === "subject" && !isMaker(clause, index)) {
    reading.sign = undefined;
    if (sign === "被") reading.doer = word;
    else {
      reading.taken = word;
      word.part = "object";
      // "把刚煮好的汤圆端给爷爷" tells how they were made.
      for (const made of deeds.slice(reading.signed)) made.who = word;
    }
  } else if (word.part === "for" && isAlive(word)) tellGetter(reading, word, index);
  else if (word.part === "subject" && deed) tellObject(reading, word, index, deed);
}

/** "递给没带伞的同学" and "包粽子给孙女吃", but "蹲下来给儿子擦眼泪" tells of what comes then. */
function tellGetter(reading: Reading, whom: Word, index: number) {
  const { clause, deeds, deed, taken } = reading;
  reading.whom = whom;
  const given = deeds.findLast(({ act }) => act.text.endsWith("给"));
  const isOver = !clause.slice(index + 1).some((one) => isAct(one) && !using.test(one.text));
  if (given ?? isOver) Object.assign(given ?? deed ?? {}, { whom });
  // "递给躺在床上的爷爷" tells of him too.
  if (!deed || deed === given || !isAct(toldBefore(clause, index))) return;
  deed.who = whom;
  if (deed.what === taken) deed.what = undefined;
}

/** "抱着猫的女孩" tells of the girl, "妈妈做的菜" of the dish, "桌上放着一杯咖啡" of the coffee. */
function tellObject(reading: Reading, word: Word, index: number, deed: Deed) {
  const { clause, deeds, own } = reading;
  const told = toldBefore(clause, index);
  const isMade =
    own &&
    isAct(told) &&
    deed === deeds[0] &&
    // "妈妈把做好的菜端来" tells of her, and "一盆花和一本打开的书" of both.
    !clause.slice(0, index).some(({ text }) => /^[把将给对为和与]$/.test(text));
  if (isMade || (!told && bodies.has(word.kind))) deed.what ??= word;
  if (isMade) {
    own.part = "of";
    reading.own = undefined;
  } else if (told && word.kind !== "body") {
    deed.who = word;
    // "抱着睡着的孩子" tells whom she has in her arms.
    const outer = deeds.slice(0, -1).findLast(({ who }) => who && who === own);
    if (outer) outer.what ??= word;
  } else if (deed.who || isBefore(clause, index)) word.part = "object";
  // "穿校服的男生把信递给她": of him more is told.
  if (told && !isMade) reading.deed = undefined;
}

/** Finds what is only told of something else, and is not there itself. */
function tellLikeness({ clause, words, earlier, own, deed }: Reading, word: Word, index: number) {
  const isNamed = clause[index - 1]?.text === "是";
  // "拉花是小猫" tells of coffee.
  const isPicture = word.kind === "animal" && !own && earlier?.kind === "food";
  // "鼻子是胡萝卜" tells of a snowman, and "身后是大海" of a place.
  const isFeature =
    word.kind !== "colour" &&
    !isNear(clause[index - 2]) &&
    clause.some(({ meaning }) => meaning?.kind === "body");
  // What is poured, drawn or laid as a heart is none, if there is something else that is seen.
  const begun = clause.slice(0, index).map(({ text }) => text);
  const isDrawn =
    /[拉画勾挤撒拼摆围剪折][出成][一个只颗朵]*$/.test(begun.join("")) &&
    words.some((one) => one !== word && one.kind && one.kind !== "act");
  // "适合当礼物" tells what it is for.
  const isSame = /^[是当]$/.test(deed?.act.text ?? "");
  const isUse = isSame && word.kind === "thing" && isGoods(own ?? earlier);
  if ((isNamed && (isPicture || isFeature)) || isDrawn || isUse) word.part = "like";
  if (!isSame || word.kind !== "person") return;
  // "阿木是铁匠" tells of one man, "小老虎当医生" how it is dressed, and "兔子和小熊是好朋友" of nobody else.
  const told = deed?.act.text === "当" ? "of" : "like";
  word.part = own?.kind === "animal" ? told : "subject";
  // "老板是个女生" tells of her alone.
  if (own?.kind === "person" && /^(?:[男女][生孩]|姑娘|小伙)/.test(word.text)) own.part = "of";
}

/** "墙上贴着福字" and "墙上挂着一幅画": nobody is there who sticks or paints. */
function hungAt(
  clause: Piece[],
  index: number,
  own?: Word,
): Pick<Word, "draws" | "spot"> | undefined {
  const { text, meaning } = clause[index]!;
  const before = clause[index - 1];
  const thing = meaning?.kind === "act" ? meaning.draws.thing : undefined;
  if (thing && !own && /[着满]/.test(text) && isNear(before))
    return { draws: { thing }, spot: before?.text };
  const spot = /画$|全家福|照片?$|合影$/.test(text) ? spotOf(clause, index) : undefined;
  return spot?.includes("墙") ? { draws: { thing: "toy 🖼" }, spot } : undefined;
}

/** What is strewn on food is seen by itself only in a dish of its own. */
function drawsOf(clause: Piece[], index: number): Draws {
  const { kind, draws = {} } = clause[index]?.meaning ?? {};
  const { thing, isPlain } = draws;
  if (kind !== "food" || !thing) return draws;
  // What is sold by weight isn't cooked.
  if (thing === "meat" && clause.some(({ text }) => /斤$|^(?:新鲜|现杀)$/.test(text)))
    return { thing: "toy 🥩" };
  const isServed = /[碟盘碗盅]$/.test(clause[index - 1]?.text ?? "");
  // "一碟醋" is no bottle.
  if (thing === "bottle" && isServed) return { thing: "dip #3a1a10" };
  return isPlain ? (isServed ? { thing } : { isPlain }) : draws;
}

/** Tells of each word that describes another one which that is: mostly the next. "耳机，黑色" is a black one. */
function describe(told: Word[], earlier?: Word) {
  for (const [index, word] of told.entries()) {
    const isColour = word.kind === "colour";
    if (word.part !== "of" && !isColour) continue;
    const isHead = ({ kind, part }: Word) =>
      (isColour || part !== "of") && !/act|feat|feeling|colour/.test(kind ?? "");
    const next = told.slice(index + 1);
    const head =
      (isColour && garmentIn(next)) ||
      (next.find(isHead) ?? told.slice(0, index).findLast(isHead) ?? earlier);
    // Of "蓝色陶瓷茶具" the whole set is blue.
    const isStuff = head?.part === "of" && head.kind === "thing";
    const whole =
      isStuff && told.slice(index + 2).find(({ kind }) => /^(?:thing|food)$/.test(kind ?? ""));
    if (head) word.of = whole || head;
  }
}

/** The garment that a colour before these words is of: "白色商务西装", "黑色束脚运动裤". */
function garmentIn(words: readonly Word[]): Word | undefined {
  const end = words.findIndex(({ part, kind }) => part !== "of" || kind === "colour");
  return words[end]?.kind === "clothing" ? words[end] : undefined;
}

const isSubject = ({ part, kind, isDenied }: Word) =>
  part === "subject" && !isDenied && bodies.has(kind);

/** The last word of what is told of a noun before it: "猫" in "抱着猫的女孩". A colour tells nothing. */
function toldBefore(clause: Piece[], index: number): Piece | undefined {
  const sign = clause.findLastIndex((piece, at) => at < index && !describes(piece));
  // "烤好的饼干" was baked.
  const last = clause[/^[好完熟]$/.test(clause[sign - 1]?.text ?? "") ? sign - 2 : sign - 1];
  const isTold = last && !describes(last) && !pronoun.test(last.text);
  return clause[sign]?.text === "的" && isTold ? last : undefined;
}
const isBefore = (clause: Piece[], index: number) => clause[index + 1]?.text === "的";

/** What stands before a noun and all that describes it. */
const before = (clause: Piece[], index: number) =>
  clause.slice(0, index).findLast((piece) => !describes(piece));

/** "西瓜葡萄草莓" are three, "草莓蛋糕" is one. */
export const fruit = /[🥟🍒🍎🍑🍉🍓🍇🍌🍍🥭🍋🍊🥝🫐🍐🍈🥥]/u;

/** The part of a noun, as far as the words beside it tell. */
function placeOf(clause: Piece[], index: number): Word["part"] {
  const piece = clause[index]!;
  // Of "草莓奶油蛋糕" one sees the cake.
  const isFlavour = piece.meaning?.kind === "food" && clause[index + 1]?.text === "奶油";
  const next = clause[index + (isFlavour ? 2 : 1)];
  const last = before(clause, index)?.text ?? "";
  const isPlace = piece.meaning?.kind === "place";
  // Who is called "兔子老师" is a rabbit; of "新郎新娘" each is there.
  const isPerson = piece.meaning?.kind === "person";
  const isPlayer = (one?: Piece) => one?.meaning?.kind === "animal" && !one.text.includes("宠");
  if (isPerson && isPlayer(clause[index - 1])) return "of";
  // "青年女性" tells how old she is.
  if (/^(?:青年|年轻人|黑人|白人|外国人)$/.test(piece.text) && next?.meaning?.kind === "person")
    return "of";
  const isPlayed = next?.meaning?.kind === "person" && isPlayer(piece);
  const isFruit = (one?: Piece) => fruit.test(one?.meaning?.draws.thing ?? "");
  // "撑在小狗头上" tells of a dog that is there.
  const isOver =
    piece.meaning?.kind === "animal" &&
    next?.meaning?.kind === "body" &&
    near.test(clause[index + 2]?.text ?? next.text.slice(-1));
  // "牛奶面包和鸡蛋" are three.
  const isListed =
    /[🥛🥤🍺🍷]/u.test(piece.meaning?.draws.thing ?? "") &&
    next?.meaning?.kind === "food" &&
    /^[和与、]$/.test(clause[index + 2]?.text ?? "");
  // "豆浆油条包子" are three as well.
  const isFood = (at: number) => clause[at]?.meaning?.kind === "food";
  const isRow = [-1, 0].some((from) => [0, 1, 2].every((step) => isFood(index + from + step)));
  const isPair =
    isOver ||
    isRow ||
    isListed ||
    (isPerson && /person|body|hair/.test(next?.meaning?.kind ?? "")) ||
    (isFruit(piece) && isFruit(next));
  // "孙悟空大闹天宫" is about him, and no palace of his.
  const isThere = piece.meaning?.kind === "animal" && next?.meaning?.kind === "place";
  // At "公司年会" one sees the feast, and of "重庆小面" only the noodles.
  if (isPlace && next?.meaning?.kind === "occasion") return "where";
  if (isPlace && next?.meaning?.kind === "food" && piece.tag === "ns") return "of";
  if (isAlive(piece.meaning) && isGetter(clause, index)) return "for";
  if (isFull(clause, index)) return "where";
  if (isHeadOf(next, piece) && !isPair && !isPlayed && !isThere)
    return isPlace && next?.meaning?.kind !== "place" ? "where" : "of";
  if (next && (near.test(next.text) || (isPerson && beside.test(next.text)))) return "where";
  if (toward.test(last)) return "where";
  if (likeness.test(last) || (next && alike.test(next.text))) return "like";
  if (receiving.test(last)) return isPlace && next?.text === "的" ? "where" : "for";
  const owned = next?.text === "的" && nounAfter(clause, index + 2);
  // Of "她的眼泪" one sees her.
  const isSeen = isPerson && owned && owned.meaning?.kind === "body";
  // In "偷吃主人的拖鞋" nobody is to be seen, but in "抱着猫的女孩" there is a cat.
  const isOwner =
    isPerson && /^(?:thing|food|clothing)$/.test(owned ? (owned.meaning?.kind ?? "") : "");
  const isDone = !isOwner && clause.slice(0, index).some(isAct);
  if (owned && !isSeen && isHeadOf(owned, piece) && !isDone) return isPlace ? "where" : "of";
  return "subject";
}

/** Where something is from somebody: "女孩身后站着一只熊". */
const beside = /^(?:[身背]后|[身面眼跟]前|[身脚][边旁]|对面)$/;

const staying = /^[坐站蹲趴躺卧睡停跪靠].*着$/;

const isNear = (piece?: Piece) =>
  near.test(piece?.text ?? "") ||
  /.[上里下中边旁处]$|^(?:[身背]后|[身面眼跟]前|对面)$/.test(piece?.text ?? "");

/** What a noun is on, in or under: "墙上" of "墙上挂着一幅画" and of "墙上的画", "车筐里" of "猫坐在车筐里". */
function spotOf(clause: Piece[], index: number): string | undefined {
  // "墙上的画" hangs there, and "墙上贴着孩子们的画" too.
  const isThere = (piece: Piece, at: number) =>
    isAct(piece) || (piece.text === "的" && isNear(clause[at - 1]));
  // "还" and "正" stand between.
  const placeBefore = (at: number) =>
    clause.findLastIndex((piece, place) => place < at && !/^[还也都正]在?$/.test(piece.text));
  const told = clause.findLastIndex(
    (piece, at) => at < index && isThere(piece, at) && isNear(clause[placeBefore(at)]),
  );
  const above = placeBefore(told);
  const moved = clause.findIndex((piece, at) => at > index && /[在进到]$/.test(piece.text));
  // "妈妈把蛋糕放在桌上" tells where the cake is, and not where she is.
  const isOther = clause.slice(index, moved).some(({ text }) => /^[把将]$/.test(text));
  const put = isOther ? -1 : moved;
  const below = put < 0 ? -1 : clause.findIndex((piece, at) => at > put && isNear(piece));
  const end = isNear(clause[above]) ? above : below;
  const from = clause.findLastIndex((piece, at) => at < end && !isNoun(piece)) + 1;
  return end < 0
    ? undefined
    : clause
        .slice(from, end + 1)
        .map(({ text }) => text)
        .join("");
}

/** "新鲜的" between a basket and what is in it. */
const isTold = (piece: Piece) => piece.text === "的" || describes(piece);

/** Whether a vessel is told to be full of what is named next: "一篮子苹果". */
function isFull(clause: Piece[], index: number): boolean {
  const [number, vessel] = [clause[index - 1], clause[index]];
  const next = clause.slice(index + 1).find((piece) => !isTold(piece));
  return (
    /^[一两几]/.test(number?.text ?? "") &&
    /[🧺🏺🪣📦]/u.test(vessel?.meaning?.draws.thing ?? "") &&
    /^(?:food|plant)$/.test(next?.meaning?.kind ?? "")
  );
}

/** The noun that "手工小笼包" is about. */
function nounAfter(clause: Piece[], from: number): Piece | undefined {
  const first = clause.findIndex((piece, index) => index >= from && !describes(piece));
  const last = clause.findIndex(
    (piece, index) => index >= first && !isHeadOf(clause[index + 1], piece),
  );
  return first < 0 ? undefined : clause[last];
}

const pronoun = /^[他她它]$/;

const single = /^一?[个只颗块片粒根枚]$/;
const isSingle = (clause: Piece[], index: number) =>
  clause
    .slice(0, index)
    .some(({ text }, at) => single.test(text) && isCounted(clause, at + 1, index));

/** "一筐苹果", "一篮子橘子". */
const isInBasket = (clause: Piece[], index: number) =>
  clause[index]?.meaning?.kind === "food" &&
  /^toy/.test(clause[index]?.meaning?.draws.thing ?? "") &&
  clause
    .slice(0, index)
    .some(({ text }) => /^[一两几满]?[筐篮篓]$|^(?:篮子|竹篮|竹筐|箩筐|背篓)$/.test(text)) &&
  !clause.slice(0, index).some(({ text }) => near.test(text));

const isGoods = (word?: Word) => word?.kind === "food" || word?.kind === "thing";

/** So many are a herd, a queue or a group of friends. */
const HERD = 4;

function countBefore(clause: Piece[], index: number): number {
  const { text, meaning } = clause[index]!;
  const next = clause[index + 1]?.text;
  // "羊群", "驼队" and "同事们" are as many as "一群羊".
  if (/.[群们队]$/.test(text + (next === "们" ? next : ""))) return HERD;
  if (next === "一家" && meaning?.kind === "animal") return 3;
  // "一篮子苹果" are some.
  const vessel = clause.findLastIndex((piece, at) => at < index && !isTold(piece));
  // "八十大寿" is one.
  if (meaning?.kind === "occasion") return 1;
  if (isFull(clause, vessel)) return 3;
  const number = clause.slice(0, index).findLast(
    // Floors and numbers of houses count nothing that is seen there.
    ({ text, tag, meaning, at: place }, at) =>
      !meaning &&
      // "20岁" tells no number of people.
      clause[at + 1]?.at !== place &&
      tag.startsWith("m") &&
      !/[层号楼年月日点寸折元米度代]$/.test(text) &&
      isCounted(clause, at + 1, index),
  );
  if (/[群队排]|^(?:很多|许多|不少|好多|众多|无数)/.test(number?.text ?? "")) return HERD;
  // A basket full of them, or as many as one sees of it.
  const { thing = "" } = meaning?.draws ?? {};
  const heap = fruit.test(thing) ? /^(?:一堆|一?[篮筐袋箱盘碟盆])$/ : /^(?:一堆|一?[篮筐袋箱])$/;
  const isHeap = clause
    .slice(0, index)
    .some((piece) => heap.test(piece.text) || /^(?:堆[着满]?|摆满)$/.test(piece.text));
  // Of "一袋薯片" one plate is enough.
  if (number?.text.startsWith("几") || (isHeap && !thing.includes("#"))) return 3;
  return Math.max(1, numberOf(number?.text ?? ""));
}

/** Whether a number before `from` counts this noun: of "两个穿校服的女生" the girls are two, not what they wear. */
function isCounted(clause: Piece[], from: number, index: number): boolean {
  const between = clause.slice(from, index);
  if (between.every((piece) => piece.text === "的" || describes(piece))) return true;
  const first = between.find(({ tag }) => !tag.startsWith("q"));
  // "三杯不同口味的奶茶"
  if (first && describes(first) && between.at(-1)?.text === "的" && !between.some(isAct))
    return true;
  return isAct(first) && toldBefore(clause, index) !== undefined;
}

/** A wish is about whom or what it names first; about a place or an hour where there is nobody. */
function headOf(words: Word[]): Word | undefined {
  const seen = words.filter(({ isDenied }) => !isDenied);
  return (
    seen.find((word) => isSubject(word) && word.kind) ??
    seen.find(isSubject) ??
    seen.find(({ part, kind }) => part === "object" && bodies.has(kind)) ??
    seen.find(({ kind }) => kind === "place") ??
    seen.find(({ kind }) => kind && /occasion|weather|season|hour/.test(kind)) ??
    seen.find(({ part }) => part === "subject")
  );
}
