import { refuse } from "../../refusal";
import { createDice } from "../../texts/dice";
import { taleBook } from "./books";
import { talesFor, weightOf } from "./casting";
import { tellPlot } from "./plots";
import { tell } from "./telling";
import { readTheme, type Theme } from "./theme";

interface Wish {
  theme: string;
  /** What is to happen; without it the writer decides. */
  plot?: string;
  /** The kind of story, as its tab is called. */
  kind: string;
  seed: number;
  /** How much is told beside what happens, from 0 to 1. */
  room: number;
}

/** Where tales of each kind are looked for, the most fitting book first. */
const shelves: Record<string, readonly string[]> = {
  儿童: ["儿童"],
  民间: ["民间"],
  悬疑: ["悬疑"],
  亲情: ["亲情", "情感", "励志"],
  励志: ["励志", "亲情", "小说", "情感", "治愈"],
  小说: ["小说", "励志", "情感", "治愈", "亲情"],
  情感: ["情感", "亲情", "治愈", "励志", "小说"],
  治愈: ["治愈", "情感", "亲情", "励志", "小说"],
};

/** A shorter plan is only another theme. */
const shortestPlot = 24;
const isPlot = (text: string) => text.length >= shortestPlot && /[，。；\n]/.test(text);

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ theme, plot = "", kind, seed, room }: Wish): string {
  const planned = [plot, theme].map((text) => text.trim()).find(isPlot);
  if (planned) return tellPlot({ plot: planned, kind, seed, room });
  const stories = storiesOf(readTheme(theme), kind, seed);
  if (stories.length === 0)
    refuse(
      400,
      `还没有讲“${theme}”的故事。请写两三句情节：谁遇到了什么事，后来怎样，故事就照着它讲`,
    );
  return createDice(seed).pick(stories);
}

/** The tales that speak of most of a theme. What fits almost any is told where nothing else does. */
function storiesOf(theme: Theme, kind: string, seed: number): string[] {
  const found = ["故事", "别的故事"].map((part) =>
    (shelves[kind] ?? []).flatMap((book, shelf) =>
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

const worldOf = (book: string, kind: string) => ({
  isFairy: book === "儿童",
  isFamily: book === "亲情",
  isStrict: kind === "情感" || kind === "治愈",
});
