import type { Canvas } from "@napi-rs/canvas";
import { openClear, openPhoto } from "../../photos/openPhoto";
import { LARGEST } from "../../photos/sitter";
import { type Brief, readBrief, type Wish } from "../../picture/brief";
import { paintScene } from "../../picture/picture";
import { blank, copyOf, fillWith, type Pen, type Picture } from "../../renderer/paint";
import { holdOf } from "../../things/holding";
import type { ThingName } from "../../things/things";
import { readWish } from "../../words/readWish";
import { liesAcross } from "../photos/photoLayers";
import { accompanied } from "./companions";
import { alone, isSlim, layCard, layGround, looksAt, putGoods, type Room } from "./counter";
import { type Goods, goodsOn, isLoose, soldIn } from "./goods";
import { type Person, type Seat, type Seller, seatSeller } from "./seller";

/** Something that is for sale, in the place that the text tells of. */
export interface Showcase {
  product: Uint8Array;
  /** It is a shop, which is a place of its own. */
  isPlace?: boolean;
  /** Shows a part of the shop from near: 0 is at its top, 1 at its foot. */
  near?: number;
  called?: string;
  /** One look at it follows another. */
  turn?: number;
  person?: Person;
  /** In which half of the picture the person stands. */
  side?: "left" | "right";
}

/** Once the face counts more, and once the product: a film that goes from one to the other has rhythm. */
const seats = {
  left: { middle: 0.4, eyes: 0.31, near: 0.105 },
  right: { middle: 0.64, eyes: 0.22, near: 0.075 },
};

/** The whole product, sharp, before a place that is out of focus. Below it is room for words. */
export async function drawShowcase(wish: Wish & Showcase): Promise<Canvas> {
  const pen = blank(wish.width, wish.height);
  const open = wish.isPlace ? openPhoto : openClear;
  const product = copyOf(await open(wish.product), LARGEST);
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

const nearer = 1.5;

async function showGoods(pen: Pen, product: Canvas, wish: Wish & Showcase) {
  const { text, seed, width, height, person, side = "left", called = "", turn = 0 } = wish;
  const known = soldIn(readWish(called).words);
  // A name ends with what a thing is; other texts may speak of what is printed on a shirt.
  const goods = goodsOn(product, called.endsWith(known?.text ?? "") ? known : undefined);
  const all = person ? goods : accompanied(goods, text, known?.draws.thing);
  const brief = readBrief(text, seed);
  const isRoom = brief.subject.kind === "room";
  const scene = isRoom ? brief : { ...brief, subject: { kind: "view" } as const };
  blurBehind(pen, scene, person ? undefined : all);
  const layBelow = (rear: number) => layGround(pen, rear, brief.colours.second);
  if (person) {
    const seller = await seat(pen, person, seats[side]);
    const room = beside(goods, known?.draws.thing, side, seller, width / height);
    return putGoods(pen, goods, room, layBelow);
  }
  const looks = looksAt(goods, await isLoose(product, known));
  putGoods(pen, all, alone, layBelow, all === goods ? looks[turn % looks.length] : "whole");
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

/**
 * Below the face, so that it hides none, and beside it as large as it is; under one that fills the picture it stands at
 * its foot.
 */
function beside(
  { picture, way }: Goods,
  thing: ThingName | undefined,
  side: "left" | "right",
  { chin, near }: Seller,
  shape: number,
): Room {
  const middle = side === "left" ? 0.72 : 0.28;
  const foot = chin > 0.6 ? 0.97 : 0.8;
  const high = foot - chin;
  const most = { wide: isSlim(picture) ? 0.26 : 0.3 + high, high, foot, middle };
  if (way !== "stands") return most;
  // On a table before a face, measured from the eyes to the mouth.
  const long = Math.max(smallest * shape, holdOf(thing ?? "perfume").size * 5.6 * near);
  return { ...most, wide: Math.min(most.wide, long / shape), high: Math.min(high, long) };
}

/** Smaller than this part of the width nobody sees what is sold. */
const smallest = 0.28;

/** A place out of focus. Around a photo that stays whole nothing fits as well as its own colours. */
export function blurBehind(pen: Pen, place: Brief, goods?: Goods) {
  const { width, height } = pen.canvas;
  if (goods?.way === "photo") blurInto(pen, goods.picture, 0.03);
  else blurInto(pen, paintScene(place, width, height).back, 0.006);
}

export function blurInto(pen: Pen, picture: Picture, strength: number) {
  const { width, height } = pen.canvas;
  pen.filter = `blur(${height * strength}px)`;
  fillWith(pen, picture, [width, height], { zoom: 1 + 6 * strength });
  pen.filter = "none";
}
