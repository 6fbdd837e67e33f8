import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { lengthOf } from "../../../texts/length";

const decides = /决定|结论|总之|因此|最后|是指|分为|主要|过程|[定改][在为到于]/;
const asks =
  /截止|报名|务必|必须|负责|提交|要(?:准备|提交|带|交)|记得|不[能要得准]|[日号点周天一二三四五六]之?前|请(?!假|客)/;
/** "一是", "（2）" and what else only joins sentences. */
const joins =
  /^(?:还有|另外|同时|然后|其次|首先|而且|此外|最后|因此|所以|第.是?|其.|[一二三四五六七八九十]是|[（(]?\d[.、）)])[，、：]?/;

/** "今天主要讲三件事：" says nothing yet, nor does "各位业主，". */
const announces =
  /[^，。：\n]*(?:[几\d二两三四五六七八九十][件个](?:事情?|方面)|[讲说有下]了?[几\d二两三四五六七八九十]点)[：。，]|(?:各位|尊敬的|亲爱的)[^，。：]+[，：]|[^，。：\n]{2,10}[讲说]了?，/g;

/** What nobody may miss: numbers and warnings. */
const exact =
  /禁|罚|风险|危险|注意|小心|过敏|押金|违约|\d|[一二两三四五六七八九十半]个?[月日号点天周年次片分小]|[\d百千万十]+[元块%]|百分之/;

const weigh = (sentence: string, at: number) =>
  (decides.test(sentence) ? 4 : 0) +
  (asks.test(sentence) ? 3 : 0) +
  (exact.test(sentence) ? 2 : 0) +
  (at === 0 ? 1 : 0);

/** What a text keeps coming back to. */
function keywordsIn(text: string): string[] {
  const counts = new Map<string, number>();
  for (const { text: word, tag } of cut(text))
    if (word.length > 1 && /^(?:n|vn|l)/.test(tag))
      counts.set(word, (counts.get(word) ?? 0) + word.length);
  return [...counts]
    .sort(([, one], [, other]) => other - one)
    .slice(0, 5)
    .map(([word]) => word)
    .sort((one, other) => text.indexOf(one) - text.indexOf(other));
}

type Sentence = { text: string; at: number; weight: number };

/** All that have any weight, and others for which there is room, in signs. */
function heaviest(sentences: Sentence[], most: number): Sentence[] {
  let room = most;
  return sentences.filter(({ text, weight }) => {
    room -= text.length;
    return weight > 0 || room >= 0;
  });
}

/** What a text is about, what else matters in it, and what has to be done: as much as this share of it. Nothing of what is short already. */
export function summarize(text: string, share: number): Given | undefined {
  const told = text.replace(announces, "").replace(/，(?=第?[二三四五六]是|第[二三四五六])/g, "。");
  const whole = told.match(/[^。！？!?；;\n]+/g) ?? [];
  // Who writes without full stops means a list; "如果头晕，马上去医院" is one thing of it.
  const clauses =
    told.match(/(?:如果|要是|因为|由于|但是?)[^，。]+，[^，。]+|[^，。！？；\n]+/g) ?? [];
  const sentences = (whole.length < 3 && clauses.length > 4 ? clauses : whole)
    .map((sentence) => sentence.trim().replace(joins, ""))
    .filter((sentence) => sentence.length > 1)
    .map((text, at) => ({ text, at, weight: weigh(text, at) }));
  // What was decided comes first, or else what the text begins with.
  const main = sentences.find((each) => /决定|结论|总之|是指/.test(each.text)) ?? sentences[0];
  if (!main || sentences.length < 3) return undefined;
  const others = sentences
    .filter((sentence) => sentence !== main)
    .sort((one, other) => other.weight - one.weight);
  const kept = heaviest(others, lengthOf(text) * share - main.text.length)
    .sort((one, other) => one.at - other.at)
    .map((sentence) => sentence.text);
  if (kept.length === 0) return undefined;
  const keywords = keywordsIn(told);
  return {
    核心: [`${main.text}。`],
    要点们: kept.filter((sentence) => !asks.test(sentence)),
    待办: kept.filter((sentence) => asks.test(sentence)),
    关键词: [keywords.join("、")],
    关键词一: keywords.slice(0, 1),
  };
}
