import type { Given } from "../../../texts/draft";
import { phrasesIn } from "./phrases";

const whole: Record<string, string> = {
  "n't": " not",
  "'m": " am",
  "'re": " are",
  "'ll": " will",
  "'ve": " have",
  "'d": " would",
  "'s": " is",
};

/** What texts have in common that ask for the same, however politely. */
const plain = (text: string) =>
  text
    .toLowerCase()
    .replaceAll("’", "'")
    .replace(/\ban\b/g, "a")
    .replace(/can't|cannot/g, "can not")
    .replace("won't", "will not")
    .replace(
      /n't|'(?:m|re|ll|ve|d)\b|(?<=\b(?:s?he|it|that|there|here|who|what|where|when|how))'s\b/g,
      (end) => whole[end] ?? end,
    )
    .replace(/,? ?\bplease\b,?|[?.!？。！，]|(?<=\p{Script=Han}) +/gu, "")
    .replaceAll("您", "你")
    .replaceAll("星期", "周")
    .replaceAll("礼拜", "周")
    .replace(/^(?:请问|麻烦你?)/, "")
    .replace(
      /^(?:你们?(?=.{1,4}[帮给把教送告便快再换])|我们?)?([^能可]{0,5})(?:(?:能不能|可不可以|能否|可否)(.+?)吗?|(?:能|可以)(.+)吗)$/,
      "$1可以$2$3吗",
    )
    .replace(/(?<!^[我咱]们.*|酒|网)[吧呢啊呀哦啦]$/, "")
    .trim();

const say = phrasesIn("english.txt", plain);

/** Nothing where a part can't be translated well: a wrong translation is worse than none. */
export function translate(text: string): Given | undefined {
  const [, wanted = text] =
    /^请?帮?我?(?:把.{0,3})?翻译(?:一下|成[^：:，]{2,3})?[：:，]?(.+)$/s.exec(text) ?? [];
  const isChinese = /\p{Script=Han}/u.test(wanted);
  const translated = (part: string) =>
    say(part, isChinese ? 0 : 1)
      // "at 3 p.m.." ends with one mark.
      ?.replace(/\.\.$/, ".")
      .replace(/\ba (?=[aeio](?!ne))/gi, "an ")
      .replace(/^./, (first) => first.toUpperCase());
  const parts = wanted
    .split(/[。！？；\n]|[.!?]+(?=\s|$)/)
    .flatMap((sentence) =>
      translated(sentence) ? sentence : sentence.split(/[，,]|(?<=\p{Script=Han})\s+/u),
    )
    .filter((part) => part.trim() !== "");
  const sentences = parts.map(translated);
  if (parts.length === 0 || sentences.includes(undefined)) return undefined;
  return {
    译文: [sentences.join(isChinese ? " " : "")],
    对照: parts.length > 1 ? parts.map((part, at) => `${part.trim()}\n→ ${sentences[at]}`) : [],
  };
}
