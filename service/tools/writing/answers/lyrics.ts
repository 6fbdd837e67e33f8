import { cut, nounIn, readWish } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import { createDice, type Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { requestOf } from "../../../texts/request";
import { signedRows } from "../../../texts/signedRows";
import { colours, facts, occasions, purposes } from "../forms/lyrics";

interface Occasion {
  signs: RegExp;
  call: string;
  /** How all that is told in such a song is sung. */
  mood: string;
  verses: string[];
  choruses: string[][];
}

const readOccasions = (rows: string): Occasion[] =>
  rows
    .trim()
    .split("\n")
    .map((row) => {
      const [, signs = "", call = "", mood = "", song = ""] =
        /^(.+) \(([^()/]+)(?:\/([^()]+))?\) = (.+)$/.exec(row) ?? [];
      const [verses = [], ...choruses] = song.split("//").map((part) => part.split("/"));
      return { signs: new RegExp(signs), call, mood, verses, choruses };
    });

/** What a song is there for, and what is sung when, in the order in which they are looked for. */
const first = readOccasions(purposes);
const known = readOccasions(occasions);

/** Whom a song is for says more than all else: "给乡村支教的老师写首歌". */
const forWhom =
  /(?:写给|送给|献给|唱给|给)([^，,。]{2,}?)(?:写|唱|打气|加油|的?[^，,。的]{0,4}歌|[，,。]|$)/;

/** Whoever is thanked is sung to, and not what they saved. */
const thanked = /(?:感谢|谢谢|致敬)([^，,。]{2,6}?)(?:[救帮送替给找治修陪每接教照为一让，,。]|$)/;

/** What a song teaches or wishes says more than whom it is for. */
const lessons = /洗手|刷牙|洗脸|马路|安全|保健操|诈骗|新婚|婚礼/;

/** What is sung on such a day, whoever it is for and whatever else they are: "道歉" before "生日". */
const mainIn = (topic: string) =>
  (/^(?!.*(?:儿歌|童谣)).*(道歉|认错|对不起)/.exec(topic) ??
    /^(?!.*(?:一个人|自己过|没人)).*(生日|大寿|米寿|祝寿|寿辰)/.exec(topic) ??
    /(表白|告白|求婚|初恋)/.exec(topic) ??
    /^(?!.*(?:女儿|儿子|孩子|[弟妹孙])).*(毕业)(?:晚会|典礼|歌|季)/.exec(topic))?.[1];

/** What a child or a cat is called doesn't say what is sung of: "我家的猫叫汤圆". */
const given =
  /(?<=(?:猫|狗狗?|犬|仓鼠|兔子|鹦鹉|乌龟|女儿|儿子|宝宝|孙[女子]|侄[女子]|外甥女?|妹妹|弟弟)(?:，?[她他它]?小?名?叫)?)(?:(?<=叫)[^，,。的]{1,4}|[小阿]\p{Script=Han}[子儿宝粒]?(?=$|[，,。的]))/u;

/** Who names nothing to sing of gets the last one. Of all else nothing could be sung that is about it. */
const occasionOf = (written: string) =>
  occasionIn(written.replace(given, "").replace(/(?<=店名叫?|店名是)[^，,。]+/, ""));
/** Whoever is family is sung to, and not the market where they work. */
const relative =
  /^(?:我|和|给|祝|写给|唱给|想念|跑.{1,3}的|.{2,5}的)*(?:[爸妈]{1,2}|父亲|母亲|爷爷|奶奶|外公|外婆|姥姥|姥爷|老公|老婆|儿子|女儿|(?<!前)[男女]朋?友)(?![家的])/;
/** Whom somebody misses or thanks is sung to, and not what they cooked. */
const toSomeone = /^(?:想念|怀念|思念|感谢|谢谢|送给|写给|唱给|献给|致敬?)/;
const isPerson = /[人你我友师爸妈贝子伙们己叔哥姐弟妹儿爷奶婆公兵长手员农工民的]$/;

/** What is sung in a shop and to children is made for them. */
const moodOf = (topic: string) =>
  shop.test(topic.split(/[，,。]/)[0] ?? "") &&
  !/在[^，]*店|^(?:我)?(?:爷爷|奶奶|爸爸?|妈妈?|外[公婆])的/.test(topic)
    ? "店"
    : /儿歌|童谣/.test(topic)
      ? "童"
      : undefined;

function occasionIn(topic: string): Occasion {
  const own = moodOf(topic);
  const isTo = toSomeone.test(topic) && isPerson.test(nameIn(topic) ?? "");
  const isFor = ({ mood, call }: Occasion) =>
    own ? mood === own : !(isTo || relative.test(topic)) || isPerson.test(call);
  return search(known.filter(isFor), topic);
}

/** Thanks for what somebody works as, or else for what they did. */
function thanksIn(known: readonly Occasion[], topic: string): Occasion | undefined {
  const [, whom] = thanked.exec(topic) ?? [];
  const people = known.filter(({ call }) => isPerson.test(call));
  return whom && isPerson.test(whom)
    ? [whom, `感谢${whom}`].flatMap(
        (words) => people.find(({ signs }) => signs.test(words)) ?? [],
      )[0]
    : undefined;
}

/** What nearly anything can be sung as. */
const vague = /^(?:小伙伴|梦想|远方|今天|快乐|从前)$/;

const search = (known: readonly Occasion[], topic: string) =>
  // "奶奶的裁缝铺" isn't opened to anybody.
  first.find(({ signs, mood }) => (mood !== "店" || moodOf(topic) === "店") && signs.test(topic)) ??
  known.find(({ signs }) => signs.test(mainIn(topic) ?? "")) ??
  thanksIn(known, topic) ??
  known.find(({ signs }) => !lessons.test(topic) && signs.test(forWhom.exec(topic)?.[1] ?? "")) ??
  // Who wishes an old love well says so at the end.
  known.find(({ signs }) => signs.source.startsWith("^(?=") && signs.test(topic)) ??
  // What is said first matters more than what is told behind it.
  topic
    .split(/[，,。]/)
    .flatMap(
      (clause) =>
        known.find(
          ({ signs, call }) => !vague.test(call) && signs.test(clause) && signs.test(topic),
        ) ?? [],
    )[0] ??
  known.find(({ signs }) => signs.test(topic)) ??
  // Whoever has a trade of their own works as hard as the others.
  known.find(({ call }) => call === "平凡的人" && /[员工师匠手]/.test(heroOf(topic) ?? "")) ??
  (readWish(topic.replace(sound, "")).words.every(({ text }) => styles.test(text))
    ? known.at(-1)
    : undefined) ??
  refuse(
    400,
    "这个题目的歌词还写不好。可以唱给某个人，或唱生日、婚礼、家乡、美食、小店、节日和心情，也可以自己写好歌词来唱。",
  );

interface Wish {
  topic: string;
  seed: number;
  /** How long it takes to sing. */
  seconds: number;
}

/** The parts of a song of so many seconds; singers come back to the chorus where there is time left. */
const partsFor = (seconds: number) =>
  seconds < 40 ? "副" : seconds < 76 ? "主副" : seconds < 150 ? "主副主副" : "主副主副桥副";

export function writeLyrics({ seed, seconds, ...wish }: Wish): string {
  const topic = requestOf(wish.topic);
  const dice = createDice(seed);
  const { signs, verses, call, mood, ...occasion } = occasionOf(topic);
  // Nobody drinks to whoever gave that up.
  const quit = /戒(.)/.exec(topic)?.[1];
  const sober = occasion.choruses.filter((lines) => !quit || !lines.join("").includes(quit));
  const choruses = sober.length > 0 ? sober : occasion.choruses;
  // Friends are met over a meal, and the meal is sung of.
  const named = /^(?:美食|花)$/.test(call) ? signs.exec(topic)?.[0] : nameIn(topic);
  // Nobody sings their grandmother to sleep, and nobody is an orchard.
  const isOther =
    (/宝贝|宝宝|小朋友/.test(call) && /[爷奶婆公姥妈爸师]$/.test(named ?? "")) ||
    (isPerson.test(call) && /节$/.test(named ?? "")) ||
    (mood === "" && !isPerson.test(call) && isPerson.test(named ?? ""));
  const name = isOther ? call : (named ?? call);
  // Whom the user names is sung of.
  const calling = choruses.filter((lines) => lines.some((line) => line.includes("{name}")));
  const chorus = dice.pick(named && calling.length > 0 ? calling : choruses).map((line) =>
    line
      .replaceAll("{name}", name)
      .replace("你你", "你")
      .replace(/^你(?=我)/, "嘿"),
  );
  const colour = colours.find(([style]) => style.test(topic))?.[1];
  // Another song of the same occasion begins in the middle of this one.
  const from = seed % 2 === 0 || mood === "童" ? 0 : 4;
  const lines = [...verses.slice(from), ...verses.slice(0, from)];
  if (colour) lines[0] = dice.pick(colour);
  const form = [...partsFor(seconds)];
  const told = toldIn({ topic, name, call, mood, signs, sung: [...verses, ...chorus].join() });
  const each = Math.ceil(told.length / form.filter((part) => part === "主").length);
  let count = 0;
  const parts = form.map((part) => {
    if (part === "副") return ["【副歌】", ...chorus];
    if (part === "桥") return ["【桥段】", ...lines.splice(0, 2)];
    count += 1;
    // Lines that belong together stay so.
    const own = told.splice(0, each).flat();
    return [`【主歌${count}】`, ...lines.splice(0, Math.max(2, 4 - own.length)), ...own];
  });
  return parts.map((part) => part.join("\n")).join("\n\n");
}

/** The lyrics by themselves, with a title. */
export function writeSong({ text }: Brief, dice: Dice): string {
  const seed = Math.floor(dice.next() * 2 ** 31);
  const title = nameIn(text) ?? occasionOf(text).call;
  return `《${title.length > 2 ? title : `唱给${title}`}》\n\n${writeLyrics({ topic: text, seed, seconds: 120 })}`;
}

/** What somebody is called before their name. */
const relation =
  "(?:好?(?:闺蜜|兄弟|同[事桌学]|室友|[妹弟姐哥]{2}|女儿|儿子|孙[女子]|老[婆公]|[男女]友))";

/** So long names can be sung. */
const longestName = 6;
const longestCall = 4;
const styles =
  /[歌曲首词]|写|唱|风格|欢快|抒情|温暖|搞笑|一点|感人|有点|伤感|伴奏|吉他|尤克里里|琴|[鼓笛箫筝]|节奏|旋律|时长|秒|分钟|[男女]声|主题|送给|献给|轻[快柔]|朗朗上口|打鸡血|押韵|[爱想好]听|那种|抖音|^(?:[古国]风|民谣|摇滚|嘻哈|流行)|^关于/;

/** How a song sounds and who sings it name nobody. */
const sound =
  /(?:[男女童]声|(?:中国|古|国)风|说唱|rap|嘻哈|摇滚|民谣|流行|抒情|电子|爵士)(?:版本?|风格?|曲风)?的?(?:歌曲?|合?唱)?[，,、\s]*/gi;

/** How users say whom or what a song is for, the plainest first. */
const calls = [
  /(?:店|馆|铺|店歌)，名?叫([^，,。]{2,6})(?=$|，)/,
  /(?<=妹妹|弟弟|女儿|儿子|姐妹|兄弟|宝宝|双胞胎)([^，的一]{2}和[^，的]{2})(?=$|，)/,
  /^(?:感谢|谢谢)[^，]+的([^，的]{2,4})(?=$|，)/,
  /(?<=邻居|隔壁|楼[上下]|对门)的?(\p{Script=Han}{1,2}(?:阿姨|叔叔|大叔|大妈|大爷|奶奶|爷爷|师傅|[姐哥叔婶伯姨]))/u,
  /(?<=[，,。])(?:队?名?叫?)(\p{Script=Han}{2,4}队)(?=$|[，,。])/u,
  /((?!是)\p{Script=Han}(?:主任|医生|大夫|校长|书记|教练))(?=$|[，,。])/u,
  /(?<=阿姨|大叔|师傅|老板娘?|保安|护士|司机|[工员])(\p{Script=Han}[姐哥叔姨婶])(?=$|[，,。要的照帮陪教救修])/u,
  /(?<=[，,。文学语任])(\p{Script=Han}老师)(?=$|[，,。])/u,
  /([^，,。的]{2,5}(?:舞蹈队|球队|合唱团|乐队))(?=$|[，,。])/,
  /^(\p{Script=Han}{1,3}[佬党族控])(?=，|$)/u,
  /([老小阿]\p{Script=Han})(?=的?生日|[\d一二两三四五六七八九十]+(?:岁|大寿))/u,
  /[“「《"]([^”」》"]+)[”」》"]/,
  /(?:家乡|故乡|老家)(?:是|在)?([^，,。的]{2,3})$/,
  /(?:店名|队名|班名|小名|乳名)(?:叫做?|是|为)?([^，,。\s]{1,6})/,
  /(?:谢谢|感谢|感恩)(?:我们的?)?(?:班主任)?([^，,。的]{2,4})(?:$|[，,。])/,
  /^(?=.*(?:儿歌|童谣)).*?(小(?:青蛙|蜗牛|乌龟|松鼠|刺猬|蚂蚁|蜜蜂|兔子|老鼠|猴子|企鹅|恐龙|蝌蚪|老虎|鸭子|狮子|熊猫|河马|刺猬|[白灰黑花]?[猫狗兔鸭鸡猪熊羊马牛鱼鸟]))/,
  new RegExp(`${relation}([小阿老大]\\p{Script=Han}[子儿宝粒]?(?!学))`, "u"),
  /(?:猫(?:咪(?!咪))?|狗狗?|犬|仓鼠|兔子|鹦鹉|乌龟)(?!狗|叫|去世|走|死|丢|不见)([^，,。的]{2,3})(?=[\d一二两三四五六七八九十]+岁|[，,。陪每最是在写唱今明昨刚十去走死离])/,
  /(?:猫咪|狗狗)([^，,。的]{2,3})$/,
  /(?:叫做?|名叫|名字是)([^，,。的\s]{1,6})/,
  /(?:写给|送给|献给|唱给|给)([^，,。]+?)(?:的[^，,。]{0,8}歌|写|唱|[，,。]|$)/,
  /(?:关于|主题[是为]|讲述|讲(?!卫生)|唱唱?(?![得歌出])|夸夸|介绍)([^，,。]+?)(?:的[^，,。]{0,4}歌|[，,。]|$)/,
  /([^，,。的]{1,4}节)(?:的?主题|的?宣传|[，,。]|的?[^，,。]{0,3}歌|$)/,
];

/** A name without what was said of it: "我爸的生日". */
function tidied(name: string): string {
  const bare = name
    .replace(/^(?:感谢|谢谢)(?=..)/, "")
    .replace(/^我们?家(?!乡)的?(?=[^们]{2})|^我(?=[^们]{2,5}$)/, "")
    .replace(/^我([爸妈哥姐弟妹])$/, "$1$1")
    .replace(/^.{2,}(?=[老小]\p{Script=Han}$)(?<=司机|师傅|保安|医生|护士|老板)/u, "")
    .replace(/(?<=..)(?:道歉|认错|接风|送行|加油|打气|祝福|扫墓|上坟|唱|吃|看|听|说.*|的)$/, "")
    .replace(/[满过]?[\d一二三四五六七八九十]+(?:岁|大寿).*$/, "")
    .replace(/^(爸爸|妈妈|爷爷|奶奶|外[公婆]|姥[姥爷])(?!们|和|[爸妈爷奶]).+$/, "$1")
    .replace(/^母亲节?$/, "妈妈")
    .replace(/^父亲节?$/, "爸爸")
    .replace(/[\d一二两三四五六七八九十百]+周年.*$/, "")
    .replace(/的?(?:生日|婚礼|大寿)$/, "");
  const short = bare.length > longestCall ? bare.replace(/^.*的(?=.{2,4}$)/, "") : bare;
  return (
    (/^我们?/.test(short) ? (short.split("的").at(-1) ?? "") : short)
      .replace(
        /^(?:.*过(?=..节$)|女儿|儿子|孙女|孙子|宝宝|老公|老婆|妻子|丈夫|[男女]朋?友|闺蜜|兄弟)(?=.{2,3}$)/,
        "",
      )
      .replace(/的$|(?<=护士|教师|医师|母亲|父亲|警察|老人)节$/, "")
      // Nobody calls them that.
      .replace(/^.{0,3}[男女]朋?友$/, "亲爱的")
  );
}

const noName =
  /^(?:刚.*|回民|.*团队|.*校园|儿童|求婚|销售|学生|店.*|给.*|熬夜|.*友[谊情]|.*(?:顾客|客户|客人)|[金银钻]石?婚|.*年了?|(?:幼儿园|小学|中学|小区).*|[小中大]学|第[一二三].*|当.|我|自己|去.*|[他她它的想].*|.*首歌.*|.*的人|.*[听看唱]|.*(?:大吉|快乐|如意|平安|吉祥|雨天|雪天))$/;

/** Whom or what a song is for. */
function nameIn(wish: string): string | undefined {
  const topic = wish
    .replace(sound, "，")
    .replace(/^，+|[当做][了上]?[爸妈]{1,2}/g, "")
    .replace(/一个叫([^，]{2,3}?)，?一个叫([^，]{2,3})/, "叫$1$2");
  const find = (sign: RegExp) => sign.exec(topic)?.[1];
  const [first = ""] = topic.split(/[，,。]/);
  const { words, head } = readWish(first);
  const isDone =
    words.some(({ kind }) => /act|feat|occasion/.test(kind ?? "")) ||
    /weather|hour/.test(head?.kind ?? "");
  const isSomeone = readWish(topic).words.some(({ kind }) => kind === "person");
  return [
    ...calls.map(find),
    isSomeone ? heroOf(topic) : undefined,
    find(/(外[婆公]|奶奶|爷爷|姥[姥爷]|妈妈|爸爸)家?的/),
    styles.test(first) || isDone ? undefined : nounIn(first),
    find(/(外[婆公]|奶奶|爷爷|姥[姥爷])/),
  ]
    .map((name) => tidied(name ?? ""))
    .find((name) => name.length > 1 && name.length <= longestName && !noName.test(name));
}

const shop =
  /([^，,。的叫]{0,5}(?:店|馆|驾校|培训班|美容院|中心|工作室|诊所|食堂|医院|工坊|房|铺|厂|摊|民宿))(?=开[业张在]|在|的|情人|宣传|新|[\d一二三四五六七八九十]|，|叫|$)/;

const count = "[\\d一二两三四五六七八九十百]+";

/** A mood begins with "# "; what suits most songs has none. */
const sayings = signedRows(facts, (sign) => sign.replaceAll("N", count));

interface Song {
  topic: string;
  name: string;
  /** Those of the occasion. */
  signs: RegExp;
  call: string;
  mood: string;
  sung: string;
}

const years = new RegExp(`${count}周?年`);
const numbers = new RegExp(`^${count}$`);
const isNoun = (words: string) => cut(words).every(({ tag }) => !/^[vdpc]/.test(tag));

/** Songs for a child or a pet tell of them what is told of anybody, too. */
const isSungIn = (saying: string, mood: string) =>
  saying === mood || (saying === "" && /^[孩宠乡]$/.test(mood));

/** Who sings of themselves says so. */
const singerOf = (call: string) =>
  /^(?:我|自己|梦想|打工人)$/.test(call) ? "我" : /^我们/.test(call) ? "我们" : "你";

/** What a clause tells by one saying, if that suits the song. What the occasion is about is sung already. */
function linesOf(saying: (typeof sayings)[number], clause: string, song: Song): string[] {
  const { name, call, mood, signs, sung } = song;
  const [words = "", ...named] = saying.sign.exec(clause) ?? [];
  const own = named.filter(Boolean);
  // A shop is named by what it sells.
  const isKnown =
    own.length === 0 && signs.source.includes(words) && (mood !== "店" || sung.includes(words));
  const isPlain = own.every((word) => numbers.test(word) || isNoun(word));
  if (!words || isKnown || !isPlain || !isSungIn(saying.of, mood)) return [];
  const lines = saying.text
    .replace(/\$(\d)/g, (_, at: string) => own[Number(at) - 1] ?? "")
    .replaceAll("{name}", name)
    .replaceAll("{你}", singerOf(call))
    .split("/");
  return lines.some((line) => sung.includes(line)) ? [] : lines;
}

/** What one clause tells: the plainest, and beside how long it was also what: "开了三十年出租车". */
function toldBy(clause: string, song: Song): string[][] {
  const all = sayings
    .map((saying) => linesOf(saying, clause, song))
    .filter(({ length }) => length > 0);
  const isLong = (lines: string[] = []) => lines.some((line) => years.test(line));
  const other = isLong(all[0]) ? all.find((lines) => !isLong(lines)) : undefined;
  return [...all.slice(0, 1), ...(other ? [other] : [])];
}

/** Whether a song tells of a word. That it only calls it by name isn't enough where it would call anything. */
const isSungOf = (text: string, { name, signs, sung, call }: Song) =>
  vague.test(call)
    ? [...text].some((letter) => signs.source.includes(letter))
    : [name, signs.source, sung].some((words) => words.includes(text)) ||
      signs.source.match(/\p{Script=Han}{2,}/gu)?.some((sign) => text.includes(sign));

/** Words of a clause that a song has to take up. What it is about is done in it. */
function unsungIn(clause: string, song: Song) {
  // What children are to learn can be anything, and so can what has no song of its own.
  const isOpen = song.mood === "童" || vague.test(song.call);
  const isDone = song.signs.test(clause);
  const isTold = (kind = "") =>
    isOpen
      ? !/person|body|place|hour/.test(kind)
      : /thing|food|plant|animal/.test(kind) || (!isDone && /act|feat|occasion/.test(kind));
  return readWish(clause).words.filter(
    ({ text, kind }) =>
      text.length > 1 &&
      isTold(kind) &&
      !aside.test(text) &&
      !styles.test(text) &&
      !isSungOf(text, song),
  );
}
const aside =
  /^(?:怀念|想念|思念|发现|进场|回来|直播|带货|打气|加油|编|做完?|开[业张店]|招生|宣传|表演|演出|周年|认识?|学会?|教|想要|希望|需要|决定|放|送|写|唱|叫|庆祝|祝福|祝|纪念|感谢|谢谢|.*[给着了])$/;

/** A shop that could be any is told by its trade. */
function tradeIn({ topic, name, call, mood, sung }: Song): string[][] {
  const [, goods] = /卖(.{2,5}?)的/.exec(topic) ?? [];
  const [, place = ""] =
    shop.exec(topic.replace(/^.{0,4}(?:给|为|写|唱|我们?的?|我家)+/, "")) ?? [];
  const trade = goods ? `${goods}店` : place;
  const isSung = mood !== "店" || trade.length < 2 || sung.includes(trade.slice(0, 2));
  const known = sayings.some(({ of, sign }) => of === "店" && sign.test(trade));
  if (isSung || (known && !goods)) return [];
  return [[`街角有家${trade}`, name === call ? "门口的灯高高挂" : `名字就叫${name}`]];
}

/** What the user tells of them, each in two lines. What can't be sung may only be a remark. */
function toldIn(song: Song): string[][] {
  const clauses = song.topic
    .replace(sound, "")
    .split(/[，,。；;！!、\n]/)
    .filter((clause) => !/名字?叫|店名|^[她他它]叫|要.{0,12}[歌曲的]$/.test(clause))
    // A cat called 汤圆 isn't round.
    .map((clause) => (isPerson.test(song.name) ? clause : clause.replace(song.name, "")))
    .filter((clause) => !clause.endsWith("叫"));
  const told: string[][] = tradeIn(song);
  const missing: string[] = [];
  for (const clause of clauses) {
    const lines = song.mood === "童" ? [] : toldBy(clause, song);
    told.push(...lines.filter(([first]) => !told.some(([line]) => line === first)));
    if (lines.length === 0 && unsungIn(clause, song).length > 0) missing.push(clause);
  }
  if (missing.length > told.length)
    refuse(400, `「${missing[0]}」还唱不好。换个说法试试，或者自己写好歌词来唱。`);
  return told.slice(0, 4);
}
