import { refuse } from "../../refusal";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { isOfOthers, readWish, sentencesOf, thingsIn } from "../../texts/wish";
import { taleBook } from "./books";
import { fill } from "./telling";
import { heroIn, isOld, pronounOf } from "./theme";

/** How long a plot may be beside its ending: nobody pays for their own words. */
const mostRepeated = 0.7;

/** "小熊没有生气" tells of no quarrel. */
const isDenied = (plot: string, word: string) =>
  /[没不未别][^，。]{0,2}$/.test(plot.slice(0, plot.indexOf(word)));

/** How a plot calls whom it is about. */
function heroOf(plot: string, isFairy: boolean): string {
  if (/我(?!们)/.test(plot)) return "我";
  const [one, other] = new Set(plot.match(/[他她它](?!们)/g));
  const hero = heroIn(readWish(plot), isFairy) ?? "";
  // Of "小男孩还给她" she is somebody else.
  return one && !other && !isOfOthers(one, readWish(hero)) ? one : pronounOf(hero, isFairy);
}

/** What happens at the end of a plot. */
export const lastOf = (plot: string) => sentencesOf(plot).at(-1) ?? "";

/** What came of a plot; it has to be about what happens last. The best come first. */
function endingsFor(plot: string, kind: string) {
  const book = taleBook("情景");
  const part = book.has(`${kind}收尾`) ? kind : isOld(plot) ? "民间" : "今天";
  const wish = readWish(plot);
  const endings = matchesFor(book, `${part}收尾`, wish, createDice(0)).flatMap((match) => {
    const text = fill(match, wish, part, heroOf(plot, part === "儿童"));
    const isMeant =
      match.entry.about.flat().some((word) => lastOf(plot).includes(word)) &&
      !match.words.some((word) => word && isDenied(plot, word)) &&
      // Whatever comes of it, it is still about what was there.
      thingsIn(wish).some((thing) => thing.tag !== "r" && text.includes(thing.text)) &&
      !text.includes("{");
    return isMeant ? [{ text, heading: match.entry.heading }] : [];
  });
  return endings.filter(({ heading }) => heading === endings[0]?.heading).map(({ text }) => text);
}

/**
 * Tells what its user has planned, if there is an ending for it. Nothing is told between the sentences: only its user
 * knows who was there, and where.
 */
export function tellPlot(plot: string, kind: string, seed: number): string | undefined {
  const endings = endingsFor(plot, kind);
  const ending = endings[seed % endings.length];
  if (!ending) return undefined;
  if (plot.length > ending.length * mostRepeated)
    refuse(400, "情节已经写得很细了。请缩短成三到六句，只写发生了什么，结局由我们来写");
  return `${/[。！？!?…”]$/.test(plot) ? plot : `${plot}。`}\n${ending}`;
}
