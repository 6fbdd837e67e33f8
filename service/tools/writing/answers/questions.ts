import { refuse } from "../../../refusal";
import { adviceIn } from "../../../texts/bookTexts";
import { textOf } from "../../../texts/wish";
import { readLists, rewriter } from "./lists";
import { type Columns, nameOf, wordsOf } from "./words";

/** What a wish says of a table, such as "number 金额|>|100|元". */
export type Fact = Record<"what" | "column" | "mark" | "value" | "unit", string>;

export function factOf(row: string): Fact {
  const [what = "", column = "", mark = "", value = "", unit = ""] = row.split("|");
  return { what, column, mark, value, unit };
}

const [short = [], ...rows] = readLists("questions.txt").lists.values();
const grammar = rows.flat().map((row) => {
  const [kinds = "", says = ""] = row.split(" => ");
  return { sign: new RegExp(rewriter(short)(kinds), "dg"), says: says.split("; ") };
});

export function readQuestion(wish: string, sheet?: Columns) {
  const words = wordsOf(wish, sheet).filter(({ kind }) => kind !== "闲");
  const kinds = words.map(({ kind }) => kind).join("");
  const told: Fact[] = [];
  let left = kinds;
  for (const { sign, says } of grammar)
    for (const { 0: found, index, indices = [] } of left.matchAll(sign)) {
      const parts = indices.map((range) => words.slice(...(range ?? [0, 0])));
      const fill = (_: string, mark: string, at: number) =>
        (mark === "$" ? nameOf : textOf)(parts[at] ?? []);
      told.push(...says.map((each) => factOf(each.replace(/([$@])(\d)/g, fill))));
      left = left.slice(0, index) + " ".repeat(found.length) + left.slice(index + found.length);
    }
  const of = (what: string) => told.filter((each) => each.what === what);
  const thing = words.find(
    ({ kind }, at) => kind === "事" && !/[每哪]单?$/.test(kinds.slice(0, at)),
  );
  // "最大的是谁" asks for a row, but "谁请了几天" for more than that.
  const open = of("ask")[0] ? /[^ 的和句是统表]+/g : /[^ 的和句是统表哪]+/g;
  return {
    table: of("table")[0]?.column ?? thing?.value ?? "数据",
    group: of("group")[0]?.column ?? "",
    order: of("order")[0],
    limit: of("limit")[0]?.column ?? "",
    asks: of("ask"),
    tests: told.filter(({ what }) => /^(?:number|text|time|since|column|empty)$/.test(what)),
    /** What has no part in all this, phrase by phrase. */
    left: [...left.matchAll(open)].map(({ 0: run, index }) =>
      words.slice(index, index + run.length),
    ),
  };
}

/** Who asks for more than can be answered gets no answer that leaves it out. */
export function refuseFor(phrases: readonly string[], title: string, wish: string) {
  if (phrases[0]) refuse(400, `还写不进“${phrases.join("、")}”。${adviceIn(title, wish)}`);
}

/** Writes facts by rows of patterns, each in the language of its list. */
export function writerOf(rows: readonly string[]) {
  const write = rewriter(rows);
  return ({ what, column, mark, value }: Fact) => write([what, column, mark, value].join("|"));
}
