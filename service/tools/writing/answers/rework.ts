import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Everyday words, and what a careful writer would take: "plain better|better". */
const words = new Map(
  `
我觉得 我想|在我看来,大家都 人人都,很多人 不少人|许多人,还可以 相当不错,还行 令人满意,挺多的 不少,挺多 不少,说实话 坦白说,挺好 相当好,挺不错 颇为出色
很开心 格外开心|满心欢喜,很高兴 十分欣喜,很好看 赏心悦目,很好吃 滋味十足,很好用 十分顺手,很喜欢 爱不释手,很重要 至关重要,很难过 心里沉沉的,很努力 格外用心
很漂亮 格外动人,很有意思 颇有趣味,很难 并不容易,很累 十分疲惫,很大 相当可观,很贵 价格不菲,很便宜 十分实惠,很快 转眼,很快就 不久便,很久 许久,很少 并不多见,很好 十分出色|相当好
有点少 略显不足,有点多 稍多了些,有点慢 稍慢了些,有点贵 价格略高,不贵 实惠,也不贵 也实惠,不好 不尽如人意,不够 不足,不错 相当好,没有问题 一切妥当,不知道 不清楚,很棒 格外出色
虽然 尽管,但是 不过,可是 然而,所以 因此|于是,因为 由于,然后 随后|接着,就是 只是,其实 说到底|事实上,而且 并且,如果 倘若,的话 时,最后 最终,本来 原本,反正 总之,比如 例如
以前 从前|过去,现在 如今,最近 近来,马上 随即,一直 始终,经常 时常,总是 常常,刚刚 方才,后来 此后,平时 平日里,下次 下一次,这次 此次,每次 每一回,有时候 有时,时候 时刻
用来 拿来,好多 许多,非常 格外,特别 分外,真的 确实,越来越 日渐,差不多 大致,大概 大约,一点 些许,多出来的 省下来的,各种 各式
事情 事,东西 物品,准备 筹备,觉得 感到,认为 相信,知道 明白,想要 希望,需要 离不开,喜欢 偏爱,看看 走走看看,来看 前来看看,来看看 前来走走看看
提高 提升,变好 好转,变成 成为,做好 做到位,做完 完成,解决 化解,得到 收获,改变 转变,学会 掌握,介绍 推荐,参加 加入,支持 厚爱
质量 品质,价格 价钱,老顾客 老主顾,顾客 客人,朋友 好友,新款 新品,便宜 实惠,好处 益处,办法 方法,机会 契机,结果 成效,时间 时光,心情 心绪,生活 日子
欢迎大家 期待各位,欢迎 期待,谢谢 感谢,希望大家 愿各位,请大家 请各位,多准备点 准备得更充分些,多准备一点 准备得更充分些,累 疲惫,忙 忙碌
风景很好看 风景令人流连|风景美不胜收,空气也很好 空气格外清新|连空气都带着清甜,一切都很值得 所有的辛苦都有了意义,会自然醒来 便会自然醒来,很累很累 精疲力尽,服务态度 服务,环境 氛围,上个月 上月
做事 行事,认真 用心,负责 尽责,慢 缓慢,拍照 留影,聊天 闲谈,吃饭 用餐,教 教导,买 购买|入手,卖 出售,用 使用,看到 见到,听到 听见`
    .trim()
    .split(/[,\n]/)
    .map((pair) => {
      const [plain = "", better = plain] = pair.split(" ");
      return [plain, better.split("|")] as const;
    }),
);
const longest = Math.max(...[...words.keys()].map((word) => word.length));

interface Change {
  from: string;
  to: string;
}
interface Mended {
  text: string;
  changes: Change[];
}

/** What people write for another sign that sounds the same: "办的好", "高兴的说". */
function mendSigns(text: string): Mended {
  const pieces = cut(text);
  const changes: Change[] = [];
  const mended = pieces.map((piece, index) => {
    const [before, after, next] = [pieces[index - 1], pieces[index + 1], pieces[index + 2]];
    if (piece.text !== "的" || !before || !after) return piece.text;
    const isHow = /^(?:还|很|挺|太|真|非常|特别|有点|比较|不太|更)$/.test(after.text);
    const isDone = before.tag === "v" && isHow && next?.text !== "的";
    const isSo = before.text.length > 1 && /^[说笑跑走看问答喊叫哭站坐唱]/.test(after.text);
    const to = isDone ? "得" : isSo ? "地" : "的";
    if (to !== "的") changes.push({ from: `${before.text}的`, to: `${before.text}${to}` });
    return to;
  });
  return { text: mended.join(""), changes };
}

/** Says the same in better words. Only whole words are exchanged. */
function reword(text: string, dice: Dice): Mended {
  const changes: Change[] = [];
  const pieces = cut(text).map((piece) => piece.text);
  let said = "";
  for (let at = 0; at < pieces.length; ) {
    let count = pieces.length - at;
    const taken = () => pieces.slice(at, at + count).join("");
    while (count > 1 && (taken().length > longest || !words.has(taken()))) count -= 1;
    const from = taken();
    // "不是很好" is not "不是相当好".
    const isDenied = /^很/.test(from) && /(?:不是?|没有?)$/.test(said);
    const to = dice.pick((!isDenied && words.get(from)) || [from]);
    if (to !== from && !changes.some((change) => change.from === from)) changes.push({ from, to });
    said += to;
    at += count;
  }
  return { text: said, changes };
}

/** Breathes where someone new, or another time, begins. */
const mendPauses = (text: string) =>
  text
    .replace(/(?<=\p{Script=Han}),/gu, "，")
    .replace(/([，。！？；])\1+/g, "$1")
    .replace(/(原因是)(?:因为|由于)/g, "$1")
    .replace(
      /(?<=(?:^|[。！？\n])[^。！？\n]{24,}?)，(?=(?:我们|他们|今天|昨天|明天|下次|最近|后来|现在|这次|另外|同时))/g,
      "。",
    )
    .replace(/(?<=[\p{Script=Han}\d])$/u, "。");

/** Nothing where too little would change to be worth its price. */
function mend(text: string, dice: Dice): Mended | undefined {
  // Who says a thing twice in a row means it once.
  const signs = mendSigns(text.replace(/([\p{Script=Han}]{2,4})\1/gu, "$1"));
  const reworded = reword(signs.text, dice);
  const changes = [...signs.changes, ...reworded.changes];
  const least = Math.min(6, Math.max(1, text.length / 30));
  return changes.length < least ? undefined : { text: mendPauses(reworded.text), changes };
}

const sentencesOf = (text: string) => text.match(/[^。！？!?\n]+[。！？!?]?/g) ?? [text];

export function polish({ text }: Brief, dice: Dice): string | undefined {
  const mended = mend(text, dice);
  if (!mended) return undefined;
  const notes = mended.changes.slice(0, 8).map(({ from, to }) => `· “${from}”改为“${to}”`);
  const advice = dice.pick([
    "可以再补一个只有你看见的细节，文字会更有画面。",
    "如果要正式发表，建议把最想说的一句放到开头。",
    "读出声来，哪里喘不过气，就在哪里加一个句号。",
  ]);
  return ["【润色后】", mended.text, "", "【改动说明】", ...notes, "", `💡 ${advice}`].join("\n");
}

/** One version to read, and one for a post. */
export function rewrite({ text }: Brief, dice: Dice): string | undefined {
  const mended = mend(text, dice);
  if (!mended) return undefined;
  const [claim = "", ...rest] = sentencesOf(mended.text).map((sentence) => sentence.trim());
  const lead = dice.pick(["先说一句心里话：", "最近最想分享的事：", "如果只记住一件事："]);
  const parts = [
    "【版本一｜流畅书面】",
    mended.text,
    "",
    "【版本二｜短句分享】",
    `${lead}${claim}`,
    "",
  ];
  return [...parts, ...rest.flatMap(halves)].join("\n").trim();
}

/** A long sentence as two shorter ones, parted where its first half can stand alone. */
function halves(sentence: string): string[] {
  const clauses = sentence.split(/(?<=，)/);
  const middle = clauses.findIndex(
    (clause, index) =>
      index > 0 && index < clauses.length - 1 && !/(?:以?后|时|的话)，$/.test(clause),
  );
  if (middle < 0) return [sentence];
  const first = clauses
    .slice(0, middle + 1)
    .join("")
    .replace(/，$/, "。");
  return [first, clauses.slice(middle + 1).join("")];
}
