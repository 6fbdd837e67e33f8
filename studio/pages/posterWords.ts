import { type Missing, undrawable } from "../picture/canDraw";
import { isSeen } from "../picture/done";
import { groundIn } from "../picture/schemes";
import { isSummary } from "../picture/still";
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
  /** A list of what is sold: "豆浆2元". */
  prices: string[];
  /** When, where, and other small print. */
  notes: string[];
}

type Role = Exclude<keyof PosterWords, "isSale" | "prices">;

/** What a prompt calls a text, just before it. */
const roles: [RegExp, Role][] = [
  [/副标|小标题|标语|口号|文案|宣传语|广告语|一句/, "line"],
  [/标题|大字|主题/, "title"],
  [/优惠|促销|折扣|价格|角标|标签|印章/, "offer"],
  [/小字|底部|底下|落款|时间|日期|地点|地址|场地|对象|费用|电话|角/, "notes"],
];
const offers =
  /折(?![纸叠伞])|[¥￥]|半价|[现特]价|\d元|\d块$|块[一二三四五六七八九钱]|买.{1,8}送|免费|立减|满\d+减|特惠|\d[一每/][斤盒箱个份件]/;
/** What people go to or have to heed, whatever it costs. */
const event =
  /招[^牌手]|启事|报名|开[课讲]|[课班会赛展营]$|讲座|领养|集市|活动|日$|通知|^(?:禁止|严禁|请勿)/;

/** Of a book that is spoken about one reads the name, but not as the title. */
const quoted = /(?:[“"「『]|(?<=^|标题|主题|海报|[写叫为：:])《)([^”"」』》\n]{1,48})[”"」』》]/g;
/** Parts one thing from the next where no sign does. */
const gap = /(?<=[\p{Script=Han}\d])\s+(?=[\p{Script=Han}\d])/u;
/** Without quotation marks a text ends with its line or sentence, a title with the next comma. */
const named = /(标题|主题)(?:是|为)?[：:]\s*([^，,。；;\n“"「『《]+)/g;
const told = /(文案|标语|口号|广告语|写着|小字)(?:是|为)?[：:]\s*([^。；;\n“"「『《]+)/g;
const facts =
  /(\p{Script=Han}{0,4}(?:时间|日期|地点|地址|场地|对象|费用|电话|热线|微信|价格))(?:是|为)?[：:]\s*([^，,。；;\n“"「『《]+)/gu;

/** When, where, how much and whom to ask: without it an invitation is of no use. */
const fact =
  /\d+[月号日点元折岁人名]|[一二两三四五六七八九十]名$|[一二三四五六七八九十两半]点|每[天周日晚早]|[今明]天|周末|即日|\d:\d|周[一二三四五六日末]|[上下]午|晚上|\d{5,}|电话|报名|参加|地[址点]|广场|限[时量]|名额|奖(?![杯章状])|[一二三四五\d]楼|工资|月[薪休]|面议|预约|到店|咨询|免费|\d{2,}|[原现特]价|仅限|^(?:再|加|还|[进到]店|下单)?送(?![给到走别]|外卖|快递|货|餐)|^(?:请|需|自|可以)?带(?![着娃狗猫])|^(?:敬?请(?!帮)|欢迎|仅?限)|^[包含](?![子饺裹着])|^赠|主讲|嘉宾|[一二两三四]室|天[一二两三四五六七\d][夜晚]|现[切做包磨烤炸杀]$/;
/** What has its price beside others: "油条1.5元", "狗狗美容128元起". */
export const priced = /^(\p{Script=Han}{2,9}(?<!价))([¥￥]?\d+(?:\.\d+)?[元块].{0,4})$/u;
/** Whoever begins so goes on with words to read, and not with a picture. */
const news =
  /开[业张课学幕讲售播营园馆]|促销|招(?![牌手呼])|启事|周年|上[新市]|酬宾|甩卖|通知|[年晚聚]会/;
/** Whoever wishes somebody well goes on with kind words. */
const greeting = /快乐|安康|吉祥|祝|[节日]$/;
const lost = /启事|走失|走丢/;
/** Speaks of how the poster looks. */
const manner =
  /背景|画面|标题|风格|色调?$|构图|排版|字体|元素|高级感|(?:产品|商业|静物|高清)摄影|^一(?:家人|[只个位群])|^画[上着]?[一两三几]?[个只位群]|^[画图][上里面]*要?有/;

const posterAtEnd = /的?(?:宣传|促销|主题)?海报$/;

const clausesOf = (prompt: string) =>
  textBeside(prompt)
    // "1月1日到3日全场八折" tells when, and then what.
    .split(
      /[，,。；;：:！!\n]+|\s{2,}|(?<=\p{Script=Han})\s(?=\p{Script=Han})|(?<=\d[日号])(?=全[场店]|满\d|买|免费|半价|特价)/u,
    )
    .map((clause) => clause.replace(posterAtEnd, "").trim())
    .filter((clause) => clause !== "" && !isManner(clause));

/** "粉色温柔风" is how it looks, while "春风" is a word. */
function isStyle(clause: string): boolean {
  const [before, last] = cut(clause).slice(-2);
  return last?.text === "风" && before?.text !== "的";
}

const isManner = (clause: string) => manner.test(clause) || isStyle(clause);

/** Where a poster is described, a clause that can be drawn tells of the picture. "学生优先" is to be read. */
function isScenic(clause: string): boolean {
  const { words } = readWish(clause);
  const isRoom =
    words.every(({ kind, draws }) => kind === "act" || draws.setting === "room") &&
    !/[里内前的]|中$/.test(clause);
  // Somebody is busy there, whether or not anybody can draw that.
  if (/在/.test(clause) && isPeopled(clause)) return true;
  return (
    !isRoom &&
    !clause.startsWith("祝") &&
    !isRange(clause) &&
    words.some(({ kind }) => kind && !/^(?:act|idea|occasion)$/.test(kind)) &&
    words.every(({ draws }) => Object.keys(draws).length > 0)
  );
}

/** An announcement as people write it: what it is about, then all that one has to know. */
function announcementIn(prompt: string): Partial<PosterWords> {
  const clauses = clausesOf(prompt);
  // The name of a shop is its title, and all else is told as without it.
  const marked = find(prompt).filter(({ role }) => role !== "notes");
  const isMarked = marked.length > (shopName.test(prompt) ? 1 : 0);
  const [first = "", ...others] = clauses;
  // "腊八节上午9点，活动中心免费送粥" is about what there is for nothing.
  const isHour = fact.test(first) && !isOfGoods(first) && !event.test(first);
  const gift = isHour && !isMarked ? others.find((clause) => free.test(clause)) : undefined;
  const [title = first] = free.exec(gift ?? "") ?? [];
  const venue = gift?.replace(free, "");
  const after = gift
    ? [first, ...(venue ? [venue] : []), ...others.filter((clause) => clause !== gift)]
    : others;
  const isFact = (clause: string) => fact.test(clause) || offers.test(clause);
  // Where the title is marked, the first clause may tell when.
  const isNamed = shopName.test(prompt) && news.test(title);
  const isNews =
    isNamed || ((isMarked || purposeOf(prompt)) && isFact(title) && title !== purposeOf(prompt));
  const rest = isNews ? clauses : after;
  const isPoster = prompt.includes("海报");
  const isKind = greeting.test(title) && !isMarked && !(isPoster && clauses.some(isFact));
  // Who has lost a cat tells how it looks, and doesn't describe a picture.
  const isDescribed = isPoster && !lost.test(title);
  const isSlogan = clauses.every((clause) => saying.test(clause));
  if (!isPoster && !isKind && !isSlogan && !news.test(title) && !clauses.some(isFact)) return {};
  const isRead = (clause: string) =>
    !isMarked && (isGoods(clause) ? !isKind : !(isDescribed && isScenic(clause)));
  const read = rest.filter(
    (clause, index) =>
      isFact(clause) ||
      news.test(clause) ||
      clause === venue ||
      isRead(clause) ||
      (fact.test(rest[index - 1] ?? "") && isVenue(clause)),
  );
  const listed = read.filter((clause) => priced.test(clause));
  if (!isMarked && listed.length > 1) {
    const [line, ...notes] = read.filter((clause) => !listed.includes(clause));
    const isNote = line !== undefined && (isFact(line) || isVenue(line));
    return isNote
      ? { title, prices: listed, notes: [line, ...notes] }
      : { title, line, prices: listed, notes };
  }
  const cheap = read.filter((clause) => lengthOf(clause) <= 11 && offers.test(clause));
  const isPaid = (clause: string) => !clause.includes("免费");
  const isSale = !isMarked && !event.test(title) && !offers.test(title) && cheap.some(isPaid);
  const [price = ""] = cheap.filter((clause) => (isSale ? isPaid(clause) : clause.length <= 8));
  // "18元一个" doesn't tell of what.
  const isSold = (clause: string, index: number) =>
    (isGoods(clause) && isOfGoods(clause)) ||
    (read[index + 1] === price && /^[¥￥\d]/.test(price) && !/\d|[点日月]/.test(clause));
  const sold = isSale && !isOfGoods(price) ? read.find(isSold) : undefined;
  const small = read.filter((clause) => clause !== price && clause !== sold);
  const line = small.find((clause) => news.test(clause) || !(isFact(clause) || isVenue(clause)));
  return {
    title,
    line,
    offer: sold ? `${sold} ${price}` : price,
    isSale,
    notes: small.filter((clause) => clause !== line),
  };
}

/** "我的面包店“麦香小屋”" and "“小幸运奶茶”新店开业". */
const shopName = /[店铺馆坊园][“"「『]|[”"」』](?:新店|盛大)?(?:开业|周年|店庆)/;
const free = /免费\p{Script=Han}{2,8}$/u;

const goods = /^(?:food|thing|plant|clothing)$/;

const isOfGoods = (clause: string) =>
  readWish(clause).words.some(({ kind = "" }) => goods.test(kind));

/** "干果、糖果、腊肉应有尽有". */
const isRange = (clause: string) =>
  (cut(clause).at(-1)?.tag === "i" || /^[^画有在]+、[^画有在]+$/.test(clause)) &&
  isOfGoods(clause) &&
  !isPeopled(clause);

/** What is sold, and told by its name alone: "红豆吐司". */
function isGoods(clause: string): boolean {
  // The last sign of a name may be a verb elsewhere: "草莓奶盖".
  const words = readWish(clause).words.filter(
    ({ kind, text }, index, { length }) =>
      !(index > 0 && kind === "act" && text.length === 1) &&
      // "重庆小面" comes from there.
      !(index === 0 && length > 1 && kind === "place" && !/[里上边的]/.test(clause)),
  );
  return (
    clause.length <= 9 &&
    !contact.test(clause) &&
    !/^[一两几三有画]|[和、与]|现.$/.test(clause) &&
    // "肉厚核小" ends like goods that nobody knows.
    goods.test(words.at(-1)?.kind ?? (saying.test(clause) ? "" : "food")) &&
    words.length > 0 &&
    !words.some(({ kind = "" }) => /^(?:act|feat|person|animal|place)$/.test(kind))
  );
}

/** After its hour people read where it is. */
const isVenue = (clause: string) =>
  clause.length <= 10 &&
  /(?:[园场厅馆楼店心院堂室口门]|城堡)$/.test(clause) &&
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
  const words: PosterWords = {
    title: "",
    line: "",
    offer: "",
    prices: [],
    notes: [],
    isSale: false,
  };
  const rest: string[] = [];
  for (const { text, role } of find(prompt)) {
    if (role === "notes") words.notes.push(text);
    else if (role && words[role] === "") words[role] = text;
    else rest.push(text);
  }
  const { isSale = false, prices = [], ...told } = announcementIn(prompt);
  const ownWords = prompt.includes("海报") ? "" : prompt;
  words.title ||= rest.shift() ?? purposeOf(prompt) ?? told.title ?? titleOf(ownWords, seed).title;
  words.line ||= rest.shift() ?? (told.line === words.title ? "" : (told.line ?? ""));
  words.line ||= occasionIn(prompt, [words.title, ...rest].join(""));
  const [price = "", more] = words.offer === "" ? [told.offer] : [words.offer, told.offer];
  const notes = [...rest, ...(more ? [more] : []), ...(told.notes ?? []), ...words.notes];
  return { ...words, offer: price, isSale, prices, notes };
}

/** What a prompt says beside the words to print. */
const textBeside = (prompt: string) =>
  [quoted, named, told, facts].reduce((text, pattern) => text.replace(pattern, "  "), prompt);

/** "每人限购两斤" tells of nobody. */
const isPeopled = (clause: string) =>
  readWish(clause).words.some(
    ({ kind = "", text }) => /person|animal/.test(kind) && !/^[每人]/.test(text),
  );

const bareOf = (clause: string) => clause.replace(/[，,。；;！!\n]/g, "").trim();

/** What the poster is for, and what it shows. */
export function sceneOf(prompt: string) {
  // Who is looked for needs no suit. Of "寻狗启事，金毛，名叫豆豆" only the retriever is to be seen, and of
  // "生日快乐" a feast.
  const rest = textBeside(prompt).replace(
    /寻.{1,3}启事|招[生募]|名叫[^，,。；;\s]+|[写印](?:着|上|有)?(?=\s{2})|(?<=[节日诞旦年])快乐/g,
    "",
  );
  const [start = ""] = /^[^，。\n]*海报/.exec(rest) ?? [];
  const purpose = start === "海报" ? "" : start;
  const clauses = rest.slice(start.length).split(/(?<=[，,。；;！!\n])/);
  // What it is about comes first, also where that has a price or a day.
  const isAnnounced = purpose === "" && find(prompt).length === 0;
  // "儿童半价" tells who pays less.
  const isPrice = (clause: string) =>
    fact.test(clause) || (offers.test(clause) && isPeopled(clause));
  const { line, prices, notes } = readPosterWords(prompt, 0);
  // Goods are both read and seen.
  const isPrinted = (clause: string) => [line, ...prices, ...notes].includes(bareOf(clause));
  const isRead = (clause: string) => {
    const bare = bareOf(clause);
    return purpose !== "" && isPrinted(clause) && bare !== "" && !isGoods(bare) && !isRange(bare);
  };
  const shown = clauses.filter(
    (clause, index) => (isAnnounced && !index) || !(isPrice(clause) || isRead(clause)),
  );
  const others = shown.filter(
    (clause, index) =>
      !offers.test(clause) && !contact.test(clause) && !(index && inviting.test(clause)),
  );
  // Beside people and animals nobody looks for what has a price, but for what they wear.
  const isWorn = (clause: string) => /^[穿戴]/.test(clause);
  const seen = others.some(isPeopled)
    ? others.filter((clause) => isPeopled(clause) || isWorn(clause) || !isPrinted(clause))
    : shown;
  const told = seen.map((clause) => ofShop(clause, purpose)).join("");
  const scene = prompt.includes("海报") ? told : announcedIn(told);
  const about = subjectIn(prompt, { purpose, scene, clauses });
  const grounds = clauses.filter(
    (clause) => !about.includes(bareOf(clause)) && groundIn(readWish(clause).words) !== undefined,
  );
  const withAll = (text: string) => withOwn(withGoods(text), prompt);
  return { purpose: withAll(purpose), scene: withAll([about, ...grounds].join("，")) };
}

/** Tells that something is announced. */
const HORN = "喇叭";

/** Whether a text names anything that a poster could show. */
function isShown(text: string): boolean {
  const clauses = text.split(/[，,。；;！!\n]+/).filter((clause) => !isStyle(clause));
  const { words } = readWish(withGoods(clauses.join("，")));
  return words.some((word) => isSeen(word) || word.draws.pose);
}

/** The first that there is to see: the scene, what is sold, what the poster is for, or that something is announced. */
function subjectIn(
  prompt: string,
  { purpose, scene, clauses }: { purpose: string; scene: string; clauses: readonly string[] },
): string {
  const { offer, prices, notes, isSale } = readPosterWords(prompt, 0);
  const listed = listedGoods(prices);
  const sold = isSale ? soldBeside(purpose || (clauses[0] ?? ""), offer) : "";
  // What is given away is a picture by itself: "腊八节，免费喝腊八粥"; and so is who is looked for.
  const all = forbidding.test(prompt) ? [] : readWish(prompt.replace(/[“”「」『』"]/g, "，")).words;
  const food = all.find(
    (word) => word.kind === "food" && word.draws.thing && !isSummary(word, all),
  );
  // Of "烘焙课，教做曲奇饼干" one sees the biscuits.
  const isVague = readWish(scene).words.some(
    (word) => word.kind === "food" && isSummary(word, all),
  );
  const shown = scene === HORN || (isVague && food) ? "" : scene;
  const animal = all.findLast(({ kind }) => kind === "animal");
  const worn = animal && all.find(({ kind }) => kind === "clothing");
  const coat = animal && all.find(({ kind, of }) => kind === "colour" && of === animal);
  const gift = lost.test(prompt)
    ? `${worn ? `戴着${worn.text}的` : ""}${coat?.text ?? ""}${animal?.text ?? ""}`
    : ((food ?? animal)?.text ?? "");
  // Who looks for people shows whom: "奶茶店招店员3名".
  const wanted = clauses.find((clause) => /[招聘]/.test(clause) && isPeopled(clause)) ?? "";
  // Of "房屋出租，精装修" one sees the rooms.
  const terms = clauses.filter((clause) => !fact.test(clause)).join("");
  // What a shop is called after says more than that it opens.
  const isBare = readWish(scene).words.every(
    ({ kind = "idea", draws }) => /occasion|act|idea/.test(kind) && !draws.dance,
  );
  const named = isBare ? gift : "";
  if (purpose === "")
    return (
      [wanted, listed, sold, named, shown, gift, terms].find(isShown) ??
      (notes.length > 0 || scene === HORN ? HORN : "")
    );
  const isWarning = /通知|禁止|严禁|请勿/.test(purpose);
  const reason = isWarning ? "" : (thingOf(purpose) ?? purpose);
  const first = lost.test(purpose) && isPeopled(purpose) ? purpose : scene;
  const isNews = isWarning || news.test(purpose) || notes.length > 0;
  return (
    [first, wanted, listed, sold, reason, gift, terms].find(isShown) ?? (isNews ? HORN : purpose)
  );
}

/** The first of what has a price of its own: "苹果4元一斤，车厘子39元一斤". */
function listedGoods(prices: readonly string[]): string {
  const names = prices.flatMap((row) => {
    const [, name = ""] = priced.exec(row) ?? [];
    const last = readWish(name).words.at(-1);
    return last && /^(?:food|thing|plant|clothing)$/.test(last.kind ?? "") && isSeen(last)
      ? [name.slice(tintOf(last, name) ?? last.at)]
      : [];
  });
  return [...new Set(names)].slice(0, 3).join("、");
}

/** Of a "篮球训练营" one sees the ball. */
function thingOf(purpose: string): string | undefined {
  const { words } = readWish(purpose.replace(posterAtEnd, ""));
  const isKnown = Object.keys(words.at(-1)?.draws ?? {}).length > 0;
  return isKnown || words.some(({ kind }) => /person|animal|place|occasion/.test(kind ?? ""))
    ? undefined
    : words.find(({ draws }) => draws.thing && !draws.pose)?.text;
}

/** What has the price, unless the poster is about other goods: "服装店清仓，羽绒服199元起". */
function soldBeside(about: string, offer: string): string {
  const isSold = (word: Word) => /^(?:food|thing|plant|clothing|animal)$/.test(word.kind ?? "");
  const own = readWish(withGoods(about)).words.filter(isSold);
  if (own.some(({ text }) => !offer.includes(text))) return "";
  const { words } = readWish(offer);
  // "周岁照套餐" is no food.
  const sold = words.filter(
    (word, index) => isSold(word) && !about.includes(word.text) && words[index - 1]?.kind !== "act",
  );
  return sold
    .map((word) => offer.slice(tintOf(word, offer) ?? word.at, word.at + word.text.length))
    .join("，");
}

/** Where a word that describes goods stands: "草莓蛋糕". */
const tintOf = (goods: Word, text: string) =>
  readWish(text).words.find(({ kind, of }) => kind === "colour" && of?.at === goods.at)?.at;

/** Shops have names of their own for their goods: "草莓奶盖" of a tea shop is its tea with strawberries. */
function ofShop(clause: string, about: string): string {
  const name = bareOf(clause);
  const pieces = isGoods(name) && !offers.test(name) ? cut(name) : [];
  const [own] = readWish(withGoods(about)).words.filter(({ kind }) => kind === "food");
  if (!own || !pieces.length || goods.test(pieces.at(-1)?.meaning?.kind ?? "")) return clause;
  const known = pieces.filter(({ meaning }) => goods.test(meaning?.kind ?? ""));
  return clause.replace(name, [...known, own].map(({ text }) => text).join(""));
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
  return sort && own ? text.replace(new RegExp(`${sort}，?`), `${own.text}，`) : text;
}

/** What nobody can draw of all that a poster is to show; what is printed on it need not be seen. */
export function undrawnOn(prompt: string): Missing | undefined {
  const { title, line, offer, prices, notes } = readPosterWords(prompt, 0);
  const printed = [title, line, offer, ...prices, ...notes].join("\n");
  const shown = sceneOf(prompt)
    .scene.split(/[，,。；;：:！!\n]+/)
    .map((clause) =>
      clause
        .trim()
        .replace(/^画[上着]?/, "")
        .replace(posterAtEnd, ""),
    )
    .filter((clause) => clause.length > 2 && !printed.includes(clause) && !isManner(clause));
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
  const isPlain = seen.length === 0 && !words.some(hasPlace);
  if ((isPlain && !greeting.test(about)) || forbidding.test(about)) return HORN;
  return [...new Set([about, ...seen])].join("，");
}
/** A room that nobody knows would be any living room. */
const hasPlace = ({ draws: { setting, room } }: Word) =>
  setting !== undefined && (setting !== "room" || room !== undefined);
/** Calls to those who read it: "全家等你来", "小朋友们快来玩". */
const inviting = /欢迎|等[你您]|快来|一起来|^请/;
/** What nobody is to do isn't shown. */
const forbidding = /^(?:禁止|严禁|请勿)|通知$|公告$/;
/** As in "皮薄肉厚" and "买大送小". */
const saying = /^\p{Script=Han}{4}$/u;
const contact = /优先|扫码|二维码|优惠券|\d{5,}|地[址点]|电话|联系|微信|敬上|[楼旁]/;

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
  const dishes = cut(goods).map((piece) => piece.meaning);
  const isFood = dishes.every((dish) => dish?.kind === "food");
  const { thing, pose, animal } = (isFood ? dishes.at(-1) : meaningOf(goods))?.draws ?? {};
  const isShop = meaning?.kind === "place" && /(?<!^[酒饭])[店馆铺坊房园]$/.test(text);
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
    !styles.test(about) &&
    !isGoods(about);
  const purpose = purposeOf(prompt) ?? (isNamed ? about : "");
  const isNew = (sign: string) => !(printed.includes(sign) || /[店馆的]/.test(sign));
  return purpose.length < 3 || [...purpose].filter(isNew).length * 2 < purpose.length
    ? ""
    : purpose;
}

const request =
  /^(?:.*(?:[一]?[张幅份个款]|设计|制作|生成)|(?:请|请?帮我|给我|我[要想])?[做画](?!画))/;
const styles =
  /^(?:国风|国潮|复古|极简|简约|创意|电商|产品|商业|手绘|插画|时尚|高级|宣传|活动|小红书|公众号|朋友圈|封面)*$/;

/** As in "一张夏日奶茶的宣传海报". */
function purposeOf(prompt: string): string | undefined {
  const [, before = ""] = /([^，,。；;、\s]{2,30}?)的?(?:宣传|主题)?海报/.exec(prompt) ?? [];
  const purpose = before
    .replace(request, "")
    .replace(/^(?:\S{1,4}风格|\S{1,2}[潮古系约漫]风)的?/, "")
    // "瑜伽馆的招生" is how one speaks, and not how one prints.
    .replace(/(?<=[店馆铺班校园])的/, "");
  const isNamed = purpose.length >= 2 && purpose.length <= 10;
  return isNamed && !styles.test(purpose) && !isManner(purpose) ? purpose : undefined;
}
