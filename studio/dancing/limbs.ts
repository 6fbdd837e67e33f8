import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { alphaOf, maskOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { withOpenCv } from "../photos/openCv";
import { largeParts } from "../photos/parts";
import type { Dot } from "../renderer/paint";
import { smooth } from "../renderer/sculpt";
import { type Chain, type Joints, long, toBone, way } from "./rig";

/** The longer side at which arms are told from what is behind them. */
const rough = 420;

const mid = ([x, y]: Dot, [toX, toY]: Dot, part: number): Dot => [
  x + (toX - x) * part,
  y + (toY - y) * part,
];

/** How far a place is from an arm with its hand. */
const toChain = (place: Dot, [shoulder, elbow, wrist]: Chain) =>
  Math.min(toBone(place, shoulder, elbow), toBone(place, elbow, mid(elbow, wrist, 1.6)));

/** An arm hangs free if it is wholly seen and lies beside the trunk, not before it. */
function isFree(
  picture: Canvas,
  [shoulder, elbow, wrist]: Chain,
  side: number,
  { neck, waist, unit }: Joints,
): boolean {
  const pen = picture.getContext("2d");
  const isSeen = ([x, y]: Dot) =>
    pen.getImageData(Math.round(x), Math.round(y), 1, 1).data[3]! > 128;
  const along = [0.3, 0.6, 0.9].flatMap((part) => [
    mid(shoulder, elbow, part),
    mid(elbow, wrist, part),
  ]);
  // Beyond the arm nothing else is seen; otherwise it lies elsewhere.
  const beyond = ([x, y]: Dot, bone: Dot): Dot => {
    const far = ((side ? 0.7 : -0.7) * unit) / (long(bone) || 1);
    return [x + bone[1] * far, y - bone[0] * far];
  };
  const edges = [
    beyond(mid(shoulder, elbow, 0.8), way(shoulder, elbow)),
    beyond(mid(elbow, wrist, 0.4), way(elbow, wrist)),
    beyond(mid(elbow, wrist, 0.9), way(elbow, wrist)),
  ];
  if (edges.some(isSeen)) return false;
  // The hand has to be there too.
  if (![...along, mid(elbow, wrist, 1.2)].every(isSeen)) return false;
  const beside = ([x, y]: Dot) => {
    const part = (y - neck[1]) / (waist[1] - neck[1]);
    const middle = neck[0] + (waist[0] - neck[0]) * Math.max(0, Math.min(1, part));
    return (side ? x - middle : middle - x) / unit;
  };
  return beside(shoulder) > 0.5 && beside(elbow) > 0.9 && beside(wrist) > 0.95;
}

/** Covers each arm that can move by itself; the edges follow the colours. */
export function freeArms(picture: Canvas, joints: Joints): (Canvas | undefined)[] {
  const { arms = [], legs = [], neck, waist, face, size: tall, unit } = joints;
  // Of those who are cut off, the hands are seldom seen.
  const free = arms.map((arm, side) => legs.length > 0 && isFree(picture, arm, side, joints));
  if (!free.includes(true)) return [];
  const part = Math.min(1, rough / Math.max(picture.width, picture.height));
  const [width, height] = [Math.round(picture.width * part), Math.round(picture.height * part)];
  const known = createCanvas(width, height).getContext("2d");
  known.scale(part, part);
  known.lineCap = known.lineJoin = "round";
  /** Marks what surely belongs together. */
  const mark = (name: number, wide: number, ...dots: Dot[]) => {
    known.strokeStyle = `rgb(${name * 40},0,0)`;
    known.lineWidth = wide * unit;
    known.beginPath();
    for (const dot of dots) known.lineTo(...dot);
    known.stroke();
  };
  const [left, right] = arms.map(([shoulder]) => shoulder) as [Dot, Dot];
  const inner = (dot: Dot) => mid(dot, mid(left, right, 0.5), 0.45);
  const hips = legs.map(([hip]) => hip);
  mark(1, 0.7, inner(left), hips[0]!, hips.at(-1)!, inner(right));
  mark(1, 0.9, neck, waist);
  mark(1, 2.2 * (tall / unit), face, neck);
  for (const [hip, knee, ankle] of legs) mark(1, 0.5, hip, knee, ankle);
  arms.forEach(([shoulder, elbow, wrist], side) => {
    if (free[side])
      mark(2 + side, 0.26, mid(shoulder, elbow, 0.35), elbow, wrist, mid(elbow, wrist, 1.4));
  });
  const seen = createCanvas(width, height).getContext("2d");
  seen.imageSmoothingQuality = "high";
  seen.drawImage(picture, 0, 0, width, height);
  const cover = alphaOf(seen);
  const marks = known.getImageData(0, 0, width, height).data;
  const names = withOpenCv((cv, keep) => {
    const colours = keep(cv.matFromImageData(seen.getImageData(0, 0, width, height)));
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const places = keep(new cv.Mat(height, width, cv.CV_32S));
    for (let dot = 0; dot < cover.length; dot++)
      places.data32S[dot] =
        cover[dot]! < 60 ? 9 : marks[dot * 4 + 3]! > 250 ? Math.round(marks[dot * 4]! / 40) : 0;
    cv.watershed(colours, places);
    return places.data32S.slice();
  });
  // Fingers that hang on nothing but an arm belong to it.
  const isBody = largeParts(
    Uint8Array.from(names, (name) => (name === 1 ? 255 : 0)),
    width,
    0.3,
    0,
  );
  names.forEach((name, dot) => {
    const place: Dot = [(dot % width) / part, Math.floor(dot / width) / part];
    const arm = arms[name - 2];
    // Whatever looks alike but is farther away doesn't belong to an arm.
    if (arm && toChain(place, arm) > 0.8 * unit) names[dot] = 1;
    if (name !== 1 || isBody[dot]) return;
    const side = arms.findIndex(
      ([, , wrist], side) => free[side] && long(way(wrist, place)) < 1.6 * unit,
    );
    names[dot] = side < 0 ? 9 : 2 + side;
  });
  const reach = 2;
  const near = (isIn: (name: number) => boolean) =>
    meansOf(
      Float32Array.from(names, (name) => (isIn(name) ? 1 : 0)),
      width,
      height,
      reach,
    );
  const all = near((name) => name > 0 && name < 9);
  return free.map((is, side) => {
    if (!is) return undefined;
    const own = near((name) => name === 2 + side);
    // Beside the outline an arm goes on, so that it keeps its own edge.
    const arm = maskOf(
      own.map((share, dot) => 255 * smooth(0.3, 0.7, share / (all[dot]! + 1e-6))),
      width,
    );
    const mask = createCanvas(picture.width, picture.height);
    const pen = mask.getContext("2d");
    pen.imageSmoothingQuality = "high";
    pen.drawImage(arm, 0, 0, mask.width, mask.height);
    return mask;
  });
}
