import { halves, lengthOf } from "./collage";

/** Heights at the foot of a poster, in parts of its width. */
export const footRow = 0.062,
  listRow = 0.085;
/** The picture needs the rest. */
const room = 0.6;
const longestRow = 17;

export const columnsOf = (prices: readonly string[]) => (prices.length > 4 ? 2 : 1);
export const listHeight = (prices: readonly string[]) =>
  listRow * Math.ceil(prices.length / columnsOf(prices));

/** When, where and the like: short ones share a row, and long ones take two. */
export function footOf(notes: readonly string[], line = ""): string[] {
  const rows = line === "" ? [] : [line];
  const short = notes.flatMap((note) => (lengthOf(note) > 1.4 * longestRow ? halves(note) : note));
  for (const note of short) {
    const last = rows.at(-1);
    const both = `${last}  ·  ${note}`;
    if (last && last !== line && lengthOf(both) <= longestRow) rows.splice(-1, 1, both);
    else rows.push(note);
  }
  return rows;
}

/** The first note that has no room below the others. */
export function unplacedOf(notes: readonly string[], prices: readonly string[]) {
  const most = Math.max(0, Math.floor((room - listHeight(prices)) / footRow));
  return notes.find((_, index) => footOf(notes.slice(0, index + 1)).length > most);
}
