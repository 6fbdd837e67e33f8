import { files, save } from "./files.web";
import type { PickedFile, PickedPicture, Pickers } from "./pickers";
import { randomUuid } from "./random";

export const pickers: Pickers = {
  pickPictures: async ({ limit }) => {
    const chosen = await choose("image/*", limit > 1);
    return Promise.all(chosen.map(keepPicture));
  },
  pickSquarePicture: pickPicture,
  // The file dialog of a browser offers the camera where there is one.
  allowCamera: async () => true,
  takePicture: pickPicture,
  pickDocument: async (types) => {
    const [file] = await choose(types.join(), false);
    return file ? keep(file, "DocumentPicker") : null;
  },
};

async function pickPicture() {
  const [file] = await choose("image/*", false);
  return file ? keepPicture(file) : null;
}

function choose(accept: string, multiple: boolean): Promise<File[]> {
  // A dialog that the browser refuses, some seconds after the tap, would never answer.
  if (!navigator.userActivation.isActive) return Promise.resolve([]);
  const input = Object.assign(document.createElement("input"), { type: "file", accept, multiple });
  return new Promise((resolve) => {
    input.onchange = () => resolve([...(input.files ?? [])]);
    input.oncancel = () => resolve([]);
    input.click();
  });
}

async function keepPicture(file: File): Promise<PickedPicture> {
  const { width, height } = await sizeOf(file);
  return { ...(await keep(file, "ImagePicker")), width, height };
}

/** Nothing by nothing when the browser can't read it. */
async function sizeOf(picture: File) {
  const bitmap = await createImageBitmap(picture).catch(() => null);
  const size = { width: bitmap?.width ?? 0, height: bitmap?.height ?? 0 };
  bitmap?.close();
  return size;
}

/** As on a phone, what was picked is a copy under a new name. */
async function keep(file: File, folder: string): Promise<PickedFile> {
  const extension = file.name.includes(".") ? file.name.split(".").pop() : "";
  const address = `${files.cache}${folder}/${randomUuid()}.${extension}`;
  await save(file, address);
  return { address, name: file.name, type: file.type, size: file.size, file };
}
