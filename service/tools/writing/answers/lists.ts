import { readFileSync } from "node:fs";
import { join } from "node:path";

/** The lists of a file beside this one, by what stands above each behind its "#". */
export const namedListsIn = (file: string): Map<string, string[]> =>
  new Map(
    readFileSync(join(__dirname, file), "utf8")
      .split(/^# /m)
      .slice(1)
      .map((list) => {
        const [name = "", ...rows] = list.split("\n").filter(Boolean);
        return [name, rows];
      }),
  );

export const listsIn = (file: string): string[][] => [...namedListsIn(file).values()];

/** Pairs with the longest words first, so that none is taken for a part of another. */
export const pairsIn = (list: readonly string[], mark: string): [string, string][] =>
  list
    .map((row): [string, string] => {
      const [word = "", other = ""] = row.split(mark);
      return [word, other];
    })
    .sort(([one], [other]) => other.length - one.length);
