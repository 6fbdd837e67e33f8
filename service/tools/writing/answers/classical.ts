import type { Given } from "../../../texts/draft";
import { phrasesIn } from "./phrases";

const say = phrasesIn("classical.txt");
const marks = /[，。！？；,.!?\s]+|(?=但是|可是|不过(?!来)|所以|结果|然后|于是|就是)/;

/** Nothing where a clause has a word that old Chinese isn't known for. */
export function toClassical(text: string): Given | undefined {
  const clauses = text.split(marks).filter(Boolean);
  const old = clauses.map((clause) => say(clause, 0, (thing) => thing));
  if (clauses.length === 0 || old.includes(undefined)) return undefined;
  return { 文言: [old.join("，")], 对照: clauses.map((clause, at) => `${clause} → ${old[at]}`) };
}
