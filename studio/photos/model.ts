import type { Canvas, Image } from "@napi-rs/canvas";
import { cut } from "../dancing/apart";
import { crownOn } from "../dancing/crowned";
import { chinOf, headOn } from "../dancing/head";
import { type Covers, coversOn } from "../fashion/undressing";
import { smooth } from "../renderer/curves";
import { blank, copyOf, fall, meanOf, straight } from "../renderer/paint";
import { onFace, placeOf } from "../talking/place";
import { type Bust, bustOn, sitterAsIs } from "./bust";
import { closeHair, hairOn } from "./hair";
import { distance, findBody } from "./joints";
import { faceIn } from "./marks";
import { alphaOf, canvasOf, extended, frameOf, maskOf, sharesOf } from "./mask";
import { lift } from "./matte";
import { meansOf } from "./means";
import { once } from "./once";
import { leanOf } from "./papers";
import { largeParts } from "./parts";
import type { Face } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";
import { cheeksOn, skinOf } from "./skin";
import { lumaOf, type Model } from "./stand";

/** So much longer than from the eyes to the mouth it is from there to the chin. */
const CHIN = 1.69;
/** A head is so much smaller than clothes are cut for: all of its hair is to be seen. */
const ROOM = 1.12;

/** Someone who can wear other clothes around their real neck and below their real hair. */
export const modelOn = once((photo, face: Face): Model => {
  const bust = bustOn(photo, face);
  const { marks } = bust.near;
  const [chin] = chinOf(headOn(bust.near.canvas, placeOf(bust.near.face), true));
  const unit = (ROOM * distance(bust.eyes, marks.heights[3]!)) / CHIN;
  const covers = coversFrom(photo, face);
  const likely = covers && canvasOf(covers.hair, covers);
  const hair = hairOn(bust.near, bust.picture, likely);
  const head = undressed(bust, hair, covers);
  const locks = closeHair(head, hair, bust.near, bust.unit);
  const skin = skinOf(cheeksOn(head, marks, bust.unit));
  const [middle, hairline] = marks.heights[0]!;
  const { room, grown } = crownOn(head, { middle, hairline, unit: bust.unit });
  return {
    head: grown(head),
    front: grown(frontOf(bust, cut(head, locks, true), covers)),
    fall: grown(fallOf(bust, cut(head, locks, true))),
    skin,
    chin: [chin[0], chin[1] + room],
    unit,
    lean: bust.lean,
    jaw: distance(...marks.jaws) / unit,
    fine: bust.unit / bust.near.size,
  };
});

/** What covers someone from near; nothing where no body is seen. */
export const coversFrom = once((photo, face: Face) => {
  const { near, picture } = bustOn(photo, face);
  const body = findBody(near.canvas, near.face);
  return body && coversOn(near.canvas, picture, body, near.face);
});

/** Covers a head without its neck: it is seen before any collar. */
function frontOf({ picture: { width, height }, near, unit }: Bust, hair: Canvas, covers?: Covers) {
  const { marks, face } = near;
  const pen = blank(width, height);
  pen.filter = `blur(${0.02 * unit}px)`;
  pen.drawImage(maskOf(faceIn(marks, pen.canvas, 1), width), 0, 0);
  const place = placeOf(face);
  const [left, right] = marks.sides.map((side) => onFace(place, side)[0]) as [number, number];
  pen.translate(...face.mouth);
  pen.rotate(leanOf(marks));
  pen.scale(unit, unit);
  // All beside a jaw is hair.
  straight(
    pen,
    "#000",
  )`-9 -9, 9 -9, 9 0.5, ${right + 0.1} 0.5, ${right} -0.3, ${left} -0.3, ${left - 0.1} 0.5, -9 0.5`;
  pen.resetTransform();
  pen.filter = "none";
  pen.drawImage(hair, 0, 0, width, height);
  // Farther down old clothes and bare shoulders may look like hair.
  const [, chin] = marks.heights[3]!;
  const sure = blank(width, height);
  if (covers) sure.drawImage(canvasOf(longHairOf(covers, hair), covers), 0, 0, width, height);
  sure.fillStyle = fall(sure, chin + 0.1 * unit, chin + 0.6 * unit, "#000", "#0000");
  sure.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(sure.canvas, 0, 0);
  return pen.canvas;
}

/** Where hair may lie on clothes: dark hair is never taken for skin, so there it is all but the clothes. */
function longHairOf({ clothes, hair, skin }: Covers, strands: Canvas): Float32Array {
  const isDark = lumaOf(meanOf(strands, 0, 0, strands.width, strands.height)) < 0.4 * lumaOf(skin);
  return isDark
    ? clothes.map((share) => 1 - smooth(0.5, 0.9, share))
    : hair.map((share) => smooth(0.1, 0.35, share));
}

/** A head with its neck and its hair. */
function undressed({ picture, near, unit }: Bust, hair: Float32Array, covers?: Covers): Canvas {
  if (!covers) return picture;
  const { width, clothes } = covers;
  const part = width / picture.width;
  const { jaws, heights } = near.marks;
  const [left, right] = jaws.map(([x]) => part * x) as [number, number];
  const low = part * heights[3]![1];
  const face = faceIn(near.marks, covers, part);
  const gone = clothes.map((share, dot) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    const aside = Math.max(left - x, x - right) / (part * unit);
    const below = (y - low) / (part * unit);
    // Bare shoulders are covered as well, and those of who leans forward are higher.
    const isShoulder = Math.max(
      smooth(0, 0.15, aside) * smooth(0, 0.2, below),
      smooth(0.1, 0.2, aside) * smooth(-0.7, -0.5, below),
    );
    return (255 - face[dot]!) * Math.max(smooth(0.03, 0.2, share), isShoulder);
  });
  const rest = sharesOf(maskOf(gone, width), picture);
  const cover = sharesOf(picture, picture).map(
    (share, dot) => share * Math.max(1 - rest[dot]!, hair[dot]!),
  );
  // What is left of a jacket lies apart, or nearly so.
  const isSeen = Uint8Array.from(cover, (share) => (share > 0.5 ? 255 : 0));
  const own = Float32Array.from(largeParts(isSeen, picture.width, 0.05, 0));
  const around = meansOf(own, picture.width, picture.height, Math.round(0.05 * unit));
  return lift(
    near.canvas,
    cover.map((share, dot) => (around[dot]! > 1 ? share : 0)),
  );
}

/** Hair that reaches below a chin goes on from there in the shade, to its tips behind the shoulders. */
function fallOf({ near, unit }: Bust, hair: Canvas): Canvas {
  const { width, height } = hair;
  const top = near.marks.heights[3]![1] - 0.4 * unit;
  const low = copyOf(hair).getContext("2d");
  low.clearRect(0, 0, width, top);
  const { left, right, foot } = frameOf(alphaOf(low), width, 200);
  const pen = blank(width, height);
  if (left >= right) return pen.canvas;
  const long = blank(width, height);
  long.drawImage(low.canvas, 0, top, width, foot - top, 0, top, width, 1.7 * (foot - top));
  pen.filter = "brightness(0.65)";
  pen.drawImage(extended(long.canvas, [0.45, 0.2, 0.08], unit).canvas, 0, 0);
  // Between its two sides it is seen behind the neck.
  pen.globalCompositeOperation = "destination-in";
  pen.filter = `blur(${0.1 * unit}px)`;
  pen.fillRect(left + 0.6 * unit, top - unit, right - left - 1.2 * unit, height);
  pen.globalCompositeOperation = "destination-over";
  pen.filter = "brightness(0.65)";
  pen.drawImage(long.canvas, 0, 0);
  return pen.canvas;
}

/** Whoever or whatever is on a photo; who has a face can wear other clothes. */
export function wearerOn(photo: Image): Sitter {
  const sitter = sitterOf(photo);
  const { face } = sitter;
  return face ? { ...sitter, model: modelOn(copyOf(photo, LARGEST), face) } : sitter;
}

/** Someone who wears what an example does. */
export const sitterWith = (photo: Image, face: Face): Sitter => ({
  ...sitterAsIs(photo, face),
  model: modelOn(photo, face),
});
