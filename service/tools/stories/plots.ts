import { refuse } from "../../refusal";
import type { Book } from "../../texts/book";
import { type Match, matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { readWish, sentencesOf } from "../../texts/wish";
import { taleBook } from "./books";
import { heroIn, isOld, pronounOf, relativeIn } from "./theme";

interface Plot {
  plot: string;
  /** The kind of story, as its tab is called. */
  kind: string;
  seed: number;
}

/** Nobody pays for a story that is mostly their own plot. */
const mostRepeated = 0.4;

/** "小熊没有生气" tells of no quarrel. */
const isDenied = (plot: string, word: string) =>
  /[没不未别][^，。]{0,2}$/.test(plot.slice(0, plot.indexOf(word)));

/** How a plot calls whom it is about. */
function heroOf(plot: string, isFairy: boolean): string {
  if (/我(?!们)/.test(plot)) return "我";
  const [one, other] = new Set(plot.match(/[他她它](?!们)/g));
  return one && !other ? one : pronounOf(heroIn(readWish(plot), isFairy) ?? "", isFairy);
}

/** What came of it. It has to be about what happens last. */
function endingFor({ plot, seed }: Plot, last: string, book: Book, part: string) {
  const isMeant = ({ entry, words }: Match) =>
    entry.about.flat().some((word) => last.includes(word)) &&
    !words.some((word) => word && isDenied(plot, word));
  const relative = relativeIn(readWish(plot));
  const endings = matchesFor(book, `${part}收尾`, readWish(plot), createDice(seed)).filter(
    (match) => isMeant(match) && (relative || !match.entry.text.includes("{亲}")),
  );
  // Who orders the same plot again reads another of them.
  const equals = endings
    .filter(({ entry }) => entry.heading === endings[0]?.entry.heading)
    .sort((one, other) => one.entry.position - other.entry.position);
  return equals[seed % equals.length]?.entry.text
    .replaceAll("{他}", heroOf(plot, part === "儿童"))
    .replaceAll("{亲}", relative ?? "");
}

/** Nothing is told between the sentences of a plot: only its user knows who was there, and where. */
function tellAll(wish: Plot): string {
  const { plot, kind } = wish;
  const book = taleBook("情景");
  const part = book.has(`${kind}收尾`) ? kind : isOld(plot) ? "民间" : "今天";
  const last = sentencesOf(plot).at(-1) ?? "";
  const ending = endingFor(wish, last, book, part);
  if (!ending)
    refuse(
      400,
      `“${last.replace(/[。！!]$/, "")}”以后的事，还写不出合适的结局。可以清空情节，只写主题，由我们来讲完整的故事；也可以换一件事来结尾`,
    );
  return `${/[。！？!?…”]$/.test(plot) ? plot : `${plot}。`}\n${ending}`;
}

/** Tells what its user has planned. What chance makes too short is told as it was when its price was made. */
export function tellPlot(wish: Plot): string {
  const stories = [wish.seed, 0].map((seed) => tellAll({ ...wish, seed }));
  const story = stories.find((each) => wish.plot.length <= each.length * mostRepeated);
  if (story) return story;
  return refuse(
    400,
    "情节已经写得很细，写出来大半会是您自己的话。请缩短成三到六句，只写发生了什么，结局由我们来写",
  );
}
