import { copyOf, type Picture } from "../renderer/paint";
import { findBody } from "./joints";
import { findAllFaces, findFaces } from "./sight";

/** Small round things in fruit and on labels look like faces, too, but have no body and aren't seen at once. */
export function hasPerson(photo: Picture): boolean {
  if (findFaces(photo).length > 0) return true;
  const canvas = copyOf(photo);
  return findAllFaces(canvas).some((face) => findBody(canvas, face) !== undefined);
}
