import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Cost, fill } from "../photos/fill";
import { recognise } from "../photos/recognise";
import { type Face, findFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { dots, steps } from "../renderer/curves";
import type { Dot, Picture } from "../renderer/paint";
import { fadeOut } from "./fadeOut";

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
const aside = differing(200),
  deep = differing(700);
/** Nothing in front is there twice, and nobody has a second head or neck. */
const never = 1e7;
/** What is taken from a place reaches so far around it. */
const nearby = dots`0 0, -4 -4, 4 -4, -4 4, 4 4`;
/** So much of the photo along its edges goes on. */
const rim = 0.12;
/** The rows and columns at an edge from which a first guess is made. */
const outermost = 4;
/** So much of a photo's side can be guessed well; what is added beyond is out of focus, as on phones. */
const near = 0.15,
  farthest = 0.22;
/** A subject that takes more than these parts of an edge is cut off there: below, and beside. */
const touching = 0.04,
  half = 0.12;

type IsSubject = (x: number, y: number) => boolean;

/** The photo on a larger canvas, on which what it shows goes on and then fades into soft colours. */
export function expand(photo: Picture, expansion: Expansion): Canvas {
  const isSubject = subjectOf(photo);
  const heads = findFaces(photo).map(headOf);
  const sides = sidesOf(photo, expansion, isSubject, heads);
  const canvas = fadeOut(
    photo,
    sides.map(({ added }) => added),
  );
  const [above, beside, below, before] = sides;
  const [left, top] = [before.clear, above.clear];
  const [width, height] = [left + photo.width + beside.clear, top + photo.height + below.clear];
  const around = goOn(photo, { width, height, left, top }, isSubject, heads);
  const pen = around.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  for (const [{ added, clear }, [fromX, fromY, toX, toY]] of [
    [above, [0, 0, 0, top]],
    [beside, [width, 0, left + photo.width, 0]],
    [below, [0, height, 0, top + photo.height]],
    [before, [0, 0, left, 0]],
  ] as const) {
    if (clear === 0 || clear === added) continue;
    const fading = pen.createLinearGradient(fromX, fromY, toX, toY);
    fading.addColorStop(0, "transparent");
    fading.addColorStop(1, "#000");
    pen.fillStyle = fading;
    pen.fillRect(0, 0, width, height);
  }
  const brush = canvas.getContext("2d");
  brush.drawImage(around, expansion.left - left, expansion.top - top);
  brush.drawImage(photo, expansion.left, expansion.top);
  return canvas;
}

/**
 * What is added above a photo, on its right, below and on its left, and how much of it can be guessed: nothing of
 * whoever is cut off there.
 */
function sidesOf(
  photo: Picture,
  expansion: Expansion,
  isSubject: IsSubject,
  heads: readonly Head[],
) {
  const { width, height } = photo;
  // Jetties and hills go on.
  const isKnown = recognise(photo).subject !== undefined;
  const isCut = (most: number, placeAt: (along: number) => Dot) =>
    isKnown &&
    steps(0, 1, 1 / 40).filter((along) => isSubject(...placeAt(along))).length > 40 * most;
  const side = (added: number, of: number, isHeld: boolean) => ({
    added,
    clear: isHeld ? 0 : added <= near * of ? added : Math.min(added, Math.round(farthest * of)),
  });
  const { left, top } = expansion;
  return [
    side(
      top,
      height,
      heads.some(({ hair }) => hair < 0),
    ),
    side(
      expansion.width - left - width,
      width,
      isCut(half, (along) => [width - 2, along * height]),
    ),
    side(
      expansion.height - top - height,
      height,
      isCut(touching, (along) => [along * width, height - 2]),
    ),
    side(
      left,
      width,
      isCut(half, (along) => [1, along * height]),
    ),
  ] as const;
}

function goOn(
  photo: Picture,
  expansion: Expansion,
  isSubject: IsSubject,
  heads: readonly Head[],
): Canvas {
  const { width, height, left, top } = expansion;
  const canvas = createCanvas(width, height);
  const brush = canvas.getContext("2d");
  // Its rim, drawn out to the edges, is a first guess.
  const parts = (start: number, size: number, all: number) =>
    [
      [0, outermost, 0, start],
      [0, size, start, size],
      [size - outermost, outermost, start + size, all - start - size],
    ] as const;
  brush.filter = `blur(${Math.max(width, height) / 200}px)`;
  for (const [x, wide, toX, across] of parts(left, photo.width, width))
    for (const [y, high, toY, down] of parts(top, photo.height, height))
      if (across > 0 && down > 0) brush.drawImage(photo, x, y, wide, high, toX, toY, across, down);
  brush.filter = "none";
  brush.drawImage(photo, left, top);
  const gaps = createCanvas(width, height);
  const pen = gaps.getContext("2d");
  pen.fillRect(0, 0, width, height);
  pen.clearRect(left, top, photo.width, photo.height);
  return fill(canvas, gaps, costsOf(photo, expansion, isSubject, heads), true);
}

/** What lies at the edge goes on: the torso below, the horizon beside. */
function costsOf(
  photo: Picture,
  { width, height, left, top }: Expansion,
  isSubject: IsSubject,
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
        !isSubject(edgeX - left, edgeY - top) &&
        nearby.some(([aside, below]) =>
          isSubject((fromX + aside) * scale - left, (fromY + below) * scale - top),
        );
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
function subjectOf(photo: Picture): IsSubject {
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
