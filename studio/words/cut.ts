import { Jieba } from "@node-rs/jieba";
import { dict } from "@node-rs/jieba/dict";
import type { Meaning } from "./meanings";
import { endingOf, isListed, known, meaningOf } from "./vocabulary";

/** A piece of a text with its part of speech, as dictionaries call it: "n…" nouns, "v…" verbs. */
export interface Piece {
  text: string;
  at: number;
  tag: string;
  meaning?: Meaning;
}

let jieba: Jieba | undefined;
function dictionary(): Jieba {
  if (jieba) return jieba;
  jieba = Jieba.withDict(dict);
  // Rare enough to stay within longer words, and far more usual than their signs one by one.
  jieba.loadDict(Buffer.from(known.map((word) => `${word} 500`).join("\n")));
  return jieba;
}

/** People whom a text calls by names of their own. */
export type Names = ReadonlyMap<string, Meaning>;

const noun = /^(?:n|s|t|vn|b|zg|l|x)/;

/** Cuts a text into its words, each with what the studio knows of it. */
export function cut(text: string, names: Names = new Map()): Piece[] {
  const parts =
    names.size > 0 ? text.split(new RegExp(`(${[...names.keys()].join("|")})`)) : [text];
  const words = parts.flatMap((part) =>
    names.has(part) ? { word: part, tag: "nr" } : dictionary().tag(part, false),
  );
  let at = 0;
  const pieces = words.flatMap(({ word, tag }) => {
    const piece = { text: word, at, tag };
    at += word.length;
    const meaning = names.get(word);
    return meaning ? { ...piece, meaning } : withMeaning(piece);
  });
  return pieces.reduce(joinSex, []).reduce(joinCut, []).map(withYears).map(asSlice);
}

/** "七十岁" tells how old someone is. */
function withYears(piece: Piece, index: number, pieces: Piece[]): Piece {
  const { text: before, at, tag } = pieces[index - 1] ?? piece;
  // "20多岁" is cut in two.
  const [, whole = before] = /^((?![多来几]岁).+)岁$/.exec(piece.text) ?? [];
  const text = whole === before && !tag.startsWith("m") ? "" : whole;
  if (!piece.text.endsWith("岁") || text === "") return piece;
  return {
    ...piece,
    at: text === before ? at : piece.at,
    text: `${text}岁`,
    meaning: { kind: "body", draws: { years: numberOf(text) } },
  };
}

/** "一块草莓蛋糕" was cut from a whole one, "一盘青菜" is cooked, and "一杯茶" needs no pot. */
function asSlice(piece: Piece, index: number, pieces: Piece[]): Piece {
  const { thing } = piece.meaning?.draws ?? {};
  const number = pieces.findLast(({ tag }, at) => at < index && /^[mx]/.test(tag));
  const isSlice = thing === "toy 🎂" && /[块角]$/.test(number?.text ?? "");
  if (thing === "toy 🥬" && /[盘碟份]$/.test(number?.text ?? ""))
    return { ...piece, meaning: meaningOf("炒青菜") };
  if (thing === "tea" && /[杯盏]$/.test(number?.text ?? ""))
    return { ...piece, meaning: { kind: "food", draws: { thing: "toy 🍵" } } };
  return isSlice ? { ...piece, meaning: meaningOf("慕斯蛋糕") } : piece;
}

const digits = "零一二三四五六七八九";

/** The value of a number below a hundred, in figures or as it is said: "两", "二十五". */
export function numberOf(text: string): number {
  const [, tens, ones = ""] = /^(.?)十(.?)/.exec(text) ?? [];
  const value = (sign: string) => Math.max(0, digits.indexOf(sign));
  if (tens !== undefined) return 10 * (value(tens) || 1) + (ones ? value(ones) : 0);
  return Number.parseInt(text, 10) || (text.startsWith("两") ? 2 : value(text.charAt(0)));
}

const old = { woman: "grandmother", man: "grandfather" } as const;

/** The same people, but old. */
const aged = ({ draws }: Meaning): Meaning => {
  const [age = "man"] = draws.people ?? [];
  const people = [age === "woman" || age === "man" ? old[age] : age] as const;
  return { kind: "person", draws: { ...draws, people } };
};

/** What people are called beside what they are. */
const title =
  /^(?:伯伯|叔叔|阿姨|小姐姐|小哥哥|大姐|大妈|哥哥|姐姐|爷爷|奶奶|小姐|先生|女士|师傅|小哥|大哥|大叔|大爷|少女|少年|女孩|男孩|姑娘|女生|男生)$/;

/** Puts others in place of the last ones. To copy the list for each piece would make long texts slow. */
function instead(pieces: Piece[], count: number, ...others: Piece[]): Piece[] {
  pieces.splice(pieces.length - count, count, ...others);
  return pieces;
}

/** "男" and "医生" are one, who is a man; "老" and "渔民" one who is old; so are "农民" and "伯伯". */
function joinSex(pieces: Piece[], piece: Piece): Piece[] {
  const sex = pieces.at(-1);
  const isTitle = title.test(piece.text) && !title.test(sex?.text ?? "");
  if (sex?.meaning?.kind === "person" && isTitle && piece.meaning) {
    const [age = "man"] = piece.meaning.draws.people ?? [];
    // "双胞胎" and "女孩" are two.
    const [, other, third] = sex.meaning.draws.people ?? [];
    const people = third
      ? ([age, age, age] as const)
      : other
        ? ([age, age] as const)
        : ([age] as const);
    const draws = { ...sex.meaning.draws, people };
    const one = {
      ...sex,
      text: sex.text + piece.text,
      meaning: { kind: "person", draws },
    } as const;
    return instead(pieces, 1, one);
  }
  // A "少女剑客" is one as well.
  const isRole =
    title.test(sex?.text ?? "") && piece.text.length > 1 && piece.meaning?.draws.costume;
  const isOne =
    sex && (isRole || /^(?:[男女]性?|老)$/.test(sex.text)) && piece.meaning?.kind === "person";
  if (!isOne) return instead(pieces, 0, piece);
  const { people } = sex.meaning?.draws ?? {};
  const meaning: Meaning = people
    ? { kind: "person", draws: { ...piece.meaning?.draws, people } }
    : aged(piece.meaning!);
  return instead(pieces, 1, { ...sex, text: sex.text + piece.text, meaning });
}

/** What drinks are made of gives them its colour. */
// biome-ignore format: a short table
const flavours: Record<string, number> = { 草莓: 5, 水蜜桃: 5, 西瓜: 25, 番茄: 25, 猕猴桃: 130, 黄瓜: 130, 巧克力: 70, 芒果: 85, 杨梅: 25, 橙: 55, 火龙果: 5, 香蕉: 85, 柠檬: 85, 抹茶: 130, 葡萄: 300, 蓝莓: 300, 香芋: 300,
};

/** Whoever is there sees a house from the street. */
export const door = /(?:门[口前外]|外面?)$/;
const cooked = /^(?:清蒸|红烧|糖醋|水煮|椒盐|香辣|麻辣|白灼|油焖|干锅|铁板|爆炒|蒜蓉)$/;

/** What has a name over its door. */
export const shop = /(?:[店馆铺校院行司摊]|俱乐部|工作室|诊所|市场|集市|超市|商场|餐厅|酒吧)$/;

/** What two pieces that were cut apart are together; nothing where they were cut rightly. */
type Joining = (before: Piece, piece: Piece) => Piece[] | undefined;

const joinedAs = (before: Piece, { text }: Piece, meaning?: Meaning): Piece[] => [
  { ...before, text: before.text + text, ...(meaning && { meaning }) },
];

const joinings: readonly Joining[] = [
  // "穿针织毛衣" is cut as if somebody threaded a needle to knit.
  (before, piece) => {
    const [, verb, sign = ""] = /^([穿戴])(.)$/.exec(before.text) ?? [];
    const meaning = meaningOf(piece.text.slice(-2), true);
    if (!verb || before.meaning || meaning?.kind !== "clothing") return undefined;
    const wearing = { ...before, text: verb, tag: "v", meaning: meaningOf(verb) };
    const colour = { text: sign, at: before.at + 1, tag: "n", meaning: meaningOf(sign) };
    if (colour.meaning?.kind === "colour") return [wearing, colour, { ...piece, meaning }];
    return [wearing, { ...colour, text: `${sign}${piece.text}`, meaning }];
  },
  // "胖橘" and "猫" are one cat.
  (before, piece) =>
    before.meaning?.kind === "animal" &&
    before.text.length > 1 &&
    /^[猫狗犬兔鸟鱼]$/.test(piece.text)
      ? joinedAs(before, piece)
      : undefined,
  // Dictionaries know "白裙" and "兔子灯", but neither "白裙子" nor "兔子灯笼".
  (before, piece) => {
    const isEnd = piece.text.length === 1 && !piece.meaning && !near.test(piece.text);
    const whole = isEnd ? meaningOf(before.text.slice(-1) + piece.text) : undefined;
    if (!before.meaning || !whole || whole.kind === "act") return undefined;
    const start = { ...before, text: before.text.slice(0, -1) };
    const colour = meaningOf(start.text);
    if (colour?.kind !== "colour") return joinedAs(before, piece, whole);
    const end = { ...start, text: before.text.slice(-1), at: before.at + start.text.length };
    return [{ ...start, meaning: colour }, ...joinedAs(end, piece, whole)];
  },
  // In "看着手" nobody begins anything, but "冲进着火的楼" tells of fire, and "生气地走了" is told by "走".
  (before, piece) => {
    const [, sign, text = ""] = /^([着地])(.+?)了?$/.exec(piece.text) ?? [];
    const meaning = meaningOf(text);
    const isSeen = piece.meaning && !piece.meaning.draws.isPlain;
    const isHeld = sign === "着" && !isSeen && /^v/.test(before.tag) && !before.text.endsWith("着");
    const isDone = sign === "地" && piece.tag !== "n" && !piece.meaning && meaning?.kind === "act";
    if (!isHeld && !isDone) return undefined;
    const rest = { text, at: piece.at + 1, tag: isHeld ? "n" : "v", meaning };
    return [isHeld ? { ...before, text: `${before.text}着` } : before, rest];
  },
  // "打着游戏" is "打游戏", but "背着包" tells what is carried, and "扎着辫子" how hair is worn.
  (before, piece) => {
    const [, verb] = /^([^扎梳]+)着$/.exec(before.text) ?? [];
    const deed = verb ? meaningOf(verb + piece.text) : undefined;
    if (deed?.kind === "act") return joinedAs(before, piece, deed);
    const isBag = piece.text === "包" && (verb || /^[个只款]$/.test(before.text));
    return isBag ? [before, { ...piece, tag: "n", meaning: meaningOf("包包") }] : undefined;
  },
  // "一盒草莓" and "一盒新鲜的草莓" are a box with strawberries in it; what people hold is the strawberries.
  (before, piece) => {
    const [, number = "", box = ""] = /^([一两几])([盒箱筐篮])$/.exec(before.text) ?? [];
    const meaning = meaningOf(/[筐篮]/.test(box) ? "篮子" : "箱子");
    const isFruit = /food|feeling/.test(piece.meaning?.kind ?? "") && meaning;
    return box && isFruit && before.at === 0
      ? [{ ...before, text: number }, { text: box, at: before.at + 1, tag: "n", meaning }, piece]
      : undefined;
  },
  // "一盆兰花" grows in its pot, and not in a field.
  (before, piece) =>
    /^[一两几]盆$/.test(before.text) && piece.meaning?.kind === "plant"
      ? [before, { ...piece, meaning: meaningOf("盆栽") }]
      : undefined,
  // "一杯手冲咖啡" is made by nobody there.
  (before, piece) => {
    const isNoun = before.text === "的" || /^[一两三几].?[杯碗盘份束壶]$/.test(before.text);
    const whole = isNoun && piece.meaning?.kind === "act" && meaningOf(piece.text.slice(-2));
    return whole && whole.kind === "food"
      ? [before, { ...piece, tag: "n", meaning: whole }]
      : undefined;
  },
  // What drinks and cakes are made of gives them its colour.
  (before, piece) => {
    const tint = flavours[before.text];
    const isDrink =
      tint && /juice|cakeSlice|[🍦🧋🥤🍧🎂🧁]/u.test(piece.meaning?.draws.thing ?? "");
    return isDrink
      ? [{ ...before, meaning: { kind: "colour", draws: { tint } } }, piece]
      : undefined;
  },
  // Who keeps a "鱼摊" has fish, and "萨克斯" and "手" are whoever plays it.
  (before, piece) => {
    const { thing } = before.meaning?.draws ?? {};
    const isKeeper = /^[摊店馆]./.test(piece.text) && piece.meaning?.kind === "person";
    const isPlayer = piece.text === "手" && before.meaning?.kind === "thing";
    const draws = isPlayer ? { ...before.meaning?.draws, people: ["man"] as const } : undefined;
    if (isPlayer && draws) return joinedAs(before, piece, { kind: "person", draws });
    return isKeeper && before.meaning
      ? joinedAs(before, piece, { kind: "person", draws: { thing, ...piece.meaning?.draws } })
      : undefined;
  },
  // Whoever is on a train sees its seats.
  (before, piece) =>
    /^(?:train|plane|toy [🚂🚌])$/u.test(before.meaning?.draws.thing ?? "") &&
    /^[里内上中窗]/.test(piece.text)
      ? joinedAs(before, piece, meaningOf("车厢"))
      : undefined,
  // In a "宠物美容店" nobody has to be a pet.
  (before, piece) => {
    const isShop =
      piece.meaning?.kind === "place" && shop.test(piece.text.replace(/[里内中]$/, ""));
    return isShop && /^(?:animal|food)$/.test(before.meaning?.kind ?? "")
      ? joinedAs(before, piece, piece.meaning)
      : undefined;
  },
  // One eats at a "手擀面馆".
  (before, piece) =>
    before.meaning?.kind === "food" && /^[馆店铺]$/.test(piece.text)
      ? joinedAs(before, piece, meaningOf("饭馆"))
      : undefined,
  // Who receives guests is a "接待员", and who milks cows a "挤奶工".
  (before, piece) =>
    /^[员工]$/.test(piece.text) && before.meaning?.kind === "act"
      ? joinedAs({ ...before, tag: "n" }, piece, piece.meaning)
      : undefined,
  // "握着他的手写字" tells of a hand.
  (before, piece) => {
    const [, verb = ""] = /^手([写画弹洗].*)$/.exec(piece.text) ?? [];
    if (before.text !== "的" || !verb) return undefined;
    const hand = { text: "手", at: piece.at, tag: "n", meaning: meaningOf("手") };
    return [before, hand, { text: verb, at: piece.at + 1, tag: "v", meaning: meaningOf(verb) }];
  },
  // "邻居小孩" and "同事老公" are one, known by somebody else.
  (before, piece) =>
    /^(?:邻居|同事|朋友|同学|同桌|客户|房东|战友|工友|老板|老师|闺蜜)家?$/.test(before.text) &&
    /^(?:小孩子?|孩子|[儿孙]子|[孙]?女儿?|[妈爸爷奶]{2}|[姐哥弟妹]{2}|老[公婆]|[妻丈][子夫])$/.test(
      piece.text,
    )
      ? joinedAs(before, piece, piece.meaning)
      : undefined,
  // "姥姥和我" are two.
  (before, piece) =>
    /^[和跟与]$/.test(before.text) && piece.text === "我"
      ? [before, { ...piece, tag: "n", meaning: { kind: "person", draws: { people: ["woman"] } } }]
      : undefined,
  // A bunch of what grows in fields is in none.
  (before, piece) => {
    const { thing = "bouquet" as const, tint } = piece.meaning?.draws ?? {};
    const isBunch = /^[一两几][束把捧枝支朵]$/.test(before.text) && piece.meaning?.kind === "plant";
    return isBunch && piece.meaning?.draws.setting
      ? [before, { ...piece, meaning: { kind: "plant", draws: { thing, tint } } }]
      : undefined;
  },
  // "玩具消防车" and "小汽车玩具" are small cars, and no bears.
  (before, piece) => {
    const isToy = /^(?:玩具|模型|玩偶)$/.test(piece.text);
    const { meaning } = isToy ? before : piece;
    const isCar = /^(?:car|toy [🚌🚚🚒🚑🚓🚂🚜])$/u.test(meaning?.draws.thing ?? "");
    if (isCar && (isToy || before.text === "玩具"))
      return joinedAs(before, piece, meaningOf("玩具车"));
    return isToy && meaning?.draws.thing ? joinedAs(before, piece, meaning) : undefined;
  },
  // "羊肉粉" is a soup of noodles, and not pink.
  (before, piece) =>
    before.meaning?.kind === "food" && piece.text === "粉"
      ? joinedAs(before, piece, meaningOf("面条"))
      : undefined,
  // "清蒸鲈鱼" swims no more.
  (before, piece) =>
    cooked.test(before.text) && piece.meaning?.kind === "animal"
      ? joinedAs(before, piece, meaningOf(piece.text.endsWith("鱼") ? "红烧鱼" : "红烧肉"))
      : undefined,
  // "花店门口" is cut into "花" and "店门口", and "学校门口" into "学" and "校门口".
  (before, piece) => {
    const name = (before.text + piece.text).replace(door, "");
    if (!/^(?:[店校馆]?门[口前外]|外面?)$/.test(piece.text) || name.length < 2) return undefined;
    if (/[在到从往向过出进来去]$/.test(before.text)) return undefined;
    if (/[小中大]学$|学校$|幼儿园$/.test(name)) return joinedAs(before, piece, meaningOf("校门口"));
    if (shop.test(name))
      return joinedAs(before, piece, { kind: "place", draws: { setting: "shopfront" } });
    // Whole towns have no door; of a house there one sees it from near.
    if (before.meaning?.draws.land?.includes("oldTown"))
      return joinedAs(before, piece, meaningOf("门口"));
    return before.meaning?.kind === "place" ? joinedAs(before, piece) : undefined;
  },
  // "教学生" is cut into "教学" and "生".
  (before, piece) => {
    const isEnd = piece.text.length === 1 && !piece.meaning && !before.meaning;
    const [first = "", ...rest] = before.text;
    const [act, whom] = isEnd
      ? [first, rest.join("") + piece.text].map((one) => meaningOf(one))
      : [];
    if (act?.kind !== "act" || whom?.kind !== "person") return undefined;
    const [text, at] = [rest.join("") + piece.text, before.at + 1];
    return [
      { ...before, text: first, tag: "v", meaning: act },
      { text, at, tag: "n", meaning: whom },
    ];
  },
  // "绿皮火车" and "红壳手机" are green and red.
  (before, piece) => {
    const [, sign] = /^(.)[皮壳漆]$/.exec(before.text) ?? [];
    const colour = sign && !before.meaning ? meaningOf(`${sign}色`) : undefined;
    return colour?.kind === "colour" && piece.meaning?.kind === "thing"
      ? [{ ...before, meaning: colour }, piece]
      : undefined;
  },
  // "大白" and "狗" are a white dog.
  (before, piece) => {
    const [, sign] = /^[大小老](.)$/.exec(before.text) ?? [];
    const colour = sign && !before.meaning ? meaningOf(sign) : undefined;
    return colour?.kind === "colour" && piece.meaning?.kind === "animal"
      ? [{ ...before, meaning: colour }, piece]
      : undefined;
  },
  // "地面上" has nothing to do with noodles.
  (before, piece) =>
    before.text === "面" && /^[上前]$/.test(piece.text)
      ? [{ ...piece, at: before.at, text: `面${piece.text}` }]
      : undefined,
];

function joinCut(pieces: Piece[], piece: Piece): Piece[] {
  const [food, before] = [pieces.at(-2), pieces.at(-1)];
  if (!before) return [piece];
  const isDish = food?.meaning?.kind === "food" && piece.meaning?.kind === "food";
  if (isDish && /^[炒炖烧焖蒸煮拌]$/.test(before.text)) {
    const text = food.text + before.text + piece.text;
    return instead(pieces, 2, { ...piece, at: food.at, text, meaning: meaningOf("家常菜") });
  }
  // "在画一幅画" and "教学生画花" tell what someone does, "画一只猫" and "给妈妈画花" what is asked for.
  const isPainter =
    food?.meaning?.kind === "person" && !/^[给帮替为请]/.test(pieces.at(-3)?.text ?? "");
  const isPainted = isPainter
    ? /^(?:plant|animal|thing)$/.test(piece.meaning?.kind ?? "") || /^[一两几]/.test(piece.text)
    : food?.text === "在" && /^[一两几]/.test(piece.text);
  if (isPainted && before.text === "画")
    return [...pieces.slice(0, -1), { ...before, tag: "v", meaning: meaningOf("画画") }, piece];
  for (const join of joinings) {
    const joined = join(before, piece);
    if (joined) return instead(pieces, 1, ...joined);
  }
  return instead(pieces, 0, piece);
}

/** What the one in front tells beside the one behind: the colour of a dress, or what a game is played with. */
const tells = ({ kind }: Meaning, { kind: whole }: Meaning) =>
  /^(?:colour|person|act|feat)$/.test(kind) ||
  (kind === "place" && whole === "person") ||
  (kind === "thing" && whole === "act") ||
  (whole === "idea" && kind !== "feeling") ||
  whole === "view";

/** Of a "咖啡机" nothing is known but that it has to do with coffee. */
function beginningOf(word: string): Meaning | undefined {
  const begin = [3, 2].find((long) => long < word.length && meaningOf(word.slice(0, long)));
  const meaning = begin && meaningOf(word.slice(0, begin));
  return meaning && /animal|thing|food/.test(meaning.kind) ? meaning : undefined;
}

/** "跑过来" and "端给" are told by their first sign. */
const onward =
  /^(.+?)(?:过来|过去|起来|出来|进来|下来|上来|回来|出去|进去|上去|下去|回去|[给向到在进出上下起开过完好住走回成满掉])$/;

/** "红裙" and "女医生" tell two things each, but a bamboo chair is only a chair. */
function withMeaning(piece: Piece): Piece[] {
  const { text, at, tag } = piece;
  // "三碗" counts what is in them.
  if (/^[一二两三四五六七八九十几]+[碗盘锅杯盆]$/.test(text)) return [{ ...piece, tag: "m" }];
  // So long somebody has been at school.
  if (/^[初高][一二三]$/.test(text)) return [{ ...piece, tag: "t", meaning: meaningOf("班") }];
  const part = (from: number, to = text.length): Piece => {
    const word = text.slice(from, to);
    return { text: word, at: at + from, tag, meaning: meaningOf(word, from > 0) };
  };
  const [, fruit = ""] = /^(.+)汁$/.exec(text) ?? [];
  if (flavours[fruit]) return [part(0, fruit.length), part(fruit.length)];
  // A "红斗篷" is a red one.
  const garment = text.length > 2 && !isListed(text) ? meaningOf(text.slice(1)) : undefined;
  if (garment?.kind === "clothing" && meaningOf(text.charAt(0))?.kind === "colour")
    return [part(0, 1), part(1)];
  const meaning = meaningOf(text) ?? meaningOf(text.replace(/们$|时分$|(?<=.)着(?=.)/, ""));
  if (meaning) return [{ ...piece, meaning }];
  // "巷子口" is in the lane.
  const place = text.endsWith("口") ? meaningOf(text.slice(0, -1)) : undefined;
  if (place?.kind === "place") return [{ ...piece, meaning: place }];
  const [, first = ""] = onward.exec(text) ?? [];
  // "涌上来" is "涌上", where "涌" alone tells nothing.
  const stem = meaningOf(first) ?? (first && meaningOf(text.replace(/[来去]$/, "")));
  if (stem && /^(?:act|feat)$/.test(stem.kind)) return [{ ...piece, meaning: stem }];
  // "男生追" and "天上飞" are sayings to dictionaries, which know how they go on.
  const [who, deed] = [part(0, 2), part(2)];
  const isWhole = who.meaning && (who.meaning.kind === "person" || near.test(text.slice(1, 2)));
  if (isWhole && /^(?:act|feat)$/.test(deed.meaning?.kind ?? ""))
    return [
      { ...who, tag: "n" },
      { ...deed, tag: "v" },
    ];
  const last = text.length - 1;
  if (near.test(text.slice(last)) && meaningOf(text.slice(0, last)))
    return [part(0, last), { ...part(last), tag: "f" }];
  const end = noun.test(tag) || text.length < 4 ? endingOf(text) : undefined;
  // In "车水马龙" there is no dragon.
  const isSomeone = end !== undefined && meaningOf(text.slice(end), true)?.kind === "person";
  const isSaying =
    !/^(?:s|nz|vn)/.test(tag) && text.length > 3 && end === text.length - 1 && !isSomeone;
  // "大雪纷飞" tells of snow.
  const air = text.length === 4 ? meaningOf(text.slice(0, 2)) : undefined;
  if (/^(?:weather|hour|season)$/.test(air?.kind ?? ""))
    return [{ ...piece, tag: "n", meaning: air }];
  if (isSaying) return [{ ...piece, tag: "i" }];
  if (!end) return [{ ...piece, ...(noun.test(tag) && { meaning: beginningOf(text) }) }];
  const [before, whole] = [part(0, end), part(end)];
  const isTold = before.meaning && whole.meaning && tells(before.meaning, whole.meaning);
  // Of "侠女" and "小提琴家" one tells what they wear or have, the other who they are.
  const isOne = /person|thing/.test(before.meaning?.kind ?? "") && whole.meaning?.kind === "person";
  if (isOne && !/[男女]/.test(before.text)) {
    const draws = { ...before.meaning?.draws, ...whole.meaning?.draws };
    return [{ ...piece, meaning: { kind: "person", draws } }];
  }
  if (isTold) return [before, whole];
  // "堆雪人" tells what is done, "烤鸭" what it is.
  const isDeed = end === 1 && (whole.text.length > 1 || tag.startsWith("v"));
  const [verb] = isDeed ? dictionary().tag(before.text, false) : [];
  if (whole.meaning && (verb?.tag === "v" || (isDeed && before.meaning?.kind === "act")))
    return [{ ...before, tag: "v" }, whole];
  // A "老和尚" is old, but a "老顾客" has long been one.
  const isOld =
    before.text === "老" && whole.meaning?.kind === "person" && !longKnown.test(whole.text);
  return [{ ...piece, meaning: isOld ? aged(whole.meaning!) : whole.meaning }];
}

/** Whom one knows, for however long. */
const longKnown =
  /^(?:顾客|客[人户]|会员|用户|粉丝|同[学事桌窗]|.友|朋友|街坊|邻居|搭档|伙伴|部下)$/;

/** Tells that something is at, in or below what stands before it. */
export const near =
  /^(?:[上里中下旁前后间内外边]|之[间中上下]|旁边|里面|上面|下面|中间|前面|后面)$/;
