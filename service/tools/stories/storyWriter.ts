import { refuse } from "../../refusal";
import { createDice } from "../../texts/dice";
import { taleBook } from "./books";
import { talesFor, weightOf } from "./casting";
import { tellPlot } from "./plots";
import { tell, worldOf } from "./telling";
import { readTheme, type Theme } from "./theme";

interface Wish {
  theme: string;
  /** What is to happen; without it the writer decides. */
  plot?: string;
  /** The kind of story, as its tab is called. */
  kind: string;
  seed: number;
  /** How long a tale may be beside others that fit as well: from 0 to 1. */
  room: number;
}

/** Books that have tales for one another. */
const shared = ["情感", "亲情", "治愈", "励志", "小说"];

/** In signs: a plot that was written as one, and one that stands where the theme belongs. */
const shortestPlot = 8;
const shortestInTheme = 24;
/** A theme that tells more than this is a plot. */
const mostClauses = 2;

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ kind, seed, room, theme, plot = "" }: Wish): string {
  const clauses = theme.split(/[，。；\n]/).filter(Boolean);
  const isPlot = theme.length >= shortestInTheme && clauses.length > 1;
  const planned = plot.trim().length >= shortestPlot ? plot : theme;
  const tellPlanned = () => tellPlot({ plot: planned.trim(), kind, seed });
  if (planned !== theme || (isPlot && clauses.length > mostClauses)) return tellPlanned();
  // Braces are places in a tale.
  const subject = readTheme(theme.replace(/[{}]/g, ""));
  // What had a price is told, whatever chance brings.
  const stories = [seed, 0]
    .map((chance) => storiesOf(subject, kind, chance))
    .find(({ length }) => length > 0);
  if (stories) {
    const { length } = stories.sort((one, other) => one.length - other.length);
    const [from, to] = [Math.floor((length * room) / 2), Math.ceil((length * (1 + room)) / 2)];
    return createDice(seed).pick(stories.slice(from, to));
  }
  if (isPlot) return tellPlanned();
  return refuse(
    400,
    `还没有讲“${theme}”的故事。请写两三句情节：谁遇到了什么事，后来怎样，故事就照着它讲`,
  );
}

/** The tales that speak of most of a theme. What fits almost any is told where nothing else does. */
function storiesOf(theme: Theme, kind: string, seed: number): string[] {
  // A novel about an animal alone is a fairy tale.
  const fairyTales = theme.hero?.isAnimal ? ["儿童"] : [];
  const far = kind === "小说" ? ["悬疑", "民间", ...fairyTales] : [];
  const books = [...new Set([kind, ...(shared.includes(kind) ? shared : []), ...far])];
  const found = ["故事", "别的故事"].map((part) =>
    books.flatMap((book, shelf) =>
      talesFor(book, part, theme, createDice(seed)).flatMap((tale) => {
        const openings = ["", ...(taleBook(book).get("开头") ?? []).map(({ text }) => text)];
        const text = (openings[seed % openings.length] ?? "") + tale.text;
        const told = tell({ ...tale, text }, theme, worldOf(book, kind));
        return told ? [{ ...told, fits: weightOf(tale) + told.said - shelf }] : [];
      }),
    ),
  );
  const tales = found.find(({ length }) => length > 0) ?? [];
  const most = Math.max(...tales.map(({ fits }) => fits));
  return tales.filter(({ fits }) => fits === most).map(({ story }) => story);
}
