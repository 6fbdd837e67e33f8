import { isMoving } from "../../figures/motions";
import type { Brief } from "../../picture/brief";
import { isVehicle } from "../../things/things";
import type { Deed } from "../../words/readWish";
import { drawn, seenIn } from "../../words/seen";
import type { Act } from "../acting";
import type { Beat } from "../scripts/beats";

/** What needs room to be done. */
export const isWide = (act: Act | undefined) =>
  !!act && ("dance" in act || /stride|run|twirl|jump|bow|fall/.test(act.play));

export const isOnTheWay = ({ subject }: Brief) =>
  subject.kind === "person" && /^(?:ride|drive|row)$/.test(subject.pose);

const isDriving = ({ act }: Deed) => /^(?:[行奔飞]?[开驶跑](?!门|灯)|穿过|经过)/.test(act.text);

const gestures = /^(?:talk|greet)$/;

/** What someone does who is told of so. Whoever shows something may do so in any pose. */
export function actTold({ telling }: Beat, brief: Brief): Act | undefined {
  const { subject } = brief;
  if (subject.kind === "person" && subject.pose === "leap") return { play: "jump" };
  const words = seenIn(telling);
  // Where each does something else, only some of them dance.
  const isShared = subject.kind !== "person" || !subject.acts;
  // What one sees them do needs no other gesture.
  const isBusy = subject.kind === "person" && isMoving(subject.pose);
  const dance = isShared && drawn(words, "dance"),
    // "不肯刷牙" is seen as well.
    deed = [...words, ...telling.words.filter(({ isDenied }) => isDenied)].find(
      ({ isDenied, draws: { play: own } }) =>
        own && (isDenied ? own === "refuse" : own !== "offer" && !(isBusy && gestures.test(own))),
    ),
    play = deed?.draws.play;
  if (subject.kind === "person" && play === "stride") {
    const isRun = words.some(({ draws }) => draws.pose === "run");
    return { play: isRun ? "run" : "stride" };
  }
  const isDriven =
    subject.kind === "thing" && isVehicle(subject.thing) && telling.deeds.some(isDriving);
  const isRunning = subject.kind === "animal" && subject.runs;
  if (isOnTheWay(brief) || isRunning || isDriven) return { play: "stride" };
  return dance ? { dance } : play && { play, by: deed?.by?.text };
}
