import { cut, type Piece } from "../../../studio/studio";
import { heroOf } from "../../texts/hero";
import { isThing } from "./thing";

/** What a story is to be about, taken apart. */
export interface Theme {
  /** In its user's words. */
  name: string;
  pieces: readonly Piece[];
  /** Which person it names, as they are called there. */
  person?: string;
  /** Which animal it names, or which toy that lives. */
  beast?: string;
  /** Whom they meet: "独居老人和送奶工". */
  friend?: string;
}

/** Who belongs to a family. An old man is nobody's grandfather. */
export const family = /^(?!老[爷奶]).*(?:[爸妈爷奶哥姐弟妹爹娘]|父|母|外[公婆]|姥|女儿|儿子|孙)/;

const isBeast = ({ text, meaning }: Piece) =>
  meaning?.kind === "animal" ||
  (meaning?.kind === "thing" && /^小../.test(text)) ||
  /^小[河溪草雨]$/.test(text);
const isPart = (piece?: Piece) =>
  piece !== undefined && (/^[小老大]$/.test(piece.text) || piece.meaning?.kind === "colour");

/** An animal or a toy with all that belongs to its name: "小刺猬", "青蛙", "小汽车", "小云朵". */
function beastIn(pieces: readonly Piece[]): string | undefined {
  const isOne = (piece: Piece, index: number) =>
    isBeast(piece) ||
    (pieces[index - 1]?.text === "小" &&
      /^n$/.test(piece.tag) &&
      !/person|place/.test(piece.meaning?.kind ?? ""));
  // "小松鼠的雪人" is about whose it is.
  const owner = pieces.findIndex(
    (piece, index) => isOne(piece, index) && pieces[index + 1]?.text === "的",
  );
  const at = owner < 0 ? pieces.findLastIndex(isOne) : owner;
  const before = pieces[at - 1];
  return at < 0 ? undefined : `${isPart(before) ? before?.text : ""}${pieces[at]?.text}`;
}

/** Who tells of their family is told of too: "母女" are the mother and whoever tells it. */
function personIn(name: string, pieces: readonly Piece[]): string | undefined {
  // "他用十年还清了父亲的债" is about neither his father nor anybody else.
  const [called] = /^[他她](?!乡)/.exec(name) ?? [];
  if (called) return called;
  const people = pieces.filter(
    // "偷偷" looks like a name.
    ({ tag, text, meaning }) =>
      !(tag === "d" && text[0] === text[1]) && !/^寻/.test(text) && meaning?.kind !== "animal",
  );
  // "给陌生人写信的女孩" is about the girl.
  const head = /的([^的]{2,5})$/.exec(name)?.[1] ?? "";
  const last = heroOf(head);
  const someone = (
    (last?.length === 1 ? head : last) ?? heroOf(people.map(({ text }) => text).join(""))
  )
    ?.replace(/^我的?(?=.)|^[班衣](?=..)|^成(?=..)|(?<=..)(?:娶|嫁|寻|找).*$/g, "")
    .replace(/^母[女子]$/, "母亲")
    .replace(/^父[女子]$/, "父亲")
    .replace(/^夫妻$/, "两口子");
  const relative = family.test(someone ?? "") ? someone : /养[父母]|爹娘/.exec(name)?.[0];
  const isMine = !relative && /我(?![们家的])|我的生日/.test(name);
  return isMine ? "我" : (relative ?? someone ?? /^小[明红刚丽华强芳美亮]/.exec(name)?.[0]);
}

/** "微信" is cut into two words that it isn't made of. */
function joined(pieces: readonly Piece[]): Piece[] {
  const isPart = (piece?: Piece) => piece?.tag === "n" && piece.text.length === 1;
  return pieces.flatMap((piece, at) => {
    const next = pieces[at + 1];
    if (isPart(piece) && isPart(pieces[at - 1])) return [];
    return next && isPart(piece) && isPart(next)
      ? [{ ...next, at: piece.at, text: piece.text + next.text }]
      : [piece];
  });
}

export function readTheme(theme: string): Theme {
  const name = theme
    .replace(/^关于|的(?:故事|传说|一天|奇遇)$/g, "")
    .replace(/^一[个位只名]|(?<=[和与跟].+)(?:做|交|成|当)了?好?朋友$/g, "")
    .replace(/(?<=[和与跟].{2,5})(?:做|当|成)了?(?:邻居|同桌|搭档)$/, "")
    // Who saved somebody has met them.
    .replace(/^(.{2,6})救了(?:一.)?(?=.{1,6}$)/, "$1和");
  const pieces = joined(cut(name));
  const and = pieces.findIndex(({ text }) => /^[和与跟]$/.test(text));
  const last = pieces.slice(and + 1);
  const isSomeone =
    /person|animal/.test(last.at(-1)?.meaning?.kind ?? "") ||
    /[工员师手汉人客生伯婆翁官]$|(?:财主|地主|老爷|太爷|员外)$/.test(name);
  const friend =
    and > 0 && isSomeone
      ? last
          .map(({ text }) => text)
          .join("")
          .replace(/^一./, "")
      : undefined;
  const first = friend ? beastIn(pieces.slice(0, and)) : undefined;
  // "医生在除夕夜救了孩子" names the doctor.
  const [, before] =
    /^([^我]{2,8}?)(?:在.{1,4})?(?:[和与]|(?<!高)跟(?!鞋|踪|着|头))/.exec(name) ?? [];
  const person = friend && before && !first ? before : personIn(name, pieces);
  const beast = friend ? first : beastIn(pieces);
  return { name, pieces, person, beast, friend };
}

const isConcrete = (piece: Piece) =>
  isThing(piece) ||
  /animal|food|plant/.test(piece.meaning?.kind ?? "") ||
  /^[卖养种煮烤织]../.test(piece.text);

/** What has to be named for a thing or an animal to be told of: "养鸡" needs hens, and no carp is a mermaid. */
const core = ({ text, meaning }: Piece) =>
  meaning?.kind === "animal" && !/^[养喂]/.test(text)
    ? text.replace(/^(?:流浪|[小大老白黑红灰金])+(?=.)/, "")
    : text.slice(-1);

/** A story tells of a word that it says, or that what it was chosen by means. */
export const isToldOf = (piece: Piece, told: string, { source }: RegExp) =>
  told.includes(piece.text) ||
  // What only stands between the words of a sign isn't meant by it.
  (isConcrete(piece)
    ? told.includes(core(piece))
    : [...piece.text].some((letter) => source.includes(letter)));
