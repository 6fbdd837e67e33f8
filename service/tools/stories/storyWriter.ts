import { createPeople, cut, type Kind, type Word } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { courses, details, endings, heroes, openings, threads, worlds } from "./worlds";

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

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ theme, plot = "", surroundings = "", seed, room }: Wish): string {
  const dice = createDice(seed);
  const told = readTheme(theme);
  const ownWorld = worldOf(theme + plot) ?? (told.isAnimal ? "童话" : undefined);
  // The kind of a story says more than the style of its pictures.
  const [kindOf = "", ...style] = surroundings.split(" ");
  const world = /^儿童/.test(kindOf)
    ? "童话"
    : (ownWorld ?? worldOf(kindOf) ?? worldOf(style.join("")) ?? "温情");
  const hero = told.hero ?? heroOf(plot) ?? dice.pick(heroes[world]);
  const kind =
    world === "悬疑" && /thing|object/.test(told.kind)
      ? told.spot
        ? "haunt"
        : "riddle"
      : told.kind;
  const course = dice.pick(courses[kind]);
  const tables = {
    hero: [hero],
    friend: [told.friend ?? ""],
    act: [told.act ?? ""],
    spot: [told.spot ?? told.name],
    deed: [told.deed ?? ""],
    theme: [told.name],
    detail: details[world],
    opening: openings[world],
    ending: endings[world],
  };
  const parts = plot ? partsOf(plot) : (told.event?.split(/[，,]/) ?? []);
  if (parts.length > 0 && parts.length < 3 && !plot && !/童话|悬疑/.test(world))
    refuse(400, "请再写两三句情节：后来发生了什么，结局怎样，故事才会是您想要的");
  const isPlanned = parts.length > 0;
  const text = isPlanned ? `{opening}\n\n${free}` : free;
  const steps = plot ? parts : isPlanned ? interwoven(parts, threads[world]) : course.split("\n");
  // Who pays for a long story hears more of how it was.
  const every = room > 0.6 ? 1 : 2;
  // So does who has planned little.
  const aside = plot ? `{detail*${Math.max(1, Math.floor(6 / parts.length))}}` : "{detail}";
  const first = {
    part: steps.map((step, at) => (at % every && !plot ? step : `${step}。${aside}`)),
  };
  const tell = (size: number) =>
    compose({ text, tables, first, room: size, dice: createDice(seed) }).replace(
      /([。！？…]”?)。/g,
      "$1",
    );
  const story = [room, 0.2, 0].map(tell).find(({ length }) => length <= longest) ?? tell(0);
  return story.length <= longest ? story : wholeSentences(story);
}

const free = "*part {part}。\n\n{ending}";

const heroOf = (plot: string): string | undefined => {
  // Whoever tells a story is in it.
  if (/我(?!们)/.test(plot.replace(/“[^”]*”/g, ""))) return "我";
  const people = createPeople(plot);
  return people.rolesIn(people.read(plot))[0]?.name;
};

/** What a theme tells, with what happens beside it. */
function interwoven(parts: readonly string[], thread: string): string[] {
  const steps = thread.split("\n");
  const before = (index: number) => Math.round((index * steps.length) / parts.length);
  return parts.flatMap((part, index) => [part, ...steps.slice(before(index), before(index + 1))]);
}

const things = new Set<Kind | undefined>(["place", "thing", "plant", "food", "hour", "weather"]);

interface Theme {
  kind: keyof typeof courses;
  name: string;
  hero?: string;
  isAnimal?: boolean;
  /** What is told of the hero, and what they do by that. */
  deed?: string;
  act?: string;
  /** Whom the hero meets, and where it happens. */
  friend?: string;
  spot?: string;
  event?: string;
}

/** What can get lost, and be found again. */
const isObject = (word?: Word): word is Word =>
  word?.kind === "thing" || /[机琴表灯伞盒箱信书笔刀剑碗壶钟照戒鞋帽包]$/.test(word?.text ?? "");

/** Whom a theme tells of, and what of them: "怕黑的小狐狸". A whole sentence is what happens. */
function readTheme(theme: string): Theme {
  const name = theme.replace(/^关于|的(?:故事|传说)$/g, "").replace(/^一[个位只名]/, "");
  const people = createPeople(name);
  const telling = people.read(name);
  const { head, words } = telling;
  const isAlive = head?.kind === "person" || head?.kind === "animal";
  // "消失的末班车" ends with what it is about, a sentence begins with it.
  if (!head || !isAlive)
    return {
      kind: isObject(head) && name.endsWith(head.text) ? "object" : "thing",
      name,
      spot:
        /^(.+?)[里中上]的/.exec(name)?.[1] ??
        (/thing|place/.test(head?.kind ?? "") ? head?.text : undefined),
      ...(head && !name.endsWith(head.text) && { event: name }),
    };
  // "小猫米粒" is called so.
  const called = name.slice(head.at + head.text.length);
  const isCalled =
    called.length > 0 &&
    called.length <= 2 &&
    cut(called).every(({ meaning, tag }) => !meaning && !/^[vcpu]/.test(tag));
  const hero = isCalled ? called : (people.rolesIn(telling)[0]?.name ?? head.text);
  // "第四个人" is nobody whose story could be told.
  if (hero === "人") return { kind: "thing", name };
  const [, told = ""] = /^(.+)的/.exec(name.slice(0, name.lastIndexOf(hero))) ?? [];
  const isAnimal = words.every(({ kind }) => kind !== "person");
  const [, friend] = people.rolesIn(telling);
  if (friend && /[和与跟]/.test(name))
    return { kind: "pair", name, hero, isAnimal, friend: friend.name };
  // "小蚂蚁搬家" is what happens, and "会酿酒" what someone does every day.
  if (called.length > 1 && called.length < 7 && !isCalled && !called.startsWith("的"))
    return { kind: "event", name, hero, isAnimal, act: called };
  const [, skill] = /^(?:最?爱|最?喜欢|会|能|天天|每天|专门|努力|学)(.{2,})$/.exec(told) ?? [];
  const [first] = cut(told);
  const isVerb = first?.meaning?.kind === "act" || first?.tag.startsWith("v");
  const isDone = isVerb && told.length > 2 && !/^[怕不没被失迷忘丢想]/.test(told);
  const act = skill ?? (isDone ? told : undefined);
  if (act) return { kind: "habit", name, hero, isAnimal, deed: told, act };
  if (name.endsWith(hero)) {
    const isPlaced = words.some((word) => word !== head && things.has(word.kind));
    const isTold = told.length > 1 && !isPlaced;
    return { kind: isTold ? "deed" : "someone", name, hero, isAnimal, deed: told };
  }
  const isOwner = name.slice(head.at + head.text.length).startsWith("的");
  return isOwner ? { kind: "thing", name } : { kind: "thing", name, hero, isAnimal, event: name };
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
