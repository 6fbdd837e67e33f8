import { look, type Piece } from "./dictionary";
import type { Meaning } from "./meanings";
import { near } from "./placeWords";
import { isAct, isAlive, isGoods } from "./roles";
import { meaningOf } from "./vocabulary";

const unseen: Meaning = { kind: "idea", draws: { isPlain: true } };
const undrawn: Meaning = { kind: "act", draws: {} };

interface Sense {
  word: RegExp;
  /** How the clause ends before it, and how it goes on behind it. */
  after?: RegExp;
  before?: RegExp;
  /** A word that says the same, or what it means. */
  is: string | Meaning;
}

const hair = /[^，]?(?:头发|[长短卷]发|辫子?|刘海|马尾)/;

/** What words mean beside others. */
const senses: readonly Sense[] = [
  // Who gives away "自己画的画" has a picture.
  { word: /^画$/, after: /(?:[的把]|[一两几][张幅])$/, is: "画框" },
  // "切到手" and "伸出手" are cut in two after their verbs.
  { word: /^手$/, after: /[到住起出]$/, is: "双手" },
  { word: /^水$/, after: /瓶$/, is: "矿泉水" },
  // Pearls in tea are no jewels.
  { word: /^珍珠$/, after: /[放加煮倒]$/, is: unseen },
  // Movers have boxes, and nobody draws the table that is carried.
  { word: /^(?:东西|货物?)$/, after: /[搬抬扛卸].?$/, is: "箱子" },
  { word: /^[抬搬]着?$/, before: /^[^，鞋]?[桌柜]/, is: undrawn },
  // Nobody cheers for a car.
  { word: /^加油$/, after: /车$/, is: undrawn },
  // What goes to one's mouth is eaten.
  { word: /^[送放递][到进]?$/, before: /^[到进]?嘴/, is: "吃" },
  // Nobody climbs on all fours to "六楼", and "站在梯子上" is to be up there.
  { word: /^爬[上到]?$/, before: /^.{0,3}[楼层山坡阶]/, is: "爬楼" },
  { word: /^梯子$/, before: /^上/, is: "爬梯子" },
  { word: /[凳椅]/, after: /[站踩].?$/, before: /^上/, is: "站凳子" },
  // "剪短发" is done with scissors, and until then the hair is long.
  { word: /^剪/, before: new RegExp(`^[了个]?${hair.source}`), is: "剪头发" },
  { word: new RegExp(`^${hair.source}$`), after: /剪$/, is: unseen },
];

const wordsOf = (pieces: readonly Piece[]) => pieces.map(({ text }) => text).join("");

function senseOf(
  { text }: Piece,
  index: number,
  clause: readonly Piece[],
): Sense["is"] | undefined {
  const own = senses.filter(({ word }) => word.test(text));
  if (own.length === 0) return undefined;
  const [told, rest] = [wordsOf(clause.slice(0, index)), wordsOf(clause.slice(index + 1))];
  return own.find(
    ({ after, before }) => (after?.test(told) ?? true) && (before?.test(rest) ?? true),
  )?.is;
}

/** In "坐在大象背上" nobody takes anything on their back. */
function isBack(
  { text }: Piece,
  index: number,
  clause: readonly Piece[],
): Partial<Piece> | undefined {
  if (text !== "背上") return undefined;
  return clause[index - 1]?.meaning?.kind === "animal"
    ? { tag: "f", meaning: undefined }
    : { tag: "s", meaning: { kind: "body", draws: {} } };
}

/** "从包里" and "通勤包" are bags, but "奶奶包" and "饺子包好了" tell what is done. */
function isBag({ text }: Piece, index: number, clause: readonly Piece[]): boolean {
  const [before, next] = [clause[index - 1], clause[index + 1]];
  const isKind = !next && /^[njb]/.test(before?.tag ?? "") && !isAlive(before?.meaning);
  return text === "包" && (isKind || near.test(next?.text ?? ""));
}

/** "师傅拉面" and "爸爸炒饭" tell what they do, if nothing else in the clause does. */
function isCooking({ text, meaning }: Piece, index: number, clause: readonly Piece[]): boolean {
  return (
    meaning?.kind === "food" &&
    text.length > 1 &&
    clause[index - 1]?.meaning?.kind === "person" &&
    !clause[index + 1] &&
    !clause.some(isAct) &&
    isVerb(text.charAt(0))
  );
}
const isVerb = (sign: string) => look(sign)[0]?.tag === "v";

/** Behind a measure word stands a noun: nobody sews in "眯成一条缝". "一根烤的香肠" is a sausage. */
function isCountedNoun(piece: Piece, index: number, clause: readonly Piece[]): boolean {
  const next = clause[index + 1];
  const isWhole =
    next?.text === "的" ? clause.slice(0, index).some(isAct) : !/^[nv]/.test(next?.tag ?? "");
  return (
    piece.text.length === 1 &&
    isAct(piece) &&
    isWhole &&
    /^[一两几][条道张根片]$/.test(clause[index - 1]?.text ?? "")
  );
}

/** "给女儿一颗糖" gives it to her, and so does "把画给爷爷看". */
function isGift({ text }: Piece, index: number, clause: readonly Piece[]): boolean {
  const [whom, ...rest] = clause.slice(index + 1);
  const isTaken = clause.slice(0, index).some(({ text }) => /^[把将]$/.test(text));
  if (text === "给" && isTaken && isAlive(whom?.meaning) && /^看?$/.test(wordsOf(rest)))
    return true;
  return (
    text === "给" &&
    isAlive(whom?.meaning) &&
    rest[0]?.text !== "的" &&
    !rest.some(isAct) &&
    rest.some(({ meaning }) => isGoods(meaning))
  );
}

/** A piece with what it means beside the others of its clause. */
export function asMeant(piece: Piece, index: number, clause: readonly Piece[]): Piece {
  const back = isBack(piece, index, clause);
  if (back) return { ...piece, ...back };
  if (isBag(piece, index, clause)) return { ...piece, tag: "n", meaning: meaningOf("包包") };
  if (isCooking(piece, index, clause)) {
    const { thing } = piece.meaning?.draws ?? {};
    return { ...piece, tag: "v", meaning: { kind: "act", draws: { pose: "craft", thing } } };
  }
  const sense = isCountedNoun(piece, index, clause)
    ? unseen
    : isGift(piece, index, clause)
      ? "送给"
      : senseOf(piece, index, clause);
  const meaning = typeof sense === "string" ? meaningOf(sense) : sense;
  return meaning ? { ...piece, tag: meaning.kind === "act" ? "v" : "n", meaning } : piece;
}
