import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { blank, copyOf, type Dot, disc } from "../renderer/paint";
import { limbsOf } from "./limbs";
import { type Chain, type Joints, long, plus, way } from "./rig";

/** Where a place of the photo goes: `x` by the first two, `y` by the next ones. */
type Way = readonly [number, number, number, number, number, number];

const go = ([a, b, x, c, d, y]: Way, [across, down]: Dot): Dot => [
  a * across + b * down + x,
  c * across + d * down + y,
];

/** The same way for all places, so that `from` comes to `to`. */
const bring = (
  from: Dot,
  to: Dot,
  [a, b, c, d]: readonly [number, number, number, number],
): Way => [
  ...([a, b, to[0] - a * from[0] - b * from[1]] as const),
  ...([c, d, to[1] - c * from[0] - d * from[1]] as const),
];

/** Turns what is around a place. */
function turn(from: Dot, to: Dot, angle: number): Way {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return bring(from, to, [cos, -sin, sin, cos]);
}

/** Brings a bone to other places. It may get shorter, but no thinner. */
function stretch(from: Dot, to: Dot, newFrom: Dot, newTo: Dot): Way {
  const [old, now] = [way(from, to), way(newFrom, newTo)];
  const [x, y] = [old[0] / (long(old) || 1), old[1] / (long(old) || 1)],
    [u, v] = [now[0] / (long(now) || 1), now[1] / (long(now) || 1)];
  const share = long(now) / (long(old) || 1);
  return bring(from, newFrom, [
    share * u * x + v * y,
    share * u * y - v * x,
    share * v * x - u * y,
    share * v * y + u * x,
  ]);
}

/** Takes a part off a body. What is around its first joint stays with both. */
function takeOff(
  body: Canvas,
  picture: Canvas,
  cover: Canvas,
  joint: readonly [x: number, y: number, reach: number],
): Canvas {
  const { width, height } = picture;
  const part = blank(width, height);
  part.drawImage(cover, 0, 0, width, height);
  const rest = body.getContext("2d");
  rest.globalCompositeOperation = "destination-out";
  rest.drawImage(part.canvas, 0, 0);
  disc(part, ...joint);
  part.globalCompositeOperation = "source-in";
  part.drawImage(picture, 0, 0);
  return part.canvas;
}

/** Legs on which someone stands, under a chest that was turned upright. */
function straightened(legs: readonly Chain[], chest: Way): Chain[] {
  const longest = (one: 0 | 1) =>
    Math.max(...legs.map((leg) => long(way(leg[one], leg[one + 1]!))));
  const [thigh, shin] = [longest(0), longest(1)];
  return legs.map(([hip], side): Chain => {
    const root = go(chest, hip),
      out = side ? 1 : -1;
    const knee = plus(root, [0.12 * out, 1], thigh);
    return [root, knee, plus(knee, [0.03 * out, 1], shin)];
  });
}

/** Whoever sits, slides or jumps on a photo, on both feet; nothing if they stand already. */
export function standUp(
  picture: Canvas,
  joints: Joints,
): { picture: Canvas; joints: Joints } | undefined {
  const { face, size, neck, waist, arms, legs, unit } = joints;
  const reach = Math.max(...legs.map(([hip, , ankle]) => long(way(hip, ankle))));
  if (legs.every(([hip, , ankle]) => way(hip, ankle)[1] > 0.6 * reach)) return undefined;
  const { legs: covers } = limbsOf(picture, joints, false);
  const trunk = way(neck, waist);
  const chest = turn(waist, waist, Math.atan2(trunk[0], trunk[1]));
  const stood = straightened(legs, chest);
  const hands = arms.map(([, , wrist]) => go(chest, wrist)[1] - unit);
  const top = Math.min(go(chest, face)[1] - 3.4 * size, ...hands),
    foot = Math.max(...stood.map(([, , ankle]) => ankle[1])) + 1.9 * unit;
  const left = waist[0] - 5.5 * unit;
  const canvas = createCanvas(Math.round(11 * unit), Math.round(foot - top));
  const pen = canvas.getContext("2d");
  const body = copyOf(picture);
  const lay = (to: Way, cover: Canvas, joint: Dot) => {
    const [a, b, x, c, d, y] = to;
    pen.setTransform(a, c, b, d, x - left, y - top);
    pen.drawImage(takeOff(body, picture, cover, [...joint, 0.45 * unit]), 0, 0);
  };
  legs.forEach(([hip, knee, ankle], side) => {
    const [root, bend, end] = stood[side]!;
    const [thigh, shin] = covers[side]!;
    lay(stretch(knee, ankle, bend, end), shin, knee);
    lay(stretch(hip, knee, root, bend), thigh, hip);
  });
  const [a, b, x, c, d, y] = chest;
  pen.setTransform(a, c, b, d, x - left, y - top);
  pen.drawImage(body, 0, 0);
  const place = (dot: Dot): Dot => plus(dot, [-left, -top]);
  const turned = (dot: Dot) => place(go(chest, dot));
  return {
    picture: canvas,
    joints: {
      ...joints,
      face: turned(face),
      neck: turned(neck),
      waist: turned(waist),
      arms: arms.map(([one, two, three]) => [turned(one), turned(two), turned(three)]),
      legs: stood.map(([one, two, three]) => [place(one), place(two), place(three)]),
    },
  };
}
