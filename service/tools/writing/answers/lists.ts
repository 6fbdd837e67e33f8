import { readFileSync } from "node:fs";
import { join } from "node:path";

/** The lists of a file beside this one, in their order: each stands under a line that begins with "#". */
export const listsIn = (file: string): string[][] =>
  readFileSync(join(__dirname, file), "utf8")
    .split(/^#.*\n/m)
    .slice(1)
    .map((list) => list.split("\n").filter(Boolean));

/** Pairs with the longest words first, so that none is taken for a part of another. */
export const pairsIn = (list: readonly string[], mark: string): [string, string][] =>
  list
    .map((row): [string, string] => {
      const [word = "", other = ""] = row.split(mark);
      return [word, other];
    })
    .sort(([one], [other]) => other.length - one.length);
