import type { Given } from "../../../texts/draft";
import { namedListsIn, pairsIn } from "./lists";
import { phrasesIn } from "./phrases";

/** What is written in two ways, and which of them counts: "can't" is "can not", and "您" is "你". */
const spellings = pairsIn(namedListsIn("english.txt").get("写法") ?? [], "|");

/** What texts have in common that ask for the same, however politely. */
const plain = (text: string) =>
  spellings
    .reduce((left, [one, other]) => left.replaceAll(one, other), text.toLowerCase())
    .replace(/,? ?\bplease\b,?|[?.!？。！]/g, "")
    .replace(/(?<=\p{Script=Han}) +/gu, "，")
    .replace(/^(?:请问|麻烦你?)|(?<=^请)你/, "")
    .replace(
      /^(?:你们?(?=[能可以不否]+[帮给把教送告便快再换])|我(?!们))?([^能可]{0,5})(?:(?:能不能|可不可以|能否|可否)(.+?)吗?|(?:能|可以)(.+)吗)$/,
      "$1可以$2$3吗",
    )
    .replace(/(?<![我咱]们.*|酒|网)[吧呢啊呀哦啦]$/, "")
    .trim();

const say = phrasesIn("english.txt", plain);

const theirs: Record<string, string> = { he: "his", she: "her", they: "their" };
/** Who only says "妈妈" means their own mother, and of others theirs: "他给妈妈打电话". */
const withOwners = (said: string | undefined, chinese: string) =>
  chinese.includes("我")
    ? said
    : said?.replace(
        /(?<!thank )\b(he|she|they|you|please)\b(.*?)\bmy\b/i,
        (_, who, deed) => `${who}${deed}${theirs[who.toLowerCase()] ?? "your"}`,
      );

/** Nothing where a part can't be translated well: a wrong translation is worse than none. */
export function translate(text: string): Given | undefined {
  const [, wanted = text] =
    /^请?帮?我?(?:把.{0,3})?翻译(?:一下|成[^：:，]{2,3})?[：:，]?(.+)$/s.exec(text) ?? [];
  const isChinese = /\p{Script=Han}/u.test(wanted);
  const translated = (part: string) =>
    withOwners(say(part, isChinese ? 0 : 1), part)
      // "at 3 p.m.." ends with one mark.
      ?.replace(/\.\.$/, ".")
      .replace(/\ba (?=(?!one|uni|use)[aeiou])/gi, "an ")
      .replace(/^./, (first) => first.toUpperCase());
  const parts = wanted
    // "at 3 p.m. tomorrow" and "Mr. Wang" go on.
    .split(/[。！？；\n]|(?<!\b(?:Mr|Ms|Mrs|Dr)|[ap]\.m(?=\.\s[a-z]))[.!?]+(?=\s|$)/)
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
