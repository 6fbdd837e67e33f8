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
