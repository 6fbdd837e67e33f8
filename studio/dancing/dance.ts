import { createAir } from "../picture/air/air";
import { type Brief, readBrief } from "../picture/brief";
import { lens, spill } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { filled, type Pen, type Picture } from "../renderer/paint";
import { createCompany } from "./company";
import { type Dancer, dancerOf, personOn } from "./dancers";
import { handInHand } from "./hands";
import { danceInPlace } from "./inPlace";
import { lay } from "./lay";
import { type MovementName, movements } from "./movements";
import { type Performance, photosOf, refuse } from "./order";
import { paintedAs } from "./painted";
import { petOn } from "./pets";
import { homeOf } from "./signs";

/** Draws a film as it is at any of its seconds. */
export type Show = (pen: Pen, time: number) => void;

/** Who dances, in the place that the title of the dance names, if it does. */
function briefOf({ text, seed, title = "", way = seed }: Performance): Brief {
  const brief = readBrief(text, way);
  const home = homeOf(title);
  const { subject, colours } = brief;
  return home ? { ...readBrief(home, way), subject, colours } : brief;
}

const dancerOn = (photo: Picture) => dancerOf(personOn(photo) ?? petOn(photo) ?? refuse());

/** Whoever is on the photos dances, or whom the words describe. */
export async function dance(order: Performance, act: MovementName): Promise<Show> {
  const { text, companion, way = order.seed } = order;
  const photos = await photosOf(order);
  const shown = companion ? [text, `${companion} 全身`] : [text];
  // For some, photos are taken in the place of the example; all others dance in their own.
  const isShooting = act === "posing" || act === "together";
  const isHandInHand = act === "together" && photos.length === 2;
  const dancers = isHandInHand
    ? handInHand(photos).map((someone) => ({ ...dancerOf(someone), arms: someone.arms }))
    : photos.length > 0
      ? photos.map(dancerOn)
      : shown.map((words) => paintedAs({ ...order, text: words }, !isShooting));
  const movement = movements[act];
  if (dancers[0] && !isShooting) return danceInPlace(dancers[0], movement, { ...order, way });
  return shoot(order, dancers, { movement, isHandInHand });
}

/** Takes moving photos of people in a place, from ever nearer. */
function shoot(
  order: Performance,
  dancers: readonly Dancer[],
  manner: Parameters<typeof createCompany>[2],
): Show {
  const { width, height, seconds } = order;
  const brief = briefOf(order);
  const mood = moodOf(brief);
  // What is out of focus is painted smaller.
  const back = filled(paintScene(brief, width, height).back, width, height);
  spill(back.getContext("2d"), width, height, mood);
  const fly = createAir(brief, mood, width, height);
  const air = (pen: Pen, time: number) => fly(pen, time, false);
  const company = createCompany({ back, mood, air }, dancers, manner);
  const darken = lens(width, height);
  return (pen, time) => {
    const size = 1.01 + (0.07 * time) / seconds;
    lay(pen, company(time), [width / 2, 0.6 * height], { size });
    lay(pen, darken, [0, 0], { as: "multiply" });
  };
}
