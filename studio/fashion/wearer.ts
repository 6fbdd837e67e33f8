import type { Canvas, Image } from "@napi-rs/canvas";
import { type Body, between, distance, findBody, type Joint } from "../photos/joints";
import { maskOf, sharesOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { findAllFaces } from "../photos/sight";
import { LARGEST } from "../photos/sitter";
import { someoneOn } from "../photos/someone";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { blank, copyOf, type Dot } from "../renderer/paint";
import { garmentOf } from "../retouching/clothes";
import { ankle, chest, hip, waist } from "./hanging";
import type { Outfit } from "./outfit";
import { isCovered } from "./piece";
import { sleeveLength } from "./sleeves";
import { type Spot, sleevesOn, spotsOn } from "./spots";
import { type Covers, coversOn, hidden, seenFrom } from "./undressing";

/** Someone on a photo who can be dressed. */
export interface Wearer {
  photo: Canvas;
  /** Covers them, and nobody beside them. */
  cover: Canvas;
  body: Body;
  seen: Covers;
  /** Where the dots of the small copy lie on them, of which `seen` tells. */
  spots: readonly Spot[];
  isHead(dot: number): boolean;
  old: OldTop;
}

/** What someone wears above the waist, measured in centimetres from the neck. */
interface OldTop {
  /** How much it covers of each dot of the photo, and of the small copy. */
  cover: Float32Array;
  dots: Float32Array;
  neck: number;
  hem: number;
  /** The photo ends before it does. */
  isCut: boolean;
  /** Half the width of the shoulders. */
  shoulders: number;
  /** How far they go down both arms, 1 to the wrist. */
  sleeves: readonly number[];
}

/** Whoever is on a photo; refuses one on which nobody can wear this. */
export function demandWearer(original: Image, worn: Outfit): Wearer {
  const photo = copyOf(original, LARGEST);
  const face = findAllFaces(photo)[0],
    body = face && findBody(photo, face),
    cover = body && someoneOn(photo, face);
  if (!cover) throw new Impossible("模特照片中没有找到清晰的正面人物，请换一张能看清上半身的照片");
  demandNone(faultsOf(body, cover, worn));
  const seen = coversOn(photo, cover, body, face);
  const size = seen.width / photo.width;
  const placeOf = (dot: number): Dot => [
    ((dot % seen.width) + 0.5) / size,
    (Math.floor(dot / seen.width) + 0.5) / size,
  ];
  const isHead = (dot: number) => {
    const [across, below] = seenFrom(face, placeOf(dot));
    return below < 1.7 && across < 1.6;
  };
  const spotOf = spotsOn(body);
  const spots = range(seen.clothes.length).map((dot) => spotOf(placeOf(dot)));
  const top = garmentOf(photo, { cover: sharesOf(cover, photo), face, body }, "top");
  if (!top) throw new Impossible("没有看清模特穿的上衣，请换一张上衣颜色分明、没有遮挡的单人照片");
  const old = topOf(top, { photo, body, seen, spots });
  const wearer = { photo, cover, body, seen, spots, isHead, old };
  demandNone(clothesFaults(wearer, worn));
  return wearer;
}

type Fault = readonly [isSeen: boolean, help: string];

function demandNone(faults: readonly Fault[]) {
  const fault = faults.find(([isSeen]) => isSeen);
  if (fault) throw new Impossible(fault[1]);
}

function topOf(
  found: Float32Array,
  { photo, body, seen, spots }: Pick<Wearer, "photo" | "body" | "seen" | "spots">,
): OldTop {
  // Small holes are its folds.
  const whole = largeParts(
    Uint8Array.from(found, (share) => (share > 0.4 ? 255 : 0)),
    photo.width,
    0.01,
    0.01,
  );
  const cover = found.map((share, dot) =>
    whole[dot] ? Math.max(share, 0.6) : Math.min(share, 0.4),
  );
  const pen = blank(seen.width, seen.height);
  const mask = maskOf(
    cover.map((share) => 255 * share),
    photo.width,
  );
  const dots = sharesOf(mask, pen.canvas);
  /** The heights at which it is seen that near to the middle, the highest first. */
  const heights = (near: number) =>
    spots
      .flatMap(({ arm, aside, down }, dot) =>
        !arm && Math.abs(aside) < near && dots[dot]! > 0.5 ? [down] : [],
      )
      .sort((one, other) => one - other);
  const [middle, all] = [heights(1.5), heights(12)];
  const hem = all[Math.floor(all.length * 0.985)] ?? hip;
  const foot = spotsOn(body)([body.waist[0], photo.height]).down;
  return {
    cover,
    dots,
    neck: middle[Math.floor(middle.length * 0.02)] ?? chest,
    hem,
    isCut: hem > foot - 4,
    shoulders: (50 * distance(...body.shoulders)) / body.metre + 2,
    sleeves: sleevesOn(seen, spots),
  };
}

/** Old clothes must not be seen beside the new ones: what is behind them would have to be invented. */
function clothesFaults({ body, seen, spots, old }: Wearer, { top, bottom }: Outfit): Fault[] {
  const own = top?.sleeves ? Math.max(0.3, sleeveLength(top)) : 0;
  const end = bottom && (bottom.kind === "dress" ? 0 : waist) + bottom.long;
  /** How much of someone is clothes in the rows right below new ones; shoes are none. */
  const below = spots.flatMap(({ arm, down }, dot) =>
    end &&
    !arm &&
    down > end + 3 &&
    down < Math.min(end + 14, ankle - 8) &&
    seen.someone[dot]! > 0.6
      ? [seen.clothes[dot]!]
      : [],
  );
  const spotOf = spotsOn(body);
  const hands = body.wrists.filter((wrist) => wrist[2] > hidden).map(([x, y]) => spotOf([x, y]));
  const isAcross = hands.some(({ aside, down }) => Math.abs(aside) < 13 && down < hip - 5);
  const isSleeved = old.sleeves.some((sleeve) => sleeve > 0.5);
  return [
    [
      top !== undefined && old.sleeves.some((sleeve) => sleeve > own + 0.22),
      "照片里的袖子比新衣服的长，换上后手臂会露出旧袖子，请换一张穿短袖或无袖的照片",
    ],
    [
      top?.kind === "top" && !old.isCut && old.hem > 70,
      "照片里穿的是连衣裙或长外套，换不了上衣，请换一张穿短上衣的照片",
    ],
    [
      top !== undefined && isAcross && (isSleeved || old.hem < waist - 6),
      "手臂挡在身前，请换一张双手自然垂下的正面照片",
    ],
    [
      below.filter((share) => share > 0.5).length > 0.4 * below.length,
      "照片里的裤子或裙子比新的长，换上后会露出来，请换一张穿得更短的照片",
    ],
  ];
}

/** A mask that goes a little farther. */
function thickened(mask: Canvas, by: number): Canvas {
  const pen = blank(mask.width, mask.height);
  pen.filter = `blur(${by}px)`;
  for (const _ of range(5)) pen.drawImage(mask, 0, 0);
  return pen.canvas;
}

/** What of a pose would spoil the picture, and how the user can help it; the first that is seen counts. */
function faultsOf(body: Body, cover: Canvas, { top }: Outfit): Fault[] {
  const { width, height } = cover;
  const { shoulders, elbows, wrists, ears, nose, metre, neck, waist, front } = body;
  const isInside = ([x, y]: Joint) => x > -0.04 * width && x < 1.04 * width && y < 1.04 * height;
  const hands = wrists.filter(([, , seen]) => seen > hidden);
  const trunk = waist[1] - neck[1];
  const profile = Math.abs((nose[0] - ears[0][0]) / (ears[1][0] - ears[0][0] || 1) - 0.5);
  const belly = between(neck, waist, 0.8);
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
      belly[1] < height && !isCovered(cover, ...belly),
      "模特的身体被前面的东西挡住了，请换一张能看清腰部的照片",
    ],
    [
      top !== undefined && !elbows.every(([, , seen]) => seen > hidden),
      "模特的手臂被挡住了，请换一张双臂都能看清的单人照片",
    ],
    [![...shoulders, ...elbows].every(isOwn), "模特和旁边的人重叠了，请换一张单人照片"],
  ];
}
