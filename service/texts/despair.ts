import type { Piece } from "../../studio/studio";
import type { Entry } from "./book";
import { rowsOf, subjects, without, wordsOf } from "./rules";
import { clausesOf, peopleIn, readWish, type Wish } from "./wish";

/** In signs: what is longer than a wish tells a story. */
const longestWish = 200;

/** "累死了", "想死你了", "死了三次" and "永远不死" say nothing of dying, nor "店里的活" and "活虾" of living. */
function isLoose({ text: word, at }: Piece, { pieces, text }: Wish): boolean {
  if (word !== "死" && word !== "活") return false;
  const { text: before = "", tag = "" } = pieces.findLast((piece) => piece.at < at) ?? {};
  const after = pieces.find((piece) => piece.at > at);
  const isNamed = /^ng?$/.test(after?.tag ?? "") && after?.meaning?.kind !== "act";
  if (isNamed || word === "活") return isNamed || /^(?:[的点干完]|[这那][个些]?)$/.test(before);
  const isOutcome = /^[av]/.test(tag) && !wordsOf("想").includes(before);
  return (
    (isOutcome && /^了?$/.test(after?.text ?? "")) ||
    /^[不没别到]$/.test(before) ||
    /^(?:[你我他她]|了.{1,3}[次回])/.test(text.slice(at + 1))
  );
}

/**
 * Where a clause says one of these. A single character has to be a word of its own, such as "江" of "江里": 死机 has no 死,
 * and 活动 no 活.
 */
function placeIn(wish: Wish, signs: readonly string[]): number | undefined {
  const long = signs.find((sign) => sign.length > 1 && wish.text.includes(sign));
  if (long) return wish.text.indexOf(long);
  const isSign = ({ text, tag }: Piece) =>
    signs.includes(text.replace(/(?<=^.)[里上下边了过着进到瓶会]$/, "")) ||
    (/^n/.test(tag) && !/[死活]$/.test(text) && signs.includes(text.slice(-1)));
  return wish.pieces.find((piece) => isSign(piece) && !isLoose(piece, wish))?.at;
}

const isBeast = ({ meaning }: Piece) => /^(?:animal|plant)$/.test(meaning?.kind ?? "");

/** Titles of works and posters say nothing of whoever writes them. */
const withoutTitles = (text: string, tool: string) =>
  text.replace(/海报/.test(tool + text) ? /《[^》]*》|标题[^，。；！\n]*/g : /《[^》]*》/g, "");

const hasEach = (text: string, groups: readonly (readonly string[])[]) =>
  groups.every((signs) => signs.some((sign) => text.includes(sign)));

/** Somebody takes leave as if for ever. */
const isFarewell = (written: string) =>
  rowsOf("告别").some(({ about, not }) => hasEach(written, about) && !hasEach(written, [not]));

/** What somebody is told who speaks of wanting to die, or asks how to help who does. */
export function despairIn(text: string, tool: string): Entry | undefined {
  const written = without(withoutTitles(text, tool), wordsOf("不算"));
  const isStory = written.length > longestWish;
  const subject = subjects.find((each) => wordsOf(`${each}的工具`).includes(tool));
  const isOwn = !isStory && (subject !== undefined || wordsOf("替自己说话").includes(tool));
  /** Pets and plants die, too. */
  const isOther = () =>
    hasEach(written, [wordsOf("旁的")]) || readWish(written).pieces.some(isBeast);

  /** "被裁了，不想活了": who tells of nobody else speaks of themselves, also without saying so. */
  const isAlone = () =>
    !isStory &&
    (written.includes("我") || !/[他她]/.test(written)) &&
    peopleIn(readWish(written)).every(({ text: name }) => /^[我他她]$/.test(name));

  /** Whether a clause speaks of dying or of not living. */
  function isDespair(clause: string): boolean {
    const rows = rowsOf("自己不想活")
      .map(({ about, not }) => ({
        not,
        about: about.filter((signs) => !signs.includes(subject ?? "")),
      }))
      .filter(({ about }) => hasEach(clause, about));
    if (rows.length === 0) return false;
    const wish = readWish(clause);
    const isWanted = placeIn(wish, wordsOf("想")) !== undefined;
    const isSaid = (isWanted && clause.includes("我")) || (isOwn && !isOther());
    if (!isSaid && !(isWanted && isAlone())) return false;
    return rows.some(
      ({ about, not }) =>
        // Without a "我" only plain words count: films let cameras jump from roofs.
        (isSaid || about.length === 1) &&
        about.every((signs) => placeIn(wish, signs) !== undefined) &&
        placeIn(wish, not) === undefined,
    );
  }

  // "她说：“我不想活了”" tells a story.
  const told = written.replace(/(?<=[他她][^“"「]*)[“"「][^”"」]*[”"」]/g, (said) =>
    isOwn ? said : "",
  );
  const isMeant = clausesOf(told).some(isDespair) || (isOwn && isFarewell(written));
  return isMeant ? rowsOf("自己不想活")[0] : undefined;
}
