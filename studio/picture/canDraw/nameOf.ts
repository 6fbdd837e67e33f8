import type { Telling, Word } from "../../words/readWish";
import { isGoods, textOf } from "../../words/roles";
import { bornBy } from "./bears";

/** A word as it was written, with all that it is a part of: "洪崖洞", "剥豆子". */
export function nameOf(word: Word, telling: Telling): string {
  const { text, words } = telling;
  const isTheirs = !word.what || word.what.kind === "person";
  const cooked = word.by?.kind === "food" ? word.by : undefined;
  const what = (isTheirs && bodyBehind(word, telling)) || (word.what ?? cooked);
  if (word.kind === "act" || word.kind === "feat")
    return what ? asWritten(word, what, telling) : word.text + placeBehind(word, telling);
  // Nobody knows a sledge, whoever is on it.
  const isKnown = isGoods(word) && Object.keys(word.draws).length > 0;
  const bond = word.part === "where" && isKnown && bondOf(word, telling);
  if (bond) return bond;
  const isJoined = (one?: Word, next?: Word) => one && one.at + one.text.length === next?.at;
  let first = words.indexOf(word),
    last = first;
  const isPart = (one?: Word) =>
    !one?.kind ||
    (/clothing|body/.test(word.kind ?? "") && one.of === word && one.kind !== "colour");
  while (isPart(words[first - 1]) && isJoined(words[first - 1], words[first])) first--;
  while (words[last]?.part === "of" && isJoined(words[last], words[last + 1])) last++;
  const next = words[last + 1];
  // One sign alone says nothing: "朝" of "朝天锅". What is done is told by itself.
  const isNext = next && next.at - word.at < 3 && !/^(?:act|feat)$/.test(next.kind ?? "");
  const isSign = !word.kind && word.text.length === 1 && isNext;
  const whole = isSign && text.slice(word.at, next.at + next.text.length);
  // There may be one cat, but no "五只猫".
  const [number = ""] =
    (word.count > 1 &&
      (word.draws.thing ?? word.draws.animal) &&
      /[一二两三四五六七八九十几\d]+\p{Script=Han}$/u.exec(text.slice(0, word.at))) ||
    [];
  const own = textOf(words.slice(first, last + 1));
  return whole && !/[^\p{Script=Han}]/u.test(whole) ? whole : number + own;
}

/** "踮脚去够饼干", "把橙子剪下来": what is done with what it is done to, in the words of the wish. */
function asWritten(act: Word, what: Word, { text }: Telling): string {
  const [first, last] = act.at < what.at ? [act, what] : [what, act];
  const from = /[把将]$/.test(text.slice(0, first.at)) ? first.at - 1 : first.at;
  const own = text.slice(from, last.at + last.text.length);
  return own.length > LONGEST || /[^\p{Script=Han}]/u.test(own) ? act.text + what.text : own;
}
/** In signs. */
const LONGEST = 9;

/** What is told of a place and who or what is there: "站在树上", "车上坐着一条狗". */
function bondOf(place: Word, telling: Telling): string | undefined {
  const { text, words } = telling;
  const [born] = bornBy(place, telling);
  if (!born) return undefined;
  if (born.at > place.at) return text.slice(place.at, born.at + born.text.length);
  const end = place.at + place.text.length;
  const [near = ""] = /^背?(?:[上里下]面?|[中内])?/.exec(text.slice(end)) ?? [];
  const act = words.findLast(({ kind, at }) => /act|feat/.test(kind ?? "") && at < place.at);
  return text.slice(act?.at ?? place.at, end) + near;
}

/** "坐在" alone says nothing: "坐在车里". */
const placeBehind = ({ at, text: act }: Word, { text }: Telling) =>
  act.endsWith("在")
    ? (/^[^，。；！？\n的]{1,5}?[里上下中内边旁前后]/.exec(text.slice(at + act.length))?.[0] ?? "")
    : "";

/** On what part of someone it is done: "停在她的手指上". */
export const bodyBehind = (act: Word, { text, words }: Telling) =>
  words.find(
    ({ kind, part, at }) =>
      kind === "body" &&
      part !== "subject" &&
      at > act.at &&
      !/[，。；！？\n]/.test(text.slice(act.at, at)),
  );
