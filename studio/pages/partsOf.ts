import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader, type Part as ReadPart } from "../words/partReader";
import { takeList } from "./posterLists";

/** What the parts of a poster's wish are there for, and the signs behind them in `posterWishes.txt`. */
const marks = {
  /** What it announces: "花店开业". */ about: "=",
  /** Words that are its title. */ title: "#",
  /** What a shop is called. */ name: "@",
  /** A sentence that speaks for it. */ line: "~",
  offer: "$",
  /** What has a price that stands elsewhere. */ goods: "&",
  /** When, where, and other small print. */ note: "",
  /** To be seen, and not to be read. */ seen: "^",
  /** Said to the painter. */ order: "",
  /** Asked of the painter in vain: "[!logo放左上角]". */ vain: "!",
};
type Role = keyof typeof marks;
export type Part = ReadPart<Role>;

const read = createPartReader({
  marks,
  order: "order",
  quoted: ["about", "title", "name", "line", "offer", "goods", "note"],
  examples: readFileSync(join(__dirname, "posterWishes.txt"), "utf8"),
});

/** "蓄水、给手机充好电" is read as a whole, whoever a "给" may be said to elsewhere. */
function joinLists(parts: readonly Part[]): Part[] {
  const all: Part[] = [];
  for (const part of parts) {
    const last = all.at(-1);
    const isNext = last && last.at + last.text.length === part.at;
    const isListed = part.text.startsWith("、") || /、.?$/u.test(last?.text ?? "");
    if (isNext && isListed && /line|note/.test(last.role)) last.text += part.text;
    else all.push({ ...part });
  }
  return all;
}

/** The parts of a wish, each with what it is there for, without the items of a list. */
export const partsOf = (wish: string): Part[] => joinLists(read(takeList(wish).rest));

export const textsOf = (parts: readonly Part[], ...wanted: Role[]) =>
  parts.filter(({ role }) => wanted.includes(role)).map(({ text }) => text.trim());
