import { cut, nameInEnglish } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { pairsIn, readLists } from "./lists";
import { phrasesIn } from "./phrases";

const say = phrasesIn("english.txt");
const { rewriterOf, rowsOf } = readLists("english.txt");
const corrected = rewriterOf("改正");
/** "孙女的外教要回国了，帮我翻译：" is for us, what follows for them. */
const withoutOrder = rewriterOf("吩咐");

/** Whose something is by who was named last: "I" has "my" things. */
const owners = new Map(pairsIn(rowsOf("谁的"), "|"));

/** Nothing is said yet, but to whom. */
const greeting = /^(?:(?:hello|hi|dear)\b[^.!?]*, )?$/i;

/** Chinese leaves open whose mother or hands are meant: "one's" becomes what English says there. */
const withOwners = (said: string) =>
  said.replace(/\bone's\b/g, (_, at: number) => {
    const before = said.slice(0, at).replace(/thank you/i, "I");
    const owner = before.match(/\w+/g)?.findLast((word) => owners.has(word));
    return owners.get(owner ?? "") ?? (greeting.test(before) ? "my" : "your");
  });

/** Things that the book lacks, by the dictionary for signs: only one thing in plain words. */
function nameOf(thing: string): string | undefined {
  const name = cut(thing)[0]?.tag === "n" ? nameInEnglish(thing)?.toLowerCase() : undefined;
  return /^[a-z]+(?: [a-z]+)?(?<!s)$/.exec(name ?? "")?.[0];
}

/** The parts of a text that were tried: most of them are more than once. */
const tried = new Map<string, string | undefined>();

function translated(part: string): string | undefined {
  if (!tried.has(part)) tried.set(part, translatedAnew(part));
  return tried.get(part);
}

function translatedAnew(part: string): string | undefined {
  const side = /\p{Script=Han}/u.test(part) ? 0 : 1;
  // The dictionary takes a second to open, so it is asked last.
  const said = say(part, side) ?? say(part, side, nameOf);
  // Nobody asks "Can I give me a new one?"
  if (!said || /^(?:can|could|may|should) I\b.*\bme\b/i.test(said)) return undefined;
  return corrected(withOwners(said)).replace(/^./, (first) => first.toUpperCase());
}

/** Who is called is told the rest: "Sir, a bowl of noodles, please." */
const inOneLine = (said: string) =>
  said
    .replace(/,$/, ".")
    .replace(/(?<=^[^,]+, )(?!I\b|M[rs]|Dr|Teacher|Manager)[A-Z](?=[a-z']*[ ,])/, (sign) =>
      sign.toLowerCase(),
    );

/** Nothing that is said at once has more clauses. */
const most = 8;

/** As many clauses at a time as can be said at once: who "不能来" is told by the one before. */
function together(clauses: string[], whole = clauses.join("，")): string[] {
  if (clauses.length < 2 || (clauses.length <= most && translated(whole))) return [whole];
  const count = [...clauses.keys()]
    .slice(0, most + 1)
    .findLast((at) => at > 1 && translated(clauses.slice(0, at).join("，")));
  const first = clauses.slice(0, count ?? 1).join("，");
  // Without it nothing is translated.
  if (!count && first.trim() !== "" && !translated(first)) return [first];
  return [first, ...together(clauses.slice(count ?? 1))];
}

/** Nothing where a part can't be translated well: a wrong translation is worse than none. */
export function translate(text: string): Given | undefined {
  tried.clear();
  const wanted = withoutOrder(text);
  const parts = wanted
    // "at 3 p.m. tomorrow" and "Mr. Wang" go on.
    .split(/[。！？；\n]|(?<!\b(?:Mr|Ms|Mrs|Dr)|[ap]\.m(?=\.\s[a-z]))[.!?]+(?=\s|$)/)
    // "我生病了不能来" has no comma where one is heard.
    .map((sentence) => sentence.replace(/了(?=不能|没法)/, "了，"))
    .flatMap((sentence) => together(sentence.split(/[，,]|(?<=\p{Script=Han})\s+/u), sentence))
    .filter((part) => part.trim() !== "");
  const sentences = parts.map(translated);
  // Who needs rest in "爷爷病了，要休息"? Not the one who writes.
  const isGuessed = (said = "", at: number) =>
    at > 0 &&
    /^I\b(?! wish| hope| suggest|'ll)/.test(said) &&
    !/我/.test(parts[at] ?? "") &&
    !/^(?:I|We)\b/.test(sentences[at - 1] ?? "");
  if (parts.length === 0 || sentences.includes(undefined)) return undefined;
  const isChinese = /\p{Script=Han}/u.test(wanted);
  if (isChinese && sentences.some(isGuessed)) return undefined;
  return {
    译文: [isChinese ? inOneLine(sentences.join(" ")) : sentences.join("")],
    对照: parts.length > 1 ? parts.map((part, at) => `${part.trim()}\n→ ${sentences[at]}`) : [],
  };
}
