import { shapePet } from "../animals/pets";
import type { Pose } from "../figures/body";
import type { Expression } from "../figures/face";
import { stands } from "../places/furniture";
import { indoors } from "../places/indoors";
import { decorOf } from "../places/rooms";
import { hex, tone } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import { box, form, type Part, partsOf, tube } from "../renderer/sculpt";
import {
  add,
  between,
  moved,
  type Place,
  placed,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { reachOf } from "../things/holding";
import { shapeServed } from "../things/things";
import type { Arrangement } from "./arrangement";
import { createMember, thingOf } from "./arrangement/createMember";
import type { Brief } from "./brief";
import type { Touch } from "./reaching";
import type { Figure } from "./subject";

/** A moment of a film: what differs then from a picture. */
export interface Moment {
  /** How somebody else is. `usual` is their own pose, if they don't do what the first does. */
  others?(index: number, usual?: Pose): readonly [Pose, Expression];
  /** How far aside somebody is from their place. */
  aside?(index: number): number;
  /** What stands around, and where the hands of each are that work on it. */
  still?: readonly Part[];
  touches?: readonly (Touch | undefined)[];
  /** What becomes of somebody with all that they have. */
  change?(parts: Part[], index: number): Part[];
}

/** Everyone with all that they have and what is around them, to be seen in any pose. */
export function createCompany(
  brief: Brief,
  figure: Figure,
  arrangement: Arrangement,
  zoom: number,
) {
  const { members, pet, friends, tilt } = arrangement;
  const acting = members.map((_, index) => createMember(brief, figure, arrangement, index, zoom));
  const usual = standingAbout(brief, figure, arrangement);
  return (told: Pose, expression: Expression, moment: Moment = {}) => {
    const { aside, still = usual, touches } = moment;
    // Whoever does something else doesn't sleep.
    const awake = figure.acts ? { ...expression, blink: 0 } : expression;
    const isLed = told.isShared && !figure.acts && figure.pose !== "tug";
    const all = acting.map((act, index) => {
      const own = isLed ? undefined : members[index]!.pose;
      const feeling = { ...awake, ...members[index]!.person.feels };
      const [pose, face] =
        index === 0 ? [told, expression] : (moment.others?.(index, own) ?? [own ?? told, feeling]);
      const one = act(pose, face, touches?.[index]);
      if (!aside) return one;
      const way = moved(aside(index), 0);
      return { ...one, parts: placed(one.parts, way), head: within(way, one.head) };
    });
    const [next, ...rest] = figure.friends ?? [];
    const coats = figure.coats?.slice(1);
    const led = { ...figure, pet: next, friends: rest, coats, fetched: undefined, hugs: false };
    const animals = [
      ...(pet ? petAt(pet, brief, figure, told, zoom) : []),
      ...(friends ? petAt(friends, brief, led, told, zoom) : []),
    ];
    const parts = all.flatMap((one, index) => moment.change?.(one.parts, index) ?? one.parts);
    const hands = all.map(({ hold }) => hold);
    if (figure.pose === "haul" && figure.near)
      parts.push(...hauled(thingOf(figure.near, brief, figure), hands));
    if (figure.pose === "tug") parts.push(...ropeThrough(hands));
    return {
      parts: placed([...parts, ...still, ...animals], tilt),
      /** Where heads from photos belong. */
      heads: all.flatMap(({ wear, head }) => (wear ? [{ wear, place: within(tilt, head) }] : [])),
    };
  };
}

/** Tables, and all that nobody has in their hands. */
export function standingAbout(
  brief: Brief,
  figure: Figure,
  { items, boards }: Arrangement,
): Part[] {
  const random = () => createRandom(brief.seed);
  const decor = decorOf(brief.colours, random());
  return [
    ...items.flatMap(({ name, place }) => placed(thingOf(name, brief, figure, shapeServed), place)),
    ...boards.flatMap(({ name, place, top: high, wide }) => {
      // Nobody has a counter under the sky.
      const own = name === "counter" && !(brief.setting in indoors) ? "table" : name;
      const { parts, top, half } = stands[own](decor, random());
      // Low ones for children are as deep as others.
      const tall = high / top,
        size = Math.max(tall, 2.5);
      const long = (wide ?? Math.min(half[0] * size, 4.4)) / half[0];
      return placed(parts, within(place, stretched(long, tall, size)));
    }),
  ];
}

/** An animal that looks where its friend looks: on the floor, in their arms, or running at their side. */
function petAt(
  place: Place,
  { colours, seed }: Brief,
  { pet: animal, friends, coats, fetched, tints, hugs, dozes, hasBasket, pose: own, legs }: Figure,
  { head: [yaw, , roll], feet, facing = 0, isShared }: Pose,
  detail: number,
): Part[] {
  if (!animal) return [];
  const making = { ...colours, random: createRandom(seed) };
  const isOnTheWay = isShared && !hugs && !hasBasket && /walk|lead|run|ride/.test(`${own} ${legs}`);
  const gait = isOnTheWay && !dozes ? stepsOf(feet) : undefined;
  const pose = {
    wave: 0,
    blink: dozes ? 1 : 0,
    head: [yaw * 0.6, 0.03, -roll] as const,
    gait,
    lies: dozes,
  };
  const carrying = fetched && { beside: [fetched], holds: "mouth" as const, tints };
  const pet = { animal, friends: hugs ? [] : friends, coats, ...carrying };
  const parts = partsOf(animal, shapePet(pet, making, seed, pose, detail));
  return placed(parts, within(place, turned(gait === undefined ? -0.2 : facing)));
}

/** How many steps someone has made, by the place of their left foot. */
function stepsOf([[, up, ahead]]: Pose["feet"]): number {
  const part = Math.max(-1, Math.min(1, ahead / 1.35));
  const rest = Math.sqrt(1 - part * part);
  return Math.atan2(part, up > 0 ? rest : -rest) / (2 * Math.PI);
}

/** As large as there is room for between two pairs of hands. */
function hauled(thing: Part[], [first, other = first]: readonly Vec[]): Part[] {
  if (!first || !other) return [];
  const { left, right, top } = reachOf(thing);
  const size = Math.min((other[0] - first[0] + 1.8) / (right - left), 5.4 / -top);
  const [x, y, z] = between(first, other, 0.5);
  return placed(thing, setAt([x - ((left + right) / 2) * size, y + 0.5, z], 0, 0, 0, size));
}

/** A long rope through all hands, with its ends behind the last of them. */
function ropeThrough(hands: readonly Vec[]): Part[] {
  const [first = [0, 0, 0], last = first] = [hands[0], hands.at(-1)];
  const end = ([x, y, z]: Vec, way: number): Vec => [x + way * 2.4, y + 1.6, z];
  const line = [end(first, -1), first, between(first, last, 0.5), last, end(last, 1)];
  const flag = add(between(first, last, 0.5), [0, 0.5, 0.1]);
  return [
    form(tube(line, 0.13), { colour: tone(0.72, 0.07, 75), fuzz: 0.3 }),
    form(box(flag, [0.12, 0.6, 0.05], 0.04), { colour: hex("#c8201c") }),
  ];
}
