import { KICK, LEAP, PICK, RAISED, swing, THROW } from "../figures/motions";
import { buildOf } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { Figure } from "../picture/subject";
import type { Part } from "../renderer/sculpt";
import { about, here, moved, type Place, placed, turned, type Vec } from "../renderer/space";
import { extentOf } from "./handiwork/becoming";

/** Where a thing is that somebody is busy with, if it is still there; `floor` is how low they stand. */
type Flight = (own: readonly Part[], time: number, floor: number) => Place | undefined;

const flights: Partial<Record<PoseName, Flight>> = {
  /** A ball goes up from the foot that kicks it, and comes back there. */
  kick(_, time) {
    const way = (time / KICK + 0.4) % 1;
    return moved(0, -12 * way * (1 - way));
  },
  /** A broom swings below their hands. */
  sweep(own, time) {
    const { middle, top } = extentOf(own);
    const hands: Vec = [middle[0], top + 0.4 * (middle[1] - top), middle[2]];
    return about(hands, turned(0, 0, 0.3 * (0.5 - swing(1.5, time))));
  },
  /** A rope is below their feet while they are in the air. */
  skip(own, time) {
    const { middle, top } = extentOf(own);
    return about([middle[0], top, 0.5], turned(0, (time / LEAP) * 2 * Math.PI));
  },
  /** Through the hoop, and down. */
  dunk(_, time) {
    const now = Math.max(0, (time % THROW) - RAISED);
    const far = Math.min(1, 2 * now);
    return moved(2.9 * far, 0.3 * far - 2.4 * Math.sin(far * Math.PI) + fall(now - 0.5));
  },
  /** Whoever throws something has the next one in their hand when they begin again. */
  raise([part], time) {
    const now = Math.max(0, (time % THROW) - RAISED);
    return /⚪|bouquet/u.test(part?.of ?? "") ? moved(7 * now, fall(now) - 5 * now) : here;
  },
  /** To the ground and back into their hand. */
  bounce(own, time, floor) {
    const { middle, top } = extentOf(own);
    return moved(0, (floor + top - 2 * middle[1]) * Math.abs(Math.sin(4.5 * time)));
  },
  /** Bubbles rise, and the next ones come. */
  bubble: ([part], time) =>
    /🫧/u.test(part?.of ?? "") ? moved(1.2 * (time % 2.4), -2.6 * (time % 2.4)) : here,
  /** What was picked lies in its basket. */
  pick: (_, time) => (time % PICK > PICK / 2 ? undefined : here),
};

/** On its line. */
const inWind: Flight = (own, time) => {
  const { middle, top } = extentOf(own);
  const hand: Vec = [middle[0] - 1, 2 * middle[1] - top, middle[2]];
  return about(hand, turned(0, 0, 0.2 * Math.sin(1.4 * time) + 0.08 * Math.sin(3.1 * time)));
};

const fall = (time: number) => 9 * Math.max(0, time) ** 2;

/** To and fro with all that carries them, below where its ropes are tied. */
const swinging = (time: number) => (parts: Part[]) => {
  const { middle, top } = extentOf(parts);
  const way = Math.sin(2.1 * time);
  return placed(parts, about([middle[0], top, middle[2]], turned(0, 0.3 * way, 0.1 * way)));
};

/** What becomes of the thing that somebody has in their hands while they are busy with it. */
export function busyWith({ pose, holds, person }: Figure, time: number) {
  if (pose === "rock") return swinging(time);
  const flight = /[🪁🎈]/u.test(holds ?? "") ? inWind : flights[pose];
  if (!flight) return undefined;
  return (parts: Part[]): Part[] => {
    const own = parts.filter(({ of }) => of === holds);
    const rest = parts.filter(({ of }) => of !== holds);
    const place = own.length > 0 && flight(own, time, buildOf(person).soleY);
    return place ? [...rest, ...placed(own, place)] : rest;
  };
}
