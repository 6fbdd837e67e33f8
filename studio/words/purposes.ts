import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader, type Part } from "./partReader";

/** What belongs into a picture, and what only tells the painter for whom and what it is. */
const partsOf = createPartReader({
  marks: { seen: "", purpose: "" },
  order: "purpose",
  quoted: ["seen"],
  examples: readFileSync(join(__dirname, "pictureWishes.txt"), "utf8").replace(/^(?!.*\/)/gm, "，"),
  // What is wrongly seen costs less than what is lost.
  doubt: 9,
});

/** Whoever writes more tells a story. */
const longest = 120;

type Purpose = Omit<Part<string>, "role">;
/** A film asks for the same sentences again and again. */
const known = new Map<string, Purpose[]>();

/** Where a wish only tells for whom a picture is, or what for: "给我爸七十大寿", "面包店的头像". */
export function purposesIn(text: string): Purpose[] {
  if (text.length > longest) return [];
  // Whatever stands before a wish, it is read alike.
  const found =
    known.get(text) ??
    partsOf(`，${text}`)
      .filter(({ role }) => role === "purpose")
      .map((part) => ({ text: part.text, at: part.at - 1 }));
  if (known.size > 500) known.clear();
  known.set(text, found);
  return found;
}
