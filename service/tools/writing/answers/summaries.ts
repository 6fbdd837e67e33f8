import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";

const decides = /决定|结论|总之|因此|最后|是指|分为|主要|过程/;
const asks = /截止|报名|务必|必须|需要|不能|负责|准备|提交|完成|之前|[请带]/;
const joins = /^(?:还有|另外|同时|然后|其次|首先|而且|此外|最后|因此|所以|第.|其.)[，、：]?/;

/** Fewer sentences are no longer than what could be said of them. */
const fewest = 3;
/** Of so many sentences all can be told. */
const few = 6;

const weigh = (sentence: string, at: number) =>
  (decides.test(sentence) ? 4 : 0) +
  (asks.test(sentence) ? 3 : 0) +
  (/\d|[一二三四五六七八九十]+[月日号点]/.test(sentence) ? 2 : 0) +
  (at === 0 ? 3 : 0);

/** What a text keeps coming back to. */
function keywordsIn(text: string): string[] {
  const counts = new Map<string, number>();
  for (const { text: word, tag } of cut(text))
    if (word.length > 1 && /^(?:n|vn|l)/.test(tag))
      counts.set(word, (counts.get(word) ?? 0) + word.length);
  return [...counts]
    .sort(([, one], [, other]) => other - one)
    .slice(0, 5)
    .map(([word]) => word);
}

/** The sentence that matters most, the others that matter, and what has to be done; nothing for a short text. */
export function summarize(text: string): Given | undefined {
  const sentences = (text.match(/[^。！？!?；;\n]+/g) ?? [])
    .map((sentence) => sentence.trim())
    .filter((sentence) => sentence.length > 1)
    .map((text, at) => ({ text: text.replace(joins, ""), at, weight: weigh(text, at) }));
  if (sentences.length < fewest) return undefined;
  const [main, ...others] = [...sentences].sort((one, other) => other.weight - one.weight);
  if (!main) return undefined;
  const kept = others
    .slice(0, sentences.length > few ? Math.ceil(sentences.length * 0.6) : others.length)
    .sort((one, other) => one.at - other.at);
  const keywords = keywordsIn(text);
  return {
    核心: [`${main.text}。`],
    要点们: kept.map((sentence) => sentence.text),
    待办: sentences.filter((sentence) => asks.test(sentence.text)).map((sentence) => sentence.text),
    关键词: [keywords.join("、")],
    关键词一: keywords.slice(0, 1),
  };
}
