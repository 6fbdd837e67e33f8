import { trickIn } from "../../animals/tricks";
import type { PoseName } from "../../figures/poses";
import { holdOf } from "../../things/holding";
import { fish } from "../../things/sorts";
import { isBig, isVehicle } from "../../things/things";
import { unseen } from "../../words/cut/dictionary";
import type { Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { meaningOf } from "../../words/vocabulary";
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

/** Whether a picture shows somebody who does what a word tells. */
export function isDone(act: Word, plan: Plan, telling: Telling): boolean {
  const { by, what, text, draws } = act;
  const { pose, thing, play } = draws;
  // Food hangs nowhere but in trees.
  if (/^[挂吊]/.test(text) && (what ?? by)?.kind === "food" && !/[树枝园林藤架]/.test(telling.text))
    return false;
  // "装满橙子的三轮车"
  if (by && what && /满|^[装载堆]/.test(text) && isApart(what, by, plan)) return false;
  // The hands of a clock stand where they like: "钟指着三点".
  if (pose === "point" && by?.kind === "thing") return false;
  if (isTold(act)) return true;
  // Nobody is on a nose, a finger or a shoulder but a child.
  const isOnBody = text.endsWith("在") && bodyBehind(act, telling);
  if (isOnBody && isAlive(by)) return /bear|shoulder|hug/.test([...plan.poses].join());
  if (isDriven(text, what)) return isCarried(plan);
  // "打开窗户" is known to be more than the window.
  const whole = what && meaningOf(text + what.text);
  if (whole && !isDrawn({ ...act, ...whole })) return false;
  if (draws.isPlain || (unseen.has(text) && !meaningOf(text))) return true;
  const doings = doingsOf(by, plan);
  const had = what?.draws.thing;
  const isHeld = had !== undefined && doings.some((doing) => heldIn(doing).includes(had));
  // "打" says nothing without its umbrella.
  if (!isDrawn(act)) return isHeld && whole !== undefined;
  if (plan.subject.kind !== "person" || isPet(by, plan)) return isDoneByAnimal(act, plan);
  if (draws.sleeps || draws.lies) return /sleep|lie|doze|nod/.test([...plan.poses].join());
  const poses = doings.flatMap(posesIn);
  // Only what has a strap is carried so, and fish would lie on the ground.
  if (had && /^[背驮]/.test(text) && holdOf(had).grip !== "back" && !poses.includes("sling"))
    return false;
  // Hands on an empty table tell nothing.
  const isEmpty = doings.every((one) => heldIn(one).length === 0 && !one.laid?.length);
  if (pose === "craft" && isEmpty) return false;
  if (pose === "feed" && fish.test(had ?? "")) return false;
  if (pose && poses.some((own) => ways[pose]?.test(own))) return true;
  // Nobody rides a scooter through a shop.
  if (pose === "ride" && isVehicle(had) && plan.marks.has("room")) return false;
  if (pose === "ride" || pose === "drive")
    return isCarried(plan) ? plan.people < 4 : plan.poses.has("shoulder");
  // Nobody flies, and whoever goes by cable car would sit before it.
  if (draws.isAfloat || (pose === "sit" && isTooLarge(had, plan))) return false;
  if (thing && !plan.marks.has(thing) && !isHeld) return false;
  // Who talks or cheers is there.
  if (!pose) return thing !== undefined || (play !== undefined && play !== "stride");
  if (pose === "hide" && !isBehindTable(act, telling)) return false;
  if (!holding.test(pose)) return poses.includes(pose);
  // "举着风车" isn't shown by a windmill in the fields.
  const next = telling.words[telling.words.indexOf(act) + 1];
  if (!what && next?.kind === "place" && next.part === "object") return false;
  const isThing = what?.kind !== undefined && !isAlive(what) && !what.draws.isPlain;
  return isThing ? isHeld : poses.some((own) => holding.test(own));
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
