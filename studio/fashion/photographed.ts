import type { Canvas, Image } from "@napi-rs/canvas";
import { extended, maskOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { css } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { blank, copyOf, oval } from "../renderer/paint";
import type { Texture } from "../renderer/sculpt";
import { areaOf, enlarged } from "./area";
import { onSleeve, onTrunk } from "./fit";
import { withoutGlow } from "./glow";
import { chest } from "./hanging";
import { layers, type Outfit } from "./outfit";
import type { Piece } from "./piece";
import { spreadOut } from "./print";
import { longSleevesOf } from "./sleeves";
import { spotsOn } from "./spots";
import type { Covers } from "./undressing";
import { demandWearer, type Wearer } from "./wearer";

/** Someone on a photo in other clothes. */
export function dressPhoto(original: Image, chosen: Outfit): Canvas {
  const wearer = demandWearer(original, chosen);
  const { photo, seen } = wearer;
  const picture = chosen.top
    ? withoutGlow(photo, armsOn(wearer), seen.skin, seen.cloth)
    : copyOf(photo);
  for (const piece of layers(chosen)) putOn(picture, piece, wearer);
  return picture;
}

/** Covers arms down to the hands, and the neck, which old collars stand around. */
function armsOn({ cover, body: { neck, shoulders, elbows, wrists, metre } }: Wearer): Canvas {
  const pen = blank(cover.width, cover.height);
  oval(pen, neck[0], neck[1] - 0.02 * metre, 0.14 * metre, 0.1 * metre);
  pen.lineWidth = 0.13 * metre;
  pen.lineJoin = "round";
  for (const side of [0, 1] as const) {
    pen.beginPath();
    for (const [x, y] of [shoulders[side], elbows[side], wrists[side]]) pen.lineTo(x, y);
    pen.stroke();
  }
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(cover, 0, 0);
  return pen.canvas;
}

/** Lays the cloth of a garment over someone, with the folds and in the light of what they wore. */
function putOn(picture: Canvas, piece: Piece, wearer: Wearer) {
  const { photo, body, seen, old } = wearer;
  const { width, height } = photo;
  const { cover, sides, neck, end, isSleeve } = areaOf(piece, wearer);
  const isUpper = piece.kind === "top" || piece.kind === "dress";
  const spotOf = spotsOn(body);
  const folds = enlarged(
    foldsOn(photo, seen).map((light) => light / 2),
    seen.width,
    photo,
  );
  const unit = 0.01 * body.metre;
  const skin = dataOf(skinBeyond(photo, seen, unit)),
    ground = dataOf(groundBeyond(photo, wearer.cover, unit));
  const rim = isUpper ? rimOf(wearer, unit) : old.cover;
  const cloth = spreadOut(piece);
  const onArm = longSleevesOf(piece) ?? ((place) => onSleeve(piece, place));
  const { origin, scale } = piece;
  const light = 2 * Math.min(1, 0.4 + 0.6 * seen.light);
  const image = picture.getContext("2d").getImageData(0, 0, width, height);
  for (const [dot, share] of cover.entries()) {
    // What is worn below the waist leaves a top alone.
    if (share < 0.01 && (!isUpper || rim[dot]! < 0.01)) continue;
    const spot = spotOf([dot % width, Math.floor(dot / width)]);
    const sleeve = isSleeve(spot) ? spot.arm : undefined;
    const half = sides(spot.down)[spot.aside < 0 ? 0 : 1];
    const [x, y] = sleeve ? onArm(sleeve) : onTrunk(piece, spot, half, end, neck);
    const tone = toneAt(cloth, origin[0] + x * scale, origin[1] + y * scale);
    const round = Math.min(1, Math.abs(sleeve ? sleeve.out / 7 : spot.aside / half));
    const shade = light * folds[dot]! * (1 - 0.3 * round ** 3);
    const own = share * (tone[3]! / 255);
    // Below an old collar there is a neck; beside an old sleeve there is what is behind it, as far as that is known.
    const isNeck = Math.abs(spot.aside) < 11 && spot.down < chest;
    const known = isNeck ? 0 : ground[4 * dot + 3]! / 255;
    const gone = old.cover[dot]! + (rim[dot]! - old.cover[dot]!) * known;
    for (const at of [0, 1, 2]) {
      const seenThere = image.data[4 * dot + at]!;
      const beyond = skin[4 * dot + at]! + (ground[4 * dot + at]! - skin[4 * dot + at]!) * known;
      const below = seenThere + (beyond - seenThere) * gone;
      image.data[4 * dot + at] = below + (Math.min(255, tone[at]! * shade) - below) * own;
    }
  }
  picture.getContext("2d").putImageData(image, 0, 0);
}

const dataOf = (canvas: Canvas) =>
  canvas.getContext("2d").getImageData(0, 0, canvas.width, canvas.height).data;

/** How much lighter the folds of the old clothes are than what is around them; 1 where there are none. */
function foldsOn(photo: Canvas, { width, height, clothes, someone }: Covers): Float32Array {
  const data = dataOf(copyOf(photo, Math.max(width, height)));
  const worn = clothes.map((share, dot) => (share > 0.6 && someone[dot]! > 0.8 ? 1 : 0));
  const light = worn.map(
    (share, dot) => share * (data[4 * dot]! + data[4 * dot + 1]! + data[4 * dot + 2]! + 30),
  );
  const [near, far] = [2, Math.round(width / 14)].map((reach) => {
    const [sums, shares] = [light, worn].map((values) => meansOf(values, width, height, reach));
    return sums!.map((sum, dot) => sum / shares![dot]!);
  });
  const change = worn.map((share, dot) => (share ? near![dot]! / far![dot]! - 1 : 0));
  const all = worn.reduce((sum, share) => sum + share, 1);
  const usual = Math.sqrt(change.reduce((sum, value) => sum + value ** 2, 0) / all);
  // Strong differences are a pattern.
  const share = smooth(0.3, 0.15, usual);
  return change.map((value) => 1 + Math.max(-0.5, Math.min(0.5, value * share)));
}

/** The skin of someone as it would go on below their old collar. */
function skinBeyond(
  photo: Canvas,
  { width, height, someone, clothes, hair, skin }: Covers,
  unit: number,
): Canvas {
  const isBare = someone.map((share, dot) =>
    share > 0.95 && clothes[dot]! < 0.1 && hair[dot]! < 0.1 ? 1 : 0,
  );
  const inner = meansOf(isBare, width, height, 2).map((share) => (share > 0.99 ? 255 : 0));
  const bare = blank(photo.width, photo.height);
  bare.drawImage(maskOf(inner, width), 0, 0, photo.width, photo.height);
  bare.globalCompositeOperation = "source-in";
  bare.drawImage(photo, 0, 0);
  const pen = blank(photo.width, photo.height);
  pen.fillStyle = css(skin);
  pen.fillRect(0, 0, photo.width, photo.height);
  pen.drawImage(extended(bare.canvas, [6, 3, 1.5], unit).canvas, 0, 0);
  return pen.canvas;
}

/** The ground as it would go on behind someone. */
function groundBeyond(photo: Canvas, cover: Canvas, unit: number): Canvas {
  const pen = copyOf(photo).getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${unit}px)`;
  for (let layer = 0; layer < 4; layer++) pen.drawImage(cover, 0, 0);
  return extended(pen.canvas, [6, 3, 1.5], unit).canvas;
}

/** The old top with the rim in which its colour goes over into the ground, but no skin beside it. */
function rimOf({ photo, seen, old }: Wearer, unit: number): Float32Array {
  const { width, height } = photo;
  const bare = enlarged(
    seen.someone.map((share, dot) => (share > 0.6 && seen.clothes[dot]! < 0.5 ? 1 : 0)),
    seen.width,
    photo,
  );
  const near = meansOf(old.cover, width, height, Math.max(1, Math.round(unit)));
  return near.map((share, dot) =>
    Math.max(old.cover[dot]!, smooth(0, 0.25, share) * (1 - smooth(0, 0.5, bare[dot]!))),
  );
}

/** What a texture shows between its dots: red, green, blue and cover. */
function toneAt({ width, height, data }: Texture, x: number, y: number): number[] {
  const inside = (at: number, size: number) => Math.max(0, Math.min(size - 1.001, at - 0.5));
  const [column, row] = [inside(x, width), inside(y, height)];
  const [across, down] = [column % 1, row % 1];
  const at = 4 * (Math.floor(row) * width + Math.floor(column));
  return [at, at + 1, at + 2, at + 3].map((one) => {
    const other = one + 4 * width;
    const high = data[one]! * (1 - across) + data[one + 4]! * across;
    return high * (1 - down) + (data[other]! * (1 - across) + data[other + 4]! * across) * down;
  });
}
