import { cut, type Piece } from "../../studio/studio";
import { askedSeconds } from "./askedSeconds";
import { type Book, wordsOf } from "./book";

/** What somebody wants to read about, in their own words. */
export interface Wish {
  text: string;
  /** What else is known of it, such as the kind of story that was chosen. */
  around: string;
  pieces: Piece[];
}

export const readWish = (text: string, around = ""): Wish => ({ text, around, pieces: cut(text) });

const fullWidth: Record<string, string> = { ",": "，", ";": "；", ":": "：", "!": "！", "?": "？" };
const halfWidth = /(?<=\p{Script=Han}\s*)[,;:!?]\s*|[,;!?]\s*(?=\p{Script=Han})/gu;
/** Many put a space where a mark belongs. */
const gap = /(?<=\p{Script=Han})[ \u3000]+(?=[\p{Script=Han}\d])/gu;
const isAsked =
  /^(?:(?:请|麻烦|帮我?|给我|替我|我?想|我?要)+(?:写|来|生成|创作|编|拟|起草|做)|(?:写|来|编|拟|起草))(?:一?[份篇个条段首则封张]|一下)|^(?:讲讲|说说|聊聊|介绍一?下|写信(?=感谢|给|向))/;
const isTopic = /(?<=^|[，。])(?:主题|题目|内容|讲的)(?:就?是|为|：)/g;
const length = /(\d{2,4})个?字(?!母|节)/;
const signsASecond = 3.3;
/** "60秒的口播" says how long it is to be; "煮8分钟" belongs to what is told. */
const isSpan =
  /^(?:大?约|大概|控制在|不超过|时[长间]|演讲|发言|讲)*[\d一二两三四五六八十半]+(?:秒|分钟|分半)钟?(?:左右|以内|内)?的?(?:短?视频|口播|脚本|演讲|发言|讲话|致辞|文案|稿)*[，。；！]*$/;

/** "《海街来信》画面很美": what is said of a work begins behind its title. */
const afterTitle = /^(《[^》]+》)(?=\p{Script=Han})(?![的里中和与跟及、])/u;

/** "今天很好,谢谢" with the marks that belong there. */
export const withFullMarks = (text: string) =>
  text
    .replace(halfWidth, (mark) => fullWidth[mark.trim()] ?? mark)
    .replace(gap, "，")
    .replace(afterTitle, "$1，");

/** "给民宿拍个视频", "关于失眠的文章": only what stands between is the topic. */
const around =
  /^(?:给|为|帮)([^，。我你他她]+?)(?:拍|做|写|想)(?:一?[个条段篇份些])?(?:宣传|推广)?的?(?:短?视频|短片|广告|文案|脚本|标题|文章)(?=[，。]|$)|^关于([^，。]+)的(?:文章|作文|散文|短文|演讲稿?|视频|脚本|文案|诗歌?|标题|报告)(?=[，。]|$)/;

/** "我开五金店的，想拍个怎么换水龙头的短视频": the topic stands in the clause that asks. */
const within =
  /(?<=^|[，。])(?:我?[想要]+|请|帮我?)+(?:拍|做|写|录)一?[个条段篇份]([^，。]{3,}?)的(?:短?视频|短片|脚本|文案|文章)(?=[，。]|$)/;

/** "朋友圈文案，…": the tool knows what it writes. */
function withoutKind(text: string, kinds: string[]): string {
  const kind = kinds.find((each) => text.startsWith(each) && text.length > each.length + 3);
  return kind ? text.slice(kind.length).replace(/^[，：。\s]+/, "") : text;
}

/** What somebody wants written, without how they ask for it, and how long it is to be. */
export function readRequest(written: string, book: Book): { matter: string; length?: number } {
  const marked = withFullMarks(written.trim()).replace(isTopic, "");
  const asked = withoutKind(
    marked.replace(within, "$1").replace(isAsked, "").replace(around, "$1$2"),
    wordsOf(book, "文体"),
  );
  const manner = wordsOf(book, "吩咐");
  const isManner = (clause: string) =>
    length.test(clause) || isSpan.test(clause) || manner.some((word) => clause.includes(word));
  const clauses = asked.match(/[^，。；！？\n]+[，。；！？\n]*/g) ?? [];
  const told = clauses.filter((clause) => !isManner(clause)).join("");
  const matter = withoutKind(told, wordsOf(book, "文体"));
  const orders = clauses.filter(isManner).join("");
  const signs = Number(length.exec(orders)?.[1]) || (askedSeconds(orders) ?? 0) * signsASecond;
  return { matter: matter.replace(/[，；]$/, "") || asked, ...(signs > 0 && { length: signs }) };
}

const marks = /[，,。；;：:！!？?”\n]+/;
export const clausesOf = (text: string) => text.split(marks).filter(Boolean);
export const sentencesOf = (text: string) => text.match(/[^。！!？?\n]+[。！!？?”]*/g) ?? [];

/** A 女朋友 is no 朋友, nor is a 小朋友. */
const isOther = (word: string, before: string) => word === "朋友" && /[男女小]$/.test(before);

const denials = new Set(
  "没 没有 不 别 无 不要 不用 从不 从没 从未 从来不 从来没有 绝不 毫不".split(" "),
);

interface Edges {
  begins: Map<number, number>;
  ends: Map<number, Piece>;
}
const known = new WeakMap<Piece[], Edges>();

/** Which of the pieces begins at a place, and which one ends there: hundreds of words are looked for in a wish. */
function edgesOf(pieces: Piece[]): Edges {
  const edges = known.get(pieces) ?? {
    // Of two at the same place the first one counts.
    begins: new Map(pieces.map(({ at }, index) => [at, index] as const).reverse()),
    ends: new Map(pieces.map((one) => [one.at + one.text.length, one] as const).reverse()),
  };
  known.set(pieces, edges);
  return edges;
}

/** Where a wish says a word: as a word of its own, and not after a "没". */
export function placeOf(word: string, { text, pieces }: Wish): number | undefined {
  const edges = edgesOf(pieces);
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1)) {
    const begins = edges.begins.get(at) ?? -1;
    const ending = edges.ends.get(at + word.length);
    // "连衣裙" is a 裙, and "火车站" no 火.
    const isWord =
      word.length > 1
        ? begins >= 0 || ending
        : ending && (ending.at === at || ending.text.length > 2);
    const isDenied =
      denials.has(pieces[begins - 1]?.text ?? "") && !/要不要?$/.test(text.slice(0, at));
    if (isWord && !isDenied && !isOther(word, text.slice(0, at))) return at;
  }
  return undefined;
}

/** "不要玫瑰", "对花生过敏": nobody gets what they don't want. "要不要买车" only asks. */
export const unwantedIn = ({ text }: Wish): string[] =>
  [
    ...text.matchAll(
      /(?:(?<!要)不要|不(?:爱|想|能)?吃|不喜欢|不想要|别[放用]|除了|对(?=.{1,4}过敏))([^，。、过]{1,4})/g,
    ),
  ].flatMap(([, word]) => word ?? []);

const qualities = new Set(["act", "feat", "feeling", "colour", "view", "style", "idea"]);
const isThing = ({ text, tag, meaning }: Piece) =>
  meaning ? !qualities.has(meaning.kind) : /^(?:n|s|i|l|j)/.test(tag) && text.length > 1;
const isDeed = ({ text, tag, meaning }: Piece) =>
  meaning ? /^(?:act|feat)$/.test(meaning.kind) : /^v/.test(tag) && text.length > 1;

/** The things, people and places that are named. */
export const thingsIn = ({ pieces }: Wish) => pieces.filter(isThing);
/** With them what is done. */
export const matterIn = ({ pieces }: Wish) =>
  pieces.filter((piece) => isThing(piece) || isDeed(piece));

/** "幼儿园中班老师" says what others are about, and nothing of its own. */
export const isOnlyNamed = (clause: string) =>
  !/\d|[一二两三四五六七八九十百]+[块元折]/.test(clause) &&
  cut(clause.replace(/《[^》]*》/g, "")).every(
    (piece) =>
      /^[小老大阿]$/.test(piece.text) ||
      (/^(?:n|s|j|l|vn|b|f|t|m|q|r|uj|x|$)/.test(piece.tag) && !isDeed(piece)),
  );

/** "剪根、换水、去叶" are three things to do, and "张三、李四" two people. */
export function stepsIn(clause: string): string[] {
  const parts = clause.split("、");
  const isDone = (part: string) => cut(part).some((piece) => /^v/.test(piece.tag) || isDeed(piece));
  return parts.length > 1 && parts.filter(isDone).length > parts.length / 2 ? parts : [clause];
}

/** "在厂里干了32年" leaves out who did: whoever speaks. */
export function withSpeaker(sentence: string): string {
  const [first] = cut(sentence);
  const isOpen = first && !sentence.includes("我") && (/^[vdp]/.test(first.tag) || isDeed(first));
  return isOpen ? `我${sentence}` : sentence;
}

const isName = ({ tag }: Piece) => /^nr/.test(tag);
/** "有人来敲门" names nobody. */
const isSomeone = (piece: Piece) =>
  piece.text !== "人" &&
  (piece.text === "我" || isName(piece) || /^(?:person|animal)$/.test(piece.meaning?.kind ?? ""));

/** Whom a text names, with what they are always called by: "小兔子". */
export const peopleIn = ({ pieces }: Wish): Piece[] =>
  pieces.flatMap((piece, index) => {
    const before = pieces[index - 1];
    if (!isSomeone(piece)) return [];
    return before && /^[小老大阿]$/.test(before.text)
      ? [{ ...piece, text: before.text + piece.text, at: before.at }]
      : [piece];
  });

/** How they are called after that, as the user does it. */
export function pronounFor(hero: Piece, { text }: Wish): string {
  if (hero.text === "我") return "我";
  const [called] = /[他她它]/.exec(text) ?? [];
  return called ?? (isName(hero) || hero.meaning?.kind === "person" ? hero.text : "它");
}
