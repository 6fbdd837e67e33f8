import { trickIn } from "../../animals/tricks";
import type { PoseName } from "../../figures/poses";
import { holdOf } from "../../things/holding";
import { fish } from "../../things/sorts";
import { isBig, isVehicle, type ThingName } from "../../things/things";
import { unseen } from "../../words/cut/dictionary";
import type { Meaning } from "../../words/meanings";
import type { Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { meaningOf } from "../../words/vocabulary";
import type { Doing } from "../doing";
import { isDriven } from "../doing/carrying";
import { isApart } from "./bears";
import { bodyBehind } from "./nameOf";
import { doingsOf, heldIn, isCarried, isTooLarge, type Plan, posesIn } from "./plan";

export const isDrawn = ({ kind, draws }: Word) =>
  kind === "person" ? !draws.isView : Object.keys(draws).length > 0;
export const isSeen = (word: Word) =>
  isDrawn(word) && (word.draws.thing !== undefined || !/act|feeling|colour/.test(word.kind ?? ""));

/** To do this is to have something in one's hands or on one's back. */
const holding = /^(?:show|carry|hug|give|raise|bite)$/;

/** How else people do it: with what they have for it, at a table, on the way, or for somebody else. */
// biome-ignore format: a short table
const ways: Partial<Record<PoseName, RegExp>> = {
  speak: /chat|carry|chalk|show|guide|point|paint|write|shove|craft|cook|dance|meet/, chat: /speak|meet|show/,
  sit: /lounge|meditate|dine|meet|read|type|write|play|strum|ride|drive|row/, lie: /sleep|lounge|doze/,
  sing: /strum|play|drum|fiddle|blow/, bite: /dine|meet|spoon/, dine: /spoon/, give: /join|lead|ride/, feed: /spoon/,
  write: /chalk|guide/, paint: /chalk/, comb: /groom/, treat: /groom/, lips: /shave/, pour: /serve/,
  craft: /handle|mend|repair/, shoot: /aim/, cover: /pat/, pat: /feel/, join: /lead|shove/, lowered: /read|write|type/, soak: /footbath/, walk: /push|lead|shove/,
  rock: /shove/, raise: /hoist/, show: /bear|shoulder|hoist/,
};

/** What somebody is told to do, and what the people of a picture do instead. */
interface Asked {
  act: Word;
  plan: Plan;
  telling: Telling;
  /** What is had or used for it. */
  had?: ThingName | undefined;
  isHeld: boolean;
  /** "打开窗户" is known to be more than the window. */
  whole?: Meaning | undefined;
  doings: readonly Partial<Doing>[];
  poses: readonly string[];
}
type Rule = readonly [
  name: string,
  isMeant: (asked: Asked) => boolean,
  isSeen: boolean | ((asked: Asked) => boolean),
];

const isOneOf = (names: RegExp, { poses }: Plan) => names.test([...poses].join());
const isRiding = ({ act: { draws } }: Asked) => draws.pose === "ride" || draws.pose === "drive";

/** The first that is meant decides whether an act is seen. */
const rules: readonly Rule[] = [
  [
    "food hangs in trees only",
    ({ act: { text, what, by }, telling }) =>
      /^[挂吊]/.test(text) && (what ?? by)?.kind === "food" && !/[树枝园林藤架]/.test(telling.text),
    false,
  ],
  [
    "a load that stands beside its cart",
    ({ act: { by, what, text }, plan }) =>
      Boolean(by && what && /满|^[装载堆]/.test(text) && isApart(what, by, plan)),
    false,
  ],
  [
    "hands of a clock stand where they like",
    ({ act: { by, draws } }) => draws.pose === "point" && by?.kind === "thing",
    false,
  ],
  ["only told of what one sees", ({ act }) => isTold(act), true],
  [
    "nobody but a child is on anybody",
    ({ act, telling }) =>
      act.text.endsWith("在") && Boolean(bodyBehind(act, telling)) && isAlive(act.by),
    ({ plan }) => isOneOf(/bear|shoulder|hug/, plan),
  ],
  [
    "driven",
    ({ act: { text, what } }) => Boolean(isDriven(text, what)),
    ({ plan }) => isCarried(plan),
  ],
  [
    "more than the thing itself",
    ({ act, whole }) => whole !== undefined && !isDrawn({ ...act, ...whole }),
    false,
  ],
  [
    "nothing to see",
    ({ act: { text, draws } }) => Boolean(draws.isPlain) || (unseen.has(text) && !meaningOf(text)),
    true,
  ],
  [
    "says nothing without its thing",
    ({ act }) => !isDrawn(act),
    ({ isHeld, whole }) => isHeld && whole !== undefined,
  ],
  [
    "animals",
    ({ act: { by }, plan }) => plan.subject.kind !== "person" || isPet(by, plan),
    ({ act, plan }) => isDoneByAnimal(act, plan),
  ],
  [
    "asleep",
    ({ act: { draws } }) => Boolean(draws.sleeps || draws.lies),
    ({ plan }) => isOneOf(/sleep|lie|doze|nod/, plan),
  ],
  [
    "only what has a strap is on a back",
    ({ act: { text }, had, poses }) =>
      had !== undefined &&
      /^[背驮]/.test(text) &&
      holdOf(had).grip !== "back" &&
      !poses.includes("sling"),
    false,
  ],
  [
    "hands on an empty table",
    ({ act: { draws }, doings }) =>
      draws.pose === "craft" &&
      doings.every((one) => heldIn(one).length === 0 && !one.laid?.length),
    false,
  ],
  [
    "fish would lie on the ground",
    ({ act: { draws }, had }) => draws.pose === "feed" && fish.test(had ?? ""),
    false,
  ],
  [
    "done in another way",
    ({ act: { draws }, poses }) =>
      draws.pose !== undefined && poses.some((own) => ways[draws.pose!]?.test(own)),
    true,
  ],
  [
    "nobody rides indoors",
    ({ act: { draws }, had, plan }) =>
      draws.pose === "ride" && isVehicle(had) && plan.marks.has("room"),
    false,
  ],
  [
    "riding",
    isRiding,
    ({ plan }) => (isCarried(plan) ? plan.people < 4 : plan.poses.has("shoulder")),
  ],
  [
    "nobody flies, or sits before what should carry them",
    ({ act: { draws }, had, plan }) =>
      Boolean(draws.isAfloat) || (draws.pose === "sit" && isTooLarge(had, plan)),
    false,
  ],
  [
    "its thing is missing",
    ({ act: { draws }, plan, isHeld }) =>
      draws.thing !== undefined && !plan.marks.has(draws.thing) && !isHeld,
    false,
  ],
  [
    "whoever talks or cheers is there",
    ({ act: { draws } }) => !draws.pose,
    ({ act: { draws } }) =>
      draws.thing !== undefined || (draws.play !== undefined && draws.play !== "stride"),
  ],
  [
    "people hide behind tables only",
    ({ act, telling }) => act.draws.pose === "hide" && !isBehindTable(act, telling),
    false,
  ],
  [
    "done as told",
    ({ act: { draws } }) => !holding.test(draws.pose!),
    ({ act: { draws }, poses }) => poses.includes(draws.pose!),
  ],
  // "举着风车"
  ["a place in one's hands", isPlaceHeld, false],
  [
    "holds it",
    ({ act: { what } }) => what?.kind !== undefined && !isAlive(what) && !what.draws.isPlain,
    ({ isHeld }) => isHeld,
  ],
  ["holds somebody", () => true, ({ poses }) => poses.some((own) => holding.test(own))],
];

/** The rule that decides whether a picture shows somebody who does what a word tells. */
export function ruleFor(act: Word, plan: Plan, telling: Telling) {
  const { by, what, text } = act;
  const doings = doingsOf(by, plan);
  const had = what?.draws.thing;
  const asked: Asked = {
    act,
    plan,
    telling,
    had,
    isHeld: had !== undefined && doings.some((doing) => heldIn(doing).includes(had)),
    whole: what && meaningOf(text + what.text),
    doings,
    poses: doings.flatMap(posesIn),
  };
  const [name, , answer] = rules.find(([, isMeant]) => isMeant(asked))!;
  return { name, isDone: typeof answer === "function" ? answer(asked) : answer };
}

/** Whether a picture shows somebody who does what a word tells. */
export const isDone = (...asked: Parameters<typeof ruleFor>) => ruleFor(...asked).isDone;

/** Whether it is a place that somebody is told to hold. */
function isPlaceHeld({ act, telling: { words } }: Asked): boolean {
  const next = words[words.indexOf(act) + 1];
  return !act.what && next?.kind === "place" && next.part === "object";
}

/** People hide behind a table, and nowhere else. */
const isBehindTable = (act: Word, { words }: Telling) =>
  words.every(({ part, text, at }) => part !== "where" || at < act.at || /[桌柜台]/.test(text));

/** What is only told of what one sees: how it was made, or what machines do. */
function isTold({ at, by, what }: Word): boolean {
  // "自家熬的秋梨膏", "妈妈做的菜"
  const made = by?.part === "of" ? what : by;
  return (
    (made !== undefined && made.kind !== "place" && !isAlive(made) && at < made.at) ||
    /^(?:thing|food|plant|hour|weather)$/.test(by?.kind ?? "")
  );
}

/** Whether it is an animal beside people, and none that does what they do. */
const isPet = (by: Word | undefined, { subject }: Plan) =>
  by?.kind === "animal" &&
  subject.kind === "person" &&
  ![subject.person, ...(subject.beside ?? [])].some(
    ({ species }) => species && species === by.draws.animal,
  );

/** Whoever waits or dozes sits or lies there. */
const moves = /^(?:run|walk|leap|sit|squat|lie|rest|aside|doze)$/;

/** Animals sit, lie and run, and have one thing in their mouth, between their paws or on their back. */
function isDoneByAnimal({ text, what, draws }: Word, plan: Plan): boolean {
  const { subject, animals, marks, poses } = plan;
  const { pose = "rest", thing = what?.draws.thing } = draws;
  if (subject.kind === "animal") {
    const trick = trickIn(text + (what?.text ?? ""));
    if (trick) return subject.does?.includes(trick) ?? false;
    if (draws.isAfloat) return subject.swims === true;
    if (draws.sleeps) return subject.sleeps === true;
    if (pose === "embrace") return animals.length > 1;
    // They hide nowhere, and what they do to others isn't seen.
    if (pose === "hide" || (!draws.pose && what && !thing)) return false;
    // They have no satchel, and nothing large in their mouth.
    const isLight = thing && !isBig(thing) && holdOf(thing).grip !== "back";
    return thing ? marks.has(thing) && (isLight || !subject.holds) : moves.test(pose);
  }
  if (draws.isAfloat) return marks.has("birds") || isAfloat(plan);
  // Beside people they only rest.
  if (subject.kind === "person")
    return draws.sleeps ? poses.has("sleep") : /^(?:sit|squat|lie|aside)$/.test(pose);
  // "露营帐篷" names the tent that is there.
  const isThere = draws.land?.some((name) => marks.has(name)) ?? false;
  return (!draws.thing || isThere) && moves.test(pose);
}

const isAfloat = ({ subject }: Plan) =>
  subject.kind === "thing"
    ? subject.isAfloat || subject.swims || false
    : subject.kind === "person" && subject.flying !== undefined;
