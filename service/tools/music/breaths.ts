import { cut } from "../../../studio/studio";
import { isDeed } from "../../texts/wish";

/** What can't be parted, and where it stands in its clause. */
interface Phrase {
  text: string;
  begins: boolean;
  ends: boolean;
}

/** So begins what is told next, also behind a verb: "也没敢说", "我心里就暖和". */
const link = /^(?:[我你]们?\p{Script=Han}{1,2})?(?:也|还|又|就|才|却|但是?|可是)/u;

/** A new breath is taken for what is done next, or when: "下雨天摔了一跤｜也没敢说". */
function phrasesOf(clause: string): Phrase[] {
  const words = cut(clause);
  const starts = words.filter((word, place) => {
    const [before, after] = [words[place - 1], words[place + 1]];
    const isLink = link.test(clause.slice(word.at));
    const isNext = isLink || /^[vpcd]/.test(word.tag) || /点半?$/.test(word.text) || isDeed(word);
    const bound = isLink ? /^(?:[dpcrx]|uj)/ : /^(?:[dpcrvx]|uj)/;
    return isNext && before && !bound.test(before.tag) && after?.tag !== "uj";
  });
  const places = [0, ...starts.map(({ at }) => at)];
  return places.map((at, place) => ({
    text: clause.slice(at, places[place + 1]),
    begins: place === 0,
    ends: place === places.length - 1,
  }));
}

/** In syllables: more than a breath is hard to sing. */
const [usual, breath] = [8, 10];

/** How badly some phrases make a line: halves of clauses don't mix with others. */
function strainOf(line: readonly Phrase[]): number {
  const size = line.reduce((sum, { text }) => sum + text.length, 0);
  const isWhole = line[0]?.begins && line.at(-1)?.ends;
  const joints = line.slice(0, -1).filter(({ ends }) => ends).length;
  if (!isWhole && joints > 0) return 1000;
  return (size - usual) ** 2 / (size > breath ? 2 : 4) + joints + (isWhole ? 0 : 2);
}

/** Sets clauses in lines of like length: short ones share a line, long ones have two. */
export function setInLines(clauses: readonly string[]): string[] {
  const phrases = clauses.flatMap(phrasesOf);
  const ways: { lines: string[]; strain: number }[] = [{ lines: [], strain: 0 }];
  for (let end = 1; end <= phrases.length; end++) {
    const [best] = ways
      .map(({ lines, strain }, begin) => {
        const line = phrases.slice(begin, end);
        const text = line
          .map(({ text, ends }) => text + (ends ? " " : ""))
          .join("")
          .trim();
        return { lines: [...lines, text], strain: strain + strainOf(line) };
      })
      .sort((one, other) => one.strain - other.strain);
    if (best) ways.push(best);
  }
  return ways.at(-1)?.lines ?? [];
}
