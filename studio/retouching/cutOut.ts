import type { Canvas } from "@napi-rs/canvas";
import { wholeGarmentOn } from "../fashion/cutting";
import { findBody } from "../photos/joints";
import { sharesOf } from "../photos/mask";
import { edged, lift } from "../photos/matte";
import { largeParts } from "../photos/parts";
import { peopleOn } from "../photos/people";
import { findAllFaces, findFaces } from "../photos/sight";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { cutLater } from "./ground";
import { canvasOf } from "./people";

/** The longer side of the copy on which goods are told from who holds them. */
const rough = 600;

/** Cuts out whoever or whatever a photo shows, or only the goods that somebody holds there. */
export function cutOut(photo: Picture, isGoods: boolean): () => Canvas {
  const hasSomeone = isGoods && hasPerson(photo);
  const someone = hasSomeone ? peopleOn(photo).someone : undefined;
  if (someone) return heldBy(photo, someone);
  const garment = isGoods && !hasSomeone ? wholeGarmentOn(photo) : undefined;
  if (garment) return () => garment;
  return cutLater(
    photo,
    subjectOn,
    "主体和背景太接近，分不清楚，换一张背景简单、主体突出的照片试试",
  );
}

/** Small round things in fruit and on labels look like faces, too, but have no body and aren't seen at once. */
function hasPerson(photo: Picture): boolean {
  if (findFaces(photo).length > 0) return true;
  const canvas = copyOf(photo);
  return findAllFaces(canvas).some((face) => findBody(canvas, face) !== undefined);
}

/** What stands in front and isn't a part of the person there. */
function heldBy(photo: Picture, someone: Canvas): () => Canvas {
  const subject = subjectOn(photo);
  const small = copyOf(photo, rough);
  const [whole, person] = [subject ?? small, someone].map((cover) => sharesOf(cover, small)) as [
    Float32Array,
    Float32Array,
  ];
  const held = largeParts(
    Uint8Array.from(whole, (share, dot) => (share > 0.6 && person[dot]! < 0.3 ? 255 : 0)),
    small.width,
    0.5,
    0.05,
  );
  const size = held.filter(Boolean).length / held.length;
  if (!subject || size < 0.015)
    throw new Impossible("没有分清商品和拿着它的人，请单独拍商品，或改用人像抠图");
  return () => {
    const copy = copyOf(photo, 1600);
    const edge = edged(
      small,
      Float32Array.from(held, (value) => value / 255),
    );
    const cover = sharesOf(canvasOf(edge, small), copy);
    const pen = blank(photo.width, photo.height);
    pen.drawImage(lift(copy, cover), 0, 0, photo.width, photo.height);
    return pen.canvas;
  };
}
