import type { Canvas } from "@napi-rs/canvas";
import { isMale, type Person } from "../figures/person";
import { between, distance } from "../photos/joints";
import { lookAtFace } from "../photos/manOrWoman";
import type { Marks } from "../photos/marks";
import { alphaOf } from "../photos/mask";
import { type Brief, readBrief } from "../picture/brief";
import { type Colour, css, hex, mix, scale, white } from "../renderer/colour";
import {
  blank,
  copyOf,
  type Dot,
  fall,
  meanOf,
  oval,
  type Pen,
  type Picture,
} from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { smooth } from "../renderer/sculpt";
import type { Member } from "./cast";
import { createDancer } from "./dancers";
import { calm } from "./faces";
import { createScene, type Head, lay, type Scene } from "./scene";

/** All that is below the jaw, softly. */
export function neckOf({ width, height, head, cut }: Scene): Canvas {
  const { at, unit, lean } = head;
  const [, below] = chinOf(head);
  const pen = blank(width, height);
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${0.05 * unit}px)`;
  const [x, y] = at(0, -0.3);
  oval(pen, x, y, 1.12 * unit, (below + 0.36) * unit, lean);
  pen.filter = "none";
  pen.translate(x, y);
  pen.rotate(lean);
  hangHair(pen, head);
  pen.resetTransform();
  pen.filter = `blur(${0.05 * unit}px)`;
  pen.globalCompositeOperation = "source-over";
  pen.fillStyle = "#000";
  coverShoulders(pen, alphaOf(cut().getContext("2d")), Math.round(y - 0.3 * unit));
  if (head.marks) cutNeck(pen, head.marks, unit);
  pen.filter = "none";
  return pen.canvas;
}

/** A face ends at its jaw, whatever hangs beside it. */
function cutNeck(pen: Pen, { jawline }: Marks, unit: number) {
  const { width, height } = pen.canvas;
  const [first, last] = [jawline[0]!, jawline.at(-1)!];
  const trace = (end: number) => {
    pen.beginPath();
    pen.moveTo(first[0], end);
    for (const [x, y] of jawline) pen.lineTo(x, y + 0.03 * unit);
    pen.lineTo(last[0], end);
    pen.fill();
  };
  pen.filter = `blur(${0.018 * unit}px)`;
  pen.globalCompositeOperation = "destination-out";
  trace(Math.min(first[1], last[1]));
  pen.globalCompositeOperation = "source-over";
  trace(height + width);
}

/** How far the sides of a face are from its middle: one is nearer if it looks aside. */
export function sidesOf({ marks, at, unit, lean }: Head): Dot {
  if (!marks) return [-1, 1];
  const [x, y] = at(0, -0.4);
  const aside = ([across, down]: Dot) =>
    ((across - x) * Math.cos(lean) + (down - y) * Math.sin(lean)) / unit;
  return [Math.min(-0.3, aside(marks.sides[0])), Math.max(0.3, aside(marks.sides[1]))];
}

/** Hair reaches so far, shoulders farther: it ends in strands, sooner at the sides. */
function hangHair(pen: Pen, head: Head) {
  const { unit } = head;
  const [left, right] = sidesOf(head);
  // The back of a turned head is seen beside its face.
  const middle = 0.8 * (left + right);
  const random = createRandom(4);
  const wide = 1.85,
    strand = 0.055;
  pen.filter = `blur(${0.02 * unit}px)`;
  for (let aside = -wide; aside < wide; aside += strand) {
    const end = (0.4 + 0.3 * random.next() - 2.6 * Math.abs(aside / wide) ** 6) * unit;
    pen.fillStyle = fall(pen, end - 0.3 * unit, end, "#000", "#0000");
    pen.fillRect((middle + aside) * unit, -9 * unit, 2.5 * strand * unit, 9 * unit + end);
  }
}

/** Hair falls down from beside the eyes. What begins lower is no part of a head. */
function coverShoulders(pen: Pen, seen: Uint8Array, eyes: number) {
  const { width, height } = pen.canvas;
  pen.beginPath();
  for (let x = 0; x < width; x++) {
    let end = Math.max(0, eyes);
    while (end < height && seen[end * width + x]! > 60) end++;
    pen.rect(x, end, 1, height - end);
  }
  pen.fill();
}

const isGrey = (colour: Colour) => Math.max(...colour) - Math.min(...colour) < 0.12;

/** The colour of the cheeks, as it is in full light. */
export function cheekOf({ photo, head }: Scene): Colour {
  const size = 0.16 * head.unit;
  const [left, right] = [-0.45, 0.45].map((aside) => {
    const [x, y] = head.at(aside, -0.4);
    return meanOf(photo, x - size / 2, y - size / 2, size, size);
  });
  const skin = mix(left!, right!, 0.5);
  const bright = Math.max(...skin);
  const light = scale(skin, Math.min(2, 0.6 / bright));
  // On old prints nobody has a colour.
  return isGrey(light) ? light : mix(light, scale(hex("#e8a07e"), Math.min(1, 2.4 * bright)), 0.35);
}

/** Where a head stands on its neck, and how far its chin is below the mouth: less on pets. */
export function chinOf({ marks, at, unit }: Head): readonly [Dot, number] {
  const found = marks?.heights[3];
  const below = found ? Math.min(0.9, distance(found, at(0, 0)) / unit) : marks ? 0.72 : 0.5;
  // The neck of a turned head is farther back than its jaw.
  const aside = marks ? 1.5 * jawOf(marks, at) : 0;
  // The jaw rises towards the ear.
  return [at(aside, below - 0.4 * Math.abs(aside)), below];
}

/** How far the middle of the jaws is beside the mouth: a turned face has its neck under it. */
function jawOf({ jaws }: Marks, at: Head["at"]): number {
  const [x, y] = at(0, 0),
    [right, low] = at(1, 0),
    [jawX, jawY] = between(...jaws);
  const along = (right - x) * (jawX - x) + (low - y) * (jawY - y);
  return along / ((right - x) ** 2 + (low - y) ** 2);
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
    const [x, y] = at(jawOf(marks, at), -0.55);
    oval(pen, x, y, 1.1 * unit, 1.3 * unit, lean);
  });
}

/** From the eyes to the mouth, in the measure of painted figures: larger than theirs, so that all see whose it is. */
const FACE = 0.88;

/** Who is to dance under a head, in the clothes of whoever the example shows if they suit them. */
async function bodyFor({ photo, head }: Scene, { subject, seed }: Brief): Promise<Person> {
  const face = { eyes: head.at(0, -1), mouth: head.at(0, 0) };
  const seen = head.marks && (await lookAtFace(photo, face));
  const isGrown = seen && seen.years > 13;
  const who = seen?.isMan === false ? (isGrown ? "女生" : "小女孩") : isGrown ? "小伙" : "小男孩";
  const usual = readBrief(`${who} 卫衣 全身`, seed).subject;
  if (usual.kind !== "person") throw new Error(`${who} has no body`);
  if (subject.kind !== "person") return usual.person;
  const { costume, colours } = subject.person;
  // Long festive dresses are for women, whoever wears them in the example.
  const suits = isFestive(subject)
    ? !seen?.isMan
    : !seen || isMale(subject.person.age) === seen.isMan;
  return { ...usual.person, colours, ...(suits && { costume }) };
}

/** Whether someone is dressed for a feast: such clothes keep their colours. */
const isFestive = (subject: Brief["subject"]) =>
  subject.kind === "person" && /^(?:hanfu|fairy|qipao|festival|robe)$/.test(subject.person.costume);

/** The colour below a face, or at the lower edge of the photo. Folds have to be seen on black cloth as well. */
function clothOf({ photo, height, head: { at, unit } }: Scene): Colour {
  const [x, y] = at(0, 3.4);
  const worn = meanOf(photo, x - unit / 2, Math.min(y, height - unit / 2), unit, unit / 2);
  return mix(worn, white, 0.03);
}

/** Who shows no legs to dance with gets a painted body under their own head. */
export async function withOwnHead(picture: Picture, brief: Brief): Promise<Member> {
  const { width, height } = copyOf(picture, 1100);
  const scene = createScene(picture, { width, height, seconds: 6 });
  const { head } = scene;
  const body = await bodyFor(scene, brief);
  const isOwn = head.marks && !isFestive(brief.subject);
  const colours = isOwn ? { ...body.colours, main: clothOf(scene) } : body.colours;
  const person = { ...body, colours, skin: cheekOf(scene) };
  const shown = warmed(scene);
  const ends = neckOf(scene);
  ends.getContext("2d").drawImage(scene.sides(), 0, 0);
  const [chin] = chinOf(head);
  return () =>
    createDancer(person, (pen, to, zoom, lean, { open, shut }) => {
      const mien = { mouth: { open, wide: 0.5 }, eyes: [shut, shut] as const, bearing: calm };
      const by: Dot = [to[0] - chin[0], to[1] - chin[1]];
      const size = (FACE * zoom) / head.unit;
      lay(pen, shown.figure(0, mien, ends), chin, { size, by, turn: lean - head.lean });
    });
}
