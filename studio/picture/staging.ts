import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Creature, FOOT, shapePet } from "../animals/pets";
import type { AnimalPose } from "../animals/pose";
import { type CostumeName, sew } from "../clothes/costumes";
import { tallHats } from "../clothes/headwear";
import { builds, createBody, type Pose, same, standing } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { grasp } from "../figures/limbs";
import { buildOf, createActor, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import { indoors } from "../places/indoors";
import type { Setting } from "../places/scenery";
import { settings } from "../places/settings";
import { type Camera, onPicture } from "../renderer/camera";
import { mix, scale, tone } from "../renderer/colour";
import { type Dot, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import {
  ball,
  dots,
  form,
  here,
  lathe,
  type Material,
  moved,
  type Part,
  placed,
  put,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { inCrystal } from "../things/crystal";
import type { Make } from "../things/making";
import { garnish, podium, stone, type ThingName, things, vehicles } from "../things/things";
import type { Brief } from "./brief";
import type { Mood } from "./mood";
import type { Shot, Subject } from "./subject";

/** What a subject is put into. */
export type Frame = { brief: Brief; mood: Mood; width: number; height: number };

type Figure = Extract<Subject, { kind: "person" }>;
type Animal = Extract<Subject, { kind: "animal" }>;

type Standing = Exclude<Subject, { kind: "view" | "room" }>;

/** Puts the subject of a picture before the camera. */
export function stand(frame: Frame, subject: Standing): Canvas {
  switch (subject.kind) {
    case "person": {
      const pose = poses[subject.pose](turnOf(frame.brief));
      const expression = { ...calm, gaze: [gazeOf(pose), 0] as const, ...subject.expression };
      return direct(frame, subject)(pose, expression);
    }
    case "animal":
      return showAnimal(frame, subject, seated(frame.brief));
    case "garment":
      return showGarment(frame, subject.costume);
    case "thing":
      return showThing(frame, subject.thing, 0);
  }
}

/** The middles of the faces, or of what else one looks at; 0 to 1 across and down. */
export function facesOf(frame: Frame, subject: Standing): Dot[] {
  const [x, y] = faceOf(frame, subject);
  const isGroup = subject.kind === "person" && subject.beside;
  // Two stand as far from the middle.
  return isGroup
    ? [
        [x, y],
        [2 * middleOf(frame) - x, y],
      ]
    : [[x, y]];
}

function faceOf(frame: Frame, subject: Standing): Dot {
  const { brief, width, height } = frame;
  const middle = middleOf(frame);
  switch (subject.kind) {
    case "person": {
      const { head } = createBody(buildOf(subject.person), poses[subject.pose](turnOf(brief)));
      const [x, y] = onPicture(cameraFor(frame, subject), [head[9]!, head[10]!, head[11]!]);
      return [x / width, y / height];
    }
    case "animal":
      return [middle, animalCamera(frame, subject).y / height];
    case "garment":
      return [middle, 0.2];
    case "thing": {
      const { y, zoom } = thingCamera(frame);
      return [middle, (y - zoom * 1.4) / height];
    }
  }
}

/** Draws the subject of a picture again, as it is at another moment of a film. */
type Moving =
  | { kind: "person"; draw: Act }
  | { kind: "animal"; draw(pose: AnimalPose): Canvas }
  | { kind: "thing"; draw(turn: number): Canvas };

/** Rooms, views and people from photos keep still. */
export function moving(frame: Frame): Moving | undefined {
  const { subject, sitter } = frame.brief;
  if (sitter) return undefined;
  switch (subject.kind) {
    case "person":
      return { kind: "person", draw: direct(frame, subject) };
    case "animal":
      return { kind: "animal", draw: (pose) => showAnimal(frame, subject, pose) };
    case "thing":
      return { kind: "thing", draw: (turn) => showThing(frame, subject.thing, turn) };
    default:
      return undefined;
  }
}

/** How far people in a picture are turned, from −1 to 1. */
export const turnOf = ({ side }: Brief) => side * -0.55;

/** Eyes meet the viewer's unless the head is turned too far. */
function gazeOf({ hips, chest, head }: Pose): number {
  const turn = hips.turn[0] + chest[0] + head[0];
  const isWatching = Math.abs(turn) < 0.6 && Math.abs(head[1]) < 0.2;
  return isWatching ? Math.max(-0.9, Math.min(0.9, -turn * 2)) : 0;
}

/** The part of the height that a hat needs. */
export const roomFor = ({ headwear }: Person) =>
  headwear === undefined ? 0 : tallHats.has(headwear) ? 0.09 : 0.045;

/** In a wide picture the subject stands aside. */
const middleOf = ({ brief: { aside = 0 }, width, height }: Frame) =>
  (width > height * 1.25 ? 0.66 : 0.5) + aside;

const isNear = (shot: Shot) => shot === "face" || shot === "close";

/** Half a head's height, and where its middle is, in parts of the picture's height. */
const portraits = {
  face: { head: 0.275, top: 0.44 },
  close: { head: 0.2, top: 0.38 },
  half: { head: 0.118, top: 0.27 },
};
/** The height of someone who is seen whole. */
const statures = { full: 0.86, far: 0.4 };
const FLOOR = 0.94;

function cameraFor(frame: Frame, { person, shot, holds, beside, pet }: Figure): Camera {
  const { brief, width, height } = frame;
  const { soleY } = buildOf(person);
  const { headroom = holds === "umbrella" ? 0.13 : roomFor(person) } = brief;
  // Two share the middle.
  const aside = beside || pet ? (isNear(shot) ? 0.9 : 1.25) : 0;
  const middle = width * middleOf(frame);
  if (shot === "full" || shot === "far") {
    const tall = Math.min(height * (statures[shot] - headroom), width * 1.5);
    const zoom = tall / (soleY + 1.3);
    return { zoom, x: middle - zoom * aside, y: height * FLOOR - soleY * zoom, distance: 40 };
  }
  const { head, top } = portraits[shot];
  const zoom = head * Math.min(height, width * 1.45);
  return { zoom, x: middle - zoom * aside, y: height * (top + headroom), distance: 16 };
}

type Act = (pose: Pose, expression: Expression) => Canvas;

/** Puts a person before the camera; what it returns draws them in any pose. */
function direct(frame: Frame, figure: Figure): Act {
  const { brief, mood, width, height } = frame;
  const { person, shot, holds, beside, pet } = figure;
  const { wet = 0 }: Setting = settings[brief.setting];
  const camera = cameraFor(frame, figure);
  const actor = createActor(person, camera.zoom, isNear(shot));
  const held = holds && inHand(holds, brief, actor.skin);
  const others = beside?.map((other, index) => besideThem(other, index, figure, camera.zoom)) ?? [];
  return (pose, expression) => {
    const { parts, hand } = actor.pose({ ...pose, grips: held !== undefined }, expression);
    const own = held ? [...parts, ...held(hand)] : parts;
    const all = pose.facing ? placed(own, turned(pose.facing)) : own;
    for (const other of others) all.push(...other(expression));
    if (pet) all.push(...petBeside(pet, brief, figure, pose, camera.zoom));
    const canvas = render(width, height, camera, mood.light, all);
    if (shot === "full" || shot === "far")
      ground(canvas, camera.x, height * FLOOR, camera.zoom, wet, mood);
    return canvas;
  };
}

/** Someone on the same floor: the first at the right of the picture, the next in front between the two. */
function besideThem(person: Person, index: number, { shot, person: other }: Figure, zoom: number) {
  const actor = createActor(person, zoom, isNear(shot));
  const floor = buildOf(other).soleY - buildOf(person).soleY;
  const aside = isNear(shot) ? 1.85 : 2.5;
  const place = index === 0 ? moved(aside, floor, -0.35) : moved(aside / 2, floor, 1);
  return (expression: Expression) => placed(actor.pose(poses.rest(-0.6), expression).parts, place);
}

/** An animal that looks where its friend looks. */
function petBeside(
  animal: Creature,
  { colours, seed }: Brief,
  { person, shot }: Figure,
  { head: [yaw, , roll] }: Pose,
  detail: number,
): Part[] {
  const making = { ...colours, random: createRandom(seed) };
  const pose = { wave: 0, blink: 0, head: [yaw * 0.6, 0.03, -roll] as const };
  const floor = buildOf(person).soleY - FOOT * 0.9;
  const [place, size] = isNear(shot)
    ? [moved(1.5, 1.3, 0.5), 0.72]
    : shot === "half"
      ? [moved(1.95, 3.5, 1), 1.05]
      : [moved(2.4, floor, 0.6), 0.9];
  const parts = shapePet({ animal }, making, seed, pose, detail);
  return placed(parts, within(place, turned(-0.2, 0, 0, size)));
}

/** Hands hold a thing at this height, in its own measure. */
const GRIP = -0.62;

/** Whoever holds an umbrella stands below it. */
const overHead = within(moved(0.5, GRIP), turned(0, 0, 0.06, 4.6));

/** A thing with fingers around it, wherever the hand is. */
function inHand(name: ThingName, { colours, seed }: Brief, skin: Material) {
  const make: Make = things[name];
  const made = make({ ...colours, random: createRandom(seed) });
  // Its shadow would lie on their face.
  const thing =
    name === "umbrella"
      ? placed(made, overHead).map((part) => ({ ...part, around: part.open === true }))
      : made;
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
      if (Math.abs(y - GRIP) > 0.4) continue;
      wide = Math.max(wide, Math.abs(x));
      deep = Math.max(deep, Math.abs(z));
    }
  }
  return [wide, deep];
}

/** The shadow at the feet and, on a wet floor, the mirrored figure. */
function ground(figure: Canvas, x: number, floor: number, zoom: number, wet: number, mood: Mood) {
  const pen = figure.getContext("2d");
  const { width, height } = figure;
  const shade = scale(mood.sky[0], 0.1);
  pen.save();
  pen.globalCompositeOperation = "destination-over";
  spot(pen, x, floor - zoom * 0.1, zoom * 1.5, zoom * 0.3, shade, 0.85);
  spot(pen, x - mood.light.key[0] * zoom * 1.5, floor, zoom * 3.4, zoom * 0.6, shade, 0.6);
  if (wet > 0) {
    const mirrored = createCanvas(width, height);
    const back = mirrored.getContext("2d");
    back.translate(0, 2 * floor);
    back.scale(1, -1);
    back.drawImage(figure, 0, 0);
    pen.globalAlpha = wet * 0.7;
    pen.drawImage(mirrored, 0, 0);
  }
  pen.restore();
}

/** How large an animal is in each shot. */
const nearness: Record<Shot, number> = { face: 2.1, close: 1.6, half: 1, full: 1, far: 0.45 };

/** How an animal sits in a picture; some lift a paw. */
export function seated({ seed, side }: Brief): AnimalPose {
  const random = createRandom(seed);
  return {
    head: [-side * 0.3, 0.04, side * random.between(0.05, 0.18)],
    wave: random.chance(0.4) ? random.between(0.6, 1) : 0,
    blink: 0,
  };
}

function animalCamera(frame: Frame, pet: Animal): Camera {
  const { brief, width, height } = frame;
  const { headroom = pet.hat ? 0.06 : 0 } = brief;
  const size =
    nearness[pet.shot ?? "half"] *
    (pet.friends || pet.beside ? 0.82 : 1) *
    (pet.friends?.[1] ? 0.86 : 1);
  const zoom = Math.min(height * 0.185, width * 0.24) * size * (1 - headroom);
  // From near, only its head and chest have room.
  const y = size > 1.2 ? height * (0.46 + headroom) : height * 0.93 - FOOT * zoom;
  return { zoom, x: width * middleOf(frame), y, distance: 16 };
}

function showAnimal(frame: Frame, pet: Animal, pose: AnimalPose): Canvas {
  const { brief, mood, width, height } = frame;
  const { colours, seed } = brief;
  const { lean = 0, hop = 0, turn = 0 } = pose;
  const camera = animalCamera(frame, pet);
  const { zoom, x, y } = camera;
  const making = { ...colours, random: createRandom(seed) };
  const parts = shapePet(pet, making, seed, pose, zoom);
  const leaning = within(moved(0, FOOT - hop), within(turned(turn, 0, lean), moved(0, -FOOT)));
  const all = lean || hop || turn ? placed(parts, leaning) : parts;
  const figure = render(width, height, camera, mood.light, all);
  ground(figure, x, y + FOOT * zoom, zoom, 0, mood);
  return figure;
}

/** A tailor's dummy: its neck, its pole and its foot. */
function dummy(): Part[] {
  const wood = { colour: tone(0.5, 0.08, 55), gloss: 0.5 };
  const pole = tube(vecs`0 4.6 -0.1, 0 10.6 -0.1`, () => 0.07, { rows: 3, sides: 10 });
  return [
    form(ball([0, 0.72, -0.12], [0.3, 0.12, 0.3]), wood),
    form(pole, wood),
    form(lathe(dots`0 10.5, 0.2 10.5, 1.1 10.72, 1.15 10.8`), wood),
  ];
}

/** Clothes on a tailor's dummy, as in a shop. */
function showGarment(frame: Frame, costume: CostumeName): Canvas {
  const { brief, mood, width, height } = frame;
  const { colours, seed } = brief;
  const zoom = Math.min(height * 0.084, width * 0.13),
    x = width * middleOf(frame),
    floor = height * 0.93;
  const clothes = sew(costume, {
    body: createBody(builds.woman, { ...standing, hands: same([0.2, 0.93, 0.1]) }),
    colours: { ...colours, skin: tone(0.86, 0.03, 75) },
    random: createRandom(seed),
    detail: Math.ceil(zoom * 4),
    shows: "dummy",
    paint: (_, draw) => draw(createRandom(seed)),
  });
  const camera = { zoom, x, y: floor - 10.8 * zoom, distance: 40 };
  const figure = render(width, height, camera, mood.light, [...clothes, ...dummy()]);
  ground(figure, x, floor, zoom, 0.1, mood);
  return figure;
}

const thingCamera = (frame: Frame): Camera => ({
  zoom: Math.min(frame.height * 0.18, frame.width * 0.215) * (1 - (frame.brief.headroom ?? 0)),
  x: frame.width * middleOf(frame),
  y: frame.height * 0.74,
  distance: 16,
});

/** A product on its podium; `turn` shows more of one side. */
function showThing(frame: Frame, name: ThingName, turn: number): Canvas {
  const { brief, mood, width, height } = frame;
  const { main, accent } = brief.colours;
  const make: Make = things[name];
  const making = { main, accent, random: createRandom(brief.seed) };
  const thing = make(making);
  const isOutside = !(brief.setting in indoors);
  const parts = [
    ...(brief.isCrystal ? inCrystal(thing, main) : thing),
    ...(isOutside
      ? vehicles.has(name)
        ? []
        : stone(1.5)
      : [...podium(mix(main, tone(0.9, 0.03, 60), 0.55), 1.75), ...garnish(making)]),
  ];
  const tilted = placed(parts, turned(brief.side * -0.38 + turn, -0.26));
  const camera = thingCamera(frame);
  const canvas = render(width, height, camera, mood.light, tilted);
  if (isOutside)
    ground(canvas, camera.x, camera.y + camera.zoom * 0.35, camera.zoom * 0.8, 0, mood);
  return canvas;
}
