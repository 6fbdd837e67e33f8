import type { Canvas } from "@napi-rs/canvas";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { coverOn, fine, rough } from "./cover";
import { trimmed } from "./edges";
import { distance } from "./joints";
import { alphaOf, isAtEdge, sharesOf } from "./mask";
import { lift } from "./matte";
import { meansOf } from "./means";
import { findMuzzles } from "./muzzles";
import { largeParts, partsWhere } from "./parts";
import { peopleOn } from "./people";
import { findPet } from "./pets";

/** What a photo shows, as large as the photo, with nothing around it. */
export function subjectOn(photo: Picture): Canvas | undefined {
  if (isCut(photo)) return copyOf(photo);
  const copy = copyOf(photo, fine);
  const cover = edgedOn(photo, copy, true);
  return cover && enlarge(lift(copy, cover), photo);
}

/** How much of each dot of a copy belongs to the subject of a photo. From near one look is exact enough. */
function edgedOn(photo: Picture, copy: Canvas, isExact: boolean): Float32Array | undefined {
  const cover = coverOn(photo, isExact);
  if (!cover) return undefined;
  const seen = sharesOf(cover, copy);
  // Within a body colours that are also behind it tell nothing.
  const edges = trimmed(copy, seen).map((share, dot) => (seen[dot]! > 0.9 ? 1 : share));
  const { someone } = peopleOn(photo);
  // What lies apart from someone isn't theirs; things may come in several parts.
  const whole = withoutCrumbs(edges, copy.width, someone ? 0.03 : 0.002);
  return someone ? whole : withEars(copy, whole);
}

/** The inside of an animal's ears may have the colour of the ground: no gap is above its eyes. */
function withEars(photo: Canvas, cover: Float32Array): Float32Array {
  const pets = [...findMuzzles(photo), findPet(photo)].flatMap((pet) => pet?.eyes ?? []);
  if (pets.length === 0) return cover;
  const { names, sizes } = partsWhere(cover, photo.width, (share) => share < 0.5);
  const isGap = sizes.map((size) => size > 0);
  const far = 3 * distance(pets[0]!, pets[1]!);
  for (const [dot, name] of names.entries()) {
    const place = [dot % photo.width, Math.floor(dot / photo.width)] as const;
    const isAbove = pets.some((eye) => place[1] < eye[1] && distance(place, eye) < far);
    if (isGap[name] && (!isAbove || isAtEdge(dot, photo))) isGap[name] = false;
  }
  const gaps = new Float32Array(names.map((name) => (isGap[name] ? 1 : 0)));
  // Their rims are half covered.
  const near = meansOf(gaps, photo.width, photo.height, 3);
  return cover.map((share, dot) => (near[dot]! > 0 ? 1 : share));
}

/** Takes away what lies by itself and is smaller than this part of the largest. */
function withoutCrumbs(cover: Float32Array, width: number, least: number): Float32Array {
  const isSeen = new Uint8Array(cover.map((share) => (share > 0.1 ? 255 : 0)));
  const large = largeParts(isSeen, width, least, 0);
  return cover.map((share, dot) => (large[dot] ? share : 0));
}

/** Where the subject of a photo is, in a smaller copy. */
export function outlineOn(photo: Picture): Canvas | undefined {
  const small = copyOf(photo, rough);
  return isCut(small) ? small : coverOn(photo, false);
}

/** Whether the edges of a photo cut off whom it shows: only shoulders may end there, and a bit of hair. */
export function isCutOff(outline: Canvas): boolean {
  const { width, height } = outline;
  const cover = alphaOf(outline.getContext("2d")).subarray(0, 0.65 * width * height);
  const edge = cover.filter((_, dot) => isAtEdge(dot, outline));
  return edge.filter((value) => value > 127).length > 0.15 * edge.length;
}

/** Whether a picture has been cut out already: then it shows its subject and nothing else. */
export function isCut(picture: Picture): boolean {
  const cover = alphaOf(copyOf(picture, 64).getContext("2d"));
  const clear = cover.filter((value) => value < 128).length / cover.length;
  return clear > 0.02 && clear < 1;
}

/** The edge of a subject that was cut out of a smaller copy, and the photo itself within it. */
function enlarge(subject: Canvas, photo: Picture): Canvas {
  const { width, height } = photo;
  if (subject.width === width) return subject;
  const pen = blank(width, height);
  pen.drawImage(subject, 0, 0, width, height);
  pen.globalCompositeOperation = "source-atop";
  const inner = copyOf(photo);
  const mask = inner.getContext("2d");
  mask.globalCompositeOperation = "destination-in";
  // Several times, so that only what is wholly covered stays.
  for (let time = 0; time < 4; time++) mask.drawImage(subject, 0, 0, width, height);
  pen.drawImage(inner, 0, 0);
  return pen.canvas;
}
