import { Jieba } from "@node-rs/jieba";
import { dict } from "@node-rs/jieba/dict";
import type { Meaning } from "./meanings";
import { endingOf, known, meaningOf } from "./vocabulary";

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
  return pieces.reduce(joinSex, []).reduce(joinPlayer, []).map(withYears);
}

/** "七十岁" tells how old someone is. */
function withYears(piece: Piece, index: number, pieces: Piece[]): Piece {
  const { text: before, at, tag } = pieces[index - 1] ?? piece;
  const [, whole = before] = /^(.+)岁$/.exec(piece.text) ?? [];
  const text = whole === before && !tag.startsWith("m") ? "" : whole;
  if (!piece.text.endsWith("岁") || text === "") return piece;
  return {
    ...piece,
    at: text === before ? at : piece.at,
    text: `${text}岁`,
    meaning: { kind: "body", draws: { years: numberOf(text) } },
  };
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

/** What people are called beside what they are. */
const title =
  /^(?:伯伯|叔叔|阿姨|哥哥|姐姐|爷爷|奶奶|小姐|先生|女士|师傅|小哥|大哥|大叔|大爷|少女|少年|女孩|男孩|姑娘|女生|男生)$/;

/** "男" and "医生" are one, who is a man; "老" and "渔民" one who is old; so are "农民" and "伯伯". */
function joinSex(pieces: Piece[], piece: Piece): Piece[] {
  const sex = pieces.at(-1);
  if (sex?.meaning?.kind === "person" && title.test(piece.text) && piece.meaning) {
    const { people } = piece.meaning.draws;
    const draws = { ...sex.meaning.draws, people };
    const one = {
      ...sex,
      text: sex.text + piece.text,
      meaning: { kind: "person", draws },
    } as const;
    return [...pieces.slice(0, -1), one];
  }
  const isOne = sex && /^(?:[男女]性?|老)$/.test(sex.text) && piece.meaning?.kind === "person";
  if (!isOne) return [...pieces, piece];
  const [age = "man"] = piece.meaning?.draws.people ?? [];
  const people = sex.meaning?.draws.people ?? [age === "woman" ? old.woman : old.man];
  const draws = { ...piece.meaning?.draws, people } as const;
  const whole = {
    ...sex,
    text: sex.text + piece.text,
    meaning: { kind: "person", draws },
  } as const;
  return [...pieces.slice(0, -1), whole];
}

/** What drinks are made of gives them its colour. */
// biome-ignore format: a short table
const flavours: Record<string, number> = {
  草莓: 5, 水蜜桃: 5, 西瓜: 25, 巧克力: 70, 芒果: 85, 柠檬: 85, 抹茶: 130, 葡萄: 300, 蓝莓: 300, 香芋: 300,
};

/** "萨克斯" and "手" are whoever plays it, "胖橘" and "猫" one cat. */
function joinPlayer(pieces: Piece[], piece: Piece): Piece[] {
  const played = pieces.at(-1);
  const isBreed = played?.meaning?.kind === "animal" && /^[猫狗犬兔鸟鱼]$/.test(piece.text);
  if (isBreed && played.text.length > 1)
    return [...pieces.slice(0, -1), { ...played, text: played.text + piece.text }];
  const [food, cooked] = pieces.slice(-2);
  const isDish = [food, piece].every((one) => one?.meaning?.kind === "food");
  if (food && isDish && /^[炒炖烧焖蒸煮拌]$/.test(cooked?.text ?? ""))
    return [...pieces.slice(0, -2), { ...piece, at: food.at, meaning: meaningOf("家常菜") }];
  const tint = flavours[played?.text ?? ""];
  if (played && tint && /[🧋🥤🍧]/u.test(piece.meaning?.draws.thing ?? ""))
    return [
      ...pieces.slice(0, -1),
      { ...played, meaning: { kind: "colour", draws: { tint } } },
      piece,
    ];
  if (piece.text !== "手" || played?.meaning?.kind !== "thing") return [...pieces, piece];
  const draws = { ...played.meaning.draws, people: ["man"] } as const;
  const player: Piece = { ...played, text: `${played.text}手`, meaning: { kind: "person", draws } };
  return [...pieces.slice(0, -1), player];
}

/** What the one in front tells beside the one behind: the colour of a dress, or what is done to a horse. */
const tells = ({ kind }: Meaning, { kind: whole }: Meaning) =>
  /^(?:colour|person|act|feat)$/.test(kind) ||
  (kind === "place" && whole === "person") ||
  (whole === "idea" && kind !== "feeling") ||
  whole === "view";

/** Of a "咖啡机" nothing is known but that it has to do with coffee. */
function beginningOf(word: string): Meaning | undefined {
  const begin = [3, 2].find((long) => long < word.length && meaningOf(word.slice(0, long)));
  const meaning = begin && meaningOf(word.slice(0, begin));
  return meaning && /animal|thing|food/.test(meaning.kind) ? meaning : undefined;
}

/** "跑过来" is told by its first sign. */
const onward = /.(?:过来|过去|起来|出来|进来|下来|回来|出去|进去|上去|回去)$/;

/** "红裙" and "女医生" tell two things each, but a bamboo chair is only a chair. */
function withMeaning(piece: Piece): Piece[] {
  const { text, at, tag } = piece;
  const meaning =
    meaningOf(text) ?? (text.endsWith("们") ? meaningOf(text.slice(0, -1)) : undefined);
  if (meaning) return [{ ...piece, meaning }];
  const part = (from: number, to = text.length): Piece => {
    const word = text.slice(from, to);
    return { text: word, at: at + from, tag, meaning: meaningOf(word, from > 0) };
  };
  const stem = onward.test(text) ? meaningOf(text.slice(0, -2)) : undefined;
  if (stem) return [{ ...piece, meaning: stem }];
  // "男生追" is a saying to dictionaries, which know how it goes on.
  const [who, deed] = [part(0, 2), part(2)];
  if (who.meaning?.kind === "person" && deed.meaning?.kind === "act")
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
  return [{ ...piece, meaning: whole.meaning }];
}

/** Tells that something is at, in or below what stands before it. */
export const near =
  /^(?:[上里中下旁前后间内外边]|之[间中上下]|旁边|里面|上面|下面|中间|前面|后面)$/;
