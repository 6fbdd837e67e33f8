import { pinyin } from "pinyin-pro";
import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { readLists } from "./lists";
import { couplets } from "./oldPoems";

const { rowsOf } = readLists("signs.txt");
const famous = rowsOf("名联").map((each) => each.split("，"));
/** Signs that answer each other, whichever of a group they are. */
const familyOf = new Map<string, number>();
for (const [index, family] of rowsOf("同类的字").entries())
  for (const sign of family) if (!familyOf.has(sign)) familyOf.set(sign, index);

const readLine = (line: string) => ({
  signs: [...line],
  // What part of speech each sign belongs to, and whether a word begins with it.
  parts: cut(line).flatMap(({ text, tag }) =>
    [...text].map((_, index) => ({ tag: tag[0] ?? "n", begins: index === 0 })),
  ),
  // The first and second tone are level, the others aren't.
  tones: pinyin(line, { toneType: "num", type: "array" }).map((sound) => /[12]$/.test(sound)),
});

type Line = ReturnType<typeof readLine>;

let known: { line: Line; source: string }[] | undefined;

const lines = () =>
  (known ??= [
    ...couplets.flatMap(({ lines, source }) =>
      lines.split("，").map((line) => ({ line, source: `（${source}）` })),
    ),
    ...rowsOf("对得上的句子").map((line) => ({ line, source: "" })),
  ].map(({ line, source }) => ({ line: readLine(line), source })));

/** How well two lines of one length stand side by side: nothing where they share a sign, or end in the same tone. */
function harmonyOf(upper: Line, lower: Line): number {
  const { length } = upper.signs;
  if (length !== lower.signs.length || upper.tones.at(-1) === lower.tones.at(-1)) return 0;
  if (lower.signs.some((sign) => upper.signs.includes(sign))) return 0;
  return lower.signs.reduce((sum, sign, index) => {
    const family = familyOf.get(sign);
    const isAkin = family !== undefined && family === familyOf.get(upper.signs[index] ?? "");
    const [one, other] = [upper.parts[index], lower.parts[index]];
    const isOpposed = index % 2 === 1 && upper.tones[index] !== lower.tones[index];
    return (
      sum +
      (isAkin ? 3 : one?.tag === other?.tag ? 1.5 : 0) +
      (one?.begins === other?.begins ? 0.5 : 0) +
      (isOpposed ? 0.4 : 0)
    );
  }, 0);
}

/** What each sign needs for two lines to be heard as a pair, and how far the others may be behind the best. */
const least = 2.4;
const close = 0.9;
const choice = 3;

/** Answers a line with its own second one, or with lines of old poets; nothing where none stands beside it. */
export function matchCouplet(text: string): Given | undefined {
  const line = text.replace(/[上下]联(?:是|为)?|[^\p{Script=Han}]/gu, "");
  const own = famous.find((pair) => pair.includes(line));
  const upper = readLine(line);
  // The second line ends in a level tone.
  const isSecond = own ? own[1] === line : upper.tones.at(-1);
  const [mine, others] = isSecond ? ["下联", "上联"] : ["上联", "下联"];
  const 出句 = [`${mine}：${line}`];
  if (own) return { 出句, 对句: [`${others}：${own[isSecond ? 0 : 1]}`] };
  const found = lines()
    .map(({ line: lower, source }) => ({ lower, source, score: harmonyOf(upper, lower) }))
    .filter(({ score }) => score >= least * line.length)
    .sort((one, other) => other.score - one.score)
    .filter(({ score }, _, [best]) => score >= (best?.score ?? 0) * close)
    .slice(0, choice);
  const 对句 = found.map(
    ({ lower, source }, index) => `${others}${index + 1}：${lower.signs.join("")}${source}`,
  );
  return found[0] && { 出句, 对句 };
}
