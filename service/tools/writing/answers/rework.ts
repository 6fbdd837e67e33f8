import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { remarksOn } from "../../../texts/remarks";

/** Everyday words, and what a careful writer would take wherever they stand: "plain better|better". */
const words = new Map(
  `
还可以 相当不错,还行 令人满意,挺多的 不少,挺多 不少,说实话 坦白说,挺好的 相当好,挺好 相当好,挺不错 颇为出色,很不错 相当出色,很棒 格外出色
真的很开心 由衷地高兴,很开心 格外开心|满心欢喜,很高兴 十分高兴,很好看 赏心悦目,很好吃 滋味十足,很好用 十分顺手,很重要 至关重要,很难过 心里沉沉的
很漂亮 格外动人,很有意思 颇有趣味,很难 并不容易,很累很累 精疲力尽,很累 十分疲惫,很便宜 十分实惠,很久 许久,很好 十分出色|相当好,很多人 不少人,很多东西 不少东西,很多 许多
有点少 略显不足,有点慢 稍慢了些,有点贵 价格略高,也不贵 也实惠,不贵 实惠,没有问题 一切妥当,越来越 日渐
虽然 尽管,但是 不过,可是 然而,所以 因此,因为 由于,然后 随后|接着,而且 并且,如果 倘若,反正 总之,以前 从前|过去,最近 近来,经常 时常,总是 常常,刚刚 方才,后来 此后
平时 平日,这次 此次,每次 每一回,有时候 有时,好多 许多,非常 格外,差不多 大致,大概 大约,喜欢 喜爱,提高 提升,学会 掌握,改变 转变
质量 品质,老顾客 老主顾,顾客 客人,新款 新品,好处 益处,办法 方法,便宜 实惠,服务态度 服务,上个月 上月,风景很好看 风景令人流连|风景美不胜收,空气也很好 空气格外清新|连空气都带着清甜
一切都很值得 所有的辛苦都有了意义,会自然醒来 便会自然醒来,多准备一点 准备得更充分些,多准备点 准备得更充分些,拍照 留影,聊天 闲谈,买 购买`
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
    const isAct = before.tag === "v" || /^[画写唱跳讲弹考]$/.test(before.text);
    const isDone = isAct && isHow && (next?.tag.startsWith("a") || next?.text !== "的");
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

/** One version to read, and one for a post, a sentence a line. */
export function rewrite({ text, account }: Brief, dice: Dice): string | undefined {
  if (account.length < 2) return undefined;
  const mended = mend(text, dice);
  const lines = account.map((line) => `${line}${remarksOn("emoji", line)[0] ?? ""}`);
  const parts = [
    ...(mended ? ["【流畅书面】", mended.text, ""] : []),
    "【分行发布】",
    ...lines,
    "",
    "【一句话】",
    `${account[0]}，${account.at(-1)}。`,
  ];
  return parts.join("\n");
}
