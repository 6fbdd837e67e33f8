import { isChild } from "../figures/person";
import type { PoseName } from "../figures/poses";
import { holdOf } from "../things/holding";
import { isBig, type ThingName } from "../things/things";
import { fish, type Telling, type Word } from "../words/readWish";
import hidden from "../words/unseen.json";
import { meaningOf } from "../words/vocabulary";
import { isDriven } from "./doing";
import type { Plan } from "./plan";

/** What can only be thought or said: 19,000 words by what a dictionary tells of them. */
export const unseen = new Set(hidden.flatMap((line) => line.split(" ")));

export const isDrawn = ({ kind, draws }: Word) =>
  kind === "person" ? !draws.isView : Object.keys(draws).length > 0;
export const isSeen = (word: Word) =>
  isDrawn(word) && (word.draws.thing !== undefined || !/act|feeling|colour/.test(word.kind ?? ""));
export const isAlive = (word?: Word) => /person|animal/.test(word?.kind ?? "");

/** How people are anyway, or so little that nobody misses it beside what else they do. */
const faint =
  /^(?:walk|show|cover|aside|lowered|upward|think|glance|hip|crossed|rest|wave|clasp|raise|speak|chat|sing)$/;

/** The same act looks different alone or with others, at a table or on the way. */
const alike: Partial<Record<PoseName, RegExp>> = {
  bite: /bite|dine|meet/,
  comb: /comb|treat/,
  craft: /craft|handle/,
  give: /give|join|embrace|show|carry|dangle/,
  dine: /dine|spoon/,
  drive: /drive|ride|row/,
  feed: /feed|spoon/,
  lips: /lips|shave/,
  raise: /raise|run/,
  hug: /hug|carry|dangle|embrace|show|strum|drum|sleep|sing/,
  meditate: /meditate|sit/,
  join: /join|lead|skate|walk|run/,
  leap: /leap|ski|surf|skate|board|lift/,
  write: /write|doze|chalk/,
  paint: /paint|chalk|write/,
  type: /type|doze|nod|sleep/,
  spoon: /spoon|hug|sleep/,
  stretch: /stretch|meditate|lift|run/,
  sit: /sit|meditate|lounge|rock|meet|read|type|write|dine|play|row|drive|ride|strum/,
};

/** An act is seen by how someone is or by what they have. */
export function isDone(act: Word, plan: Plan, telling: Telling): boolean {
  const { words } = telling;
  const { draws, by, what, kind, at } = act;
  const { pose, thing } = draws;
  // How a product was made is told of it, and not seen: "自家熬的秋梨膏", "妈妈做的菜". What goes on at a place is.
  const made = by?.part === "of" ? what : by;
  const isGoingOn = made?.kind === "place" && meaningOf(act.text) && !isDrawn(act);
  if (made && !isAlive(made) && at < made.at && !isGoingOn) return true;
  // Crowds are only heard, and machines do what they are made for.
  if (by?.draws.isView || (/^(?:thing|food)$/.test(by?.kind ?? "") && by && isDrawn(by)))
    return true;
  // Whoever hung it up is gone.
  if (/^[贴挂]/.test(act.text) && thing && plan.things.has(thing)) return true;
  // Only children are light enough.
  if (/^[背驮扛骑坐趴]/.test(act.text) && (plan.poses.has("bear") || plan.poses.has("shoulder")))
    return plan.subject.kind === "person" && isChild(plan.subject.baby?.age ?? "boy");
  // A dog that goes by car would sit before it.
  const isRidden = what?.draws.thing && isBig(what.draws.thing) && !what.isBeside;
  if (/^坐[着上在]?$/.test(act.text) && by?.kind === "animal" && isRidden)
    return plan.subject.kind !== "animal" || plan.subject.on !== undefined;
  // However it ran there, it is beside them: "跑回主人身边".
  if (by?.kind === "animal" && /^[跑走冲奔].*[回到向]$/.test(act.text) && plan.people > 0)
    return true;
  // Who rides behind somebody holds on to them.
  if (
    /^[抱搂]/.test(act.text) &&
    what?.kind === "person" &&
    plan.people > 1 &&
    plan.poses.has("ride")
  )
    return true;
  // Nobody stands on shoulders or leans on them.
  const isCarried = ({ kind, text, at: place }: Word) =>
    kind === "body" && /[肩腿头]|背(?!后)/.test(text) && place > at && place - at < 8;
  if (/^[坐骑趴站举靠倚]/.test(act.text) && words.some(isCarried)) return false;
  // Butterflies and birds are beside somebody, and on no nose or finger.
  if (/^[停落]/.test(act.text) && by?.kind === "animal" && bodyBehind(act, telling)) return false;
  // Everybody sees to their own feet.
  if (pose === "soak" && words.some(({ kind, part }) => kind === "person" && part === "for"))
    return false;
  // What lies beside them isn't in their hands.
  const isTaken = /^[撑举拿提拎端捧握]/.test(act.text) && by?.kind === "person";
  if (isTaken && what?.draws.thing && plan.aside.has(what.draws.thing)) return false;
  // What grows in a landscape is in nobody's hands, and on no animal's back lies anything.
  if (/^[撑举拿捧顶]/.test(act.text) && what?.draws.land && !what.draws.thing) return false;
  if (/^[背驮顶]/.test(act.text) && by?.kind === "animal" && plan.subject.kind === "animal")
    return what?.draws.outfit !== undefined;
  // A house that stands there isn't being built.
  const isBuilding = /^(?:盖|建|造|建造|搭建|修建)[着起]?$/.test(act.text);
  if (isBuilding && what?.draws.thing && isBig(what.draws.thing)) return false;
  // Whoever hides isn't seen.
  const fromRain = words.some((word) => word.kind === "weather" && word.at === at + 1);
  if (/^[躲藏]在?$/.test(act.text) && by?.kind === "person") return fromRain;
  // Sofas are too heavy for one.
  if (/^[抬搬扛背]/.test(act.text) && what?.draws.thing && isBig(what.draws.thing)) return false;
  // They would only stand around and talk.
  if (pose === "speak" && plan.people > 2 && !plan.poses.has("write")) return false;
  // They sit or stand together over what it is about.
  if (act.text === "教" && plan.people === 2 && plan.things.size > 0) return true;
  // What has no place on a head or a hand would be carried.
  const worn = /^[戴穿]/.test(act.text) && by?.kind === "person" && what?.draws.thing;
  if (worn && plan.all.includes(worn) && !isOrnament(worn)) return false;
  // One of them would have to sit in the chair or on the swing that the other pushes.
  const isPushed = plan.things.has("toy 🦽") || plan.poses.has("rock");
  if (/^推/.test(act.text) && plan.people > 1 && isPushed) return false;
  // "妈妈推着婴儿车，宝宝在睡觉" isn't about a bed.
  const isCart = what?.draws.thing && holdOf(what.draws.thing).grip === "push";
  if (/^推/.test(act.text) && by?.kind === "person" && isCart) return plan.poses.has("push");
  // Windows and cupboards stay as they are.
  const [next] = words.filter((word) => word.at >= at + act.text.length);
  const isFixed =
    next?.kind === "place" || /[🗄🪟]|fridge|oven|washer/u.test(what?.draws.thing ?? "");
  if (/^(?:[打推拉敞]开|关[上好]?|开)$/.test(act.text) && by?.kind === "person" && isFixed)
    return false;
  if (isDriven(act.text, what)) return plan.poses.has("drive") || plan.poses.has("row");
  // They would lift the bin.
  if (/^[扔丢投]进/.test(act.text)) return false;
  // There are no hands without anyone.
  const isEmpty = plan.people + plan.animals.length === 0;
  if (/^(?:手捧|[捧托握]着?)$/.test(act.text) && !by && isEmpty) return false;
  if (draws.isPlain || unseen.has(act.text)) return true;
  // Hands on an empty table tell nothing.
  if (pose === "craft" && plan.subject.kind === "person" && plan.things.size === 0) return false;
  if (by?.kind === "animal" && (act.text.startsWith("爬") || /^(?:sit|squat)$/.test(pose ?? "")))
    return true;
  if (by?.kind === "animal" && pose === "embrace") return plan.animals.length > 1;
  const { subject } = plan;
  const isHeld = subject.kind === "person" || (subject.kind === "animal" && subject.holds);
  if (by?.kind === "animal" && /^[抱拿举叼捧提]/.test(act.text) && what?.draws.thing && !isHeld)
    return false;
  // Whatever an animal does with it, it is there.
  if (by?.kind === "animal" && what?.draws.thing && plan.things.has(what.draws.thing)) return true;
  if (draws.isAfloat) return by?.kind !== "person" || kind === "act";
  // They embrace, so they have come there.
  if (draws.play === "stride" && plan.poses.has("embrace")) return true;
  // Only a bed, a floor or a meadow has room for people who lie.
  if (draws.lies && /^趴/.test(act.text) && by?.kind === "person" && !words.some(isGround))
    return false;
  if (draws.lies) return [...plan.poses].some((own) => /sleep|lie|doze|nod|write/.test(own ?? ""));
  // Only what has a strap is carried so.
  if (/^[背扛驮](?![影对书诵单])/.test(act.text))
    return /sword|[🎒👜🧺📦🎸🎻🏹]/u.test(what?.draws.thing ?? "");
  // Only two have room in a car.
  if (plan.poses.has("drive") && plan.people > 2) return false;
  // Nobody rides what isn't there.
  if (pose === "ride" || pose === "drive")
    return [...plan.poses].some((own) => own && alike.drive?.test(own)) && !isMissing(what, plan);
  // "送孙子上学" tells of the way there.
  if ((pose && faint.test(pose)) || (pose === "give" && what?.kind === "person")) return true;
  // Whoever works has their coffee beside them.
  const had = what?.draws.thing ?? thing;
  const isEating = plan.subject.kind === "animal" && plan.poses.has("bite");
  // Gulls in the sky are fed by nobody.
  if (
    pose === "feed" &&
    what &&
    !isDrawn({ ...what, draws: { ...what.draws, weather: undefined } })
  )
    return false;
  // Fish would lie on the ground.
  if (pose === "feed" && fish.test(what?.draws.thing ?? thing ?? "")) return false;
  // There would be nothing in its mouth.
  if (pose === "bite" && by?.kind === "animal" && what && !what.draws.thing) return false;
  if (pose === "bite" && (isEating || (had && plan.things.has(had)))) return true;
  if (pose && plan.subject.kind === "person")
    return [...plan.poses].some((own) => own === pose || (own && alike[pose]?.test(own)));
  const isBought = /^[买购]/.test(act.text) && plan.things.has("toy 🛒");
  if (thing) return isBought || plan.things.has(thing) || plan.poses.size > 1;
  if (isDrawn(act)) return true;
  // Whoever has it in their hands may do with it what no dictionary of ours knows.
  const isTool =
    what?.draws.thing &&
    what.kind !== "food" &&
    plan.things.has(what.draws.thing) &&
    !isBig(what.draws.thing);
  if (isAlive(by)) return Boolean(isTool) && !meaningOf(act.text);
  return what ? isDrawn(what) && !what.draws.isPlain : !meaningOf(act.text) && words.some(isSeen);
}

/** On what part of someone it is done: "停在她的手指上". */
export const bodyBehind = (act: Word, { text, words }: Telling) =>
  words.find(
    ({ kind, part, at }) =>
      kind === "body" &&
      part === "where" &&
      at > act.at &&
      !/[，。；！？\n]/.test(text.slice(act.at, at)),
  );

const isOrnament = (thing: ThingName) =>
  holdOf(thing).grip === "neck" || /^(?:earrings|bangle)$|[⌚💍📿]/u.test(thing);

const isGround = ({ text }: Word) => /[床地滩坪垫]/.test(text);

const isMissing = (what: Word | undefined, { things }: Plan) =>
  what !== undefined &&
  what.kind !== "person" &&
  !(what.draws.thing && things.has(what.draws.thing));
