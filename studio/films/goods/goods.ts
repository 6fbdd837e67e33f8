import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { evenCut, hasCleanNeck, wholeGarmentOn } from "../../fashion/cutting";
import { layAnew } from "../../fashion/laying/layAnew";
import { acrossOf } from "../../fashion/laying/upper";
import { drawMannequin } from "../../fashion/mannequin";
import { outfitWith } from "../../fashion/outfit";
import { withoutShade } from "../../fashion/shade";
import { type Look, lookAt, surenessOf } from "../../fashion/tailor";
import { withoutThreads } from "../../fashion/threads";
import { cutFigure, type Figure } from "../../photos/figure";
import { isCut } from "../../photos/subject";
import type { Colour } from "../../renderer/colour";
import { blank, copyOf, cropped, onWhite, type Picture } from "../../renderer/paint";
import { lightOf } from "../../renderer/pixels";
import { isFruit } from "../../things/dishes";
import { fruits } from "../../things/fruits";
import { vegetables } from "../../things/vegetables";
import { textOn } from "../../translating/textOn";
import type { Word } from "../../words/readWish";
import { settled, turned } from "./settled";

export interface Goods {
  picture: Canvas;
  /** By itself it can stand on a table, or hang or lie flat; else it is shown with its photo. */
  way: "stands" | "hangs" | "photo";
  /** A skirt with its clips looks like little else, but belongs in no kitchen. */
  isClothing: boolean;
  /** How far from the left it is on its photo, 0 to 1. */
  middle?: number;
  /** A garment as it is worn, on a picture of this size. */
  worn?(width: number, height: number): Canvas;
}

/** What a text sells: of "蜂蜜百香果水" the fruit, and of "牛仔裤，配一双球鞋" the first. */
export function soldIn(words: readonly Word[]): Word | undefined {
  const foods = words.filter(({ kind, draws }) => kind === "food" && draws.thing);
  return (
    foods.find(({ at, text }, index) => foods[index + 1]?.at !== at + text.length) ??
    words.find(({ kind = "", draws }) => kind === "clothing" || draws.thing)
  );
}

/** Whether it grew and lies in crates at the market: what something is written on comes packed. */
export async function isLoose(photo: Picture, sold: Word | undefined): Promise<boolean> {
  const thing = sold?.draws.thing ?? "";
  if (!(thing in fruits || thing in vegetables || isFruit(thing))) return false;
  return (await textOn(copyOf(photo, 500), "chi_sim")).length === 0;
}

/**
 * Takes goods out of their photo, where that can be done for certain. A car has the outline of a shirt, but nobody
 * calls it one.
 */
export function goodsOn(original: Canvas, sold?: Word): Goods {
  const photo = isCut(original) ? withAir(original) : original;
  const isOther = sold !== undefined && sold.kind !== "clothing";
  const { garment, sureness } = isOther ? { sureness: 0 } : garmentOn(photo);
  if (garment) return { ...garment, way: "hangs", isClothing: true };
  const isClothing = sureness > LIKELY;
  let middle: number | undefined;
  for (const product of new Set([photo, withAir(photo)])) {
    const figure = cutFigure(product);
    if (figure && isWhole(product, figure))
      return { picture: settled(alone(figure)), way: "stands", isClothing };
    middle ??= figure && (figure.left + figure.right) / 2 / product.width;
  }
  return { picture: onWhite(photo), way: "photo", isClothing, middle };
}

/** To hang by itself, a thing needs the outline of a garment so surely; fruit and boxes have next to none of it. */
const GARMENT = 0.8,
  LIKELY = 0.2;

/** A figure without the rest of its photo. Its frame was found on a small copy, and may miss the tip of a banana. */
function alone({ picture, left, right, top, foot }: Figure): Canvas {
  const tip = picture.width / 256;
  return cropped(picture, {
    left: Math.max(0, left - tip),
    right: Math.min(picture.width, right + tip),
    top: Math.max(0, top - tip),
    foot: Math.min(picture.height, foot + tip),
  });
}

/** A garment that nobody wears, whatever it lies on: it is seen as on its photo, upright, and on a mannequin. */
function garmentOn(photo: Canvas): {
  garment?: Pick<Goods, "picture" | "worn">;
  sureness: number;
} {
  const figure = cutFigure(wholeGarmentOn(photo) ?? photo);
  // What ends with its photo isn't whole, and mostly on somebody whose face isn't seen.
  if (!figure || figure.foot > photo.height * 0.99) return { sureness: 0 };
  const look = lookAt(figure.picture);
  const sureness = surenessOf(look);
  if (sureness <= GARMENT) return { sureness };
  const piece = layAnew(figure.picture, look);
  const worn = (width: number, height: number) =>
    drawMannequin({ text: "女模特", seed: 2, width, height }, outfitWith([piece]), true);
  return {
    garment: {
      picture: upright(largeCut(photo, figure.picture), look),
      ...(hasCleanNeck(piece) && { worn }),
    },
    sureness,
  };
}

/** Goods are shown so wide at least, whatever photo there is of them. */
const SHOWN = 1200;

/** So much larger than on its photo a garment is shown. */
export const growthOf = (photo: Canvas) => Math.max(1, SHOWN / photo.width);

/** A garment without the hook of its hanger and the wall that was seen through that, as large as a page shows it. */
function largeCut(photo: Canvas, cut: Canvas): Canvas {
  const bare = withoutShade(withoutThreads(cut), photo);
  const size = growthOf(photo);
  const [picture, cover] = [photo, bare].map((small) => {
    const pen = blank(photo.width * size, photo.height * size);
    pen.drawImage(small, 0, 0, pen.canvas.width, pen.canvas.height);
    return pen.canvas;
  }) as [Canvas, Canvas];
  return evenCut(picture, cover);
}

/** Turns what lies or hangs aslant. */
function upright(cloth: Canvas, { kinds: { top, dress }, places }: Look): Canvas {
  const [across, down] = top + dress > 0.5 ? acrossOf(places) : [1, 0];
  return turned(cloth, -Math.atan2(down, across));
}

/** Shops cut the ground around their goods as near as they can; what fills its photo looks like no subject of it. */
function withAir(photo: Canvas): Canvas {
  const { width, height } = photo;
  const seen = onWhite(photo).getContext("2d");
  const dotsIn = (...box: readonly [number, number, number, number]) => {
    const { data } = seen.getImageData(...box);
    return Array.from({ length: data.length / 4 }, (_, dot): Colour => {
      const [red = 0, green = 0, blue = 0] = data.subarray(dot * 4);
      return [red, green, blue];
    });
  };
  const isWhite = (colour: Colour) => lightOf(colour) > whitest;
  const sides = [dotsIn(0, 0, 1, height), dotsIn(width - 1, 0, 1, height)];
  const [ground, other] = sides.flatMap((dots) => [dots[0]!, dots.at(-1)!]).filter(isWhite);
  // Half an apple would have a flat side; a carton that fills its photo has two.
  const isLong = (dots: readonly Colour[]) => dots.filter(isWhite).length < dots.length * 0.75;
  const [isLeft, isRight] = sides.map(isLong);
  const isCutOff =
    isLeft !== isRight ||
    (isLong(dotsIn(0, 0, width, 1)) && !isLong(dotsIn(0, height - 1, width, 1)));
  // A carton may reach into the other corners.
  if (!ground || !other || isCutOff) return photo;
  const pen = blank(Math.round(width * 1.5), Math.round(height * 1.5));
  pen.fillStyle = isCut(photo) ? "transparent" : `rgb(${ground})`;
  pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height);
  pen.drawImage(photo, width / 4, height / 4);
  return pen.canvas;
}

/** Something of it would be missing if anything but an even ground and its shadow were left of the photo. */
export function isWhole(photo: Canvas, { picture, left, right, top, foot }: Figure): boolean {
  const { width, height } = photo;
  const side = 96;
  const pen = createCanvas(side, side).getContext("2d");
  const dotsOf = (shown: Canvas) => {
    pen.clearRect(0, 0, side, side);
    pen.drawImage(shown, 0, 0, side, side);
    return pen.getImageData(0, 0, side, side).data;
  };
  const seen = dotsOf(photo),
    cut = dotsOf(picture);
  const rest: Colour[] = [];
  for (let dot = 0; dot < cut.length; dot += 4)
    if (cut[dot + 3] === 0) rest.push([seen[dot]!, seen[dot + 1]!, seen[dot + 2]!]);
  rest.sort((one, other) => lightOf(one) - lightOf(other));
  const ground = rest[rest.length >> 1] ?? [0, 0, 0];
  const odd = rest.filter((colour) => Math.abs(lightOf(colour) - lightOf(ground)) > 22);
  const lost = odd.filter((colour) => !isShadow(colour, ground));
  // The cap of a carton is small, and missed all the same.
  const isComplete = lost.length < (side * side - rest.length) * 0.01;
  const isInside =
    left > width * 0.01 && right < width * 0.99 && top > height * 0.01 && foot < height * 0.99;
  return isComplete && odd.length < rest.length * 0.3 && isInside;
}

const whitest = 232;
/** A light ground with less light on it. */
function isShadow(colour: Colour, ground: Colour): boolean {
  const share = lightOf(colour) / lightOf(ground);
  const isAlike = colour.every((part, at) => Math.abs(part - ground[at]! * share) < 16);
  return lightOf(ground) > 200 && share > 0.5 && isAlike;
}
