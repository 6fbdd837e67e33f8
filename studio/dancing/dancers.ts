import type { Canvas } from "@napi-rs/canvas";
import { foregroundOn } from "../photos/foreground";
import { type Body, between, distance, findBody } from "../photos/joints";
import { marksOn } from "../photos/marks";
import {
  alphaOf,
  frameOf,
  isAtEdge,
  masked,
  maskOf,
  putBehind,
  sharesOf,
  widened,
} from "../photos/mask";
import { partsOf } from "../photos/parts";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { copyOf, type Dot, type Frame, type Picture } from "../renderer/paint";
import { cutOut } from "../retouching/cutOut";
import { skinOn } from "../retouching/faces";
import { plus } from "./rig";

/** An arm that hangs free, so that it can be lifted; its joints are the shoulder, the elbow and the wrist. */
export interface Arm {
  /** −1 on the left of the photo, and 1 on its right. */
  side: -1 | 1;
  joints: readonly [Dot, Dot, Dot];
}

/** A leg that can be seen beside the other one. */
interface Leg {
  knee: Dot;
  ankle: Dot;
}

/** Who is on a photo, as one look tells. */
export interface Someone {
  photo: Canvas;
  /** The middle of the face, and how far it is from the eyes to the mouth. */
  face: Dot;
  size: number;
  neck: Dot;
  hips: Dot;
  /** The one on the left of the photo comes first. */
  shoulders: readonly Dot[];
  arms: readonly Arm[];
  /** Both, the one on the left of the photo first, or none. */
  legs: readonly Leg[];
  /** Whether they are seen down to their feet. */
  stands: boolean;
  /** Whether a side of the photo cuts off an arm or more. */
  isCutAside: boolean;
}

/** The same, cut out. */
export interface Dancer extends Someone {
  picture: Canvas;
  reach: Frame;
  /** Where their feet are, or would be below the photo. */
  ground: number;
  /** So many dots are one in the measure of painted figures. */
  unit: number;
  /** Their hands have something to do, so that forearms are lifted before the body. */
  lifts?: boolean;
}

/** The arm of someone that can reach a hand to a side. */
export const handAt = ({ arms }: Someone, side: -1 | 1) => arms.find((arm) => arm.side === side);

/** More dots than this no film shows of a photo. */
export const FINEST = 1400;

/** Someone of whom no more than the head is known. */
export const headOnly = (photo: Canvas, face: Dot, size: number): Someone => ({
  photo,
  face,
  size,
  neck: plus(face, [0, 2.7 * size]),
  hips: plus(face, [0, 9 * size]),
  shoulders: [],
  arms: [],
  legs: [],
  stands: false,
  isCutAside: false,
});

/** Finds whom a photo is of, if it is a person; fails in words for the user if nobody there can dance. */
export function personOn(picture: Picture): Someone | undefined {
  const photo = copyOf(picture, FINEST);
  const seen = onlyFaceOn(photo);
  const found = findBody(photo, seen);
  // A face from near may be taken for all of a small body.
  const body = seen && found && found.metre < 5 * sizeOf(seen) ? undefined : found;
  if (seen && body && isBowed(body))
    throw new Impossible("照片里的人弯着腰或躺着，请换一张站直或坐直的照片");
  const face = seen ?? (body && isUpright(body) ? faceOf(body) : undefined);
  if (!face) return undefined;
  const head = headOnly(photo, between(face.eyes, face.mouth), sizeOf(face));
  return body ? { ...head, ...jointsOf(body, photo, face) } : head;
}

function onlyFaceOn(photo: Canvas): Face | undefined {
  const [face, next] = findAllFaces(photo);
  if (face && next && sizeOf(next) > 0.6 * sizeOf(face))
    throw new Impossible("照片里不止一个人，请换一张单人照片");
  return face && marksOn(photo, face).sure >= 0 ? face : undefined;
}

/** Their own left is on the right of the photo. */
function jointsOf(body: Body, photo: Canvas, face: Face) {
  const { neck, waist, shoulders, elbows, knees, ankles } = body;
  const { width, height } = photo;
  const [left, right] = shoulders.map(([x, y]): Dot => [x, y]) as [Dot, Dot];
  const stands = ankles.every(([, y, seen]) => seen > 0.6 && y < 0.985 * height);
  const legs = ([1, 0] as const).map((own): Leg => {
    const [knee, ankle] = [knees, ankles].map((pair): Dot => [pair[own][0], pair[own][1]]);
    return { knee: knee!, ankle: ankle! };
  });
  return {
    neck,
    hips: waist,
    shoulders: [right, left],
    arms: freeArmsOf(body, photo).filter(hasHand(photo, face, body.metre)),
    legs: stands ? legs : [],
    stands,
    isCutAside: [...shoulders, ...elbows].some(([x]) => x < 0.01 * width || x > 0.99 * width),
  };
}

/** Arms that hang beside a body, of which they hide nothing. The one on the left of the photo comes first. */
function freeArmsOf(body: Body, { width, height }: Canvas): Arm[] {
  const { shoulders, elbows, wrists, hips, neck, metre } = body;
  return ([1, 0] as const).flatMap((own): Arm[] => {
    const side = own === 1 ? -1 : 1;
    const [shoulder, elbow, wrist] = [shoulders[own], elbows[own], wrists[own]];
    const [x, y] = between(elbow, wrist, 1.5);
    const isSeen = [shoulder, elbow, wrist].every(([, , seen]) => seen > 0.8);
    const isWhole = x > 0 && x < width && y < height;
    const aside = (place: readonly [number, ...number[]]) => side * (place[0] - neck[0]);
    const isFree =
      aside(elbow) > aside(shoulder) &&
      aside(wrist) > aside(hips[own]) + 0.06 * metre &&
      // One that points to the viewer lies on something.
      wrist[1] - elbow[1] > 0.5 * distance(shoulder, elbow);
    const joints = [shoulder, elbow, wrist].map(([x, y]): Dot => [x, y]);
    return isSeen && isWhole && isFree ? [{ side, joints: joints as [Dot, Dot, Dot] }] : [];
  });
}

/** Tells of an arm whether its hand is seen: in a pocket or behind something there is no skin. */
function hasHand(photo: Canvas, face: Face, metre: number) {
  const isSkin = skinOn(photo, [face], true);
  return ({ joints: [, elbow, wrist] }: Arm): boolean => {
    const [x, y] = between(elbow, wrist, 1.25);
    const shares = palm.map(([across, down]) =>
      isSkin(Math.round(y + down * metre) * photo.width + Math.round(x + across * metre)),
    );
    return shares.reduce((sum, share) => sum + share, 0) > 0.3 * shares.length;
  };
}

/** Places all over a hand, in metres from its middle. */
const palm = [-0.03, -0.015, 0, 0.015, 0.03].flatMap((x) =>
  [-0.03, -0.015, 0, 0.015, 0.03].map((y): Dot => [x, y]),
);

/** People come without what is beside them, and with all of their hair. */
function figureOn(photo: Canvas): Canvas {
  try {
    return cutOut(photo, "people")();
  } catch (error) {
    if (!(error instanceof Impossible)) throw error;
    // Who hardly stands out from the ground moves with a little of it.
    return masked(photo, foregroundOn(photo));
  }
}

/** Whether somebody is seen down to the ground; below a table they aren't. */
export const standsWhole = ({ stands, shoulders, ground, reach }: Dancer) =>
  stands || (shoulders.length === 0 && ground <= reach.foot);

/** From the neck of someone down to their soles, in the measure of painted figures. */
const TALL = 8.4;

/** The measure of painted figures, compared to how far it is from the eyes to the mouth. */
export const UNIT = 1.87;

/** Whoever is seen from nearer than so, compared to how high their photo is, moves no more than others. */
const NEAREST = 0.25;

/** Cuts out whoever was found. */
export function dancerOf(someone: Someone, figure = figureOn(someone.photo)): Dancer {
  const { photo, face, size, neck, hips, stands } = someone;
  const { height } = photo;
  const picture = withEars(figure, photo, face[1] - size / 2);
  const reach = reachOf(picture);
  const unit = Math.min(UNIT * size, NEAREST * height);
  const isCut = reach.foot > 0.97 * height && !stands;
  const ground = isCut ? Math.max(height + 1.2 * unit, neck[1] + TALL * unit) : reach.foot;
  // Those of animals, and of who sits behind something, aren't seen.
  const low: Dot = [hips[0], Math.min(hips[1], (neck[1] + ground) / 2)];
  const cover = sharesOf(picture, picture);
  const isSeen = ([x, y]: Dot) => cover[Math.round(y) * picture.width + Math.round(x)]! > 0.5;
  const legs = areApart(someone.legs, isSeen) ? someone.legs : [];
  // Joints may lie just beside an arm.
  const isNear = ([x, y]: Dot) => [0, -0.15, 0.15].some((aside) => isSeen([x + aside * unit, y]));
  const isApart = ([x, y]: Dot, side: number) =>
    range(20).some((step) => !isSeen([x - (side * step * unit) / 20, y]));
  // Of an arm below a table the hand would be missing, and one that touches the body would tear it.
  const arms = someone.arms.filter(
    ({ side, joints: [, elbow, wrist] }) =>
      [0, 0.4, 0.7, 1, 1.15].every((part) => isNear(between(elbow, wrist, part))) &&
      [0.3, 0.6, 0.9, 1.2, 1.4].every((part) => isApart(between(elbow, wrist, part), side)),
  );
  return { ...someone, hips: low, legs, arms, picture, reach, ground, unit };
}

/** Whether the ground is seen between two legs, so that each can step by itself. */
function areApart([left, right]: readonly Leg[], isSeen: (dot: Dot) => boolean): boolean {
  if (!left || !right || left.ankle[0] > right.ankle[0]) return false;
  return [0.2, 0.4, 0.6, 0.8].every((part) => {
    const [from, to] = [left, right].map(({ knee, ankle }) => between(knee, ankle, part));
    return range(9).some((step) => !isSeen(between(from!, to!, step / 8)));
  });
}

/** The edges at which a photo cuts someone off, but for the lower one. */
export const cutsOf = ({ photo: { width, height }, reach }: Dancer) => ({
  left: reach.left < 0.02 * width,
  right: reach.right > 0.98 * width,
  top: reach.top < 0.015 * height,
});

/** The inside of an ear is often as light as what is behind it. Above the eyes, whatever is enclosed is one. */
function withEars(figure: Canvas, photo: Canvas, brow: number): Canvas {
  const small = copyOf(figure, 500);
  const { width } = small;
  const gaps = alphaOf(small.getContext("2d")).map((cover) => (cover > 50 ? 0 : 255));
  const { names, sizes } = partsOf(gaps, width);
  const isOpen = sizes.map(() => false);
  const end = (brow * width) / figure.width;
  for (const [dot, name] of names.entries())
    if (isAtEdge(dot, small) || dot / width > end) isOpen[name] = true;
  const inside = maskOf(
    names.map((name) => (name > 0 && !isOpen[name] ? 255 : 0)),
    width,
  );
  // Far enough to meet the soft edge around them.
  const whole = copyOf(figure);
  putBehind(whole, masked(photo, widened(inside, 2).canvas));
  return whole;
}

/** How far a figure reaches on its picture. */
export function reachOf(picture: Canvas): Frame {
  const small = copyOf(picture, 256);
  const size = picture.width / small.width;
  const { left, right, top, foot } = frameOf(sharesOf(small, small), small.width, 0.4);
  return { left: left * size, right: right * size, top: top * size, foot: foot * size };
}

const sureness = ({ elbows, wrists, hips, knees, ankles }: Body) =>
  [elbows, wrists, hips, knees, ankles].flat().reduce((sum, [, , seen]) => sum + seen, 0);

/** Of whom so much is surely seen, the face may look anywhere. */
const SURE = 7;

/** Who surely stands upright before the viewer; animals seem to have wide shoulders over a short trunk. */
function isUpright(body: Body): boolean {
  const { shoulders, neck, waist } = body;
  const wide = distance(...shoulders) / (waist[1] - neck[1]);
  return sureness(body) > SURE && wide > 0.5 && wide < 1.4 && !isBowed(body);
}

/** Whether their nose isn't so many metres above their shoulders: who bows or lies can't sway. */
const isBowed = ({ nose, neck, metre }: Body) => neck[1] - nose[1] < 0.08 * metre;

export function standsOn(photo: Canvas): boolean {
  const body = findBody(photo);
  return body !== undefined && isUpright(body);
}

/** Where a face should be by the joints: those of whole bodies are too small to be found. */
function faceOf({ nose: [x, y], metre, down: [across, down] }: Body): Face {
  const size = 0.08 * metre;
  return {
    eyes: [x - 0.55 * size * across, y - 0.55 * size * down],
    mouth: [x + 0.45 * size * across, y + 0.45 * size * down],
  };
}
