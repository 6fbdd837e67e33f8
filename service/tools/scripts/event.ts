import type { Piece } from "../../../studio/studio";
import type { Wish } from "../../texts/wish";

const isDeed = ({ text, tag, meaning }: Piece) =>
  text !== "到" && (meaning ? meaning.kind === "act" : /^[vi]/.test(tag));
const isTime = ({ tag, meaning }: Piece) =>
  meaning ? /^(?:hour|occasion)$/.test(meaning.kind) && tag !== "nz" : /^[tmfa]/.test(tag);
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

/** A theme that tells what happens, and doesn't only name who or what it is about. */
export function eventOf({ text, pieces }: Wish): string | undefined {
  const end = pieces.findLastIndex((piece) => piece.text === "的");
  const isOnlyNamed = isNamed(pieces.slice(0, Math.max(end, 0)), pieces.slice(end + 1));
  return text.includes("，") || !isOnlyNamed ? text : undefined;
}
