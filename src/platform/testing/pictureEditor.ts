/*
 * Crops pictures for real, on a canvas in memory, so that tests get true JPEG bytes. The result is
 * stored as a new cache file and also returned as base64; the original stays as it was.
 */
import { createCanvas, loadImage } from "@napi-rs/canvas";
import type { PictureEditor } from "../pictureEditor";
import { contentOf } from "./files";
import { changing, reachDevice } from "./link";
import { randomUuid } from "./random";

export const pictureEditor: PictureEditor = {
  crop: (from, { x, y, width, height }, size, quality) =>
    reachDevice(changing("crop"), async (device) => {
      const picture = await loadImage(contentOf(device, from));
      const canvas = createCanvas(size.width, size.height);
      const context = canvas.getContext("2d");
      // Scales the cut to the asked size: a part of 200 by 200 for a size of 100 by 100 is halved.
      context.drawImage(picture, x, y, width, height, 0, 0, size.width, size.height);
      // The canvas counts quality up to 100, so 0.8 becomes 80.
      const jpeg = await canvas.encode("jpeg", quality * 100);
      const address = `file:///cache/ImageManipulator/${randomUuid()}.jpg`;
      device.files.set(address, new Uint8Array(jpeg));
      return { address, base64: jpeg.toString("base64") };
    }),
};
