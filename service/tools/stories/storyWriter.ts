import { refuse } from "../../refusal";
import { knownIn } from "../../texts/bookTexts";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import type { Options } from "../../texts/draft";
import { toldPart } from "../../texts/instructions";
import {
  clausesOf,
  isDeed,
  peopleIn,
  readWish,
  thingsIn,
  toldText,
  withFullMarks,
} from "../../texts/wish";
import { commonWords, taleBook } from "./books";
import { lastOf, tellPlot } from "./plots";
import { talesFor } from "./telling";
import { relativeIn } from "./theme";

interface Wish extends Options {
  theme: string;
  /** What is to happen; without it the writer decides. */
  plot?: string;
  /** The kind of story, as its tab is called. */
  kind: string;
}

/** Books that have tales for one another. */
const shared = ["情感", "亲情", "治愈", "励志", "小说"];

/** In signs. */
const shortestPlan = 24;
/** Two clauses only say how a story begins. */
const isPlan = (text: string) => text.length >= shortestPlan && clausesOf(text).length > 2;

const isGoods = (kind = "") => /^(?:thing|food|plant|clothing)$/.test(kind);

/** What a clause says of the story: "3岁孩子听的" only says whom it is for. */
const toldIn = (said: string) =>
  commonWords("讲给谁").reduce((rest, one) => rest.replaceAll(one, ""), said) && toldPart(said);

/** What can be told now: the theme by itself, a clause of it, or what is near to it. */
function offerFor(theme: string, kind: string): string {
  const isTold = (text: string) => storiesOf(text, kind).length > 0;
  const known = isTold(theme) ? theme : knownIn(theme, isTold);
  if (known) return `只写主题“${known}”，现在就能讲`;
  const [near] = matchesFor(taleBook(kind), "能讲", readWish(theme), createDice(0));
  return `相近的，现在能讲${near?.entry.text}`;
}

/** What a story is about and what happens in it, without what is said to the teller. */
function readStory(wish: Pick<Wish, "theme" | "plot">) {
  const theme = toldText(withFullMarks(wish.theme.trim())) || wish.theme.trim();
  const plot = toldText(withFullMarks((wish.plot ?? "").trim()));
  // "故事里要有一只小刺猬" is said to the teller, and "温馨一点" tells of nobody.
  const orders = clausesOf(plot).filter((clause) => /故事[里中要]/.test(clause));
  const premise = orders.length === 0 && clausesOf(plot).some(toldIn) ? plot : "";
  const wanted = thingsIn(readWish(orders.join().replaceAll("故事", ""))).map(({ text }) => text);
  // "讲给女儿听的" says nothing of the story.
  const told = clausesOf(theme).flatMap((clause) => toldIn(clause) || []);
  // One sentence only says what the story is about.
  const planned = lastOf(plot) !== plot ? premise : [premise, theme].find(isPlan);
  return { subject: told.join("，") || theme, premise, planned, wanted };
}

/** The tales for a plot or, without one, for its theme. */
function talesOf({ subject, premise, wanted }: ReturnType<typeof readStory>, kind: string) {
  if (!premise) return storiesOf(subject, kind, wanted);
  // Whose radio was broken in "爷爷的收音机", and whose scarf is lost? A tale for the plot alone has to tell.
  const theme = readWish(subject);
  const goods = thingsIn(theme).filter(({ meaning }) => isGoods(meaning?.kind));
  const named = [...goods, ...peopleIn(theme)].map(({ text }) => text);
  const tales = storiesOf(premise, kind, [...wanted, ...named]);
  return tales.length > 0 ? tales : storiesOf(`${subject}，${premise}`, kind, wanted);
}

/** One of those that are as long as a writer goes into a subject. */
function pickStory(stories: string[], { seed, room }: Options): string {
  const { length } = stories.sort((one, other) => one.length - other.length);
  const [from, to] = [Math.floor((length * room) / 2), Math.ceil((length * (1 + room)) / 2)];
  return createDice(seed).pick(stories.slice(from, to));
}

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ kind, seed, room, ...wish }: Wish): string {
  const story = readStory(wish);
  const { subject, premise, planned, wanted } = story;
  const scene = planned && tellPlot(planned, kind, seed);
  if (scene) return scene;
  const stories = talesOf(story, kind);
  if (stories.length > 0) return pickStory(stories, { seed, room });
  const unsaid = [lastOf(planned || premise || subject), ...wanted].join("、");
  return refuse(400, `还没有讲“${unsaid.replace(/。/, "")}”的故事。${offerFor(subject, kind)}`);
}

/** The tales that speak of most of a theme; those of its own kind come first. */
function storiesOf(theme: string, kind: string, wanted: string[] = []): string[] {
  // Braces are places in a tale.
  const named = readWish(theme.replace(/[{}]/g, ""));
  const known = relativeIn(named) ? "只有题目 家里人" : "只有题目";
  const subject = named.pieces.some(isDeed) ? named : readWish(named.text, known);
  const others = shared.includes(kind) ? shared : [];
  const books = new Set([kind, ...others, ...(kind === "小说" ? ["悬疑"] : [])]);
  // Where nobody of a family is named, no grandmother comes in.
  if (kind !== "亲情" && !relativeIn(subject)) books.delete("亲情");
  // Of animals alone fairy tales are told.
  const heroes = new Set(peopleIn(subject).map(({ meaning }) => meaning?.kind));
  if (others.length > 0 && heroes.size === 1 && heroes.has("animal")) books.add("儿童");
  const tales = [...books].flatMap((book) => talesFor(book, subject));
  const most = Math.max(...tales.map(({ fit }) => fit));
  const stories = tales.filter(({ fit }) => fit > most - 1).map(({ story }) => story);
  return stories.filter((story) => wanted.every((thing) => story.includes(thing)));
}
