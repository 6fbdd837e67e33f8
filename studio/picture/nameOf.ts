import type { Telling, Word } from "../words/readWish";
import { bodyBehind } from "./done";

/** A word as it was written, with all that it is a part of: "洪崖洞", "剥豆子". */
export function nameOf(word: Word, telling: Telling): string {
  const { words } = telling;
  const isTheirs = !word.what || word.what.kind === "person";
  const what = (isTheirs && bodyBehind(word, telling)) || word.what;
  if (word.kind === "act" || word.kind === "feat") return word.text + (what?.text ?? "");
  const isJoined = (one?: Word, next?: Word) => one && one.at + one.text.length === next?.at;
  let first = words.indexOf(word),
    last = first;
  const isPart = (one?: Word) =>
    !one?.kind ||
    (/clothing|body/.test(word.kind ?? "") && one.of === word && one.kind !== "colour");
  while (isPart(words[first - 1]) && isJoined(words[first - 1], words[first])) first--;
  while (words[last]?.part === "of" && isJoined(words[last], words[last + 1])) last++;
  return words
    .slice(first, last + 1)
    .map(({ text }) => text)
    .join("");
}
