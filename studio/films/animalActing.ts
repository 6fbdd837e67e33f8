import type { AnimalPose } from "../animals/pose";
import type { Brief } from "../picture/brief";
import { restOf, running } from "../picture/staging";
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
  if (still.lies) return lying(still, moment);
  if ("dance" in act || act.play === "cheer") return dancing(moment, 0.16);
  if (act.play === "sing") return dancing(moment, 0);
  if (act.play === "stride") return onTheWay(brief, moment);
  return standing(still, moment, act.play === "greet");
}

const blinkAt = (time: number) => (time % 2.4 > 2.25 ? 1 : 0);

/** Whoever lies there only breathes, and looks about if it is awake. */
function lying(still: AnimalPose, { time, open }: Moment): AnimalPose {
  const [yaw, pitch, roll] = still.head;
  const turn = still.blink ? 1 : Math.cos(time * 0.8);
  return {
    ...still,
    head: [yaw * turn, pitch + 0.03 * Math.sin(time * 2), roll],
    blink: Math.max(still.blink, blinkAt(time)),
    open,
  };
}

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

function standing(still: AnimalPose, { time, open }: Moment, greets: boolean): AnimalPose {
  const [yaw, pitch, roll] = still.head;
  const lifted = greets ? smooth(0.5, 1, time) - smooth(2.4, 2.9, time) : 0;
  return {
    head: [
      yaw * Math.cos(time * 1.2),
      pitch + 0.05 * Math.sin(time * 2),
      roll * Math.cos(time * 1.5),
    ],
    wave: still.wave + (0.75 + 0.25 * Math.sin(time * 9) - still.wave) * lifted,
    wag: Math.sin(time * 7),
    blink: blinkAt(time),
    open,
    lean: 0.02 * Math.sin(time * 2),
  };
}
