import type { Canvas } from "@napi-rs/canvas";
import type { Wear } from "../figures/person";
import { between, distance, findBody } from "../photos/joints";
import type { Marks } from "../photos/marks";
import { alphaOf, extended, maskOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import {
  blank,
  copyOf,
  cropped,
  type Dot,
  fall,
  meanOf,
  oval,
  type Pen,
  type Picture,
} from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { onFace } from "../talking/place";
import { cut as keep } from "./apart";
import { upright } from "./faces";
import { plus } from "./rig";
import { createScene, type Head, lay, type Scene } from "./scene";

/** All that is below the jaw, softly. */
export function neckOf(scene: Scene): Canvas {
  const { width, height, head, cut, sides } = scene;
  const { at, unit, lean, marks } = head;
  const pen = blank(width, height);
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${0.05 * unit}px)`;
  const [x, y] = at(0, -0.3);
  if (!marks) oval(pen, x, y, 1.12 * unit, (chinOf(head)[1] + 0.36) * unit, lean);
  hangHair(pen, scene);
  if (marks) cutNeck(pen, marks, unit);
  pen.filter = "none";
  pen.globalCompositeOperation = "source-over";
  pen.drawImage(sides(), 0, 0);
  pen.drawImage(crumbsOf(keep(cut(), pen.canvas, false), 0.13 * unit, marks ? 215 : 140), 0, 0);
  return pen.canvas;
}

/** Covers all but what is thick and broadly joined: no fingers, collars or shreds. Ears of pets end in thin tips. */
function crumbsOf(head: Canvas, thick: number, least: number): Canvas {
  const { width, height } = head;
  const pen = blank(width, height);
  pen.filter = `blur(${thick}px)`;
  pen.drawImage(head, 0, 0);
  const core = alphaOf(pen).map((cover) => (cover > least ? 255 : 0));
  const whole = maskOf(largeParts(core, width, 0.2, 0), width);
  pen.filter = "none";
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(extended(whole, [1], thick).canvas, 0, 0);
  return pen.canvas;
}

/** A face ends at its jaw, whatever hangs beside it. */
function cutNeck(pen: Pen, { jawline, sides: [left, right] }: Marks, unit: number) {
  const { width, height } = pen.canvas;
  const trace = (edge: readonly Dot[], end: number) => {
    pen.beginPath();
    pen.moveTo(edge[0]![0], end);
    for (const [x, y] of edge) pen.lineTo(x, y + 0.03 * unit);
    pen.lineTo(edge.at(-1)![0], end);
    pen.fill();
  };
  pen.fillStyle = "#000";
  pen.filter = `blur(${0.018 * unit}px)`;
  trace([left, ...jawline, right], Math.min(left[1], right[1]) - 0.5 * unit);
  pen.globalCompositeOperation = "source-over";
  trace(jawline, height + width);
}

/** How far a place is aside of a mouth, and how far below it. */
function placeOn({ at, unit, lean }: Head, dot: Dot): Dot {
  const [x, y] = at(0, 0);
  return onFace({ x, y, unit, cos: Math.cos(lean), sin: Math.sin(lean) }, dot);
}

/** How far the sides of a face are from its middle: one is nearer if it looks aside. */
export function sidesOf(head: Head): Dot {
  if (!head.marks) return [-1, 1];
  const [left, right] = head.marks.sides.map((side) => placeOn(head, side)[0]);
  return [Math.min(-0.3, left!), Math.max(0.3, right!)];
}

/** Whether someone has a hand in their hair. */
function isTouched(photo: Canvas, { at, unit, marks }: Head): boolean {
  const body = marks && findBody(photo, { eyes: at(0, -1), mouth: at(0, 0) });
  return !!body?.wrists.some(
    ([x, y, sure]) => sure > 0.5 && y < at(0, 0.8)[1] && distance([x, y], at(0, -1)) < 4 * unit,
  );
}

/** Hair reaches so far and ends in strands, sooner at the sides. Hands lie outside of the round of a head. */
function hangHair(pen: Pen, { photo, cut, head }: Scene) {
  const { unit, lean, at } = head;
  const hasHands = isTouched(photo, head);
  const [left, right] = sidesOf(head);
  const isHair = hairOn(cut(), head);
  // Of the ear on the near side of a turned head more is seen.
  const ear = 0.36 + 0.3 * Math.abs(left + right);
  const lobes = head.marks?.sides.map((side) => placeOn(head, side)[1] + ear) ?? [0, 0];
  // The back of a turned head is seen beside its face.
  const middle = 0.8 * (left + right);
  const random = createRandom(4);
  const wide = 1.85,
    strand = 0.055;
  const hair = blank(photo.width, photo.height);
  hair.translate(...at(0, 0));
  hair.rotate(lean);
  for (let aside = middle - wide; aside < middle + wide; aside += strand) {
    const far = (aside - middle) / wide;
    // Hair that hangs is seen beside the ears as well.
    const beside = far < 0 ? Math.min(aside, left - 0.25) : Math.max(aside, right + 0.25);
    const lobe = lobes[far < 0 ? 0 : 1]!;
    let low = aside === beside ? -1 : lobe;
    const inner = beside - 0.2 * Math.sign(far);
    while (low < 0.7 && isHair(at(beside, low)) && (low < lobe || isHair(at(inner, low))))
      low += 0.05;
    const end = Math.min(low, 0.1 + 0.3 * random.next() - 2.6 * Math.abs(far) ** 6) * unit;
    hair.fillStyle = fall(hair, end - (low > 0 ? 0.3 : 0.1) * unit, end, "#000", "#0000");
    const top = hasHands ? -(0.9 + 2 * Math.sqrt(1 - far ** 2)) * unit : -9 * unit;
    hair.fillRect(aside * unit, top, 2.5 * strand * unit, end - top);
  }
  pen.filter = `blur(${0.02 * unit}px)`;
  pen.drawImage(hair.canvas, 0, 0);
}

/** Tells by its colour what goes on from the hair above and beside a face. */
function hairOn(cut: Canvas, head: Head): (place: Dot) => boolean {
  const { at, marks } = head;
  const { width, data } = pixelsOf(cut);
  const dotAt = ([x, y]: Dot) => data[Math.round(y) * width + Math.round(x)] ?? 0;
  const isSeen = (dot: number) => dot >>> 24 > 128;
  const [left, right] = sidesOf(head);
  const usual = range(9)
    .flatMap((step) => [at(0.3 * (step - 4), -2.4), at(0.3 * (step - 4), -2.1)])
    .concat([-1.6, -1.3].flatMap((below) => [at(left - 0.1, below), at(right + 0.1, below)]))
    .map(dotAt)
    .filter(isSeen);
  return (place) => {
    const dot = dotAt(place);
    return isSeen(dot) && (!marks || usual.some((one) => differ(one, dot) < 60));
  };
}

const isGrey = (colour: Colour) => Math.max(...colour) - Math.min(...colour) < 0.12;

/** A face, and the photo that shows it. */
interface Seen {
  photo: Canvas;
  head: Pick<Head, "at" | "unit">;
}

/** The colour of the cheeks on the photo. */
function seenCheekOf({ photo, head }: Seen): Colour {
  const size = 0.16 * head.unit;
  const [left, right] = [-0.45, 0.45].map((aside) => {
    const [x, y] = head.at(aside, -0.4);
    return meanOf(photo, x - size / 2, y - size / 2, size, size);
  });
  return mix(left!, right!, 0.5);
}

/** The same for a drawing: lighter only where it lies in the shade, so that dark skin stays dark. */
export function drawnCheekOf(scene: Scene): Colour {
  const skin = seenCheekOf(scene);
  const lift = Math.max(1, Math.min(2.8, 0.62 / Math.max(...skin)));
  return livened(scale(skin, lift), 0.8);
}

/** Pale skin takes on the colour of blood, and skin in the light of an evening loses its orange. */
function livened(skin: Colour, bright: number): Colour {
  // On old prints nobody has a colour.
  if (isGrey(skin)) return skin;
  const warm = 1 - skin[2] / skin[0];
  const part = 0.35 * (1 - smooth(0.3, 0.55, warm)) + 0.7 * smooth(0.7, 0.95, warm);
  return mix(skin, scale(hex("#e8a07e"), bright), part);
}

/** The same as it is in full light: so much brighter at most. */
export function cheekOf(seen: Seen, most = 2): Colour {
  const skin = seenCheekOf(seen);
  const bright = Math.max(...skin);
  const light = scale(skin, Math.min(most, 0.6 / bright));
  return livened(light, Math.min(1, 1.2 * most * bright));
}

/** Where a head stands on its neck, how far its chin is below the mouth (less on pets), and the neck aside of it. */
export function chinOf(head: Head): readonly [Dot, below: number, aside: number] {
  const { marks, at, unit } = head;
  const found = marks?.heights[3];
  const below = found
    ? Math.min(0.9, distance(found, at(0, 0)) / unit)
    : marks
      ? 0.72
      : (head.chin ?? 0.5);
  // The neck of a turned head is farther back than its jaw.
  const aside = marks ? 1.5 * placeOn(head, between(...marks.jaws))[0] : 0;
  // The jaw rises towards the ear.
  return [at(aside, below - 0.4 * Math.abs(aside)), below, aside];
}

/** Takes the light of a blue lamp off a face. */
function warmed(scene: Scene): Pick<Scene, "figure"> {
  const { photo, head } = scene;
  const { at, unit, lean, marks } = head;
  if (!marks) return scene;
  const tints = [-0.45, 0, 0.45].map((aside) => {
    const [x, y] = at(aside, -0.4);
    const [red, , blue] = meanOf(photo, x - 0.08 * unit, y - 0.08 * unit, 0.16 * unit, 0.16 * unit);
    return blue / red;
  });
  const skin = cheekOf(scene);
  const cast = isGrey(skin) ? 0 : smooth(0.85, 1.05, Math.max(...tints));
  if (cast === 0) return scene;
  return scene.repainted((pen) => {
    pen.globalCompositeOperation = "color";
    pen.globalAlpha = 0.6 * cast;
    pen.fillStyle = css(skin);
    pen.filter = `blur(${0.12 * unit}px)`;
    const [x, y] = at(placeOn(head, between(...marks.jaws))[0], -0.55);
    oval(pen, x, y, 1.1 * unit, 1.3 * unit, lean);
  });
}

/** From the eyes to the mouth, in the measure of painted figures: larger than theirs, so that all see whose it is. */
const FACE = 0.88;

/** Hair that a photo cuts off goes on above its edge, and is round there. */
export function crowned(scene: Scene): Scene {
  const { photo, width, height, head, cut } = scene;
  const row = alphaOf(cropped(cut(), { left: 0, right: width, top: 2, foot: 3 }).getContext("2d"));
  const [middle] = head.at(0, 0);
  const seen = range(width).filter((x) => row[x]! > 128 && Math.abs(x - middle) < 2.2 * head.unit);
  const [from = 0, to = from] = [seen[0], seen.at(-1)];
  if (to - from < 0.2 * head.unit) return scene;
  // The wider it is cut, the more of a round head is missing. No forehead is to be seen above it.
  const [, hairline] = head.marks?.heights[0] ?? head.at(0, -1.3);
  const half = Math.min(0.95, (to - from) / (2.6 * head.unit));
  const whole = 1.3 * head.unit * (1 - Math.sqrt(1 - half ** 2));
  const room = Math.ceil(Math.min(whole, 0.45 * Math.max(0, hairline)));
  const grown = (picture: Canvas) => {
    const pen = blank(width, height + room);
    pen.drawImage(picture, 0, room);
    pen.beginPath();
    pen.moveTo(from, room);
    pen.quadraticCurveTo((from + to) / 2, -0.8 * room, to, room);
    pen.clip();
    pen.scale(1, -1);
    pen.drawImage(picture, 0, -room);
    return pen.canvas;
  };
  const size = { width, height: height + room, seconds: 6 };
  return createScene(grown(photo), size, grown(cut()));
}

/** How someone from a photo is worn: by a body of their skin, with a neck that carries their head. */
function headOn(scene: Scene) {
  const { head } = scene;
  // Scenes are bright themselves.
  const skin = cheekOf(scene, 1.4);
  const shown = warmed(scene);
  const ends = neckOf(scene);
  const [chin] = chinOf(head);
  const size = FACE / head.unit;
  const lift = head.marks ? LIFT : 0;
  const top = size * (chin[1] - scene.reach().top) + lift;
  const neck = head.marks && 0.3 * size * distance(...head.marks.jaws);
  const wear: Wear = (pen, under, zoom, lean, { open, blink }) => {
    const mien = { mouth: { open, wide: 0 }, eyes: [blink, blink] as const, bearing: upright };
    const to = plus(under, [Math.sin(lean), -Math.cos(lean)], lift * zoom);
    if (neck) drawNeck(pen, to, under, neck * zoom, skin);
    const by: Dot = [to[0] - chin[0], to[1] - chin[1]];
    const turn = lean - head.lean;
    lay(pen, shown.figure(0, mien, ends), chin, { size: size * zoom, by, turn });
  };
  return { skin, build: neck ? { neck: neck / SLIM } : {}, top, wear };
}

function sceneOn(picture: Picture): Scene {
  const { width, height } = copyOf(picture, 1100);
  return crowned(createScene(picture, { width, height, seconds: 6 }));
}

/** What a painted person takes over from whoever is on a photo. */
export function wornFrom(picture: Picture) {
  const { skin, build, wear } = headOn(sceneOn(picture));
  const worn: Wear = (pen, chin, zoom, ...look) => wear(pen, chin, NATURAL * zoom, ...look);
  return { skin, build, worn };
}

/** Beside painted people, a head is as large as theirs. */
const NATURAL = 0.86;

/** Half of how wide the neck of a slim woman is. */
const SLIM = 0.33;

/** So far above its collar a head shows its neck. */
const LIFT = 0.27;

/** A neck between a head and what is worn, in the shade of the chin. */
function drawNeck(pen: Pen, [x, y]: Dot, [under, collar]: Dot, wide: number, skin: Colour) {
  pen.save();
  pen.globalCompositeOperation = "destination-over";
  pen.strokeStyle = fall(pen, y, collar, css(scale(skin, 0.45)), css(scale(skin, 0.8)));
  pen.lineWidth = 2 * wide;
  pen.beginPath();
  pen.moveTo(x, y - wide);
  pen.lineTo(under, collar + wide);
  pen.stroke();
  pen.restore();
}
