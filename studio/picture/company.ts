import { FOOT, shapePet } from "../animals/pets";
import type { Build, Pose } from "../figures/body";
import type { Expression } from "../figures/face";
import { grasp } from "../figures/limbs";
import { buildOf, createActor, type Person } from "../figures/person";
import { type PoseName, poses, SEAT } from "../figures/poses";
import { indoors } from "../places/indoors";
import { tone } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import {
  ball,
  box,
  form,
  here,
  type Material,
  moved,
  type Part,
  type Place,
  placed,
  put,
  turned,
  type Vec,
  within,
} from "../renderer/sculpt";
import { isBig, isInSky, shapeThing, type ThingName } from "../things/things";
import type { Brief } from "./brief";
import { isClose, type Subject } from "./subject";

export type Figure = Extract<Subject, { kind: "person" }>;

/** Someone with all whom and what they have around them, to be seen in any pose. */
export function createCompany(brief: Brief, figure: Figure, zoom: number) {
  const { person, shot, holds, near, pet, tint, beside = [], laid = [] } = figure;
  const build = buildOf(person);
  const actor = createActor(person, zoom, isClose(shot));
  const thingOf = (name: ThingName) =>
    shapeThing(name, { ...brief.colours, tint, random: createRandom(brief.seed) });
  const isKicked = figure.pose === "kick";
  const held = holds && !isKicked && inHand(holds, thingOf(holds), actor.skin);
  const joined = usedBy[figure.pose];
  const mount = near && joined ? placed(thingOf(near), joined(build, near)) : [];
  const still = [
    ...(isSeated(figure.pose) ? seat(build, brief) : []),
    ...(near && mount.length === 0
      ? placed(thingOf(near), within(moved(rowOf(figure).length * ASIDE, 0), behind(build, near)))
      : []),
    ...laid.flatMap((name, index) => placed(thingOf(name), placeOf(name, index, build, figure))),
    ...(shot === "half" && laid.some((name) => !isBig(name)) ? table(build, figure) : []),
  ];
  const settle = settled(brief, figure);
  const rest = settle(poses.rest(-0.6));
  const others = beside.map((other, index) => {
    const place = besideThem(other, index, figure);
    const friend = createActor(other, zoom, isClose(shot));
    const size = buildOf(other);
    const bench = figure.pose === "sit" ? seat(size, brief) : [];
    // Each rides one of their own.
    const own = near && figure.pose === "ride" ? placed(thingOf(near), saddled(size, near)) : [];
    return (pose: Pose, expression: Expression) => {
      const parts = [...friend.pose(pose, expression).parts, ...bench, ...own];
      const facing = figure.pose === "embrace" ? -1 : 1;
      return placed(parts, within(place, turned((pose.facing ?? 0) * facing)));
    };
  });
  return (told: Pose, expression: Expression): Part[] => {
    const pose = settle(told);
    const { parts, hand } = actor.pose({ ...pose, grips: Boolean(held) }, expression);
    const kicked = holds && isKicked ? placed(thingOf(holds), atFoot(build)) : [];
    const own = [...parts, ...(held ? held(hand) : []), ...kicked, ...mount];
    return [
      ...(pose.facing ? placed(own, turned(pose.facing)) : own),
      ...still,
      ...others.flatMap((other) => other(told.isShared ? settle(told) : rest, expression)),
      ...(pet ? petBeside(pet, brief, figure, { ...pose, feet: told.feet }, zoom) : []),
    ];
  };
}

/** Whoever sits or rides goes on with it, whatever else they do. */
function settled(brief: Brief, { pose: name, holds, hugs }: Figure): (pose: Pose) => Pose {
  const arms = hugs && { hands: poses.hug(0).hands };
  if (!isSeated(name) && name !== "ride") return (pose) => ({ ...pose, ...arms });
  const { hips, feet, hands, facing = 0 } = poses[name](turnOf(brief));
  if (name !== "sit") return (pose) => ({ ...pose, hips, feet, hands, facing });
  const shown = holds && { hands: [hands[0], poses.show(0).hands[1]] as const };
  return (pose) => ({ ...pose, hips, feet, facing, ...shown, ...arms });
}

const isSeated = (pose: PoseName) => pose === "sit" || pose === "play";

/** How far people in a picture are turned, from −1 to 1. */
export const turnOf = ({ side }: Brief) => side * -0.55;

/** A bench, or a stone outdoors. */
function seat({ hipY, soleY }: Build, { setting }: Brief): Part[] {
  const top = hipY + SEAT + 0.62;
  const high = (soleY - top) / 2;
  if (!(setting in indoors))
    return [
      form(ball([0, top + high, -0.9], [1.7, high, 1.1], 0.4), {
        colour: tone(0.62, 0.015, 80),
        soft: 0.4,
      }),
    ];
  const wood = { colour: tone(0.55, 0.07, 55), gloss: 0.2 };
  return [
    form(box([0, top + 0.15, -0.9], [1.5, 0.15, 0.9], 0.08), wood),
    ...[-1.25, 1.25].map((x) => form(box([x, top + high, -0.9], [0.13, high, 0.7], 0.05), wood)),
  ];
}

/** Below whoever rides, its head where they look; an animal is narrow enough for their legs. */
const saddled = ({ soleY }: Build, name: ThingName) =>
  within(
    moved(0, soleY, /^beast/.test(name) ? 0.2 : -0.3),
    within(
      turned(-Math.PI / 2, 0, 0, soleY * (/^beast/.test(name) ? 0.27 : 0.31)),
      [1, 0, 0, 0, 1, 0, 0, 0, 0.6, 0, 0, 0],
    ),
  );

/** A ball that has just been kicked. */
const atFoot = ({ soleY }: Build) => within(moved(0.35, soleY - 1.5, 3.5), turned(0, 0, 0, 0.42));

/** Where the hands of whoever stands at a table would lie on it. */
const topOf = ({ waistY, hipY }: Build) => (waistY + hipY) / 2 + 0.35;

/** Small things lie on the table or at their feet, large ones stand behind them. */
function placeOf(name: ThingName, index: number, build: Build, figure: Figure) {
  const { shot } = figure;
  const middle = (rowOf(figure).length * ASIDE) / 2;
  const side = index % 2 ? 1 : -1;
  if (isBig(name)) return within(moved(middle + side * 4.4, 0), behind(build, name));
  const [x = 0] = [[-1.35], [1.35], [0]][index] ?? [];
  return shot === "half"
    ? within(moved(middle + x, topOf(build), 1.75), turned(0, 0, 0, 0.42))
    : within(moved(middle + x * 1.7, build.soleY, 1.6), turned(0, 0, 0, 0.75));
}

function table(build: Build, figure: Figure): Part[] {
  const wide = rowOf(figure).length * ASIDE;
  const top = box([wide / 2, topOf(build) + 0.12, 1.7], [2.9 + wide / 2, 0.12, 0.85], 0.06);
  return [form(top, { colour: tone(0.6, 0.07, 60), gloss: 0.25 })];
}

/** The keys of a piano lie below the hands of whoever sits at it. */
const keyed = ({ soleY }: Build) =>
  within(moved(0, soleY, 3.4), turned(Math.PI, 0, 0, soleY * 0.24));

/** What belongs to a pose, and turns with whoever rides or plays it. */
export const usedBy: Partial<Record<PoseName, (build: Build, name: ThingName) => Place>> = {
  ride: saddled,
  play: keyed,
};

/** Something large stands at their side: a house further off than a horse. */
const behind = ({ soleY }: Build, name: ThingName) =>
  isInSky(name)
    ? within(moved(3, 1.7, -6), turned(0, 0, 0, 1.3))
    : /^toy/.test(name)
      ? within(moved(3.4, soleY, -5), turned(-0.2, 0, 0, 3.4))
      : within(moved(soleY * 0.36, soleY, -1.8), turned(-0.5, 0, 0, soleY * 0.21));

/** How far apart people stand. */
const ASIDE = 2.5;

const isChild = ({ age }: Person) => age === "girl" || age === "boy";

/** Those who stand beside the first; children stand before grown-ups, unless there is only one of each. */
export const rowOf = ({ person, beside = [] }: Pick<Figure, "person" | "beside">) =>
  beside.length > 1 && !isChild(person) ? beside.filter((one) => !isChild(one)) : beside;

/** Someone on the same floor: in a row to the right of the first, or before it. */
function besideThem(one: Person, index: number, figure: Figure) {
  const { shot, person, beside = [], pose } = figure;
  const floor = buildOf(person).soleY - buildOf(one).soleY;
  const aside = isClose(shot) ? 1.85 : pose === "embrace" ? 1.7 : ASIDE;
  const row = rowOf(figure);
  const place = row.indexOf(one);
  if (place >= 0) return moved(aside * (place + 1), floor, -0.35);
  const before = beside.length - row.length;
  const middle = (row.length * aside) / 2;
  return moved(middle + (index - row.length - (before - 1) / 2) * 2.2, floor, 1.2);
}

/** How many steps someone has made, by the place of their left foot. */
function stepsOf([[, up, ahead]]: Pose["feet"]): number {
  const part = Math.max(-1, Math.min(1, ahead / 1.35));
  const rest = Math.sqrt(1 - part * part);
  return Math.atan2(part, up > 0 ? rest : -rest) / (2 * Math.PI);
}

/** An animal that looks where its friend looks: on the floor, in their arms, or running at their side. */
function petBeside(
  animal: NonNullable<Figure["pet"]>,
  { colours, seed }: Brief,
  figure: Figure,
  { head: [yaw, , roll], hips, feet, facing = 0, isShared }: Pose,
  detail: number,
): Part[] {
  const { person, shot, hugs, dozes, pose: own, laid = [] } = figure;
  const making = { ...colours, random: createRandom(seed) };
  const gait = isShared && !hugs && own !== "sit" ? stepsOf(feet) : undefined;
  const pose = {
    wave: 0,
    blink: dozes ? 1 : 0,
    head: [yaw * 0.6, 0.03, -roll] as const,
    gait: dozes ? undefined : gait,
    lies: dozes,
  };
  const floor = buildOf(person).soleY - FOOT * 0.9;
  const low = hips.move[1];
  const row = rowOf(figure).length * ASIDE;
  const [place, size] = hugs
    ? [moved(0.15, 2.75 + low, 1.2 + hips.move[2]), 0.6]
    : isClose(shot)
      ? [moved(1.5, 1.3 + low, 0.5), 0.72]
      : shot === "half"
        ? [moved(row + 1.95, (laid.length > 0 ? 2.4 : 3.5) + low, laid.length > 0 ? 0 : 1), 1.05]
        : [moved(row + (own === "ride" ? 4.4 : 2.4), floor, 0.6), 0.9];
  const parts = shapePet({ animal }, making, seed, pose, detail);
  return placed(parts, within(place, turned(gait === undefined ? -0.2 : facing, 0, 0, size)));
}

/** Hands hold a thing at this height, in its own measure. */
const GRIP = -0.62;

/** Whoever holds an umbrella stands below it. */
const overHead = within(moved(0.5, GRIP), turned(0, 0, 0.06, 4.6));

/** A thing with fingers around it, wherever the hand is. */
function inHand(name: ThingName, made: Part[], skin: Material) {
  // Its shadow would lie on their face.
  const thing =
    name === "umbrella"
      ? placed(made, overHead).map((part) => ({ ...part, around: part.open === true }))
      : made;
  if (/[🪁🎈]/u.test(name))
    return ([x, y, z]: Vec) => placed(thing, within(moved(x + 0.7, y - 0.4, z - 0.4), turned(0)));
  const isWide = /[🎸🎻🎷🎣🏹🗡🧳🥁]/u.test(name);
  if (isWide)
    return ([x, y, z]: Vec) =>
      placed(thing, within(moved(x, y + 1.5, z + 0.35), turned(0.1, 0, 0.1, 1.15)));
  const parts = [...thing, ...grasp(GRIP, ...girth(thing), skin)];
  return ([x, y, z]: Vec) =>
    placed(parts, within(moved(x - 0.12, y + 0.3, z + 0.42), turned(0.1, 0, -0.06, 0.46)));
}

/** Half the width and half the depth of a thing where it is held. */
function girth(thing: readonly Part[]): readonly [number, number] {
  let wide = 0.1,
    deep = 0.1;
  for (const { sheet, place = here } of thing) {
    for (let at = 0; at < sheet.points.length; at += 3) {
      const point: Vec = [sheet.points[at]!, sheet.points[at + 1]!, sheet.points[at + 2]!];
      const [x, y, z] = put(place, point);
      // A toy has points that are no numbers.
      if (!(Math.abs(y - GRIP) <= 0.4)) continue;
      wide = Math.max(wide, Math.abs(x));
      deep = Math.max(deep, Math.abs(z));
    }
  }
  return [wide, deep];
}
