import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { copyOf, cropped, type Picture } from "../renderer/paint";
import { toChinese } from "./chinese";
import { openDictionary } from "./dictionary";
import { toEnglish } from "./english";
import { isOfHealth } from "./goods";
import { letter } from "./lettering";
import { scaled, textOn, type Writing } from "./textOn";

/** Languages by the codes of the service; "auto" finds out what a photo says. */
export interface Translation {
  from: string;
  to: string;
}

const isChinese = (text: string) => /\p{Script=Han}/u.test(text);
const isEnglish = (text: string) => /[a-z]{2}/i.test(text);

/** Into which languages the studio translates, and what it says for a text. */
const targets: Record<string, ((text: string) => string | undefined) | undefined> = {
  en: (text) => (isChinese(text) ? toEnglish(text) : undefined),
  // A price stands apart from its dish.
  zh: (text) =>
    isEnglish(text)
      ? toChinese(text)?.replace(/(?<=\p{L})(?=[$¥€£]?\d+\.\d\d$)/u, "  ")
      : undefined,
  cht: (text) => (isChinese(text) ? toTraditional(text) : undefined),
};

/** The longest side at which signs are read. */
const readable = 2000;
/** What is higher than so many times its width is read in parts: as a whole its signs would be too small. */
const highest = 2.5;
/** Such parts overlap by so many times their width, so that each line is whole on one of them. */
const overlap = 0.4;

const isSame = (one: Writing, other: Writing) => {
  const middle = (other.top + other.foot) / 2;
  return one.top < middle && middle < one.foot && one.left < other.right && other.left < one.right;
};

/** All that stands on a picture, from its head to its foot. */
async function readDown(picture: Canvas, language: "eng" | "chi_sim"): Promise<Writing[]> {
  const { width, height } = picture;
  const found: Writing[] = [];
  for (let top = 0; ; top += Math.round((highest - overlap) * width)) {
    const foot = Math.min(height, top + Math.round(highest * width));
    const small = copyOf(cropped(picture, { left: 0, right: width, top, foot }), readable);
    const lines = (await textOn(small, language)).map((line) => {
      const own = scaled(line, width / small.width);
      return { ...own, top: top + own.top, foot: top + own.foot };
    });
    const isWhole = (line: Writing) => foot === height || line.foot < foot - width / 20;
    found.push(...lines.filter((line) => isWhole(line) && !found.some((one) => isSame(one, line))));
    if (foot === height) return found;
  }
}

/** Reads a photo, and says no if it holds nothing that can be translated. */
export async function translate(photo: Picture, { from, to }: Translation): Promise<() => Canvas> {
  const say = targets[to];
  const source = to === "zh" ? "en" : "zh";
  if (!say || !["auto", source].includes(from))
    throw new Impossible("目前只能在中文和英语之间翻译，请换一种语言");
  const picture = copyOf(photo);
  const found = await readDown(picture, source === "en" ? "eng" : "chi_sim");
  const writings = found.filter(({ text }) => (source === "en" ? isEnglish : isChinese)(text));
  if (writings.length === 0)
    throw new Impossible(
      source === "en" ? "照片里没有看清英文，请靠近一点重拍" : "照片里没有看清中文，请靠近一点重拍",
    );
  const said = writings.map((writing): Said => ({ writing, words: say(writing.text) }));
  joinLines(said, say, source === "en" ? " " : "");
  const known = said.flatMap(({ writing, words }) =>
    words === undefined ? [] : { writing, words },
  );
  // What nobody knows stays as it is.
  if (known.length === 0) throw new Impossible(refusalOf(said[0]!.writing.text));
  const staying = found.filter(
    (writing) => !said.some((one) => one.writing === writing && one.words !== undefined),
  );
  return () => {
    letter(picture, known, staying);
    return picture;
  };
}

const refusalOf = (text: string) =>
  isOfHealth(text)
    ? `没有把握译准“${text.slice(0, 30)}”，药品、成分和过敏提示请向药师或店员确认`
    : `还翻译不了照片里的“${text.slice(0, 30)}”，换一张菜单或路牌试试`;

interface Said {
  writing: Writing;
  words: string | undefined;
}

/** "Please keep this" goes on in the line below it: there nothing is left to say. */
function joinLines(
  said: readonly Said[],
  say: (text: string) => string | undefined,
  space: string,
) {
  for (const one of said) {
    const { text, left, right, top, foot } = one.writing;
    const next = said.find(
      ({ writing }) =>
        writing.top > (top + foot) / 2 &&
        writing.top < 2 * foot - top &&
        writing.left < right &&
        writing.right > left,
    );
    if (one.words !== undefined || !next) continue;
    const words = say(text + space + next.writing.text);
    if (words === undefined) continue;
    one.words = words;
    next.words = "";
  }
}

/** Word by word, as one simple sign may stand for several others. */
function toTraditional(text: string): string {
  const { traditional } = openDictionary();
  let said = "";
  for (let at = 0; at < text.length; ) {
    const lengths = [6, 5, 4, 3, 2, 1].filter((length) => at + length <= text.length);
    const long = lengths.find((length) => traditional.has(text.slice(at, at + length))) ?? 1;
    const word = text.slice(at, at + long);
    said += traditional.get(word) ?? word;
    at += long;
  }
  return said;
}
