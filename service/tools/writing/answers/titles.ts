import { type Brief, isStory } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { remarksOn } from "../../../texts/remarks";

/** What can be said around any story. `{a}` is how it begins and `{who}` whom it tells of. */
const around = [
  "{a}是什么体验？",
  "{a}，值得吗？",
  "记录一下：{a}",
  "{a}，换成你会怎么做？",
  "{who}的这一天，我想一直记得",
  "如果只能留一条视频，我留这条：{a}",
  "{a}，有同款经历的举个手",
];

/** In characters. */
const shortest = 5;

/** Titles for a story, in the words in which it was told. */
function titlesFor({ text }: Brief, count: number, dice: Dice): string[] {
  const clauses = text
    .split(/[，,。；;！!？?\n]+/)
    .map((clause) => clause.trim())
    .filter((clause) => clause.length > 1);
  // "一个人，一辆三轮" says nothing by halves.
  const isShort = (clauses[0]?.length ?? 0) < shortest;
  const [a = "", ...others] = isShort ? [clauses.join("，")] : clauses;
  const rest = others.join("，");
  const own = rest ? [`${a}，${rest}`, `${rest}：${a}`, `${a}，没想到${others.at(-1)}`] : [];
  const tailed = (words: string) => remarksOn("tail", words).map((tail) => `${a}，${tail}`);
  const who = heroOf(a);
  const usual = dice
    .shuffled(around)
    .filter((title) => (who && who !== "我") || !title.includes("{who}"))
    .map((title) => title.replace("{a}", a).replace("{who}", who ?? ""));
  const titles = new Set([...own.slice(0, 2), ...tailed(text), ...usual, ...tailed("")]);
  return [...titles].slice(0, count);
}

const listed = (titles: string[]) => titles.map((title, index) => `${index + 1}. ${title}`);

/** Titles for how something is done, or for goods, have a form of their own. */
const forStories =
  (count: number, head: (brief: Brief) => string[], advice: string[]) =>
  (brief: Brief, dice: Dice): string | undefined =>
    isStory(brief)
      ? [...head(brief), ...listed(titlesFor(brief, count, dice)), "", dice.pick(advice)].join("\n")
      : undefined;

export const postTitles = forStories(
  10,
  ({ text }) => [`围绕“${text}”，为你准备了10个标题：`, ""],
  [
    "💡 小建议：同一篇内容可以先用两个标题各发一次，看哪个点开的人多。",
    "💡 小建议：把最具体的数字或人放在前半句，手机上不会被截掉。",
  ],
);
export const clipTitles = forStories(8, () => [], [
  "🎯 发布小贴士：前三秒的画面要和标题说同一件事。",
  "🎯 发布小贴士：标题留一半，让画面回答另一半。",
]);
export const filmTitles = forStories(7, ({ text }) => [`原内容：${text}`, "", "推荐标题："], [
  "封面文字建议：最打动人的那句原话，不超过八个字",
  "封面文字建议：开头和结尾各截一张，左右放在一起",
]);
