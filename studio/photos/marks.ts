import { range } from "../renderer/curves";
import { blank, type Dot, type Picture } from "../renderer/paint";
import type { Vec } from "../renderer/space";
import { alphaOf } from "./mask";
import { network } from "./network";
import type { Face } from "./sight";

/** An opening in a face: its upper and its lower edge, from the left corner to the right one. */
export type Opening = readonly [upper: readonly Dot[], lower: readonly Dot[]];

export interface Marks {
  mouth: Opening;
  eyes: readonly [Opening, Opening];
  nose: Dot;
  /** The sides of the face, on the height of the nose. */
  sides: readonly [Dot, Dot];
  /** The hairline, the brows, the foot of the nose and the chin. */
  heights: readonly Dot[];
  jaws: readonly [Dot, Dot];
  /** From one jaw below the chin to the other. */
  jawline: readonly Dot[];
  /** All around the face, over its forehead too. */
  outline: readonly Dot[];
  /** The outline of the lips. */
  lips: readonly Dot[];
  /** All places that the network knows, with how much farther away than others each is. */
  surface: readonly Vec[];
  /** Whether there is a face at all: above 0 it is likely. */
  sure: number;
}

const seeFace = network({
  package: "@mediapipe/face_mesh",
  file: "face_mesh_solution_packed_assets.data",
  // The second one in it is the smallest that knows whole faces.
  start: (file) => file.indexOf("TFL3", 8) - 4,
  size: 192,
  lowest: 0,
  results: ["conv2d_21", "conv2d_31"],
});

/** The numbers that the network gives to places on a face. */
const places = {
  mouth: [
    [78, 191, 80, 81, 82, 13, 312, 311, 310, 415, 308],
    [78, 95, 88, 178, 87, 14, 317, 402, 318, 324, 308],
  ],
  eyes: [
    [
      [33, 246, 161, 160, 159, 158, 157, 173, 133],
      [33, 7, 163, 144, 145, 153, 154, 155, 133],
    ],
    [
      [362, 398, 384, 385, 386, 387, 388, 466, 263],
      [362, 382, 381, 380, 374, 373, 390, 249, 263],
    ],
  ],
  nose: 1,
  sides: [234, 454],
  heights: [10, 9, 2, 152],
  jaws: [172, 397],
  jawline: [172, 136, 150, 149, 176, 148, 152, 377, 400, 378, 379, 365, 397],
  outline: [
    10, 338, 297, 332, 284, 251, 389, 356, 454, 323, 361, 288, 397, 365, 379, 378, 400, 377, 152,
    148, 176, 149, 150, 136, 172, 58, 132, 93, 234, 127, 162, 21, 54, 103, 67, 109,
  ],
  lips: [61, 185, 40, 39, 37, 0, 267, 269, 270, 409, 291, 375, 321, 405, 314, 17, 84, 181, 91, 146],
} as const;

/** Finds the parts of a face. */
export function marksOn(picture: Picture, { eyes, mouth }: Face): Marks {
  const { size } = seeFace;
  const span = 3.6 * Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const tilt = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const x = (eyes[0] + mouth[0]) / 2,
    y = (eyes[1] + mouth[1]) / 2;
  const [marks, sure] = seeFace.look((pen) => {
    pen.translate(size / 2, size / 2);
    pen.scale(size / span, size / span);
    pen.rotate(-tilt);
    pen.drawImage(picture, -x, -y);
  });
  const dot = (place: number): Dot => {
    const across = (marks![place * 3]! / size - 0.5) * span,
      down = (marks![place * 3 + 1]! / size - 0.5) * span;
    return [
      x + across * Math.cos(tilt) - down * Math.sin(tilt),
      y + across * Math.sin(tilt) + down * Math.cos(tilt),
    ];
  };
  const opening = ([upper, lower]: readonly [readonly number[], readonly number[]]): Opening => [
    upper.map(dot),
    lower.map(dot),
  ];
  return {
    mouth: opening(places.mouth),
    eyes: [opening(places.eyes[0]), opening(places.eyes[1])],
    nose: dot(places.nose),
    sides: [dot(places.sides[0]), dot(places.sides[1])],
    heights: places.heights.map(dot),
    jaws: [dot(places.jaws[0]), dot(places.jaws[1])],
    jawline: places.jawline.map(dot),
    outline: places.outline.map(dot),
    lips: places.lips.map(dot),
    surface: range(marks!.length / 3).map((place): Vec => {
      const [x, y] = dot(place);
      return [x, y, (marks![place * 3 + 2]! * span) / size];
    }),
    sure: sure![0]!,
  };
}

/** Covers a face from its hairline to its jaw. */
export function faceIn(
  { sides, jawline, heights }: Marks,
  { width, height }: Pick<Picture, "width" | "height">,
  part: number,
) {
  const pen = blank(width, height);
  for (const [x, y] of [sides[0], ...jawline, sides[1], heights[0]!])
    pen.lineTo(x * part, y * part);
  pen.fill();
  return alphaOf(pen);
}
