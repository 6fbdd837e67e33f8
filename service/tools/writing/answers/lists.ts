import { join } from "node:path";
import { listsIn as listsOf } from "../../../../studio/studio";

/** The lists of a file beside this one, by what stands above each behind its "#". */
export const namedListsIn = (file: string) => listsOf(join(__dirname, file));

export const listsIn = (file: string): string[][] => [...namedListsIn(file).values()];

const split = (list: readonly string[], mark: string | RegExp) =>
  list.map((row): [string, string] => {
    const [word = "", other = ""] = row.split(mark);
    return [word, other];
  });

/** Pairs with the longest words first, so that none is taken for a part of another. */
export const pairsIn = (list: readonly string[], mark: string) =>
  split(list, mark).sort(([one], [other]) => other.length - one.length);

/** Rows such as "男女 => 每个性别的": patterns, and what is written for them, one after another. */
export const rewriter = (rows: readonly string[]) => {
  const signs = split(rows, / => ?/).map(([sign, said]) => [new RegExp(sign, "gu"), said] as const);
  return (text: string) => signs.reduce((left, [sign, said]) => left.replace(sign, said), text);
};
