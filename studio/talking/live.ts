import { type Canvas, createCanvas, type Image } from "@napi-rs/canvas";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { openPhoto } from "../photos/openPhoto";
import { Impossible } from "../refusal";
import { copyOf } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { readSound } from "../sounds/files";
import { SPEECH_RATE } from "../sounds/mix";
import { createBearing, createBlinks } from "./bearing";
import { featuresOn } from "./features";
import { LONGEST } from "./frames";
import { createLid } from "./lids";
import { lipsOf } from "./lips";
import { createMouth, type Shape } from "./mouth";
import { type Bearing, createSway } from "./sway";

export interface Live {
  /** Someone who looks into the camera; the bytes of a picture. */
  photo: Uint8Array;
  /** What they say; the bytes of a file. */
  voice: Uint8Array;
}

/** Whether someone is seen on a photo who could speak. */
export const isSpeaker = async (photo: Uint8Array) =>
  enliven(evenly(await openPhoto(photo))) !== undefined;

/** How the face on a photo is at a moment. */
interface Look {
  mouth: Shape;
  /** How far the eyes are shut. */
  shut: number;
  bearing: Bearing;
}

/** Draws whoever looks out of a photo anew, as the bytes of its dots; nothing where no face is clear enough. */
export function enliven(picture: Canvas): ((look: Look) => Uint8Array) | undefined {
  const still = pixelsOf(picture);
  const features = featuresOn(picture, still);
  if (!features?.lips) return undefined;
  const { width, height } = still;
  const { place, lips, eyes, head, hasTeeth, isAside, others } = features;
  const speak = createMouth(still, place, lips, { hasTeeth, isAside });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  const sway = createSway(still, { ...place, unit: head * place.unit }, others);
  // Bending looks at one row more than there is.
  const face = { width, height, data: new Uint32Array(width * (height + 1) + 1) };
  const frame = new Uint32Array(width * height);
  return ({ mouth, shut, bearing }) => {
    face.data.set(still.data);
    speak(face, place, mouth);
    for (const close of lids) close(face, shut);
    sway(face, frame, bearing);
    return new Uint8Array(frame.buffer);
  };
}

/** The pictures of a film on which the face of a photo speaks. */
export async function picturesOfLive({ photo, voice }: Live): Promise<Pictures> {
  const picture = evenly(await openPhoto(photo));
  const draw = enliven(picture);
  if (!draw) throw new Impossible("照片里没有看到清晰的正脸，请换一张照片");
  const [sound] = await readSound(voice, SPEECH_RATE);
  const seconds = sound!.length / SPEECH_RATE;
  const shape = lipsOf(sound!, SPEECH_RATE);
  const bearing = createBearing(sound!.length, seconds, (time) => shape(time).open);
  const shut = createBlinks(sound!.length, seconds);
  return {
    width: picture.width,
    height: picture.height,
    count: Math.ceil(seconds * RATE),
    at(index) {
      const time = index / RATE;
      return draw({ mouth: shape(time), shut: shut(time), bearing: bearing(time) });
    },
  };
}

/** Films are cut in whole pairs of dots. */
function evenly(photo: Image): Canvas {
  const picture = copyOf(photo, LONGEST);
  const even = (side: number) => Math.max(2, side - (side % 2));
  const canvas = createCanvas(even(picture.width), even(picture.height));
  const pen = canvas.getContext("2d");
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(picture, 0, 0);
  return canvas;
}
