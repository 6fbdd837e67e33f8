import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader, type Part as ReadPart } from "../words/partReader";
import { readWish } from "../words/readWish";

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

/** Whether the painter is asked for something that stands before the eyes: "要有恐龙". */
function isAskedFor({ role, text }: Part): boolean {
  if (!/order|note|line/.test(role)) return false;
  const { words } = readWish(text);
  const last = words.at(-1);
  return (
    last !== undefined &&
    text.trim().endsWith(last.text) &&
    /^(?:animal|plant|food|thing)$/.test(last.kind ?? "") &&
    !last.isDenied &&
    !last.draws.isPlain &&
    (role === "order" ? last.part === "subject" : /^要有/.test(text.trim()))
  );
}

/** The parts of a wish, each with what it is there for. */
export const partsOf = (wish: string): Part[] =>
  read(wish).map((part) => (isAskedFor(part) ? { ...part, role: "seen" } : part));

export const textsOf = (parts: readonly Part[], ...wanted: Role[]) =>
  parts.filter(({ role }) => wanted.includes(role)).map(({ text }) => text.trim());
