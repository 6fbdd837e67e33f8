import { type Canvas, createCanvas, type Image } from "@napi-rs/canvas";
import { type Cost, fill } from "../photos/fill";
import { outlineOn } from "../photos/subject";

/** A canvas, and where on it a photo lies. */
export interface Expansion {
  width: number;
  height: number;
  left: number;
  top: number;
}

/** What costs a difference of so much in all dots of a square. */
const differing = (much: number) => 147 * much ** 2;
/** To take something from another height or from the depth of the photo, and to show someone twice. */
const aside = differing(70),
  deep = differing(700),
  twice = differing(120);
/** So much of the photo along its edges goes on. */
const rim = 0.12;

/** The photo on a larger canvas, on which all that it shows goes on. */
export function expand(photo: Image, { width, height, left, top }: Expansion): Canvas {
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(photo, left, top);
  const [right, foot] = [left + photo.width, top + photo.height];
  const gaps = createCanvas(width, height);
  const pen = gaps.getContext("2d");
  pen.fillRect(0, 0, width, height);
  pen.clearRect(left, top, photo.width, photo.height);
  const isSubject = subjectOf(photo);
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
      return (
        far(across, edgeX !== x * scale) + far(down, edgeY !== y * scale) + (isTwice ? twice : 0)
      );
    };
  };
  return fill(canvas, gaps, costFor);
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
    return data[(row * width + column) * 4 + 3]! > 0;
  };
}
