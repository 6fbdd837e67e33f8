import {
  createPeople,
  cut,
  type Kind,
  nounIn,
  readWish,
  secondsToTell,
  unplayable,
} from "../../../studio/studio";
import { refuse } from "../../refusal";
import { remarksOn } from "../../texts/remarks";
import { type Choice, phrase } from "./phrases";
import { type Plot, plots } from "./plots";

const numbers = ["一", "二", "三", "四"];

/** The shots that a film may have, as many as it has time for. */
const cuts = [[0, 1, 2, 3], [0, 2, 3], [0, 3], [3]];

/** In characters. */
const longestTitle = 14;

/** A short drama about a topic, as long as its film. What the topic tells happens in it. */
export function writeDrama(topic: string, seconds: number, choose: Choice): string {
  const { read, rolesIn } = createPeople(topic);
  const telling = read(topic);
  const { words } = telling;
  const find = (...kinds: (Kind | undefined)[]) =>
    words.flatMap(({ isDenied, kind, text }) => (!isDenied && kinds.includes(kind) ? text : []));
  const people = rolesIn(telling).flatMap(({ name, age }) =>
    isNamed(name) && age !== "animal" ? name : [],
  );
  const [plot, isFitting] = plotFor(topic, choose);
  const [doer] = find("person", "animal");
  // Beggars are in no list of people, but the topic begins with them.
  const first = doer ? cut(topic).find(({ tag }) => tag.startsWith("n"))?.text : undefined;
  // "穿越回唐朝开火锅店" happens to somebody.
  const isDeed = telling.deeds.length > 0;
  const [hero = first ?? (isDeed ? "女生" : plot.hero), other = hero === "女生" ? "朋友" : "女生"] =
    people;
  if (!doer && !isFitting && !isDeed)
    refuse(400, "请说说谁遇到了什么事，例如“外卖员送错餐，却救了一个老人”");
  const [pet = "橘猫"] = find("animal");
  const [title = ""] = topic.split(/[，,。：:；;！!？?]/);
  const steps = doer || isDeed ? stepsOf(topic, hero) : [];
  // "老板娘和欠账二十年的客人" only tells who is there.
  const name = nounIn(title);
  const isWho = !happens.test(title) && (name === title || people.includes(name ?? ""));
  const isEvent = steps.length > 1 || (steps.length > 0 && !isWho);
  // A plot that has nothing to do with the topic has no place for it.
  const { places, hours } = isFitting ? plot : anywhere;
  const own = find("place").find((place) => !plot.about.test(place));
  const scene = `${own ?? choose(places)}，${choose(own ? anywhere.hours : hours)}`;
  const opening = `\n旁白：“这是一个关于${title}的故事。”`;
  const shots = isEvent
    ? happening(steps, choose)
    : people.length > 1
      ? happening([title], choose, `${both}。${opening}`)
      : plot.shots.with(0, plot.shots[0].replace(/(?=\n)|$/, opening));
  const told = shots.map((shot) => phrase(shot, { hero, other, pet }, choose));
  const head = `《${title.length > longestTitle ? hero : title}》\n场景：${scene}。`;
  const scripts = cuts.map((cut) =>
    [head, ...cut.map((at, index) => `镜头${numbers[index]}${told[at]}`)].join("\n"),
  );
  return scripts.find((script) => secondsToTell(script) <= seconds) ?? scripts.at(-1) ?? head;
}

/** "父亲发现收餐人是女儿" ends with who that is, and happens all the same. */
const happens =
  /发现|认出|遇[见到]|爱上|救[了下]|骗[了走]|赶走|撞见|捡到|接到|穿越|考上|[是竟]|重[返回]|互换|下凡|中了|当上/;

/** Nobody is called "him" in a script. */
const isNamed = (name: string) => !/^[我你他她它]们$|^.$/.test(name);

function plotFor(topic: string, choose: Choice): [Plot, isFitting: boolean] {
  const count = ({ about }: Plot) => topic.match(new RegExp(about, "g"))?.length ?? 0;
  const most = Math.max(...plots.map(count));
  if (most === 0) return [choose(plots), false];
  const fitting = plots.filter((one) => count(one) === most);
  // What is named first says what it is about.
  const [plot] = fitting.sort((one, other) => topic.search(one.about) - topic.search(other.about));
  return [plot ?? choose(plots), true];
}

const anywhere = { places: ["客厅", "街头", "公园"], hours: ["白天", "黄昏", "夜晚"] };

const clauses = /[，,。；;！!？?]/;
const turns = /(?=却|但是|最后(?!一)|结果|没想到)/;

/** The steps that a topic tells, each with who does it. */
const stepsOf = (topic: string, doer: string) =>
  topic
    .split(clauses.test(topic) ? clauses : turns)
    .map((step) => step.replace(/^(?:却|但是?|最后(?!一)|结果|没想到)/, "").trim())
    .filter((step) => step.length > 2)
    // A step that begins with a verb is done by whom the topic tells of.
    .map((step) =>
      !step.startsWith(doer) && /^[vd]/.test(cut(step)[0]?.tag ?? "") ? doer + step : step,
    );

const both = "<hero>和<other>面对面站着";

/** Somebody tells it too; where nothing of it can be seen, both only stand there. */
function toldOf(step: string): string {
  const isDone = readWish(step).deeds.some(({ who, act }) => who && act.draws.pose);
  // "保姆其实是亲妈" tells what they are.
  const seen = isDone && !/[是竟成]/.test(step) && !unplayable(step) ? step : both;
  return `${seen}。\n旁白：“谁也没想到，${step}。”`;
}

/** What happens, and what is said to it. */
function happening(
  [first = "", ...rest]: string[],
  choose: Choice,
  opening = toldOf(first),
): string[] {
  const turn = rest.join("，");
  const asked = choose(saidTo(first, "question"));
  const answers = saidTo(turn, "closing").filter((answer) => answer !== asked);
  return [
    `（中景）：${opening}`,
    `（近景）：<other>{停下脚步|抬起头}，{神情惊讶|半天没有说话}。\n<other>说：“${asked}”`,
    `（近景）：${turn ? toldOf(turn) : "<other>{愣住了|慢慢低下头}，眼眶红了。"}`,
    `（近景）：<hero>{轻轻笑了|点了点头}，画面定格。\n<hero>说：“${answers.length > 0 ? choose(answers) : "回家吧。"}”`,
  ];
}

/** What is said to a step, or what fits each one. */
function saidTo(step: string, usual: "question" | "closing"): string[] {
  const own = remarksOn("retort", step);
  return own.length > 0 ? own : remarksOn(usual, step);
}
