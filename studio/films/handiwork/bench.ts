import { calm } from "../../figures/face";
import { type Arrangement, arrange, type Member } from "../../picture/arrangement";
import type { Brief } from "../../picture/brief";
import { createCompany, type Moment, standingAbout } from "../../picture/company";
import { onHead, tipOf } from "../../picture/reaching";
import type { Figure } from "../../picture/subject";
import { range, smooth } from "../../renderer/curves";
import type { Part } from "../../renderer/sculpt";
import { add, between, grow, here, less, moved, placed, type Vec } from "../../renderer/space";
import type { ThingName } from "../../things/things";
import { becoming, extentOf } from "./becoming";
import type { Handiwork } from "./handiwork";
import { liftLid } from "./lid";
import { layPaper, paintPicture } from "./paper";

/** Where somebody works, and how it looks when so much is done, 0 to 1. */
export interface Bench {
  middle: Vec;
  wide: number;
  at(done: number): Pick<Moment, "still" | "touches" | "change">;
}

/** What one works with: so many of the last parts of a thing, and how far they go to and fro. */
const tools: Partial<Record<ThingName, readonly [parts: number, stroke: Vec]>> = {
  cutting: [2, [0, -0.45, 0]],
  kneading: [1, [-1.3, -0.45, 0]],
  ironing: [3, [-1.1, 0, 0]],
  sawing: [2, [0.7, 0, 0]],
};

/** From a handle to the tips of the fingers around it. */
const PALM: Vec = [0, 0.3, 0.2];

interface Turn {
  worker: number;
  pieces: readonly Part[];
  /** Where the hand is then: at what it moves, or on its way to what it makes, as arms are short. */
  hand: Vec;
  from: Vec;
  to: Vec;
}

/** Nothing is put so near to something else, in parts of what they all lie on. */
const FREE = 0.09;

/** So long it takes, in seconds. */
const TURN = 1.3;

export function openBench(
  brief: Brief,
  figure: Figure,
  work: Handiwork,
  seconds: number,
): Bench | undefined {
  const arrangement = { ...arrange(brief, figure), tilt: here };
  const { members, boards } = arrangement;
  const about = standingAbout(brief, figure, arrangement);
  if (work.way === "written") return layPaper(members[0], boards[0], about, work);
  if (work.way === "painted") return paintPicture(about, work.thing);
  const lying = about.filter(({ of }) => of === work.thing);
  const { parts } = createCompany(brief, figure, arrangement, 1)(members[0].pose, calm);
  const own = lying.length > 0 ? lying : parts.filter(({ of }) => of === work.thing);
  if (own.length === 0) return undefined;
  const { way } = work;
  if (way === "given") return handedOver(members, about, own);
  if (way === "uncovered") return liftLid(members, about, own);
  if (way in becoming) return changing(members, about, own, { ...work, way: way as "bitten" });
  return pieceByPiece(members, [...new Set([...about, ...own])], own, work, seconds);
}

/** `own` is what is worked at, among all that stands there. */
function pieceByPiece(
  members: readonly Member[],
  still: readonly Part[],
  own: readonly Part[],
  work: Handiwork,
  seconds: number,
): Bench {
  const { middle, wide } = extentOf(own);
  const [count, stroke] = tools[work.thing] ?? [0];
  const tool = own.slice(own.length - count);
  // Boards and plates carry the rest, and stay, as does a flame.
  const most = (0.55 * wide) / members.length;
  const isSmall = (part: Part) => !part.material.glow && extentOf([part]).wide < most;
  const small = own.filter((part) => !tool.includes(part) && isSmall(part));
  const pieces = small.length > 2 ? small : [];
  const turns = turnsWith(pieces, members, work, { middle, wide }, seconds);
  const rest = still.filter((part) => !pieces.includes(part) && !tool.includes(part));
  const handle = stroke && extentOf(tool.slice(-1)).middle;
  const change = (parts: Part[]) => parts.filter(({ of }) => of !== work.thing);
  return {
    middle,
    wide,
    at(done) {
      const now = done * turns.length;
      const moves = turns.map((turn, index) => moveIn(turn, work.way, now - index));
      const pushed = grow(stroke ?? [0, 0, 0], 0.5 - 0.5 * Math.cos(done * seconds * 5.5));
      const touches = members.map((_, index) =>
        handle && index === 0
          ? { point: add(handle, add(pushed, PALM)), reach: 1 }
          : moves.find(({ touch }, turn) => touch && turns[turn]!.worker === index)?.touch,
      );
      const shown = moves.flatMap(({ parts }) => parts);
      return { touches, change, still: [...rest, ...placed(tool, moved(...pushed)), ...shown] };
    },
  };
}

/** Wherever it is, in hands or on a table, it becomes something else. Whoever parts it draws a half to their side. */
function changing(
  [first]: readonly Member[],
  about: readonly Part[],
  own: readonly Part[],
  { way, thing, tint }: Handiwork & { way: keyof typeof becoming },
): Bench {
  const changed = (parts: readonly Part[], done: number) => {
    const had = parts.filter(({ of }) => of === thing);
    const rest = parts.filter(({ of }) => of !== thing);
    return had.length > 0 ? [...rest, ...becoming[way](had, done, tint)] : rest;
  };
  const extent = extentOf(own);
  const tip = way === "parted" && first ? tipOf(first) : undefined;
  return {
    ...extent,
    at: (done) => ({
      still: changed(about, done),
      // Nobody bites at the same time as others.
      change: (parts, index) => changed(parts, done - (way === "bitten" ? 0.06 * index : 0)),
      touches: tip && [
        { point: add(tip, [0.34 * extent.wide * smooth(0.12, 0.5, done), 0, 0]), reach: 1 },
      ],
    }),
  };
}

/** Out of one hand into another, which has it from then on. */
function handedOver(
  [giver, taker = giver]: Arrangement["members"],
  about: readonly Part[],
  own: readonly Part[],
): Bench {
  const [from, to] = [tipOf(giver), onHead(taker, [0, 2.1, 2.8])];
  const way = less(to, from);
  const step = grow(way, 1 / Math.hypot(...way));
  const [first, half] = [add(from, grow(step, -1.8)), between(from, to, 0.5)];
  const of = own[0]?.of;
  return {
    ...extentOf(own),
    at(done) {
      const [out, met, back] = [
        smooth(0.1, 0.4, done),
        smooth(0.25, 0.5, done),
        smooth(0.55, 0.8, done),
      ];
      const point = between(between(first, half, out), to, back);
      return {
        touches: [
          { point: between(first, half, out), reach: 1 - back },
          { point: back > 0 ? point : half, reach: met },
        ],
        change: (parts) => parts.filter((part) => part.of !== of),
        still: [...about, ...placed(own, moved(...less(point, from)))],
      };
    },
  };
}

/** What is made comes in its order, each piece under the hand of whoever is next to its place; players take turns. */
function turnsWith(
  pieces: readonly Part[],
  members: readonly Member[],
  { way }: Handiwork,
  { middle, wide }: Pick<Bench, "middle" | "wide">,
  seconds: number,
): Turn[] {
  const workers = range(members.length).filter((index) => index === 0 || members[index]!.pose.at);
  const count = Math.min(pieces.length, Math.max(2, Math.round(seconds / TURN)));
  const all = pieces.map((piece) => ({ piece, at: extentOf([piece]).middle }));
  const left = [...all];
  const far = (one: Vec, other: Vec) => Math.hypot(...less(one, other));
  return range(count).map((turn): Turn => {
    const player = tipOf(members[workers[turn % workers.length]!]!);
    if (way === "moved") left.sort((one, other) => far(one.at, player) - far(other.at, player));
    const taken = left.splice(0, Math.ceil(left.length / (count - turn)));
    const home = grow(
      taken.map(({ at }) => at).reduce((one, other) => add(one, other)),
      1 / taken.length,
    );
    const [worker = 0] = workers.toSorted(
      (one, other) => far(tipOf(members[one]!), home) - far(tipOf(members[other]!), home),
    );
    const ahead: Vec = [middle[0], home[1], middle[2]];
    const isFree = (place: Vec) => all.every(({ at }) => far(at, place) > FREE * wide);
    const next = range(6)
      .map((step) => between(home, ahead, 0.25 + 0.2 * step))
      .find(isFree);
    const isMade = way === "made";
    const hand = isMade ? between(tipOf(members[worker]!), home, 0.5) : home;
    const to = isMade ? home : (next ?? home);
    return { worker, pieces: taken.map(({ piece }) => piece), hand, from: home, to };
  });
}

/** Where its pieces are at a part of a turn, below 0 before it and above 1 after it, with the hand on them. */
function moveIn({ pieces, hand, from, to }: Turn, way: Handiwork["way"], part: number) {
  const whole = less(to, from);
  const far = smooth(0.28, 0.72, part);
  const lift = 0.3 * Math.hypot(...whole) * Math.sin(far * Math.PI);
  const step = add(grow(whole, far), [0, -lift, 0]);
  const isGone = way === "made" && part < 0.4;
  const reach = smooth(0, 0.25, part) * smooth(1, 0.78, part);
  return {
    parts: isGone ? [] : placed(pieces, moved(...step)),
    touch: part >= 0 && part < 1 ? { point: add(hand, step), reach } : undefined,
  };
}
