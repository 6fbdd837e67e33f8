/*
 * Draws glasses over faces, placed by the marks of their eyes, nose and sides. Profiles are
 * refused at once, before anything is drawn; the returned function then changes the photo. For
 * each face, arms, bridge and lenses gather on a clear layer of their own, which goes onto the
 * photo in one step so that they cast one common shadow.
 */
import type { Canvas } from "@napi-rs/canvas";
import { between, distance } from "../photos/joints";
import { type Marks, marksOn, type Opening } from "../photos/marks";
import type { Face } from "../photos/sight";
import { Impossible } from "../refusal";
import { blank, type Dot, type Pen, ramp } from "../renderer/paint";
import { facesOn } from "./faces";

const frame = "#141416";

/** Puts glasses before the eyes of all whose faces are seen from the front. */
export function putGlasses(photo: Canvas, isDark: boolean): () => void {
  const faces = facesOn(photo);
  if (faces.some((face) => isInProfile(photo, face)))
    throw new Impossible("侧脸戴不好眼镜，请换一张正脸照片");
  return () => {
    for (const face of faces) draw(photo, marksOn(photo, face), isDark);
  };
}

/** Whether hardly more than one cheek is seen. */
function isInProfile(photo: Canvas, face: Face): boolean {
  const { nose, sides } = marksOn(photo, face);
  // With the sides 20 and 80 pixels from the nose, 20 is less than 0.3 × 80 = 24, which counts as
  // a profile.
  const [near, far] = sides.map((side) => distance(side, nose)).sort((one, other) => one - other);
  return near! < 0.3 * far!;
}

function draw(photo: Canvas, { eyes, sides, nose }: Marks, isDark: boolean) {
  const pen = blank(photo.width, photo.height);
  const [left, right] = eyes.map(lensAt) as [Lens, Lens];
  // The tilt of the line through both eyes; lenses, hinges and bridge all turn by it.
  const turn = Math.atan2(right.y - left.y, right.x - left.x);
  const size = Math.max(left.size, right.size);
  pen.lineCap = "round";
  pen.lineWidth = (isDark ? 0.13 : 0.08) * size;
  // Towards the ears they go under the hair.
  const middle = between([left.x, left.y], [right.x, right.y]);
  for (const [lens, side, away] of [
    [left, sides[0], -1],
    [right, sides[1], 1],
  ] as const) {
    const hinge = edgeOf(lens, turn, away);
    // The side of the face, shifted by 0.4 of the way from the nose to the middle of the eyes, so
    // that the arm ends nearer to eye level.
    const ear: Dot = [side[0] + 0.4 * (middle[0] - nose[0]), side[1] + 0.4 * (middle[1] - nose[1])];
    pen.strokeStyle = ramp(pen, hinge, ear, [0.3, frame], [1, "#14141600"]);
    pen.beginPath();
    pen.moveTo(...hinge);
    pen.lineTo(...ear);
    pen.stroke();
  }
  pen.strokeStyle = frame;
  const [from, to] = [edgeOf(left, turn, 1), edgeOf(right, turn, -1)];
  const [x, y] = between(from, to);
  pen.beginPath();
  pen.moveTo(...from);
  // The bridge bows upwards, at a right angle to the tilt: its control point lies a quarter of the
  // size above the middle.
  pen.quadraticCurveTo(x + 0.25 * size * Math.sin(turn), y - 0.25 * size * Math.cos(turn), ...to);
  pen.stroke();
  for (const lens of [left, right]) drawLens(pen, lens, turn, isDark);
  const under = photo.getContext("2d");
  under.save();
  under.shadowColor = "rgba(20,5,0,0.45)";
  under.shadowBlur = 0.25 * size;
  under.shadowOffsetY = 0.1 * size;
  under.drawImage(pen.canvas, 0, 0);
  under.restore();
}

/** Where a lens is, and how wide the eye behind it. */
interface Lens {
  x: number;
  y: number;
  size: number;
}

function lensAt([upper]: Opening): Lens {
  const [one, other] = [upper[0]!, upper.at(-1)!];
  const [x, y] = between(one, other);
  // An eye 50 pixels wide gives a size of 54, and a lens 1.68 times as wide, about 91 pixels.
  return { x, y, size: 1.08 * distance(one, other) };
}

/** The upper end of a frame, towards the nose or away from it. */
const edgeOf = ({ x, y, size }: Lens, turn: number, side: 1 | -1): Dot => [
  x + side * 0.84 * size * Math.cos(turn) + 0.12 * size * Math.sin(turn),
  y + side * 0.84 * size * Math.sin(turn) - 0.12 * size * Math.cos(turn),
];

function drawLens(pen: Pen, { x, y, size }: Lens, turn: number, isDark: boolean) {
  pen.save();
  pen.translate(x, y);
  pen.rotate(turn);
  pen.scale(size, size);
  // Scaling would thicken the line as well; dividing first keeps its width in pixels, equal for
  // both lenses.
  pen.lineWidth /= size;
  pen.beginPath();
  // The sides at ±0.84 must agree with edgeOf, or arms and bridge would miss the rim.
  pen.roundRect(-0.84, -0.5, 1.68, 1.2, [0.34, 0.34, 0.56, 0.56]);
  pen.fillStyle = isDark
    ? ramp(pen, [0, -0.5], [0, 0.7], [0, "rgba(9,9,12,0.97)"], [1, "rgba(38,36,42,0.9)"])
    : ramp(pen, [-0.8, -0.5], [0.8, 0.7], [0, "#fff3"], [0.45, "#fff0"], [1, "#fff1"]);
  pen.fill();
  if (isDark) {
    pen.save();
    // Keeps the gleam within the lens. The path outlasts both fillRect and restore, so the rim can
    // still be stroked afterwards.
    pen.clip();
    pen.fillStyle = ramp(
      pen,
      [-0.7, -0.6],
      [0.3, 0.5],
      [0, "#fff5"],
      [0.5, "#fff1"],
      [0.52, "#fff0"],
    );
    pen.fillRect(-1, -1, 2, 2);
    pen.restore();
  }
  pen.stroke();
  pen.restore();
}
