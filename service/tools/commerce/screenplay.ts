import { createDice } from "../../texts/dice";
import { isWrittenIn } from "../clones/languages";
import type { Manner } from "./manners";
import { clausesOf, fastest, pace, readSelling, signsIn } from "./sellingText";

/** What is seen and said at a time. */
export interface Scene {
  said: string;
  /** In words that the studio knows. Without them the manner says where. */
  place?: string;
}

const longestLine = 24;

/** Whoever writes in English sells in English. */
const abroad = {
  opens: ["Meet {}", "Have you tried {}?"],
  closes: ["{}, yours today", "Take {} home today"],
};

/** What is said of a product is as short as its clauses, and no longer than a breath. */
function linesOf(points: readonly string[]): string[] {
  return points.flatMap((point) => {
    const bare = point.replace(/^[^：:，]{1,5}[：:]/, "");
    if (bare === "") return [];
    return signsIn(bare) <= longestLine ? [bare] : clausesOf(bare);
  });
}

interface Sale {
  manner: Manner;
  seconds: number;
  seed: number;
  /** The product, where the shop's text has no name for it. */
  called?: string;
}

/** Sells a product in the words of the shop, in the manner of a sample, in so many seconds. */
export function sell(text: string, { manner, seconds, seed, called = "好物" }: Sale): Scene[] {
  const { name, points, people } = readSelling(text);
  const { pick } = createDice(seed);
  const isChinese = isWrittenIn("中文", text || called);
  const { opens, closes } = isChinese ? manner : abroad;
  const call = name || (isChinese ? called : "it");
  const frame = (options: readonly string[]) => pick(options).replace("{}", call);
  const last = frame(closes);
  const lines = [frame(opens), ...linesOf(points)];
  if (isChinese && people.length > 0) lines.push(`${people.join("、")}都适合`);
  const told = firstOf(lines, seconds * pace * 1.1 - signsIn(last));
  return [...told, last].map((said, index) => ({
    said,
    place: manner.places[index % manner.places.length],
  }));
}

/** As many lines as there is room for, but two at least. */
function firstOf(lines: readonly string[], room: number): string[] {
  const told: string[] = [];
  let length = 0;
  for (const line of lines) {
    length += signsIn(line) + 1;
    if (length > room && told.length > 1) break;
    told.push(line);
  }
  return told;
}

const numerals = "一二三四五六七八九十";

/** A script as its user reads and changes it. */
export const writeScreenplay = (scenes: readonly Scene[]) =>
  scenes
    .map(({ said, place = "" }, index) => {
      const number = numerals[index] ?? String(index + 1);
      return `镜头${number}\n画面：${place.replace(" ", "，")}，商品完整出镜\n口播：${said}`;
    })
    .join("\n\n");

const spoken = /^(?:口播|旁白|台词|字幕|配音)[：:]\s*/;
const seen = /^(?:画面|场景|景别|背景)[：:]\s*/;
const silent = /^(?:【.*】|[（(].*[）)]|标题[：:].*|镜头.{0,14}|第.{1,3}[镜幕].{0,12})$/;

/** What a script has said and shown. Where nothing is marked as spoken, all of it is. */
export function readScreenplay(script: string): Scene[] {
  const rows = script.split(/\n+/).map((row) => row.trim());
  const isMarked = rows.some((row) => spoken.test(row));
  const scenes: Scene[] = [];
  let place: string | undefined;
  for (const row of rows) {
    if (seen.test(row)) place = row.replace(seen, "");
    else if (row === "" || silent.test(row) || (isMarked && !spoken.test(row))) continue;
    else {
      scenes.push({ said: row.replace(spoken, "").replace(/^[“"]|[”"]$/g, ""), place });
      place = undefined;
    }
  }
  return scenes;
}

/** How long it takes at least to say all of it. */
export const leastSeconds = (scenes: readonly Scene[]) =>
  Math.ceil(scenes.reduce((sum, { said }) => sum + signsIn(said), 0) / (pace * fastest));
