import type { People } from "../../words/people";
import { isAlive } from "../../words/roles";
import { fateIn } from "../fates";
import { withoutCamera } from "./camera";
import { isSomeone, type Step, stepsIn } from "./clauses";

/** Each thing that is told ends before these, too. */
const clauses =
  /(?<=[，；。！？])|(?<=[^，；。！？]{3}[^，；。！？在])(?=然后|接着|随后|最后(?![一的]))/;

/** A clause that tells of the camera too is one step, with all its words. */
function readClause(people: People, clause: string): Step[] {
  const told = withoutCamera(clause);
  const steps = stepsIn(people.read(told));
  if (told === clause) return steps;
  return [{ signs: "", phrases: [], ...steps[0], text: clause }];
}

/** "跑到主人面前" ends beside whoever is there, and "跳到沙发上" on it. */
function goalIn({ phrases }: Step): { way: string; goal: string } | undefined {
  const at = phrases.findLastIndex(({ sign }) => sign === "地");
  const [way, { word, text = "" } = {}] = [phrases[at - 1], phrases[at]];
  const isThere = isAlive(word) || word?.draws.thing;
  if (!isThere || !/^[走跑冲扑迎追跳爬].*[到向]$/.test(way?.text ?? "") || phrases.length - at > 2)
    return undefined;
  const before = phrases.slice(0, at).map((phrase) => phrase.text);
  return {
    way: before.join("").slice(0, -1).replace(/跳$/, "跳起来"),
    goal: isAlive(word) ? `${word?.text}旁边` : text,
  };
}

/** What a text has told so far. */
interface Story {
  people: People;
  moments: string[];
  /** Who did the last thing, and to whom they came. */
  hero: string;
  met: string;
  /** Where and when it goes on, until somebody is there. */
  ground: string;
  /** The signs of all that the last moment shows. */
  seen: string;
}

function add(story: Story, told: string, isNext: boolean) {
  const last = isNext ? "" : (story.moments.pop() ?? "");
  story.moments.push(last + story.ground + told);
  story.ground = "";
  if (isNext) story.seen = "";
}

/** Whoever was told of before does something more. */
function goOn(story: Story, step: Step, isDone: boolean) {
  const { hero, met, ground, seen } = story;
  const { signs, text } = step;
  const isNext = /[动静带见感坐]/.test(seen) && (isDone || ground !== "" || /静地/.test(signs));
  const isTheirs = !isAlone(step) && (isNext || !isPeopled(seen));
  if (met && isTheirs && !/[旁在]/.test(signs)) add(story, `${hero}在${met}旁边${text}`, true);
  else add(story, isTheirs ? withHero(step, hero) : text, isNext);
  story.met = "";
}

/** "早餐店卖豆花" tells first where she does so. */
function withHero({ text, signs, phrases }: Step, hero: string): string {
  const [place] = phrases;
  const isAt = signs.startsWith("地动") && place?.text === place?.word?.text;
  return place && isAt ? place.text + hero + text.slice(place.text.length) : hero + text;
}

const isPeopled = (seen: string) => /[人兽物]/.test(seen);

/** Each of several pictures shows one of those who are beside each other. */
const beside = /在?(?:旁边|身边|一旁|身旁|脚边)/;

function tell(story: Story, step: Step) {
  const { signs, own, text } = step;
  const { people, hero, seen } = story;
  const isFated = fateIn(people.read(text)) !== undefined;
  const isDone = isFated || /[动带见坐把]|给[人兽]虚/.test(signs);
  if (!own) goOn(story, step, isDone);
  else if (!isSomeone(own)) add(story, text, isPeopled(seen) && isFated);
  else if (hero && isWith(step)) add(story, text.replace(beside, ""), true);
  else add(story, text, isPeopled(seen) && /[动静虚感带见坐天]|给[人兽]|^了/.test(signs));
  if (own && isSomeone(own)) {
    const isComing = hero !== own.name && /[走跑冲扑迎赶][过上][来去]/.test(text);
    story.met = isComing ? hero : "";
  }
  if (own && own.name !== "人" && (isSomeone(own) || !hero)) story.hero = own.name;
  const arrival = goalIn(step);
  if (arrival) {
    story.moments.push(story.moments.pop()!.replace(text, arrival.way));
    add(story, `${story.hero}在${arrival.goal}`, true);
  }
  story.seen += (story.hero && "人") + signs + (isDone ? "动" : "");
}

/** A text tells of as many moments as things are done one after the other in it, each with who does it. */
export function momentsIn(people: People, text: string, hero = ""): string[] {
  const story: Story = { people, moments: [], hero, met: "", ground: "", seen: "" };
  const first = people
    .read(text)
    .words.find(({ draws, part }) => draws.people && part === "subject");
  for (const step of text.split(clauses).flatMap((clause) => readClause(people, clause))) {
    if (isGround(step.signs)) {
      story.ground += step.text;
      continue;
    }
    // What nobody is told to do is done by whoever comes later, or by anybody.
    if (!step.own && step.signs.includes("动")) story.hero ||= first?.text ?? "女生";
    tell(story, step);
  }
  if (story.ground) add(story, "", false);
  return story.moments.filter(Boolean);
}

/** A place, an hour, or that it begins to rain. */
const isGround = (signs: string) =>
  /^[时地天饰数特在近的旁了虚句]*$/.test(signs) && (signs.includes("天") || !signs.includes("虚"));

/** Whoever tells the story does nothing in it, and in "电梯门打开" nobody does. */
const isAlone = ({ text, signs, phrases: [first] }: Step) =>
  /^我(?!们)/.test(text) ||
  /^地[虚静]了?[物天数饰]/.test(signs) ||
  (/^地虚/.test(signs) && first?.text === first?.word?.text);

/** "在旁边" and "在她脚边" are where somebody else is. */
const isWith = ({ signs, phrases }: Step) =>
  /旁|在近/.test(signs) || phrases.some((phrase) => phrase.sign === "地" && isAlive(phrase.word));
