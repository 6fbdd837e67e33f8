import type { Brief } from "../../picture/brief";
import { isVehicle } from "../../things/things";
import type { Deed } from "../../words/readWish";
import { drawn, seenIn } from "../../words/seen";
import type { Act } from "../acting";
import type { Beat } from "../scripts/beats";

/** What needs room to be done. */
export const isWide = (act: Act | undefined) =>
  !!act && ("dance" in act || /stride|run|twirl|fight|cheer|jump|bow|fall/.test(act.play));

export const isOnTheWay = ({ subject }: Brief) =>
  subject.kind === "person" && /^(?:ride|drive|row)$/.test(subject.pose);

const isDriving = ({ act }: Deed) => /^(?:[行奔飞]?[开驶跑](?!门|灯)|穿过|经过)/.test(act.text);

const falling = /[摔跌滑绊晕昏]倒(?!的)|[摔绊滑]了?一?(?:[跤跟]|下(?!子))|倒下|跌坐|瘫坐/;

/** What someone does who is told of so. Whoever shows something may do so in any pose. */
export function actTold({ telling }: Beat, brief: Brief): Act | undefined {
  const { subject } = brief;
  if (subject.kind === "person" && falling.test(telling.text)) return { play: "fall" };
  if (subject.kind === "person" && subject.pose === "leap") return { play: "jump" };
  const words = seenIn(telling);
  // Where each does something else, only some of them dance.
  const isShared = subject.kind !== "person" || !subject.acts;
  const dance = isShared && drawn(words, "dance"),
    // Whoever teaches by doing it has no hands to talk with.
    isBusy = subject.kind === "person" && /^(?:skip|swing|kick|lift)$/.test(subject.pose),
    play = words
      .map(({ draws }) => draws.play)
      .find((own) => own && own !== "offer" && !(isBusy && own === "talk"));
  if (subject.kind === "person" && play === "stride") {
    const isRun = words.some(({ draws }) => draws.pose === "run");
    return { play: isRun ? "run" : "stride" };
  }
  const isDriven =
    subject.kind === "thing" && isVehicle(subject.thing) && telling.deeds.some(isDriving);
  const isRunning = subject.kind === "animal" && subject.runs;
  if (isOnTheWay(brief) || isRunning || isDriven) return { play: "stride" };
  return dance ? { dance } : play && { play };
}
