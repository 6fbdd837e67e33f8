import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { readLists, rewriter } from "./lists";
import { isBreathless, marked, pointsIn } from "./summaries";

const { rowsOf, signOf, rewriterOf } = readLists("wording.txt");

/** Whether a clause begins with what the lists have. */
function startsAs(...names: string[]) {
  const sign = new RegExp(`^${signOf(...names).source}`, "u");
  return (clause: string) => sign.test(clause);
}

const isStage = startsAs("新段");
const isRequest = startsAs("请求");
const isOpening = startsAs("新段", "请求", "开头");
const hasPronoun = startsAs("主语");
const isGoingOn = startsAs("承接");
const isUnfinished = startsAs("没说完");
const isPersonal = startsAs("讲自己");
const salutation = signOf("称呼");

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

const rewordings = (...names: string[]) =>
  names.flatMap((name) => rowsOf(name).map((row) => ({ name, reword: rewriter([row]) })));

/** Two changes that don't know of each other can say a word twice. */
const isDoubled = (text: string) => /(\p{Script=Han}{2,})\1/u.test(text);

/** What lists make of a text, and which of them have changed it, each as often as it did. */
function reworded(text: string, list: ReturnType<typeof rewordings>) {
  const changes: string[] = [];
  const said = list.reduce((before, { name, reword }) => {
    const after = reword(before);
    if (after === before || (isDoubled(after) && !isDoubled(before))) return before;
    changes.push(name);
    return after;
  }, text);
  return { said, changes };
}

const mendings = rewordings(
  "补上了该有的标点",
  "删去了重复、多余的词",
  "换成了书面的说法",
  "改正了错字和语病",
);
const isLetter = signOf("书信");
const polite = "说得更客气";
const courtesies = rewordings(polite);

const asked = "给问句加上了问号";
const ask = rewriterOf(asked);
const ends = "把一口气说到底的长句断开了";
const apart = "称呼单独写一行";

/** A text that reads better, with what was done to it, each place by its name. */
function mend(text: string) {
  const told = text.trim().replace(/(?<![。！？”])$/, "。");
  const { said: whole, changes: first } = reworded(told, isLetter.test(told) ? courtesies : []);
  const [greeting = "", whom = "", hello = ""] = salutation.exec(whole) ?? [];
  const { said: body, changes: then } = reworded(
    whole.slice(greeting.length).trimStart(),
    mendings,
  );
  const changes = [...(whom ? [apart] : []), ...first, ...then];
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

/** Full stops and lines alone aren't worth their price, nor is a "您" for each "你". */
export function polish(text: string): Given | undefined {
  const mended = mend(text);
  const worded = mended.changes.filter((each) => ![ends, apart].includes(each));
  const isOnlyPolite = worded.every((each) => each === polite);
  if (worded.length < 2 || isOnlyPolite || isBreathless(text)) return undefined;
  return { 新文: [inParagraphs(mended)], 改动: [...new Set(mended.changes)] };
}

/** What a text offers, each point with its sign. Nobody wants a story as a list. */
function asList(text: string): string[] {
  const [first = "", ...others] = pointsIn(text);
  const lines = others.map((each) => marked(each, rowsOf("图标"), "✅"));
  const isOffer = lines.some((line) => !/^[✅⏰]/u.test(line));
  const isStory = [first, ...others].some(isPersonal);
  return others.length > 2 && isOffer && !isStory ? [`📣 ${first}`, ...lines] : [];
}

/** Other orders, and words that suit a notice, of which one or two change little. */
const versions = ["先说现在", "先说请求", "先说结尾", "先引一句", "说得正式"].map((name) => ({
  name,
  list: rewordings(name),
  fewest: name === "说得正式" ? 3 : 1,
}));

/** The same told in other orders and words, and as a list. */
export function rewrite(text: string): Given | undefined {
  const { greeting, sentences } = mend(text);
  const told = greeting + sentences.join("");
  const others = versions.map(({ name, list, fewest }): [string, string[]] => {
    const { said, changes } = reworded(told, list);
    return [name, changes.length < fewest ? [] : [said.replaceAll("\\n", "\n")]];
  });
  const given = { ...Object.fromEntries(others), 带图标: greeting ? [] : asList(told) };
  const isNew = Object.values(given).some((each) => each.length > 0);
  return isNew && !isBreathless(text) ? given : undefined;
}
