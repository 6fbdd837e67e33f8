import { ImageData } from "@napi-rs/canvas";
import { network } from "./network";

/** These cover whoever is in the middle of what they see, and nobody beside them. */
const trained = (file: string) =>
  network({
    package: "@mediapipe/pose",
    file,
    size: 256,
    lowest: 0,
    results: ["Identity_1", "Identity_2"],
  });

const networks = {
  roughly: trained("pose_landmark_lite.tflite"),
  exactly: trained("pose_landmark_heavy.tflite"),
};

/** The side of the square that they see. */
export const personSide = networks.exactly.size;

/** How much of each dot belongs to the person, from 0 to 255; nothing where nobody is. */
const cover = (how: keyof typeof networks) => (photo: ArrayLike<number>) => {
  const dots = new ImageData(new Uint8ClampedArray(photo), personSide, personSide);
  const [sure, shares] = networks[how].look((pen) => pen.putImageData(dots, 0, 0));
  if (sure![0]! < 0.9) return new Uint8Array();
  return new Uint8Array(shares!.map((share) => Math.round(255 / (1 + Math.exp(-share)))));
};

/** A small network that each thread may keep, and one that takes 200 MB. */
export const coverPersonRoughly = cover("roughly");
export const coverPerson = cover("exactly");
