import type { Pose } from "../../figures/body";
import { type PoseName, poses } from "../../figures/poses";
import type { Brief } from "../../picture/brief";
import { type Figure, peopleOn } from "../../picture/subject";
import { range } from "../../renderer/curves";
import type { Deed, Telling } from "../../words/readWish";
import { isOnTheWay } from "./actTold";

/** "回来了", and with something in their hands: "端来一碗面". */
const brings = /^(?:[回过进端送拿提带捧抱]来|端上)/;

/** "跑进来", "走到桌前", "跑过去", "下班回家", but not "走在回家的路上". */
const arrives = /^[^，。；在]{0,3}?(?:[来进到回]|过去)(?![^，。；]*路上)/;

/** "转身离开", "走远了", "跑开" */
const leaves = /^(?:离[开去场]|[走跑](?:开|远|掉|了))/;

/** Nobody is seen doing it who didn't come nearer first. */
const isMeeting = ({ act: { draws } }: Deed) => /^(?:embrace|kiss|shake)$/.test(draws.pose ?? "");

export const leaversIn = (telling: Telling, brief: Brief) =>
  walkersIn(telling, brief, ({ act }) => leaves.test(telling.text.slice(act.at)));

/** Who comes into a picture, by their place among all who are on it. */
export function comersIn(telling: Telling, brief: Brief): number[] {
  // "爸爸回来了，女儿跑过去": he is there when she comes.
  const comers = walkersIn(
    telling,
    brief,
    ({ act }) =>
      brings.test(act.text) ||
      (act.draws.play === "stride" && arrives.test(telling.text.slice(act.at))),
  );
  return comers.length > 0 ? comers : walkersIn(telling, brief, isMeeting).slice(0, 1);
}

function walkersIn(telling: Telling, brief: Brief, isWalking: (deed: Deed) => boolean): number[] {
  const { subject } = brief;
  if (subject.kind !== "person" || isOnTheWay(brief) || subject.baby) return [];
  const last = telling.deeds.findLast((deed) => !deed.act.isDenied && isWalking(deed));
  const { called = [] } = subject;
  const isNamed = (name: string) => called.some((names) => names.some((one) => one.text === name));
  if (!last) return [];
  const name = last.who?.text;
  const isAnybody = !name || !isNamed(name);
  return range(peopleOn(subject).length).filter(
    (index) => isAnybody || called[index]?.some(({ text }) => text === name),
  );
}

/** Whether somebody may walk before they do so: not on their seat, nor in somebody's arms. */
function isFree(name: PoseName): boolean {
  const { on, at, isMet, tends }: Pose = poses[name](0);
  return !on && !at && !isMet && !tends;
}

/** They are there, and no longer on their way. Who comes to somebody at a counter eats there, and not at a table. */
export function arrived(brief: Brief, comers: readonly number[]): Brief {
  const { subject } = brief;
  if (subject.kind !== "person") return brief;
  const { acts } = subject;
  const { at }: Pose = poses[subject.pose](0);
  const acting = acts?.map((own, index): Partial<Figure> => {
    const { at: table }: Pose = poses[own.pose ?? "rest"](0);
    return at === "counter" && table && comers.includes(index + 1)
      ? { ...own, pose: "bite", legs: undefined }
      : { ...own, ...stillOf(own) };
  });
  return { ...brief, subject: { ...subject, ...stillOf(subject), acts: acting } };
}

const walking = /^(?:walk|run)$/;
const stillOf = ({ pose = "rest", legs }: Partial<Figure>) => ({
  pose: walking.test(pose) ? "rest" : pose,
  legs: walking.test(legs ?? "") ? undefined : legs,
});

/** The same picture while some still come: who waits for them does nothing with them yet. */
export function beforeThem(brief: Brief, comers: readonly number[]): Brief {
  const { subject } = brief;
  if (subject.kind !== "person") return brief;
  const { beside = [], acts, pose, holds } = subject;
  const { isMet, tends }: Pose = poses[pose](0);
  const waits = isMet || tends || (comers.includes(0) && !isFree(pose));
  const others = beside.map((_, index): Partial<Figure> => {
    const own = acts?.[index] ?? { pose };
    return comers.includes(index + 1) && !isFree(own.pose ?? "rest") ? { pose: "rest" } : own;
  });
  const first = waits ? (holds ? "carry" : "rest") : pose;
  const isSame = first === pose && others.every((own, index) => own === acts?.[index]);
  return isSame || (!waits && beside.length === 0)
    ? brief
    : { ...brief, subject: { ...subject, pose: first, acts: others } };
}
