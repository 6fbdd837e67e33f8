/*
 * Plays a user who picks whatever the test queued in the device's `offers`. `pick` takes the next
 * offer and stores it as a cache file under a new name; pictures are then decoded for their size.
 * With no offer left, the user has cancelled.
 */
import { loadImage } from "@napi-rs/canvas";
import type { PickedFile, PickedPicture, Pickers } from "../pickers";
import { contentOf } from "./files";
import { changing, reachDevice, reading } from "./link";
import { randomUuid } from "./random";

export const pickers: Pickers = {
  pickPictures: async ({ limit }) => {
    const pictures = [];
    // With a limit of 3 and two offers, the third pick finds nothing and two pictures come back.
    // Offers beyond the limit stay queued for the next pick.
    for (let left = limit; left > 0; left--) {
      const picture = await pickPicture();
      if (!picture) break;
      pictures.push(picture);
    }
    return pictures;
  },
  pickSquarePicture: pickPicture,
  allowCamera: async () => true,
  takePicture: pickPicture,
  pickDocument: () => pick("DocumentPicker"),
};

async function pickPicture(): Promise<PickedPicture | null> {
  const file = await pick("ImagePicker");
  if (!file) return null;
  // A second call to the device, so a mishap can strike when the copy already exists.
  const { width, height } = await reachDevice(reading("picture size"), (device) =>
    loadImage(contentOf(device, file.address)),
  );
  return { ...file, width, height };
}

const pick = (folder: string) =>
  reachDevice(changing("pick"), ({ offers, files }): PickedFile | null => {
    const offer = offers.shift();
    if (!offer) return null;
    const address = `file:///cache/${folder}/${randomUuid()}.${offer.name.split(".").pop()}`;
    files.set(address, offer.content);
    return { address, name: offer.name, type: offer.type, size: offer.content.length };
  });
