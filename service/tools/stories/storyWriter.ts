import { refuse } from "../../refusal";
import { knownIn } from "../../texts/bookTexts";
import { createDice } from "../../texts/dice";
import { toldPart } from "../../texts/instructions";
import {
  clausesOf,
  peopleIn,
  readWish,
  sentencesOf,
  thingsIn,
  withFullMarks,
} from "../../texts/wish";
import { commonWords } from "./books";
import { tellPlot } from "./plots";
import { isDone, othersOf, talesFor } from "./telling";
import { relativeIn } from "./theme";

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

/** "故事里要有一只小刺猬" is said to the teller. */
const isOrder = (clause: string) => /故事[里中要]/.test(clause);

/** What a clause says of the story: "3岁孩子听的" only says whom it is for. */
const toldIn = (said: string) =>
  commonWords("讲给谁").reduce((rest, one) => rest.replaceAll(one, ""), said) && toldPart(said);

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ kind, seed, room, ...wish }: Wish): string {
  const [theme = "", plot = ""] = [wish.theme, wish.plot ?? ""].map((text) =>
    withFullMarks(text.trim()),
  );
  // One sentence isn't a plan yet: it says what the story is about, or how it is to be.
  const isLong = plot.length >= shortestPlot;
  if (isLong && sentencesOf(plot).length > 1) return tellPlot({ plot, kind, seed });
  const orders = clausesOf(plot).filter(isOrder);
  const isPremise = isLong && orders.length === 0;
  const wanted = thingsIn(readWish(orders.join("，"))).flatMap(({ text }) =>
    text === "故事" ? [] : text,
  );
  // "讲给女儿听的" says nothing of the story.
  const told = clausesOf(theme).flatMap((clause) => toldIn(clause) || []);
  const subject = isPremise ? plot : told.join("，") || theme;
  const stories = storiesOf(subject, kind).filter((story) =>
    wanted.every((thing) => story.includes(thing)),
  );
  if (stories.length > 0) {
    const { length } = stories.sort((one, other) => one.length - other.length);
    const [from, to] = [Math.floor((length * room) / 2), Math.ceil((length * (1 + room)) / 2)];
    return createDice(seed).pick(stories.slice(from, to));
  }
  // Two clauses only say how a story begins.
  const isPlot = (text: string) => text.length >= shortestInTheme && clausesOf(text).length > 2;
  if (isPremise && isPlot(plot)) return tellPlot({ plot, kind, seed });
  if (isPlot(theme)) return tellPlot({ plot: theme, kind, seed });
  const known = knownIn(subject, (clause) => storiesOf(clause, kind).length > 0);
  const advice = known ? `只写“${known}”，现在就能讲。` : othersOf(kind, readWish(theme));
  return refuse(
    400,
    `还没有讲“${[theme, ...wanted].join("、")}”的故事。${advice}也可以写几句情节，由我们接着讲下去`,
  );
}

/** The tales that speak of most of a theme; those of its own kind come first. */
function storiesOf(theme: string, kind: string): string[] {
  // Braces are places in a tale.
  const named = readWish(theme.replace(/[{}]/g, ""));
  const known = relativeIn(named) ? "只有题目 家里人" : "只有题目";
  const subject = named.pieces.some(isDone) ? named : readWish(named.text, known);
  const others = shared.includes(kind) ? shared : [];
  // Where nobody of a family is named, no grandmother comes in.
  const near = others.filter((book) => book !== "亲情" || relativeIn(subject));
  // Of animals alone fairy tales are told.
  const heroes = peopleIn(subject);
  const isFairy = heroes.length > 0 && heroes.every(({ meaning }) => meaning?.kind === "animal");
  const fairyTales = isFairy && others.length > 0 ? ["儿童"] : [];
  const books = new Set([kind, ...near, ...fairyTales, ...(kind === "小说" ? ["悬疑"] : [])]);
  const tales = [...books].flatMap((book) => talesFor(book, subject, book === kind));
  const most = Math.max(...tales.map(({ fit }) => fit));
  return tales.filter(({ fit }) => fit > most - 1).map(({ story }) => story);
}
