import { type Brief, readBrief } from "../picture/brief";
import { danceInPlace } from "./inPlace";
import { type MovementName, movements } from "./movements";
import { type Performance, photosOf, refuse } from "./order";
import { paintedAs } from "./painted";
import { petOn } from "./pets";
import { standIn } from "./photographed";
import { homeOf } from "./signs";
import { personOn, sitterOf } from "./sitters";
import { createStage, type Show } from "./stage";

/** Who dances, in the place that the title of the dance names, if it does. */
function briefOf({ text, seed, title = "", way = seed }: Performance): Brief {
  const brief = readBrief(text, way);
  const home = homeOf(title);
  const { subject, colours } = brief;
  return home ? { ...readBrief(home, way), subject, colours } : brief;
}

/** Whoever is on the photos dances, or whom the words describe. */
export async function dance(order: Performance, act: MovementName): Promise<Show> {
  const { text, companion, seed, way = seed } = order;
  const photos = await photosOf(order);
  const shown = companion ? [text, `${companion} 全身`] : [text];
  const sitters =
    photos.length > 0
      ? photos.map((photo) => sitterOf(personOn(photo) ?? petOn(photo) ?? refuse()))
      : shown.map((words) => paintedAs(words, seed, order));
  const movement = movements[act];
  // For some, photos are taken in the place of the example; all others dance in their own.
  const isShooting = act === "posing" || act === "together";
  if (sitters[0] && !isShooting) return danceInPlace(sitters[0], movement, { ...order, way });
  const brief = briefOf(order);
  return createStage(movement, brief, standIn(brief, sitters), order);
}
