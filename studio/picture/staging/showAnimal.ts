import type { Canvas } from "@napi-rs/canvas";
import { FOOT, shapePet } from "../../animals/pets";
import type { AnimalPose } from "../../animals/pose";
import { trickAt } from "../../animals/tricks";
import { type StandName, stands } from "../../places/furniture";
import { decorOf } from "../../places/rooms";
import type { Camera } from "../../renderer/camera";
import type { Colour } from "../../renderer/colour";
import { createRandom } from "../../renderer/random";
import { render } from "../../renderer/render";
import { type Part, partsOf } from "../../renderer/sculpt";
import { about, moved, placed, setAt, stretched, turned, within } from "../../renderer/space";
import { pointsOf, reachOf } from "../../things/holding";
import type { Making } from "../../things/making";
import { stone } from "../../things/plates";
import { shapeThing, type ThingName } from "../../things/things";
import type { Brief } from "../brief";
import { type Animal, isClose, type Shot } from "../subject";
import { cameraAround, type Frame, ground, sink } from "./frame";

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

/** Turned to the side that suits the picture. */
export const facing = ({ side }: Brief, pose: AnimalPose): AnimalPose => ({
  ...pose,
  turn: side * (pose.turn ?? 0.3),
});

/** How an animal keeps still in a picture: some lift a paw, others are caught in a leap. */
export function restOf(brief: Brief): AnimalPose {
  const { seed, side, subject } = brief;
  if (subject.kind === "animal" && subject.does) return facing(brief, trickAt(subject.does));
  if (subject.kind === "animal" && subject.runs) return { ...running(brief, 0.25), hop: 0.15 };
  if (subject.kind === "animal" && subject.watches)
    return { head: [0, -0.12, 0], wave: 0, blink: 0, turn: side * 0.95, lies: subject.lies };
  if (subject.kind === "animal" && subject.lies)
    return {
      head: [-side * 0.4, subject.sleeps ? -0.05 : 0.05, side * 0.1],
      wave: 0,
      blink: subject.sleeps ? 1 : 0,
      turn: side * 0.5,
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

/** An animal with all that is with it, as it is in this pose. */
function shapeAll({ colours, seed }: Brief, pet: Animal, pose: AnimalPose, detail: number): Part[] {
  const { lean = 0, hop = 0, turn = 0 } = pose;
  const making = { ...colours, random: createRandom(seed) };
  const parts = partsOf(pet.animal, shapePet(pet, making, seed, pose, detail));
  // It rolls over where it lies, whichever way it is turned.
  const leaning = about([0, FOOT, 0], turned(0, 0, lean));
  return placed(parts, within(moved(0, -hop), within(turned(turn), leaning)));
}

/** All of it is seen while it keeps still, or its head alone from near. */
export function animalCamera(frame: Frame, pet: Animal): Camera {
  const { brief, height } = frame;
  const { headroom = 0 } = brief;
  const { shot = "half", on, under, swims } = pet;
  const points = pointsOf(shapeAll(brief, pet, restOf(brief), ROUGH));
  // What carries it is below it.
  const low = on || under ? 0.16 : swims ? 0.09 : 0;
  const camera = cameraAround(frame, points, { most: 0.8 - headroom - low, nearest: 0.2 * height });
  const zoom = camera.zoom * nearness[shot];
  const feet = camera.y + FOOT * camera.zoom - height * low;
  return { ...camera, zoom, y: isClose(shot) ? height * (0.46 + headroom) : feet - FOOT * zoom };
}
/** As fine as one needs it to measure something. */
const ROUGH = 12;

/** An animal with what it has and is on, and the camera that sees it. */
function placeWith({ brief }: Frame, pet: Animal, pose: AnimalPose, camera: Camera): Layout {
  const making = { ...brief.colours, random: createRandom(brief.seed) };
  const all = [
    ...shapeAll(brief, pet, pose, camera.zoom),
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
type Layout = { camera: Camera; parts: Part[] };

export const placeAnimal = (frame: Frame, pet: Animal) =>
  placeWith(frame, pet, restOf(frame.brief), animalCamera(frame, pet));

/** Puts an animal before the camera; what it returns draws it in any pose. */
export function showAnimal(frame: Frame, pet: Animal): (pose: AnimalPose) => Canvas {
  const { mood, width, height } = frame;
  const camera = animalCamera(frame, pet);
  const { zoom, x, y } = camera;
  return (pose) => {
    const { parts } = placeWith(frame, pet, pose, camera);
    const figure = render(width, height, camera, mood.light, parts);
    if (pet.swims) sink(figure, x, y + (FOOT - 0.7) * zoom, zoom);
    else if (!pet.on) ground(figure, x, y + FOOT * zoom, zoom, 0, mood);
    return figure;
  };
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
