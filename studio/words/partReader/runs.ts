import { cut } from "../cut";

interface Clause {
  text: string;
  at: number;
  isQuoted: boolean;
}

/** What is quoted, and all that ends a clause; in "19:30" and "电话 138…" nothing ends. */
const ends =
  /[“"「『]([^”"」』\n]+)[”"」』]|[，,。；;！!？?\n]|[：:](?!\d)|(?<!\d)[：:]|\s+(?=\p{Script=Han})|(?<=\p{Script=Han}{5})\s+|\s{2,}/gu;

export function clausesOf(text: string): Clause[] {
  let start = 0;
  const clauses = [...text.matchAll(ends), undefined].flatMap((end) => {
    const plain = { text: text.slice(start, end?.index), at: start, isQuoted: false };
    if (!end) return plain;
    const { index, 0: all, 1: quote } = end;
    start = index + all.length;
    return quote ? [plain, { text: quote, at: index + 1, isQuoted: true }] : plain;
  });
  return clauses.filter(({ text }) => text.trim() !== "").flatMap(breathe);
}

const breath = 60;

/** Whoever writes without any sign is read piece by piece: of a whole page there would be too many runs. */
function breathe(clause: Clause): Clause[] {
  const { text, at } = clause;
  if (text.length <= breath) return [clause];
  const rest = { ...clause, text: text.slice(breath), at: at + breath };
  return [{ ...clause, text: text.slice(0, breath) }, ...breathe(rest)];
}

/** Where the weights of a hint begin: one for each role. */
export type Find = (hint: string) => number;

/** Words of a clause that may have a role together, from one place to another, and what tells it. */
export interface Run {
  from: number;
  to: number;
  isQuoted: boolean;
  hints: number[];
}

/** All runs of a clause, those that end first before the others. */
export function runsOf({ text, at, isQuoted }: Clause, whole: string, find: Find): Run[] {
  // It's no matter how many days or yuan there are.
  const plain = `|${text.replace(/[\d一二两三四五六七八九十百千半]/g, "0")}|`;
  const words = cut(text).map((word) => {
    const kind = word.meaning?.kind ?? word.tag;
    return { at: word.at, kind, hints: [find(`has ${kind}`), find(word.text)] };
  });
  const pairs = [...text].map((_, place) => find(`in ${plain.slice(place + 1, place + 3)}`));
  const isFirst = at === 0;
  const around = [
    find(""),
    find(`first ${isFirst}`),
    ...[2, 3, 4].flatMap((size) => (at < size ? [] : find(`behind ${whole.slice(at - size, at)}`))),
  ];
  const end = text.length;
  const places = isQuoted ? [0, end] : [...new Set([0, ...words.map((word) => word.at), end])];
  const runs = places.flatMap((to) => places.flatMap((from) => (from < to ? { from, to } : [])));
  return runs.map(({ from, to }) => {
    const within = words.filter((word) => word.at >= from && word.at < to);
    const inside = within.flatMap((word) => word.hints);
    // Of what is quoted, the words before it tell most.
    if (isQuoted) return { from, to, isQuoted, hints: [...around, ...inside] };
    const run = plain.slice(from + 1, to + 1);
    const hints = [
      `whole ${from === 0} ${to === end} ${isFirst}`,
      `size ${Math.min(run.length, 12) >> 1}`,
      `all ${run}`,
      ...[1, 2, 3].flatMap((size) => [`starts ${run.slice(0, size)}`, `ends ${run.slice(-size)}`]),
      `left ${plain.slice(Math.max(0, from - 1), from + 1)}`,
      `left ${plain[from]}`,
      `left ${plain[from]} ${run[0]}`,
      ...[1, 2].map((size) => `right ${whole.slice(at + to, at + to + size)}`),
      from > 0 ? `opened ${plain.slice(1, 3)}` : "opens",
      `starts as ${within[0]?.kind}`,
      `ends as ${within.at(-1)?.kind}`,
    ];
    const all = [...around, ...hints.map(find), ...inside, ...pairs.slice(from, to)];
    return { from, to, isQuoted, hints: all };
  });
}
