import { cut, isOldTimes } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { type Match, matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { readWish, sentencesOf, type Wish } from "../../texts/wish";
import { commonWords, taleBook } from "./books";

interface Plot {
  plot: string;
  /** The kind of story, as its tab is called. */
  kind: string;
  seed: number;
  /** How much is told beside what happens, from 0 to 1. */
  room: number;
}

/** Nobody pays for a story that is mostly their own plot. */
const mostRepeated = 1 / 3;
const longest = 2000;
/** Clauses that are shorter belong to the next. */
const shortestStep = 6;

/** Whether somebody or something else takes over, or time goes on: "…，老人把伞给了她". */
function beginsAnew(clause: string): boolean {
  const [first] = cut(clause);
  const isTurn = commonWords("转折").some((word) => clause.startsWith(word));
  return isTurn || /^(?:n|r|t)/.test(first?.tag ?? "");
}

function isOpen(step: string): boolean {
  const isSpeech = commonWords("说话").some((word) => step.includes(`${word}，`));
  return (
    isSpeech ||
    step.length < shortestStep ||
    commonWords("没说完").some((word) => step.endsWith(word))
  );
}

/** What happens in a plot, in the words and the order of its user. */
function stepsOf(plot: string): string[] {
  return sentencesOf(plot).flatMap((sentence) => {
    // Whoever speaks isn't interrupted.
    if (/[“”：「」]/.test(sentence)) return sentence;
    const steps: string[] = [];
    for (const clause of sentence.split("，")) {
      const before = steps.at(-1);
      if (before && (isOpen(before) || !beginsAnew(clause)))
        steps[steps.length - 1] = `${before}，${clause}`;
      else steps.push(clause);
    }
    return steps;
  });
}

/** Whether a step shows what a scene is about: no plane where nobody flies, and no parcel for a "快递员". */
function isSeen({ text, pieces }: Wish, { words }: Match): boolean {
  return words.every((word) => {
    const at = text.indexOf(word);
    const clause = text.lastIndexOf("，", at);
    const isWhole =
      pieces.some((piece) => piece.at === at) &&
      pieces.some((piece) => piece.at + piece.text.length === at + word.length);
    const isDenied = pieces.some(
      (piece) => piece.at > clause && piece.at < at && commonWords("没做").includes(piece.text),
    );
    return isWhole && !isDenied;
  });
}

const closed = (step: string) => (/[。！？!?…”]$/.test(step) ? step : `${step}。`);

/** Tells what its user has planned, with what is seen and heard while it happens. */
export function tellPlot({ plot, kind, seed, room }: Plot): string {
  const dice = createDice(seed);
  const book = taleBook("情景");
  const part = book.has(kind) ? kind : isOldTimes(plot) ? "民间" : "今天";
  const steps = stepsOf(plot.trim()).map((step) => ({ text: closed(step.trim()), scenes: [""] }));
  const used = new Set<string>();
  const tell = () => steps.map(({ text, scenes }) => text + scenes.join("")).join("\n");

  /** Gives each step what suits it best of all that hasn't been said. */
  function addScenes(isAnyAllowed: boolean) {
    let isAnyOpen = isAnyAllowed;
    for (const [at, { text, scenes }] of steps.entries()) {
      const told = steps.slice(0, at).map((step) => step.text);
      const wish = readWish(text);
      // Who or what was there before needs no introduction.
      const isNew = ({ words }: Match) =>
        words.length > 0
          ? words.some((word) => !told.some((step) => step.includes(word)))
          : isAnyOpen;
      const scene = matchesFor(book, part, wish, dice).find(
        (match) => !used.has(match.entry.text) && isNew(match) && isSeen(wish, match),
      );
      if (!scene || tell().length > longest * 0.8) continue;
      if (scene.words.length === 0) isAnyOpen = false;
      used.add(scene.entry.text);
      scenes.push(scene.entry.text);
    }
  }

  addScenes(true);
  if (room > 0.7 || plot.length > tell().length * mostRepeated) addScenes(false);
  const [ending] = matchesFor(book, `${part}收尾`, readWish(plot), dice);
  const story = `${tell()}\n${ending?.entry.text ?? ""}`;
  if (plot.length > story.length * mostRepeated)
    refuse(
      400,
      "情节已经写得很细，写出来大半会是您自己的话。请缩短成三到六句，只写发生了什么，场面由我们来写",
    );
  return story;
}
