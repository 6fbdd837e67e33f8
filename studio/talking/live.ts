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
import { createMouth } from "./mouth";
import { createSway } from "./sway";

export interface Live {
  /** Someone who looks into the camera; the bytes of a picture. */
  photo: Uint8Array;
  /** What they say; the bytes of a file. */
  voice: Uint8Array;
}

/** Whether someone is seen on a photo who could speak. */
export const isSpeaker = async (photo: Uint8Array) => (await look(photo)).features !== undefined;

async function look(photo: Uint8Array) {
  const picture = evenly(await openPhoto(photo));
  const still = pixelsOf(picture);
  return { still, features: featuresOn(picture, still) };
}

/** The pictures of a film on which the face of a photo speaks. */
export async function picturesOfLive({ photo, voice }: Live): Promise<Pictures> {
  const { still, features } = await look(photo);
  if (!features) throw new Impossible("照片里没有看到清晰的正脸，请换一张照片");
  const { width, height } = still;
  const { place, lips, eyes, head, hasTeeth, others } = features;
  const speak = createMouth(still, place, lips, { hasTeeth });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  const sway = createSway(still, { ...place, unit: head * place.unit }, others);

  const [sound] = await readSound(voice, SPEECH_RATE);
  const seconds = sound!.length / SPEECH_RATE;
  const shape = lipsOf(sound!, SPEECH_RATE);
  const bearing = createBearing(sound!.length, seconds, (time) => shape(time).open);
  const shut = createBlinks(sound!.length, seconds);

  // Bending looks at one row more than there is.
  const face = { width, height, data: new Uint32Array(width * (height + 1) + 1) };
  const frame = new Uint32Array(width * height);
  return {
    width,
    height,
    count: Math.ceil(seconds * RATE),
    at(index) {
      const time = index / RATE;
      face.data.set(still.data);
      speak(face, place, shape(time));
      for (const close of lids) close(face, shut(time));
      sway(face, frame, bearing(time));
      return new Uint8Array(frame.buffer);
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
