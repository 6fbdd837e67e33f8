import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Everyday words, and what a careful writer would take; the longer ones first. */
const words = `
整个人都比以前精神了 整个人也比从前更有精神
大家都很开心 大家都玩得十分尽兴|每个人都笑得很开怀
我觉得以后还可以多多组织这样的活动 期待这样的活动常常有|希望以后还有更多这样的相聚
风景很好看 风景令人流连|风景美不胜收
空气也很好 空气格外清新|连空气都带着清甜
一切都很值得 所有的辛苦都有了意义|一切付出都值得
会自然醒来 便会自然醒来
多出来的 省下来的
很多人 不少人|许多人
很累很累 精疲力尽|累得几乎抬不起脚
非常非常 格外
特别特别 分外
很开心 格外开心|满心欢喜
很好看 赏心悦目
很好吃 滋味十足
很好用 十分顺手
我很喜欢 我爱不释手
很重要 至关重要
很难过 心里沉沉的
很努力 格外努力
很快就 不久便
很漂亮 格外动人
很有意思 颇有趣味
很难 并不容易|没有那么轻松
很累 十分疲惫
很大 相当可观
虽然 尽管
但是 不过
所以 因此|于是
因为 由于
然后 随后|接着
我觉得 我想|在我看来
其实 说到底|事实上
以前 从前|过去
还有 此外
用来 拿来
好多 许多
非常 格外
经常 时常
马上 随即
一直 始终
帮助 帮上
告诉 提醒
事情 事
`
  .trim()
  .split("\n")
  .map((row) => {
    const [plain = "", better = ""] = row.split(" ");
    return { plain, better: better.split("|") };
  });

interface Change {
  from: string;
  to: string;
}

/** Says the same in better words, and tells what was changed. */
function reword(text: string, dice: Dice) {
  const changes: Change[] = [];
  const known = new RegExp(words.map(({ plain }) => plain).join("|"), "g");
  const reworded = text
    // Who says a thing twice in a row means it once.
    .replace(/(.{2,4})\1/g, "$1")
    .replace(known, (from) => {
      const to = dice.pick(words.find(({ plain }) => plain === from)?.better ?? [from]);
      if (!changes.some((change) => change.from === from)) changes.push({ from, to });
      return to;
    });
  return { reworded, changes };
}

const sentencesOf = (text: string) => text.match(/[^。！？!?\n]+[。！？!?]?/g) ?? [text];

export function polish({ text }: Brief, dice: Dice): string {
  const { reworded, changes } = reword(text, dice);
  const notes = changes.slice(0, 6).map(({ from, to }) => `· “${from}”改为“${to}”`);
  const advice = dice.pick([
    "可以再补一个只有你看见的细节，文字会更有画面。",
    "如果要正式发表，建议把最想说的一句放到开头。",
    "读出声来，哪里喘不过气，就在哪里加一个句号。",
  ]);
  const changed = notes.length > 0 ? notes : ["· 原文已经通顺，只调整了停顿和标点"];
  return ["【润色后】", reworded, "", "【改动说明】", ...changed, "", `💡 ${advice}`].join("\n");
}

/** One version to read, and one for a post. */
export function rewrite({ text }: Brief, dice: Dice): string {
  const { reworded } = reword(text, dice);
  const [claim = "", ...rest] = sentencesOf(reworded).map((sentence) => sentence.trim());
  const lead = dice.pick(["先说一句心里话：", "最近最想分享的事：", "如果只记住一件事："]);
  const close = dice.pick([
    "你也有类似的经历吗？",
    "愿这段文字，对你有一点用。",
    "从今天开始，也不晚。",
  ]);
  const parts = [
    "【版本一｜流畅书面】",
    reworded,
    "",
    "【版本二｜短句分享】",
    `${lead}${claim}`,
    "",
  ];
  return [...parts, ...rest.flatMap(halves), "", close].join("\n");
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
