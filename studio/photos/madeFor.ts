import { isChild, isMale, type Person } from "../figures/person";
import { Impossible } from "../refusal";
import type { Picture } from "../renderer/paint";
import { modelFace } from "./canSit";
import { demandNeck } from "./demandNeck";
import { cutOf } from "./jacket";
import { lookAtFace } from "./manOrWoman";
import { modelOn } from "./model";
import type { Face } from "./sight";

/** Everybody wears suits, shirts and pullovers. */
const isForAll = (person: Person) =>
  isChild(person.age) || ["jacket", "shirt", "pullover"].includes(cutOf(person) ?? "");

/** No man is put into a woman's costume. */
const isMadeFor = (photo: Picture, face: Face, person: Person) =>
  isForAll(person) || isMale(person.age) || !lookAtFace(photo, face).isMan;

/** Suits and shirts are cut for men or for women, whoever wears one in the example. */
function asSeen(photo: Picture, face: Face, person: Person): Person {
  if (!isMadeFor(photo, face, person))
    throw new Impossible("这个模板是女装，照片里看起来是一位男士，请选一个男装的模板");
  if (!isForAll(person) || isChild(person.age)) return person;
  return { ...person, age: lookAtFace(photo, face).isMan ? "man" : "woman" };
}

/** A person of an example as whoever is on a photo; fails in words for the user if those clothes wouldn't look real. */
export function fitted(photo: Picture, person: Person): Person {
  const face = modelFace(photo);
  const worn = asSeen(photo, face, person);
  if (cutOf(worn)) demandNeck(modelOn(photo, face));
  return worn;
}
