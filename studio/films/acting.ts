import type { Canvas } from "@napi-rs/canvas";
import { builds, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { blend, busyPose } from "../figures/motions";
import { type DanceName, dances, poses } from "../figures/poses";
import { arrange, type Member, turnOf } from "../picture/arrangement";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { moving } from "../picture/staging";
import { type Figure, peopleOn } from "../picture/subject";
import { smooth } from "../renderer/curves";
import { add } from "../renderer/space";
import type { Word } from "../words/readWish";
import { animalAt } from "./animalActing";
import { busyWith } from "./busyWith";
import { openBench } from "./handiwork/bench";
import type { Handiwork } from "./handiwork/handiwork";
import { type PlayName, plays } from "./plays";

/** `by` is the name of the one who does it, where others don't. */
export type Act = { play: PlayName; by?: string | undefined } | { dance: DanceName };

export const BEATS = 120;
const beatAt = (time: number) => (time * BEATS) / 60;

/** Draws the subject as it is at a second of its part; `open` tells how far it opens its mouth. */
type Performance = (time: number, open: number) => Canvas;

/** Someone may begin as they stand on a picture, or stay so throughout. */
export type Posing = "first" | "always";

/** The work of hands in a part of a film: how far it is at each second, and how long all of it takes. */
interface Progress {
  work: Handiwork;
  seconds: number;
  at(time: number): number;
}

/** What else a part of a film tells of those who are in it. */
export interface Manner {
  posing?: Posing | undefined;
  progress?: Progress | undefined;
  comesIn?: readonly number[] | undefined;
  /** They are there first, and go. */
  isLeaving?: boolean | undefined;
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
  const { subject, land } = brief;
  if (subject.kind !== "person") return undefined;
  const { posing, progress, comesIn, isLeaving } = manner;
  const { members } = arrange(brief, subject);
  // Hands that work at something go where that is, but for those that bring it to a mouth.
  const isAtWork = progress && progress.work.way !== "bitten";
  const figure = isAtWork ? { ...subject, pose: "rest" as const, acts: undefined } : subject;
  const playsOf = members.map((_, index) => playOf(brief, figure, members, index, act, posing));
  const looks = members.map((_, index) => looking(brief, index));
  const play = "play" in act ? act.play : "muse";
  const isUnderFireworks = land?.includes("fireworks");
  const bench = progress && openBench(brief, subject, progress.work, progress.seconds);
  const coming = comesIn && comingTo(brief, members, play, comesIn, isLeaving);
  const at = (index: number, time: number, open: number): [Pose, Expression] => {
    const { turn, timeOf } = temperOf(index);
    const own = timeOf(time, play);
    const there = playsOf[index]!(own, turn);
    const pose = coming?.pose(index, time, there) ?? there;
    const face = looks[index]!(own, index === (subject.speaker ?? 0) ? open : 0);
    const isBlowing = play === "blow" && index === 0;
    return [breathing(pose, own, isUnderFireworks), isBlowing ? { ...face, ...pursed } : face];
  };
  return (time, open) => {
    const change = busyWith(subject, time);
    return draw(...at(0, time, open), {
      others: (index) => at(index, time, open),
      ...(change && { change }),
      ...(coming && { aside: (index) => coming.aside(index, time) }),
      ...bench?.at(progress!.at(time)),
    });
  };
}

/** Whether one of them does what is told, while others go on with what they do. */
function isDoer({ speaker = 0, called, acts }: Figure, index: number, act: Act): boolean {
  if ("play" in act && act.play === "talk") return index === speaker;
  const by = "play" in act ? act.by : undefined;
  const isMeant = (names: readonly Word[]) => names.some(({ text }) => text === by);
  return called?.some(isMeant) ? isMeant(called[index] ?? []) : index === 0 || !acts;
}

/** How one of them is at each second, looking so much to the side that suits the picture. */
function playOf(
  brief: Brief,
  figure: Figure,
  members: readonly Member[],
  index: number,
  act: Act,
  posing?: Posing,
): (time: number, turn: number) => Pose {
  const { pose: own, person, build } = members[index]!;
  const { tends }: Pose = poses[figure.pose](0);
  // Whoever is cared for holds still.
  const shared = tends && index > 0 ? (tends.does ?? "sit") : figure.pose;
  const doing = (index > 0 && figure.acts?.[index - 1]?.pose) || shared;
  if (posing === "always" || own.on === "boat" || !isDoer(figure, index, act))
    return (time) => busyPose(doing, own, time);
  const isAngry = (person.feels?.frown ?? 0) > 0.5;
  const name = "play" in act ? (act.play === "talk" && isAngry ? "scold" : act.play) : undefined;
  // Children are as near to the ground as their legs are long.
  const part = Math.min(1, build.soleY / builds.woman.soleY);
  return (time, turn) => {
    const told = name
      ? plays[name](time, turn * turnOf(brief))
      : { ...danceAt(act, time), isShared: true };
    const [x, y, z] = told.hips.move;
    const sunk = { ...told, hips: { ...told.hips, move: [x, y * part, z] as const } };
    const pose = name ? holding(figure, own, sunk, name) : sunk;
    const shown = posing ? blend(own, pose, smooth(0.4, 1.3, time)) : pose;
    // Whoever ends on the ground stood before.
    return name === "fall" ? { ...shown, isOwn: true } : shown;
  };
}

function danceAt(act: Act, time: number): Pose {
  const { beats, pose } = dances["dance" in act ? act.dance : "sway"];
  return pose(beatAt(time) % beats);
}

/** Whoever walks, turns or speaks with something in their hands holds it as before: swinging arms would drop it. */
function holding({ pose, holds, hugs, baby }: Figure, own: Pose, told: Pose, play: PlayName): Pose {
  // Two who face each other do so while one of them speaks, half to the viewer.
  if (pose === "chat" && /^(?:talk|scold)$/.test(play)) {
    const { hands, chest, head } = told;
    const facing = 0.6 * (own.facing ?? 0);
    return { ...own, hands, chest, head: add(own.head, head), facing, isOwn: true };
  }
  const isFull = Boolean(hugs || baby);
  const isSwinging = holds && /^(?:stride|run|talk|turn|blow|muse)$/.test(play);
  if (!isFull && !isSwinging) return told;
  const { hands, grip, grips } = own;
  return {
    ...told,
    // One hand is free to speak with.
    hands: play === "talk" && !isFull ? [told.hands[0], hands[1]] : hands,
    ...(grip && { grip }),
    ...(grips && { grips }),
    // Whoever has a child on their back doesn't hide it.
    ...(baby && { facing: 0.4 * (told.facing ?? 0) }),
  };
}

/** Some come from the side that is next to them, and then do what the picture shows; or they go there. */
function comingTo(
  brief: Brief,
  members: readonly Member[],
  play: PlayName,
  comers: readonly number[],
  isLeaving = false,
) {
  const placeOf = (index: number) => members[index]!.place[9];
  const [stays] = members.flatMap((_, index) => (comers.includes(index) ? [] : placeOf(index)));
  const first = play === "run" ? 1.2 : 1.6;
  const sideOf = (index: number) =>
    stays === undefined ? -brief.side : Math.sign(placeOf(index) - stays);
  const speed = isLeaving ? 3.4 : play === "run" ? 8 : 5;
  const left = (index: number, time: number) =>
    comers.includes(index)
      ? Math.max(0, isLeaving ? time - 0.8 : first + 0.4 * comers.indexOf(index) - time)
      : 0;
  return {
    aside: (index: number, time: number) => sideOf(index) * speed * left(index, time),
    pose(index: number, time: number, there: Pose): Pose {
      const near = smooth(0.35, 0, left(index, time));
      if (near === 1) return there;
      const way = sideOf(index) * members[index]!.way * (isLeaving ? -1 : 1);
      const walk = plays[play](time, way);
      // Whoever brings something has it in their hands on the way.
      const full = members[index]!.doing.holds && { hands: there.hands };
      return { ...there, ...blend({ ...walk, ...full }, there, near), isShared: true };
    },
  };
}

/** What is begun once, and not gone on with. */
const once = /^(?:greet|offer|bow|turn|twirl|fall)$/;

/** Nobody does all as others do: some are late or slow, and look elsewhere. */
function temperOf(index: number) {
  const late = 1.9 * ((index * 0.618) % 1);
  return {
    turn: Math.cos(index * 2.2),
    timeOf: (time: number, play: PlayName) =>
      once.test(play)
        ? Math.max(0, time - late * 0.35)
        : late + time * (1 + 0.1 * Math.sin(index * 2.4)),
  };
}

/** The lips of whoever blows. */
const pursed = { smile: -0.7, open: 0.4 };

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
  const { smile = calm.smile, ...told }: Partial<Expression> =
    subject.kind === "person" ? { ...subject.expression, ...peopleOn(subject)[index]?.feels } : {};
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
