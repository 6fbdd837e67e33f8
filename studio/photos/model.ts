import type { Canvas, Image } from "@napi-rs/canvas";
import { crownOn } from "../dancing/crowned";
import { chinOf, headOn } from "../dancing/head";
import { coversOn } from "../fashion/undressing";
import { smooth } from "../renderer/curves";
import { blank, copyOf, redraw, straight } from "../renderer/paint";
import { onFace, placeOf } from "../talking/place";
import { type Bust, bustOn, sitterAsIs } from "./bust";
import { hairOn } from "./hair";
import { distance, findBody } from "./joints";
import { faceIn } from "./marks";
import { alphaOf, canvasOf, extended, masked, maskOf, sharesOf } from "./mask";
import { lift } from "./matte";
import { meansOf } from "./means";
import { once } from "./once";
import { leanOf } from "./papers";
import { largeParts } from "./parts";
import type { Face } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";
import { cheeksOn, skinOf } from "./skin";
import type { Model } from "./stand";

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
  const head = withoutJewellery(undressed(bust, hair, covers), hair, bust, covers?.shoulder);
  const skin = skinOf(cheeksOn(head, marks, bust.unit));
  const [middle, hairline] = marks.heights[0]!;
  const { room, grown } = crownOn(head, { middle, hairline, unit: bust.unit });
  return {
    head: grown(head),
    front: grown(frontOf(bust)),
    fall: grown(fallOf(bust, masked(head, canvasOf(hair, head)), covers?.shoulder)),
    skin,
    chin: [chin[0], chin[1] + room],
    unit,
    lean: bust.lean,
    jaw: distance(...marks.jaws) / unit,
    fine: bust.unit / bust.near.size,
  };
});

/** Shoulders begin so far above their joints, in parts of the way from the eyes to the mouth. */
const LOW = 0.45;

/**
 * Leaves nothing but hair where it hangs beside a jaw: earrings go. Its outer edge stays as fine as it is. Where
 * shoulders begin, dark clothes would be taken for hair.
 */
function withoutJewellery(
  head: Canvas,
  locks: Float32Array,
  { near: { marks, face }, unit }: Bust,
  shoulder = head.height,
) {
  const { width, height } = head;
  const isFace = faceIn(marks, head, 1);
  const dense = meansOf(locks, width, height, Math.round(0.03 * unit));
  const [left, right] = marks.jaws.map(([x]) => x) as [number, number];
  const rowAt = (y: number) => locks.subarray(y * width, (y + 1) * width);
  const isHair = (share: number) => share > 0.5;
  const endsOf = (row: Float32Array) => [row.findIndex(isHair), row.findLastIndex(isHair)] as const;
  const edge = 0.1 * unit;
  const [first, last] = endsOf(rowAt(Math.round(face.mouth[1] + 0.4 * unit)));
  const isLong = [first >= 0 && first < left - 2 * edge, last > right + 2 * edge];
  return redraw(head, (data) => {
    for (let y = Math.round(face.mouth[1] - edge); y < height; y++) {
      const [from, to] = endsOf(rowAt(y));
      const isLow = y > shoulder - LOW * unit;
      for (let x = 0; x < width; x++) {
        const dot = y * width + x;
        if (isFace[dot] || (x > left && x < right)) continue;
        const isWithin = x < left ? isLong[0] && x > from + edge : isLong[1] && x < to - edge;
        if (isLow) data[4 * dot + 3] = 0;
        else if (isWithin) data[4 * dot + 3]! *= smooth(0.6, 0.95, dense[dot]!);
      }
    }
  });
}

/** What covers someone from near; nothing where no body is seen. */
const coversFrom = once((photo, face: Face) => {
  const { near, picture } = bustOn(photo, face);
  const body = findBody(near.canvas, near.face);
  if (!body) return undefined;
  const shoulder = Math.min(...body.shoulders.map(([, y]) => y));
  return { ...coversOn(near.canvas, picture, body, near.face), shoulder };
});

/** Covers a head without its neck: it is seen before any collar, and long hair falls behind the shoulders. */
function frontOf({ picture: { width, height }, near, unit }: Bust) {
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
  return pen.canvas;
}

/** Old clothes leave a neck so far from their edges, in parts of the way from the eyes to the mouth. */
const EDGE = 0.06;

/** A head with its neck and its hair. */
function undressed(
  { picture, near: { canvas, marks }, unit }: Bust,
  hair: Float32Array,
  covers: ReturnType<typeof coversFrom>,
): Canvas {
  if (!covers) return picture;
  const { width, clothes } = covers;
  const part = width / picture.width;
  const face = faceIn(marks, covers, part);
  const gone = clothes.map((share) => smooth(0.03, 0.2, share));
  // Their edges have shadows and seams.
  const near = meansOf(gone, width, gone.length / width, Math.round(EDGE * part * unit));
  const around = near.map((share, dot) => smooth(0.02, 0.4, share) * (1 - face[dot]! / 255));
  const rest = sharesOf(canvasOf(around, covers), picture);
  const cover = sharesOf(picture, picture).map(
    (share, dot) => share * Math.max(1 - rest[dot]!, hair[dot]!),
  );
  // What is left of a jacket lies apart, or juts out beside a jaw.
  const isSeen = Uint8Array.from(cover, (share) => (share > 0.5 ? 255 : 0));
  const own = Float32Array.from(largeParts(isSeen, picture.width, 0.05, 0));
  const joined = meansOf(own, picture.width, picture.height, Math.round(0.1 * unit));
  return lift(
    canvas,
    cover.map((share, dot) => share * Math.max(hair[dot]!, smooth(98, 122, joined[dot]!))),
  );
}

/** Hair that reaches below a chin is seen in the shade behind the neck, and where old clothes hid it. */
function fallOf({ near, unit }: Bust, hair: Canvas, shoulder = hair.height): Canvas {
  const { width, height } = hair;
  const low = copyOf(hair).getContext("2d");
  low.clearRect(0, 0, width, near.marks.heights[3]![1] - 0.9 * unit);
  const end = shoulder - LOW * unit;
  const long = copyOf(low.canvas);
  // It goes on as if a mirror lay where the old shoulders began.
  low.globalCompositeOperation = "copy";
  low.setTransform(1, 0, 0, -1, 0, 2 * end);
  low.drawImage(long, 0, 0);
  long.getContext("2d").drawImage(low.canvas, 0, end, width, height, 0, end - 1, width, height);
  const cover = alphaOf(long.getContext("2d"));
  for (let at = 0; at < cover.length; at += width) {
    const row = cover.subarray(at, at + width);
    const from = row.findIndex((share) => share > 200);
    if (from >= 0)
      row.fill(
        255,
        from,
        row.findLastIndex((share) => share > 200),
      );
  }
  const pen = blank(width, height);
  pen.filter = `brightness(0.65) blur(${0.02 * unit}px)`;
  pen.drawImage(masked(extended(long, [0.45, 0.2, 0.08], unit).canvas, maskOf(cover, width)), 0, 0);
  pen.filter = `brightness(0.8) blur(${0.02 * unit}px)`;
  pen.drawImage(long, 0, 0);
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
