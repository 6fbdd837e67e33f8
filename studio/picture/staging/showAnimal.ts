import type { Canvas } from "@napi-rs/canvas";
import { FOOT, shapePet } from "../../animals/pets";
import type { AnimalPose } from "../../animals/pose";
import { type StandName, stands } from "../../places/furniture";
import { decorOf } from "../../places/rooms";
import type { Camera } from "../../renderer/camera";
import type { Colour } from "../../renderer/colour";
import { createRandom } from "../../renderer/random";
import { render } from "../../renderer/render";
import { type Part, partsOf } from "../../renderer/sculpt";
import { about, moved, placed, setAt, stretched, turned, within } from "../../renderer/space";
import { reachOf } from "../../things/holding";
import type { Making } from "../../things/making";
import { shapeThing, stone, type ThingName } from "../../things/things";
import type { Brief } from "../brief";
import type { Animal, Shot } from "../subject";
import { type Frame, ground, middleOf, sink } from "./frame";

/** How large an animal is in each shot. */
const nearness: Record<Shot, number> = { face: 2.1, close: 1.6, half: 1, full: 1, far: 0.45 };

/** An animal that runs to one side, after so many steps; it looks at the viewer. */
export const running = ({ side }: Brief, gait: number): AnimalPose => ({
  head: [-side * 0.5, 0.04, 0],
  wave: 0,
  blink: 0,
  turn: side * 1.1,
  gait,
});

/** How an animal keeps still in a picture: some lift a paw, others are caught in a leap. */
export function restOf(brief: Brief): AnimalPose {
  const { seed, side, subject } = brief;
  if (subject.kind === "animal" && subject.runs) return { ...running(brief, 0.25), hop: 0.15 };
  if (subject.kind === "animal" && subject.watches)
    return { head: [0, -0.12, 0], wave: 0, blink: 0, turn: side * 0.95, lies: subject.lies };
  if (subject.kind === "animal" && subject.lies)
    return {
      head: [-side * 0.4, subject.sleeps ? -0.05 : 0.05, side * 0.1],
      wave: 0,
      blink: subject.sleeps ? 1 : 0,
      turn: side * (subject.friends ? 0.5 : 0.75),
      lies: true,
    };
  if (subject.kind === "animal" && subject.isAside)
    return { head: [0, 0.04, 0], wave: 0, blink: 0, turn: side * 1.35 };
  const random = createRandom(seed);
  return {
    head: [-side * 0.3, 0.04, side * random.between(0.05, 0.18)],
    wave: random.chance(0.4) ? random.between(0.6, 1) : 0,
    blink: subject.kind === "animal" && subject.sleeps ? 1 : 0,
  };
}

export function animalCamera(frame: Frame, pet: Animal): Camera {
  const { brief, width, height } = frame;
  const { headroom = pet.hat ? 0.06 : 0 } = brief;
  // What it runs after or looks at has room before it.
  const isChasing = (pet.runs || pet.watches) && pet.beside?.[0] && !pet.holds;
  const size =
    nearness[pet.shot ?? "half"] *
    (pet.friends || pet.beside?.[0] ? 0.82 : 1) *
    (pet.friends?.[1] ? 0.86 : 1) *
    (pet.runs || pet.lies ? 0.75 : 1) *
    // They are as long as two, and go from side to side.
    (pet.runs && pet.friends ? 0.76 : 1) *
    (pet.on || pet.under ? 0.85 : 1);
  const zoom = Math.min(height * 0.185, width * 0.24) * size * (1 - headroom);
  // From near, only its head and chest have room.
  const floor = pet.on || pet.under ? 0.76 : pet.swims ? 0.84 : 0.93;
  const y = size > 1.2 ? height * (0.46 + headroom) : height * floor - FOOT * zoom;
  // Its body follows its head.
  const isLong = pet.runs || pet.watches || (pet.lies && !pet.friends);
  const room = pet.runs || pet.lies ? 1.2 : 1.9;
  const behind = 1 + (pet.friends?.length ?? 0) - (isChasing ? room : 0);
  const ahead = isLong ? brief.side * zoom * behind : 0;
  return { zoom, x: width * middleOf(frame) + ahead, y, distance: 16 };
}

/** An animal with what it has and is on, and the camera that sees it. */
export function placeAnimal(frame: Frame, pet: Animal, pose: AnimalPose) {
  const { brief } = frame;
  const { colours, seed } = brief;
  const { lean = 0, hop = 0, turn = 0 } = pose;
  const camera = animalCamera(frame, pet);
  const making = { ...colours, random: createRandom(seed) };
  const parts = partsOf(pet.animal, shapePet(pet, making, seed, pose, camera.zoom));
  const leaning = within(moved(0, -hop), about([0, FOOT, 0], turned(turn, 0, lean)));
  const all = [
    ...placed(parts, leaning),
    ...(pet.under ? layBelow(pet.under, making) : []),
    ...(pet.on
      ? placed(
          standBelow(pet.on, brief, pet.seat),
          moved(0, pet.lies && pet.on === "sofa" ? 0.5 : 0),
        )
      : []),
  ];
  return { camera, parts: placed(all, turned(0, pet.on ? -0.12 : 0)) };
}

export function showAnimal(frame: Frame, pet: Animal, pose: AnimalPose): Canvas {
  const { mood, width, height } = frame;
  const { camera, parts } = placeAnimal(frame, pet, pose);
  const { zoom, x, y } = camera;
  const figure = render(width, height, camera, mood.light, parts);
  if (pet.swims) sink(figure, x, y + (FOOT - 0.7) * zoom, zoom);
  else if (!pet.on) ground(figure, x, y + FOOT * zoom, zoom, 0, mood);
  return figure;
}

/** Flat on the floor, and so wide that one sees it around an animal. */
function layBelow(name: ThingName, making: Making): Part[] {
  const parts = shapeThing(name, making);
  const { left, right, top } = reachOf(parts);
  const size = 4.6 / (right - left);
  const isUpright = -top > (right - left) / 2;
  const flat = placed(
    parts,
    within(
      stretched(size, size * 0.3, size),
      isUpright ? within(moved(0, 0, 1.45), turned(0, 1.5)) : moved(0, 0),
    ),
  );
  return placed(flat, moved(0, FOOT - 0.15 - reachOf(flat).top, 0.6));
}

/** A sofa, a sill or a table, its top at the feet of an animal. */
function standBelow(name: StandName | "rock", { colours, seed }: Brief, tint?: Colour): Part[] {
  if (name === "rock") return placed(stone(2.2), moved(0, FOOT + 0.05));
  const { parts, top } = stands[name](
    { ...decorOf(colours, createRandom(seed)), ...(tint && { cloth: tint, wood: tint }) },
    createRandom(seed),
  );
  const size = 2.4;
  return placed(parts, setAt([0, FOOT + top * size, 0], 0, 0, 0, size));
}
