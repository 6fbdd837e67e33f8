import type { Piece } from "./cut/dictionary";
import type { Draws } from "./meanings";
import { near } from "./placeWords";
import { countsOf, numberOf } from "./readClause/counts";
import { describe } from "./readClause/describe";
import { likenedIn } from "./readClause/likeness";
import { partOf, roof } from "./readClause/partOf";
import { asMeant } from "./readClause/senses";
import { hungAt, spotOf } from "./readClause/spotOf";
import { asKnown } from "./readClause/usualDeeds";
import { isAct, isAlive, isGoods, isNear, isNoun, pronoun, toldBefore, using } from "./roles";
import { bodies, type Deed, HERD, isSubject, type Word } from "./telling";

const denials = /^(?:不要|不肯|不想|不愿意?|不敢|没有|没|无|不|别|去掉|避免|不带|不含)$/;
/** How people ask for something, which nobody does in the picture. */
const asking =
  /^(?:帮|帮忙|请|我要|想|想要|需要|要|来|画|绘制|生成|设计|制作|做|是|有|让|变成|换成)$/;
const staying = /^[坐站蹲趴躺卧睡停跪靠].*着$/;

/** What a clause has told so far. */
export interface Reading {
  clause: readonly Piece[];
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

/** Adds what a clause tells to the words and the deeds of its wish. */
export function readClause(pieces: readonly Piece[], words: Word[], deeds: Deed[]) {
  const clause = pieces.map(asMeant);
  const [first, earlier] = [words.length, words.findLast(isSubject)];
  // "水墨虾，三只" tells late how many there are.
  const [number] = clause;
  if (earlier && clause.length === 1 && /^[二两三四五六七八九十].$/.test(number!.text))
    earlier.count = numberOf(number!.text);
  const reading: Reading = { clause, words, first, deeds: [], earlier, signed: 0 };
  let isDenied = false;
  for (const [index, { text }] of clause.entries()) {
    if (denials.test(text)) isDenied = true;
    if (text === "的") isDenied = false;
    readPiece(reading, index, isDenied);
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

function readPiece(reading: Reading, index: number, isDenied: boolean) {
  const { clause, words, deeds } = reading;
  const piece = clause[index]!;
  const { text, at } = piece;
  if (/^[把将被]$/.test(text)) Object.assign(reading, { sign: text, signed: deeds.length });
  const put = hungAt(clause, index, reading.own);
  const { count } = countsOf(clause, index);
  if (put) words.push({ text, at, kind: "thing", count, isDenied, part: "subject", ...put });
  if (put || isSilent(clause, index, reading.own)) return;
  const word = { ...wordAt(clause, index), isDenied };
  words.push(word);
  if (isAct(piece)) tellDeed(reading, word, index);
  else tellNoun(reading, word, index);
  likenedIn(reading, word, index);
  // "墙上" does nothing, and of "小狗和女孩" she does what only people do.
  const { own, doer } = reading;
  if (isSubject(word) && !isNear(piece) && word !== doer)
    reading.own = own?.kind === "animal" && word.isAlso ? word : (own ?? word);
}

/** Whether a piece tells nothing by itself. */
function isSilent(clause: readonly Piece[], index: number, own?: Word): boolean {
  const piece = clause[index]!;
  const { text, meaning } = piece;
  const [last, next] = [clause[index - 1], clause[index + 1]];
  const after = next?.text ?? "";
  // "客厅里挂着三幅画" asks for them as well.
  const isThere =
    isGoods(meaning) && clause.some((one, at) => at < index && one.text.endsWith("着"));
  return (
    (asking.test(text) && !own && after !== "了" && !isThere) ||
    // "给我家小狗画个头像" asks for it too.
    (/^[画做拍]$/.test(text) && /^[一个张幅]/.test(after) && clause[0]?.text === "给") ||
    // "我们家的猫" tells whose it is.
    (text === "家" && after === "的" && last?.tag === "r") ||
    // "细雨蒙蒙" tells how it rains.
    (!meaning && /^(.)\1$/.test(text) && last !== undefined && isNoun(last)) ||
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

function wordAt(clause: readonly Piece[], index: number): Omit<Word, "isDenied"> {
  const piece = clause[index]!;
  const { text, at, meaning } = piece;
  const next = clause[index + 1]?.text ?? "";
  return {
    text,
    at,
    kind: meaning?.kind ?? (isAct(piece) ? "act" : undefined),
    draws: drawsOf(clause, index),
    ...countsOf(clause, index),
    spot: isNoun(piece) ? spotOf(clause, index) : undefined,
    part: isNoun(piece) ? partOf(clause, index) : "of",
    isBeside: /^[前后旁外下边]/.test(next) || undefined,
    // Of "机械师和他的猫" the cat is the other one.
    isAlso: (isJoined(clause, index) && !(pronoun.test(text) && next === "的")) || undefined,
  };
}

/** What is strewn on food is seen alone only in a dish of its own, and what a room has anyway where it is counted. */
function drawsOf(clause: readonly Piece[], index: number): Draws {
  const { kind, draws = {} } = clause[index]?.meaning ?? {};
  const { thing, isPlain } = draws;
  const { count, isOne } = countsOf(clause, index);
  if (kind !== "food" && thing && isPlain) return isOne || count > 1 ? { thing } : { isPlain };
  if (kind !== "food" || !thing) return draws;
  if (clause.slice(0, index).some(({ text }) => /^[撒淋浇][着上了]?$/.test(text)))
    return { isPlain: true };
  const isServed = /[碟盘碗盅]$/.test(clause[index - 1]?.text ?? "");
  // "一碟醋" is no bottle.
  if (thing === "bottle" && isServed) return { thing: "dip #3a1a10" };
  return isPlain ? (isServed ? { thing } : { isPlain }) : draws;
}

/** "女孩和戴帽子的男孩" are two, but of "妈妈和女儿的猫" the cat is hers. */
function isJoined(clause: readonly Piece[], index: number): boolean {
  const sign = clause.findLastIndex(({ text }, at) => at < index && /^[和与跟、]$/.test(text));
  const between = clause.slice(sign + 1, index);
  const isOfSomeone = between.some(({ text, meaning }) => isAlive(meaning) || pronoun.test(text));
  return sign >= 0 && (between.length === 0 || (between.at(-1)?.text === "的" && !isOfSomeone));
}

/** Takes up who does it, what it is done to, and for whom. */
function tellDeed(reading: Reading, act: Word, index: number) {
  const { clause, words, deeds, earlier, own, deed, doer, whom, taken } = reading;
  const { text } = act;
  // "奶奶、爸爸和妈妈围着桌子" are told of one by one.
  const isAlone = !words.some(({ isAlso }) => isAlso);
  if (own && isAlone && isCrowded(text, clause) && !own.draws.people?.[1])
    own.count = Math.max(own.count, HERD - 1);
  // "雨停了" tells of none.
  const last = words.at(-2);
  if (text.startsWith("停") && last?.kind === "weather") last.isDenied = true;
  // "看蚂蚁搬家" tells what the ants do, and "教儿子骑车" what he does.
  const isSeen =
    deed?.what === last && /^(?:看|听|望|等|盯|教|辅导)着?$/.test(deed?.act.text ?? "");
  const usual = isSeen ? last : (own ?? (isElsewhere(reading, index) ? undefined : earlier));
  // "橘猫被女孩抱着" tells what she does, and "包粽子给孙女吃" what the child does.
  const isPassive = doer !== undefined || reading.sign === "被";
  const isTheirs = whom !== undefined && whom === deed?.whom && using.test(text);
  reading.deed = {
    act,
    who: isPassive ? doer : isTheirs ? whom : usual,
    what: isPassive ? (own ?? earlier) : taken,
    whom: isTheirs ? undefined : whom,
  };
  deeds.push(reading.deed);
  if (isPassive) Object.assign(reading, { doer: undefined, sign: undefined });
}

/** Nobody queues alone, or stands around someone. */
const isCrowded = (act: string, clause: readonly Piece[]) =>
  /^(?:排(?:着|起)?(?:长)?队|围[着住坐在成]|簇拥着?)$/.test(act) &&
  !clause.some(({ meaning }) => meaning?.kind === "clothing");

/** Whether a clause tells of a place first. "手里拿着" tells of whoever was named before. */
function isElsewhere({ clause, words, first }: Reading, index: number): boolean {
  // "从铁桥上开过去"
  if (clause[0]?.tag === "p" && clause.slice(0, index).filter(isNear).length < 2) return false;
  const isInHand = [1, 2].some((back) => /[手怀嘴]/.test(clause[index - back]?.text ?? ""));
  const isPlace = ({ part, text }: Word) => part === "where" || near.test(text);
  return !isInHand && (isNear(clause[index - 1]) || words.slice(first).some(isPlace));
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
  else if (word.part === "where" && deed && isToldBy(deed, clause, index)) deed.who = word;
}

/** "站在挂满橙子的树上" tells of the tree. */
function isToldBy({ act }: Deed, clause: readonly Piece[], index: number): boolean {
  const sign = clause.findLastIndex(({ text }, at) => at < index && text.endsWith("在"));
  return act.at > (clause[sign]?.at ?? act.at) && toldBefore(clause, index) !== undefined;
}

/** "妈妈" of "把妈妈做的蛋糕端上桌". */
function isMaker(clause: readonly Piece[], index: number): boolean {
  const act = clause.findIndex((piece, at) => at > index && isAct(piece));
  return clause[act + 1]?.text === "的";
}

/** "递给没带伞的同学" and "包粽子给孙女吃", but "蹲下来给儿子擦眼泪" tells of what comes then. */
function tellGetter(reading: Reading, whom: Word, index: number) {
  const { clause, deeds, deed } = reading;
  reading.whom = whom;
  const given = deeds.findLast(({ act }) => act.text.endsWith("给"));
  const isOver = !clause.slice(index + 1).some((one) => isAct(one) && !using.test(one.text));
  if (given ?? isOver) Object.assign(given ?? deed ?? {}, { whom });
  // "递给躺在床上的爷爷" tells of him too.
  if (!deed || deed === given || !isAct(toldBefore(clause, index))) return;
  deed.who = whom;
}

/** "抱着猫的女孩" tells of the girl, "妈妈做的菜" of the dish, "桌上放着一杯咖啡" of the coffee. */
function tellObject(reading: Reading, word: Word, index: number, deed: Deed) {
  const { clause, deeds, own } = reading;
  // "推着轮椅上的老人" tells where he is.
  const before = toldBefore(clause, index);
  const told = isNear(before) ? undefined : before;
  const isMade = own && isAct(told) && deed === deeds[0];
  if (isMade || (!told && bodies.has(word.kind))) deed.what ??= word;
  if (isMade) {
    own.part = "of";
    reading.own = undefined;
  } else if (told && word.kind !== "body") {
    deed.who = word;
    // "抱着睡着的孩子" tells whom she has in her arms.
    const outer = deeds.slice(0, -1).findLast(({ who }) => who && who === own);
    if (outer) outer.what ??= word;
  } else if (deed.who || clause[index + 1]?.text === "的") word.part = "object";
  // "穿校服的男生把信递给她": of him more is told.
  if (told && !isMade) reading.deed = undefined;
}
