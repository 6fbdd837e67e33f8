import { type Image, loadImage } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { openEyes } from "./openCv";

/** Reads a photo that a user brought. From then on the networks can look at it. */
export async function openPhoto(photo: Uint8Array): Promise<Image> {
  await openEyes();
  return loadImage(photo).catch(() => {
    throw new Impossible("这张图片无法打开，请换一张JPG或PNG图片");
  });
}
