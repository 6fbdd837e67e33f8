import type { Reading } from "../readClause";
import { isNear, textOf } from "../roles";
import type { Word } from "../telling";

/** Finds what is only told of something else, and is not there itself. */
export function likenedIn(reading: Reading, word: Word, index: number) {
  const { own, deed } = reading;
  const act = deed?.act.text ?? "";
  if (isFeature(reading, word, index) || isFormed(reading, word, index)) word.part = "like";
  if (!/^[是当]$/.test(act) || word.kind !== "person") return;
  // "阿木是铁匠" tells of one man, "小老虎当医生" how it is dressed, and "兔子和小熊是好朋友" of nobody else.
  word.part = own?.kind !== "animal" ? "subject" : act === "当" ? "of" : "like";
}

/** "拉花是小猫" tells of coffee, "鼻子是胡萝卜" of a snowman, but "身后是大海" of a place, and "手上全是泡泡" of them. */
function isFeature({ clause, own, earlier }: Reading, { kind }: Word, index: number): boolean {
  if (clause[index - 1]?.text !== "是" || /^[都全满]$/.test(clause[index - 2]?.text ?? ""))
    return false;
  const isBody = clause.some(({ meaning }) => meaning?.kind === "body");
  return (
    (kind === "animal" && !own && earlier?.kind === "food") ||
    (kind !== "colour" && isBody && !isNear(clause[index - 2]))
  );
}

/** What is poured, drawn or laid as a heart is none, if there is something else that is seen. */
function isFormed({ clause, words }: Reading, word: Word, index: number): boolean {
  return (
    /[拉画勾挤撒拼摆围剪折][出成][一个只颗朵]*$/.test(textOf(clause.slice(0, index))) &&
    words.some((one) => one !== word && one.kind && one.kind !== "act")
  );
}
