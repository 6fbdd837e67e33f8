import { createPeople, cut, nounIn, secondsToTell, type Telling } from "../../../studio/studio";
import { bookOf } from "../../texts/bookTexts";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { readWish as readTopic, toldText, withFullMarks } from "../../texts/wish";
import { eventOf } from "./event";
import { nameFrom, writeScript } from "./writeScript";

const title = "短剧";

/** The shots that a film may have, as many as it has time for. */
const cuts = [[0, 1, 2, 3], [0, 2, 3], [0, 3], [3]];
const numbers = ["一", "二", "三", "四"];

/** In characters. */
const longestTitle = 14;

/** A short drama about a topic, as long as its film. What the topic tells happens in it. */
export function writeDrama(wish: string, seconds: number, seed: number): string {
  const topic = toldText(withFullMarks(wish)) || wish;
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
      前事: [first ?? topic],
      ...(turn && { 后事: [turn] }),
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
  // "老板娘和欠账二十年的客人" and "一只会说话的狗" only tell who is there.
  const noun = nounIn(name);
  const isWho =
    !eventOf(readTopic(name))?.endsWith(name) && (noun === name || people.includes(noun ?? ""));
  const isSeen = hero !== undefined || find("animal") !== undefined || topic.includes("我");
  const isDone = isSeen || !isPlot(telling);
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
    .map((step, at) =>
      at > 0 && !/我/.test(step) && !step.includes(doer) && /^[vd]/.test(cut(step)[0]?.tag ?? "")
        ? doer + step
        : step,
    );
