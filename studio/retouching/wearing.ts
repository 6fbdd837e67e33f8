import type { Canvas } from "@napi-rs/canvas";
import { hasPerson } from "../photos/hasPerson";
import { petOn, wornOn } from "../photos/petSitter";
import { moodOf } from "../picture/mood";
import { coloursOf } from "../picture/schemes";
import { Impossible } from "../refusal";
import { createRandom } from "../renderer/random";
import type { Draws } from "../words/meanings";
import { readWish } from "../words/readWish";
import type { Step } from "./anywhere";
import { putGlasses } from "./glasses";

/** Puts glasses on people, and hats, bows and scarves on pets. */
export function wear(photo: Canvas, { headwear, outfit, glasses }: Draws, text: string): Step {
  if (!hasPerson(photo)) {
    const random = createRandom(4);
    const colours = coloursOf(readWish(text).words, random);
    const mood = moodOf({ mood: "day", side: 1 });
    const pet = petOn(photo);
    const worn = { ...(headwear && { hat: headwear }), ...(outfit && { outfit }) };
    const place = { size: 1, x: 0, y: 0 };
    return () => {
      const layer = wornOn(photo, pet, place, worn, { ...colours, random }, mood);
      photo.getContext("2d").drawImage(layer, 0, 0);
    };
  }
  // A hat that isn't of the photo looks glued on.
  if (!glasses || glasses === "mask") throw new Impossible("照片里的人只能戴眼镜或墨镜");
  return putGlasses(photo, glasses === "dark");
}
