import { shapePet } from "../animals/pets";
import type { Pose } from "../figures/body";
import type { Expression } from "../figures/face";
import { stands } from "../places/furniture";
import { indoors } from "../places/indoors";
import { decorOf } from "../places/rooms";
import { createRandom } from "../renderer/random";
import { type Part, partsOf } from "../renderer/sculpt";
import { type Place, placed, stretched, turned, within } from "../renderer/space";
import { shapeServed } from "../things/things";
import type { Arrangement, Figure } from "./arrangement";
import type { Brief } from "./brief";
import { createMember, thingOf } from "./member";
import { hauled, ropeThrough } from "./shared";

/** Everyone with all that they have and what is around them, to be seen in any pose. */
export function createCompany(
  brief: Brief,
  figure: Figure,
  arrangement: Arrangement,
  zoom: number,
) {
  const { members, pet, friends, tilt } = arrangement;
  const acting = members.map((_, index) => createMember(brief, figure, arrangement, index, zoom));
  const still = standingAbout(brief, figure, arrangement);
  return (told: Pose, expression: Expression) => {
    // Whoever does something else doesn't sleep.
    const awake = figure.acts ? { ...expression, blink: 0 } : expression;
    const all = acting.map((act, index) =>
      act(
        index === 0 || (told.isShared && !figure.acts && figure.pose !== "tug")
          ? told
          : members[index]!.pose,
        index === 0 ? expression : awake,
      ),
    );
    const animal = pet ? petAt(pet, brief, figure, told, zoom) : [];
    const [next, ...rest] = figure.friends ?? [];
    const others =
      friends && next
        ? petAt(
            friends,
            brief,
            {
              ...figure,
              pet: next,
              friends: rest,
              coats: figure.coats?.slice(1),
              fetched: undefined,
              hugs: false,
            },
            told,
            zoom,
          )
        : [];
    const parts = all.flatMap((one) => one.parts);
    if (figure.pose === "haul" && figure.near)
      parts.push(
        ...hauled(
          thingOf(figure.near, brief, figure),
          all.map(({ hold }) => hold),
        ),
      );
    if (figure.pose === "tug") parts.push(...ropeThrough(all.map(({ hold }) => hold)));
    return {
      parts: placed([...parts, ...still, ...animal, ...others], tilt),
      /** Where heads from photos belong. */
      heads: all.flatMap(({ wear, head }) => (wear ? [{ wear, place: within(tilt, head) }] : [])),
    };
  };
}

/** Tables, and all that nobody has in their hands. */
function standingAbout(brief: Brief, figure: Figure, { items, boards }: Arrangement): Part[] {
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
  { pet: animal, friends, coats, fetched, tints, hugs, dozes, isAboard, pose: own, legs }: Figure,
  { head: [yaw, , roll], feet, facing = 0, isShared }: Pose,
  detail: number,
): Part[] {
  if (!animal) return [];
  const making = { ...colours, random: createRandom(seed) };
  const isOnTheWay = isShared && !hugs && !isAboard && /walk|lead|run|ride/.test(`${own} ${legs}`);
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
