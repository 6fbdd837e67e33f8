import { readWish } from "../words/readWish";
import { drawn, seenIn } from "../words/seen";
import { writtenIn } from "../words/written";
import type { MoodName } from "./mood";

const sayings = ["岁月静好", "山高水长", "万物可爱"];
/** Those that only suit an hour or a season. */
const timely: Partial<Record<MoodName, string>> = {
  day: "清风徐来",
  night: "花好月圆",
  snow: "瑞雪丰年",
  rain: "烟雨如诗",
};

export interface Title {
  title: string;
  /** The prompt says what is to be written. */
  isAsked: boolean;
}

/** A few signs to write on a picture: what the prompt asks for, a short beginning of it, or a saying. */
export function titleOf(prompt: string, seed: number): Title {
  const [asked] = writtenIn(prompt);
  if (asked) return { title: asked.text, isAsked: true };
  const [beginning = ""] = prompt.match(/[\p{L}\p{N}]+/u) ?? [];
  const isShort = beginning.length >= 2 && beginning.length <= 7;
  const mood = drawn(seenIn(readWish(prompt)), "mood");
  const saying = (mood && timely[mood]) ?? sayings[seed % sayings.length] ?? "";
  return { title: isShort ? beginning : saying, isAsked: false };
}

/** What is a page of its own: a name as an emblem, or as the sign of a shop. */
export function pageIn(text: string): "name" | "shop" | undefined {
  if (/“.”/u.test(text) && /字|姓|头像/.test(text)) return "name";
  // "面馆招牌图，一碗拉面" is about the noodles.
  const isMeal = () =>
    readWish(text).words.some(({ kind, part }) => kind === "food" && part === "subject");
  const isSign = /招牌(?!菜)|门头|店面/.test(text) && writtenIn(text).length > 0;
  return isSign && !isMeal() ? "shop" : undefined;
}

/** What happens in a comic without words stands below its pictures. */
export const toldIn = (text: string) =>
  text
    .replace(/^[^，。：]*漫画[：，。]?/, "")
    .split(/[，。；！\n]+/)
    .flatMap((before) => (before.length > 1 ? { before, line: `（${before}）` } : []))
    .slice(0, 4);

/** What is said in a comic stands in quotation marks, each line after what happens. */
export const spokenIn = (text: string) =>
  [...text.matchAll(/([^“”]*)“([^”]+)”/g)].map(([, before = "", line = ""]) => ({ before, line }));
