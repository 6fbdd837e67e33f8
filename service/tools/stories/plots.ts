import { refuse } from "../../refusal";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { readWish, sentencesOf } from "../../texts/wish";
import { taleBook } from "./books";
import { heroIn, isOld, pronounOf, relativeIn } from "./theme";

/** Nobody pays for a story that is mostly their own plot. */
const mostRepeated = 0.4;

/** "小熊没有生气" tells of no quarrel. */
const isDenied = (plot: string, word: string) =>
  /[没不未别][^，。]{0,2}$/.test(plot.slice(0, plot.indexOf(word)));

/** How a plot calls whom it is about. */
function heroOf(plot: string, isFairy: boolean): string {
  if (/我(?!们)/.test(plot)) return "我";
  const [one, other] = new Set(plot.match(/[他她它](?!们)/g));
  return one && !other ? one : pronounOf(heroIn(readWish(plot), isFairy) ?? "", isFairy);
}

/** What happens at the end of a plot. */
export const lastOf = (plot: string) => sentencesOf(plot).at(-1) ?? "";

/** What came of a plot; it has to be about what happens last. The best come first. */
function endingsFor(plot: string, kind: string) {
  const book = taleBook("情景");
  const part = book.has(`${kind}收尾`) ? kind : isOld(plot) ? "民间" : "今天";
  const relative = relativeIn(readWish(plot));
  const endings = matchesFor(book, `${part}收尾`, readWish(plot), createDice(0)).filter(
    ({ entry, words }) =>
      entry.about.flat().some((word) => lastOf(plot).includes(word)) &&
      !words.some((word) => word && isDenied(plot, word)) &&
      (relative || !entry.text.includes("{亲}")),
  );
  return endings
    .filter(({ entry }) => entry.heading === endings[0]?.entry.heading)
    .map(({ entry }) =>
      entry.text
        .replaceAll("{他}", heroOf(plot, part === "儿童"))
        .replaceAll("{亲}", relative ?? ""),
    );
}

/** Tells what its user has planned, if there is an ending for it. Nothing is told between the sentences: only its user knows who was there, and where. */
export function tellPlot(plot: string, kind: string, seed: number): string | undefined {
  const endings = endingsFor(plot, kind);
  const long = endings.filter(({ length }) => plot.length <= (plot.length + length) * mostRepeated);
  if (endings.length > 0 && long.length === 0)
    refuse(
      400,
      "情节已经写得很细，写出来大半会是您自己的话。请缩短成三到六句，只写发生了什么，结局由我们来写",
    );
  const ending = long[seed % long.length];
  return ending && `${/[。！？!?…”]$/.test(plot) ? plot : `${plot}。`}\n${ending}`;
}
