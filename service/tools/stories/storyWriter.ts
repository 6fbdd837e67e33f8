import { createPeople, cut } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { remarksOn } from "../../texts/remarks";
import { requestOf } from "../../texts/request";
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
/** A plan that makes less than this is only a beginning. */
const shortest = 90;

/** Tells a story that can be read aloud: of what its user has planned, or of what the theme calls to mind. */
export function writeStory({ surroundings = "", seed, room, ...wish }: Wish): string {
  const theme = readTheme(requestOf(wish.theme));
  const plot = requestOf(wish.plot ?? "");
  const [kind = ""] = surroundings.split(" ");
  const told = plot ? [tellPlan({ theme, kind, plot, seed, room })] : talesOf(theme, kind, seed);
  const whole = told.filter((story) => story.length > shortest);
  if (whole.length === 0)
    refuse(400, "请再写两三句情节：后来发生了什么，结局怎样，故事才会是您想要的");
  return createDice(seed).pick(whole);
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
  const isOther = /(?:室友|邻居|同桌|房东|客人|乘客|前任|初恋)$/.test(name);
  const known = isOther ? undefined : (beast ?? person);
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
  return { hero: called ?? someone, plot };
}

/** The steps of a plan in its user's words, how it was, and what became of it. */
function tellPlan({ theme, kind, plot, seed, room }: Plan): string {
  const { hero, plot: told } = castOf(theme, plot);
  const steps = partsOf(told);
  // What suits a step best is enough, unless there are few.
  const most = steps.length < 3 ? 3 : room > 0.7 ? 2 : 1;
  // One breath is enough, and neither the first step nor the last needs it.
  const lulls = createDice(seed)
    .shuffled(
      remarksOn("lull", /悬疑|儿童/.exec(kind)?.[0] ?? (/夜|凌晨|晚/.test(told) ? "深夜" : "")),
    )
    .slice(0, 1);
  const scenes = scenesFor(steps, most, seed).map(
    (scene, at) =>
      scene ||
      (at > 0 &&
        (at < steps.length - 1 || at === 1) &&
        !lasting.test(steps[at] ?? "") &&
        lulls.pop()) ||
      "",
  );
  // How it ended says more of what became of it than how it began.
  const endings = remarksOn("aftermath", `${kind}，${steps.at(-1)}`);
  const text = [
    openingFor(kind, theme.name + plot, seed) +
      steps.map((_, at) => `{step${at}}{scene${at}}`).join("\n"),
    endings[seed % 2] ?? endings[0],
  ].join("\n\n");
  const tables = Object.fromEntries([
    ["hero", [hero]],
    ["他", [calledAfter(hero, hero === theme.beast)]],
    ...steps.flatMap((step, at) => [
      [`step${at}`, [/[。！？…”]$/.test(step) ? step : `${step}。`]],
      [`scene${at}`, [scenes[at] ?? ""]],
    ]),
  ]);
  const story = compose({ text, tables, room: 1, dice: createDice(seed) });
  return story.length <= longest ? story : wholeSentences(story);
}

/** It can't get dark while years go by, nor in the morning. */
const lasting = /[年月]|每|总|早上|清晨|天亮|中午/;

const undone =
  /[没不](?:会|想|肯|能|敢|让|要|用|再)[^，。]{1,4}|没有?(?![^，。]{0,2}人)[^，。有]{1,2}/g;

/** What is seen and heard while each step happens, nothing twice. */
function scenesFor(steps: readonly string[], most: number, seed: number): string[] {
  const used = new Set<string>();
  return steps.map((step, at) => {
    // A long step is seen where it ends. What isn't done isn't seen: "我没哭".
    const clauses = step.replace(undone, "").split("，");
    const last = steps.length < fewSteps ? [] : remarksOn("scene", clauses.at(-1) ?? "");
    const all = clauses.length < 3 || steps.length < fewSteps ? clauses.join("，") : "";
    const fitting = (last.length > 0 ? last : remarksOn("scene", all)).filter(
      (scene) => !used.has(scene),
    );
    // What suits a step best comes first; who asks again gets something else where there is enough.
    const from = fitting.length > most + 1 ? (seed + at) % 2 : 0;
    const scenes = fitting.slice(from, from + most);
    for (const scene of scenes) used.add(scene);
    return scenes.join("");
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
        !/^[她他它人者]$/.test(name) && !new RegExp(`${name}.{0,2}(?:去世|死|遇害)`).test(plot),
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
