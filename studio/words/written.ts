import { cut } from "./cut";
import { punctuated } from "./punctuated";
import { textOf } from "./roles";

/** Something that is to be read on a picture. */
export interface Written {
  text: string;
  /** Which part of the wish asks for it. */
  at: number;
  end: number;
  /** Where on the picture; nothing where words leave it open. */
  down?: "top" | "middle" | "foot";
  side?: "left" | "right";
  runsDown?: boolean;
  /** It is to stand on something that the picture shows: "杯子上". */
  on?: string;
}

/** What a picture may be; what stands on it stands on the picture. */
const sheet =
  "(?:(?:图|画|图片|画面|卡|卡片|贺卡|明信片|请柬|封面|背景|黑板报?|板报|牌子?|招牌|标签|标志|贴纸|海报|纸|logo|LOGO)(?:的|上|里)?)?";
const filler = "(?:在|于|请|再|还|都|就|要|和|并|需要|帮我|麻烦|整[张个幅]|这[张个幅])*";
const page = new RegExp(`^${filler}${sheet}${filler}$`);

/** Words without an occasion or a colour: a "新年贺卡" is a "贺卡", and so is a "粉色贺卡". */
const bareIn = (words: string) =>
  cut(words).filter(({ meaning }) => !/occasion|colour/.test(meaning?.kind ?? ""));
const isPage = (words: string) => page.test(textOf(bareIn(words)));

const spot =
  "(?:最|正)?(?:[上下中左右顶底][上下左右]?(?:面|方|边|部|端|间|央|角|侧|头)|顶上|头上|底下|旁边|一旁|[上下里])?的?(?:位置|地方|空白处?|留白处?|正?中间)?";
const manner =
  "(?:再|还|都|要|请|需要|帮我|麻烦|并|用[^，。“”]{1,4}[字色体]|竖[着排]?|横[着排]?|大大地?)*";
const marks = "[上着有下出明注个]?";
const names = "标题|主题|文字|字样|店名|名称|题目|落款|署名|题字|标语|口号|祝福语|台词|配文";
/** "一行小字", "标题", "几个大字". */
const noun = `(?:[一两几这]?[行句个排段串])?[大小粗金红黑白主]?(?:${names}|祝福|名字|字|话)?`;
const label = `(?:[大小主]?标题|大字|${names})`;
const link = "(?:写[上着]?|叫|是|为|用)?[：:]?\\s*";

/** What asks for something in quotation marks, and what does without them. */
const asked = new RegExp(
  `(${spot})(${manner})(?:[写题印标刻绣加配附放带贴]${marks}${noun}|${label})${link}$`,
);
const plain = new RegExp(
  `^${filler}${sheet}(${spot})(${manner})(?:(写|题)(${marks})(${noun})|(${label}))(${link})(.+)$`,
);

const quoted = /[“"「『]([^”"」』\n]+)[”"」』]|《([^》\n]{1,40})》/g;

/** Where on a picture a place is that words name. */
function placeOf(words: string, how: string): Pick<Written, "down" | "side" | "runsDown"> {
  const down = /中/.test(words)
    ? "middle"
    : /[上顶]/.test(words)
      ? "top"
      : /[下底]/.test(words)
        ? "foot"
        : undefined;
  const side = /左/.test(words) ? "left" : /右|旁/.test(words) ? "right" : undefined;
  return {
    ...(down && { down }),
    ...(side && { side }),
    ...(/竖/.test(how) && { runsDown: true }),
  };
}

/** What stands in quotation marks, with all that asks for it. A book that is only named is nothing to be written. */
function readQuoted(text: string): Written[] {
  return [...text.matchAll(quoted)].flatMap((quote) => {
    const { 0: whole, 1: said, 2: book = "", index } = quote;
    const clauses = text.slice(0, index).split(/[，。；！？!?;\n”"」』]/);
    const before = clauses.at(-1) ?? "";
    const start = index - before.length;
    const [order = "", where = "", how = ""] = asked.exec(before) ?? [];
    if (said === undefined ? order === "" : said.trim() === "") return [];
    const behind = /^[、和]?(?:这?[几两一二三四五六七八九十]个?)?[大小]?字样?/.exec(
      text.slice(index + whole.length),
    );
    const end = index + whole.length + (behind?.[0].length ?? 0);
    const own = before.slice(0, before.length - order.length);
    const rest = text.slice(end);
    // Each of several labels belongs to a part of what is drawn.
    const isLabel = /标[上着出明注]?[^题]*$/.test(order) && /^[、和]?[“"「『]/.test(rest);
    const on = isLabel ? "各处标出" : order === "" ? undefined : bearerOf(own, where, rest);
    // The occasion is still to be seen.
    const at = isPage(own) ? start + (bareIn(own)[0]?.at ?? own.length) : index - order.length;
    return { text: said ?? book, at, end, ...placeOf(where, how + before), ...(on && { on }) };
  });
}

/** What something is written on, if that isn't the picture: "杯子上写着", "写着“加油”的旗子". */
function bearerOf(own: string, where: string, behind: string): string | undefined {
  const [, bearer] = /^的([^，。；！？\n]{1,6})/.exec(behind) ?? [];
  const isOnPage = isPage(own);
  if (bearer && !(isOnPage && (isPage(bearer) || /墙/.test(bearer)))) return bearer;
  return !isOnPage && /^[上里]$/.test(where) ? `${own}${where}` : undefined;
}

/** "福如东海四个字" are four, and "福字" is one. */
const counted = /这?[两三四五六七八九十]个[大小]?字$|(?<=^.)字$/;

/** "下面写老周汽修", "写上妈妈生日快乐", "标题：…". Someone who writes a letter asks for nothing. */
function readPlain(text: string): Written[] {
  const clauses = [...text.matchAll(/[^，。；！？!?;\n]+/g)];
  return clauses.flatMap(({ 0: clause, index }, number) => {
    const start = Math.max(0, clause.search(/[写题]/));
    const found = plain.exec(textOf(bareIn(clause.slice(0, start))) + clause.slice(start));
    if (!found || /[“"「『《]/.test(clause)) return [];
    const [, where = "", how = "", verb, mark, object, , link = "", rest = ""] = found;
    const isTold = /[：:]/.test(link);
    const isAct = verb && (cut(clause.slice(clause.indexOf(verb)))[0]?.text.length ?? 1) > 2;
    const isOrder = verb ? where !== "" || mark !== "" || object !== "" : link.trim() !== "";
    if (!isTold && (isAct || !isOrder || rest.length > 20)) return [];
    if (/^(?:字|名字|文字|祝福语?)$/.test(rest)) return [];
    // The lines of a verse are as long as each other, and some sentences go on behind a comma.
    const next = clauses[number + 1]?.[0] ?? "";
    const isVerse = rest.length > 3 && next.length === rest.length;
    const goesOn = isTold && (isVerse || /^[也就都更才却便只]/.test(next));
    const end = index + clause.length + (goesOn ? next.length + 1 : 0);
    const told = text.slice(index + clause.length - rest.length, end).replace(counted, "");
    return { text: told, at: index, end, ...placeOf(where, how + clause) };
  });
}

/** All that a wish wants to be read on its picture. */
export function writtenIn(wish: string): Written[] {
  const text = punctuated(wish);
  return [...readQuoted(text), ...readPlain(text)].sort((one, other) => one.at - other.at);
}

/** The same wish with blanks in place of all that is only read. */
export const unwritten = (text: string): string =>
  writtenIn(text)
    .reduce((rest, { at, end }) => rest.slice(0, at) + " ".repeat(end - at) + rest.slice(end), text)
    .replace(quoted, (words) => " ".repeat(words.length));
