import { readFileSync } from "node:fs";
import { join } from "node:path";
import { pinyin } from "pinyin-pro";

/** Lines that can follow whatever was told, by how they end. */
const answers = readFileSync(join(__dirname, "answers.txt"), "utf8")
  .trim()
  .split("\n")
  .map((row) => row.split(": ").map((part) => part.split(" ")));

/** A line that rhymes with another; the next time it is another one. */
function answerTo(line: string, time: number): string {
  const sound = pinyin(line, { toneType: "none", type: "array", v: true }).at(-1) ?? "";
  const [, lines = []] = answers.find(([ends]) => ends?.some((end) => sound.endsWith(end))) ?? [];
  return lines[time % lines.length] ?? "";
}

/** What users tell doesn't rhyme, but every fourth line can do so with the second. */
export const withRhymes = (told: readonly string[]): string[] =>
  told.flatMap((line, index) => {
    const isThird = index % 3 === 2;
    if (!isThird && index < told.length - 1) return line;
    return [line, answerTo((isThird && told[index - 1]) || line, Math.floor(index / 3))];
  });
