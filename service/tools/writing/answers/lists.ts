import { join } from "node:path";
import { listsIn } from "../../../../studio/studio";

/** What stands on both sides of a mark. */
export const pairsIn = (rows: readonly string[], mark: string | RegExp) =>
  rows.map((row): [string, string] => {
    const [one = "", other = ""] = row.split(mark);
    return [one, other];
  });

/** Rows such as "男女 => 每个性别的": patterns, and what is written for them, one after another. */
export const rewriter = (rows: readonly string[]) => {
  const pairs = pairsIn(rows, / => ?/);
  const changes = pairs.map(([sign, said]) => [new RegExp(sign, "gu"), said] as const);
  return (text: string) => changes.reduce((left, [sign, said]) => left.replace(sign, said), text);
};

/** The lists of a file beside this one, by what stands above each behind its "#". */
export function readLists(file: string) {
  const lists = listsIn(join(__dirname, file));
  const rowsOf = (name: string) => lists.get(name) ?? [];
  return {
    lists,
    rowsOf,
    /** What matches any row of some lists. */
    signOf: (...names: string[]) => new RegExp(`(?:${names.flatMap(rowsOf).join("|")})`, "u"),
    rewriterOf: (name: string) => rewriter(rowsOf(name)),
  };
}
