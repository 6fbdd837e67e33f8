import { look, type Piece } from "../cut/dictionary";
import type { Meaning } from "../meanings";
import { near } from "../placeWords";
import { isAct, isAlive, isGoods, textOf } from "../roles";
import { meaningOf } from "../vocabulary";

const unseen: Meaning = { kind: "idea", draws: { isPlain: true } };

interface Sense {
  word: RegExp;
  /** How the clause ends before it, and how it goes on behind it. */
  after?: RegExp;
  before?: RegExp;
  /** A word that says the same, or what it means. */
  is: string | Meaning;
}

/** What leaves a background empty: "背景干净", "简单的背景". */
const plainly = /^(?:干净|简单|简洁|整洁|素净|清爽|纯净|简约|空白)$/;

/** What words mean beside others. */
const senses: readonly Sense[] = [
  // Who gives away "自己画的画" has a picture.
  { word: /^画$/, after: /(?:[的把]|[一两二三四五六七八九十几][张幅])$/, is: "画框" },
  { word: /^水$/, after: /瓶$/, is: "矿泉水" },
  // Nobody waters flowers with what they drink from.
  { word: /^水?壶$/, before: /浇/, is: "喷壶" },
  { word: plainly, after: /背景[^，]{0,2}$/, is: "白色" },
  // "一个扎小辫子" tells how hair is worn, and "给女儿扎辫子" what is done.
  { word: /^扎.*辫/, after: /^[^给帮替]*$/, is: "辫子" },
];

/** What a piece means beside the others of its clause; nothing where that is what it always means. */
type Reading = (
  piece: Piece,
  index: number,
  clause: readonly Piece[],
) => Sense["is"] | undefined | false;

/** "从包里", "拎着包" and "通勤包" are bags, but "奶奶包" and "饺子包好了" tell what is done. */
const bag: Reading = ({ text }, index, clause) => {
  const [before, next] = [clause[index - 1], clause[index + 1]];
  const isKind = !next && before && !isAlive(before.meaning);
  return text === "包" && (isKind || near.test(next?.text ?? "")) && "包包";
};

/** Of "一杯水" and "一桶水" one sees what it is in. */
const water: Reading = ({ text }, index, clause) => {
  const [vessel] = /[杯桶盆壶]$/.exec(clause[index - 1]?.text ?? "") ?? [];
  return text === "水" && vessel !== undefined && `水${vessel}`;
};

/** "师傅拉面" and "爸爸在炒饭" tell what they do, if nothing else in the clause does. */
const cooking: Reading = ({ text, meaning }, index, clause) =>
  meaning?.kind === "food" &&
  text.length > 1 &&
  clause.slice(0, index).findLast(({ text: own }) => own !== "在")?.meaning?.kind === "person" &&
  !clause[index + 1] &&
  !clause.some(isAct) &&
  look(text.charAt(0))[0]?.tag === "v" && {
    kind: "act",
    draws: { pose: "craft", thing: meaning.draws.thing },
  };

/** Behind a measure word stands a noun: nobody sews in "眯成一条缝". "一根烤的香肠" is a sausage. */
const counted: Reading = (piece, index, clause) => {
  const next = clause[index + 1];
  const isWhole =
    next?.text === "的" ? clause.slice(0, index).some(isAct) : !/^[nv]/.test(next?.tag ?? "");
  const isCount = /^[一两几][条道张根片]$/.test(clause[index - 1]?.text ?? "");
  return piece.text.length === 1 && isAct(piece) && isWhole && isCount && unseen;
};

/** "卧着条黄狗" leaves out that there is one. */
const measure: Reading = ({ text }, index, clause) =>
  /^[条只个根张把块片]$/.test(text) &&
  /[着了]$/.test(clause[index - 1]?.text ?? "") &&
  clause[index + 1] !== undefined &&
  unseen;

/** "给女儿一颗糖" gives it to her. */
const gift: Reading = ({ text }, index, clause) => {
  const [whom, ...rest] = clause.slice(index + 1);
  if (text !== "给" || !isAlive(whom?.meaning)) return undefined;
  const isGiven =
    rest[0]?.text !== "的" && !rest.some(isAct) && rest.some(({ meaning }) => isGoods(meaning));
  return isGiven && "送给";
};

const listed: Reading = ({ text }, index, clause) => {
  const own = senses.filter(({ word }) => word.test(text));
  if (own.length === 0) return undefined;
  const [told, rest] = [textOf(clause.slice(0, index)), textOf(clause.slice(index + 1))];
  return own.find(
    ({ after, before }) => (after?.test(told) ?? true) && (before?.test(rest) ?? true),
  )?.is;
};

const readings = [bag, water, cooking, counted, measure, gift, listed];

/** A piece with what it means beside the others of its clause. */
export function asMeant(piece: Piece, index: number, clause: readonly Piece[]): Piece {
  // In "坐在大象背上" nobody takes anything on their back.
  if (piece.text === "背上")
    return clause[index - 1]?.meaning?.kind === "animal"
      ? { ...piece, tag: "f", meaning: undefined }
      : { ...piece, tag: "s", meaning: { kind: "body", draws: {} } };
  for (const reading of readings) {
    const sense = reading(piece, index, clause);
    const meaning = typeof sense === "string" ? meaningOf(sense) : sense;
    if (meaning) return { ...piece, tag: meaning.kind === "act" ? "v" : "n", meaning };
  }
  return piece;
}
