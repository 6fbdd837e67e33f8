import type { Canvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { foregroundOn } from "../photos/foreground";
import { between, direction, distance } from "../photos/joints";
import { type Marks, marksOn } from "../photos/marks";
import { alphaOf, maskOf, sharesOf } from "../photos/mask";
import { findMuzzles } from "../photos/muzzles";
import { withoutOthers } from "../photos/others";
import { findPet, type PetFace } from "../photos/pets";
import { oddsOf, settle, shareOf } from "../photos/settle";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { range, smooth } from "../renderer/curves";
import {
  blank,
  copyOf,
  type Dot,
  type Frame,
  fall,
  oval,
  type Pen,
  type Picture,
  sweep,
} from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { createBlinks } from "../talking/bearing";
import type { Features } from "../talking/features";
import { onFace, onPhoto, type Place } from "../talking/place";
import type { Bearing } from "../talking/sway";
import { cut as keep, widened } from "./apart";
import { swaying } from "./faces";
import { bringToLife, type Mien, type Size, sitting } from "./living";

/** A head on a film, in its dots. */
export interface Head {
  eyes: readonly [Dot, Dot];
  /** From between the eyes to the mouth. */
  unit: number;
  /** How far it leans to the right, in radians. */
  lean: number;
  /** A place on it: so far aside of the mouth, and so far below; the eyes are at -1. */
  at(aside: number, below: number): Dot;
  /** What is known of people only. */
  marks?: Marks;
  /** How far below such a mouth an animal has its chin. */
  chin?: number;
}

/** Heads turn about their neck, which is so far below the mouth. */
const NECK = 1.1;

/** A photo taken apart, so that things can happen behind and before whoever is on it. */
export type Scene = ReturnType<typeof createScene>;

/** Whoever a painted picture shows is known alone: `figure`. Faces fill at least a part of it, unless it shows all. */
export function createScene(photo: Picture, size: Size, figure?: Canvas, showsAll = false) {
  const { canvas, isWhole, features } = sitting(photo, size, showsAll ? 0 : undefined);
  const { width, height } = canvas;
  const head = features && headOn(canvas, features.place, features.hasTeeth);
  const all = once(() => (figure && isWhole ? keep(canvas, figure, true) : cutOut(canvas, head)));
  const cut = once(() => (!figure && isFar(canvas, head) ? withoutOthers(all(), canvas) : all()));
  const ground = once(() => groundOf(canvas, all()));
  const reach = once(() => reachOf(cut()));
  const lids = createBlinks(7, size.seconds);
  // Who laughs on the photo goes on laughing.
  const moving = features?.lips?.isOpen ? { ...features, lips: undefined } : features;
  const shown = (picture: Canvas) => livesOf(picture, cut, moving, lids);
  const lives = shown(canvas);

  return {
    width,
    height,
    /** As wide as an upright film of this height would be, at most. */
    span: Math.min(width, 0.75 * height),
    photo: canvas,
    /** Whether a mouth can be moved. */
    speaks: features?.lips !== undefined,
    /** Whether both eyes can be shut. */
    blinks: features?.eyes.length === 2,
    ...lives,
    /** The same photo after it was painted over. */
    repainted(paint: (pen: Pen) => void) {
      const copy = copyOf(canvas);
      paint(copy.getContext("2d"));
      return shown(copy);
    },
    cut,
    ground,
    /** Draws the photo, and then the same as if nobody had been there. */
    clear(pen: Pen, beat: number) {
      if (beat < 1) pen.drawImage(lives.alive(beat), 0, 0);
      pen.globalAlpha = smooth(0.1, 1, beat);
      pen.drawImage(ground(), 0, 0);
      pen.globalAlpha = 1;
    },
    /** How far whoever is on the photo reaches. */
    reach,
    /** The edges at which they are cut off: the sides, or all. */
    sides: once(() => edgesOf({ ...reach(), foot: 0 }, cut(), head)),
    edges: once(() => edgesOf(reach(), cut(), head)),
    get head() {
      if (!head) throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
      return head;
    },
    /** Draws what goes with a head that leans and nods as one. */
    wear(pen: Pen, bearing: Bearing, draw: () => void) {
      pen.save();
      if (features) follow(pen, features, bearing);
      draw();
      pen.restore();
    },
  };
}

/** Whether so much of a person is seen that they can be told from who is cut off beside them. */
const isFar = ({ height }: Canvas, head?: Head) => !!head?.marks && height > 8 * head.unit;

function cutOut(photo: Canvas, head?: Head): Canvas {
  const subject = subjectOn(photo) ?? (head && aroundHead(photo, head));
  if (!subject) throw new Impossible("照片里没有找到清晰的人物或宠物，请换一张主角突出的照片");
  return subject;
}

/** A head that hardly stands out from what is around it, by its colours. */
function aroundHead(photo: Canvas, { at, unit }: Head): Canvas {
  const small = copyOf(photo, 600);
  const scale = photo.width / small.width;
  const [x, y] = at(0, -0.7);
  const front = sharesOf(foregroundOn(photo), small);
  const guess = front.map((share, dot) => {
    const far = Math.hypot(
      (dot % small.width) * scale - x,
      Math.floor(dot / small.width) * scale - y,
    );
    return shareOf(oddsOf(share, 0.1) + oddsOf(smooth(2.4, 0.8, far / unit), 0.02));
  });
  const cover = settle(small, guess).map((share) => 255 * share);
  const pen = copyOf(photo).getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(maskOf(cover, small.width), 0, 0, photo.width, photo.height);
  return pen.canvas;
}

/** Moves a pen as far as a head has moved. */
function follow(pen: Pen, { place, head }: Features, { lean, aside, down }: Bearing) {
  const { width, height } = pen.canvas;
  const unit = head * place.unit;
  // As far as heads move that fill a film.
  const room = Math.min(1, (0.2 * Math.min(width, height)) / unit);
  const [x, y] = [place.x - NECK * unit * place.sin, place.y + NECK * unit * place.cos];
  pen.translate(x + aside * unit * room, y + down * unit * room);
  pen.rotate(lean * room);
  pen.translate(-x, -y);
}

/** Whoever is on a picture as they are at a beat. All that a mien leaves open is as usual. */
function livesOf(
  picture: Canvas,
  cut: () => Canvas,
  features: Features | undefined,
  blinks: (time: number) => number,
) {
  const alone = once(() => features && bringToLife(picture, features, cut())),
    inPlace = once(() => features && bringToLife(picture, features));
  const held = (beat: number, mien: Partial<Mien>): Mien => {
    const shut = blinks(beat / 2);
    const mouth = { open: 0, wide: 0 };
    return { mouth, eyes: [shut, shut], bearing: swaying(beat, 0), ...mien };
  };
  return {
    /** With all that is around them. */
    alive: (beat: number, mien: Partial<Mien> = {}): Canvas =>
      inPlace()?.(held(beat, mien)) ?? picture,
    /** Nothing around them. Where the photo cuts them off, they may end softly. */
    figure(beat: number, mien: Partial<Mien> = {}, ends?: Canvas): Canvas {
      const figure = alone()?.(held(beat, mien)) ?? copyOf(cut());
      if (!ends) return figure;
      const pen = figure.getContext("2d");
      pen.globalCompositeOperation = "destination-out";
      pen.drawImage(ends, 0, 0);
      pen.globalCompositeOperation = "source-over";
      return figure;
    },
  };
}

/** How far something reaches on a picture. */
function reachOf(picture: Canvas): Frame {
  const { width, height } = picture;
  const size = 128;
  const pen = blank(size, size);
  pen.drawImage(picture, 0, 0, size, size);
  const seen = [...alphaOf(pen).entries()].filter(([, cover]) => cover > 100).map(([dot]) => dot);
  const columns = seen.map((dot) => dot % size);
  const low = Math.floor(seen.at(-1)! / size + 1);
  return {
    left: (Math.min(...columns) * width) / size,
    right: ((Math.max(...columns) + 1) * width) / size,
    top: (Math.floor(seen[0]! / size) * height) / size,
    foot: low > 0.97 * size ? height : (low * height) / size,
  };
}

/** Covers the edges at which a figure is cut off. A head becomes round there, unless it has ears above. */
function edgesOf({ left, right, top, foot }: Frame, cut: Canvas, head?: Head): Canvas {
  const { width, height } = cut;
  const pen = blank(width, height);
  const soft = 0.07 * width;
  const isCut = {
    left: left < 0.02 * width,
    right: right > 0.98 * width,
    top: top < 0.01 * height,
  };
  if (isCut.top && head && (head.marks || isCut.left || isCut.right)) {
    const [x, y] = head.at(0, -1.1);
    const [from, to] = rowOf(cut, x, y);
    pen.fillRect(0, 0, width, y);
    pen.globalCompositeOperation = "destination-out";
    pen.filter = `blur(${0.04 * head.unit}px)`;
    oval(pen, (from + to) / 2, y, (to - from) / 2, y - 0.04 * head.unit);
    pen.filter = "none";
    pen.globalCompositeOperation = "source-over";
  } else if (isCut.top) {
    pen.fillStyle = fall(pen, 0, soft, "#000", "#0000");
    pen.fillRect(0, 0, width, soft);
  }
  pen.fillStyle = sweep(pen, 0, soft, "#000", "#0000");
  if (isCut.left) pen.fillRect(0, 0, soft, height);
  pen.fillStyle = sweep(pen, width - soft, width, "#0000", "#000");
  if (isCut.right) pen.fillRect(width - soft, 0, soft, height);
  if (foot > 0.98 * height) {
    // Below, a figure ends as busts do.
    const half = (right - left) / 2,
      low = height - 0.7 * half;
    pen.filter = `blur(${0.2 * soft}px)`;
    pen.beginPath();
    pen.rect(-width, low, 3 * width, height);
    pen.ellipse(left + half, low, 0.96 * half, 0.7 * half - 0.4 * soft, 0, 0, Math.PI);
    pen.fillStyle = "#000";
    pen.fill("evenodd");
    pen.filter = "none";
  }
  return pen.canvas;
}

/** From where to where something is seen to both sides of a place. */
function rowOf(picture: Canvas, x: number, y: number): Dot {
  const { width } = picture;
  const { data } = picture.getContext("2d").getImageData(0, Math.round(y), width, 1);
  const isSeen = (at: number) => at > 0 && at < width && data[4 * at + 3]! > 100;
  let [from, to] = [Math.round(x), Math.round(x)];
  while (isSeen(from)) from--;
  while (isSeen(to)) to++;
  return [from, to];
}

function once<Value>(make: () => Value): () => Value {
  let made: { value: Value } | undefined;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}

/** The photo without whoever was there, as much out of focus as they hid of it: so nobody sees where they were. */
export function groundOf(photo: Canvas, cut: Canvas, room = 0.06): Canvas {
  const { width, height } = photo;
  const gaps = widened(cut, room * Math.max(width, height));
  const mask = alphaOf(gaps);
  const share = mask.filter((cover) => cover > 128).length / mask.length;
  const ground = blank(width, height);
  if (share > ALL) {
    ground.drawImage(copyOf(photo, 4), 0, 0, width, height);
    return ground.canvas;
  }
  const around = copyOf(photo);
  const hole = around.getContext("2d");
  hole.globalCompositeOperation = "destination-out";
  for (const _ of range(3)) hole.drawImage(gaps.canvas, 0, 0);
  const colours = softened(around);
  const filled = share > LARGE ? colours : detailed(photo, gaps.canvas, colours, mask);
  filled.getContext("2d").drawImage(around, 0, 0);
  const soft = (share * width) / 20;
  ground.filter = `blur(${soft}px)`;
  ground.drawImage(filled, -2 * soft, -2 * soft, width + 4 * soft, height + 4 * soft);
  return ground.canvas;
}

/** Small things go on from beside a gap, in the colours from all around it. */
function detailed(photo: Canvas, gaps: Canvas, colours: Canvas, mask: Uint8Array): Canvas {
  const filled = fill(photo, gaps);
  const [wanted, found] = [colours, softened(filled)].map((picture) => pixelsOf(picture).data);
  const pen = filled.getContext("2d");
  const image = pen.getImageData(0, 0, photo.width, photo.height);
  for (const [dot, cover] of mask.entries()) {
    if (cover === 0) continue;
    for (const part of [0, 1, 2]) {
      const move = ((wanted![dot]! >>> (8 * part)) & 255) - ((found![dot]! >>> (8 * part)) & 255);
      image.data[dot * 4 + part]! += (move * cover) / 255;
    }
  }
  pen.putImageData(image, 0, 0);
  return filled;
}

/** Where someone covers more than so much, no small things are shown behind them, or nothing can be told of it. */
const LARGE = 0.35,
  ALL = 0.97;

/** Only its light and colours; across a hole they go over from one edge to the other. */
function softened(picture: Canvas): Canvas {
  const small = copyOf(picture, 64);
  const { width, height } = small;
  const pen = small.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const light = Float32Array.from(data);
  const holes = range(width * height).filter((dot) => data[4 * dot + 3]! < 250);
  const beside = (dot: number) => [
    dot % width > 0 ? dot - 1 : dot + 1,
    dot % width < width - 1 ? dot + 1 : dot - 1,
    dot >= width ? dot - width : dot + width,
    dot < width * (height - 1) ? dot + width : dot - width,
  ];
  const near = holes.map(beside);
  for (const [index, dot] of holes.entries()) {
    const above = 4 * near[index]![2]!;
    light.copyWithin(4 * dot, above, above + 4);
  }
  for (const _ of range(400))
    for (const [index, dot] of holes.entries())
      for (const part of [0, 1, 2]) {
        const [left, right, above, below] = near[index]!.map((at) => light[4 * at + part]!);
        // Land and sky go on to the sides.
        const mean = 0.35 * (left! + right!) + 0.15 * (above! + below!);
        light[4 * dot + part]! += 1.85 * (mean - light[4 * dot + part]!);
      }
  data.set(light);
  for (const dot of holes) data[4 * dot + 3] = 255;
  pen.putImageData(image, 0, 0);
  const large = blank(picture.width, picture.height);
  large.imageSmoothingQuality = "high";
  large.drawImage(small, 0, 0, picture.width, picture.height);
  return large.canvas;
}

function headOn(canvas: Canvas, place: Place, isPerson: boolean): Head {
  const pet = isPerson ? undefined : (findMuzzles(canvas)[0] ?? findPet(canvas));
  const own = pet ? likePeople(pet) : place;
  const at = (aside: number, below: number) => onPhoto(own, [aside, below]);
  const head = { unit: own.unit, at, lean: Math.atan2(own.sin, own.cos) };
  if (!isPerson) {
    const eyes = pet?.eyes ?? ([at(-0.45, -1), at(0.45, -1)] as const);
    const mouth = pet ? onFace(own, pet.mouth)[1] : 0;
    return { ...head, eyes, chin: Math.min(0.5, mouth + 0.3) };
  }
  const marks = marksOn(canvas, { eyes: at(0, -1), mouth: at(0, 0) });
  if (marks.sure < 0) return { ...head, eyes: [at(-0.45, -1), at(0.45, -1)] };
  const middle = (edges: readonly (readonly Dot[])[]): Dot => {
    const dots = edges.flat();
    const mean = (part: 0 | 1) => dots.reduce((sum, dot) => sum + dot[part], 0) / dots.length;
    return [mean(0), mean(1)];
  };
  return { ...head, marks, eyes: [middle(marks.eyes[0]), middle(marks.eyes[1])] };
}

/** The measure of a person's face whose head is as large, with the eyes at the same place. */
function likePeople({ eyes: [one, other] }: PetFace): Place {
  const unit = 0.92 * distance(one, other);
  const [cos, sin] = direction(one, other);
  const [x, y] = between(one, other);
  return { x: x - unit * sin, y: y + unit * cos, unit, cos, sin };
}

interface Laying {
  size?: number;
  tall?: number;
  by?: Dot;
  turn?: number;
  alpha?: number;
  isMirrored?: boolean;
}

/** Draws a picture larger or smaller, moved and turned, around a place of it. */
export function lay(
  pen: Pen,
  picture: Canvas,
  [x, y]: Dot,
  { size = 1, tall = size, by = [0, 0], turn = 0, alpha = 1, isMirrored = false }: Laying,
) {
  if (alpha <= 0) return;
  pen.save();
  pen.globalAlpha = alpha;
  pen.translate(x + by[0], y + by[1]);
  pen.rotate(turn);
  pen.scale(isMirrored ? -size : size, tall);
  pen.drawImage(picture, -x, -y);
  pen.restore();
}
