import type { Size } from "./pictureEditor";
import { reach } from "./reach";

export async function pictureSize(address: string): Promise<Size> {
  const picture = new Image();
  picture.src = reach(address);
  await picture.decode();
  return { width: picture.naturalWidth, height: picture.naturalHeight };
}
