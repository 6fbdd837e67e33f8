import type { Canvas } from "@napi-rs/canvas";
import { paperPhoto } from "../photos/paperPhoto";

/** As they are printed, in dots. */
const width = 826,
  height = 1156;

/** Someone's head and shoulders in a suit before an even wall, as papers want it. */
export function asIdentity(photo: Canvas, wall: string): () => Canvas {
  const page = paperPhoto(photo, "先生 西装", width, height, wall);
  return () => page;
}
