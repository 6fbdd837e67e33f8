import { isChild } from "../../figures/person";
import type { PoseName } from "../../figures/poses";
import { holdOf } from "../../things/holding";
import { fish } from "../../things/sorts";
import { isBig, isSmall, type ThingName } from "../../things/things";
import { unseen } from "../../words/cut/dictionary";
import type { Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { meaningOf } from "../../words/vocabulary";
import { isDriven } from "../doing/carrying";
import type { Figure } from "../subject";
import { bodyBehind } from "./nameOf";
import { hadIn, isCarried, type Plan } from "./plan";

export const isDrawn = ({ kind, draws }: Word) =>
  kind === "person" ? !draws.isView : Object.keys(draws).length > 0;
export const isSeen = (word: Word) =>
  isDrawn(word) && (word.draws.thing !== undefined || !/act|feeling|colour/.test(word.kind ?? ""));

/** How people are anyway, or so little that nobody misses it beside what else they do. */
const faint =
  /^(?:walk|show|cover|aside|lowered|upward|think|glance|hip|crossed|rest|wave|clasp|raise|speak|chat|sing)$/;

/** How else an act may look: alone or with others, at a table or on the way. */
// biome-ignore format: a short table
const alike: Partial<Record<PoseName, RegExp>> = {
  bite: /dine|meet|spoon/, dine: /spoon/, feed: /spoon/, spoon: /hug|sleep/, pour: /serve/,
  comb: /groom/, treat: /groom/, cover: /pat/, lips: /shave/, craft: /handle/, shoot: /aim/,
  give: /join|embrace|show|carry|dangle/, embrace: /hug|link/, carry: /haul/, raise: /run/,
  hug: /carry|dangle|embrace|show|strum|drum|sleep|sing/, join: /lead|skate|walk|run|shove/,
  write: /doze|chalk|guide/, doze: /write/, pat: /feel/, paint: /chalk|write/, type: /doze|nod|sleep/,
  stretch: /meditate|lift|run/, leap: /ski|surf|skate|board|lift/, meditate: /sit/,
  sit: /meditate|lounge|rock|meet|read|type|write|dine|play|row|drive|ride|strum/,
};

/** An act with who does it and what it is done to, and the picture that is to show it. */
interface Deed {
  act: Word;
  by?: Word;
  what?: Word;
  /** What they do it with. */
  had?: ThingName;
  isPerson: boolean;
  isAnimal: boolean;
  plan: Plan;
  telling: Telling;
}

const hasBar = ({ near, beside = [] }: Figure) =>
  near === "toy 🚲" && beside[1] !== undefined && isChild(beside[1].age);
const isHeavy = ({ had }: Deed) => had !== undefined && isBig(had);
/** Whether they have a seat, or ride or drive. */
const hasSeat = ({ had, plan }: Deed) =>
  plan.subject.kind === "animal"
    ? plan.subject.on !== undefined
    : /sofa|piano|[🪑🛏🦽🪨]/u.test(had ?? "") || isCarried(plan);
const isFromRain = ({ act, telling: { words } }: Deed) =>
  words.some(({ kind, at }) => kind === "weather" && at === act.at + 1);
const isBehindTable = ({ act, plan, telling: { words } }: Deed) =>
  plan.poses.has("hide") &&
  words.every(
    ({ part, text, at }) =>
      part !== "where" || at < act.at || /[桌柜床椅箱台凳]|沙发|^[后下里旁底]/.test(text),
  );
const isBearing = ({ kind, text, at }: Word, act: Word, told: string) =>
  kind === "body" &&
  /[肩腿头]|背(?!后)/.test(text) &&
  /^[^，。；]{1,7}$/.test(told.slice(act.at, at));
const isFixed = ({ act, had, telling: { words } }: Deed) =>
  // Whoever opens a shop has one.
  words.find(({ at, text }) => at >= act.at + act.text.length && !/[店馆铺厂司家]$/.test(text))
    ?.kind === "place" || /[🗄🪟]|fridge|oven|washer/u.test(had ?? "");

/** Whether somebody else has it: of two each does something else. */
function isWithOthers({ by, had, plan: { subject } }: Deed): boolean {
  if (subject.kind !== "person" || !subject.acts || !by || !had) return false;
  const have = [subject, ...subject.acts].map((doing) => hadIn(doing).includes(had));
  const owner = subject.called?.findIndex((names) => names.includes(by)) ?? -1;
  return owner >= 0 && !have[owner] && have.includes(true);
}

/** What a picture can't show though all is there, by how an act is called. */
const undone: readonly [act: RegExp, isMissed: (deed: Deed) => unknown][] = [
  // Whoever goes by car or by cable would sit before it.
  [/^[坐乘搭][着上在]?$/, (deed) => isHeavy(deed) && !hasSeat(deed)],
  // Behind whoever rides or drives there is room for one, and on the bar of a bicycle for a child.
  [
    /^[坐带载送驮搭接]/,
    ({ plan: { subject, people } }) =>
      subject.kind === "person" && subject.takes && people > (hasBar(subject) ? 3 : 2),
  ],
  // The seat behind a rider is free only while somebody rides.
  [
    /^[坐骑]/,
    ({ plan: { subject }, telling }) =>
      telling.words.some(({ text }) => text === "后座") &&
      subject.kind === "person" &&
      !subject.takes,
  ],
  // Nobody stands on shoulders or leans on them.
  [
    /^[坐骑趴站举靠倚]/,
    ({ act, telling }) => telling.words.some((word) => isBearing(word, act, telling.text)),
  ],
  // Butterflies and birds are beside somebody, and on no nose or finger.
  [/^[停落]/, ({ act, isAnimal, telling }) => isAnimal && bodyBehind(act, telling)],
  [/^手?[撑打举拿提拎端捧抱]/, isWithOthers],
  // What lies beside them isn't in their hands, and what grows in a landscape is in nobody's.
  [/^[撑举拿提拎端捧握]/, ({ had, plan }) => had && plan.aside.has(had)],
  [/^[撑举拿捧顶]/, ({ had, what }) => what?.draws.land && !had],
  // Animals have one thing on their heads or backs, but no satchel, and turn their backs to nobody.
  [
    /^[背驮顶]/,
    ({ what, had, plan: { subject } }) =>
      subject.kind === "animal" &&
      (subject.holds !== "back" || (had && holdOf(had).grip === "back")) &&
      !what?.draws.outfit,
  ],
  // A house that stands there isn't being built, and sofas are too heavy for one.
  [
    /^(?:盖|建|造|建造|搭建|修建)[着起]?$|^[抬搬扛背]/,
    (deed) => isHeavy(deed) && !deed.plan.poses.has("haul"),
  ],
  // Whoever hides does so behind a table, if not from the rain.
  [/^[躲藏]/, (deed) => deed.isPerson && !isFromRain(deed) && !isBehindTable(deed)],
  // Animals are on furniture, and never below it.
  [
    /^[躲藏钻]/,
    ({ act, isAnimal, telling: { text } }) =>
      isAnimal &&
      /^.{0,2}(?:沙发|[桌床椅柜]子?)[下底后]/.test(text.slice(act.at + act.text.length)),
  ],
  // What has no place on a head or a hand would be carried.
  [/^[戴穿]/, ({ had, plan }) => had && plan.all.includes(had) && !isOrnament(had)],
  // One of them has to sit in the chair or on the swing that the other pushes.
  [
    /^推/,
    ({ plan: { people, things, poses } }) =>
      people > 1 && (things.has("toy 🦽") || poses.has("rock")) && !poses.has("shove"),
  ],
  // Windows and cupboards stay as they are.
  [/^(?:[打推拉敞]开|关[上好]?|开)$/, (deed) => deed.isPerson && isFixed(deed)],
  // They would lift the bin.
  [/^[扔丢投]进/, () => true],
  // There are no hands without anyone.
  [/^(?:手捧|[捧托握]着?)$/, ({ plan }) => plan.people + plan.animals.length === 0],
];

/** What is only told of what one sees, or heard, or happened before. */
function isTold({ act, by, what, isAnimal }: Deed): boolean {
  // How a product was made: "自家熬的秋梨膏", "妈妈做的菜". What goes on at a place is seen.
  const made = by?.part === "of" ? what : by;
  const isGoingOn = made?.kind === "place" && meaningOf(act.text);
  return (
    (made !== undefined && !isAlive(made) && act.at < made.at && !isGoingOn) ||
    // Crowds are only heard, and machines do what they are made for.
    by?.draws.isView === true ||
    /^(?:thing|food)$/.test(by?.kind ?? "") ||
    // However it ran there, it is beside them: "跑回主人身边".
    (isAnimal && /^[跑走冲奔].*[回到向]$/.test(act.text))
  );
}

/** An act is seen by how someone is or by what they have. */
export function isDone(act: Word, plan: Plan, telling: Telling): boolean {
  const { by, what, text, draws } = act;
  const had = what?.draws.thing;
  const isAnimal = by?.kind === "animal";
  const deed = { act, by, what, had, isAnimal, isPerson: by?.kind === "person", plan, telling };
  // Food hangs nowhere but in trees.
  if (/^[挂吊]/.test(text) && (what ?? by)?.kind === "food" && !/[树枝园林藤架]/.test(telling.text))
    return false;
  if (isTold(deed)) return true;
  // Only children are light enough.
  if (/^[背驮扛骑坐趴]/.test(text) && (plan.poses.has("bear") || plan.poses.has("shoulder")))
    return plan.subject.kind === "person" && isChild(plan.subject.baby?.age ?? "boy");
  if (undone.some(([name, isMissed]) => name.test(text) && isMissed(deed))) return false;
  if (isDriven(text, what)) return plan.poses.has("drive") || plan.poses.has("row");
  if (draws.isPlain || unseen.has(text)) return true;
  return (isAnimal ? isDoneByAnimal(deed) : undefined) ?? isPosed(deed) ?? isHandled(deed);
}

/** Whatever an animal does with a thing, it is there. */
function isDoneByAnimal({ act, by, had, plan, telling }: Deed): boolean | undefined {
  const { text, draws } = act;
  const { subject, animals, things } = plan;
  // It would sit below the tree or the wall.
  if (/^爬[^，。；！？\n]*?[树墙]/.test(telling.text.slice(act.at))) return false;
  if (text.startsWith("爬") || /^(?:sit|squat)$/.test(draws.pose ?? "")) return true;
  // So insects are anyway.
  if (draws.lies && by?.draws.thing && isSmall(by.draws.thing)) return true;
  if (draws.pose === "embrace") return animals.length > 1;
  const isHeld = subject.kind === "person" || (subject.kind === "animal" && subject.holds);
  if (had && !isHeld && /^[抱拿举叼捧提]/.test(text)) return false;
  return had && things.has(had) ? true : undefined;
}

/** Whether someone is as they are told to be; unknown where that is no matter of how they hold themselves. */
function isPosed({ act, what, had, isPerson, plan, telling }: Deed) {
  const { text, draws } = act;
  const { pose } = draws;
  const used = had ?? draws.thing;
  const poses = [...plan.poses].flatMap((own) => own ?? []);
  // They would only stand around and talk, and everybody sees to their own feet.
  const isTaught = plan.poses.has("write") || plan.poses.has("shove");
  if (pose === "speak" && plan.people > 2 && !isTaught) return false;
  if (pose === "soak" && telling.words.some(({ part }) => part === "for"))
    return plan.poses.has("footbath");
  // Hands on an empty table tell nothing.
  if (pose === "craft" && plan.subject.kind === "person" && plan.things.size === 0) return false;
  if (draws.isAfloat)
    return plan.subject.kind === "animal" ? plan.subject.swims === true : !isPerson;
  // Only a bed, a floor or a meadow has room for people who lie.
  const isGround = telling.words.some((word) => /[床地滩坪垫]/.test(word.text));
  if (draws.lies && /^趴/.test(text) && isPerson && !isGround) return false;
  if (draws.lies) return poses.some((own) => /sleep|lie|doze|nod|write/.test(own));
  // Only what has a strap is carried so.
  if (/^[背扛驮](?![影对书诵单])/.test(text))
    return /sword|pannier|[🎒👜🧺📦🎸🎻🏹]/u.test(had ?? "");
  // Only two have room in a car.
  if (plan.poses.has("drive") && plan.people > 2) return false;
  if (pose === "ride" || pose === "drive") return isCarried(plan);
  if (!pose) return undefined;
  // "送孙子上学" tells of the way there.
  if (faint.test(pose) || (pose === "give" && what?.kind === "person")) return true;
  // Fish would lie on the ground.
  if (pose === "feed" && fish.test(used ?? "")) return false;
  // Whoever works has their coffee beside them.
  if (pose === "bite" && (used ? plan.things.has(used) : plan.poses.has("carry"))) return true;
  return plan.subject.kind === "person"
    ? poses.some((own) => own === pose || alike[pose]?.test(own))
    : undefined;
}

/** Whether they have what an act needs, or what it is done to. */
function isHandled({ act, by, what, had, plan, telling }: Deed): boolean {
  const { thing } = act.draws;
  if (thing) return plan.things.has(thing) || plan.poses.size > 1;
  if (isDrawn(act)) return true;
  // Whoever has it in their hands may do with it what no dictionary of ours knows.
  const isKnown = meaningOf(act.text) !== undefined;
  if (isAlive(by))
    return (
      !isKnown && had !== undefined && what?.kind !== "food" && plan.things.has(had) && !isBig(had)
    );
  return what ? isDrawn(what) && !what.draws.isPlain : !isKnown && telling.words.some(isSeen);
}

const isOrnament = (thing: ThingName) =>
  holdOf(thing).grip === "neck" || /^(?:earrings|bangle)$|[⌚💍📿]/u.test(thing);
