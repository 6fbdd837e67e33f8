import type { Tables } from "./form";

const numerals = "零一两三四五六七八九十";
const span = /(\d+|[一二两三四五六七八九十半]+)个?(周|星期|月|年)/;
const weeksOf: Record<string, number> = { 月: 4.3, 年: 52 };
/** How much of the time is over at the end of each stage. */
const shares = [0.15, 0.4, 0.75, 1];

/** The weeks of four stages, in the time that somebody has; three months where they don't say. */
export function stagesIn(text: string): Tables {
  const [, count = "3", unit = "月"] = span.exec(text) ?? [];
  const amount =
    Number(count) || (count === "半" ? 0.5 : numerals.indexOf(count.replace("二", "两")));
  const weeks = Math.max(4, Math.round(amount * (weeksOf[unit] ?? 1)));
  const ends = shares.map((share, index) => Math.max(index + 1, Math.round(weeks * share)));
  const stages = ends.map((end, index) => {
    const start = (ends[index - 1] ?? 0) + 1;
    return [`stage${index + 1}`, [start === end ? `第${end}周` : `第${start}—${end}周`]];
  });
  return Object.fromEntries(stages);
}
