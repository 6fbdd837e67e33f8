import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { fittingTables, readForm } from "../../texts/form";
import { arcs, details, endings, heroes, lives, moments, openings, worlds } from "./worlds";

interface Wish {
  theme: string;
  /** What is to happen; without it the writer decides. */
  plot?: string;
  /** What else tells of the story's world: its kind and the style of its pictures. */
  surroundings?: string;
  seed: number;
  /** How much is told beside what happens, from 0 to 1. */
  room: number;
}

const longest = 2000;
const roles =
  /(?:外卖|快递)小哥|保安老.|老?(?:木匠|裁缝|船夫|渔夫|铁匠|书生|剑客|将军|司机|医生|警察|老师|护士|画家|歌手|厨师|老板(?!娘)|保安|老人|奶奶|爷爷|外婆|外公|母亲|父亲|妈妈|爸爸|女儿|儿子|女孩|男孩|姑娘|少年|公主|王子|皇帝|仙女|道士)|小(?:狐狸|兔子|熊|猫|狗|鹿|象|鸭|鸟|女孩|男孩)|机器人/;

const between = readForm(moments);
const { ordered } = between;

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ theme, plot = "", surroundings = "", seed, room }: Wish): string {
  const world = worldOf(theme + plot) ?? worldOf(surroundings) ?? "都市";
  const dice = createDice(seed);
  const someone = roles.exec(theme)?.[0];
  const isAboutSomeone = someone !== undefined && theme.endsWith(someone);
  const course = isAboutSomeone ? lives[world] : dice.pick(arcs[world]);
  const tables = {
    ...fittingTables(between, world),
    hero: [someone ?? roles.exec(plot)?.[0] ?? dice.pick(heroes[world])],
    theme: [nameOf(theme)],
    detail: details[world],
    opening: openings[world],
    ending: endings[world],
  };
  const parts = partsOf(plot);
  const text = parts.length > 0 ? planned(parts.length) : free;
  const first = { part: parts.length > 0 ? parts : course.split("\n") };
  const tell = (size: number) =>
    compose({ text, tables, ordered, first, room: size, dice: createDice(seed) }).replace(
      /([。！？…]”?)。/g,
      "$1",
    );
  const story = [room, 0.2, 0].map(tell).find(({ length }) => length <= longest) ?? tell(0);
  return story.length <= longest ? story : wholeSentences(story);
}

const free = "*part {part}。{detail*0-2}\n\n{ending}";
/** The less there is to happen, the more is told of each step. */
const planned = (steps: number) => {
  const telling = "\n　{moment*1-2}{detail*0-1}".repeat(Math.max(1, 4 - steps));
  return `{opening}\n\n*part {part}。{detail*0-1}${telling}\n\n{ending}`;
};

/** Who gives a whole event as the theme is quoted. */
function nameOf(theme: string): string {
  const name = theme.replace(/^关于/, "");
  return name.length > 8 && !/[“”]/.test(name) ? `“${name}”` : name;
}

const worldOf = (words: string) => worlds.find(([, signs]) => signs.test(words))?.[0];

/** Words that take a story a step further. */
const turns =
  /[，,；;](?=(?:但|可是|然而|后来|于是|最终|最后|终于|直到|结果|忽然|突然|多年后|有一天|从此|原来))/;

/** The steps of what is to happen, in the words of the user. */
const partsOf = (plot: string) =>
  plot
    .split(/(?<=[。！？!?…][”」]?)|\n+/)
    .flatMap((sentence) => sentence.split(turns))
    .map((part) => part.trim().replace(/。$/, ""))
    .filter((part) => part !== "");

const wholeSentences = (story: string) => /^.*[。！？”]/s.exec(story.slice(0, longest))?.[0] ?? "";
