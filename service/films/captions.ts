import * as v from "valibot";
import { parseJson, reader } from "@/core/records";

interface Caption {
  text: string;
  begins: number;
  ends: number;
}

const clause = v.object({ text: v.string(), begins: v.number(), ends: v.number() });
const readCues = reader(
  v.object({ seconds: v.number(), cues: v.array(v.object({ clauses: v.array(clause) })) }),
  "配音时间无法读取，请重新配音",
);

/** Signs that a reader takes in within a second, and the shortest time for a picture. */
const pace = 4.5;
const shortest = 2.5;

/** What can be read while a recording is heard, in lines of so many signs at most. */
export function captionsOf(cues: string, perLine: number) {
  const { seconds, cues: sentences } = readCues(parseJson(cues));
  const clauses = sentences.flatMap((sentence) => sentence.clauses);
  return {
    seconds,
    captions: clauses.flatMap((one) => lines(one, perLine)),
    said: sentences.map((sentence) => joined(sentence.clauses)),
  };
}

const joined = (clauses: Caption[]): Caption => ({
  text: clauses.map(({ text }) => text).join(""),
  begins: clauses[0]?.begins ?? 0,
  ends: clauses.at(-1)?.ends ?? 0,
});

/** The same for a part of a story that nobody tells. */
export function silentCaptions(text: string, perLine: number) {
  const seconds = Math.max(shortest, [...text.trim()].length / pace);
  const clauses = text
    .split(/(?<=[，。！？；：…\n])(?![”’」』）])/)
    .filter((part) => bare(part) !== "");
  const all = clauses.join("").length;
  let ends = 0;
  const captions = clauses.flatMap((part) => {
    const begins = ends;
    ends += (part.length / all) * seconds;
    return lines({ text: part, begins, ends }, perLine);
  });
  return { seconds, captions };
}

/** Quotes, and marks at the end of a line, only tell how it is said. */
const bare = (text: string) =>
  text
    .replace(/[“”"‘’「」]/g, "")
    .trim()
    .replace(/[，。；：、—,;:]+$/, "");

/** Signs of Chinese, and whole words of what is written in letters, which are half as wide. */
const pieces = /[\p{Script=Latin}\d'’.-]+\s*|./gu;
const widthOf = (piece: string) => (/^[\p{Script=Latin}\d]/u.test(piece) ? piece.length / 2 : 1);

/** Shows what is too long for a line in several, one after the other. */
function lines({ text, begins, ends }: Caption, perLine: number): Caption[] {
  const parts = bare(text).match(pieces) ?? [""];
  const width = parts.reduce((sum, piece) => sum + widthOf(piece), 0);
  const count = Math.max(1, Math.ceil(width / Math.max(1, perLine)));
  const found = Array.from({ length: count }, () => "");
  let at = 0;
  let line = 0;
  for (const piece of parts) {
    if (line < count - 1 && at >= Math.round(((line + 1) * width) / count)) line += 1;
    found[line] += piece;
    at += widthOf(piece);
  }
  const part = (ends - begins) / count;
  return found.map((shown, index) => ({
    text: shown.trim(),
    begins: begins + index * part,
    ends: begins + (index + 1) * part,
  }));
}
