import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { alphaOf, extended } from "../photos/mask";
import type { Cost } from "../photos/patches";
import { recognise } from "../photos/recognise";
import { type Face, findFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { Impossible, isAllowed } from "../refusal";
import { dots, steps } from "../renderer/curves";
import { blank, copyOf, type Dot, type Picture, redraw } from "../renderer/paint";
import { dotAt, pixelsOf } from "../renderer/pixels";
import { addGrain, outOfFocus } from "./lens";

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
/** Nothing in front is there twice. */
const never = 1e7;
/** What is taken from a place reaches so far around it. */
const nearby = dots`0 0, -4 -4, 4 -4, -4 4, 4 4`;
/** So far from there something else may be taken. */
const rim = 0.12;
/** So much of a photo's height goes on above and below it. */
const shallow = 0.2;
/** The longer side of what is seen behind whoever is in front. */
const rough = 260;
/** A subject that takes more than these parts of an edge is cut off there: below, and beside. */
const touching = 0.04,
  half = 0.12;
/** A photo gets so many times as large if nobody says how much. */
const more = 1.3;
/** The longer side of a copy on which things get out of focus, how fast they do, and how much in its parts. */
const fine = 1600,
  softer = 0.03,
  vague = 0.01;

type IsSubject = (x: number, y: number) => boolean;

/** Says no to what nobody could continue; tells what is seen on the photo, and what lies behind. */
export function demandRoom(photo: Picture, expansion: Expansion) {
  const outline = outlineOn(photo);
  const isSubject = subjectOf(photo, outline);
  demandWhole(photo, expansion, isSubject);
  const scene = behind(photo, outline);
  const depths = depthsOf(photo, isSubject);
  return { isSubject, scene, depths };
}

/** A larger canvas for a photo, of a shape that is wanted; whoever is cut off below stays at its lower edge. */
export function roomAround(photo: Canvas, shape?: number): Expansion {
  const { width, height } = photo;
  const size = shape
    ? { width: Math.max(width, height * shape), height: Math.max(height, width / shape) }
    : { width: more * width, height: more * height };
  const [wide, high] = [Math.round(size.width), Math.round(size.height)];
  const at = (top: number) => ({
    width: wide,
    height: high,
    left: Math.round((wide - width) / 2),
    top: Math.round(top),
  });
  const [even, low] = [at((high - height) / 2), at(high - height)];
  if (isAllowed(() => demandRoom(photo, even))) return even;
  demandRoom(photo, low);
  return low;
}

/** The photo on a larger canvas, on which what lies behind goes on. */
export function expand(photo: Picture, expansion: Expansion): Canvas {
  const { isSubject, scene, depths } = demandRoom(photo, expansion);
  const { width, height, left, top } = expansion;
  const homes = {
    across: homeOf(left, photo.width, width, [depths[3], depths[1]]),
    down: homeOf(top, photo.height, height, [depths[0], depths[2]]),
  };
  const gaps = createCanvas(width, height);
  const pen = gaps.getContext("2d");
  pen.fillRect(0, 0, width, height);
  pen.clearRect(left, top, photo.width, photo.height);
  const guessed = guess(scene, photo, expansion, homes);
  return softened(
    fill(guessed, gaps, costsOf(photo, expansion, isSubject, homes), true),
    photo,
    expansion,
  );
}

/** What is made up gets out of focus, the farther from the photo the more: so nobody sees the same leaf twice. */
function softened(made: Canvas, photo: Picture, { left, top }: Expansion): Canvas {
  const copy = copyOf(made, fine);
  const size = copy.width / made.width;
  const beyond = (place: number, start: number, side: number) =>
    Math.max(0, start * size - place, place - (start + side) * size);
  const soft = outOfFocus(copy, (x, y) =>
    Math.min(
      vague * fine,
      softer * Math.hypot(beyond(x, left, photo.width), beyond(y, top, photo.height)),
    ),
  );
  const pen = made.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(soft, 0, 0, made.width, made.height);
  addGrain(made, copyOf(photo));
  pen.drawImage(photo, left, top);
  return made;
}

/** Says no where somebody would have to get a body, a head or an arm that the photo doesn't show. */
function demandWhole(photo: Picture, expansion: Expansion, isSubject: IsSubject) {
  const { width, height } = photo;
  // What has no name may be a jetty or leaves, and goes on unless much of it is cut off below.
  const [beside, below] = recognise(photo).subject ? [half, touching] : [2, 0.25];
  const isCut = (most: number, placeAt: (along: number) => Dot) =>
    steps(0, 1, 1 / 40).filter((along) => isSubject(...placeAt(along))).length > 40 * most;
  const cuts = [
    () => findFaces(photo).some((face) => hairOf(face) < 0),
    () => isCut(beside, (along) => [width - 2, along * height]),
    () => isCut(below, (along) => [along * width, height - 2]),
    () => isCut(beside, (along) => [1, along * height]),
  ];
  const { left, top } = expansion;
  const added = [top, expansion.width - left - width, expansion.height - top - height, left];
  const side = added.findIndex((much, index) => much > 0 && cuts[index]!());
  if (side < 0) return;
  const name = "上右下左"[side];
  // There the photo lies at the foot of its canvas by itself.
  const other = name === "下" ? "在AI修图里写“扩成手机壁纸”" : "换一个比例";
  throw new Impossible(
    `照片${name}边截断了主体，没拍到的部分接不出来。请选自由扩图，把原图移到画布最${name}边，或${other}`,
  );
}

/** As far as nobody is in front, a photo shows what may go on: above, on its right, below and on its left. */
function depthsOf(photo: Picture, isSubject: IsSubject) {
  const { width, height } = photo;
  const along = steps(0, 1, 1 / 40);
  const clear = (most: number, placeAt: (far: number, along: number) => Dot) =>
    steps(0.04, most, 0.02).find(
      (far) => along.filter((at) => isSubject(...placeAt(far, at))).length > 40 * touching,
    ) ?? most;
  return [
    // A sky or a floor goes on, and not what stands before them.
    clear(shallow, (far, at) => [at * width, far * height]),
    clear(1, (far, at) => [(1 - far) * width, at * height]),
    clear(shallow, (far, at) => [at * width, (1 - far) * height]),
    clear(1, (far, at) => [far * width, at * height]),
  ] as const;
}

/** What a small copy shows without whoever is in front. */
function behind(photo: Picture, outline: Canvas | undefined): Canvas {
  const copy = copyOf(photo, rough);
  if (!outline) return copy;
  const cover = blank(copy.width, copy.height);
  cover.drawImage(outline, 0, 0, copy.width, copy.height);
  return fill(copy, extended(cover.canvas, [2, 4], 1).canvas);
}

/** Tells of a place on the canvas what part of the photo it may resemble, across and down. */
interface Homes {
  across(x: number): number;
  down(y: number): number;
}

/** Beyond the edges a photo goes on as in a mirror, the wider the less of it may. */
function homeOf(start: number, size: number, all: number, depths: readonly [number, number]) {
  const [before, after] = [start, all - start - size];
  const within = (beyond: number, added: number, depth: number) =>
    beyond / (1 + beyond * Math.max(0, 1 / (depth * size) - 1 / added));
  return (place: number) => {
    if (place < start) return within(start - place, before, depths[0]);
    if (place > start + size) return size - within(place - start - size, after, depths[1]);
    return place - start;
  };
}

/** A first guess of what goes on around a photo, from what is seen behind. */
function guess(
  scene: Canvas,
  photo: Picture,
  { width, height, left, top }: Expansion,
  { across, down }: Homes,
): Canvas {
  const behind = pixelsOf(scene);
  const size = scene.width / photo.width;
  const empty = createCanvas(Math.ceil(width * size), Math.ceil(height * size));
  const small = redraw(empty, ({ buffer }) => {
    const dots = new Uint32Array(buffer);
    for (let y = 0, dot = 0; y < empty.height; y++)
      for (let x = 0; x < empty.width; x++, dot++)
        dots[dot] = dotAt(behind, size * across(x / size), size * down(y / size));
  });
  const pen = blank(width, height);
  pen.drawImage(small, 0, 0, small.width / size, small.height / size);
  pen.drawImage(photo, left, top);
  return pen.canvas;
}

/** What lies at the edge goes on: clothes below, the horizon beside. */
function costsOf(
  photo: Picture,
  { width, height, left, top }: Expansion,
  isSubject: IsSubject,
  homes: Homes,
): (size: number) => Cost {
  const shorter = Math.min(photo.width, photo.height);
  const inside = (place: number, most: number) => Math.min(most, Math.max(0, place));
  return (size) => {
    const scale = Math.max(width, height) / size;
    return (column, row, fromColumn, fromRow) => {
      const [x, y] = [column * scale, row * scale],
        [fromX, fromY] = [fromColumn * scale - left, fromRow * scale - top];
      const [edgeX, edgeY] = [inside(x - left, photo.width), inside(y - top, photo.height)];
      const isTwice =
        !isSubject(edgeX, edgeY) &&
        nearby.some(([aside, below]) => isSubject(fromX + aside * scale, fromY + below * scale));
      const far = (from: number, home: number, isBeyond: boolean) => {
        const way = Math.abs(from - home) / shorter;
        return isBeyond ? deep * Math.max(0, way - rim) ** 2 : aside * way ** 2;
      };
      return (
        (isTwice ? never : 0) +
        far(fromX, homes.across(x), edgeX !== x - left) +
        far(fromY, homes.down(y), edgeY !== y - top)
      );
    };
  };
}

/** Where the hair of a head begins. */
const hairOf = ({ eyes, mouth }: Face) =>
  eyes[1] - 1.5 * Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);

/** Tells of a place on a photo whether it belongs to whoever is in front. */
function subjectOf(photo: Picture, outline: Canvas | undefined): IsSubject {
  if (!outline) return () => false;
  const { width, height } = outline;
  const cover = alphaOf(outline.getContext("2d"));
  const scale = width / photo.width;
  return (x, y) => {
    const column = Math.min(width - 1, Math.floor(x * scale)),
      row = Math.min(height - 1, Math.floor(y * scale));
    return cover[row * width + column]! > 60;
  };
}
