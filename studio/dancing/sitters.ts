import type { Canvas } from "@napi-rs/canvas";
import { cutFigure } from "../photos/figure";
import { type Body, distance, findBody } from "../photos/joints";
import { marksOn } from "../photos/marks";
import { withoutOthers } from "../photos/others";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { someoneOn } from "../photos/someone";
import { Impossible } from "../refusal";
import { copyOf, type Dot, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { faceOn } from "../talking/faces";
import { cut, looseParts } from "./apart";
import { type Chain, type Joints, plus, way } from "./rig";
import { standUp } from "./standing";

/** Whoever is on a photo down to their feet, cut out of it. */
export interface Sitter {
  picture: Canvas;
  /** The same before an even ground. */
  alone: Canvas;
  joints: Joints;
  /** How far the figure reaches. */
  top: number;
  foot: number;
  middle: number;
  wide: number;
}

/** More dots than this no film shows of anyone. */
const TALL = 1000;

/** One look tells whether all of someone's body is seen; fails in words for the user if it isn't clear whose. */
export function showsAll(photo: Picture): boolean {
  const small = copyOf(photo, TALL);
  const [largest, next] = findAllFaces(small);
  if (largest && next && sizeOf(next) > 0.6 * sizeOf(largest))
    throw new Impossible("照片里不止一个人，请换一张单人照片");
  const cover = someoneOn(small);
  const figure = cover && cut(small, cover, true);
  const person = figure && personOn(before(figure), footOf(figure));
  return person !== undefined && person.legs.length > 0;
}

/** Cuts out someone who is seen down to their feet; nothing if nobody is. */
export function sitterOn(photo: Picture): Sitter | undefined {
  const whole = copyOf(photo, 1400);
  const figure = cutFigure(whole);
  if (!figure) return undefined;
  const size = Math.min(1, TALL / (figure.foot - figure.top));
  const small = copyOf(whole, size * Math.max(whole.width, whole.height));
  const all = copyOf(figure.picture, Math.max(small.width, small.height));
  const person = personOn(before(all), figure.foot * size);
  if (!person || person.legs.length === 0) return undefined;
  const alike = isAtSide(all) ? withoutOthers(all, small) : all;
  const picture = cut(alike, looseParts(alike), false);
  close(picture, small, person);
  const stood = standUp(picture, person);
  if (stood) {
    const { width } = stood.picture;
    const reach = { top: 0, foot: footOf(stood.picture), middle: width / 2, wide: 7 * person.unit };
    return { ...stood, ...reach, alone: before(stood.picture) };
  }
  const top = figure.top * size,
    foot = figure.foot * size,
    wide = (figure.right - figure.left) * size,
    middle = ((figure.left + figure.right) / 2) * size;
  const joints = { ...person, unit: Math.max((foot - top) / 11, wide / 7) };
  return { picture, alone: before(picture), joints, top, foot, wide, middle };
}

/** Nothing shines through a neck or a chest, however pale they are. */
function close(picture: Canvas, photo: Canvas, { face, size, neck, waist, arms }: Joints) {
  const pen = picture.getContext("2d");
  const low = plus(neck, way(neck, waist), 0.6);
  const [left, right] = arms.map(([shoulder]) => 0.7 * way(neck, shoulder)[0]);
  pen.save();
  pen.beginPath();
  const outline: Dot[] = [
    plus([right!, 0], low),
    plus([right!, 0.35 * size], neck),
    plus([0.42 * size, -0.4 * size], neck),
    [neck[0] + 0.4 * size, face[1]],
    [neck[0] - 0.4 * size, face[1]],
    plus([-0.42 * size, -0.4 * size], neck),
    plus([left!, 0.35 * size], neck),
    plus([left!, 0], low),
  ];
  for (const dot of outline) pen.lineTo(...dot);
  pen.clip();
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(photo, 0, 0, picture.width, picture.height);
  pen.restore();
}

/** Someone before an even ground. */
function before(picture: Canvas): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-over";
  pen.fillStyle = "#b8b8b8";
  pen.fillRect(0, 0, canvas.width, canvas.height);
  return canvas;
}

/** Down to where something is seen. */
function footOf(picture: Canvas): number {
  const { width, data } = pixelsOf(picture);
  return Math.ceil(data.findLastIndex((dot) => dot >>> 24 > 128) / width);
}

/** Whether a figure touches the left or the right of its picture. */
function isAtSide(picture: Canvas): boolean {
  const { width, data } = pixelsOf(picture);
  return data.some((dot, at) => dot >>> 24 > 128 && [2, width - 3].includes(at % width));
}

type Pair = Body["hips"];

/** The joints of both sides. Their own left is on the right of the picture. */
const chains = (...[one, two, three]: readonly [Pair, Pair, Pair]): Chain[] =>
  ([1, 0] as const).map((side) => {
    const place = ([x, y]: Pair[0]): Dot => [x, y];
    return [place(one[side]), place(two[side]), place(three[side])];
  });

/** Looked for below their face, and on all of the photo: large heads mislead. */
function clearestBody(photo: Canvas): Body | undefined {
  const { width, height } = photo;
  const size = Math.max(width, height) / 30;
  const eyes: Dot = [width / 2, height / 2 - 10 * size];
  const bodies = [findBody(photo, { eyes, mouth: plus(eyes, [0, size]) }), findBody(photo)];
  return bodies.sort((one, other) => sureness(other) - sureness(one))[0];
}

const sureness = (body: Body | undefined) =>
  body
    ? [body.elbows, body.wrists, body.hips, body.knees, body.ankles]
        .flat()
        .reduce((sum, [, , seen]) => sum + seen, 0)
    : -1;

/** Of whom so much is surely seen, the face may look anywhere. */
const SURE = 7;

/** Who surely stands upright before the viewer; animals seem to have wide shoulders over a short trunk. */
function isUpright(body: Body): boolean {
  const { shoulders, neck, waist } = body;
  const wide = distance(...shoulders) / (waist[1] - neck[1]);
  return sureness(body) > SURE && wide > 0.5 && wide < 1.4;
}

export function standsOn(photo: Canvas): boolean {
  const body = findBody(photo);
  return body !== undefined && isUpright(body);
}

function personOn(photo: Canvas, foot: number): Joints | undefined {
  const body = clearestBody(photo);
  if (!body) return undefined;
  const { shoulders, elbows, wrists, neck, waist } = body;
  const legs = legsOf(body, photo.height, foot);
  const found = faceOn(photo, faceOf(body));
  const seen = found && marksOn(photo, found).sure >= 0 ? found : undefined;
  if (!seen && !(legs.length > 0 && isUpright(body))) return undefined;
  const face = seen ?? faceOf(body);
  /** A hand in the hair can't be told from the head, and stays there. */
  const isAtHead = ([x, y]: Pair[0]) => distance([x, y], face.eyes) < 3 * sizeOf(face);
  // Of those who are cut off, the hands are seldom seen.
  const sure = legs.length > 0 ? 0.3 : 0.85;
  return {
    face: [(face.eyes[0] + face.mouth[0]) / 2, (face.eyes[1] + face.mouth[1]) / 2],
    size: sizeOf(face),
    neck,
    waist,
    arms: chains(shoulders, elbows, wrists),
    hidden: [1, 0].map(
      (side) => Math.min(elbows[side]![2], wrists[side]![2]) < sure || isAtHead(wrists[side]!),
    ),
    legs,
    // Faces tell more surely how large someone is than shoulders do.
    unit: 1.87 * sizeOf(face),
  };
}

/** Whose nose isn't so many metres above their shoulders bows to the viewer, or aside. */
const BOWED = 0.08;

/** Thighs that seem so short, compared to the shins, point to the viewer. */
const SITTING = 0.68;

/**
 * Nothing of those who go on below the photo or behind something, whose thighs point to the viewer as they sit, or
 * who bow so far that their trunk can't dance.
 */
function legsOf(body: Body, height: number, foot: number): Chain[] {
  const { neck, waist, hips, knees, ankles, metre } = body;
  const [x, y] = way([body.nose[0], body.nose[1]], neck);
  if (x * body.down[0] + y * body.down[1] < BOWED * metre) return [];
  const room = foot - waist[1];
  const sits = hips.every(
    (hip, side) => distance(hip, knees[side]!) < SITTING * distance(knees[side]!, ankles[side]!),
  );
  if (sits) return [];
  const isSeen = ankles.every(([, y, seen]) => seen > 0.6 && y < 0.985 * height);
  const isLow = ankles.some(([, y]) => foot - y < 0.28 * Math.max(room, 2 * (waist[1] - neck[1])));
  if (isSeen && isLow) return chains(hips, knees, ankles);
  if (foot > 0.985 * height || room < 0.8 * (waist[1] - neck[1])) return [];
  // A skirt hides them.
  const below = ([x, y]: Pair[0], part: number) => [x, y + part * (foot - y), 0] as const;
  const down = (part: number) => [below(hips[0], part), below(hips[1], part)] as const;
  return chains(hips, down(0.5), down(0.92));
}

/** Where a face should be by the joints: those of whole bodies are too small to be found. */
function faceOf({ nose: [x, y], metre, down: [across, down] }: Body): Face {
  const size = 0.08 * metre;
  return {
    eyes: [x - 0.55 * size * across, y - 0.55 * size * down],
    mouth: [x + 0.45 * size * across, y + 0.45 * size * down],
  };
}
