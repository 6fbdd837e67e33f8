import { createPeople, cut, isOldTimes } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { requestOf } from "../../texts/request";
import { master } from "./cast";
import { settingOf, storyFor } from "./plotFor";
import { manners, scenesOf } from "./scenes";
import { calledAfter, openingFor, talesOf } from "./taleFor";
import { readTheme, type Theme } from "./theme";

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
/** A plan that says less than this is only another theme. */
const shortest = 24;

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ surroundings = "", seed, room, ...wish }: Wish): string {
  const theme = readTheme(requestOf(wish.theme));
  const plot = requestOf(wish.plot ?? "");
  const [kind = ""] = surroundings.split(" ");
  const isPlan = plot.length >= shortest && plot !== wish.theme;
  const whole = isPlan
    ? [tellPlan({ theme, kind, plot, seed, room })]
    : storiesOf(theme, kind, seed);
  if (whole.length === 0)
    refuse(400, "请再写两三句情节：后来发生了什么，结局怎样，故事才会是您想要的");
  return createDice(seed).pick(whole);
}

/** What a theme without a kind can be. */
const today = ["亲情", "情感", "治愈", "励志", "小说"];

/** What is made of the words of a theme is more about it than any tale. */
function storiesOf(theme: Theme, kind: string, seed: number): string[] {
  const all = kind
    ? [kind]
    : theme.beast && !theme.person
      ? ["儿童"]
      : isOldTimes(theme.name) || master.test(theme.name)
        ? ["民间"]
        : today;
  const made = (isExact: boolean) =>
    all.flatMap((each) => storyFor(theme, each, seed, isExact) ?? []).slice(0, 1);
  // How something came to be is a question that few stories answer.
  if (/(?<!问)为什么|怎么来/.test(theme.name)) return [];
  const tales = talesOf(theme, kind, seed);
  // What somebody works for is told of any work better than of another.
  const others = kind.startsWith("励志") ? [made(false), tales] : [tales, made(false)];
  return [made(true), ...others].find(({ length }) => length > 0) ?? [];
}

interface Plan {
  theme: Theme;
  kind: string;
  plot: string;
  seed: number;
  room: number;
}

/** Whom a plan is about, and the plan with their name where it begins with "他". */
function castOf({ name, beast, person }: Theme, plot: string): { hero: string; plot: string } {
  // Who only lives beside somebody isn't the one who tells of it.
  const isOther = /(?:室友|邻居|同桌|房东|客人|乘客|前任|初恋)$|^(?:消失|失踪|不见)/.test(name);
  const named = beast ?? person;
  const isGone = new RegExp(
    `${named}[^，。]{0,6}(?:去世|过世|离世|走了(?!\\p{Script=Han})|临终)`,
    "u",
  );
  const known = isOther || isGone.test(plot) ? undefined : named;
  const [called] = /^[他她它]/.exec(plot) ?? [];
  if (called && known && calledAfter(known, known === beast) === called)
    return { hero: known, plot: plot.replace(called, known) };
  const planned = heroOf(plot);
  const isSame =
    known &&
    planned !== "我" &&
    (beast || !isName(planned ?? "")) &&
    (plot.includes(known) || (planned && known.endsWith(planned)));
  // "小船和灯塔" names whoever comes first, if they are in the plan.
  const first = name.split(/[和与的]/).find((part) => part.length > 1 && plot.startsWith(part));
  const someone =
    (isSame ? known : planned) ?? known ?? first ?? /[她他]/.exec(plot)?.[0] ?? "大家";
  // Who tells it remembers it.
  return { hero: planned === "我" ? planned : (called ?? someone), plot };
}

/** What a plan tells of that can be seen again in its last line. */
function thingIn(theme: Theme, plot: string, hero: string): string | undefined {
  const things = cut(plot).filter(
    ({ text, tag, meaning }) =>
      text.length > 1 &&
      /^n/.test(tag) &&
      /^(?:thing|clothing|food|plant)$/.test(meaning?.kind ?? "") &&
      !hero.includes(text),
  );
  return (things.find(({ text }) => theme.name.includes(text)) ?? things.at(-1))?.text;
}

/** The steps of a plan in its user's words, how it was, and what became of it. */
function tellPlan({ theme, kind, plot, seed, room }: Plan): string {
  const { hero, plot: planned } = castOf(theme, plot);
  const steps = partsOf(planned);
  const manner = manners.find((each) => each.kind.test(`${kind} ${planned}`));
  if (!manner) return "";
  // What suits a step best is enough, unless there are few.
  const told = seenIn(steps, kind, steps.length < 3 || room > 0.7 ? 2 : 1);
  const thing = thingIn(theme, planned, hero);
  const text = [
    // Who says when it was needs no other beginning.
    (/^[^，。]*[天夜晚年月日]/.test(planned) ? "" : openingFor(kind, theme.name + plot, seed)) +
      steps
        .map((_, at) => {
          // What nothing is seen of goes on in the same breath.
          const end = told[at]?.scene || at === steps.length - 1 ? "\n" : "";
          return `{step${at}}${at === 0 ? "{setting}" : ""}{scene${at}}{rest${at}}${end}`;
        })
        .join("")
        .trimEnd(),
    manner.endings[thing ? 0 : 1],
  ].join("\n\n");
  const dice = createDice(seed);
  const tables = Object.fromEntries([
    ["hero", [hero]],
    [
      "他",
      [
        (hero === theme.beast && calledIn(planned, hero)) ||
          calledAfter(hero, hero === theme.beast),
      ],
    ],
    ["thing", [thing ?? ""]],
    ["setting", [settingOf(theme, kind)]],
    ...told.flatMap(({ step, scene, rest }, at) => [
      [`step${at}`, [closed(step)]],
      [`scene${at}`, [scene]],
      [`rest${at}`, [closed(rest)]],
    ]),
  ]);
  const story = compose({ text, tables, room: 1, dice });
  return story.length <= longest ? story : wholeSentences(story);
}

const closed = (step: string) => (step === "" || /[。！？…”]$/.test(step) ? step : `${step}。`);

/** "小兔子……他" stays "他", whatever rabbits are called elsewhere. */
const calledIn = (plot: string, hero: string) =>
  new RegExp(`^[^。]*${hero}[^。“]*[。，]([他她它])`).exec(plot)?.[1];

interface Told {
  step: string;
  /** What is seen and heard while it happens. */
  scene: string;
  /** What happens after that. */
  rest: string;
}

/** Who says something, or when it was, isn't interrupted. */
const isOpen = (clause: string) => /[“”：「」]|[时候后里天年]$/.test(clause);

/** What is seen where in each step, nothing twice. */
function seenIn(steps: readonly string[], kind: string, most: number): Told[] {
  const used = new Set<string>();
  return steps.map((step) => {
    const clauses = step.split("，");
    // What somebody says isn't done: "他说，先等着".
    const saying = clauses.findIndex((clause) => /[说问喊道]$/.test(clause));
    const fitting = clauses.map((clause, at) =>
      isOpen(clause) || (saying >= 0 && at > saying)
        ? []
        : scenesOf(clause, kind).filter((scene) => !used.has(scene)),
    );
    // A long step is seen where it ends, if anything is.
    const at = fitting.findLastIndex(({ length }) => length > 0);
    const whole = saying < 0 ? step : clauses.slice(0, saying + 1).join("，");
    const found = at < 0 ? scenesOf(whole, kind).filter((scene) => !used.has(scene)) : fitting[at];
    const scenes = (found ?? []).slice(0, most);
    for (const scene of scenes) used.add(scene);
    // What comes after that is told after it.
    const isOver = at >= 0 && /^(?:又|再|回到|后来|最后|终于|结果)/.test(clauses[at + 1] ?? "");
    const end = isOver ? at + 1 : clauses.length;
    return {
      step: clauses.slice(0, end).join("，"),
      scene: scenes.join(""),
      rest: clauses.slice(end).join("，"),
    };
  });
}

const isName = (name: string) => /^[小老阿]\p{Script=Han}$/u.test(name);

const heroOf = (plot: string): string | undefined => {
  // Whoever tells a story is in it.
  if (/我(?!们)/.test(plot.replace(/(?:[“：]|说，)[^”。]*/g, ""))) return "我";
  const people = createPeople(plot);
  const roles = people
    .rolesIn(people.read(plot))
    .filter(
      ({ name }) =>
        !/^[她他它人者]$/.test(name) &&
        !new RegExp(`${name}[^，。]{0,8}(?:去世|死|遇害|失踪|消失|不见)`).test(plot),
    )
    .sort((one, other) => plot.indexOf(one.name) - plot.indexOf(other.name));
  // "保安小丁" matters more than whom he sees.
  return (roles.find(({ name, age }) => age !== "animal" && isName(name)) ?? roles[0])?.name;
};

/** Words that take a story a step further. */
const turns =
  /(?<![说道想现喊问])[，,；;](?=(?:但|可是|然而|后来|于是|最终|最后|终于|直到|结果|忽然|突然|多年后|有一天|从此|原来))/;

/** So few steps are told one clause after another. */
const fewSteps = 3;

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
    const isOwn =
      (/^(?:n|r|m|t)/.test(first?.tag ?? "") && !/^(?:正|还|已|一直)/.test(clause)) ||
      /^(?:全|每|连|只)/.test(clause);
    const before = told.at(-1);
    const isOpen =
      before &&
      (/(?:[天时后年月]|时候|那[天年晚])$/.test(before) ||
        /(?:说|想|好|道|现|定|一[句声])$/.test(before) ||
        before.length < 8);
    if (before && (!isOwn || isOpen || /[“：]|说，/.test(part)))
      told[told.length - 1] = `${before}，${clause}`;
    else told.push(clause);
  }
  return told;
}

const wholeSentences = (story: string) => /^.*[。！？”]/s.exec(story.slice(0, longest))?.[0] ?? "";
