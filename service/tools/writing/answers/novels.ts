import { cut, readWish } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { lengthOf } from "../../../texts/writeText";
import { details, heroes, worlds } from "../../stories/worlds";

/** How a chapter is about `{thing}` and `{hero}`, whatever the user makes of them. */
interface Mood {
  doubts: string[];
  talks: string[];
  /** Stands between what happens, as long as there is room. */
  between: string[];
  reactions: string[];
  hooks: string[];
  courses: string[];
}

const eerie: Mood = {
  doubts: [
    "起初，{hero}也想过别的解释：记错了，看错了，或者是谁开的玩笑。可是{thing}就在那里，不像玩笑。",
    "{hero}没有对别人提起。一来没有人问，二来，说了也没有人信。",
  ],
  talks: [
    "“{thing}？”对面的人听了一半就笑起来，“你是太累了吧。”\n\n{hero}也跟着笑，没有再说下去。",
    "“你有没有想过，”有人压低了声音，“为什么偏偏是你？”\n\n{hero}想过。每天都想。",
  ],
  between: [
    "{hero}把前后的事在纸上写了一遍，圈出对不上的地方。圈到最后，每一个圈里都有{thing}。",
    "那天夜里，{hero}没有睡好。梦里也是{thing}，离得很近，伸手却够不着。",
    "第二天一切照旧。路上的人照常赶路，没有谁多看{hero}一眼。只有{hero}知道，有什么已经不一样了。",
    "{hero}去问过年纪最大的那位邻居。老人听完，慢慢放下杯子：“这样的事，从前也有过一回。”再往下，就不肯说了。",
  ],
  reactions: ["{hero}站在原地，先听见的是自己的心跳。", "{hero}愣了几秒，又确认了一遍。没有错。"],
  hooks: [
    "{hero}深吸了一口气，终于开口：“你是谁？”\n\n过了很久，有人回答了。那个声音，{hero}认得。",
    "身后传来脚步声，不紧不慢，停在了门口。来的人看了看{hero}，说：“你比我想的，晚了三天。”",
  ],
  courses: [
    "{hero}发现，遇上这件事的不止自己一个人",
    "最早知道{thing}的人忽然改了口，说从来没有这回事",
    "真相近在眼前，{hero}却要在说出来和守住之间选一样",
  ],
};

const bright: Mood = {
  doubts: [
    "这话说出去没有人信。{hero}自己，也是过了好几天才信的。",
    "头几天，{hero}什么都不习惯，连走路都要先想一想。",
  ],
  talks: [
    "“{thing}？”旁边的人上下打量了{hero}一眼，“你行吗？”\n\n{hero}想了想，老老实实地回答：“不知道。试试吧。”",
    "“后悔吗？”有人问。\n\n{hero}低头想了一会儿：“等我忙完这一阵，再告诉你。”",
  ],
  between: [
    "第一天，什么也没有做成。第二天也没有。到了第三天，{hero}还是来了。",
    "有人来看热闹，看着看着，就搭了一把手。",
    "夜里安静下来，{hero}才想起从前的日子。说不上想回去，只是想起来。",
    "最先开口的，是平时话最少的那一个：“换了别人，早就走了。”{hero}听了，耳朵有点热。",
  ],
  reactions: ["{hero}愣了几秒，手里的东西差点掉在地上。", "{hero}张了张嘴，一句话也没有说出来。"],
  hooks: [
    "就在这时，门被推开了。来的人看着{hero}，半天才说出一句：“原来你在这儿。”",
    "{hero}刚要松一口气，外面有人跑进来，上气不接下气：“快，你快去看看！”",
  ],
  courses: [
    "从前认识{hero}的人找上门来，带来一个不能拒绝的请求",
    "{thing}出了事，所有人都看着{hero}",
    "{hero}终于说出了藏在心里的那件事，对面的人却早就知道",
  ],
};

const dark =
  /尸|死|殡|躺着|空盒|秘密|没有人|半夜|凌晨|密室|诅咒|失忆|末日|逃犯|凶|鬼|消失|失踪|谜|陌生/;
const turning = /^((?:直到)?有一?天|直到|某天|后来|结果|没想到|忽然|突然|却|但是?|可是)[，]?(.+)$/;

/** "有一天发现…" is done by whom the chapter is about. */
function stepOf(clause: string, hero: string): string {
  const [, turn = "", told = clause] = turning.exec(clause) ?? [];
  const isDone = /^(?:v|p|d)/.test(cut(told)[0]?.tag ?? "") && !told.startsWith(hero);
  return `${turn}${/天$/.test(turn) ? "，" : ""}${isDone ? hero : ""}${told}`;
}

/** What the chapter turns on: the last thing or place that the wish names beside its hero. */
function thingIn(text: string, hero: string): string | undefined {
  const isThing = /^(?:thing|place|plant|food|clothing)?$/;
  return cut(text).findLast(
    ({ text: word, tag, meaning }) =>
      /^n[^rt]?$|^$/.test(tag) &&
      isThing.test(meaning?.kind ?? "") &&
      /^\p{Script=Han}{2,}$/u.test(word) &&
      !/声音|事情|时候|地方/.test(word) &&
      !hero.includes(word),
  )?.text;
}

/** Tells how long or what kind of text it is to be. */
const manner = /^(?:字数|大约|约)?\d+个?字|^写一?[篇部]|^.{0,4}小说$/;
/** So short a clause only says when: "末日之后". */
const shortest = 5;

/** The first chapter of a novel: what the user tells happens in it, in their order. */
export function writeNovel({ text, length = 450 }: Brief, dice: Dice): string {
  const clauses = text
    .split(/[，,。；;！!？?\n]+/)
    .map((clause) => clause.trim())
    .filter((clause) => clause !== "" && !manner.test(clause));
  const [when = text, next, ...others] = clauses;
  const isWhen = when.length <= shortest && next !== undefined;
  const first = isWhen ? `${when}，${next}` : when;
  const steps = isWhen || !next ? others : [next, ...others];
  // An animal can't tell what it thinks, so somebody else meets it.
  const found = heroOf(text);
  const isAnimal = readWish(found ?? "").head?.kind === "animal";
  const mood = isAnimal || dark.test(text) ? eerie : bright;
  const world =
    mood === eerie
      ? "悬疑"
      : /现代|都市/.test(text)
        ? "温情"
        : (worlds.find(([, signs]) => signs.test(text))?.[0] ?? "温情");
  const hero = found && !isAnimal ? found : dice.pick(heroes[world]);
  const thing = isAnimal ? found : thingIn(clauses.join("，"), hero);
  const fill = (phrase: string) =>
    phrase.replaceAll("{hero}", hero).replaceAll("{thing}", thing ?? "这件事");
  const told = steps.map((step) => `${stepOf(step, hero)}。`);
  const scenery = dice.shuffled(details[world]);
  const more = dice.shuffled(mood.between);
  const turn = told.pop();
  const parts = [
    first.endsWith(hero) ? `故事要从${first}说起。` : `${first}。`,
    `${dice.pick(mood.doubts)}${scenery.pop() ?? ""}`,
    dice.pick(mood.talks),
    ...told.map((step) => `${step}${scenery.pop() ?? ""}`),
    ...(turn ? [turn] : []),
    `${dice.pick(mood.reactions)}${scenery.pop() ?? ""}`,
    dice.pick(mood.hooks),
  ].map(fill);
  const before = parts.length - (turn ? 3 : 2);
  while (more.length > 0 && lengthOf(parts.join("")) < length * 0.9)
    parts.splice(before, 0, fill(`${more.pop()}${scenery.pop() ?? ""}`));
  return [
    `《${thing ?? hero}》`,
    `第一章　${dice.pick(["开始", "只有一个人知道", "不对劲的地方"])}`,
    ...parts,
    "——未完待续——",
    `📖 后续走向\n${dice
      .shuffled(mood.courses)
      .map((course, index) => `${index + 1}. ${fill(course)}`)
      .join("\n")}`,
  ].join("\n\n");
}
