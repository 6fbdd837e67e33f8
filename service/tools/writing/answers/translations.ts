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

function translated(part: string): string | undefined {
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

/** A part of a text, and what it is in the other language. */
type Said = readonly [part: string, said: string];
type Translate = typeof translated;

/** Does so once for each part: a long text says the same again and again. */
function createTranslate(): Translate {
  const known = new Map<string, string | undefined>();
  return (part) => {
    if (!known.has(part)) known.set(part, translated(part));
    return known.get(part);
  };
}

/** Nothing that is said at once has more clauses. */
const most = 8;

/** As many clauses at a time as can be said at once: who "不能来" is told by the one before. */
function together(clauses: readonly string[], tell: Translate): Said[] | undefined {
  if (clauses.length === 0) return [];
  for (let count = Math.min(most, clauses.length); count > 0; count--) {
    const part = clauses.slice(0, count).join("，");
    const said = tell(part);
    if (!said) continue;
    const rest = together(clauses.slice(count), tell);
    return rest && [[part, said], ...rest];
  }
  return undefined;
}

function sayWhole(sentence: string, tell: Translate): Said[] | undefined {
  const clauses = sentence
    .split(/[，,]|(?<=\p{Script=Han})\s+/u)
    .filter((clause) => clause.trim() !== "");
  const said = clauses.length > 0 && clauses.length <= most && tell(sentence);
  return said ? [[sentence, said]] : together(clauses, tell);
}

/** "at 3 p.m. tomorrow" and "Mr. Wang" go on. */
const sentenceEnd = /[。！？；\n]|(?<!\b(?:Mr|Ms|Mrs|Dr)|[ap]\.m(?=\.\s[a-z]))[.!?]+(?=\s|$)/;

/** Nothing where a part can't be translated well: a wrong translation is worse than none. */
export function translate(text: string): Given | undefined {
  const wanted = withoutOrder(text);
  const tell = createTranslate();
  const all: Said[] = [];
  for (const sentence of wanted.split(sentenceEnd)) {
    // "我生病了不能来" has no comma where one is heard.
    const said = sayWhole(sentence.replace(/了(?=不能|没法)/, "了，"), tell);
    if (!said) return undefined;
    all.push(...said);
  }
  // Who needs rest in "爷爷病了，要休息"? Not the one who writes.
  const isGuessed = ([part, said]: Said, at: number) =>
    at > 0 &&
    /^I\b(?! wish| hope| suggest|'ll)/.test(said) &&
    !/我/.test(part) &&
    !/^(?:I|We)\b/.test(all[at - 1]?.[1] ?? "");
  const isChinese = /\p{Script=Han}/u.test(wanted);
  if (all.length === 0 || (isChinese && all.some(isGuessed))) return undefined;
  const whole = all.map(([, said]) => said);
  return {
    译文: [isChinese ? inOneLine(whole.join(" ")) : whole.join("")],
    对照: all.length > 1 ? all.map(([part, said]) => `${part.trim()}\n→ ${said}`) : [],
  };
}
