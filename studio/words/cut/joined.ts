import type { Kind, Meaning } from "../meanings";
import { door, near, shop } from "../placeWords";
import { isAct } from "../roles";
import { isTail, meaningOf } from "../vocabulary";
import { calledBoth } from "./callings";
import { type Piece, unseen } from "./dictionary";
import { dyedBy } from "./flavours";
import { counted } from "./portions";

/** What two pieces that were cut apart are together; nothing where they were cut rightly. */
export type Joining = (before: Piece, piece: Piece, earlier?: Piece) => Piece[] | undefined;

const asOne = (before: Piece, { text }: Piece, meaning?: Meaning): Piece[] => [
  { ...before, text: before.text + text, ...(meaning && { meaning }) },
];

type Sort = (piece: Piece) => boolean;
const is =
  (...kinds: Kind[]): Sort =>
  ({ meaning }) =>
    meaning !== undefined && kinds.includes(meaning.kind);
const says =
  (words: RegExp): Sort =>
  ({ text }) =>
    words.test(text);
const draws =
  (things: RegExp): Sort =>
  ({ meaning }) =>
    things.test(meaning?.draws.thing ?? "");

/** Foods still tell what longer ones taste of: "草莓奶盖". */
const isStuff = is("animal", "plant", "thing");
const isLong =
  (kind: Kind): Sort =>
  (piece) =>
    is(kind)(piece) && piece.text.length > 1;
const isShop: Sort = ({ meaning, text }) =>
  meaning?.kind === "place" && shop.test(text.replace(/[里内中]$/, ""));

/** What is done, as a noun: "洗衣", "美容". */
const isTrade: Sort = (piece) => is("act")(piece) && /^(?:n|vn)/.test(piece.tag);

/** "圣彼得", "二七". */
const isOwnName: Sort = ({ tag, text, meaning }) =>
  /^[一二三四五六七八九十]{2,}$/.test(text) ||
  (!meaning && text.length > 1 && /^n[rsz]/.test(tag) && !unseen.has(text));
const isUnknownSport: Sort = ({ text, meaning }) => !meaning && /.[球泳操剑道拳跤冰艇]$/.test(text);

/** Nobody can draw it, nor whatever is told by it. */
const UNDRAWN = "兵马俑";

/** How two words begin and end that are one, and which of them, or what other word, tells what it is. */
const compounds: readonly (readonly [Sort, Sort, string])[] = [
  // "胖橘" and "猫" are one cat, and "羊肉粉" is a soup of noodles.
  [isLong("animal"), says(/^[猫狗犬兔鸟鱼]$/), "first"],
  [is("food"), says(/^粉$/), "面条"],
  // Whatever "油桐" is, it has flowers.
  [({ meaning, tag }) => !meaning && tag === "n", says(/^花$/), "野花"],
  [is("food"), says(/^[馆店铺]$/), "饭馆"],
  // "铁匠铺" and "裁缝店" are where they work.
  [is("person"), says(/^[铺店]$/), "作坊"],
  // Whoever is on a train sees its seats.
  [draws(/^(?:train|plane|toy [🚂🚌])$/u), says(/^[里内上中窗]/), "车厢"],
  // In a "宠物美容店" nobody has to be a pet.
  [is("animal", "food", "plant"), isShop, "last"],
  // "花生地" is where they grow.
  [is("food"), says(/^[地田]$/), "菜地"],
  // Dictionaries take "地" for the sign of a manner.
  [says(/^地$/), says(/^[上下里]$/), "地上"],
  // Nobody has to wash in a "洗衣店".
  [isTrade, isShop, "last"],
  // "广州塔" and "索菲亚教堂" are like no other.
  [({ tag }) => tag === "ns", says(/^塔$/), UNDRAWN],
  [isOwnName, says(/^(?:大?教堂|[塔寺庙桥楼])$/), UNDRAWN],
  // Whoever plays what nobody can draw isn't just anybody in a shirt.
  [isUnknownSport, says(/^(?:运动员|选手|[球队]员|球手|教练)$/), UNDRAWN],
  // Who receives guests is a "接待员", and who milks cows a "挤奶工".
  [is("act"), says(/^[员工]$/), "last"],
  // Whoever makes a dress has cloth and thread.
  [says(/^(?:做|缝|缝制|裁)$/), is("clothing"), "做衣服"],
];

const compound: Joining = (before, piece) => {
  const [, , as] = compounds.find(([first, last]) => first(before) && last(piece)) ?? [];
  if (!as) return undefined;
  const text = before.text + piece.text;
  const meaning = { first: before, last: piece }[as]?.meaning ?? meaningOf(as);
  return [{ ...before, text, tag: "n", meaning }];
};

const named =
  /^(?:[湖江河山岛洲路街村镇县]|公园|广场|[中小大]学|大道|小区)(?:[边畔旁上下里口]|门[口前])?$/;

/** At "云龙湖" there is no dragon, and at "熊猫广场" no panda. */
const ofName: Joining = (before, piece, earlier) => {
  const isThere = /[在到从去往来回]$/.test(earlier?.text ?? "");
  // "小狗湖边散步" tells of a dog.
  if (!named.test(piece.text) || !(isThere || piece.text.length === 1)) return undefined;
  return is("animal", "thing", "food", "person", "clothing", "hour")(before)
    ? asOne({ ...before, tag: "ns" }, piece, piece.meaning)
    : undefined;
};

/** Who keeps a "鱼摊" has fish, and "萨克斯" and "手" are whoever plays it. */
const keeper: Joining = (before, piece) => {
  const { thing } = before.meaning?.draws ?? {};
  const isPlayer = piece.text === "手" && before.meaning?.kind === "thing";
  const isKeeper = /^[摊店馆]./.test(piece.text) && piece.meaning?.kind === "person";
  if (!thing || !(isPlayer || isKeeper)) return undefined;
  const own = isPlayer ? { people: ["man"] as const } : piece.meaning?.draws;
  return asOne(before, piece, { kind: "person", draws: { thing, ...own } });
};

/** "花店门口" is cut into "花" and "店门口", and "学校门口" into "学" and "校门口". */
const doorway: Joining = (before, piece) => {
  const name = (before.text + piece.text).replace(door, "");
  if (!/^(?:[店校馆]?门[口前外]|外面?)$/.test(piece.text) || name.length < 2) return undefined;
  if (/[在到从往向过出进来去]$/.test(before.text)) return undefined;
  if (/[小中大]学$|学校$|幼儿园$/.test(name)) return asOne(before, piece, meaningOf("校门口"));
  if (shop.test(name)) return asOne(before, piece, meaningOf("店门口"));
  // Whole towns have no door; of a house there one sees it from near.
  if (/oldTown|courtyard/.test(String(before.meaning?.draws.land)))
    return asOne(before, piece, meaningOf("门口"));
  return before.meaning?.kind === "place" ? asOne(before, piece) : undefined;
};

/** Dictionaries know "白裙" and "兔子灯", but neither "白裙子" nor "兔子灯笼". */
const longer: Joining = (before, piece) => {
  if (!before.meaning || piece.meaning || piece.text.length > 1 || near.test(piece.text))
    return undefined;
  // "客人们" are guests.
  if (piece.text === "们") return asOne(before, piece);
  const whole = meaningOf(before.text.slice(-1) + piece.text);
  if (!whole || whole.kind === "act") return undefined;
  const start = before.text.slice(0, -1);
  const colour = meaningOf(start);
  if (colour?.kind !== "colour") return asOne(before, piece, whole);
  const end = { ...before, text: before.text.slice(-1), at: before.at + start.length };
  return [{ ...before, text: start, meaning: colour }, ...asOne(end, piece, whole)];
};

/** There is no bee in "防蜂帽", and no worm in "捕虫网", whatever they are. */
const unknown: Joining = (before, piece) => {
  const isPart = /^(?:n|vn?$)/.test(before.tag) && (!before.meaning || isStuff(before));
  return isPart && !piece.meaning && /^(?:n|zg)$/.test(piece.tag) && isTail(piece.text)
    ? [{ text: before.text + piece.text, at: before.at, tag: "n" }]
    : undefined;
};

/** "打着游戏" is "打游戏", but "背着包" tells what is carried, and "扎着辫子" how hair is worn. */
const doing: Joining = (before, piece) => {
  const [, verb, sign] = /^(.+)([着完])$/.exec(before.text) ?? [];
  const deed = verb && !is("hair")(piece) ? meaningOf(verb + piece.text) : undefined;
  // After "洗完澡" nobody is in the tub.
  const isOver = sign === "完";
  if (deed?.kind === "act")
    return asOne(before, piece, isOver ? { kind: "act", draws: { isPlain: true } } : deed);
  if (isOver) return undefined;
  return piece.text === "包" && verb
    ? [before, { ...piece, tag: "n", meaning: meaningOf("包包") }]
    : undefined;
};

/** "教学生" is cut into "教学" and "生". */
const taught: Joining = (before, piece) => {
  if (piece.text.length > 1 || piece.meaning || before.meaning) return undefined;
  const [first = "", ...rest] = before.text;
  const text = rest.join("") + piece.text;
  const [act, whom] = [first, text].map((one) => meaningOf(one));
  if (act?.kind !== "act" || whom?.kind !== "person") return undefined;
  return [
    { ...before, text: first, tag: "v", meaning: act },
    { text, at: before.at + 1, tag: "n", meaning: whom },
  ];
};

const calling: Joining = (before, piece) => {
  const meaning = calledBoth(before, piece);
  return meaning && asOne(before, piece, meaning);
};

const joinings: readonly Joining[] = [
  ofName,
  calling,
  compound,
  longer,
  unknown,
  doing,
  counted,
  dyedBy,
  keeper,
  taught,
  doorway,
];

/** "在画一幅画" and "教学生画花" tell what someone does, "画一只猫" and "给妈妈画花" what is asked for. */
function isPainted(pieces: readonly Piece[], piece: Piece): boolean {
  const [before, who, act] = [-3, -2, -1].map((at) => pieces.at(at));
  if (act?.text !== "画") return false;
  const isPainter = (one?: Piece) => one !== undefined && is("person")(one);
  const isOrder = /^[给帮替为请]/.test(before?.text ?? "");
  const isDone = (isPainter(who) && !isOrder) || (who?.text === "在" && isPainter(before));
  const isCounted = /^[一两几]/.test(piece.text);
  return isDone
    ? isCounted || is("plant", "animal", "thing")(piece)
    : isCounted && who?.text === "在";
}

/** Puts others in place of the last ones. To copy the list for each piece would make long texts slow. */
function instead(pieces: Piece[], count: number, ...others: Piece[]): Piece[] {
  pieces.splice(pieces.length - count, count, ...others);
  return pieces;
}

function join(pieces: Piece[], piece: Piece): Piece[] {
  const before = pieces.at(-1);
  if (!before) return [piece];
  // "笑了笑" is a smile.
  if (isAct(piece) && /^[了一]$/.test(before.text) && pieces.at(-2)?.text === piece.text)
    return instead(pieces, 1);
  // "浇浇水" is cut into "浇" and "浇水".
  if (isAct(piece) && piece.text.length > 1 && before.text === piece.text.charAt(0))
    return instead(pieces, 1, piece);
  if (isPainted(pieces, piece))
    return instead(pieces, 1, { ...before, tag: "v", meaning: meaningOf("画画") }, piece);
  for (const joining of joinings) {
    const joined = joining(before, piece, pieces.at(-2));
    if (!joined) continue;
    instead(pieces, 1, ...joined);
    // "防" belongs to the hat, too.
    const [first, whole] = pieces.slice(-2);
    const isFirst = joining === unknown && first?.tag === "v" && !first.meaning;
    return isFirst
      ? instead(pieces, 2, { ...first, tag: "n", text: first.text + whole!.text })
      : pieces;
  }
  return instead(pieces, 0, piece);
}

/** The words of a text, each of them whole. */
export const joined = (pieces: readonly Piece[]) => pieces.reduce<Piece[]>(join, []);
