import type { Role } from "../../../studio/studio";
import type { Workshop } from "../../orders/family";
import { createDice } from "../../texts/dice";
import { withFullMarks } from "../../texts/wish";
import { isWrittenIn } from "../languages";
import { read } from "../reading";
import { clausesIn, isScript, staged } from "./directions";
import { framesFor, type Manner } from "./manners";
import { productIn } from "./productName";
import { clausesOf, fastest, pace, pause, readSelling, signsIn } from "./sellingText";

/** What is seen and said at a time. */
export interface Scene {
  said: string;
  /** Who says it, where a script names them. */
  speaker?: string;
  /** In words that the studio knows. Without them the manner says where. */
  place?: string;
  /** Stands over the picture, and is not said. */
  title?: string;
}

const longestLine = 24;
/** Less than this is no scene of its own. */
const shortestLine = 9;

/** Whoever writes in English sells in English. */
const abroad = {
  opens: ["Meet {}", "Have you tried {}?", "Wait, don't scroll"],
  closes: ["{}, yours today", "Take {} home today", "Take it home today"],
};

/** What is said of a product is as short as its clauses, and no longer than a breath. */
function linesOf(points: readonly string[]): string[] {
  const clauses = points.flatMap((point) => {
    const bare = withFullMarks(point.replace(/^[^：:，]{1,5}[：:]/, ""));
    if (bare === "") return [];
    return signsIn(bare) <= longestLine ? [bare] : clausesOf(bare);
  });
  const lines: string[] = [];
  for (const clause of clauses) {
    const last = lines.at(-1);
    const joint = isWrittenIn("中文", clause) ? "，" : ". ";
    if (last && signsIn(last) < shortestLine) lines.splice(-1, 1, last + joint + clause);
    else lines.push(clause);
  }
  return lines;
}

/** A price is seen as long as it is spoken of: what something costs now, if that is told. */
function priceIn(line: string): string | undefined {
  const prices = clausesOf(line).filter(
    (clause) =>
      /[\d一二两三四五六七八九十][元块]|[¥￥]\d/.test(clause) && signsIn(clause) <= longestPrice,
  );
  return prices.find((price) => !price.includes("原价")) ?? prices[0];
}
const longestPrice = 12;

interface Sale {
  manner: Manner;
  seconds: number;
  seed: number;
  /** The product, where the shop's text has no name for it. */
  called?: string;
}

/**
 * Sells a product in the words of the shop, in the manner of a sample. All of them are said; how it begins and ends is
 * ours, and only there where the seconds have room for it.
 */
export function sell(text: string, { manner, seconds, seed, called }: Sale): Scene[] {
  const { name, points, people, places } = readSelling(text);
  const dice = createDice(seed);
  const call = name || (called ?? productIn(text) ?? "");
  const isChinese = isWrittenIn("中文", text || call);
  const { opens, closes } = isChinese ? framesFor(manner, call || text, dice) : abroad;
  const frame = (options: readonly string[]) =>
    dice.pick(options.filter((one) => one.includes("{}") === (call !== ""))).replace("{}", call);
  const [first, last] = [frame(opens), frame(closes)];
  const uses = isChinese
    ? [
        people.length > 0 && `适合${people.join("、")}`,
        places.length > 0 && `${places.join("、")}也合适`,
      ]
    : [[...people, ...places].join(", ")];
  // Nobody says the name twice.
  const facts = points.filter((point) => point !== call);
  const own = linesOf([...facts, ...uses.flatMap((one) => one || [])]);
  const tellings = [
    [first, ...own, last],
    [first, ...own],
  ];
  // Even where nothing of ours has room, one hears what is sold.
  const [fact = "", ...rest] = own;
  const isNamed = call === "" || own.some((line) => line.includes(call));
  const short = isNamed ? own : [`${call}${isChinese ? "，" : ". "}${fact}`, ...rest];
  const told = tellings.find((lines) => secondsFor(lines, calm) <= seconds) ?? short;
  return told.map((said, index) => {
    const title = priceIn(said);
    const place = manner.places[index % manner.places.length];
    return { said, place, ...(title && { title }) };
  });
}

const numerals = "一二三四五六七八九十";

/** A script as its user reads and changes it. */
export const writeScreenplay = (scenes: readonly Scene[]) =>
  scenes
    .map(({ said, place = "" }, index) => {
      const number = numerals[index] ?? String(index + 1);
      return `镜头${number}\n画面：${place.replace(" ", "，")}\n口播：${said}`;
    })
    .join("\n\n");

/** Whether a text tells, too, what is to be seen. */
export const isDirected = (text: string) =>
  isScript(text) || clausesIn(text).some(({ role }) => role === "seen");

const spoken = (text: string) =>
  linesOf(text.replace(/[（(].*?[）)]/g, "").split(/\n+/))
    .map((line) => {
      const price = priceIn(line);
      return `旁白：“${line}”${price ? `，出现字“${price}”` : ""}`;
    })
    .join("\n");

const sentences = /(?:“[^”]*”|[^。！？；\n])+[。！？；]?/g;

/** A sentence may praise the goods before and after what is seen: "妈妈拿着苹果笑，又脆又甜". */
function withPraise(sentence: string): string {
  if (isScript(sentence)) return sentence;
  const parts: { told: string; isSaid: boolean }[] = [];
  for (const { told, role } of clausesIn(sentence)) {
    const [last, isSaid] = [parts.at(-1), role === "said"];
    if (last?.isSaid === isSaid) last.told += told;
    else parts.push({ told, isSaid });
  }
  return parts
    .map(({ told, isSaid }, index) => {
      const whole = told.replace(/，$/, parts[index + 1] && !isSaid ? "。" : "");
      return isSaid ? `\n${spoken(whole)}\n` : whole;
    })
    .join("");
}

/** The script of a film that sells: a voice says what praises the goods, and nobody plays it. */
export function scriptIn(told: string): string {
  const text = staged(told);
  if (!isDirected(text)) return spoken(text);
  return text
    .replace(/(?<=”)[，；]\s*(?=[^，。；：:]{2,3}[：:])/g, "\n")
    .replace(sentences, withPraise);
}

export interface Script {
  scenes: Scene[];
  /** Who speaks in it by name, and who does something there. */
  speakers: string[];
  actors: string[];
}

/** What a script says and shows, and who plays in it. */
export async function readScreenplay(
  script: string,
  studio: Pick<Workshop, "draw">,
): Promise<Script> {
  const parts = await read(studio, "outlineOf", script);
  const named = (roles: readonly Role[]) => [...new Set(roles.map(({ name }) => name))];
  return {
    scenes: parts.map(
      ({ seen, said, speaker, titles }): Scene => ({
        said,
        ...(speaker && { speaker: speaker.name }),
        ...(seen && { place: seen }),
        ...(titles.length > 0 && { title: titles.join("，") }),
      }),
    ),
    speakers: named(parts.flatMap(({ speaker }) => speaker ?? [])),
    actors: named(parts.flatMap(({ cast }) => cast)),
  };
}

const secondsFor = (lines: readonly string[], haste = fastest) =>
  Math.ceil(
    lines.reduce(
      (sum, said) => sum + pause * clausesOf(said).length + signsIn(said) / (pace * haste),
      0,
    ),
  );
/** Nobody hurries for words that a shop didn't write. */
const calm = 1.3;

/** How long it takes at least to say all of it. */
export const leastSeconds = (scenes: readonly Scene[]) =>
  secondsFor(scenes.map(({ said }) => said));
