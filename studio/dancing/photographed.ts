import { createCanvas } from "@napi-rs/canvas";
import { light } from "../photos/sitter";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { type Place, put } from "../renderer/space";
import { CROWN, SOLES } from "./framing";
import { createPuppet } from "./puppet";
import { plus, takeOver, way } from "./rig";
import type { Sitter } from "./sitters";
import type { Dancer } from "./stage";

/** So much of whom a photo cuts off lies below the film, in the measure of painted figures. */
const HIDDEN = 1.4;

/** From a face up to above the hair, compared to how far it is from the eyes to the mouth. */
const HAIR = 3;

/** How wide shoulders are in the same measure. */
const SHOULDERS = 5.3;

/** Where a photo cuts off a shoulder, the film does so too: then photos are so much wider than films. */
const WIDER = 1.15;

/** How people are shown who stand in one place. */
interface Shown {
  /** From the face down, compared to how far it is from the eyes to the mouth. */
  tall: number;
  /** Whether a photo cuts one of them off below. */
  isCut: boolean;
  isAlone: boolean;
}

/** Tells where on a film the dots of a photo are; `unit` is one in the measure of painted figures. */
function layOut({ photo, reach, face, size }: Sitter, { tall, isCut, isAlone }: Shown) {
  const { width } = photo;
  const unit = ((tall + HAIR) * size) / (SOLES - CROWN);
  const fills = isAlone && (reach.left < 0.02 * width || reach.right > 0.98 * width);
  const middle = fills ? width / 2 : face[0];
  const crown: Dot = [middle, face[1] - HAIR * size],
    foot: Dot = [middle, face[1] + tall * size - (isCut ? HIDDEN * unit : 0)];
  const placeOn = (camera: Camera, place: Place) => {
    const at = onPicture(camera, put(place, [0, SOLES, 0])),
      above = onPicture(camera, put(place, [0, SOLES - 1, 0]));
    const usual = (at[1] - above[1]) / unit,
      least = fills ? (2 * camera.x * WIDER) / width : 0;
    const under = plus(at, way(foot, crown), usual);
    return (dot: Dot) => plus(under, way(crown, dot), Math.max(least, usual));
  };
  return { unit, placeOn };
}

/** Puts people from photos in a place, with heads of one size: of all as much is shown as of whom a photo shows least. */
export function standIn(brief: Brief, sitters: readonly Sitter[]): Dancer[] {
  const mood = moodOf(brief);
  const shown = {
    tall: Math.min(...sitters.map(({ reach, face, size }) => (reach.foot - face[1]) / size)),
    isCut: sitters.some(({ ground, reach }) => ground > reach.foot),
    isAlone: sitters.length === 1,
  };
  return sitters.map((sitter): Dancer => {
    const { picture, face, size } = sitter;
    const { unit, placeOn } = layOut(sitter, shown);
    const puppet = createPuppet({ ...sitter, picture: light(picture, mood) });
    return {
      wide: (SHOULDERS * size) / unit,
      eyes: (camera, place) => placeOn(camera, place)(face),
      draw(pose, shut, { width, height, camera }, place) {
        const canvas = createCanvas(width, height);
        puppet(canvas, { bearing: takeOver(pose), shut }, placeOn(camera, place));
        return canvas;
      },
    };
  });
}
