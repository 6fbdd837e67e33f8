import { type Missing, undrawable } from "../picture/canDraw";
import { isSeen } from "../picture/done";
import { groundIn } from "../picture/schemes";
import { titleOf } from "../picture/writing";
import { cut, type Piece } from "../words/cut";
import { fruit, readWish, type Word } from "../words/readWish";
import { seenIn } from "../words/seen";
import { meaningOf } from "../words/vocabulary";
import { lengthOf } from "./collage";

/** What is printed on a poster, from the largest to the smallest. */
export interface PosterWords {
  title: string;
  /** A sentence that goes with the title. */
  line: string;
  /** Price and advantage. */
  offer: string;
  /** A shop tells first what it offers, and then who it is. */
  isSale: boolean;
  /** When, where, and other small print. */
  notes: string[];
}

type Role = Exclude<keyof PosterWords, "isSale">;

/** What a prompt calls a text, just before it. */
const roles: [RegExp, Role][] = [
  [/副标|小标题|标语|口号|文案|宣传语|广告语|一句/, "line"],
  [/标题|大字|主题/, "title"],
  [/优惠|促销|折扣|价格|角标|标签|印章/, "offer"],
  [/小字|底部|底下|落款|时间|日期|地点|地址|场地|对象|费用|电话|角/, "notes"],
];
const offers =
  /折(?![纸叠伞])|[¥￥]|半价|[现特]价|\d元|\d块$|块[一二三四五六七八九钱]|买.送|免费|立减|满\d+减|特惠|\d[一每/][斤盒箱个份件]/;
/** What people go to or have to heed, whatever it costs. */
const event =
  /招[^牌手]|报名|开[课讲]|[课班会赛展营]$|讲座|领养|集市|活动|日$|通知|^(?:禁止|严禁|请勿)/;

const quoted = /[“"「『《]([^”"」』》\n]{1,48})[”"」』》]/g;
/** Parts one thing from the next where no sign does. */
const gap = /(?<=[\p{Script=Han}\d])\s+(?=[\p{Script=Han}\d])/u;
/** Without quotation marks a text ends with its line or sentence, a title with the next comma. */
const named = /(标题|主题)(?:是|为)?[：:]\s*([^，,。；;\n“"「『《]+)/g;
const told = /(文案|标语|口号|广告语|写着|小字)(?:是|为)?[：:]\s*([^。；;\n“"「『《]+)/g;
const facts =
  /(\p{Script=Han}{0,4}(?:时间|日期|地点|地址|场地|对象|费用|电话|热线|微信|价格))(?:是|为)?[：:]\s*([^，,。；;\n“"「『《]+)/gu;

/** When, where, how much and whom to ask: without it an invitation is of no use. */
const fact =
  /\d+[月号日点元折岁人名]|[一二两三四五六七八九十]名$|[一二三四五六七八九十两半]点|每[天周日晚早]|[今明]天|周末|即日|\d:\d|周[一二三四五六日末]|[上下]午|晚上|\d{5,}|电话|报名|参加|地[址点]|广场|限[时量]|名额|奖(?![杯章状])|[一二三四五\d]楼|工资|月[薪休]|面议|预约|到店|咨询|免费|\d{2,}|[原现特]价|仅限|^(?:再|加|还)?送(?![给到走别]|外卖|快递|货|餐)|^(?:请|需|自|可以)?带(?![着娃狗猫])|^(?:敬?请(?!帮)|欢迎|仅?限)/;
/** Whoever begins so goes on with words to read, and not with a picture. */
const news =
  /开[业张课学幕讲售播营园馆]|促销|招(?![牌手呼])|启事|周年|上[新市]|酬宾|甩卖|通知|[年晚聚]会/;
/** Whoever wishes somebody well goes on with kind words. */
const greeting = /快乐|安康|吉祥|祝|[节日]$/;
/** Speaks of how the poster looks. */
const manner =
  /背景|画面|标题|风格|色调?$|构图|排版|字体|元素|高级感|(?:产品|商业|静物|高清)摄影|^一(?:家人|[只个位群])/;

const posterAtEnd = /的?(?:宣传|促销|主题)?海报$/;

const clausesOf = (prompt: string) =>
  textBeside(prompt)
    .split(/[，,。；;：:！!\n]+|\s{2,}|(?<=\p{Script=Han})\s(?=\p{Script=Han})/u)
    .map((clause) => clause.replace(posterAtEnd, "").trim())
    .filter((clause) => clause !== "" && !manner.test(clause));

/** Where a poster is described, a clause that can be drawn tells of the picture. "学生优先" is to be read. */
function isScenic(clause: string): boolean {
  const { words } = readWish(clause);
  return (
    words.some(({ kind }) => kind && !/^(?:act|idea|occasion)$/.test(kind)) &&
    words.every(({ draws }) => Object.keys(draws).length > 0)
  );
}

/** An announcement as people write it: what it is about, then all that one has to know. */
function announcementIn(prompt: string): Partial<PosterWords> {
  const clauses = clausesOf(prompt);
  const isMarked = find(prompt).some(({ role }) => role !== "notes");
  const [title = "", ...others] = clauses;
  const isFact = (clause: string) => fact.test(clause) || offers.test(clause);
  // Where the title is marked, the first clause may tell when.
  const isNews = (isMarked || purposeOf(prompt)) && isFact(title) && title !== purposeOf(prompt);
  const rest = isNews ? clauses : others;
  const isKind = greeting.test(title) && !isMarked && !prompt.includes("海报");
  const isSlogan = clauses.every((clause) => saying.test(clause));
  if (!isKind && !isSlogan && !news.test(title) && !clauses.some(isFact)) return {};
  const isRead = (clause: string) =>
    !isMarked && (isGoods(clause) ? !isKind : !(prompt.includes("海报") && isScenic(clause)));
  const read = rest.filter(
    (clause, index) =>
      isFact(clause) || isRead(clause) || (fact.test(rest[index - 1] ?? "") && isVenue(clause)),
  );
  const priced = read.filter((clause) => lengthOf(clause) <= 11 && offers.test(clause));
  const isPaid = (clause: string) => !clause.includes("免费");
  const isSale = !isMarked && !event.test(title) && !offers.test(title) && priced.some(isPaid);
  const [price = ""] = priced.filter((clause) => (isSale ? isPaid(clause) : clause.length <= 8));
  const [line, ...more] = read.filter(
    (clause) => clause !== price && (news.test(clause) || !(isFact(clause) || isVenue(clause))),
  );
  // "18元一个" doesn't tell of what.
  const isJoined =
    isSale && line !== undefined && isGoods(line) && isOfGoods(line) && !isOfGoods(price);
  const told = isJoined ? more[0] : line;
  return {
    title,
    line: told,
    offer: isJoined ? `${line} ${price}` : price,
    isSale,
    notes: read.filter(
      (clause) => clause !== told && clause !== price && !(isJoined && clause === line),
    ),
  };
}

const isOfGoods = (clause: string) =>
  readWish(clause).words.some(({ kind = "" }) => /^(?:food|thing|plant|clothing)$/.test(kind));

/** What is sold, and told by its name alone: "红豆吐司". */
function isGoods(clause: string): boolean {
  const { words } = readWish(clause);
  return (
    clause.length <= 9 &&
    !contact.test(clause) &&
    !/^[一两几三有画]|[和、与]/.test(clause) &&
    // "肉厚核小" ends like goods that nobody knows.
    /^(?:food|thing|plant|clothing)$/.test(
      words.at(-1)?.kind ?? (saying.test(clause) ? "" : "food"),
    ) &&
    words.length > 0 &&
    !words.some(({ kind = "" }) => /^(?:act|feat|person|animal|place)$/.test(kind))
  );
}

/** After its hour people read where it is. */
const isVenue = (clause: string) =>
  clause.length <= 10 &&
  /[园场厅馆楼店心院堂室口门]$/.test(clause) &&
  !/^[一两]|[在有]/.test(clause) &&
  !readWish(clause).words.some(({ kind }) => kind === "act");

interface Found {
  at: number;
  text: string;
  role?: Role;
}

function roleOf(name: string, text: string): Role | undefined {
  if (text.length <= 8 && offers.test(text)) return "offer";
  return roles.find(([words]) => words.test(name))?.[1];
}

function find(prompt: string): Found[] {
  const inQuotes = [...prompt.matchAll(quoted)].flatMap(({ index: at, 1: text = "" }) => {
    const [name = ""] = /[^，,。；;、”"」』》\n]*$/.exec(prompt.slice(0, at)) ?? [];
    const [first = "", ...others] = text.length > 12 ? text.split(gap) : [text];
    const notes = others.map((other) => ({ at, text: other, role: "notes" as const }));
    return [{ at, text: first, role: roleOf(name, first) }, ...notes];
  });
  const afterColons = [named, told, facts].flatMap((pattern) =>
    [...prompt.matchAll(pattern)].map(({ index: at, 1: name = "", 2: text = "" }) => {
      const role = roleOf(name, text);
      const isFact = pattern === facts && role === "notes";
      return { at, text: isFact ? `${name} ${text.trim()}` : text.trim(), role };
    }),
  );
  return [...inQuotes, ...afterColons]
    .filter(({ text }) => text !== "")
    .sort((one, other) => one.at - other.at);
}

/** The words that a prompt wants on its poster. Where it names none, the poster says what it is for. */
export function readPosterWords(prompt: string, seed: number): PosterWords {
  const words: PosterWords = { title: "", line: "", offer: "", notes: [], isSale: false };
  const rest: string[] = [];
  for (const { text, role } of find(prompt)) {
    if (role === "notes") words.notes.push(text);
    else if (role && words[role] === "") words[role] = text;
    else rest.push(text);
  }
  const { isSale = false, ...told } = announcementIn(prompt);
  const ownWords = prompt.includes("海报") ? "" : prompt;
  words.title ||= rest.shift() ?? purposeOf(prompt) ?? told.title ?? titleOf(ownWords, seed).title;
  words.line ||= rest.shift() ?? (told.line === words.title ? "" : (told.line ?? ""));
  words.line ||= occasionIn(prompt, [words.title, ...rest].join(""));
  const [price = "", more] = words.offer === "" ? [told.offer] : [words.offer, told.offer];
  const notes = [...rest, ...(more ? [more] : []), ...(told.notes ?? []), ...words.notes];
  return { ...words, offer: price, isSale, notes };
}

/** What a prompt says beside the words to print. */
const textBeside = (prompt: string) =>
  [quoted, named, told, facts].reduce((text, pattern) => text.replace(pattern, "  "), prompt);

const isPeopled = (clause: string) =>
  readWish(clause).words.some(({ kind = "" }) => /person|animal/.test(kind));

/** What the poster is for, and what it shows. */
export function sceneOf(prompt: string) {
  // Of "寻狗启事，金毛，名叫豆豆" only the retriever is to be seen, and a feast of "生日快乐".
  const rest = textBeside(prompt).replace(
    /寻.{1,3}启事|名叫[^，,。；;\s]+|[写印](?:着|上|有)?(?=\s{2})|(?<=[节日诞旦年])快乐/g,
    "",
  );
  const [purpose = ""] = /^[^，。\n]*海报/.exec(rest) ?? [];
  const clauses = rest.slice(purpose.length).split(/(?<=[，,。；;！!\n])/);
  // What it is about comes first, also where that has a price or a day.
  const isAnnounced = purpose === "" && find(prompt).length === 0;
  // "儿童半价" tells who pays less.
  const isPrice = (clause: string) =>
    fact.test(clause) || (offers.test(clause) && isPeopled(clause));
  const { line, notes } = readPosterWords(prompt, 0);
  // Goods are both read and seen.
  const isRead = (clause: string) => {
    const bare = clause.replace(/[，,。；;！!\n]/g, "").trim();
    return purpose !== "" && bare !== "" && [line, ...notes].includes(bare) && !isGoods(bare);
  };
  const shown = clauses.filter(
    (clause, index) => (isAnnounced && !index) || !(isPrice(clause) || isRead(clause)),
  );
  const others = shown.filter(
    (clause, index) =>
      !offers.test(clause) && !contact.test(clause) && !(index && inviting.test(clause)),
  );
  // Beside people and animals nobody looks for what has a price.
  const told = (others.some(isPeopled) ? others : shown).join("");
  const scene = prompt.includes("海报") ? told : announcedIn(told);
  // Where all the rest is to be read, its purpose is what there is to see, or that something is announced.
  const isShown = (text: string) => readWish(withGoods(text)).words.some(isSeen);
  // What is given away is a picture by itself: "腊八节，免费喝腊八粥".
  const goods = readWish(prompt).words.find(({ kind, draws }) => kind === "food" && draws.thing);
  const shownIn =
    [scene, purpose].find(isShown) ?? goods?.text ?? (news.test(purpose) ? "喇叭" : purpose);
  const withAll = (text: string) => withOwn(withGoods(text), prompt);
  return { purpose: withAll(purpose), scene: withAll(shownIn) };
}

/** Words for all of a sort, and what belongs to it. */
const sorts: readonly (readonly [string, (word: Word) => boolean])[] = [
  ["宠物", ({ kind }) => kind === "animal"],
  ["水果", ({ draws }) => fruit.test(draws.thing ?? "")],
];

/** A shop has the animals or the fruit that it names: "宠物店，小型犬39元", "水果店，草莓9.9元". */
function withOwn(text: string, prompt: string): string {
  const [sort, isOfSort] = sorts.find(([name]) => text.includes(name)) ?? [];
  const own =
    isOfSort && readWish(prompt).words.find((word) => word.text !== sort && isOfSort(word));
  return sort && own ? text.replace(sort, own.text) : text;
}

/** What nobody can draw of all that a poster is to show; what is printed on it need not be seen. */
export function undrawnOn(prompt: string): Missing | undefined {
  const { title, line, offer, notes } = readPosterWords(prompt, 0);
  const printed = [title, line, offer, ...notes].join("\n");
  const shown = sceneOf(prompt)
    .scene.split(/[，,。；;！!\n]+/)
    .map((clause) =>
      clause
        .trim()
        .replace(/^画[上着]?/, "")
        .replace(posterAtEnd, ""),
    )
    .filter((clause) => clause.length > 2 && !printed.includes(clause) && !manner.test(clause));
  return shown.length > 0 ? undrawable(readWish(shown.join("，"))) : undefined;
}

/** What an announcement is about. Where and when to come is read, and not seen. */
function announcedIn(text: string): string {
  const clauses = text
    .split(/[，,。；;！!\n]+/)
    .filter(
      (clause, index) =>
        !contact.test(clause) && (index === 0 || !saying.test(clause) || isGoods(clause)),
    );
  const [about = ""] = clauses;
  const naming = (hidden: RegExp) =>
    clauses.filter((clause) =>
      seenIn(readWish(withGoods(clause))).some(
        ({ kind = "", part, draws: { people, animal, thing, costume } }) =>
          (part !== "of" || kind === "act") &&
          !hidden.test(kind) &&
          (people || animal || thing || costume),
      ),
    );
  const named = naming(/place|act|occasion/);
  const grounds = clauses.filter((clause) => groundIn(readWish(clause).words) !== undefined);
  const seen = [...(named.length > 0 ? named : naming(/place|occasion/)), ...grounds];
  const { words } = readWish(about);
  // Of a "篮球训练营" one sees the ball.
  const thing = seen.length === 0 && words.find(({ draws }) => draws.thing);
  if (thing) return thing.text;
  const isPlain = seen.length === 0 && !words.some(({ draws }) => draws.setting);
  if ((isPlain && !greeting.test(about)) || forbidding.test(about)) return "喇叭";
  return [...new Set([about, ...seen])].join("，");
}
/** Calls to those who read it: "全家等你来", "小朋友们快来玩". */
const inviting = /欢迎|等[你您]|快来|一起来|^请/;
/** What nobody is to do isn't shown. */
const forbidding = /^(?:禁止|严禁|请勿)/;
/** As in "皮薄肉厚" and "买大送小". */
const saying = /^\p{Script=Han}{4}$/u;
const contact = /扫码|二维码|优惠券|\d{5,}|地[址点]|电话|联系|微信|敬上|[楼旁]/;

const withGoods = (text: string) =>
  cut(text)
    // "60岁" comes after its number, which it holds.
    .filter(({ at }, index, pieces) => pieces[index + 1]?.at !== at)
    .map((piece, index, pieces) =>
      // "酸菜鱼馆" is cut in two.
      /^.{0,2}[店馆铺坊园]$/.test(piece.text) && pieces[index - 1]?.meaning?.kind === "food"
        ? "，"
        : soldIn(piece),
    )
    .join("");

/** Of a shop one sees what it has: of "理发店" someone with scissors. */
function soldIn({ text, meaning }: Piece): string {
  const goods = text.slice(0, -1);
  const { thing, pose, animal } = meaningOf(goods)?.draws ?? {};
  const isShop = meaning?.kind === "place" && /(?<!^[酒饭])[店馆铺坊房]$/.test(text);
  return isShop && (thing || pose || animal) ? `${goods}，` : text;
}

/** What the poster is for, unless its title says so: of "小学运动会" people have to know. */
function occasionIn(prompt: string, printed: string): string {
  const [about = ""] = clausesOf(prompt);
  // "二手书集市，标题“把好书带回家”" tells first what it is.
  const isNamed =
    find(prompt).some(({ at }) => at > about.length) &&
    about.length <= 10 &&
    !/^[一两]|[在着]/.test(about) &&
    !isGoods(about);
  const purpose = purposeOf(prompt) ?? (isNamed ? about : "");
  return purpose.length < 3 ||
    [...purpose].every((sign) => printed.includes(sign) || /[店馆的]/.test(sign))
    ? ""
    : purpose;
}

const request =
  /^(?:.*(?:[一]?[张幅份个款]|设计|制作|生成)|(?:请|请?帮我|给我|我[要想])?[做画](?!画))/;
const styles = /^(?:国风|国潮|复古|极简|简约|创意|电商|产品|商业|手绘|插画|时尚|高级|宣传|活动)*$/;

/** As in "一张夏日奶茶的宣传海报". */
function purposeOf(prompt: string): string | undefined {
  const [, before = ""] = /([^，,。；;、\s]{2,30}?)的?(?:宣传|促销|主题)?海报/.exec(prompt) ?? [];
  const purpose = before
    .replace(request, "")
    .replace(/^\S{1,4}风格的?/, "")
    // "瑜伽馆的招生" is how one speaks, and not how one prints.
    .replace(/(?<=[店馆铺班校园])的/, "");
  return purpose.length >= 2 && purpose.length <= 10 && !styles.test(purpose) ? purpose : undefined;
}
