import type { Canvas } from "@napi-rs/canvas";
import { beforeWall, inOwnClothes } from "../photos/paperPhoto";
import { demandPaperFace } from "../photos/papers";
import { sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { facesOn } from "./faces";

/** As they are printed, in dots. */
const width = 826,
  height = 1156;

/** Someone's head and shoulders before an even wall, as papers want it. */
export function asIdentity(photo: Canvas, wall: string): () => Canvas {
  const [face, other] = facesOn(photo);
  if (!face || (other && sizeOf(other) > 0.6 * sizeOf(face)))
    throw new Impossible("证件照只能有一个人，请换一张单人正脸照片");
  demandPaperFace(photo, face);
  const figure = inOwnClothes(photo, face, width, height);
  return () => beforeWall(figure, wall);
}
