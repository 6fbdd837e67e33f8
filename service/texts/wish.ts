import { cut, type Piece } from "../../studio/studio";
import { askedSeconds } from "./askedSeconds";
import { type Book, wordsOf } from "./book";
import { toldPart } from "./instructions";

/**
 * What somebody wants to read about, in their own words, around it what else is known, such as the kind of story that
 * was chosen, and whom it is said to.
 */
export const readWish = (text: string, around = "", addressee = "") => ({
  text,
  around,
  addressee,
  pieces: cut(text),
});

export type Wish = ReturnType<typeof readWish>;

const clauses = new WeakMap<Wish, Map<string, Wish>>();

/** What a clause of a wish says by itself, read once for all lengths that a text is tried in. */
export function clauseIn(wish: Wish, clause: string, around = ""): Wish {
  const known = clauses.get(wish) ?? new Map<string, Wish>();
  const read = known.get(clause + around) ?? readWish(clause, around);
  clauses.set(wish, known.set(clause + around, read));
  return read;
}

const halfWidth = /(?<=\p{Script=Han}\s*)[,;:!?]\s*|[,;!?]\s*(?=\p{Script=Han})/gu;
/** Many put a space where a mark belongs. */
const gap =
  /(?<=[\p{Script=Han}\d%》])[ \u3000]+(?=\p{Script=Han})|(?<=\p{Script=Han})[ \u3000]+(?=\d)/gu;
/** "《海街来信》画面很美": what is said of a work begins behind its title. */
const afterTitle = /^(《[^》]+》)(?=\p{Script=Han})(?![的里中和与跟及、])/u;

/** "今天很好,谢谢" with the marks that belong there. */
export const withFullMarks = (text: string) =>
  text
    // All of them stand as far behind their narrow ones.
    .replace(halfWidth, (mark) => String.fromCharCode(mark.charCodeAt(0) + 0xfee0))
    .replace(gap, "，")
    .replace(afterTitle, "$1，");

/** "手快但是粗心" tells two things. */
const withTurns = (text: string, turns: readonly string[]) =>
  cut(text)
    .filter(({ text: word, at }) => turns.includes(word) && /[^，。]{3}$/.test(text.slice(0, at)))
    .reduceRight((said, { at }) => `${said.slice(0, at)}，${said.slice(at)}`, text);

/** Of "周四下午要去面试" only when, before a "不想说是面试". */
function openPart(told: string, hidden: readonly string[]): string {
  if (!hidden.some((word) => told.includes(word))) return told;
  return told.slice(0, cut(told).find(({ tag }) => tag.startsWith("v"))?.at);
}

const length = /(\d{2,4})个?字(?!母|节)/;
const signsASecond = 3.3;

/** What somebody wants written, what they only say to the tool, and how long it is to be. */
export function readRequest(written: string, book: Book) {
  const asked = withTurns(withFullMarks(written.trim()), wordsOf(book, "转折"));
  const forms = wordsOf(book, "场合");
  const parts = partsOf(asked).map(({ said, mark }, index) => {
    // "三个月存了一万，说说怎么存的：" announces what follows.
    const told = index > 0 && /(?:的|这些)：/.test(said + mark) ? "" : toldPart(said);
    const order = said.replace(told, " ");
    // Headings and the form of a letter ask what it is, and whom it is for.
    const isForm = forms.some((form) => order.includes(form));
    return { order, told: isForm ? said + mark : told && told + mark };
  });
  const manner = parts.map(({ order }) => order).join("，");
  const hidden = wordsOf(book, "瞒着").flatMap((word) => clausesOf(manner.split(word)[1] ?? ""));
  const matter = parts.map(({ told }) => openPart(told, hidden)).join("");
  const signs = Number(length.exec(manner)?.[1]) || (askedSeconds(manner) ?? 0) * signsASecond;
  return { matter: matter.replace(/[，；：]$/, "") || asked, manner, length: signs };
}

/** A mark within "《你好，李焕英》" ends nothing. */
const clause = /((?:《[^》\n]*》|[^，,。；;：:！!？?”\n])+)([，,。；;：:！!？?”\n]*)/g;
/** The clauses with the marks behind them. */
export const partsOf = (text: string) =>
  Array.from(text.matchAll(clause), ([, said = "", mark = ""]) => ({ said, mark }));
export const clausesOf = (text: string) => partsOf(text).map(({ said }) => said);

/** All that a text tells, without what is said to the tool. */
export const toldText = (text: string) =>
  partsOf(text)
    .map(({ said, mark }) => toldPart(said) && toldPart(said) + mark)
    .join("")
    .replace(/[，；：]+$/, "");

/** The words of each clause. */
export function clausesIn({ pieces }: Wish): Piece[][] {
  const clauses: Piece[][] = [[]];
  for (const piece of pieces) {
    if (/^[，。；！？、：\n]/.test(piece.text)) clauses.push([]);
    else clauses.at(-1)?.push(piece);
  }
  return clauses.filter((clause) => clause.length > 0);
}
export const textOf = (pieces: readonly { text: string }[]) =>
  pieces.map(({ text }) => text).join("");

/** Such a clause says what is asked for, and all others what it is asked about. */
export const isAsking = (clause: string) =>
  /怎么|怎样|如何|为什么|有什么[用意]|去哪|[要该]不[要该]|想要|.还是(?![不没很会想有]).*[^了]$/.test(
    clause,
  );

/**
 * The clauses, from the one that asks: "我家35，要不要降价". "要不要答应" and "该不该争" say nothing by themselves, and ask about those
 * before.
 */
export function aboutOf(text: string, light: readonly string[]): string[] {
  const clauses = clausesOf(text);
  const asking = clauses.findIndex(
    (clause) =>
      isAsking(clause) &&
      matterIn(readWish(clause)).some(
        ({ text, tag }) => !light.includes(text) && (text.length > 1 || /^n/.test(tag)),
      ),
  );
  return clauses.slice(Math.max(0, asking));
}

export const sentencesOf = (text: string) => text.match(/[^。！!？?\n]+[。！!？?”]*/g) ?? [];

const denials =
  "没 没有 没什么 没啥 不 别 无 零 0 不要 不用 从不 从没 从未 从来不 从来没有 绝不 毫不".split(" ");

/** Small words stand within others: "刚结了婚", "没什么人". */
const loosened = (word: string) =>
  word.startsWith("没")
    ? ["没什么", "没啥"].map((none) => word.replace(/^没有?/, none))
    : word.replace(/^(\p{Script=Han})(?=\p{Script=Han}$)/u, "$1了");

/** Where a wish says a word, or such a form of it. */
export const placeOf = (word: string, wish: Wish) =>
  [word, loosened(word)]
    .flat()
    .map((said) => exactPlaceOf(said, wish))
    .find((place) => place !== undefined);

/** Where a wish says a word: as a word of its own, and not after a "没". */
function exactPlaceOf(word: string, { text, pieces }: Wish): number | undefined {
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1)) {
    const index = pieces.findIndex((piece) => piece.at === at);
    const ending = pieces.find((piece) => piece.at + piece.text.length === at + word.length);
    // "连衣裙" is a 裙, and "火车站" no 火; in "老家具" nobody has a 老家.
    const isWord =
      word.length > 1
        ? ending || /^\d/.test(word) || (pieces[index]?.text.length ?? 0) > word.length
        : ending && (ending.at === at || ending.text.length > 2);
    // "没番茄", "不吃牛肉" and "别放香菜"
    const [deed = "", denial = ""] = [pieces[index - 1]?.text, pieces[index - 2]?.text];
    const before = [deed, denial + deed].map((said) => said.replace(/[放加吃用]$/, ""));
    const isDenied =
      before.some((said) => denials.includes(said)) && !/要不要?$/.test(text.slice(0, at));
    // "投诉0起" is no complaint, but "英语零基础" is English.
    const isNone = /^为?[0零](?:[例起次个件人]|[，。]|$)/.test(text.slice(at + word.length));
    // A 女朋友 is no 朋友, nor is a 小朋友 or the 朋友圈, a 黄鼠狼 no 狼, "二十八岁" not "十八岁".
    const isOther = /[男女小]朋友|朋友圈|鼠狼|[\d一二三四五六七八九][\d十]|[a-z]{2}/i.test(
      (text[at - 1] ?? "") + text.slice(at, at + (word === "朋友" ? 3 : 1)),
    );
    // "发小红书" is said of a post, and no 发小 is meant.
    const isPosting = word === "发小" && text.startsWith("发小红书", at);
    // A butterfly is no "but", but apples are an apple.
    const isPart = /[a-z]$/i.test(word) && /^(?!s\b)[a-z]/i.test(text.slice(at + word.length));
    if (isWord && !isDenied && !isNone && !isOther && !isPosting && !isPart) return at;
  }
  return undefined;
}

const unwanted =
  /(?:(?<!要)不要[放加]?|(?<![爱想能吃])不(?:太|怎么)?(?:爱|想|能)?吃|(?<!喜)不喜欢|(?<!想)不想要|别[放用]|除了)([^，。、过我你他她]{1,4})/g;
/** "不要玫瑰", "对花生过敏": nobody gets what they don't want. "要不要买车" only asks. */
export const unwantedIn = (wish: Wish): string[] => [
  ...Array.from(wish.text.matchAll(unwanted), ([, word = ""]) => word),
  ...allergensIn(wish),
];

/** "花生" and "牛奶" of "孩子对花生、牛奶过敏"; in "我脸上过敏" nothing is named. */
function allergensIn({ text, pieces }: Wish): string[] {
  return Array.from(text.matchAll(/[^，。；！？\n]+(?=过敏)/g)).flatMap(({ 0: before, index }) =>
    pieces
      .filter(({ at }) => at >= index && at < index + before.length)
      .flatMap((piece) => (isAllergen(piece) ? piece.text : [])),
  );
}
const isAllergen = ({ text, tag, meaning }: Piece) =>
  meaning ? /^(?:food|animal|plant)$/.test(meaning.kind) : /^n(?!r)/.test(tag) && text.length > 1;

const qualities = new Set(["act", "feat", "feeling", "colour", "view", "style", "idea"]);
const isThing = ({ text, tag, meaning }: Piece) =>
  meaning
    ? !qualities.has(meaning.kind) && tag !== "a"
    : /^(?:n|s|i|l|j)/.test(tag) && text.length > 1;
export const isDeed = ({ text, tag, meaning }: Piece) =>
  meaning ? /^(?:act|feat)$/.test(meaning.kind) : /^v/.test(tag) && text.length > 1;

/** The things, people and places that are named. */
export const thingsIn = ({ pieces }: Wish) => pieces.filter(isThing);
/** With them what is done. */
export const matterIn = ({ pieces }: Wish) =>
  pieces.filter((piece) => isThing(piece) || isDeed(piece));

/** "幼儿园中班老师" says what others are about, and nothing of its own. */
export const isOnlyNamed = (clause: string) =>
  !/\d|[一二两三四五六七八九十百]+[块元折]/.test(clause) &&
  cut(clause.replace(/《[^》]*》|^我[^的]{1,2}的/g, "")).every(
    (piece) =>
      /^[小老大阿]$/.test(piece.text) ||
      (/^(?:n|s|j|l|vn|b|f|t|m|q|r|uj|x|$)/.test(piece.tag) && !isDeed(piece)),
  );

/** "货车" of "34岁开货车的": such a clause only says who speaks. */
export function tradeOf(clause: string): string {
  const pieces = /^(?:我|\d+岁).+的$/.test(clause) ? cut(clause).slice(0, -1) : [];
  const things = pieces.slice(pieces.findLastIndex(isDeed) + 1);
  return things.length < pieces.length && things.every(isThing) ? textOf(things) : "";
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

const women = /[女妻妈婆姐妹娘姑姨婶嫂]|奶奶|媳妇/;
const men = /[男爸爷哥弟叔伯舅]|[老公外]公|丈夫|儿子/;

/** How whoever a wish tells of is called, if it tells of women alone, or of men. */
function calledIn({ text }: Wish): "她" | "他" | undefined {
  const isShe = women.test(text) || text.includes("她");
  const isHe = men.test(text) || /他(?!们)/.test(text);
  return isShe === isHe ? undefined : isShe ? "她" : "他";
}

const others = { 她: /(?<![其吉])他(?![们人])/, 他: /她(?!们)/ };

/** Whether a text only calls somebody "他" where the wish tells of women alone, or "她" where of men. */
export function isOfOthers(text: string, wish: Wish): boolean {
  const called = calledIn(wish);
  // Whoever plays in the text itself may be called so.
  if (!called || (called === "她" ? men : women).test(text)) return false;
  return !text.includes(called) && others[called].test(text);
}

const either = /(?<![其吉])[他她](?:（[他她]）)?(?![们人])/g;

/** A line for "他（她）" was written for either, and says which of them it is. */
export const withPronoun = (text: string, wish: Wish) =>
  text.replace(/.*（[他她]）.*/g, (line) => line.replace(either, (word) => calledIn(wish) ?? word));
