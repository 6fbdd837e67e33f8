import { readFileSync } from "node:fs";
import { join } from "node:path";
import { isClose } from "../picture/subject";
import { createPartReader } from "../words/partReader";
import { readWish, type Word } from "../words/readWish";
import { seenIn } from "../words/seen";

/** What is to be drawn, and what only tells of the photo: what stays, who that is, and what the drawing is for. */
const partsOf = createPartReader({
  marks: { drawn: "", beside: "^" },
  order: "beside",
  quoted: ["drawn"],
  examples: readFileSync(join(__dirname, "drawnWishes.txt"), "utf8").replace(/^/gm, "，"),
});

/** What is to be seen that the photo doesn't show. */
export function changesIn(text: string): { told: string; words: Word[] } {
  const drawn = partsOf(`，${text}`).flatMap(({ role, text }) => (role === "drawn" ? text : []));
  const words = seenIn(readWish(drawn.join("，") || text));
  // "放在樱花树下" alone tells where the photo's thing is, not where its drawing will hang.
  if (drawn.length === 0 && !words.some(isPlace)) return { told: "", words: [] };
  return { told: drawn.join("，") || text, words };
}

/** Whom it shows holds still, with their own hair; only clothes and what is around them can be others. */
export const isImpossible = ({ text, kind, draws, of }: Word) =>
  // "卡通画" is what it becomes.
  (kind === undefined && !/[画图像照]$/.test(text)) ||
  kind === "hair" ||
  kind === "body" ||
  (kind === "colour" && /^(?:hair|body)$/.test(of?.kind ?? "")) ||
  draws.animal !== undefined ||
  (draws.thing !== undefined && draws.setting === undefined) ||
  (/^(?:act|feat)$/.test(kind ?? "") &&
    !draws.isPlain &&
    !/^(?:sit|stand)?$/.test(draws.pose ?? ""));

/** The first thing that can't be drawn, in the user's words: "怀里抱着一只橘猫". */
export function oddIn(told: string, words: readonly Word[]): string | undefined {
  const [first, ...others] = words.filter(isImpossible);
  if (!first) return undefined;
  const end = told.indexOf("，", first.at);
  const last = others.findLast(({ at }) => end < 0 || at < end) ?? first;
  return told.slice(first.at, last.at + last.text.length);
}

export const isNear = (words: readonly Word[]) =>
  words.some(({ draws }) => draws.shot && isClose(draws.shot));

export const isWorn = ({ kind, draws }: Word) =>
  draws.costume !== undefined && (kind === "clothing" || kind === "person");

export const isPlace = ({ kind, draws }: Word) =>
  (draws.setting !== undefined && kind !== "style" && kind !== "person") || kind === "hour";
