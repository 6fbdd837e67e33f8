import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { limbsOf } from "./limbs";
import { type Chain, go, type Joints, long, plus, stretch, turn, type Way, way } from "./rig";

/** Whoever sits, slides or jumps on a photo, on both feet; nothing if they stand already. */
export function standUp(
  picture: Canvas,
  joints: Joints,
): { picture: Canvas; joints: Joints } | undefined {
  const { face, size, neck, waist, arms, legs, unit } = joints;
  const reach = Math.max(...legs.map(([hip, , ankle]) => long(way(hip, ankle))));
  if (legs.every(([hip, , ankle]) => way(hip, ankle)[1] > 0.8 * reach)) return undefined;
  const trunk = way(neck, waist);
  const chest = turn(waist, waist, Math.atan2(trunk[0], trunk[1]));
  const longest = (one: 0 | 1) =>
    Math.max(...legs.map((leg) => long(way(leg[one], leg[one + 1]!))));
  const [thigh, shin] = [longest(0), longest(1)];
  const stood = legs.map(([hip], side): Chain => {
    const root = go(chest, hip),
      out = side ? 1 : -1;
    const knee = plus(root, [0.12 * out, 1], thigh);
    return [root, knee, plus(knee, [0.03 * out, 1], shin)];
  });
  const hands = arms.map(([, , wrist]) => go(chest, wrist)[1] - unit);
  const top = Math.min(go(chest, face)[1] - 3.4 * size, ...hands),
    foot = Math.max(...stood.map(([, , ankle]) => ankle[1])) + 1.15 * unit;
  const left = waist[0] - 5.5 * unit;
  const canvas = createCanvas(Math.round(11 * unit), Math.round(foot - top));
  const pen = canvas.getContext("2d");
  const cover = limbsOf(picture, joints);
  const lay = ([a, b, x, c, d, y]: Way, joint: Dot, ...bones: number[]) => {
    const part = cover(bones, joint);
    const cut = part.getContext("2d");
    cut.globalCompositeOperation = "source-in";
    cut.drawImage(picture, 0, 0);
    pen.setTransform(a, c, b, d, x - left, y - top);
    pen.drawImage(part, 0, 0);
  };
  legs.forEach(([hip, knee, ankle], side) => {
    const [root, bend, end] = stood[side]!;
    const first = 6 + 3 * side;
    lay(stretch(knee, ankle, bend, end), knee, first + 1, first + 2);
    lay(stretch(hip, knee, root, bend), hip, first);
  });
  lay(chest, neck, 0, 1, 2, 3, 4, 5);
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
