import type { Canvas } from "@napi-rs/canvas";
import { crownOn } from "../dancing/crowned";
import { chinOf, headOn } from "../dancing/head";
import { type Covers, coversOn } from "../fashion/undressing";
import { smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { onFace, placeOf } from "../talking/place";
import { type Bust, bustOn, withoutCrumbs } from "./bust";
import { hairOn } from "./hair";
import { between, distance, findBody } from "./joints";
import { faceIn, type Marks } from "./marks";
import { alphaOf, canvasOf, extended, frameOf, masked, maskOf, putBehind, sharesOf } from "./mask";
import { lift } from "./matte";
import { meansOf } from "./means";
import { once } from "./once";
import { leanOf } from "./papers";
import type { Face } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";
import { cheeksOn, skinOf } from "./skin";
import type { Model } from "./stand";

/** So much longer than from the eyes to the mouth it is from there to the chin. */
const CHIN = 1.69;
/** A head is so much smaller than clothes are cut for: all of its hair is to be seen. */
const ROOM = 1.12;

/** Hair that hangs behind shoulders goes on so much farther than it is seen. */
const LONGER = 1.6;

/** Someone who can wear other clothes around their real neck and below their real hair. */
export const modelOn = once((photo, face: Face): Model => {
  const bust = bustOn(photo, face);
  const { marks } = bust.near;
  const [chin] = chinOf(headOn(bust.near.canvas, placeOf(bust.near.face), true));
  const unit = (ROOM * distance(bust.eyes, marks.heights[3]!)) / CHIN;
  const body = findBody(bust.near.canvas, bust.near.face);
  const covers = body && coversOn(bust.near.canvas, bust.picture, body, bust.near.face);
  const likely = covers && canvasOf(covers.hair, covers);
  const worn = wornOn(bust, covers);
  const locks = wholeHair(bust, hairOn(bust.near, bust.picture, likely));
  const jewels = jewelsIn(bust, locks);
  const hair = locks.map((share, dot) => Math.max(share, jewels[dot]!));
  const head = undressed(bust, chin, hair, worn, jewels);
  const hairOnly = masked(head, canvasOf(hair, head));
  const skin = skinOf(cheeksOn(head, marks, bust.unit));
  const { room, grown } = crownFor(bust, head);
  return {
    head: grown(head),
    front: grown(frontOf(bust)),
    hair: grown(hairOnly),
    fall: grown(fallOf(bust, hairOnly)),
    skin,
    chin: [chin[0], chin[1] + room],
    unit,
    lean: bust.lean,
    jaw: distance(...marks.jaws) / unit,
    aside: asideOf(marks, bust.lean) / unit,
    fine: bust.unit / bust.near.size,
  };
});

function crownFor({ near: { marks }, unit }: Bust, figure: Canvas) {
  const [middle, hairline] = marks.heights[0]!;
  return crownOn(figure, { middle, hairline, unit });
}

/** Someone in their own clothes, with the hair that the photo cuts off above them. */
export function wholeBustOn(photo: Picture, face: Face): Bust {
  const bust = bustOn(photo, face);
  const { room, grown } = crownFor(bust, bust.picture);
  const [x, y] = bust.eyes;
  return { ...bust, picture: grown(bust.picture), eyes: [x, y + room] };
}

/** The same, who sits where a scene has its figure. */
export function sitterAsIs(photo: Picture, face: Face): Sitter {
  const { picture, eyes, unit } = wholeBustOn(photo, face);
  const { left, right, top, foot } = frameOf(alphaOf(picture.getContext("2d")), picture.width, 128);
  const [x, y] = eyes;
  return { picture, left, right, top, foot, face: { eyes, mouth: [x, y + unit] } };
}

/** How far the middle of a jaw, and of the neck below it, is beside the chin. */
function asideOf({ jaws, heights }: Marks, lean: number) {
  const [x, y] = between(...jaws, 0.5);
  const [chin, low] = heights[3]!;
  return (x - chin) * Math.cos(lean) + (y - low) * Math.sin(lean);
}

/** Covers a head without its neck: it is seen before any collar. */
function frontOf({ picture: { width, height }, near, unit }: Bust) {
  const { marks, face } = near;
  const pen = blank(width, height);
  pen.filter = `blur(${0.02 * unit}px)`;
  pen.drawImage(maskOf(faceIn(marks, pen.canvas, 1), width), 0, 0);
  pen.translate(...face.mouth);
  pen.rotate(leanOf(marks));
  pen.fillRect(-9 * unit, -9 * unit, 18 * unit, 8.7 * unit);
  return pen.canvas;
}

/** How much of each dot clothes cover, with their shadows and seams. */
function wornOn({ picture, near: { marks }, unit }: Bust, covers?: Covers) {
  if (!covers) return new Float32Array(picture.width * picture.height);
  const { width, height, clothes } = covers;
  const part = width / picture.width;
  const face = faceIn(marks, covers, part);
  const gone = clothes.map((share) => smooth(0.03, 0.2, share));
  const near = meansOf(gone, width, height, Math.round(0.2 * part * unit));
  const around = near.map((share, dot) => smooth(0.02, 0.4, share) * (1 - face[dot]! / 255));
  return sharesOf(canvasOf(around, covers), picture);
}

/** A head with its neck and its hair: what hangs from ears or lies on shoulders is none of these. */
function undressed(
  { picture, near: { canvas, marks, face }, unit, lean }: Bust,
  chin: Dot,
  hair: Float32Array,
  worn: Float32Array,
  jewels: Float32Array,
): Canvas {
  const { width } = picture;
  const isFace = faceIn(marks, canvas, 1);
  // The line from the eyes to the mouth leans when a head turns.
  const place = { ...placeOf(face), cos: Math.cos(lean), sin: Math.sin(lean) };
  const [left, right] = marks.jaws.map((jaw) => onFace(place, jaw)[0]) as [number, number];
  // The neck of a turned head lies aside, where its collar will be.
  const moved = onFace(place, chin)[0] + asideOf(marks, lean) / unit - (left + right) / 2;
  const [from, to] = [left + Math.min(0, moved), right + Math.max(0, moved)];
  const cover = sharesOf(picture, picture).map((share, dot) => {
    if (isFace[dot]) return share;
    const [x, y] = onFace(place, [dot % width, Math.floor(dot / width)]);
    // From the ears down to a collar a neck gets narrower.
    const aside = Math.max(from - x, x - to) - 1.5 * Math.max(0, 0.5 - y) ** 4;
    const neck = y < 1.7 ? smooth(0.06, -0.02, aside) : 0;
    const own = Math.max(hair[dot]!, neck * (1 - worn[dot]!));
    return share * (1 - jewels[dot]!) * (1 + smooth(-0.5, -0.2, y) * (own - 1));
  });
  const head = lift(canvas, withoutCrumbs(cover, width));
  // Hair goes on where they hung.
  const locks = extended(masked(head, canvasOf(hair, head)), [0.3, 0.12, 0.05], unit).canvas;
  const gaps = jewels.map((share, dot) => (share > 0 ? hair[dot]! : 0));
  putBehind(head, masked(locks, canvasOf(gaps, head)));
  return head;
}

/** What shines far more than the hair around it. */
function jewelsIn({ picture, near: { canvas, marks, face }, unit }: Bust, hair: Float32Array) {
  const { width, height } = canvas;
  const mean = (values: Float32Array, far: number) =>
    meansOf(values, width, height, Math.ceil(far * unit));
  const lights = Float32Array.from(pixelsOf(canvas).data, luma);
  const ofHair = lights.map((light, dot) => light * hair[dot]!);
  const [usual, many] = [mean(ofHair, 0.4), mean(hair, 0.4)];
  // Cheeks shine beside hair as well.
  const cheeks = mean(Float32Array.from(faceIn(marks, canvas, 1)), 0.1);
  const within = mean(hair, 0.25);
  // What is seen behind the edge of hair shines as well.
  const inner = mean(sharesOf(picture, picture), 0.1);
  // Ears end where a nose does.
  const ears = (face.mouth[1] - 0.38 * unit) * width;
  const shining = lights.map((light, dot) => {
    if (cheeks[dot]! > 1 || dot < ears || within[dot]! < 0.4 || inner[dot]! < 0.97) return 0;
    return light > 45 + (1.5 * usual[dot]!) / many[dot]! ? 1 : 0;
  });
  return mean(shining, 0.05).map((share) => smooth(0.02, 0.2, share));
}

/** Hair without gaps. */
const wholeHair = ({ near: { canvas }, unit }: Bust, locks: Float32Array) =>
  meansOf(locks, canvas.width, canvas.height, Math.round(0.08 * unit)).map((share) =>
    smooth(0.2, 0.45, share),
  );

/** Long hair hangs behind the shoulders, however low they are, with its shade between it and the neck. */
function fallOf({ near, unit }: Bust, hair: Canvas): Canvas {
  const { width, height } = hair;
  const [middle, chin] = near.marks.heights[3]!.map(Math.round) as [number, number];
  const top = chin - unit;
  const low = blank(width, height);
  low.drawImage(hair, 0, top, width, height - top, 0, top, width, LONGER * (height - top));
  // Single curls throw none.
  const dense = blank(width, height);
  dense.filter = `blur(${0.08 * unit}px)`;
  dense.drawImage(low.canvas, 0, 0);
  const cover = alphaOf(dense);
  const isDense = (share: number) => share > 200;
  for (let at = 0; at < cover.length; at += width) {
    const row = cover.subarray(at, at + width);
    const [from, to] = [row.findIndex(isDense), row.findLastIndex(isDense)];
    row.fill(0);
    if (from >= 0) row.fill(255, Math.min(from, middle), Math.max(to, middle));
  }
  const pen = blank(width, height);
  pen.filter = `brightness(0.65) blur(${0.02 * unit}px)`;
  const colours = extended(low.canvas, [0.45, 0.2, 0.08], unit).canvas;
  pen.drawImage(masked(colours, maskOf(cover, width)), 0, 0);
  pen.filter = "none";
  pen.drawImage(low.canvas, 0, 0);
  return pen.canvas;
}

/** Whoever or whatever is on a photo; who has a face can wear other clothes. */
export function wearerOn(photo: Picture): Sitter {
  const sitter = sitterOf(photo);
  const { face } = sitter;
  return face ? { ...sitter, model: modelOn(copyOf(photo, LARGEST), face) } : sitter;
}

/** Someone who wears what an example does. */
export const sitterWith = (photo: Picture, face: Face): Sitter => ({
  ...sitterAsIs(photo, face),
  model: modelOn(photo, face),
});
