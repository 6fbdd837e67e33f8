import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { namedListsIn, rewriter } from "./lists";

const lists = namedListsIn("wording.txt");
const rowsOf = (name: string) => lists.get(name) ?? [];

/** Whether a clause begins with what the lists have. */
function startsAs(...names: string[]) {
  const sign = new RegExp(`^(?:${names.flatMap(rowsOf).join("|")})`, "u");
  return (clause: string) => sign.test(clause);
}

const isStage = startsAs("新段");
const isRequest = startsAs("请求");
const isOpening = startsAs("新段", "请求", "开头");
const hasPronoun = startsAs("主语");
const isGoingOn = startsAs("承接");
const isUnfinished = startsAs("没说完");
const salutation = new RegExp(rowsOf("称呼").join("|"), "u");

/** "枣子很甜" says something of its own; "很甜" and "外婆就来了" go on. */
function hasSubject(clause: string): boolean {
  const [{ text, tag, meaning } = { text: "", tag: "" }] = cut(clause);
  const rest = clause.slice(text.length);
  if (isGoingOn(rest)) return false;
  if (hasPronoun(clause) || (/^[nv]n?$/.test(tag) && rest.startsWith("我"))) return true;
  if (meaning?.kind === "person") return !/^[cr]/.test(tag);
  // Longer ones that it doesn't know can be whole clauses: "很漂亮".
  return /^[ns]/.test(tag) && meaning?.kind !== "act" && (text.length === 2 || !!meaning);
}

/** How many signs a sentence has before the next may begin; "谢谢" and "也很甜" don't begin any. */
function fewestBefore(clause: string): number {
  if (clause.length < 5) return Number.POSITIVE_INFINITY;
  if (isOpening(clause)) return 7;
  return hasSubject(clause) ? 12 : Number.POSITIVE_INFINITY;
}

/** A sentence of more signs runs on. */
const longest = 24;

/** Ends a sentence that runs on where another begins. */
function divide(sentence: string): string[] {
  if (sentence.length <= longest) return [sentence];
  const parts: string[] = [];
  let part = "";
  for (const clause of sentence.match(/[^，]+，?/g) ?? []) {
    if (part.length >= fewestBefore(clause) && !isUnfinished(part)) {
      parts.push(`${part.slice(0, -1)}。`);
      part = "";
    }
    part += clause;
  }
  return [...parts, part];
}

const mendings = ["补上了该有的标点", "删去了重复、多余的词", "换成了书面的说法", "改正了错字"].flatMap((name) =>
  rowsOf(name).map((row) => ({ name, mend: rewriter([row]) })),
);

const isLetter = new RegExp(rowsOf("书信").join("|"), "u");
const polite = "说得更客气";
const bePolite = rewriter(rowsOf(polite));

const asked = "给问句加上了问号";
const ask = rewriter(rowsOf(asked));
const ends = "把一口气说到底的长句断开了";
const apart = "称呼单独写一行";

/** A text that reads better, with what was done to it, each place by its name. */
function mend(text: string) {
  const told = text.trim().replace(/(?<![。！？”])$/, "。");
  const whole = isLetter.test(told) ? bePolite(told) : told;
  const [greeting = "", whom = "", hello = ""] = salutation.exec(whole) ?? [];
  const changes = [...(whom ? [apart] : []), ...(whole === told ? [] : [polite])];
  let body = whole.slice(greeting.length).trimStart();
  for (const { name, mend } of mendings) {
    const mended = mend(body);
    if (mended !== body) changes.push(name);
    body = mended;
  }
  const written = body.match(/[^。！？；\n]+[。！？；\n]*”?/g) ?? [];
  const divided = written.flatMap(divide);
  const sentences = divided.map(ask);
  if (sentences.join() !== divided.join()) changes.push(asked);
  changes.push(...Array(divided.length - written.length).fill(ends));
  return { greeting: whom && `${whom}：\n${hello && `${hello}！`}`, sentences, changes };
}

/** A letter has its request in a paragraph of its own, a story what came later. */
function inParagraphs({ greeting, sentences }: ReturnType<typeof mend>): string {
  const begins = greeting ? isRequest : isStage;
  let length = 0;
  const lines = sentences.map((sentence) => {
    const isNew = begins(sentence) && length > 30;
    length = isNew ? 0 : length + sentence.length;
    return isNew ? `\n${sentence}` : sentence;
  });
  return greeting + lines.join("").replace(/\n+/g, "\n");
}

/** Full stops and lines alone aren't worth their price, nor are few places of a long text. */
export function polish(text: string): Given | undefined {
  const mended = mend(text);
  const { changes } = mended;
  const fewest = Math.min(4, Math.max(2, Math.floor(text.length / 20)));
  if (changes.length < fewest || changes.every((each) => [ends, apart].includes(each)))
    return undefined;
  return { 新文: [inParagraphs(mended)], 改动: [...new Set(changes)] };
}

const orders = ["先说现在", "先说请求", "先说结尾", "先引一句", "列成要点"];

/** The same told in other orders, and in its own if much of it is mended. */
export function rewrite(text: string): Given | undefined {
  const mended = mend(text);
  const told = mended.greeting + mended.sentences.join("");
  const versions = orders.map((name): [string, string[]] => {
    const version = rewriter(rowsOf(name))(told).replaceAll("\\n", "\n");
    return [name, version === told ? [] : [version]];
  });
  if (versions.every(([, version]) => version.length === 0)) return undefined;
  const own = mended.changes.length > 2 ? [inParagraphs(mended)] : [];
  return { ...Object.fromEntries(versions), 原序: own };
}
