import { type Image, loadImage } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { copyOf, onWhite, type Picture } from "../renderer/paint";
import { alphaOf } from "./mask";
import { openEyes } from "./openCv";

/**
 * Reads a photo that a user brought, as it is: what was cut out stays clear around it. Goods need that, as white ones
 * would get lost on white.
 */
export async function openClear(photo: Uint8Array): Promise<Image> {
  // From then on the networks can look at it.
  await openEyes();
  return loadImage(photo).catch(() => {
    throw new Impossible("这张图片无法打开，请换一张JPG或PNG图片");
  });
}

/** The same as films, drawings and networks know it: what was cut out lies on white. */
export async function openPhoto(photo: Uint8Array): Promise<Picture> {
  const picture = await openClear(photo);
  const isWhole = alphaOf(copyOf(picture, 64).getContext("2d")).every((cover) => cover === 255);
  return isWhole ? picture : onWhite(picture);
}
