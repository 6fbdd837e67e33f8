import type { Piece } from "../../studio/studio";
import type { Entry } from "./book";
import { firstFor, rowsOf, subjectOf, without, wordsOf } from "./rules";
import { clausesOf, peopleIn, readWish, type Wish } from "./wish";

/** In signs: what is longer than a wish tells a story. */
const longestWish = 200;

/** "累死了", "打不死", "死线" and "想死你了" say nothing of dying, nor does "这个活" of living. */
function isLoose({ text: word, at }: Piece, { pieces, text }: Wish): boolean {
  const earlier = pieces.filter((piece) => piece.at < at).reverse();
  if (word === "活") return /^(?:的|[这那][个些]?)$/.test(earlier[0]?.text ?? "");
  if (word !== "死") return false;
  const after = text.slice(at + 1);
  if (/^(?:[你我他她人]|了.{1,3}[次回])/.test(after)) return true;
  const isLinked = /^[不到]$/.test(earlier[0]?.text ?? "");
  const { text: before = "", tag = "", meaning } = earlier[isLinked ? 1 : 0] ?? {};
  if (wordsOf("想").includes(before)) return false;
  // "热" is taken for a noun.
  const isState = /^[av]/.test(tag) || (tag === "n" && before.length === 1 && !meaning);
  const isOutcome = isState && (isLinked || after.startsWith("了"));
  return isOutcome || /^ng?$/.test(pieces.find((piece) => piece.at > at)?.tag ?? "");
}

/** Whether a clause says one of these. A single character has to be a word of its own, such as "江" of "江里". */
function says(wish: Wish, signs: readonly string[]): boolean {
  const isSign = ({ text, tag }: Piece) =>
    signs.includes(text.replace(/(?<=^.)[里上下边过着进到瓶会]$/, "")) ||
    (/^n/.test(tag) && !/[死活]$/.test(text) && signs.includes(text.slice(-1)));
  return (
    signs.some((sign) => sign.length > 1 && wish.text.includes(sign)) ||
    wish.pieces.some((piece) => isSign(piece) && !isLoose(piece, wish))
  );
}

/** Titles of works and posters say nothing of whoever writes them. */
function withoutTitles(text: string, tool: string): string {
  const rest = text.replace(/《[^》]*》/g, "");
  return /海报/.test(tool + text) ? rest.replace(/标题[^，。；！\n]*/g, "") : rest;
}

/** Pets and plants die, too, and games are only played; but no pet wants to, or says "活着没意思". */
function isOfOthers(clause: string, written: string, isPlain: boolean): boolean {
  if (clause.includes("想")) return false;
  if (wordsOf("旁的").some((word) => written.includes(word))) return true;
  if (isPlain && !/死|活(?![着不])/.test(clause)) return false;
  const lives = isPlain ? ["animal", "plant"] : ["animal"];
  const isLife = ({ meaning }: Piece) => lives.includes(meaning?.kind ?? "");
  return readWish(written).pieces.some(isLife);
}

/** "被裁了，不想活了": who tells of nobody else speaks of themselves, also without saying so. */
const isAlone = (text: string) =>
  (text.includes("我") || !/[他她]/.test(text)) &&
  peopleIn(readWish(text)).every(({ text: name }) => /^[我他她]$/.test(name));

/** What somebody is told who speaks of wanting to die, or asks how to help who does. */
export function despairIn(text: string, tool: string): Entry | undefined {
  const written = without(withoutTitles(text, tool), wordsOf("不算"));
  const isStory = written.length > longestWish;
  const subject = subjectOf(tool) ?? "";
  const isOwn = !isStory && (subject !== "" || wordsOf("替自己说话").includes(tool));

  function isDespair(clause: string): boolean {
    const wish = readWish(clause);
    const rows = rowsOf("自己不想活").filter(
      ({ about, not }) =>
        about.every((signs) => signs.includes(subject) || says(wish, signs)) && !says(wish, not),
    );
    if (rows.length === 0) return false;
    const isWanted = says(wish, wordsOf("想"));
    if (isWanted && clause.includes("我")) return true;
    // What takes two words to say may mean many things: films let cameras jump from roofs.
    const isPlain = rows.some(({ about }) => about.length === 1);
    if (isOwn && !isOfOthers(clause, written, isPlain)) return true;
    return isWanted && isPlain && !isStory && isAlone(written);
  }

  // "她说：“我不想活了”" tells a story.
  const told = isOwn ? written : written.replace(/(?<=[他她][^“"「]*)[“"「][^”"」]*[”"」]/g, "");
  const isMeant = clausesOf(told).some(isDespair) || (isOwn && firstFor("告别", written));
  return isMeant ? rowsOf("自己不想活")[0] : undefined;
}
