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

/** What has to be kept weighs one or more; of all else that counts which says most of what the text is about. */
const weigh = (sentence: string, keywords: string[]) =>
  (decides.test(sentence) ? 4 : 0) +
  (asks.test(sentence) ? 3 : 0) +
  (exact.test(sentence) ? 2 : 0) +
  keywords.filter((word) => sentence.includes(word)).length / 10;

/** What a text keeps coming back to. */
function keywordsIn(text: string): string[] {
  const counts = new Map<string, number>();
  for (const { text: word, tag, meaning } of cut(text))
    if (word.length > 1 && /^(?:n|vn|l)/.test(tag) && meaning?.kind !== "hour")
      counts.set(word, (counts.get(word) ?? 0) + word.length);
  return [...counts]
    .filter(([word, count]) => count > word.length)
    .sort(([, one], [, other]) => other - one)
    .slice(0, 5)
    .map(([word]) => word)
    .sort((one, other) => text.indexOf(one) - text.indexOf(other));
}

type Sentence = { text: string; at: number; weight: number };

/** What of a text a summary may keep, in signs. */
const share = 0.6;

/** All that have to be kept, and others for which there is room, in signs; nothing where there is too little for the first. */
function heaviest(sentences: Sentence[], most: number): Sentence[] {
  let room = most;
  const kept = sentences.filter(({ text, weight }) => {
    if (weight < 1 && (weight === 0 || room < text.length)) return false;
    room -= text.length;
    return true;
  });
  return room < 0 ? [] : kept;
}

/** What a text is about, what else matters in it, and what has to be done. Nothing of what is short already. */
export function summarize(text: string): Given | undefined {
  const told = text.replace(announces, "").replace(/，(?=第?[二三四五六]是|第[二三四五六])/g, "。");
  const keywords = keywordsIn(told);
  const sentences = (told.match(/[^。！？!?；;\n]+/g) ?? [])
    .map((sentence) => sentence.trim().replace(joins, ""))
    .filter((sentence) => sentence.length > 1)
    .map((text, at) => ({ text, at, weight: weigh(text, keywords) }));
  // What was decided comes first, or else what the text begins with.
  const main = sentences.find((each) => /决定|结论|总之|是指/.test(each.text)) ?? sentences[0];
  // Of less nothing can be spared.
  if (!main || sentences.length < 5) return undefined;
  const others = sentences
    .filter((sentence) => sentence !== main)
    .sort((one, other) => other.weight - one.weight);
  const kept = heaviest(others, lengthOf(text) * share - main.text.length)
    .sort((one, other) => one.at - other.at)
    .map((sentence) => sentence.text);
  if (kept.length === 0) return undefined;
  return {
    核心: [`${main.text}。`],
    要点们: kept.filter((sentence) => !asks.test(sentence)),
    待办: kept.filter((sentence) => asks.test(sentence)),
    关键词: keywords.length > 0 ? [keywords.join("、")] : [],
    关键词一: keywords.slice(0, 1),
  };
}
