import type { Canvas, Image } from "@napi-rs/canvas";
import { type Body, between, distance, findBody, type Joint } from "../photos/joints";
import { type Face, findAllFaces } from "../photos/sight";
import { LARGEST } from "../photos/sitter";
import { someoneOn } from "../photos/someone";
import { Impossible } from "../refusal";
import { copyOf, type Dot } from "../renderer/paint";
import { thickened } from "./covering";
import { ankle, hip, waist } from "./hanging";
import type { Outfit } from "./outfit";
import { isCovered, type Piece } from "./piece";
import { hidden } from "./stance";
import { coversOn } from "./undressing";

/** Someone on a photo who can be dressed. */
export interface Wearer {
  photo: Canvas;
  /** Covers them, and nobody beside them. */
  cover: Canvas;
  body: Body;
  face: Face;
}

/** Whoever is on a photo; refuses one on which nobody can wear this. */
export function demandWearer(original: Image, worn: Outfit): Wearer {
  const photo = copyOf(original, LARGEST);
  const face = findAllFaces(photo)[0],
    body = face && findBody(photo, face),
    cover = body && someoneOn(photo, face);
  if (!cover) throw new Impossible("模特照片中没有找到清晰的正面人物，请换一张能看清上半身的照片");
  const fault = faultsOf(body, cover, worn).find(([isSeen]) => isSeen);
  if (fault) throw new Impossible(fault[1]);
  const wearer = { photo, cover, body, face };
  if (worn.bottom && wearsLonger(wearer, worn.bottom))
    throw new Impossible("照片里的裤子或裙子比新的长，换上后会露出来，请换一张穿得更短的照片");
  return wearer;
}

/** So many centimetres below the end of the new clothes old ones would be seen. */
const beyond = [6, 9, 12];

/** Whether the old clothes go on below what is put on the legs: nobody knows the legs in them. */
function wearsLonger({ photo, cover, body, face }: Wearer, { long }: Piece): boolean {
  const { width, clothes } = coversOn(photo, cover, body, face);
  const size = width / photo.width;
  const places = ([0, 1] as const).flatMap((side) =>
    beyond.map((more) => {
      const [joint, knee, foot] = [body.hips[side], body.knees[side], body.ankles[side]];
      const down = (2 * (waist + long + more - hip)) / (ankle - hip);
      return down < 1 ? between(joint, knee, down) : between(knee, foot, Math.min(0.9, down - 1));
    }),
  );
  const isWorn = ([x, y]: Dot) =>
    clothes[Math.round(y * size) * width + Math.round(x * size)]! > 0.5;
  return places.filter(isWorn).length > places.length / 2;
}

/** What would spoil the picture, and how the user can help it; the first that is seen counts. */
function faultsOf(body: Body, cover: Canvas, { top }: Outfit) {
  const { width, height } = cover;
  const { shoulders, elbows, wrists, ears, nose, metre, neck, waist, front } = body;
  const isInside = ([x, y]: Joint) => x > -0.04 * width && x < 1.04 * width && y < 1.04 * height;
  const hands = wrists.filter(([, , seen]) => seen > hidden);
  const trunk = waist[1] - neck[1];
  const profile = Math.abs((nose[0] - ears[0][0]) / (ears[1][0] - ears[0][0] || 1) - 0.5);
  const belly = between(neck, waist, 0.8);
  const isBefore = ([x, y]: Joint) =>
    y < waist[1] &&
    Math.abs(x - between(neck, waist, (y - neck[1]) / trunk)[0]) < 0.4 * distance(...shoulders);
  /** Beside others a joint may be found on somebody else. */
  const near = thickened(cover, 0.03 * metre);
  const isOwn = ([x, y]: Joint) => x < 0 || x >= width || y >= height || isCovered(near, x, y);
  return [
    [
      waist[1] > 1.2 * height || !shoulders.every(isInside) || !elbows.some(isInside),
      "照片里看不全上半身，请换一张至少拍到腰部的模特照片",
    ],
    [!top && waist[1] > 0.75 * height, "照片里看不到下半身，请换一张拍到腿部的模特照片"],
    [front < 0.5 || profile > 0.75, "模特没有正对镜头，请换一张正面的模特照片"],
    [
      Math.abs(waist[0] - neck[0]) > 0.35 * trunk,
      "模特的身体倾斜得太多，请换一张站直或坐直的正面照片",
    ],
    [
      hands.some((hand) => distance(hand, nose) < 0.24 * metre),
      "手挡住了脸，请换一张双手自然垂下的正面照片",
    ],
    [
      top !== undefined && hands.some(isBefore),
      "手臂挡在身前，会被新衣服盖住一截，请换一张双手自然垂下的正面照片",
    ],
    [
      belly[1] < height && !isCovered(cover, ...belly),
      "模特的身体被前面的东西挡住了，请换一张能看清腰部的照片",
    ],
    [
      top !== undefined && !elbows.every(([, , seen]) => seen > hidden),
      "模特的手臂被挡住了，请换一张双臂都能看清的单人照片",
    ],
    [![...shoulders, ...elbows].every(isOwn), "模特和旁边的人重叠了，请换一张单人照片"],
  ] as const;
}
