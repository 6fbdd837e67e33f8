import { isNameShaped, namesIn, type Piece } from "../../studio/studio";
import { type Book, type Entry, wordsOf } from "./book";
import type { Dice } from "./dice";
import {
  clauseIn,
  clausesIn,
  isDeed,
  matterIn,
  peopleIn,
  placeOf,
  thingsIn,
  type Wish,
} from "./wish";

/** An entry of a book that a wish speaks of. */
export interface Match {
  entry: Entry;
  /** Where the wish says the words of its headings. */
  at: number[];
  /** The word that it says of each group; empty where that is only known around it. */
  words: string[];
  /** How much of the wish its best heading speaks of: several things before one thing in several words. */
  weight: number;
  /** How many words a heading lists for one thing: "收银员、收款员" means a cashier before "店员、导购、收银员…". */
  breadth: number;
}

/** Such words ask, or say who speaks, and name nothing. */
const isOpen = (word: string) => /^(?:怎.*|如何.*|为什么|[我你他她]们?)$/.test(word);

/**
 * The last signs of what each clause is about: who does something in it, or what it names last. A mere step of a plot
 * is about what happens.
 */
function headsIn(wish: Wish): Set<number> {
  const endOf = ({ at, text }: Piece) => at + text.length - 1;
  const someone = new Set(peopleIn(wish).map(endOf));
  const isSomeone = (piece: Piece) => someone.has(endOf(piece));
  const isDone = ({ tag, text }: Piece) => /^v/.test(tag) && text !== "是";
  const heads = clausesIn(wish).flatMap((clause) => {
    // "给婴儿买的鞋" is about shoes.
    const rest = clause.slice(clause.map(({ text }) => text).lastIndexOf("的") + 1);
    const deed = rest.findIndex((piece, at) => isDone(piece) && rest.slice(0, at).some(isSomeone));
    const actor = wish.around && rest.slice(0, Math.max(0, deed)).findLast(isSomeone);
    // "衣柜发霉怎么办" is about mould.
    const named = clause.filter(({ text }) => !isOpen(text));
    return (actor ? [actor] : named.slice(-1)).map(endOf);
  });
  return new Set(heads);
}

/** Words of a heading that stand for all of a kind. */
export const kinds: Record<string, string | undefined> = {
  "〈吃的〉": "food",
  "〈东西〉": "thing",
  "〈衣服〉": "clothing",
  "〈花草〉": "plant",
  "〈动物〉": "animal",
  "〈人〉": "person",
  "〈地方〉": "place",
};
/** "39.9元", "两百块", "一斤22", and "4000-6000" alone. */
const sums =
  /\d[\d.]*(?:[万千百]?[块元折]|万|[kK](?=[-到以起，。]|$))|[一二两三四五六七八九十百千万]+(?:块(?=钱|[，。]|$)|元(?!户))|[一二三四五六七八九]折|(?<=[租资薪金款价费])\d{3,}|一[斤份个盒瓶碗箱天位人次件双支杯晚]\d+|(?<=^|[，。])\d{3,}(?:[-到]\d+)?(?=$|[，。])|(?<=[借欠还][^，。\d]{0,6})(?:\d{3,}|[\d一二两三四五六七八九十]+[百千万][\d零一二两三四五六七八九十百千万]*)/;

/** "明年6月底", "下个月15号", "周六上午九点", "3月12日". */
const days =
  /(?:[今明后]年|\d{4}年|[本这下]个?月)?[\d一二三四五六七八九十]{1,3}(?:月(?:[\d一二三四五六七八九十]{1,3}[日号]|[初底])?|[日号])|[今明后][天晚]|[今明后]年|[本这下]个?月底?|[本这下]?个?(?:周|星期|礼拜)[一二三四五六日天末]/;
/** "糯米" of "她小名叫糯米". */
function givenNameIn({ text, pieces }: Wish): string | undefined {
  const at = pieces.findIndex(
    (piece, index) =>
      /^名?叫[做作]?$/.test(piece.text) &&
      /^[nrx]/.test(pieces[index - 1]?.tag ?? "x") &&
      !/^[vrmu]/.test(pieces[index + 1]?.tag ?? "v"),
  );
  const name = at < 0 ? "" : text.slice(pieces[at + 1]?.at).replace(/[，。！？\s].*/s, "");
  return /^.{2,8}$/.test(name) ? name : undefined;
}

/** "李强" of "租给李强"; in "写给高三同学" nobody is named. */
const addressee =
  /(?:[租借卖送写]给|[向跟和与找])(\p{Script=Han}{2,3}?)(?=[，。]|$|[借租买签写说欠\d一两三五几])/u;
/** "陈浩" of "表弟陈浩". */
function nameIn(wish: Wish): string | undefined {
  const [, someone = ""] = addressee.exec(wish.text) ?? [];
  // "向赵敏借了五千" isn't about a 赵敏借.
  const name = namesIn(wish.text)[0]?.replace(/(?<=..)[借欠还]$/, "");
  return givenNameIn(wish) ?? name ?? (isNameShaped(someone) ? someone : undefined);
}

/** What stands for a kind that is known by its form: "〈钱〉". */
const forms: Record<string, ((wish: Wish) => string | undefined) | undefined> = {
  "〈钱〉": ({ text }) => sums.exec(text)?.[0],
  "〈日子〉": ({ text }) => days.exec(text)?.[0],
  "〈名字〉": nameIn,
};

const isSomeone = ({ meaning }: Piece) => /^(?:person|animal)$/.test(meaning?.kind ?? "");

/** "养了五年的猫，昨晚死了", but not "我累死了". */
function hasDied({ pieces, text }: Wish): boolean {
  const earlier = pieces.filter(({ at, tag }) => at < text.indexOf("死了") && !/^[tdx]/.test(tag));
  return earlier.slice(-1).some(isSomeone);
}

/** What a wish says for a word of a heading. */
function saidFor(word: string, wish: Wish): string[] {
  if (word === "去世" && hasDied(wish)) return ["死了"];
  if (forms[word]) return [forms[word](wish) ?? []].flat();
  const kind = kinds[word];
  const named = kind
    ? wish.pieces.filter(({ meaning }) => meaning?.kind === kind)
    : [{ text: word }];
  return named.flatMap(({ text }) => (placeOf(text, wish) === undefined ? [] : text));
}

/** Whether "没了" is said of a person or an animal: "养了十二年的猫，昨天没了", but not "妈妈包的饺子，卖光就没了". */
function isSomeoneGone(wish: Wish): boolean {
  const end = wish.text.lastIndexOf("没了");
  const pieces = wish.pieces.filter(({ at, tag }) => at < end && tag !== "t");
  // "孩子一天就吃没了"
  if (pieces.slice(-1).some(isDeed)) return false;
  const clause = clausesIn({ ...wish, pieces }).findLast(
    (pieces) => matterIn({ ...wish, pieces }).length > 0,
  );
  const subject = clause?.slice(clause.map(({ text }) => text).lastIndexOf("的") + 1) ?? [];
  return subject.some(isSomeone);
}

/** Beside these "没了" tells of a death. */
const deaths = ["去世", "离开了", "不在了"];

function match(entry: Entry, wish: Wish, heads: ReadonlySet<number>): Match | undefined {
  // A single sign is a part of too many words: of “说得少”, for one.
  const around = clauseIn(wish, wish.around);
  const isKnown = (word: string) => word.length > 1 && placeOf(word, around) !== undefined;
  if (entry.not.some((word) => isKnown(word) || saidFor(word, wish).length > 0)) return undefined;
  const at: number[] = [];
  const words: string[] = [];
  // How many of them say less: "〈吃的〉" only names a kind, and "我" or "为什么" nothing that the wish is about.
  let faint = 0;
  for (const group of entry.about) {
    const named = group.filter((word) => !kinds[word]).flatMap((word) => saidFor(word, wish));
    const all = named.length > 0 ? named : group.flatMap((word) => saidFor(word, wish));
    const isMeant = () => !deaths.some((word) => group.includes(word)) || isSomeoneGone(wish);
    const said = all.filter((word) => word !== "没了" || isMeant());
    if (said.length === 0 && !group.some(isKnown)) return undefined;
    for (const word of said)
      for (let sign = 0; sign < word.length; sign += 1)
        at.push((placeOf(word, wish) ?? wish.text.indexOf(word)) + sign);
    const [longest = ""] = said.sort((one, other) => other.length - one.length);
    if (said.length > named.length || isOpen(longest)) faint += 1;
    words.push(longest);
  }
  // "秋天的操场" is about a playground, "小猫来店里蹭饭" about a cat, and "兰州拉面，牛肉给得多" about noodles.
  const isHead = at.some((sign) => heads.has(sign));
  const isFirst = at.some((sign) => !/[，。；！？、\n]/.test(wish.text.slice(0, sign)));
  const weight =
    3 * new Set(words.filter(Boolean)).size -
    faint +
    (isHead ? 0.5 : 0) +
    (isFirst ? 0.4 : 0) +
    new Set(at).size / 10 +
    entry.about.length / 100;
  const breadth = entry.about.length === 1 ? entry.about.flat().length : 0;
  return { entry, at, words, weight, breadth };
}

/** What a wish speaks of; a text with several headings speaks of all their words. */
function matchesIn(entries: readonly Entry[], wish: Wish): Match[] {
  const heads = headsIn(wish);
  const texts = new Map<number, Match>();
  for (const one of entries.flatMap((entry) => match(entry, wish, heads) ?? [])) {
    const other = texts.get(one.entry.position) ?? one;
    const best = one.weight > other.weight ? one : other;
    texts.set(one.entry.position, { ...best, at: [...new Set([...other.at, ...one.at])] });
  }
  return [...texts.values()];
}

/** The same is asked again for each length that a text is tried in. */
const matches = new WeakMap<Wish, Map<readonly Entry[], Match[]>>();

/** What a part of a book has for a wish. What speaks of most of it comes first, then chance decides. */
export function matchesFor(book: Book, part: string, wish: Wish, dice: Dice): Match[] {
  const entries = book.get(part) ?? [];
  const known = matches.get(wish) ?? new Map<readonly Entry[], Match[]>();
  const found = known.get(entries) ?? matchesIn(entries, wish);
  matches.set(wish, known.set(entries, found));
  const light = wordsOf(book, "轻词");
  const things = thingsIn(wish).flatMap(({ text }) => (light.includes(text) ? [] : text));
  /** Of equals that is better which itself names what the wish does. */
  const echo = ({ text }: Entry) => things.filter((thing) => text.includes(thing)).length / 1000;
  return dice
    .shuffled(found)
    .map((each) => ({ ...each, echo: echo(each.entry) }))
    .sort(
      (one, other) =>
        other.weight - one.weight || one.breadth - other.breadth || other.echo - one.echo,
    );
}

/** The same, but of several headings that fit equally the first in the book is tried first. */
export const formsFor = (book: Book, part: string, wish: Wish, dice: Dice) =>
  matchesFor(book, part, wish, dice).sort(
    (one, other) => other.weight - one.weight || one.entry.heading - other.entry.heading,
  );

/** Words of other trades than the one that a wish says most of: whoever tiles a kitchen is no cook. */
export function passingIn(book: Book, wish: Wish): string[] {
  const isSaid = (word: string) => placeOf(word, wish) !== undefined;
  const trades = (book.get("同行") ?? []).map(({ text }) => text.split("、").filter(isSaid));
  const most = Math.max(...trades.map(({ length }) => length));
  return trades.filter(({ length }) => length < most).flat();
}
