import { type Missing, undrawable } from "../picture/canDraw";
import { titleOf } from "../picture/writing";
import { readWish } from "../words/readWish";
import { lengthOf } from "./collage";
import { type Part, partsOf, textsOf } from "./partsOf";
import { unplacedOf } from "./posterFoot";
import { sceneWith, seenOn } from "./posterScene";

/** What is printed on a poster, from the largest to the smallest. */
export interface PosterWords {
  title: string;
  /** A sentence that goes with the title. */
  line: string;
  /** Price and advantage. */
  offer: string;
  /** A shop tells first what it offers, and then who it is. */
  isSale: boolean;
  /** A list of what is sold: "豆浆2元". */
  prices: string[];
  /** When, where, and other small print. */
  notes: string[];
}

/** What has its price beside others: "油条1.5元", "狗狗美容128元起". */
export const priced = /^(\p{Script=Han}{2,9}(?<!价))([¥￥]?\d+(?:\.\d+)?(?:[元块].{0,4})?)$/u;
/** What people go to, whatever it costs. */
const event = /招[^牌手]|启事|开[课讲]|[课班会赛展营日]$|讲座|领养|集市|活动|通知/;
/** So much is read at a glance: as an offer, on a round mark, and on the band below the title. */
const WIDE = 14,
  ROUND = 8,
  BAND = 16;

/** "地址写人民路12号" and "电话：138…" are one note, and so are two short lines: "位置好，人流量大". */
function joined(prompt: string, parts: readonly Part[]): Part[] {
  const all: Part[] = [];
  let end = 0;
  for (const part of parts.filter(({ role }) => role !== "order")) {
    const last = all.at(-1);
    const between = prompt.slice(end, part.at);
    const isField = /\S/.test(between) || /^[\d -]+$/.test(part.text);
    const isNote = part.role === "note" && isField && !/[，,。；;！!？?\n”"」』]/.test(between);
    const isLine = part.role === "line" && between === "，";
    const text = `${last?.text}${isLine ? between : " "}${part.text}`;
    if (last?.role === part.role && (isNote || (isLine && lengthOf(text) < WIDE))) last.text = text;
    else all.push({ ...part });
    end = part.at + part.text.length;
  }
  return all;
}

/** Whether a text says more than what is printed already: of "小学运动会" people have to know. */
function isNews(text: string, printed: string): boolean {
  const isNew = (sign: string) => !(printed.includes(sign) || /[店馆的]/.test(sign));
  return text.length > 2 && [...text].filter(isNew).length * 2 >= text.length;
}

/** The words that a prompt wants on its poster. Where it names none, the poster says what it is for. */
export function readPosterWords(prompt: string, seed: number): PosterWords {
  const parts = joined(prompt, partsOf(prompt));
  const [headline, ...titles] = textsOf(parts, "title");
  const [name, ...names] = textsOf(parts, "name");
  const abouts = textsOf(parts, "about");
  const goods = textsOf(parts, "goods");
  const told = textsOf(parts, "offer");
  const notes = textsOf(parts, "note");
  const listed = told.filter((text) => priced.test(text));
  const prices = listed.length > 1 ? listed : [];
  const [price, ...offers] = told.filter((text) => !prices.includes(text));

  const isNamed = headline === undefined && name !== undefined;
  // "我的面包店“麦香小屋”元旦开业" tells around the name what it is about.
  const about = isNamed ? abouts.join("") : (abouts.shift() ?? "");
  const lines = [...titles, ...(isNamed ? [] : abouts), ...textsOf(parts, "line")];
  if (price === undefined) lines.unshift(...goods);
  const all = [headline ?? name, about, ...lines, ...goods, ...told, ...notes];
  const whole = all.find((text) => text) ?? "";
  // "老李修鞋 配钥匙 早8点到晚6点" is a title with its notes.
  const [title = "", ...more] = lengthOf(whole) > WIDE ? whole.split(/\s+/) : [whole];
  const isTold = about !== whole && isNews(about, title + lines.join(""));
  if (isTold && (isNamed || lines.length === 0)) lines.unshift(about);
  const isShort = (text: string) => lengthOf(text) <= BAND;
  const line = lines.find((text) => text !== whole && isShort(text)) ?? "";
  const rest = lines.filter((text) => text !== whole && text !== line);

  const isSold = price !== undefined && !price.startsWith("免");
  const isSale = isSold && headline === undefined && !event.test(about);
  const offer = price === undefined ? "" : [...goods, price].join(" ");
  const isLarge = lengthOf(offer) <= (isSale ? WIDE : ROUND);
  const small = [...more, ...rest, ...(isLarge ? [] : [offer]), ...offers, ...notes, ...names];
  if (name && !isNamed) small.push(name);
  return {
    title: title || titleOf(prompt.includes("海报") ? "" : prompt, seed).title,
    line,
    offer: isLarge ? offer : "",
    isSale: isSale && isLarge,
    prices,
    notes: small.filter((text) => text !== whole),
  };
}

export const sceneOf = (prompt: string) => sceneWith(partsOf(prompt));

/** What nobody can do, place or draw of all that a prompt asks for. What is read needn't be seen. */
export function undrawnOn(prompt: string): Missing | undefined {
  const parts = partsOf(prompt);
  const vain = parts.find(({ role }) => role === "vain");
  if (vain) return { name: vain.text, at: vain.at, kind: "thing", isSide: true };
  // "做个海报" names nothing to read and nothing to see.
  if (parts.every(({ role }) => role === "order")) return { name: prompt.trim(), at: 0 };
  const { notes, prices } = readPosterWords(prompt, 0);
  const unplaced = unplacedOf(notes, prices);
  if (unplaced) return { name: unplaced, at: 0, kind: "thing", isSide: true };
  const seen = seenOn(parts);
  return seen === "" ? undefined : undrawable(readWish(seen));
}
