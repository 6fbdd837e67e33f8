import { pinyin } from "pinyin-pro";
import { nounIn, readWish } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import { createDice, type Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { requestOf } from "../../../texts/request";
import { colours, echoes, occasions } from "../forms/lyrics";

/** What is sung when, in the order in which it is looked for. */
const known = occasions
  .trim()
  .split("\n")
  .map((row) => {
    const [, signs = "", call = "", song = ""] = /^(.+) \(([^()]+)\) = (.+)$/.exec(row) ?? [];
    const [verses = [], ...choruses] = song.split("//").map((part) => part.split("/"));
    return { signs: new RegExp(signs), call, verses, choruses };
  });

/** Whom a song is for says more than all else: "给乡村支教的老师写首歌". */
const forWhom =
  /(?:写给|送给|献给|唱给|给)([^，,。]{2,}?)(?:写|唱|打气|加油|的?[^，,。的]{0,4}歌|[，,。]|$)/;

/** What a song teaches or wishes says more than whom it is for. */
const lessons = /洗手|刷牙|洗脸|马路|安全|保健操|诈骗|新婚|婚礼/;

/** What is sung on such a day, whoever it is for and whatever else they are: "道歉" before "生日". */
const mainIn = (topic: string) =>
  (/^(?!.*(?:儿歌|童谣)).*(道歉|认错|对不起)/.exec(topic) ?? /(生日|大寿)/.exec(topic))?.[1];

/** What a child or a cat is called doesn't say what is sung of: "我家的猫叫汤圆". */
const given =
  /(?<=(?:猫|狗狗?|犬|女儿|儿子|宝宝|孙[女子]|侄[女子]|外甥女?|妹妹|弟弟)(?:，?[她他它]?小?名?叫)?)(?:(?<=叫)[^，,。的]{1,4}|[小阿]\p{Script=Han}[子儿宝粒]?(?=$|[，,。的]))/u;

/** Who names nothing to sing of gets the last one. Of all else nothing could be sung that is about it. */
const occasionOf = (written: string) => occasionIn(written.replace(given, ""));
const occasionIn = (topic: string) =>
  known.find(({ signs }) => signs.test(mainIn(topic) ?? "")) ??
  known.find(({ signs }) => !lessons.test(topic) && signs.test(forWhom.exec(topic)?.[1] ?? "")) ??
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
  const { signs, verses, choruses, call } = occasionOf(topic);
  const named = nameIn(topic);
  const name = named ?? call;
  // Whom the user names is sung of.
  const calling = choruses.filter((lines) => lines.some((line) => line.includes("{name}")));
  const chorus = dice
    .pick(named && calling.length > 0 ? calling : choruses)
    .map((line) => line.replaceAll("{name}", name));
  const colour = colours.find(([style]) => style.test(topic))?.[1];
  const own = toldIn({ topic, signs, named, name, sung: [...verses, ...chorus].join() });
  // Another song of the same occasion begins in the middle of this one.
  const from = seed % 2 === 0 || verses[0]?.startsWith("一像") ? 0 : 4;
  const lines = [...verses.slice(from), ...verses.slice(0, from)];
  if (colour) lines[0] = dice.pick(colour);
  /** What the user told goes first, and lines that belong together stay so. */
  const verse = () => {
    const [first, second] = own.splice(0, 2);
    if (!first) return lines.splice(0, 4);
    const rest = lines.splice(0, 2);
    return [
      first,
      second ?? (isDay.test(first) ? "大家一起唱一唱" : echoOf(rest.at(-1) ?? "")),
      ...rest,
    ];
  };
  let count = 0;
  const parts = [...partsFor(seconds)].map((part) => {
    if (part === "副") return ["【副歌】", ...chorus];
    if (part === "桥") return ["【桥段】", ...lines.splice(0, 2)];
    count += 1;
    return [`【主歌${count}】`, ...verse()];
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
  /[歌曲首词]|写|唱|风格|欢快|抒情|温暖|搞笑|一点|感人|有点|伤感|伴奏|吉他|尤克里里|琴|[鼓笛箫筝]|节奏|旋律|时长|秒|分钟|[男女]声|主题|送给|献给|轻[快柔]|朗朗上口|打鸡血|押韵|^(?:[古国]风|民谣|摇滚|嘻哈|流行)|^关于/;

/** How a song sounds and who sings it name nobody. */
const sound =
  /(?:[男女童]声|(?:中国|古|国)风|说唱|rap|嘻哈|摇滚|民谣|流行|抒情|电子|爵士)(?:版本?|风格?|曲风)?的?(?:歌曲?|合?唱)?[，,、\s]*/gi;

/** How users say whom or what a song is for, the plainest first. */
const calls = [
  /([老小阿]\p{Script=Han})(?=的?生日|[\d一二两三四五六七八九十]+(?:岁|大寿))/u,
  /[“「《"]([^”」》"]+)[”」》"]/,
  /(?:家乡|故乡|老家)(?:是|在)?([^，,。的]{2,3})$/,
  /(?:店名|小名|乳名)(?:叫做?|是|为)?([^，,。的\s]{1,6})/,
  /(?:谢谢|感谢|感恩)(?:我们的?)?(?:班主任)?([^，,。的]{2,4})(?:$|[，,。])/,
  /^(?=.*(?:儿歌|童谣)).*?(小(?:青蛙|蜗牛|乌龟|松鼠|刺猬|蚂蚁|蜜蜂|兔子|老鼠|猴子|企鹅|恐龙|蝌蚪|老虎|[白灰黑花]?[猫狗兔鸭鸡猪熊羊马牛鱼鸟]))/,
  new RegExp(`${relation}([小阿老大]\\p{Script=Han}[子儿宝粒]?(?!学))`, "u"),
  /(?:猫|狗狗?|犬)(?!叫|去世|走|死|丢|不见)([^，,。的]{2,3})[，,。陪每最是在写唱今明昨刚十去走死离]/,
  /(?:猫咪|狗狗)([^，,。的]{2,3})$/,
  /(?:叫做?|名叫|名字是)([^，,。的\s]{1,6})/,
  /(?:写给|送给|献给|唱给|给)([^，,。]+?)(?:的[^，,。]{0,8}歌|写|唱|[，,。]|$)/,
  /(?:关于|主题[是为]|讲述|讲(?!卫生)|唱唱?(?![得歌出])|夸夸|介绍)([^，,。]+?)(?:的[^，,。]{0,4}歌|[，,。]|$)/,
  /([^，,。的]{1,4}节)(?:的?主题|的?宣传|[，,。]|的?[^，,。]{0,3}歌|$)/,
];

/** A name without what was said of it: "我爸的生日". */
function tidied(name: string): string {
  const bare = name
    .replace(/^我们?家(?!乡)的?(?=[^们]{2})|^我(?=[^们]{2,5}$)/, "")
    .replace(/^我([爸妈哥姐弟妹])$/, "$1$1")
    .replace(/(?<=..)(?:道歉|认错|接风|送行|加油|打气|祝福|的)$/, "")
    .replace(/[满过]?[\d一二三四五六七八九十]+(?:岁|大寿).*$/, "")
    .replace(/的?(?:生日|婚礼|大寿)$/, "");
  const short = bare.length > longestCall ? bare.replace(/^.*的(?=.{2,4}$)/, "") : bare;
  return (/^我们?/.test(short) ? (short.split("的").at(-1) ?? "") : short)
    .replace(
      /^(?:.*过(?=..节$)|女儿|儿子|孙女|孙子|宝宝|老公|老婆|妻子|丈夫|[男女]朋?友|闺蜜|兄弟)(?=.{2,3}$)/,
      "",
    )
    .replace(/的$|(?<=护士|教师|医师|母亲|父亲|警察|老人)节$/, "");
}

const noName =
  /^(?:给.*|[小中大]学|第[一二三].*|当.|我|自己|[他她它的想].*|.*首歌.*|.*的人|.*[听看唱]|.*(?:大吉|快乐|如意|平安|吉祥|雨天|雪天))$/;

/** Whom or what a song is for. */
function nameIn(wish: string): string | undefined {
  const topic = wish.replace(sound, "，").replace(/^，+|[当做][了上]?[爸妈]{1,2}/g, "");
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

/** What can be said after anything that somebody tells, with the rhyme of a line. */
function echoOf(line: string): string {
  const [sound = ""] = pinyin(line, { pattern: "final", toneType: "none", type: "array" }).slice(
    -1,
  );
  return (echoes.find(([finals]) => finals.test(sound)) ?? echoes[0])[1];
}

/** What a song is about is named in it, at least once: "爷爷的橘子园". */
function unsungIn(topic: string, sung: string): string[] {
  const phrases = topic
    .replace(sound, "")
    .replace(/^(?:关于|写给|献给|送给|唱给|唱)/, "")
    .split(/[，,。]/);
  const isUnsung = (phrase: string) => {
    const last = readWish(phrase).words.at(-1);
    return /thing|food|plant|animal/.test(last?.kind ?? "") && !sung.includes(last?.text ?? "");
  };
  return phrases
    .filter(
      (phrase) =>
        /^(?=.*[的和])\p{Script=Han}{4,9}$/u.test(phrase) &&
        !styles.test(phrase) &&
        !/[店馆节]|生日|^想念/.test(phrase) &&
        isUnsung(phrase),
    )
    .slice(0, 1);
}

/** "给陪我考研的男朋友" tells what he does. */
const isDeed = (words: string) =>
  !/[没不]/.test(words) &&
  (/^[考学开当做练陪爱]/.test(words) ||
    readWish(words).words.some(({ kind }) => /act|occasion|feat/.test(kind ?? "")));

/** Whether a line names something that isn't sung of yet: "在工厂加班". */
const isNews = (line: string, sung: string) => {
  const things = readWish(line).words.filter(
    ({ text, kind }) =>
      text.length > 1 && !/person|weather|hour|season|feeling|idea|body/.test(kind ?? ""),
  );
  // Who is only named, with what they do, is sung to: "卖煎饼的大叔".
  return !/的[^的]{1,5}$/.test(line) && things.some(({ text }) => !sung.includes(text));
};

interface Told {
  topic: string;
  /** Those of the occasion. */
  signs: RegExp;
  /** Whom the user names, and whom the song calls. */
  named?: string;
  name: string;
  sung: string;
}

/** The lines that only this user's song has. What it says already needs no line of its own. */
function toldIn({ topic, signs, named, name, sung }: Told): string[] {
  const unsung = unsungIn(topic, sung);
  const told = /儿歌|童谣/.test(topic)
    ? []
    : detailsIn(topic, name).filter((line) => !signs.test(line) || isNews(line, sung));
  return [
    ...dayIn(topic, named),
    ...(unsung.length > 0 ? unsung : told),
    ...shopIn(topic, named, sung),
  ];
}

const count = "[\\d一二两三四五六七八九十百]+";
const shop =
  /([^，,。的叫]{1,5}(?:店|馆|诊所|食堂|医院|工坊|房|铺|厂|摊|民宿))(?=开业|开张|的|情人|宣传|，|叫|$)/;
/** A shop's song says what it is, beside its name. */
function shopIn(topic: string, name: string | undefined, sung: string): string[] {
  const trade = shop.exec(topic)?.[1]?.replace(/^(?:给|为|写|唱|我们?的?)+/, "");
  const isSung = !trade || !name || trade.includes(name) || sung.includes(trade.slice(0, 2));
  return isSung || !/叫|店名/.test(topic) ? [] : [`街角有家${trade}`, `名字就叫${name}`];
}

const isDay = /周年$|岁啦$|^我们是.*班$/;
/** Which day it is, and whose: a birthday with its years, or a class that leaves school. */
function dayIn(topic: string, name = "我们"): string[] {
  const [, years] = new RegExp(`(${count})周年`).exec(topic) ?? [];
  const [, age] =
    (/生日|大寿|岁了/.test(topic) && new RegExp(`(${count})(?:岁|大寿)`).exec(topic)) || [];
  const [group] =
    /[高初]?[一二三四五六七八九]年?级?[（(]?[\d一二三四五六七八九十]+[)）]?班/.exec(topic) ?? [];
  return [
    ...(years ? [`${/结婚|恋爱|在一起/.test(topic) ? "我们" : name}今天${years}周年`] : []),
    ...(age ? [`${name}${age}岁啦`] : []),
    ...(group ? [`我们是${group}`] : []),
  ];
}

/** What the user tells of them, as it can be sung to them. */
const detailsIn = (topic: string, name: string): string[] =>
  topic
    .replace(
      /^(?:写|唱|送|献)?给((?!我).{2,8})的(?=[^的，歌]{2,5}(?:，|$))/,
      (given, deed: string) => (isDeed(deed) ? `你${deed}，` : given),
    )
    .split(/[，,。；;！!、\n]/)
    .map((phrase) =>
      phrase
        .trim()
        // "兄弟们一起创业" was done by the singer too.
        .replace(name.length > 1 ? new RegExp(`^${relation}?${name}(?!们)`) : /^$/, "你")
        .replace(/[她他]/g, "你")
        .replace(/^你一起/, "我们一起")
        .replace(/^(?:因为|但是|而且|吐槽|夸夸?|赞美|歌颂|希望|庆祝|纪念|内容是|里面有|讲述?)/, ""),
    )
    .filter(
      (phrase) =>
        /^[\p{Script=Han}]{4,12}$/u.test(phrase) &&
        // Who plays the piano doesn't ask for one.
        (!styles.test(phrase) || /^你.{0,3}[弹拉吹唱]/.test(phrase)) &&
        phrase !== name &&
        !phrase.endsWith("的") &&
        !/大寿$|岁的?生日$|前任/.test(phrase) &&
        // A name or an occasion is no line to sing.
        nounIn(phrase) !== phrase &&
        !/名字?叫|^(?:女儿|儿子|宝宝|孩子|妹妹|弟弟|老公|老婆|我家.*)叫(?!我)|^[你他她它]叫|^想念|我们?是|开业|主题|(?<![加上下值夜])[班级]$|少用|去世|离世|走了|^(?:[给哄叫]|想要|我们?.*叫)|周年$/.test(
          phrase,
        ),
    )
    .slice(0, 4);
