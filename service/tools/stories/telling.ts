import type { Piece } from "../../../studio/studio";
import { type Match, matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { isDeed, isOfOthers, matterIn, peopleIn, placeOf, type Wish } from "../../texts/wish";
import { commonWords, taleBook } from "./books";
import { heroIn, isOneAdult, pronounOf, relativeIn } from "./theme";

const numeral = "[\\d几半一二两三四五六七八九十百千]";

/** "一朵花" is called "花" once it is known. */
const uncounted = (text: string) => text.replace(/^(?:[一两几三][^\d]|部)(?=.)/, "");

/** "急诊" of "急诊护士" and "退休" of "退休的老师傅" only describe, and places only say where. */
const isAside = ({ text, pieces }: Wish, { at, text: word, meaning }: Piece) =>
  meaning?.kind === "place" ||
  text[at - 1] === "在" ||
  text.slice(at + word.length, at + word.length + 3).includes("的") ||
  pieces.find((next) => next.at === at + word.length)?.meaning?.kind === "person";

/** "摇椅" of "修好了邻居家的旧摇椅" and "做蛋糕" of "学会了做蛋糕": what the event of a theme is about. */
function objectOf(theme: Wish, event = ""): string {
  const from = (placeOf(event, theme) ?? 0) + event.length;
  // What another clause tells is about something else.
  const isBeyond = ({ at }: Piece) => /[，。；！？\n]/.test(theme.text.slice(from, at));
  const named = matterIn(theme).filter(
    (piece) =>
      piece.at >= from &&
      !isBeyond(piece) &&
      piece.meaning?.kind !== "person" &&
      !isAside(theme, piece),
  );
  return uncounted(named.map(({ text }) => text).join(""));
}

/** "{名}", or "{名：小松鼠}" with who usually stands there. */
const blank = /\{([^{}：]+)(?:：([^{}]+))?\}/g;

/** A tale with all that its theme says for its places; those that nothing is known for stay open. */
export function fill({ entry, words }: Match, theme: Wish, book: string, pronoun?: string): string {
  const isFairy = book === "儿童";
  const [, own = ""] = /\{名：([^{}]+)\}/.exec(entry.text) ?? [];
  const hero = book === "亲情" ? relativeIn(theme) : heroIn(theme, isFairy);
  // A stray cat is no company for grown-ups, and neither is a marathon.
  const company = peopleIn(theme).find(
    ({ text, meaning }) =>
      !`他她${hero ?? ""}`.includes(text) &&
      (isFairy || !/^(?:animal|occasion|place)$/.test(meaning?.kind ?? "")),
  )?.text;
  const places: Record<string, string | undefined> = {
    题: theme.text.replace(/[。！!]$/, ""),
    ...Object.fromEntries(["词", "词二", "词三", "词四"].map((place, at) => [place, words[at]])),
    名: hero ?? own,
    亲: relativeIn(theme),
    他: pronoun ?? pronounOf(hero ?? company ?? own, isFairy),
    伴: company,
    物: objectOf(theme, words[0]).replace(company ?? "", "") || undefined,
  };
  // Whoever else is called like the hero gets the hero's usual name; all call themselves "我".
  const tale = hero && hero !== "我" && own ? entry.text.replaceAll(hero, own) : entry.text;
  return tale.replace(blank, (written, place: string, usual?: string) => {
    // "三点" of "半夜三点有人敲门", for "{点：两点}".
    places[place] ??= new RegExp(`${numeral}+多?${place}`).exec(theme.text)?.[0] ?? usual;
    const isFit = isOneAdult(places[place], isFairy) === isOneAdult(usual, isFairy);
    return (isFit || !"名伴".includes(place) ? places[place] : undefined) ?? written;
  });
}

/** "没来", "不敢" and "最后一次" make another story of what happens. */
const turns = /[没不未](?!是)有?.|最后一/g;

/** "理发店" is told of where somebody's hair is cut; a single "狗" that runs by plays in no tale. */
const isSaidIn = (story: string, text: string, tag: string) =>
  text.length === 1
    ? story.split(text).length > (/^v/.test(tag) ? 1 : 3)
    : story.includes(text.slice(0, 2)) || (text.length < 4 && story.includes(text.slice(-2)));

/** What a tale can't leave out: not how many there are, nor when it is. */
const isMatter = ({ text, tag, meaning }: Piece) =>
  commonWords("重词").includes(text) ||
  ((text.length > 1 || /^(?:thing|food|plant|animal|clothing)$/.test(meaning?.kind ?? "")) &&
    (/^(?:occasion|act)$/.test(meaning?.kind ?? "") || !/^[rmtfqudpxc]/.test(tag)) &&
    !/^(?:hour|weather)$/.test(meaning?.kind ?? "") &&
    !commonWords("轻词").some((word) => text.startsWith(word)));

/** Tales of what happens to anybody are told where nothing tells all of a theme. */
const far = 20;

/** A tale with how much of its theme it tells; none if it leaves out someone or something named, or what is done. */
function tell(match: Match, theme: Wish, book: string, isOpen: boolean) {
  const story = fill(match, theme, book);
  // What only repeats the theme tells nothing of it.
  const own = match.entry.text.includes("{题}") ? story.replaceAll(theme.text, "") : story;
  // 〈人〉 only asks for somebody: the tale has to say who.
  const open = match.words.filter((word, group) => !match.entry.about[group]?.includes(word));
  const isMeant = (at: number, length: number) =>
    match.at.some((sign) => sign >= at && sign < at + length) &&
    !open.includes(theme.text.slice(at, at + length));
  const matter = theme.pieces.filter(isMatter);
  const unsaid = matter.filter(({ text, tag }) => !isSaidIn(own, uncounted(text), tag));
  // What happens to anybody still happens to those who are named, and with their things.
  const isMissing = unsaid.some((piece) => {
    const isKnown = isMeant(piece.at, piece.text.length);
    return isOpen ? !isAside(theme, piece) && !(isKnown && isDeed(piece)) : !isKnown;
  });
  const turned = theme.text.match(turns) ?? [];
  const isTurned = turned.some((one) => !own.includes(one) && !isMeant(theme.text.indexOf(one), 4));
  // Of "邻居说我昨天来过" a heading that only has 邻居 knows too little.
  const isBare = !isOpen && match.at.length * 4 < theme.text.length;
  if (isTurned || isMissing || isBare || /\{/.test(own) || isOfOthers(story, theme)) return [];
  return [{ story, fit: match.weight + matter.length - unsaid.length - (isOpen ? far : 0) }];
}

/** The tales of a book that are about a theme. */
export const talesFor = (book: string, theme: Wish) =>
  ["故事", "不论谁"].flatMap((part, rank) =>
    matchesFor(taleBook(book), part, theme, createDice(0)).flatMap((match) =>
      tell(match, theme, book, rank > 0),
    ),
  );
