import { trickIn } from "../../animals/tricks";
import { isMoving } from "../../figures/motions";
import type { Brief } from "../../picture/brief";
import type { Missing } from "../../picture/canDraw";
import type { Deed, Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { handiworkIn } from "../handiwork/handiwork";
import type { Scene } from "./onePicture";

/** A verb with what comes of it, after which a thing isn't what or where it was: "踢进", "修好", "钓上来". */
const changing =
  /^(?![看听闻想见遇端拿捧举抱提拎背牵接坐站穿戴])\p{Script=Han}(?:进|开|掉|好|到|倒|破|碎|断|灭|燃|亮|完|翻|走|光|中|成|[上下]来?(?!着))/u;

/** Doors and lamps stay as they are. */
const switching = /^(?:[开关推拉点]|[打推拉]开|关上)[门灯]/;

/** What happens to a thing by itself: "摔碎了", "掉下来". */
const breaking = /^(?:掉|倒[下塌]|塌|裂|\p{Script=Han}[碎破断倒塌裂])/u;

/** What somebody puts on others would be on themselves. */
const dressing = /^[穿戴披围系盖]/;

/** What animals would need hands for, or something to have between their teeth. */
const handed = /^(?:raise|cover|bite|dab|carry|show|hug)$/;

/** What an animal is told to do and wouldn't be seen doing. */
function isUnmoved({ who, act, what }: Deed, { subject }: Brief): boolean {
  if (who?.kind !== "animal" || subject.kind !== "animal") return false;
  const { pose = "", thing = what?.draws.thing ?? what?.draws.animal } = act.draws;
  return !thing && !trickIn(act.text) && handed.test(pose);
}

/** What would have to become something else on a picture, where one doesn't see how. */
export function changeIn(telling: Telling, brief: Brief): Missing | undefined {
  const { text, deeds } = telling;
  const isChange = (deed: Deed) => {
    const { who, act, what, whom } = deed;
    if ((whom && !act.draws.pose && dressing.test(act.text)) || isUnmoved(deed, brief)) return true;
    const told = text.slice(act.at);
    if (what) return changing.test(told);
    return (isAlive(who) ? switching : breaking).test(told);
  };
  const deed = handiworkIn(telling, brief) ? undefined : deeds.find(isChange);
  if (!deed) return undefined;
  const { act, what } = deed;
  const [name = act.text] = changing.exec(text.slice(act.at)) ?? [];
  const whole = act.text.length > name.length ? act.text : name;
  return { name: whole + (what && what.at > act.at ? what.text : ""), at: act.at, kind: "act" };
}

/** Waves, snow and fireworks move by themselves, as does whoever is on the way. */
const isLively = ({ setting, weather, falls, land = [] }: Brief) =>
  setting === "sea" || Boolean(weather ?? falls) || /fireworks|waterfall/.test(land.join());

/** Nobody needs a film of somebody who only sits there. */
export function stillIn(telling: Telling, brief: Brief): Missing | undefined {
  const { subject } = brief;
  const isTold = telling.deeds.some(({ who }) => isAlive(who));
  const plays = telling.words.some(({ draws }) => draws.play ?? draws.dance ?? draws.isAfloat);
  if (!isTold || plays || isLively(brief)) return undefined;
  const isStill =
    subject.kind === "person"
      ? ![subject, ...(subject.acts ?? [])].some(({ pose }) => pose && isMoving(pose)) &&
        !subject.near &&
        !handiworkIn(telling, brief)
      : subject.kind === "animal" && !(subject.runs || subject.does || subject.swims);
  const { act, what } = telling.deeds.findLast(({ who }) => isAlive(who))!;
  const name = act.text.replace(/[在着]$/, "") + (what && what.at > act.at ? what.text : "");
  return isStill ? { name, at: act.at, kind: "act" } : undefined;
}

/** A clause with the same deed while it is still done, for the one that tells of a change: "男孩在踢球". */
export function stillDone({ telling: { text, deeds, words }, lacks }: Scene) {
  const { who, act, what } = deeds.find((deed) => deed.act.at === lacks?.at) ?? {};
  const at = act?.at ?? 0;
  if (!isAlive(who) || !who || !act || !what || isAlive(what)) return undefined;
  // "把树上的橙子剪下来" tells where they were.
  const isPlace = (word: Word) =>
    word.part === "where" && word.at < at && !/[把将]/.test(text.slice(who.at, word.at));
  const place = words.findLast((word) => word.at > who.at && isPlace(word));
  const begin = text.slice(0, who.at).search(/[^，。；！？\n]*$/);
  const [clause = ""] = /^[^，。；！？\n]*/.exec(text.slice(begin)) ?? [];
  const last = place ?? who;
  const end = last.at + last.text.length;
  const [near = ""] = (place && /^[上里下中边旁]/.exec(text.slice(end))) ?? [];
  const told = text.slice(begin, end) + near;
  return { clause, instead: `${told}${place ? "" : "在"}${act.text.slice(0, 1)}${what.text}` };
}
