import { isMoving } from "../../figures/motions";
import type { Brief } from "../../picture/brief";
import type { Missing } from "../../picture/canDraw";
import type { Deed, Telling } from "../../words/readWish";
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

/** Whatever comes from below or behind something would be seen before it. */
const emerging = /从[^，。；！？\n]{1,6}(?:下|底|洞)[^，。；！？\n走跑]{0,4}[出过][来去]?/u;

/** What would have to become something else on a picture, where one doesn't see how. */
export function changeIn(telling: Telling, brief: Brief): Missing | undefined {
  const { text, deeds } = telling;
  const [hidden] = emerging.exec(text) ?? [];
  if (hidden) return { name: hidden, at: text.indexOf(hidden), kind: "act" };
  const isChange = (deed: Deed) => {
    const { who, act, what, whom } = deed;
    if (whom && !act.draws.pose && dressing.test(act.text)) return true;
    // They point far away, and the dog sits at their feet.
    if (act.draws.pose === "point" && what?.draws.animal) return true;
    const told = text.slice(act.at);
    // "扑进妈妈怀里" changes nobody.
    if (what) return !isAlive(what) && what.kind !== "body" && changing.test(told);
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

/** Nobody needs a film of somebody who only sits there; whoever sleeps or basks is to be left in peace. */
export function stillIn(telling: Telling, brief: Brief): Missing | undefined {
  const { subject } = brief;
  const isTold = telling.deeds.some(({ who }) => isAlive(who));
  const isSeen = telling.words.some(
    ({ draws: { play, dance, isAfloat, lies, sleeps } }) =>
      play ?? dance ?? isAfloat ?? lies ?? sleeps,
  );
  if (!isTold || isSeen || isLively(brief)) return undefined;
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

/** The same deed while it is still done, for one that tells of a change: "男孩在踢球". */
export function stillDone({ telling: { deeds }, lacks }: Scene): string | undefined {
  const { who, act, what } = deeds.find((deed) => deed.act.at === lacks?.at) ?? {};
  const isDone = isAlive(who) && act && what && !isAlive(what);
  return isDone ? `${who?.text}在${act.text.slice(0, 1)}${what.text}` : undefined;
}
