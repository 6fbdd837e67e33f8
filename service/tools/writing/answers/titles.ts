import { cut, nounIn, readWish } from "../../../../studio/studio";
import { isOrder } from "../../../texts/account";
import { type Brief, isStory, teaches } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { remarksOn } from "../../../texts/remarks";

/** What can be said of `{a}`, which is a thing or a place, … */
const goods = [
  "{a}，值不值？看完再说",
  "挑{a}之前，先看这条",
  "{a}，优点缺点都说",
  "关于{a}，大家常问的都在这里",
  "{a}，好在哪儿？",
  "都是{a}，差别在哪儿？",
  "{a}，我会推荐给谁",
];
/** … or a list, … */
const lists = [
  "{a}，一条一条列给你",
  "{a}，我吃过亏才记住的",
  "{a}，拿着手机对着查",
  "先收藏：{a}",
  "{a}，少看一条都可能吃亏",
  "{a}，第一次的人最容易漏",
];
/** … or asks how something is done. */
const questions = [
  "{a}先看这几条",
  "{a}一条一条说清楚",
  "{a}收藏好，用得上的时候翻出来",
  "{a}别等到当天才问",
  "{a}第一次的人最容易忘这几样",
  "{a}我问了一圈，答案都在这里",
];
/** Who reminds others of something, and of what: "社区医院提醒老人打疫苗". */
const reminding = /^(.{2,12}?)(?:提醒|通知)(?:大家|您|各位)?(.{3,})$/;
const reminders = [
  "{who}提醒：{a}",
  "{a}，{who}提醒您",
  "转给需要的人：{a}",
  "{a}，去之前先看这条",
];
const isList =
  /避[坑雷]|清单|[一二三四五六七八九十\d几]+[件个条招步点样](?:事|细节|坑|技巧|办法|错误|教训)?$/;

/** Says what kind of text it is, and nothing of what is in it. */
const kind = /的?(?:经验|攻略|教程|方法|技巧|心得|过程|全过程|秘诀|窍门|小妙招|分享|记录)$/;
/** In characters. */
const shortest = 6;
const longest = 30;

const price = /\d+(?:元|块|万)|[一二三四五六七八九十百千]+块/;

/** What the user has told in another order: "花了300块，种了8种菜｜把阳台改造成小菜园". */
function turned(a: string, [b, c, ...others]: string[]): string[] {
  const cost = [b, c, ...others].find((clause) => clause && price.test(clause));
  return [
    b && `${a}，${b}`,
    b && c && `${b}，${c}｜${a}`,
    cost && `${a}，${cost}，值不值？`,
    c && `${a}，${c}`,
    b && b !== cost && `${b}：${a}`,
  ].flatMap((title) => (title && title.length <= longest ? title : []));
}

const asks = /怎[么样]|如何|什么|哪|吗$|多少/;

/** The usual titles, about `a`. */
function filled(titles: string[], a: string): string[] {
  if (asks.test(a)) return questions.map((title) => title.replace("{a}", `${a}？`));
  const who = heroOf(a);
  const isDeed = /^[vp]/.test(cut(a)[0]?.tag ?? "");
  return titles
    .filter((title) => (who && who !== "我") || !title.includes("{who}"))
    .filter((title) => isDeed || !title.startsWith("想"))
    .map((title) => title.replace("{a}", a).replace("{who}", who ?? ""));
}

const clausesIn = (text: string) =>
  text
    .split(/[，,。；;！!？?\n]+/)
    .map((clause) => clause.trim())
    .filter((clause) => clause.length > 1 && !isOrder(clause));

/** Titles in the words in which the user told what is shown. */
function titlesFor(brief: Brief, count: number, dice: Dice): string[] {
  const clauses = clausesIn(brief.text);
  // "一个人，一辆三轮" says nothing by halves.
  const isShort = (clauses[0]?.length ?? 0) < shortest;
  const [first = "", ...others] = isShort ? [clauses.join("，")] : clauses;
  const told = first
    .replace(/^(?:测评|评测|盘点|带货)/, "")
    .replace(/的?(?:短?视频|抖音)?(?:标题|文案)$/, "");
  const a = told.replace(/^教(?:[你我]们?|大家)/, "").replace(kind, "") || told;
  // Who teaches their grandmother tells of her.
  const isTale =
    isStory(brief) || /^我?教(?![你我大]).{0,4}(?:爸|妈|爷|奶|外|女儿|儿子|孩子)/.test(told);
  const [, sender, what] = reminding.exec(told) ?? [];
  if (sender && what)
    return dice
      .shuffled([...turned(what, others), ...reminders])
      .map((title) => title.replace("{a}", what).replace("{who}", sender));
  const isListed = !isTale && isList.test(told) && !/^我|自己/.test(told);
  const isLesson =
    isListed ||
    a !== told ||
    (/^[用靠](?=.{3})/.test(a) && !a.includes("了")) ||
    (!isTale && teaches(brief.text));
  const isThing = !isLesson && !isTale && nounIn(a) === a && !/^.{1,2}[到了]一/.test(a);
  const usual = isListed ? lists : isThing ? goods : [];
  // "猫把外卖偷吃了" is about the cat, whatever else is named.
  const who = heroOf(a) ?? "";
  const isBeast = readWish(who).head?.kind === "animal";
  const clue = isBeast ? who : brief.text.replace(/[猫狗犬兔鸟]/g, "");
  const tails = isThing || asks.test(a) ? [] : remarksOn(isLesson ? "lesson" : "tail", clue, 10);
  const titles = [
    ...turned(a, others),
    ...dice
      .shuffled(tails)
      .map((tail, index) => (index % 3 === 1 ? `${tail}｜${a}` : `${a}，${tail}`)),
    ...dice.shuffled(filled(usual, a)),
  ];
  return [...new Set(titles)].slice(0, count);
}

const listed =
  (most: number, head: (brief: Brief) => string[], advice: string[]) =>
  (brief: Brief, dice: Dice): string => {
    const titles = titlesFor(brief, most, dice).map((title, index) => `${index + 1}. ${title}`);
    return [...head(brief), ...titles, "", dice.pick(advice)].join("\n");
  };

export const postTitles = listed(10, ({ text }) => [`围绕“${text}”，可以用这些标题：`, ""], [
  "💡 小建议：同一篇内容可以先用两个标题各发一次，看哪个点开的人多。",
  "💡 小建议：把最具体的数字或人放在前半句，手机上不会被截掉。",
]);
export const clipTitles = listed(8, () => [], [
  "🎯 发布小贴士：前三秒的画面要和标题说同一件事。",
  "🎯 发布小贴士：标题留一半，让画面回答另一半。",
]);
export const filmTitles = listed(7, ({ text }) => [`原内容：${text}`, "", "推荐标题："], [
  "封面文字建议：最打动人的那句原话，不超过八个字",
  "封面文字建议：开头和结尾各截一张，左右放在一起",
]);
