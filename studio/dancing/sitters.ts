import type { Canvas } from "@napi-rs/canvas";
import { cutFigure } from "../photos/figure";
import { type Body, findBody } from "../photos/joints";
import { type Marks, marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { withoutOthers } from "../photos/others";
import { findPet } from "../photos/pets";
import { type Face, findFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { faceOn } from "../talking/faces";
import { cut, looseParts } from "./apart";
import type { Extent } from "./dancers";
import { type Chain, type Joints, plus, way } from "./rig";
import { standUp } from "./standing";

/** The edges of a photo beyond which someone goes on. */
type Cuts = Record<"left" | "right" | "top", boolean>;

/** Whoever is on a photo, cut out of it. */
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
  cuts: Cuts;
  ends: Extent["ends"];
}

/** More dots than this no film shows of anyone. */
const TALL = 1000;

/** Finds out who can dance; fails in words for the user if nobody can. */
export function sitterOn(photo: Picture): Sitter {
  const whole = copyOf(photo, 1400);
  const figure = cutFigure(whole);
  if (!figure) throw new Impossible(noFace);
  const size = Math.min(1, TALL / (figure.foot - figure.top));
  const longest = size * Math.max(whole.width, whole.height);
  const all = copyOf(figure.picture, longest);
  const person = personOn(before(all), figure.foot * size);
  const { left, right } = cutsOf(all);
  const mayHaveOthers = person && left + right > 0;
  const alike = mayHaveOthers ? withoutOthers(all, copyOf(whole, longest)) : all;
  const own = person ? cut(alike, looseParts(alike), false) : alike;
  if (person) close(own, copyOf(whole, longest), person);
  const cuts = cutsOf(own);
  const isFootCut = figure.foot > 0.985 * whole.height;
  // A face that fills its photo is shown with all that is around it.
  if (isFootCut && cuts.top > 0.4) {
    const full = copyOf(whole, longest);
    const joints = personOn(full, full.height) ?? animalOn(full, full.height);
    if (!joints) throw new Impossible(noFace);
    const reach = { top: 0, foot: full.height, wide: full.width, middle: full.width / 2 };
    return {
      ...reach,
      picture: full,
      alone: full,
      joints: { ...joints, legs: [], room: 0.35 },
      cuts: { left: true, right: true, top: true },
      ends: "around",
    };
  }

  const alone = before(own);
  const top = figure.top * size,
    foot = figure.foot * size,
    wide = (figure.right - figure.left) * size,
    middle = ((figure.left + figure.right) / 2) * size;
  const isCut = { left: cuts.left > 0.04, right: cuts.right > 0.04, top: cuts.top > 0.05 };
  const seen = { picture: own, alone, top, foot, wide, middle, cuts: isCut };
  const stands = person ? person.legs.length > 0 : !isFootCut;
  const ends = stands ? "ground" : "below";
  if (person && !stands) {
    const hem = hemOf(own, person);
    // Faces stay on the film, also those that are nearly all of it.
    const most = Math.min(0.8, 0.03 * ((hem - top) / person.unit) ** 2);
    const room = isCut.top || isCut.left || isCut.right ? 0.75 * most : most;
    return { ...seen, foot: hem, joints: { ...person, legs: [], room }, ends };
  }
  const stood = person && standUp(own, person);
  if (stood) {
    const foot = rowsOf(stood.picture).findLastIndex((count) => count > 3) + 1;
    const reach = { top: 0, foot, middle: stood.picture.width / 2, wide: 7 * person.unit };
    return { ...seen, ...reach, ...stood, alone: before(stood.picture), ends };
  }
  const joints = person ?? animalOn(alone, foot);
  if (!joints) throw new Impossible(noFace);
  const unit = Math.max((foot - top) / (person ? 11 : 9), wide / (person ? 7 : 6.2));
  return { ...seen, joints: { ...joints, unit }, ends };
}

/** Nothing shines through a neck or a chest, however pale they are. */
function close(picture: Canvas, photo: Canvas, { face, size, neck, waist, arms }: Joints) {
  const pen = picture.getContext("2d");
  const low = plus(neck, way(neck, waist), 0.6);
  const [left, right] = arms.map(([shoulder]) => 0.7 * way(neck, shoulder)[0]);
  pen.save();
  pen.beginPath();
  pen.lineTo(face[0] - 0.5 * size, face[1]);
  pen.lineTo(face[0] + 0.5 * size, face[1]);
  pen.lineTo(neck[0] + right!, neck[1] + 0.3 * size);
  pen.lineTo(low[0] + right!, low[1]);
  pen.lineTo(low[0] + left!, low[1]);
  pen.lineTo(neck[0] + left!, neck[1] + 0.3 * size);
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

const noFace = "照片里没有看到清晰的正脸，请换一张正面照片";

/** How much of each row shows something. */
function rowsOf(picture: Canvas): number[] {
  const { width, height, data } = pixelsOf(picture);
  return Array.from(
    { length: height },
    (_, y) => data.subarray(y * width, (y + 1) * width).filter((dot) => dot >>> 24 > 128).length,
  );
}

/** Down to where a body is seen in its full width: below, a table or someone else may be in front of it. */
function hemOf(picture: Canvas, { face }: Joints): number {
  const rows = rowsOf(picture).map((count, y) => (y < face[1] ? 0 : count));
  const broad = Math.max(...rows);
  return rows.findLastIndex((count) => count > 0.65 * broad) + 1;
}

/** How much of each edge a figure touches. */
function cutsOf(picture: Canvas) {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const share = (...edge: [number, number, number, number]) => {
    const { data } = pen.getImageData(...edge);
    return data.filter((value, at) => at % 4 === 3 && value > 128).length / (data.length / 4);
  };
  return {
    left: share(2, 0, 1, height),
    right: share(width - 3, 0, 1, height),
    top: share(0, 1, width, 1),
  };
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

function personOn(photo: Canvas, foot: number): Joints | undefined {
  const body = clearestBody(photo);
  const face = body && faceOn(photo, faceOf(body));
  const marks = face && marksOn(photo, face);
  if (!marks || marks.sure < 0) return undefined;
  check(photo, face, marks, body);
  const { shoulders, elbows, wrists, neck, waist } = body;
  const legs = legsOf(body, photo.height, foot);
  // Of those who are cut off, the hands are seldom seen.
  const sure = legs.length > 0 ? 0.3 : 0.85;
  return {
    face: [(face.eyes[0] + face.mouth[0]) / 2, (face.eyes[1] + face.mouth[1]) / 2],
    size: sizeOf(face),
    neck,
    waist,
    arms: chains(shoulders, elbows, wrists),
    hidden: [1, 0].map((side) => Math.min(elbows[side]![2], wrists[side]![2]) < sure),
    legs,
    // Faces tell more surely how large someone is than shoulders do.
    unit: 1.87 * sizeOf(face),
    room: 1,
  };
}

/** Nothing of those who go on below the photo, or behind something. */
function legsOf({ neck, waist, hips, knees, ankles }: Body, height: number, foot: number): Chain[] {
  const room = foot - waist[1];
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

/** Fails in words for the user if someone can be seen, but not dance. */
function check(photo: Canvas, face: Face, { sides, nose }: Marks, { shoulders, metre }: Body) {
  const [near = 0, far = 0] = sides
    .map(([x, y]) => Math.hypot(x - nose[0], y - nose[1]))
    .sort((one, other) => one - other);
  if (near < 0.25 * far) throw new Impossible("照片里只看到侧脸，请换一张正面照片");
  if (hasOthers(photo, face)) throw new Impossible("照片里的几个人靠得太近，请换一张单人照片");
  const isOutside = ([x]: readonly number[]) => x! < -0.1 * metre || x! > photo.width + 0.1 * metre;
  if (shoulders.some(isOutside))
    throw new Impossible("照片里的人被裁掉了一半，请换一张能看到头和双肩的照片");
}

/** Whether other faces are beside one, which are about as large. */
function hasOthers(photo: Canvas, face: Face): boolean {
  const side = 256,
    size = 14 * sizeOf(face);
  const pen = blank(side, side);
  pen.scale(side / size, side / size);
  pen.drawImage(photo, size / 2 - face.eyes[0], size / 2 - face.eyes[1]);
  const found = findFaces(pen.canvas).filter((other) => sizeOf(other) > (0.6 * side) / 14);
  return found.length > 1;
}

function animalOn(photo: Canvas, foot: number): Joints | undefined {
  const pet = findMuzzles(photo)[0] ?? findPet(photo);
  if (!pet) return undefined;
  const [one, other] = pet.eyes;
  const face: Dot = [(one[0] + other[0]) / 2, (one[1] + other[1]) / 2];
  const size = Math.hypot(other[0] - one[0], other[1] - one[1]);
  const neck: Dot = [face[0], Math.min(foot, face[1] + 1.6 * size)];
  const waist: Dot = [face[0], Math.max(foot, neck[1] + size)];
  return { face, size, neck, waist, arms: [], hidden: [], legs: [], unit: 0.8 * size, room: 0.9 };
}
