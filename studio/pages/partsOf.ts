import { readFileSync } from "node:fs";
import { join } from "node:path";
import { cut } from "../words/cut";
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
  doubt: 4,
  quoted: ["about", "title", "name", "line", "offer", "goods", "note"],
  examples: readFileSync(join(__dirname, "posterWishes.txt"), "utf8"),
});

/** Who looks for something, or sells what is their own, tells others how it looks, and not the painter. */
export const isDescribed =
  /寻.{1,2}启事|寻(?!人).{1,3}$|^[寻找](?!人)|[丢捡拾]|走失|招领|二手|转让|出售|[送领]养/;

/** What a page is, which nobody reads on it: "保温杯详情页". */
const kindOfPage = /(?<=.{2})(?:的|电商|商品|主图[和与、])*(?:详情[页图]|主图)$/;

/** What there is no doubt about, whatever is read from examples. */
function withSureRoles(parts: readonly Part[], wish: string): Part[] {
  const isCalled = ({ at }: Part) =>
    /(?<![副小])标题[是写用叫：:]?[“"「『]$/.test(wish.slice(0, at));
  const hasTitle = parts.some(isCalled);
  const roleOf = (part: Part): Role => {
    if (isCalled(part)) return "title";
    if (part.role !== "title" || !hasTitle) return part.role;
    return part.at === 0 ? "about" : "line";
  };
  return parts.map((part) => {
    const role = roleOf(part);
    return {
      ...part,
      role,
      text: role === "about" ? part.text.replace(kindOfPage, "") : part.text,
    };
  });
}

/** Whether dictionaries have parted a name that they don't know: "标|间", "猪脚|饭". */
function isCutApart(before: Part, part: Part): boolean {
  const isPrinted = ({ role }: Part) => !/order|vain|seen/.test(role);
  // What is said to the painter has more signs than one.
  const isName = isPrinted(part) && (isPrinted(before) || before.text.length === 1);
  if (!isName || before.at + before.text.length !== part.at) return false;
  const pieces = cut(before.text + part.text);
  const next = pieces.findIndex(({ at }) => at === before.text.length);
  const around = pieces.slice(Math.max(0, next - 1), next + 1);
  const isNoun = around.every(({ tag, meaning }) => /^[nf]/.test(tag) && meaning?.kind !== "act");
  return isNoun && around.some(({ text }) => text.length === 1);
}

/** Puts together what is one. */
function whole(parts: readonly Part[]): Part[] {
  const all: Part[] = [];
  for (const part of parts) {
    const before = all.at(-1);
    if (before && isCutApart(before, part))
      all.splice(-1, 1, { ...part, at: before.at, text: before.text + part.text });
    else all.push(part);
  }
  return all;
}

/** The parts of a wish, each with what it is there for, without the items of a list. */
export function partsOf(wish: string): Part[] {
  const { rest } = takeList(wish);
  return withSureRoles(whole(read(rest)), rest);
}

export const textsOf = (parts: readonly Part[], ...wanted: Role[]) =>
  parts.filter(({ role }) => wanted.includes(role)).map(({ text }) => text.trim());
