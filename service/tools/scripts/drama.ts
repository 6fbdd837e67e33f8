import {
  createPeople,
  cut,
  nounIn,
  readWish,
  secondsToTell,
  type Telling,
  unplayable,
} from "../../../studio/studio";
import { bookOf } from "../../texts/bookTexts";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { readWish as readTopic } from "../../texts/wish";
import { nameFrom, writeScript } from "./writeScript";

const title = "短剧";

/** The shots that a film may have, as many as it has time for. */
const cuts = [[0, 1, 2, 3], [0, 2, 3], [0, 3], [3]];
const numbers = ["一", "二", "三", "四"];

/** In characters. */
const longestTitle = 14;

/** A short drama about a topic, as long as its film. What the topic tells happens in it. */
export function writeDrama(topic: string, seconds: number, seed: number): string {
  const { hero, other, pet, place, steps, isOfTwo } = castFor(topic, seed);
  const [first, ...rest] = steps;
  const turn = rest.join("，");
  const manner = first ? (turn ? "有转折" : "有事") : isOfTwo ? "两个人" : "";
  const text = writeScript(title, topic, manner, {
    seed,
    room: 1,
    given: {
      主角: [hero],
      对方: [other],
      宠物: [pet],
      ...(place && { 地点: [place], 时候: [nameFrom(title, "时候", "", seed)] }),
      ...(first && { 前事: [first], 开头: [shown(first) ?? `${hero}和${other}面对面站着`] }),
      ...(turn && { 后事: [turn], 转折: [shown(turn) ?? `${other}看着${hero}，眼眶红了`] }),
    },
  });
  const [scene = "", ...shots] = text.split("\n\n");
  const [name = ""] = topic.split(marks);
  const head = `《${name.length > longestTitle ? hero : name}》\n场景：${scene}。`;
  const scripts = cuts.map((cut) =>
    [head, ...cut.map((at, index) => `镜头${numbers[index]}${shots[at]}`)].join("\n"),
  );
  return scripts.find((script) => secondsToTell(script) <= seconds) ?? scripts.at(-1) ?? head;
}

const marks = /[，,。：:；;！!？?]/;

/** Who plays, where, and what the topic says that they do. */
function castFor(topic: string, seed: number) {
  const { read, rolesIn } = createPeople(topic);
  const telling = read(topic);
  const words = telling.words.filter(({ isDenied }) => !isDenied);
  const find = (kind: string) => words.find((word) => word.kind === kind)?.text;
  const people = rolesIn(telling).flatMap(({ name, age }) =>
    isNamed(name) && age !== "animal" ? name : [],
  );
  // Beggars and people from space are in no list of people, but the topic begins with them.
  const [first] = cut(topic).filter(({ tag }) => tag.startsWith("n"));
  const isSomeone = find("person") !== undefined || first?.text.endsWith("人");
  const hero = people[0] ?? (isSomeone ? first?.text : undefined);
  const doer = hero ?? nameFrom(title, "主角", topic, seed);
  const [name = ""] = topic.split(marks);
  // "老板娘和欠账二十年的客人" only tells who is there.
  const noun = nounIn(name);
  const isWho = !happens.test(name) && (noun === name || people.includes(noun ?? ""));
  const isDone = hero !== undefined || find("animal") !== undefined || !isPlot(telling);
  const steps = isDone ? stepsOf(topic, doer) : [];
  return {
    hero: doer,
    other: people[1] ?? (doer === "女生" ? "朋友" : "女生"),
    pet: find("animal") ?? "橘猫",
    place: find("place"),
    steps: steps.length > 1 || !isWho ? steps : [],
    isOfTwo: people.length > 1,
  };
}

/** "校园暗恋十年" names a kind of story that the book has; "穿越回唐朝开火锅店" is something that happens. */
function isPlot({ text, deeds }: Telling): boolean {
  const [plot] = matchesFor(bookOf(title), "情节", readTopic(text), createDice(0));
  return deeds.every(({ act }) => plot?.at.includes(act.at));
}

/** "父亲发现收餐人是女儿" ends with who that is, and happens all the same. */
const happens =
  /发现|认出|遇[见到]|爱上|救[了下]|骗[了走]|赶走|撞见|捡到|接到|穿越|考上|[是竟]|重[返回]|互换|下凡|中了|当上/;

/** Nobody is called "him" in a script. */
const isNamed = (name: string) => !/^[我你他她它]们$|^.$|^全家$|^大家$/.test(name);

const clauses = /[，,。；;！!？?]/;
const turns = /(?=却|但是|最后(?!一)|结果|没想到)/;

/** The steps that a topic tells, each with who does it. */
const stepsOf = (topic: string, doer: string) =>
  topic
    .split(clauses.test(topic) ? clauses : turns)
    .map((step) => step.replace(/^(?:却|但是?|最后(?!一)|结果|没想到|后来)/, "").trim())
    .filter((step) => step.length > 2)
    // A step that begins with a verb is done by whom the topic tells of.
    .map((step) =>
      !step.includes(doer) && /^[vd]/.test(cut(step)[0]?.tag ?? "") ? doer + step : step,
    );

/** What can be seen of a step. "保姆其实是亲妈" tells what they are, and shows nothing. */
function shown(step: string): string | undefined {
  const isDone = readWish(step).deeds.some(({ who, act }) => who && act.draws.pose);
  return isDone && !/[是竟成]/.test(step) && !unplayable(step) ? step : undefined;
}
