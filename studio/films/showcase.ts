import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { wholeGarmentOn } from "../fashion/cutting";
import { lookAt, surenessOf } from "../fashion/tailor";
import { cutFigure, type Figure } from "../photos/figure";
import { openPhoto } from "../photos/openPhoto";
import { LARGEST } from "../photos/sitter";
import { readBrief, type Wish } from "../picture/brief";
import { paintScene } from "../picture/picture";
import { type Colour, mix, scale, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import {
  blank,
  boxes,
  copyOf,
  cropped,
  type Dot,
  fall,
  fillWith,
  meanOf,
  oval,
  type Pen,
  type Picture,
  spot,
} from "../renderer/paint";
import { liesAcross } from "./scripts/photoLayers";
import { type Person, type Seat, type Seller, seatSeller } from "./seller";
import { hangOnRail, paintFittingRoom } from "./showcaseRail";

/** Something that is for sale, in the place that the text tells of. */
export interface Showcase {
  product: Uint8Array;
  /** It is a shop, which is a place of its own. */
  isPlace?: boolean;
  /** Shows a part of the shop from near: 0 is at its top, 1 at its foot. */
  near?: number;
  /** Who shows it. */
  person?: Person;
  /** In which half of the picture the person stands. */
  side?: "left" | "right";
}

/** The most that something may take of the picture, the line that it stands on, and its middle. */
interface Room {
  wide: number;
  high: number;
  foot: number;
  middle: number;
}

/** A film moves slowly across the picture: nearer to its sides not everything would be seen all the time. */
const widest = 0.76;
export const alone: Room = { wide: widest, high: 0.62, foot: 0.78, middle: 0.5 };

/** Once the face counts more, and once the product: a film that goes from one to the other has rhythm. */
const seats = {
  left: { middle: 0.4, eyes: 0.31, near: 0.105 },
  right: { middle: 0.64, eyes: 0.22, near: 0.075 },
};

/** The whole product, sharp, before a place that is out of focus. Below it is room for words. */
export async function drawShowcase(wish: Wish & Showcase): Promise<Canvas> {
  const pen = blank(wish.width, wish.height);
  const product = copyOf(await openPhoto(wish.product), LARGEST);
  await (wish.isPlace ? showShop(pen, product, wish) : showGoods(pen, product, wish));
  return pen.canvas;
}

/** Whoever has been there stands before it. Of a photo that lies on its side nobody would see much so. */
async function showShop(pen: Pen, shop: Canvas, wish: Wish & Showcase) {
  const { person, near } = wish;
  const isWide = liesAcross(shop, wish);
  if (isWide && near === undefined) {
    blurInto(pen, shop, 0.03);
    const visitor = person && (await seat(pen, person, { middle: 0.5, eyes: 0.63, near: 0.055 }));
    layCard(pen, shop, visitor ? over(visitor.crown) : alone);
    return;
  }
  const { width, height } = pen.canvas;
  // Its sign is above.
  fillWith(pen, shop, [width, height], {
    zoom: near && !isWide ? nearer : 1,
    above: near ?? 0.2,
  });
  if (person) await seat(pen, person, { middle: 0.5, eyes: 0.52, near: 0.062 });
}

/** How much larger a part of a shop is shown. */
const nearer = 1.5;

async function showGoods(pen: Pen, product: Canvas, wish: Wish & Showcase) {
  const { text, seed, width, height, person, side = "left" } = wish;
  const brief = readBrief(text, seed);
  const isRoom = brief.subject.kind === "room";
  const scene = isRoom ? brief : { ...brief, subject: { kind: "view" } as const };
  blurInto(pen, paintScene(scene, width, height).back, 0.006);
  const seller = person && (await seat(pen, person, seats[side]));
  const room = (shown: Picture) => (seller ? beside(shown, side, seller) : alone);
  putProduct(pen, product, room, (...soles) => layTable(pen, ...soles, brief.colours.second));
}

/** What goods stand on, before whoever sells them: its top, its edge and its front. Some stand as far back as `rear`. */
export function layTable(pen: Pen, foot: number, rear: number, colour: Colour) {
  const { width, height } = pen.canvas;
  const wood = mix(tone(0.7, 0.06, 65), colour, 0.12);
  const [back, front] = [rear - height * 0.045, foot + height * 0.055];
  boxes(
    pen,
    fall(pen, back, front, mix(wood, white, 0.35), wood),
  )`0 ${back} ${width} ${front - back}`;
  boxes(pen, mix(wood, white, 0.5))`0 ${front} ${width} ${height * 0.004}`;
  const below = front + height * 0.004;
  boxes(
    pen,
    fall(pen, below, height, scale(wood, 0.5), scale(wood, 0.28)),
  )`0 ${below} ${width} ${height}`;
}

/** By itself where it can be taken out of its photo: goods stand on something, and clothes hang. */
export function putProduct(
  pen: Pen,
  photo: Canvas,
  roomFor: (shown: Picture) => Room,
  layBelow?: (foot: number, rear: number) => void,
) {
  const { garment, sureness } = garmentOn(photo);
  if (garment && sureness > GARMENT) return hang(pen, garment, roomFor(garment));
  const product = withAir(photo);
  const figure = cutFigure(product);
  const isCut = figure && isWhole(product, figure);
  const shown = isCut ? cropped(figure.picture, figure) : photo;
  const room = roomFor(shown);
  if (isCut) return stand(pen, shown, room, layBelow);
  // A skirt with its clips looks like little else, but belongs in no kitchen.
  if (sureness > LIKELY && room === alone) paintFittingRoom(pen, meanOf(photo, 0, 0, 9, 9));
  layCard(pen, shown, room);
}

/** So surely a thing has to have the outline of a garment to hang by itself; fruit and boxes have next to none of it. */
const GARMENT = 0.8,
  LIKELY = 0.2;

/** A garment that nobody wears, whatever it lies on. */
function garmentOn(photo: Canvas): { garment?: Canvas; sureness: number } {
  const figure = cutFigure(wholeGarmentOn(photo) ?? photo);
  if (!figure) return { sureness: 0 };
  return {
    garment: cropped(figure.picture, figure),
    sureness: surenessOf(lookAt(figure.picture)),
  };
}

/** Shops cut the white around their goods as near as they can; what fills its photo looks like no subject of it. */
function withAir(photo: Canvas): Canvas {
  const { width, height } = photo;
  const seen = photo.getContext("2d");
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
  pen.fillStyle = `rgb(${ground})`;
  pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height);
  pen.drawImage(photo, width / 4, height / 4);
  return pen.canvas;
}

async function seat(pen: Pen, person: Person, place: Seat): Promise<Seller> {
  const { width, height } = pen.canvas;
  const seller = await seatSeller(person, width, height, place);
  pen.drawImage(seller.picture, 0, 0);
  return seller;
}

/** As much as there is above a head; of one that fills the picture it hides some hair. */
function over(crown: number): Room {
  const foot = Math.max(0.3, crown - 0.02);
  return { ...alone, high: foot - 0.06, foot };
}

/** Below the face, so that it hides none; under one that fills the picture it stands at its foot. */
function beside({ width, height }: Picture, side: "left" | "right", { chin }: Seller): Room {
  const middle = side === "left" ? 0.72 : 0.28;
  const foot = chin > 0.6 ? 0.97 : 0.8;
  const high = foot - chin;
  const isSlim = width < height * 0.5;
  return { wide: isSlim ? 0.26 : 0.3 + high, high, foot, middle };
}

/** Fills a picture with another, out of focus. */
export function blurInto(pen: Pen, picture: Picture, strength: number) {
  const { width, height } = pen.canvas;
  pen.filter = `blur(${height * strength}px)`;
  fillWith(pen, picture, [width, height], { zoom: 1 + 6 * strength });
  pen.filter = "none";
}

/** Something of it would be missing if anything but an even ground and its shadow were left of the photo. */
function isWhole(photo: Canvas, { picture, left, right, top, foot }: Figure): boolean {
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
  const lights = rest.map(lightOf).sort((one, other) => one - other);
  const ground = lights[lights.length >> 1] ?? 0;
  const odd = rest.filter((colour) => Math.abs(lightOf(colour) - ground) > 22);
  const isEven = odd.filter((colour) => !isShadow(colour, ground)).length < rest.length * 0.03;
  const isInside =
    left > width * 0.01 && right < width * 0.99 && top > height * 0.01 && foot < height * 0.99;
  return isEven && odd.length < rest.length * 0.3 && isInside;
}

const whitest = 232;
const lightOf = ([red, green, blue]: Colour) => red * 0.3 + green * 0.6 + blue * 0.1;
/** Darker than a light ground, and as grey. */
const isShadow = (colour: Colour, ground: number) =>
  ground > 200 && lightOf(colour) > ground * 0.5 && Math.max(...colour) - Math.min(...colour) < 16;

/** Its place in a room: on the floor, or so much of the free height above it. */
function boxIn(pen: Pen, shown: Picture, room: Room, lift: number) {
  const { width, height } = pen.canvas;
  const size = Math.min((width * room.wide) / shown.width, (height * room.high) / shown.height);
  const wide = shown.width * size,
    high = shown.height * size;
  const margin = (width * (1 - widest)) / 2;
  const left = Math.max(margin, width * room.middle - wide / 2);
  const free = height * room.high - high;
  return {
    left: Math.min(width - margin - wide, left),
    top: height * room.foot - high - free * lift,
    wide,
    high,
  };
}

/** By itself in a fitting room; beside somebody on a card, since nothing there would hold it. */
function hang(pen: Pen, garment: Canvas, room: Room) {
  if (room !== alone) return layCard(pen, onCard(garment), room);
  // Over its rail there is room for a price.
  const hung = boxIn(pen, garment, { ...room, high: room.high * 0.92 }, 0.3);
  const { width, height } = garment;
  const tint = meanOf(garment, width * 0.3, height * 0.3, width * 0.4, height * 0.4);
  hangOnRail(pen, garment, hung, tint);
}

function onCard(garment: Canvas): Canvas {
  const edge = Math.round(Math.max(garment.width, garment.height) * 0.08);
  const pen = blank(garment.width + 2 * edge, garment.height + 2 * edge);
  const { width, height } = pen.canvas;
  boxes(pen, tone(0.95, 0.012, 75))`0 0 ${width} ${height}`;
  pen.drawImage(garment, edge, edge);
  return pen.canvas;
}

function stand(
  pen: Pen,
  shown: Picture,
  room: Room,
  layBelow?: (foot: number, rear: number) => void,
) {
  const { left, top, wide, high } = boxIn(pen, shown, room, 0);
  const soles = solesOf(shown).map(([x, y]): Dot => [left + x * wide, top + y * high]);
  const foot = top + high;
  layBelow?.(foot, Math.min(foot, ...soles.map(([, y]) => y)));
  const { width, height } = pen.canvas;
  spot(pen, left + wide / 2, foot, wide * 0.62, height * 0.02, [0, 0, 0], 0.35);
  const shade = blank(width, height);
  for (const [x, y] of soles) oval(shade, x, y - wide * 0.01, wide * 0.15, wide * 0.026);
  pen.save();
  pen.filter = `blur(${wide * 0.018}px)`;
  pen.globalAlpha = 0.62;
  pen.drawImage(shade.canvas, 0, 0);
  pen.restore();
  pen.drawImage(shown, left, top, wide, high);
}

/** Where a thing touches what it stands on, 0 to 1: of several fruits each does, those behind higher up. */
function solesOf(shown: Picture): Dot[] {
  const side = 64;
  const pen = blank(side, side);
  pen.drawImage(shown, 0, 0, side, side);
  const { data } = pen.getImageData(0, 0, side, side);
  const lows = range(side).map((x) =>
    range(side).findLastIndex((y) => data[(y * side + x) * 4 + 3]! > 128),
  );
  return lows.flatMap((low, x): Dot[] => {
    const isLowest = low >= Math.max(...lows.slice(Math.max(0, x - 7), x + 8));
    return isLowest && low > side * 0.55 ? [[(x + 0.5) / side, (low + 1) / side]] : [];
  });
}

/** What can't be taken out of its photo for certain is shown with it. */
function layCard(pen: Pen, photo: Picture, room: Room) {
  const { left, top, wide, high } = boxIn(pen, photo, room, 0.5);
  const edge = pen.canvas.width * 0.03;
  pen.save();
  pen.shadowColor = "rgba(0,0,0,0.45)";
  pen.shadowBlur = edge * 1.5;
  pen.shadowOffsetY = edge / 2;
  pen.beginPath();
  pen.roundRect(left, top, wide, high, edge);
  pen.fill();
  pen.shadowColor = "transparent";
  pen.clip();
  pen.drawImage(photo, left, top, wide, high);
  pen.restore();
}
