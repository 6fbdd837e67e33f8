import { join } from "node:path";
import { listsIn } from "../words/lists";

/** Only the signs or letters of a text: readers add dots and dashes. */
const bare = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]/gu, "");

const lists = listsIn(join(__dirname, "phrases.txt"));

/** The words of a list, by what they are in the other language. */
export function wordsIn(list: string) {
  const english = new Map<string, string>(),
    chinese = new Map<string, string>();
  for (const row of lists.get(list)!) {
    const [, said = "", told = ""] = row.match(/^(\S+) (.+)$/) ?? [];
    if (!english.has(bare(said))) english.set(bare(said), told);
    if (!chinese.has(bare(told))) chinese.set(bare(told), said);
  }
  return { english, chinese };
}

const { english, chinese } = wordsIn("signs");
export const englishOf = (text: string) => english.get(bare(text));
export const chineseOf = (text: string) => chinese.get(bare(text));

/** Signs that turn the sense of what follows. */
const turning = /[不只勿禁无非仅限]/;

/**
 * The phrase of a text in which one sign or letter was misread, lost or added, in the other language. What makes
 * sense as it stands wasn't misread.
 */
export function misread(text: string, isSound: (at: number, text: string) => boolean) {
  const said = bare(text);
  const [book, least] = /\p{Script=Han}/u.test(text) ? [english, 5] : [chinese, 12];
  if (said.length < least) return undefined;
  const near = [...book.keys()].filter((phrase) => {
    const at = phrase.length >= least ? slipIn(said, phrase) : undefined;
    // One sign makes the difference between "只收现金" and "不收现金".
    return at !== undefined && !isSound(at, said) && !turning.test(said[at]! + phrase[at]!);
  });
  return near.length === 1 ? book.get(near[0]!) : undefined;
}

/** Where two texts differ, if it is by one sign only. */
function slipIn(one: string, other: string): number | undefined {
  if (Math.abs(one.length - other.length) > 1) return undefined;
  let start = 0;
  while (start < one.length && one[start] === other[start]) start++;
  const rest = Math.min(one.length, other.length) - start - (one.length === other.length ? 1 : 0);
  return rest <= 0 || one.slice(-rest) === other.slice(-rest) ? start : undefined;
}

/** How texts hang together, and how the other language says so; some only between pieces of one kind. */
export type Joint = readonly [between: RegExp, said: string, isFit?: (piece: string) => boolean];

/** Translates a text piece by piece, where it has several. */
export function byPieces(
  text: string,
  joints: readonly Joint[],
  say: (piece: string) => string | undefined,
): string | undefined {
  for (const [between, joint, isFit = () => true] of joints) {
    const pieces = text.split(between).filter((piece) => piece.trim() !== "");
    if (pieces.length < 2) continue;
    const said = pieces.map((piece) => say(piece.trim()));
    if (said.every((piece) => piece !== undefined && isFit(piece))) return said.join(joint);
  }
  return undefined;
}
