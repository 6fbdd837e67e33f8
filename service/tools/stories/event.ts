import type { Piece } from "../../../studio/studio";
import { textOf, type Wish } from "../../texts/wish";
import type { Theme } from "./theme";

export const isDeed = ({ text, tag, meaning }: Piece) =>
  text !== "到" && (meaning ? meaning.kind === "act" : /^[vi]/.test(tag));
const isTime = ({ tag, meaning }: Piece) =>
  meaning ? /^(?:hour|occasion)$/.test(meaning.kind) && tag !== "nz" : /^[tmfa]/.test(tag);
const isAlive = ({ meaning }: Piece) => /^(?:person|animal)$/.test(meaning?.kind ?? "");
const says = (pieces: readonly Piece[], words: RegExp) =>
  pieces.some(({ text }) => words.test(text));

/** "丢了尾巴的小松鼠" and "爷爷留下的果园" only name somebody or something; "捡到一只会说话的猫" tells what happens. */
function isNamed(before: readonly Piece[], who: readonly Piece[]): boolean {
  if (who.some(isDeed) || says(who, /了$|^[被把]/)) return false;
  const first = before.findIndex(isDeed);
  if (first < 0) return !says(before, /^[把从]$/);
  const isOpen = before.slice(0, first).every(isTime);
  const isTold =
    says(before.slice(first), /^(?:是|一.)$/) || says(before.slice(isOpen ? first + 2 : 0), /^了$/);
  return !isTold && (isOpen || before.slice(-1).some(isDeed));
}

/** What happens in a theme, as a story tells it: "小松鼠丢了尾巴", and "我开网约车接到了前妻" where nobody is said to do it. */
export function eventOf({ text, pieces, hero }: Wish & Pick<Theme, "hero">): string | undefined {
  const end = pieces.findLastIndex((piece) => piece.text === "的");
  const [before, who] = [pieces.slice(0, Math.max(end, 0)), pieces.slice(end + 1)];
  const first = pieces.find((piece) => !isTime(piece));
  const isOpen = first && (isDeed(first) || /^[在被给从]$/.test(first.text));
  if (text.includes("，") || !isNamed(before, who)) {
    const isDoer = (piece: Piece, at: number) => isAlive(piece) && pieces[at - 1]?.text === "的";
    const hasDoer = hero?.at === 0 || /^一|我|有人|，[他她它]/.test(text) || pieces.some(isDoer);
    return `${isOpen && !hasDoer ? "我" : ""}${text.replace(/[。！!]$/, "")}`;
  }
  // Things only do what they can: "坛子会哭".
  const isDoer = who.slice(-1).some(isAlive) || /^[会不能]/.test(first?.text ?? "");
  if (end < 0 || !isOpen || !isDoer || says(pieces, /^[和与跟]$|^[里上]$/) || says(before, /成$/))
    return undefined;
  const count = before[0]?.text.startsWith("一") ? 1 : 0;
  return textOf([...before.slice(0, count), ...who, ...before.slice(count)]);
}
