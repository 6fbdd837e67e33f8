import type { Given } from "../../../texts/draft";
import { numberOf } from "./conditions";
import { listsIn } from "./lists";

const [phrases = [], names = []] = listsIn("english.txt");
const pairs = phrases.map((row) => row.split("|") as [chinese: string, english: string]);
const things = names.map((row) => row.split("|") as [chinese: string, english: string]);

/** Compares texts that differ by capitals and marks at the end only. */
const plain = (text: string) =>
  text
    .toLowerCase()
    .replace(/[’]/g, "'")
    .replace(/[?.!？。！]$/, "")
    .trim();

const escaped = (text: string) => text.replace(/[$()*+.?[\\\]^|]/g, "\\$&");
/** Says a clause in the other language, with what stands in the place of "{}" and "{n}". */
function translated(clause: string, from: 0 | 1): string | undefined {
  const to = from === 0 ? 1 : 0;
  const nameOf = (written: string) =>
    things.find((pair) => plain(pair[from]) === plain(written))?.[to];
  for (const pair of pairs) {
    const pattern = escaped(plain(pair[from]))
      .replaceAll("{}", "(.+)")
      .replaceAll("{n}", "([\\d一二两三四五六七八九十百]+)");
    const [whole, ...found] = new RegExp(`^${pattern}$`).exec(plain(clause)) ?? [];
    if (whole === undefined || (from === 1 && /\{\d\}/.test(pair[1]))) continue;
    if (found.length === 0) return pair[to];
    if (pair[0].includes("{n}"))
      return pair[to].replace(/\{(\d)\}/g, (_, place) => String(numberOf(found[place - 1] ?? "")));
    const name = nameOf(found[0] ?? "");
    if (name) return pair[to].replace("{}", name);
  }
  return undefined;
}

/** Nothing where a part can't be translated well: a wrong translation is worse than none. */
export function translate(text: string): Given | undefined {
  const isChinese = /\p{Script=Han}/u.test(text);
  const parts = text
    .replace(/^(?:请?帮?我?翻译(?:一下|成英[文语]|成中文)?[：:，]?|请问)/, "")
    .split(isChinese ? /[，。！？,.!?；\s]+/ : /[.!?]+/)
    .filter((part) => part.trim() !== "");
  const sentences = parts.map((part) => {
    const said = translated(part, isChinese ? 0 : 1);
    if (said === undefined) return undefined;
    const asks = isChinese
      ? /^(?:how|what|where|when|which|do|is|are|could|can|may)\b/i.test(said)
      : /吗|哪|多少|什么|怎么/.test(said);
    return said + (isChinese ? (asks ? "?" : ".") : asks ? "？" : "。");
  });
  if (parts.length === 0 || sentences.includes(undefined)) return undefined;
  return {
    译文: [sentences.join(isChinese ? " " : "")],
    对照: parts.map((part, index) => `${part.trim()}\n→ ${sentences[index]}`),
  };
}
