import { type Brief, sortPhrases } from "./brief";
import { compose } from "./compose";
import { createDice } from "./dice";
import { wordsOf } from "./fields";
import { type Form, fittingTables, type Tables } from "./form";

interface Options {
  seed: number;
  /** How long the text is where the user hasn't asked for a length: from 0 to 1. */
  room?: number;
}

/** Writes about what the user asked for, in their words and as long as they asked. */
export function writeText(form: Form, brief: Brief, { seed, room = 0.5 }: Options): string {
  const { text, subject, thing, points, field, length } = brief;
  const isSentence = thing !== subject;
  const first = sortPhrases(brief);
  const words = wordsOf(field);
  const tables: Tables = {
    point: words.merit,
    good: words.merit,
    item: words.merit,
    ...words,
    ...fittingTables(
      form,
      `${text}${isSentence ? "\n整句" : ""}${field === "life" ? "\n未知" : ""}`,
    ),
    subject: [subject],
    thing: [thing],
    text: [text.replace(/[。！!？?，,]+$/, "")],
    seconds: [/(\d+)\s*秒/.exec(text)?.[1] ?? "45"],
    more: [points.map((point) => `，${point}`).join("")],
  };
  const write = (size: number, attempt = 0) =>
    compose({ ...form, tables, first, room: size, dice: createDice(seed + attempt) });
  if (!length) return write(room);
  const drafts = sizes.flatMap((size, attempt) => [
    write(size, attempt),
    write(size, attempt + 99),
  ]);
  const distance = (draft: string) => Math.abs(lengthOf(draft) - length);
  const [closest = ""] = drafts.sort((one, other) => distance(one) - distance(other));
  return shortened(closest, length);
}

const sizes = [0, 0.15, 0.3, 0.5, 0.7, 0.9, 1.2, 1.6, 2.2, 3, 4];

/** In characters, as users count them. */
export const lengthOf = (text: string) => text.replace(/\s/g, "").length;

/** Takes out whole sentences, the later ones of the longest paragraph first, until the text fits. */
function shortened(text: string, length: number): string {
  let paragraphs = text
    .split("\n\n")
    .map((paragraph) => paragraph.match(/[^。！？\n]+[^\p{L}\p{N}]*/gu) ?? [paragraph]);
  const total = () => lengthOf(paragraphs.flat().join(""));
  while (total() > length * 1.1) {
    const longest = paragraphs.reduce((one, other) =>
      lengthOf(other.join("")) > lengthOf(one.join("")) ? other : one,
    );
    if (longest.length > 1) longest.pop();
    else if (paragraphs.length > 2)
      paragraphs = paragraphs.filter((paragraph) => paragraph !== longest);
    else break;
  }
  return paragraphs.map((sentences) => sentences.join("").trim()).join("\n\n");
}
