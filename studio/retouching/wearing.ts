import type { Canvas } from "@napi-rs/canvas";
import { tallHats } from "../clothes/headwear";
import { hasPerson } from "../photos/hasPerson";
import { putOn } from "../photos/hat";
import { petOn, wornOn } from "../photos/petSitter";
import { subjectOn } from "../photos/subject";
import { moodOf } from "../picture/mood";
import { coloursOf } from "../picture/schemes";
import { Impossible } from "../refusal";
import { createRandom } from "../renderer/random";
import type { Draws } from "../words/meanings";
import { readWish } from "../words/readWish";
import type { Step } from "./anywhere";
import { cutLater } from "./cutOut";
import { demandRoom, expand } from "./expand";
import { facesOn, placeOn } from "./faces";
import { putGlasses } from "./glasses";

/** So far above the eyes a tall hat ends, by the way from eyes to mouth. */
const room = 3.3;

/** Puts a hat on all whose heads are seen; pets can wear a bow or a scarf as well. */
export function wear(photo: Canvas, { headwear, outfit, glasses }: Draws, text: string): Step {
  const random = createRandom(4);
  const colours = coloursOf(readWish(text).words, random);
  const mood = moodOf({ mood: "day", side: 1 });
  if (!hasPerson(photo)) {
    const pet = petOn(photo);
    const worn = { ...(headwear && { hat: headwear }), ...(outfit && { outfit }) };
    const place = { size: 1, x: 0, y: 0 };
    return () => {
      const layer = wornOn(photo, pet, place, worn, { ...colours, random }, mood);
      photo.getContext("2d").drawImage(layer, 0, 0);
    };
  }
  if (glasses && glasses !== "mask") return putGlasses(photo, glasses === "dark");
  if (!headwear)
    throw new Impossible("照片里的人只能戴帽子、皇冠、花环这样的头饰，或者戴眼镜、墨镜");
  const faces = facesOn(photo);
  const end = Math.min(...faces.map((face) => placeOn(face, 0, -room)[1]));
  if (tallHats.has(headwear) && end < 0) {
    const top = Math.ceil(0.02 * photo.height - end);
    const taller = { width: photo.width, height: photo.height + top, left: 0, top };
    demandRoom(photo, taller);
    return async () => {
      const whole = expand(photo, taller);
      return (await wear(whole, { headwear }, text)()) ?? whole;
    };
  }
  const cut = cutLater(photo, subjectOn, "照片里的头和背景分不清楚，请换一张背景简单的照片");
  return () => {
    const figure = cut();
    for (const face of faces) putOn(photo, figure, face, { headwear, colours, seed: 4 }, mood);
  };
}
