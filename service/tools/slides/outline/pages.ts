import type { Book } from "../../../texts/book";
import { matchesFor } from "../../../texts/choose";
import { createDice } from "../../../texts/dice";
import { readWish } from "../../../texts/wish";
import { type Chapter, type Draft, type Page, type Point, pointOf } from "./draft";

/** As far as phones read them. */
const most = { chapters: 6, pages: 3, points: 5, title: 40, content: 120 };

const cut = (text: string, length: number) =>
  [...text].length > length ? `${[...text].slice(0, length - 1).join("")}…` : text;

/** What users say before what they want to have on a page. */
const lead = /^(?:内容|主要|重点)*(?:包括|包含|要讲|讲讲|讲解|讲|要有|安排了?|还有|有|要|是)(?=..)/;

/** "讲考勤、报销、安全" names three pages; what was done stays together. */
function named(page: Page): Page[] {
  if (!["讲解", "介绍", "筹备"].includes(page.part)) return [page];
  const titles = page.title.replace(lead, "").split(/、|和(?=\p{Script=Han}{2,4}$)/u);
  return titles.map((title) => ({ ...page, title: title.trim() }));
}

/** Says more of what a user has only named: what is known of it, or else how to tell it, each time another way. */
function explained(page: Page, book: Book, turn: number): Page {
  if (page.part === "") return page;
  const wish = readWish(page.title);
  const [known] = page.part === "讲解" ? matchesFor(book, "章节", wish, createDice(0)) : [];
  const matches = matchesFor(book, page.part, wish, createDice(0));
  const equals = matches.filter((match) => match.entry.heading === matches[0]?.entry.heading);
  const { entry } = known ?? equals[turn % equals.length] ?? {};
  const more = entry?.text.split("\n").flatMap((line) => /^\s*· (.+)$/.exec(line)?.[1] ?? []) ?? [];
  const isLong = [...page.title].length > most.title;
  const whole = isLong ? [{ subtitle: "", content: page.title }] : [];
  return { ...page, points: [...whole, ...page.points, ...more.map(pointOf)] };
}

/** Every point has something that it is about. */
function complete(page: Page, book: Book): Page {
  const aspectOf = (text: string) =>
    matchesFor(book, "方面", readWish(text), createDice(0))[0]?.entry.text ?? "";
  const points = page.points.slice(0, most.points).map(({ subtitle, content }) => ({
    subtitle: cut(subtitle || aspectOf(content), most.title),
    content: cut(content, most.content),
  }));
  return { ...page, title: cut(page.title, most.title), points };
}

const numerals = "一二三四五六";

const chunks = <Item>(items: readonly Item[], size: number): Item[][] =>
  items.length === 0 ? [] : [items.slice(0, size), ...chunks(items.slice(size), size)];

/** Several things on a page, each with the first that there is to say of it. */
function together({ title, pages }: Chapter): Page[] {
  const [{ part = "" } = {}] = pages;
  const groups = chunks(pages, Math.ceil(pages.length / (most.pages * most.points)));
  const points = groups.map(([first, ...others]): Point => {
    const { subtitle = "", content = "" } = first?.points[0] ?? {};
    const more = others.length > 0 ? others.map((page) => page.title) : [`${subtitle}：${content}`];
    return { subtitle: first?.title ?? "", content: more.join("；") };
  });
  return chunks(points, most.points).map((some) => ({ title, part, points: some }));
}

/** Who has much to tell gets more chapters for it, or fuller pages where there is no room for more. */
function divided(chapters: Chapter[]): Chapter[] {
  let room = most.chapters - chapters.length;
  return chapters.flatMap((chapter) => {
    const { title, pages } = chapter;
    const parts = chunks(pages, most.pages);
    if (parts.length === 1) return chapter;
    if (parts.length - 1 > room) return { title, pages: together(chapter) };
    room -= parts.length - 1;
    return parts.map((part, index) => ({ title: `${title}（${numerals[index]}）`, pages: part }));
  });
}

/** Fills what a book has planned, and makes it fit the pages that a talk may have. */
export function withPages(draft: Draft, book: Book, seed: number): Draft {
  const known = draft.chapters.flatMap(({ pages }) => pages.flatMap(({ points }) => points));
  // What the talk speaks of anyway needs no page of its own.
  const isSaid = ({ part, title }: Page) =>
    part === "讲解" && known.some(({ subtitle }) => subtitle.includes(title));
  const chapters = draft.chapters
    .map(({ title, pages }) => ({
      title,
      pages: pages
        .filter((page) => page.title !== draft.title)
        .flatMap(named)
        .filter((page) => !isSaid(page))
        .map((page, index) => explained(page, book, seed + index)),
    }))
    .filter(({ pages }) => pages.length > 0);
  // What the user has told comes last, and is in any talk.
  const fitting = chapters.toSpliced(most.chapters - 1, chapters.length - most.chapters);
  return {
    ...draft,
    chapters: divided(fitting).map(({ title, pages }) => ({
      title,
      pages: pages.map((page) => complete(page, book)),
    })),
  };
}

/** How many pages a talk has. */
export const pagesIn = ({ chapters }: Draft) => chapters.flatMap(({ pages }) => pages).length;

/** Leaves out pages of the fullest chapter until a talk is short enough, but nothing that its user has told. */
export function shortened(draft: Draft, length: number): Draft {
  const isSpare = ({ part }: Page) => part === "";
  const spare = draft.chapters.filter(({ pages }) => pages.length > 1 && pages.some(isSpare));
  if (pagesIn(draft) <= length || spare.length === 0) return draft;
  const fullest = spare.reduceRight((one, other) =>
    other.pages.length > one.pages.length ? other : one,
  );
  const last = fullest.pages.findLast(isSpare);
  const chapters = draft.chapters.map((chapter) =>
    chapter === fullest
      ? { ...chapter, pages: chapter.pages.filter((page) => page !== last) }
      : chapter,
  );
  return shortened({ ...draft, chapters }, length);
}
