import { shapePet } from "../animals/pets";
import { acts } from "../figures/acts";
import { type Pose, same, standing } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, type Person } from "../figures/person";
import { stands } from "../places/furniture";
import { decorOf } from "../places/rooms";
import { mix, white } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import {
  ball,
  between,
  form,
  moved,
  type Part,
  type Place,
  placed,
  put,
  setAt,
  stretched,
  turned,
  within,
} from "../renderer/sculpt";
import { shapeThing, type ThingName } from "../things/things";
import type { Arrangement, Figure, Member } from "./arrangement";
import type { Brief } from "./brief";
import { lyingOn } from "./furnish";
import { inHands, type Sides } from "./inHands";
import { kitOf } from "./kit";
import { isClose } from "./subject";

/** Everyone with all that they have and what is around them, to be seen in any pose. */
export function createCompany(
  brief: Brief,
  figure: Figure,
  arrangement: Arrangement,
  zoom: number,
) {
  const { members, pet, tilt } = arrangement;
  const acting = members.map((member, index) =>
    createMember(brief, figure, member, zoom, index === 0 ? figure.baby : undefined),
  );
  const still = standingAbout(brief, figure, arrangement);
  return (told: Pose, expression: Expression): Part[] => {
    const all = acting.flatMap((act, index) =>
      act(index === 0 || told.isShared ? told : members[index]!.pose, expression),
    );
    const animal = pet ? petAt(pet, brief, figure, told, zoom) : [];
    return placed([...all, ...still, ...animal], tilt);
  };
}

/** A thing in the colour that words give to it. */
function thingOf(name: ThingName, { colours, seed }: Brief, { tints }: Figure): Part[] {
  const tint = tints?.get(name);
  const own = tint && { main: tint };
  return shapeThing(name, { ...colours, ...own, tint, random: createRandom(seed) });
}

/** Tables, and all that nobody has in their hands. */
function standingAbout(brief: Brief, figure: Figure, { items, boards }: Arrangement): Part[] {
  const random = () => createRandom(brief.seed);
  const decor = decorOf(brief.colours, random());
  return [
    ...items.flatMap(({ name, place }) => placed(thingOf(name, brief, figure), place)),
    ...boards.flatMap(({ name, place, top: high, wide }) => {
      const { parts, top, half } = stands[name](decor, random());
      // Low ones for children are as deep as others.
      const tall = high / top,
        size = Math.max(tall, 2.5);
      const long = (wide ?? Math.min(half[0] * size, 4.4)) / half[0];
      return placed(parts, within(place, stretched(long, tall, size)));
    }),
  ];
}

/** One of them with what they have, wherever their hands are. */
function createMember(brief: Brief, figure: Figure, member: Member, zoom: number, baby?: Person) {
  const { person, build, place, pose: own, way, doing } = member;
  const { near, holds, also } = doing;
  const actor = createActor(person, zoom, isClose(figure.shot));
  // Small ones sit higher at a table than they would on the floor.
  const soleY = buildOf(figure.person).soleY - put(place, [0, 0, 0])[1];
  const around = kitOf(own, { ...build, soleY }, brief, near && thingOf(near, brief, figure));
  const hold = (name: ThingName | undefined, pose: Partial<Pose> = {}) =>
    name && inHands(name, thingOf(name, brief, figure), pose, build, actor.skin);
  // They stand on a board.
  const held = own.on === "board" ? undefined : hold(holds, own);
  const tool = hold(own.tool),
    second = hold(also);
  const child = baby && inArms(baby, zoom);
  const grips = [Boolean(second), [held, tool].some((one) => one?.grip === "fist")] as const;
  return (told: Pose, expression: Expression) => {
    const pose = settled(member, told);
    const { parts, hands, feet } = actor.pose({ ...pose, grips }, expression);
    const [left, right] = hands;
    const all = [
      ...placed(parts, lyingOn(own, build)),
      ...[held, tool].flatMap((one) => one?.at(hands) ?? []),
      ...(second?.at([right, left]) ?? []),
      ...(child?.(hands) ?? []),
      ...around(feet),
    ];
    return placed(all, within(place, turned((pose.facing ?? 0) * way)));
  };
}

/** Whoever sits, rides or has their hands full goes on with it, whatever else they do. */
function settled({ pose: own }: Member, told: Pose): Pose {
  if (!own.on && !own.at && !own.grip && !own.isMet) return told;
  const { hips, feet, facing = 0 } = own;
  const [left, right] = own.hands;
  const hands =
    own.on && !own.grip && !own.at
      ? told.hands
      : ([between(left, told.hands[0], 0.07), between(right, told.hands[1], 0.07)] as const);
  // Whoever walks goes on with their hands full.
  if (told.isShared && !own.on && !own.at) return { ...told, hands };
  return { ...told, hips, feet, hands: own.on === "mount" ? own.hands : hands, facing };
}

/** An animal that looks where its friend looks: on the floor, in their arms, or running at their side. */
function petAt(
  place: Place,
  { colours, seed }: Brief,
  { pet: animal, hugs, dozes, pose: own }: Figure,
  { head: [yaw, , roll], feet, facing = 0, isShared }: Pose,
  detail: number,
): Part[] {
  if (!animal) return [];
  const making = { ...colours, random: createRandom(seed) };
  const isOnTheWay = isShared && !hugs && /walk|run|ride/.test(own);
  const gait = isOnTheWay && !dozes ? stepsOf(feet) : undefined;
  const pose = {
    wave: 0,
    blink: dozes ? 1 : 0,
    head: [yaw * 0.6, 0.03, -roll] as const,
    gait,
    lies: dozes,
  };
  const parts = shapePet({ animal }, making, seed, pose, detail);
  return placed(parts, within(place, turned(gait === undefined ? -0.2 : facing)));
}

/** How many steps someone has made, by the place of their left foot. */
function stepsOf([[, up, ahead]]: Pose["feet"]): number {
  const part = Math.max(-1, Math.min(1, ahead / 1.35));
  const rest = Math.sqrt(1 - part * part);
  return Math.atan2(part, up > 0 ? rest : -rest) / (2 * Math.PI);
}

/** A child, held before the chest; a small one is wrapped in a cloth. */
function inArms(child: Person, zoom: number) {
  const { pose } = createActor(child, zoom, false);
  const wrapped = { colour: mix(child.colours.main, white, 0.6), fuzz: 0.6, soft: 0.4 };
  const { isBaby } = child;
  const own = { ...(isBaby ? standing : acts.sit(0)), hands: same([-0.1, 0.4, 0.4]) };
  const { parts } = pose(own, { ...calm, smile: 0.8, blink: isBaby ? 1 : 0 });
  if (isBaby) parts.push(form(ball([0, 4, 0.1], [1.35, 3.1, 1.1], 0.15, 30), wrapped));
  const held = isBaby
    ? setAt([0.9, -0.7, 0.25], -0.2, 0.1, 1.05, 0.46)
    : setAt([0.75, -4.1, 0.5], -0.5, 0, 0.08, 0.62);
  return ([left, right]: Sides): Part[] =>
    placed(parts, within(moved(...between(left, right, 0.5)), held));
}
