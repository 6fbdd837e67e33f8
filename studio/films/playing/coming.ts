import type { Pose } from "../../figures/body";
import { type PoseName, poses } from "../../figures/poses";
import type { Brief } from "../../picture/brief";
import { type Figure, peopleOn } from "../../picture/subject";
import { range } from "../../renderer/curves";
import type { Telling } from "../../words/readWish";
import { isOnTheWay } from "./actTold";

/** "跑进来", "走到桌前", "跑过去", "下班回家", but not "走在回家的路上". */
const arrives = /^[^，。；在]{0,3}?(?:[来进到回]|过去)(?![^，。；]*路上)/;

/** Who comes into a picture, by their place among all who are on it. */
export function comersIn({ deeds, text }: Telling, brief: Brief): number[] {
  const { subject } = brief;
  if (subject.kind !== "person" || isOnTheWay(brief) || subject.baby) return [];
  // "爸爸回来了，女儿跑过去": he is there when she comes.
  const last = deeds.findLast(
    ({ act }) =>
      (act.draws.play === "stride" || /^[回过进]来/.test(act.text)) &&
      arrives.test(text.slice(act.at)),
  );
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
