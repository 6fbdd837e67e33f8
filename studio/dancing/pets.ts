import type { Canvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { findAllFaces } from "../photos/sight";
import { copyOf, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { featuresOn } from "../talking/features";
import { onPhoto } from "../talking/place";
import { FINEST, headOnly, type Someone } from "./dancers";

/** Finds the pet that a photo is of. */
export function petOn(picture: Picture): Someone | undefined {
  const photo = copyOf(picture, FINEST);
  const features = featuresOn(photo, pixelsOf(photo));
  if (!features || features.hasTeeth || showsPerson(photo)) return undefined;
  const { place, head } = features;
  return headOnly(photo, onPhoto(place, [0, -0.5]), head * place.unit);
}

/** Whether anyone's face is seen, be it ever so small: then eyes like those of painted animals are patterns. */
const showsPerson = (photo: Canvas) =>
  findAllFaces(photo).some((face) => marksOn(photo, face).sure >= 0);
