import { type Canvas, createCanvas, type Image } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { type Body, between, distance, type Joint } from "../photos/joints";
import { alphaOf, maskOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { largeParts } from "../photos/parts";
import { smooth } from "../renderer/curves";
import { copyOf, type Dot } from "../renderer/paint";
import { coverWith, thickened, within } from "./covering";
import { levelOn, waist } from "./hanging";
import { downTo } from "./hem";
import { layers, type Outfit } from "./outfit";
import { withoutGlow } from "./skin";
import { sleeveLength } from "./sleeves";
import { hidden, type Stance, stanceOf } from "./stance";
import { type Covers, coversOn } from "./undressing";
import { demandWearer, type Wearer } from "./wearer";

/** Someone on a photo in other clothes. */
export function dressPhoto(original: Image, chosen: Outfit): Canvas {
  const wearer = demandWearer(original, chosen);
  const { photo, cover, body, face } = wearer;
  const stance = stanceOf(cover, body);
  const seen = coversOn(photo, cover, body, face);
  const { top, bottom } = chosen;
  const worn = top && !bottom ? { top: downTo(seen.hem, top, stance) } : chosen;
  const { isTaken, isBefore, isArm } = placesOn(wearer, seen, worn, stance);
  const old = thickened(maskBy(seen, photo, isTaken, 0.012 * body.metre), 0.012 * body.metre);
  const clothes = coverWith(layers(worn), wearer, seen, stance, old);
  const picture = fill(copyOf(photo), old, (size) => {
    // Behind someone there isn't someone else, nor the colour that they lend to what is beside them.
    const own = copyOf(thickened(cover, 0.015 * body.metre), size);
    const covered = alphaOf(own.getContext("2d"));
    return (_x, _y, fromX, fromY) => (covered[fromY * own.width + fromX]! > 60 ? 1e7 : 0);
  });
  if (!top) {
    // What is worn on the legs begins right below the top that stays, or where the old clothes did.
    const higher = clothes.getContext("2d");
    higher.globalCompositeOperation = "destination-over";
    for (const part of [1, 2, 3]) higher.drawImage(copyOf(clothes), 0, -0.01 * part * body.metre);
    clearAbove(clothes, seen.hemAt);
  }
  const pen = picture.getContext("2d");
  pen.drawImage(clothes, 0, 0);
  const own = top ? withoutGlow(photo, maskBy(seen, photo, isArm), seen.skin, seen.cloth) : photo;
  pen.drawImage(within(own, maskBy(seen, photo, isBefore)), 0, 0);
  return picture;
}

function clearAbove(clothes: Canvas, hemAt: Covers["hemAt"]) {
  const pen = clothes.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.beginPath();
  pen.moveTo(0, 0);
  for (let x = 0; x <= clothes.width; x += 4) pen.lineTo(x, hemAt(x));
  pen.lineTo(clothes.width, 0);
  pen.fill();
  pen.globalCompositeOperation = "source-over";
}

type Place = Dot | Joint;
type Share = (dot: number, x: number, y: number) => number;

/** What of the old clothes goes, and what of the photo lies before the new ones. */
function placesOn(
  { body, face }: Wearer,
  { someone, clothes, hair, hemAt, bareArms }: Covers,
  { top, bottom }: Outfit,
  { camera, form }: Stance,
): Record<"isTaken" | "isBefore" | "isArm", Share> {
  const { ankles, metre } = body;
  const newHem = camera.y + camera.zoom * levelOn(form)(top?.long ?? 0);
  const feet = Math.min(ankles[0][1], ankles[1][1]) + 0.02 * metre;
  /** From where on an arm is bare: below its sleeve, be it new or the old one. */
  const bareFrom = (x: number) =>
    top ? sleeveLength(top) : bareArms[x < body.neck[0] ? 0 : 1] ? 0.12 : 1;
  const legsEnd = camera.y + camera.zoom * levelOn(form)(bottom ? waist + bottom.long : 0);
  const { onArm, isBeside } = armsOn(body);
  const isChanged = (x: number, y: number) => {
    if (y > feet || isBeside(x, y)) return false;
    if (top && bottom) return true;
    const down = onArm(x, y);
    // Beside a hand there may be trousers, which its skin is told from.
    const isArm = down !== undefined && (top !== undefined || down < Math.min(0.95, bareFrom(x)));
    return top ? y < newHem || isArm : y > hemAt(x) && !isArm;
  };
  return {
    isArm: (_, x, y) => (onArm(x, y) === undefined ? 0 : 1),
    isTaken(dot, x, y) {
      if (!isChanged(x, y)) return 0;
      // New sleeves cover all of an arm, and trousers all of a leg.
      const arm = onArm(x, y);
      const isCovered = arm === undefined ? y > hemAt(x) && y < legsEnd : arm < bareFrom(x);
      return isCovered ? someone[dot]! : smooth(0.25, 0.55, clothes[dot]!);
    },
    isBefore(dot, x, y) {
      const collar = body.neck[1] - 0.06 * metre;
      const head =
        (1 - smooth(1.56, 1.68, partOn(face.eyes, face.mouth, [x, y]))) *
        (1 - smooth(collar - 0.015 * metre, collar + 0.015 * metre, y));
      const isKept = !isChanged(x, y) && (!top || y > feet || isBeside(x, y));
      const down = onArm(x, y) ?? 0;
      const isBare = down > Math.min(0.98, bareFrom(x) || 0.12);
      // In the shade a bare forearm may have the colour of the old clothes.
      const isForearm = down > 0.55 && down < 1 && bareArms[x < body.neck[0] ? 0 : 1];
      const own = isKept ? smooth(0.3, 0.6, clothes[dot]!) : 0;
      const least = isForearm ? 0.5 : 0.1;
      const shown = isBare ? smooth(0.4, 0.8, someone[dot]!) : 0;
      const skin = shown * (1 - smooth(least, least + 0.4, clothes[dot]!));
      const bareHead = head * (1 - smooth(0.4, 0.7, clothes[dot]!));
      return Math.max(bareHead, own, skin, smooth(0.3, 0.75, hair[dot]!));
    },
  };
}

/** Tells how far down an arm a place lies, 0 at the shoulder and 1 at the wrist, and what is beside a hidden one. */
function armsOn({ shoulders, elbows, wrists, neck, waist, metre }: Body) {
  const lean = (waist[0] - neck[0]) / (waist[1] - neck[1]);
  const wide = Math.abs(shoulders[0][0] - shoulders[1][0]) / 2;
  /** 1 at a shoulder, and −1 at the other. */
  const asideOf = (x: number, y: number) => (x - neck[0] - lean * (y - neck[1])) / wide;
  const arms = ([0, 1] as const).map((side) => {
    const [shoulder, elbow, wrist] = [shoulders[side], elbows[side], wrists[side]];
    const joints = [shoulder, elbow, wrist, between(elbow, wrist, 1.7)] as const;
    const isAcross = Math.abs(asideOf(wrist[0], wrist[1])) < 0.8 && wrist[1] < waist[1];
    return { joints, isAcross, isSeen: elbow[2] > hidden, sign: Math.sign(shoulder[0] - neck[0]) };
  });
  return {
    onArm(x: number, y: number) {
      for (const { joints, isSeen, isAcross } of arms)
        for (const [index, from] of joints.slice(0, 3).entries()) {
          const to = joints[index + 1]!;
          const part = partOn(from, to, [x, y]);
          const isNear = distance([x, y], between(from, to, part)) < 0.075 * metre;
          // Before the trunk there are only hands, and arms that are held there.
          const isFree = index === 2 || (isAcross && index === 1) || Math.abs(asideOf(x, y)) > 0.92;
          if (isSeen && part >= 0 && part < 1 && isNear && isFree) return (index + part) / 2;
        }
      return undefined;
    },
    isBeside: (x: number, y: number) =>
      arms.some(
        ({ isSeen, sign }) =>
          !isSeen && sign * asideOf(x, y) > 1 + (0.075 * metre) / wide && y < waist[1],
      ),
  };
}

/** How far along a line a place lies, 0 at its start and 1 at its end. */
const partOn = ([x, y]: Place, to: Place, [atX, atY]: Dot) =>
  ((atX - x) * (to[0] - x) + (atY - y) * (to[1] - y)) / distance([x, y], to) ** 2;

/** A mask as large as the photo, from what is known of the dots of a small copy. */
function maskBy({ width, height }: Covers, photo: Canvas, share: Share, calm = 0): Canvas {
  const size = photo.width / width;
  const cover = Float32Array.from({ length: width * height }, (_, dot) =>
    share(dot, (dot % width) * size, Math.floor(dot / width) * size),
  );
  const even = calm > 0 ? evened(cover, width, Math.ceil(calm / size)) : cover;
  const mask = maskOf(
    even.map((value) => 255 * value),
    width,
  );
  const canvas = createCanvas(photo.width, photo.height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  // Its steps would be seen.
  pen.filter = `blur(${0.6 * size}px)`;
  pen.drawImage(mask, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** Without what lies apart, and with an edge that is a smooth curve. */
function evened(cover: Float32Array, width: number, reach: number): Float32Array {
  const mean = (values: Float32Array) => meansOf(values, width, values.length / width, reach);
  const even = mean(mean(cover)).map((value) => smooth(0.3, 0.7, value));
  const whole = largeParts(
    Uint8Array.from(even, (value) => (value > 0 ? 255 : 0)),
    width,
    0.06,
    0,
  );
  return even.map((value, dot) => (whole[dot] ? value : 0));
}
