import { refuse } from "../../refusal";
import type { Book } from "../../texts/book";
import { type Match, matchesFor } from "../../texts/choose";
import { createDice, type Dice } from "../../texts/dice";
import { readWish, type Wish } from "../../texts/wish";
import { commonWords, taleBook } from "./books";
import { stepsOf } from "./steps";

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
/** So many of its steps have to be events that we can tell of. */
const leastSeen = 1 / 3;
const otherwise = 0.4;
/** In signs; the end of a story needs some too. */
const longest = 1800;

/** What happens in the words of its user, and what is seen and heard meanwhile. */
interface Step {
  text: string;
  scenes: Match[];
}

const written = (steps: readonly Step[]) =>
  steps.map(({ text, scenes }) => text + scenes.map(({ entry }) => entry.text).join("")).join("\n");

/** What suits any step, and says nothing of this one. */
const isForAny = ({ words }: Match) => words.length === 0;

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

/** What happens is more to look at than who is there. */
function rankOf({ pieces }: Wish, match: Match): number {
  const isSomeone = (word: string) =>
    pieces.some(({ text, meaning }) => text === word && meaning?.kind === "person");
  return isForAny(match) ? 2 : match.words.every(isSomeone) ? 1 : 0;
}

/** Gives each step the scene that suits it best, each scene once; one step may get what suits any. */
function addScenes(steps: readonly Step[], book: Book, part: string, dice: Dice) {
  for (const [at, step] of steps.entries()) {
    const wish = readWish(step.text);
    const told = steps.flatMap(({ scenes }) => scenes);
    const earlier = written(steps.slice(0, at));
    const [best, next] = matchesFor(book, part, wish, dice)
      .sort((one, other) => rankOf(wish, one) - rankOf(wish, other))
      .filter(({ entry }) => !told.some((match) => match.entry.text === entry.text))
      .filter((match) =>
        isForAny(match)
          ? !told.some(isForAny)
          : // Who or what was there before needs no introduction.
            isSeen(wish, match) && match.words.some((word) => !earlier.includes(word)),
      );
    // Who orders the same plot again reads something else.
    const isOther = next && rankOf(wish, next) === 0 && dice.next() < otherwise;
    const scene = isOther ? next : best;
    if (scene && written(steps).length < longest) step.scenes.push(scene);
  }
}

function tellSteps({ plot, kind, seed, room }: Plot): string {
  const dice = createDice(seed);
  const book = taleBook("情景");
  const isOld = commonWords("从前的人").some((word) => plot.includes(word));
  const part = book.has(kind) ? kind : isOld ? "民间" : "今天";
  const steps: Step[] = stepsOf(plot).map((text) => ({ text, scenes: [] }));
  addScenes(steps, book, part, dice);
  const seen = steps.filter(({ scenes }) => scenes.some((scene) => !isForAny(scene)));
  if (seen.length < steps.length * leastSeen)
    refuse(400, "这段情节还写不出场面。请写清楚谁做了什么、遇见了谁、后来怎样，一件事一句");
  if (room > 0.7 || isRepeated(plot, written(steps))) addScenes(steps, book, part, dice);
  const [ending] = matchesFor(book, `${part}收尾`, readWish(plot), dice);
  return `${written(steps)}\n${ending?.entry.text ?? ""}`;
}

const isRepeated = (plot: string, story: string) => plot.length > story.length * mostRepeated;

/** Tells what its user has planned. What chance makes too short is told as it was when its price was made. */
export function tellPlot(wish: Plot): string {
  const isLong = wish.plot.length > longest * mostRepeated;
  const stories = isLong ? [] : [wish.seed, 0].map((seed) => tellSteps({ ...wish, seed }));
  const story = stories.find((each) => !isRepeated(wish.plot, each));
  if (story) return story;
  return refuse(
    400,
    "情节已经写得很细，写出来大半会是您自己的话。请缩短成三到六句，只写发生了什么，场面由我们来写",
  );
}
