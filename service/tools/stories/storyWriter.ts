import { createPeople, cut } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { remarksOn } from "../../texts/remarks";
import { requestOf } from "../../texts/request";
import { lengthOf } from "../../texts/writeText";
import { readTheme, type Theme } from "./theme";
import { courses, endings, heroes, lulls, moments, worlds } from "./worlds";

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
/** In characters. */
const shortPlan = 240;

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ surroundings = "", seed, room, ...wish }: Wish): string {
  const [theme, plot] = [requestOf(wish.theme), requestOf(wish.plot ?? "")];
  const dice = createDice(seed);
  const told = readTheme(theme);
  const ownWorld = told.isAnimal && !plot ? "童话" : worldOf(theme + plot);
  // The kind of a story says more than the style of its pictures.
  const [kindOf = "", ...style] = surroundings.split(" ");
  const world = /^儿童/.test(kindOf)
    ? "童话"
    : (ownWorld ?? worldOf(kindOf) ?? worldOf(style.join("")) ?? "温情");
  // A plan that begins with "他" means whom the title names.
  const named = /^[他她它]/.test(plot) ? told.hero : undefined;
  const hero = named ?? heroOf(plot) ?? told.hero ?? dice.pick(heroes[world]);
  const isLed = !plot || hero === "我" || hero === named || partsOf(plot)[0]?.includes(hero);
  const tables = {
    hero: [hero],
    // Who is clever is tested by somebody.
    friend: [told.friend ?? "县太爷"],
    pal: [hero === "小松鼠" ? "小刺猬" : "小松鼠"],
    act: [told.act ?? ""],
    spot: [told.spot ?? told.name],
    deed: [told.deed ?? ""],
    theme: [told.name],
    event: [told.friendDeed ?? told.event ?? ""],
    // Nobody tells legends of themselves.
    ending: isLed
      ? endings[hero === "我" && /古代|仙侠/.test(world) ? "温情" : world]
      : ["很久以后，还有人说起那一天。"],
  };
  const [eve, pause] = moments[world];
  const part = plot
    ? planned(plot, room, isLed ? dice.shuffled(lulls).slice(0, 2) : [])
    : dice.pick(courseOf(told, world)).split("\n");
  if (isLed && (plot || seed % 2 === 1)) part[0] = `${eve}${part[0]}`;
  if (isLed && plot && part.length > 2) part.splice(-1, 0, pause);
  const tell = (size: number) =>
    compose({ text: free, tables, first: { part }, room: size, dice: createDice(seed) }).replace(
      /([。！？…]”?)。/g,
      "$1",
    );
  const story = [room, 0.2, 0].map(tell).find(({ length }) => length <= longest) ?? tell(0);
  return story.length <= longest ? story : wholeSentences(story);
}

const free = "*part {part}。\n\n{ending}";

/** What happens to whom or what a theme names. */
function courseOf({ kind, name, spot, event }: Theme, world: string): readonly string[] {
  // "老宅里的镜子" is about the mirror, and a whole sentence is what its user has to tell.
  const isPlace = spot !== undefined && name.endsWith(spot);
  const isNamed = isPlace || !event || /的[^的]{1,6}$/.test(name);
  if (world === "悬疑" && /untold|object|spot/.test(kind) && isNamed)
    return courses[isPlace ? "haunt" : "riddle"];
  return kind === "untold"
    ? refuse(400, "请再写两三句情节：后来发生了什么，结局怎样，故事才会是您想要的")
    : courses[kind];
}

/** The steps of a plan, and how it was. Who has planned little hears more of that. */
function planned(plot: string, room: number, pauses: string[]): string[] {
  const steps = partsOf(plot);
  const scenes = scenesFor(steps, Math.max(2, Math.round((room + 0.5) * (6 / steps.length))));
  const isShort = lengthOf([...steps, ...scenes].join("")) < shortPlan;
  return steps.map((step, at) => {
    const isLast = at === steps.length - 1;
    return `${step}。${scenes[at]}${(isShort && !isLast && pauses[at]) || ""}`;
  });
}

/** What is seen and heard while each step happens, nothing twice. */
function scenesFor(steps: readonly string[], most: number): string[] {
  const used = new Set<string>();
  return steps.map((step) => {
    // What isn't done isn't seen: "我没哭".
    const scenes = remarksOn("scene", step.replace(/[没不]有?\p{Script=Han}{1,2}/gu, ""))
      .filter((scene) => !used.has(scene))
      .slice(0, most);
    for (const scene of scenes) used.add(scene);
    return scenes.join("");
  });
}

const heroOf = (plot: string): string | undefined => {
  if (plot === "") return undefined;
  // Whoever tells a story is in it.
  if (/我(?!们)/.test(plot.replace(/(?:[“：]|说，)[^”。]*/g, ""))) return "我";
  const people = createPeople(plot);
  return people.rolesIn(people.read(plot)).find(({ name }) => !/^[她他它人]$/.test(name))?.name;
};

const worldOf = (words: string) => worlds.find(([, signs]) => signs.test(words))?.[0];

/** Words that take a story a step further. */
const turns =
  /[，,；;](?=(?:但|可是|然而|后来|于是|最终|最后|终于|直到|结果|忽然|突然|多年后|有一天|从此|原来))/;

/** So few steps are told one clause after another. */
const fewSteps = 4;

/** The steps of what is to happen, in the words of the user. */
function partsOf(plot: string): string[] {
  const parts = plot
    .split(/(?<=[。！？!?…][”」]?)|\n+/)
    .flatMap((sentence) => sentence.split(turns))
    .map((part) => part.trim().replace(/。$/, ""))
    .filter((part) => part !== "");
  return parts.length < fewSteps ? parts.flatMap(clausesOf) : parts;
}

/** Clauses that tell of someone or something of their own, and can stand alone. */
function clausesOf(part: string): string[] {
  const told: string[] = [];
  for (const clause of part.split("，")) {
    const [first] = cut(clause);
    const isOwn = /^(?:n|r|m|t)/.test(first?.tag ?? "") || /^(?:全|每|连|只)/.test(clause);
    const before = told.at(-1);
    if (
      before &&
      (!isOwn || /(?:天|时|后|时候)$/.test(before) || before.length < 6 || /[“：]|说，/.test(part))
    )
      told[told.length - 1] = `${before}，${clause}`;
    else told.push(clause);
  }
  return told;
}

const wholeSentences = (story: string) => /^.*[。！？”]/s.exec(story.slice(0, longest))?.[0] ?? "";
