import type { Canvas } from "@napi-rs/canvas";
import type { AnimalPose } from "../animals/pose";
import { builds, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, type Person } from "../figures/person";
import { type DanceName, dances, type PoseName, poses } from "../figures/poses";
import { poseOf, turnOf } from "../picture/arrangement";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { moving, restOf, running } from "../picture/staging";
import { peopleOn } from "../picture/subject";
import { smooth } from "../renderer/curves";
import { add, grow, type Vec } from "../renderer/space";
import { openBench } from "./handiwork/bench";
import type { Handiwork } from "./handiwork/handiwork";
import { blend, type PlayName, plays } from "./plays";

export type Act = { play: PlayName } | { dance: DanceName };

export const BEATS = 120;
const beatAt = (time: number) => (time * BEATS) / 60;

/** Draws the subject as it is at a second of its part; `open` tells how far it opens its mouth. */
type Performance = (time: number, open: number) => Canvas;

/** Someone may begin as they stand on a picture, or stay so throughout. */
export type Posing = "first" | "always";

/** The work of hands in a part of a film: how far it is at each second, and how long all of it takes. */
export interface Progress {
  work: Handiwork;
  seconds: number;
  at(time: number): number;
}

/** What else a part of a film tells of those who are in it. */
export interface Manner {
  posing?: Posing | undefined;
  progress?: Progress | undefined;
  comesIn?: boolean | undefined;
}

/** The subject of a picture, ready to act; rooms and views have none. */
export function perform(
  brief: Brief,
  act: Act,
  width: number,
  height: number,
  manner: Manner = {},
): Performance | undefined {
  const subject = moving({ brief, mood: moodOf(brief), width, height });
  switch (subject?.kind) {
    case "person":
      return together(brief, act, subject.draw, manner);
    case "animal":
      return (time, open) => subject.draw(animalAt(brief, act, time, open, manner.posing));
    case "thing": {
      const ahead = brief.side < 0 ? Math.PI : 0;
      return (time) => subject.draw(isDriving(act) ? ahead : 0.3 * Math.sin(time * 1.1));
    }
    default:
      return undefined;
  }
}

type Draw = Extract<ReturnType<typeof moving>, { kind: "person" }>["draw"];

/** Everyone of a picture, each with their own time and temper. */
function together(brief: Brief, act: Act, draw: Draw, manner: Manner): Performance | undefined {
  const { subject } = brief;
  if (subject.kind !== "person") return undefined;
  const { posing, progress, comesIn } = manner;
  const people = peopleOn(subject);
  const { speaker = 0 } = subject;
  const looks = people.map((_, index) => looking(brief, index));
  if ("dance" in act) return danced(act.dance, looks, draw);
  const hold = holdingOn(brief, act.play);
  const playsOf = people.map((person, index) => {
    const sink = sinking(person);
    // Whoever isn't speaking listens.
    const play = act.play === "talk" && index !== speaker ? "muse" : act.play;
    return playing(brief, play, (pose) => hold(sink(pose)), posing);
  });
  const { tends }: Pose = poses[subject.pose](0);
  // Whoever is cared for holds still.
  const shared = tends ? (tends.does ?? "sit") : subject.pose;
  const bench = progress && openBench(brief, subject, progress.work, progress.seconds);
  /** Whoever has come in stands there. */
  const came = (index: number, time: number, pose: Pose) =>
    comesIn
      ? {
          ...blend(pose, standingBy(time + index), smooth(-0.1, 0.5, time - arrivalOf(index))),
          isShared: true,
        }
      : pose;
  return (time, open) => {
    const others = (index: number, usual?: Pose): readonly [Pose, Expression] => {
      const { turn, timeOf } = temperOf(index);
      const own = timeOf(time, act.play);
      const doing = subject.acts?.[index - 1]?.pose ?? shared;
      const pose = usual
        ? busyPose(doing, usual, own)
        : came(index, time, playsOf[index]!(own, turn));
      return [breathing(pose, own), looks[index]!(own, index === speaker ? open : 0)];
    };
    const pose = breathing(came(0, time, playsOf[0]!(time, 1)), time);
    const usual = looks[0]!(time, act.play === "blow" || speaker > 0 ? 0 : open);
    const face = act.play === "blow" ? { ...usual, ...pursed } : usual;
    return draw(pose, face, {
      others,
      ...(comesIn && {
        aside: (index) => -brief.side * SPEED * Math.max(0, arrivalOf(index) - time),
      }),
      ...bench?.at(progress!.at(time)),
    });
  };
}

/** So far people come in a second, and so late each of them is there. */
const SPEED = 4.6;
const arrivalOf = (index: number) => 1.6 + 0.7 * index;
const standingBy = (time: number) => plays.muse(time, 0);

/** What is begun once, and not gone on with. */
const once = /^(?:greet|offer|welcome|cheer|fight|bow|turn|twirl|fall)$/;

/** Nobody does all as others do: some are late or slow, and look elsewhere. */
function temperOf(index: number) {
  const late = 1.9 * ((index * 0.618) % 1);
  return {
    late,
    turn: Math.cos(index * 2.2),
    timeOf: (time: number, play: PlayName) =>
      once.test(play)
        ? Math.max(0, time - late * 0.35)
        : late + time * (1 + 0.1 * Math.sin(index * 2.4)),
  };
}

/** The lips of whoever blows. */
const pursed = { smile: -0.7, open: 0.4 };

const isDriving = (act: Act) => "play" in act && act.play === "stride";

type Look = ReturnType<typeof looking>;

/** Dances come round after some beats, so each picture of them is drawn once. */
function danced(name: DanceName, looks: readonly Look[], draw: Draw): Performance {
  const { beats, pose } = dances[name];
  const drawn = new Map<string, Canvas>();
  const calmly = looks.map((look) => look(BLINK, 0));
  return (time) => {
    const beat = Math.round((beatAt(time) % beats) * 12) / 12,
      face = looks[0]!(BLINK + (time % BLINK), 0);
    const key = `${beat} ${face.blink}`;
    // Some are a little behind, and some do all on a smaller scale.
    const others = (index: number, usual?: Pose): readonly [Pose, Expression] => {
      const own = pose(beat + beats - 0.1 * temperOf(index).late);
      return [usual ?? blend(own, poses.rest(0), 0.1 * (index % 3)), calmly[index]!];
    };
    const canvas = drawn.get(key) ?? draw({ ...pose(beat), isShared: true }, face, { others });
    drawn.set(key, canvas);
    return canvas;
  };
}

/** Children are as near to the ground as their legs are long. */
function sinking(person: Person): (pose: Pose) => Pose {
  const part = Math.min(1, buildOf(person).soleY / builds.woman.soleY);
  return ({ hips, ...pose }) => {
    const [x, y, z] = hips.move;
    return { ...pose, hips: { ...hips, move: [x, y * part, z] } };
  };
}

/** How somebody is at a second, looking so much to the side that suits the picture. */
function playing(brief: Brief, play: PlayName, settle: (pose: Pose) => Pose, posing?: Posing) {
  return (time: number, turn: number): Pose => {
    const told = settle(plays[play](time, turn * turnOf(brief)));
    if (!posing || brief.subject.kind !== "person") return told;
    const own = poseOf(brief.subject, turnOf(brief));
    return posing === "always"
      ? busyPose(brief.subject.pose, own, time)
      : blend(own, told, smooth(0.4, 1.3, time));
  };
}

/** What is above whoever holds it, and would else hide them. */
const aloft = /^umbrella|[🪁🎈]/u;

/** Whoever walks, turns or speaks with something in their hands holds it as before: swinging arms would let go of it. */
function holdingOn({ subject, side }: Brief, play: PlayName): (pose: Pose) => Pose {
  if (subject.kind !== "person") return (pose) => pose;
  const { holds = "", hugs, baby } = subject;
  const isAloft = aloft.test(holds),
    isFull = Boolean(hugs || baby);
  const isSwinging = holds !== "" && /^(?:stride|run|talk|turn|blow|muse)$/.test(play);
  if (!isAloft && !isFull && !isSwinging) return (pose) => pose;
  const pose = isAloft && subject.pose === "rest" ? "show" : subject.pose;
  const own = poseOf({ ...subject, pose, legs: undefined }, turnOf({ side }));
  const { hands, grip, grips } = own;
  // One hand is free to speak with.
  const isFree = play === "talk" && !isFull;
  return (pose) => ({
    ...pose,
    hands: isFree ? [pose.hands[0], hands[1]] : hands,
    ...(grip && { grip }),
    ...(grips && { grips }),
    // Whoever has a child on their back doesn't hide it.
    ...(baby && { facing: 0.4 * (pose.facing ?? 0) }),
  });
}

/** Somebody who does what they are told to, at a second of it. */
export function busyPose(name: PoseName, pose: Pose, time: number): Pose {
  if (name === "bite") return biting(pose, time);
  if (name === "give") return giving(pose, time);
  return busy.test(name) ? working(pose, time) : repeated.test(name) ? again(pose, time) : pose;
}

/** What takes moving hands. */
const busy =
  /^(?:write|type|cook|craft|comb|rub|treat|groom|palm|serve|assist|spoon|lips|shave|pour|plant|bathe|chalk|wash|sweep|paint|water|feed|clap|wave|swing|drum|strum|play|pluck|knock|dab|bite|dine|raise|push|toast)$/;

/** What is done with the whole body, time after time. */
const repeated = /^(?:kick|leap|skip|lift|lunge|stretch|dunk)$/;
function again(pose: Pose, time: number): Pose {
  const { hips, hands, feet } = blend(pose, poses.rest(0), 0.35 - 0.35 * Math.cos(time * 4));
  return { ...pose, hips, feet, ...(pose.grip ? { isShared: true } : { hands }) };
}

/** Between two bites one sees the face. */
function biting(pose: Pose, time: number): Pose {
  const [left, right] = pose.hands;
  const high = Math.max(0, -Math.cos(time * 2.2));
  // A hand that holds something goes a small part of the way that it is told.
  return { ...pose, hands: [left, add(right, grow(toMouth, high))] };
}
const toMouth: Vec = [-0.8, -4.8, -1.2];

/** Holds it out to the other. */
function giving(pose: Pose, time: number): Pose {
  const [left, right] = pose.hands;
  return { ...pose, hands: [left, add(right, grow(toBody, 1 - smooth(0.3, 1.3, time)))] };
}
const toBody: Vec = [0, 1.2, -3.6];

/** Both hands rise in turn, and never sink into a table; those that are on something do so less than they are told. */
function working(pose: Pose, time: number): Pose {
  const isFast = pose.on || pose.at || pose.grip || pose.isMet;
  // A cup has its saucer below it; keys have nothing.
  const least = pose.grip === "keys" ? 0 : 0.3;
  // Nobody works like a clock.
  const phase = 5 * time + 1.4 * Math.sin(0.9 * time);
  const rise = (side: number) => (isFast ? -1.1 : -0.09) * Math.max(least, side * Math.sin(phase));
  const [left, right] = pose.hands;
  const beat = Math.sin(phase);
  return {
    ...pose,
    chest: add(pose.chest, [0.05 * beat, 0.03 * beat, 0.02 * beat]),
    head: add(pose.head, [-0.03 * beat, -0.03 * beat, 0]),
    hands: [add(left, [0, rise(-1), 0]), add(right, [0, rise(1), 0])],
  };
}

function breathing(pose: Pose, time: number): Pose {
  const breath = Math.sin(time * 1.9);
  return {
    ...pose,
    chest: add(pose.chest, [0, -0.015 * breath, 0.012 * breath]),
    head: add(pose.head, [0.05 * Math.sin(time * 1.1), 0.02 * breath, 0]),
  };
}

/** Seconds from one blink to the next; the first comes when a smile is complete. */
const BLINK = 2.6;

/** Smiles more and more, or laughs, and blinks. A face is painted anew only when it changes. */
function looking({ subject }: Brief, index = 0) {
  const { smile = calm.smile, ...told } = subject.kind === "person" ? subject.expression : {};
  // Whoever does something else doesn't sleep.
  const isApart = index > 0 && subject.kind === "person" && subject.acts;
  const own = isApart ? { ...told, blink: 0 } : told;
  const faces = new Map<string, Expression>();
  return (time: number, open: number): Expression => {
    const blink = time % BLINK > BLINK - 0.15 ? 1 : 0,
      laugh = smile > 1 ? 0.6 + 0.3 * Math.sin(time * 11) : 0,
      lips = Math.round(Math.max(open, laugh) * 3) / 3,
      joy = Math.min(3, Math.floor(time * 1.6)) / 3;
    const key = `${blink} ${lips} ${joy}`;
    const usual = { ...calm, ...own, smile: smile * (0.8 + 0.2 * joy) };
    // Who sleeps or prays doesn't look up.
    const face = faces.get(key) ?? { ...usual, blink: Math.max(blink, usual.blink), open: lips };
    faces.set(key, face);
    return face;
  };
}

function animalAt(brief: Brief, act: Act, time: number, open: number, posing?: Posing): AnimalPose {
  const still = restOf(brief);
  // Only on a picture they keep a paw up.
  const pose = movingAt(posing ? still : { ...still, wave: 0 }, brief, act, time, open);
  const { friends = [], beside = [] } = brief.subject.kind === "animal" ? brief.subject : {};
  if (friends.length + beside.length === 0 || pose.gait !== undefined) return pose;
  // What is beside them is where they look, and stays there.
  const [yaw, ...others] = pose.head;
  const way = still.head[0] < 0 ? -1 : 1;
  return { ...pose, head: [way * (0.01 + Math.abs(yaw)), ...others] };
}

function movingAt(
  still: AnimalPose,
  brief: Brief,
  act: Act,
  time: number,
  open: number,
): AnimalPose {
  const [yaw, pitch, roll] = still.head;
  const blink = time % 2.4 > 2.25 ? 1 : 0;
  // Whoever lies there only breathes, and looks about if it is awake.
  if (still.lies)
    return {
      ...still,
      head: [
        yaw * (still.blink ? 1 : Math.cos(time * 0.8)),
        pitch + 0.03 * Math.sin(time * 2),
        roll,
      ],
      blink: Math.max(still.blink, blink),
      open,
    };
  const beat = beatAt(time),
    step = Math.sin(beat * Math.PI * 0.5),
    bounce = Math.abs(step);
  if ("dance" in act || act.play === "sing" || act.play === "cheer")
    return {
      head: [0.25 * step, 0.08 * bounce, -0.16 * step],
      wave: 0.5 + 0.5 * step,
      other: 0.5 - 0.5 * step,
      lean: 0.09 * step,
      hop: "dance" in act || act.play === "cheer" ? 0.16 * bounce : 0,
      blink,
      open,
    };
  if (act.play === "stride")
    return { ...running(brief, beat), blink, hop: 0.2 * Math.abs(Math.sin(beat * Math.PI)) };
  const lifted = act.play === "greet" ? smooth(0.5, 1, time) - smooth(2.4, 2.9, time) : 0;
  const nod = pitch + 0.05 * Math.sin(time * 2);
  return {
    head: [yaw * Math.cos(time * 1.2), nod, roll * Math.cos(time * 1.5)],
    wave: still.wave + (0.75 + 0.25 * Math.sin(time * 9) - still.wave) * lifted,
    wag: Math.sin(time * 7),
    blink,
    open,
    lean: 0.02 * Math.sin(time * 2),
  };
}
