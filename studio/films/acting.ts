import type { Canvas } from "@napi-rs/canvas";
import { builds, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, type Person } from "../figures/person";
import { type DanceName, dances, poses } from "../figures/poses";
import { arrange, poseOf, turnOf } from "../picture/arrangement";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { moving } from "../picture/staging";
import { type Figure, peopleOn } from "../picture/subject";
import { smooth } from "../renderer/curves";
import { add } from "../renderer/space";
import { animalAt } from "./animalActing";
import { busyPose, busyWith } from "./busyPose";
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
  comesIn?: readonly number[] | undefined;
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
      return (time, open) =>
        subject.draw(animalAt(brief, act, { time, beat: beatAt(time), open }, manner.posing));
    case "thing": {
      const ahead = brief.side < 0 ? Math.PI : 0;
      const isDriving = "play" in act && act.play === "stride";
      return (time) => subject.draw(isDriving ? ahead : 0.3 * Math.sin(time * 1.1));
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
  const isUnderFireworks = brief.land?.includes("fireworks");
  const bench = progress && openBench(brief, subject, progress.work, progress.seconds);
  const coming = comesIn && comingTo(brief, subject, act.play, comesIn);
  return (time, open) => {
    const others = (index: number, usual?: Pose): readonly [Pose, Expression] => {
      const { turn, timeOf } = temperOf(index);
      const own = timeOf(time, act.play);
      const doing = subject.acts?.[index - 1]?.pose ?? shared;
      const there = usual ? busyPose(doing, usual, own) : playsOf[index]!(own, turn);
      const pose = coming?.pose(index, time, there) ?? there;
      return [
        breathing(pose, own, isUnderFireworks),
        looks[index]!(own, index === speaker ? open : 0),
      ];
    };
    const there = playsOf[0]!(time, 1);
    const pose = breathing(coming?.pose(0, time, there) ?? there, time, isUnderFireworks);
    const usual = looks[0]!(time, act.play === "blow" || speaker > 0 ? 0 : open);
    const face = act.play === "blow" ? { ...usual, ...pursed } : usual;
    const change = busyWith(subject, time);
    return draw(pose, face, {
      others,
      ...(change && { change }),
      ...(coming && { aside: (index) => coming.aside(index, time) }),
      ...bench?.at(progress!.at(time)),
    });
  };
}

/** Some come from the side that is next to them, and then do what the picture shows. */
function comingTo(brief: Brief, figure: Figure, play: PlayName, comers: readonly number[]) {
  const { members } = arrange(brief, figure);
  const placeOf = (index: number) => members[index]!.place[9];
  const [stays] = members.flatMap((_, index) => (comers.includes(index) ? [] : placeOf(index)));
  const first = play === "run" ? 1.2 : 1.6;
  const sideOf = (index: number) =>
    stays === undefined ? -brief.side : Math.sign(placeOf(index) - stays);
  const speed = play === "run" ? 8 : 5;
  const left = (index: number, time: number) =>
    comers.includes(index) ? Math.max(0, first + 0.4 * comers.indexOf(index) - time) : 0;
  return {
    aside: (index: number, time: number) => sideOf(index) * speed * left(index, time),
    pose(index: number, time: number, there: Pose): Pose {
      const near = smooth(0.35, 0, left(index, time));
      if (near === 1) return there;
      const walk = plays[play](time, sideOf(index) * members[index]!.way);
      return { ...there, ...blend(walk, there, near), isShared: true };
    },
  };
}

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

/** Dances come round after some beats, so each picture of them is drawn once. */
function danced(
  name: DanceName,
  looks: readonly ReturnType<typeof looking>[],
  draw: Draw,
): Performance {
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

/** Breathes, and looks up now and then where there is something in the sky. */
function breathing(pose: Pose, time: number, isUnderFireworks = false): Pose {
  const breath = Math.sin(time * 1.9);
  const up = isUnderFireworks ? 0.26 * smooth(-0.3, 0.5, Math.sin(time * 0.9 + 0.4)) : 0;
  return {
    ...pose,
    chest: add(pose.chest, [0, -0.015 * breath, 0.012 * breath]),
    head: add(pose.head, [0.05 * Math.sin(time * 1.1), up + 0.02 * breath, 0]),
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
