import { cut } from "../../studio/studio";
import { isAside } from "./account";
import { type Brief, isTold } from "./brief";
import type { Dice } from "./dice";
import { wordsOf } from "./fields";
import type { Tables } from "./form";
import { readerOf } from "./phrases";
import { remarksOn } from "./remarks";
import { sortPhrases } from "./sortPhrases";
import { gistOf, sentencesIn, tellingOf } from "./telling";
import { isPraise } from "./tone";
import { inLines, inThreeLines, saidTo } from "./verses";

/** What somebody posts for their friends: all of it, and what was most about it, each with a line that suits it. */
function captionsFor(text: string, dice: Dice): string[] {
  const own = dice.shuffled(remarksOn("caption", text));
  const [plain = ""] = dice.shuffled(remarksOn("caption", ""));
  const captions = own.includes(plain) ? [plain] : [...own.slice(0, 1), own[1] ?? plain];
  const versions = new Set([`${sentencesIn(text, isAside).join("。")}。`, `${gistOf(text)}。`]);
  return [...versions].map((told, index) => [told, captions[index] ?? ""].join("\n").trim());
}

/** Poems made of what is said to somebody. */
function versesOf(account: string[]) {
  const { said, name } = saidTo(account);
  return {
    poem: said.filter((phrase) => phrase !== name).map(inThreeLines),
    stanza: said.map(inLines),
    // A poem has three thoughts at least.
    few: ["", "", ""].slice(said.length),
  };
}

/** Who has read the title isn't told the same again. */
function belowTitle(first: string, ...others: string[]): string[] {
  const [, next = "", ...clauses] = first.split("，");
  const isSaid = gistOf([first, ...others].join("，")).endsWith(`，${next}`);
  const rest = (isSaid ? clauses : [next, ...clauses]).join("，");
  const [second = "", ...following] = others;
  // A word or two go with what comes next.
  if (rest.length < 8) return [[rest, second].filter(Boolean).join("，"), ...following];
  return [rest, ...others];
}

/** What has happened to whom a text is for, said to them: "你开的小饭馆关门了". */
function seenBy(brief: Brief): string[] {
  const reader = readerOf(brief);
  const isWish = (clause: string) =>
    isAside(clause) || /鼓励|安慰|打气|加油|夸|想.*(?:写|送|发)/.test(clause);
  const told = sentencesIn(brief.text, isWish).join("。");
  // "我爸" is written to as "爸爸".
  const called = told.includes(reader) ? reader : reader.replace(/^(.)\1$/, "$1");
  const [before = "", ...after] = told.split(called);
  if (after.length === 0 || before.length > 12 || /[，。]/.test(before)) return [];
  const said = `你${after.join(called).replace(/^，/, "")}`;
  return said.length < 6 ? [] : [said.replace(/(?<!其)[他她](?!们)/g, "你")];
}

/** The same events below a name, below a title that tells them, and said to whom they happened. */
function toldBy(brief: Brief) {
  const [begun = "", ...sequel] = sentencesIn(brief.text, isAside);
  const telling = tellingOf(brief.text);
  return { telling, sequel: belowTitle(begun, ...sequel), seen: seenBy(brief) };
}

/** What the user has given for the slots of a text, and what follows from it. */
export function givenBy(brief: Brief, known: Tables, dice: Dice) {
  const { text, points, field, account } = brief;
  const { merit, tip } = wordsOf(field);
  // Who tells enough needs nothing of what is usually said.
  const usual = (phrases: Tables[string] = [], most: number) =>
    points.length > 0 ? [] : dice.shuffled(phrases).slice(0, most);
  const isAccount = isTold(brief);
  const sorted = sortPhrases(brief);
  return {
    ...sorted,
    ...versesOf(account),
    // What was no good is told as a warning.
    marked: sorted.point.map((point, index) => {
      const isBad =
        /^(?:别|不要|不能|千万)|小心|当心/.test(point) || sorted.bad.includes(points[index] ?? "");
      return `${isBad ? "⚠️" : remarksOn("mark", point)[0]} ${point}`;
    }),
    unplanned: sorted.plan.length > 0 ? [] : [""],
    best: sorted.good.slice(0, 1),
    strong: sorted.good.filter(isPraise).slice(0, 1),
    worst: sorted.bad.slice(0, 1),
    account: isAccount ? account : [],
    ...toldBy(brief),
    untroubled: sorted.trouble.length + sorted.bad.length > 0 ? [] : [""],
    named: isAccount ? [] : [brief.subject],
    line: text.split(/[，。！？；\s]+/).filter((clause) => clause !== ""),
    signed: dice.shuffled(remarksOn("signature", text)),
    impression: sorted.good.map((point) => `${point}${remarksOn("watched", point)[0] ?? ""}`),
    captions: captionsFor(text, dice),
    inquiry: known.inquiry ?? [],
    paragraph: known.paragraph ?? [],
    tag: topicsIn(text).slice(0, 2),
    unasked: sorted.asked.length > 0 ? [] : ["", ""],
    unoffered: sorted.offered.length > 0 ? [] : [""],
    untold: isAccount ? [] : ["", "", "", ""],
    merits: usual(merit, 2),
    tips: usual(tip, 3),
    advised: usual([""], 1),
  };
}

const topics = /^(?:thing|food|place|animal|clothing|plant|hour|weather)$/;

/** What people would look for to find a text: its things, places and occasions. */
const topicsIn = (text: string) => [
  ...new Set(
    cut(text).flatMap(({ text: word, tag, meaning }) =>
      word.length > 1 && (tag === "ns" || (tag.startsWith("n") && topics.test(meaning?.kind ?? "")))
        ? word
        : [],
    ),
  ),
];
