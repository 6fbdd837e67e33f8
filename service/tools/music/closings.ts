import { readFileSync } from "node:fs";
import { join } from "node:path";
import { pinyin } from "pinyin-pro";

/** Lines that close a verse, whatever it tells, by the ends of syllables that they rhyme with. */
const closings = readFileSync(join(__dirname, "closings.txt"), "utf8")
  .trim()
  .split("\n")
  .map((row) => {
    const [ends = "", lines = ""] = row.split(": ");
    return { ends: ends.split(" "), lines: lines.split(" | ") };
  });

/** A line that rhymes with the one before it, as far as there is one; `turn` chooses among them. */
export function closingFor(line: string, turn: number): string[] {
  const sign = line.replace(/[^\p{Script=Han}]+$/u, "").at(-1) ?? "";
  const plain = { toneType: "none", v: true } as const;
  const sounds = [sign, pinyin(sign, plain), pinyin(sign, { ...plain, pattern: "final" })];
  const found = sounds.map((sound) => closings.find(({ ends }) => ends.includes(sound)));
  const lines = found.find(Boolean)?.lines ?? [];
  // A word rhymes with itself only where it is none: "哑了" and "亮了".
  const others = lines.filter((other) => /[了的]$/.test(line) || !other.endsWith(sign));
  return others.slice(turn % others.length).slice(0, 1);
}
