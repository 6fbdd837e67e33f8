import type { Book } from "./book";
import { formsFor } from "./choose";
import { createDice } from "./dice";
import type { Wish } from "./wish";

/** The one or two examples that are most like a wish: what few of them say counts most. */
function nearest(examples: readonly string[], { text }: Wish): string[] {
  const rarityOf = (sign: string) => 1 / examples.filter((each) => each.includes(sign)).length;
  const likeness = (example: string) =>
    [...new Set(example)]
      .filter((sign) => /\p{L}/u.test(sign) && text.includes(sign))
      .reduce((sum, sign) => sum + rarityOf(sign), 0) / Math.sqrt(example.length);
  const [best = "", next] = examples.toSorted((one, other) => likeness(other) - likeness(one));
  return next && likeness(next) >= likeness(best) / 2 ? [best, next] : [best];
}

/** What users are told whose wish a book can't write: what is missing, and what it writes well. */
export function adviceFor(book: Book, wish: Wish, missing = wish.text): string {
  const [advice] = formsFor(book, "请补充", wish, createDice(0));
  const examples = (book.get("能写") ?? []).map(({ text }) => text);
  return (advice?.entry.text ?? "“{没讲到}”还写不贴切，请再写两三句细节。")
    .replaceAll("{没讲到}", missing)
    .replaceAll("{能写}", `“${nearest(examples, wish).join("”“")}”`);
}
