import { refuse } from "../../refusal";
import type { Book } from "../../texts/book";
import { type Match, matchesFor } from "../../texts/choose";
import { createDice, type Dice } from "../../texts/dice";
import { readWish, sentencesOf, type Wish } from "../../texts/wish";
import { commonWords, taleBook } from "./books";
import { isDeed } from "./event";
import { pronounOf, readTheme } from "./theme";

interface Plot {
  plot: string;
  /** The kind of story, as its tab is called. */
  kind: string;
  seed: number;
}

/** Nobody pays for a story that is mostly their own plot. */
const mostRepeated = 0.4;

/** Whether a step shows what a scene is about: something that happens, and no parcel for a "快递员". */
function isSeen({ text, pieces }: Wish, { words }: Match): boolean {
  const isWhole = (word: string) => {
    const at = text.indexOf(word);
    const clause = text.lastIndexOf("，", at);
    const isDenied = pieces.some(
      (piece) => piece.at > clause && piece.at < at && commonWords("没做").includes(piece.text),
    );
    const ends = pieces.map((piece) => piece.at + piece.text.length);
    return !isDenied && pieces.some((piece) => piece.at === at) && ends.includes(at + word.length);
  };
  const isDone = (word: string) =>
    pieces.some((piece) => word.includes(piece.text) && isDeed(piece));
  return words.every(isWhole) && words.some(isDone);
}

/** What is seen and heard after each step but the last, which has the ending; each scene once. */
function scenesFor(steps: readonly string[], book: Book, part: string, dice: Dice): string[] {
  const told = new Set<string>();
  return steps.slice(0, -1).map((step) => {
    const wish = readWish(step.split("，").at(-1) ?? "");
    const scene = matchesFor(book, part, wish, dice).find(
      (match) => isSeen(wish, match) && !told.has(match.entry.text),
    );
    told.add(scene?.entry.text ?? "");
    return scene?.entry.text ?? "";
  });
}

/** How a plot calls whom it is about. */
function heroOf(plot: string, isFairy: boolean): string {
  if (/我(?!们)/.test(plot)) return "我";
  const [one, other] = new Set(plot.match(/[他她它](?!们)/g));
  const [first = ""] = plot.split(/[，。]/);
  return one && !other ? one : pronounOf(readTheme(first).hero?.text ?? "", isFairy);
}

/** What came of it. What is written for a single thing has to be about what happens last. */
function endingFor({ plot, seed }: Plot, last: string, book: Book, part: string) {
  const isMeant = ({ words }: Match) =>
    words.length > 1 || words.some((word) => last.includes(word));
  const relative = readTheme(plot).relative?.text;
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

function tellSteps(wish: Plot): string {
  const { plot, kind, seed } = wish;
  const book = taleBook("情景");
  const isOld = commonWords("从前的人").some((word) => plot.includes(word));
  const part = book.has(kind) ? kind : isOld ? "民间" : "今天";
  const steps = sentencesOf(plot).map((step) => (/[。！？!?…”]$/.test(step) ? step : `${step}。`));
  const ending = endingFor(wish, steps.at(-1) ?? "", book, part);
  if (!ending)
    refuse(
      400,
      "这段情节还写不出合适的结局。请写清楚最后发生了什么：谁做了什么、找到了什么、和谁怎样了",
    );
  const scenes = scenesFor(steps, book, part, createDice(seed));
  const told = steps.map((step, at) => step + (scenes[at] ? `${scenes[at]}\n` : "")).join("");
  return `${told}\n${ending}`;
}

/** Tells what its user has planned. What chance makes too short is told as it was when its price was made. */
export function tellPlot(wish: Plot): string {
  const stories = [wish.seed, 0].map((seed) => tellSteps({ ...wish, seed }));
  const story = stories.find((each) => wish.plot.length <= each.length * mostRepeated);
  if (story) return story;
  return refuse(
    400,
    "情节已经写得很细，写出来大半会是您自己的话。请缩短成三到六句，只写发生了什么，场面由我们来写",
  );
}
