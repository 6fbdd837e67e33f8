import { readFileSync } from "node:fs";
import { join } from "node:path";
import { isSeen } from "../picture/done";
import { createPartReader, type Part as ReadPart } from "../words/partReader";
import { readWish } from "../words/readWish";
import { isHeading, takeList } from "./posterLists";
import { isTemper } from "./posterLooks";

/** What the parts of a poster's wish are there for, and the signs behind them in `posterWishes.txt`. */
const marks = {
  /** What it announces: "花店开业". */ about: "=",
  /** Words that are its title. */ title: "#",
  /** What a shop is called. */ name: "@",
  /** A sentence that speaks for it. */ line: "~",
  offer: "$",
  /** What has a price that stands elsewhere. */ goods: "&",
  /** When, where, and other small print. */ note: "",
  /** To be seen, and not to be read. */ seen: "^",
  /** Said to the painter. */ order: "",
  /** Asked of the painter in vain: "[!logo放左上角]". */ vain: "!",
};
type Role = keyof typeof marks;
export type Part = ReadPart<Role>;

const read = createPartReader({
  marks,
  order: "order",
  quoted: ["about", "title", "name", "line", "offer", "goods", "note"],
  examples: readFileSync(join(__dirname, "posterWishes.txt"), "utf8"),
});

/** Whether the painter is asked for something that stands before the eyes: "要有恐龙". */
function isAskedFor({ role, text }: Part): boolean {
  if (!/order|note|line/.test(role)) return false;
  const { words } = readWish(text);
  const last = words.at(-1);
  return (
    last !== undefined &&
    text.trim().endsWith(last.text) &&
    /^(?:animal|plant|food|thing)$/.test(last.kind ?? "") &&
    !last.isDenied &&
    !last.draws.isPlain &&
    (role === "order" ? last.part === "subject" : /^要有/.test(text.trim()))
  );
}

/** "活动中心203" and "电动车不要推上楼" are no prices, and nothing that one gains. */
const isGain = (text: string) => /[元块角毛钱价满减折付¥￥送赠免半惠酬]|[百千万]/u.test(text);

/** So a painter is asked for what no painter can know or has. */
const wishful = /你|[帮请让]|logo|维码|扫码|文案|[写配加放想编画印贴留换]|[图照]片|视频|地图/i;

/** What a part is there for, where that follows from its words. */
function roleOf(part: Part): Role {
  const { role, text } = part;
  if (isAskedFor(part)) return "seen";
  if (role === "offer" && !isGain(text)) return "note";
  // "小程序搜甜心屋" says where to find it.
  if (role === "name" && /[搜扫]|小程序|微信/.test(text)) return "note";
  // "粉色和黄色两种" are the colours of what is given away.
  if (role === "seen" && /[两几三四五六]种|各一|都有|[可任]选/.test(text)) return "line";
  // "素色" says how it is to look, and nothing that one could draw.
  if (role === "vain" && !wishful.test(text)) return isTemper(text) ? "order" : "line";
  // "洗过两水没掉色" tells what happened, and shows nothing.
  if (role === "seen" && /[过没]/.test(text) && !readWish(text).words.some(isSeen)) return "line";
  const isManner = role === "seen" || (role === "line" && text.endsWith("色"));
  return isManner && isTemper(text) ? "order" : role;
}

/** How painters are spoken to. Whatever else stands between two commas is to be read. */
const asking =
  /海报|[图画字版款页色]|标题|风格?|背景|^写|写[上着个]|写$(?<!现场写)|设计|排|做(?!的)|弄|[出来]一?[个张份]|[帮给为把这]|我的$|^(?:别|不?要(?!的)|用|放|配)|(?<!小)名|(?<!小名)叫|留(?!言)|署|主题|加[上个一句]|突出|生成|点$|些$/;
/** Where it will hang, or who will get it: "贴在门口", "发群里用". */
const placing = /^(?:[贴挂摆]|发(?=朋友圈|.{0,4}群|抖音|微信))/;
const drawing = /海报|[图画字]|标题|背景|风格?$|^要[有大]|色|点$|些$/;
const isWhole = ({ text, at }: Part, wish: string) =>
  /(?:^|[，,。；;！!\n])\s*$/.test(wish.slice(0, at)) &&
  /^\s*(?:$|[，,。；;！!\n])/.test(wish.slice(at + text.length));

/** A colour, or one thing: "康乃馨". */
const isLook = (text: string) =>
  /色|背景|底$/.test(text) || readWish(text).words.some((word) => word.text === text.trim());

const titled = /(?<!副)标题[^，,。“]{0,3}[“"「『]$/;

/** Who puts into quotation marks what is to be read says all else to the painter. */
const quoting = /[“"「『]/;
const isAsking = ({ role, text }: Part) =>
  role === "order" &&
  !/没.+过/.test(text) &&
  (asking.test(text) || placing.test(text.trim()) || isTemper(text) || text.trim().length < 2);

/** "我爷爷做的" before "竹篮" belongs to it, and so does "她是" before "15号". */
function withOpening(parts: readonly Part[]): Part[] {
  const all: Part[] = [];
  for (const part of parts) {
    const last = all.at(-1);
    const isOne = last?.role === "order" && last.at + last.text.length === part.at;
    if (last && isOne && /about|note/.test(part.role) && !isAsking(last))
      all.splice(-1, 1, { ...part, text: last.text + part.text, at: last.at });
    else all.push(part);
  }
  return all;
}

/** The parts of a wish, each with what it is there for, without the items of a list. */
export function partsOf(wish: string): Part[] {
  const parts = withOpening(read(takeList(wish).rest));
  const heading = parts.findIndex(({ role, text }) => /about|order/.test(role) && isHeading(text));
  const isToPainter = quoting.test(wish) || parts.some(isAsking);
  return parts.map((part, index) => {
    const role = titled.test(wish.slice(0, part.at)) ? "title" : roleOf(part);
    if (!/seen|order/.test(role) || !isWhole(part, wish)) return { ...part, role };
    // Below "须知" nobody asks for a picture of those who run.
    const isRule = heading >= 0 && index > heading && !drawing.test(part.text);
    // Who never speaks to the painter tells of "路口红房子", and wishes for a colour at most.
    const isFact = role === "seen" && !isToPainter && !isLook(part.text);
    const isTold = isRule || isFact || (role === "order" && !isAsking(part) && !quoting.test(wish));
    return { ...part, role: isTold ? "line" : role };
  });
}

export const textsOf = (parts: readonly Part[], ...wanted: Role[]) =>
  parts.filter(({ role }) => wanted.includes(role)).map(({ text }) => text.trim());
