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
const gap =
  /(?<=[\p{Script=Han}\d%])[ \u3000]+(?=\p{Script=Han})|(?<=\p{Script=Han})[ \u3000]+(?=\d)/gu;
/** "《海街来信》画面很美": what is said of a work begins behind its title. */
const afterTitle = /^(《[^》]+》)(?=\p{Script=Han})(?![的里中和与跟及、])/u;

/** "今天很好,谢谢" with the marks that belong there. */
export const withFullMarks = (text: string) =>
  text
    .replace(halfWidth, (mark) => fullWidth[mark.trim()] ?? mark)
    .replace(gap, "，")
    .replace(afterTitle, "$1，");

const order =
  /^(.*?)(?:我?[想要]+|请|麻烦|帮我?|替我|给我)*(?:[给为向帮]([^，。]+?))?(?:写|拍|做|录|编|拟|生成|创作|起草|[想来](?=一?[个首条])|(?<=^)(?=一[首篇段封]))(一?[个封份张篇条段首则副些]|一下|几句)?([^，。：；！]*)$/;
const media = /(?:短?视频|短片|广告|文案|脚本|标题|文章|作文|散文|短文|演讲稿?|报告|诗歌?|歌词?)$/;

/**
 * Reads a clause that orders a text, such as "给房东写一封退租的申请": whom it is for, what about, what it is called, and
 * what the clause tells before that. Kinds are what the texts of a book are called.
 */
export function readOrder(clause: string, kinds: readonly string[]) {
  const kindOf = (what: string) =>
    kinds.find((kind) => what.endsWith(kind)) ?? media.exec(what)?.[0] ?? "";
  const [, told = "", before = "", measure, said = ""] = order.exec(clause) ?? [];
  // "写一封感谢信给修水管的师傅"
  const [, first = "", after = ""] = /^(.+?)给(.+)$/.exec(said) ?? [];
  const what = kindOf(first) ? first : said;
  const kind = kindOf(what);
  if (!(measure && kind) && (told !== "" || !(measure || kind))) return undefined;
  const topic = what.slice(0, what.length - kind.length).replace(/^关于|(?:宣传|推广)?的?$/g, "");
  return { told, whom: before || (what === said ? "" : after), topic, kind };
}

const isTopic = /(?<=^|[，。])(?:主题|题目|内容|讲的)(?:就?是|为|：)/g;
const opening = /^(?:(?:请|帮我?|给我)*(?:讲讲|说说|聊聊|介绍一?下)|写信(?=感谢|给|向))/;
const length = /(\d{2,4})个?字(?!母|节)/;
const signsASecond = 3.3;
const isStyle = /^(?:请|要)?写得/;
/** "我是新郎爸爸上去讲三分钟" tells first who speaks. */
const talk =
  /(?<=[^，。；！？\n])(?=(?:上[去台来])?(?:讲|说|发言|演讲)[\d一二两三四五六八十半]+(?:分钟|分半)[左右以内]*(?:[，。；！？\n]|$))/g;
/** "60秒的口播" says how long it is to be; "煮8分钟" belongs to what is told. */
const isSpan =
  /^(?:大?约|大概|控制在|不超过|时[长间]|上[去台来]|演讲|发言|[讲说])*[\d一二两三四五六八十半]+(?:秒|分钟|分半)钟?(?:左右|以内|内)?的?(?:短?视频|口播|脚本|演讲|发言|讲话|致辞|文案|稿)*[，。；！]*$/;

/** "朋友圈文案，…": the tool knows what it writes. */
function withoutKind(text: string, kinds: readonly string[]): string {
  const kind = kinds.find((each) => text.startsWith(each) && text.length > each.length + 3);
  return kind ? text.slice(kind.length).replace(/^[，：。\s]+/, "") : text;
}

/** What a clause is about that orders something; nothing where it only says how to write. */
function topicOf(clause: string, isFirst: boolean, book: Book): string | undefined {
  const [, said = "", mark = ""] = /^(.*?)([，。；！？\n]*)$/s.exec(clause) ?? [];
  const kinds = wordsOf(book, "文体");
  const ordered = readOrder(said, [...kinds, ...wordsOf(book, "场合")]);
  if (!ordered) return undefined;
  const { told, whom, topic, kind } = ordered;
  if (media.test(kind) || kinds.includes(kind)) {
    const about = told || topic || whom;
    return matterIn(readWish(about)).length > 0 ? about + mark : undefined;
  }
  // Headings and the form of a letter ask what it is, and whom it is for.
  return told || whom || !isFirst ? clause : said.slice(said.lastIndexOf(topic + kind)) + mark;
}

/** What somebody wants written, without how they ask for it, and how long it is to be. */
export function readRequest(written: string, book: Book): { matter: string; length?: number } {
  const kinds = wordsOf(book, "文体");
  const meant = [...book.values()].flatMap((part) => part.flatMap(({ about }) => about.flat()));
  // "幽默一点" belongs to the wish where the book has texts for it.
  const manner = wordsOf(book, "吩咐").filter(
    (word) => !meant.some((each) => each.length > 1 && word.startsWith(each)),
  );
  const isManner = (clause: string) =>
    [length, isSpan, isStyle].some((sign) => sign.test(clause)) ||
    manner.some((word) => clause.includes(word));
  const asked = withoutKind(
    withFullMarks(written.trim()).replace(isTopic, "").replace(opening, "").replace(talk, "，"),
    kinds,
  );
  const clauses = asked.match(/[^，。；！？\n]+[，。；！？\n]*/g) ?? [];
  const told = clauses.flatMap(
    (clause, index) => topicOf(clause, index === 0, book) ?? (isManner(clause) ? [] : clause),
  );
  const matter = withoutKind(told.join(""), kinds);
  const orders = clauses.filter(isManner).join("");
  const signs = Number(length.exec(orders)?.[1]) || (askedSeconds(orders) ?? 0) * signsASecond;
  return { matter: matter.replace(/[，；]$/, "") || asked, ...(signs > 0 && { length: signs }) };
}

const marks = /[，,。；;：:！!？?”\n]+/;
/** The words of each clause. */
export function clausesIn({ pieces }: Wish): Piece[][] {
  const clauses: Piece[][] = [[]];
  for (const piece of pieces)
    if (/^[，。；！？、：\n]/.test(piece.text)) clauses.push([]);
    else clauses.at(-1)?.push(piece);
  return clauses.filter((clause) => clause.length > 0);
}
export const clausesOf = (text: string) => text.split(marks).filter(Boolean);

/** Such a clause says what is asked for, and all others what it is asked about. */
export const isAsking = (clause: string) =>
  /怎么|怎样|如何|为什么|[要该]不[要该]|想要|^.{2,4}一点的?$/.test(clause);

/** "我开花店的，怎么选花": the first clause only says who asks. */
export function aboutOf(text: string): string[] {
  const [first = "", ...others] = clausesOf(text);
  return /^我|的$/.test(first) && others.some(isAsking) ? others : [first, ...others];
}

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
    // "连衣裙" is a 裙, and "火车站" no 火; in "老家具" nobody has a 老家.
    const isWord =
      word.length > 1
        ? ending || /^\d/.test(word) || (pieces[begins]?.text.length ?? 0) > word.length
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

/** "在厂里干了32年" leaves out who did: whoever speaks, if nobody was named before. */
export function withSpeaker(sentence: string, { text }: Wish): string {
  const [first] = cut(sentence);
  const isOpen = first && !sentence.includes("我") && (/^[vdp]/.test(first.tag) || isDeed(first));
  const before = text.slice(0, Math.max(0, text.indexOf(sentence.slice(0, 4))));
  return isOpen && peopleIn(readWish(before)).length === 0 ? `我${sentence}` : sentence;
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

const women = /[女妈婆姐妹奶娘姑姨婶嫂]|媳妇/;
const men = /[男爸爷哥弟叔伯舅]|[老公外]公|丈夫|儿子/;

/** Whether a text calls somebody "他" where the wish only tells of women, or "她" where only of men. */
export function isOfOthers(text: string, { text: wish }: Wish): boolean {
  const isShe = women.test(wish) || wish.includes("她");
  const isHe = men.test(wish) || /他(?!们)/.test(wish);
  // Whoever plays in the text itself may be called so.
  if (isShe === isHe || (isShe ? men : women).test(text)) return false;
  return isShe
    ? /^[^她]*(?<!其)他(?![们人])[^她]*$/.test(text)
    : /^[^他]*她(?!们)[^他]*$/.test(text);
}
