import { cut } from "../../studio/studio";
import { type Brief, isTold } from "./brief";
import type { Dice } from "./dice";
import { wordsOf } from "./fields";
import type { Tables } from "./form";
import { remarksOn } from "./remarks";
import { sortPhrases } from "./sortPhrases";
import { inLines, inThreeLines, saidTo } from "./verses";

/** What somebody posts for their friends, each with a line that suits it, before or behind what happened. */
function captionsFor(text: string, dice: Dice): string[] {
  const told = text.replace(/[。！!]+$/, "");
  return dice
    .shuffled(remarksOn("caption", text))
    .slice(0, 3)
    .map((caption, index) => (index % 2 === 0 ? `${told}。\n${caption}` : `${caption}\n——${told}`));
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

/** What the user has given for the slots of a text, and what follows from it. */
export function givenBy(brief: Brief, known: Tables, dice: Dice) {
  const { text, points, field, account } = brief;
  const { merit, tip } = wordsOf(field);
  // Who tells enough needs nothing of what is usually said.
  const usual = (phrases: Tables[string] = [], most: number) =>
    points.length > 0 ? [] : dice.shuffled(phrases).slice(0, most);
  const isAccount = isTold(brief);
  const sorted = sortPhrases(brief);
  const next = sorted.item.flatMap((item) => remarksOn("follow", item)[0] ?? []);
  return {
    ...sorted,
    ...versesOf(account),
    // What was no good is told as a warning.
    marked: sorted.point.map((point, index) => {
      const isBad = sorted.bad.includes(points[index] ?? "");
      return `${isBad ? "⚠️" : remarksOn("mark", point)[0]} ${point}`;
    }),
    follow: [...new Set(next)].slice(0, 3),
    account: isAccount ? account : [],
    line: text.split(/[，。！？；\s]+/).filter((clause) => clause !== ""),
    signed: dice.shuffled(remarksOn("signature", text)),
    impression: sorted.good.map((point) => `${point}${remarksOn("watched", point)[0] ?? ""}`),
    captions: captionsFor(text, dice),
    reflected: dice.shuffled(remarksOn("thought", text).slice(0, 2)).slice(0, 1),
    inquiry: known.inquiry ?? [],
    paragraph: known.paragraph ?? [],
    tag: topicsIn(text).slice(0, 3),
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
