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
import { faceOn } from "../talking/faces";
import type { Extent } from "./dancers";
import type { Chain, Joints } from "./rig";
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
  const person = personOn(before(all));
  const { left, right } = cutsOf(all);
  const mayHaveOthers = person && left + right > 0;
  const cut = mayHaveOthers ? withoutOthers(all, copyOf(whole, longest)) : all;
  const cuts = cutsOf(cut);
  const isFootCut = figure.foot > 0.985 * whole.height;
  // A face that fills its photo is shown with all that is around it.
  if (isFootCut && cuts.top > 0.4) {
    const full = copyOf(whole, longest);
    const joints = personOn(full) ?? animalOn(full, full.height);
    if (!joints) throw new Impossible(noFace);
    const reach = { top: 0, foot: full.height, wide: full.width, middle: full.width / 2 };
    return {
      ...reach,
      picture: full,
      alone: full,
      joints: { ...joints, legs: [] },
      cuts: { left: true, right: true, top: true },
      ends: "around",
    };
  }

  const alone = before(cut);
  const top = figure.top * size,
    foot = figure.foot * size,
    wide = (figure.right - figure.left) * size,
    middle = ((figure.left + figure.right) / 2) * size;
  const isCut = { left: cuts.left > 0.04, right: cuts.right > 0.04, top: cuts.top > 0.05 };
  const seen = { picture: cut, alone, top, foot, wide, middle, cuts: isCut };
  const stands = !isFootCut && (!person || (foot - top) / person.unit > 8);
  const ends = stands ? "ground" : "below";
  if (person && !stands) {
    const hem = hemOf(cut, person);
    const below = (hem - person.face[1]) / person.unit;
    const room = Math.max(0.06, Math.min(0.26, 0.14 * (below - 0.7)));
    return { ...seen, foot: hem, joints: { ...person, legs: [], room }, ends };
  }
  const stood = person && standUp(cut, person);
  if (stood) {
    const { width, height } = stood.picture;
    const reach = { top: 0, foot: height, middle: width / 2, wide: 7 * person.unit };
    return { ...seen, ...reach, ...stood, alone: before(stood.picture), ends };
  }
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

function personOn(photo: Canvas): Joints | undefined {
  const body = findBody(photo);
  const face = body && faceOn(photo, faceOf(body));
  const marks = face && marksOn(photo, face);
  if (!marks || marks.sure < 0) return undefined;
  check(photo, face, marks, body);
  const { shoulders, elbows, wrists, hips, knees, ankles, neck, waist } = body;
  return {
    face: [(face.eyes[0] + face.mouth[0]) / 2, (face.eyes[1] + face.mouth[1]) / 2],
    size: sizeOf(face),
    neck,
    waist,
    arms: chains(shoulders, elbows, wrists),
    legs: chains(hips, knees, ankles),
    // Faces tell more surely how large someone is than shoulders do.
    unit: 1.87 * sizeOf(face),
    room: 0,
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
  return { face, size, neck, waist, arms: [], legs: [], unit: 0.8 * size, room: 0 };
}
