import type { Mood } from "../picture/mood";
import { type Colour, mix, tone } from "../renderer/colour";
import type { Random } from "../renderer/random";
import type { Part } from "../renderer/sculpt";
import { moved, placed, setAt } from "../renderer/space";
import { gold } from "../things/making";
import { shapeThing } from "../things/things";
import { DEEP, type Decor, lanternsAt, pendant, type Room } from "./furniture";
import { homes } from "./homes";
import { isLamp, isNight } from "./lamplight";
import { landscape } from "./landscape";
import { outlook } from "./outlook";
import { type Draw, panel } from "./panels";
import { shell } from "./shell";
import { venues } from "./venues";
import { workplaces } from "./workplaces";

export const rooms = { ...homes, ...workplaces, ...venues };

export type RoomName = keyof typeof rooms;

const roomOf = (decor: Decor, random: Random, mood: Mood): Room => ({
  ...decor,
  random,
  mood,
  side: mood.sun[0] < 0.5 ? -1 : 1,
});

/** What stands in a room, without its walls and its floor. */
export const piecesOf = (name: RoomName, decor: Decor, random: Random, mood: Mood): Part[] =>
  rooms[name](roomOf(decor, random, mood));

/** The colours of a room that goes with what is in the picture. */
export const decorOf = (
  { main, second, accent }: { main: Colour; second: Colour; accent: Colour },
  random: Random,
): Decor => ({
  wall: mix(main, tone(0.93, 0.02, 70), 0.85),
  floor: tone(random.between(0.45, 0.72), 0.06, 60),
  cloth: mix(main, second, random.next() * 0.4),
  accent,
  wood: tone(random.between(0.4, 0.65), 0.08, 55),
});

/** Walls that tell at once what kind of room it is; the others have the colours of the picture. */
// biome-ignore format: a short table
const walls: Partial<Record<RoomName, Colour>> = {
  cafe: tone(0.62, 0.06, 165), restaurant: tone(0.66, 0.09, 45), library: tone(0.62, 0.06, 60),
  kitchen: tone(0.92, 0.03, 95), ward: tone(0.93, 0.025, 200), class: tone(0.93, 0.04, 95),
  office: tone(0.88, 0.012, 250), station: tone(0.86, 0.015, 240), gym: tone(0.5, 0.02, 255),
  bath: tone(0.86, 0.05, 195), cinema: tone(0.22, 0.04, 20), hearth: tone(0.72, 0.07, 60),
  workshop: tone(0.62, 0.03, 70), tavern: tone(0.62, 0.07, 65), salon: tone(0.9, 0.03, 20),
  hall: tone(0.92, 0.015, 230), lift: tone(0.78, 0.012, 250), carriage: tone(0.88, 0.01, 240),
};

/** Where nothing else is on the wall behind; elsewhere things hang above it. */
const hasFreeWall = /^(?:living|bedroom|restaurant|ward|hearth|stove|bath)$/;

/** A painting of mountains at a lake. */
const lakes =
  ({ mood, random }: Room): Draw =>
  (pen, wide, tall) => {
    pen.scale(tall, tall);
    const land = landscape(["green", "lake", "boats"], true);
    land.back({ pen, wide: wide / tall, mood, random });
  };

/** High enough to be seen beside whoever stands before it. */
function hangings(room: Room, isHigh: boolean): Part[] {
  const { hung = [], cloth, accent, random, side, clock } = room;
  // Whoever is there stands on the side of the sun; across from them two hang one below the other.
  const free = -1.9 * side;
  return hung.flatMap((name, index) => {
    const low = hung.length > 1 ? -4.2 + (index % 2) * 1.25 : -3.65;
    if (name === "toy 🖼" && !isHigh)
      return panel(
        [index < 2 ? free : -free, low, 0.95, hung.length > 1 ? 0.5 : 0.65],
        lakes(room),
        gold,
      );
    const place = isHigh
      ? setAt([index % 2 ? -free : free, -4.35, -DEEP + 0.9], 0, 0, 0, 0.26)
      : setAt([index < 2 ? free : -free, low, -DEEP + 0.25], 0, 0, 0, 0.36);
    return placed(shapeThing(name, { main: cloth, accent, random, clock }), place);
  });
}

/** A furnished room, seen from the height of one's eyes. */
export function furnish(name: RoomName, decor: Decor, mood: Mood, random: Random): Part[] {
  const wall = decor.paint ?? walls[name] ?? decor.wall;
  const room = roomOf({ ...decor, wall }, random, mood);
  const parts = [
    ...shell(room),
    ...(room.isGlazed ? outlook(room, [0, -2.55, 3.9, 2.5], 4, false) : []),
    ...rooms[name](room),
    ...hangings(room, !hasFreeWall.test(name)),
    ...(room.isFestive && name !== "restaurant" ? lanternsAt(-2.4, -1.2, 1.2, 2.4) : []),
  ];
  // Nobody sits in the dark.
  const isDark = isNight(mood) && !parts.some(isLamp);
  const lamps = isDark ? [-2.8, 2.8].flatMap((x) => pendant(decor.accent, x, -3.6)) : [];
  return placed([...parts, ...lamps], moved(0, 2.5));
}
