import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { cutFigure } from "../photos/figure";
import { type Body, findBody } from "../photos/joints";
import { marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { findPet } from "../photos/pets";
import { type Face, findFaces } from "../photos/sight";
import { Impossible } from "../refusal";
import { copyOf, type Dot, type Picture } from "../renderer/paint";
import { faceOn, sizeOf } from "../talking/faces";
import type { Extent } from "./dancers";
import type { Chain, Joints } from "./rig";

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
  /** The edges of the photo beyond which they went on. */
  cuts: { left: boolean; right: boolean };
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
  const cut = scaled(figure.picture, size);
  const crown = crownOf(cut);
  const isFootCut = figure.foot > 0.985 * whole.height;
  // A face that fills its photo is shown with all that is around it.
  if (isFootCut && crown && crown.half > 0.2 * cut.width) {
    const full = scaled(whole, size);
    const joints = personOn(full) ?? animalOn(full, full.height);
    if (!joints) throw new Impossible(noFace);
    const cuts = { left: true, right: true };
    const reach = { top: 0, foot: full.height, wide: full.width, middle: full.width / 2 };
    return {
      ...reach,
      picture: full,
      alone: full,
      joints: { ...joints, legs: [] },
      cuts,
      ends: "around",
    };
  }

  const picture = crown ? rounded(cut, crown) : cut;
  const alone = before(picture);
  const top = figure.top * size,
    foot = figure.foot * size + picture.height - cut.height,
    wide = (figure.right - figure.left) * size,
    middle = ((figure.left + figure.right) / 2) * size;
  const seen = { picture, alone, top, foot, wide, middle, cuts: sidesOf(picture) };
  const person = personOn(alone);
  const stands = !isFootCut && (!person || (foot - top) / person.unit > 8);
  const ends = stands ? "ground" : "below";
  if (person && !stands)
    return { ...seen, foot: hemOf(picture, person), joints: { ...person, legs: [] }, ends };
  const joints = person ?? animalOn(alone, foot);
  if (!joints) throw new Impossible(noFace);
  const unit = Math.max((foot - top) / (person ? 11 : 9), wide / (person ? 7 : 6.2));
  return { ...seen, joints: { ...joints, unit }, ends };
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

function scaled(picture: Canvas, size: number): Canvas {
  const canvas = createCanvas(Math.round(picture.width * size), Math.round(picture.height * size));
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

interface Crown {
  middle: number;
  half: number;
}

/** Where the photo ended above within a head. */
function crownOf(picture: Canvas): Crown | undefined {
  const { width } = picture;
  const { data } = picture.getContext("2d").getImageData(0, 1, width, 1);
  const seen = Array.from({ length: width }, (_, x) => x).filter((x) => data[x * 4 + 3]! > 128);
  const [left = 0, right = 0] = [seen[0], seen.at(-1)];
  return seen.length > 8 ? { middle: (left + right) / 2, half: (right - left) / 2 } : undefined;
}

/** There the head goes on and gets round. */
function rounded(picture: Canvas, { middle, half }: Crown): Canvas {
  const above = Math.round(0.55 * half);
  const canvas = createCanvas(picture.width, picture.height + above);
  const pen = canvas.getContext("2d");
  pen.drawImage(picture, 0, above);
  pen.beginPath();
  pen.ellipse(middle, above + 1, half, above, 0, Math.PI, 0);
  pen.clip();
  pen.scale(1, -1);
  pen.drawImage(picture, 0, -above - 1);
  return canvas;
}

/** Down to where a body is seen in its full width: below, a table or someone else may be in front of it. */
function hemOf(picture: Canvas, { face }: Joints): number {
  const { width, height } = picture;
  const { data } = picture.getContext("2d").getImageData(0, 0, width, height);
  const rows = Array.from({ length: height }, (_, y) => {
    let count = 0;
    for (let at = y * width, end = at + width; at < end; at++) if (data[at * 4 + 3]! > 128) count++;
    return y < face[1] ? 0 : count;
  });
  const broad = Math.max(...rows);
  return rows.findLastIndex((count) => count > 0.65 * broad) + 1;
}

/** Whether a figure goes on beyond the left or the right edge. */
function sidesOf(picture: Canvas) {
  const { width, height } = picture;
  const isCut = (x: number) => {
    const { data } = picture.getContext("2d").getImageData(x, 0, 1, height);
    let count = 0;
    for (let y = 0; y < height; y++) if (data[y * 4 + 3]! > 128) count++;
    return count > 0.04 * height;
  };
  return { left: isCut(2), right: isCut(width - 3) };
}

/** A place without how surely it is seen. */
const placeOf = ([x, y]: readonly [number, number, number]): Dot => [x, y];

function personOn(photo: Canvas): Joints | undefined {
  const body = findBody(photo);
  const face = body && faceOn(photo, faceOf(body));
  if (!face) return undefined;
  check(photo, face, body);
  const { shoulders, elbows, wrists, hips, knees, ankles, neck, waist } = body;
  // Their own left is on the right.
  const chains = (...parts: Body["hips"][]): Chain[] =>
    ([1, 0] as const).map((side) => parts.map((pair) => placeOf(pair[side])) as unknown as Chain);
  return {
    face: [(face.eyes[0] + face.mouth[0]) / 2, (face.eyes[1] + face.mouth[1]) / 2],
    size: sizeOf(face),
    neck,
    waist,
    arms: chains(shoulders, elbows, wrists),
    legs: chains(hips, knees, ankles),
    // Faces tell more surely how large someone is than shoulders do.
    unit: 1.87 * sizeOf(face),
  };
}

/** Where a face should be by the joints: those of whole bodies are too small to be found. */
function faceOf({ nose: [x, y], metre, down: [across, down] }: Body): Face {
  const size = 0.08 * metre;
  return {
    eyes: [x - 0.55 * size * across, y - 0.55 * size * down],
    mouth: [x + 0.45 * size * across, y + 0.45 * size * down],
  };
}

function check(photo: Canvas, face: Face, { shoulders, metre }: Body) {
  const { sides, nose, sure } = marksOn(photo, face);
  const [near = 0, far = 0] = sides
    .map(([x, y]) => Math.hypot(x - nose[0], y - nose[1]))
    .sort((one, other) => one - other);
  if (sure < 0) throw new Impossible(noFace);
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
  const near = createCanvas(side, side);
  const pen = near.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.scale(side / size, side / size);
  pen.drawImage(photo, size / 2 - face.eyes[0], size / 2 - face.eyes[1]);
  const found = findFaces(near).filter((other) => sizeOf(other) > (0.6 * side) / 14);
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
  return { face, size, neck, waist, arms: [], legs: [], unit: 0.8 * size };
}
