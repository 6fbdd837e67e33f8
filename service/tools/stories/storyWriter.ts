import { createPeople, type Kind } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { fittingTables, readForm } from "../../texts/form";
import { courses, details, endings, heroes, moments, openings, worlds } from "./worlds";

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
const between = readForm(moments);
const { ordered } = between;

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ theme, plot = "", surroundings = "", seed, room }: Wish): string {
  const dice = createDice(seed);
  const told = readTheme(theme);
  const ownWorld = worldOf(theme + plot) ?? (told.isAnimal ? "童话" : undefined);
  const world = ownWorld ?? worldOf(surroundings) ?? "温情";
  const hero = told.hero ?? readTheme(plot).hero ?? dice.pick(heroes[world]);
  const kind = world === "悬疑" && told.kind === "thing" ? "riddle" : told.kind;
  const course = dice.pick(courses[kind]);
  const tables = {
    ...fittingTables(between, world),
    hero: [hero],
    deed: [told.deed ?? ""],
    theme: [told.name],
    detail: details[world],
    opening: openings[world],
    ending: endings[world],
  };
  const parts = plot ? partsOf(plot) : (told.event?.split(/[，,]/) ?? []);
  if (parts.length > 0 && parts.length < 3 && !plot && !/童话|悬疑/.test(world))
    refuse(400, "请再写两三句情节：后来发生了什么，结局怎样，故事才会是您想要的");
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
/** Who has planned little hears more of how it was. */
const planned = (steps: number) => {
  const telling = steps > 1 ? "{thought*1-3}" : "\n　{moment*1-2}{detail*0-1}".repeat(3);
  return `{opening}\n\n*part {part}。${telling}\n\n{ending}`;
};

const things = new Set<Kind | undefined>(["place", "thing", "plant", "food", "hour", "weather"]);

interface Theme {
  kind: keyof typeof courses;
  name: string;
  hero?: string;
  isAnimal?: boolean;
  /** What is told of the hero. */
  deed?: string;
  event?: string;
}

/** Whom a theme tells of, and what of them: "怕黑的小狐狸". A whole sentence is what happens. */
function readTheme(theme: string): Theme {
  const name = theme.replace(/^关于|的(?:故事|传说)$/g, "").replace(/^一[个位只名]/, "");
  const people = createPeople(name);
  const telling = people.read(name);
  const { head, words } = telling;
  const isAlive = head?.kind === "person" || head?.kind === "animal";
  // "消失的末班车" ends with what it is about, a sentence begins with it.
  if (!head || !isAlive)
    return { kind: "thing", name, ...(head && !name.endsWith(head.text) && { event: name }) };
  // "小猫米粒" is called so.
  const called = name.slice(head.at + head.text.length);
  const isCalled = called.length > 0 && called.length <= 2;
  const hero = isCalled ? called : (people.rolesIn(telling)[0]?.name ?? head.text);
  const [, told = ""] = /^(.+)的/.exec(name.slice(0, name.lastIndexOf(hero))) ?? [];
  const isAnimal = head.kind === "animal";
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
