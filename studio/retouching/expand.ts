import { type Canvas, createCanvas, type Image } from "@napi-rs/canvas";
import { type Cost, fill } from "../photos/fill";
import { type Face, findFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { steps } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { mirror } from "./mirror";

/** A canvas, and where on it a photo lies. */
export interface Expansion {
  width: number;
  height: number;
  left: number;
  top: number;
}

/** What costs a difference of so much in all dots of a square. */
const differing = (much: number) => 147 * much ** 2;
/** To take something from another height or from the depth of the photo. */
const aside = differing(70),
  deep = differing(700);
/** Where colours change more than this along an edge, it shows things and not ground. */
const busy = 25;
/** Nothing in front is there twice, and nobody has a second head or neck. */
const never = 1e7;
/** So much of the photo along its edges goes on. */
const rim = 0.12;

/** A subject that the photo cuts off at more than this part of an edge can't be mirrored there. */
const touching = 0.04;

/** The photo on a larger canvas, on which all that it shows goes on. Nobody can guess the rest of a face. */
export function expand(photo: Image, expansion: Expansion): () => Canvas {
  const isSubject = subjectOf(photo);
  const heads = findFaces(photo).map(headOf);
  const held = heldAt(photo, expansion, isSubject);
  const cut = [
    expansion.top > 0 && heads.some((head) => head.hair < 0) && "上",
    held.left > 0.6 && "左",
    held.right > 0.6 && "右",
  ].find((side) => side);
  if (cut)
    throw new Impossible(
      `主体在照片${cut}边缘被裁断，补不出看不见的部分，请换一张主体完整的照片，或改用不扩${cut}边的比例和位置`,
    );
  return () =>
    Object.values(held).some((share) => share > touching)
      ? goOn(photo, expansion, isSubject, heads)
      : mirror(copyOf(photo), expansion, outlineOn(photo));
}

/** How much of each edge at which a photo goes on belongs to the subject. */
function heldAt(
  photo: Image,
  { left, top, width, height }: Expansion,
  isSubject: (x: number, y: number) => boolean,
) {
  const share = (isHeld: (along: number) => boolean) =>
    steps(0, 1, 1 / 40).filter((along) => isHeld(along)).length / 40;
  const beside = (x: number) => share((along) => isSubject(x, along * photo.height)),
    across = (y: number) => share((along) => isSubject(along * photo.width, y));
  return {
    left: left > 0 ? beside(1) : 0,
    right: left + photo.width < width ? beside(photo.width - 2) : 0,
    top: top > 0 ? across(1) : 0,
    foot: top + photo.height < height ? across(photo.height - 2) : 0,
  };
}

function goOn(
  photo: Image,
  { width, height, left, top }: Expansion,
  isSubject: (x: number, y: number) => boolean,
  heads: readonly Head[],
): Canvas {
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(photo, left, top);
  const [right, foot] = [left + photo.width, top + photo.height];
  const gaps = createCanvas(width, height);
  const pen = gaps.getContext("2d");
  pen.fillRect(0, 0, width, height);
  pen.clearRect(left, top, photo.width, photo.height);
  const shorter = Math.min(photo.width, photo.height);

  /** What lies at the edge goes on: the torso below, the horizon beside. */
  const costFor = (size: number): Cost => {
    const scale = Math.max(width, height) / size;
    return (x, y, fromX, fromY) => {
      const edgeX = Math.min(right, Math.max(left, x * scale)),
        edgeY = Math.min(foot, Math.max(top, y * scale));
      const across = Math.abs(fromX * scale - edgeX) / shorter,
        down = Math.abs(fromY * scale - edgeY) / shorter;
      const isTwice =
        isSubject(fromX * scale - left, fromY * scale - top) &&
        !isSubject(edgeX - left, edgeY - top);
      const far = (way: number, isOnward: boolean) =>
        isOnward ? deep * Math.max(0, way - rim) ** 2 : aside * way ** 2;
      const isHead = heads.some(
        (head) =>
          Math.abs(fromX * scale - left - head.x) < head.wide &&
          fromY * scale - top > head.top &&
          fromY * scale - top < head.foot,
      );
      return (
        (isHead || isTwice ? never : 0) +
        far(across, edgeX !== x * scale) +
        far(down, edgeY !== y * scale)
      );
    };
  };
  const whole = fill(canvas, gaps, costFor);
  const place = { left, top, width: photo.width, height: photo.height };
  if (busyAround(photo, place, whole) > busy) blurAround(whole, photo, place);
  return whole;
}

interface Place {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** How much colours change along the edges at which a photo goes on; fine patterns like grass don't count. */
function busyAround(photo: Image, place: Place, { width, height }: Canvas): number {
  const small = copyOf(photo, 40);
  const { data, width: wide, height: high } = pixelsOf(small);
  const changes: number[] = [];
  const along = (from: number, step: number, count: number) => {
    for (let at = 1; at < count; at++)
      changes.push(differ(data[from + at * step]!, data[from + (at - 1) * step]!));
  };
  if (place.top > 0) along(wide, 1, wide);
  if (place.top + place.height < height) along((high - 2) * wide, 1, wide);
  if (place.left > 0) along(1, wide, high);
  if (place.left + place.width < width) along(wide - 2, wide, high);
  return changes.reduce((sum, change) => sum + change, 0) / changes.length;
}

/** What nobody can know goes out of focus and into the dark, more and more away from the photo. */
function blurAround(whole: Canvas, photo: Image, { left, top, width, height }: Place) {
  const pen = whole.getContext("2d");
  const unit = Math.min(width, height);
  for (const [layer, room] of [0, 0.05, 0.14].entries()) {
    const soft = createCanvas(whole.width, whole.height);
    const brush = soft.getContext("2d");
    const reach = unit * [0.012, 0.03, 0.06][layer]!;
    brush.filter = `blur(${reach}px) brightness(${1 - 0.1 * layer})`;
    // Beyond its own edges a blurred picture would fade.
    brush.drawImage(whole, -reach, -reach, whole.width + 2 * reach, whole.height + 2 * reach);
    brush.filter = `blur(${(unit * (room + 0.03)) / 4}px)`;
    brush.globalCompositeOperation = "destination-out";
    const far = unit * room;
    brush.fillRect(left - far, top - far, width + 2 * far, height + 2 * far);
    pen.drawImage(soft, 0, 0);
  }
  pen.drawImage(photo, left, top);
}

type Head = ReturnType<typeof headOf>;

/** Where a head is, with its neck. */
function headOf({ eyes, mouth }: Face) {
  const size = Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const x = (eyes[0] + mouth[0]) / 2;
  return {
    x,
    wide: 1.7 * size,
    hair: eyes[1] - 1.5 * size,
    top: eyes[1] - 2.3 * size,
    foot: mouth[1] + 2 * size,
  };
}

/** Tells of a place on a photo whether it belongs to whoever is in front. */
function subjectOf(photo: Image): (x: number, y: number) => boolean {
  const outline = outlineOn(photo);
  if (!outline) return () => false;
  const { width, height } = outline;
  const { data } = outline.getContext("2d").getImageData(0, 0, width, height);
  const scale = width / photo.width;
  return (x, y) => {
    const column = Math.min(width - 1, Math.floor(x * scale)),
      row = Math.min(height - 1, Math.floor(y * scale));
    return data[(row * width + column) * 4 + 3]! > 60;
  };
}
