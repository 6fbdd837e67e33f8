import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { openPhoto } from "../photos/openPhoto";
import { Impossible } from "../refusal";
import { copyOf, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { readSound } from "../sounds/files";
import { SPEECH_RATE } from "../sounds/mix";
import { createBearing, createBlinks } from "./bearing";
import { enliven } from "./enliven";
import { featuresOn } from "./features";
import { LONGEST } from "./frames";
import { lipsOf } from "./lips";

export interface Live {
  /** Someone who looks into the camera; the bytes of a picture. */
  photo: Uint8Array;
  /** What they say; the bytes of a file. */
  voice: Uint8Array;
}

/** Whoever looks out of a picture, if their face is clear enough to speak. */
function speakerOn(picture: Canvas) {
  const still = pixelsOf(picture);
  const features = featuresOn(picture, still);
  return features?.lips && { still, features };
}

/** Whether someone is seen on a photo who could speak. */
export const isSpeaker = async (photo: Uint8Array) =>
  speakerOn(evenly(await openPhoto(photo))) !== undefined;

/** The pictures of a film on which the face of a photo speaks. */
export async function picturesOfLive({ photo, voice }: Live): Promise<Pictures> {
  const speaker = speakerOn(evenly(await openPhoto(photo)));
  if (!speaker) throw new Impossible("照片里没有看到清晰的正脸，请换一张照片");
  const { still, features } = speaker;
  const draw = enliven(still, features);
  const frame = new Uint32Array(still.data.length);
  const [sound] = await readSound(voice, SPEECH_RATE);
  const seconds = sound!.length / SPEECH_RATE;
  const shape = lipsOf(sound!, SPEECH_RATE);
  const bearing = createBearing(sound!.length, seconds, (time) => shape(time).open);
  const blinks = createBlinks(sound!.length, seconds);
  return {
    width: still.width,
    height: still.height,
    count: Math.ceil(seconds * RATE),
    at(index) {
      const time = index / RATE,
        shut = blinks(time);
      draw(frame, { mouth: shape(time), eyes: [shut, shut], bearing: bearing(time) });
      return new Uint8Array(frame.buffer);
    },
  };
}

/** Films are cut in whole pairs of dots. */
function evenly(photo: Picture): Canvas {
  const picture = copyOf(photo, LONGEST);
  const even = (side: number) => Math.max(2, side - (side % 2));
  const canvas = createCanvas(even(picture.width), even(picture.height));
  canvas.getContext("2d").drawImage(picture, 0, 0);
  return canvas;
}
