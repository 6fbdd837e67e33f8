import type { Piece } from "../../../studio/studio";
import { type Match, matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { isOfOthers, peopleIn, type Wish } from "../../texts/wish";
import { commonWords, taleBook } from "./books";
import { heroIn, pronounOf, relativeIn } from "./theme";

/** "三点" of "半夜三点有人敲门", for "{点：两点}" in a tale. */
const amountIn = (theme: string, unit: string) =>
  new RegExp(`[\\d几半一二两三四五六七八九十百千]+多?${unit}`).exec(theme)?.[0];

/** A tale with all that its theme says for its places. */
function fill({ entry, words }: Match, theme: Wish, book: string): string {
  const isFairy = book === "儿童";
  const [, own = ""] = /\{名：([^{}]+)\}/.exec(entry.text) ?? [];
  const people = peopleIn(theme).map(({ text }) => text);
  const hero = book === "亲情" ? relativeIn(theme) : heroIn(theme, isFairy);
  const places: Record<string, string | undefined> = {
    题: theme.text.replace(/[。！!]$/, ""),
    ...Object.fromEntries(["词", "词二", "词三", "词四"].map((place, at) => [place, words[at]])),
    名: hero ?? own,
    他: pronounOf(hero ?? people[0] ?? own, isFairy),
    伴: people.find((name) => name !== hero),
  };
  // Whoever else is called like the hero gets the hero's usual name.
  const tale = hero && own ? entry.text.replaceAll(hero, own) : entry.text;
  return tale.replace(
    /\{([^{}：]+)(?:：([^{}]+))?\}/g,
    (written, place: string, usual?: string) =>
      places[place] ?? amountIn(theme.text, place) ?? usual ?? written,
  );
}

/** "没来", "不敢" and "最后一次" make another story of what happens. */
const turns = /[没不未](?!是)有?.|最后一/g;

/** "理发店" is told of where somebody's hair is cut; a single "狗" that runs by plays in no tale. */
const isSaidIn = (story: string, { text, tag }: Piece) =>
  text.length === 1
    ? story.split(text).length > (/^v/.test(tag) ? 1 : 3)
    : story.includes(text.slice(0, 2)) || (text.length < 4 && story.includes(text.slice(-2)));

export const isDone = ({ tag, meaning }: Piece) =>
  meaning ? /^(?:act|feat)$/.test(meaning.kind) : /^(?:v|p|ul)/.test(tag);

/** What a tale can't leave out: not how many there are, nor when it is. */
const isMatter = ({ text, tag, meaning }: Piece) =>
  commonWords("重词").includes(text) ||
  ((text.length > 1 || /^(?:thing|food|plant|animal|clothing)$/.test(meaning?.kind ?? "")) &&
    (/^(?:occasion|act)$/.test(meaning?.kind ?? "") || !/^[rmtfqudpxc]/.test(tag)) &&
    !/^(?:hour|weather)$/.test(meaning?.kind ?? "") &&
    !commonWords("轻词").some((word) => text.startsWith(word)));

/** The part of a book with tales that go on from the theme itself, whoever and whatever it names. */
const anybodys = "不论谁";

/** They are told where nothing tells all of a theme. */
const far = 20;

/** How much of a theme a tale tells; nothing if it leaves out a thing that is named, or much of what is done. */
function fitOf(match: Match, theme: Wish, story: string, part: string, isOwn: boolean) {
  // What only repeats the theme tells nothing of it.
  const own = match.entry.text.includes("{题}") ? story.replaceAll(theme.text, "") : story;
  const matter = theme.pieces.filter(isMatter);
  const isMeant = (at: number, length: number) =>
    match.at.some((sign) => sign >= at && sign < at + length);
  const unsaid = matter.filter((piece) => !isSaidIn(own, piece));
  const missing = unsaid.filter((piece) => !isMeant(piece.at, piece.text.length));
  const isTurned = [...theme.text.matchAll(turns)].some(
    ({ 0: turn, index }) => !isMeant(index, 4) && !own.includes(turn),
  );
  // Of "邻居说我昨天来过" a heading that only has 邻居 knows too little.
  const isBare = match.at.length * 4 < theme.text.length;
  const isMuch = missing.length > (isOwn ? match.words.length : 0) / 2;
  const isOpen = part === anybodys;
  // All that is done has to happen to anybody, and where nothing is done, the last thing is what it is about.
  const point = isOpen && theme.pieces.some(isDone) ? undefined : matter.at(-1);
  const isLoose = missing.some((piece) => isDone(piece) === isOpen || piece === point);
  if (isTurned || isLoose || (!isOpen && (isBare || isMuch)) || isOfOthers(story, theme))
    return undefined;
  return match.weight + Number(isOwn) + matter.length - unsaid.length - (isOpen ? far : 0);
}

/** The tales of a book that are about a theme; those of another kind have to tell all of it. */
export const talesFor = (book: string, theme: Wish, isOwn: boolean) =>
  ["故事", anybodys].flatMap((part) =>
    matchesFor(taleBook(book), part, theme, createDice(0)).flatMap((match) => {
      const story = fill(match, theme, book);
      const fit = fitOf(match, theme, story, part, isOwn);
      return fit === undefined ? [] : [{ story, fit }];
    }),
  );
