import { children } from "./children";
import { family } from "./family";
import { feelings } from "./feelings";
import { folk } from "./folk";
import { novels } from "./novels";
import { street } from "./street";
import { striving } from "./striving";
import { suspense } from "./suspense";

/** What somebody or something brings into a story: the words that name it, who that is, and its lines. */
export interface Part {
  sign: RegExp;
  call?: string;
  lines: string[];
}

/** A story that any theme can fill which names all its roles. */
export interface Plot {
  kinds: RegExp;
  /** Whoever it is about is named before the role behind ">"; one with "?" can be anybody. */
  roles: string[];
  text: string;
  parts: ReadonlyMap<string, readonly Part[]>;
}

function readPart(row: string): Part {
  const [, sign = "", call, lines = ""] = /^(.+?)(?: \(([^()]+)\))? = ?(.*)$/.exec(row) ?? [];
  return { sign: new RegExp(sign, "g"), call, lines: lines.split(" / ") };
}

/** A role begins with "@" and has its parts below; the plots of a book stand at its end, behind "=". */
function readBook(book: string): Plot[] {
  const [roles = "", ...plots] = book.split(/^= /m);
  const parts = new Map(
    roles
      .split(/^@/m)
      .slice(1)
      .map((block) => {
        const [name = "", ...rows] = block.trim().split("\n");
        return [name, rows.map(readPart)];
      }),
  );
  return plots.map((plot) => {
    const [head = "", text = ""] = plot.trim().split(" | ");
    const [kinds = "", ...needed] = head.split(" ");
    return { kinds: new RegExp(`^(?:${kinds})`), roles: needed, text, parts };
  });
}

export const plots = [children, folk, suspense, street, striving, family, feelings, novels].flatMap(
  readBook,
);
