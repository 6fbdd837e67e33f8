import { FOOT, shapePet } from "../animals/pets";
import type { Build, Pose } from "../figures/body";
import type { Expression } from "../figures/face";
import { grasp } from "../figures/limbs";
import { buildOf, createActor, type Person } from "../figures/person";
import { poses, SEAT } from "../figures/poses";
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
  placed,
  put,
  turned,
  type Vec,
  within,
} from "../renderer/sculpt";
import { shapeThing, type ThingName } from "../things/things";
import type { Brief } from "./brief";
import { isClose, type Subject } from "./subject";

export type Figure = Extract<Subject, { kind: "person" }>;

/** Someone with all whom and what they have around them, to be seen in any pose. */
export function createCompany(brief: Brief, figure: Figure, zoom: number) {
  const { person, shot, holds, near, pet, tint, beside = [] } = figure;
  const build = buildOf(person);
  const actor = createActor(person, zoom, isClose(shot));
  const thingOf = (name: ThingName) =>
    shapeThing(name, { ...brief.colours, tint, random: createRandom(brief.seed) });
  const held = holds && inHand(holds, thingOf(holds), actor.skin);
  const mount = near && figure.pose === "ride" ? placed(thingOf(near), saddled(build, near)) : [];
  const still = [
    ...(figure.pose === "sit" ? seat(build, brief) : []),
    ...(near && mount.length === 0 ? placed(thingOf(near), behind(build, near)) : []),
  ];
  const settle = settled(brief, figure);
  const rest = settle(poses.rest(-0.6));
  const others = beside.map((other, index) => {
    const place = besideThem(other, index, figure);
    const friend = createActor(other, zoom, isClose(shot));
    const bench = figure.pose === "sit" ? seat(buildOf(other), brief) : [];
    return (pose: Pose, expression: Expression) => {
      const parts = [...friend.pose(pose, expression).parts, ...bench];
      return placed(parts, within(place, turned(pose.facing ?? 0)));
    };
  });
  return (told: Pose, expression: Expression): Part[] => {
    const pose = settle(told);
    const { parts, hand } = actor.pose({ ...pose, grips: held !== undefined }, expression);
    const own = [...parts, ...(held?.(hand) ?? []), ...mount];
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
  if (name !== "sit" && name !== "ride") return (pose) => ({ ...pose, ...arms });
  const { hips, feet, hands, facing = 0 } = poses[name](turnOf(brief));
  if (name === "ride") return (pose) => ({ ...pose, hips, feet, hands, facing });
  const shown = holds && { hands: [hands[0], poses.show(0).hands[1]] as const };
  return (pose) => ({ ...pose, hips, feet, facing, ...shown, ...arms });
}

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

/** Something large stands at their side: a house further off than a horse. */
const behind = ({ soleY }: Build, name: ThingName) =>
  /^toy/.test(name)
    ? within(moved(3.4, soleY, -5), turned(-0.2, 0, 0, 3.4))
    : within(moved(soleY * 0.36, soleY, -1.8), turned(-0.5, 0, 0, soleY * 0.21));

/** Someone on the same floor: the first at the right of the picture, the next in front between the two. */
function besideThem(person: Person, index: number, { shot, person: other, holds }: Figure) {
  const floor = buildOf(other).soleY - buildOf(person).soleY;
  const aside = isClose(shot) ? 1.85 : 2.5;
  if (index === 0) return moved(aside, floor, -0.35);
  // What is held would hide the face of who stands before it.
  return moved(holds ? -aside * 0.7 : aside / 2, floor, 1);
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
  { person, shot, hugs, pose: own }: Figure,
  { head: [yaw, , roll], hips, feet, facing = 0, isShared }: Pose,
  detail: number,
): Part[] {
  const making = { ...colours, random: createRandom(seed) };
  const gait = isShared && !hugs && own !== "sit" ? stepsOf(feet) : undefined;
  const pose = { wave: 0, blink: 0, head: [yaw * 0.6, 0.03, -roll] as const, gait };
  const floor = buildOf(person).soleY - FOOT * 0.9;
  const low = hips.move[1];
  const [place, size] = hugs
    ? [moved(0.15, 2.75 + low, 1.2 + hips.move[2]), 0.6]
    : isClose(shot)
      ? [moved(1.5, 1.3 + low, 0.5), 0.72]
      : shot === "half"
        ? [moved(1.95, 3.5 + low, 1), 1.05]
        : [moved(own === "ride" ? 4.4 : 2.4, floor, 0.6), 0.9];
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
