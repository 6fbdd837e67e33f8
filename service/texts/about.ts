import { cut } from "../../studio/studio";

/** A text as signs are looked for in it: where its words begin and end, and how much each says of its topic. */
export interface Topic {
  text: string;
  bounds: Set<number>;
  weights: number[];
}

/** Who, where and when is less of a topic than what happens. */
const aside = /^(?:person|hour|season|weather|place)$/;
/** What those weigh at most. */
export const weightOfAside = 2;
const clauseEnd = /[，,。；;！!？?\n]/;

/** What lies behind somebody is not what they ask for: "做了八年会计，想转行做烘焙". */
const past =
  /(?:[做当干教开卖]了|以前|原来|之前)[^，。]*(?=，.*(?:想(?!重新|回)|打算|准备|转行|改行|要不要))/g;

/** What they want says most of all. */
const wanted = /(?<!不|没)(?:想(?!不)|打算|准备)[^，。]{2,}/g;

/** The same where only counts what happens, and not to whom. */
export function matterOf(text: string): Topic {
  const topic = topicOf(text);
  const weights: number[] = topic.weights.map((weight) => (weight > weightOfAside ? 2 : 1));
  for (const { index, 0: told } of text.matchAll(wanted))
    weights.fill(3, index, index + told.length);
  for (const { index, 0: told } of text.matchAll(past)) weights.fill(0, index, index + told.length);
  return { ...topic, weights };
}

export function topicOf(text: string): Topic {
  const bounds = new Set([0]);
  const weights: number[] = [];
  const first = text.search(clauseEnd);
  let at = 0;
  for (const piece of cut(text)) {
    const begin = text.indexOf(piece.text, at);
    at = begin + piece.text.length;
    bounds.add(begin).add(at);
    const kind = piece.meaning?.kind ?? "";
    const told = /hour|season/.test(kind)
      ? 0.5
      : aside.test(kind) || /^[mqt]/.test(piece.tag)
        ? 1
        : 3;
    const weight = first < 0 || begin < first ? 2 * told : told;
    for (let sign = begin; sign < at; sign++) weights[sign] = weight;
  }
  return { text, bounds, weights };
}

/** How much of a topic a sign names: nothing where it only stands inside of a word, as "皮" in "双皮奶". */
export function named(sign: RegExp, { text, bounds, weights }: Topic): number {
  const found = [...text.matchAll(new RegExp(sign.source, "g"))]
    .filter(({ index, 0: { length } }) => bounds.has(index) || bounds.has(index + length))
    .map(({ index, 0: { length } }) => Math.max(0.1, ...weights.slice(index, index + length)));
  return Math.max(0, ...found);
}
