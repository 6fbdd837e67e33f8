import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Cost, fill } from "../photos/fill";
import { recognise } from "../photos/recognise";
import { type Face, findFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { dots, steps } from "../renderer/curves";
import { copyOf, type Dot, type Frame, type Picture } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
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
/** To guess more of somebody than this part of a photo's side is too much: hands and legs would come twice. */
const much = 0.13;
/** A subject that takes more than these parts of an edge is cut off there: below, and beside. */
const touching = 0.04,
  half = 0.12;

/** The photo on a larger canvas, on which all that it shows goes on. Nobody can guess the rest of a face. */
export function expand(photo: Picture, expansion: Expansion): () => Canvas {
  const isSubject = subjectOf(photo);
  const heads = findFaces(photo).map(headOf);
  const refusal = refusalOf(photo, expansion, isSubject, heads);
  if (!refusal)
    return () =>
      isWide(photo, expansion)
        ? fadeOut(photo, sidesOf(photo, expansion, isSubject))
        : goOn(photo, expansion, isSubject, heads);
  const other = placesOn(photo, expansion).find(
    ([, place]) => !refusalOf(photo, { ...expansion, ...place }, isSubject, heads),
  );
  throw new Impossible(other ? `${refusal}；也可以把原图拖到画布${other[0]}再试` : refusal);
}

/** Where else a photo can lie on a canvas that is larger in one direction only. */
function placesOn(photo: Picture, { width, height }: Expansion) {
  const [right, foot] = [width - photo.width, height - photo.height];
  const places = [
    ["底部", { top: foot }, right],
    ["顶部", { top: 0 }, right],
    ["右边", { left: right }, foot],
    ["左边", { left: 0 }, foot],
  ] as const;
  return places.filter(([, , other]) => other === 0);
}

/** Why a photo can't go on, if so. */
function refusalOf(
  photo: Picture,
  expansion: Expansion,
  isSubject: (x: number, y: number) => boolean,
  heads: readonly Head[],
): string | undefined {
  const held = heldAt(photo, expansion, isSubject);
  const cut = [
    expansion.top > 0 && heads.some((head) => head.hair < 0) && "上",
    held.left && "左",
    held.right && "右",
    held.foot && "下",
  ].find((side) => side);
  if (cut)
    return `主体在照片${cut}边缘被裁断，补不出看不见的部分，请换一张主体完整的照片，或改用不扩${cut}边的比例和位置`;
  const full = fullAt(photo, expansion);
  if (full)
    return `照片${full}边缘的细节太多，补不出这么宽的画面，请减小扩图幅度，或换一张${full}边简单一些的照片`;
  const near = isWide(photo, expansion)
    ? sidesOf(photo, expansion, isSubject).find(
        ({ added, free, of }) => added > 0 && free < close * of,
      )
    : undefined;
  return (
    near &&
    `主体离照片${near.name}边太近，补不出这么宽的画面，请减小扩图幅度，或换一张${near.name}边留空多一些的照片`
  );
}

/** More than this part of a photo's side isn't painted on: there it goes on out of focus, as in magazines. */
const wide = 0.3;
const isWide = (photo: Picture, { width, height, left, top }: Expansion) =>
  Math.max(left, width - left - photo.width) > wide * photo.width ||
  Math.max(top, height - top - photo.height) > wide * photo.height;

/** So much of a photo beside an edge goes on at most, and where less is free of its subject, nothing can. */
const ample = 0.4,
  close = 0.05;

/** What is added above a photo, and then as it is turned to the left; and how much is free of its subject there. */
function sidesOf(
  { width, height }: Picture,
  expansion: Expansion,
  isSubject: (x: number, y: number) => boolean,
) {
  const { left, top } = expansion;
  const side = (
    name: string,
    added: number,
    of: number,
    placeAt: (along: number, away: number) => Dot,
  ) => {
    const isTaken = (away: number) =>
      steps(0.01, 0.99, 0.02).some((along) => {
        const [x, y] = placeAt(along, away);
        return isSubject(x * width, y * height);
      });
    return { name, added, of, free: of * (steps(0, ample, 0.01).find(isTaken) ?? ample) };
  };
  return [
    side("上", top, height, (along, away) => [along, away]),
    side("右", expansion.width - left - width, width, (along, away) => [0.999 - away, along]),
    side("下", expansion.height - top - height, height, (along, away) => [along, 0.999 - away]),
    side("左", left, width, (along, away) => [away, along]),
  ];
}

/** The longer side of a copy on which grass is even, and houses and people are not. */
const coarse = 48,
  outermost = 4;
/** So much of a photo can be added where all of its rim changes from dot to dot, and more where less of it does. */
const busy = 0.08;

/** The side that is to grow much though many things lie at its edge. */
function fullAt(photo: Picture, { left, top, width, height }: Expansion): string | undefined {
  const { data, width: wide, height: high } = pixelsOf(copyOf(photo, coarse));
  const changes = (frame: Frame, step: number) => {
    let [found, all] = [0, 0];
    for (let y = frame.top; y < frame.foot - (step > 1 ? 1 : 0); y++)
      for (let x = frame.left; x < frame.right - (step > 1 ? 0 : 1); x++, all++)
        if (differ(data[y * wide + x]!, data[y * wide + x + step]!) > 60) found++;
    return found / all;
  };
  const whole = { left: 0, right: wide, top: 0, foot: high };
  const sides: readonly (readonly [string, added: number, of: number, Frame, step: number])[] = [
    ["左", left, photo.width, { ...whole, right: outermost }, 1],
    ["右", width - left - photo.width, photo.width, { ...whole, left: wide - outermost }, 1],
    ["上", top, photo.height, { ...whole, foot: outermost }, wide],
    ["下", height - top - photo.height, photo.height, { ...whole, top: high - outermost }, wide],
  ];
  return sides.find(
    ([, added, of, frame, step]) => added > much * of && added * changes(frame, step) > busy * of,
  )?.[0];
}

/** At which edges someone or something is cut off so that the rest would have to be guessed. Jetties and hills go on. */
function heldAt(
  photo: Picture,
  { left, top, width, height }: Expansion,
  isSubject: (x: number, y: number) => boolean,
): { left?: boolean; right?: boolean; foot?: boolean } {
  if (!recognise(photo).subject) return {};
  const share = (isHeld: (along: number) => boolean) =>
    steps(0, 1, 1 / 40).filter((along) => isHeld(along)).length / 40;
  const beside = (x: number, added: number) =>
    added > 0 &&
    share((along) => isSubject(x, along * photo.height)) >
      (added > much * photo.width ? half : 0.6);
  const below = height - top - photo.height;
  return {
    left: beside(1, left),
    right: beside(photo.width - 2, width - left - photo.width),
    foot:
      below > much * photo.height &&
      share((along) => isSubject(along * photo.width, photo.height - 2)) > touching,
  };
}

function goOn(
  photo: Picture,
  expansion: Expansion,
  isSubject: (x: number, y: number) => boolean,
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
function subjectOf(photo: Picture): (x: number, y: number) => boolean {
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
