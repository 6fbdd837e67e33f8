import type { Canvas } from "@napi-rs/canvas";
import { type Body, between, distance, findBody, type Joint } from "../photos/joints";
import { canvasOf, sharesOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { findAllFaces } from "../photos/sight";
import { LARGEST } from "../photos/sitter";
import { someoneOn } from "../photos/someone";
import { Impossible } from "../refusal";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { oldTopOf } from "../retouching/clothes";
import { chest, hip } from "./hanging";
import type { Outfit } from "./outfit";
import { isCovered, type Piece } from "./piece";
import { sleeveLength } from "./sleeves";
import { type Spot, sleevesOn, spotsOn } from "./spots";
import { type Covers, coversOn, fingersOf, hidden, seenFrom } from "./undressing";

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

/** Whoever is on a photo; refuses one on which nobody can wear this, and tells all that speaks against it. */
export function demandWearer(original: Picture, chosen?: Outfit): Wearer {
  // Their own trousers or skirt would be seen beside and above the new ones.
  if (chosen && (!chosen.top || (chosen.bottom && chosen.bottom !== chosen.top)))
    throw new Impossible("真人照片只能换上衣和连衣裙；裤子和半身裙请选择数字模特来展示");
  const photo = copyOf(original, LARGEST);
  const face = findAllFaces(photo)[0],
    body = face && findBody(photo, face),
    cover = body && someoneOn(photo, face);
  if (!cover) throw refusalOf(["没有找到清晰的正面人物"]);
  // Joints beyond the photo are only guessed, and nothing is to be told by them.
  if (!showsTrunk(body, photo)) throw refusalOf(["没有拍全上半身"]);
  const faults = faultsOf(body, cover);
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
  const found = oldTopOf(photo, { cover: sharesOf(cover, photo), face, body });
  if (!found)
    throw refusalOf([...faults, "上衣看不清，可能被头发或手臂挡住了，或者和背景颜色太近"]);
  const old = topOf(found, { photo, body, seen, spots });
  const wearer = { photo, cover, body, seen, spots, isHead, old };
  const all = [...faults, ...(chosen?.top ? clothesFaults(wearer, chosen.top) : [])];
  if (all.length > 0) throw refusalOf(all);
  return wearer;
}

type Fault = readonly [isSeen: boolean, name: string];

const namesOf = (faults: readonly Fault[]) =>
  faults.flatMap(([isSeen, name]) => (isSeen ? [name] : []));

const refusalOf = (faults: readonly string[]) =>
  new Impossible(
    `这张模特照片不能换装：${faults.join("；")}。请换一张单人照片：正面站直，双手垂在身旁，头发不遮衣服，` +
      "穿一件短上衣，袖子不比新衣服的长，至少拍到大腿；也可以选择数字模特来展示",
  );

type Known = Pick<Wearer, "photo" | "body" | "seen" | "spots">;

/** A collar has other light than what hangs below it: beside the neck all that may be cloth belongs to a top. */
function withCollar(found: Float32Array, { photo, seen, spots }: Known): Float32Array {
  const collar = seen.clothes.map((share, dot) => {
    const { aside, down } = spots[dot]!;
    const isBeside = Math.abs(aside) > 7 && Math.abs(aside) < 14 && down < 8;
    return isBeside ? smooth(0.1, 0.3, share) : 0;
  });
  const high = sharesOf(canvasOf(collar, seen), photo);
  return found.map((share, dot) => Math.max(share, high[dot]!));
}

function topOf(found: Float32Array, known: Known): OldTop {
  const { photo, body, seen, spots } = known;
  const top = withCollar(found, known);
  const likely = Uint8Array.from(top, (share) => (share > 0.4 ? 255 : 0));
  // Small holes are its folds.
  const whole = largeParts(likely, photo.width, 0.01, 0.01);
  const cover = top.map((share, dot) => (whole[dot] ? Math.max(share, 0.6) : Math.min(share, 0.4)));
  const dots = sharesOf(canvasOf(cover, photo), blank(seen.width, seen.height).canvas);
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
function clothesFaults({ body, old, seen, spots }: Wearer, top: Piece): string[] {
  const { kind, long } = top;
  const own = sleeveLength(top);
  const spotOf = spotsOn(body);
  const hands = fingersOf(body).map(spotOf);
  const isAcross = hands.some(
    ({ aside, down }) => Math.abs(aside) < old.shoulders && down < hip - 5,
  );
  const sleeves = Math.max(own, ...old.sleeves);
  const below = spots.filter(
    ({ arm, aside, down }, dot) =>
      !arm &&
      Math.abs(aside) < 12 &&
      down > long + 3 &&
      down < long + 9 &&
      seen.clothes[dot]! > 0.5,
  );
  const isDress = kind === "dress";
  const breast = spots.flatMap(({ arm, aside, down }, dot) =>
    !arm && Math.abs(aside) < 20 && down > 10 && down < 45 ? [seen.hair[dot]!] : [],
  );
  const locks = breast.filter((share) => share > 0.5);
  return namesOf([
    [locks.length > 0.04 * breast.length, "头发遮住了衣服，或者和衣服颜色太近"],
    [sleeves > own + (own > 0 ? 0.3 : 0.08), "袖子比新衣服的长，换上后会露出来"],
    [isDress && below.length > 50, "下身穿的比新裙子长，换上后会露出来"],
    [!isDress && !old.isCut && old.hem > 70, "上衣太长，或者和下身颜色太近，不能只换上衣"],
    [isAcross, "手放在身前，会挡住新衣服"],
  ]);
}

/** A mask that goes a little farther. */
function thickened(mask: Canvas, by: number): Canvas {
  const pen = blank(mask.width, mask.height);
  pen.filter = `blur(${by}px)`;
  for (const _ of range(5)) pen.drawImage(mask, 0, 0);
  return pen.canvas;
}

function showsTrunk({ waist, shoulders, elbows }: Body, { width, height }: Canvas): boolean {
  const isInside = ([x, y]: Joint) => x > -0.04 * width && x < 1.04 * width && y < 1.04 * height;
  return waist[1] <= 1.2 * height && shoulders.every(isInside) && elbows.some(isInside);
}

/** What of a pose would spoil the picture. */
function faultsOf(body: Body, cover: Canvas): string[] {
  const { width, height } = cover;
  const { shoulders, elbows, wrists, ears, nose, metre, neck, waist, front } = body;
  const hands = wrists.filter(([, , seen]) => seen > hidden);
  const trunk = waist[1] - neck[1];
  const profile = Math.abs((nose[0] - ears[0][0]) / (ears[1][0] - ears[0][0] || 1) - 0.5);
  const belly = between(neck, waist, 0.8);
  /** Beside others a joint may be found on somebody else. */
  const near = thickened(cover, 0.03 * metre);
  const isOwn = ([x, y]: Joint) => x < 0 || x >= width || y >= height || isCovered(near, x, y);
  return namesOf([
    [front < 0.5 || profile > 0.75, "没有正对镜头"],
    [Math.abs(waist[0] - neck[0]) > 0.35 * trunk, "身体倾斜得太多"],
    [hands.some((hand) => distance(hand, nose) < 0.24 * metre), "手举到了脸旁"],
    [belly[1] < height && !isCovered(cover, ...belly), "腰部被前面的东西挡住了"],
    [!elbows.every(([, , seen]) => seen > hidden), "手臂没有全部露出来"],
    [![...shoulders, ...elbows].every(isOwn), "和旁边的人重叠了"],
  ]);
}
