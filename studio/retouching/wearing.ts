import type { Canvas } from "@napi-rs/canvas";
import { tallHats } from "../clothes/headwear";
import { putOn } from "../photos/dressing";
import { petOn, wornOn } from "../photos/petSitter";
import { subjectOn } from "../photos/subject";
import { moodOf } from "../picture/mood";
import { coloursOf } from "../picture/schemes";
import { Impossible } from "../refusal";
import { createRandom } from "../renderer/random";
import type { Draws } from "../words/meanings";
import { readWish } from "../words/readWish";
import { cutLater, hasPerson } from "./cutOut";
import { facesOn, placeOn } from "./faces";

/** So far above the eyes a tall hat ends, by the way from eyes to mouth. */
const room = 3.3;

/** Puts a hat on all whose heads are seen; pets can wear a bow or a scarf as well. */
export function wear(photo: Canvas, { headwear, outfit }: Draws, text: string): () => void {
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
  if (!headwear) throw new Impossible("照片里的人只能戴帽子、皇冠、花环这样的头饰");
  const faces = facesOn(photo);
  if (tallHats.has(headwear) && faces.some((face) => placeOn(face, 0, -room)[1] < 0))
    throw new Impossible("照片里头顶上面放不下这么高的帽子，可以戴草帽、棒球帽或花环");
  const cut = cutLater(photo, subjectOn, "照片里的头和背景分不清楚，请换一张背景简单的照片");
  return () => {
    const figure = cut();
    for (const face of faces) putOn(photo, figure, face, { headwear, colours, seed: 4 }, mood);
  };
}
