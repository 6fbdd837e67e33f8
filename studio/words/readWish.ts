import { settle } from "./context";
import { cut, type Names, type Piece } from "./cut";
import type { Meaning } from "./meanings";
import { withPeople } from "./names";
import { withoutOrder } from "./orders";
import type { Part } from "./partReader";
import { punctuated } from "./punctuated";
import { purposesIn } from "./purposes";
import { readClause } from "./readClause";
import { pronoun } from "./roles";
import { bodies, type Deed, isSubject, type Telling, type Word } from "./telling";
import { meaningOf } from "./vocabulary";
import { unwritten } from "./written";

export { isAmongElders } from "./self";
export type { Deed, Telling, Word } from "./telling";

/** Reads a wish in Chinese. `names` tells of people whom no dictionary knows: they have a story, and no purpose. */
export function readWish(typed: string, names?: Names): Telling {
  const text = punctuated(typed);
  if (names) return readAll(text, names);
  const whole = readAll(text);
  const vain = vainIn(whole);
  return vain.length > 0 ? readAll(vain.reduce(withoutPart, whole.text)) : whole;
}

const ends = /^[，。；！？：,;!?:\s]+$/;
/** Nobody tells more in one breath, and to read on would take ever longer. */
const longest = 100;

function divide(pieces: readonly Piece[]): Piece[][] {
  const clauses: Piece[][] = [[]];
  for (const piece of pieces) {
    const isEnd = ends.test(piece.text);
    if (isEnd || clauses.at(-1)!.length === longest) clauses.push([]);
    if (!isEnd) clauses.at(-1)!.push(piece);
  }
  return clauses;
}

function readAll(text: string, names?: Names): Telling {
  const pieces = cut(unwritten(text), names);
  const words: Word[] = [];
  const deeds: Deed[] = [];
  for (const clause of divide(names ? pieces : withPeople(pieces)))
    readClause(clause, words, deeds);
  const telling = withoutOrder({ text, words, deeds });
  settle(telling);
  return { ...telling, head: headOf(telling.words) };
}

/** A wish is about whom or what it names first; about a place or an hour where there is nobody. */
function headOf(words: readonly Word[]): Word | undefined {
  const seen = words.filter(({ isDenied }) => !isDenied);
  return (
    seen.find((word) => isSubject(word) && word.kind) ??
    seen.find(isSubject) ??
    seen.find(({ part, kind }) => part === "object" && bodies.has(kind)) ??
    seen.find(({ kind }) => kind === "place") ??
    seen.find(({ kind }) => kind && /occasion|weather|season|hour/.test(kind)) ??
    seen.find(({ part }) => part === "subject")
  );
}

type Place = Pick<Part<string>, "at" | "text">;
const isWithin = ({ at, text }: Place, word: Word) => word.at >= at && word.at < at + text.length;

const isNamed = ({ kind = "thing" }: Word) =>
  /^(?:person|animal|plant|food|thing|clothing|place|occasion)$/.test(kind);
/** "山水画" names both a style and what it shows. */
const isShowable = (word: Word) =>
  word.part === "subject" &&
  !word.isDenied &&
  (isNamed(word) || (word.kind === "style" && word.draws.setting !== undefined));

/** The parts of a wish that only tell for whom a picture is, or what for. */
function vainIn({ text, words }: Telling): Place[] {
  const parts = purposesIn(unwritten(text));
  const others = words.filter((word) => !parts.some((part) => isWithin(part, word)));
  const seen = others.filter(isShowable);
  // "我女儿五岁，在公园里" is about her, but a logo with "一只手" isn't about its shop.
  const isHand = ({ kind, at }: Word) =>
    kind === "body" && /(?:^|[，。；\s])[一两几][只双个颗张]$/.test(text.slice(0, at));
  if (seen.length === 0 && !others.some(isHand)) return [];
  return parts.filter((part) => {
    const named = words.filter((word) => isWithin(part, word));
    // "做童装的" names a trade by what is done there.
    const isTold = named.some((word) => isNamed(word) || word.kind === "act");
    return isTold && isAside(part, seen) && !isGoingOn(named, others);
  });
}

/** Whether a part stands before or after all that is to be seen. */
const isAside = ({ at }: Place, seen: readonly Word[]) =>
  seen.every((word) => word.at > at || word.kind === "place") || seen.every((word) => word.at < at);

/** Whether somebody is told of elsewhere, too: "我儿子六岁，在草地上踢球", "画我女儿，她在笑", "来了一位医生，她叫李青". */
function isGoingOn(named: readonly Word[], others: readonly Word[]): boolean {
  const isMeant = ({ text }: Word) => pronoun.test(text.replace("们", ""));
  // "我老公是消防员，他抱着女儿" goes on about him.
  const someone = others.find(({ kind }) => kind === "person");
  return (
    others.some((word) => word.by && named.includes(word.by)) ||
    (someone && !isMeant(someone) ? isMeant(named[0]!) : others.some(isMeant))
  );
}

/** Blanks in place of a part, but for what it tells of the manner: "头像", "壁纸", "绘本", "新年". */
function withoutPart(whole: string, { at, text }: Place): string {
  const left = cut(text).map(({ text: word, meaning }) =>
    // "剪纸" is a manner, but "黑板" only where it will be.
    meaning &&
    (isManner(meaning) || (meaning.kind !== "place" && meaningOf(`${word}画`)?.draws.look))
      ? word
      : " ".repeat(word.length),
  );
  return whole.slice(0, at) + left.join("") + whole.slice(at + text.length);
}

const isManner = ({ kind, draws }: Meaning) =>
  /^(?:view|style)$/.test(kind) ||
  draws.isView ||
  draws.isMascot ||
  (kind === "occasion" && !draws.people && !draws.thing);
