import { type Canvas, createCanvas, type Image } from "@napi-rs/canvas";
import { type Cost, fill } from "../photos/fill";
import { type Face, findFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { steps } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";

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
/** Nothing in front is there twice, and nobody has a second head or neck. */
const never = 1e7;
/** So much of the photo along its edges goes on. */
const rim = 0.12;
/** Below a subject that is cut off at more than this part of the edge, only so much of the photo's height goes on. */
const touching = 0.04,
  torso = 0.3;
/** The longer side on which it is guessed what lies around a photo. */
const rough = 150;

/** The photo on a larger canvas, on which all that it shows goes on. Nobody can guess the rest of a face. */
export function expand(photo: Image, expansion: Expansion): () => Canvas {
  const isSubject = subjectOf(photo);
  const heads = findFaces(photo).map(headOf);
  const held = heldAt(photo, expansion, isSubject);
  const cut = [
    expansion.top > 0 && heads.some((head) => head.hair < 0) && "上",
    held.left > 0.6 && "左",
    held.right > 0.6 && "右",
    held.foot > touching && "下",
  ].find((side) => side);
  if (cut)
    throw new Impossible(
      `主体在照片${cut}边缘被裁断，补不出看不见的部分，请换一张主体完整的照片，或改用不扩${cut}边的比例和位置`,
    );
  return () => goOn(photo, expansion, isSubject, heads);
}

/** How much of each edge at which a photo goes on belongs to the subject. A little more of a torso can be guessed. */
function heldAt(
  photo: Image,
  { left, top, width, height }: Expansion,
  isSubject: (x: number, y: number) => boolean,
) {
  const share = (isHeld: (along: number) => boolean) =>
    steps(0, 1, 1 / 40).filter((along) => isHeld(along)).length / 40;
  const beside = (x: number) => share((along) => isSubject(x, along * photo.height));
  const isLong = height - top > (1 + torso) * photo.height;
  return {
    left: left > 0 ? beside(1) : 0,
    right: left + photo.width < width ? beside(photo.width - 2) : 0,
    foot: isLong ? share((along) => isSubject(along * photo.width, photo.height - 2)) : 0,
  };
}

function goOn(
  photo: Image,
  expansion: Expansion,
  isSubject: (x: number, y: number) => boolean,
  heads: readonly Head[],
): Canvas {
  const { width, height, left, top } = expansion;
  const canvas = createCanvas(width, height);
  const brush = canvas.getContext("2d");
  brush.drawImage(guessAround(photo, expansion), 0, 0, width, height);
  brush.drawImage(photo, left, top);
  const gaps = createCanvas(width, height);
  const pen = gaps.getContext("2d");
  pen.fillRect(0, 0, width, height);
  pen.clearRect(left, top, photo.width, photo.height);
  return fill(canvas, gaps, costsOf(photo, expansion, isSubject, heads), true);
}

/** What lies at the edge goes on: the torso below, the horizon beside. */
function costsOf(
  photo: Image,
  { width, height, left, top }: Expansion,
  isSubject: (x: number, y: number) => boolean,
  heads: readonly Head[],
): (size: number) => Cost {
  const [right, foot] = [left + photo.width, top + photo.height];
  const shorter = Math.min(photo.width, photo.height);
  return (size) => {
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
}

/** The colours along the edges of a photo go on, and run into each other the farther away they are. */
function guessAround(photo: Image, place: Expansion): Canvas {
  const scale = Math.min(1, rough / Math.max(place.width, place.height));
  const { data, width, height } = pixelsOf(
    copyOf(photo, scale * Math.max(photo.width, photo.height)),
  );
  const canvas = createCanvas(Math.round(place.width * scale), Math.round(place.height * scale));
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(canvas.width, canvas.height);
  const inside = (value: number, size: number) =>
    Math.min(size - 1, Math.max(0, Math.round(value)));
  for (let dot = 0; dot < canvas.width * canvas.height; dot++) {
    const x = (dot % canvas.width) - place.left * scale,
      y = Math.floor(dot / canvas.width) - place.top * scale;
    const far = Math.max(Math.abs(x - inside(x, width)), Math.abs(y - inside(y, height)));
    const seen = steps(-0.5, 0.5, 0.125).map((part) =>
      partsOf(data[inside(y + part * far, height) * width + inside(x + part * far, width)]!),
    );
    for (let part = 0; part < 3; part++)
      image.data[4 * dot + part] =
        seen.reduce((sum, colour) => sum + colour[part]!, 0) / seen.length;
    image.data[4 * dot + 3] = 255;
  }
  pen.putImageData(image, 0, 0);
  return canvas;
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
