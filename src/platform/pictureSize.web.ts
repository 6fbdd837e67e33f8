/*
 * Loads the picture through the gateway and reads its natural size; a picture that can't be
 * decoded rejects.
 */
import type { Size } from "./frame";
import { throughGateway } from "./throughGateway";

export async function pictureSize(address: string): Promise<Size> {
  const picture = new Image();
  picture.src = throughGateway(address);
  // Before this the natural size may still be 0 by 0.
  await picture.decode();
  return { width: picture.naturalWidth, height: picture.naturalHeight };
}
