import type { Pose } from "../../figures/body";
import { poses } from "../../figures/poses";
import type { Brief } from "../../picture/brief";
import type { Doing } from "../../picture/doing";
import { type Figure, peopleOn } from "../../picture/subject";
import { type Beat, isSpoken } from "../scripts/beats";

/** More people have no room on a picture. */
const MOST = 3;

const poseOf = ({ pose }: Figure): Pose => poses[pose](0);

/** What only the first one on a picture can have: a table, a seat, a child or an animal. */
const isBound = (figure: Figure) => {
  const { at, on, tends } = poseOf(figure);
  return Boolean(at || on || tends || figure.baby || figure.pet || figure.near || figure.laid);
};

/** Those who do it with each other, or are on their way, leave nobody room beside them. */
const isApart = (figure: Figure) => {
  const { isMet } = poseOf(figure);
  const isMoving = /^(?:ride|drive|row|run|walk|leap|swim|dance|kick|lunge|paint)$/;
  return Boolean(isMet || figure.takes) || isMoving.test(figure.legs ?? figure.pose);
};

/** Whoever only waits or looks on does so towards the others. */
const doingOf = (figure: Figure): Partial<Doing> =>
  /^(?:aside|away|glance)$/.test(figure.pose) ? { ...figure, pose: "rest" } : figure;

const doingsOn = (figure: Figure): Partial<Doing>[] => [
  doingOf(figure),
  // Whoever is cared for only holds still.
  ...(figure.beside ?? []).map(
    (_, index) => figure.acts?.[index] ?? (poseOf(figure).tends ? {} : doingOf(figure)),
  ),
];

/** Those of both on one picture, each at what they do. Whoever works at a table or has a child stays where they are. */
function joined(before: Figure, now: Figure): Figure | undefined {
  if (isApart(before) || isApart(now)) return undefined;
  const [people, others] = [peopleOn(before), peopleOn(now)];
  if (people.some((one) => others.includes(one)) || people.length + others.length > MOST)
    return undefined;
  const isAlike = before.pose === now.pose && before.holds === now.holds;
  const beside = [...people.slice(1), ...others];
  if (isAlike && !before.acts && !now.acts) return { ...before, beside };
  if (isBound(now) && isBound(before)) return undefined;
  const [first, next] = isBound(now) ? [now, before] : [before, now];
  return {
    ...first,
    beside: [...peopleOn(first).slice(1), ...peopleOn(next)],
    acts: [...doingsOn(first).slice(1), ...doingsOn(next)],
  };
}

/** Whoever was seen at a place is still there while somebody else does something. */
export function createCompany() {
  let last: Brief | undefined;
  return (beat: Beat, brief: Brief): Brief => {
    if (isSpoken(beat)) return brief;
    const { subject, setting, room } = brief;
    const isHere = last?.setting === setting && (setting !== "room" || last.room === room);
    const figure =
      isHere && last?.subject.kind === "person" && subject.kind === "person"
        ? joined(last.subject, subject)
        : undefined;
    const seen = figure ? { ...brief, subject: figure } : brief;
    last = seen;
    return seen;
  };
}
