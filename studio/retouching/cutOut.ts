import type { Canvas } from "@napi-rs/canvas";
import { wholeGarmentOn } from "../fashion/cutting";
import { findBody } from "../photos/joints";
import { sharesOf } from "../photos/mask";
import { edged, lift } from "../photos/matte";
import { largeParts } from "../photos/parts";
import { peopleOn } from "../photos/people";
import { findAllFaces, findFaces, sizeOf } from "../photos/sight";
import { outlineOn, subjectOn } from "../photos/subject";
import { thingOn } from "../photos/things";
import { Impossible } from "../refusal";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { canvasOf } from "./people";

/** The longer side of the copy on which goods are told from who holds them. */
const rough = 600;

/** Cuts out whoever or whatever a photo shows, or only the goods that somebody holds there. */
export function cutOut(photo: Picture, isGoods: boolean): () => Canvas {
  const someone = isGoods && hasPerson(photo) ? peopleOn(photo).someone : undefined;
  if (someone) return heldBy(photo, someone);
  demandFew(photo);
  return cutShown(photo, "主体和背景太接近，分不清楚，换一张背景简单、主体突出的照片试试");
}

/** Says at once if a photo has no clear subject, and cuts it out when it is needed, which takes longer. */
export function cutLater<Cut>(
  photo: Picture,
  cut: (photo: Picture) => Cut | undefined,
  otherwise: string,
): () => Cut {
  if (!outlineOn(photo)) throw new Impossible(otherwise);
  return () => {
    const found = cut(photo);
    if (found === undefined) throw new Impossible(otherwise);
    return found;
  };
}

/** Refuses groups: between people who stand close together too much of the old ground would stay. */
export function demandFew(photo: Picture) {
  const sizes = hasPerson(photo) ? findAllFaces(copyOf(photo)).map(sizeOf) : [];
  const near = sizes.filter((size) => size > 0.6 * Math.max(...sizes));
  if (near.length > 2)
    throw new Impossible(
      "合影里的人挨得太近，中间的背景去不干净，可以改为虚化背景，或换一张一两个人的照片",
    );
}

/** Cuts out whatever a photo shows. Of a shirt that is more than its print, which stands out most. */
export function cutShown(photo: Picture, otherwise: string): () => Canvas {
  const garment = garmentAlone(photo);
  return garment ? () => garment : cutLater(photo, subjectOn, otherwise);
}

/** A garment that nobody wears. */
const garmentAlone = (photo: Picture) => (hasPerson(photo) ? undefined : wholeGarmentOn(photo));

/** Whether a photo shows a person or a pet, and not only as a print. */
export const isAlive = (photo: Picture) =>
  hasPerson(photo) ||
  (/[人猫狗]/.test(thingOn(photo)?.name ?? "") && garmentAlone(photo) === undefined);

/** Small round things in fruit and on labels look like faces, too, but have no body and aren't seen at once. */
export function hasPerson(photo: Picture): boolean {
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
    new Uint8Array(whole.map((share, dot) => (share > 0.6 && person[dot]! < 0.3 ? 255 : 0))),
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
      new Float32Array(held).map((value) => value / 255),
    );
    const cover = sharesOf(canvasOf(edge, small), copy);
    const pen = blank(photo.width, photo.height);
    pen.drawImage(lift(copy, cover), 0, 0, photo.width, photo.height);
    return pen.canvas;
  };
}
