import type { Canvas } from "@napi-rs/canvas";
import { indoors, paperOf } from "../../places/indoors";
import type { LandName } from "../../places/land";
import { type Camera, type Light, onPicture } from "../../renderer/camera";
import { type Colour, mix, scale, tone } from "../../renderer/colour";
import { createRandom } from "../../renderer/random";
import { render } from "../../renderer/render";
import { type Part, partsOf } from "../../renderer/sculpt";
import { moved, placed, turned } from "../../renderer/space";
import { inCrystal } from "../../things/crystal";
import { inDew } from "../../things/dew";
import { isShared } from "../../things/dishes";
import { isFilled } from "../../things/filled";
import { boundsOf, holdOf, pointsOf } from "../../things/holding";
import { enlivened } from "../../things/lively";
import type { Making } from "../../things/making";
import { podium, stone, tabletop } from "../../things/plates";
import {
  aloft,
  isCushion,
  isLarge,
  isOnWheels,
  shapeAlone,
  shapeOnTop,
  shapeThing,
  type ThingName,
} from "../../things/things";
import { perch } from "../../things/treetops";
import type { Brief } from "../brief";
import type { Shown } from "../subject";
import { cameraAround, type Frame, ground, sink } from "./frame";
import { isCarrier, laden, lineUp, type Placed, type Row, served, setOut } from "./setOut";

/** How things are there: by themselves, on a table, or on a podium. */
interface Stand {
  isFree: boolean;
  isServed: boolean;
  isOutside: boolean;
}

function standOf(
  { setting, isMascot, hasTable }: Brief,
  { thing, others = [], isAfloat }: Shown,
): Stand {
  const isOutside = !(setting in indoors);
  // A basket below a tree is on the ground, too.
  const isFree = isAfloat || isLarge(thing) || (isOutside && others.some(isLarge));
  const isStall = /^(?:street|market|shopfront|city|alley)$/.test(setting);
  return {
    isFree,
    isServed:
      !isFree &&
      !isMascot &&
      (hasTable || others.length > 0 || /^(?:room|table)$/.test(setting) || isStall),
    isOutside,
  };
}

/** Of drinks and sweets in many colours. */
const flavours = [tone(0.78, 0.13, 10), tone(0.76, 0.13, 130), tone(0.72, 0.11, 300)];

const makingOf = (
  brief: Brief,
  { thing, each, tint, tints, isAfloat, loads = [] }: Shown,
): Making => ({
  main: tint ?? brief.colours.main,
  tints,
  accent: brief.colours.accent,
  random: createRandom(brief.seed),
  tint: brief.crystal === thing ? brief.colours.main : (each?.[0] ?? tint),
  isBirthday: brief.isBirthday && !loads.includes("candle"),
  isWet: brief.isWet,
  isAloft: isAfloat,
});

/** The colours of what stands beside the first: several of a kind differ, unless words say which. */
function coloursBeside({ colours }: Brief, shown: Shown, other: ThingName, index: number) {
  const { thing, tints, tint, each, isMixed } = shown;
  if (other !== thing) return { main: tints?.get(other) ?? colours.main, tint: tints?.get(other) };
  const { accent, second, main } = colours;
  return {
    main: tint ?? [accent, second, main][index % 3]!,
    tint: each?.[index + 1] ?? (isMixed ? flavours[index % flavours.length] : (each?.[0] ?? tint)),
  };
}

/** The things of a picture, each in its own colour. */
function shapeAll(brief: Brief, shown: Shown, making: Making, isServed: boolean): Placed[] {
  const { thing: name, others = [], loads = [], isAfloat } = shown;
  const shape = (one: ThingName, own: Making) => {
    const isLoose = (shown.isOne && name !== "toy 🍕") || others.includes(name);
    return isServed ? served(one, own, isLoose) : shapeThing(one, own);
  };
  const all = brief.isMascot ? [name] : [name, ...others];
  const apart = all.filter((one, index) => !isShared(one) || all.indexOf(one) === index);
  return apart.map((one, index) => {
    const count = all.filter((other) => other === one).length;
    const colours = index > 0 && coloursBeside(brief, shown, one, index - 1);
    if (index > 0 && loads.includes(one) && !isCarrier(name))
      return { name: one, ...shapeOnTop(one, { ...making, ...colours }) };
    const parts = shape(isAfloat ? aloft(one) : one, { ...making, ...colours, count });
    if (brief.isMascot)
      return { name: one, parts: partsOf(one, enlivened(shapeAlone(one, making))) };
    const dry = brief.crystal === one ? inCrystal(parts, brief.colours.main) : parts;
    return {
      name: one,
      isSmall: shown.small?.includes(one),
      parts: brief.isWet && !isFilled(one) ? inDew(dry) : dry,
    };
  });
}

/** What flies keeps no line. */
const atHeight = (one: Placed, index: number): Placed => ({
  ...one,
  parts: placed(one.parts, moved(0, [0, -1.6, 1.2, -2.6][index % 4]!)),
});

/** All things side by side. */
function rowOf(
  { brief, width, height }: Frame,
  shown: Shown,
  making: Making,
  { isFree, isServed }: Stand,
): Row {
  const isWide = !isServed || width > 1.2 * height;
  const { thing, isLaden } = shown;
  const shaped = shapeAll(brief, shown, making, isServed);
  const things = shown.isAfloat ? shaped.map(atHeight) : shaped;
  const all = isLaden ? laden(things, shown) : things;
  return isFree ? lineUp(all, true, holdOf(thing).size) : setOut(all, isWide);
}

const insects = /dragonfly|[🦋🐝🐞🪲🦗]/u;
const flowering = /^(?:lotus|flowers|sunflowers|lavender|roses|peonies|rapeseed)$/;

/** What stands on the ground is as large as it is beside people; what flies or swims is further up. */
function cameraBefore(frame: Frame, shown: Shown, parts: readonly Part[]): Camera {
  const { brief, width, height } = frame;
  const { headroom = 0, land } = brief;
  // On flowers an insect is no larger than they are, and a few that fly are far away.
  const isTiny =
    insects.test(shown.thing) &&
    ((shown.isAfloat && shown.others?.[0]) || land?.some((name) => flowering.test(name)));
  // A flock has room between the banks of its pond.
  const isFlock = shown.swims && shown.others?.[0];
  const size = (1 - headroom) * (isTiny ? 0.45 : isFlock ? 0.42 : 1);
  const nearest = Math.min(height * 0.21, width * 0.25) * size;
  const camera = cameraAround(frame, pointsOf(parts), { most: 0.66 - headroom, nearest });
  const high = shown.isAfloat || shown.isPerched ? 0.24 : isFlock ? 0.08 : shown.swims ? 0.13 : 0;
  return { ...camera, y: camera.y - height * high };
}

/** What is on a table fills the middle of the picture, and where a place is to be seen its lower half. */
function cameraOver(
  { brief, width, height }: Frame,
  parts: readonly Part[],
  isOutside: boolean,
): Camera {
  const camera = { zoom: 1, x: 0, y: 0, distance: 16 };
  const seen = pointsOf(parts).map((point) => onPicture(camera, point));
  const { left, right, top, foot } = boundsOf(seen);
  const { rim = 0, aside = 0, headroom = 0 } = brief;
  const [high, middle] = isOutside ? [0.46, 0.66] : brief.room ? [0.6, 0.6] : [0.8, 0.52];
  const zoom = Math.min(
    (width * (0.92 - 2 * rim - Math.abs(aside))) / (right - left),
    (height * (high - headroom)) / (foot - top),
  );
  return {
    ...camera,
    zoom,
    x: width * (0.5 + aside) - (zoom * (left + right)) / 2,
    y: height * (middle + headroom / 2) - (zoom * (top + foot)) / 2,
  };
}

/** One looks down on what is flat, as on a plate, and most of all where nothing else is to be seen. */
function pitchOf(
  { isBare, room }: Brief,
  row: Row,
  { isFree, isServed, isOutside }: Stand,
): number {
  const flatness = row.tall / (row.right - row.left);
  if (isFree) return -0.08;
  // From above one would see nothing of the room that words name.
  if (room) return -0.45;
  if (isBare && flatness < 0.3) return -0.95;
  if (isServed && isOutside) return -0.2;
  return isServed && flatness < 0.75 ? -0.78 : -0.3;
}

/** A product on its podium, food on a table, a car on the ground; `turn` shows more of one side. */
export function placeThings(frame: Frame, shown: Shown, turn: number) {
  const { brief, width, height } = frame;
  const stand = standOf(brief, shown);
  const { isFree, isServed, isOutside } = stand;
  const making = makingOf(brief, shown);
  const row = rowOf(frame, shown, making, stand);
  const wide = row.right - row.left;
  // A train comes towards the viewer of a picture that it would be too long for.
  const isTrain = wide > 3 * row.tall && height >= width;
  const slant = isServed ? 0.12 : shown.isFront ? 1.25 : isTrain ? 0.95 : 0.38;
  const things = [shown.thing, ...(shown.others ?? [])];
  // Without a table below, cushions needn't be seen from above.
  const isFacing = brief.isBare && things.some(isCushion);
  // Of what drives one sees the front.
  const side = isOnWheels(shown.thing) ? 1 : brief.side;
  const yaw = isFacing ? turn : side * -slant + turn;
  const steepest = !isFacing ? -1 : things.every(isCushion) ? 0 : -0.4;
  const pitch = Math.max(steepest, pitchOf(brief, row, stand));
  const base = shown.isPerched ? perchOf(brief, shown, row) : isFree ? [] : baseOf(brief, isServed);
  const isRaised = shown.isAfloat || shown.isPerched || isServed;
  const way = turned(yaw, pitch);
  const seen = placed(row.parts, way);
  return {
    camera: isFree ? cameraBefore(frame, shown, seen) : cameraOver(frame, seen, isOutside),
    parts: [...seen, ...placed(base, way)],
    floor: isRaised ? undefined : isFree ? 0.1 : isOutside ? 0.35 : undefined,
  };
}

/** A branch that is longer than the row of birds on it, with the flowers or the fruit that words tell. */
function perchOf(
  { setting, land = [], seed }: Brief,
  { tints }: Shown,
  { left, right }: Row,
): Part[] {
  const isFlowering = /plum|cherry/.test([setting, ...land].join());
  const blossom = isFlowering ? tone(0.66, 0.18, 10) : undefined;
  const reach = [left - 1.6, right + 1.6] as const;
  return partsOf("perch", perch(reach, createRandom(seed), blossom, tints?.get("fruitTree")));
}

/** What things lie on at a beach, and not on a table. */
const beds: readonly (readonly [LandName, Colour])[] = [
  ["sand", tone(0.84, 0.06, 82)],
  ["dunes", tone(0.8, 0.09, 70)],
  ["snowfield", tone(0.95, 0.01, 240)],
];

/** What things stand on: a table, a stone or a podium. */
function baseOf({ setting, land, colours, ground, isBare }: Brief, isServed: boolean): Part[] {
  if (isBare) return [];
  const paper = ground !== undefined && setting in indoors && paperOf(ground);
  if (isServed) return tabletop(paper || beds.find(([name]) => land?.includes(name))?.[1]);
  if (!(setting in indoors)) return stone(1.5);
  return podium(paper || mix(colours.main, tone(0.9, 0.03, 60), 0.55), 1.75);
}

/** What is on a table has its light from one side, as photographers of food like it. */
const fromWindow = ({ key: [side], keyColour, sky, ground, ...light }: Light): Light => ({
  ...light,
  key: [Math.sign(side) * 0.8, -0.95, 0.3],
  keyColour: scale(keyColour, 1.25),
  sky: scale(sky, 0.62),
  ground: scale(ground, 0.75),
});

export function showThing(frame: Frame, shown: Shown, turn: number): Canvas {
  const { mood, width, height } = frame;
  const { camera, parts, floor } = placeThings(frame, shown, turn);
  const { zoom, x, y } = camera;
  const light = standOf(frame.brief, shown).isServed ? fromWindow(mood.light) : mood.light;
  const canvas = render(width, height, camera, light, parts);
  if (shown.swims) sink(canvas, x, y - zoom * 0.25, zoom);
  else if (floor) ground(canvas, x, y + zoom * floor, zoom * 0.8, 0, mood);
  return canvas;
}
