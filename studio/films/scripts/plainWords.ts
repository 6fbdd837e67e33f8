import { join } from "node:path";
import { listsIn } from "../../words/lists";
import { isListed, meaningOf } from "../../words/vocabulary";

/** "果园：橘子园 桃园": each word of plainWords.txt with the one that pictures know, the longest first. */
const plainWords = new Map(
  [...listsIn(join(__dirname, "plainWords.txt")).values()]
    .flat()
    .flatMap((row) => {
      const [as = "", words = ""] = row.split("：");
      return words.split(" ").map((word) => [word, as] as const);
    })
    .sort(([one], [other]) => other.length - one.length),
);
const replaced = new RegExp([...plainWords.keys()].join("|"), "g");

/** What is done once stands apart: "伸个懒腰", "打了一个哈欠". */
const parted = /(\p{Script=Han})(?:了一?|一)?个(\p{Script=Han}{1,2})(?=$|\P{L})/gu;

/** A text in words for the same that pictures know: "果园" for "橘子园", "伸懒腰" for "伸个懒腰". */
export const plainly = (text: string) =>
  text
    .replace(replaced, (word) => plainWords.get(word) ?? word)
    .replace(parted, (told, verb: string, rest: string) => {
      const whole = verb + rest;
      return isListed(whole) && meaningOf(whole)?.kind === "act" ? whole : told;
    });

/** The same in the words of that text. */
export const asTold = (name: string, text: string) =>
  [...plainWords].reduce(
    (told, [word, as]) => (text.includes(word) ? told.replace(as, word) : told),
    name,
  );
