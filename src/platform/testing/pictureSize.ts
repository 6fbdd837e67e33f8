/*
 * Fetches the picture through `reachNetwork`, so network mishaps strike here as well, and decodes
 * the bytes for the size.
 */
import { loadImage } from "@napi-rs/canvas";
import type { Size } from "../frame";
import { reachNetwork } from "./network";

export async function pictureSize(address: string): Promise<Size> {
  const reply = await reachNetwork(new Request(address));
  const { width, height } = await loadImage(Buffer.from(await reply.arrayBuffer()));
  return { width, height };
}
