import type { Canvas } from "@napi-rs/canvas";
import { asTheyAre, paperPhoto } from "../photos/paperPhoto";
import { Impossible } from "../refusal";
import { readWish } from "../words/readWish";

/** As they are printed, in dots. */
const width = 826,
  height = 1156;

/**
 * Someone's head and shoulders before an even wall, in a suit only if words ask for it or too little of their clothes
 * is seen.
 */
export function asIdentity(photo: Canvas, wall: string, text: string): () => Canvas {
  const worn = readWish(text).words.find(({ kind }) => kind === "clothing");
  if (worn && worn.draws.costume !== "suit")
    throw new Impossible(`证件照里还穿不上“${worn.text}”，可以穿自己的衣服，或写“西装证件照”`);
  const own = worn ? undefined : asTheyAre(photo, wall, width, height);
  const page = own ?? paperPhoto(photo, { text: "先生 西装", wall }, width, height);
  return () => page;
}
