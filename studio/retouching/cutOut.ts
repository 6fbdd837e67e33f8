import type { Canvas } from "@napi-rs/canvas";
import { wholeGarmentOn } from "../fashion/cutting";
import { withHair } from "../photos/bust";
import { hasPerson } from "../photos/hasPerson";
import { between, distance } from "../photos/joints";
import { canvasOf, maskOf, sharesOf } from "../photos/mask";
import { edged, lift } from "../photos/matte";
import { findMuzzles } from "../photos/muzzles";
import { largeParts } from "../photos/parts";
import { peopleOn } from "../photos/people";
import { findPet } from "../photos/pets";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { isCut, outlineOn, subjectOn } from "../photos/subject";
import { thingOn } from "../photos/things";
import { Impossible } from "../refusal";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { allInFront } from "./allInFront";
import { bodiesOf, peopleAlone, thingsBeside } from "./peopleAlone";

/** The longer side of the copy on which goods are told from who holds them. */
const rough = 600;

/** What is kept of a photo on which somebody is. */
export type Kept = "people" | "goods" | "all";

/** Cuts out what stands in front on a photo, or only the people there, or only the goods that somebody holds. */
export function cutOut(photo: Picture, kept: Kept): () => Canvas {
  const faces = isOfSomeone(photo) ? peopleAmong(photo, nearFaces(photo)) : [];
  if (kept === "people" && faces.length === 0 && hasPerson(photo))
    throw new Impossible("照片里的人离得太远，抠不出来；要抠前面的东西，请改用商品抠图");
  if (faces.length > 2)
    throw new Impossible(
      "合影里的人挨得太近，抠不干净，可以在修图里换背景，或换一张一两个人的照片",
    );
  const someone = faces.length > 0 ? peopleOn(photo).someone : undefined;
  const bodies = kept === "all" ? undefined : (someone ?? bodiesOf(photo, faces));
  if (bodies && kept === "goods") return heldBy(photo, bodies, faces);
  const cut = cutShown(photo, "主体和背景太接近，分不清楚，换一张背景简单、主体突出的照片试试");
  return () => {
    const all = someone && !isCut(photo) ? allInFront(photo, cut()) : cut();
    return bodies ? peopleAlone(photo, all, bodies, faces) : all;
  };
}

/** Says at once if a photo has no clear subject, and cuts it out when it is needed, which takes longer. */
export function cutLater<Cut>(
  photo: Picture,
  cut: (photo: Picture) => Cut | undefined,
  otherwise: string,
): () => Cut {
  const outline = outlineOn(photo);
  if (!outline || lacksForehead(photo, outline)) throw new Impossible(otherwise);
  return () => {
    const found = cut(photo);
    if (found === undefined) throw new Impossible(otherwise);
    return found;
  };
}

/** Whether a place on a photo is a part of what stands in front. */
function isInFront(outline: Canvas, photo: Picture, [x, y]: Dot): boolean {
  const size = outline.width / photo.width;
  const pen = outline.getContext("2d");
  return pen.getImageData(x * size, Math.max(0, y) * size, 1, 1).data[3]! > 127;
}

/** Whether somebody is on a photo, and not only far behind what it shows. */
function isOfSomeone(photo: Picture): boolean {
  if (!hasPerson(photo)) return false;
  const outline = outlineOn(photo);
  return !outline || findAllFaces(photo).some(({ eyes }) => isInFront(outline, photo, eyes));
}

/** Whether a hat was taken for ground: then nothing is above somebody's eyes. */
const lacksForehead = (photo: Picture, outline: Canvas) =>
  findAllFaces(photo).some(
    ({ eyes, mouth }) =>
      isInFront(outline, photo, eyes) && !isInFront(outline, photo, between(eyes, mouth, -0.8)),
  );

/** The faces of those whom a photo is of, and not of who passes behind them. */
export function nearFaces(photo: Picture): Face[] {
  const faces = findAllFaces(copyOf(photo));
  const least = 0.6 * Math.max(...faces.map(sizeOf));
  return faces.filter((face) => sizeOf(face) > least);
}

/** Leaves out the faces of cats and dogs beside people. */
function peopleAmong(photo: Picture, faces: Face[]): Face[] {
  if (faces.length < 2) return faces;
  const copy = copyOf(photo);
  const pets = [...findMuzzles(copy), findPet(copy)].flatMap((pet) =>
    pet ? [between(...pet.eyes)] : [],
  );
  return faces.filter((face) => pets.every((eyes) => distance(eyes, face.eyes) > sizeOf(face)));
}

/** Cuts out whatever a photo shows. Of a shirt that is more than its print, which stands out most. */
export function cutShown(photo: Picture, otherwise: string): () => Canvas {
  const garment = garmentAlone(photo);
  return garment ? () => garment : cutLater(photo, subjectWithHair, otherwise);
}

/** Behind one or two people another ground is seen through their hair; among more of them, nobody looks so close. */
function subjectWithHair(photo: Picture): Canvas | undefined {
  const figure = subjectOn(photo);
  const faces = figure && !isCut(photo) && hasPerson(photo) ? nearFaces(photo) : [];
  if (!figure || faces.length > 2) return figure;
  return faces.reduce((shown, face) => withHair(shown, photo, face), figure);
}

/** A garment that nobody wears. */
export const garmentAlone = (photo: Picture) =>
  hasPerson(photo) ? undefined : wholeGarmentOn(photo);

/** Whether a photo shows a person or a pet, and not only as a print. */
export const isAlive = (photo: Picture) =>
  isOfSomeone(photo) ||
  (/[人猫狗]/.test(thingOn(photo)?.name ?? "") && garmentAlone(photo) === undefined);

/** What stands in front and isn't a part of the people there. */
function heldBy(photo: Picture, bodies: Canvas, faces: readonly Face[]): () => Canvas {
  const subject = subjectOn(photo);
  const small = copyOf(photo, rough);
  const things = subject && thingsBeside(photo, subject, bodies, faces);
  if (!things?.includes(1))
    throw new Impossible("没有分清商品和拿着它的人，请单独拍商品，或改用人像抠图");
  const held = largeParts(new Uint8Array(things.map((thing) => 255 * thing)), small.width, 0, 0.05);
  return () => {
    const copy = copyOf(photo, 1600);
    const edge = edged(small, sharesOf(maskOf(held, small.width), small));
    const cover = sharesOf(canvasOf(edge, small), copy);
    const pen = blank(photo.width, photo.height);
    pen.drawImage(lift(copy, cover), 0, 0, photo.width, photo.height);
    return pen.canvas;
  };
}
