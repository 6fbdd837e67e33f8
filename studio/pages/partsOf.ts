import { readFileSync } from "node:fs";
import { join } from "node:path";
import { cut } from "../words/cut";
import { createPartReader, type Part as ReadPart } from "../words/partReader";
import { isHeading, takeList } from "./posterLists";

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
  doubt: 4,
  quoted: ["about", "title", "name", "line", "offer", "goods", "note"],
  examples: readFileSync(join(__dirname, "posterWishes.txt"), "utf8"),
});

/** "蓄水、给手机充好电" is read as a whole, whoever a "给" may be said to elsewhere, and so is "叫毛豆". */
function joinLists(parts: readonly Part[]): Part[] {
  const all: Part[] = [];
  for (const part of parts) {
    const last = all.at(-1);
    const isNext = last && last.at + last.text.length === part.at;
    const isListed = part.text.startsWith("、") || /、.?$|叫做?$/u.test(last?.text ?? "");
    if (isNext && isListed && /line|note/.test(last.role)) last.text += part.text;
    else all.push({ ...part });
  }
  return all;
}

/** Who looks for something, or sells what is their own, tells others how it looks, and not the painter. */
const isDescribed = /寻.{1,2}启事|^寻|[丢捡拾]|走失|招领|二手|转让|出售|[送领]养/;
/** "上六休一" and "车牌尾号568" are no offers. */
const isWorth = /[元块万千百价折免送减半惠奖谢领¥￥]|^\D{0,3}\d+$/;

/** Below a heading "不要喝水" is a rule, and "不要人物" still said to the painter. */
function forbiddenBy(text: string): Role | undefined {
  const [, first] = /^(?:不要|别)/.test(text) ? cut(text) : [];
  if (/^(?:person|animal)$/.test(first?.meaning?.kind ?? "")) return "seen";
  const isDone = first?.meaning?.kind === "act" || first?.tag === "v";
  return isDone && !/^[画放写加用]|^出现/.test(first.text) ? "line" : undefined;
}

/** What there is no doubt about, whatever is read from examples. */
function withSureRoles(parts: readonly Part[], wish: string): Part[] {
  const before = ({ at }: Part) => wish.slice(0, at);
  const isCalled = (part: Part) => /(?<![副小])标题[是写用叫：:]?[“"「『]$/.test(before(part));
  const isClause = (part: Part) =>
    /(?:^|[，,。；;\s])$/.test(before(part)) &&
    /^(?:$|[，,。；;\s])/.test(wish.slice(part.at + part.text.length));
  const hasTitle = parts.some(isCalled);
  const hasRules = parts.some(({ role, text }) => /about|title/.test(role) && isHeading(text));
  const roleOf = (part: Part): Role => {
    const { role, text } = part;
    if (isCalled(part)) return "title";
    if (role === "title" && hasTitle) return part.at === 0 ? "about" : "line";
    const forbidden = hasRules && forbiddenBy(text);
    if (forbidden) return forbidden;
    if (role === "offer" && !isWorth.test(text)) return "note";
    if (isClause(part) && /..主题$/.test(text)) return "seen";
    if (!hasRules && !isDescribed.test(wish)) return role;
    if (role === "order" && /叫做?$/.test(text)) return "note";
    const isPicture = !isClause(part) || /背景|底$|色调|^[一两几]./.test(text);
    return role === "seen" && !isPicture ? "line" : role;
  };
  return parts.map((part) => ({ ...part, role: roleOf(part) }));
}

/** The parts of a wish, each with what it is there for, without the items of a list. */
export function partsOf(wish: string): Part[] {
  const { rest } = takeList(wish);
  return joinLists(withSureRoles(read(rest), rest));
}

export const textsOf = (parts: readonly Part[], ...wanted: Role[]) =>
  parts.filter(({ role }) => wanted.includes(role)).map(({ text }) => text.trim());
