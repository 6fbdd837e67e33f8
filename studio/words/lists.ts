import { readFileSync } from "node:fs";

/** The lists of a text file, by what stands above each behind its "#". */
export const listsIn = (path: string): Map<string, string[]> =>
  new Map(
    readFileSync(path, "utf8")
      .split(/^# /m)
      .slice(1)
      .map((list) => list.split("\n").filter(Boolean))
      .map(([heading = "", ...rows]) => [heading, rows]),
  );

/** Rows of a name and its words, which go on in lines that are set in: "面条: 拉面 米线". */
export const rowsIn = (lines: readonly string[]): [name: string, words: string[]][] =>
  lines
    .filter((line) => !line.startsWith("//"))
    .join("\n")
    .trim()
    .split(/\n(?! )/)
    .map((row) => row.split(/:\s+/))
    .map(([name = "", words = ""]) => [name, words.split(/\s+/).filter(Boolean)]);
