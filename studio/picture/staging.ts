import type { Canvas } from "@napi-rs/canvas";
import { FOOT, shapePet } from "../animals/pets";
import type { AnimalPose } from "../animals/pose";
import { type CostumeName, sew } from "../clothes/costumes";
import { tallHats } from "../clothes/headwear";
import { builds, createBody, type Pose, same, standing } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import type { Person } from "../figures/person";
import { type StandName, stands } from "../places/furniture";
import { indoors } from "../places/indoors";
import type { LandName } from "../places/land";
import { decorOf } from "../places/rooms";
import { settingOf } from "../places/settings";
import { type Camera, onPicture } from "../renderer/camera";
import { type Colour, mix, scale, tone } from "../renderer/colour";
import { type Dot, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { type Part, partsOf } from "../renderer/sculpt";
import {
  about,
  moved,
  placed,
  put,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { built } from "../things/built";
import { inCrystal } from "../things/crystal";
import { isShared } from "../things/dishes";
import { holdOf, isYoung, reachOf } from "../things/holding";
import type { Making } from "../things/making";
import { posies } from "../things/nature";
import { tabletop } from "../things/plates";
import {
  aloft,
  garnish,
  heaped,
  isLarge,
  isLong,
  podium,
  shapeServed,
  shapeThing,
  stone,
  type ThingName,
} from "../things/things";
import { type Arrangement, arrange, type Figure, marksOf, poseOf, turnOf } from "./arrangement";
import type { Brief } from "./brief";
import { createCompany } from "./company";
import type { Mood } from "./mood";
import { isClose, type Shot, type Shown, type Subject } from "./subject";

/** What a subject is put into. */
export type Frame = { brief: Brief; mood: Mood; width: number; height: number };

type Animal = Extract<Subject, { kind: "animal" }>;

type Standing = Exclude<Subject, { kind: "view" | "room" }>;

/** Puts the subject of a picture before the camera. */
export function stand(frame: Frame, subject: Standing): Canvas {
  switch (subject.kind) {
    case "person":
      return direct(frame, subject)(...bearingOf(frame, subject));
    case "animal":
      return showAnimal(frame, subject, restOf(frame.brief));
    case "garment":
      return showGarment(frame, subject.costume);
    case "thing":
      return showThing(frame, subject, 0);
  }
}

/** How someone stands and looks in a picture. */
function bearingOf({ brief }: Frame, figure: Figure): [Pose, Expression] {
  const pose = poseOf(figure, turnOf(brief));
  const expression = { ...calm, gaze: [gazeOf(pose), 0] as const, ...figure.expression };
  // Between the lines of a drawing an open mouth would be a dark hole.
  const smile = brief.flat ? Math.min(0.7, expression.smile) : expression.smile;
  return [pose, { ...expression, smile }];
}

/** What stands before a camera, everything under its name; and the middles of the faces of people. */
export interface Layout {
  camera: Camera;
  parts: Part[];
  faces: readonly Vec[];
}

/** The subject of a picture as it will stand there, before anything is painted. */
export function layOut(frame: Frame, subject: Standing): Layout | undefined {
  switch (subject.kind) {
    case "person": {
      const { camera, faces, act } = assemble(frame, subject);
      return { camera, faces, parts: act(...bearingOf(frame, subject)).parts };
    }
    case "animal":
      return { ...placeAnimal(frame, subject, restOf(frame.brief)), faces: [] };
    case "thing":
      return { ...placeThings(frame, subject, 0), faces: [] };
    case "garment":
      return undefined;
  }
}

/** The middles of the faces, or of what else one looks at; 0 to 1 across and down. */
export function facesOf(frame: Frame, subject: Standing): Dot[] {
  if (subject.kind !== "person") return [faceOf(frame, subject)];
  const { camera, faces } = cameraFor(frame, subject, arrange(frame.brief, subject));
  return faces.map((face) => {
    const [x, y] = onPicture(camera, face);
    return [x / frame.width, y / frame.height];
  });
}

/** How far a face reaches from its middle, in parts of the height. */
export const reachOfFace = (frame: Frame, figure: Figure) =>
  cameraFor(frame, figure, arrange(frame.brief, figure)).camera.zoom / frame.height;

function faceOf(frame: Frame, subject: Exclude<Standing, { kind: "person" }>): Dot {
  const { height } = frame;
  const middle = middleOf(frame);
  switch (subject.kind) {
    case "animal": {
      const { x, y } = animalCamera(frame, subject);
      return [x / frame.width, y / height];
    }
    case "garment":
      return [middle, 0.2];
    case "thing": {
      const { x, y, zoom } = thingCamera(frame);
      return [x / frame.width, (y - zoom * 1.4) / height];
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
      return { kind: "thing", draw: (turn) => showThing(frame, subject, turn) };
    default:
      return undefined;
  }
}

/** Eyes meet the viewer's unless the head is turned too far. */
function gazeOf({ hips, chest, head }: Pose): number {
  const turn = hips.turn[0] + chest[0] + head[0];
  const isWatching = Math.abs(turn) < 0.6 && Math.abs(head[1]) < 0.2;
  return isWatching ? Math.max(-0.9, Math.min(0.9, -turn * 2)) : 0;
}

/** The part of the height that a hat needs. */
export const roomFor = ({ headwear }: Person) =>
  headwear === undefined ? 0 : tallHats.has(headwear) ? 0.09 : 0.045;

/** In a wide picture the subject stands aside, on the side of the sun: what else there is stands across from it. */
const middleOf = ({ brief: { aside }, mood, width, height }: Frame) => {
  const usual = width > height * 1.25 ? (mood.sun[0] < 0.5 ? -0.16 : 0.16) : 0;
  return 0.5 + (aside ?? usual);
};

/** Half a head's height, and where its middle is, in parts of the picture's height. */
const portraits = {
  face: { head: 0.275, top: 0.44 },
  close: { head: 0.2, top: 0.38 },
  half: { head: 0.118, top: 0.27 },
};
/** The height of someone who is seen whole. */
const statures = { full: 0.86, far: 0.4 };
const FLOOR = 0.94;

/** All that is there is seen, and those who are seen whole stand on the ground. */
function cameraFor(frame: Frame, figure: Figure, arrangement: Arrangement) {
  const { brief, width, height } = frame;
  const { person, shot, holds } = figure;
  const { faces, heads, bodies, feet } = marksOf(arrangement, figure);
  const { headroom = holds === "umbrella" ? 0.02 : roomFor(person), rim = 0 } = brief;
  const isWhole = shot === "full" || shot === "far";
  const hip = Math.max(...heads.map(([, y]) => y)) + 4.5;
  const seen = isClose(shot)
    ? heads
    : isWhole
      ? [...heads, ...bodies, ...feet]
      : [...heads, ...bodies.filter(([, y]) => y < hip)];
  const distance = isWhole ? 40 : 16;
  const [first, last] = rangeOf(seen.map(([x, , z]) => (x * distance) / (distance - z)));
  // An elbow may be further out than a hand.
  const bare = isWhole ? 0.4 : 0.9;
  const [left, right] = [first - bare, last + bare],
    [top, bottom] = rangeOf(seen.map(([, y]) => y));
  const most = (width * ((isClose(shot) ? 1.1 : 0.92) - 2 * rim)) / (right - left);
  const x = (zoom: number) => {
    // Nobody is cut off who stands aside in a wide picture.
    const paper = width * rim * 1.3;
    const half = Math.min(width / 2 - paper, (zoom * (right - left)) / 2) + paper;
    const middle = Math.min(width - half, Math.max(half, width * middleOf(frame)));
    return middle - (zoom * (left + right)) / 2;
  };
  if (isWhole) {
    const tall = Math.min(height * (statures[shot] - headroom), width * 1.5);
    const zoom = Math.min(shot === "far" ? most * 0.65 : most, tall / (bottom - top));
    const y = height * FLOOR - bottom * zoom;
    return { faces, camera: { zoom, x: x(zoom), y, distance } };
  }
  const { head, top: middle } = portraits[shot];
  const usual = head * Math.min(height, width * 1.45);
  const zoom = Math.min(most, usual);
  const [face] = rangeOf(faces.map(([, y]) => y));
  // Many are smaller, and nearer to the middle.
  const lower = 0.25 * (1 - zoom / usual);
  const onFace = height * (middle + headroom + lower) - face * zoom;
  const y = Math.max(onFace, height * 0.03 - top * zoom);
  return { faces, camera: { zoom, x: x(zoom), y: isClose(shot) ? onFace : y, distance } };
}

const rangeOf = (values: readonly number[]) => [Math.min(...values), Math.max(...values)] as const;

/** Where a painted head ends. */
const CHIN = 0.95;

type Act = (pose: Pose, expression: Expression) => Canvas;

/** Everyone with all that they have, and the camera that sees them. */
function assemble(frame: Frame, figure: Figure) {
  const arrangement = arrange(frame.brief, figure);
  const { camera, faces } = cameraFor(frame, figure, arrangement);
  return { camera, faces, act: createCompany(frame.brief, figure, arrangement, camera.zoom) };
}

/** Puts a person before the camera; what it returns draws them in any pose. */
function direct(frame: Frame, figure: Figure): Act {
  const { brief, mood, width, height } = frame;
  const { wet = 0 } = settingOf(brief);
  const { camera, act } = assemble(frame, figure);
  return (pose, expression) => {
    const { parts, heads } = act(pose, expression);
    const canvas = render(width, height, camera, mood.light, parts);
    for (const { wear, place } of heads) {
      const [crown, chin] = [0, CHIN].map((y) => onPicture(camera, put(place, [0, y, 0])));
      const lean = Math.atan2(crown![0] - chin![0], chin![1] - crown![1]);
      wear(canvas.getContext("2d"), chin!, camera.zoom, lean, expression);
    }
    if (!isClose(figure.shot) && figure.shot !== "half")
      ground(canvas, camera.x, height * FLOOR, camera.zoom, wet, mood);
    return canvas;
  };
}

/** The shadow at the feet and, on a wet floor, the mirrored figure. */
function ground(figure: Canvas, x: number, floor: number, zoom: number, wet: number, mood: Mood) {
  const pen = figure.getContext("2d");
  const shade = scale(mood.sky[0], 0.1);
  pen.save();
  pen.globalCompositeOperation = "destination-over";
  spot(pen, x, floor - zoom * 0.1, zoom * 1.5, zoom * 0.3, shade, 0.85 * mood.shade);
  spot(
    pen,
    x - mood.light.key[0] * zoom * 1.5,
    floor,
    zoom * 3.4,
    zoom * 0.6,
    shade,
    0.6 * mood.shade,
  );
  if (wet > 0) {
    pen.globalAlpha = wet * 0.7;
    pen.translate(0, 2 * floor);
    pen.scale(1, -1);
    pen.drawImage(figure, 0, 0);
  }
  pen.restore();
}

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
  if (subject.kind === "animal" && subject.lies)
    return {
      head: [-side * 0.4, subject.sleeps ? -0.05 : 0.05, side * 0.1],
      wave: 0,
      blink: subject.sleeps ? 1 : 0,
      turn: side * (subject.friends ? 0.5 : 0.75),
      lies: true,
    };
  const random = createRandom(seed);
  return {
    head: [-side * 0.3, 0.04, side * random.between(0.05, 0.18)],
    wave: random.chance(0.4) ? random.between(0.6, 1) : 0,
    blink: subject.kind === "animal" && subject.sleeps ? 1 : 0,
  };
}

function animalCamera(frame: Frame, pet: Animal): Camera {
  const { brief, width, height } = frame;
  const { headroom = pet.hat ? 0.06 : 0 } = brief;
  // What it runs after has room before it.
  const isChasing = pet.runs && pet.beside?.[0] && !pet.holds;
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
  const isLong = pet.runs || (pet.lies && !pet.friends);
  const behind = 1 + (pet.friends?.length ?? 0) - (isChasing ? 1.2 : 0);
  const ahead = isLong ? brief.side * zoom * behind : 0;
  return { zoom, x: width * middleOf(frame) + ahead, y, distance: 16 };
}

/** An animal with what it has and is on, and the camera that sees it. */
function placeAnimal(frame: Frame, pet: Animal, pose: AnimalPose) {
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

function showAnimal(frame: Frame, pet: Animal, pose: AnimalPose): Canvas {
  const { mood, width, height } = frame;
  const { camera, parts } = placeAnimal(frame, pet, pose);
  const { zoom, x, y } = camera;
  const figure = render(width, height, camera, mood.light, parts);
  if (pet.swims) sink(figure, x, y + (FOOT - 0.7) * zoom, zoom);
  else if (!pet.on) ground(figure, x, y + FOOT * zoom, zoom, 0, mood);
  return figure;
}

/** Of whoever swims one sees what is above the water, its image and the rings around it. */
function sink(figure: Canvas, x: number, line: number, zoom: number) {
  const pen = figure.getContext("2d");
  pen.clearRect(0, line, figure.width, figure.height - line);
  pen.save();
  pen.globalAlpha = 0.3;
  pen.translate(0, 2 * line);
  pen.scale(1, -1);
  pen.drawImage(figure, 0, 0);
  pen.restore();
  pen.strokeStyle = "rgba(255,255,255,0.5)";
  pen.lineWidth = zoom * 0.04;
  for (const ring of [1.3, 1.8, 2.4]) {
    pen.beginPath();
    pen.ellipse(x, line, zoom * ring, zoom * ring * 0.12, 0, 0, Math.PI);
    pen.stroke();
  }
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

/** A tailor's dummy: its neck, its pole and its foot. */
const dummy = built(
  ["wood", "ball", 0, 0.36, -0.12, 0.3, 0.12, 0.3],
  ["wood", "pipe", 0.07, 0, 4.6, -0.1, 0, 10.6, -0.1],
  ["wood", "turned", 0, 10.5, 0.2, 10.5, 1.1, 10.72, 1.15, 10.8],
);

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
  const figure = render(width, height, camera, mood.light, [
    ...clothes,
    ...dummy({ ...colours, random: createRandom(seed) }),
  ]);
  ground(figure, x, floor, zoom, 0.1, mood);
  return figure;
}

const thingCamera = (frame: Frame, isFree = false): Camera => ({
  zoom:
    Math.min(frame.height * 0.18, frame.width * 0.215) *
    (1 - (frame.brief.headroom ?? 0)) *
    (isFree ? 1.15 : 1),
  // A podium and a table are in the middle, also of a wide picture.
  x: frame.width * (isFree ? middleOf(frame) : 0.5 + (frame.brief.aside ?? 0)),
  y: frame.height * (isFree ? 0.86 : 0.74),
  distance: 16,
});

/** On its side, in the middle of where it stood. */
function laid(parts: Part[]): Part[] {
  const { top, right } = reachOf(parts);
  return placed(parts, setAt([top / 2, -right], 0, 0, Math.PI / 2));
}

interface Placed {
  name: ThingName;
  parts: Part[];
  isSmall?: boolean;
}
const sizeOf = ({ name, isSmall }: Placed) => holdOf(name).size * (isSmall ? 0.55 : 1);

/** So many stand side by side on a table, and the others behind them. */
const ROW = 3;

function setOut(things: readonly Placed[]) {
  const scale = Math.max(...things.map(sizeOf));
  if (things.length <= ROW + 1) return lineUp(things, false, scale);
  const [near, far] = [things.slice(0, ROW), things.slice(ROW)].map((row) =>
    lineUp(row, false, scale),
  ) as [Row, Row];
  return {
    parts: [...near.parts, ...placed(far.parts, moved(0, 0, -1.9))],
    left: Math.min(near.left, far.left),
    right: Math.max(near.right, far.right),
    tall: Math.max(near.tall, far.tall),
  };
}
type Row = ReturnType<typeof lineUp>;

/** Puts things side by side, the first in the middle, each as large as it is beside the others. */
function lineUp(things: readonly Placed[], isLoose: boolean, scale: number) {
  const sizes = things.map(sizeOf);
  let left = 0,
    right = 0,
    tall = 0;
  const row = things.flatMap(({ name, parts }, index) => {
    const most = isLarge(name) ? 2.6 : 1.35;
    const size = Math.min(most, Math.max(0.3, sizes[index]! / scale));
    const { left: from, right: to, top } = reachOf(parts);
    const side = index % 2 ? 1 : -1;
    // The young are close to their mother, and before her.
    const [gap, far] = isYoung(name) ? [index < 3 ? -0.5 : 0.05, 0.6] : [0.25, -0.9];
    const x = index === 0 ? 0 : side > 0 ? right + gap - from * size : left - gap - to * size;
    left = Math.min(left, x + from * size);
    right = Math.max(right, x + to * size);
    tall = Math.max(tall, -top * size);
    const back = index === 0 ? 0 : isLoose ? far * Math.ceil(index / 2) : 0.35 * side;
    return placed(parts, setAt([x, 0, back], index * -0.12 * side, 0, 0, size));
  });
  return { parts: row, left, right, tall };
}

/** Lets things look out of the first. */
function fill([vessel, ...things]: readonly Placed[]) {
  const parts = vessel?.parts ?? [];
  if (vessel && /^(?:carton|basket)$/.test(vessel.name)) {
    const full = heaped(
      parts,
      things.map((thing) => thing.parts),
    );
    return { parts: full, left: -1.95, right: 1.95, tall: 2.4 };
  }
  // The handle of a basket is above what lies in it.
  const rim = -reachOf(parts).top * (vessel?.name.endsWith("🧺") ? 0.62 : 1);
  const middle = (things.length - 1) / 2;
  const size = things.length > 1 ? 0.42 : 0.75;
  const within = things.flatMap((thing, index) =>
    placed(thing.parts, setAt([(index - middle) * 0.85, 0.6 * size - rim, -0.12], 0, 0, 0, size)),
  );
  const all = [...parts, ...within];
  const { left, right, top } = reachOf(all);
  return { parts: all, left, right, tall: -top };
}

/** A thing as it is on a table or in a vessel: long ones lie, and flowers stand in a vase without their paper. */
function served(name: ThingName, making: Making, isInside: boolean, isLoose: boolean): Part[] {
  if (!(name in posies)) {
    const parts = (isInside || isLoose ? shapeThing : shapeServed)(name, making);
    // Pans are seen from above.
    const isPan = /[🍳🥘]/u.test(name);
    const flat = within(moved(0, -0.2, 1.3), within(turned(0, 1.35), stretched(1, 1, 0.5)));
    return isPan ? placed(parts, flat) : isLong(name) ? laid(parts) : parts;
  }
  const posy = { name, parts: partsOf(name, posies[name as keyof typeof posies](making)) };
  const vase = { name, parts: shapeThing("toy 🏺", { ...making, tint: undefined }) };
  return isInside ? posy.parts : fill([vase, posy]).parts;
}

/** Of drinks and sweets in many colours. */
const flavours = [tone(0.78, 0.13, 10), tone(0.76, 0.13, 130), tone(0.72, 0.11, 300)];

/** What things lie on at a beach, and not on a table. */
const beds: readonly (readonly [LandName, Colour])[] = [
  ["sand", tone(0.84, 0.06, 82)],
  ["dunes", tone(0.8, 0.09, 70)],
  ["snowfield", tone(0.95, 0.01, 240)],
];

/** The things of a picture, and what stands around the vessel that they are in, each in its own colour. */
function shapeAll({ brief }: Frame, shown: Shown, isServed: boolean) {
  const { thing: name, others = [], around = [], isFilled = false, isAfloat, each, tint } = shown;
  const { main, second, accent } = brief.colours;
  const isCrystal = brief.crystal === name;
  const making: Making = {
    main: tint ?? main,
    accent,
    random: createRandom(brief.seed),
    tint: isCrystal ? main : (each?.[0] ?? tint),
    isBirthday: brief.isBirthday,
  };
  const shape = (one: ThingName, own: Making) => {
    const isLoose = (shown.isOne && name !== "toy 🍕") || others.includes(name);
    return isServed ? served(one, own, isFilled, isLoose) : shapeThing(one, own);
  };
  /** Several of a kind differ in colour, unless words say which. */
  function coloursOf(other: ThingName, index: number) {
    if (index < 0) return {};
    if (other !== name)
      return { main: shown.tints?.get(other) ?? main, tint: shown.tints?.get(other) };
    const flavour = shown.isMixed ? flavours[index % flavours.length] : making.tint;
    return {
      main: tint ?? [accent, second, main][index % 3]!,
      tint: each?.[index + 1] ?? flavour,
    };
  }
  const all = [name, ...others];
  const apart = all.filter((one, index) => !isShared(one) || all.indexOf(one) === index);
  const things = apart.map((one, index): Placed => {
    const count = all.filter((other) => other === one).length;
    const own = { ...making, ...coloursOf(one, index - 1), count };
    const parts = shape(isAfloat ? aloft(one) : one, own);
    return {
      name: one,
      isSmall: shown.small?.includes(one),
      parts: brief.crystal === one ? inCrystal(parts, main) : parts,
    };
  });
  const beside = around.map((other): Placed => ({ name: other, parts: shape(other, making) }));
  return { making, things, beside };
}

/** Puts the second of some things on the back of the first. */
function laden([bearer, load, ...rest]: readonly Placed[]): Placed[] {
  if (!bearer || !load) return bearer ? [bearer] : [];
  const { top } = reachOf(bearer.parts, (y) => y < -0.2);
  const bag = placed(load.parts, setAt([-0.25, top + 0.2], 0, 0, 0.1, 0.42));
  return [{ ...bearer, parts: [...bearer.parts, ...bag] }, ...rest];
}

/** A product on its podium, food on a table, a car on the ground; `turn` shows more of one side. */
function placeThings(frame: Frame, shown: Shown, turn: number) {
  const { brief, width, height } = frame;
  const { thing: name, others = [], isFilled, isAfloat } = shown;
  const isOutside = !(brief.setting in indoors);
  const isFree = isAfloat || isLarge(name);
  const isStall = /^(?:street|market|shopfront|city|alley)$/.test(brief.setting);
  const isServed = !isFree && (others.length > 0 || brief.setting === "room" || isStall);
  const { making, things, beside } = shapeAll(frame, shown, isServed);
  const all = shown.isLaden ? laden(things) : things;
  const { size } = holdOf(name);
  const own =
    isFilled && others.length > 0 ? fill(all) : isFree ? lineUp(all, true, size) : setOut(all);
  const row =
    beside.length > 0 ? lineUp([{ name, parts: own.parts }, ...beside], false, size) : own;
  const wide = row.right - row.left;
  // A train comes towards the viewer of a picture that it would be too long for.
  const slant = isServed ? 0.12 : wide > 3 * row.tall && height > width ? 0.95 : 0.38;
  const yaw = brief.side * -slant + turn;
  // One looks down on what is flat, as on a plate.
  const isFlat = isServed && row.tall < 0.75 * wide;
  const pitch = isFree ? -0.08 : isFlat ? (isOutside ? -0.34 : -0.52) : -0.26;
  const parts = placed(
    [...row.parts, ...(isFree ? [] : baseOf(brief, isServed, making))],
    turned(yaw, pitch),
  );
  const camera = thingCamera(frame, isFree);
  // The nearest of a row is larger than the others.
  const near = camera.distance / (camera.distance - (wide / 2) * Math.sin(slant));
  camera.zoom = Math.min(
    camera.zoom * (isServed ? 1.5 : 1),
    (width * (0.84 - 2 * (brief.rim ?? 0))) / (wide * Math.cos(slant) * near),
    (height * 0.62) / row.tall,
  );
  // All of it is seen, where it stands aside too.
  const half = Math.min(width / 2, camera.zoom * wide * 0.64);
  if (isFree) camera.x = Math.min(width - half, Math.max(half, camera.x));
  if (others.length > 0) camera.x -= (camera.zoom * (row.left + row.right) * Math.cos(yaw)) / 2;
  camera.y -= height * (isAfloat ? 0.24 : shown.swims ? 0.08 : 0);
  // What is low stands in the middle, and not below an empty wall.
  if (isServed) camera.y = Math.min(camera.y, height * 0.6 + camera.zoom * row.tall * 0.4);
  const floor = isAfloat || isServed ? undefined : isFree ? 0.1 : isOutside ? 0.35 : undefined;
  return { camera, parts, floor };
}

/** What things stand on: a table, a stone or a podium. */
function baseOf({ setting, land, colours }: Brief, isServed: boolean, making: Making): Part[] {
  if (isServed) return tabletop(beds.find(([name]) => land?.includes(name))?.[1]);
  if (!(setting in indoors)) return stone(1.5);
  return [...podium(mix(colours.main, tone(0.9, 0.03, 60), 0.55), 1.75), ...garnish(making)];
}

function showThing(frame: Frame, shown: Shown, turn: number): Canvas {
  const { mood, width, height } = frame;
  const { camera, parts, floor } = placeThings(frame, shown, turn);
  const { zoom, x, y } = camera;
  const canvas = render(width, height, camera, mood.light, parts);
  if (shown.swims) sink(canvas, x, y - zoom * 0.25, zoom);
  else if (floor) ground(canvas, x, y + zoom * floor, zoom * 0.8, 0, mood);
  return canvas;
}
