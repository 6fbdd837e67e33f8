import { readFileSync } from "node:fs";
import { join } from "node:path";
import { readBrief } from "../picture/brief";
import { type Missing, undrawable } from "../picture/canDraw";
import { dyed } from "../picture/schemes";
import type { Colour } from "../renderer/colour";
import { createPartReader } from "../words/partReader";
import { readWish, type Word } from "../words/readWish";
import { type Written, writtenIn } from "../words/written";
import { lookFor } from "./briefOf";
import { type Chart, chartIn, signOf } from "./chartIn";
import { inkworkIn } from "./landscapes/painting";
import { isBrushwork, type LookName } from "./looks";
import { signFor } from "./sprigs";

/** What the parts of a wish for letter paper, cards or certificates are there for. */
const read = createPartReader({
  marks: {
    /** What it will be: "信纸". */ sheet: "=",
    /** What is seen at its edge. */ edge: "^",
    /** Tells that the rest stays empty. */ free: "@",
    look: "~",
    title: "#",
    /** A picture of its own, which no frame is. */ scene: "$",
    order: "",
  },
  order: "order",
  quoted: ["title"],
  examples: readFileSync(join(__dirname, "frameWishes.txt"), "utf8"),
});

/** Something at the edge of a sheet, in words with its own colour: "红色的气球". */
export interface Ornament {
  text: string;
  word: Word;
}

export interface Framing {
  ornaments: readonly Ornament[];
  /** They are in its corners only, or in one of them: "右下角". */
  corner?: string | undefined;
  titles: readonly Written[];
  /** The colours of the whole sheet, where words name them. */
  colours: readonly Colour[];
}

/** What tells of the frame itself, or of how something looks. */
const isMade = ({ kind }: Word) =>
  /^(?:idea|colour|act|feat|feeling|style|view|body)$/.test(kind ?? "");

const colourOf = (word: Word, words: readonly Word[]) =>
  words.find(({ kind, of }) => kind === "colour" && of === word);

/** Each of these words that names something, with its colour. */
const ornamentsIn = (words: readonly Word[], all = words): Ornament[] =>
  words
    .filter((word) => !word.isDenied && (!isMade(word) || signFor(word.text)))
    .map((word) => ({ word, text: `${colourOf(word, all)?.text ?? ""}${word.text}` }));

/** What goes with the occasion that a sheet is for. */
const usualFor = (words: readonly Word[]): Ornament[] =>
  words
    .filter(({ kind }) => kind === "occasion")
    .flatMap((word) => {
      if (word.draws.setting === "lanterns") return ornamentsIn(readWish("灯笼、福字").words);
      return word.draws.thing ? [{ text: word.text, word }] : [];
    });

/** Each way to lay out a drawing asks for it again. */
let last: { text: string; framing: Framing | undefined } | undefined;

/** What stands around free space, if a wish asks for that; nothing for all other drawings. */
export function frameIn(text: string): Framing | undefined {
  if (last?.text !== text) last = { text, framing: findFrame(text) };
  return last.framing;
}

function findFrame(text: string): Framing | undefined {
  const parts = read(text);
  const has = (...wanted: string[]) => parts.some(({ role }) => wanted.includes(role));
  if (!has("edge") || !has("sheet", "free") || has("scene")) return undefined;
  const { words } = readWish(text);
  // Window flowers and marks of shops have borders of their own.
  if (words.some(({ draws }) => /^(?:papercut|mark)$/.test(draws.look ?? ""))) return undefined;
  const wordsOf = (wanted: string) =>
    words.filter(({ at }) =>
      parts.some(
        (part) => part.role === wanted && at >= part.at && at < part.at + part.text.length,
      ),
    );
  const named = ornamentsIn(wordsOf("edge"), words);
  const isOwn = ({ of }: Word) => named.some(({ word }) => word === of);
  return {
    ornaments: named.length > 0 ? named : usualFor(wordsOf("sheet")),
    corner: parts.find((part) => part.role === "order" && part.text.includes("角"))?.text,
    colours: words
      .filter((word) => word.kind === "colour" && !isOwn(word))
      .flatMap(({ draws: { tint } }) => (tint === undefined ? [] : [dyed(tint)])),
    titles: writtenIn(text).filter((one) =>
      parts.some(({ role, text }) => role === "title" && text.includes(one.text)),
    ),
  };
}

/** A place stands at no edge, nor does what only adds to one. */
function undrawnIn({ text, word }: Pick<Ornament, "text"> & { word: Named }): Missing | undefined {
  if (signFor(word.text)) return undefined;
  const isView = /view|room/.test(readBrief(text, 0).subject.kind);
  return undrawable(readWish(text)) ?? (isView ? { ...word, name: word.text } : undefined);
}
type Named = Pick<Word, "text" | "at" | "kind">;

/** All that has neither a sign nor a picture, by name. */
function undrawnOnChart(text: string, { items }: Chart): Missing | undefined {
  if (items.length === 0) return { name: "没有写出来的步骤", at: 0 };
  const undrawn = items.filter(
    (item) => !signOf(item) && undrawnIn({ text: item, word: { text: item, at: 0 } }),
  );
  if (undrawn.length === 0) return undefined;
  return { name: undrawn.join("、"), at: text.indexOf(undrawn[0]!), isSide: true };
}

/** "要很帅" says how all of it is to look, and is nothing that one could miss. */
const withoutPraise = (text: string) =>
  text.replace(
    /(?:要|得)?(?:很|非常|特别|超级|十分)\p{Script=Han}{1,2}(?=[，。；！\s]|$)/gu,
    (praise) => " ".repeat(praise.length),
  );

/** The first that nobody can draw, on a picture, a chart or around free space. */
export function undrawnOnSheet(text: string, look: LookName = "clear"): Missing | undefined {
  const chart = chartIn(text);
  if (chart) return undrawnOnChart(text, chart);
  const frame = frameIn(text);
  // What painters in ink have a way of their own for is counted by them.
  if (!frame && isBrushwork(lookFor(look, text)) && inkworkIn(text)) return undefined;
  if (!frame) return undrawable(readWish(withoutPraise(text)));
  return frame.ornaments.map(undrawnIn).find(Boolean);
}
