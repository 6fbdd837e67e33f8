import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Marks of sentences that matter, with their weight. */
const marks: [RegExp, number][] = [
  [/报名|截止|前(?:向|交|报|把|回复|答复|完成|通知)|务必|^请/, 5],
  [/决定|结论|总之|因此|最后|最终/, 4],
  [/是指|是.{2,}的过程|定义|分为|包括|主要/, 4],
  [/必须|需要|不能|应该|影响|原因/, 2],
  [/\d|[一二三四五六七八九十]+[月日号个]/, 2],
  [/由.{1,6}负责|由.{1,6}准备|之前|截止/, 2],
];
const connectives =
  /^(?:还有就是|还有|另外|同时|然后|其次|首先|而且|此外|以便|今天的?|最后|因此|所以|但是|它)，?/;
/** Begins one of several things that are counted up. */
const ordinal = /[，：:]?(?:第[一二三四五六七八九十]|其[一二三])[，、：:]/g;
interface Point {
  text: string;
  weight: number;
  place: number;
}

function pointsOf(text: string): Point[] {
  const sentences = text.replace(ordinal, "。").match(/[^。！？!?；;\n]+/g) ?? [text];
  return sentences.map((sentence, place) => ({
    text: sentence.trim().replace(connectives, ""),
    weight:
      marks.reduce((sum, [mark, weight]) => sum + (mark.test(sentence) ? weight : 0), 0) +
      // What a notice is for stands in its first sentence.
      (place === 0 ? (/通知|召开|举行|定[于在]|各位/.test(sentence) ? 20 : 6) : 0),
    place,
  }));
}

/** Only announces how many things follow: "会议说了三件事". */
const announces = /说了这些$|如下$|[\d几两二三四五六七八九十][件个点条项]\S{0,4}$/;

/** What the text keeps coming back to. */
function keywordsOf(text: string): string[] {
  const counts = new Map<string, number>();
  for (const { text: word, tag } of cut(text))
    if (word.length > 1 && /^(?:n|vn|l)/.test(tag))
      counts.set(word, (counts.get(word) ?? 0) + word.length);
  return [...counts]
    .sort(([, one], [, other]) => other - one)
    .slice(0, 5)
    .map(([word]) => word);
}

/** So few can all be told. */
const fewPoints = 8;

function digest(text: string) {
  const points = pointsOf(text);
  const [lead, ...others] = points;
  const isAnnounced = lead !== undefined && others.length > 1 && announces.test(lead.text);
  // Who counts things up wants to find them all.
  const isList = isAnnounced || text.search(ordinal) >= 0;
  const ranked = isList ? points : [...points].sort((one, other) => other.weight - one.weight);
  const most = isList
    ? points.length
    : points.length <= fewPoints
      ? points.length
      : Math.ceil(points.length * 0.7);
  const main = ranked[0]?.text ?? text;
  const rest = ranked
    .slice(1, most)
    .sort((one, other) => one.place - other.place)
    .map((point) => point.text);
  const inShort = others.map((point) => point.text.split("，")[0]).join("；");
  return {
    main: isAnnounced ? `${main}：${inShort}` : main,
    // Of a single sentence each part is a point.
    rest: rest.length > 0 ? rest : main.replace(/^各位[^，]{2,6}，/, "").split("，"),
    keywords: keywordsOf(text),
  };
}

/** A list behind a colon is as many points: "流程：九点签到，十点参观，十二点午餐。" */
const listed = (text: string) =>
  text
    .replace(/^(?:[^，。：]{2,8}(?:记录|纪要)|各[^，。：]{2,8})[：:]\s*/, "")
    .replace(/^[^，。：:]{2,10}(?:说|讲|通知)(?:了一下)?[：:，]\s*(?![“"])/, "")
    .replace(/[：:]\s*一、/, "。")
    .replace(/(?<=^|[。；\n]\s*)[一二三四五六七八九十]、/g, "")
    .replace(/^(?:关于(.{2,16}?)(?:的(?:通知|说明|事))?|(.{2,6}(?:通知|公告|提醒)))。/, "$1$2：")
    .replace(
      /([^。：\n]{2,12})：(?!第)([^。；\n]+(?:，[^。；\n]+){2,})/g,
      (_, head: string, items: string) => `${head}。${items.replaceAll("，", "。")}`,
    );

export function summarize({ text }: Brief, dice: Dice): string {
  const { main, rest, keywords } = digest(listed(text));
  const tasks = pointsOf(text).filter(
    (point, _, all) =>
      all.length > 1 &&
      /负责|准备|预售|发货|提交|完成|之前|打算|计划/.test(point.text) &&
      !/[^为除]了(?!解)|已经?|共/.test(point.text),
  );
  return [
    `【一句话】${main}。`,
    "",
    "【要点】",
    ...rest.map((point, index) => `${index + 1}. ${point}`),
    ...(tasks.length > 1 ? ["", "【接下来要做】", ...tasks.map((task) => `□ ${task.text}`)] : []),
    "",
    `【关键词】${keywords.join("、")}`,
    "",
    dice.pick(["转发给没到场的人时，附上原文链接会更稳妥。", "时间和数字请再与原文核对一遍。"]),
  ].join("\n");
}

export function takeNotes({ text }: Brief, dice: Dice): string {
  const { main, rest, keywords } = digest(listed(text));
  // What the text explains stands before the first "is".
  const subject = /^(.{2,10}?)(?:是|指)/.exec(main)?.[1];
  const [first = "这个概念", second = "它"] = subject
    ? [subject, ...keywords.filter((word) => !subject.includes(word))]
    : keywords;
  return [
    `📌 核心：${main}。`,
    "",
    ...rest.map((point, index) => `${index + 1}. ${point}`),
    "",
    `🔑 关键词：${keywords.join("｜")}`,
    "",
    // Only what explains something can be asked about.
    ...(subject
      ? [
          "🧠 自测一下（先遮住上面的内容）",
          `· 用自己的话解释“${first}”。`,
          `· “${first}”和“${second}”是什么关系？`,
          "",
        ]
      : []),
    dice.pick([
      "⏰ 复习时间：今晚一次，三天后一次，一周后一次。",
      "✍️ 把第一条抄在便签上，明天早上看一眼。",
    ]),
  ].join("\n");
}
