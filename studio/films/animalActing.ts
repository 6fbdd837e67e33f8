import type { AnimalPose } from "../animals/pose";
import { trickAt } from "../animals/tricks";
import type { Brief } from "../picture/brief";
import { facing, restOf, running } from "../picture/staging";
import { smooth } from "../renderer/curves";
import type { Act, Posing } from "./acting";

/** A moment of a film: its second, the beat of the music, and how far mouths stand open. */
interface Moment {
  time: number;
  beat: number;
  open: number;
}

/** How the animal of a picture holds itself while it does that. */
export function animalAt(brief: Brief, act: Act, moment: Moment, posing?: Posing): AnimalPose {
  const still = restOf(brief);
  // Only on a picture they keep a paw up.
  const pose = doing(brief, act, moment, posing ? still : { ...still, wave: 0 });
  const { friends = [], beside = [] } = brief.subject.kind === "animal" ? brief.subject : {};
  if (friends.length + beside.length === 0 || pose.gait !== undefined) return pose;
  // What is beside them is where they look, and stays there.
  const [yaw, ...others] = pose.head;
  const way = still.head[0] < 0 ? -1 : 1;
  return { ...pose, head: [way * (0.01 + Math.abs(yaw)), ...others] };
}

function doing(brief: Brief, act: Act, moment: Moment, still: AnimalPose): AnimalPose {
  const { subject } = brief;
  if (subject.kind === "animal" && subject.does)
    return facing(brief, trickAt(subject.does, moment.time));
  if (still.lies) return staying(still, moment, false);
  if ("dance" in act || act.play === "jump") return dancing(moment, 0.16);
  if (act.play === "sing") return dancing(moment, 0);
  if (act.play === "stride") return onTheWay(brief, moment);
  return staying(still, moment, act.play === "greet");
}

const blinkAt = (time: number) => (time % 2.4 > 2.25 ? 1 : 0);

const onTheWay = (brief: Brief, { time, beat }: Moment): AnimalPose => ({
  ...running(brief, beat),
  blink: blinkAt(time),
  hop: 0.2 * Math.abs(Math.sin(beat * Math.PI)),
});

/** From one leg to the other, and so high into the air. */
function dancing({ time, beat, open }: Moment, high: number): AnimalPose {
  const step = Math.sin(beat * Math.PI * 0.5),
    bounce = Math.abs(step);
  return {
    head: [0.25 * step, 0.08 * bounce, -0.16 * step],
    wave: 0.5 + 0.5 * step,
    other: 0.5 - 0.5 * step,
    lean: 0.09 * step,
    hop: high * bounce,
    blink: blinkAt(time),
    open,
  };
}

/** Looks about, and waves to greet somebody; whoever sleeps only breathes. */
function staying(still: AnimalPose, { time, open }: Moment, greets: boolean): AnimalPose {
  const [yaw, pitch, roll] = still.head;
  const about = still.blink ? 1 : Math.cos(time);
  const lifted = greets ? smooth(0.5, 1, time) - smooth(2.4, 2.9, time) : 0;
  return {
    ...still,
    head: [yaw * about, pitch + 0.05 * Math.sin(time * 2), roll * about],
    wave: still.wave + (0.75 + 0.25 * Math.sin(time * 9) - still.wave) * lifted,
    wag: Math.sin(time * 7),
    blink: Math.max(still.blink, blinkAt(time)),
    open,
  };
}
