import { ImageData } from "@napi-rs/canvas";
import { copyOf, filled, type Picture } from "../../renderer/paint";
import { createBearing, createBlinks } from "../../talking/bearing";
import { enliven } from "../../talking/live";
import type { Film } from "../order";
import type { Take } from "../take";
import { liesAcross, photoLayers } from "./photoLayers";

/** A part of a film that shows a photo: when it begins, and whether whoever is on it speaks there. */
type Part = (begins: number, isSpeaking: boolean) => Take["living"];

/** Whoever looks out of a photo blinks and moves throughout a film, and speaks where it is their turn. */
export function livingPhoto(photo: Picture, { seed, seconds }: Film): Part {
  const shut = createBlinks(seed, seconds);
  let face: { picture: ReturnType<typeof filled>; draw: ReturnType<typeof enliven> } | undefined;
  return (begins, isSpeaking) => (width, height, mouth) => {
    const picture =
      face?.picture ??
      (liesAcross(photo, { width, height })
        ? photoLayers(photo, width, height).back
        : filled(photo, width, height, 0.4));
    face ??= { picture, draw: enliven(picture) };
    const { draw } = face;
    if (!draw) return undefined;
    const openAt = (time: number) => (isSpeaking && time > begins ? mouth(time - begins) : 0);
    const bearing = createBearing(seed, seconds, openAt);
    const canvas = copyOf(picture);
    return (since) => {
      const time = begins + since;
      const look = { mouth: { open: openAt(time), wide: 0 }, shut: shut(time) };
      const dots = new Uint8ClampedArray(draw({ ...look, bearing: bearing(time) }));
      canvas.getContext("2d").putImageData(new ImageData(dots, width, height), 0, 0);
      return canvas;
    };
  };
}
