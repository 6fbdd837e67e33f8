import { createCompany } from "../../dancing/company";
import { personOn, type Someone, sitterOf } from "../../dancing/sitters";
import { cutFree } from "../../photos/references";
import type { Brief } from "../../picture/brief";
import { spill } from "../../picture/finish";
import { moodOf } from "../../picture/mood";
import { paintScene } from "../../picture/picture";
import { Impossible } from "../../refusal";
import { copyOf, type Picture } from "../../renderer/paint";
import type { Take } from "../take";
import { photoLayers } from "./photoLayers";
import { isPhoto, type Shown } from "./putTogether";

/** Somebody who stands or sits there alone; groups stay as their photo shows them. */
function aloneOn(photo: Picture): Someone | undefined {
  try {
    return personOn(photo);
  } catch (error) {
    if (error instanceof Impossible) return undefined;
    throw error;
  }
}

/** The people of several photos live in one place: that of a photo without anybody, or the one that is told of. */
export function peopleTogether(pictures: readonly Shown[], words: Brief): Take["living"] {
  if (!pictures.every(isPhoto)) return undefined;
  const people = pictures.map(aloneOn);
  const found = people.filter((one) => one !== undefined);
  const [place, ...more] = pictures.filter((_, at) => !people[at]);
  // Goods and pets stand among them as they are.
  if (found.length < 2 || more.length > 0 || (place && cutFree(place))) return undefined;
  return (width, height) => {
    const mood = moodOf(words);
    const back = place
      ? copyOf(photoLayers(place, width, height).back)
      : paintScene({ ...words, subject: { kind: "view" } }, width, height).back;
    if (!place) spill(back.getContext("2d"), width, height, mood);
    return createCompany(
      { back, mood },
      found.map((one) => sitterOf(one)),
    );
  };
}
